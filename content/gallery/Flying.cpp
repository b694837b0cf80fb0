// The hero on a long avenue, with room to fly low, skid and land.
#include "content/city/CityScene.h"
#include "content/gallery/Gallery.h"
#include "content/scenes/game/GameScene.h"
#include "engine/core/Routine.h"
#include "engine/platform/Watch.h"
#include "game/hero/VyrnController.h"
#include "game/hero/body/Vyrn_SFX.h"

namespace content {
namespace {

engine::Routine Build() {
    AddSession();
    AddSky();
    const Ref<game::VyrnController> hero = AddHero({150, 0, -560});
    AddCamera(hero);
    engine::Watch::Add("speed", &*hero, [hero] { return 20 * hero->Velocity(); });
    engine::Watch::Add("wind", &*hero, [] {
        const Ref<game::Vyrn_SFX> sounds = game::Vyrn_SFX::Instance;
        return sounds ? sounds->Wind.Source()->Volume : 0;
    });
    co_await AddCity();
}

const GalleryScene Added{"Flying", Build};

}  // namespace
}  // namespace content
