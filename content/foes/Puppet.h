#pragma once
// How a foe moves: a body of rigid parts, posed in every frame by tables. A column is a moment in frames of 1/30 s, a
// row is a joint:
//
//     const Motion slam({{0}, {26}, {40}, Hits(44), {70}, {96}}, {
//         {"chest", TurnX, {0, -20, -24, 52, 50, 0}},
//         {"arm*",  TurnX, {0, -150, -172, -84, -84, 0}},          // *: both sides, mirrored
//     });
#include "content/foes/Foes.h"
#include "engine/core/Curve.h"
#include "engine/scene/SceneObject.h"

#include <array>
#include <map>

namespace content::foes {

using engine::Quat, engine::Ref, engine::SceneObject, engine::Vec3;

enum Joint { TurnX, TurnY, TurnZ, MoveX, MoveY, MoveZ, JointCount };  // degrees about the pivot; metres

class Puppet : public engine::Component {
public:
    struct Foot {
        Vec3 Off{0};
        float Pitch = 0;
    };                         ///< From where it stands at rest, in the foe's own space.
    std::array<Foot, 2> Feet;  ///< Left, right.
    bool Stands = true;        ///< Legs reach for the feet. Else they are posed like arms.

    void Rest();  ///< Begins the pose of a frame.
    void Add(std::string_view part, Joint joint, float value);
    void Pose();  ///< Shows what was added.

    Ref<SceneObject> Part(std::string_view name) const { return _objects[Number(name)]; }
    Vec3 PivotOf(std::string_view name) const { return _model.Parts[Number(name)].Pivot; }
    /// It breaks off where it is, and isn't posed any more.
    Ref<SceneObject> Release(size_t part);
    Ref<SceneObject> Release(std::string_view name) { return Release(Number(name)); }
    size_t PartCount() const { return _objects.size(); }
    Ref<SceneObject> Part(size_t i) const { return _objects[i]; }

private:
    friend Ref<Puppet> Stage(const FoeDesign&, Vec3, float);
    size_t Number(std::string_view name) const;
    void Reach(int side);

    modelling::Model _model;
    std::vector<Ref<SceneObject>> _objects;
    std::vector<std::array<float, JointCount>> _now;
    std::vector<Quat> _turns;  // of thighs, shins and feet that stand
    std::map<std::string, size_t, std::less<>> _numbers;
};

Ref<Puppet> Stage(const FoeDesign& design, Vec3 place, float turn);
Ref<Puppet> Stage(std::string_view name, Vec3 place, float turn);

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
        Joint On;
        std::vector<float> Values;
    };
    Motion(std::vector<Beat> beats, std::vector<Row> rows);

    float Length() const { return _length; }
    void Play(Puppet& puppet, float frame, float weight = 1) const;

private:
    struct Track {
        std::string Part;
        Joint On;
        engine::Curve Way;
        float Leads;
    };
    std::vector<Track> _tracks;
    float _length;
};

}  // namespace content::foes
