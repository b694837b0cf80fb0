#include "content/scenes/game/GameScene.h"

#include "engine/core/Routine.h"

namespace content {

engine::Routine BuildGame() {
    AddSession();
    AddSky();
    AddCity();
    AddCamera(AddHero());
    AddRestorePoints();
    AddHud();
    co_return;
}

}  // namespace content
