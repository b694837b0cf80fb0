/*
 * Swings a bone's tip by a damped spring in world space, then turns the bone to point at it.
 * Chains update from the top down, once a frame.
 */
#include "game/cinematics/attachments/SpringBone.h"

#include "engine/core/Time.h"

namespace game {

void SpringBone::OnStarted() {
    _tip = Object()->ToWorld(springEnd);
    if (Object()->Parent()) _above = Object()->Parent()->InParents<SpringBone>();
}

void SpringBone::UpdateSpring() {
    if (_updated == Time::Frame()) return;
    // The bone above must turn first, since that moves this one's root and rest point.
    if (_above) _above->UpdateSpring();
    _updated = int64_t(Time::Frame());

    SceneObject& bone = *Object();
    if (useSpecifiedRotation) bone.SetLocalEulerAngles(customRotation);
    const Vec3 root = bone.Position(), rest = bone.ToWorld(springEnd);
    const float dt = Time::Delta();
    *_velocity += (bounciness * (rest - *_tip) + stiffness * Normalised(rest - root) - dampness * *_velocity) * dt;
    *_tip += *_velocity * dt;
    // The step may stretch the bone; this puts the tip back at its length from the root.
    _tip = root + Normalised(*_tip - root) * glm::length(springEnd);
    bone.SetRotation(FromTo(bone.DirectionToWorld(springEnd), *_tip - root) * bone.Rotation());
}

}  // namespace game
