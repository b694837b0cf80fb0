#pragma once
// Small scenes that show one subject each, to try and to look at: `./play --scene Sky`. A scene stands in a file named
// after it and adds itself there:
//
//     Routine Build() { ...; co_return; }
//     const GalleryScene Added{"Cape", Build};
//
// Who only plays doesn't build them.
#include "engine/scene/Scene.h"

namespace content {

struct GalleryScene {
    GalleryScene(const char* name, engine::Scene::Builder build);
};

}  // namespace content
