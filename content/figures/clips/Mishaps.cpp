/*
 * Builds the clips of people who are struck, flung, felled, lifted or pinned, each as a function
 * from seconds to a full set of controls. The falls and the ways up are tables of keys; the rest
 * is computed from sine waves and from curves through a few points. Poses that rest on the ground
 * go through `OnGround`, which lifts the body out of the earth before solving it. `LieDown` and
 * `StandUp` follow one another and need the same `From`, as it picks the matching tables. `Bump`,
 * `Stumble`, `LieDown` and `StandUp` are marked `Once`; the others end on the pose they begin
 * with.
 */
#include "content/figures/clips/Mishaps.h"

#include "content/figures/Shaping.h"
#include "content/figures/clips/Posing.h"
#include "content/figures/clips/Standing.h"
#include "engine/animation/BodyPlaces.h"

namespace content::clips {
namespace {

using engine::Clip, engine::Keys, engine::HumanBone, engine::Sine, engine::Cosine;
using enum engine::BodyControl;
using enum engine::SideControl;
using enum engine::HumanBone;
constexpr auto R = Keys::R, L = Keys::L, Both = Keys::Both;
// Fills a place in a row that has no number of its own for that time. It cannot simply be left
// out: the entries of a row are matched with the list of times by their position.
constexpr float Pass = Keys::Pass;

// Takes the controls by value, because `RestOnGround` changes the set it is given and the caller's
// pose should stay as it was. The pose is solved twice: in there to measure how deep it lies, and
// here with the corrected height.
engine::BodyPose OnGround(Controls c) {
    RestOnGround(c);
    return engine::Solve(c);
}

/// The way down, backwards and forwards, and up again. The ends are the same, so that one clip can follow the other.
const Keys& FallBackwards() {
    // clang-format off
    static const Keys keys({0, 0.16f, 0.40f, 0.62f, 0.76f, 1.10f}, {
        {MoveY,             {-0.005f, -0.05f, -0.36f, -0.860f, -0.825f, -0.862f}},
        {MoveZ,             {0,       -0.05f, -0.30f, -0.54f,  -0.56f,  -0.56f}},
        {HipsX,             {0,       -12,    -44,    -86,     -82,     -87}},
        {HipsZ,             {0,       3,      6,      2,       0,       0}},
        {TrunkX,            {-2,      16,     22,     2,       12,      0}},
        {TrunkY,            {0,       8,      10,     4,       2,       0}},
        {NeckX,             {0,       20,     34,     16,      20,      2}},
        {NeckY,             {0,       Pass,   Pass,   0,       8,       18}},
        {R, ArmX,           {4,       -54,    -84,    -30,     -44,     -6}},
        {L, ArmX,           {0,       -40,    -62,    -16,     -30,     2}},
        {R, ArmZ,           {10,      36,     58,     72,      66,      62}},
        {L, ArmZ,           {10,      44,     70,     58,      50,      44}},
        {R, Elbow,          {14,      40,     34,     24,      44,      30}},
        {L, Elbow,          {14,      52,     46,     30,      44,      16}},
        {Both, Planted,     {1,       1,      0.85f,  0,       0,       0}},
        {Both, StepX,       {0.02f,   Pass,   Pass,   Pass,    Pass,    0.05f}},
        {R, StepZ,          {-0.02f,  -0.02f, 0.02f,  0.10f,   Pass,    Pass}},
        {L, StepZ,          {0.04f,   0.04f,  0.10f,  0.20f,   Pass,    Pass}},
        {Both, StepYaw,     {12,      Pass,   Pass,   Pass,    Pass,    12}},
        {R, ThighX,         {-20,     -20,    -40,    -52,     -46,     -34}},
        {L, ThighX,         {-20,     -20,    -40,    -30,     -40,     -6}},
        {Both, ThighZ,      {2,       Pass,   Pass,   10,      Pass,    12}},
        {R, Knee,           {20,      20,     50,     76,      66,      66}},
        {L, Knee,           {20,      20,     50,     30,      52,      12}},
        {Both, FootX,       {0,       Pass,   20,     30,      24,      20}},
        {Both, Fingers,     {0.3f,    0.1f,   0.1f,   0.2f,    Pass,    0.35f}},
    });
    // The table is a function static, built at the first call and kept until the program ends. The
    // clips of `LieDown` and `StandUp` hold a reference to it, so it must not become a local or a
    // temporary. The same goes for the three tables below.
    return keys;
}

// Takes up the pose in which `FallBackwards` ends: `MoveY` -0.862, `HipsX` -87, right `Knee` 66.
// Whoever changes that end has to change this start as well, or the body jumps between the two
// clips.
const Keys& RiseFromBack() {
    // `HipsX` goes from -87, flat on his back, past upright to 36 at 1.25 s, where he is bent over
    // his feet, and back to 2. `ThighX` and `Knee` have their last numbers at 0.45 s, when
    // `Planted` is at 0.9; from there on the `Step` rows go on with numbers of their own.
    static const Keys keys({0, 0.45f, 0.85f, 1.25f, 1.70f, 2.20f}, {
        {MoveY,             {-0.862f, -0.855f, -0.840f, -0.56f, -0.28f, -0.005f}},
        {MoveZ,             {-0.56f,  -0.55f,  -0.46f,  -0.16f, -0.02f, 0}},
        {HipsX,             {-87,     -62,     -14,     36,     30,     2}},
        {HipsZ,             {0,       6,       8,       3,      0,      0}},
        {TrunkX,            {0,       44,      40,      34,     18,     -2}},
        {TrunkY,            {0,       -10,     -16,     -8,     0,      0}},
        {NeckX,             {2,       14,      -8,      -34,    -22,    0}},
        {NeckY,             {18,      6,       10,      6,      0,      0}},
        {R, ArmX,           {-6,      26,      46,      14,     -14,    4}},
        {L, ArmX,           {2,       -14,     -52,     -50,    -30,    0}},
        {R, ArmZ,           {62,      40,      26,      22,     14,     9}},
        {L, ArmZ,           {44,      22,      12,      14,     12,     9}},
        {R, Elbow,          {30,      52,      16,      30,     30,     14}},
        {L, Elbow,          {16,      50,      40,      36,     44,     14}},
        {Both, Planted,     {0,       0.9f,    1,       1,      1,      1}},
        {R, StepZ,          {0.10f,   0.08f,   0.06f,   0.02f,  -0.02f, -0.02f}},
        {L, StepZ,          {0.24f,   0.18f,   0.12f,   0.08f,  0.05f,  0.04f}},
        {Both, StepX,       {0.05f,   Pass,    0.06f,   0.06f,  0.04f,  0.02f}},
        {Both, StepYaw,     {12,      Pass,    Pass,    Pass,   Pass,   12}},
        {Both, KneeOut,     {0,       Pass,    12,      14,     6,      0}},
        {R, ThighX,         {-34,     -64,     Pass,    Pass,   Pass,   Pass}},
        {L, ThighX,         {-6,      -50,     Pass,    Pass,   Pass,   Pass}},
        {Both, ThighZ,      {12,      Pass,    10,      Pass,   Pass,   Pass}},
        {R, Knee,           {66,      84,      Pass,    Pass,   Pass,   Pass}},
        {L, Knee,           {12,      56,      Pass,    Pass,   Pass,   Pass}},
        {Both, FootX,       {20,      Pass,    0,       Pass,   Pass,   Pass}},
        {Both, Fingers,     {0.35f,   0.1f,    0.1f,    0.3f,   Pass,   0.3f}},
    });
    return keys;
}

// Positive `HipsX` tips him forwards and positive `MoveZ` takes him forwards, so the signs are
// opposite to those of `FallBackwards`: 88 and 0.46 at the end, against -87 and -0.56. The feet
// are still planted at 0.18 s and free at 0.36 s, when the knees are bent to 86 and 92.
const Keys& FallForwards() {        // to his knees, then onto hands and chest
    // The last time, 1.10 s, is also the length of the clip in `LieDown` and the `Lies` of
    // `PinnedDown`. A longer or shorter fall needs all three changed.
    static const Keys keys({0, 0.18f, 0.36f, 0.50f, 0.66f, 0.80f, 1.10f}, {
        {MoveY,             {-0.005f, -0.13f, -0.40f, -0.62f, -0.845f, -0.83f, -0.852f}},
        {MoveZ,             {0,       0.05f,  0.16f,  0.30f,  0.44f,   0.46f,  0.46f}},
        {HipsX,             {0,       10,     36,     62,     86,      84,     88}},
        {TrunkX,            {-2,      -6,     4,      -6,     -14,     -8,     -2}},
        {NeckX,             {0,       -10,    -26,    -34,    -28,     -14,    -6}},
        {NeckY,             {0,       Pass,   Pass,   Pass,   10,      30,     46}},
        {Both, ArmX,        {0,       -40,    -86,    -112,   -138,    -136,   -140}},
        {R, ArmZ,           {10,      16,     18,     24,     42,      44,     46}},
        {L, ArmZ,           {10,      24,     26,     30,     56,      62,     66}},
        {R, Elbow,          {14,      50,     34,     40,     92,      100,    96}},
        {L, Elbow,          {14,      44,     30,     36,     70,      80,     76}},
        {Both, ArmTwist,    {0,       Pass,   0,      20,     80,      Pass,   86}},
        {Both, WristX,      {0,       -30,    -60,    -60,    -20,     Pass,   0}},
        {Both, Planted,     {1,       1,      0,      0,      0,       0,      0}},
        {R, StepZ,          {-0.02f,  -0.02f, Pass,   Pass,   Pass,    Pass,   Pass}},
        {L, StepZ,          {0.04f,   0.04f,  Pass,   Pass,   Pass,    Pass,   Pass}},
        {Both, StepPitch,   {0,       18,     50,     Pass,   Pass,    Pass,   Pass}},
        {Both, StepYaw,     {12,      Pass,   Pass,   Pass,   Pass,    Pass,   12}},
        {R, ThighX,         {-26,     -26,    -38,    -20,    0,       0,      0}},
        {L, ThighX,         {-26,     -26,    -46,    -24,    -2,      -4,     -4}},
        {Both, ThighZ,      {2,       Pass,   3,      6,      8,       Pass,   9}},
        {R, Knee,           {36,      36,     86,     46,     6,       14,     3}},
        {L, Knee,           {36,      36,     92,     52,     16,      28,     20}},
        {Both, FootX,       {0,       20,     56,     60,     60,      Pass,   62}},
        {Both, Fingers,     {0.3f,    0.05f,  0.05f,  0.05f,  0.1f,    Pass,   0.3f}},
    });
    return keys;
}

// Starts where `FallForwards` ends. The feet come down one after the other: the left at 1.35 s,
// 0.20 ahead, the right at 1.75 s, 0.14 behind and pitched by 34. Both then go to -0.02 and 0.04,
// the stance from which the falls start, so that he can be felled again.
const Keys& RiseFromFront() {       // pushes up onto hands and knees, sets a foot, stands
    static const Keys keys({0, 0.45f, 0.90f, 1.35f, 1.75f, 2.20f}, {
        {MoveY,             {-0.852f, -0.80f, -0.44f, -0.42f, -0.22f, -0.005f}},
        {MoveZ,             {0.46f,   0.42f,  0.14f,  0.02f,  0.02f,  0}},
        {HipsX,             {88,      80,     66,     30,     26,     2}},
        {HipsZ,             {0,       3,      3,      2,      0,      0}},
        {TrunkX,            {-2,      -26,    8,      14,     16,     -2}},
        {NeckX,             {-6,      -30,    -30,    -22,    -20,    0}},
        {NeckY,             {46,      10,     0,      0,      0,      0}},
        {Both, ArmX,        {-140,    -112,   -78,    -36,    -26,    2}},
        {R, ArmZ,           {46,      26,     10,     12,     12,     9}},
        {L, ArmZ,           {66,      26,     10,     12,     12,     9}},
        {R, Elbow,          {96,      64,     8,      40,     34,     14}},
        {L, Elbow,          {76,      64,     8,      70,     40,     14}},
        {Both, ArmTwist,    {86,      40,     0,      Pass,   Pass,   0}},
        {Both, WristX,      {0,       -60,    -70,    -10,    0,      0}},
        {R, Planted,        {0,       0,      0,      0,      1,      1}},
        {L, Planted,        {0,       0,      0,      1,      1,      1}},
        {R, StepZ,          {Pass,    Pass,   Pass,   Pass,   -0.14f, -0.02f}},
        {L, StepZ,          {Pass,    Pass,   Pass,   0.20f,  0.12f,  0.04f}},
        {R, StepPitch,      {Pass,    Pass,   Pass,   Pass,   34,     0}},
        {R, StepY,          {Pass,    Pass,   Pass,   Pass,   0.034f, 0}},
        {R, Toes,           {0,       Pass,   -50,    -50,    -34,    0}},
        {Both, StepX,       {0.02f,   Pass,   Pass,   Pass,   Pass,   0.02f}},
        {Both, StepYaw,     {12,      Pass,   Pass,   Pass,   Pass,   12}},
        {R, ThighX,         {0,       -8,     -52,    -22,    -20,    Pass}},
        {L, ThighX,         {-4,      -8,     -56,    -104,   Pass,   Pass}},
        {Both, ThighZ,      {9,       Pass,   4,      3,      Pass,   Pass}},
        {R, Knee,           {3,       8,      74,     92,     60,     Pass}},
        {L, Knee,           {20,      10,     78,     90,     Pass,   Pass}},
        {Both, FootX,       {62,      56,     10,     0,      Pass,   Pass}},
        {Both, Fingers,     {0.3f,    0.05f,  0.05f,  0.3f,   Pass,   0.3f}},
    });
    return keys;
}
// clang-format on

}  // namespace

// Solves the pose on the standard skeleton, looks for the part that is deepest below y = 0 and
// moves the whole body up by that much. Hips whose joint is at 0.05 m, with a radius of 0.11 m,
// are 0.06 m too deep; with legs of 0.985 m `MoveY` then grows by 0.061.
void RestOnGround(Controls& c) {
    struct Touches {
        HumanBone Bone;
        float Radius;  // of the body round the joint, metres
    };
    // Each joint counts as a ball of its radius. Joints that are not in the list, such as the
    // upper arms, are not looked at, so a pose that rests on one of them is not raised for it.
    static constexpr Touches Body[] = {{Hips, 0.11f},          {Chest, 0.11f},          {UpperChest, 0.115f},
                                       {Head, 0.09f},          {RightLowerArm, 0.045f}, {LeftLowerArm, 0.045f},
                                       {RightHand, 0.03f},     {LeftHand, 0.03f},       {RightLowerLeg, 0.058f},
                                       {LeftLowerLeg, 0.058f}, {RightFoot, 0.05f},      {LeftFoot, 0.05f},
                                       {RightToes, 0.022f},    {LeftToes, 0.022f}};
    const engine::Skeleton& body = engine::Skeleton::Standard();
    const engine::BodyPlaces places = engine::PlacesOf(body, engine::Solve(c));
    // Starting at 0 means that the body is only raised, never lowered. A pose that floats above
    // the ground stays there, so the tables have to bring him down far enough themselves.
    float below = 0;
    for (const Touches& part : Body) below = std::max(below, part.Radius - places[int(part.Bone)].Position.y);
    // Radii and places are in metres, `MoveY` is in leg lengths, hence the division.
    c[MoveY] += below / body.LegLength();
}

// Adds the flinch to the still pose `Standing(0)`. The curves have 0 at both ends, so the clip
// leaves that pose and comes back to it; a new curve has to do the same. They run over `t /
// length`, which lets the blow of 0.95 s and the shove of 0.6 s share their points.
Clip Bump(From from, bool hard) {
    const float length = hard ? 0.95f : 0.6f;
    return Clip(
               length,
               [=](float t) {
        // Scales every swing: a hard blow from behind tips the hips by 15 at its height, a shove
        // by 6.75.
        const float size = hard ? 1 : 0.45f;
        // Thrown in a tenth of a second, back with a little too much way.
        const float thrown =
            engine::Through({{0, 0}, {0.10f, 1}, {0.30f, 0.62f}, {0.66f, -0.10f}, {1, 0}}, t / length) * size;
        // Trunk and arms follow the hips: this curve has its peak at 0.20 of the clip and `thrown`
        // at 0.10, which is 0.095 s earlier in a hard bump. The dip to -0.14 takes them a little
        // past the pose at rest before they settle.
        const float later =
            engine::Through({{0, 0}, {0.05f, 0}, {0.20f, 1}, {0.42f, 0.5f}, {0.74f, -0.14f}, {1, 0}}, t / length) *
            size;
        // He is thrown away from the blow: `From::Back` gives `ahead` = 1, `From::Left` gives
        // `right` = 1. One of the two is always 0, so the terms with `ahead` vanish for a blow
        // from the side, and those with `right` for one from the front or back.
        const float ahead = from == From::Back ? 1 : from == From::Front ? -1 : 0;  // where it throws him
        const float right = from == From::Left ? 1 : from == From::Right ? -1 : 0;
        Controls c = Standing(0);
        Bend(c,
             {{MoveZ, 0.13f * thrown * ahead}, {MoveX, 0.13f * thrown * right}, {MoveY, -(0.05f * std::abs(thrown))}});
        Bend(c, {{HipsX, 15 * thrown * ahead}, {HipsZ, -13 * thrown * right}});
        // The chest stays behind when the hips are pushed, so the trunk bends against them: -30
        // against 15 from behind, 26 against -15 from the front. The choice already holds the
        // sign, so `ahead` enters as a size; with its sign, a blow from the front would bend the
        // trunk along with the hips.
        Bend(c, {{TrunkX, (ahead > 0 ? -30 : 26) * later * std::abs(ahead)},
                 {TrunkZ, -24 * later * right},
                 {TrunkY, 20 * later * (right - 0.4f * ahead)}});
        Bend(c, {{NeckX, (ahead > 0 ? -24 : 30) * thrown * std::abs(ahead)}, {NeckZ, 22 * thrown * right}});
        for (const int side : {0, 1}) {
            Controls::Limbs& limb = c.Side(side);
            // The arm on the side that was hit flies out further. When he is thrown to the right,
            // the left arm (side 1) gets 1.5, and its `ArmZ` grows by 57 instead of 38 at the peak
            // of a hard blow.
            const float outside = right * (side ? 1 : -1) > 0 ? 1.5f : 1;
            Bend(limb,
                 {{ArmX, -(42 * later * (ahead > 0 ? 0.6f : 1))}, {ArmZ, 38 * later * outside}, {Elbow, 44 * later}});
            Curl(limb, 0.25f - 0.2f * later);
        }
        // Side 0 is the right one and side 1 the left one. He steps out with the left foot when
        // thrown to the left; otherwise with the right one, also after a blow from the front or
        // back, where `right` is 0.
        Controls::Limbs& catches = c.Side(right < 0);  // one foot steps out and holds him
        const float step =
            engine::Through({{0, 0}, {0.12f, 0}, {0.34f, 1}, {0.62f, 1}, {0.9f, 0}, {1, 0}}, t / length) * size;
        // The foot is lifted while `step` moves it: highest at 0.23, midway between 0.12 and 0.34,
        // on the ground while it holds him, and up again at 0.76 on the way back. If the times of
        // one curve change without the other, the foot slides over the ground.
        const float lifted =
            engine::Through({{0.12f, 0}, {0.23f, 1}, {0.34f, 0}, {0.64f, 0}, {0.76f, 0.6f}, {0.9f, 0}}, t / length) *
            size;
        // `StepX` counts outwards on either side, so it takes the size of `right`. `StepZ` keeps
        // the sign of `ahead`: hit from the front, he steps back.
        Bend(catches,
             {{StepZ, 0.20f * step * ahead}, {StepX, 0.16f * step * std::abs(right)}, {StepY, 0.05f * lifted}});
        return c;
               })
        .Once();
}

/// Runs on, bent, with rowing arms.
static Controls Stumbling(float t, float length, int variant) {
    // How far he is off balance: 0 is plain running, 1 the full stumble. It is 0 at both ends, so
    // the clip begins and ends in a pose of `Running`.
    const float off = engine::Through({{0, 0}, {0.22f, 1}, {0.5f, 0.7f}, {1, 0}}, t / length);
    // The arms row twice in a clip. The variant shifts them by half a turn, so that right and left
    // arm change parts.
    const float row = t / length * 2 + 0.5f * variant;
    // The feet hold the ground only if the figure is moved at this speed, 0.8 * 5.3 = 4.24 leg
    // lengths a second. With the usual cycle of 0.66 s, the 1.1 s of the clip end at phase 1.67,
    // so the last pose is not the first one.
    Controls c = Running(t / RunCycle, RunSpeed * 0.8f);
    Bend(c, {{MoveY, -0.07f * off}, {HipsX, 20 * off}, {TrunkX, 18 * off}, {NeckX, -26 * off}});
    c[TrunkZ] += (variant ? 16 : -16) * off * Cosine(row);
    for (const int side : {0, 1}) {
        Controls::Limbs& limb = c.Side(side);
        const float swing = row + 0.5f * side;
        // Blends from the running arm to the rowing one instead of adding to it, so that nothing
        // of the run's swing is left at `off` = 1. An elbow that runs at 90 is at 52.2 when `off`
        // is 0.7.
        Pose(limb, {{ArmX, std::lerp(limb[ArmX], -70 + 70 * Sine(swing), off)},
                    {ArmZ, std::lerp(limb[ArmZ], 54 + 20 * Cosine(swing), off)},
                    {Elbow, std::lerp(limb[Elbow], 36.f, off)}});
        Curl(limb, 0.7f - 0.6f * off);
    }
    return c;
}

Clip Stumble(int variant) {
    constexpr float Length = 1.1f;
    return Clip(Length, [=](float t) { return Stumbling(t, Length, variant); }).Once();
}

// The clip lasts one second, so `t` is seconds and phase at once. Each wave makes one full turn in
// that time, which lets the end meet the beginning; another length would need `t` divided by it,
// as in `Carried`.
Clip Falling() {
    return {1,
            [](float t) {
        Controls c;
        Pose(c, {{HipsX, -24 + 7 * Sine(t)}, {HipsY, 9 * Sine(t + 0.3f)}, {HipsZ, 8 * Cosine(t)}});
        Pose(c, {{TrunkX, -14 + 9 * Sine(t - 0.10f)}, {TrunkY, 14 * Sine(t + 0.1f)}, {TrunkZ, -7 * Cosine(t - 0.1f)}});
        Pose(c, {{NeckX, 16 + 8 * Sine(t - 0.2f)}, {NeckY, -10 * Sine(t + 0.05f)}});
        for (const int side : {0, 1}) {
            Controls::Limbs& limb = c.Side(side);
            // The arms are 0.45 of a turn apart, not half a turn, so they are not exact opposites;
            // the legs are, and pedal. What is subtracted further down delays a joint: the knee
            // comes 0.20 and the foot 0.35 of a turn after the thigh, so the movement runs
            // outwards along the limb.
            const float arm = t + 0.45f * side, leg = t + 0.5f * side + 0.2f;
            Pose(limb,
                 {{ArmX, -112 + 42 * Sine(arm)}, {ArmZ, 52 + 26 * Cosine(arm)}, {Elbow, 42 + 30 * Sine(arm - 0.14f)}});
            Pose(limb, {{WristX, 18 * Sine(arm - 0.25f)},
                        {WristZ, 12 * Cosine(arm - 0.2f)},
                        {ShoulderUp, 12 + 6 * Sine(arm)}});
            Pose(limb, {{Fingers, 0.12f}, {Index, 0.05f}, {Thumb, -0.2f}});
            Pose(limb, {{ThighX, -44 + 34 * Sine(leg)}, {ThighY, 6}, {ThighZ, 11 + 4 * Cosine(leg)}});
            Pose(limb, {{Knee, 58 + 34 * Sine(leg - 0.20f)}, {FootX, 22 + 16 * Sine(leg - 0.35f)}});
        }
        return c;
            }};
}

// A blow from behind throws him on his chest; `Front`, `Left` and `Right` all throw him on his
// back.
Clip LieDown(From from) {
    const Keys& keys = from == From::Back ? FallForwards() : FallBackwards();
    // The length is the time of the last key in both tables. The body is raised at every moment,
    // not just at the end, because the blends between two keys can dip into the ground as well.
    return Clip(1.1f, [&keys](float t) { return OnGround(keys.At(t, 0.6f)); }).Once();
}
Clip StandUp(From from) {
    // `from` is the side of the blow, not the side he lies on, and has to be the one given to
    // `LieDown`. With another value he could start on his back after he fell on his chest.
    const Keys& keys = from == From::Back ? RiseFromFront() : RiseFromBack();
    return Clip(2.2f, [&keys](float t) { return OnGround(keys.At(t, 0.6f)); }).Once();
}

Clip Carried() {
    constexpr float Kick = 0.7f;
    return {Kick, [](float seconds) {
                const float t = seconds / Kick;
                Controls c;
                Pose(c, {{HipsX, -7 + 6 * Sine(t - 0.12f)}, {HipsY, 6 * Sine(t)}, {HipsZ, 4 * Sine(t + 0.25f)}});
                Pose(c, {{TrunkX, -6 + 4 * Sine(t)}, {TrunkY, -5 * Sine(t - 0.1f)}});
                Pose(c, {{NeckX, -14 + 4 * Sine(t + 0.1f)}, {NeckY, 7 * Sine(t + 0.2f)}});
                for (const int side : {0, 1}) {
                    Controls::Limbs& limb = c.Side(side);
                    const float leg = t + 0.5f * side;
                    // Measured from the chest, the hands stay at the collar while the trunk sways;
                    // measured from the ground, they would be left behind.
                    limb[Reach] = limb[ReachFromChest] = 1;  // both hands at the hand that holds him
                    // `2 * t` makes two waves in a kick, which is still a whole number, so the
                    // clip closes.
                    Pose(limb, {{ReachX, 0.085f},
                                {ReachY, 0.125f + 0.004f * Sine(2 * t + 0.5f * side)},
                                {ReachZ, 0.165f},
                                {ElbowOut, 50}});
                    Pose(limb, {{ShoulderUp, 20}, {WristZ, -38}, {WristTwist, 30}});
                    Curl(limb, 0.75f);
                    Pose(limb, {{ThighX, -10 + 24 * Sine(leg)},
                                {ThighZ, 5},
                                {Knee, 42 + 30 * Sine(leg - 0.20f)},
                                {FootX, 34 + 12 * Sine(leg - 0.35f)}});
                }
                return c;
            }};
}

Clip Dragged() {
    constexpr float Jolt = 0.34f, OnBack = -0.87f;  // seconds; lengths of his legs
    return {Jolt, [](float seconds) {
                const float t = seconds / Jolt, jolts = Sine(t), later = Sine(t - 0.2f);
                Controls c;
                // `std::abs` makes two lifts out of one wave, one every 0.17 s, and keeps him from
                // sinking below `OnBack`. This pose does not go through `RestOnGround`, so
                // `OnBack` has to be fitted again by hand when the hips or the trunk change.
                Pose(c, {{MoveY, OnBack + 0.012f * std::abs(jolts)}, {HipsX, -84 + 2 * jolts}, {HipsZ, 3 * later}});
                Pose(c, {{TrunkX, 10 + 3 * later}, {NeckX, 24 + 4 * jolts}, {NeckY, 6 * later}});
                for (const int side : {0, 1}) {
                    Controls::Limbs& limb = c.Side(side);
                    const float own = Sine(t + 0.5f * side);
                    limb[Reach] = limb[ReachFromChest] = 1;  // both hands at the hand that holds him
                    Pose(limb, {{ReachX, 0.085f}, {ReachY, 0.13f}, {ReachZ, 0.165f}, {ElbowOut, 60}});
                    Curl(limb, 0.8f);
                    Pose(limb, {{ThighX, -14 - 7 * own}, {ThighZ, 9}, {Knee, 26 + 10 * own}, {FootX, 30}});
                }
                return c;
            }};
}

Clip CarriedInArms() {
    constexpr float Breath = 3.2f;
    return {Breath, [](float seconds) {
                const float breath = Sine(seconds / Breath), later = Sine(seconds / Breath - 0.15f);
                Controls c;
                // No `Move` control is set here: where he lies is up to whoever places the figure.
                // The head follows the breath 0.15 of a turn later, about half a second.
                Pose(c, {{HipsX, -62}, {TrunkX, 26 - 1.5f * breath}, {NeckX, 6 + 2 * later}, {NeckY, 24}});
                Pose(c.Left, {{ArmX, -84}, {ArmZ, 12}, {ArmY, -34}, {Elbow, 58}});  // round the neck of who carries
                Pose(c.Right, {{ArmX, -26}, {ArmZ, 2}, {Elbow, 62 + 2 * breath}, {ArmY, -40}});
                for (const int side : {0, 1}) {
                    Controls::Limbs& limb = c.Side(side);
                    // The left leg is a little more bent, thigh -62 and knee about 80 against -58
                    // and 72, so that the two do not lie as one.
                    Pose(limb, {{ThighX, -58 - 4 * side}, {ThighZ, 1}, {Knee, 72 + 3 * later + 8 * side}, {FootX, 34}});
                    Curl(limb, 0.35f);
                }
                return c;
            }};
}

/// He pushes himself up, as far as it goes, sinks back and stretches a hand out for somebody.
Clip PinnedDown() {
    constexpr float Length = 3.4f, Lies = 1.1f;  // seconds
    return {Length, [](float seconds) {
                const float t = seconds / Length;
                // First he pushes, then he calls: `push` is back at 0 at 0.46, before `calls`
                // leaves it at 0.5. Both are 0 at the ends, and the waves below run a whole number
                // of times, so the clip closes.
                const float push = engine::Through({{0, 0}, {0.14f, 1}, {0.34f, 0.86f}, {0.46f, 0}, {1, 0}}, t);
                const float calls = engine::Through({{0, 0}, {0.5f, 0}, {0.62f, 1}, {0.84f, 1}, {1, 0}}, t);
                const float shakes = Sine(9 * t) * push, waves = Sine(6 * t) * calls;
                // Takes the last column of the fall, so that this clip can follow
                // `LieDown(From::Back)`. The numbers for trunk, neck and arms below replace those
                // of the table; the legs keep theirs, with a kick added to the knees.
                Controls c = FallForwards().At(Lies, 0.6f);
                Pose(c, {{TrunkX, -8 - 20 * push - 8 * calls},
                         {TrunkY, 3 * shakes},
                         {TrunkZ, 5 * Sine(t)},
                         {NeckX, -34 - 14 * calls + 16 * push},
                         {NeckY, 16 * Sine(t + 0.2f) + 4 * shakes}});
                for (const int side : {0, 1}) {
                    Controls::Limbs& arm = c.Side(side);
                    // Only the right hand stretches out: at full call its `ReachY` is 0.16 + 0.34
                    // = 0.50, while the left one stays at 0.16.
                    const float far = side ? 0 : calls;
                    Pose(arm, {{Reach, 1}, {ReachFromChest, 1}, {ElbowOut, 70}, {WristX, -50 * push}});
                    Pose(arm, {{ReachX, 0.16f - 0.05f * far},
                               {ReachY, 0.16f + 0.34f * far - 0.06f * push},
                               {ReachZ, 0.17f + 0.12f * push + 0.02f * far - 0.05f * far * waves}});
                    Curl(arm, 0.2f);
                }
                for (const int side : {0, 1}) c.Side(side)[Knee] += 16 * push * (side ? Sine(4 * t) : -Sine(4 * t));
                // Has to come last, since pushing, reaching and kicking change which part of him
                // is lowest.
                return OnGround(c);
            }};
}

/// Stood at the surface, he is in it to his shoulders.
Clip TreadingWater() {
    constexpr float Length = 1.5f, Depth = 1.32f;  // seconds; lengths of his legs
    return {Length,
            [](float seconds) {
        const float t = seconds / Length;
        Controls c;
        // The figure is placed at the surface and the body hangs below it, bobbing between -1.29
        // and -1.35. With legs of 0.985 m, `Depth` is 1.30 m.
        Pose(c, {{MoveY, 0.03f * Sine(t) - Depth},
                 {HipsX, 8},
                 {TrunkX, -10 + 3 * Sine(t - 0.1f)},
                 {TrunkY, 5 * Sine(t)},
                 {NeckX, -18 + 4 * Sine(t - 0.2f)}});
        for (const int side : {0, 1}) {
            Controls::Limbs& limb = c.Side(side);
            const float arm = t + 0.5f * side, leg = t + 0.5f * side;
            Pose(limb,
                 {{ArmX, -52 + 16 * Sine(arm)}, {ArmZ, 62 + 22 * Cosine(arm)}, {Elbow, 38 + 20 * Sine(arm - 0.2f)}});
            Curl(limb, 0.1f);
            Pose(limb,
                 {{ThighX, -38 + 24 * Sine(leg)}, {ThighZ, 12}, {Knee, 56 + 30 * Sine(leg - 0.22f)}, {FootX, 40}});
        }
        return c;
            }};
}

}  // namespace content::clips
