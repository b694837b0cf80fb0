/*
 * Builds the whole-body postures as sets of joint controls. A function for each shape fills in the
 * numbers, and the Posture constructor works out from them where the eyes are. The public
 * functions keep one finished object each, made at the first call and the same from then on, so
 * callers may hold on to its address, as Role::Takes does.
 */
#include "content/staging/Postures.h"

#include "content/figures/clips/Mishaps.h"
#include "content/figures/clips/Posing.h"
#include "content/figures/clips/Standing.h"
#include "engine/animation/BodyPlaces.h"

namespace content::staging {

using engine::Controls;
using enum engine::BodyControl;
using enum engine::SideControl;

// Body is copied before RestOnGround changes the parameter, so it keeps the controls as they were
// given; the eyes alone are measured on the body at rest. Dividing by the standard skeleton's leg
// length lets them be scaled to somebody of another size.
Posture::Posture(Controls body) : Body(body) {
    clips::RestOnGround(body);
    const engine::Skeleton& common = engine::Skeleton::Standard();
    const engine::Pose head = engine::PlacesOf(common, engine::Solve(body))[size_t(engine::HumanBone::Head)];
    Eyes = head.ToWorld({0, 0.09f, 0.08f}) / common.LegLength();
}

namespace {

// It starts from Standing(0) and not from empty controls, so whatever isn't named here stays as in
// standing.
Controls Stoops() {
    Controls c = clips::Standing(0);
    clips::Pose(c,
                {{MoveY, -0.05f}, {MoveZ, -0.05f}, {HipsX, 14}, {HipsZ, 0}, {TrunkX, 40}, {TrunkZ, 0}, {NeckX, -18}});
    for (const int side : {0, 1}) clips::Pose(c.Side(side), {{ArmX, -26}, {ArmZ, 6}, {Elbow, 34}, {ShoulderAhead, 16}});
    return c;
}

// The two legs differ, so each is planted and posed by itself, while the arms share their numbers.
Controls Kneels() {
    Controls c;
    clips::Pose(c, {{MoveY, -0.475f}, {MoveZ, -0.02f}, {HipsX, 36}, {HipsY, -12}, {TrunkX, 44}, {TrunkY, -8}});
    engine::Plant(c.Right, -0.39f, 74);
    engine::Plant(c.Left, 0.22f, 0);
    clips::Pose(c.Right, {{StepX, 0.07f}, {StepYaw, 6}, {KneeOut, 6}, {Planted, 1}, {Toes, -55}});
    clips::Pose(c.Left, {{StepX, 0.10f}, {StepYaw, 20}, {KneeOut, 10}, {Planted, 1}});
    for (const int side : {0, 1}) clips::Pose(c.Side(side), {{ArmX, -30}, {ArmZ, 16}, {Elbow, 40}});
    return c;
}

Controls Sits() {
    Controls c;
    clips::Pose(c, {{MoveY, -0.72f}, {MoveZ, -0.1f}, {HipsX, 6}, {TrunkX, 8}});
    for (const int side : {0, 1}) {
        Controls::Limbs& limb = c.Side(side);
        clips::Pose(limb, {{ThighX, -78}, {ThighZ, 9}, {Knee, 150}, {FootX, 58}, {Toes, -4}});
        clips::Pose(limb, {{ArmX, -26}, {ArmZ, 8}, {Elbow, 46}, {WristTwist, -20}});
        clips::Curl(limb, 0.2f);
    }
    return c;
}

// The knee bends by the same 82 degrees by which the thigh is raised.
Controls SitsUp() {
    Controls c;
    clips::Pose(c, {{MoveY, -0.55f}, {MoveZ, -0.1f}, {HipsX, -4}, {TrunkX, 8}});
    for (const int side : {0, 1}) {
        Controls::Limbs& limb = c.Side(side);
        clips::Pose(limb, {{ThighX, -82}, {ThighZ, 7}, {Knee, 82}, {FootX, 0}});
        clips::Pose(limb, {{ArmX, -30}, {ArmZ, 8}, {Elbow, 62}, {WristTwist, -20}});
        clips::Curl(limb, 0.25f);
    }
    return c;
}

// The trunk takes back 34 of the 86 degrees of the hips, which lifts the chest. One leg is bent a
// little more than the other, so they don't lie quite alike.
Controls Lies() {
    Controls c;
    clips::Pose(c, {{MoveY, -0.85f}, {MoveZ, 0.3f}, {HipsX, 86}, {TrunkX, -34}});
    for (const int side : {0, 1}) {
        Controls::Limbs& limb = c.Side(side);
        clips::Pose(limb, {{ThighX, side ? -3.f : 0.f}, {ThighZ, 8}, {Knee, side ? 14.f : 3.f}, {FootX, 62}});
        clips::Pose(limb, {{ArmX, -62}, {ArmZ, 14}, {Elbow, 88}, {WristTwist, -30}});
        clips::Curl(limb, 0.2f);
    }
    return c;
}

// `bent` goes from 0 to 1 and moves just trunk and neck: at 0 they have 34 and 0 degrees, at 1
// they have 60 and 30.
Controls Huddles(float bent) {
    Controls c;
    clips::Pose(c, {{MoveY, -0.84f}, {MoveZ, -0.12f}, {HipsX, -14}, {TrunkX, 34 + 26 * bent}, {NeckX, 30 * bent}});
    for (const int side : {0, 1}) {
        Controls::Limbs& limb = c.Side(side);
        clips::Pose(limb, {{ThighX, -112}, {ThighZ, 10}, {Knee, 112}, {FootX, -8}});
        clips::Pose(limb, {{ArmX, -62}, {ArmZ, 12}, {Elbow, 40}});
        clips::Curl(limb, 0.3f);
    }
    return c;
}

}  // namespace

const Posture& Stooping() {
    static const Posture stooping(Stoops());
    return stooping;
}
const Posture& Kneeling() {
    static const Posture kneeling(Kneels());
    return kneeling;
}
const Posture& Sitting() {
    static const Posture sitting(Sits());
    return sitting;
}
const Posture& Seated() {
    static const Posture seated(SitsUp());
    return seated;
}
const Posture& LyingProne() {
    static const Posture lying(Lies());
    return lying;
}
const Posture& Huddled() {
    static const Posture huddled(Huddles(0));
    return huddled;
}
const Posture& Hiding() {
    static const Posture hiding(Huddles(1));
    return hiding;
}

}  // namespace content::staging
