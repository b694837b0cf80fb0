/*
 * Turns tables of joint values into poses, and those into clips. Motion makes a curve of each row;
 * its Play adds the values at one frame to a Puppet, whose Pose turns the sums into rotations and,
 * for foes that stand, bends the legs until the feet are in place. A clip makes a new Puppet for
 * each moment it shows, so nothing carries over from one to the next.
 */
#include "content/foes/Puppet.h"

#include "engine/core/Log.h"

#include <algorithm>
#include <cmath>

namespace content::foes {

using namespace engine;

Joints::Joints(const modelling::Model& model, std::span<const modelling::BoneOfPart> bones) : _bones(bones) {
    for (const auto& [part, bone] : bones)
        if (const int i = model.Find(part); i >= 0) _places[bone] = model.Parts[size_t(i)].Pivot;
}

HumanBone Joints::Find(std::string_view part) const {
    const auto found = std::ranges::find(_bones, part, &modelling::BoneOfPart::first);
    if (found != _bones.end()) return found->second;
    Log::Error("no joint called ", part);
    return HumanBone::Hips;
}

float Joints::LegLength() const {
    const float length = _places[HumanBone::RightUpperLeg].y;
    // Pose divides by this, so a foe without thighs gets 1 instead of 0.
    return length > 0 ? length : 1;
}

void Puppet::Add(std::string_view part, Turn turn, float value) {
    if (!part.ends_with('*')) {
        _turns[size_t(_joints.Find(part))][turn] += value;
        return;
    }
    part.remove_suffix(1);
    // With "arm*", TurnY 10 becomes -10 left and 10 right, while TurnX 10 is 10 on both sides.
    const bool isMirrored = turn == TurnY || turn == TurnZ || turn == MoveX;
    Add(std::string(part) + " left", turn, isMirrored ? -value : value);
    Add(std::string(part) + " right", turn, value);
}

/// Thigh and shin so that the foot stands where it should.
void Puppet::Reach(BodyPose& pose, bool left) const {
    const auto side = [left](HumanBone right) { return left ? MirrorOf(right) : right; };
    const HumanBone thigh = side(HumanBone::RightUpperLeg), shin = side(HumanBone::RightLowerLeg),
                    foot = side(HumanBone::RightFoot);
    const Vec3 a = _joints[shin] - _joints[thigh], b = _joints[foot] - _joints[shin], middle = _joints[HumanBone::Hips];
    const Turns& body = Of(HumanBone::Hips);
    const Quat turn = pose[HumanBone::Hips];
    const Vec3 hip = middle + Vec3(body[MoveX], body[MoveY], body[MoveZ]) + turn * (_joints[thigh] - middle);
    const float upper = glm::length(a), lower = glm::length(b);
    Vec3 way = _joints[foot] + Feet[left ? 0 : 1].Off - hip;
    // Keeps the triangle of thigh, shin and way possible and the knee a little bent: with 0.5 m
    // each, it stays between 0.02 and 0.999 m.
    const float far = std::clamp(glm::length(way), std::abs(upper - lower) + 0.02f, (upper + lower) * 0.999f);
    way = glm::normalize(way);
    const auto aside = [](Vec3 u) { return glm::normalize(glm::cross(u, Forward - u * u.z)); };
    // Law of cosines: how far along the way the knee lies. With 0.5 m each and 0.8 m to the foot
    // it is 0.4 m along, and 0.3 m to the front.
    const float along = (upper * upper + far * far - lower * lower) / (2 * far);
    const Vec3 front = glm::normalize(Forward - way * way.z);
    const Vec3 toKnee = way * along + front * std::sqrt(std::max(0.f, upper * upper - along * along));
    const Vec3 toFoot = way * far - toKnee, before = aside(glm::normalize(a + b)), now = aside(way);
    const Quat turnsThigh = LookRotation(toKnee, now) * Inverse(LookRotation(a, before));
    const Quat turnsShin = LookRotation(toFoot, now) * Inverse(LookRotation(b, before));
    // A bone's turn is relative to the one above, whose turn is therefore taken out first. So the
    // foot keeps its own pitch however the leg bends.
    pose[thigh] = Inverse(turn) * turnsThigh * pose[thigh];
    pose[shin] = Inverse(turnsThigh) * turnsShin * pose[shin];
    pose[foot] = Inverse(turnsShin) * FromEuler(Feet[left ? 0 : 1].Pitch, 0, 0) * pose[foot];
}

BodyPose Puppet::Pose() const {
    BodyPose pose;
    for (size_t i = 0; i < _turns.size(); ++i)
        pose.Turns[i] = FromEuler(_turns[i][TurnX], _turns[i][TurnY], _turns[i][TurnZ]);
    const Turns& body = Of(HumanBone::Hips);
    pose.Hips = Vec3(body[MoveX], body[MoveY], body[MoveZ]) / _joints.LegLength();
    if (_joints.Stands)
        for (const bool left : {true, false}) Reach(pose, left);
    return pose;
}

/// The hips go first, then the trunk; hands are exactly where the table has them.
static float LeadOf(std::string_view part) {
    // Frames by which a curve is read ahead: at frame 10 the body is already where its table has
    // it at 12.5.
    return part == "body" ? 2.5f : part == "chest" || part == "turret" ? 1.2f : part.starts_with("hand") ? -0.8f : 0.f;
}

// Needs at least one beat, rising times, and in each row a value for each beat.
Motion::Motion(std::vector<Beat> beats, const std::vector<Row>& rows) : _length(beats.back().At) {
    constexpr float Impact = 2.6f;  // times the mean speed of the way there
    for (const Row& row : rows) {
        std::vector<Curve::Key> keys;
        for (size_t i = 0; i < beats.size(); ++i) keys.push_back({beats[i].At, row.Values[i]});
        for (size_t i = 1; i < beats.size(); ++i) {
            if (!beats[i].Strikes) continue;
            // From -24 at frame 40 to 52 at frame 44 is 19 a frame, so it arrives with 49.4. The
            // zero slopes around it make the slow start and the dead stop.
            const float slope = (row.Values[i] - row.Values[i - 1]) / (beats[i].At - beats[i - 1].At);
            keys[i - 1].Out = 0;
            keys[i].In = Impact * slope;
            keys[i].Out = 0;
        }
        _tracks.push_back({std::string(row.Part), row.On, Curve(keys), LeadOf(row.Part)});
    }
}

void Motion::Play(Puppet& puppet, float frame, float weight) const {
    for (const Track& track : _tracks) puppet.Add(track.Part, track.On, track.Way.At(frame + track.Leads) * weight);
}

Clip Act(const Joints& joints, const Motion& motion, Stance stance) {
    return Clip(
               Frames(motion.Length()),
               [&joints, &motion, stance](float t) {
        Puppet puppet(joints);
        if (stance) stance(puppet, t);
        motion.Play(puppet, t * 30);
        return puppet.Pose();
               })
        .Once();
}

}  // namespace content::foes
