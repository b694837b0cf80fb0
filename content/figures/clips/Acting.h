#pragma once
// How somebody acts with all his weight: the words that the clips of a fight share.
#include "content/figures/Shaping.h"
#include "content/figures/clips/Posing.h"
#include "engine/animation/Animator.h"

namespace content::acting {

using clips::Bend, clips::Controls, clips::Pose;
using engine::Animator, engine::Clip, engine::Keys, engine::Through;
using enum engine::BodyControl;
using enum engine::SideControl;
constexpr auto R = Keys::R, L = Keys::L, Both = Keys::Both;
constexpr float Pass = Keys::Pass;
constexpr float f = 1 / 30.f;  ///< A frame of an animator: all times are written in these.

inline float Tremble(float t, float speed, float late = 0) { return std::sin(t * speed - late); }

inline void Fists(Controls& c) {
    for (const int side : {0, 1}) Pose(c.Side(side), {{Fingers, 1}, {Index, 1}, {Thumb, 1}});
}

inline Controls Mixed(const Controls& a, const Controls& b, float share) {
    Controls c;
    for (int i = 0; i < engine::BodyControlCount; i++)
        c[engine::BodyControl(i)] = std::lerp(a[engine::BodyControl(i)], b[engine::BodyControl(i)], share);
    for (const int side : {0, 1})
        for (int i = 0; i < engine::SideControlCount; i++)
            c.Side(side)[engine::SideControl(i)] =
                std::lerp(a.Side(side)[engine::SideControl(i)], b.Side(side)[engine::SideControl(i)], share);
    return c;
}

/// The hips go first, then the trunk, then the shoulder; fists and feet are exactly where the table has them.
inline Controls Whip(const Keys& keys, float t) {
    constexpr float HipsLead = 1.3f * f;
    Controls c = keys.At(t + HipsLead);
    const Controls exact = keys.At(t, 0);
    for (const int side : {0, 1})
        for (const engine::SideControl control : {ReachX, ReachY, ReachZ, ReachFromChest, ElbowOut, Reach, StepX, StepY,
                                                  StepZ, StepPitch, StepYaw, KneeOut, Planted})
            c.Side(side)[control] = exact.Side(side)[control];
    return c;
}

/// Whatever the body does, the eyes stay on the other one. What the table says of the neck comes on top.
inline void Watch(Controls& c) {
    const auto against = [](float turned, float most) { return -std::clamp(turned, -most, most); };
    c[NeckX] += against(0.85f * (c[HipsX] + c[TrunkX]), 50);
    c[NeckY] += against(std::remainder(c[HipsY] + c[TrunkY], 360.f), 72);
    c[NeckZ] += against(0.7f * (c[HipsZ] + c[TrunkZ]), 25);
}

/// Feet that stand; `StepY` lifts one for a step.
inline void Stand(Controls& c) {
    for (const int side : {0, 1}) {
        Controls::Limbs& limb = c.Side(side);
        const float lifted = limb[StepY];
        engine::Plant(limb, limb[StepZ], limb[StepPitch]);
        limb[StepY] += lifted;
    }
}

/// Only what bending the knees adds, for an additive layer of this weight: the soles stay where they are. At half
/// weight no more than 44 degrees: twice the knee's angle must stay below 180, or it turns the other way round.
inline void AddSquat(Controls& c, float degrees, float weight = 0.5f) {
    constexpr float Leg = 0.863f;
    const float asked = std::min(degrees, 88 * weight) / weight;
    c[MoveY] -= Leg * (1 - std::cos(engine::Radians(asked * weight))) / weight;
    for (const int side : {0, 1}) Bend(c.Side(side), {{ThighX, -asked}, {Knee, 2 * asked}, {FootX, -asked}});
}

}  // namespace content::acting
