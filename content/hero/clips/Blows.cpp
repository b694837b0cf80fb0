/*
 * Builds the hero's punches as clips that compute a pose from the time and, for the plain blows,
 * from the place of the target. Strike samples a table of keys, lets the body lunge over the
 * missing distance and then bends the fist's way to the target, in that order, because the aim has
 * to overrule the lunge. Legs, head and fists are settled on the result. Tables and times are both
 * picked by the number of the Blow and must agree on the moments. DrawBack and ChargedBlow do
 * without a target: one holds the tension, the other lets it go.
 */
#include "content/hero/clips/Blows.h"

#include "content/figures/Shaping.h"
#include "content/figures/clips/Acting.h"
#include "engine/animation/Animator.h"

namespace content::hero {
namespace {

using namespace acting;
using engine::Vec3;

/// Without ground the legs answer the fists: one is stretched behind the blow, the other knee is drawn up. Under a
/// hammer both swing to the front, as those of a diver who folds.
void Hang(Controls& c, float driven, bool folds) {
    // Planted at 0 frees the feet from their Step places, so the thigh and knee angles set here
    // count. This overrules the table, which is why Strike calls it after the table and the lunge.
    for (const int side : {0, 1}) c.Side(side)[Planted] = 0;
    c[MoveY] += 0.04f;
    if (folds) {
        Bend(c, {{HipsX, -14 * driven}, {MoveY, 0.18f * driven}});
        for (const int side : {0, 1})
            Pose(c.Side(side), {{ThighX, std::lerp(side ? 26.f : 14.f, side ? -64.f : -40.f, driven)},
                                {ThighZ, 7},
                                {Knee, std::lerp(side ? 86.f : 70.f, side ? 62.f : 30.f, driven)},
                                {FootX, 44}});
        // The fold is complete; the lines below would overwrite its legs with those of a punch.
        return;
    }
    c[HipsX] += 8 + 8 * driven;
    // In Strike driven ends at 0.2, not 0, so a clip in the air ends with this thigh at -30 + 0.2
    // * 52 = -19.6. The hook uses the same legs, although its fist is the left one.
    Pose(c.Right, {{ThighX, std::lerp(-30.f, 22.f, driven)}, {ThighZ, 6}, {Knee, std::lerp(74.f, 14.f, driven)}});
    Pose(c.Left, {{ThighX, std::lerp(-14.f, -62.f, driven)}, {ThighZ, 8}, {Knee, std::lerp(30.f, 84.f, driven)}});
    for (const int side : {0, 1}) c.Side(side)[FootX] = 40;
}

// ---- the blows: a fist's place is its wrist, in leg lengths; the other one stands a little more than 1 ahead ----

// clang-format off
const Keys& Cross() {
    // A column is a moment, a row one control. Hips and trunk wind up to 52 and 30 at 3 f and are
    // at -30 and -34 at 5 f, while the right wrist goes from 0.30 behind to 1.20 ahead. The left
    // foot is 0.09 up at 3 f and down again at 5 f, so the step lands with the hit.
    static const Keys keys({0, 3 * f, 5 * f, 7 * f, 11 * f, 18 * f}, {
        {MoveY,            {-0.06f, -0.10f, -0.11f, -0.13f, -0.12f, -0.08f}},
        {MoveZ,            {0,      -0.08f, 0.20f,  0.25f,  0.23f,  0.12f}},
        {HipsX,            {4,      -4,     14,     18,     15,     8}},
        {HipsY,            {24,     52,     -30,    -44,    -42,    -20}},
        {TrunkX,           {8,      -6,     10,     14,     12,     9}},
        {TrunkY,           {8,      30,     -34,    -46,    -42,    -18}},
        {NeckX,            {0,      0,      6,      8,      6,      0}},
        {R, ShoulderAhead, {0,      -18,    28,     32,     24,     6}},
        {R, ShoulderUp,    {0,      8,      12,     10,     6,      0}},
        {R, ReachX,        {0.20f,  0.36f,  -0.02f, -0.12f, -0.10f, 0.10f}},
        {R, ReachY,        {1.22f,  1.40f,  1.38f,  1.30f,  1.24f,  1.20f}},
        {R, ReachZ,        {0.20f,  -0.30f, 1.20f,  1.30f,  1.02f,  0.50f}},
        {R, ElbowOut,      {20,     80,     50,     40,     30,     20}},
        {L, ReachX,        {0.14f,  0.02f,  0.26f,  0.36f,  0.36f,  0.28f}},
        {L, ReachY,        {1.26f,  1.38f,  1.10f,  1.00f,  1.00f,  1.08f}},
        {L, ReachZ,        {0.42f,  0.66f,  0.10f,  -0.12f, -0.14f, 0.02f}},
        {L, ElbowOut,      {20,     30,     30,     40,     40,     30}},
        {Both, Reach,      {1,      1,      1,      1,      1,      1}},
        {Both, Planted,    {1,      1,      1,      1,      1,      1}},
        {R, StepX,         {0.06f,  Pass,   Pass,   Pass,   Pass,   0.06f}},
        {R, StepZ,         {-0.26f, -0.30f, -0.30f, -0.26f, -0.24f, -0.18f}},
        {R, StepPitch,     {8,      0,      44,     56,     50,     26}},
        {R, StepYaw,       {40,     56,     10,     0,      2,      16}},
        {L, StepX,         {0.05f,  Pass,   Pass,   Pass,   Pass,   0.05f}},
        {L, StepY,         {0,      0.09f,  0,      0,      0,      0}},
        {L, StepZ,         {0.22f,  0.30f,  0.48f,  0.48f,  0.48f,  0.44f}},
        {L, StepYaw,       {8,      Pass,   Pass,   Pass,   Pass,   8}},
    });
    return keys;
}

// Takes over from the cross at its 11 f, not at its end: hips at -42, right wrist 1.02 ahead and
// left wrist 0.14 behind are the same in both tables. If one is changed the other has to follow,
// or they no longer join. The left ReachX then falls from 0.62 to -0.42, which carries the fist
// across the middle.
const Keys& Hook() {
    static const Keys keys({0, 2 * f, 5 * f, 7 * f, 11 * f, 18 * f}, {
        {MoveX,            {0,      -0.03f, 0.02f,  0.06f,  0.06f,  0.02f}},
        {MoveY,            {-0.12f, -0.18f, -0.11f, -0.12f, -0.12f, -0.08f}},
        {MoveZ,            {0.23f,  0.20f,  0.26f,  0.26f,  0.24f,  0.16f}},
        {HipsX,            {14,     14,     8,      6,      8,      6}},
        {HipsY,            {-42,    -52,    26,     54,     54,     34}},
        {TrunkX,           {12,     18,     8,      4,      8,      8}},
        {TrunkY,           {-42,    -48,    26,     46,     44,     22}},
        {TrunkZ,           {0,      14,     -10,    -14,    -10,    -4}},
        {NeckX,            {6,      6,      8,      6,      4,      0}},
        {L, ShoulderAhead, {-10,    -18,    24,     30,     24,     8}},
        {L, ShoulderUp,    {0,      4,      14,     12,     8,      0}},
        {L, ReachX,        {0.36f,  0.62f,  0.06f,  -0.42f, -0.44f, -0.06f}},
        {L, ReachY,        {1.00f,  1.16f,  1.42f,  1.40f,  1.30f,  1.24f}},
        {L, ReachZ,        {-0.14f, 0.06f,  0.98f,  0.78f,  0.58f,  0.48f}},
        {L, ElbowOut,      {40,     70,     100,    100,    80,     30}},
        {R, ReachX,        {-0.10f, 0.10f,  0.20f,  0.40f,  0.44f,  0.30f}},
        {R, ReachY,        {1.24f,  1.32f,  1.32f,  1.14f,  1.06f,  1.14f}},
        {R, ReachZ,        {1.02f,  0.56f,  0.26f,  0.02f,  -0.08f, 0.04f}},
        {R, ElbowOut,      {30,     Pass,   Pass,   Pass,   Pass,   30}},
        {Both, Reach,      {1,      1,      1,      1,      1,      1}},
        {Both, Planted,    {1,      1,      1,      1,      1,      1}},
        {R, StepX,         {0.06f,  Pass,   Pass,   Pass,   Pass,   0.06f}},
        {R, StepZ,         {-0.24f, Pass,   Pass,   Pass,   Pass,   -0.18f}},
        {R, StepPitch,     {50,     40,     10,     0,      0,      0}},
        {R, StepYaw,       {2,      4,      44,     60,     60,     44}},
        {L, StepX,         {0.05f,  Pass,   Pass,   Pass,   Pass,   0.05f}},
        {L, StepZ,         {0.48f,  Pass,   Pass,   Pass,   Pass,   0.42f}},
        {L, StepPitch,     {0,      0,      34,     44,     40,     10}},
        {L, StepYaw,       {8,      4,      -34,    -46,    -44,    -20}},
    });
    return keys;
}

/// On round the same way, in a little leap; the arm is flung out sideways.
const Keys& BackFist() {
    // The turn of the hips is counted on past 360, up to 398, since a wrap to 38 would make him
    // spin back between two keys. The arms are given by angles, without a Reach row, so Find
    // treats this blow apart. From 3 f to 7 f Planted is 0 and the thigh and knee rows hold him in
    // the leap; at 9 f 0.3 begins to give the feet back to the ground.
    static const Keys keys({0, 3 * f, 5 * f, 7 * f, 9 * f, 13 * f, 20 * f}, {
        {MoveY,            {-0.10f, -0.04f, 0.08f,  0.08f,  0.02f,  -0.12f, -0.08f}},
        {MoveZ,            {0.20f,  0.22f,  0.26f,  0.30f,  0.30f,  0.24f,  0.14f}},
        {HipsX,            {8,      10,     4,      -2,     2,      12,     8}},
        {HipsY,            {48,     130,    205,    285,    350,    398,    392}},
        {TrunkX,           {8,      18,     12,     -4,     0,      12,     10}},
        {TrunkY,           {44,     10,     -34,    -16,    22,     34,     16}},
        {TrunkZ,           {-10,    0,      0,      8,      4,      0,      0}},
        {R, ShoulderAhead, {-10,    22,     22,     -14,    -20,    -10,    0}},
        {R, ArmX,          {-10,    -66,    -60,    -8,     10,     4,      -10}},
        {R, ArmZ,          {30,     14,     20,     90,     96,     60,     30}},
        {R, ArmY,          {0,      -50,    -50,    0,      0,      0,      0}},
        {R, Elbow,         {70,     116,    110,    6,      4,      30,     70}},
        {L, ArmX,          {-70,    -54,    -40,    10,     20,     -20,    -40}},
        {L, ArmZ,          {30,     16,     20,     46,     50,     34,     16}},
        {L, Elbow,         {90,     110,    100,    60,     54,     70,     96}},
        {Both, Planted,    {1,      0,      0,      0,      0.3f,   1,      1}},
        {R, ThighX,        {0,      -20,    -34,    6,      -10,    -20,    0}},
        {R, ThighZ,        {4,      6,      8,      16,     12,     8,      4}},
        {R, Knee,          {10,     50,     78,     40,     30,     30,     10}},
        {L, ThighX,        {0,      -10,    -50,    -46,    -30,    -20,    0}},
        {L, ThighZ,        {4,      6,      8,      8,      8,      8,      4}},
        {L, Knee,          {10,     40,     86,     76,     50,     30,     10}},
        {Both, FootX,      {0,      30,     36,     36,     10,     0,      0}},
        {R, StepX,         {0.05f,  Pass,   Pass,   Pass,   Pass,   Pass,   0.05f}},
        {R, StepZ,         {-0.12f, Pass,   Pass,   Pass,   Pass,   Pass,   -0.12f}},
        {R, StepYaw,       {56,     Pass,   Pass,   Pass,   40,     40,     40}},
        {L, StepX,         {0.04f,  Pass,   Pass,   Pass,   Pass,   Pass,   0.04f}},
        {L, StepZ,         {0.40f,  Pass,   Pass,   Pass,   Pass,   Pass,   0.40f}},
        {L, StepYaw,       {-44,    Pass,   Pass,   Pass,   10,     10,     10}},
    });
    return keys;
}

const Keys& Uppercut() {
    static const Keys keys({0, 4 * f, 6 * f, 8 * f, 10 * f, 16 * f, 21 * f, 27 * f}, {
        {MoveX,            {0,      0.06f,  0.02f,  0,      0,      0,      0,      0}},
        {MoveY,            {-0.12f, -0.36f, -0.12f, 0.10f,  0.20f,  0.16f,  -0.12f, -0.05f}},
        {MoveZ,            {0.24f,  0.16f,  0.32f,  0.36f,  0.36f,  0.32f,  0.26f,  0.16f}},
        {HipsX,            {12,     26,     6,      -10,    -14,    -10,    12,     4}},
        {HipsY,            {38,     52,     -8,     -34,    -44,    -38,    -10,    10}},
        {TrunkX,           {12,     34,     4,      -20,    -26,    -20,    14,     8}},
        {TrunkY,           {34,     34,     -20,    -34,    -38,    -30,    -8,     6}},
        {TrunkZ,           {0,      -14,    2,      12,     14,     10,     0,      0}},
        {NeckX,            {0,      0,      -8,     -22,    -30,    -24,    0,      0}},
        {R, ShoulderAhead, {-10,    -14,    22,     10,     4,      4,      0,      0}},
        {R, ShoulderUp,    {0,      -6,     6,      24,     28,     22,     4,      0}},
        {R, ReachX,        {0.46f,  0.40f,  0.04f,  0.02f,  0.04f,  0.08f,  0.20f,  0.20f}},
        {R, ReachY,        {1.16f,  0.56f,  1.44f,  2.04f,  2.32f,  2.10f,  1.22f,  1.20f}},
        {R, ReachZ,        {-0.04f, 0.10f,  0.76f,  0.76f,  0.54f,  0.42f,  0.40f,  0.30f}},
        {R, ElbowOut,      {30,     20,     10,     10,     20,     20,     20,     20}},
        {L, ReachX,        {0.14f,  0.10f,  0.24f,  0.36f,  0.42f,  0.42f,  0.30f,  0.16f}},
        {L, ReachY,        {1.24f,  1.20f,  1.04f,  0.96f,  0.96f,  1.00f,  1.10f,  1.22f}},
        {L, ReachZ,        {0.50f,  0.60f,  0.26f,  -0.02f, -0.12f, -0.06f, 0.24f,  0.40f}},
        {L, ElbowOut,      {20,     20,     30,     40,     40,     40,     30,     20}},
        {Both, Reach,      {1,      1,      1,      1,      1,      1,      1,      1}},
        {Both, Planted,    {1,      1,      1,      0.2f,   0,      0,      1,      1}},
        {R, ThighX,        {0,      0,      0,      12,     16,     4,      0,      0}},
        {R, Knee,          {0,      0,      0,      10,     16,     34,     20,     0}},
        {L, ThighX,        {0,      0,      0,      -40,    -64,    -46,    0,      0}},
        {L, Knee,          {0,      0,      0,      60,     92,     74,     20,     0}},
        {Both, FootX,      {0,      0,      0,      34,     48,     36,     0,      0}},
        {R, StepX,         {0.05f,  Pass,   Pass,   Pass,   Pass,   Pass,   Pass,   0.05f}},
        {R, StepZ,         {-0.12f, -0.12f, -0.04f, 0,      0,      0,      0,      -0.06f}},
        {R, StepPitch,     {0,      18,     46,     60,     60,     30,     8,      4}},
        {R, StepYaw,       {40,     40,     8,      0,      0,      10,     24,     34}},
        {L, StepX,         {0.04f,  Pass,   Pass,   Pass,   Pass,   Pass,   Pass,   0.04f}},
        {L, StepZ,         {0.40f,  Pass,   Pass,   Pass,   Pass,   Pass,   0.36f,  0.30f}},
        {L, StepPitch,     {0,      0,      16,     50,     50,     30,     0,      0}},
        {L, StepYaw,       {8,      Pass,   Pass,   Pass,   Pass,   Pass,   Pass,   8}},
    });
    return keys;
}

/// Both hands in one fist, from far behind his head: a bow that snaps shut.
const Keys& Hammer() {
    // Both wrists have ReachX at 0.02 from 5 f to 9 f, so the hands meet at the middle. From 1.90
    // high and 0.40 behind they come over to 1.10 ahead at 7 f and go on down to 0.56. The left
    // foot, 0.16 up at 5 f, stamps at 7 f, when the blow hits.
    static const Keys keys({0, 5 * f, 7 * f, 9 * f, 13 * f, 22 * f}, {
        {MoveY,            {-0.06f, 0.04f,  -0.06f, -0.20f, -0.22f, -0.08f}},
        {MoveZ,            {0.10f,  0.02f,  0.18f,  0.16f,  0.12f,  0.10f}},
        {HipsX,            {6,      -20,    18,     44,     46,     10}},
        {HipsY,            {10,     0,      0,      0,      0,      8}},
        {TrunkX,           {8,      -36,    14,     34,     34,     10}},
        {TrunkY,           {8,      0,      0,      0,      0,      6}},
        {Both, ShoulderUp, {0,      24,     20,     4,      0,      0}},
        {Both, ReachX,     {0.18f,  0.02f,  0.02f,  0.02f,  0.04f,  0.18f}},
        {Both, ReachY,     {1.24f,  1.90f,  1.62f,  0.70f,  0.56f,  1.20f}},
        {Both, ReachZ,     {0.40f,  -0.40f, 1.10f,  0.90f,  0.56f,  0.36f}},
        {Both, ElbowOut,   {30,     50,     30,     20,     30,     30}},
        {Both, Reach,      {1,      1,      1,      1,      1,      1}},
        {Both, Planted,    {1,      1,      1,      1,      1,      1}},
        {R, StepX,         {0.06f,  Pass,   Pass,   Pass,   Pass,   0.06f}},
        {R, StepZ,         {-0.20f, -0.26f, -0.26f, -0.28f, -0.28f, -0.20f}},
        {R, StepPitch,     {8,      30,     40,     44,     40,     10}},
        {R, StepYaw,       {30,     10,     Pass,   Pass,   Pass,   30}},
        {L, StepX,         {0.05f,  Pass,   Pass,   Pass,   Pass,   0.05f}},
        {L, StepY,         {0,      0.16f,  0,      0,      0,      0}},
        {L, StepZ,         {0.24f,  0.26f,  0.44f,  0.44f,  0.44f,  0.40f}},
        {L, StepYaw,       {8,      Pass,   Pass,   Pass,   Pass,   8}},
    });
    return keys;
}
// clang-format on

const Keys& TableOf(Blow blow) {
    // Indexed by the number of the Blow without a check of the range, so the order must be that of
    // the enum. As these are functions, a table is not built before its blow is first asked for.
    static constexpr const Keys& (*Tables[])() = {Cross, Hook, BackFist, Uppercut, Hammer};
    return Tables[int(blow)]();
}

/// The front foot goes where the other one is, the hips follow low.
void Lunge(Controls& c, float far) {
    // far is in leg lengths, and negative when the target is too near. At 0.5 hips, front foot and
    // wrists go 0.475 ahead, the rear foot 0.275, and he sinks by 0.035. far * abs(far) keeps the
    // sign: at -0.4 he goes back by 0.38 and comes up by 0.022.
    Bend(c, {{MoveZ, 0.95f * far}, {MoveY, -0.14f * far * std::abs(far)}, {HipsX, 6 * far}});
    c.Left[StepZ] += 0.95f * far;
    c.Right[StepZ] += 0.55f * far;
    for (const int side : {0, 1}) c.Side(side)[ReachZ] += 0.95f * far;
}

/// The table draws the way of a fist; its last frames lead to the point itself, whatever the height of the other one.
void Find(Controls::Limbs& arm, Vec3 point, float share) {
    constexpr float Knuckles = 0.10f;  // beyond the wrist
    const auto lead = [&](engine::SideControl control, float to) { arm[control] = std::lerp(arm[control], to, share); };
    // An arm posed by angles has no wrist place to start from, so the point is set at once and
    // Reach brings it in by share. Among the blows this is the back fist; the other tables hold
    // Reach at 1.
    if (arm[Reach] < 0.5f)
        Pose(arm, {{ReachX, point.x}, {ReachY, point.y}, {ReachZ, point.z - Knuckles}, {Reach, share}});
    // A share of 0 leaves the way of the table, 1 puts the knuckles on the point: with point.z at
    // 1.2 the wrist goes to 1.1.
    lead(ReachX, point.x), lead(ReachY, point.y), lead(ReachZ, point.z - Knuckles);
}

}  // namespace

const BlowTimes& TimesOf(Blow blow) {
    // One row for each Blow, in the same order as in TableOf. For the cross, Hits is 5 f, Opens 9
    // f, Length 18 f, and Reach 1.06 is the distance that needs no lunge. Length is also the time
    // of the last key in the blow's table, so the two have to be changed together.
    static constexpr BlowTimes Times[] = {{1 * f, 5 * f, 9 * f, 18 * f, 1.06f},
                                          {1 * f, 5 * f, 9 * f, 18 * f, 0.96f},
                                          {1 * f, 6 * f, 12 * f, 20 * f, 0.90f},
                                          {1 * f, 6 * f, 16 * f, 27 * f, 0.90f},
                                          {1 * f, 7 * f, 14 * f, 22 * f, 0.90f}};
    return Times[int(blow)];
}

Clip Strike(Blow blow, bool inAir) {
    const BlowTimes times = TimesOf(blow);
    // The clip keeps this pointer beyond the call. That holds because the tables are static and
    // live to the end of the program; times is copied.
    const Keys* const keys = &TableOf(blow);
    return Clip(
               times.Length,
               [=](float t, const Animator& hero) {
        Controls c = Whip(*keys, t);
        // How far the blow is in force. For the cross it is 0 until 3 f, 1 from 5 f to 9 f, and
        // sinks to 0.2 at 18 f. Lunge, sidestep and hanging legs are scaled by it, so they come
        // and go together.
        const float driven =
            Through({{0, 0}, {times.Hits - 2 * f, 0}, {times.Hits, 1}, {times.Opens, 1}, {times.Length, 0.2f}}, t);
        // Aside and height are limited: a target 0.9 aside draws the fist to 0.4. The distance is
        // taken as it is, because 0 or less means that there is nothing to aim at and the table is
        // played alone.
        const Vec3 point(std::clamp(hero.Get("TargetAside"), -0.4f, 0.4f), std::clamp(hero.Get("TargetUp"), 1.1f, 1.8f),
                         hero.Get("Target"));
        // For the cross a target at 1.56 gives a lunge of 0.5 at full drive. Beyond 1.96 it stays
        // at 0.9, and nearer than 0.66 at -0.4.
        if (point.z > 0) Lunge(c, driven * std::clamp(point.z - times.Reach, -0.4f, 0.9f));
        // A step to the left, out of the line: the camera behind his right shoulder sees whom he hits.
        Bend(c, {{MoveX, -0.12f * driven}});
        // StepX counts outward on either side, so plus is to the left for this foot, while MoveX
        // needs minus.
        c.Left[StepX] += 0.16f * driven;
        if (point.z > 0) {
            // A short window around the hit, for the cross from 2 f to 9 f and full from 5 f to 6
            // f. Outside it the fist keeps the way of the table, moved by the lunge. Find must
            // come after Lunge, or the shift would carry the fist off the point.
            const float finds = Through(
                {{times.Hits - 3 * f, 0}, {times.Hits, 1}, {times.Hits + 1 * f, 1}, {times.Hits + 4 * f, 0}}, t);
            if (blow != Blow::Hook) Find(c.Right, point, finds);
            // ReachX is mirrored for the left arm: a point at 0.3 for the right one is at -0.3 for
            // this one. The hammer leads both wrists to the point.
            if (blow == Blow::Hook || blow == Blow::Hammer) Find(c.Left, point * Vec3(-1, 1, 1), finds);
        }
        if (inAir)
            Hang(c, driven, blow == Blow::Hammer);
        else
            Stand(c);
        // By 5 f the back fist has turned the hips to 205 degrees. Up to 6 f the head goes round
        // with the trunk, as that table has no neck rows; then Watch takes over.
        if (blow != Blow::BackFist || t > 6 * f) Watch(c);
        Fists(c);
        return c;
               })
        .Once();
}

// Uses formulas instead of a table, because the pose can rest at any charge and follows it at each
// evaluation. From empty to full MoveY sinks from -0.12 to -0.32 and the right wrist goes from
// 0.34 to 0.54 behind.
Clip DrawBack() {
    // clang-format off
    return {4, [](float t, const Animator& hero) {      // reads `Charge`: the fuller, the deeper and the more he trembles
        const float full = engine::Clamp01(hero.Get("Charge")), tense = 0.3f + 0.7f * full;
        // Even without charge he trembles at 0.3 of the full strength. Each use below has a rate
        // of its own, from 11 to 17, so the parts do not sway in step.
        const auto tremble = [=](float times) { return tense * engine::Sine(t * times); };
        Controls c;
        Pose(c, {{MoveY, -0.12f - 0.20f * full + 0.004f * tremble(13)}, {MoveZ, -0.16f - 0.04f * full}});
        Pose(c, {{HipsX, 6 + 12 * full}, {HipsY, 50 + 14 * full}, {TrunkX, 2 + 18 * full + tremble(11)}});
        Pose(c, {{TrunkY, 24 + 24 * full + 0.8f * tremble(14)}, {TrunkZ, -6}});
        Pose(c.Right, {{ReachX, 0.40f}, {ReachY, 1.16f - 0.20f * full + 0.012f * tremble(17)}, {ReachZ, -0.34f - 0.20f * full},
                       {ElbowOut, 60}, {ShoulderAhead, -20}, {StepX, 0.09f}, {StepZ, -0.44f}, {StepYaw, 64}});
        Pose(c.Left, {{ReachX, -0.02f}, {ReachY, 1.16f}, {ReachZ, 0.52f + 0.006f * tremble(15)}, {ElbowOut, 40},
                      {ShoulderAhead, 14}, {StepX, 0.07f}, {StepZ, 0.40f}, {StepYaw, 6}, {StepPitch, 0}});
        for (const int side : {0, 1}) Pose(c.Side(side), {{Reach, 1}, {Planted, 1}, {ShoulderUp, 8 + 6 * full}});
        Stand(c);
        Watch(c);
        c[NeckX] += 8 + 6 * full;       // looks out from under his brows
        Fists(c);
        return c;
    }};
    // clang-format on
}

/// All of him is one line behind the fist; then he lands in a long low stance and slides.
static const Keys& Released() {
    // clang-format off
    static const Keys keys({0, 2 * f, 5 * f, 8 * f, 11 * f, 15 * f, 21 * f, 29 * f}, {
        {MoveY,            {-0.26f, -0.06f, 0,      0.04f,  0.02f,  -0.26f, -0.30f, -0.10f}},
        {MoveZ,            {-0.18f, 0.06f,  0.10f,  0.44f,  0.54f,  0.40f,  0.34f,  0.16f}},
        {HipsX,            {12,     26,     46,     48,     50,     24,     18,     8}},
        {HipsY,            {60,     40,     40,     -34,    -48,    -46,    -40,    -10}},
        {TrunkX,           {14,     4,      4,      -6,     -8,     12,     14,     9}},
        {TrunkY,           {40,     40,     40,     -36,    -50,    -46,    -36,    -8}},
        {R, ShoulderAhead, {-20,    -20,    -20,    30,     34,     28,     20,     4}},
        {R, ShoulderUp,    {10,     12,     12,     16,     16,     8,      4,      0}},
        {R, ReachX,        {0.40f,  0.40f,  0.40f,  -0.02f, -0.08f, -0.12f, -0.10f, 0.10f}},
        {R, ReachY,        {1.06f,  1.20f,  1.20f,  1.40f,  1.40f,  1.10f,  1.02f,  1.18f}},
        {R, ReachZ,        {-0.46f, -0.20f, -0.20f, 1.60f,  1.80f,  1.40f,  1.10f,  0.50f}},
        {R, ElbowOut,      {60,     80,     80,     50,     40,     30,     30,     20}},
        {L, ReachX,        {-0.02f, 0.02f,  0.10f,  0.44f,  0.48f,  0.50f,  0.46f,  0.24f}},   // low past the shoulder
        {L, ReachY,        {1.16f,  1.06f,  0.84f,  0.78f,  0.96f,  0.96f,  0.92f,  1.12f}},
        {L, ReachZ,        {0.52f,  0.80f,  0.84f,  0.20f,  -0.10f, -0.24f, -0.20f, 0.16f}},
        {L, ElbowOut,      {40,     Pass,   Pass,   Pass,   Pass,   Pass,   Pass,   30}},
        {Both, Reach,      {1,      1,      1,      1,      1,      1,      1,      1}},
        {Both, Planted,    {1,      0.5f,   0,      0,      0,      1,      1,      1}},
        {R, ThighX,        {0,      10,     10,     20,     16,     0,      0,      0}},
        {R, Knee,          {20,     10,     10,     4,      10,     20,     20,     10}},
        {L, ThighX,        {-30,    -40,    -60,    -70,    -76,    -70,    -60,    0}},
        {L, Knee,          {30,     60,     90,     96,     84,     66,     60,     10}},
        {Both, FootX,      {0,      30,     30,     50,     40,     0,      0,      0}},
        {R, StepX,         {0.09f,  Pass,   Pass,   Pass,   Pass,   Pass,   Pass,   0.06f}},
        {R, StepZ,         {-0.44f, -0.44f, -0.44f, -0.30f, -0.24f, -0.24f, -0.24f, -0.16f}},
        {R, StepPitch,     {0,      40,     40,     60,     60,     56,     52,     14}},
        {R, StepYaw,       {64,     30,     30,     0,      0,      4,      8,      26}},
        {L, StepX,         {0.07f,  Pass,   Pass,   Pass,   Pass,   Pass,   Pass,   0.05f}},
        {L, StepZ,         {0.40f,  0.50f,  0.50f,  0.80f,  0.84f,  0.80f,  0.74f,  0.46f}},
        {L, StepYaw,       {6,      Pass,   Pass,   Pass,   Pass,   Pass,   Pass,   8}},
    });
    // clang-format on
    return keys;
}

Clip ChargedBlow() {
    return Clip(
               ChargedLength,
               [](float t, const Animator&) {
        Controls c = Whip(Released(), t);
        // Called for the whole clip, also from 5 f to 11 f, where he flies: the Planted row
        // decides how much the feet hold to the ground.
        Stand(c);
        Watch(c);
        Fists(c);
        return c;
               })
        .Once();
}

}  // namespace content::hero
