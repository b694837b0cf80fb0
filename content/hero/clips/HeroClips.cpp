/*
 * Poses the hero as a function of time: small pose functions set body and limb controls for a
 * given second, and the clip functions wrap them with a length. Movement that depends on the game
 * reads parameters from the animator at each sample, so hovering, flight and leaning follow the
 * player while the clip runs. Clips often reuse one another's poses: the kneeling landing also
 * serves weakness and skidding, flight is blended into leaps and turns, and the car overhead is
 * the base for throwing it and setting it down. Clips marked Once are single actions, and the rest
 * are built from waves meant to repeat. Several actions are cut to join at a shared pose, so their
 * times and end values belong together.
 */
#include "content/hero/clips/HeroClips.h"

#include "content/figures/Shaping.h"
#include "content/figures/clips/Mishaps.h"
#include "content/figures/clips/Posing.h"
#include "content/figures/clips/Standing.h"
#include "engine/animation/Animator.h"

namespace content::hero {
namespace {

using clips::Bend, clips::Controls, clips::Pose;
using engine::Animator, engine::Clip, engine::Keys, engine::Through;
using enum engine::BodyControl;
using enum engine::SideControl;
constexpr auto R = Keys::R, L = Keys::L, Both = Keys::Both;
// Marks a time in a key table at which a control gets no value of its own.
constexpr float Pass = Keys::Pass;

// 1 closes the fingers completely; the loose hand in Hovering uses about 0.18.
void Fist(Controls::Limbs& side) { side[Fingers] = side[Index] = side[Thumb] = 1; }
void Fists(Controls& c) { Fist(c.Right), Fist(c.Left); }

/// Unrest without a visible loop: radians a second, so that neighbouring parts never agree.
float Flutter(float seconds, float speed, float late = 0) { return std::sin(seconds * speed - late); }

// ---- hovering ----

constexpr float Float = 3.4f;  // seconds up and down

// The slowest waves run at half speed, so the whole pose repeats only after twice Float, 6.8 s.
// Clips that use this pose have to cover that span, or the sideways sway jumps where they start
// again.
Controls Hovering(float t) {
    // The delay is in seconds and the second argument multiplies the speed. Only 1 and 0.5 are
    // used here; another factor would need a new check that the pose still closes after 6.8 s.
    const auto wave = [t](float late, float times = 1) {
        return std::sin((t - late) * 2 * engine::Pi * times / Float);
    };
    Controls c;
    Pose(c, {{MoveX, 0.010f * wave(0.3f, 0.5f)}, {MoveY, 0.035f * wave(0)}});
    Pose(c, {{HipsX, 7 + 2 * wave(0.4f)}, {HipsY, -4}, {HipsZ, 1.5f * wave(0.2f, 0.5f)}});
    Pose(c, {{TrunkX, -9 - 2.2f * wave(0.55f)}, {TrunkY, 2 * wave(0, 0.5f)}});
    Pose(c, {{NeckX, 2 + 1.5f * wave(0.8f)}, {NeckY, 2}});
    for (const int side : {0, 1}) {  // one knee drawn up; everything trails the rise and fall
        Controls::Limbs& limb = c.Side(side);
        // Side 0 is the right leg, the one drawn up at -42 with its knee at 68; the left hangs
        // nearly straight. The delays grow from hips (0.4) to thigh, knee and foot (1.2 and 1.3),
        // so the motion seems to run down the leg.
        limb[ThighX] = side ? -2 + 2.5f * wave(0.6f) : -42 + 4 * wave(0.75f);
        Pose(limb, {{ThighY, side ? 4 : 8}, {ThighZ, side ? 3 : 5}});
        limb[Knee] = side ? 9 + 3 * wave(0.9f) : 68 + 6 * wave(1.0f);
        limb[FootX] = side ? 42 + 4 * wave(1.2f) : 36 + 5 * wave(1.3f);
        limb[ArmX] = side ? 10 + 3 * wave(0.6f) : 6 + 3 * wave(0.7f);
        Pose(limb, {{ArmY, -6}, {ArmZ, 24 + 4 * wave(0.65f)}});
        limb[Elbow] = 24 + 4 * wave(0.9f);
        Pose(limb, {{WristZ, 10 + 5 * wave(1.1f)}, {WristTwist, -50}});
        Pose(limb, {{ShoulderUp, 1.5f * wave(0.5f)}, {ShoulderAhead, -4}});
        Pose(limb, {{Fingers, 0.18f + 0.04f * wave(1.2f)}, {Index, 0.08f}, {Thumb, 0.1f}});
    }
    return c;
}

/// Tilts where he goes, his legs hang back, and he looks ahead.
Controls Floating(float t, const Animator& hero) {
    // Clamped because the values below multiply whole angles: beyond 1 the tilt would exceed what
    // the pose allows.
    const float ahead = std::clamp(hero.Get("Y"), -1.f, 1.f), aside = std::clamp(hero.Get("X"), -1.f, 1.f);
    // The parameter named Yaw serves here as climbing and sinking, with 2 as the full amount. Lean
    // is taken as it comes, without a clamp.
    const float up = std::clamp(hero.Get("Yaw") / 2, -1.f, 1.f), turn = hero.Get("Lean");
    // Going diagonally at full ahead and aside gives a length of 1.41, which the cap brings back
    // to 1. Rising and sinking are split so that each has its own angles and the other stays zero.
    const float goes = std::min(1.f, std::hypot(ahead, aside)), rises = std::max(up, 0.f), sinks = std::max(-up, 0.f);
    Controls c = Hovering(t);
    // Forward tilts him by up to 34 and backward by only 16, so at full speed ahead the hips come
    // to about 7 + 34 = 41.
    Bend(c, {{HipsX, ahead * (ahead > 0 ? 34 : 16)}, {HipsZ, -20 * aside - 12 * turn}, {HipsY, 10 * turn}});
    Bend(c, {{TrunkX, -8 * ahead - 6 * rises}, {TrunkZ, 6 * aside + 4 * turn}, {TrunkY, 8 * turn}});
    Bend(c, {{NeckX, -20 * ahead - 12 * rises + 14 * sinks}, {NeckZ, 10 * aside}, {NeckY, 12 * turn}});
    for (const int side : {0, 1}) {
        Controls::Limbs& limb = c.Side(side);
        // Full speed ahead or a full climb leaves 0.3 of the drawn-up thigh. Ahead, the right
        // thigh goes from -42 to -42 * 0.3 + 12, about -1, and its knee from 68 to 68 * 0.51 + 12,
        // about 47. Going backward leaves the knee up.
        const float drawnUp = 1 - 0.7f * std::max(rises, std::max(ahead, 0.f));  // the knee comes down
        limb[ThighX] = limb[ThighX] * drawnUp + 12 * std::max(ahead, 0.f) - 18 * sinks;
        limb[Knee] = limb[Knee] * (0.3f + 0.7f * drawnUp) + 12 * goes + 20 * sinks;
        Bend(limb, {{ArmX, 18 * std::max(ahead, 0.f) + 8 * rises}, {ArmZ, 22 * sinks - 8 * rises + 6 * goes}});
    }
    return c;
}

/// From the game's parameters: faster is flatter, and he leans back to the inside of the bend.
FlightShape ShapeOf(const Animator& hero) {
    // Flying turns the lean back into a share of speed with the same 46 and 80. Change the numbers
    // in both places, or the head no longer rises by the right amount.
    constexpr float SlowLean = 46, FastLean = 80, FullBank = 1.6f;
    // Up to 0.45 of BrakeVelocity he keeps the slow lean. The bank is full once X reaches 0.625
    // either way, and the pull once Y reaches 0.5, so small input already shows.
    return {.Lean = std::lerp(SlowLean, FastLean, Rising(0.45f, 1, hero.Get("BrakeVelocity"))),
            .Bank = std::clamp(-FullBank * hero.Get("X"), -1.f, 1.f),
            .Fists = engine::Clamp01(hero.Get("Yaw")),
            .Pull = std::clamp(2 * hero.Get("Y"), -1.f, 1.f)};
}

// Share 0 gives the first pose and 1 the second. Every control is blended, Planted included, so a
// mix from a standing pose into a flying one also releases the feet by degrees.
Controls Mixed(const Controls& a, const Controls& b, float share) {
    Controls c;
    for (int i = 0; i < engine::BodyControlCount; i++)
        c[engine::BodyControl(i)] = std::lerp(a[engine::BodyControl(i)], b[engine::BodyControl(i)], share);
    // The limbs hold their controls apart from the body's, so they need a pass of their own for
    // each side.
    for (const int side : {0, 1})
        for (int i = 0; i < engine::SideControlCount; i++)
            c.Side(side)[engine::SideControl(i)] =
                std::lerp(a.Side(side)[engine::SideControl(i)], b.Side(side)[engine::SideControl(i)], share);
    return c;
}

// Hovering supplies what is not replaced here, such as the bobbing, the feet and the hands. The
// phase shifts by side keep the two arms from trembling in unison.
Controls Rearing(float t) {  // chest out against the air, arms low and wide, knees forward
    Controls c = Hovering(t);
    Pose(c, {{HipsX, -24 + 1.5f * Flutter(t, 6.1f)}, {TrunkX, 4}, {NeckX, 20}});
    for (const int side : {0, 1}) {
        Controls::Limbs& limb = c.Side(side);
        Pose(limb, {{ArmX, 22 + 2 * Flutter(t, 7.3f, side)},
                    {ArmZ, 58 + 2 * Flutter(t, 5.3f, 2.f * side)},
                    {Elbow, 26},
                    {ShoulderAhead, -14}});
        Pose(limb, {{ThighX, side ? -34 : -62}, {ThighZ, 9}, {Knee, side ? 34 : 66}});
    }
    return c;
}

// Crouch blends into this and out again, so it is a target for Mixed and has no time of its own.
Controls Crouching() {  // very deep: its layer has only half its weight by the time he leaps
    Controls c;
    Pose(c, {{MoveY, -0.52f}, {MoveZ, -0.06f}});
    Pose(c, {{HipsX, 56}, {TrunkX, 26}, {NeckX, -60}});
    for (const int side : {0, 1}) {
        Controls::Limbs& limb = c.Side(side);
        // The right foot stands 0.20 behind with its heel raised by 34, the left 0.14 ahead and
        // flat.
        engine::Plant(limb, side ? 0.14f : -0.20f, side ? 0 : 34);
        Pose(limb, {{Planted, 1}, {StepX, 0.07f}, {StepYaw, 10}});
        Pose(limb, {{ArmX, 62}, {ArmZ, 24}, {Elbow, 12}});
    }
    Fists(c);
    return c;
}

// Serves only as a target for Mixed: TurnAbout reaches it fully for a moment, while TakeOff takes
// at most 0.55 of it.
Controls Tucked() {  // knees and elbows drawn in
    Controls c;
    Pose(c, {{HipsX, 34}, {TrunkX, 34}, {TrunkY, 26}, {NeckX, 6}, {NeckY, 30}});
    for (const int side : {0, 1}) {
        Controls::Limbs& limb = c.Side(side);
        Pose(limb, {{ThighX, -84}, {ThighZ, 8}, {Knee, 98}, {FootX, 30}});
        Pose(limb, {{ArmX, -30}, {ArmZ, 30}, {Elbow, 88}});
    }
    Fists(c);
    return c;
}

// ---- the landing on one knee: 0 in the air, 0.12 the touch, 0.23 the fist, 0.72 he looks up, 1.45 stands ----

constexpr float Touch = 0.12f, LooksUp = 0.72f;

// One timeline for four clips: LandHard plays 0.12 to 0.62, Rise goes on from 0.62 to the end, and
// Weakened and Skid hold the moment 0.55. Moving a key shifts what each of them shows. The right
// arm has mostly Pass while Reach is 1, because the fist is then led by its target and not by the
// arm's angles.
Controls Landing(float t) {
    // clang-format off
    static const Keys keys({0, Touch, 0.23f, 0.34f, LooksUp, 1.02f, 1.45f}, {
        {MoveY,             {0.42f, -0.06f, -0.475f, -0.455f, -0.450f, -0.330f, -0.006f}},
        {MoveZ,             {0,     Pass,   0.02f,   Pass,    0.02f,   0.05f,   0}},
        {HipsX,             {6,     14,     36,      33,      32,      30,      2}},
        {HipsY,             {0,     Pass,   -14,     Pass,    -12,     -6,      0}},
        {HipsZ,             {0,     Pass,   -6,      Pass,    -5,      0,       0}},
        {TrunkX,            {-6,    10,     44,      40,      36,      18,      -5}},
        {TrunkY,            {0,     Pass,   -16,     Pass,    -14,     -5,      0}},
        {TrunkZ,            {0,     Pass,   -8,      Pass,    -8,      0,       0}},
        {NeckX,             {14,    10,     6,       2,       -34,     -26,     -1}},
        {NeckY,             {0,     Pass,   10,      Pass,    14,      Pass,    0}},
        {R, ArmX,           {-60,   -70,    Pass,    Pass,    Pass,    -10,     4}},
        {R, ArmZ,           {50,    35,     Pass,    Pass,    Pass,    16,      18}},
        {R, Elbow,          {50,    Pass,   Pass,    Pass,    Pass,    30,      22}},
        {L, ArmX,           {-40,   -10,    48,      62,      50,      10,      4}},
        {L, ArmZ,           {70,    62,     42,      46,      40,      18,      18}},
        {L, Elbow,          {35,    30,     18,      26,      30,      30,      22}},
        {R, Reach,          {0,     0.3f,   1,       1,       1,       0,       0}},
        {Both, Planted,     {0,     1,      1,       1,       1,       1,       1}},
        {R, ThighX,         {-38,   -38,    Pass,    Pass,    Pass,    Pass,    Pass}},
        {R, Knee,           {70,    70,     Pass,    Pass,    Pass,    Pass,    Pass}},
        {R, FootX,          {30,    30,     Pass,    Pass,    Pass,    Pass,    Pass}},
        {L, ThighX,         {-20,   -20,    Pass,    Pass,    Pass,    Pass,    Pass}},
        {L, Knee,           {28,    28,     Pass,    Pass,    Pass,    Pass,    Pass}},
        {L, FootX,          {20,    20,     Pass,    Pass,    Pass,    Pass,    Pass}},
    });
    // clang-format on
    Controls c = keys.At(t, 0.8f);
    // How far he is down on his knee: it grows from just before the touch until the fist lands at
    // 0.23, holds until he has looked up, and is gone by 1.25, before the last key.
    const float down = Through({{0.10f, 0}, {0.23f, 1}, {0.78f, 1}, {1.25f, 0}}, t);
    // At full depth the right foot is at -0.39 with a pitch of 74, and the left at 0.22, so the
    // stance opens from 0.07 to 0.61.
    engine::Plant(c.Right, -0.05f - 0.34f * down, 74 * down);  // slides back onto its toes
    engine::Plant(c.Left, 0.02f + 0.20f * down, 0);
    // Has to follow Plant: the key table holds no toes, and the steep pitch of the rear foot could
    // otherwise bend them further than -55.
    c.Right[Toes] = std::max(c.Right[Toes], -55.f);
    Pose(c.Right, {{StepX, 0.05f + 0.02f * down}, {StepYaw, 10 - 4 * down}, {KneeOut, 6 * down}});
    Pose(c.Left, {{StepX, 0.05f + 0.05f * down}, {StepYaw, 14 + 6 * down}, {KneeOut, 10 * down}});
    // A fixed target for the right fist. It can be set at all times because the Reach keys decide
    // how much it counts: nothing at first, fully from 0.23 to 0.72, nothing again from 1.02.
    Pose(c.Right, {{ReachX, 0.24f}, {ReachY, 0.115f}, {ReachZ, 0.30f}, {ElbowOut, 60}});
    Fists(c);
    return c;
}

// ---- punches: the guard, drawn back, the hit at 0.27, follow-through, back to the guard ----

/// Feet stay where they stand, the rear heel lifts with the turn of the hips.
Controls Fighting(const Keys& keys, float t) {
    Controls c = keys.At(t, 0.6f);
    // The punch tables have no StepX or StepZ, so these constants keep the feet 0.34 apart through
    // the whole blow.
    Pose(c.Right, {{StepX, 0.03f}, {StepZ, -0.17f}});
    Pose(c.Left, {{StepX, 0.02f}, {StepZ, 0.17f}});
    for (const int side : {0, 1}) {
        Controls::Limbs& limb = c.Side(side);
        // Reads back the StepZ set just above and the StepPitch from the keys, so it must come
        // after both. The pitch is what lifts the heel.
        engine::Plant(limb, limb[StepZ], limb[StepPitch]);
        limb[Planted] = 1;
    }
    Fists(c);
    return c;
}

// The right fist. The neck turns against hips and trunk so that his face stays on the opponent:
// drawn back the three add up to 46 + 22 - 62 = 6, at the hit to -22 - 30 + 44 = -8. Whoever
// changes one of the three turns has to adjust the others.
const Keys& Straight() {
    // clang-format off
    static const Keys keys({0, 0.17f, PunchHits, 0.38f, 0.62f}, {
        {MoveY,             {-0.035f, -0.085f, -0.070f, -0.075f, -0.050f}},
        {MoveZ,             {0,       -0.060f, 0.085f,  0.105f,  0.020f}},
        {HipsX,             {4,       2,       12,      15,      6}},
        {HipsY,             {24,      46,      -22,     -30,     12}},
        {TrunkX,            {6,       10,      6,       6,       7}},
        {TrunkY,            {8,       22,      -30,     -36,     2}},
        {NeckX,             {-6,      Pass,    Pass,    Pass,    -6}},
        {NeckY,             {-30,     -62,     44,      56,      -12}},
        {R, ShoulderAhead,  {0,       -16,     24,      26,      4}},
        {R, ArmX,           {-30,     26,      -103,    -107,    -40}},
        {R, ArmY,           {-10,     -5,      44,      56,      -8}},
        {R, ArmZ,           {14,      24,      2,       Pass,    14}},
        {R, Elbow,          {112,     122,     8,       3,       104}},
        {R, ArmTwist,       {0,       0,       40,      Pass,    4}},
        {R, WristTwist,     {0,       0,       45,      Pass,    4}},
        {L, ArmX,           {-48,     -66,     -8,      4,       -44}},
        {L, ArmY,           {-8,      Pass,    Pass,    Pass,    -8}},
        {L, ArmZ,           {10,      Pass,    20,      Pass,    10}},
        {L, Elbow,          {100,     72,      122,     126,     104}},
        {R, StepPitch,      {8,       0,       38,      46,      14}},
        {R, StepYaw,        {38,      48,      8,       0,       30}},
        {L, StepYaw,        {6,       Pass,    Pass,    Pass,    6}},
    });
    return keys;
}

// The left fist. The elbow stays near 85 through the hit, so the force comes from the hips, which
// turn from -22 to 38, and from the arm swinging across. The first column repeats the last one of
// Straight, and the last one is the first of Uppercut (hips 18, trunk 6, neck -22), so the blows
// join without a jump when played in order.
const Keys& Hook() {
    static const Keys keys({0, 0.16f, PunchHits, 0.38f, 0.62f}, {
        {MoveY,             {-0.050f, -0.095f, -0.060f, -0.070f, -0.045f}},
        {MoveZ,             {0.020f,  0,       0.060f,  0.070f,  0.020f}},
        {HipsX,             {6,       8,       6,       6,       5}},
        {HipsY,             {12,      -22,     38,      50,      18}},
        {TrunkX,            {7,       10,      4,       4,       6}},
        {TrunkY,            {2,       -26,     30,      40,      6}},
        {TrunkZ,            {0,       6,       -6,      -8,      0}},
        {NeckX,             {-6,      Pass,    Pass,    Pass,    -6}},
        {NeckY,             {-12,     44,      -58,     -76,     -22}},
        {L, ShoulderAhead,  {4,       -14,     22,      24,      4}},
        {L, ArmX,           {-44,     -34,     -84,     -88,     -46}},
        {L, ArmY,           {-8,      -40,     50,      66,      -8}},
        {L, ArmZ,           {10,      52,      30,      16,      10}},
        {L, Elbow,          {104,     84,      82,      88,      102}},
        {L, ArmTwist,       {0,       -30,     -70,     Pass,    0}},
        {R, ArmX,           {-40,     -46,     -38,     -34,     -34}},
        {R, ArmY,           {-8,      Pass,    Pass,    Pass,    -10}},
        {R, ArmZ,           {14,      Pass,    Pass,    Pass,    14}},
        {R, Elbow,          {104,     118,     124,     122,     110}},
        {R, StepPitch,      {14,      20,      4,       0,       8}},
        {R, StepYaw,        {30,      14,      40,      44,      38}},
        {L, StepPitch,      {0,       0,       24,      30,      4}},
        {L, StepYaw,        {6,       14,      -24,     -32,     6}},
    });
    return keys;
}

// The right fist from below. The body drops to -0.270 and comes up to -0.010 by the hit, while
// trunk and hips go from bent forward to leaning back. It ends at 0.70, later than the other two,
// and Punch gives it that length.
const Keys& Uppercut() {
    static const Keys keys({0, 0.17f, PunchHits, 0.40f, 0.70f}, {
        {MoveY,             {-0.045f, -0.270f, -0.010f, 0.012f,  -0.035f}},
        {MoveZ,             {0.020f,  -0.010f, 0.080f,  0.085f,  0}},
        {HipsX,             {5,       28,      -4,      -9,      4}},
        {HipsY,             {18,      36,      -18,     -26,     20}},
        {TrunkX,            {6,       24,      -12,     -18,     6}},
        {TrunkY,            {6,       20,      -20,     -26,     6}},
        {TrunkZ,            {0,       -10,     8,       12,      0}},
        {NeckX,             {-6,      -34,     6,       14,      -6}},
        {NeckY,             {-22,     -46,     32,      44,      -26}},
        {R, ShoulderUp,     {0,       -4,      18,      24,      0}},
        {R, ShoulderAhead,  {4,       -12,     16,      14,      0}},
        {R, ArmX,           {-34,     30,      -104,    -152,    -34}},
        {R, ArmY,           {-10,     0,       14,      18,      -10}},
        {R, ArmZ,           {14,      18,      4,       2,       14}},
        {R, Elbow,          {110,     64,      78,      34,      108}},
        {R, WristTwist,     {0,       -40,     -60,     Pass,    0}},
        {L, ArmX,           {-46,     -58,     -6,      14,      -46}},
        {L, ArmZ,           {10,      14,      22,      26,      10}},
        {L, Elbow,          {102,     96,      96,      84,      102}},
        {R, StepPitch,      {8,       20,      52,      60,      10}},
        {R, StepYaw,        {38,      30,      10,      4,       36}},
        {L, StepPitch,      {0,       0,       10,      26,      0}},
        {L, StepYaw,        {6,       Pass,    Pass,    Pass,    6}},
    });
    // clang-format on
    return keys;
}

}  // namespace

// The pose depends only on time and shape, so other clips can blend with flight at any moment. The
// flutter uses several speeds and delays, which keeps the parts of the body from moving as one.
Controls Flying(float t, const FlightShape& shape) {
    // Turns the lean back into 0 for slow and 1 for fast; the limits are those of ShapeOf.
    const float fast = Rising(46, 80, shape.Lean), bank = shape.Bank;
    Controls c;
    c[MoveY] = 0.006f * Flutter(t, 6.3f);
    c[HipsX] = shape.Lean + 1.2f * Flutter(t, 5.1f);
    c[Roll] = 58 * bank + 1.5f * Flutter(t, 2.3f, 1);
    c[TrunkX] = -17 - 16 * shape.Pull - 1.2f * Flutter(t, 5.1f, 0.8f);
    c[TrunkY] = -8 * (1 - shape.Fists) + 6 * bank;
    c[TrunkZ] = -13 * bank;
    // The neck makes up for the lean: slow, 46 - 17 - 26 leaves 3, and fast, 80 - 17 - 52 leaves
    // 11, so his face stays nearly level with the flight.
    c[NeckX] = std::lerp(-26.f, -52.f, fast) + 1.5f * Flutter(t, 5.1f, 1.6f);  // he looks where he flies
    c[NeckY] = -10 * bank;
    c[NeckZ] = 16 * bank;
    for (const int side : {0, 1}) {
        Controls::Limbs& limb = c.Side(side);
        // With a bank of 0.5 the right side gets inside 0.5 and outside 0, the left the reverse.
        // At most one of the two is above zero for a limb.
        const float inside = std::max(side ? -bank : bank, 0.f), outside = std::max(side ? bank : -bank, 0.f);
        const float ahead = side ? shape.Fists : 1;  // the right fist always leads
        // Blends between an arm along the body at about 13 and one stretched ahead at -168. The
        // left arm moves between them as Fists goes from 0 to 1.
        limb[ArmX] = std::lerp(13 + 2 * Flutter(t, 4.7f, -0.5f) - 20 * inside, -168.f, ahead);
        limb[ArmZ] = std::lerp(9 + 26 * inside + 6 * outside, 7 + 7 * shape.Fists + 20 * inside, ahead);
        limb[Elbow] = std::lerp(16 + 1.5f * Flutter(t, 4.7f), 5 + 10 * inside, ahead);
        limb[ShoulderUp] = std::lerp(-3.f, 22.f, ahead);
        limb[ShoulderAhead] = std::lerp(-9.f, 6.f, ahead);
        // The phase shift of 2 radians for the left leg keeps the legs from kicking together; the
        // knees below are shifted by the same amount.
        limb[ThighX] = (side ? 9 : -7) + 12 * shape.Pull + 1.6f * Flutter(t, 5.9f, -2.f * side) - 6 * inside;
        limb[ThighZ] = 1.5f + 7 * outside;
        limb[Knee] = (side ? 4 : 22) + 2 * Flutter(t, 5.9f, 0.9f - 2 * side) + 14 * inside;
        Pose(limb, {{FootX, 56}, {Toes, 12}});
    }
    Fists(c);
    return c;
}

/// Into the bend, the head stays up.
static Controls LeanInto(Controls c, const Animator& hero, float most) {
    // The argument is the tilt at full lean. For Run it is 24: hips take -14.4 and trunk -9.6, and
    // the neck gives back 16.8, so the head tilts by only about 7.
    const float lean = most * std::clamp(hero.Get("Lean"), -1.f, 1.f);
    Bend(c, {{MoveX, 0.004f * lean}, {HipsZ, -0.6f * lean}, {TrunkZ, -0.4f * lean}, {NeckZ, 0.7f * lean}});
    Bend(c, {{TrunkY, 0.6f * lean}, {NeckY, 0.8f * lean}});
    return c;
}

Clip Stand() { return clips::Stand({}, 1); }
Clip Walk() {
    const clips::Manner brisk{.Brisk = 1};
    const float cycle = clips::WalkCycle(brisk);
    // Walking is given a share of the cycle, not seconds, hence the division. The clip lasts
    // exactly one cycle, so it ends where it begins. The lambda copies the locals, since it is
    // called after this function has returned.
    return {cycle, [=](float t, const Animator& hero) { return LeanInto(clips::Walking(t / cycle, brisk), hero, 7); }};
}
Clip Run() {
    using namespace clips;
    return {SprintCycle, [](float t, const Animator& hero) {
                // Speed and cycle go in together, and the cycle is also the length of the clip:
                // change one of them alone and steps and duration no longer fit.
                return LeanInto(Running(t / SprintCycle, SprintSpeed, SprintCycle), hero, 24);
            }};
}

Clip TurnInPlace() {
    constexpr float Length = 0.6f;
    return Clip(
               Length,
               [](float t) {
        Controls c = clips::Standing(0, 0, 1);
        // Rises to 1 at 0.3 s and returns to 0, so the clip begins and ends in the plain standing
        // pose.
        const float turns = std::sin(engine::Pi * t / Length);
        Bend(c, {{MoveY, -0.02f * turns}, {TrunkY, 10 * turns}, {NeckY, 14 * turns}});
        for (const int side : {0, 1}) {
            // Each foot is lifted for half of the clip: the right during the first 0.3 s, the
            // left, half a turn later, during the rest. The cut at zero keeps a foot on the ground
            // while the other steps.
            const float lifted = std::max(0.f, std::sin(2 * engine::Pi * (t / Length - 0.5f * float(side))));
            Bend(c.Side(side), {{StepY, 0.07f * lifted}, {StepPitch, 14 * lifted}, {StepYaw, 16 * lifted}});
        }
        return c;
               })
        .Once();
}

Clip Weakened() {
    constexpr float Breath = 2.4f;
    return {Breath, [](float t) {
                // A held moment of the landing, on one knee with the fist down; all motion comes
                // from what is added below.
                Controls c = Landing(0.55f);
                // 17 shivers to one breath: a whole number, so both waves close at the end of the
                // clip.
                const float breath = engine::Sine(t / Breath), shiver = engine::Sine(t / Breath * 17);
                Bend(c, {{TrunkX, 10 + 5 * breath}, {NeckX, 34 - 6 * breath}, {TrunkY, 0.8f * shiver}});
                Bend(c.Left, {{ArmX, -50 + 3 * breath}, {ArmZ, -20}, {Elbow, 60 + shiver}});
                return c;
            }};
}

Clip SprintStop() {
    constexpr float Length = 0.7f;
    return Clip(
               Length,
               [](float t) {
        // Starts at 0.3 and not at 0, so he is braking from the first frame, and ends at 0 in the
        // standing pose.
        const float lean = Through({{0, 0.3f}, {0.12f, 1}, {0.40f, 0.8f}, {Length, 0}}, t);
        Controls c = clips::Standing(0, 0, 1);
        Bend(c, {{MoveY, -0.14f * lean}, {MoveZ, -0.16f * lean}});
        Bend(c, {{HipsX, -12 * lean},
                 {HipsY, -24 * lean},
                 {TrunkX, 6 * lean},
                 {TrunkY, 10 * lean},
                 {NeckX, 8 * lean},
                 {NeckY, 14 * lean}});
        // The left foot goes ahead by 0.24 while the body shifts back by 0.16, and the negative
        // pitch below raises its toes, so he digs in with the heel.
        c.Left[StepZ] += 0.24f * lean;
        c.Left[StepPitch] = -12 * lean;
        Bend(c.Right, {{StepZ, -0.05f * lean}, {StepYaw, 30 * lean}});
        for (const int side : {0, 1}) Bend(c.Side(side), {{ArmZ, 40 * lean}, {ArmX, 14 * lean}, {Elbow, 20 * lean}});
        return c;
               })
        .Once();
}

// Two rises and falls, because the sideways sway needs both to complete one swing.
Clip Hover() {
    return Clip(2 * Float, [](float t, const Animator& hero) { return Floating(t, hero); }).OutOfStep();
}
Clip Fly() {
    return {10, [](float t, const Animator& hero) { return Flying(t, ShapeOf(hero)); }};
}
Clip Brake() {
    return {2 * Float, [](float t) { return Rearing(t); }};
}

Clip FallFreely() {
    return {Float, [](float t) {
                // At double speed the clip of 3.4 s runs through the full 6.8 s of Hovering, so
                // the pose still closes.
                Controls c = Hovering(t * 2);
                c[HipsX] = 12;
                for (const int side : {0, 1}) Pose(c.Side(side), {{ArmZ, 62 + 4 * Flutter(t, 7.4f, side)}, {ArmX, 16}});
                Pose(c.Left, {{ThighX, -24}, {Knee, 40}});
                return c;
            }};
}

Clip TurnAbout(int side) {
    constexpr float Length = 0.42f;  // it gives way to flight within a frame, so it must end in its pose
    return Clip(
               Length,
               [side](float t, const Animator& hero) {
        // Fully tucked at TurnPushes and open again at the end, where only the flying pose is
        // left.
        const float tucked = Through({{0, 0}, {TurnPushes, 1}, {0.24f, 0.9f}, {Length, 0}}, t);
        Controls c = Mixed(Flying(t, ShapeOf(hero)), Tucked(), tucked);
        // Added after the mix, so that the tuck does not scale it. The sign of side gives the
        // direction, and a whole turn of 360 ends at the roll where flight goes on.
        c[Roll] += side * 360 * Rising(0, Length, t);
        return c;
               })
        .Once();
}

Clip WallHit() {
    return Clip(
               0.75f,
               [](float t) {
        // The arms take up the blow: the elbows bend to 80 when squeezed is 1 at 0.07 s, then open
        // to 20 as he pushes off.
        const float squeezed = Through({{0, 0.4f}, {0.07f, 1}, {0.30f, 0.75f}, {0.75f, 0}}, t);
        Controls c;
        Pose(c, {{HipsX, -6 * squeezed}, {TrunkX, 8}, {NeckX, -4}, {NeckY, 34 * squeezed}});
        for (const int side : {0, 1}) {
            Controls::Limbs& limb = c.Side(side);
            Pose(limb, {{ArmX, -120 + 20 * (1 - squeezed)},
                        {ArmZ, 34},
                        {Elbow, 20 + 60 * squeezed},
                        {WristX, -40},
                        {Fingers, 0.05f}});
            Pose(limb, {{ThighX, side ? -8 : -74}, {ThighZ, 14}, {Knee, side ? 26 : 92}, {FootX, 20}});
        }
        return c;
               })
        .Once();
}

Clip Crouch() {
    return Clip(
               0.42f,
               [](float t, const Animator& hero) {  // the fist shoots up and takes the body along
        const Controls down = Mixed(clips::Standing(0, 0, 1), Crouching(), Rising(0, CrouchLeaps, t));
        // The second blend starts when the first is complete, at CrouchLeaps. From 0.34 s on the
        // pose is pure flight, which leaves 0.08 s of it before the clip ends.
        return Mixed(down, Flying(t, ShapeOf(hero)), Rising(CrouchLeaps, 0.34f, t));
               })
        .Once();
}

Clip TakeOff() {
    return Clip(
               0.4f,
               [](float t, const Animator& hero) {  // gathers himself, then all of him goes long
        // Begins at 0.6, so a third of the tuck (0.6 * 0.55) shows at once. It falls to 0, and the
        // last frame is plain flight.
        const float gathered = Through({{0, 0.6f}, {0.06f, 1}, {0.22f, 0.15f}, {0.4f, 0}}, t);
        return Mixed(Flying(t, ShapeOf(hero)), Tucked(), 0.55f * gathered);
               })
        .Once();
}

Clip LandSoftly() {
    return Clip(
               0.6f,
               [](float t) {
        const float gives = Through({{0, 0}, {0.12f, 1}, {0.28f, 0.7f}, {0.6f, 0}}, t);
        Controls c = clips::Standing(0, 0, 1);
        Bend(c, {{MoveY, -0.13f * gives}, {HipsX, 16 * gives}, {TrunkX, 6 * gives}, {NeckX, -16 * gives}});
        for (const int side : {0, 1}) {
            Controls::Limbs& limb = c.Side(side);
            Bend(limb, {{ArmZ, 26 * (1 - Rising(0.1f, 0.5f, t))}, {Elbow, 14 * gives}});
            // Assigned and not added: he touches with the toes, and the heels are down by 0.1 s,
            // just before the knees give most at 0.12.
            limb[StepPitch] = 20 * (1 - Rising(0, 0.1f, t));
        }
        return c;
               })
        .Once();
}

Clip LandHard() {
    // Starts at the touch, leaving out the part in the air, so the fist strikes 0.11 s into the
    // clip. It stops at 0.62, where Rise takes over.
    return Clip(0.5f, [](float t) { return Landing(Touch + t); }).Once();
}
Clip Rise() {
    // Plays the rest 1.4 times as fast: 0.6 s reach 0.62 + 0.84 = 1.46, just past the last key, so
    // he is upright when the clip ends. A shorter length would cut off the standing up.
    return Clip(0.6f, [](float t) { return Landing(0.62f + t * 1.4f); }).Once();
}
Clip Skid() {
    return {1.2f, [](float t) {
                // Takes a whole number of shakes per clip; with a fraction the pose would jump
                // when the 1.2 s start over.
                const auto shake = [t](int times, float late = 0) { return engine::Sine(t / 1.2f * times - late); };
                Controls c = Landing(0.55f);
                Bend(c, {{MoveY, 0.006f * shake(13)}, {HipsX, -6}});
                c[NeckX] = -40 + shake(11);
                c[TrunkY] += 1.5f * shake(9);
                Bend(c.Left, {{ArmX, 4 * shake(5)}, {ArmZ, 5 * shake(4, 0.2f)}});
                return c;
            }};
}

Clip Punch(int which) {
    // 0 is the straight, 1 the hook, and any other number the uppercut. The tables are static, so
    // the pointer kept by the clip stays valid. The lengths below equal the last key of each
    // table.
    const Keys* const keys = which == 0 ? &Straight() : which == 1 ? &Hook() : &Uppercut();
    return Clip(which == 2 ? 0.70f : 0.62f, [keys](float t) { return Fighting(*keys, t); }).Once();
}

Clip ChargePunch() {
    return {1, [](float t) {
                // Holds the second key of Straight, the fist drawn fully back, so the blow can
                // follow from there. The trembling uses whole numbers for the clip of one second.
                Controls c = Fighting(Straight(), 0.17f);
                const auto tremble = [t](int times) { return engine::Sine(t * times); };
                Bend(c, {{MoveY, -0.05f}, {TrunkY, 6 + 0.7f * tremble(14)}, {TrunkX, 0.6f * tremble(11)}});
                Bend(c.Right, {{ArmX, 8 + 1.2f * tremble(17)}, {Elbow, 1.5f * tremble(13)}});
                return c;
            }};
}

Clip PushedBack() { return clips::Bump(clips::From::Front, true); }
Clip Flung() {
    // The falling clip is made once and kept in the lambda; only its first 0.9 s are used.
    return Clip(0.9f, [fall = clips::Falling()](float t, const Animator& hero) { return fall.Sample(t, hero); }).Once();
}
Clip LoseControl() { return clips::LieDown(clips::From::Front); }

Clip Shudder() {
    return Clip(
               0.3f,
               [](float t) {  // everything else stays at its zero, where it adds nothing
        Controls c;
        // 10.5 * 0.3 is about half a turn, so he swings one way and back. The fading factor is 0
        // at the end, so nothing remains: at 0.1 s the trunk gets about 17, at 0.3 s nothing.
        const float swing = std::sin(t * 10.5f) * (1 - t / 0.3f);
        Pose(c, {{TrunkX, 30 * swing}, {NeckX, -14 * swing}, {TrunkY, 10 * swing}});
        return c;
               })
        .Once();
}

Clip HoldUp() {
    return {2 * 3.8f,
            [](float t) {
        Controls c = clips::Standing(t, 0, 1);
        Pose(c, {{HipsY, -6}, {HipsZ, -2}, {TrunkX, -8}, {TrunkY, -6}, {TrunkZ, -9}, {NeckX, -14}, {NeckY, 12}});
        Pose(
            c.Right,
            {{ArmX, -112 + 2 * engine::Sine(t / 3.8f)}, {ArmZ, 8}, {Elbow, 12}, {ShoulderUp, 18}, {ShoulderAhead, 10}});
        Pose(c.Right, {{WristX, -25}, {WristTwist, 70}, {Fingers, 0.75f}, {Index, 0.7f}, {Thumb, 0.4f}});
        Pose(c.Left, {{ArmX, 8}, {ArmZ, 24}, {Elbow, 30}});
        return c;
            }};
}

Clip CarryInArms() {
    return {2 * 3.8f,
            [](float t) {
        Controls c = clips::Standing(t, 0, 1);
        Bend(c, {{TrunkX, -7}, {NeckX, 10}});
        for (const int side : {0, 1}) {
            Controls::Limbs& limb = c.Side(side);
            Pose(limb, {{ArmX, -34}, {ArmY, -14}, {ArmZ, 12}, {Elbow, 62 + engine::Sine(t / 3.8f)}, {WristTwist, 80}});
            Pose(limb, {{Fingers, 0.25f}, {Index, 0.2f}});
        }
        return c;
            }};
}

Clip Squeeze() {
    constexpr float Length = 0.5f;
    return Clip(
               Length,
               [hold = HoldUp()](float t, const Animator& hero) {
        // Samples the hold at time 0 each time, which keeps the sway of the arm out of it. The
        // jerk is applied to the finished bones and ends at 0, so the last frame is the first one
        // of HoldUp.
        engine::BodyPose pose = hold.Sample(0, hero);
        const float jerk = Through({{0, 0}, {0.16f, 1}, {0.26f, 0.6f}, {Length, 0}}, t);
        pose[engine::HumanBone::Chest] = pose[engine::HumanBone::Chest] * engine::FromEuler(9 * jerk, -12 * jerk, 0);
        pose[engine::HumanBone::Head] = pose[engine::HumanBone::Head] * engine::FromEuler(6 * jerk, 0, 0);
        return pose;
               })
        .Once();
}

// The base for lifting, throwing and setting down. The last two ask for time 0 and so get a still
// pose to bend from.
static Controls CarOverhead(float t) {
    Controls c = clips::Standing(t, 0, 1);
    Bend(c, {{MoveY, -0.03f}, {TrunkX, -4}, {NeckX, -10}});
    for (const int side : {0, 1}) {
        Controls::Limbs& limb = c.Side(side);
        Pose(limb, {{ArmX, -166},
                    {ArmZ, 18},
                    {Elbow, 16 + 1.5f * engine::Sine(t / 3.8f * 2)},
                    {ShoulderUp, 20},
                    {WristX, -62}});
        limb[Fingers] = 0.12f;
        limb[StepX] += 0.03f;
    }
    return c;
}

Clip LiftCar() { return {2 * 3.8f, CarOverhead}; }

Clip ThrowCar() {
    constexpr float Length = 0.65f;  // it leaves his hands at 0.45
    return Clip(
               Length,
               [](float t) {
        // 1 is drawn back, -1 the release at 0.45 s, and the end keeps -0.6 because the arms
        // follow through and do not return here.
        const float back = Through({{0, 0}, {0.28f, 1}, {0.45f, -1}, {Length, -0.6f}}, t);
        Controls c = CarOverhead(0);
        // The two directions have their own factors: drawn back the trunk goes by -22, at the
        // release by +34. The arms below go from -180 to -82, and the elbows bend only while
        // drawing back.
        Bend(c, {{TrunkX, back > 0 ? -22 * back : -34 * back}, {NeckX, 12 * back}});
        for (const int side : {0, 1})
            Bend(c.Side(side), {{ArmX, back > 0 ? -14 * back : -84 * back}, {Elbow, 34 * std::max(back, 0.f)}});
        return c;
               })
        .Once();
}

Clip PutCarDown() {
    constexpr float Length = 0.5f;
    return Clip(
               Length,
               [](float t) {
        // Done by 0.4 s; the last 0.1 s hold the low pose, with the arms at -166 + 112 = -54 and
        // the trunk bent forward by 38 more.
        const float down = Rising(0, 0.4f, t);
        Controls c = CarOverhead(0);
        Bend(c, {{TrunkX, 38 * down}, {NeckX, -10 * down}});
        for (const int side : {0, 1}) Bend(c.Side(side), {{ArmX, 112 * down}, {WristX, 40 * down}});
        return c;
               })
        .Once();
}

}  // namespace content::hero
