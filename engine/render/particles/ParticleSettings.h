#pragma once
#include "engine/core/Curve.h"
#include "engine/core/Gradient.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"

namespace engine {

class ParticleSystem;

/// Where particles begin, as seen from their object, and which way they leave.
struct ParticleShape {
    enum class Form : uint8_t {
        Ball,     ///< Anywhere in it; they leave along the axis.
        Ring,     ///< Lies across the axis; they leave outward, like dust from under a landing.
        Box,      ///< Anywhere in it.
        Surface,  ///< Anywhere on `Surface`; they leave along its normals.
    };
    Form Kind = Form::Ball;
    float Radius = 0;       ///< Metres.
    Vec3 Size{1};           ///< Of a box.
    Vec3 Center{0};         ///< Of everything but a surface.
    Ref<Renderer> Surface;  ///< A `MeshRenderer`, or a `SkinnedMeshRenderer`, whose body may walk about.

    Vec3 Axis = Forward;
    float Spread = 180;  ///< Degrees off that way at most; 180: any way.
    float Lift = 0;      ///< How much of the way up is added to each.
};

/// Everything about particles that a designer tunes. Pairs are ranges: each particle takes a value of its own.
struct ParticleSettings {
    // ---- when they are born ----
    struct Burst {
        float At = 0;  ///< Seconds after the beginning, in a loop after each.
        int Count = 0;
    };
    float Delay = 0;     ///< Seconds before anything happens.
    float Duration = 1;  ///< Seconds in which they are born,
    bool Loops = false;  ///< and again.
    float Rate = 0;      ///< Particles a second.
    std::vector<Burst> Bursts;
    int Most = 1000;  ///< So many live at a time. More are not born.
    float PlayingSpeed = 1;
    bool UnscaledTime = false;     ///< Goes on while the game is paused.
    bool PlaysWhenEnabled = true;  ///< Else it waits for `Play`.
    uint32_t Seed = 0;             ///< Equal ones give equal pictures. 0: another one each time.

    // ---- where they are ----
    ParticleShape Shape;
    enum class Space : uint8_t {
        World,   ///< They stay behind when their object moves on.
        Object,  ///< They move, turn and grow with it.
        Frame,   ///< They move and turn with `Frame`: sparks within a car.
    };
    Space In = Space::World;
    Ref<Transform> Frame;

    // ---- how they move ----
    Vec2 Life{1, 1};    ///< Seconds.
    Vec2 Speed{0, 0};   ///< Metres a second.
    float Drag = 0;     ///< 1: in a second two thirds of the speed are lost.
    float Gravity = 0;  ///< 1: they fall as all things do; below 0 they rise.
    Vec2 Spin{0, 0};    ///< Degrees a second.

    // ---- collisions: for a few hundred at most, each asks the physics in each frame ----
    bool Collides = false;
    LayerMask CollidesWith = DefaultLayers;
    float Bounce = 0.35f;  ///< How much of the speed is kept against what it meets,
    float Glide = 0.6f;    ///< and along it.

    // ---- what they look like; curves run from birth (0) to death (1) ----
    Vec2 Size{1, 1};                    ///< Metres across.
    Curve Growth = Curve::Constant(1);  ///< Factor of the size.
    std::vector<Color> Tints{White};    ///< Each is born with one of these,
    Gradient Colors;                    ///< multiplied by these as it ages.
    Curve Wear;                         ///< 0 whole .. 1 gone: smoke frays instead of fading. For its shader.
    Curve Heat;                         ///< Light of its own. For its shader.
    float Bulk = 1;                     ///< How much the cloud as a whole shades its far side. For its shader.
    float Core = 0;                     ///< How much of its radius nobody sees through while it is whole.

    enum class Facing : uint8_t {
        Camera,
        Way,   ///< Drawn out along its way, like sparks.
        Turn,  ///< As `Turn` says: what lies on the ground.
    };
    Facing Faces = Facing::Camera;
    float Streak = 0.03f;    ///< Seconds of the way that one is long which faces it.
    Vec3 Turn{0};            ///< Degrees.
    bool RandomTurn = true;  ///< Each is turned once more: about the axis through its picture, a mesh about any.
    /// None: no camera sees them.
    std::shared_ptr<engine::Material> Material;
    /// Each is one of these instead of a flat picture.
    std::vector<std::shared_ptr<engine::Mesh>> Meshes;

    // ---- what they leave behind ----
    /// Gets particles where these fly: smoke behind burning pieces. It needs no rate of its own.
    Ref<ParticleSystem> Tail;
    float TailRate = 0;  ///< A second, from each particle.
};

}  // namespace engine
