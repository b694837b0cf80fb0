#include "content/scenes/game/GameScene.h"

#include "content/city/CityScene.h"

namespace content {

engine::Routine BuildGame() {
    AddSession();
    const Ref<game::VyrnController> hero = AddHero();
    AddSky(hero);
    AddCamera(hero);
    co_await AddCity();
    AddPopulation();
    AddAmbience();
    AddPlayArea();
    AddRestorePoints();
    AddHud();
    co_await DrawInAdvance();
}

}  // namespace content
