/*
 * Models a breaking wave as one mesh and poses it for a given moment. WaveMesh sweeps an outline
 * along the crest, blending from a plain swell at the ends to a breaking one in the middle.
 * PutStandingWave hangs that mesh into the scene, and RaiseStandingWave is then called with a
 * growing share to bring the wave closer and lift it.
 */
#include "content/effects/StandingWave.h"

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"

#include <cmath>

namespace content {

using engine::Ref, engine::SceneObject, engine::Vec2, engine::Vec3;

namespace {

constexpr int Along = 96, Around = 44;
constexpr float Length = 150, Height = 30;  // metres

/// Its outline from behind to before it, for a wave that is 1 high: as a swell, and as it breaks.
constexpr Vec2 Swell[] = {{-2.6f, -0.1f}, {-1.9f, 0.1f},  {-1.2f, 0.34f}, {-0.6f, 0.7f},  {-0.1f, 0.96f},
                          {0.15f, 1},     {0.36f, 0.94f}, {0.5f, 0.84f},  {0.62f, 0.72f}, {0.74f, 0.6f},
                          {0.9f, 0.42f},  {1.1f, 0.25f},  {1.5f, 0.08f},  {2.2f, -0.1f}};
// Has as many points as Swell, and they belong together in pairs: the two are blended at the same
// share, so a point added to one needs its partner in the other.
constexpr Vec2 Breaks[] = {{-2.6f, -0.1f}, {-1.8f, 0.12f}, {-1.1f, 0.38f}, {-0.5f, 0.76f}, {-0.02f, 1.0f},
                           {0.3f, 1.05f},  {0.6f, 0.96f},  {0.82f, 0.76f}, {0.66f, 0.82f}, {0.44f, 0.83f},
                           {0.22f, 0.66f}, {0.2f, 0.36f},  {0.5f, 0.1f},   {1.5f, -0.1f}};

template <size_t N>
Vec2 On(const Vec2 (&line)[N], float share) {
    const float at = share * float(N - 1);
    // At most the last but one point, so that a share of 1 ends at t = 1 on the last point instead
    // of starting beyond it.
    const int i = std::clamp(int(at), 0, int(N) - 2);
    const float t = at - float(i);
    const auto p = [&](int k) { return line[std::clamp(k, 0, int(N) - 1)]; };
    const Vec2 a = p(i - 1), b = p(i), c = p(i + 1), d = p(i + 2);
    // A Catmull-Rom curve: it passes through b at t = 0 and through c at t = 1. At both ends of
    // the line the missing neighbour is the end point itself.
    return 0.5f * (2.f * b + (c - a) * t + (2.f * a - 5.f * b + 4.f * c - d) * t * t +
                   (3.f * b - a - 3.f * c + d) * t * t * t);
}

engine::MeshData WaveMesh() {
    engine::MeshData mesh;
    for (int x = 0; x <= Along; ++x)
        for (int i = 0; i <= Around; ++i) {
            const float along = float(x) / Along * 2 - 1, around = float(i) / Around;
            // The cosine may fall just below 0 at the ends through rounding, and a negative base
            // with this exponent would give NaN.
            const float tall = std::pow(std::max(std::cos(along * engine::Pi / 2), 0.f), 1.3f) *
                               (1 + 0.05f * std::sin(along * 11 + 1));
            // No breaking where the wave is lower than about 0.23, and the full amount from 0.9
            // on, apart from the ripple.
            const float breaks = engine::Clamp01(1.5f * tall - 0.35f) * (0.86f + 0.14f * std::sin(along * 17));
            const Vec2 out = glm::mix(On(Swell, around), On(Breaks, around), breaks) * Vec2(0.45f + 0.55f * tall, tall);
            // Sinks the ends 0.4 m below the water and bends them back by 10 m, so the crest forms
            // an arc.
            mesh.Positions.push_back({along * Length / 2, out.y * Height - 0.4f, out.x * Height - 10 * along * along});
            mesh.Uvs.push_back({along, around});
        }
    const uint32_t row = Around + 1;
    for (uint32_t x = 0; x < Along; ++x)
        for (uint32_t i = 0; i < Around; ++i) {
            // Each column has `row` points, so b is the same point of the outline one column
            // further along.
            const uint32_t a = x * row + i, b = a + row;
            mesh.AddTriangle(a, a + 1, b + 1);
            mesh.AddTriangle(a, b + 1, b);
        }
    mesh.RecalculateNormals();
    return mesh;
}

}  // namespace

Ref<SceneObject> PutStandingWave(const Ref<SceneObject>& parent) {
    // Shared by all waves; each gets a material of its own.
    static const std::shared_ptr<engine::Mesh> mesh = engine::Mesh::Create(WaveMesh(), "standing wave");
    const Ref<SceneObject> wave = engine::NewObject("wave", parent);
    const auto renderer = wave->Add<engine::MeshRenderer>();
    renderer->Mesh = mesh;
    renderer->Materials = {engine::Material::Create("StandingWave")};
    return wave;
}

void RaiseStandingWave(SceneObject& wave, const WavePlace& place, float share) {
    constexpr float Runs = 30;  // metres
    wave.SetActive(share > 0);
    // Share 1 reaches just 0.55 of the curve below, near its steepest part, so the wave is still
    // in motion when it arrives.
    const float rises = engine::Clamp01(share * 0.5f + 0.05f);  // it would go on
    // Twice a smooth step from 0 to 1: share 0.5 gives a height of 0.33, share 1 gives 1.19. The
    // lower limit keeps the scale from collapsing to 0.
    const float height = std::max(2 * rises * rises * rises * (10 + rises * (6 * rises - 15)), 0.01f);
    const engine::Quat turn = engine::FromEuler(0, place.Heads, 0);
    // At share 0.5 it is still 15 m behind its place, times Size. Past 1 it comes no further,
    // though it goes on growing until 1.9.
    wave.SetPose({place.At + turn * engine::Forward * ((std::min(share, 1.f) - 1) * Runs * place.Size), turn});
    wave.SetLocalScale(Vec3(0.6f + 0.4f * height, height, 0.5f + 0.5f * height) * place.Size);
}

}  // namespace content
