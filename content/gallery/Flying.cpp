// The hero with room to fly low, skid and land: on a long avenue, and on the beach.
#include "content/city/CityScene.h"
#include "content/gallery/Gallery.h"
#include "content/scenes/game/GameScene.h"
#include "engine/core/Routine.h"
#include "engine/platform/Watch.h"
#include "game/hero/VyrnController.h"
#include "game/hero/body/Vyrn_SFX.h"

namespace content {
namespace {

engine::Routine Build(Vec3 place) {
    AddSession();
    AddSky();
    const Ref<game::VyrnController> hero = AddHero(place);
    AddCamera(hero);
    engine::Watch::Add("wind", &*hero, [] {
        const Ref<game::Vyrn_SFX> sounds = game::Vyrn_SFX::Instance();
        return sounds ? sounds->Wind.Source()->Volume : 0;
    });
    co_await AddCity();
}

const GalleryScene Avenue{"Flying", [] { return Build({150, 0, -560}); }};
const GalleryScene Beach{"FlyingAtSea", [] { return Build({-1235, 1, -300}); }};

}  // namespace
}  // namespace content
