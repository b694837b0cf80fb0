#pragma once
#include "content/modelling/Masonry.h"
#include "engine/scene/SceneObject.h"

namespace content {

/// What ground breaks into: the street keeps its paint, and soil shows under grass and sand.
enum class GroundKind { Street, Terrain, Beach };

/// A pit with loose plates, and cracks that run out of it. It opens, settles, and closes again when its time is over.
engine::Ref<engine::SceneObject> MakeGroundCrack(GroundKind kind);

}  // namespace content
