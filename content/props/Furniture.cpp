/*
 * Holds the designs of the street furniture: a function for each kind builds it from solids, and
 * the table in `DesignOf` joins it to its name, distances and collision boxes. `Make` runs such a
 * function at one level of detail, `Mesh` turns the result into a mesh and keeps it, and
 * `PropMaterial` keeps one material per kind. Many of the functions ask the model how near it is
 * and leave out small parts. The collision boxes are separate numbers, so a change to a shape may
 * need a change to its boxes.
 */
#include "content/props/Furniture.h"

#include "content/city/CityMap.h"
#include "content/city/Palette.h"
#include "content/modelling/Inks.h"
#include "content/props/Props.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

#include <array>
#include <map>

namespace content {

namespace {

using namespace modelling;
using namespace modelling::ink;

engine::Vec4 LeafColor(Vec3 place) { return palette::Choose(palette::Leaves, CityMap::ChanceAt(place, 8)); }
engine::Vec4 AccentColor(Vec3 place) { return palette::Choose(palette::Accents, CityMap::ChanceAt(place, 8)); }

/// Every other face of a cloth.
Solid Striped(Solid cloth) {
    // Colours odd faces, so an even number of sides is what keeps stripes running up from ring to
    // ring: with the kiosk's 12, faces 1 and 13 lie in one column.
    for (size_t i = 1; i < cloth.Faces.size(); i += 2) cloth.Faces[i].Ink = Ink(0xF7F1E4);
    return cloth;
}

/// Three walls of boards, hollow inside; the fourth one looks out at the back.
void AddHut(Model& t, Vec3 low, Vec3 high, Ink ink) {
    constexpr float Thick = 0.12f;
    t.Piece("wall", Box({low.x, low.y, high.z - Thick}, high, ink), 3, Timber);
    // The side walls stop one thickness short at both ends, so they meet the front wall and the
    // one from `BackOf` without overlapping: in a stall they run from z -2.38 to 2.38.
    t.Piece("wall", Box({low.x, low.y, low.z + Thick}, {low.x + Thick, high.y, high.z - Thick}, ink), 2, Timber);
    t.Piece("wall", Box({high.x - Thick, low.y, low.z + Thick}, {high.x, high.y, high.z - Thick}, ink), 2, Timber);
}
// A separate solid, so that callers can draw on it before it is added. Its 0.12 has to equal
// `Thick` in `AddHut`, or the corners gap or overlap.
Solid BackOf(Vec3 low, Vec3 high, Ink ink) { return Box(low, {high.x, high.y, low.z + 0.12f}, ink); }

std::vector<Vec2> Circle(Vec2 middle, float radius, int corners = 8) {
    std::vector<Vec2> circle;
    for (int i = 0; i < corners; ++i) {
        const float angle = float(i) * FullTurn / float(corners);
        circle.push_back(middle + radius * Vec2(std::sin(angle), std::cos(angle)));
    }
    return circle;
}

/// Granite with a round tree.
void Planter(Model& t) {
    constexpr Ink granite(0xDAD5CB);
    std::vector<Vec3> trough;
    for (const float x : {-1.f, 1.f})
        for (const float z : {-1.f, 1.f}) trough.insert(trough.end(), {{x, 0, z}, {1.25f * x, 0.75f, 1.25f * z}});
    t.Piece("trough", Hull(trough, granite), 6, Ink(0x6B5240));
    if (!t.IsFar()) {  // one sits on its rim; within grow herbs
        t.Piece("rim", Box({-1.32f, 0.72f, -1.32f}, {1.32f, 0.82f, 1.32f}, Timber), 2, Timber);
        t.Piece("herbs",
                Hull(Both({{0.95f, 0.8f, -0.95f}, {0.95f, 0.8f, 0.95f}, {0.6f, 1.05f, 0.5f}, {0.7f, 1, -0.6f}}),
                     Ink(0x6A9A45)));
    }
    t.Piece("trunk", Bar({0, 0.7f, 0}, {0, 1.8f, 0}, 0.09f, Wood));
    t.Piece("leaves", Crown({0, 2.5f, 0}, {2, 1.9f, 2}, 4, 12, Leaf), 5, Leaf.Shade(0.8f));
}

constexpr Ink Goods[] = {Coral, Gold, Teal, Ink(0xF7F1E4), Navy};

/// Papers all round, and two windows under a striped roof.
void Kiosk(Model& t) {
    constexpr Ink light(0xFFD898, Finish::Neon);
    for (int i = 0; i < 6; ++i) {
        const bool isWindow = i % 3 == 0;
        // Six walls make a hexagon whose outer faces lie 1.3 m from the middle. Its sides are 2 x
        // 1.3 x tan 30° = 1.5 m long, which is the width of a wall: change one number alone and
        // the corners open or cross.
        Solid wall = Box({-0.75f, 0, 1.2f}, {0.75f, 2.5f, 1.3f}, Ink(0xF1E8D8));
        if (isWindow) wall.Decal(Side::Front, {-0.65f, 1}, {0.65f, 2.2f}, light, 0.02f);
        for (int paper = 0; paper < (t.IsNear() ? isWindow ? 3 : 6 : 0); ++paper) {
            const Vec2 corner(-0.6f + 0.42f * float(paper % 3), isWindow ? 1.02f : 0.85f + 0.62f * float(paper / 3));
            // Papers side by side are 2 places apart in `Goods` and those above each other 7,
            // neither a multiple of 5, so neighbours on a wall differ in colour. Paper 3 on wall 1
            // takes (6 + 1 + 1) % 5 = 3.
            const Ink ink = Goods[(paper * 2 + i + paper / 3) % 5];
            wall.Decal(Side::Front, corner, corner + Vec2(0.35f, isWindow ? 0.36f : 0.5f), ink, 0.015f);
        }
        t.Piece("wall", wall.Turn(0, 60 * i, 0), 2, Timber);
        if (isWindow) t.Piece("counter", Box({-0.8f, 0.9f, 1.25f}, {0.8f, 1, 1.6f}, Timber).Turn(0, 60 * i, 0));
    }
    // Paving, dark where it meets the walls: it ties them to the ground, also in the shade.
    if (t.IsNear()) t.Piece("stays foot", Band({0, 0.03f, 0}, 1.2f, 2.2f, 12, Ink(0xCCC4B8)));
    t.Piece("roof", Striped(Lathe({{2.4f, 2.4f}, {2.3f, 2.7f}, {0.15f, 3.9f}}, 12, Trim)), 6, Timber);
    t.Piece("knob", Lathe({{0.05f, 3.8f}, {0.3f, 4.1f}, {0.05f, 4.4f}}, 6, Gold));
}

/// For two; a parasol of its own stands over it.
void CafeTable(Model& t) {
    t.Piece("table", Lathe({{0.05f, 0}, {0.05f, 0.72f}, {0.5f, 0.73f}, {0.5f, 0.78f}}, 8, Chalk).At(0, 0, 0.35f));
    for (const float side : {-1.f, 1.f})
        t.Piece("chair", Box({0.45f, 0.07f, 0.45f}, Wood).At(side * 0.95f, 0.45f, 0.35f) +
                             Box({0.06f, 0.5f, 0.45f}, Wood).At(side * 1.17f, 0.5f, 0.35f) +
                             Box({0.06f, 0.45f, 0.06f}, Iron).At(side * 0.95f, 0, 0.35f));
}

void FlowerBox(Model& t) {
    t.Piece("box", Box({2.2f, 0.5f, 0.7f}, Ink(0xB97B52)), 5, Ink(0x6B5240));
    constexpr Ink green(0x5C8F3C);
    t.Piece("leaves", Hull(Both({{1, 0.45f, -0.28f}, {1, 0.45f, 0.28f}, {0.8f, 0.72f, 0}}), green));
    const int blossoms = t.Count(9, 4);
    for (int i = 0; i < blossoms; ++i) {
        // The half step centres the row: four blossoms get -0.75, -0.25, 0.25 and 0.75. When not
        // seen from near they are larger, which helps fewer of them fill the box.
        const float along = (float(i) + 0.5f) / float(blossoms) * 2 - 1, size = t.IsNear() ? 0.32f : 0.55f;
        t.Piece("blossoms", Rock({size, size * 0.8f, size}, i + 3, i % 3 == 1 ? Ink(0xF7F1E4) : Trim, 6)
                                .At(along * 0.92f, 0.68f + 0.06f * float(i % 2), i % 2 ? 0.12f : -0.12f));
    }
}

void LifeguardTower(Model& t) {
    for (const float x : {-1.f, 1.f})
        for (const float z : {-1.f, 1.f}) t.Piece("leg", Bar({x * 1.5f, 0, z * 1.5f}, {x, 2.4f, z}, 0.09f, Chalk));
    t.Piece("floor", Box({-1.5f, 2.3f, -1.4f}, {1.5f, 2.4f, 1.4f}, Timber));
    const Vec3 low(-1.5f, 2.4f, -1.4f), high(1.5f, 4.6f, 1.4f);
    Solid back = BackOf(low, high, Trim);
    if (t.IsNear()) back.Decal(Side::Back, {-1, 3.2f}, {1, 4.2f}, Ink(0x3E5A66), 0.03f);
    t.Piece("wall", back, 3, Timber);
    AddHut(t, low, high, Trim);
    t.Piece("roof", Lathe({{2.5f, 4.5f}, {0.1f, 5.6f}}, 4, Chalk, 0.5f), 3, Timber);
}

/// Its arm reaches over the lane; drivers see it from +z.
void Signal(Model& t) {
    constexpr float arm = 6.4f, height = 5.8f;
    t.Piece("mast", Bar({0, 0, 0}, {0, height + 0.2f, 0}, 0.11f, Iron, t.Count(6, 3)));
    t.Piece("arm", Bar({0, height, 0}, {arm, height + 0.1f, 0}, 0.07f, Iron, t.Count(4, 3)));
    Solid box = Box({arm - 0.25f, height - 1.1f, -0.15f}, {arm + 0.2f, height + 0.15f, 0.2f}, Dark);
    constexpr Ink lamps[] = {Ink(0x2BD46A, Finish::Signal), Ink(0xFFB020, Finish::Signal),
                             Ink(0xFF3020, Finish::Signal)};
    for (int i = 0; i < 3; ++i) {
        // Lamps 0.29 high stand 0.39 apart, from green at 4.85 m up to red at 5.63, whose top at
        // 5.92 is still within the box.
        const float y = height - 0.95f + 0.39f * i;
        box.Decal(Side::Front, {arm - 0.17f, y}, {arm + 0.12f, y + 0.29f}, lamps[i], 0.02f);
    }
    t.Piece("lamps", box);
}

constexpr Ink Bunting[] = {Ink(0xF2B238, Finish::Cloth), Ink(0xF7F1E4, Finish::Cloth), Ink(0xE05C42, Finish::Cloth),
                           Ink(0x2AA0A0, Finish::Cloth)};

/// A line of small flags from lamp to lamp, across the avenue.
void Pennants(Model& t) {
    constexpr int Flags = 15;
    constexpr float Half = 8.8f;
    // `share` runs from -1 to 1 along the line, which sags as a parabola: 5.3 m high in the
    // middle, 6.4 m at both ends.
    const auto at = [](float share) { return Vec3(0, 5.3f + 1.1f * share * share, share * Half); };
    for (int i = 0; i < Flags; ++i) {
        const float from = 2 * float(i) / Flags - 1, to = from + 2.f / Flags;
        const Vec3 a = at(from), b = at(to), in = (b - a) * 0.14f;
        t.Piece("flag", Sheet({a + in, b - in, (a + b) / 2.f - Vec3(0, 0.95f, 0)}, Bunting[i % 4]));
        // One straight bar spans three flags, as 6 / 15 is three times a flag's 2 / 15. Bars start
        // at flags 0, 3, 6, 9 and 12 and the last ends at share 1, so `Flags` has to stay a
        // multiple of 3.
        if (i % 3 == 0 && t.IsNear()) t.Piece("line", Bar(a, at(from + 6.f / Flags), 0.018f, Iron, 3));
    }
}

/// A mast with a long banner that hangs from a yard.
void Banner(Model& t) {
    constexpr float Yard = 8.7f;
    t.Piece("mast", Bar({0, 0, 0}, {0, 9, 0}, 0.09f, Chalk, t.Count(6, 3)));
    t.Piece("yard", Bar({0, Yard, 0}, {1.5f, Yard, 0}, 0.05f, Chalk, t.Count(4, 3)));
    const auto field = [&](float from, float to, Ink ink) {
        t.Piece("cloth", Sheet({{0.15f, from, 0}, {1.45f, from, 0}, {1.45f, to, 0}, {0.15f, to, 0}}, ink));
    };
    field(8.6f, 7.1f, Bunting[0]);
    field(7.1f, 5.6f, Bunting[1]);
    // The strips share their edges at 7.1 and 5.6 m. This last one ends in a point at 3.6 m, which
    // is also the lower edge of the banner's second collision box.
    t.Piece("cloth", Sheet({{0.15f, 5.6f, 0}, {1.45f, 5.6f, 0}, {1.45f, 4.2f, 0}, {0.8f, 3.6f, 0}, {0.15f, 4.2f, 0}},
                           Bunting[2]));
}

/// The back of a stall: toys to win on a shelf, and a counter with sweets.
void AddCounter(Model& t, Solid back, float at) {
    constexpr Ink inside(0xD99A58, Finish::Neon);
    back.Decal(Side::Back, {-2.8f, 1}, {2.8f, 2.6f}, inside, 0.03f);
    if (t.IsNear()) {
        back.Decal(Side::Back, {-2.8f, 1.74f}, {2.8f, 1.82f}, Timber.Shade(0.6f), 0.01f);
        // The toys have a radius of 0.25 and their middle at 2.07, so they rest on the shelf's
        // upper edge at 1.82.
        for (int i = 0; i < 7; ++i)
            back.Decal(Side::Back, Circle({-2.4f + 0.8f * float(i), 2.07f}, 0.25f), Goods[i * 2 % 5], 0.01f);
        for (int i = 0; i < 6; ++i) {
            const float x = -2.25f + 0.9f * float(i);
            t.Piece(
                "sweets",
                Lathe({{0.1f, 1.1f}, {0.17f, 1.45f}}, 6, Chalk).At(x, 0, at - 0.25f) +
                    Lathe({{0.1f, 1.42f}, {0.24f, 1.6f}, {0.05f, 1.82f}}, 6, Goods[i * 3 % 5]).At(x, 0, at - 0.25f));
        }
    }
    // Adds the wall with everything drawn on it, so a caller must not add it too.
    t.Piece("wall", back, 3, Timber);
    t.Piece("counter", Box({-3.1f, 1, at - 0.5f}, {3.1f, 1.1f, at}, Timber));
}

/// A hut of boards with a striped awning; one buys something at its back.
void Stall(Model& t) {
    constexpr float Depth = 2.5f, Eaves = 3, Ridge = 5.4f;
    const Vec3 low(-3.6f, 0, -Depth), high(3.6f, Eaves, Depth);
    constexpr Ink boards(0xF3E9D6);
    AddCounter(t, BackOf(low, high, boards), -Depth);
    AddHut(t, low, high, boards);
    const int stripes = t.Count(6, 1);
    for (int i = 0; i < stripes; ++i) {
        const float left = -4 + 8.f * float(i) / float(stripes), right = left + 8.f / float(stripes);
        // A wedge per stripe. Its eave at z -4.1 reaches past the counter, which ends at -3, while
        // the other one is 0.4 m beyond the wall. With one stripe the whole roof is Trim.
        t.Piece("roof", Hull({{left, Eaves, -4.1f},
                              {right, Eaves, -4.1f},
                              {left, Eaves, 2.9f},
                              {right, Eaves, 2.9f},
                              {left, Ridge, 0},
                              {right, Ridge, 0}},
                             i % 2 ? Ink(0xF7F1E4) : Trim));
    }
}

void Gravestone(Model& t) {
    constexpr Ink stone(0xC8C6C0);
    const std::vector<Vec2> outline{{-0.95f, 0.3f}, {-0.95f, 2}, {-0.5f, 2.55f},
                                    {0.5f, 2.55f},  {0.95f, 2},  {0.95f, 0.3f}};
    Solid slab = Prism(outline, -0.22f, 0.22f, stone);
    if (t.IsNear())
        for (const float y : {1.75f, 1.45f, 1.15f})
            slab.Decal(Side::Front, {-0.55f, y}, {0.55f, y + 0.1f}, stone.Shade(0.7f), 0.01f);
    t.Piece("slab", slab, 5, stone.Shade(0.85f));
    t.Piece("stays foot", Box({-1.1f, 0, -0.35f}, {1.1f, 0.3f, 0.35f}, stone.Shade(0.85f)));
}

}  // namespace

const FurnitureDesign& DesignOf(Furniture kind) {
    using engine::Bounds;
    // Each box is its middle, then half its size: the planter's first goes from 0.4 - 0.4 to 0.4 +
    // 0.4, so from the ground to 0.8 m. The arrays are static because the designs keep spans into
    // them.
    static constexpr Bounds planter[] = {{{0, 0.4f, 0}, {1.15f, 0.4f, 1.15f}}, {{0, 2.2f, 0}, {0.7f, 1.4f, 0.7f}}},
                            kiosk[] = {{{0, 1.3f, 0}, {1.3f, 1.3f, 1.3f}}, {{0, 3, 0}, {1.6f, 0.6f, 1.6f}}},
                            table[] = {{{0, 0.4f, 0.35f}, {1.2f, 0.4f, 0.4f}}},
                            flowers[] = {{{0, 0.45f, 0}, {1.1f, 0.45f, 0.35f}}},
                            tower[] = {{{0, 1.2f, 0}, {1.4f, 1.2f, 1.4f}}, {{0, 3.7f, 0}, {1.6f, 1.3f, 1.6f}}},
                            signal[] = {{{0, 3, 0}, {0.12f, 3, 0.12f}}, {{3.3f, 5.8f, 0}, {3.3f, 0.3f, 0.15f}}},
                            pennants[] = {{{0, 5.3f, 0}, {0.1f, 0.8f, 8.8f}}},
                            banner[] = {{{0, 4.5f, 0}, {0.12f, 4.5f, 0.12f}}, {{0.8f, 6.1f, 0}, {0.65f, 2.5f, 0.1f}}},
                            grave[] = {{{0, 1.25f, 0}, {0.95f, 1.25f, 0.25f}}},
                            stall[] = {{{0, 1.5f, 0}, {3.6f, 1.5f, 2.5f}}, {{0, 3.8f, -0.6f}, {4, 0.8f, 2.6f}}};
    // clang-format off
    static constexpr FurnitureDesign designs[] = {
        {"planter",          Planter,        60, 260, true,  planter},
        {"kiosk",            Kiosk,          70, 350, true,  kiosk},
        {"cafe table",       CafeTable,      40, 130, false, table},
        {"flower box",       FlowerBox,      40, 160, false, flowers},
        {"lifeguard tower",  LifeguardTower, 80, 600, true,  tower},
        {"traffic light",    Signal,         60, 300, true,  signal},
        {"pennants",         Pennants,       70, 170, true,  pennants},
        {"banner",           Banner,         70, 350, true,  banner},
        {"stall",            Stall,          90, 700, true,  stall},
        {"gravestone",       Gravestone,     70, 350, true,  grave},
    };
    // clang-format on
    static_assert(std::size(designs) == size_t(Furniture::Count));
    // Rows have to follow the order of `Furniture`; the assertion above checks their number, not
    // their order. The reference stays good for the whole run, and `Mesh` relies on a design
    // having the same address each time. `Count` is no valid kind here.
    return designs[size_t(kind)];
}

Model FurnitureDesign::Make(DetailLevel level, Model::Build build) const {
    // Declared first, so the level is in force while the model is made and built.
    const DetailScope scope(level);
    Model model(build);
    Build(model);
    return model;
}

std::shared_ptr<engine::Mesh> FurnitureDesign::Mesh(DetailLevel level) const {
    static std::map<std::pair<const FurnitureDesign*, DetailLevel>, std::shared_ptr<engine::Mesh>> meshes;
    // A reference into the map, so filling it fills the cache. Null marks a mesh not made yet.
    std::shared_ptr<engine::Mesh>& mesh = meshes[{this, level}];
    if (!mesh) {
        // The scope inside `Make` ends when it returns, and the model is turned into a mesh after
        // that, so the level has to be held here too.
        const DetailScope scope(level);
        mesh = engine::Mesh::Create(Make(level).Mesh(), Name);
    }
    return mesh;
}

std::shared_ptr<engine::Material> PropMaterial(Furniture kind) {
    static std::array<std::shared_ptr<engine::Material>, size_t(Furniture::Count)> materials;
    std::shared_ptr<engine::Material>& material = materials[size_t(kind)];
    if (!material) {
        material = engine::Material::Create("Model", DesignOf(kind).Name);
        material->SetKeyword("PLACE", true);
        material->SetKeyword("MATTE", true);
        // These two kinds also need their near mesh here, which is built now if nothing asked for
        // it before.
        if (kind == Furniture::Signal || kind == Furniture::Banner)
            FadeAsAWhole(*material, *DesignOf(kind).Mesh(DetailLevel::Near), 0.4f);
        material->SetByPlace("Trim", kind == Furniture::Planter ? LeafColor : AccentColor);
    }
    return material;
}

}  // namespace content
