/*
 * Keeps the playing state of particle systems and moves their particles through life. AdvanceAll
 * takes every enabled system one step on, draws those made of meshes, and tells listeners of
 * collisions at the end. Within a step the living move first, new ones are born next and the
 * bounds are measured last. Play, Pause and Stop mainly set flags that the next Advance acts on,
 * while Simulate runs Advance by itself in small steps. Places and velocities are kept in the
 * system's own space, and SpaceToWorld leads out of it.
 */
#include "engine/render/particles/ParticleSystem.h"

#include "engine/render/InstancedBatch.h"
#include "engine/render/particles/Flight.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr float SimulatedStep = 1 / 30.f;  // seconds; motion is exact at any, tails and collisions are not
constexpr float Slow = 1;                  // metres a second at which a thing comes to rest on the ground

/// What happened while all were moving. Listeners hear of it afterwards, and may do anything.
struct Meeting {
    Ref<ParticleSystem> System;
    ParticleHit Hit;
};
std::vector<Meeting> Meetings;

void TellOfMeetings() {
    // By index, with the size read anew and each entry copied, since a listener may cause new
    // meetings and so move the list in memory.
    for (size_t i = 0; i < Meetings.size(); ++i)
        if (const Meeting meeting = Meetings[i]; meeting.System) meeting.System->OnCollision(meeting.Hit);
    Meetings.clear();
}

}  // namespace

// ---- what it is asked for ----

void ParticleSystem::OnEnabled() {
    All.Add(*this);
    // The beginning waits for the next Advance, so settings changed until then still count.
    _state->WasEnabled = true;
}

void ParticleSystem::OnDisabled() {
    All.Remove(*this);
    *_state = State();
}

// With children, this system isn't called apart: it is reached only if InChildren yields it.
template <class Call>
void ParticleSystem::ForAll(Children children, Call&& call) {
    if (children == Children::Left) return call(*this);
    for (const Ref<ParticleSystem>& system : Object()->InChildren<ParticleSystem>(true)) call(*system);
}

void ParticleSystem::Play(Children children) {
    ForAll(children, [](ParticleSystem& system) {
        State& state = *system._state;
        // A paused system with living particles just goes on, even if it had finished emitting.
        // One that was stopped begins anew, and its old particles live on beside the new ones.
        const bool goesOn = std::exchange(state.IsPaused, false) && !state.Particles.empty();
        state.WasEnabled = false;
        if (!state.IsEmitting && !goesOn) system.Begin();
    });
}

void ParticleSystem::Pause(Children children) {
    ForAll(children, [](ParticleSystem& system) { system._state->IsPaused = true; });
}

void ParticleSystem::Stop(Living living, Children children) {
    ForAll(children, [living](ParticleSystem& system) {
        // WasEnabled must go too, or the next Advance would begin the system after all. The pause
        // ends so that the living can live out their time.
        system._state->IsEmitting = system._state->WasEnabled = system._state->IsPaused = false;
        if (living == Living::Go) system.Clear(Children::Left);
    });
}

// Takes only the particles; a system that is emitting goes on doing so.
void ParticleSystem::Clear(Children children) {
    ForAll(children, [](ParticleSystem& system) { system._state->Particles.clear(); });
}

// Starts the systems afresh, runs them for this long and leaves them paused; Play lets them go on
// from there.
void ParticleSystem::Simulate(float seconds, Children children) {
    const size_t told = Meetings.size();
    std::vector<ParticleSystem*> systems;
    ForAll(children, [&](ParticleSystem& system) {
        systems.push_back(&system);
        system.Stop(Living::Go, Children::Left);
        system.Begin();
    });
    // Nothing moves in a step of no length, but each system gets to emit once, even if `seconds`
    // is 0.
    for (ParticleSystem* system : systems) system->Advance(0);
    // All systems take each step together, so that tails get their particles in time with those
    // that leave them. 0.05 seconds become one step of 0.033 and one of 0.017.
    for (float left = seconds; left > 0; left -= SimulatedStep)
        for (ParticleSystem* system : systems) system->Advance(std::min(left, SimulatedStep));
    // Meetings that were waiting before the call are kept.
    Meetings.resize(told);  // what is long over is no news
    Pause(children);
}

// One that was enabled but hasn't advanced yet counts too, so that IsAlive doesn't call it
// finished before it began.
bool ParticleSystem::IsEmitting() const { return _state->IsEmitting || (_state->WasEnabled && PlaysWhenEnabled); }

bool ParticleSystem::IsAlive(Children children) const {
    if (IsEmitting() || Count() > 0) return true;
    if (children == Children::Left) return false;
    for (const Ref<ParticleSystem>& system : Object()->InChildren<ParticleSystem>(true))
        if (system->IsAlive(Children::Left)) return true;
    return false;
}

// ---- a frame ----

void ParticleSystem::AdvanceAll(float delta, float unscaledDelta) {
    All.ForEach("moving its particles", [&](ParticleSystem& system) {
        system.Advance(system.UnscaledTime ? unscaledDelta : delta);
        if (system.Material && !system.Meshes.empty()) system.DrawMeshes();
    });
    // Not within the loop, as a listener may enable or disable systems while All is being walked.
    TellOfMeetings();
}

// Leaves living particles alone; whoever wants an empty start clears them first, as Simulate does
// through Stop.
void ParticleSystem::Begin() {
    State& state = *_state;
    state.IsEmitting = state.IsNew = true;
    // Time counts from the end of the delay, so it is below 0 until then.
    state.Time = -double(Delay);
    state.Until = -1;
    state.Due = 0.5f;  // the first comes after half a step, so that none is lost to rounding at the end
    state.Seed = Seed ? Seed : Random::Shared().Bits();
    state.ByRate = state.ByBurst = state.ByOthers = 0;
}

void ParticleSystem::Advance(float seconds) {
    State& state = *_state;
    // The flag is used up even if the system doesn't play when enabled, so it counts for one step
    // only.
    if (std::exchange(state.WasEnabled, false) && PlaysWhenEnabled && !state.IsEmitting) Begin();
    if (state.IsPaused || (!state.IsEmitting && state.Particles.empty())) return;
    seconds *= PlayingSpeed;
    // Before Emit, so that newborn particles aren't aged by the whole step here.
    Move(seconds);
    if (state.IsEmitting) Emit(seconds);
    Measure();
}

// Only in object space does the scale come along; a frame gives place and turn alone. Without its
// Frame a system falls back to world space.
Mat4 ParticleSystem::SpaceToWorld() const {
    if (In == Space::Object) return Object()->ToWorldMatrix();
    if (In == Space::Frame && Frame) return ToMatrix(Frame->Pose());
    return Mat4(1);
}

// Gravity in the system's own space. In object space it is only turned, since SpaceToWorld brings
// the scale in later; elsewhere the scale is multiplied in here. An effect twice as large falls
// twice as fast either way.
Vec3 ParticleSystem::Fall() const {
    const Vec3 fall = Physics::Gravity * Gravity;
    if (In == Space::Object) return Inverse(Object()->Rotation()) * fall;
    const Vec3 scaled = fall * Object()->WorldScale().y;  // a larger effect looks the same, not slower
    return In == Space::Frame && Frame ? Inverse(Frame->Rotation()) * scaled : scaled;
}

void ParticleSystem::Move(float seconds) {
    std::vector<Particle>& particles = _state->Particles;
    if (seconds <= 0 || particles.empty()) return;
    const Flight flight(Fall(), Drag, seconds);
    const Mat4 toWorld = SpaceToWorld();
    for (Particle& particle : particles) {
        particle.Age += seconds;
        // Resting ones still age and die, but no longer move, turn, collide or leave a tail.
        if (particle.Rests) continue;
        const Vec3 from = particle.Place;
        flight.Move(particle.Place, particle.Velocity);
        particle.Turn += particle.Spin * seconds;
        if (Collides) Meet(particle, from, toWorld);
        if (Tail && TailRate > 0) LeaveTail(particle, seconds, toWorld);
    }
    // The dead go after the loop, so a particle still moves in its last step.
    std::erase_if(particles, [](const Particle& particle) { return particle.Age >= particle.Life; });
}

// Looks for an obstacle between the old and the new place, in world space, and puts the particle
// back at the first one. What was left of its way in this step is dropped.
void ParticleSystem::Meet(Particle& particle, Vec3 from, const Mat4& toWorld) {
    const Vec3 begin = TransformPoint(toWorld, from), way = TransformPoint(toWorld, particle.Place) - begin;
    const float length = glm::length(way), radius = Meshes.empty() ? 0.01f : particle.Size * 0.3f;
    // Too short a way has no direction to cast along.
    if (length < 1e-5f) return;
    const Hit hit = Physics::CastRay(begin, way, length + radius, CollidesWith, Triggers::Ignored);
    if (!hit) return;

    const Mat3 turn(toWorld), back = glm::inverse(turn);
    const Vec3 velocity = turn * particle.Velocity, against = hit.Normal * glm::dot(velocity, hit.Normal);
    // Splits the velocity at the surface. With (3, -4, 0) on level ground, Glide 0.6 leaves 1.8
    // along it and Bounce 0.35 turns 4 down into 1.4 up.
    const Vec3 bounced = (velocity - against) * Glide - against * Bounce;
    particle.Velocity = back * bounced;
    // Held off the surface by its radius, so that the next ray doesn't begin within it.
    particle.Place = TransformPoint(glm::inverse(toWorld), hit.Point + hit.Normal * radius);
    // Only ground less than 60 degrees from level lets things rest. (1, -1, 0) with the default
    // settings becomes (0.6, 0.35, 0), whose square of 0.48 is below 1, so it stays.
    particle.Rests = SquaredLength(bounced) < Slow * Slow && hit.Normal.y > 0.5f;
    // Listeners get the velocity from before the bounce, in world space.
    if (OnCollision.HasListeners())
        Meetings.push_back({this, {hit.Collider, hit.Object, hit.Point, hit.Normal, velocity}});
}

void ParticleSystem::LeaveTail(Particle& particle, float seconds, const Mat4& toWorld) {
    constexpr float UntilAge = 0.6f;  // of its life
    if (particle.Age > particle.Life * UntilAge) return;
    const Vec3 place = TransformPoint(toWorld, particle.Place), velocity = Mat3(toWorld) * particle.Velocity;
    // TailDue carries fractions from step to step. From 0, with a rate of 10 and a step of 0.25 s,
    // 2.5 are due: one is borne as of 0.15 s ago, one as of 0.05 s ago, and 0.5 stays for later.
    for (particle.TailDue += TailRate * seconds; particle.TailDue >= 1; particle.TailDue -= 1)
        Tail->BearBehind(place, velocity, (particle.TailDue - 1) / TailRate);
}

void ParticleSystem::Measure() {
    State& state = *_state;
    // Without particles the old bounds stay as they are.
    if (state.Particles.empty()) return;
    Vec3 min = state.Particles.front().Place, max = min;
    float largest = 0;
    for (const Particle& particle : state.Particles) {
        min = glm::min(min, particle.Place);
        max = glm::max(max, particle.Place);
        largest = std::max(largest, particle.Size);
    }
    float growth = 0;
    // The highest key stands for the whole curve, so no particle's age has to be looked up.
    for (const Curve::Key& key : Growth.Keys()) growth = std::max(growth, key.Value);
    state.Bounds = Bounds::Between(min, max).Transformed(SpaceToWorld());
    // The whole size goes on each side, not half: the corner of a square 1 m across is 0.71 m from
    // its middle.
    state.Bounds.Extents += largest * growth;
}

/// Solid things of a few triangles go the way of everything else that has a mesh.
void ParticleSystem::DrawMeshes() const {
    static const PropertyId paint("Paint");
    // Kept between calls for their memory, and shared by all systems, so each kind empties them
    // first.
    static std::vector<Mat4> places;
    static std::vector<Vec4> paints;
    static PropertyBlock block;
    const Mat4 toWorld = SpaceToWorld();
    const size_t kinds = Meshes.size();
    for (size_t kind = 0; kind < kinds; ++kind) {
        places.clear();
        paints.clear();
        for (const Particle& particle : _state->Particles) {
            // Number picks the mesh. The factor keeps 1 within range: of three meshes it gives
            // 2.9997, so the last one, and 0.5 gives the middle one.
            if (size_t(particle.Number * float(kinds) * 0.9999f) != kind) continue;
            const float age = particle.Age / particle.Life;
            // Each turns about an axis of its own.
            const Vec3 axis(std::sin(particle.Number * 91), std::cos(particle.Number * 57),
                            std::sin(particle.Number * 33));
            const Quat turn = FromEuler(Turn) * AngleAxis(particle.Turn, axis);
            const float size = particle.Size * Growth.At(age);
            places.push_back(toWorld * ToMatrix({particle.Place, turn}, Vec3(size)));
            const Color color = particle.Tint * Colors.At(age);
            // Heat takes the place of the opacity, which meshes aren't given. Paints and places
            // match by index, so each particle must add to both.
            paints.push_back(Vec4(color.r, color.g, color.b, Heat.At(age)));
        }
        if (places.empty()) continue;
        block.Set(paint, std::span<const Vec4>(paints));
        DrawInstances(places,
                      {.Mesh = Meshes[kind], .Material = Material, .Block = &block, .Layer = Object()->Layer()});
    }
}

}  // namespace engine
