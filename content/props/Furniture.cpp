#include "content/props/Furniture.h"

#include "content/city/CityMap.h"
#include "content/city/Palette.h"
#include "content/modelling/Inks.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

#include <algorithm>
#include <map>

namespace content {

namespace {

using namespace modelling;
using namespace modelling::ink;

/// Every other face of a cloth.
Solid Striped(Solid cloth) {
    for (size_t i = 1; i < cloth.Faces.size(); i += 2) cloth.Faces[i].Ink = Ink(0xF7F1E4);
    return cloth;
}

/// Granite with a round tree.
void Planter(Model& t) {
    std::vector<Vec3> trough;
    for (const float x : {-1.f, 1.f})
        for (const float z : {-1.f, 1.f}) trough.insert(trough.end(), {{x, 0, z}, {1.25f * x, 0.75f, 1.25f * z}});
    t += Hull(trough, Ink(0xDAD5CB)) + Bar({0, 0.7f, 0}, {0, 1.8f, 0}, 0.09f, Wood);
    t += Crown({0, 2.5f, 0}, {2, 1.9f, 2}, 4, 12, Ink(0x5C9940));
}

/// Papers and fruit under a striped roof.
void Kiosk(Model& t) {
    constexpr Ink light(0xFFE0A0, Finish::Neon);
    Solid walls = Lathe({{1.5f, 0}, {1.5f, 2.5f}}, 6, Ink(0xF1E8D8), 0.5f);
    for (const Side side : {Side::Front, Side::Back}) walls.Decal(side, {-0.65f, 1}, {0.65f, 2.2f}, light, 0.02f);
    t += walls + Striped(Lathe({{2.4f, 2.4f}, {2.3f, 2.7f}, {0.15f, 3.9f}}, 12, Trim)) +
         Lathe({{0.05f, 3.8f}, {0.3f, 4.1f}, {0.05f, 4.4f}}, 6, Gold);
}

/// For two; a parasol of its own stands over it.
void CafeTable(Model& t) {
    t += Lathe({{0.05f, 0}, {0.05f, 0.72f}, {0.5f, 0.73f}, {0.5f, 0.78f}}, 8, Chalk).At(0, 0, 0.35f);
    for (const float side : {-1.f, 1.f})
        t += Box({0.45f, 0.07f, 0.45f}, Wood).At(side * 0.95f, 0.45f, 0.35f) +
             Box({0.06f, 0.5f, 0.45f}, Wood).At(side * 1.17f, 0.5f, 0.35f) +
             Box({0.06f, 0.45f, 0.06f}, Iron).At(side * 0.95f, 0, 0.35f);
}

void FlowerBox(Model& t) {
    t += Box({2.2f, 0.5f, 0.7f}, Ink(0xB97B52));
    for (int i = 0; i < 4; ++i) t += Rock({0.75f, 0.5f, 0.7f}, i + 3, Trim, 8).At(-0.8f + 0.53f * i, 0.62f, 0);
}

void LifeguardTower(Model& t) {
    for (const float x : {-1.f, 1.f})
        for (const float z : {-1.f, 1.f}) t += Bar({x * 1.5f, 0, z * 1.5f}, {x, 2.4f, z}, 0.09f, Chalk);
    Solid cabin = Box({-1.5f, 2.4f, -1.4f}, {1.5f, 4.6f, 1.4f}, Trim);
    cabin.Decal(Side::Back, {-1, 3.2f}, {1, 4.2f}, Dark, 0.02f);
    t += cabin + Lathe({{2.5f, 4.5f}, {0.1f, 5.6f}}, 4, Chalk, 0.5f);
}

/// Its arm reaches over the lane; drivers see it from +z.
void Signal(Model& t) {
    constexpr float arm = 6.4f, height = 5.8f;
    t += Bar({0, 0, 0}, {0, height + 0.2f, 0}, 0.11f, Iron, t.Count(6, 3)) +
         Bar({0, height, 0}, {arm, height + 0.1f, 0}, 0.07f, Iron, t.Count(4, 3));
    Solid box = Box({arm - 0.25f, height - 1.1f, -0.15f}, {arm + 0.2f, height + 0.15f, 0.2f}, Dark);
    constexpr Ink lamps[] = {Ink(0x2BD46A, Finish::Signal), Ink(0xFFB020, Finish::Signal),
                             Ink(0xFF3020, Finish::Signal)};
    for (int i = 0; i < 3; ++i) {
        const float y = height - 0.95f + 0.39f * i;
        box.Decal(Side::Front, {arm - 0.17f, y}, {arm + 0.12f, y + 0.29f}, lamps[i], 0.02f);
    }
    t += box;
}

/// A line of small flags from lamp to lamp, across the avenue.
void Pennants(Model& t) {
    constexpr int Flags = 15;
    constexpr float Half = 8.8f;
    constexpr Ink colors[] = {Ink(0xF2B238, Finish::Cloth), Ink(0xF7F1E4, Finish::Cloth), Ink(0xE05C42, Finish::Cloth),
                              Ink(0x2AA0A0, Finish::Cloth)};
    const auto at = [](float share) { return Vec3(0, 5.3f + 1.1f * share * share, share * Half); };
    for (int i = 0; i < Flags; ++i) {
        const float from = 2 * float(i) / Flags - 1, to = from + 2.f / Flags;
        const Vec3 a = at(from), b = at(to), in = (b - a) * 0.14f;
        t += Sheet({a + in, b - in, (a + b) / 2.f - Vec3(0, 0.95f, 0)}, colors[i % 4]);
        if (i % 3 == 0 && t.IsNear()) t += Bar(a, at(from + 6.f / Flags), 0.018f, Iron, 3);
    }
}

}  // namespace

const FurnitureDesign& DesignOf(Furniture kind) {
    using engine::Bounds;
    static constexpr Bounds planter[] = {{{0, 0.4f, 0}, {1.15f, 0.4f, 1.15f}}, {{0, 2.2f, 0}, {0.7f, 1.4f, 0.7f}}},
                            kiosk[] = {{{0, 1.3f, 0}, {1.3f, 1.3f, 1.3f}}, {{0, 3, 0}, {1.6f, 0.6f, 1.6f}}},
                            table[] = {{{0, 0.4f, 0.35f}, {1.2f, 0.4f, 0.4f}}},
                            flowers[] = {{{0, 0.45f, 0}, {1.1f, 0.45f, 0.35f}}},
                            tower[] = {{{0, 1.2f, 0}, {1.4f, 1.2f, 1.4f}}, {{0, 3.7f, 0}, {1.6f, 1.3f, 1.6f}}},
                            signal[] = {{{0, 3, 0}, {0.12f, 3, 0.12f}}, {{3.3f, 5.8f, 0}, {3.3f, 0.3f, 0.15f}}};
    // clang-format off
    static constexpr FurnitureDesign designs[] = {
        {Planter,        60, 260, true,  planter},
        {Kiosk,          70, 350, true,  kiosk},
        {CafeTable,      40, 130, false, table},
        {FlowerBox,      40, 160, false, flowers},
        {LifeguardTower, 80, 600, true,  tower},
        {Signal,         60, 300, true,  signal},
        {Pennants,       70, 170, true,  {}},
    };
    // clang-format on
    static_assert(std::size(designs) == size_t(Furniture::Count));
    return designs[size_t(kind)];
}

std::shared_ptr<engine::Mesh> FurnitureDesign::Mesh(DetailLevel level) const {
    static std::map<std::pair<const FurnitureDesign*, DetailLevel>, std::shared_ptr<engine::Mesh>> meshes;
    std::shared_ptr<engine::Mesh>& mesh = meshes[{this, level}];
    if (!mesh) {
        const DetailScope scope(level);
        Model model;
        Build(model);
        mesh = engine::Mesh::Create(model.Mesh(), "furniture");
    }
    return mesh;
}

std::shared_ptr<engine::Material> FurnitureMaterial() {
    static const std::shared_ptr<engine::Material> material = [] {
        const auto made = engine::Material::Create("Model", "furniture");
        made->SetKeyword("PLACE", true);
        made->SetKeyword("MATTE", true);
        made->SetByPlace("Trim", [](Vec3 place) -> engine::Vec4 {
            return palette::Choose(palette::Accents, CityMap::ChanceAt(place, 8));
        });
        return made;
    }();
    return material;
}

}  // namespace content
