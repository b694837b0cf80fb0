/*
 * Bends the neck and head towards one point, on top of the animated pose. Others register wishes
 * and change their weights; UpdateIK picks the winner each time it runs, eases one common weight
 * towards that wish and lets both joints follow. Initialize must come first, as it finds the bones
 * and stores their rest rotations.
 */
#include "game/hero/body/VyrnLookIK.h"

#include "engine/core/Time.h"
#include "game/hero/VyrnController.h"

#include <algorithm>

namespace game {

void VyrnLookIK::Initialize(Ref<VyrnController> controller) {
    _hero = controller;
    const Animator& body = *controller->AnimatedBody;
    _upperChest = body.Bone(HumanBone::UpperChest);
    _neck.Bone = body.Bone(HumanBone::Neck);
    _head.Bone = body.Bone(HumanBone::Head);
    for (Joint* joint : {&_neck, &_head})
        if (joint->Bone) joint->Rest = joint->Bone->LocalRotation();
    controller->onCutscene.Add(this, &VyrnLookIK::SetCutsceneMode);
}

void VyrnLookIK::SetCutsceneMode(bool on) {
    // Entering and leaving a sequence both clear all weights, so whoever wants a look afterwards
    // must set his weight again.
    ResetAll();
    if (!on) _cutsceneLookTarget = nullptr;
}

// ---- who wants him to look where ----

std::shared_ptr<LookPriority> VyrnLookIK::RegisterLookTarget(std::string name, int priority, float initialWeight,
                                                             Vec3 initialLook, float individualSmooth) {
    const auto target = std::make_shared<LookPriority>(
        LookPriority{std::move(name), priority, initialWeight, individualSmooth, initialLook});
    _targets.push_back(target);
    Sort();
    return target;
}

void VyrnLookIK::Sort() {
    // The sort is stable and UpdateIK searches from the back, so among equal priorities the later
    // one in the list wins.
    std::ranges::stable_sort(_targets, {}, [](const auto& target) { return target->priority; });
}

void VyrnLookIK::UpdatePriorityOrder(const std::shared_ptr<LookPriority>& target, int newPriority) {
    target->priority = newPriority;
    Sort();
}

void VyrnLookIK::UnregisterLookTarget(const std::shared_ptr<LookPriority>& target) { std::erase(_targets, target); }

void VyrnLookIK::ResetAll() {
    for (const auto& target : _targets) target->weight = 0;
    _currentWeight = 0;
}

// ---- turning ----

void VyrnLookIK::UpdateIK(bool localEnable) {
    constexpr float LeastWeight = 0.001f, TurnsTo = 5, LetsGo = 2;  // weight a second
    float smoothing = smooth, weight = 0;
    const auto strongest = std::find_if(_targets.rbegin(), _targets.rend(),
                                        [](const auto& target) { return target->weight > LeastWeight; });
    if (enabled && localEnable && strongest != _targets.rend()) {
        const LookPriority& target = **strongest;
        _lookedAt = target.lookPosition;
        weight = target.weight;
        if (target.smooth > 0) smoothing = target.smooth;
    }
    // A full turn towards a point takes 0.2 s, letting go 0.5 s. Without a wish the last point
    // stays, so he eases away from it.
    float speed = weight > _currentWeight ? TurnsTo : LetsGo;
    // The target of a sequence beats every wish and works even when looking is disabled.
    if (_hero->state->cutsceneMode && _cutsceneLookTarget) {
        _lookedAt = _cutsceneLookTarget->Position();
        weight = 1;
        speed = TurnsTo;
    }
    _currentWeight = MoveTowards(_currentWeight, weight, speed * Time::Delta());
    // On waking, the smoothing starts from the animated pose; an old rotation would make the head
    // jump.
    if (const bool wasActive = std::exchange(_active, _currentWeight > 0); _active && !wasActive)
        for (Joint* joint : {&_neck, &_head})
            if (joint->Bone) joint->Smoothed = joint->Bone->LocalRotation();
    if (_active) {
        const Quat look = LookAt(_lookedAt);
        _neck.Follow(look, neckRatio, smoothing * Time::Delta(), _currentWeight);
        _head.Follow(look, headRatio, smoothing * Time::Delta(), _currentWeight);
    }
    OnPostUpdate();
}

Quat VyrnLookIK::LookAt(Vec3 point) const {
    const Vec3 way = _upperChest->DirectionToLocal(Normalised(point - _head.Bone->Position()));
    // The clamp keeps rounding from pushing the sine past 1, where asin gives no number.
    const float yaw = Degrees(std::atan2(way.x, way.z)), pitch = -Degrees(std::asin(std::clamp(way.y, -1.f, 1.f)));
    return FromEuler(std::clamp(pitch, -maxPitch, maxPitch), std::clamp(yaw, -maxYaw, maxYaw), 0);
}

void VyrnLookIK::Joint::Follow(Quat look, float share, float step, float weight) {
    if (!Bone) return;
    // With a look of 60 degrees aside, the neck takes 0.3 of it, 18 degrees, and the head 0.7, 42
    // degrees: together the whole way.
    Smoothed = Slerp(Smoothed, Slerp(Rest, Rest * look, share), step);
    Bone->SetLocalRotation(Slerp(Bone->LocalRotation(), Smoothed, weight));
}

}  // namespace game
