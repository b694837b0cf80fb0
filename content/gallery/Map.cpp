// The full map: drag it with the mouse, zoom with the wheel, click on a place to go to.
#include "content/city/CityScene.h"
#include "content/gallery/Gallery.h"
#include "content/interface/hud/Hud.h"
#include "content/interface/hud/Markers.h"
#include "content/interface/hud/OnMap.h"
#include "content/scenes/game/GameScene.h"
#include "engine/core/Routine.h"
#include "game/foundation/control/InputManager.h"
#include "game/hero/VyrnController.h"
#include "game/hud/GameplayHUD.h"
#include "game/hud/MinimapRenderer.h"
#include "game/pause/PauseMenuManager.h"

namespace content {

using namespace engine;

namespace {

/// Now and then there is no signal.
class OpensMap : public Component {
    void OnStarted() override { StartRoutine(Open()); }
    Routine Open() {
        // Leaves the HUD and the map a frame to start before they are used through their static
        // access.
        co_await NextFrame();
        game::MinimapRenderer::SwitchMiniMode(false);
        // Goes on without end: eight seconds of signal, one of noise, then again.
        for (bool hasSignal = true;; hasSignal = !hasSignal) {
            game::GameplayHUD::Instance()->SetMinimapNoise(!hasSignal);
            co_await RealSeconds(hasSignal ? 8 : 1);
        }
    }
};

Routine Build() {
    AddSky();
    AddCamera(AddHero());
    // The full map is set up only after the city is there.
    co_await AddCity();
    const Panel screen = Panel::Screen("Full map", 0);
    const Ref<RawImage> map = screen.Group("Map", {}).Add<RawImage>();
    map->StopsPointers = true;
    // The HUD gets the image before OpensMap is added and switches away from the small map.
    PutHud()->MapMenu = map;
    PutMapOfCity();
    const auto menu = screen.Add<game::PauseMenuManager>();
    // Set by hand, since here nobody goes through the pause menu to reach the map; the next line
    // sends the pointer's input to the same menu.
    menu->isInMapView = true;
    game::InputManager::Input()->PointFor(menu);
    screen.Add<OpensMap>();
    // The first pair is spelled out to give the list its type; the braces after it are turned into
    // the same pair.
    for (const auto& [icon, place] :
         {std::pair("fire", Vec3(330, 0, 220)), {"bat", {-200, 0, 420}}, {"flag", {-420, 0, 60}}}) {
        const Ref<SceneObject> object = NewObject(icon);
        object->SetPosition(place);
        PutOnMap(object, icon);
    }
}

const GalleryScene Added{"Map", Build};

}  // namespace
}  // namespace content
