#include "content/story/chapter1/park/Leaves.h"

#include "engine/core/Time.h"
#include "engine/render/MeshRenderer.h"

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
        IsFilmed = false;
        Drawn->Set("Touched", Touched);
        if (Touched.w > Falls) engine::Destroy(engine::Ref<engine::SceneObject>(Object()));
    }
};

Leaves::Leaves(staging::Screenplay& s, Vec3 middle, float reach, float high, int count, Vec3 one)
    : _in(s), _touched(std::make_shared<Vec4>(one, 1e9f)), _rain(std::make_shared<engine::Ref<Rain>>()) {
    s.Leaves([=, rain = _rain] { *rain = Hang(middle, reach, high, count, one); });
    s.Always([touched = _touched, rain = _rain](float t) {
        if (*rain) (*rain)->Touched = Vec4(Vec3(*touched), t - touched->w), (*rain)->IsFilmed = true;
    });
}

engine::Ref<Leaves::Rain> Leaves::Hang(Vec3 middle, float reach, float high, int count, Vec3 one) {
    engine::MeshData mesh;
    for (int i = 0; i < count; ++i) {
        const float away = reach * std::sqrt(Chance(i)), angle = engine::Pi * 2 * Chance(i, 1);
        const Vec3 at =
            i == 0 ? one : middle + Vec3(away * std::sin(angle), 0.4f + high * Chance(i, 2), away * std::cos(angle));
        const auto first = uint32_t(mesh.Positions.size());
        for (const Vec2& corner : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)})
            mesh.Positions.push_back(at), mesh.Uvs.push_back(corner), mesh.Normals.push_back(engine::Up);
        mesh.AddTriangle(first, first + 1, first + 2), mesh.AddTriangle(first, first + 2, first + 3);
    }
    const auto leaves = engine::NewObject("leaves")->Add<engine::MeshRenderer>();
    leaves->Mesh = engine::Mesh::Create(std::move(mesh), "leaves");
    const auto material = engine::Material::Create("HangingLeaves");
    material->TwoSided = true;
    material->Set("Ground", middle.y);
    leaves->Materials = {material};
    leaves->CastShadows = engine::Shadows::Off;
    const auto rain = leaves->Object()->Add<Rain>();
    rain->Drawn = material, rain->Touched = Vec4(one, -1e9f);
    return rain;
}

void Leaves::Touch() {
    _touched->w = _in.Now;
    _in.Leaves([rain = _rain] { (*rain)->Touched.w = std::max((*rain)->Touched.w, 0.f); });
}

}  // namespace content::park
