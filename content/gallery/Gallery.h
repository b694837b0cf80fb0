#pragma once
// Small scenes that show one subject each, to try and to look at: `./play --scene Sky`. A scene stands in a file named
// after it and adds itself there:
//
//     Routine Build() { ...; co_return; }
//     const GalleryScene Added{"Cape", Build};
#include "engine/scene/Scene.h"

namespace content {

struct GalleryScene {
    GalleryScene(const char* name, engine::Scene::Builder build);

    static void RegisterAll();  ///< By name; after the game's own scenes, which have fixed numbers.
};

}  // namespace content
