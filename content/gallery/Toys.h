#pragma once
// Plain boxes and balls for scenes that show something else.
#include "engine/render/MeshData.h"
#include "engine/scene/SceneObject.h"

namespace content {

engine::MeshData BoxMesh(engine::Vec3 size, engine::Vec3 center = engine::Vec3(0));
/// A capsule when it is higher than wide.
engine::MeshData BallMesh(float radius, float height = 0);

void Show(const engine::Ref<engine::SceneObject>& object, engine::MeshData mesh, engine::Color color);

}  // namespace content
