#pragma once
#include "engine/core/Event.h"
#include "engine/core/Fresh.h"
#include "engine/core/Random.h"
#include "engine/render/particles/ParticleSettings.h"
#include "engine/scene/Roster.h"

namespace engine {

/// A particle that met something.
struct ParticleHit {
    Ref<engine::Collider> Collider;
    Ref<SceneObject> Object;  ///< The collider's own.
    Vec3 Point{0}, Normal{0};
    Vec3 Velocity{0};  ///< Before it bounced.
};

/// Many small things that are born, fly and fade: smoke, fire, sparks, splinters, drops. An effect is an object with
/// one or several of these at and below it; what one is asked for holds for all below it.
///
/// Ten thousand move in half a millisecond. Drawing them costs the pixels that they cover: take a few large ones for a
/// cloud, many small ones for water only.
class ParticleSystem : public Component, public ParticleSettings {
public:
    enum class Children : bool { Left, Included };
    enum class Living : bool { Stay, Go };

    /// Begins, or goes on after a pause. Nothing happens while it emits.
    void Play(Children children = Children::Included);
    void Pause(Children children = Children::Included);
    /// No more are born. Those that live stay until their end, or go now.
    void Stop(Living living = Living::Stay, Children children = Children::Included);
    void Clear(Children children = Children::Included);
    /// Shows it so many seconds after its beginning, and pauses there.
    void Simulate(float seconds, Children children = Children::Included);

    bool IsEmitting() const;  ///< Some may still be born.
    bool IsPaused() const { return _state->IsPaused; }
    bool IsAlive(Children children = Children::Included) const;  ///< It emits or has particles.
    int Count() const { return int(_state->Particles.size()); }

    /// After the particles of a frame have moved. Listeners may do anything.
    Event<const ParticleHit&> OnCollision;

    struct Particle {
        Vec3 Place{0}, Velocity{0};  ///< In its space, see `In`.
        float Age = 0, Life = 1;
        float Size = 1;
        float Turn = 0, Spin = 0;  ///< Degrees, and degrees a second.
        float Number = 0;          ///< 0..1, its own for life.
        engine::Color Tint = White;
        float TailDue = 0;
        bool Rests = false;
    };
    /// Those that live, for graphics that paint them themselves.
    const std::vector<Particle>& Particles() const { return _state->Particles; }
    /// From its space into the world.
    Mat4 SpaceToWorld() const;
    const Bounds& WorldBounds() const { return _state->Bounds; }

    /// Step 7 of the frame, after everything that moves objects.
    static void AdvanceAll(float delta, float unscaledDelta);

private:
    friend class ParticlePictures;

    struct State {
        std::vector<Particle> Particles;
        bool WasEnabled = false;  ///< And whether it plays is not decided yet: its settings may still come.
        bool IsEmitting = false, IsPaused = false;
        bool IsNew = true;                                         ///< Its first moment is still to come.
        double Time = 0;                                           ///< Since its beginning, or since that of this loop.
        double Until = -1;                                         ///< All births up to then are over.
        float Due = 0;                                             ///< Births that the rate has run up.
        uint32_t Seed = 0, ByRate = 0, ByBurst = 0, ByOthers = 0;  ///< Equal for equal births, at any frame rate.
        Vec3 Before{0};                                            ///< Where the object was.
        engine::Bounds Bounds;
        std::vector<float> Areas;  ///< Of the triangles of `Measured`, each with all before it.
        const engine::Mesh* Measured = nullptr;
    };
    /// Where particles come from in this frame, seen from their space.
    struct Source {
        Mat4 FromObject{1}, FromWorld{1};
        Quat TurnFromObject = NoRotation, TurnFromWorld = NoRotation;
        float Scale = 1;    ///< Of the whole effect.
        Vec3 WayBack{0};    ///< To where the object was a frame ago,
        float Seconds = 0;  ///< which was so long.
    };
    struct Start {
        Vec3 Place{0}, Direction{0};
    };

    void OnEnabled() override;
    void OnDisabled() override;

    template <class Call>
    void ForAll(Children children, Call&& call);
    void Begin();
    void Advance(float seconds);

    void Move(float seconds);
    void Meet(Particle& particle, Vec3 from, const Mat4& toWorld);
    void LeaveTail(Particle& particle, float seconds, const Mat4& toWorld);

    void Emit(float seconds);
    void EmitUntil(double end, const Source& source);
    Source FindSource(float seconds);
    void Bear(RandomSource random, float ago, const Source& source);
    Start Choose(RandomSource& random, const Source& source);
    Start ChooseOnSurface(RandomSource& random, const Source& source);
    void MeasureSurface(const engine::Mesh& mesh);
    void BearBehind(Vec3 place, Vec3 velocity, float ago);
    void Add(RandomSource& random, Vec3 place, Vec3 velocity, float scale, float ago);

    Vec3 Fall() const;  ///< Metres a second², in its space.
    void Measure();
    void DrawMeshes() const;

    Fresh<State> _state;
    static inline Roster<ParticleSystem> All;
};

}  // namespace engine
