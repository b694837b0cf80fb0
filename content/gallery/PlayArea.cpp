// The hero over the sea, close to the edge of the play area: fly west.
#include "content/city/CityScene.h"
#include "content/gallery/Gallery.h"
#include "content/scenes/game/GameScene.h"
#include "content/sky/Sky.h"

namespace content {
namespace {

engine::Routine Build() {
    AddSky(16);
    UseGroundMap();
    AddLand();
    AddCamera(AddHero({-1600, 60, 0}));
    AddPlayArea();
    co_return;
}

const GalleryScene Added{"PlayArea", Build};

}  // namespace
}  // namespace content
