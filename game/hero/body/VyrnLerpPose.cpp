/*
 * Blends the skeleton from a captured pose into whatever the animation plays now. CacheBones must
 * come first; CaptureAndLerpPose then stores the pose and moves the hero under it, and
 * LateUpdateMe mixes the two until the progress reaches 1.
 */
#include "game/hero/body/VyrnLerpPose.h"

#include "engine/animation/Animator.h"
#include "engine/core/Time.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/hero/VyrnController.h"

namespace game {

void VyrnLerpPose::OnCreated() { _hero = Object()->Get<VyrnController>(); }

void VyrnLerpPose::CacheBones(Ref<Animator> animator) {
    _bones.clear();
    for (int bone = 0; bone < PosedBoneCount; ++bone)
        if (const Ref<Transform> found = animator->Bone(HumanBone(bone))) _bones.push_back(found);
    _captured.resize(_bones.size());
    _progress = 1;
}

void VyrnLerpPose::CaptureAndLerpPose(float speed, Vec3 intendedPosition) {
    if (_bones.empty()) return;
    // Read before the hero is moved below, since that could carry the hips along.
    for (size_t i = 0; i < _bones.size(); ++i) _captured[i] = i == 0 ? _bones[i]->Pose() : _bones[i]->LocalPose();
    const Pose hips = _captured.front();
    _progress = speed > 0 ? 0 : 1;
    _speed = speed;
    _intendedPosition = Approximately(intendedPosition, Vec3(0)) ? hips.Position : intendedPosition;
    _hero->SetPositionForced(hips.Position);
    _hero->SetRotationForced(LookRotation(X0Z_Normalize(hips.Rotation * Forward)));
    _pendingEnd = true;
}

void VyrnLerpPose::LateUpdateMe() {
    if (_progress >= 1) {
        // The flag is cleared before the call, so a listener may start another capture and still
        // get its end.
        if (std::exchange(_pendingEnd, false)) OnLerpEnd();
        return;
    }
    _progress += Time::Delta() * _speed;
    Pose from = _captured.front();
    // The captured hips travel with the hero: if he is 1 m past the intended position, they start
    // 1 m further on.
    from.Position += _hero->Object()->Position() - _intendedPosition;
    _bones.front()->SetPose(Lerp(from, _bones.front()->Pose(), _progress));
    for (size_t i = 1; i < _bones.size(); ++i)
        _bones[i]->SetLocalPose(Lerp(_captured[i], _bones[i]->LocalPose(), _progress));
}

}  // namespace game
