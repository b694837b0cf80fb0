// Upper right: the city around the hero, and how much the police want him.
#include "content/interface/hud/Hud.h"

#include "content/interface/KeyHint.h"
#include "content/interface/Pieces.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/render/Material.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/Controls.h"
#include "game/hud/GameplayHUD.h"
#include "game/pause/PauseMenuManager.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GameManager.h"

#include <cmath>

namespace content {

using namespace engine;

namespace {

constexpr int Stars = 3;

/// Shows its ground while the first star of the police is there.
class GroundOfStars : public Component {
public:
    Ref<SceneObject> FirstStar, Ground;

private:
    // Sits on the parent of both, so switching the ground off doesn't keep this from switching it
    // on again.
    void OnLateFrame() override { Ground->SetActive(FirstStar->IsSwitchedOn()); }
};

/// The stars blink while the police look for him where he isn't: so one sees what helps.
class BlinksWhileHidden : public Component {
    void OnLateFrame() override {
        constexpr float Rate = 5, Faint = 0.25f;  // rad/s
        const Ref<game::CityAliveManager> city = game::CityAliveManager::Instance();
        const Ref<game::GameManager> game = game::GameManager::Instance();
        const bool isHidden = city && game && city->inHeat() && !city->Pursuit.HeatZone->Contains(game->VyrnPosition());
        _time = isHidden ? _time + Time::Delta() : 0;
        // At _time 0 the cosine is 1 and the stars are full, so each search starts bright, and its
        // end restores them at once. They are faintest, at 0.25, after about 0.63 s and full again
        // after 1.26 s.
        Object()->Get<CanvasGroup>()->Alpha = Lerp(1, Faint, (1 - std::cos(Rate * _time)) / 2);
    }
    float _time = 0;
};

void PutStars(const Panel& layer, game::GameplayHUD& hud) {
    const Panel heat = layer.Group("Heat", {TR, 76, 296, 196, 52});
    const Panel ground = heat.Group("Ground", {});
    ground.Plate("Back", {C, 0, 0, 188, 52}, Glass);
    hud.HeatGlowMat = Material::Create("LitStar");
    const Panel stars = heat.Group("Stars", {});
    // The group is on the lit stars alone, so the unlit ones behind them stay steady.
    stars.Add<CanvasGroup>();
    stars.Add<BlinksWhileHidden>();
    for (int i = 0; i < Stars; ++i) {
        // Both kinds share the place, so a lit star covers its unlit one. They begin at 28, 78 and
        // 128 and end at 168, which leaves 28 on either side of the 196.
        const Spot place{L, 28 + float(i) * 50, 0, 40, 40};
        ground.Icon("Off", place, "star", Glove.WithAlpha(0.22f));
        hud.HeatStars.push_back(stars.Icon("Star", place, "star"));
    }
    const auto follows = heat.Add<GroundOfStars>();
    follows->FirstStar = hud.HeatStars[0]->Object();
    follows->Ground = ground.Object();
}

/// Keys have a way of their own to what this does.
class ForFingers : public Component {
    // The button turns invisible but stays active, since this component has to keep running to
    // notice the next touch. Meanwhile it takes no pointers.
    void OnLateFrame() override {
        const Ref<CanvasGroup> group = Object()->Get<CanvasGroup>();
        group->Alpha = Input::ByTouch() ? 1 : 0;
        group->BlocksPointers = group->Interactable = Input::ByTouch();
    }
};

void PutPause(const Panel& layer) {
    const Panel button = layer.Group("Pause", {TR, 312, 44, 92, 92});
    button.Add<CanvasGroup>();
    button.Add<ForFingers>();
    button.Ring("Ground", {C, 0, 0, 84, 84}, Ring::Disc, Ink.WithAlpha(0.6f));
    for (const float x : {-10.f, 10.f}) button.Plate("Bar", {C, x, 0, 9, 32}, {.Color = Glove});
    // Nothing to see, but it fills the whole 92 units, so a finger may miss the disc of 84 and
    // still hit the button.
    button.Add<Image>()->Color = Transparent;
    MakeButton(button)->OnClick.Wire([] {
        // The menu is looked up at the press, not when this is built; without one nothing happens.
        if (const auto menu = game::PauseMenuManager::Instance()) menu->SetPause(true, false);
    });
}

}  // namespace

void PutMap(const Panel& layer, game::GameplayHUD& hud) {
    const Panel minimap = layer.Group("Minimap", {TR, 56, 44, 236, 236});
    // Pause button and stars hang on the layer, not in here, so the alpha of this group leaves
    // them alone.
    hud.MinimapHud = minimap.Add<CanvasGroup>();
    minimap.Ring("Ground", {C, 0, 0, 230, 230}, Ring::Disc, Ink);
    const Ref<CutPicture> map = minimap.Picture("Map", {C, 0, 0, 228, 228}, nullptr);
    map->Lean = 0;
    // Half of 228, so the square is cut to a circle.
    map->Radius = 114;
    // One material in two places: what is set on the HUD's noise material shows on the picture.
    map->Material = hud.MinimapNoiseMaterial = Material::Create("Minimap");
    hud.GameplayMinimap = map;
    MakeButton(Panel(Ref<SceneObject>(map->Object())));  // to the large one
    const Ref<Image> sign = minimap.Icon("No signal", {C, 0, 0, 76, 76}, "nosignal", Glove, 3);
    sign->Object()->SetActive(false);
    hud.MinimapHud_NoSignal = {sign->Object()};
    minimap.Ring("Rim", {}, 8, Ink.WithAlpha(0.9f));
    KeyHint::Put(minimap, {BL, -16, 0, Fit, 40}, game::Controls::Map);
    PutPause(layer);
    PutStars(layer, hud);
}

}  // namespace content
