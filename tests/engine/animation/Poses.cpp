/*
 * Checks that controls turn into the right places of the bones. Each test fills a set of controls,
 * has Solve make a pose of it, writes that to a rig built on the standard skeleton and then reads
 * the bones. The rig is kept through a test, so each pose is written over the one before, and
 * bones can only be read after the write.
 */
#include "engine/animation/Controls.h"
#include "engine/animation/Rig.h"

#include <gtest/gtest.h>

using namespace engine;
using enum BodyControl;
using enum SideControl;

namespace {

/// A body whose bones can be asked where they are.
struct Dummy {
    Ref<Rig> Rig = engine::Rig::Build(NewObject("dummy"), Skeleton::Standard());
    Vec3 At(HumanBone bone) const { return Rig->Bone(bone)->Position(); }
    ~Dummy() { DestroyNow(Rig->Object()); }
};

}  // namespace

TEST(Poses, ZeroPoseHasAllJointsWhereTheSkeletonSays) {
    Dummy dummy;
    // Controls that are all zero must give back the skeleton's own joints.
    dummy.Rig->Write(Solve({}));
    for (int i = 0; i < BoneCount; ++i)
        EXPECT_LT(Distance(dummy.At(HumanBone(i)), Skeleton::Standard().Joints[i]), 1e-5f) << NameOf(HumanBone(i));
}

TEST(Poses, APlantedFootRollsWithoutSliding) {
    Dummy dummy;
    Vec3 toes;
    for (int pitch = 0; pitch <= 60; pitch += 10) {
        Controls c;
        c[MoveY] = -0.08f;
        // The hips turn along with the foot, by 20 when it is pitched by 60, so the toes have to
        // stay put under a moving body.
        c[HipsY] = float(pitch) / 3;
        for (int side : {0, 1}) c.Side(side)[Planted] = 1;
        Plant(c.Right, -0.1f, float(pitch));
        dummy.Rig->Write(Solve(c));
        // The place with the foot flat is the measure for all later pitches; the first comparison
        // is therefore with itself.
        if (pitch == 0) toes = dummy.At(HumanBone::RightToes);
        EXPECT_LT(Distance(dummy.At(HumanBone::RightToes), toes), 0.002f) << pitch;
        EXPECT_LT(Distance(dummy.At(HumanBone::LeftFoot), Skeleton::Standard()[HumanBone::LeftFoot]), 0.002f);
        EXPECT_GT(dummy.At(HumanBone::RightLowerLeg).z, dummy.At(HumanBone::RightUpperLeg).z) << "knees bend forward";
    }
}

TEST(Poses, HandsReachTheirPlaces) {
    Dummy dummy;
    const float leg = Skeleton::Standard().LegLength();
    // Places are given in leg lengths and have to be multiplied by the leg before they can be
    // compared with bones.
    for (const Vec3& place :
         {Vec3(0.2f, 1.065f, 0.015f), Vec3(0.05f, 1.235f, 0.285f), Vec3(0.17f, 1.43f, 0.4f), Vec3(0.2f, 1.9f, 0)}) {
        Controls c;
        for (int side : {0, 1}) {
            c.Side(side)[Reach] = 1;
            // Both sides get the same numbers, and x counts outwards: 0.2 puts the right hand at
            // 0.2 and the left at -0.2 leg lengths.
            c.Side(side)[ReachX] = place.x, c.Side(side)[ReachY] = place.y, c.Side(side)[ReachZ] = place.z;
        }
        dummy.Rig->Write(Solve(c));
        EXPECT_LT(Distance(dummy.At(HumanBone::RightHand), place * leg), 0.005f);
        EXPECT_LT(Distance(dummy.At(HumanBone::LeftHand), place * leg * Vec3(-1, 1, 1)), 0.005f);
    }
}
