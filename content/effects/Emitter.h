#pragma once
#include "engine/render/particles/ParticleSystem.h"

namespace content {

using engine::Color, engine::Curve, engine::Vec2, engine::Vec3;

/// One kind of particle in an effect, in few numbers. It becomes a `ParticleSystem` with the looks of this city: smoke
/// as heaps of balls, lit like its clouds; sparks as streaks of light; broken pieces and leaves as solid things.
struct Emitter {
    enum class Stuff : uint8_t { Smoke, Sparks, Lumps, Sheets };

    const char* Name;
    Stuff Of = Stuff::Smoke;
    int Count = 0;         ///< In all; of a stream: a second.
    float Over = 0;        ///< Seconds in which they leave. 0: all at once.
    bool Streams = false;  ///< On and on, until it is stopped.
    float Delay = 0;
    float Radius = 0;    ///< Metres around the place.
    float Spread = 180;  ///< Degrees off the effect's way at most. `Ring`: out to all sides of it.
    float Lift = 0;
    Vec2 Speed{0, 0}, Life{1, 1}, Size{1, 1};  ///< From .. to. The size is the radius of smoke and sparks.
    float Drag = 0, Gravity = 0;
    Curve Growth = Curve::Constant(1), Wear, Heat;
    Color From = engine::White, To = engine::White;  ///< At birth and at death.
    float Opacity = 1;
    float Bulk = 1;                 ///< Less for water and ice, through which light shines.
    const Emitter* Tail = nullptr;  ///< What each leaves behind,
    float TailRate = 0;             ///< so often a second.
    bool Collides = false;

    static constexpr float Ring = 90;
};

/// Makes an object emit it. Its tail gets an object of its own below.
engine::Ref<engine::ParticleSystem> Add(const Emitter& emitter, engine::Ref<engine::SceneObject> object);

}  // namespace content
