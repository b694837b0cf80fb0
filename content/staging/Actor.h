#pragma once
#include "content/figures/Person.h"
#include "content/figures/clips/Gait.h"
#include "content/staging/Moves.h"
#include "content/staging/Postures.h"
#include "game/cinematics/face/ShapeKeyAnimatorMediator.h"

#include <array>

namespace content::staging {

/// What a face shows, in percent of each shape.
struct Mien : std::array<float, FaceShapeCount> {};
Mien Face(std::initializer_list<std::pair<FaceShape, float>> shapes);
inline Mien Mix(const Mien& a, const Mien& b, float t) {
    Mien mixed;
    for (size_t i = 0; i < mixed.size(); ++i) mixed[i] = a[i] + (b[i] - a[i]) * t;
    return mixed;
}

enum class Side : uint8_t { Right, Left };

/// Where a hand takes hold: the middle of the palm, where the fingers point, where the palm looks.
struct Grip {
    Vec3 Place{0}, Fingers{0, 1, 0}, Palm{0, 0, 1};
    float Curl = 0.1f;    ///< 0 flat, 1 a fist.
    bool Points = false;  ///< The index finger stays straight.
};
using Hold = std::function<Grip(float t)>;

/// An arm without anything to hold: `engine::SideControl`s by value.
using ArmPose = std::vector<std::pair<engine::SideControl, float>>;

/// A spoken line: what the mouth does fifty times a second.
struct Speech {
    float At, Length;
    std::vector<std::array<float, 6>> Mouth;  ///< A, E, I, O, U and loudness.
};

/// Plays a person as a function of time. Everything that lives goes on by itself: breath, blinks, small movements of
/// the eyes, the weight on both feet; the rest are moves with a beginning.
class Actor {
public:
    Actor(engine::Ref<engine::SceneObject> object, const Look& look, Vec3 place, float facing, int seed);

    /// Plays with this body from now on; none: with his own.
    void MoveInto(engine::Ref<engine::Animator> body);

    // ---- what a script adds, in any order of time ----
    void Look(float at, Point where, float head = 1, float body = 0.3f);
    void Go(float at, Vec3 to, float facing, float pace,
            bool slides = false);  ///< Sliding soles never leave the ground.
    /// Without steps: for what a clip does with the legs, or on something that moves. On longer ways he looks where he
    /// goes, or he `backs`.
    void Move(float at, float takes, Vec3 to, float facing, bool backs = false);
    void Take(float at, float takes, const Posture* posture);                   ///< None: he stands again.
    void Hang(float from, float to) { _hangs.push_back({from, to}); }           ///< Not even a blink meanwhile.
    void GoOn(float at) { _hangs.back().To = at; }                              ///< After the last `Hang`.
    void Play(float at, float fade, std::shared_ptr<const engine::Clip> clip);  ///< None: he acts by himself again.
    float GoingTakes(float at, Vec3 to, float pace) const;
    std::vector<float> Steps(float from) const;  ///< When feet come down after that moment.
    void Arm(float at, float takes, Side side, ArmPose pose);
    void Grasp(float at, float takes, Side side, Hold hold);
    void Flinch(float at, float size) { _flinches.push_back({at, size}); }
    void Say(Speech speech) { _lines.push_back(std::move(speech)); }

    Moves<Mien> Mood;
    Moves<float> Lean, Weight, Tension, Lids;  ///< Degrees forward; 0 right leg, 1 left; 0..1; percent shut.

    // ---- where he is ----
    Pose BodyAt(float t) const;
    Point Eyes() const;  ///< Without the small movements: for cameras and glances.
    Point Chest() const;
    engine::Ref<engine::SceneObject> Bone(HumanBone bone) const { return _animator->Bone(bone); }
    const Person& Is() const { return _person; }
    float Size() const { return _size; }                                 ///< 1: a man of 1.80 m.
    float Shape(FaceShape shape) const { return _mien[size_t(shape)]; }  ///< What his face shows now, in percent.

    /// The body. `alive` runs on while the scene is held: breath, blinks and eyes never stop. Then, when all stand,
    void Show(float t, float alive);
    void Hands(float t, bool again);  ///< hands that may hold somebody else.

private:
    struct Glance {
        float At;
        Point Where;
        float Head, Body;
    };
    struct Way {
        float At, Takes;
        Vec3 From, To;
        float Facing, Faces, Soft;
        bool Backs = false, Rides = false;
    };
    struct Step {
        float Lifts, Lands;
        Vec3 To;
        float Yaw, Lift = 1;
    };
    struct Bearing {
        float At, Takes;
        const Posture* Is;
    };
    struct Pause {
        float From, To;
    };
    struct ArmMove {
        float At, Takes;
        ArmPose Pose;
        Hold Hold;
    };
    struct Stunt {
        float At, Fade;
        std::shared_ptr<const engine::Clip> Clip;
    };
    struct Shock {
        float At, Size;
    };

    void StandOn(engine::Controls& c, float t, const Pose& body) const;
    void Breathe(engine::Controls& c, float t) const;
    void Turn(engine::Controls& c, float t) const;
    void Gesture(engine::Controls& c, float t) const;
    void MoveFace(float t);
    void MoveEyes(float t);
    Vec3 Aim(float t, float late, float takes, float Glance::*share) const;
    std::array<float, 6> MouthAt(float t) const;
    Vec3 EyesInBody(float t) const;
    void ForgetSteps(float from);
    bool Rides(float t) const;  ///< His feet don't go: they are taken along.
    Step Print(const Pose& body, int foot) const;

    Person _person;
    engine::Ref<engine::Animator> _animator;                 // of the body that he plays with
    engine::Ref<game::ShapeKeyAnimatorMediator> _hisFace{};  // the hero's own
    clips::Manner _manner;
    float _leg, _eyeHeight, _size;
    int _seed;
    float _alive = 0;  // what `Show` was given
    Vec3 _place;
    float _facing;
    std::vector<Glance> _glances;
    std::vector<Way> _ways;
    std::array<std::vector<Step>, 2> _steps;
    std::array<std::vector<ArmMove>, 2> _arms;
    std::vector<Stunt> _stunts;
    std::vector<Bearing> _bearings;
    std::vector<Pause> _hangs;
    Mien _mien{};
    std::vector<Shock> _flinches;
    std::vector<Speech> _lines;
};

}  // namespace content::staging
