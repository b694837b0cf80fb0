/*
 * Computes the hero's poses in the air from the time and the animator's parameters, and wraps them
 * into clips. Hovering is the base that the floating, braking and falling poses start from, while
 * Flying is built from a FlightShape that ShapeOf reads afresh for the current frame. The clips
 * that lead into flight mix towards Flying with that same shape, so they end in the pose that Fly
 * goes on with. Side 0 is his right, side 1 his left.
 */
#include "content/hero/clips/HeroClips.h"

#include "content/figures/clips/Acting.h"
#include "content/figures/clips/Standing.h"

namespace content::hero {

using namespace acting;

namespace {

/// Unrest without a visible loop: radians a second, so that neighbouring parts never agree.
float Flutter(float seconds, float speed, float late = 0) { return std::sin(seconds * speed - late); }

// ---- hovering ----

constexpr float Float = 3.4f;  // seconds up and down

Controls Hovering(float t) {
    // `late` is a delay in seconds, `times` the number of swings within Float. At 0.5 a swing
    // takes 6.8 seconds, so the whole pose repeats after 2 * Float, and a clip that loops it has
    // to cover that span.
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
        // The right knee is the drawn one, bent around 68 degrees; the left leg hangs almost
        // straight at 9.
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
    const float ahead = std::clamp(hero.Get("Y"), -1.f, 1.f), aside = std::clamp(hero.Get("X"), -1.f, 1.f);
    // Halved, so that a climb of 2 already gives the full tilt. `rises` and `sinks` split it by
    // sign: one of them is zero, and their terms don't mix.
    const float up = std::clamp(hero.Get("Yaw") / 2, -1.f, 1.f), turn = hero.Get("Lean");
    const float goes = std::min(1.f, std::hypot(ahead, aside)), rises = std::max(up, 0.f), sinks = std::max(-up, 0.f);
    Controls c = Hovering(t);
    Bend(c, {{HipsX, ahead * (ahead > 0 ? 34 : 16)}, {HipsZ, -20 * aside - 12 * turn}, {HipsY, 10 * turn}});
    Bend(c, {{TrunkX, -8 * ahead - 6 * rises}, {TrunkZ, 6 * aside + 4 * turn}, {TrunkY, 8 * turn}});
    Bend(c, {{NeckX, -20 * ahead - 12 * rises + 14 * sinks}, {NeckZ, 10 * aside}, {NeckY, 12 * turn}});
    for (const int side : {0, 1}) {
        Controls::Limbs& limb = c.Side(side);
        // At full speed ahead this is 0.3: the right thigh goes from -42 to -12.6, and the 12
        // added below brings it to about -0.6, in line with the body. The knee is scaled more
        // gently, by 0.51, and stays bent.
        const float drawnUp = 1 - 0.7f * std::max(rises, std::max(ahead, 0.f));  // the knee comes down
        limb[ThighX] = limb[ThighX] * drawnUp + 12 * std::max(ahead, 0.f) - 18 * sinks;
        limb[Knee] = limb[Knee] * (0.3f + 0.7f * drawnUp) + 12 * goes + 20 * sinks;
        Bend(limb, {{ArmX, 18 * std::max(ahead, 0.f) + 8 * rises}, {ArmZ, 22 * sinks - 8 * rises + 6 * goes}});
    }
    return c;
}

/// From the game's parameters: faster is flatter, and he leans back to the inside of the bend.
FlightShape ShapeOf(const Animator& hero) {
    // Up to a speed of 0.45 the lean stays at 46, from there it grows to 80. The bank has the
    // opposite sign to `X` and is full at 0.625 of it; the pull is full at half of `Y`.
    constexpr float SlowLean = 46, FastLean = 80, FullBank = 1.6f;
    return {.Lean = std::lerp(SlowLean, FastLean, Rising(0.45f, 1, hero.Get("BrakeVelocity"))),
            .Bank = std::clamp(-FullBank * hero.Get("X"), -1.f, 1.f),
            .Fists = engine::Clamp01(hero.Get("Yaw")),
            .Pull = std::clamp(2 * hero.Get("Y"), -1.f, 1.f)};
}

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

Controls Crouching() {  // very deep: its layer has only half its weight by the time he leaps
    Controls c;
    Pose(c, {{MoveY, -0.52f}, {MoveZ, -0.06f}});
    Pose(c, {{HipsX, 56}, {TrunkX, 26}, {NeckX, -60}});
    for (const int side : {0, 1}) {
        Controls::Limbs& limb = c.Side(side);
        engine::Plant(limb, side ? 0.14f : -0.20f, side ? 0 : 34);
        Pose(limb, {{Planted, 1}, {StepX, 0.07f}, {StepYaw, 10}});
        Pose(limb, {{ArmX, 62}, {ArmZ, 24}, {Elbow, 12}});
    }
    Fists(c);
    return c;
}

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

}  // namespace

Controls Flying(float t, const FlightShape& shape) {
    // The limits are SlowLean and FastLean from ShapeOf, so the neck uses its whole range, from
    // -26 to -52. Change them together, or his gaze no longer fits the lean.
    const float fast = Rising(46, 80, shape.Lean), bank = shape.Bank;
    Controls c;
    c[MoveY] = 0.006f * Flutter(t, 6.3f);
    c[HipsX] = shape.Lean + 1.2f * Flutter(t, 5.1f);
    c[Roll] = 58 * bank + 1.5f * Flutter(t, 2.3f, 1);
    c[TrunkX] = -17 - 16 * shape.Pull - 1.2f * Flutter(t, 5.1f, 0.8f);
    c[TrunkY] = -8 * (1 - shape.Fists) + 6 * bank;
    c[TrunkZ] = -13 * bank;
    c[NeckX] = std::lerp(-26.f, -52.f, fast) + 1.5f * Flutter(t, 5.1f, 1.6f);  // he looks where he flies
    c[NeckY] = -10 * bank;
    c[NeckZ] = 16 * bank;
    for (const int side : {0, 1}) {
        Controls::Limbs& limb = c.Side(side);
        // Says for this side how far it lies inside or outside the bend. With a bank of 0.5 the
        // right side has inside 0.5 and outside 0, the left side the reverse.
        const float inside = std::max(side ? -bank : bank, 0.f), outside = std::max(side ? bank : -bank, 0.f);
        const float ahead = side ? shape.Fists : 1;  // the right fist always leads
        // From trailing along the body at 0 to stretched past the head at 1. The left arm at half
        // `Fists` is midway, near -77 degrees; the right one has 1 here, so the inside term
        // doesn't reach its ArmX.
        limb[ArmX] = std::lerp(13 + 2 * Flutter(t, 4.7f, -0.5f) - 20 * inside, -168.f, ahead);
        limb[ArmZ] = std::lerp(9 + 26 * inside + 6 * outside, 7 + 7 * shape.Fists + 20 * inside, ahead);
        limb[Elbow] = std::lerp(16 + 1.5f * Flutter(t, 4.7f), 5 + 10 * inside, ahead);
        limb[ShoulderUp] = std::lerp(-3.f, 22.f, ahead);
        limb[ShoulderAhead] = std::lerp(-9.f, 6.f, ahead);
        limb[ThighX] = (side ? 9 : -7) + 12 * shape.Pull + 1.6f * Flutter(t, 5.9f, -2.f * side) - 6 * inside;
        limb[ThighZ] = 1.5f + 7 * outside;
        limb[Knee] = (side ? 4 : 22) + 2 * Flutter(t, 5.9f, 0.9f - 2 * side) + 14 * inside;
        Pose(limb, {{FootX, 56}, {Toes, 12}});
    }
    Fists(c);
    return c;
}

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
                // At double speed the 6.8 seconds after which Hovering repeats fit into one Float,
                // so the sway closes at the end of the clip.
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
        const float tucked = Through({{0, 0}, {TurnPushes, 1}, {0.24f, 0.9f}, {Length, 0}}, t);
        Controls c = Mixed(Flying(t, ShapeOf(hero)), Tucked(), tucked);
        // Added after the mixing, so the tuck doesn't weaken the spin. A full 360 degrees ends as
        // it began, which leaves just the roll of the flying pose.
        c[Roll] += side * 360 * Rising(0, Length, t);
        return c;
               })
        .Once();
}

Clip Crouch() {
    return Clip(
               0.42f,
               [](float t, const Animator& hero) {  // the fist shoots up and takes the body along
        // Two mixes in a row: at 0.12 he is fully down, and from there to 0.34 the flying pose
        // takes over. The rest of the clip stays in flight.
        const Controls down = Mixed(clips::Standing(0, 0, 1), Crouching(), Rising(0, CrouchLeaps, t));
        return Mixed(down, Flying(t, ShapeOf(hero)), Rising(CrouchLeaps, 0.34f, t));
               })
        .Once();
}

Clip TakeOff() {
    return Clip(
               0.4f,
               [](float t, const Animator& hero) {  // gathers himself, then all of him goes long
        // Starts partly tucked, at 0.6 * 0.55 = 0.33, peaks at 0.55 after 0.06 seconds and reaches
        // pure flight at the end.
        const float gathered = Through({{0, 0.6f}, {0.06f, 1}, {0.22f, 0.15f}, {0.4f, 0}}, t);
        return Mixed(Flying(t, ShapeOf(hero)), Tucked(), 0.55f * gathered);
               })
        .Once();
}

}  // namespace content::hero
