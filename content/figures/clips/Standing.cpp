/*
 * Writes the poses and clips of people who stay on the spot: at rest, busy with their hands,
 * cheering, booing or afraid. `Standing` is the base of them all: the clips call it and then set
 * or add to some of its controls, so a change there reaches each of them. The quiet ones, made by
 * `Stand` and `Idle`, last one `Sway` and take their waves from `Wave`. `Cheer`, `Boo` and
 * `Scared` hold `Standing` still at time 0 and move to a shorter beat of their own. What is set
 * later wins, so the order of the steps matters.
 */
#include "content/figures/clips/Standing.h"

#include "content/figures/Shaping.h"
#include "content/figures/clips/Posing.h"

namespace content::clips {
namespace {

using engine::Clip;
using enum engine::BodyControl;
using enum engine::SideControl;

// `Wave` counts turns in 7.6 s: 1 is a sway, 2 a breath of 3.8 s, 9 something quick of 0.84 s. A
// broken number would leave a jump where the clip closes. `late` is a part of the wave's own turn,
// so 0.1 is 0.38 s for a breath.
constexpr float Breath = 3.8f, Sway = 2 * Breath;  // seconds; clips last one sway, so that they close

/// A wave that fits a whole number of times into a clip.
float Wave(float seconds, int times, float late = 0) { return engine::Sine(seconds * times / Sway - late); }

/// The hand at a place on the body or before it, from the ground between the feet.
void Hold(Controls::Limbs& side, engine::Vec3 place, float elbowOut) {
    side[Reach] = 1;
    Pose(side, {{ReachX, place.x}, {ReachY, place.y}, {ReachZ, place.z}});
    side[ElbowOut] = elbowOut;
}

/// The same, from the upper chest: the hand goes along when the trunk moves.
void HoldAtChest(Controls::Limbs& side, engine::Vec3 place, float elbowOut) {
    // The two ways to hold do not share their numbers: a height of 1.065 from the ground is at the
    // hip, one of -0.115 from here is just below the upper chest.
    Hold(side, place, elbowOut);
    side[ReachFromChest] = 1;
}

// `change` is a plain function pointer, so the lambdas given to it cannot capture anything;
// `manner` reaches them only through the pose. It is copied into the clip, which may therefore
// outlive the caller's. `Female` and `Old` count here, `Heavy` and `Brisk` do not.
Clip Idle(const Manner& manner, void (*change)(Controls&, float seconds)) {
    return Clip(
               Sway,
               [=](float t) {
        Controls c = Standing(t, manner.Female);
        c[TrunkX] += 12 * manner.Old;
        // The neck takes back 9 of the 12 by which the trunk bends, so that old people still look
        // ahead.
        c[NeckX] -= 9 * manner.Old;
        // Comes last, so what `change` sets replaces the pose and the bend of age, and what it
        // adds comes on top: `Telephone` adds 6 to `TrunkX` but fixes `NeckX` at 27.
        change(c, t);
        return c;
               })
        .OutOfStep();
}

}  // namespace

Controls Standing(float t, float female, float pride) {
    // `ease` is the slack in the stance: at `pride` 0 the weight is on one leg and the hips tilt,
    // at 1 the tilt is gone and only the sway is left. `swayLater` lets the trunk follow the hips
    // by 0.08 of a turn, about 0.6 s.
    const float breath = Wave(t, 2), sway = Wave(t, 1), swayLater = Wave(t, 1, 0.08f), ease = 1 - pride;
    Controls c;
    c[MoveX] = 0.036f * (1 - 0.9f * pride) + 0.006f * sway;  // the weight rests on the right leg
    c[MoveY] = -0.0045f - 0.0015f * pride + 0.0010f * breath;
    c[HipsX] = 2;
    c[HipsY] = -5 * ease + 1.5f * sway;
    c[HipsZ] = (5.5f + 2 * female) * ease + 0.8f * sway;
    c[TrunkX] = -2 - 2.5f * pride - 1.6f * breath;
    c[TrunkY] = 5 * ease - 1.5f * swayLater;
    // Leans against the tilt of the hips, -7.5 to their 5.5, so that the upper body stays over the
    // feet.
    c[TrunkZ] = -(7.5f + 2 * female) * ease - 1.1f * swayLater;
    c[NeckX] = 1 - 2 * pride + 1.1f * breath;
    c[NeckY] = 2 + 4 * Wave(t, 1, 0.3f) * Wave(t, 2, 0.1f);  // looks about a little
    c[NeckZ] = 2 * ease + 0.5f * swayLater;

    for (const int side : {0, 1}) {
        Controls::Limbs& limb = c.Side(side);
        const bool free = side == 1;  // the leg without weight
        limb[Planted] = 1;
        // `pride` evens out the feet: at 0 they are 0.030 and 0.004 from the middle, at 1 both are
        // at 0.05.
        limb[StepX] = free ? 0.030f + 0.02f * pride - 0.02f * female : 0.004f + 0.046f * pride - 0.01f * female;
        limb[StepZ] = free ? 0.05f * ease + 0.02f * pride : -0.02f * ease - 0.03f * pride;
        limb[StepYaw] = free ? 16 : 8 + 6 * pride;
        limb[KneeOut] = free ? 6 : 0;
        limb[ArmX] = (free ? 0.f : 4.f) + 1.2f * breath;
        limb[ArmY] = -4;
        limb[ArmZ] = 8 + 10 * pride + breath;
        limb[Elbow] = 14 + 8 * pride + 1.5f * Wave(t, 2, 0.11f);
        limb[WristZ] = -8;
        limb[WristTwist] = -12;
        limb[ShoulderUp] = 1.3f * breath - ease;
        limb[ShoulderAhead] = -3 * pride;
        Pose(limb, {{Fingers, 0.30f + 0.14f * pride}, {Index, 0.22f + 0.14f * pride}, {Thumb, 0.25f}});
    }
    return c;
}

Clip Stand(const Manner& manner, float pride) {
    return Clip(
               Sway,
               [=](float t) {
        Controls c = Standing(t, manner.Female, pride);
        c[TrunkX] += 14 * manner.Old;
        c[NeckX] -= 11 * manner.Old;
        for (const int side : {0, 1}) Bend(c.Side(side), {{ArmZ, 8 * manner.Heavy}, {StepX, 0.02f * manner.Heavy}});
        return c;
               })
        .OutOfStep();
}

Clip HandOnHip(const Manner& manner) {
    return Idle(manner, [](Controls& c, float t) {
        Hold(c.Right, {0.200f, 1.065f, 0.015f}, 100);
        Pose(c.Right, {{WristX, 20}, {WristZ, -50}});
        c[NeckY] = -14 + 4 * Wave(t, 1);
    });
}

Clip HandsFolded(const Manner& manner) {
    return Idle(manner, [](Controls& c, float) {
        for (const int side : {0, 1}) {
            // `x` counts outwards on either side, so both hands are just beside the middle. The
            // 0.014 puts the left one in front of the right; without it they would be in the same
            // place.
            Hold(c.Side(side), {0.028f, 0.965f, 0.150f + 0.014f * side}, 75);
            c.Side(side)[WristZ] = -28;
            Curl(c.Side(side), 0.35f);
        }
    });
}

Clip ArmsCrossed(const Manner& manner) {
    return Idle(manner, [](Controls& c, float t) {
        // A negative `x` takes each hand across to the other side. The left arm is lower and
        // further out, so that the forearms pass each other.
        HoldAtChest(c.Right, {-0.105f, -0.115f, 0.175f}, 62);
        HoldAtChest(c.Left, {-0.085f, -0.155f, 0.205f}, 62);
        for (const int side : {0, 1}) c.Side(side)[WristZ] = -12, Curl(c.Side(side), 0.25f);
        c[TrunkX] -= 3;
        c[NeckY] = 8 * Wave(t, 1, 0.2f);
    });
}

Clip Telephone(const Manner& manner) {
    return Idle(manner, [](Controls& c, float t) {
        Hold(c.Right, {0.05f, 1.235f + 0.003f * Wave(t, 2), 0.285f}, 35);
        Pose(c.Right, {{WristX, -15}, {WristTwist, -40}});
        Curl(c.Right, 0.5f);
        // Has to follow `Curl`, which sets the thumb too. `std::max` cuts off the lower half of
        // the wave: the thumb taps, then rests as long.
        c.Right[Thumb] = 0.25f + 0.2f * std::max(0.f, Wave(t, 9));  // types
        c[TrunkX] += 6;
        Pose(c, {{NeckX, 27}, {NeckY, -4}, {NeckZ, 0}});
    });
}

Clip Photograph(const Manner& manner) {
    return Idle(manner, [](Controls& c, float t) {
        for (const int side : {0, 1}) {
            HoldAtChest(c.Side(side), {0.075f, 0.20f + 0.004f * Wave(t, 3), 0.37f}, 40);
            Pose(c.Side(side), {{WristX, -30}, {WristTwist, -30}});
            Curl(c.Side(side), 0.55f);
        }
        c[TrunkX] -= 4;
        Pose(c, {{NeckX, -6}, {NeckY, 0}});
    });
}

Clip Wave(const Manner& manner) {
    return Idle(manner, [](Controls& c, float t) {
        constexpr int Waves = 9;
        Pose(c.Right, {{ArmX, -12}, {ArmZ, 72}, {ArmTwist, 88}});
        // This calls the wave from the top of the file, not the clip of the same name; the
        // arguments tell them apart. The wrist trails the elbow by 0.13 of a turn.
        c.Right[Elbow] = 98 + 14 * Wave(t, Waves);
        c.Right[WristX] = 10 * Wave(t, Waves, 0.13f);
        c.Right[ShoulderUp] = 10;
        Curl(c.Right, 0.06f);
        Bend(c, {{TrunkZ, 5}, {NeckZ, 3}});
        c[NeckY] = 8;
    });
}

Clip Talk(const Manner& manner) {
    return Idle(manner, [](Controls& c, float t) {
        for (const int side : {0, 1}) {
            // The right hand beats 4 times in a clip and the left 5 times, so they drift apart and
            // meet again where the clip closes. The wrist below repeats these counts and must keep
            // to them.
            const float beat = Wave(t, side ? 5 : 4, 0.3f * side), open = 0.5f + 0.5f * Wave(t, 2, 0.4f * side);
            Controls::Limbs& limb = c.Side(side);
            Pose(limb, {{ArmX, -14 - 10 * open}, {ArmZ, 10 + 8 * open}});
            limb[Elbow] = 74 + 12 * beat;
            limb[ArmY] = -20 + 24 * open;
            Pose(limb, {{WristTwist, -10 + 50 * open}, {WristX, 8 * Wave(t, side ? 5 : 4, 0.3f * side + 0.1f)}});
            Curl(limb, 0.2f);
        }
        Pose(c, {{NeckX, 2 + 4 * Wave(t, 4, 0.1f)}, {NeckZ, 4 * Wave(t, 3)}, {NeckY, 6 * Wave(t, 2, 0.2f)}});
    });
}

Clip Cheer(int variant) {
    constexpr float Length = 2.4f;
    return {Length,
            [variant](float t) {
        const float beat = t / Length * 4;  // four jumps or swings
        // `beat / 2` makes two turns in the clip, and `std::abs` turns them into four rises of 0.6
        // s each.
        const float up = std::abs(engine::Sine(beat / 2)), late = std::abs(engine::Sine(beat / 2 - 0.07f));
        Controls c = Standing(0, 0.5f, 0.6f);
        Pose(c, {{TrunkX, -8 - 5 * late}, {NeckX, -12 + 6 * late}});
        Pose(c, {{TrunkY, 10 * engine::Sine(beat / 4)}, {NeckY, -8 * engine::Sine(beat / 4)}});
        if (variant == 0) {  // both arms up, jumping
            // Below an `up` of 0.35 he crouches, down to -0.10; above it he is in the air, up to
            // 0.65 * 0.19 = 0.12. `StepY` gets the same height, so the feet leave the ground along
            // with the body.
            const float height = std::max(0.f, up - 0.35f) * 0.19f;
            c[MoveY] = height - 0.10f * (1 - std::min(1.f, up / 0.35f));
            for (const int side : {0, 1}) {
                Controls::Limbs& limb = c.Side(side);
                Pose(limb, {{StepY, height}, {StepPitch, 34 * Rising(0, 0.06f, height)}, {Toes, -10}});
                Pose(limb,
                     {{ArmX, -158 + 12 * late}, {ArmZ, 22 + 8 * up}, {Elbow, 18 + 34 * (1 - late)}, {ShoulderUp, 20}});
                Curl(limb, 0.9f);
            }
        } else if (variant == 1) {  // a fist pumps
            Pose(c.Right, {{ArmX, -148}, {ArmZ, 16}, {Elbow, 24 + 70 * (1 - up)}, {ShoulderUp, 16}});
            Pose(c.Left, {{ArmX, -20}, {Elbow, 84}});
            Curl(c.Right, 1);
            Curl(c.Left, 0.8f);
            c[MoveY] -= 0.02f * (1 - late);
        } else  // claps over the head
            for (const int side : {0, 1}) {
                Controls::Limbs& limb = c.Side(side);
                Pose(limb,
                     {{ArmX, -126}, {ArmZ, 14 + 24 * up}, {ArmTwist, 30}, {Elbow, 58 - 14 * up}, {ShoulderUp, 12}});
                limb[WristTwist] = 40;
                Curl(limb, 0.05f);
            }
        return c;
            }};
}

Clip Boo(int variant) {
    constexpr float Length = 2.4f;
    return {Length, [variant](float t) {
                const float beat = t / Length * 4, shake = engine::Sine(beat);
                Controls c = Standing(0, 0, 0.3f);
                Pose(c, {{TrunkX, 10 + 3 * shake}, {NeckX, -6 + 4 * engine::Sine(beat - 0.1f)}});
                if (variant == 0) {  // shakes a fist
                    Pose(c.Right, {{ArmX, -74}, {ArmZ, 26}, {Elbow, 96 + 16 * shake}});
                    Curl(c.Right, 1);
                } else if (variant == 1) {  // both hands to the mouth
                    for (const int side : {0, 1}) {
                        HoldAtChest(c.Side(side), {0.075f, 0.225f, 0.165f}, 70);
                        c.Side(side)[WristZ] = -20;
                        Curl(c.Side(side), 0.25f);
                    }
                    // Replaces the lean set above, so that he bends further with each shout: from
                    // -2 to 10.
                    c[TrunkX] = 4 + 6 * shake;
                } else {  // thumb down
                    Pose(c.Right, {{ArmX, -66 + 8 * shake}, {ArmZ, 12}, {Elbow, 30}, {WristTwist, -70}});
                    Pose(c.Right, {{Fingers, 1}, {Index, 1}, {Thumb, -0.2f}});
                    c[NeckY] = 12 * engine::Sine(beat / 2);
                }
                return c;
            }};
}

Clip Scared(int variant) {
    constexpr float Length = 1.6f;
    return {Length,
            [variant](float t) {
        const float tremble = engine::Sine(t / Length * 12), breath = engine::Sine(t / Length * 2);
        Controls c = Standing(0);
        c[MoveX] = 0;
        // Takes away the tilt of standing on one leg, as he now stands on both.
        c[HipsZ] = c[TrunkZ] = 0;
        c[MoveY] = variant ? -0.20f : -0.09f;
        Pose(c, {{HipsX, variant ? 18 : 6}, {TrunkX, (variant ? 34.f : -6.f) + 2 * breath}, {NeckX, variant ? 16 : 4}});
        Pose(c, {{TrunkY, 0.8f * tremble}, {NeckY, 1.2f * tremble + (variant ? 0 : 10)}});
        for (const int side : {0, 1}) {
            Controls::Limbs& limb = c.Side(side);
            // Feet and knees turn inwards, against the outward 16 and 6 of the free leg in
            // `Standing`.
            Pose(limb, {{StepX, 0.01f}, {StepYaw, -4}, {KneeOut, -10}});
            if (variant) {  // hides the head
                HoldAtChest(limb, {0.085f, 0.345f, 0.035f}, 55);
                limb[ShoulderUp] = 22;
                Curl(limb, 0.25f);
            } else {  // hands before the chest, ready to ward off
                Pose(limb, {{ArmX, -46 + tremble}, {ArmZ, 14}, {ArmY, -22}, {Elbow, 104 + 2 * tremble}});
                Pose(limb, {{WristX, -34}, {ShoulderUp, 14}});
                Curl(limb, 0.12f);
            }
        }
        return c;
            }};
}

}  // namespace content::clips
