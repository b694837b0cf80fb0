// The hero on a long avenue, with room to fly low, skid and land.
#include "content/city/CityScene.h"
#include "content/gallery/Gallery.h"
#include "content/scenes/game/GameScene.h"
#include "engine/core/Routine.h"

namespace content {
namespace {

engine::Routine Build() {
    AddSession();
    AddSky();
    AddCamera(AddHero({150, 0, -560}));
    co_await AddCity();
}

const GalleryScene Added{"Flying", Build};

}  // namespace
}  // namespace content
