/*
 * Collects the builders of gallery scenes by name while static GalleryScene objects are
 * constructed, and passes them on to the engine in RegisterAll.
 */
#include "content/gallery/Gallery.h"

#include <map>

namespace content {

// A local static is made on first use, so scenes can add themselves in whatever order their files
// are initialised.
static std::map<std::string, engine::Scene::Builder>& Gallery() {
    static std::map<std::string, engine::Scene::Builder> scenes;
    return scenes;
}

GalleryScene::GalleryScene(const char* name, engine::Scene::Builder build) { Gallery()[name] = build; }

void GalleryScene::RegisterAll() {
    for (const auto& [name, build] : Gallery()) engine::Scene::Register(name, build);
}

}  // namespace content
