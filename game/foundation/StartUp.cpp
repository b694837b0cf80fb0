#include "game/foundation/StartUp.h"

#include "engine/scene/Application.h"
#include "game/Game.h"
#include "game/foundation/assets/LayerDatabase.h"

namespace game {

void PrepareStartUp() {
    Application::BeforeFirstScene.Add(&LayerDatabase::Initialize);
}

}  // namespace game
