/*
 * Builds the clips in which the hero is hit, thrown, slammed and held down, until he breaks loose.
 * Two ways lead to a pose: tables of keys, with one column per moment, and weights from Through
 * that scale a few fixed angles. ThrownBack and Tumbles share Bent, while Trapped and BreaksFree
 * share Kneeling, so a change to either helper shows in both of its clips. Where a pose plants its
 * feet, Stand follows once the steps are set. Apart from Trapped, the clips play once.
 */
#include "content/hero/clips/Feats.h"

#include "content/figures/clips/Standing.h"

namespace content::feats {

using namespace acting;

// ---- blows that he takes ----

Clip Jolt() {  // at half weight
    return Clip(
               12 * f,
               [](float t) {
        // A blow that springs back: 0.4 in the first frame, full at 1 * f, past rest to -0.25 at 4
        // * f, then 0.1 and still. TrunkY thus goes through 34, -8.5 and 3.4 to 0.
        const float hit = Through({{0, 0.4f}, {1 * f, 1}, {4 * f, -0.25f}, {7 * f, 0.1f}, {12 * f, 0}}, t);
        Controls c;
        Pose(c, {{TrunkX, -24 * hit}, {TrunkY, 34 * hit}, {TrunkZ, -10 * hit}, {NeckX, -26 * hit}, {NeckY, 40 * hit}});
        // The elbows take the size of the hit without its sign, so the rebound of -0.25 bends them
        // by 10 and not the wrong way.
        for (const int side : {0, 1}) Pose(c.Side(side), {{ArmZ, 22 * hit}, {Elbow, 40 * std::abs(hit)}});
        // He sinks with the blow alone; on the rebound max makes this 0.
        AddSquat(c, 12 * std::max(hit, 0.f));
        return c;
               })
        .Once();
}

// clang-format off
Clip Skids() {                              // folded round the blow, slides on both feet and a hand, looks up, rises
    return Clip(36 * f, [](float t) {
        // Made once, at the first call, and shared by later ones. Each row needs six values, one
        // for each time in the first list; a new time means a new column in all rows.
        static const Keys keys({0, 2 * f, 6 * f, 14 * f, 22 * f, 36 * f}, {
            {MoveY,          {-0.02f, -0.10f, -0.36f, -0.40f, -0.36f, -0.02f}},
            {MoveZ,          {0,      -0.10f, -0.06f, 0.02f,  0.02f,  0}},
            {HipsX,          {0,      20,     34,     38,     34,     2}},
            {TrunkX,         {0,      46,     36,     30,     20,     -5}},
            {NeckX,          {0,      30,     10,     -30,    -44,    0}},
            {R, ReachX,      {0.2f,   0.22f,  0.26f,  0.24f,  0.24f,  0.3f}},
            {R, ReachY,      {1.1f,   1.2f,   0.30f,  0.09f,  0.10f,  0.8f}},
            {R, ReachZ,      {0.5f,   0.9f,   0.50f,  0.42f,  0.42f,  0.2f}},
            {R, Reach,       {1,      1,      1,      1,      0.9f,   0}},
            {L, ArmX,        {-60,    -96,    -20,    30,     24,     4}},
            {L, ArmZ,        {20,     30,     60,     50,     40,     18}},
            {L, Elbow,       {40,     20,     30,     30,     36,     22}},
            {Both, Planted,  {1,      1,      1,      1,      1,      1}},
            {R, StepX,       {0.04f,  0.06f,  0.14f,  0.14f,  0.12f,  0.04f}},
            {L, StepX,       {0.04f,  0.06f,  0.16f,  0.16f,  0.12f,  0.04f}},
            {R, StepZ,       {-0.02f, -0.06f, -0.36f, -0.36f, -0.30f, -0.02f}},
            {L, StepZ,       {0.04f,  0.10f,  0.20f,  0.20f,  0.16f,  0.04f}},
            {R, StepPitch,   {0,      0,      44,     48,     40,     0}},
            {L, StepPitch,   {0,      -14,    -8,     0,      0,      0}},
            {Both, StepYaw,  {10,     10,     20,     20,     18,     10}},
            {Both, KneeOut,  {0,      0,      12,     12,     8,      0}},
            {Both, Fingers,  {0,      0,      0.2f,   0.2f,   0.6f,   0.3f}},
        });
        Controls c = keys.At(t, 0.6f);
        // Comes after the table has filled in Planted and the steps of both feet, the order
        // Kneeling and BreaksFree keep too.
        Stand(c);
        return c;
    }).Once();
}

static Controls Bent(float t, float bow) {  // the blow leads, head and limbs come after
    Controls c;
    Pose(c, {{HipsX, -34 * bow}, {TrunkX, 54 * bow}, {NeckX, 34 * bow}});
    for (const int side : {0, 1}) {
        // The trembling is not scaled by bow, so arms and thighs still quiver when bow is 0. The
        // sides differ on purpose of the pose: at bow 1 the thighs are at -92 and -70, the knees
        // at 34 and 20.
        Pose(c.Side(side), {{ArmX, -98 * bow + 6 * Tremble(t, 19, side)}, {ArmZ, 22}, {Elbow, 16}, {ThighX, (side ? -70 : -92) * bow + 5 * Tremble(t, 17, side)},
                            {ThighZ, 8}, {Knee, (side ? 20 : 34) * bow}, {FootX, 30}, {Fingers, 0.2f}});
        // clang-format on
    }
    return c;
}
Clip ThrownBack() {  // snaps open and stands in the air again
    return Clip(
               30 * f,
               [](float t) {
        // Above 0 he is folded round the blow, below 0 he is arched the other way. The sign
        // changes between 10 * f and 15 * f, and the branch below takes over from there.
        const float bow =
            Through({{0, 0.5f}, {2 * f, 1}, {10 * f, 0.9f}, {15 * f, -0.5f}, {20 * f, -0.35f}, {30 * f, 0}}, t);
        Controls c = Bent(t, bow);
        // Bent is made for a bow above 0: at -0.5 it would put the knee of side 0 at -17. The
        // figures here suit the arch instead: at -0.5 the arms go out to 22 + 45 = 67 and the
        // knees bend by 20 and 60.
        if (bow < 0) {
            Pose(c, {{HipsX, 10 * -bow}, {TrunkX, 30 * bow}, {NeckX, -20 * bow}});
            for (const int side : {0, 1})
                Pose(c.Side(side), {{ArmX, -30 * bow},
                                    {ArmZ, 22 - 90 * bow},
                                    {Elbow, 20},
                                    {ThighX, side ? 50 * bow : 0},
                                    {Knee, -(side ? 120 : 40) * bow}});
        }
        // Must follow Bent, which leaves the fingers nearly open at 0.2.
        Fists(c);
        return c;
               })
        .Once();
}
Clip Tumbles() {  // heels over head once, rolled up: stretched legs would stand up behind his own head
    return Clip(
               30 * f,
               [](float t) {
        const float bow = Through({{0, 0.6f}, {2 * f, 1}, {18 * f, 0.8f}, {24 * f, -0.3f}, {30 * f, 0}}, t);
        // Bent gets no negative bow, so the knees never bend backwards; what is below 0 arches the
        // trunk further down, by -12 at the lowest bow of -0.3.
        Controls c = Bent(t, std::max(bow, 0.f));
        // Rolled up tightly from 6 * f to 16 * f, and stretched again at 22 * f, just when the
        // turn below is complete. Move one and the other has to move with it.
        const float rolled = Through({{0, 0}, {2 * f, 0}, {6 * f, 1}, {16 * f, 1}, {22 * f, 0}, {30 * f, 0}}, t);
        // The uneven thighs make up for those in Bent. At bow 0.9 side 0 comes to about -83 - 44 =
        // -127 and side 1 to -63 - 66 = -129, so the knees are drawn up level.
        for (const int side : {0, 1})
            Bend(c.Side(side), {{ThighX, (side ? -66 : -44) * rolled},
                                {Knee, 105 * rolled},
                                {ArmX, 40 * rolled},
                                {Elbow, 85 * rolled}});
        // Adds a whole turn to the angle Bent gave the hips. It stays at -360 after 22 * f, which
        // looks the same as no turn.
        c[HipsX] -= 360 * Rising(3 * f, 22 * f, t);
        // The roll runs on seconds, not on f: it is greatest at 0.5 and back at 0 after one
        // second.
        Bend(c, {{TrunkX, 40 * std::min(bow, 0.f)}, {Roll, 24 * std::sin(engine::Pi * t)}});
        return c;
               })
        .Once();
}

// clang-format off
Clip SlamsIntoWall() {                      // flat against it, sticks, peels off, pushes himself away
    // Unlike in Skids, no foot is planted and Stand is not called, so legs and height come
    // straight from the table. The last column leaves one thigh at -42 and the other at -2, not
    // the plain stance.
    return Clip(26 * f, [](float t) {
        static const Keys keys({0, 2 * f, 7 * f, 12 * f, 16 * f, 26 * f}, {
            {MoveY,            {0,    0.02f, 0,    -0.10f, 0,    0}},
            {MoveZ,            {-0.3f, 0.04f, 0.02f, -0.06f, -0.2f, 0}},
            {HipsX,            {40,   -8,   -6,    10,   -24,    4}},
            {TrunkX,           {-10,  -12,  -10,   26,   -16,    -8}},
            {TrunkY,           {0,    14,   12,    0,    0,      0}},
            {NeckX,            {-30,  -8,   -4,    10,   14,     2}},
            {NeckY,            {0,    62,   58,    10,   0,      0}},
            {R, ArmX,          {-150, -96,  -94,   -84,  -80,    6}},
            {L, ArmX,          {-110, -80,  -78,   -84,  -80,    6}},
            {R, ArmZ,          {12,   64,   60,    20,   18,     24}},
            {L, ArmZ,          {20,   48,   46,    20,   18,     24}},
            {R, Elbow,         {10,   96,   92,    70,   4,      24}},
            {L, Elbow,         {20,   70,   70,    70,   4,      24}},
            {Both, WristX,     {0,    -40,  -40,   -60,  -40,    0}},
            {R, ThighX,        {-8,   -30,  -28,   -86,  -60,    -42}},
            {L, ThighX,        {10,   6,    4,     -60,  -30,    -2}},
            {Both, ThighZ,     {2,    18,   18,    10,   8,      6}},
            {R, Knee,          {20,   54,   52,    104,  30,     68}},
            {L, Knee,          {4,    10,   16,    90,   20,     9}},
            {Both, FootX,      {56,   -10,  0,     0,    30,     40}},
        });
        return keys.At(t, 0.5f);
    }).Once();
}
// clang-format on

// ---- nullite ----

/// `fights` 0 hangs his head, 1 strains against it.
static Controls Kneeling(float t, float fights) {
    Controls c;
    // Fighting makes the shiver five times as strong: 0.4 at `fights` 0, 2 at 1.
    const float breath = engine::Sine(t / 2.4f), shiver = Tremble(t, 44) * (0.4f + 1.6f * fights);
    Pose(c, {{MoveY, -0.46f - 0.04f * fights}, {MoveZ, 0.04f}, {HipsX, 22 + 12 * fights}, {HipsY, -8}});
    // The neck takes back what breath does to the trunk: 32 + 4 and 34 - 4 still make 66, so the
    // head keeps its angle while the back heaves.
    Pose(c, {{TrunkX, 32 + 4 * breath + 18 * fights}, {TrunkY, 0.6f * shiver}, {NeckX, 34 - 4 * breath - 10 * fights}});
    Pose(c.Right, {{ReachX, 0.22f}, {ReachY, 0.10f + 0.003f * shiver}, {ReachZ, 0.46f}, {Reach, 1}, {ElbowOut, 50}});
    Pose(c.Left, {{ReachX, 0.16f}, {ReachY, 0.62f - 0.2f * fights}, {ReachZ, 0.34f}, {Reach, 1}, {ElbowOut, 60}});
    Pose(c.Right, {{StepX, 0.08f}, {StepZ, -0.38f}, {StepPitch, 72}, {StepYaw, 6}, {Planted, 1}, {KneeOut, 6}});
    Pose(c.Left, {{StepX, 0.09f}, {StepZ, 0.20f}, {StepYaw, 18}, {Planted, 1}, {KneeOut, 10}});
    Stand(c);
    // The right foot is the one behind, at -0.38 and pitched by 72, and it rests on bent toes.
    // They are set after Stand has run.
    c.Right[Toes] = -55;
    for (const int side : {0, 1})
        Pose(c.Side(side), {{Fingers, 0.3f + 0.7f * fights}, {Index, 0.3f + 0.7f * fights}, {Thumb, fights}});
    return c;
}
Clip Trapped() {
    // Five times the 2.4 by which Kneeling divides t for the breath. Change both together, or the
    // breath jumps where the clip starts over.
    return {2.4f * 5, [](float t) { return Kneeling(t, 0); }};
}

Clip BreaksFree() {
    return Clip(
               48 * f,
               [](float t) {  // curls up, 18 bursts open, stands there, breathes out
        Controls open;        // a cross: chest to the sky, fists low and wide, feet apart
        Pose(open, {{MoveY, -0.05f}, {HipsX, -8}, {TrunkX, -38}, {NeckX, -26}});
        for (const int side : {0, 1})
            Pose(open.Side(side), {{ArmX, 26},
                                   {ArmZ, 62},
                                   {Elbow, 24},
                                   {ShoulderAhead, -22},
                                   {ShoulderUp, 6},
                                   {Planted, 1},
                                   {StepX, 0.16f},
                                   {StepZ, side ? 0.10f : -0.12f},
                                   {StepYaw, 24},
                                   {StepPitch, 0}});
        // BreaksFreeAt has to lie after 15 * f and before 20 * f, because it is a key here and in
        // bursts, and keys must rise.
        const float shakes = Through({{BreaksFreeAt, 0}, {21 * f, 1}, {32 * f, 0}}, t);
        // The shaking goes into the open pose before Stand places it, and has died away at 32 * f,
        // just before he starts to relax at 33 * f.
        Bend(open, {{TrunkX, 1.5f * shakes * Tremble(t, 70)}, {NeckX, shakes * Tremble(t, 61)}});
        Stand(open);
        Fists(open);
        // He strains fully at 14 * f, one step before bursts leaves 0, so the cross opens from the
        // tightest curl.
        const Controls curled = Kneeling(t, Rising(0, 14 * f, t));
        // The weight of the open pose shoots over to 1.08 at 20 * f and settles at 1 by 24 * f.
        const float bursts = Through({{15 * f, 0}, {BreaksFreeAt, 0.9f}, {20 * f, 1.08f}, {24 * f, 1}}, t);
        Controls c = Mixed(curled, open, bursts);
        return Mixed(c, clips::Standing(0, 0, 1), Rising(33 * f, 48 * f, t));
               })
        .Once();
}

}  // namespace content::feats
