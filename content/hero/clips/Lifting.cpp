/*
 * Builds the poses for feats of strength with a car and for holding, carrying, hugging or striking
 * a person. Overhead, Holding and InArms are the shared poses: they loop as HoldCar, Hold and
 * Cradle, and the one-time clips start from them, end in them or borrow joints, so a change to one
 * of them has to be followed through its neighbours. The clips with Weight in their name, and
 * CarArrives, begin with empty controls and add the squat that belongs to the arms' work.
 */
#include "content/hero/clips/Feats.h"

#include "content/figures/clips/Standing.h"

namespace content::feats {

using namespace acting;

// ---- a car ----

static Controls Overhead(float t, float sinks) {
    // `sinks` says how far the load presses him down: at 0 the elbows are bent by 14 degrees, at 1
    // by 54, while the shoulders drop from 24 to 10 and the trunk loses most of its backward lean.
    Controls c = clips::Standing(t, 0, 1);
    Bend(c, {{TrunkX, -6 + 5 * sinks}, {NeckX, -2}});
    // clang-format off
    for (const int side : {0, 1})
        Pose(c.Side(side), {{ArmX, -170 + 6 * sinks}, {ArmZ, 30}, {Elbow, 14 + 40 * sinks}, {ShoulderUp, 24 - 14 * sinks},
                            {WristX, -66}, {Fingers, 0.15f}, {Index, 0.1f}});
    return c;
}

// The last arm and hand keys are the values of Overhead with `sinks` at 0, so that HoldCar can
// take over without a visible jump. The arms pass that pose at frame 17, give way at 20 and
// settle.
Clip HeaveCar() {
    return Clip(24 * f, [](float t) {       // 0 reaches down, 5 grips, 7 heaves, 17 has it overhead
        static const Keys keys({0, 4 * f, 8 * f, 13 * f, 17 * f, 20 * f, 24 * f}, {
            {TrunkX,            {10,  56,  48,  6,    -16,  -4,   -6}},
            {NeckX,             {0,   -34, -30, -20,  -24,  -10,  -4}},
            {Both, ArmX,        {-20, -74, -70, -120, -176, -166, -170}},
            {Both, ArmZ,        {14,  20,  22,  34,   30,   32,   30}},
            {Both, Elbow,       {20,  12,  30,  84,   4,    30,   14}},
            {Both, ShoulderUp,  {0,   -8,  8,   10,   30,   14,   24}},
            {Both, WristX,      {0,   30,  36,  -40,  -66,  -66,  -66}},
            {Both, WristTwist,  {0,   60,  60,  30,   0,    0,    0}},
            {Both, Fingers,     {0.1f, 0.2f, 0.7f, 0.4f, 0.15f, 0.15f, 0.15f}},
            {Both, Index,       {0.1f, 0.2f, 0.6f, 0.4f, 0.1f,  0.1f,  0.1f}},
        });
        Controls c = keys.At(t, 0.6f);
        // Limits the trembling to the hardest part, from frame 4 to 10 with its peak at 6; outside
        // it the arms and trunk follow the keys alone.
        const float strains = Through({{4 * f, 0}, {6 * f, 1}, {10 * f, 0}}, t);
        Bend(c, {{TrunkX, 1.6f * strains * Tremble(t, 90)}, {TrunkY, strains * Tremble(t, 77)}});
        return c;
    }).Once();
    // clang-format on
}
Clip HoldCar() {
    // Keeps `sinks` between 0.03 and 0.13, so the elbows give by about four degrees. The clip
    // holds two whole breaths of 3.8 seconds.
    return {7.6f, [](float t) { return Overhead(t, 0.08f + 0.05f * engine::Sine(t / 3.8f)); }};
}

Clip HeaveCarWeight() {  // played at half weight, over 20 frames
    return Clip(
               24 * f,
               [](float t) {
        Controls c;
        // Follows the keys of HeaveCar: deep at frames 4 to 8 while he grips, straight at 17 when
        // the car is up, and a second dip at 20 as its weight settles. Shift the times in both
        // clips or the legs push at the wrong moment.
        AddSquat(c,
                 Through({{0, 0}, {4 * f, 44}, {8 * f, 42}, {14 * f, 10}, {17 * f, 0}, {20 * f, 16}, {24 * f, 5}}, t));
        return c;
               })
        .Once();
}
Clip CarArrives() {
    return Clip(
               14 * f,
               [](float t) {
        Controls c;
        // Gives way within two frames and recovers slowly; starting and ending at 0, it leaves no
        // offset behind.
        const float gives = Through({{0, 0}, {2 * f, 1}, {5 * f, 0.7f}, {14 * f, 0}}, t);
        AddSquat(c, 34 * gives);
        Pose(c, {{TrunkX, 20 * gives}, {NeckX, 18 * gives}});
        return c;
               })
        .Once();
}

// Begins with the arms as Overhead has them. He arches back until 9, and the car leaves between
// the keys at 13 and 16, while the arms whip from -160 to -56; moving either key changes where his
// hands are at that moment.
Clip HurlCar() {  // leaves his hands at 13.5 frames
    return Clip(
               24 * f,
               [](float t) {
        // clang-format off
        static const Keys keys({0, 9 * f, 13 * f, 16 * f, 24 * f}, {
            {TrunkX,           {-6,   -46,  18,   46,   30}},
            {NeckX,            {-4,   24,   -20,  -34,  -24}},
            {Both, ArmX,       {-170, -178, -160, -56,  -40}},
            {Both, ArmZ,       {30,   26,   14,   10,   14}},
            {Both, Elbow,      {14,   34,   6,    4,    26}},
            {Both, ShoulderUp, {24,   18,   26,   4,    0}},
            {Both, ShoulderAhead, {0, -10,  20,   24,   8}},
            {Both, WristX,     {-66,  -80,  -20,  30,   10}},
            {Both, Fingers,    {0.15f, 0.15f, 0,  0,    0.3f}},
        });
        // clang-format on
        return keys.At(t, 0.7f);
               })
        .Once();
}
Clip HurlCarWeight() {
    return Clip(
               24 * f,
               [](float t) {
        Controls c;
        AddSquat(c, Through({{0, 0}, {7 * f, 34}, {10 * f, 30}, {13 * f, 0}, {16 * f, 14}, {24 * f, 0}}, t));
        Pose(c, {{HipsX, Through({{0, 0}, {8 * f, -16}, {14 * f, 30}, {24 * f, 0}}, t)}});
        // Takes the tilt of the hips out of the thighs, so the legs keep their direction while the
        // body rocks: with the hips at -16 the thighs get 16 added. It reads the hips and so must
        // follow the line that poses them.
        for (const int side : {0, 1}) c.Side(side)[ThighX] -= c[HipsX];
        return c;
               })
        .Once();
}
Clip SetCarDown() {  // at 4.5 frames it leaves
    return Clip(
               18 * f,
               [](float t) {
        // Fully down the arms are at -170 + 100 = -70 degrees. The curve ends at 0.2 and not at 0,
        // so he doesn't go back to the raised pose, and whatever follows has to blend from there.
        const float down = Through({{0, 0}, {6 * f, 1}, {10 * f, 0.95f}, {18 * f, 0.2f}}, t);
        Controls c = Overhead(0, 0);
        Bend(c, {{TrunkX, 54 * down}, {NeckX, -26 * down}});
        for (const int side : {0, 1}) Bend(c.Side(side), {{ArmX, 100 * down}, {Elbow, 10 * down}, {WristX, 60 * down}});
        return c;
               })
        .Once();
}

// ---- a person ----

/// His hip pushed out, the trunk leans away from the weight. He holds him out to the right, where the camera sees both.
static Controls Holding(float t) {
    // The pose Grab ends near, Finish starts from and Slam borrows its right arm from. At time 0
    // the breath is zero, which makes Holding(0) a steady reference.
    Controls c = clips::Standing(t, 0, 1);
    const float breath = engine::Sine(t / 3.8f);
    Pose(c, {{HipsY, -8}, {TrunkX, -12 + breath}, {TrunkY, 12}, {TrunkZ, 11}, {NeckX, -8}, {NeckY, 22}});
    Pose(c.Right, {{Reach, 1},  // see `ByCollar` in HeroGrips.cpp
                   {ReachFromChest, 1},
                   {ReachX, 0.17f},
                   {ReachY, 0.22f + 0.004f * breath},
                   {ReachZ, 0.48f},
                   {ElbowOut, 30},
                   {ShoulderUp, 20},
                   {ShoulderAhead, 14},
                   {WristX, -20},
                   {WristTwist, 60},
                   {Fingers, 0.8f},
                   {Index, 0.75f},
                   {Thumb, 0.6f}});
    Pose(c.Left, {{ArmX, 22}, {ArmZ, 26}, {Elbow, 38}, {ShoulderAhead, -8}, {Fingers, 1}, {Index, 1}, {Thumb, 1}});
    return c;
}
Clip Hold() { return {7.6f, Holding}; }
Clip Grab() {
    return Clip(
               16 * f,
               [](float t) {  // 4 the hand is there, 6 closes, 11 too high, 16 holds
        // The lift goes beyond its goal, to 1.12 at frame 11, and comes back to 1. With `lifted`
        // at 1 and `reaches` at 0, the trunk and neck below come out at or near the values in
        // Holding.
        const float lifted = Through({{5 * f, 0}, {11 * f, 1.12f}, {16 * f, 1}}, t),
                    reaches = Through({{0, 0}, {4 * f, 1}, {6 * f, 0.9f}, {9 * f, 0}}, t);
        Controls c = Holding(0);
        Pose(c, {{TrunkX, 22 * reaches - 14 * lifted}, {TrunkY, -44 * reaches + 12 * lifted}, {TrunkZ, 11 * lifted}});
        Pose(c, {{NeckX, -12 * reaches - 8 * lifted}, {NeckY, 40 * reaches + 22 * lifted}});
        c.Right[ArmY] = 30 * lifted;
        // Capped, because the overshoot is meant for the body and not for the share of the reach.
        c.Right[Reach] = std::min(lifted, 1.f);
        Pose(c.Right,
             {{ArmX, -104 * std::max(reaches, 1 - Through({{0, 1}, {4 * f, 0}}, t)) -
                         112 * (1 - std::max(reaches, 1 - Through({{0, 1}, {4 * f, 0}}, t))) * std::min(lifted, 1.f)},
              {ShoulderAhead, 26 * reaches + 14 * lifted},
              {ShoulderUp, 20 * lifted},
              {Elbow, 10 + 30 * (1 - reaches) * (1 - std::min(lifted, 1.f))}});
        // Open until frame 3, closed to 0.8 at 5: the hand shuts as it gets there, and ends at the
        // finger bend of Holding.
        c.Right[Fingers] = c.Right[Index] = Through({{0, 0}, {3 * f, 0}, {5 * f, 0.8f}}, t);
        return c;
               })
        .Once();
}

// `sinks` at 0 carries the weight high, at 1 the trunk has tipped forward from -10 to 24 and the
// elbows have opened by 30 degrees. Slightly negative values are used too, to straighten him past
// the resting pose, so don't clamp it.
static Controls InArms(float t, float sinks) {
    Controls c = clips::Standing(t, 0, 1);
    const float breath = engine::Sine(t / 3.8f);
    Pose(c, {{TrunkX, -10 + 34 * sinks}, {NeckX, 16 - 14 * sinks}});
    for (const int side : {0, 1})
        Pose(c.Side(side), {{ArmX, (side ? -30 : -42) + 24 * sinks},
                            {ArmY, -18},
                            {ArmZ, 12},
                            {Elbow, (side ? 74 : 62) + breath - 30 * sinks},
                            {ShoulderAhead, 8},
                            {WristTwist, 80},
                            {Fingers, 0.25f},
                            {Index, 0.2f}});
    return c;
}
Clip Cradle() {
    return {7.6f, [](float t) { return InArms(t, 0); }};
}
Clip Squeeze() {
    return {1.6f, [](float t) {
                // Swings between 0.5 and 1 once in the clip's 1.6 seconds, so the grip eases but
                // doesn't let go.
                const float tight = 0.75f + 0.25f * engine::Sine(t / 1.6f), shakes = Tremble(t, 88);
                Controls c = InArms(t, 0);
                Bend(c, {{TrunkX, 14 * tight + 0.8f * shakes}, {NeckX, 12 * tight}});
                for (const int side : {0, 1})
                    Bend(c.Side(side), {{ArmX, 12},
                                        {ArmY, -14 * tight},
                                        {Elbow, 26 * tight + shakes},
                                        {ShoulderUp, 10},
                                        {Fingers, 0.5f},
                                        {Index, 0.5f}});
                return c;
            }};
}
Clip Catch() {  // arms go out, the weight arrives at 3, he gives way, straightens
    return Clip(
               20 * f,
               [](float t) {
        // He sinks from 2 to 7, rises a little too far at 14 and ends at 0, which is the pose
        // Cradle starts with. The outstretched arms fold in over the same stretch, gone at 7.
        Controls c = InArms(0, Through({{2 * f, 0}, {7 * f, 1}, {14 * f, -0.15f}, {20 * f, 0}}, t));
        const float out = Through({{0, 1}, {3 * f, 1}, {7 * f, 0}}, t);
        for (const int side : {0, 1}) Bend(c.Side(side), {{ArmX, -24 * out}, {Elbow, -30 * out}, {ArmZ, 10 * out}});
        return c;
               })
        .Once();
}

Clip Finish() {
    return Clip(
               44 * f,
               [](float t) {  // looks him in the eyes, tightens, and at 42 it is over
        // Grows slowly to 1, then leaps to 1.6 within two frames. That last jerk draws the hand in
        // by 0.08 instead of 0.05. The trembling is scaled by the same curve, so it begins from
        // nothing.
        const float tight =
            Through({{0, 0}, {14 * f, 0.5f}, {34 * f, 1}, {40 * f, 1}, {42 * f, 1.6f}, {44 * f, 1.4f}}, t);
        Controls c = Holding(0);
        Bend(c, {{TrunkX, 10 * tight + 0.8f * tight * Tremble(t, 80)}, {TrunkY, 8 * tight}, {NeckX, 12 * tight}});
        Bend(c.Right, {{ReachZ, -0.05f * tight + 0.004f * tight * Tremble(t, 96)},
                       {Fingers, 0.15f * tight},
                       {Index, 0.2f * tight}});
        return c;
               })
        .Once();
}

/// On top of lying in the air with somebody in the right hand.
Clip SmashDown() {
    return {4,
            [](float t, const Animator&) {
        // The swing down starts at frame 13, before the raised pose begins to fade at 14, so the
        // two overlap and he doesn't pass through rest. The blow overshoots to 1.15 and settles at
        // 1.
        const float up = Through({{0, 0}, {9 * f, 1}, {14 * f, 1}, {18 * f, 0}}, t);
        const float down = Through({{13 * f, 0}, {18 * f, 1.15f}, {22 * f, 1}}, t);
        // The trembling stops at 3.6 seconds, while the pose itself stays.
        const float shakes = down * (t < 3.6f ? 1.f : 0.f);
        Controls c;
        Pose(c, {{TrunkX, -26 * up + 12 * down + 1.2f * shakes * Tremble(t, 61)},
                 {TrunkY, 24 * up - 18 * down},
                 {NeckX, 10 * up - 10 * down},
                 {NeckY, -12 * up + 10 * down}});
        Pose(c.Right, {{ArmX, -40 * up + 62 * down + 2 * shakes * Tremble(t, 73)}, {Elbow, 60 * up}, {ArmZ, 20 * up}});
        Pose(c.Left,
             {{ArmZ, 20 * up + 44 * down}, {ArmX, 14 * down + 3 * shakes * Tremble(t, 47)}, {Elbow, 20 * down}});
        for (const int side : {0, 1})
            Pose(c.Side(side),
                 {{ThighZ, 8 * down}, {Knee, (side ? 34 : 16) * down + 2 * shakes * Tremble(t, 53, side)}});
        return c;
            }};
}

// ---- with somebody who likes it, or not ----

/// He opens his arms, closes them round the other one, sways, and lets go.
Clip Hug() {
    return Clip(
               96 * f,
               [](float t) {
        // Wide at frame 8, nearly closed while he holds, and open again at 86 as `holds` runs out,
        // so the arms part before they drop.
        const float opens =
            Through({{0, 0}, {8 * f, 1}, {18 * f, 0.2f}, {78 * f, 0.2f}, {86 * f, 0.6f}, {96 * f, 0}}, t);
        const float holds = Through({{8 * f, 0}, {20 * f, 1}, {76 * f, 1}, {88 * f, 0}}, t);
        // Scaled by the hold, so he stands still before the arms close and after they let go.
        const float sways = holds * std::sin(2 * engine::Pi * t / 1.6f);
        Controls c = clips::Standing(0, 0, 1);
        Bend(c, {{MoveX, 0.02f * sways}, {HipsZ, 1.6f * sways}, {TrunkX, 14 * holds}, {TrunkZ, 2 * sways}});
        Bend(c, {{NeckX, 10 * holds}, {NeckZ, -14 * holds}, {NeckY, 12 * holds}});
        for (const int side : {0, 1}) {
            Controls::Limbs& arm = c.Side(side);
            Pose(arm, {{ArmX, -58 * opens}, {ArmZ, 12 + 40 * opens}, {Elbow, 16 + 10 * opens}, {Fingers, 0.15f}});
            Pose(arm, {{Reach, holds}, {ReachFromChest, 1}, {ElbowOut, 80}});  // one hand at her shoulders
            // The left hand lies 0.15 higher than the right, so they don't meet in one spot on the
            // back.
            Pose(arm, {{ReachX, 0.03f}, {ReachY, side ? 0.05f : -0.10f}, {ReachZ, 0.47f}});
        }
        return c;
               })
        .Once();
}

Clip TakesInArms() {
    return Clip(
               96 * f,
               [](float t) {
        const float takes = Through({{0, 0}, {10 * f, 1}, {84 * f, 1}, {96 * f, 0}}, t);
        const float gives = Through({{6 * f, 0}, {11 * f, 1}, {18 * f, -0.1f}, {24 * f, 0}}, t);
        // Bent down at both ends, with `sinks` at 0.8 while `takes` is 0, and upright in between.
        // The other term is the load arriving: it adds up to 0.6 around frame 11 and swings
        // slightly past zero before it fades.
        Controls c = InArms(t, 0.6f * gives + 0.8f * (1 - takes));
        Bend(c, {{TrunkZ, 1.5f * takes * engine::Sine(t / 1.6f)}});
        return c;
               })
        .Once();
}

/// By the collar up, and down.
Clip Slam() {
    return Clip(
               45 * f,
               [](float t) {
        const float up = Through({{0, 0}, {6 * f, 0.3f}, {15 * f, 1}, {21 * f, 1}, {26 * f, 0}}, t);
        const float down = Through({{21 * f, 0}, {26 * f, 1.1f}, {32 * f, 1}, {45 * f, 0}}, t);
        Controls c = clips::Standing(0, 0, 1);
        Bend(c, {{MoveY, -0.05f * up - 0.26f * down}, {HipsX, -10 * up + 30 * down}, {TrunkX, -20 * up + 40 * down}});
        Bend(c, {{TrunkY, 16 * up - 20 * down}, {NeckX, 8 * up - 30 * down}});
        // The larger of the two keeps his feet apart while the lift turns into the blow; adding
        // them up would widen the stride in between.
        c.Left[StepZ] += 0.16f * std::max(up, down);
        c.Right[StepZ] -= 0.14f * std::max(up, down);
        const Controls collar = Holding(0);  // his fist stays there
        // Copies the goal of the hand and the wrist, but not `Reach`, which has its own curve
        // below: it takes hold by frame 6 and lets go from 32 on. The arm angles after this shape
        // the arm while the reach isn't full.
        for (const auto control : {ReachFromChest, ReachX, ReachY, ReachZ, ElbowOut, ShoulderAhead, WristX, WristTwist})
            c.Right[control] = collar.Right[control];
        Pose(c.Right, {{ArmX, -60}, {Elbow, 20}, {ShoulderUp, 20 * up}});
        c.Right[Reach] = Through({{0, 0}, {6 * f, 1}, {32 * f, 1}, {45 * f, 0}}, t);
        Pose(c.Left, {{ArmX, 20 * up + 10 * down}, {ArmZ, 24 + 30 * up}, {Elbow, 34}});
        Fists(c);
        return c;
               })
        .Once();
}

}  // namespace content::feats
