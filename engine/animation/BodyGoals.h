#pragma once
#include "engine/animation/BodyPose.h"

namespace engine {

class Rig;

/// What code wants of a body for one frame, on top of its clips: an Animator asks for it by `OnGoals`. All in the
/// world.
struct BodyGoals {
    struct Limb {
        Vec3 Position{0};
        Quat Rotation{1, 0, 0, 0};
        float Weight = 0;          ///< 0..1: how far the hand or foot goes to the place,
        float RotationWeight = 0;  ///< and how far it turns.
        Vec3 Bend{0};              ///< Where elbow or knee points; zero: where the clip has it.
        bool FromChest = false;    ///< The place is given in the axes of the upper chest, from there.
    };
    Limb RightHand, LeftHand, RightFoot, LeftFoot;

    float Height = 0;  ///< Metres by which the whole body is raised.

    /// Turns a bone against its parent, before hands and feet look for their places.
    void Turn(HumanBone bone, Quat rotation) { _turned |= MaskOf(bone), _turns[bone] = rotation; }

    void ApplyTo(const Rig& rig) const;

private:
    BoneMask _turned = 0;
    BodyPose _turns;
};

}  // namespace engine
