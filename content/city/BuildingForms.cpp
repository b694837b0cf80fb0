/*
 * Gives the renderer each building design in three forms: a near mesh, a middle mesh and, for far
 * ones, a stack of plain boxes that a shader shapes. SetBuildingForms adds one instance per design
 * and the stacks of one to four boxes; BoxMaterial packs outlines, wall looks and window fields
 * into two arrays for those boxes. Both go through BuildingDesigns in the same order, so a
 * design's index also finds its entries in the arrays. The shared materials are made on first use
 * and then kept.
 */
#include "content/city/BuildingForms.h"

#include "content/city/Buildings.h"
#include "content/destruction/FallingBuilding.h"

#include <algorithm>
#include <map>

namespace content {

namespace {

using engine::Material, engine::Mesh;

using Outline = std::remove_cvref_t<decltype(std::declval<BuildingDesign>().Outline())>;
constexpr int MaxBoxes = int(std::tuple_size_v<Outline>);

/// Boxes of one metre; the shader gives them their places and their looks.
std::shared_ptr<Mesh> BoxStack(int boxes) {
    MeshData stack;
    for (int i = 0; i < boxes; ++i) {
        Masonry box;
        box.Block(Vec3(0), Vec3(1), {});
        // Each corner carries the number of its box in u, by which the shader can tell the boxes
        // apart.
        for (Vec2& uv : box.Mesh.Uvs) uv = Vec2(i, 0);
        stack.Append(box.Mesh);
    }
    return Mesh::Create(std::move(stack), "boxes");
}

int CountBoxes(const Outline& outline) {
    // A design fills as many slots as it needs; a slot whose top is not above the ground counts as
    // empty.
    return int(std::ranges::count_if(outline, [](const BuildingDesign::Box& box) { return box.High.y > 0; }));
}

/// The largest triangle of the look that covers most of what one sees: the place of its corners. `counts` chooses among
/// triangles by their middle and their normal.
template <class Counts>
size_t FindLargest(const MeshData& mesh, Counts counts) {
    struct Look {
        float Area = 0, Largest = 0;
        size_t Example = 0;
    };
    std::map<std::pair<std::array<float, 4>, MeshData::Traits>, Look> looks;  // by colour and details
    for (size_t i = 0; i + 2 < mesh.Corners.size(); i += 3) {
        const uint32_t corner = mesh.Corners[i];
        const Vec3 a = mesh.Positions[corner], b = mesh.Positions[mesh.Corners[i + 1]],
                   c = mesh.Positions[mesh.Corners[i + 2]];
        if (!counts((a + b + c) / 3.f, mesh.Normals[corner])) continue;
        const Color color = mesh.Colors[corner];
        Look& look = looks[{{color.r, color.g, color.b, color.a}, mesh.Details[corner]}];
        // The cross product gives twice the area, which does not matter for comparing.
        const float area = glm::length(glm::cross(b - a, c - a));
        look.Area += area;
        if (area > look.Largest) look.Largest = area, look.Example = i;
    }
    const auto most = std::ranges::max_element(looks, {}, [](const auto& entry) { return entry.second.Area; });
    // When no triangle counts, the first one of the mesh serves, so the mesh must not be empty.
    return most == looks.end() ? 0 : most->second.Example;
}

/// Colour, details and the metres of a window's field, as the shader wants them.
void AddFacade(const MeshData& mesh, std::vector<Vec4>& facades) {
    const uint32_t* const corners =
        &mesh.Corners[FindLargest(mesh, [](Vec3, Vec3 normal) { return std::abs(normal.z) > 0.9f; })];
    const uint32_t wall = corners[0];
    facades.push_back(mesh.Colors[wall]);
    const MeshData::Traits& details = mesh.Details[wall];
    for (size_t i = 0; i < 8; i += 4)
        facades.push_back(Vec4(details[i], details[i + 1], details[i + 2], details[i + 3]) / 255.f);

    // The texture coordinates count windows, so metres divided by count give one field: 32 m over
    // 8 windows are 4 m. An axis along which the count hardly changes is skipped, which also
    // avoids dividing by zero, and stays at 4 m unless the other corner supplies it.
    Vec2 field(4);
    for (const uint32_t other : {corners[1], corners[2]}) {
        const Vec3 way = glm::abs(mesh.Positions[other] - mesh.Positions[wall]);
        const Vec2 count = glm::abs(mesh.Uvs[other] - mesh.Uvs[wall]);
        if (count.x > 0.5f) field.x = std::max(way.x / count.x, 1.f);
        if (count.y > 0.5f) field.y = std::max(way.y / count.y, 1.f);
    }
    facades.emplace_back(field, 0, 0);
}

std::shared_ptr<Material> BoxMaterial() {
    std::vector<Vec4> boxes, facades;
    for (const BuildingDesign& design : BuildingDesigns()) {
        const engine::Bounds whole = design.Mesh(DetailLevel::Near)->Bounds();
        const MeshData& mesh = design.Mesh(DetailLevel::Middle)->Data();
        AddFacade(mesh, facades);
        for (const BuildingDesign::Box& box : design.Outline()) {
            // Shares of the near mesh's bounds, from -0.5 to 0.5. With the roof colour below, each
            // of the four slots takes three entries, empty ones too, so that every design takes
            // twelve.
            for (const Vec3& corner : {box.Low, box.High})
                boxes.emplace_back((corner - whole.Min()) / whole.Size() - 0.5f, box.IsSpire);
            // A pitched roof may rise above its box, hence the 4 m of room over the top.
            const size_t roof = FindLargest(mesh, [&](Vec3 middle, Vec3 normal) {
                if (box.IsSpire) return middle.y > (box.Low.y + box.High.y) / 2;
                return normal.y > 0.5f && middle.y > box.High.y - 0.1f && middle.y < box.High.y + 4;
            });
            boxes.push_back(mesh.Colors[mesh.Corners[roof]]);
        }
    }
    const auto material = WallMaterial(false);
    material->SetKeyword("BOXES", true);
    material->Set("Boxes", std::span<const Vec4>(boxes));
    material->Set("Facades", std::span<const Vec4>(facades));
    return material;
}

}  // namespace

std::shared_ptr<Material> WallMaterial(bool withWindowFrames) {
    const auto material = Material::Create("Building");
    material->SetByPlace("Wall", [](Vec3 place) -> Vec4 { return WallColorAt(place); });
    material->SetByPlace("Accent", [](Vec3 place) -> Vec4 { return AccentColorAt(place); });
    material->SetByPlace("Seed", [](Vec3 place) { return Vec4(CityMap::ChanceAt(place, 5)); });
    material->SetKeyword("WINDOW_FRAMES", withWindowFrames);
    material->SetKeyword("SHOPS", withWindowFrames);
    return material;
}

const std::shared_ptr<Material>& NearWalls() {
    static const std::shared_ptr<Material> walls = [] {
        const auto material = WallMaterial(true);
        // Shop triangles lie in a submesh of their own, see PutShopsApart, and ShopFronts is the
        // material for them.
        material->SetKeyword("SHOPS", false);
        return material;
    }();
    return walls;
}

const std::shared_ptr<Material>& ShopFronts() {
    static const std::shared_ptr<Material> shops = [] {
        const auto material = WallMaterial(true);
        material->SetQueue(Material::Opaque + 1);  // after all walls: many are behind one
        return material;
    }();
    return shops;
}

const std::shared_ptr<Material>& FarWalls() {
    static const std::shared_ptr<Material> walls = BoxMaterial();
    return walls;
}

void SetBuildingForms(game::BuildingRenderer& renderer) {
    for (const BuildingDesign& design : BuildingDesigns()) {
        game::BuildingInstance& forms = renderer.buildingInstances.emplace_back();
        forms.LOD0 = design.Mesh(DetailLevel::Near);
        forms.LOD1 = design.Mesh(DetailLevel::Middle);
        // LOD2Mesh below holds the stack of n boxes at n - 1: the needle has three boxes and takes
        // index 2.
        forms.LOD2_Index = CountBoxes(design.Outline()) - 1;
        // The index comes from the address in the table, so the loop must keep a reference, not a
        // copy.
        forms.DESTRUCTION = FallingBuilding::TemplateOf(int(&design - BuildingDesigns().data()));
    }
    renderer.LODMaterial = NearWalls();
    renderer.ShopMaterial = ShopFronts();
    for (int boxes = 1; boxes <= MaxBoxes; ++boxes) renderer.LOD2Mesh.push_back(BoxStack(boxes));
    renderer.LOD2Material = FarWalls();
}

}  // namespace content
