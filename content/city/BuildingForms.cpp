#include "content/city/BuildingForms.h"

#include "content/city/Buildings.h"
#include "content/city/Palette.h"

#include <algorithm>

namespace content {

namespace {

using engine::Material, engine::Mesh;

using Outline = std::remove_cvref_t<decltype(std::declval<BuildingDesign>().Outline())>;
constexpr int MaxBoxes = int(std::tuple_size_v<Outline>);

/// Boxes of one metre; the shader gives them their places.
std::shared_ptr<Mesh> BoxStack(int boxes) {
    Facing walls{engine::White, Paint::Wall, 0.6f, 0.6f, 4};
    walls.Glass = 0.4f;
    MeshData stack;
    for (int i = 0; i < boxes; ++i) {
        Masonry box;
        box.Block(Vec3(0), Vec3(1), walls, {palette::PaleRoof});
        for (Vec2& uv : box.Mesh.Uvs) uv = Vec2(i, 0);
        stack.Append(box.Mesh);
    }
    return Mesh::Create(std::move(stack), "boxes");
}

int CountBoxes(const Outline& outline) {
    return int(std::ranges::count_if(outline, [](const BuildingDesign::Box& box) { return box.High.y > 0; }));
}

std::shared_ptr<Material> BoxMaterial() {
    const auto material = WallMaterial(false);
    material->SetKeyword("BOXES", true);
    std::vector<Vec4> corners;
    for (const BuildingDesign& design : BuildingDesigns()) {
        const engine::Bounds whole = design.Mesh(DetailLevel::Near)->Bounds();
        const auto share = [&](Vec3 point) { return (point - whole.Center) / whole.Size(); };
        for (const BuildingDesign::Box& box : design.Outline()) {
            corners.emplace_back(share(box.Low), box.HasAccentRoof);
            corners.emplace_back(share(box.High), 0);
        }
    }
    material->Set("Boxes", std::span<const Vec4>(corners));
    return material;
}

}  // namespace

std::shared_ptr<Material> WallMaterial(bool withWindowFrames) {
    const auto material = Material::Create("Building");
    material->SetByPlace("Wall", [](Vec3 place) -> Vec4 { return WallColorAt(place); });
    material->SetByPlace("Accent", [](Vec3 place) -> Vec4 { return AccentColorAt(place); });
    material->SetByPlace("Seed", [](Vec3 place) { return Vec4(CityMap::ChanceAt(place, 5)); });
    material->SetKeyword("WINDOW_FRAMES", withWindowFrames);
    return material;
}

void SetBuildingForms(game::BuildingRenderer& renderer) {
    for (const BuildingDesign& design : BuildingDesigns()) {
        game::BuildingInstance& forms = renderer.buildingInstances.emplace_back();
        forms.LOD0 = design.Mesh(DetailLevel::Near);
        forms.LOD1 = design.Mesh(DetailLevel::Middle);
        forms.LOD2_Index = CountBoxes(design.Outline()) - 1;
    }
    renderer.LODMaterial = WallMaterial(false);
    for (int boxes = 1; boxes <= MaxBoxes; ++boxes) renderer.LOD2Mesh.push_back(BoxStack(boxes));
    renderer.LOD2Material = BoxMaterial();
}

}  // namespace content
