#pragma once
#include "content/figures/clips/Gait.h"
#include "engine/core/Random.h"
#include "engine/scene/SceneObject.h"

#include <optional>

namespace content {

using engine::Vec2, engine::Vec3, engine::Ref, engine::SceneObject;

/// How somebody carries himself: drawn once for each person.
struct Bearing {
    clips::Manner Manner;
    float Pace = 1.3f;  ///< m/s when nothing hurries him.
    float Cadence = 1;  ///< 1.1: short quick steps, 0.9: long slow ones.
    float ArmSwing = 1;
    float Bounce = 1;   ///< How much he rises and sinks.
    float Slouch = 0;   ///< Degrees that the trunk is bent.
    float TurnOut = 8;  ///< Degrees of the feet.
    float Beat = 0;     ///< Seconds by which he breathes and sways apart from others.

    static Bearing Random(engine::RandomSource& random, float female, float fat, float age);
};

// clang-format off
/// What hands and head do while the legs go on: all can be done standing and walking.
enum class Habit : uint8_t {
    None, Telephone, Call, Photograph, Explain, Listen, ArmsCrossed, HandOnHip, Pockets, Cup, Bag, Umbrella, Lead, Point,
    ShieldEyes, Wave, Cover, HandsToMouth, Count
};
// clang-format on

/// Legs that stay where they are put. A foot that stands keeps its place in the world, whatever the body above it does:
/// it walks, starts, stops, steps aside and turns on the spot without a clip for any of it.
///
/// Sits on a figure and follows the object above it, whoever moves that. Set the wishes, call `Advance` once a frame;
/// the figure's animator shows `Pose` as a live clip.
class Stride : public engine::Component {
public:
    content::Bearing Bearing;

    // ---- wishes ----
    std::optional<Vec3> LooksAt;  ///< With the head, then the trunk.
    float Haste = 0;              ///< 0 calm, 1 panic: quick starts and turns.
    Habit Hands = Habit::None, Carries = Habit::None;
    float Crouch = 0;  ///< 0..1.
    float Sits = 0;    ///< How high his seat is, in metres; 0: he is on his feet.

    void Put();  ///< Both feet under him, wherever he is now.
    void Advance(float seconds);
    engine::Controls Pose() const;

    Vec2 Velocity() const { return _velocity; }
    bool HasStepped() const { return _hasStepped; }  ///< In the last `Advance` a foot came down on its way somewhere.

private:
    struct Foot {
        Vec2 At{0}, From{0}, To{0};  // of the flat ankle, in the world
        float Yaw = 0, FromYaw = 0, ToYaw = 0;
        float Swing = -1;  // 0..1 on its way; negative: it stands
        float Stood = 0;   // phase since it landed
    };
    void Follow(float seconds);
    void Turn(float seconds);
    void Step(float seconds);
    float Rate(float cadence, bool goes);
    std::optional<int> OddFoot() const;
    void Tread(int side, float cadence, float rate, bool goes);
    void Look(float seconds);
    Vec2 Home(int side, Vec2 place, float yaw) const;
    float LegLength() const;
    float Highest() const;

    engine::Controls Gait() const;
    void SitDown(engine::Controls& body) const;
    void PutFoot(engine::Controls::Limbs& leg, int side) const;
    float Roll(engine::Controls::Limbs& leg, float stood, float size) const;
    float Swing(engine::Controls::Limbs& leg, float share, float size) const;
    float HighestOver(const engine::Controls& body, int side) const;

    Vec2 _place{0}, _velocity{0};
    float _height = 0;
    float _yaw = 0, _spin = 0;  // degrees, degrees a second
    float _phase = 0;           // of two steps
    float _stride = 0;          // leg lengths in a cycle
    float _amplitude = 0, _run = 0;
    float _lean = 0, _bank = 0, _highest = 0;
    float _headYaw = 0, _headPitch = 0;
    float _seconds = 0;
    bool _isPut = false, _hasStepped = false;
    std::array<float, size_t(Habit::Count)> _habits{};  // weights
    float _crouch = 0, _sits = 0, _seat = 0;
    std::array<Foot, 2> _feet;
    mutable float _leg = 0;
};

}  // namespace content
