/*
 * Lays small everyday gestures over a body pose that is already there. Show writes one habit at
 * full strength into the controls it is given, for the moment t; Mix moves one set of controls
 * part of the way to another, which lets a habit fade in or out. Neither keeps any state: the
 * result follows from the arguments alone. Several habits scale or add to what they find, so Show
 * needs a fresh pose each time; repeated on its own result it would drift.
 */
#include "content/people/Habits.h"

#include "content/figures/clips/Posing.h"

namespace content {

using engine::Controls, engine::Sine;
using enum engine::BodyControl;
using enum engine::SideControl;
using clips::Bend, clips::Curl, clips::Pose;

namespace {

/// The hand at a place before the upper chest: it goes along when the trunk moves.
void Hold(Controls::Limbs& side, Vec3 place, float elbowOut) {
    Pose(side, {{Reach, 1}, {ReachFromChest, 1}, {ReachX, place.x}, {ReachY, place.y}, {ReachZ, place.z}});
    side[ElbowOut] = elbowOut;
}

void HangStill(Controls::Limbs& side, float out) {
    // Damps the walk's swing rather than stopping it, as a weight in the hand would: ArmX 20
    // becomes 7, an elbow at 30 becomes 15. The offset on ArmZ is added and would pile up if
    // applied twice to the same pose.
    side[ArmX] *= 0.35f;
    side[Elbow] = 9 + 0.2f * side[Elbow];
    side[ArmZ] += out;
    Curl(side, 0.75f);
}

}  // namespace

void Show(Habit habit, Controls& c, float t) {
    switch (habit) {
        case Habit::Telephone:
            Hold(c.Right, {0.035f, -0.085f + 0.003f * Sine(t / 3.8f), 0.275f}, 28);
            Pose(c.Right, {{WristX, -15}, {WristTwist, -40}});
            Curl(c.Right, 0.5f);
            // The product of a fast and a slow sine, cut off below zero, makes the thumb tap in
            // bursts with rests between them, from 0.25 up to 0.45.
            c.Right[Thumb] = 0.25f + 0.2f * std::max(0.f, Sine(t * 1.3f) * Sine(t * 0.31f));
            Bend(c, {{TrunkX, 4}});
            // Assigned, not added: the head stays bent to the telephone wherever the pose had it
            // look. Call, in contrast, adds its slow turn to NeckY and keeps the direction.
            c[NeckX] = 25 + 2 * Sine(t / 5.1f);
            c[NeckY] = -4;
            break;
        case Habit::Call:
            Hold(c.Right, {0.10f, 0.215f, 0.135f}, 90);
            Pose(c.Right, {{WristX, 8}, {WristTwist, -50}});
            Curl(c.Right, 0.55f);
            Bend(c, {{NeckZ, -7}, {NeckX, 4 + 4 * Sine(t / 2.3f)}});
            c[NeckY] += 12 * Sine(t / 6.7f);
            break;
        case Habit::Photograph:
            for (const int side : {0, 1}) {
                Hold(c.Side(side), {0.06f, 0.235f + 0.004f * Sine(t / 2.5f), 0.40f}, 14);
                Pose(c.Side(side), {{WristX, -30}, {WristTwist, -30}});
                Curl(c.Side(side), 0.55f);
            }
            break;
        case Habit::Explain: {
            // Phrases with pauses: hands rest between them.
            const float phrase = engine::Clamp01(0.55f + 0.9f * Sine(t / 4.3f) + 0.4f * Sine(t / 1.9f));
            for (const int side : {0, 1}) {
                Controls::Limbs& limb = c.Side(side);
                // Different rates and offsets for the two sides keep the hands from moving as
                // mirror images.
                const float beat = Sine(t * (side ? 0.83f : 0.71f) + 0.3f * side),
                            open = 0.5f + 0.5f * Sine(t / 3.1f + 0.4f * side);
                // One hand follows the phrase in full, the other with a share that wanders between
                // 0.1 and 1, so that now and then one speaks almost alone.
                const float much = phrase * (side ? 0.55f + 0.45f * Sine(t / 7.7f) : 1.f);
                // The full gesture is made on a copy. Only the controls listed below are then
                // blended back by the share, so the arm returns to its underlying pose in the
                // pauses. A control newly used in the gesture must join that list, or it has no
                // effect.
                Controls::Limbs spoken = limb;
                Pose(spoken, {{ArmX, -14 - 12 * open}, {ArmZ, 10 + 10 * open}, {ArmY, -20 + 24 * open}});
                Pose(spoken,
                     {{Elbow, 72 + 16 * beat}, {WristTwist, -10 + 50 * open}, {WristX, 10 * Sine(t * 0.83f - 0.1f)}});
                Curl(spoken, 0.2f);
                for (const auto k : {ArmX, ArmZ, ArmY, Elbow, WristTwist, WristX, Fingers, Index, Thumb})
                    limb[k] = engine::Lerp(limb[k], spoken[k], much);
            }
            Bend(c, {{NeckX, 5 * phrase * Sine(t * 0.9f)},
                     {NeckZ, 4 * Sine(t / 2.7f)},
                     {TrunkY, 4 * phrase * Sine(t / 1.7f)}});
            break;
        }
        case Habit::Listen: {
            // Zero until the sine passes 0.5, then up to 1 at its peak: 0.75 gives 0.5. Nodding
            // thus comes in spells and swells instead of starting at once.
            const float nods = std::max(0.f, Sine(t / 5.3f) - 0.5f) * 2;
            Bend(c, {{NeckX, 5 * nods * Sine(t * 1.7f)}, {NeckZ, 5 * Sine(t / 6.1f)}});
            break;
        }
        case Habit::ArmsCrossed:
            Hold(c.Right, {-0.105f, -0.115f, 0.175f}, 62);
            Hold(c.Left, {-0.085f, -0.155f, 0.205f}, 62);
            for (const int side : {0, 1}) c.Side(side)[WristZ] = -12, Curl(c.Side(side), 0.25f);
            Bend(c, {{TrunkX, -3}});
            break;
        case Habit::HandOnHip:
            // Unlike Hold this sets ReachFromChest to 0, so the place isn't tied to the chest and
            // the hand doesn't ride along when the trunk moves. Its numbers can't be compared with
            // those given to Hold.
            Pose(
                c.Right,
                {{Reach, 1}, {ReachFromChest, 0}, {ReachX, 0.2f}, {ReachY, 1.065f}, {ReachZ, 0.015f}, {ElbowOut, 100}});
            Pose(c.Right, {{WristX, 20}, {WristZ, -50}});
            break;
        case Habit::Pockets:
            for (const int side : {0, 1}) {
                // A quarter of the arm's swing stays, about a new middle: 20 becomes 12. That way
                // the arms don't look frozen while walking.
                Pose(c.Side(side), {{ArmX, 0.25f * c.Side(side)[ArmX] + 7}, {ArmZ, 15}, {ArmY, -14}, {Elbow, 30}});
                Pose(c.Side(side), {{WristZ, -14}, {ShoulderUp, 3}});
                Curl(c.Side(side), 0.5f);
            }
            Bend(c, {{TrunkX, 3}});
            break;
        case Habit::Cup: {
            // Stays 0 until the sine reaches 0.86 and is 1 from about 0.97, so the cup is down
            // most of the time. Hand, elbow, wrist and neck all follow this one value and arrive
            // together: at 1 the hand is 0.31 higher and 0.08 nearer.
            const float sips = engine::SmoothStep(0, 1, (Sine(t / 9.5f) - 0.86f) * 9);
            Hold(c.Right, {0.13f - 0.09f * sips, -0.12f + 0.31f * sips, 0.25f - 0.08f * sips}, 30 + 25 * sips);
            Pose(c.Right, {{WristTwist, -4}, {WristX, -4 - 12 * sips}});
            Curl(c.Right, 0.5f);
            Bend(c, {{NeckX, -9 * sips}});
            break;
        }
        case Habit::Bag: HangStill(c.Left, 3); break;
        case Habit::Lead:
            // Comes first because the next line replaces the ArmX and Elbow that it sets; the
            // spread and the closed hand remain.
            HangStill(c.Left, 6);
            Pose(c.Left, {{ArmX, -16}, {Elbow, 34}});
            break;
        case Habit::Umbrella:
            Hold(c.Right, {0.085f, -0.05f, 0.205f}, 26);
            Pose(c.Right, {{WristX, -8}, {WristTwist, 10}});
            Curl(c.Right, 0.85f);
            break;
        case Habit::Point:
            Pose(c.Right, {{ArmX, -112}, {ArmZ, 12}, {Elbow, 8}, {ShoulderUp, 8}, {WristTwist, -20}});
            Pose(c.Right, {{Fingers, 0.9f}, {Index, 0}, {Thumb, 0.7f}});
            break;
        case Habit::ShieldEyes:
            Hold(c.Right, {0.045f, 0.315f, 0.165f}, 78);
            Pose(c.Right, {{WristX, 12}, {WristTwist, -80}});
            Curl(c.Right, 0.08f);
            break;
        case Habit::Wave:
            Pose(c.Right, {{ArmX, -78}, {ArmZ, 42}, {ArmY, 20}, {Elbow, 92 + 17 * Sine(t * 1.9f)}, {ShoulderUp, 8}});
            Pose(c.Right, {{WristX, 12 * Sine(t * 1.9f - 0.13f)}, {WristTwist, -60}});
            Curl(c.Right, 0.05f);
            break;
        case Habit::Cover:
            for (const int side : {0, 1}) {
                Hold(c.Side(side), {0.085f, 0.345f, 0.035f}, 55);
                c.Side(side)[ShoulderUp] = 20;
                Curl(c.Side(side), 0.25f);
            }
            Bend(c, {{TrunkX, 16}, {NeckX, 18}, {TrunkY, 1.2f * Sine(t * 7)}});
            break;
        case Habit::HandsToMouth:
            for (const int side : {0, 1}) {
                Hold(c.Side(side), {0.03f + 0.02f * side, 0.205f, 0.150f + 0.012f * side}, 45);
                c.Side(side)[WristZ] = -12;
                Curl(c.Side(side), 0.2f);
            }
            Bend(c, {{TrunkX, -3}});
            break;
        default: break;
    }
}

// A share of 0 or less changes nothing and 1 arrives at the other pose. Above 1 it would
// overshoot, as nothing clamps it here.
void Mix(Controls& onto, const Controls& to, float share) {
    if (share <= 0) return;
    for (int i = 0; i < engine::BodyControlCount; i++) {
        float& value = onto[engine::BodyControl(i)];
        value += (to[engine::BodyControl(i)] - value) * share;
    }
    for (const int s : {0, 1}) {
        Controls::Limbs& limb = onto.Side(s);
        const Controls::Limbs& other = to.Side(s);
        // Without Reach a limb's stored place means nothing. Both are read before the loop,
        // because the loop changes the limb as it goes.
        const bool takesPlace = limb[Reach] <= 0, keepsPlace = other[Reach] <= 0;
        for (int i = 0; i < engine::SideControlCount; i++) {
            const auto control = engine::SideControl(i);
            float& value = limb[control];
            // A place is blended only if both sides reach: ReachY -0.1 towards 0.3 at share 0.5
            // gives 0.1. If only one does, its place is used whole even at a small share, or the
            // hand would be led through a point between a real place and a meaningless one.
            if (control >= ReachX && control <= ElbowOut && (takesPlace || keepsPlace)) {
                if (takesPlace) value = other[control];
            } else
                value += (other[control] - value) * share;
        }
    }
}

}  // namespace content
