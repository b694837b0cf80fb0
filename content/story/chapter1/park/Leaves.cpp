/*
 * Hangs a tree's leaves in the air during a film and lets them fall when one of them is touched,
 * also after the film is over. The film's callback hands Rain the place and the seconds since the
 * touch; when it no longer does, Rain counts on by itself, and after 45 seconds the leaves are
 * destroyed. A negative time means that nobody has touched them yet. The movement itself is left
 * to the material, which gets this one value.
 */
#include "content/story/chapter1/park/Leaves.h"

#include "engine/core/Time.h"
#include "engine/render/MeshRenderer.h"

#include <array>

namespace content::park {

using engine::Vec2, engine::Vec3, engine::Vec4, staging::Chance;

/// Films end, and they go on falling.
class Leaves::Rain : public engine::Component {
public:
    std::shared_ptr<engine::Material> Drawn;
    Vec4 Touched{0};        ///< Where; seconds since then in w.
    bool IsFilmed = false;  ///< Somebody else tells the time.

private:
    void OnFrame() override {
        constexpr float Falls = 45;  // seconds
        if (!IsFilmed) Touched.w += engine::Time::Delta();
        // Has to be set anew by the film for each picture. As soon as the film falls silent, the
        // time runs on from the last value it gave.
        IsFilmed = false;
        Drawn->Set("Touched", Touched);
        if (Touched.w > Falls) engine::Destroy(Object());
    }
};

Leaves::Leaves(staging::Screenplay& s, Vec3 middle, float reach, float high, int count, Vec3 one)
    : _in(s), _touched(std::make_shared<Vec4>(one, 1e9f)), _rain(std::make_shared<engine::Ref<Rain>>()) {
    s.Leaves([=, rain = _rain] { *rain = Hang(middle, reach, high, count, one); });
    s.Always([touched = _touched, rain = _rain](float t) {
        // Before Touch the moment lies at 1e9, so the difference is hugely negative and the leaves
        // wait.
        if (*rain) (*rain)->Touched = Vec4(Vec3(*touched), t - touched->w), (*rain)->IsFilmed = true;
    });
}

/// The smallest triangle round a leaf: the shader cuts it out.
static void AddLeaf(engine::MeshData& mesh, Vec3 at) {
    // All three corners get the same position and differ only in their Uvs, so the triangle has no
    // size until the shader spreads it.
    const auto first = uint32_t(mesh.Positions.size());
    for (const Vec2& corner : {Vec2(-0.055f, 0), Vec2(0.5f, 1.45f), Vec2(1.055f, 0)})
        mesh.Positions.push_back(at), mesh.Uvs.push_back(corner), mesh.Normals.push_back(engine::Up);
    mesh.AddTriangle(first, first + 1, first + 2);
}

engine::Ref<Leaves::Rain> Leaves::Hang(Vec3 middle, float reach, float high, int count, Vec3 one) {
    constexpr int Side = 8;  // plots along a side: one sees only some of them at a time
    std::array<engine::MeshData, size_t(Side * Side)> plots;
    for (int i = 0; i < count; ++i) {
        // The root spreads the leaves evenly over the disc; without it they would crowd in the
        // middle. A chance of 0.25 gives half the reach.
        const float away = reach * std::sqrt(Chance(i)), angle = engine::Pi * 2 * Chance(i, 1);
        const Vec3 at =
            i == 0 ? one : middle + Vec3(away * std::sin(angle), 0.4f + high * Chance(i, 2), away * std::cos(angle));
        // Turns -reach to reach into 0 to 8. The clamp is needed for the one leaf that may hang
        // far outside, and 0.999 keeps the edge in plot 7 instead of 8.
        const Vec3 plot = glm::clamp((at - middle) / reach * 0.5f + 0.5f, 0.f, 0.999f) * float(Side);
        AddLeaf(plots[size_t(int(plot.x) * Side + int(plot.z))], at);
    }
    const auto material = engine::Material::Create("HangingLeaves");
    material->TwoSided = true;
    material->Set("Ground", middle.y);
    const auto leaves = engine::NewObject("leaves");
    for (engine::MeshData& plot : plots) {
        if (plot.Positions.empty()) continue;
        const auto shown = engine::NewObject("plot", leaves)->Add<engine::MeshRenderer>();
        shown->Mesh = engine::Mesh::Create(std::move(plot), "leaves");
        shown->Materials = {material};
        shown->CastShadows = engine::Shadows::Off;
    }
    const auto rain = leaves->Add<Rain>();
    // At -1e9 a float is too coarse for the time of one picture to change it, so the leaves wait
    // however long Rain counts.
    rain->Drawn = material, rain->Touched = Vec4(one, -1e9f);
    return rain;
}

void Leaves::Touch() {
    _touched->w = _in.Now;
    // If the film was left before the touch came, the time is still negative; raising it to 0
    // makes them fall all the same. It reads the Ref that the constructor's Leaves has filled, so
    // that one has to run first.
    _in.Leaves([rain = _rain] { (*rain)->Touched.w = std::max((*rain)->Touched.w, 0.f); });
}

}  // namespace content::park
