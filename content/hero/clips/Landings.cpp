/*
 * Builds the poses of coming down to the ground, and two reactions to being hit or beaten. The
 * hard landing, the skid and the rise all read one timeline, Landing, at different times, so a
 * changed key or time there shows in the three of them and can break the joins between them. The
 * soft landing bends the standing pose instead, and Shudder fills in nothing but its own small
 * swing.
 */
#include "content/hero/clips/HeroClips.h"

#include "content/figures/clips/Acting.h"
#include "content/figures/clips/Mishaps.h"
#include "content/figures/clips/Standing.h"

namespace content::hero {

using namespace acting;

// ---- the landing on one knee: 0 in the air, 0.12 the touch, 0.23 the fist, 0.72 he looks up, 1.45 stands ----

constexpr float Touch = 0.12f, LooksUp = 0.72f;

// Leg angles have values for the first two keys only: from the touch on both feet are planted, and
// the Plant calls below place them. In the same way the right arm has no angles of its own while
// `Reach` is 1 and the fist rests at its fixed goal.
static Controls Landing(float t) {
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
    // Drives the kneeling stance: full from the fist's touch at 0.23 until 0.78, gone at 1.25.
    // When full, the right foot is at -0.39 and pitched by 74, the left at 0.22 and flat.
    const float down = Through({{0.10f, 0}, {0.23f, 1}, {0.78f, 1}, {1.25f, 0}}, t);
    engine::Plant(c.Right, -0.05f - 0.34f * down, 74 * down);  // slides back onto its toes
    engine::Plant(c.Left, 0.02f + 0.20f * down, 0);
    c.Right[Toes] = std::max(c.Right[Toes], -55.f);
    Pose(c.Right, {{StepX, 0.05f + 0.02f * down}, {StepYaw, 10 - 4 * down}, {KneeOut, 6 * down}});
    Pose(c.Left, {{StepX, 0.05f + 0.05f * down}, {StepYaw, 14 + 6 * down}, {KneeOut, 10 * down}});
    Pose(c.Right, {{ReachX, 0.24f}, {ReachY, 0.115f}, {ReachZ, 0.30f}, {ElbowOut, 60}});
    Fists(c);
    return c;
}

Clip LandSoftly() {
    return Clip(
               0.6f,
               [](float t) {
        const float gives = Through({{0, 0}, {0.12f, 1}, {0.28f, 0.7f}, {0.6f, 0}}, t);
        Controls c = clips::Standing(0, 0, 1);
        // The neck takes back the 16 degrees of the hips, so his head dips far less than his body.
        Bend(c, {{MoveY, -0.13f * gives}, {HipsX, 16 * gives}, {TrunkX, 6 * gives}, {NeckX, -16 * gives}});
        for (const int side : {0, 1}) {
            Controls::Limbs& limb = c.Side(side);
            Bend(limb, {{ArmZ, 26 * (1 - Rising(0.1f, 0.5f, t))}, {Elbow, 14 * gives}});
            limb[StepPitch] = 20 * (1 - Rising(0, 0.1f, t));
        }
        return c;
               })
        .Once();
}

Clip LandHard() {
    // Skips the part in the air and plays 0.12 to 0.62 of the timeline.
    return Clip(0.5f, [](float t) { return Landing(Touch + t); }).Once();
}
Clip Rise() {
    // Takes up the timeline at 0.62, where LandHard stops, and runs it 1.4 times as fast: after
    // 0.6 seconds it is at 1.46, just past the last key. Keep the two times in step, or he jumps
    // between the clips.
    return Clip(0.6f, [](float t) { return Landing(0.62f + t * 1.4f); }).Once();
}
Clip Skid() {
    return {1.2f, [](float t) {
                // `times` counts whole swings within the 1.2 seconds of the clip. Fractions would
                // make the loop jump where it starts again.
                const auto shake = [t](int times, float late = 0) { return engine::Sine(t / 1.2f * times - late); };
                Controls c = Landing(0.55f);
                Bend(c, {{MoveY, 0.006f * shake(13)}, {HipsX, -6}});
                c[NeckX] = -40 + shake(11);
                c[TrunkY] += 1.5f * shake(9);
                Bend(c.Left, {{ArmX, 4 * shake(5)}, {ArmZ, 5 * shake(4, 0.2f)}});
                return c;
            }};
}

Clip LoseControl() { return clips::LieDown(clips::From::Front); }

Clip Shudder() {
    return Clip(
               0.3f,
               [](float t) {  // everything else stays at its zero, where it adds nothing
        Controls c;
        // 10.5 * 0.3 is about pi, so this is one push forward without a swing back, fading to zero
        // at the end. Halfway the swing is 0.5, which bends the trunk by 15 degrees.
        const float swing = std::sin(t * 10.5f) * (1 - t / 0.3f);
        Pose(c, {{TrunkX, 30 * swing}, {NeckX, -14 * swing}, {TrunkY, 10 * swing}});
        return c;
               })
        .Once();
}

}  // namespace content::hero
