/*
 * Registers two set-up functions for the time before the first scene. Nothing runs here yet, so
 * PrepareStartUp() has to be called before BeforeFirstScene is raised.
 */
#include "game/foundation/StartUp.h"

#include "engine/scene/Application.h"
#include "game/Game.h"
#include "game/foundation/assets/LayerDatabase.h"
#include "game/foundation/loading/TextureBundle.h"

namespace game {

void PrepareStartUp() {
    Application::BeforeFirstScene.Add(&LayerDatabase::Initialize);
    Application::BeforeFirstScene.Add(&TextureBundle::Startup);
}

}  // namespace game
