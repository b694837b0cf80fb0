#include "content/foes/Foes.h"
#include "content/modelling/Assembly.h"
#include "content/story/chapter3/statue/Statue.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"

namespace content::statue {

using engine::Ref, engine::SceneObject, engine::Vec2;

namespace {

constexpr int Along = 96, Around = 44;
constexpr float Length = 150, Height = 30;  // metres

/// Its outline from behind to before it, for a wave that is 1 high: as a swell, and as it breaks.
constexpr Vec2 Swell[] = {{-2.6f, -0.1f}, {-1.9f, 0.1f},  {-1.2f, 0.34f}, {-0.6f, 0.7f},  {-0.1f, 0.96f},
                          {0.15f, 1},     {0.36f, 0.94f}, {0.5f, 0.84f},  {0.62f, 0.72f}, {0.74f, 0.6f},
                          {0.9f, 0.42f},  {1.1f, 0.25f},  {1.5f, 0.08f},  {2.2f, -0.1f}};
constexpr Vec2 Breaks[] = {{-2.6f, -0.1f}, {-1.8f, 0.12f}, {-1.1f, 0.38f}, {-0.5f, 0.76f}, {-0.02f, 1.0f},
                           {0.3f, 1.05f},  {0.6f, 0.96f},  {0.82f, 0.76f}, {0.66f, 0.82f}, {0.44f, 0.83f},
                           {0.22f, 0.66f}, {0.2f, 0.36f},  {0.5f, 0.1f},   {1.5f, -0.1f}};

template <size_t N>
Vec2 On(const Vec2 (&line)[N], float share) {
    const float at = share * float(N - 1);
    const int i = std::clamp(int(at), 0, int(N) - 2);
    const float t = at - float(i);
    const auto p = [&](int k) { return line[std::clamp(k, 0, int(N) - 1)]; };
    const Vec2 a = p(i - 1), b = p(i), c = p(i + 1), d = p(i + 2);
    return 0.5f * (2.f * b + (c - a) * t + (2.f * a - 5.f * b + 4.f * c - d) * t * t +
                   (3.f * b - a - 3.f * c + d) * t * t * t);
}

engine::MeshData WaveMesh() {
    engine::MeshData mesh;
    for (int x = 0; x <= Along; ++x)
        for (int i = 0; i <= Around; ++i) {
            const float along = float(x) / Along * 2 - 1, around = float(i) / Around;
            const float tall = std::pow(std::max(std::cos(along * engine::Pi / 2), 0.f), 1.3f) *
                               (1 + 0.05f * std::sin(along * 11 + 1));
            const float breaks = engine::Clamp01(1.5f * tall - 0.35f) * (0.86f + 0.14f * std::sin(along * 17));
            const Vec2 out = glm::mix(On(Swell, around), On(Breaks, around), breaks) * Vec2(0.45f + 0.55f * tall, tall);
            mesh.Positions.push_back({along * Length / 2, out.y * Height - 0.4f, out.x * Height - 10 * along * along});
            mesh.Uvs.push_back({along, around});
        }
    const uint32_t row = Around + 1;
    for (uint32_t x = 0; x < Along; ++x)
        for (uint32_t i = 0; i < Around; ++i) {
            const uint32_t a = x * row + i, b = a + row;
            mesh.AddTriangle(a, a + 1, b + 1);
            mesh.AddTriangle(a, b + 1, b);
        }
    mesh.RecalculateNormals();
    return mesh;
}

}  // namespace

Ref<SceneObject> PutWave(const Ref<SceneObject>& stage) {
    const Ref<SceneObject> wave = engine::NewObject("wave", stage);
    const auto renderer = wave->Add<engine::MeshRenderer>();
    renderer->Mesh = engine::Mesh::Create(WaveMesh(), "wave");
    renderer->Materials = {engine::Material::Create("StandingWave")};
    return wave;
}

void Raise(SceneObject& wave, float share) {
    constexpr float Heads = 130, Runs = 30;  // degrees: away from the infant, and the sun shines through it; metres
    wave.SetActive(share > 0);
    const float height = std::max(staging::Eased(share * 0.5f + 0.05f) * 2, 0.01f);
    const engine::Quat turn = engine::FromEuler(0, Heads, 0);
    wave.SetPose({Wave + turn * engine::Forward * (std::min(share, 1.f) - 1) * Runs, turn});
    wave.SetLocalScale(Vec3(0.6f + 0.4f * height, height, 0.5f + 0.5f * height));
}

Ref<SceneObject> PutGull(const Ref<SceneObject>& stage) {
    static const modelling::Surfaces surfaces("gull");
    modelling::Model model;
    foes::Gull(model);
    const Ref<SceneObject> gull = engine::NewObject("gull", stage);
    modelling::Assemble(model, surfaces, gull.Raw());
    gull->SetLocalScale(1.5f);
    return gull;
}

/// It has seen a fish, folds its wings and falls. One sees its back.
void Dive(SceneObject& gull, float seconds) {
    const float folds = staging::Eased((seconds + 0.9f) / 0.8f), beat = std::sin(seconds * 13) * (1 - folds);
    const float falls = std::max(seconds + 0.7f, 0.f);
    const Vec3 ahead(-0.47f, 0, -0.88f), toUs(0.88f, 0, -0.47f);
    const engine::Quat glides = engine::LookRotation(ahead),
                       dives = engine::LookRotation(ahead * 0.6f - engine::Up * 0.8f, toUs + engine::Up * 0.35f);
    gull.SetPose({Gull + ahead * (5 * seconds) + engine::Up * (9 * (0.49f - falls * falls)),
                  engine::Slerp(glides, dives, folds)});
    for (SceneObject* part : gull.Children().front()->Children()) {
        const float side = part->Name == "wing left" ? -1.f : part->Name == "wing right" ? 1.f : 0.f;
        if (side == 0) continue;
        part->SetLocalRotation(engine::FromEuler(0, side * -14 * folds, side * (30 * beat + 14 * folds)));
        for (SceneObject* tip : part->Children())
            tip->SetLocalRotation(engine::FromEuler(0, side * 62 * folds, side * (22 * beat - 10 * folds)));
    }
}

}  // namespace content::statue
