/*
 * Builds the black canvases for fading and for sequences, and the template shown while waiting.
 * The two black ones are alike: a full veil and a CanvasGroup, with the game's component added
 * last and handed back to the caller. The loader is built once and moves its cape by itself, in
 * unscaled time.
 */
#include "content/interface/Screens.h"

#include "content/interface/Panel.h"
#include "content/texts/Texts.h"
#include "engine/core/Time.h"
#include "engine/ui/Canvas.h"
#include "game/cinematics/SequenceManager.h"
#include "game/hud/FaderIntro.h"

#include <cmath>

namespace content {

using namespace engine;

// ---- the fader ----

Ref<game::FaderIntro> PutFader() {
    const Panel screen = Panel::Screen("Fader", int(Order::Fader));
    screen.Veil(1)->Color = Black;
    screen.Icon("Sign", {C, 0, -40, 120, 120}, "sign", Glove.WithAlpha(Soft));  // somebody is at work here
    screen.Add<CanvasGroup>();
    return screen.Add<game::FaderIntro>();
}

Ref<game::SequenceManager> PutSequenceBlack() {
    const Panel screen = Panel::Screen("Sequences", int(Order::SequenceBlack));
    screen.Veil(1)->Color = Black;
    screen.Add<CanvasGroup>();
    return screen.Add<game::SequenceManager>();
}

// ---- waiting ----

namespace {

/// Nobody knows how long it takes, so the cape runs along the lower edge again and again.
class RunningCape : public Component {
    static constexpr float Seconds = 1.6f, Behind = 0.35f;  // a whole run; its end starts so much later

    void OnFrame() override {
        // The bar has no width of its own; its two anchors span it. At way 0.5 the rear end has
        // 0.15 / 0.65, about 0.23 of its run behind it, and the front end 0.5 / 0.65, about 0.77,
        // both before smoothing.
        const float way = float(std::fmod(Time::UnscaledNow(), Seconds)) / Seconds;
        const auto reached = [](float t) { return SmoothStep(-0.06f, 1.06f, t); };
        Object()->Get<RectTransform>()->SetAnchors({reached((way - Behind) / (1 - Behind)), 0},
                                                   {reached(way / (1 - Behind)), 0});
    }
};

Ref<SceneObject> MakeLoader() {
    const Ref<SceneObject> root = NewTemplate("Loader");
    const Panel screen = Panel::Screen("Screen", int(Order::Loading), root);
    screen.Veil(0.74f);
    screen.Text("Words", {BL, 64, 72, 1000, 76}, Say("ui/wait"), type::Heading);
    const Ref<Bar> cape = screen.Bar("Cape", {BL, 0, 0, 0, 28}, Magenta, 0.8f);
    cape->Ground = Transparent;
    cape->Object()->Add<RunningCape>();
    return root;
}

}  // namespace

Ref<SceneObject> LoaderTemplate() {
    // Made at the first call; later calls share the same object.
    static const Ref<SceneObject> loader = MakeLoader();
    return loader;
}

}  // namespace content
