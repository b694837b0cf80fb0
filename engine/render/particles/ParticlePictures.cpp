/*
 * Turns the particles of systems without meshes into rows of quads for the graphics card, one draw
 * for each run of systems that share a material. Collect picks the systems that the view sees,
 * sorts them by material and hands each run to AddDraw, which puts the particles of all its
 * systems in one order and has Writer make a row of each. Cores is shown the rows in that order
 * and may add a second draw of plates. The lists, the stream and the cores are static and refilled
 * by each call, so two calls must not overlap.
 */
#include "engine/render/particles/ParticlePictures.h"

#include "engine/render/particles/ParticleSystem.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <numbers>

namespace engine {

using namespace detail;

namespace {

/// What the shader gets of a particle; see engine/render/shaders/Particle.glsl.
struct Row {
    // Each Vec3 and the float after it are read as one Float4, so their order here and the offsets
    // in Stream must change together.
    Vec3 Place;
    float Wear;
    Vec3 Right;
    float Heat;
    Vec3 Up;
    float Number;
    uint32_t Color, Side;
};

/// How the particles of a system look at their ages, so that no curve is asked for each of them.
struct Looks {
    static constexpr int Steps = 32;
    struct Look {
        Vec4 Color;
        float Growth, Wear, Heat;
    };
    // One entry for each of the 33 sampled ages, and the last once more: age 1 gives step 32, and
    // At reads the entry after it too.
    std::array<Look, Steps + 2> Ages;

    explicit Looks(const ParticleSettings& settings) {
        for (int i = 0; i <= Steps; ++i) {
            const float age = float(i) / Steps;
            Ages[size_t(i)] = {settings.Colors.At(age), settings.Growth.At(age), settings.Wear.At(age),
                               settings.Heat.At(age)};
        }
        Ages.back() = Ages[Steps];
    }
    // Blends the two nearest samples. Age must lie within 0 and 1: 0.26 gives place 8.32, so 0.32
    // of the way from entry 8 to entry 9.
    Look At(float age) const {
        const float place = age * Steps;
        const auto step = size_t(place);
        const Look &a = Ages[step], &b = Ages[step + 1];
        const float t = place - float(step);
        return {a.Color + (b.Color - a.Color) * t, LerpUnclamped(a.Growth, b.Growth, t),
                LerpUnclamped(a.Wear, b.Wear, t), LerpUnclamped(a.Heat, b.Heat, t)};
    }
};

/// A system that the view sees.
struct Seen {
    const ParticleSystem* System;
    const engine::Material* Material;
    engine::Looks Looks;
    Mat4 ToWorld;
    float Scale;
    // This and Reach are in world space and hold nothing of use until MeasureCloud has run.
    Vec3 Middle{0};  // of the cloud
    float Reach = 0;
};

/// A particle on its way to the graphics card.
struct Sorted {
    // The bits of its depth ahead of the eye, so a larger number is farther away.
    uint32_t Nearness;
    // Index into the systems given to AddDraw.
    uint32_t System;
    const ParticleSystem::Particle* Particle;
    Vec3 Place;
};

struct Axes {
    Vec3 Eye, Right, Up, Forward;
};

VertexStream& Stream() {
    using Kind = VertexStream::Kind;
    static VertexStream stream({{0, Kind::Float4, offsetof(Row, Place)},
                                {1, Kind::Float4, offsetof(Row, Right)},
                                {2, Kind::Float4, offsetof(Row, Up)},
                                {3, Kind::Bytes4, offsetof(Row, Color)},
                                {4, Kind::SignedBytes4, offsetof(Row, Side)}},
                               sizeof(Row), VertexStream::Row::Quad);
    return stream;
}

/// Behind thick smoke nothing needs to be drawn: plates as large as the middles of its puffs fill the depth there
/// first.
class Cores {
public:
    void Begin() { _rows.clear(); }

    /// From far to near. `core` is that of its system.
    void Add(const Row& row, float core, const Axes& camera) {
        constexpr float Behind = 6.5f;  // metres: smoke softens before what is nearer than that, see Particle.glsl
        constexpr float Smallest = 0.02f, Edge = 0.004f;  // of the distance; the edge is two pixels
        constexpr float Glows = 0.02f;
        constexpr uint32_t Opaque = 250;
        // Plates would show through what glows or is thin. The top byte of the colour is its
        // opacity.
        if (core <= 0 || row.Heat > Glows || row.Color >> 24 < Opaque) return;
        const float radius = glm::length(row.Up), ahead = glm::dot(row.Place - camera.Eye, camera.Forward);
        // Wear shrinks the core by its square: at 0.5 a quarter is left. With core 0.6, radius 2,
        // no wear and 10 m ahead, this is 1.2 - 0.04 = 1.16 m.
        const float hides = core * radius * (1 - 3 * row.Wear * row.Wear) - Edge * ahead;
        if (hides < Smallest * ahead || ahead < 1.8f + 1.5f * radius) return;
        // The plate moves away from the eye along the line of sight and grows by the same factor,
        // so it covers the same part of the picture. At 10 m ahead the factor is 1.65. The root of
        // two fits the square into the round core, with its corners on the rim.
        const float farther = 1 + Behind / ahead, side = hides / radius * farther / std::numbers::sqrt2_v<float>;
        Row& plate = _rows.emplace_back(row);
        plate.Place = camera.Eye + (row.Place - camera.Eye) * farther;
        plate.Right *= side;
        plate.Up *= side;
    }

    void Draw(DrawList& list) {
        static const std::shared_ptr<Material> material = Material::Create("SmokeCore");
        if (_rows.empty()) return;
        // Rows came from far to near; turned round, the nearest plates come first and can hide
        // those behind them.
        std::ranges::reverse(_rows);
        DrawItem item;
        // The item gets a bare pointer; the static above keeps the material alive.
        item.Material = material.get();
        item.Stream = &Stream();
        item.Rows = Stream().Write(std::span<const Row>(_rows));
        list.Add(item);
    }

private:
    std::vector<Row> _rows;
};

class Writer {
public:
    Writer(const Seen& seen, const Axes& camera) : _seen(seen), _camera(camera) {}

    Row Write(const Sorted& sorted) const {
        const ParticleSystem::Particle& particle = *sorted.Particle;
        const Looks::Look look = _seen.Looks.At(std::min(particle.Age / particle.Life, 1.f));
        // Right and Up stay empty until Face sets them, and Face may move Place as well.
        Row row{sorted.Place, look.Wear, {}, look.Heat, {}, particle.Number, 0, 0};
        Face(row, particle, particle.Size * look.Growth * _seen.Scale * 0.5f);
        row.Color = PackColor(look.Color * Vec4(particle.Tint));
        // Points from the middle of the cloud to the particle, and is as long as Bulk for the
        // farthest one. It uses the particle's own place, not the one that Face may have moved.
        row.Side = PackNormal((sorted.Place - _seen.Middle) * (_seen.System->Bulk / _seen.Reach));
        return row;
    }

private:
    // Sets the two half axes of the quad; `half` is half its width in world metres.
    void Face(Row& row, const ParticleSystem::Particle& particle, float half) const {
        const ParticleSystem& system = *_seen.System;
        Vec3 right = _camera.Right, up = _camera.Up;
        if (system.Faces == ParticleSettings::Facing::Way) {
            const Vec3 way = Mat3(_seen.ToWorld) * particle.Velocity * system.Streak;
            const float length = glm::length(way);
            // One that hardly moves has no way to be drawn along, and is turned to the camera
            // below.
            if (length > 1e-4f) {
                // The quad trails behind its particle. At 10 m/s and a Streak of 0.03 the way is
                // 0.3 m; with half 0.05 the middle lies 0.15 m back and Up is 0.2 m long, so it
                // reaches from 0.05 m ahead to 0.35 m behind.
                row.Place -= way * 0.5f;
                row.Up = way * (0.5f + half / length);
                // Square to both the way and the line of sight, so the strip shows the eye its
                // broad side.
                row.Right = Normalised(glm::cross(way / length, row.Place - _camera.Eye)) * half;
                return;
            }
        } else if (system.Faces == ParticleSettings::Facing::Turn) {
            const Mat3 turn(_seen.ToWorld * ToMatrix({Vec3(0), FromEuler(system.Turn)}));
            // `half` has the scale in it already, so it is taken out of the axes.
            right = turn[0] / _seen.Scale;
            up = turn[1] / _seen.Scale;
        }
        // Turns the quad within its own plane: at 90 degrees Right becomes up and Up becomes the
        // opposite of right.
        const float turn = Radians(particle.Turn), s = std::sin(turn) * half, c = std::cos(turn) * half;
        row.Right = right * c + up * s;
        row.Up = up * c - right * s;
    }

    const Seen& _seen;
    const Axes& _camera;
};

std::vector<Seen> Systems;
// Between calls both lists still hold pointers from the last one, which may be stale; they are
// cleared before use.
std::vector<Sorted> Order;

/// How large the cloud is and where: its far side lies in its own shade.
void MeasureCloud(Seen& seen) {
    const auto& particles = seen.System->Particles();
    Vec3 sum(0);
    for (const auto& particle : particles) sum += particle.Place;
    // Needs at least one particle; Collect leaves out empty systems.
    const Vec3 middle = sum / float(particles.size());
    // This is a square: the cloud reaches at least 0.1 m before scaling, so a lone particle
    // doesn't make Writer divide by zero.
    float reach = 0.01f;
    for (const auto& particle : particles) reach = std::max(reach, SquaredDistance(particle.Place, middle));
    seen.Middle = TransformPoint(seen.ToWorld, middle);
    seen.Reach = std::sqrt(reach) * seen.Scale;
}

// Light that is added up gives the same sum in any order, so such materials are spared the
// sorting. Only the first pass is asked.
bool IsSorted(const Material& material) {
    return material.Shader()->Code().Source().Passes[0].State.Blend != Blend::Add;
}

// Takes at least one system, and all must have the same material, as only that of the first is
// used.
void AddDraw(std::span<const Seen> systems, const Axes& camera, DrawList& list) {
    Order.clear();
    for (const Seen& seen : systems)
        for (const auto& particle : seen.System->Particles()) {
            const Vec3 place = TransformPoint(seen.ToWorld, particle.Place);
            // What is behind the eye counts as 0. Floats that aren't negative sort by their bits
            // as by their values, so whole numbers can be compared.
            const float ahead = std::max(glm::dot(place - camera.Eye, camera.Forward), 0.f);
            Order.push_back({std::bit_cast<uint32_t>(ahead), uint32_t(&seen - systems.data()), &particle, place});
        }
    const Material& material = *systems.front().Material;
    // Far ones first, so that nearer ones blend over them.
    if (IsSorted(material)) std::ranges::sort(Order, std::greater(), &Sorted::Nearness);

    DrawItem item;
    item.Material = &material;
    item.Stream = &Stream();
    item.Rows = Stream().Take(Order.size());
    auto* row = reinterpret_cast<Row*>(item.Rows.Memory);
    static Cores cores;
    cores.Begin();
    for (const Sorted& sorted : Order) {
        const Seen& seen = systems[sorted.System];
        // Made apart and then copied, so that Cores doesn't read from the stream's memory.
        const Row written = Writer(seen, camera).Write(sorted);
        cores.Add(written, seen.System->Core, camera);
        *row++ = written;
        // The sum of these shares is the mean distance: two particles at 10 and 20 m give 15.
        item.Distance += Distance(sorted.Place, camera.Eye) / float(Order.size());
    }
    list.Add(item);
    cores.Draw(list);
}

}  // namespace

bool ParticlePictures::AddSample(const Material& material, DrawList& list) {
    const std::vector<std::string>& files = material.Shader()->Code().Source().Files;
    // Particle materials are known by this file among the sources of their shader. The material
    // must have a shader.
    if (std::ranges::find(files, "Particle.glsl") == files.end()) return false;
    const Row row{Vec3(0), 0, Right, 0, Up, 0, PackColor(White), 0};
    DrawItem item;
    item.Material = &material;
    item.Stream = &Stream();
    item.Rows = Stream().Write(std::span(&row, 1));
    list.Add(item);
    return true;
}

void ParticlePictures::Collect(const View& view, const Camera& camera, DrawList& list) {
    Systems.clear();
    ParticleSystem::All.ForEach("showing its particles", [&](const ParticleSystem& system) {
        const SceneObject& object = *system.Object();
        // Systems with meshes are drawn by DrawMeshes instead.
        if (!system.Material || !system.Material->Shader() || !system.Meshes.empty() || system.Count() == 0) return;
        if (!(view.Layers >> object.Layer() & 1)) return;
        if (view.Volume.Holds(system.WorldBounds()) == ViewVolume::Answer::Outside) return;
        // Sampling the curves costs 33 lookups of each, so it waits until the system has passed
        // all tests.
        Seen seen{&system, system.Material.get(), Looks(system), system.SpaceToWorld(), 1};
        // Only here do sizes grow with the object, and its height stands for all three directions.
        if (system.In == ParticleSettings::Space::Object) seen.Scale = object.WorldScale().y;
        MeasureCloud(seen);
        Systems.push_back(seen);
    });
    // Brings equal materials together, which the loop below relies on: it ends a run where the
    // pointer changes.
    std::ranges::stable_sort(Systems, {}, &Seen::Material);

    const Quat rotation = camera.Object()->Rotation();
    const Axes axes{view.Eye, rotation * Right, rotation * Up, rotation * Forward};
    for (auto begin = Systems.begin(); begin != Systems.end();) {
        const auto end =
            std::find_if(begin, Systems.end(), [&](const Seen& s) { return s.Material != begin->Material; });
        AddDraw({begin, end}, axes, list);
        begin = end;
    }
}

}  // namespace engine
