// The hero over the sea, close to the edge of the play area: fly west.
#include "content/city/CityScene.h"
#include "content/city/Daylight.h"
#include "content/gallery/Gallery.h"
#include "content/scenes/game/GameScene.h"
#include "engine/render/Light.h"

namespace content {
namespace {

engine::Routine Build() {
    Daylight::Afternoon.Apply(*engine::NewObject("sun")->Add<engine::Light>());
    AddLand();
    AddCamera(AddHero({-1600, 60, 0}));
    AddPlayArea();
    co_return;
}

const GalleryScene Added{"PlayArea", Build};

}  // namespace
}  // namespace content
