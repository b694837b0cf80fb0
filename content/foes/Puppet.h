#pragma once
// How foes move: tables of their joints become clips of an Animator. A column is a moment in frames of 1/30 s, a row is
// a joint:
//
//     const Motion slam({{0}, {26}, {40}, Hits(44), {70}, {96}}, {
//         {"chest", TurnX, {0, -20, -24, 52, 50, 0}},
//         {"arm*",  TurnX, {0, -150, -172, -84, -84, 0}},          // *: both sides, mirrored
//     });
//     {"Slam", Act(joints, slam, Breathe).On(Frames(44), &game::Nullem::GroundSlamHit), {}, {"Null", 0.3f}},
#include "content/foes/Foes.h"
#include "content/modelling/Assembly.h"
#include "engine/animation/Clip.h"
#include "engine/core/Curve.h"

#include <array>

namespace content::foes {

using engine::Quat, engine::Vec3;

constexpr float Frames(float count) { return count / 30; }  ///< In seconds.

/// Where the joints of a foe are, and what his tables call them. A model's parts that are no bones stay as they are.
class Joints {
public:
    bool Stands = true;  ///< His legs reach for the ground. Else they are posed like arms.

    explicit Joints(const modelling::Model& model,
                    std::span<const modelling::BoneOfPart> bones = modelling::UsualBones);

    engine::HumanBone Find(std::string_view part) const;  ///< An unknown one is logged, and is the body.
    Vec3 operator[](engine::HumanBone bone) const { return _places[bone]; }
    float LegLength() const;

private:
    std::span<const modelling::BoneOfPart> _bones;
    engine::Skeleton _places{};
};

/// Degrees about the joint; metres, which only the body can move.
enum Turn { TurnX, TurnY, TurnZ, MoveX, MoveY, MoveZ, TurnCount };

/// A foe while somebody poses him. What is added adds up: an attack comes on top of how he breathes.
class Puppet {
public:
    struct Foot {
        Vec3 Off{0};  ///< From where it stands at rest, in the foe's own space.
        float Pitch = 0;
    };
    std::array<Foot, 2> Feet;  ///< Left, right.

    explicit Puppet(const Joints& joints) : _joints(joints) {}

    void Add(std::string_view part, Turn turn, float value);
    engine::BodyPose Pose() const;

private:
    using Turns = std::array<float, TurnCount>;
    const Turns& Of(engine::HumanBone bone) const { return _turns[size_t(bone)]; }
    void Reach(engine::BodyPose& pose, bool left) const;

    const Joints& _joints;
    std::array<Turns, engine::PosedBoneCount> _turns{};
};

struct Beat {
    float At;
    bool Strikes = false;
};
/// What comes here begins slowly, arrives at full speed and stops dead.
constexpr Beat Hits(float at) { return {at, true}; }

class Motion {
public:
    struct Row {
        std::string_view Part;
        Turn On;
        std::vector<float> Values;
    };
    Motion(std::vector<Beat> beats, const std::vector<Row>& rows);

    float Length() const { return _length; }
    void Play(Puppet& puppet, float frame, float weight = 1) const;

private:
    struct Track {
        std::string Part;
        Turn On;
        engine::Curve Way;
        float Leads;  // frames
    };
    std::vector<Track> _tracks;
    float _length;
};

/// How he holds himself while nothing else happens.
using Stance = void (*)(Puppet& puppet, float seconds);

/// A table as a clip that is played once. `joints` and `motion` must live as long as the program. Without a stance it
/// is meant to be added to what he does.
engine::Clip Act(const Joints& joints, const Motion& motion, Stance stance = nullptr);
/// A stance or a gait that goes on and on; what it shows must be the same again after `length` seconds.
template <class Pose>
engine::Clip Cycle(const Joints& joints, float length, Pose pose) {
    return {length, [&joints, pose](float t) {
                Puppet puppet(joints);
                pose(puppet, t);
                return puppet.Pose();
            }};
}

}  // namespace content::foes
