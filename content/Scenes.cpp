/*
 * Registers three fixed scenes first, then those that GalleryScene objects have entered in a map.
 */
#include "content/Scenes.h"

#include "content/gallery/Gallery.h"
#include "content/scenes/game/GameScene.h"
#include "content/scenes/menu/MenuScene.h"
#include "content/scenes/start/StartScene.h"

#include <map>

namespace content {

// Made at the first call, so static GalleryScene objects can enter scenes before main, whatever
// file comes first.
static std::map<std::string, engine::Scene::Builder>& Gallery() {
    static std::map<std::string, engine::Scene::Builder> scenes;
    return scenes;
}

GalleryScene::GalleryScene(const char* name, engine::Scene::Builder build) { Gallery()[name] = build; }

void RegisterScenes() {
    engine::Scene::Register("Start", BuildStart);
    engine::Scene::Register("Menu", BuildMenu);  // the game counts on its place
    engine::Scene::Register("Game", BuildGame);
    // The map goes by name, so the order stays the same.
    for (const auto& [name, build] : Gallery()) engine::Scene::Register(name, build);
}

}  // namespace content
