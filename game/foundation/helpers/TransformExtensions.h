#pragma once
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game::TransformExtensions {

/// Places, turns and scales it as a matrix says.
inline void FromMatrix(Transform& transform, const Mat4& matrix) {
    transform.SetPose(PoseOf(matrix));
    transform.SetLocalScale(ScaleOf(matrix));
}

}  // namespace game::TransformExtensions
