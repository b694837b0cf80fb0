/*
 * Blends an object by weight from a remembered start pose to a point at a bone, which is read anew
 * at each update.
 */
#include "game/cinematics/attachments/TransformBoneAnchor.h"

#include "game/foundation/helpers/GameUtils.h"

namespace game {

void TransformBoneAnchor::Initialize() { _start = Object()->Pose(); }

void TransformBoneAnchor::SetNewTarget(Ref<Transform> newTarget, float initialWeight) {
    targetBone = newTarget;
    weight = initialWeight;
    // Without a new start pose the next blend would set out from the old one.
    Initialize();
}

void TransformBoneAnchor::LateUpdateMe() {
    if (!targetBone || weight <= 0) return;
    const Quat turn = targetBone->Rotation() * FromEuler(rotationOffset);
    const Vec3 hand = targetBone->ToWorld(positionOffset);
    // A weight of 1.2 on a way of 2 metres ends 0.4 metres past the hand.
    const Vec3 swing =
        (hand - _start.Position) * std::max(weight - 1, 0.f);  // beyond it, else the arc would sink there
    Object()->SetPose({GameUtils::ParabolaLerp(_start.Position, hand, height, std::min(weight, 1.f)) + swing,
                       Slerp(_start.Rotation, turn, weight)});
}

}  // namespace game
