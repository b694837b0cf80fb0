// Upper left: the hero himself, and at times what the story wants of him.
#include "content/interface/hud/Hud.h"

#include "content/interface/Pieces.h"
#include "engine/render/Material.h"
#include "engine/ui/Canvas.h"
#include "game/hud/GameplayHUD.h"
#include "game/hud/QuestInstructionHUD.h"
#include "game/language/LocalizedGlyvex.h"

namespace content {

using namespace engine;

// Builds the sign and the bars and gives the GameplayHUD the references through which it drives
// them.
void PutBars(const Panel& layer, game::GameplayHUD& hud) {
    const Panel group = layer.Group("Bars", {TL, 48, 44, 500, 88});
    const Ref<Plate> frame = group.Plate("Frame", {C, -5, 0, 474, 88}, Glass);
    // A material of its own takes the place of those that Plate would choose.
    frame->Material = Material::Create("BarFrame");
    hud.BarContainer = frame;

    const Panel bars(Ref<SceneObject>(frame->Object()));
    bars.Icon("Sign", {L, 24, 0, 60, 60}, "sign");
    const Spot place{TL, 108, 20, 340, 26};
    // Put before Health at the same place, so Health is drawn over it and it shows only where it
    // is longer. Its ground is clear because Health brings one.
    const Ref<Bar> healing = bars.Bar("Healing", place);
    healing->Ground = Transparent;
    healing->Object()->SetActive(false);
    hud.HealthFakeFill = healing;
    const Ref<Bar> health = bars.Bar("Health", place, Magenta, 0.8f);
    health->LeavesTrail = true;
    hud.HealthFill = health;
    // Its middle lies 29 units below that of Health and it starts 5 further left, along the lean
    // of the frame.
    hud.EnergyBar = bars.Bar("Energy", {TL, 103, 56, 340, 12});
}

/// Lies on the lower edge of a leaning panel, whatever its height.
class OnLowerEdge : public Component {
    void OnStarted() override {
        // Stand also runs at once, because the parent may have its size already and not change it
        // again.
        Object()->Parent()->Get<RectTransform>()->OnResized.Add(this, &OnLowerEdge::Stand);
        Stand();
    }
    void Stand() {
        const float height = Object()->Parent()->Get<RectTransform>()->Size().y;
        const Ref<RectTransform> rect = Object()->Get<RectTransform>();
        // A leaning edge moves sideways with the distance from the panel's middle. For a panel 208
        // high and a bar of 8, the bar's middle is 100 below it, so it shifts by -100 * Slope.
        rect->SetAnchoredPosition({(rect->Size().y - height) / 2 * Slope, 0});
    }
};

void FillObjective(const Panel& column, int padding) {
    column.Object()->SetActive(false);  // until it knows its parts
    column.Add<Plate>()->Color = Glass;
    column.Add<CanvasGroup>();

    const auto objective = column.Add<game::QuestInstructionHUD>();
    objective->AllSidePadding = padding;
    objective->IconPadding = 52;
    objective->FillBarPadding = 8;
    objective->Title = Localized(column.Text("Title", {TL, 0, 0, Fit, Fit}, "", type::Label, {.Lines = 3}));
    objective->Content =
        Localized(column.Text("Words", {TL, 0, 0, Fit, Fit}, "", type::Small,
                              {.Color = Glove.WithAlpha(0.85f), .Lines = 3, .Height = VerticalAlign::Top}));

    // The column sets out title and words one below the other; parts marked this way keep the
    // place from their own spot and take no room in it.
    const auto stands = [](const Panel& part) { part.Add<LayoutElement>()->Set({.Ignored = true}); };
    const auto side = float(padding);
    objective->Icon = column.Icon("Icon", {TL, side + 2, side, 36, 36}, "flag", Gold);
    stands(Panel(Ref<SceneObject>(objective->Icon->Object())));
    const Panel progress = column.Group("Progress", {B, 0, 0, All, 8});
    stands(progress);
    progress.Add<OnLowerEdge>();
    objective->FillBar = progress.Bar("Bar", {}, Magenta, 0.8f);
    // Last, so that the QuestInstructionHUD has its texts, icon and bar before it becomes active.
    column.Object()->SetActive(true);
}

void PutObjective(const Panel& layer, game::GameplayHUD& hud) {
    // The bars end at 44 + 88 = 132, which leaves 14 units between.
    constexpr float BelowBars = 146;  // a fight may begin while he reads
    const Panel place = layer.Group("Objective", {TL, 40, BelowBars, 0, 0});
    const Panel panel =
        place.Column("Panel", {TL, -560, 0, 468, Fit}, {.Spacing = 4, .Across = 0, .Stretches = true, .Lean = Slope});
    FillObjective(panel, 24);
    hud.QuestInstructionUI = panel.Rect();
    // The two x positions, hidden and shown. At 8 the panel stands 40 + 8 = 48 from the left, in
    // line with the group of bars; at -560 its right edge is at 40 - 560 + 468 = -52, outside the
    // window with some room for the lean.
    hud.QuestInstruction_X_Position = {-560, 8};
}

}  // namespace content
