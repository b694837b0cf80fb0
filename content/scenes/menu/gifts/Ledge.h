#pragma once
#include "engine/scene/SceneObject.h"

namespace content {

/// The end of a wall high above the streets: things are put on it. `from` is its upper edge, seen from the camera of a
/// screen of the menu, in metres.
engine::Ref<engine::SceneObject> PutLedge(std::string_view shot, engine::Vec3 from);

}  // namespace content
