/*
 * Computes walking and running as functions of a phase, where 1 is a whole cycle and the second
 * side runs half a cycle behind the first. Each leg is either on the ground, where its foot moves
 * back as fast as the body advances, or in a swing that joins the end of one stand to the start of
 * the next. Arms, hips, trunk and neck are waves on the same phase, with small delays from part to
 * part. The clips at the end only turn seconds into phase.
 */
#include "content/figures/clips/Gait.h"

#include "content/figures/Shaping.h"
#include "content/figures/clips/Posing.h"

namespace content::clips {
namespace {

using engine::Cosine, engine::Sine, engine::Through;
using enum engine::BodyControl;
using enum engine::SideControl;

/// Where a foot is between lifting and touching down: from one place on the ground to the next.
struct Swing {
    Controls::Limbs Lifts, Lands;
    float Share;  // 0..1 of the way

    float Between(engine::SideControl control) const { return std::lerp(Lifts[control], Lands[control], Share); }
};

// Rounds down rather than towards zero, so a phase of -0.25 gives 0.75 and the legs get 0..1 for
// negative times too.
float Fraction(float phase) { return phase - std::floor(phase); }

/// A planted foot that points outward also rolls that way.
void PlantTurned(Controls::Limbs& foot, float aside, float ankle, float pitch, float yaw) {
    // Has to come first: the next line reads the `StepZ` that it leaves. What the ankle has moved
    // ahead of `ankle` by rolling is turned aside by the yaw; 0.1 at 7 degrees gives 0.012.
    engine::Plant(foot, ankle, pitch);
    foot[StepX] = aside + (foot[StepZ] - ankle) * std::tan(engine::Radians(yaw));
    foot[StepYaw] = yaw;
}

/// Of all movements; it shrinks with what is covered in a cycle.
float SizeOfStep(const Manner& m) { return WalkSpeed(m) * WalkCycle(m) / 1.344f; }

/// A leg while its foot stands on the ground, and on its way to the next place.
void WalkLeg(Controls::Limbs& limb, float p, const Manner& m) {
    // More than half, so both feet are down together twice in a cycle, for 0.12 each time.
    constexpr float OnGround = 0.62f;  // of the cycle
    const float way = WalkSpeed(m) * WalkCycle(m), step = SizeOfStep(m);
    const float aside = -0.012f - 0.020f * m.Female + 0.035f * m.Heavy + 0.01f * m.Old, yaw = 7 + 7 * m.Heavy;

    const auto stand = [&](float at) {  // rolls from the heel to the toes while the body passes over it
        Controls::Limbs foot = limb;
        const float pitch =
            Through({{0, -19}, {0.09f, 0}, {0.36f, 0}, {0.46f, 8}, {0.53f, 22}, {OnGround, 54}}, at) * step;
        // `way * at` is what the body has covered since touchdown; any other rate would make the
        // foot slide. In the common walk the ankle goes from 0.36 ahead to 0.47 behind.
        PlantTurned(foot, aside, 0.268f * way - way * at, pitch, yaw);
        return foot;
    };
    if (p <= OnGround)
        limb = stand(p);
    else {
        // Taking both ends from `stand` keeps the foot from jumping when it lifts and lands,
        // whatever the manner.
        const Swing swing{stand(OnGround), stand(0), (p - OnGround) / (1 - OnGround)};
        // Powers for a cubic curve through both ends with a chosen speed at each: it leaves
        // forward at 0.35 of the walking speed and arrives going backward at 0.55 of it.
        const float t = swing.Share, t2 = t * t, t3 = t2 * t, length = 1 - OnGround;
        // Off the toes, knee first; before it lands the foot already moves back with the ground.
        limb[StepZ] = swing.Lifts[StepZ] * (2 * t3 - 3 * t2 + 1) + swing.Lands[StepZ] * (3 * t2 - 2 * t3) +
                      way * length * (0.35f * (t3 - 2 * t2 + t) - 0.55f * (t3 - t2));
        limb[StepY] = Through({{0, swing.Lifts[StepY]},
                               {0.16f, swing.Lifts[StepY] + 0.022f * step},
                               {0.55f, 0.052f * step},
                               {0.80f, 0.050f * step},
                               {1, swing.Lands[StepY]}},
                              t);
        Pose(limb, {{StepX, swing.Between(StepX)}, {StepYaw, yaw}});
        // The first and last keys repeat the pitch of `stand` at its end and start, 54 and -19.
        // Change them together, or the foot snaps.
        limb[StepPitch] = step * Through({{0, 54}, {0.18f, 54}, {0.55f, 8}, {0.82f, -20}, {1, -19}}, t);
        // Cancels the pitch of the foot as it lifts, then lets go over the first 0.4 of the swing.
        limb[Toes] = -54 * step * (1 - Rising(0, 0.4f, t));
    }
    // Set in the air as well, since the swing too gives the foot's place through the step
    // controls.
    limb[Planted] = 1;
}

void WalkArm(Controls::Limbs& limb, float phase, float own, const Manner& m) {
    const float step = SizeOfStep(m);
    // Arms against the legs; forearm and hand follow later.
    const float arm = Cosine(own - 0.035f) * step * (1 - 0.4f * m.Old), forearm = Cosine(own - 0.11f) * step;
    limb[ArmX] = (19 + 2 * m.Female) * arm + 2 - 6 * m.Old;
    limb[ArmY] = -3 - 5 * arm;
    limb[ArmZ] = 7 + 1.5f * arm + 2 * m.Female + 13 * m.Heavy;
    // Swings between 7 and 27 in the common walk, so the elbow never reaches straight.
    limb[Elbow] = 17 - 10 * forearm + 14 * m.Old;
    limb[WristX] = 6 * Cosine(own - 0.19f);
    limb[WristZ] = -7;
    limb[WristTwist] = -14;
    Pose(limb, {{Fingers, 0.30f}, {Index, 0.22f}, {Thumb, 0.25f}});
    limb[ShoulderAhead] = -4 * arm + 5 * m.Old;
    // Twice the phase is the same wave for both sides, so the shoulders rise together, once per
    // step.
    limb[ShoulderUp] = 1.2f * Cosine(2 * phase - 0.1f);
}

void RunLeg(Controls::Limbs& limb, float p, float way) {
    constexpr float LegReaches = 0.857f;  // from touching down to lifting
    // The distance on the ground is fixed, so its share shrinks with speed: 0.36 of the cycle for
    // a `way` of 2.4. Below a half there are moments with both feet in the air. `way` must stay
    // above 0.857, or no time is left for the swing.
    const float onGround = LegReaches / way;

    const auto stand = [&](float at) {
        Controls::Limbs foot = limb;
        const float pitch = Through({{0, -6}, {0.14f, 0}, {0.43f, 2}, {0.69f, 26}, {1, 62}}, at / onGround);
        // `way` cancels out at both ends: the ankle lands 0.32 ahead and lifts 0.54 behind at any
        // speed, which lets the swing use fixed distances.
        PlantTurned(foot, -0.045f, way * (0.375f * onGround - at), pitch, 3);
        return foot;
    };
    if (p <= onGround)
        limb = stand(p);
    else {  // the heel comes up behind, the knee goes high, the foot reaches out
        const Swing swing{stand(onGround), stand(0), (p - onGround) / (1 - onGround)};
        const float t = swing.Share;
        limb[StepZ] = Through({{0, swing.Lifts[StepZ]},
                               {0.10f, swing.Lifts[StepZ] - 0.06f},
                               {0.30f, -0.40f},
                               {0.52f, 0.10f},
                               {0.74f, 0.47f},
                               {0.88f, 0.50f},
                               {1, swing.Lands[StepZ]}},
                              t);
        limb[StepY] = Through({{0, swing.Lifts[StepY]},
                               {0.14f, swing.Lifts[StepY] + 0.14f},
                               {0.32f, 0.44f},
                               {0.52f, 0.34f},
                               {0.74f, 0.24f},
                               {0.90f, 0.10f},
                               {1, swing.Lands[StepY]}},
                              t);
        Pose(limb, {{StepX, swing.Between(StepX)}, {StepYaw, 3}});
        // Starts at 62 and ends at -6, the last and first pitch of `stand`; these have to agree.
        limb[StepPitch] =
            Through({{0, 62}, {0.15f, 84}, {0.34f, 92}, {0.55f, 50}, {0.78f, 6}, {0.92f, -10}, {1, -6}}, t);
        limb[Toes] = -62 * (1 - Rising(0, 0.25f, t));
    }
    limb[Planted] = 1;
}

void RunArm(Controls::Limbs& limb, float phase, float own) {
    const float arm = Cosine(own - 0.02f), forearm = Cosine(own - 0.09f);
    limb[ArmX] = 46 * arm + 2;
    limb[ArmY] = -12 + 14 * arm;
    limb[ArmZ] = 15 - 5 * arm;
    limb[Elbow] = 92 - 16 * forearm;
    limb[WristX] = 8 * Cosine(own - 0.2f);
    limb[WristZ] = -8;
    Pose(limb, {{Fingers, 0.72f}, {Index, 0.62f}, {Thumb, 0.7f}});
    limb[ShoulderAhead] = -9 * arm;
    limb[ShoulderUp] = 3 + 2 * Cosine(2 * phase);
}

}  // namespace

// Whoever moves the figure has to use this speed, because the feet are laid out for it; at another
// they slide.
float WalkSpeed(const Manner& m) { return 1.28f - 0.16f * m.Heavy - 0.5f * m.Old + 1.1f * m.Brisk; }
// `Walk` divides by this, so it has to stay above 0 for every manner.
float WalkCycle(const Manner& m) { return 1.05f + 0.06f * m.Heavy + 0.07f * m.Old - 0.31f * m.Brisk; }

Controls Walking(float phase, const Manner& m) {
    const float step = SizeOfStep(m);
    Controls c;
    for (const int side : {0, 1}) {
        const float own = phase + 0.5f * side;
        WalkLeg(c.Side(side), Fraction(own), m);
        WalkArm(c.Side(side), phase, own, m);
    }
    c[MoveX] = (0.020f + 0.014f * m.Heavy) * Cosine(phase - 0.30f);  // over the foot that carries
    // Highest at phases 0.29 and 0.79, when one foot is about under the body, and lowest at 0.04
    // and 0.54, when both are down.
    c[MoveY] = -0.0225f - 0.014f * m.Old - 0.04f * m.Brisk + 0.0205f * step * Cosine(2 * (phase - 0.29f));
    c[MoveZ] = 0.006f * Sine(2 * phase);
    c[HipsX] = 3 + 3 * m.Old - 2 * m.Heavy + 5 * m.Brisk + 1.2f * Cosine(2 * (phase - 0.05f));
    c[HipsY] = -7 * step * Cosine(phase);
    c[HipsZ] = (3.6f + 2.6f * m.Female - 1.5f * m.Heavy) * Cosine(phase - 0.17f);
    c[TrunkX] = -1 + 17 * m.Old - 3 * m.Heavy + 1.6f * Cosine(2 * (phase - 0.09f));
    // Against the hips, so the shoulders turn the other way from the pelvis.
    c[TrunkY] = 13 * step * Cosine(phase - 0.03f);
    c[TrunkZ] = -(5.4f + 3.4f * m.Female - 5.5f * m.Heavy) * Cosine(phase - 0.19f);
    c[NeckX] = -2 - 13 * m.Old - 1.8f * Cosine(2 * (phase - 0.14f));
    // Reads the hips and trunk set above, so it must follow them. At phase 0 they add up to about
    // 5.8 and the neck takes back 5.2.
    c[NeckY] = -0.9f * (c[HipsY] + c[TrunkY]);  // the eyes stay on the way
    c[NeckZ] = -0.8f * (c[HipsZ] + c[TrunkZ]);
    return c;
}

Controls Running(float phase, float speed, float cycle) {
    Controls c;
    for (const int side : {0, 1}) {
        const float own = phase + 0.5f * side;
        RunLeg(c.Side(side), Fraction(own), speed * cycle);
        RunArm(c.Side(side), phase, own);
    }
    c[MoveX] = 0.012f * Cosine(phase - 0.14f);
    // The reverse of walking: lowest at 0.10 and 0.60, while a foot carries the weight, and
    // highest a quarter of a cycle later.
    c[MoveY] = -0.066f - 0.040f * Cosine(2 * (phase - 0.10f));
    c[HipsX] = 11 + 3 * Cosine(2 * (phase - 0.10f));
    c[HipsY] = -12 * Cosine(phase - 0.02f);
    c[HipsZ] = 5 * Cosine(phase - 0.13f);
    c[TrunkX] = 5 + 3 * Cosine(2 * (phase - 0.16f));
    c[TrunkY] = 25 * Cosine(phase - 0.04f);
    c[TrunkZ] = -7 * Cosine(phase - 0.15f);
    c[NeckX] = -14 - 4 * Cosine(2 * (phase - 0.2f));
    c[NeckY] = -0.92f * (c[HipsY] + c[TrunkY]);
    c[NeckZ] = -0.8f * (c[HipsZ] + c[TrunkZ]);
    return c;
}

engine::Clip Walk(const Manner& manner) {
    // Copied into the clip along with the manner, since the function outlives this call.
    const float cycle = WalkCycle(manner);
    return {cycle, [=](float t) { return Walking(t / cycle, manner); }};
}
engine::Clip Run() {
    return {RunCycle, [](float t) { return Running(t / RunCycle); }};
}
engine::Clip Sprint() {
    // The same cycle must divide the time and go into `Running`, or the stride no longer matches
    // the speed.
    return {SprintCycle, [](float t) { return Running(t / SprintCycle, SprintSpeed, SprintCycle); }};
}

}  // namespace content::clips
