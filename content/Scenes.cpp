#include "content/Scenes.h"

#include "content/gallery/Gallery.h"
#include "content/scenes/game/GameScene.h"
#include "content/scenes/menu/MenuScene.h"
#include "content/scenes/start/StartScene.h"

namespace content {

void RegisterScenes() {
    engine::Scene::Register("Start", BuildStart);
    engine::Scene::Register("Menu", BuildMenu);  // the game counts on its place
    engine::Scene::Register("Game", BuildGame);
    GalleryScene::RegisterAll();
}

}  // namespace content
