/*
 * Builds the hero's clips for great feats and heavy blows, and the reeling of those he hits, as
 * functions that turn a time into a set of body controls. Nothing is remembered between frames: a
 * pose follows from the time alone, so a clip can be read at any point. Small pose functions such
 * as Overhead, Holding and InArms serve both a loop and the one-shot clips around it, which read
 * them at time 0 so that the poses meet. Within a pose the order counts: body and limbs are set
 * first, then AddSquat or Stand, then corrections such as the thighs, toes or fists.
 */
#include "content/hero/clips/Feats.h"

#include "content/figures/clips/Standing.h"

namespace content::feats {

using namespace acting;

// `speed` is in radians a second, so 71 gives about 11 shakes a second. `late` is a phase in
// radians: passing the side as `late` sets the two sides one radian apart, so they don't shake as
// one. Joints get different speeds for the same reason.
static float Tremble(float t, float speed, float late = 0) { return std::sin(t * speed - late); }

// ---- the beam ----

/// He gathers himself, head down and back; then the head shoots forward and the beam throws the shoulders back.
Clip Beam() {
    return {6, [](float t, const Animator&) {
                // clang-format off
        const float gathers = Through({{0, 0}, {8 * f, 1}, {13 * f, 1}, {15 * f, 0}}, t);
        // Rises over the same two frames, 13 to 15, in which `gathers` falls, so one pose hands
        // over to the other: the trunk goes from -18 to 30 degrees.
        const float fires = Through({{13 * f, 0}, {15 * f, 1}, {18 * f, 0.72f}, {24 * f, 0.8f}}, t);
        // The recoil starts only when `fires` has peaked at frame 15. Once it settles, the trunk
        // stands at 30 * 0.8 - 14 * 0.35 = 19.1 degrees and trembles by 0.4 around that. Because
        // `shakes` is half of `fires`, nothing trembles while he gathers.
        const float kicks = Through({{15 * f, 0}, {17 * f, 1}, {26 * f, 0.35f}}, t), shakes = 0.5f * fires;
        Controls c;
        Pose(c, {{TrunkX, -18 * gathers + 30 * fires - 14 * kicks + shakes * Tremble(t, 71)},
                 {NeckX, 30 * gathers - 12 * fires + 0.7f * shakes * Tremble(t, 83)},
                 {HipsX, -4 * gathers + 6 * fires}, {MoveZ, -0.03f * gathers + 0.02f * fires}});
        for (const int side : {0, 1})
            Pose(c.Side(side), {{ArmX, 14 * gathers + 40 * fires + 10 * kicks + shakes * Tremble(t, 67, side)},
                                {ArmZ, 12 * gathers + 24 * fires}, {Elbow, 44 * gathers + 16 * fires},
                                {ShoulderUp, 10 * gathers - 4 * fires}, {ShoulderAhead, -20 * fires + 8 * gathers},
                                {Fingers, 0.7f * std::max(gathers, fires)}, {Index, 0.7f * std::max(gathers, fires)},
                                {Thumb, 0.6f * std::max(gathers, fires)}});
        AddSquat(c, 7 * gathers + 16 * fires, 1);
        // The thighs hang from the hips and would tilt with them. Taking the hip angle off again
        // keeps the legs under him; it has to come after HipsX is set and is subtracted from what
        // AddSquat has left there.
        for (const int side : {0, 1}) c.Side(side)[ThighX] -= c[HipsX];
        return c;
    }};
    // clang-format on
}

// ---- a car ----

/// Stuck to the ground while he strains, then it flies up, a little too high, and settles.
float CarRises(float share) { return Through({{0, 0}, {0.36f, 0.04f}, {0.84f, 1.05f}, {1, 1}}, share); }

// `sinks` is how far the load presses the arms down: 0 leaves the elbows at 14 degrees, 1 would
// bend them to 54 and lower the shoulders from 24 to 10. HoldCar breathes with it, and SetCarDown
// starts from 0.
static Controls Overhead(float t, float sinks) {
    Controls c = clips::Standing(t, 0, 1);
    Bend(c, {{TrunkX, -6 + 5 * sinks}, {NeckX, -2}});
    // clang-format off
    for (const int side : {0, 1})
        Pose(c.Side(side), {{ArmX, -170 + 6 * sinks}, {ArmZ, 30}, {Elbow, 14 + 40 * sinks}, {ShoulderUp, 24 - 14 * sinks},
                            {WristX, -66}, {Fingers, 0.15f}, {Index, 0.1f}});
    return c;
}

Clip HeaveCar() {
    return Clip(24 * f, [](float t) {       // 0 reaches down, 5 grips, 7 heaves, 17 has it overhead
        // Built on the first call and then shared, as it never changes. Each row needs one value
        // for each of the seven times. The arm and hand values of the last column are those of
        // Overhead with `sinks` 0, and HurlCar's first column repeats them, so change the three
        // together.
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
        // The strain peaks at frame 6, between grip and heave, and is gone by 10, when the car is
        // on its way. The trunk shakes by up to 1.6 degrees forward and back and 1 degree in its
        // twist.
        const float strains = Through({{4 * f, 0}, {6 * f, 1}, {10 * f, 0}}, t);
        Bend(c, {{TrunkX, 1.6f * strains * Tremble(t, 90)}, {TrunkY, strains * Tremble(t, 77)}});
        return c;
    }).Once();
    // clang-format on
}
Clip HoldCar() {
    // `sinks` swings between 0.03 and 0.13, which moves the elbows only from about 15 to 19
    // degrees. The length is two breaths of 3.8 seconds; keep it a whole number of them, or the
    // loop will jump.
    return {7.6f, [](float t) { return Overhead(t, 0.08f + 0.05f * engine::Sine(t / 3.8f)); }};
}

Clip HeaveCarWeight() {  // played at half weight, over 20 frames
    return Clip(
               24 * f,
               [](float t) {
        Controls c;
        // Only the legs' share of HeaveCar, on the same 24 frames, so a key moved there has to
        // move here too. He is deepest at frame 4 as he reaches down, straight at 17 when the car
        // is overhead, and gives way again to 16 at 20 as its weight settles on him.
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
        // Starts and ends at 0, so the clip adds nothing at either end. At frame 2 he gives way
        // fully, with a squat of 34 and the trunk at 20 degrees; at 5 there is still 0.7 of it,
        // and the rest takes nine more frames to straighten.
        const float gives = Through({{0, 0}, {2 * f, 1}, {5 * f, 0.7f}, {14 * f, 0}}, t);
        AddSquat(c, 34 * gives);
        Pose(c, {{TrunkX, 20 * gives}, {NeckX, 18 * gives}});
        return c;
               })
        .Once();
}

// The trunk leads and the arms whip after it: from frame 9 to 13 the trunk swings 64 degrees while
// the arms move 18, then from 13 to 16 the arms swing 104. The release lies at the start of that
// whip, so shifting the keys around 13 also shifts the moment at which the car has to go.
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
        // The legs load up to 34 at frame 7 and are straight at 13, half a frame before the car
        // leaves, so the push from the ground comes before the release. The 14 at frame 16 catches
        // his own swing forward.
        AddSquat(c, Through({{0, 0}, {7 * f, 34}, {10 * f, 30}, {13 * f, 0}, {16 * f, 14}, {24 * f, 0}}, t));
        // The hips draw back 16 degrees at frame 8 and are thrust to 30 at 14. The next line takes
        // the same angle off the thighs, so that the legs don't swing with them.
        Pose(c, {{HipsX, Through({{0, 0}, {8 * f, -16}, {14 * f, 30}, {24 * f, 0}}, t)}});
        for (const int side : {0, 1}) c.Side(side)[ThighX] -= c[HipsX];
        return c;
               })
        .Once();
}
Clip SetCarDown() {  // at 4.5 frames it leaves
    return Clip(
               18 * f,
               [](float t) {
        // The car leaves at 4.5 frames, before the bend is deepest at 6, so the hands follow it
        // down a little. The clip ends with a fifth of the bend left, not upright.
        const float down = Through({{0, 0}, {6 * f, 1}, {10 * f, 0.95f}, {18 * f, 0.2f}}, t);
        // Read at time 0 and without sinking, the pose in which HeaveCar leaves the arms. The
        // bends below are offsets on it: with `down` at 1 the arms come from -170 to -70 degrees.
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
    // Hold plays this pose with running time. Grab and Finish read it at time 0, where the breath
    // is 0, and lay their own movement over it; a changed angle here therefore has to be checked
    // against the end values written out in Grab.
    Controls c = clips::Standing(t, 0, 1);
    const float breath = engine::Sine(t / 3.8f);
    Pose(c, {{HipsY, -8}, {TrunkX, -12 + breath}, {TrunkY, 12}, {TrunkZ, 11}, {NeckX, -8}, {NeckY, 22}});
    Pose(c.Right, {{ArmX, -112 + 1.5f * breath},
                   {ArmY, 30},
                   {ArmZ, 6},
                   {Elbow, 10 + 2 * breath},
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
// Two breaths of 3.8 seconds, so that the loop ends where it began.
Clip Hold() { return {7.6f, Holding}; }
Clip Grab() {
    return Clip(
               16 * f,
               [](float t) {  // 4 the hand is there, 6 closes, 11 too high, 16 holds
        // `reaches` is whole at frame 4 and `lifted` starts at 5, so he touches before he lifts.
        // `lifted` overshoots to 1.12 at frame 11 and settles at 1, where the trunk's twist and
        // lean and the neck have the values of Holding: 12, 11, -8 and 22 degrees.
        const float lifted = Through({{5 * f, 0}, {11 * f, 1.12f}, {16 * f, 1}}, t),
                    reaches = Through({{0, 0}, {4 * f, 1}, {6 * f, 0.9f}, {9 * f, 0}}, t);
        Controls c = Holding(0);
        Pose(c, {{TrunkX, 22 * reaches - 14 * lifted}, {TrunkY, -44 * reaches + 12 * lifted}, {TrunkZ, 11 * lifted}});
        Pose(c, {{NeckX, -12 * reaches - 8 * lifted}, {NeckY, 40 * reaches + 22 * lifted}});
        c.Right[ArmY] = 30 * lifted;
        // The elbow goes from 40 degrees at the start to 10 when the arm is stretched at frame 4.
        // `lifted` is capped at 1 for it, because at 1.12 the factor would turn negative and could
        // pull the elbow below the 10 degrees it should keep.
        Pose(c.Right,
             {{ArmX, -104 * std::max(reaches, 1 - Through({{0, 1}, {4 * f, 0}}, t)) -
                         112 * (1 - std::max(reaches, 1 - Through({{0, 1}, {4 * f, 0}}, t))) * std::min(lifted, 1.f)},
              {ShoulderAhead, 26 * reaches + 14 * lifted},
              {ShoulderUp, 20 * lifted},
              {Elbow, 10 + 30 * (1 - reaches) * (1 - std::min(lifted, 1.f))}});
        // The fingers stay open until frame 3 and are shut to 0.8 at 5, just as `lifted` begins;
        // closing them later would raise him out of an open hand.
        c.Right[Fingers] = c.Right[Index] = Through({{0, 0}, {3 * f, 0}, {5 * f, 0.8f}}, t);
        return c;
               })
        .Once();
}

// The two arms differ on purpose of the load: one elbow is at 74 degrees and the other at 62, so
// one arm lies higher than the other. `sinks` may go below 0: at -0.15 the trunk leans back to
// about -15 degrees instead of -10.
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
Clip Catch() {  // arms go out, the weight arrives at 3, he gives way, straightens
    return Clip(
               20 * f,
               [](float t) {
        // The give starts at frame 2, is deepest at 7 and swings past to -0.15 at 14 as he
        // straightens. At 20 it is 0 and `out` is long gone, so the clip ends in exactly the pose
        // with which Cradle starts.
        Controls c = InArms(0, Through({{2 * f, 0}, {7 * f, 1}, {14 * f, -0.15f}, {20 * f, 0}}, t));
        // Already 1 in the first frame: the arms are stretched out from the start, and fold in
        // between frame 3, when the weight arrives, and 7. At 1 it takes 30 degrees off the
        // elbows, so 62 becomes 32.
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
        // At 0 this is the first pose of Hold, so it can follow on from there. The jerk to 1.6 at
        // frame 42 is the end of it: it adds 35 degrees to the elbow. The trembling grows with
        // `tight`, and he doesn't let go again, as the last value is 1.4.
        const float tight =
            Through({{0, 0}, {14 * f, 0.5f}, {34 * f, 1}, {40 * f, 1}, {42 * f, 1.6f}, {44 * f, 1.4f}}, t);
        Controls c = Holding(0);
        Bend(c, {{TrunkX, 10 * tight + 0.8f * tight * Tremble(t, 80)}, {TrunkY, 8 * tight}, {NeckX, 12 * tight}});
        Bend(c.Right, {{Elbow, 22 * tight + tight * Tremble(t, 96)}, {Fingers, 0.15f * tight}, {Index, 0.2f * tight}});
        return c;
               })
        .Once();
}

/// On top of lying in the air with somebody in the right hand.
Clip SmashDown() {
    return {4,
            [](float t, const Animator&) {
        // Lifts him and holds him up until frame 14. `down` sets in at 13, so the two overlap and
        // the arm doesn't stop in between: it goes from -40 degrees to about 71 at frame 18, then
        // back to 62.
        const float up = Through({{0, 0}, {9 * f, 1}, {14 * f, 1}, {18 * f, 0}}, t);
        const float down = Through({{13 * f, 0}, {18 * f, 1.15f}, {22 * f, 1}}, t);
        // Tied to `down`, so nothing shakes before the smash at frame 13. After 3.6 seconds the
        // shaking is cut, and the rest of the four seconds is still.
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

// ---- blows that he takes ----

Clip Jolt() {  // at half weight
    return Clip(
               12 * f,
               [](float t) {
        // Starts at 0.4 rather than 0, so the blow shows in the very first frame. It then swings
        // through: -0.25 at frame 4, 0.1 at 7, and nothing left at 12.
        const float hit = Through({{0, 0.4f}, {1 * f, 1}, {4 * f, -0.25f}, {7 * f, 0.1f}, {12 * f, 0}}, t);
        Controls c;
        Pose(c, {{TrunkX, -24 * hit}, {TrunkY, 34 * hit}, {TrunkZ, -10 * hit}, {NeckX, -26 * hit}, {NeckY, 40 * hit}});
        // `hit` also turns negative, but an elbow bends only one way: at -0.25 it still gets 10
        // degrees, not -10. For the same reason the squat below takes only the positive part.
        for (const int side : {0, 1}) Pose(c.Side(side), {{ArmZ, 22 * hit}, {Elbow, 40 * std::abs(hit)}});
        AddSquat(c, 12 * std::max(hit, 0.f));
        return c;
               })
        .Once();
}

// clang-format off
Clip Skids() {                              // folded round the blow, slides on both feet and a hand, looks up, rises
    return Clip(36 * f, [](float t) {
        // The right hand reaches for the ground and is down at frame 14, when the body is lowest;
        // its Reach fades to 0 by 36, which hands the arm back to its ordinary pose. Both feet
        // stay planted throughout, so the slide is in the steps: at 14 the right foot is 0.36
        // behind and the left 0.20 ahead.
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
        // Comes last, because it works on the hips and steps that the keys have just set.
        Stand(c);
        return c;
    }).Once();
}

// At `bow` 1 he is folded, with the trunk at 54 degrees and the thighs at -92 and -70. The flutter
// of arms and thighs doesn't depend on `bow`, so the limbs are never quite still. Use it as it is
// only for 0 and above: a negative `bow` would bend the knees the wrong way.
static Controls Bent(float t, float bow) {  // the blow leads, head and limbs come after
    Controls c;
    Pose(c, {{HipsX, -34 * bow}, {TrunkX, 54 * bow}, {NeckX, 34 * bow}});
    for (const int side : {0, 1}) {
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
        const float bow =
            Through({{0, 0.5f}, {2 * f, 1}, {10 * f, 0.9f}, {15 * f, -0.5f}, {20 * f, -0.35f}, {30 * f, 0}}, t);
        Controls c = Bent(t, bow);
        // Now he arches the other way, and the limbs get angles of their own in place of the
        // mirrored fold. At -0.5 the trunk is at -15 degrees, the arms are spread to 67 and the
        // knees bent to 60 and 20, where Bent would have made the knees negative.
        if (bow < 0) {
            Pose(c, {{HipsX, 10 * -bow}, {TrunkX, 30 * bow}, {NeckX, -20 * bow}});
            for (const int side : {0, 1})
                Pose(c.Side(side), {{ArmX, -30 * bow},
                                    {ArmZ, 22 - 90 * bow},
                                    {Elbow, 20},
                                    {ThighX, side ? 50 * bow : 0},
                                    {Knee, -(side ? 120 : 40) * bow}});
        }
        Fists(c);
        return c;
               })
        .Once();
}
Clip Tumbles() {  // heels over head once
    return Clip(
               30 * f,
               [](float t) {
        const float bow = Through({{0, 0.6f}, {2 * f, 1}, {18 * f, 0.8f}, {24 * f, -0.3f}, {30 * f, 0}}, t);
        // The part below 0 is kept from Bent, whose knees can't take it, and goes to the trunk
        // alone two lines further on: -0.3 becomes -12 degrees.
        Controls c = Bent(t, std::max(bow, 0.f));
        // Laid over the hip angle from Bent. It has to be a whole turn: from frame 22 on he keeps
        // the full -360 degrees, which is the same attitude as 0.
        c[HipsX] -= 360 * Rising(3 * f, 22 * f, t);
        // Half a sine wave over the clip's one second: the roll is 24 degrees at frame 15 and back
        // at 0 when the clip ends.
        Bend(c, {{TrunkX, 40 * std::min(bow, 0.f)}, {Roll, 24 * std::sin(engine::Pi * t)}});
        return c;
               })
        .Once();
}

// clang-format off
Clip SlamsIntoWall() {                      // flat against it, sticks, peels off, pushes himself away
    return Clip(26 * f, [](float t) {
        // Frames 2 to 7 hardly differ, and that is what makes him stick. From 12 on both arms
        // share their numbers, since both hands push: by 16 the elbows open from 70 to 4 degrees
        // and the knees from 104 and 90 to 30 and 20. If 12 and 16 move apart, the push turns into
        // a slow stretch.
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
    // The shiver has a size of 0.4 when he hangs there and 2 when he fights. It goes to the trunk
    // in degrees, but to the supporting hand only in thousandths, as that is a position.
    const float breath = engine::Sine(t / 2.4f), shiver = Tremble(t, 44) * (0.4f + 1.6f * fights);
    Pose(c, {{MoveY, -0.46f - 0.04f * fights}, {MoveZ, 0.04f}, {HipsX, 22 + 12 * fights}, {HipsY, -8}});
    Pose(c, {{TrunkX, 32 + 4 * breath + 18 * fights}, {TrunkY, 0.6f * shiver}, {NeckX, 34 - 4 * breath - 10 * fights}});
    Pose(c.Right, {{ReachX, 0.22f}, {ReachY, 0.10f + 0.003f * shiver}, {ReachZ, 0.46f}, {Reach, 1}, {ElbowOut, 50}});
    Pose(c.Left, {{ReachX, 0.16f}, {ReachY, 0.62f - 0.2f * fights}, {ReachZ, 0.34f}, {Reach, 1}, {ElbowOut, 60}});
    Pose(c.Right, {{StepX, 0.08f}, {StepZ, -0.38f}, {StepPitch, 72}, {StepYaw, 6}, {Planted, 1}, {KneeOut, 6}});
    Pose(c.Left, {{StepX, 0.09f}, {StepZ, 0.20f}, {StepYaw, 18}, {Planted, 1}, {KneeOut, 10}});
    Stand(c);
    // Set after Stand, so that nothing Stand does to the leg can replace it. This is the foot that
    // is drawn back and pitched by 72 degrees.
    c.Right[Toes] = -55;
    for (const int side : {0, 1})
        Pose(c.Side(side), {{Fingers, 0.3f + 0.7f * fights}, {Index, 0.3f + 0.7f * fights}, {Thumb, fights}});
    return c;
}
Clip Trapped() {
    // Five breaths of 2.4 seconds, so the breath closes. The shiver makes about 84.03 turns in
    // these 12 seconds, so it too is almost back at its start; another length would need the same
    // check.
    return {2.4f * 5, [](float t) { return Kneeling(t, 0); }};
}

// 0 gives `a`, 1 gives `b`, and beyond 1 it carries on past `b`, which BreaksFree uses for its
// overshoot. Every control is mixed by number, steps and reaches included, so both poses must be
// finished, Stand and all, before they come here.
static Controls Mixed(const Controls& a, const Controls& b, float share) {
    Controls c;
    for (int i = 0; i < engine::BodyControlCount; i++)
        c[engine::BodyControl(i)] = std::lerp(a[engine::BodyControl(i)], b[engine::BodyControl(i)], share);
    for (const int side : {0, 1})
        for (int i = 0; i < engine::SideControlCount; i++)
            c.Side(side)[engine::SideControl(i)] =
                std::lerp(a.Side(side)[engine::SideControl(i)], b.Side(side)[engine::SideControl(i)], share);
    return c;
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
        // Nothing shakes before he bursts open, and all is still at frame 32, one frame before he
        // begins to straighten up. BreaksFreeAt has to stay between 15 and 20 frames, or the times
        // in this table and in `bursts` are no longer in order.
        const float shakes = Through({{BreaksFreeAt, 0}, {21 * f, 1}, {32 * f, 0}}, t);
        Bend(open, {{TrunkX, 1.5f * shakes * Tremble(t, 70)}, {NeckX, shakes * Tremble(t, 61)}});
        Stand(open);
        Fists(open);
        // Begins as Trapped does, hanging his head, and strains with all his might by frame 14,
        // one frame before `bursts` sets in.
        const Controls curled = Kneeling(t, Rising(0, 14 * f, t));
        // Most of the way is done at BreaksFreeAt, and frame 20 goes beyond the open pose: without
        // breath and trembling the trunk goes from 50 degrees to 50 - 1.08 * 88, about -45, before
        // it settles at -38.
        const float bursts = Through({{15 * f, 0}, {BreaksFreeAt, 0.9f}, {20 * f, 1.08f}, {24 * f, 1}}, t);
        Controls c = Mixed(curled, open, bursts);
        return Mixed(c, clips::Standing(0, 0, 1), Rising(33 * f, 48 * f, t));
               })
        .Once();
}

}  // namespace content::feats

namespace content::victims {

using namespace acting;

/// In the first frame already he is where the fist put him; then what is loose swings after it.
engine::Clip Reels(Reel how) {
    // `how` is captured by value, because the clip is played long after this call has returned.
    return {4,
            [how](float t, const Animator&) {
        // What the fist has struck: 0.7 at once, whole after one frame. It never returns to 0 but
        // keeps half, so he stays bent while he flies.
        const float hit = Through({{0, 0.7f}, {1 * f, 1}, {6 * f, 0.85f}, {20 * f, 0.55f}, {60 * f, 0.5f}}, t);
        // What is loose: nothing at first, whole at frame 3, then it falls back to 0.5 and swings
        // out again to 0.8. The lag behind `hit` makes the limbs trail.
        const float late = Through({{0, 0}, {3 * f, 1}, {9 * f, 0.5f}, {16 * f, 0.8f}, {60 * f, 0.7f}}, t);
        // The swing fades in over a quarter of a second. Without that, a phase other than 0 would
        // put the limb out of place in the first frame already.
        const auto loose = [&](float speed, float phase) { return std::sin(speed * t + phase) * std::min(1.f, 4 * t); };
        Controls c;
        // The sides are uneven, so that he doesn't fly like a puppet: one gets the whole thigh and
        // half the knee, the other the reverse. For Reel::Back at frame 3, without the swing, that
        // is -30 and 27 degrees against -15 and 42.
        const auto limbs = [&](float armX, float armZ, float elbow, float thigh, float knee) {
            // clang-format off
            for (const int side : {0, 1})
                Pose(c.Side(side), {{ArmX, armX * late + 14 * loose(9, 2.f * side)}, {ArmZ, 12 + armZ * late + 8 * loose(7, 1.f * side)},
                                    {Elbow, 14 + elbow * late}, {ThighX, thigh * late * (side ? 1 : 0.5f) + 9 * loose(8, 3.f * side)},
                                    {ThighZ, 8}, {Knee, 12 + knee * late * (side ? 0.5f : 1)}, {FootX, 26}, {Fingers, 0.15f}});
            // clang-format on
        };
        // Each case gives `hit` to what the blow drives and `late` to what is dragged along.
        // Mostly the trunk leads, but in Down the hips are driven and the trunk and neck follow.
        switch (how) {
            case Reel::Back:
                Pose(c, {{HipsX, -10 * late}, {TrunkX, -30 * hit}, {NeckX, -46 * hit}});
                limbs(-60, 30, 20, -30, 30);
                break;
            case Reel::Side:
                Pose(c, {{HipsY, -20 * late},
                         {TrunkY, -44 * hit},
                         {TrunkZ, 24 * hit},
                         {NeckY, -66 * hit},
                         {NeckZ, 18 * hit}});
                limbs(-30, 46, 30, -20, 40);
                break;
            case Reel::Spin:
                Pose(c, {{HipsY, -50 * late},
                         {TrunkY, -44 * hit},
                         {TrunkX, -18 * hit},
                         {TrunkZ, 22 * hit},
                         {NeckY, -60 * hit}});
                limbs(-10, 76, 10, -14, 40);
                break;
            case Reel::Up:
                Pose(c, {{HipsX, -16 * hit}, {TrunkX, -44 * hit}, {NeckX, -52 * hit}});
                limbs(34, 30, 14, 26, 46);
                break;
            case Reel::Down:
                Pose(c, {{HipsX, 70 * hit}, {TrunkX, -30 * late}, {NeckX, -30 * late}});
                limbs(60, 50, 30, 30, 70);
                break;
            case Reel::Folded:
                Pose(c, {{HipsX, -30 * hit}, {TrunkX, 62 * hit}, {NeckX, 30 * late}});
                limbs(-104, 10, 4, -96, 10);
                break;
        }
        return c;
            }};
}

}  // namespace content::victims
