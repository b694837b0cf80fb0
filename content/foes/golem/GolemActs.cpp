// The golem: 40 tons. Nothing of him starts quickly, nothing stops before it hits something.
#include "content/figures/Shaping.h"
#include "content/foes/Acts.h"

#include <cmath>

namespace content::foes::golem {

static constexpr float Low = -0.16f;  // his knees are never straight

// The stance beneath the other poses. Everything here is added, so later calls on the same joint
// sum with it. Walk and Turn do not call this themselves: whoever plays them calls Breathe first.
static void Stand(Puppet& p) {
    p.Add("body", MoveY, Low);
    p.Add("chest", TurnX, 9);
    p.Add("arm*", TurnZ, 7);
    p.Add("arm*", TurnX, -10);
    p.Add("forearm*", TurnX, -16);
    p.Feet[0].Off += Vec3(-0.28f, 0, 0.12f);
    p.Feet[1].Off += Vec3(0.28f, 0, -0.12f);
}

// With weight 0 just the stance and a slightly open jaw remain, which is what a walk needs beneath
// it. A breath takes 4.2 seconds and the slow turn of the chest 12.6, so both come round together
// after three breaths.
void Breathe(Puppet& p, float seconds, float weight) {
    Stand(p);
    // The arms follow the chest 0.9 radians later, about 0.6 seconds, which makes them look heavy.
    const float breath = std::sin(seconds * 1.5f) * weight, late = std::sin(seconds * 1.5f - 0.9f) * weight;
    p.Add("body", MoveY, 0.035f * breath);
    p.Add("chest", TurnX, -2.2f * breath);
    p.Add("arm*", TurnZ, 2.5f * late);
    p.Add("forearm*", TurnX, 3 * late);
    p.Add("jaw", TurnX, 3 + 3 * breath);
    p.Add("chest", TurnY, 5 * weight * std::sin(seconds * 0.5f));
}

/// A foot leaves late, hangs, and falls: the last third of the step covers most of the height.
static void Lift(Puppet& p, int side, float t, float from, float to, float high) {
    Puppet::Foot& foot = p.Feet[size_t(side)];
    const float moved = Rising(0.12f, 0.92f, t);
    foot.Off.z += engine::LerpUnclamped(from, to, moved);
    // The power keeps the foot up until late. With a height of 0.62 it is still at 0.57 when t is
    // 0.67, at 0.29 when t is 0.9, and at 0 when t is 1.
    foot.Off.y += high * Rising(0.05f, 0.6f, t) * (1 - std::pow(t, 6.f));
    // Both terms are zero at the start and at the end, so the sole is flat when it leaves and when
    // it lands.
    foot.Pitch += 16 * std::sin(t * 3.14f) * (1 - t) - 12 * t * (1 - std::pow(t, 8.f));
}

// The whole part of steps says which foot swings, the fraction how far it has come. Steps must not
// be negative: the remainder would be -1, and it is used as an index into the feet.
void Walk(Puppet& p, float steps, float weight) {
    const int swings = int(std::floor(steps)) % 2;  // 0: the left foot is in the air
    const float t = steps - std::floor(steps), half = Stride / 4 * weight, sign = swings == 0 ? 1.f : -1.f;
    Lift(p, swings, t, -half, half, 0.62f * weight);
    // The standing foot slides back evenly by half a Stride per step, while the other comes
    // forward by as much. MakeGolem sets his speed to the same half Stride per step, so the
    // standing foot keeps its place on the street. Change one and the other has to follow.
    p.Feet[size_t(1 - swings)].Off.z += engine::LerpUnclamped(half, -half, t);
    // He lifts a leg by leaning to the other side, and drops onto it.
    const float leans = std::sin(t * 3.14f) * weight;
    // This is 1 at the moment a step begins, when the last foot has just landed, swings past zero
    // to about -0.17 near t = 0.35, and has died away by the end.
    const float drops = std::exp(-5 * t) * std::cos(9 * t) * weight;
    p.Add("body", MoveX, sign * 0.34f * leans);
    p.Add("body", TurnZ, -sign * 5 * leans);
    p.Add("body", MoveY, -0.15f * drops - 0.06f * weight);
    p.Add("chest", TurnZ, -sign * 4 * leans);
    p.Add("chest", TurnX, (5 * drops + 3) * weight);
    // The cosine goes from 1 to -1 within a step and the sign flips at the next, so the arms pass
    // from step to step without a jump. The delayed one below joins up in the same way.
    const float swing = std::cos(t * 3.14f) * sign;  // arms against the legs, forearms late
    p.Add("body", TurnY, -6 * swing * weight);
    p.Add("chest", TurnY, 9 * swing * weight);
    p.Add("arm left", TurnX, -24 * swing * weight);
    p.Add("arm right", TurnX, 24 * swing * weight);
    const float late = std::cos(t * 3.14f - 0.8f) * sign;
    p.Add("forearm left", TurnX, (-10 - 12 * late) * weight);
    p.Add("forearm right", TurnX, (-10 + 12 * late) * weight);
    p.Add("jaw", TurnX, 8 * drops * weight);
}

void Turn(Puppet& p, float steps, float weight) {
    const int swings = int(std::floor(steps)) % 2;
    const float t = steps - std::floor(steps), sign = swings == 0 ? 1.f : -1.f;
    // From 0 to 0: the foot is lifted and set down in place. The agent turns the body, not this
    // pose.
    Lift(p, swings, t, 0, 0, 0.45f * weight);
    const float leans = std::sin(t * 3.14f) * weight;
    p.Add("body", MoveX, sign * 0.3f * leans);
    p.Add("body", TurnZ, -sign * 5 * leans);
    p.Add("body", MoveY, -0.12f * std::exp(-5 * t) * std::cos(9 * t) * weight);
}

/// One fist rises beside his head, hangs there, and comes down on whoever stands at his feet. He never turns his face
/// away.
const Motion& Punch() {
    // clang-format off
    static const Motion motion({{0}, {12}, {26}, Hits(34), {38}, {58}, {78}}, {
        {"body", TurnY,          {0, 10, 15, -26, -28, -24, 0}},
        {"body", MoveY,          {0, -0.34f, 0.12f, -0.58f, -0.64f, -0.6f, 0}},
        {"body", MoveX,          {0, 0.3f, 0.42f, -0.2f, -0.2f, -0.1f, 0}},
        {"body", MoveZ,          {0, -0.1f, -0.4f, 0.75f, 0.75f, 0.6f, 0}},
        {"body", TurnX,          {0, 6, -7, 14, 15, 13, 0}},
        {"body", TurnZ,          {0, -4, 6, -3, -3, 0, 0}},
        {"chest", TurnY,         {0, 12, 16, -22, -24, -18, 0}},
        {"chest", TurnX,         {0, 8, -14, 30, 32, 27, 0}},
        {"chest", TurnZ,         {0, -8, 14, -6, -6, -4, 0}},
        {"arm right", TurnX,     {0, -10, -22, -66, -64, -62, 0}},
        {"arm right", TurnZ,     {0, 44, 128, -6, -6, -4, 0}},
        {"forearm right", TurnZ, {0, 10, 34, 0, 0, 0, 0}},
        {"forearm right", TurnX, {0, -20, 0, 6, 8, 0, 0}},
        {"arm left", TurnX,      {0, 6, -16, 36, 40, 30, 0}},
        {"arm left", TurnZ,      {0, -10, -6, -34, -36, -24, 0}},
        {"jaw", TurnX,           {0, 4, 18, 26, 20, 6, 0}},
    });
    // Each row has one value per key, in the order of the keys. The right arm's TurnZ is 128 at
    // frame 26 and -6 at frame 34, so the blow falls in 8 frames, about a quarter of a second. The
    // zeros at both ends let him leave and reach the pose beneath without a jump.
    return motion;
}

/// Both fists over the crown, a breath, then the street.
const Motion& Slam() {
    // From frame 28 to 38 little changes: that is the breath. Then the body drops from 0.14 to
    // -0.72 in six frames. The clip times its damage by golem::SlamHits, so moving the Hits key
    // means moving that constant too.
    static const Motion motion({{0}, {10}, {28}, {38}, Hits(44), {48}, {76}, {100}}, {
        {"body", MoveY,      {0, -0.30f, 0.12f, 0.14f, -0.72f, -0.66f, -0.64f, 0}},
        {"body", MoveZ,      {0, 0.1f, -0.3f, -0.42f, 0.5f, 0.5f, 0.42f, 0}},
        {"body", TurnX,      {0, 6, -8, -11, 20, 18, 18, 0}},
        {"chest", TurnX,     {0, 14, -20, -27, 34, 29, 30, 0}},
        {"arm*", TurnX,      {0, 24, -132, -142, -76, -72, -72, 0}},
        {"arm*", TurnZ,      {0, 12, 26, 14, -14, -13, -12, 0}},
        {"forearm*", TurnX,  {0, -20, -14, -6, 10, 4, 2, 0}},
        {"forearm*", TurnZ,  {0, 0, -22, -26, -4, -4, -4, 0}},
        {"hand*", TurnX,     {0, 0, 20, 26, -16, -10, -10, 0}},
        {"jaw", TurnX,       {0, 0, 16, 30, 6, 14, 8, 0}},
    });
    return motion;
}

/// He digs with both hands, tears a piece out of the street, holds it over his head while he aims, and throws.
const Motion& Throw() {
    // The arms stay near -145 from frame 48 to 70 while he aims, and the body goes from -0.55 to
    // 0.7 in the seven frames before the release. The clip's Grabs, Tears and Throws have to fit
    // these keys.
    static const Motion motion({{0}, {16}, {26}, {34}, {48}, {70}, Hits(77), {84}, {104}}, {
        {"body", MoveY,     {0, -0.62f, -0.74f, -0.3f, 0.08f, 0.10f, -0.42f, -0.4f, 0}},
        {"body", MoveZ,     {0, 0.2f, 0.1f, -0.2f, -0.3f, -0.55f, 0.7f, 0.7f, 0}},
        {"body", TurnX,     {0, 16, 18, 4, -6, -10, 18, 20, 0}},
        {"chest", TurnX,    {0, 36, 42, 6, -12, -22, 30, 38, 0}},
        {"chest", TurnZ,    {0, 0, 4, -4, 3, -3, 0, 0, 0}},
        {"arm*", TurnX,     {0, -66, -62, -74, -146, -144, -88, -56, 0}},
        {"arm*", TurnZ,     {0, -6, -8, -4, -2, -4, 4, 10, 0}},
        {"forearm*", TurnX, {0, 6, -8, -44, -8, -8, 6, 0, 0}},
        {"forearm*", TurnZ, {0, -10, -12, -12, -16, -16, -4, 0, 0}},
        {"jaw", TurnX,      {0, 2, 12, 26, 8, 10, 30, 20, 0}},
    });
    return motion;
}

/// He gathers himself, stamps, and roars the stones out of the ground.
const Motion& Summon() {
    // After the stamp at frame 34 the pose is nearly held until 70, with the jaw widest at 42, so
    // the roar outlasts the blow.
    static const Motion motion({{0}, {14}, {26}, Hits(34), {42}, {70}, {92}}, {
        {"body", MoveY,     {0, -0.5f, 0.1f, -0.42f, -0.36f, -0.36f, 0}},
        {"body", TurnX,     {0, 12, -6, -4, -8, -8, 0}},
        {"chest", TurnX,    {0, 36, -18, -12, -30, -28, 0}},
        {"arm*", TurnX,     {0, -50, -60, 10, 16, 14, 0}},
        {"arm*", TurnZ,     {0, -16, 70, 46, 62, 58, 0}},
        {"forearm*", TurnX, {0, -70, -70, -30, -56, -52, 0}},
        {"forearm*", TurnZ, {0, -30, 30, 10, 24, 22, 0}},
        {"jaw", TurnX,      {0, 0, 14, 36, 44, 40, 0}},
    });
    return motion;
}

// Played on an additive layer with no breathing beneath, so these are pure differences on top of
// whatever he is doing. The chest jerks most at frame 2 and the arms at 7; by 18 all is back at
// zero.
const Motion& Flinch() {
    static const Motion motion({{0}, {2}, {7}, {18}}, {
        {"chest", TurnX, {0, -9, -5, 0}},
        {"chest", TurnY, {0, 7, 3, 0}},
        {"body", MoveZ,  {0, -0.12f, -0.08f, 0}},
        {"jaw", TurnX,   {0, 16, 8, 0}},
        {"arm*", TurnZ,  {0, 6, 9, 0}},
    });
    return motion;
}

// He jerks up for four frames, drops by 0.74, and stays down from frame 14 to 60, about a second
// and a half, before he rises.
const Motion& Sags() {
    static const Motion motion({{0}, {4}, {14}, {60}, {84}}, {
        {"body", MoveY,     {0, 0, -0.74f, -0.70f, 0}},
        {"chest", TurnX,    {0, -20, 30, 28, 0}},
        {"body", TurnX,     {0, -6, 12, 12, 0}},
        {"arm*", TurnX,     {0, 20, -60, -56, 0}},
        {"arm*", TurnZ,     {0, 30, 0, 0, 0}},
        {"forearm*", TurnX, {0, -20, -4, -4, 0}},
        {"jaw", TurnX,      {0, 30, 20, 16, 0}},
    });
    return motion;
}

/// His knees go, he catches himself, looks up once more, and falls on his back.
const Motion& Dies() {
    // Unlike the other motions this one does not end at zero: he stays on his back. It has two
    // impacts, the knees at 22 and the fall at 78, with a small bounce at 82. Dying times its
    // effects by golem::Knees and golem::Falls.
    static const Motion motion({{0}, {5}, Hits(22), {34}, {54}, Hits(78), {82}, {120}}, {
        {"body", MoveY,     {0, 0.1f, -1.0f, -0.94f, -0.7f, -1.5f, -1.42f, -1.5f}},
        {"body", MoveZ,     {0, -0.3f, 0.1f, 0.1f, -0.4f, -2.4f, -2.4f, -2.4f}},
        {"body", TurnX,     {0, -8, 12, 12, -10, -84, -80, -84}},
        {"chest", TurnX,    {0, -24, 34, 28, -20, -8, -4, -8}},
        {"chest", TurnY,    {0, 12, -8, -6, 10, 6, 6, 6}},
        {"arm*", TurnX,     {0, -50, -66, -60, -90, -60, -40, -20}},
        {"arm*", TurnZ,     {0, 40, 6, 6, 30, 60, 66, 70}},
        {"forearm*", TurnX, {0, -30, 0, 0, -40, -30, -10, 0}},
        {"jaw", TurnX,      {0, 34, 10, 12, 40, 30, 34, 30}},
    });
    // clang-format on
    return motion;
}

}  // namespace content::foes::golem
