#include "content/scenes/game/GameScene.h"

#include "content/city/CityScene.h"

namespace content {

engine::Routine BuildGame() {
    AddSession();
    AddSky();
    AddCamera(AddHero());
    co_await AddCity();
    AddPopulation();
    AddAmbience();
    AddPlayArea();
    AddRestorePoints();
    AddHud();
}

}  // namespace content
