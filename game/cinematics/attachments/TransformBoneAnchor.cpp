#include "game/cinematics/attachments/TransformBoneAnchor.h"

#include "game/foundation/helpers/GameUtils.h"

namespace game {

void TransformBoneAnchor::Initialize() { _start = Object()->Pose(); }

void TransformBoneAnchor::SetNewTarget(Ref<Transform> newTarget, float initialWeight) {
    targetBone = newTarget;
    weight = initialWeight;
    Initialize();
}

void TransformBoneAnchor::LateUpdateMe() {
    if (!targetBone || weight <= 0) return;
    const Quat turn = targetBone->Rotation() * FromEuler(rotationOffset);
    Object()->SetPose({GameUtils::ParabolaLerp(_start.Position, targetBone->ToWorld(positionOffset), height, weight),
                       Slerp(_start.Rotation, turn, weight)});
}

}  // namespace game
