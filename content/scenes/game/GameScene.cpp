#include "content/scenes/game/GameScene.h"

#include "content/city/CityScene.h"
#include "content/effects/Nullite.h"

namespace content {

engine::Routine BuildGame() {
    LoadSounds();
    AddSession();
    const Ref<game::VyrnController> hero = AddHero();
    AddSky(hero);
    AddCamera(hero);
    co_await AddCity();
    AddPopulation();
    AddNulliteSense();
    AddAmbience();
    AddPlayArea();
    AddRestorePoints();
    AddHud();
    co_await DrawInAdvance();
}

}  // namespace content
