/*
 * Turns key tables into controls and controls into a pose. Keys reads a curve through the points
 * of each row; Solve writes hips and trunk first and then each side, because reaching and planting
 * measure from them. An arm or leg gets its plain angles, and a two-bone solution is mixed over
 * these if it has a place to hold. Bones keep turns relative to their parent, so a result in the
 * figure's space must first lose the parent's turn.
 */
#include "engine/animation/Controls.h"

#include "engine/animation/TwoBones.h"

#include <algorithm>
#include <span>

namespace engine {
namespace {

using enum HumanBone;
using enum BodyControl;
using enum SideControl;

// Of the foot, in leg lengths; places are ahead of the ankle.
constexpr float AnkleHeight = 0.0863f, HeelPlace = -0.066f, ToePlace = 0.1239f, ToeHeight = 0.0234f;

// A quaternion and its negative are the same turn; flipping the sign makes the mix take the short
// way round.
Quat Shorter(const Quat& from, const Quat& to, float t) { return Slerp(from, glm::dot(from, to) < 0 ? -to : to, t); }

/// A bone of the standard body in a pose, in the figure's space.
Pose PlaceOf(HumanBone bone, const BodyPose& pose) {
    const Skeleton& body = Skeleton::Standard();
    // The recursion ends at the hips, which also carry the move of the body. Each bone on the way
    // must have its turn already.
    if (bone == Hips) return {body[Hips] + pose.Hips * body.LegLength(), pose[Hips]};
    const HumanBone parent = ParentOf(bone);
    const Pose at = PlaceOf(parent, pose);
    return {at.Position + at.Rotation * (body[bone] - body[parent]), at.Rotation * pose[bone]};
}

/// One side while it is written: on the left, turns about y and z and places beside the body change sign.
struct Side {
    const Controls::Limbs& Is;
    float Sign;
    BodyPose& Pose;

    HumanBone Of(HumanBone right) const { return Sign > 0 ? right : MirrorOf(right); }
    Quat& operator[](HumanBone right) const { return Pose[Of(right)]; }
    Quat Turn(float x, float y, float z) const { return FromEuler({x, y * Sign, z * Sign}); }
    Vec3 Place(Vec3 right) const { return {right.x * Sign, right.y, right.z}; }
    float Length(HumanBone from, HumanBone to) const {
        const Skeleton& body = Skeleton::Standard();
        return glm::length(body[to] - body[from]);
    }
};

/// The thumb closes over the fingers.
void CurlThumb(const Side& side) {
    // The turn that takes a to b. Both must be unit vectors and not opposite, or there is nothing
    // to normalise.
    const auto arc = [](Vec3 a, Vec3 b) { return glm::normalize(Quat(1 + glm::dot(a, b), glm::cross(a, b))); };
    const Vec3 open = Normalised(side.Place({-0.20f, -0.86f, 0.46f}));
    const Vec3 across = Normalised(side.Place({-0.66f, -0.72f, 0.20f}));
    const Vec3 over = Normalised(side.Place({-0.26f, -0.34f, -0.90f}));
    // The tip hangs on the root, so its turn is brought into the root's space: root * tip equals
    // arc(across, over) * root, which takes open to over.
    const Quat none(1, 0, 0, 0), root = arc(open, across), tip = glm::conjugate(root) * arc(across, over) * root;
    side[RightThumb] = glm::slerp(none, root, side.Is[Thumb]);  // below 0 it opens further
    side[RightThumbTip] = glm::slerp(none, tip, side.Is[Thumb]);
}

void SolveArm(const Side& side) {
    const Controls::Limbs& is = side.Is;
    side[RightShoulder] = side.Turn(0, -is[ShoulderAhead], is[ShoulderUp]);
    side[RightUpperArm] = side.Turn(is[ArmX], is[ArmY], is[ArmZ]) * side.Turn(0, is[ArmTwist], 0);
    side[RightLowerArm] = side.Turn(-is[Elbow], 0, 0);
    side[RightHand] = side.Turn(0, is[WristTwist], 0) * side.Turn(is[WristX], 0, is[WristZ]);
    side[RightFingers] = side.Turn(0, 0, -85 * is[Fingers]);
    side[RightFingersTip] = side.Turn(0, 0, -105 * is[Fingers]);
    side[RightIndex] = side.Turn(0, 0, -85 * is[Index]);
    side[RightIndexTip] = side.Turn(0, 0, -105 * is[Index]);
    CurlThumb(side);

    // What follows changes only upper and lower arm; the hand keeps its turn relative to the
    // forearm.
    if (is[Reach] <= 0) return;
    const float leg = Skeleton::Standard().LegLength();
    const Vec3 place = side.Place({is[ReachX], is[ReachY], is[ReachZ]}) * leg;
    const Pose chest = PlaceOf(UpperChest, side.Pose);
    // With ReachFromChest at 1 the place moves and turns with the chest, at 0 it stays put in the
    // figure's space.
    const Vec3 target = Lerp(place, chest.Position + chest.Rotation * place, is[ReachFromChest]);
    const Pose shoulder = PlaceOf(side.Of(RightShoulder), side.Pose);
    const Vec3 root = PlaceOf(side.Of(RightUpperArm), side.Pose).Position;
    const float out = glm::radians(is[ElbowOut]);
    const Vec3 front = chest.Rotation * side.Place({-std::sin(out), 0.3f * std::sin(out), std::cos(out)});
    const TwoBones arm = TwoBones::Reach(TwoBones::Elbow, root, target, side.Length(RightUpperArm, RightLowerArm),
                                         side.Length(RightLowerArm, RightHand), front);
    // arm.Upper is in the figure's space and loses the shoulder's turn here; arm.Lower() already
    // counts from the upper arm.
    side[RightUpperArm] = Shorter(side[RightUpperArm], glm::conjugate(shoulder.Rotation) * arm.Upper, is[Reach]);
    side[RightLowerArm] = Shorter(side[RightLowerArm], arm.Lower(), is[Reach]);
}

void SolveLeg(const Side& side) {
    const Controls::Limbs& is = side.Is;
    side[RightUpperLeg] = side.Turn(is[ThighX], is[ThighY], is[ThighZ]);
    side[RightLowerLeg] = side.Turn(is[Knee], 0, 0);
    side[RightFoot] = side.Turn(is[FootX], 0, 0);
    side[RightToes] = side.Turn(is[Toes], 0, 0);

    if (is[Planted] <= 0) return;
    const Skeleton& body = Skeleton::Standard();
    const Vec3 ankle = body[side.Of(RightFoot)] + side.Place({is[StepX], is[StepY], is[StepZ]}) * body.LegLength();
    const Vec3 hip = PlaceOf(side.Of(RightUpperLeg), side.Pose).Position;
    // The knee looks along the foot, and up when he sits or lies.
    const float yaw = glm::radians(is[StepYaw] * 0.75f + is[KneeOut]), up = (side.Pose[Hips] * Forward).y;
    const TwoBones leg =
        TwoBones::Reach(TwoBones::Knee, hip, ankle, side.Length(RightUpperLeg, RightLowerLeg),
                        side.Length(RightLowerLeg, RightFoot), side.Place({std::sin(yaw), up, std::cos(yaw)}));
    const Quat foot = side.Turn(0, is[StepYaw], 0) * side.Turn(is[StepPitch], 0, 0);
    side[RightUpperLeg] = Shorter(side[RightUpperLeg], glm::conjugate(side.Pose[Hips]) * leg.Upper, is[Planted]);
    side[RightLowerLeg] = Shorter(side[RightLowerLeg], leg.Lower(), is[Planted]);
    // Taking the solved leg out again leaves the foot its own yaw and pitch, however hips and knee
    // are turned. This is exact when Planted is 1.
    side[RightFoot] = Shorter(side[RightFoot], glm::conjugate(leg.Upper * leg.Lower()) * foot, is[Planted]);
}

/// Seconds by which a control reads its keys later than the hips do.
float LagOf(BodyControl control) {
    // Relies on the order of the enum: hips and Roll, then trunk, then neck. A new control gets
    // its lag from where it is put.
    if (control >= NeckX) return 0.050f;
    return control >= TrunkX ? 0.020f : 0;
}
float LagOf(SideControl control) {
    switch (control) {
        case ShoulderUp:
        case ShoulderAhead: return 0.020f;
        case ArmX:
        case ArmY:
        case ArmZ:
        case ArmTwist: return 0.030f;
        case Elbow: return 0.045f;
        case WristX:
        case WristZ:
        case WristTwist: return 0.065f;
        case Fingers:
        case Index:
        case Thumb: return 0.030f;
        default: return 0;  // what stands on something must not slide
    }
}

/// `at(i)` gives any point, also beyond the ends; the way goes from point `i` to the next one.
template <class At>
float Pass(const At& at, int i, float time, bool endsHere, bool endsThere) {
    const TimedValue a = at(i - 1), b = at(i), c = at(i + 1), d = at(i + 2);
    const float length = c.Time - b.Time;
    if (length <= 1e-6f) return c.Value;
    const auto slope = [](TimedValue x, TimedValue y, TimedValue z) {  // flat at a summit, so that it overshoots none
        const float in = (y.Value - x.Value) / std::max(y.Time - x.Time, 1e-5f);
        const float out = (z.Value - y.Value) / std::max(z.Time - y.Time, 1e-5f);
        if (in * out <= 0) return 0.f;
        const float through = (z.Value - x.Value) / (z.Time - x.Time);
        // A slope of at most three times the flatter side cannot overshoot: for values 0, 1 and 10
        // a second apart, through is 5 and is cut to 3.
        return std::copysign(std::min({std::abs(through), 3 * std::abs(in), 3 * std::abs(out)}), in);
    };
    // Slopes are per second but t runs from 0 to 1, hence the factor length. The first and last
    // point are flat, to meet the standstill outside.
    const float leaves = endsHere ? 0 : slope(a, b, c) * length, arrives = endsThere ? 0 : slope(b, c, d) * length;
    const float t = (time - b.Time) / length, t2 = t * t, t3 = t2 * t;
    return b.Value * (2 * t3 - 3 * t2 + 1) + leaves * (t3 - 2 * t2 + t) + c.Value * (3 * t2 - 2 * t3) +
           arrives * (t3 - t2);
}

float ThroughPoints(std::span<const TimedValue> points, float time) {
    if (points.empty()) return 0;
    if (time <= points.front().Time) return points.front().Value;
    if (time >= points.back().Time) return points.back().Value;
    const int last = int(points.size()) - 1;
    // The returns above leave time before the last point, so the search stops in range. Of several
    // points at one moment it takes the last.
    int i = 0;
    while (points[i + 1].Time <= time) ++i;
    return Pass([&](int k) { return points[std::clamp(k, 0, last)]; }, i, time, i == 0, i + 1 == last);
}

}  // namespace

BodyPose Solve(const Controls& c) {
    BodyPose pose;
    pose.Hips = {c[MoveX], c[MoveY], c[MoveZ]};
    pose[Hips] = FromEuler({c[HipsX], c[HipsY], c[HipsZ]}) * FromEuler({0, c[Roll], 0});
    const Vec3 trunk(c[TrunkX], c[TrunkY], c[TrunkZ]);
    // The three shares add up to 1: a TrunkX of 50 bends 15, 19 and 16 degrees.
    pose[Spine] = FromEuler(trunk * 0.30f);
    pose[Chest] = FromEuler(trunk * 0.38f);
    pose[UpperChest] = FromEuler(trunk * 0.32f);
    pose[Neck] = FromEuler({c[NeckX] * 0.45f, c[NeckY] * 0.4f, c[NeckZ] * 0.45f});
    pose[Head] = FromEuler({c[NeckX] * 0.55f, c[NeckY] * 0.6f, c[NeckZ] * 0.55f});
    for (const Side& side : {Side{c.Right, 1, pose}, Side{c.Left, -1, pose}}) {
        SolveArm(side);
        SolveLeg(side);
    }
    return pose;
}

// Turns the ankle about the pivot and writes where it ends up. Pitch 0 gives StepZ = ankle and
// StepY = 0; pitch 30 moves it about 0.048 ahead and 0.054 up. Planted is left to the caller, and
// while it is 0 the place has no effect.
void Plant(Controls::Limbs& side, float ankle, float pitch) {
    const float pivot = pitch < 0 ? HeelPlace : ToePlace, height = pitch < 0 ? 0 : ToeHeight;
    const float angle = glm::radians(pitch), up = AnkleHeight - height;
    side[StepZ] = ankle + pivot - pivot * std::cos(angle) + up * std::sin(angle);
    side[StepY] = up * std::cos(angle) + pivot * std::sin(angle) + height - AnkleHeight;
    side[StepPitch] = pitch;
    // The toes bend back as far as the foot tips, so they stay flat; over the heel they keep in
    // line with the foot.
    side[Toes] = -std::max(pitch, 0.f);
}

float Cosine(float phase) { return std::cos(phase * 2 * glm::pi<float>()); }
float Sine(float phase) { return std::sin(phase * 2 * glm::pi<float>()); }

float Through(std::initializer_list<TimedValue> points, float time) {
    return ThroughPoints({points.begin(), points.size()}, time);
}

Keys::Row::Row(BodyControl control, std::initializer_list<float> values)
    : Control(int(control)), OfBody(true), Values(values) {}
Keys::Row::Row(Which side, SideControl control, std::initializer_list<float> values)
    : Side(side), Control(int(control)), OfBody(false), Values(values) {}

Keys::Keys(std::initializer_list<float> times, std::initializer_list<Row> rows) {
    for (const Row& row : rows) {
        const float lag = row.OfBody ? LagOf(BodyControl(row.Control)) : LagOf(SideControl(row.Control));
        Track& track = _tracks.emplace_back(Track{row.Side, row.Control, row.OfBody, lag, {}});
        // Times must rise. Surplus times or values are dropped, and a Pass entry leaves no point,
        // so the curve runs on between its neighbours.
        for (size_t i = 0; i < std::min(times.size(), row.Values.size()); ++i)
            if (row.Values[i] != Pass) track.Points.push_back({times.begin()[i], row.Values[i]});
    }
}

Controls Keys::At(float seconds, float overlap) const {
    Controls controls;
    for (const Track& track : _tracks) {
        // At 0.30 s with overlap 1 the elbow reads its row at 0.255 s, and so reaches its last key
        // 0.045 s late.
        const float value = ThroughPoints(track.Points, seconds - overlap * track.Lag);
        if (track.OfBody) controls[BodyControl(track.Control)] = value;
        // Both passes this test and the next. Tracks are written in table order, so a later row
        // for one side overrides an earlier one for both.
        if (!track.OfBody && track.Side != L) controls.Right[SideControl(track.Control)] = value;
        if (!track.OfBody && track.Side != R) controls.Left[SideControl(track.Control)] = value;
    }
    return controls;
}

}  // namespace engine
