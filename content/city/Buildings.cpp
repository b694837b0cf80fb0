#include "content/city/Buildings.h"

#include "content/city/CityMap.h"
#include "content/city/Palette.h"

#include <array>
#include <cmath>

namespace content {

namespace {

constexpr Facing Plain(Color color) { return {color}; }
const Facing Wall{engine::White, Paint::Wall}, Accent{engine::White, Paint::Accent},
    White = Plain(palette::White), PaleRoof = Plain(palette::PaleRoof), DarkRoof = Plain(palette::DarkRoof),
    Metal = Plain(palette::Metal), Garden = Plain(palette::RoofGarden), Terracotta = Plain(palette::Terracotta),
    Iron = Plain(palette::Iron), Timber = Plain(palette::Timber), Pool = Plain(palette::Pool),
    SolarPanel = Plain(palette::SolarPanel);

/// Windows of a share of the bay and of the floor.
Facing Windows(float width, float height, float bay, float glass, float band = 0, float lit = 0.5f) {
    return {engine::White, Paint::Wall, width, height, bay, 4, band, lit, glass};
}

}  // namespace

/// Puts up a building. What is too small for its level is left out.
class Architect {
public:
    Architect(const BuildingDesign& design, Level level) : Size(design.Size()), Half(Size / 2.f), _level(level) {}

    Masonry Model;
    const Vec3 Size, Half;

    bool IsNear() const { return _level == Level::Near; }
    bool IsFar() const { return _level != Level::Skyline; }

    /// Glass between pillars, and awnings over two sides.
    void Shops(float halfWidth, float halfDepth) {
        const Facing shop{Color(0.9f, 0.9f, 0.9f), Paint::Wall, 0.86f, 0.80f, 4, 4, 0, 0.95f, 0.1f};
        Model.Block({-halfWidth, 0, -halfDepth}, {halfWidth, 4, halfDepth}, shop, Masonry::Sides, 0.8f);
        if (!IsNear()) return;
        for (const float side : {-1.f, 1.f}) {
            const float z = side * (halfDepth + 0.65f);
            Model.Block({1 - halfWidth, 3.1f, z - 0.65f}, {halfWidth - 1, 3.45f, z + 0.65f}, Accent, Masonry::All);
        }
    }

    /// Walls from one height to another, with a roof between parapets.
    void Storeys(Vec2 low, Vec2 high, float from, float to, const Facing& walls, const Facing& rim, const Facing& roof,
                 float rimHeight = 1.1f) {
        Model.Block({low.x, from, low.y}, {high.x, to, high.y}, walls, Masonry::Sides, from < 1 ? 0.8f : 1);
        if (IsFar())
            Model.Parapet(low, high, to, rimHeight, 0.5f, rim, roof);
        else
            Model.Quad({low.x, to, low.y}, {low.x, to, high.y}, {high.x, to, high.y}, {high.x, to, low.y}, roof);
    }
    void Storeys(float halfWidth, float halfDepth, float from, float to, const Facing& walls, const Facing& rim,
                 const Facing& roof, float rimHeight = 1.1f) {
        Storeys({-halfWidth, -halfDepth}, {halfWidth, halfDepth}, from, to, walls, rim, roof, rimHeight);
    }

    /// Slabs all round, as balconies or cornices.
    void Slabs(float from, float to, float every, float out) {
        if (!IsNear()) return;
        for (float y = from; y < to; y += every)
            Model.Block({-Half.x - out, y - 0.18f, -Half.z - out}, {Half.x + out, y + 0.18f, Half.z + out}, White,
                        Masonry::All);
    }

    void WaterTank(Vec3 at) {
        if (!IsFar()) return;
        if (!IsNear()) return Model.Box(at, {3.4f, 6, 3.4f}, Timber, Iron);
        for (const float x : {-1.f, 1.f})
            for (const float z : {-1.f, 1.f}) Model.Box(at + Vec3(x, 0, z), {0.3f, 2.2f, 0.3f}, Iron, Masonry::Sides);
        Model.Drum(at + Vec3(0, 2.2f, 0), 2, 2, 3, 8, Timber, false);
        Model.Drum(at + Vec3(0, 5.2f, 0), 2.2f, 0, 1.4f, 8, Iron);
    }
    void AirConditioner(Vec3 at, float width = 3, float depth = 2) {
        if (IsNear()) Model.Box(at, {width, 1.6f, depth}, Metal);
    }
    void StairHouse(Vec3 at, Vec3 size = {5, 3.2f, 4}) {
        if (IsFar()) Model.Box(at, size, Plain({0.95f, 0.95f, 0.95f}).Painted(Paint::Wall), PaleRoof);
    }
    void Panels(Vec3 first, int count, float apart, Vec2 size) {
        if (!IsNear()) return;
        for (int i = 0; i < count; ++i)
            Model.Box(first + Vec3(float(i) * apart, 0, 0), {size.x, 0.5f, size.y}, SolarPanel);
    }
    void Bush(Vec3 at, float size, int seed) {
        if (IsNear())
            Model.Ball(at + Vec3(0, size * 0.8f, 0), Vec3(size, size * 1.2f, size), Plain(palette::Bush), seed);
    }
    void SwimmingPool(Vec3 at, Vec2 size) {
        if (IsNear()) Model.Box(at, {size.x, 0.35f, size.y}, Pool);
    }

private:
    Level _level;
};

namespace {

// ---- downtown: towers with a head that one recognises from afar ----

void Needle(Architect& a) {
    const Facing walls = Windows(0.52f, 0.74f, 2.67f, 0.35f, 0.9f);
    a.Shops(a.Half.x, a.Half.z);
    a.Storeys(a.Half.x, a.Half.z, 4, 96, walls, Wall, PaleRoof, 1.4f);
    a.Storeys(8.5f, 8.5f, 96, 124, walls, Wall, PaleRoof, 1.2f);
    Facing crown = walls.Glowing(0.25f);
    crown.WindowWidth = 0.8f;
    crown.Lit = 1;
    a.Model.Block({-5, 124, -5}, {5, 138, 5}, crown, PaleRoof);
    if (a.IsFar()) a.Model.Drum({0, 138, 0}, 1.1f, 0.2f, 22, 4, Metal, false);
    if (a.IsNear())
        for (const float x : {-12.f, 12.f})
            for (const float z : {-12.f, 12.f}) a.Model.Box({x, 4, z}, {1.2f, 92, 1.2f}, White, Masonry::Sides);
    a.AirConditioner({-10, 96, 4});
    a.AirConditioner({10, 96, -3}, 2, 3);
}

void GlassSlab(Architect& a) {
    Facing walls = Windows(0.93f, 0.90f, 2, 1, 0, 0.55f);
    walls.Color = {0.55f, 0.62f, 0.68f};
    a.Shops(a.Half.x, a.Half.z);
    a.Storeys(a.Half.x, a.Half.z, 4, 116, walls, White, DarkRoof, 1.4f);
    if (a.IsFar()) {  // white spines on both ends
        a.Model.Block({-a.Half.x - 0.8f, 4, -3}, {-a.Half.x, 120, 3}, White);
        a.Model.Block({a.Half.x, 4, -3}, {a.Half.x + 0.8f, 120, 3}, White);
        a.Model.Box({0, 116, 0}, {16, 4, 10}, White, PaleRoof);
    }
    a.AirConditioner({-11, 116, 5}, 4, 3);
    a.AirConditioner({11, 116, -5}, 4, 3);
    if (!a.IsNear()) return;
    a.Model.Drum({0, 120, 0}, 4.5f, 4.5f, 0.25f, 12, Plain({0.35f, 0.40f, 0.46f}));  // a place to land, with its H
    a.Model.Box({0, 120.3f, 0}, {0.8f, 0.1f, 4}, White, Masonry::Top);
    for (const float x : {-1.4f, 1.4f}) a.Model.Box({x, 120.3f, 0}, {0.8f, 0.1f, 4}, White, Masonry::Top);
}

void DecoSteps(Architect& a) {
    const Facing walls = Windows(0.46f, 0.72f, 3.2f, 0.25f, 0.9f, 0.45f);
    constexpr float halves[] = {16, 12.8f, 9.6f, 6}, heights[] = {4, 48, 80, 100, 110};
    a.Shops(a.Half.x, a.Half.z);
    for (int i = 0; i < 4; ++i)
        a.Storeys(halves[i], halves[i], heights[i], heights[i + 1], walls, Accent, i < 2 ? Garden : PaleRoof, 1.2f);
    for (int i = 0; i < 2; ++i)  // a bush in each corner of the lower terraces
        for (int corner = 0; corner < 4; ++corner) {
            const float at = (halves[i] + halves[i + 1]) / 2;
            a.Bush({corner & 1 ? at : -at, heights[i + 1], corner & 2 ? at : -at}, 1.5f, corner * 7 + i);
        }
    a.Model.Drum({0, 110, 0}, 5.2f, 0, a.IsFar() ? 26 : 20, 4, Accent.Glowing(0.35f), true, 45);
}

void Ribbons(Architect& a) {
    const float roof = a.Size.y - 4;
    a.Shops(a.Half.x, a.Half.z);
    a.Storeys(a.Half.x, a.Half.z, 4, roof, Windows(1, 0.48f, 4, 0.45f), Wall, PaleRoof, 1.3f);
    if (a.IsFar()) {
        a.Model.Box({0, roof, 0}, {12, 5, 9}, Plain({0.96f, 0.96f, 0.96f}).Painted(Paint::Wall), DarkRoof);
        a.Model.Block({-a.Half.x - 0.6f, roof - 12, -4}, {-a.Half.x, roof - 1, 4}, Accent.Glowing(0.5f));
    }
    a.Panels({-12, roof, -8}, 5, 2.6f, {2.2f, 4});
    a.AirConditioner({11, roof, 7}, 5, 3);
    a.AirConditioner({12, roof, -7});
}

void Terraces(Architect& a) {
    const Facing walls = Windows(0.62f, 0.60f, 3.2f, 0.3f, 0.15f);
    a.Shops(a.Half.x, a.Half.z);
    a.Storeys({-16, -16}, {16, 16}, 4, 44, walls, Wall, Garden);
    a.Storeys({-16, -4}, {16, 16}, 44, 64, walls, Wall, Garden);
    a.Storeys({-4, 2}, {16, 16}, 64, 80, walls, Wall, PaleRoof);
    for (int i = 0; i < 5; ++i) a.Bush({-13 + float(i) * 6.2f, 44, -10 + float(i % 2) * 3}, 1.9f, i * 3);
    for (int i = 0; i < 2; ++i) a.Bush({-12, 64, 2 + float(i) * 7}, 1.8f, i * 5);
    a.SwimmingPool({6, 44, -11}, {9, 5});
    a.StairHouse({10, 80, 10});
}

// ---- midtown: warm stone, roofs that one lives on ----

void CornerBlock(Architect& a) {
    const float roof = a.Size.y - 1;
    a.Shops(a.Half.x, a.Half.z);
    a.Storeys(a.Half.x, a.Half.z, 4, roof, Windows(0.46f, 0.58f, 2.67f, 0.15f), White, Terracotta);
    a.Slabs(roof - 0.1f, roof, 1, 0.7f);
    a.WaterTank({-12, roof, 4});
    a.StairHouse({8, roof, -3});
    a.AirConditioner({15, roof, 6});
    a.AirConditioner({0, roof, 7}, 5, 2);
}

void GardenBlock(Architect& a) {
    const float roof = a.Size.y - 1;
    a.Shops(a.Half.x, a.Half.z);
    a.Storeys(a.Half.x, a.Half.z, 4, roof, Windows(0.5f, 0.62f, 3.2f, 0.2f, 0.3f), Wall, Garden, 1.3f);
    for (int i = 0; i < 7; ++i) {
        const float angle = float(i) * 0.9f;
        a.Bush({std::cos(angle) * 10, roof, std::sin(angle) * 10}, 2.1f, i * 11);
    }
    a.SwimmingPool({0, roof, 0}, {7, 5});
    a.StairHouse({10, roof, 10}, {6, 3.4f, 6});
}

void Balconies(Architect& a) {
    const float roof = a.Size.y - 2;
    a.Shops(a.Half.x, a.Half.z);
    a.Storeys(a.Half.x, a.Half.z, 4, roof, Windows(0.70f, 0.66f, 4, 0.25f), White, PaleRoof);
    a.Slabs(8, roof - 2, 4, 1.2f);
    a.StairHouse({0, roof, 0}, {7, 4, 7});
    a.AirConditioner({8, roof, 8});
    a.AirConditioner({-8, roof, -7});
}

void Brick(Architect& a) {
    const float roof = a.Size.y - 1;
    a.Shops(a.Half.x, a.Half.z);
    a.Storeys(a.Half.x, a.Half.z, 4, roof, Windows(0.42f, 0.55f, 2.67f, 0.1f, 0, 0.4f), White, DarkRoof);
    a.WaterTank({10, roof, -4});
    a.WaterTank({-14, roof, 4});
    a.StairHouse({-4, roof, 5});
    a.Panels({-1, roof, -7}, 4, 3, {2.4f, 5});
}

void Bands(Architect& a) {
    const float step = a.Size.y - 9, roof = a.Size.y - 1;
    const Facing walls = Windows(1, 0.5f, 4, 0.5f);
    a.Shops(a.Half.x, a.Half.z);
    a.Storeys(a.Half.x, a.Half.z, 4, step, walls, Wall, PaleRoof);
    a.Storeys(a.Half.x - 4, a.Half.z - 3, step, roof, walls.Painted(Paint::Accent), Accent, PaleRoof);
    a.AirConditioner({0, roof, 3}, 5, 3);
    a.AirConditioner({7, roof, -2});
}

// ---- gardens and harbour: tiled roofs, sheds ----

void Flats(Architect& a) {
    const float roof = a.Size.y - 1;
    a.Storeys(a.Half.x, a.Half.z, 0, roof, Windows(0.60f, 0.56f, 4, 0.2f, 0.2f), White, Terracotta);
    a.Slabs(4, roof - 1, 4, 0.9f);
    a.StairHouse({-7, roof, 0});
    a.Panels({0.5f, roof, 0}, 3, 3.4f, {2.8f, 6});
}

void Rows(Architect& a) {
    const float eaves = a.Size.y - 7, over = a.IsNear() ? 0.6f : 0;
    a.Model.Block({-a.Half.x, 0, -a.Half.z}, {a.Half.x, eaves, a.Half.z}, Windows(0.42f, 0.52f, 2.67f, 0.1f),
                  Masonry::Sides, 0.8f);
    for (int i = 0; i < 3; ++i) {
        const float left = -a.Half.x + float(i) * 8;
        a.Model.Gable({left, -a.Half.z - over}, {left + 8, a.Half.z + over}, eaves, 5.5f, Masonry::Ridge::AlongZ,
                      Accent, Wall);
        if (!a.IsNear()) continue;
        a.Model.Box({left + 2, eaves + 2, 2}, {1, 5, 1}, Plain({0.70f, 0.40f, 0.32f}), Iron);  // chimney, porch
        a.Model.Block({left + 3, 0, -a.Half.z - 1.4f}, {left + 5, 2.8f, -a.Half.z}, Accent, White);
    }
}

void House(Architect& a) {
    constexpr float eaves = 8;
    const Vec2 walls(a.Half.x - 1, a.Half.z - 1);
    a.Model.Block({-walls.x, 0, -walls.y}, {walls.x, eaves, walls.y}, Windows(0.42f, 0.5f, 2.67f, 0.1f, 0, 0.6f),
                  Masonry::Sides, 0.8f);
    a.Model.Hip({-a.Half.x, 0.4f - a.Half.z}, {a.Half.x, a.Half.z - 0.4f}, eaves, 5, Accent);
    if (!a.IsNear()) return;
    a.Model.Box({3, eaves, 1}, {1.2f, 6, 1.2f}, White, Iron);
    a.Model.Block({-2, 0, -a.Half.z - 0.6f}, {2, 2.8f, 1 - a.Half.z}, White);
}

void Shed(Architect& a) {
    constexpr float eaves = 9;
    Facing walls = Windows(0.5f, 0.3f, 4, 0.2f, 0, 0.2f);
    walls.Floor = 8;
    a.Model.Block({-a.Half.x, 0, -a.Half.z}, {a.Half.x, eaves, a.Half.z}, walls, Masonry::Sides, 0.8f);
    for (int i = 0; i < 4; ++i) {
        const float left = -a.Half.x + float(i) * 8;
        a.Model.Gable({left, -a.Half.z}, {left + 8, a.Half.z}, eaves, 3, Masonry::Ridge::AlongZ, Metal, Wall);
    }
}

// clang-format off
constexpr BuildingDesign Designs[] = {
    // name          cells w h d    district
    {"needle",       3, 18, 3, District::Downtown, Needle},
    {"glass slab",   4, 15, 3, District::Downtown, GlassSlab},
    {"deco steps",   4, 14, 4, District::Downtown, DecoSteps},
    {"ribbons",      4, 12, 3, District::Downtown, Ribbons},
    {"terraces",     4, 10, 4, District::Downtown, Terraces},
    {"corner block", 5, 7, 3, District::Midtown, CornerBlock},
    {"garden block", 4, 6, 4, District::Midtown, GardenBlock},
    {"balconies",    3, 9, 3, District::Midtown, Balconies},
    {"brick",        5, 5, 3, District::Midtown, Brick},
    {"bands",        4, 8, 3, District::Midtown, Bands},
    {"flats",        3, 3, 2, District::Gardens, Flats},
    {"rows",         3, 3, 2, District::Gardens, Rows},
    {"house",        2, 2, 2, District::Gardens, House},
    {"shed",         4, 2, 3, District::Gardens, Shed},
};
// clang-format on

template <size_t N>
Color Choose(const Color (&colors)[N], float chance) {
    return colors[std::min(size_t(chance * N), N - 1)];
}

}  // namespace

std::span<const BuildingDesign> BuildingDesigns() { return Designs; }

int FindDesign(std::string_view name) {
    for (size_t i = 0; i < std::size(Designs); ++i)
        if (Designs[i].Name == name) return int(i);
    return -1;
}

MeshData BuildingDesign::Model(Level level) const {
    Architect architect(*this, level);
    Build(architect);
    return std::move(architect.Model.Mesh);
}

Color WallColorAt(Vec3 place) {
    const float chance = CityMap::ChanceAt(place, 1);
    Color color;
    switch (CityMap::DistrictAt(place)) {
        case District::Downtown: color = Choose(palette::DowntownWalls, chance); break;
        case District::Midtown: color = Choose(palette::MidtownWalls, chance); break;
        case District::Gardens: color = Choose(palette::GardenWalls, chance); break;
    }
    return (color * engine::Lerp(0.97f, 1.02f, CityMap::ChanceAt(place, 2))).WithAlpha(1);
}

Color AccentColorAt(Vec3 place) {
    const float chance = CityMap::ChanceAt(place, 3);
    const bool tiled = CityMap::DistrictAt(place) == District::Gardens && CityMap::ChanceAt(place, 4) < 0.92f;
    return tiled ? Choose(palette::Tiles, chance) : Choose(palette::Accents, chance);
}

}  // namespace content
