// The small elements that screens are dressed with, each on a tile, then what shows while a service is awaited, and at
// both ends the black of the game scene.
#include "content/gallery/Backdrop.h"
#include "content/gallery/Gallery.h"
#include "content/interface/Panel.h"
#include "content/interface/Screens.h"
#include "engine/core/Routine.h"
#include "engine/platform/Display.h"
#include "engine/ui/Canvas.h"
#include "game/hud/FaderIntro.h"
#include "game/menus/widgets/CutoutAvoider.h"
#include "game/menus/widgets/ImageColorPingPong.h"
#include "game/menus/widgets/MetaballUI.h"
#include "game/menus/widgets/UIAlwaysOnTop.h"
#include "game/menus/widgets/UIFader.h"
#include "game/menus/widgets/UIRoundedCorners.h"
#include "game/menus/widgets/UIScaleByAspect.h"

namespace content {

using namespace engine;

namespace {

constexpr float Side = 300;

// Runs the scene's loop. Its three references are set by Build right after Add, and OnStarted
// already needs Drops.
class Show : public Component {
public:
    Ref<game::FaderIntro> Black;
    Ref<SceneObject> Faded;
    Ref<game::MetaballUI> Drops;

private:
    void OnStarted() override {
        StartRoutine(Play());
        // One push is enough: the events wired in Build answer each arrival with the next toggle.
        Drops->TriggerToggle();
    }
    // The cutouts belong to the display and not to the scene, so they would otherwise stay for
    // whatever is shown next.
    void OnDestroyed() override { Display::Cutouts.clear(); }

    Routine Play() {
        while (true) {
            // Not awaited, so the tiles already play while the black clears. At the end of the
            // round FadeIn is awaited, so the next one begins from full black.
            Black->FadeOut();
            for (int i = 0; i < 3; ++i) {
                // The fader switches the panel off when it is done, so each round has to switch it
                // on again. Three rounds of 1.5 s and the 2 s of the loader make 6.5 s before the
                // black returns.
                Faded->SetActive(true);
                co_await RealSeconds(1);
                Faded->Get<game::UIFader>()->FadeOutAndDisable();
                co_await RealSeconds(0.5);
            }
            const Ref<SceneObject> waiting = Instantiate(LoaderTemplate());
            co_await RealSeconds(2);
            Destroy(waiting);
            co_await Black->FadeIn(1);
        }
    }
};

// The name is both the object's name and the words at the foot of the tile. Callers put their
// widget on the returned panel, above these words.
Panel PutTile(const Panel& grid, const char* name) {
    const Panel tile = grid.Group(name, {TL, 0, 0, Side, Side});
    tile.Plate("Back", {}, {.Color = Glass, .Lean = 0});
    tile.Text("Name", {B, 0, 12, Side, 40}, name, type::Small, {.Align = TextAlign::Center});
    return tile;
}

/// A notch in the upper edge that the first tile's sign keeps off.
void PutNotch(const Panel& screen) {
    const Vec2 size = Vec2(Display::Size);
    // In pixels, counted from below: on a screen of 1000 by 500 it reaches from (160, 450) to
    // (240, 500). The black plate uses the same shares as anchors, so change both together.
    Display::Cutouts = {{{size.x * 0.16f, size.y * 0.9f}, {size.x * 0.24f, size.y}}};
    const Ref<Plate> notch = screen.Plate("Notch", {TL}, {.Color = Black, .Lean = 0});
    notch->Object()->Get<RectTransform>()->SetAnchors({0.16f, 0.9f}, {0.24f, 1});
}

Routine Build() {
    co_await PutCityBehind();
    PutCamera("camera", {-520, 118, -420}, 52, 9)->IsMain = true;
    const Panel screen = Panel::Screen("Screen", 0);
    // Comes before the sign, whose avoider needs a cutout to keep off.
    PutNotch(screen);
    screen.Icon("Shy", {TL, 330, 20, 60, 60}, "sign", Glove, 3)->Object()->Add<game::CutoutAvoider>()->moveDirection =
        game::CutoutAvoider::MoveDirection::Down;

    const Panel grid = screen.Row("Tiles", {C, 0, 0, Fit, Side}, {.Spacing = 20});
    const Panel fades = PutTile(grid, "comes and goes");
    // Wraps the plate's own object, so the group and the fader sit on what Show switches on and
    // off, and the tile with its name stays.
    const Panel faded(fades.Plate("Panel", {C, 0, -20, 180, 120}, Gold)->Object());
    faded.Add<CanvasGroup>();
    faded.Add<game::UIFader>();

    const Ref<Image> round = PutTile(grid, "rounded").Icon("Card", {C, 0, -20, 180, 160}, "map", Glove);
    // Without a picture the card is a plain area, so that its outline alone shows the corners.
    round->Sprite = nullptr;
    const Ref<game::UIRoundedCorners> corners = round->Object()->Add<game::UIRoundedCorners>();
    corners->SetPerCorner(true);
    corners->SetCorners({0, 60, 60, 20});

    const Ref<game::ImageColorPingPong> warning =
        PutTile(grid, "warns").Icon("Sign", {C, 0, -20, 140, 140}, "fire")->Object()->Add<game::ImageColorPingPong>();
    warning->colorA = Glove;
    warning->colorB = Gold;

    PutTile(grid, "fits the picture")
        .Icon("Sign", {C, 0, -20, 140, 140}, "star")
        ->Object()
        ->Add<game::UIScaleByAspect>();

    const Ref<Image> drops = PutTile(grid, "melts").Icon("Drops", {C, 0, -20, 200, 160}, "map", Glove);
    drops->Sprite = nullptr;
    const Ref<game::MetaballUI> melting = drops->Object()->Add<game::MetaballUI>();
    melting->SetEnabled(false);  // until it has its drops
    // Has to match the number of entries in both states below.
    melting->blobCount = 3;
    melting->useToggle = true;
    melting->transitionSpeed = 1;
    // Three drops on one spot look like a single one; in the other state they part to the left,
    // the middle and the right, and are smaller.
    melting->stateA = {{{0, 0}, 0.2f}, {{0, 0}, 0.2f}, {{0, 0}, 0.2f}};
    melting->stateB = {{{-0.4f, 0}, 0.14f}, {{0, 0.1f}, 0.14f}, {{0.4f, 0}, 0.14f}};
    // Arriving at either state toggles towards the other, which keeps it going without end. Sender
    // and receiver are the same component, so the raw pointer does not outlive its target.
    melting->onStateA.Wire(melting.Raw(), &game::MetaballUI::TriggerToggle);
    melting->onStateB.Wire(melting.Raw(), &game::MetaballUI::TriggerToggle);
    melting->SetEnabled(true);
    const Panel above = PutTile(grid, "on top");
    // Put first, so by the usual order of drawing the lower plate would cover it where they
    // overlap; the widget has to turn that round.
    above.Plate("Upper", {C, 30, 0, 130, 130}, Gold)->Object()->Add<game::UIAlwaysOnTop>();
    above.Plate("Lower", {C, -30, -40, 130, 130}, Glove);

    const Ref<Show> show = NewObject("show")->Add<Show>();
    show->Black = PutFader();
    show->Faded = faded.Object();
    show->Drops = melting;
    co_return;
}

const GalleryScene Added{"Widgets", Build};

}  // namespace
}  // namespace content
