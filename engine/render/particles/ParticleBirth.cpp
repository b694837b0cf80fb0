// How particles come into the world: when, where, and which way.
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/render/particles/Flight.h"
#include "engine/render/particles/ParticleSystem.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr float Wake = 0.12f;  // of the speed of what flies, which its tail takes over

/// Any direction across an axis.
Vec3 Across(RandomSource& random, Vec3 axis) {
    // The cross product with Up would nearly vanish for a steep axis, so Right takes its place
    // there.
    const Vec3 side = Normalised(glm::cross(axis, std::abs(axis.y) > 0.9f ? Right : Up));
    return AngleAxis(random.Range(0.f, 360.f), axis) * side;
}

/// A direction within so many degrees of another one.
Vec3 Around(RandomSource& random, Vec3 axis, float spread) {
    if (spread >= 180) return random.Direction();
    // The root spreads directions evenly over the cone's cap, at least for narrow ones; without it
    // they would crowd round the axis. With a spread of 40 degrees, a value of 0.25 gives 20.
    const float tip = Radians(spread) * std::sqrt(random.Value());
    return axis * std::cos(tip) + Across(random, axis) * std::sin(tip);
}

const Mesh* MeshOf(const Renderer& renderer) {
    if (const auto* still = dynamic_cast<const MeshRenderer*>(&renderer)) return still->Mesh.get();
    if (const auto* body = dynamic_cast<const SkinnedMeshRenderer*>(&renderer)) return body->Mesh.get();
    return nullptr;
}

/// Equal seeds, streams and numbers give equal particles, whatever else is born between them.
RandomSource RandomOf(uint32_t seed, uint32_t stream, uint32_t number) {
    // The seed fills the upper 32 bits, the stream bits 30 and 31, the number those below. Streams
    // are 0 for the rate, 1 for bursts and 2 for BearBehind; they stay apart while numbers are
    // below 2^30.
    return RandomSource(uint64_t(seed) << 32 | uint64_t(stream) << 30 | number);
}

}  // namespace

// ---- when ----

void ParticleSystem::Emit(float seconds) {
    State& state = *_state;
    const Vec3 here = Object()->Position();
    // The first call has no earlier place to come from. It passes no time, yet still lets bursts
    // at 0 go off.
    if (std::exchange(state.IsNew, false)) {
        state.Before = here;
        seconds = 0;
    }
    state.Time += seconds;
    // Must be found before `Before` is overwritten at the end, since the way back is reckoned from
    // it.
    const Source source = FindSource(seconds);
    // Finishes each loop that the frame has passed. Time is taken back only afterwards, so that
    // ages come out right: with a Duration of 2 and Time at 2.3, a particle due at 1.9 is born 0.4
    // old. Until goes to -1, so that a burst at 0 goes off again.
    while (state.Time >= Duration && Loops && Duration > 0) {
        EmitUntil(Duration, source);
        state.Time -= Duration;
        state.Until = -1;
    }
    EmitUntil(std::min(state.Time, double(Duration)), source);
    if (state.Time >= Duration && !(Loops && Duration > 0)) state.IsEmitting = false;
    state.Before = here;
}

/// All that are due since the last call. `Time` is now, and may lie behind the end of a loop.
void ParticleSystem::EmitUntil(double end, const Source& source) {
    State& state = *_state;
    const double begin = std::max(state.Until, 0.0);
    if (end > begin && Rate > 0) {
        // Due carries the fraction of a particle over to the next call. At a rate of 10, 0.25
        // seconds make 2.5: two are born, at 0.1 and 0.2, and 0.5 is kept. The next then comes at
        // 0.25 + (1 - 0.5) / 10 = 0.3.
        const float due = state.Due + Rate * float(end - begin);
        for (int i = 1; float(i) <= due; ++i) {
            const double at = begin + double(float(i) - state.Due) / Rate;
            Bear(RandomOf(state.Seed, 0, state.ByRate++), float(state.Time - at), source);
        }
        state.Due = due - std::floor(due);
    }
    for (const Burst& burst : Bursts)
        if (burst.At > state.Until && burst.At <= end)
            for (int i = 0; i < burst.Count; ++i)
                Bear(RandomOf(state.Seed, 1, state.ByBurst++), float(state.Time - burst.At), source);
    if (end >= 0) state.Until = end;
}

// ---- where ----

ParticleSystem::Source ParticleSystem::FindSource(float seconds) {
    const SceneObject& object = *Object();
    Source source;
    source.Seconds = seconds;
    // The shape already lies in the particles' space here, so only what comes from the world has
    // to be converted.
    if (In == Space::Object) {
        source.FromWorld = glm::inverse(object.ToWorldMatrix());
        source.TurnFromWorld = Inverse(object.Rotation());
        return source;
    }
    // Without a Frame this space works like the world's, but gets no way back.
    if (In == Space::Frame && Frame) {
        source.FromWorld = glm::inverse(ToMatrix(Frame->Pose()));
        source.TurnFromWorld = Inverse(Frame->Rotation());
    }
    source.FromObject = source.FromWorld * object.ToWorldMatrix();
    source.TurnFromObject = source.TurnFromWorld * object.Rotation();
    source.Scale = object.WorldScale().y;
    if (In == Space::World) source.WayBack = _state->Before - object.Position();
    return source;
}

void ParticleSystem::Bear(RandomSource random, float ago, const Source& source) {
    // Place and direction are in the particles' space from here on. The order of random draws,
    // here and in Add, is part of what a seed gives: changing it changes the particles.
    Start start = Choose(random, source);
    const Vec3 up = source.TurnFromWorld * Up;
    start.Direction = Normalised(start.Direction + up * Shape.Lift);
    // A particle due halfway through the frame starts halfway back to where the object was.
    if (source.Seconds > 0) start.Place += source.WayBack * Clamp01(ago / source.Seconds);  // no beads on a string
    const Vec3 velocity = start.Direction * (random.Range(Speed.x, Speed.y) * source.Scale);
    Add(random, start.Place, velocity, source.Scale, ago);
}

ParticleSystem::Start ParticleSystem::Choose(RandomSource& random, const Source& source) {
    using enum ParticleShape::Form;
    const Vec3 axis = Normalised(Shape.Axis);
    Start start{Shape.Center, axis};
    switch (Shape.Kind) {
        // Returns at once, because that place and direction are converted already; the other forms
        // are converted below the switch.
        case Surface: return ChooseOnSurface(random, source);
        case Ring:
            start.Direction = Across(random, axis);
            start.Place += start.Direction * (Shape.Radius * random.Range(0.7f, 1.f));
            break;
        case Ball:
            start.Direction = Around(random, axis, Shape.Spread);
            start.Place += random.InSphere() * Shape.Radius;
            break;
        case Box:
            start.Direction = Around(random, axis, Shape.Spread);
            start.Place += Shape.Size * (Vec3(random.Value(), random.Value(), random.Value()) - 0.5f);
            break;
    }
    start.Place = TransformPoint(source.FromObject, start.Place);
    start.Direction = source.TurnFromObject * start.Direction;
    return start;
}

/// On a triangle, each by its size. A body is where its bones hold it in this frame.
ParticleSystem::Start ParticleSystem::ChooseOnSurface(RandomSource& random, const Source& source) {
    const Mesh* mesh = Shape.Surface ? MeshOf(*Shape.Surface) : nullptr;
    // Without a mesh, particles rise from the object's origin.
    if (!mesh || mesh->Data().Corners.empty())
        return {TransformPoint(source.FromObject, Vec3(0)), source.TurnFromWorld * Up};
    if (_state->Measured != mesh) MeasureSurface(*mesh);
    const std::vector<float>& areas = _state->Areas;
    // Areas holds running sums, so a large triangle covers a wide stretch. With sums 1, 3 and 4, a
    // value of 0.5 looks for 2 and finds the second. The line below guards against a search that
    // ends past the last.
    const auto chosen = std::ranges::lower_bound(areas, random.Value() * areas.back());
    const size_t triangle = std::min(size_t(chosen - areas.begin()), areas.size() - 1);

    const auto* body = dynamic_cast<const SkinnedMeshRenderer*>(Shape.Surface.Raw());
    const std::span<const Vec3> skinned = body ? body->WorldPositions() : std::span<const Vec3>();
    std::array<Vec3, 3> corners;
    for (size_t i = 0; i < 3; ++i) {
        const uint32_t corner = mesh->Data().Corners[triangle * 3 + i];
        // Both ways give places in the world, which is why the result goes through FromWorld and
        // not FromObject.
        corners[i] = corner < skinned.size() ? skinned[corner]
                                             : Shape.Surface->Object()->ToWorld(mesh->Data().Positions[corner]);
    }
    float a = random.Value(), b = random.Value();
    // Folds the far half of the parallelogram back onto the triangle, which keeps the spread even:
    // 0.8 and 0.6 become 0.2 and 0.4.
    if (a + b > 1) a = 1 - a, b = 1 - b;
    const Vec3 place = corners[0] + (corners[1] - corners[0]) * a + (corners[2] - corners[0]) * b;
    const Vec3 normal = Normalised(glm::cross(corners[1] - corners[0], corners[2] - corners[0]));
    return {TransformPoint(source.FromWorld, place), source.TurnFromWorld * Around(random, normal, Shape.Spread)};
}

void ParticleSystem::MeasureSurface(const Mesh& mesh) {
    State& state = *_state;
    const MeshData& data = mesh.Data();
    state.Measured = &mesh;
    state.Areas.clear();
    float sum = 0;
    for (size_t i = 0; i + 2 < data.Corners.size(); i += 3) {
        const Vec3 a = data.Positions[data.Corners[i]], b = data.Positions[data.Corners[i + 1]];
        // This is twice the triangle's area. Only the shares count, so it isn't halved. It is
        // measured on the mesh's own positions, not on the moved body.
        sum += glm::length(glm::cross(b - a, data.Positions[data.Corners[i + 2]] - a));
        state.Areas.push_back(sum);
    }
}

// ---- what each is ----

void ParticleSystem::BearBehind(Vec3 place, Vec3 velocity, float ago) {
    State& state = *_state;
    RandomSource random = RandomOf(state.Seed, 2, state.ByOthers++);
    const Vec3 own = random.InSphere() * random.Range(Speed.x, Speed.y);
    // Goes back along the flight to where the thing was `ago` seconds before.
    place += random.InSphere() * Shape.Radius - velocity * ago;
    const Mat4 fromWorld = glm::inverse(SpaceToWorld());
    // Mat3 leaves out the shift, which must not touch a velocity. Of 10 metres a second, 1.2 are
    // taken over.
    Add(random, TransformPoint(fromWorld, place), Mat3(fromWorld) * (velocity * Wake + own), 1, ago);
}

void ParticleSystem::Add(RandomSource& random, Vec3 place, Vec3 velocity, float scale, float ago) {
    Particle particle;
    particle.Life = random.Range(Life.x, Life.y);
    particle.Size = random.Range(Size.x, Size.y) * scale;
    particle.Number = random.Value();
    particle.Turn = RandomTurn ? random.Range(0.f, 360.f) : 0;
    particle.Spin = random.Range(Spin.x, Spin.y);
    // Drawn last, so that other tints leave the rest of the particle as it was.
    if (!Tints.empty()) particle.Tint = Tints[size_t(random.Range(0, int(Tints.size())))];
    // In a long frame a particle may have outlived its Life before it is first seen.
    if (int(_state->Particles.size()) >= Most || ago >= particle.Life) return;
    particle.Place = place;
    particle.Velocity = velocity;
    particle.Age = ago;
    // Catches up on the time since birth in one step, so that the particle stands where it would
    // be had it been born on time.
    Flight(Fall(), Drag, ago).Move(particle.Place, particle.Velocity);
    particle.Turn += particle.Spin * ago;
    _state->Particles.push_back(particle);
}

}  // namespace engine
