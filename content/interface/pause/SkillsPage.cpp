// Skills by groups at the left, the hero from near, and at the right what the next level brings.
#include "content/Offered.h"
#include "content/interface/Arrives.h"
#include "content/interface/Pictures.h"
#include "content/interface/Pieces.h"
#include "content/interface/pause/PauseMenu.h"
#include "content/texts/Texts.h"
#include "engine/ui/ScrollView.h"
#include "game/hero/skills/SkillData.h"
#include "game/hero/suits/SuitCustomRenderer.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/menus/GenericUIComponent.h"
#include "game/pause/SkillMenuManager.h"

namespace content {

using namespace engine;

namespace {

// This many steps are always put, and ShowSteps goes through all of them by index, so both have to
// use the same number. Levels beyond the fifth would have no step.
constexpr int MostLevels = 5;

/// What is learned is white, what could be next gold.
void ShowSteps(const SceneObject& steps, const game::SkillData& skill) {
    const int level = skill.CurrentLevel();
    for (int i = 0; i < MostLevels; ++i) {
        SceneObject* const step = steps.Children()[size_t(i)];
        step->SetActive(i < skill.LevelCount());
        // With level 2 of 4, the first two steps are white, the third is gold, the fourth is faint
        // and the fifth is switched off. When all is learned, no gold one is left to see.
        step->Get<Plate>()->Color = i < level ? Glove : i == level ? Gold : Glove.WithAlpha(0.2f);
    }
}

// Nothing here depends on a skill: surplus steps are hidden later by ShowSteps. Other children
// must not be put into this row, as steps are found by their place in it.
Ref<SceneObject> PutSteps(const Panel& panel, const Spot& spot, float width) {
    const Panel steps = panel.Row("Steps", spot, {.Spacing = 6});
    for (int i = 0; i < MostLevels; ++i) steps.Plate("Step", {C, 0, 0, width, spot.Height}, Glove);
    return steps.Object();
}

class SkillTile : public Component {
public:
    Ref<SceneObject> Steps;
    Ref<Image> Icon;

private:
    void OnStarted() override {
        _menu = Object()->InParents<game::SkillMenuManager>();
        // The tile isn't told which skill it stands for, so it looks for itself among the menu's
        // instances. The menu must have entered it before this runs, and the tile must lie below
        // the menu's object.
        for (const auto& group : _menu->Groups())
            for (const auto& entry : group.Skills)
                if (entry.Instance == Ref<SceneObject>(Object())) _skill = entry.Skill;
        for (SceneObject* step : Steps->Children())
            step->Get<RectTransform>()->SetSize({72.f / float(_skill->LevelCount()) - 6, 8});
        // The click goes to the menu's own button, which acts on the skill selected there.
        Object()->Get<LooksAt>()->OnChosenAgain = {this, [this] { _menu->UnlockButton->Click(); }};
    }
    void OnLateFrame() override {
        // Level and lock are read anew on each frame, so an upgrade shows without a message.
        ShowSteps(*Steps, *_skill);
        Icon->Color = Glove.WithAlpha(_skill->isUnlocked() ? 1 : 0.45f);
    }

    Ref<game::SkillMenuManager> _menu;
    std::shared_ptr<game::SkillData> _skill;
};

Ref<SceneObject> MakeSkillTile() {
    const Panel tile(NewTemplate("Skill"));
    tile.Add<RectTransform>()->SetPlace(Spot{C, 0, 0, 98, 104}.ToPlace());
    tile.Add<Tile>();
    tile.Group("Level", {}).Add<Signal>();
    const Ref<SkillTile> look = tile.Add<SkillTile>();
    look->Icon = tile.Icon("Icon", {T, 4, 18, 50, 50}, "skills");
    // The width of 10 is only a beginning; SkillTile sets the right one once it knows its skill.
    look->Steps = PutSteps(tile, {B, -5, 14, Fit, 8}, 10);
    MakeButton(tile);
    tile.Object()->Get<game::GenericUIComponent>()->PlaySfx = false;  // it is only looked at
    tile.Add<LooksAt>();
    return tile.Object();
}

/// A row of tiles below its name.
Ref<SceneObject> MakeGroup() {
    const Panel group(NewTemplate("Skills"));
    group.Add<RectTransform>()->SetPlace(Spot{C, 0, 0, Fit, 150}.ToPlace());
    // The 46 at the top keep room for the name, and with a tile of 104 they make up the group's
    // height of 150.
    group.Add<HorizontalLayout>()->Set({.Padding = {0, 0, 46, 0}, .Spacing = 8});
    const Panel head = group.Group("Head", {TL, 24, 0, 600, 38});
    // Without this the name would be laid out as the first tile of the row.
    head.Add<LayoutElement>()->Set({.Ignored = true});
    head.Text("Title", {L, 0, 0, Fit, 38}, "", type::Small, Secondary)->Object()->GetOrAdd<game::LocalizedGlyvex>();
    return group.Object();
}

// PutSkillsPage asks for these by the same three names, so they have to be changed together.
const Category<game::PrefabHolder> AddedSkills{"skills page",
                                               [] {
    return std::vector<game::PrefabHolder::Container>{{"group", {MakeGroup()}}, {"tile", {MakeSkillTile()}}};
                                               }};

/// The cape lies where the game has chosen, and the levels of that skill show.
class FollowsSkill : public Component {
public:
    Ref<SceneObject> Steps, Price;

private:
    void OnEnabled() override { _isDue = true; }
    void OnLateFrame() override {
        // It is looked for on this same object, so both components belong on the page itself.
        const Ref<game::SkillMenuManager> menu = Object()->Get<game::SkillMenuManager>();
        const std::shared_ptr<game::SkillData> skill = menu->SelectedSkill();
        // Until a skill is selected nothing is done, and _isDue stays set, so the cape still gets
        // its place later.
        if (!skill) return;
        if (std::exchange(_isDue, false)) EventSystem::Select(menu->SelectedTile());
        ShowSteps(*Steps, *skill);
        Price->SetActive(!skill->IsMaxed());
    }
    bool _isDue = false;
};

}  // namespace

Ref<game::SkillMenuManager> PutSkillsPage(const Panel& page, const Ref<game::SuitCustomRenderer>& stage) {
    const Ref<game::SkillMenuManager> menu = page.Add<game::SkillMenuManager>();
    const Ref<FollowsSkill> follows = page.Add<FollowsSkill>();
    menu->characterRenderer = stage;
    menu->SubContainer_Template = {"skills page", "group", 0};
    menu->Skill_Template = {"skills page", "tile", 0};
    menu->PurchaseAudio = {"Interface", "Purchase", 0};
    const Panel column = Arrives::Put(page, "Skills", {L, 92, 50, 700, 690})
                             .Column("Groups", {}, {.Spacing = 26, .Across = 0, .Lean = Slope});
    menu->Container = column.Rect();

    const Panel about = Arrives::Put(page, "About", {R, 64, 50, 500, 700}, 0.08f);
    about.Picture("Picture", {TL, -8, 0, 470, 262}, Pictures::Get("cover2"));
    // The film covers the picture exactly and is off until there is one.
    const Ref<CutPicture> film = about.Picture("Film", {TL, -8, 0, 470, 262}, nullptr);
    film->Object()->SetActive(false);
    menu->preview = film;
    menu->preview_title = Localized(about.Text("Name", {TL, 0, 290, 500, 66}, "", type::Heading));
    follows->Steps = PutSteps(about, {TL, 0, 368, Fit, 14}, 60);
    menu->preview_description =
        Localized(about.Text("Words", {TL, 0, 400, 480, 90}, "", type::Body,
                             {.Color = Glove.WithAlpha(0.85f), .Lines = 2, .Height = VerticalAlign::Top}));
    menu->credits = PutPrice(about, {TL, 0, 512, Fit, 64});
    // The parent holds the coin as well as the number, so both vanish when there is nothing left
    // to buy.
    follows->Price = menu->credits->Object()->Parent();
    menu->UnlockButton = PutButton(about, "Upgrade", {TL, -14, 600, 480, 78}, Say("skill/upgrade"), "skills");
    // It lies exactly where the upgrade button does, so only one of them should be switched on at
    // a time. This one merely says that all is learned and can't be pressed.
    menu->MaxedButton = PutButton(about, "Maxed", {TL, -14, 600, 480, 78}, Say("skill/maxed"), "check");
    menu->MaxedButton->Interactable = false;
    return menu;
}

}  // namespace content
