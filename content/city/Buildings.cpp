/*
 * Builds the houses from a table of designs. Each row names a function that drives an Architect,
 * whose methods write triangles to Model, coarse boxes to Outline and things on the roof to
 * RoofProps. Built runs that function once per detail level and keeps the results; the methods of
 * BuildingDesign look them up by the row's place in the table. Outline depends on the order of
 * calls, as Mass may merge with the box before it and Built keeps four boxes at most. The two
 * colour functions at the end choose by place, so a building keeps its colours.
 */
#include "content/city/Buildings.h"

#include "content/city/Palette.h"
#include "engine/render/Mesh.h"

#include <algorithm>
#include <cmath>

namespace content {

namespace {

using game::StaticRendererType;
using enum StaticRendererType;
using palette::Choose;

constexpr Facing Plain(Color color) { return {color}; }
const Facing Wall{engine::White, Paint::Wall}, Accent{engine::White, Paint::Accent}, Shop{engine::White, Paint::Shop},
    White = Plain(palette::White), PaleRoof = Plain(palette::PaleRoof), DarkRoof = Plain(palette::DarkRoof),
    Metal = Plain(palette::Metal), Garden = Plain(palette::RoofGarden), Terracotta = Plain(palette::Terracotta),
    Iron = Plain(palette::Iron), Pool = Plain(palette::Pool), SolarPanel = Plain(palette::SolarPanel);

/// Windows of a share of the bay and of the floor.
Facing Windows(float width, float height, float bay, float glass, float band = 0, float lit = 0.5f) {
    // The fixed 4 is the height of a storey in metres, so a width of 0.5, a height of 0.62 and a
    // bay of 3.2 make windows 1.6 m wide and 2.48 m high. A bay of 2.67 puts three windows on
    // eight metres.
    return {engine::White, Paint::Wall, width, height, bay, 4, band, lit, glass};
}

}  // namespace

/// Puts up a building. What is too small for its level is left out.
class Architect {
public:
    Architect(const BuildingDesign& design, DetailLevel level) : Size(design.Size()), Half(Size / 2.f), _level(level) {}

    // Members are set up in the order they are declared, so Size must stay before Half, which is
    // computed from it.
    const Vec3 Size, Half;

    Masonry Model;
    std::vector<BuildingDesign::Box> Outline;
    std::vector<BuildingDesign::RoofProp> RoofProps;

    bool IsNear() const { return _level == DetailLevel::Near; }
    bool IsNearOrMiddle() const { return _level != DetailLevel::Far; }

    /// What counts from afar. Storeys above each other with the same walls are one.
    void Mass(Vec3 low, Vec3 high) {
        // Merging needs exactly equal numbers, not nearly equal ones, and looks at the last box
        // alone. Shops puts in 0 to 4 m; Storeys from 4 m up on the same footprint then stretches
        // that box instead of taking a second of the four places.
        if (!Outline.empty() && Outline.back().High == Vec3(high.x, low.y, high.z) && Outline.back().Low.x == low.x &&
            Outline.back().Low.z == low.z)
            Outline.back().High.y = high.y;
        else
            Outline.push_back({low, high});
    }
    /// What is left from afar of a cone.
    void Spire(float radius, float from, float height) {
        // For the spire of DecoSteps, with radius 5.2 and height 34, this gives a box 4.68 m wide
        // and 23.8 m high. The flag marks it, so that BoxMaterial takes its colour from its upper
        // half.
        const float half = radius * 0.45f;
        Outline.push_back({{-half, from, -half}, {half, from + height * 0.7f, half}, true});
    }
    void Put(StaticRendererType kind, Vec3 at, float turn = 0) { RoofProps.push_back({kind, at, turn}); }

    /// A shop every eight metres: glass between pillars, below a band with its sign. Awnings over two sides.
    void Shops() {
        constexpr float Recess = 0.7f, Lintel = 3.3f;
        // Comes before the level is asked, since the outline needs the ground floor and the
        // storeys above it merge with it.
        Mass({-Half.x, 0, -Half.z}, {Half.x, 4, Half.z});
        Front(0, Lintel, 4);
        // The glass stands back only when near, where pillars, a ceiling and stones fill the gap;
        // otherwise it is flush with the walls.
        Front(IsNear() ? Recess : 0, 0, Lintel);
        if (!IsNear()) return;
        Model.Block({-Half.x, Lintel, -Half.z}, {Half.x, 4, Half.z}, Iron, Masonry::Bottom);
        Model.Block({-Half.x - 0.3f, 4, -Half.z - 0.3f}, {Half.x + 0.3f, 4.35f, Half.z + 0.3f}, White, Masonry::All);
        Foot(Recess);
        for (int side = 0; side < 4; ++side)
            for (float along = 0; along < LengthOf(side); along += 8) Pillar(side, along, Recess, Lintel);
        // On these two sides every second shop gets an awning, and a sign on the pillar to its
        // right. On 24 m the awnings are at 4 and 20 m; the sign at 8.4 m fits, the one at 24.4 m
        // is left out.
        for (const int side : {0, 2})
            for (float middle = 4; middle < Size.x; middle += 16) {
                Awning((side ? -1.f : 1.f) * (middle - Half.x), side ? 1.f : -1.f);
                if (middle + 4.4f < Size.x) Sign(side, middle + 4.4f);
            }
    }

    float LengthOf(int side) const { return side % 2 ? Size.z : Size.x; }
    /// On one of the four sides, from its left end and from its wall.
    Vec3 On(int side, float right, float in, float y) const {
        // Side 0 lies at -z, and each side begins where the one before ends: `right` = 0 on side 1
        // is the corner (Half.x, -Half.z). A positive `in` goes into the house, a negative one out
        // into the street, as Sign uses it.
        const float x = right - (side % 2 ? Half.z : Half.x), z = in - (side % 2 ? Half.x : Half.z);
        return side == 0 ? Vec3(x, y, z) : side == 1 ? Vec3(-z, y, x) : side == 2 ? Vec3(-x, y, -z) : Vec3(z, y, -x);
    }
    /// All round, so far behind the walls. The shader counts the shops, and their height in shares of four metres.
    void Front(float in, float low, float high) {
        for (int side = 0; side < 4; ++side) {
            // The whole part of u is the shop's number, with 16 kept for each side: 20 m along
            // side 2 is 32 + 2.5, the middle of shop 34. A side must therefore stay shorter than
            // 128 m.
            const float l = in, r = LengthOf(side) - in;
            Model.Quad(On(side, l, in, low), On(side, l, in, high), On(side, r, in, high), On(side, r, in, low), Shop,
                       {float(16 * side) + l / 8, low / 4}, {float(16 * side) + r / 8, high / 4}, low > 0 ? 1 : 0.5f);
        }
    }

    /// Its front and its flanks; `along` from the left end of a side.
    void Pillar(int side, float along, float deep, float height) {
        constexpr float Width = 0.9f;
        const auto at = [&](float right, float in, float y) { return On(side, right, in, y); };
        const float l = along, r = along + Width;
        Model.Quad(at(l, 0, 0), at(l, 0, height), at(r, 0, height), at(r, 0, 0), Wall, {0.5f, 0}, {0.5f, 2});
        Model.Quad(at(r, 0, 0), at(r, 0, height), at(r, deep, height), at(r, deep, 0), Wall, {}, {}, 0.7f);
        Model.Quad(at(l, deep, 0), at(l, deep, height), at(l, 0, height), at(l, 0, 0), Wall, {}, {}, 0.7f);
        if (along == 0)  // at the corner one sees its back, too
            Model.Quad(at(r, deep, 0), at(r, deep, height), at(l, deep, height), at(l, deep, 0), Wall, {}, {}, 0.7f);
    }
    /// A way in under a small roof. It is as high as the windows of the ground floor, and hides whole ones.
    void Porch(float x, float side, float width, float roof = 1.2f) {
        if (!IsNear()) return;
        constexpr float Deep = 1.3f, High = 3.3f, Over = 0.25f;
        const float wall = side * Half.z, front = wall + side * Deep, edge = front + side * Over;
        Model.Box({x, 0, (wall + front) / 2}, {width, High, Deep}, White, Masonry::Sides);
        // Gable takes its lower corner first. On the -z side the edge is lower than the wall, on
        // the other it is higher, so min and max sort them.
        Model.Gable({x - width / 2 - Over, std::min(wall, edge)}, {x + width / 2 + Over, std::max(wall, edge)}, High,
                    roof, Masonry::Ridge::AlongZ, Accent, White);
        Facing door = Plain({0.16f, 0.36f, 0.40f});
        door.WindowWidth = 0.5f, door.WindowHeight = 0.34f;
        // Left and right swap with the side so that the door faces outwards on both. It stands 2
        // cm before the porch, as two surfaces in one plane would flicker.
        const float l = x + side * 0.65f, r = x - side * 0.65f, z = front + side * 0.02f;
        Model.Quad({l, 0.2f, z}, {l, 2.5f, z}, {r, 2.5f, z}, {r, 0.2f, z}, door, {0, -0.2f}, {1, 0.8f});
        Model.Box({x, 0, z + side * 0.4f}, {1.8f, 0.2f, 0.8f}, PaleRoof);
    }
    /// Seen along the street: the picture of the shop behind it.
    void Sign(int side, float along) {
        constexpr float Out = 1.3f, Low = 4.9f, High = 6.5f;
        const Facing sign = Shop.Glowing(0.5f);
        // The number that Front gives to the same place: `along` = 8.4 on side 2 is shop 33. The
        // width of 0.99 stays short of the next whole number, which would be the next shop.
        const float shop = float(16 * side) + std::floor(along / 8);
        const auto plate = [&](float left, float right) {
            Model.Quad(On(side, along, left, Low), On(side, along, left, High), On(side, along, right, High),
                       On(side, along, right, Low), sign, {shop, 0}, {shop + 0.99f, 1});
        };
        // The same plate twice, with its ends swapped: one picture for each direction of the
        // street, neither mirrored.
        plate(0, -Out);
        plate(-Out, 0);
    }

    /// Stones along the walls, dark where they meet them: they seat the house on its ground.
    void Foot(float inside = 0, float out = 1.1f) {
        if (!IsNear()) return;
        constexpr float Height = 0.03f, Darkest = 0.25f;
        const Facing stone = Plain({0.70f, 0.66f, 0.61f});
        // `inside` lets the stones begin behind the walls: Shops passes its recess, so they reach
        // to the glass.
        const Vec2 in = Vec2(Half.x, Half.z) - inside, far = Vec2(Half.x, Half.z) + out;
        const auto strip = [&](Vec2 a, Vec2 b, Vec2 c, Vec2 d) {
            Model.Quad({a.x, Height, a.y}, {b.x, Height, b.y}, {c.x, Height, c.y}, {d.x, Height, d.y}, stone, {}, {},
                       Darkest);
        };
        // Each strip starts and ends on the inner edge, where it is dark, and the four meet along
        // the diagonals at the corners.
        strip({-in.x, in.y}, {-far.x, far.y}, far, in);
        strip({in.x, -in.y}, {far.x, -far.y}, -far, -in);
        strip(in, far, {far.x, -far.y}, {in.x, -in.y});
        strip(-in, -far, {-far.x, far.y}, {-in.x, in.y});
    }
    /// Striped cloth over one shop.
    void Awning(float middle, float side) {
        constexpr float Width = 6.6f, Out = 1.7f, High = 3.3f, Low = 2.65f, Hem = 0.35f;
        // As with the porch, left and right swap with the side. The cloth falls from 3.3 m at the
        // wall to 2.65 m at its edge, and the hem hangs down to 2.3 m.
        const float wall = side * Half.z, edge = side * (Half.z + Out), l = middle + side * Width / 2,
                    r = middle - side * Width / 2;
        Facing cloth = Accent;
        cloth.WindowWidth = 0.5f;  // white stripes
        cloth.Band = 1;
        cloth.Lit = 0;
        Model.Quad({l, Low, edge}, {l, High, wall}, {r, High, wall}, {r, Low, edge}, cloth, {0, 0}, {5, 0.1f});
        Model.Quad({l, Low - Hem, edge}, {l, Low, edge}, {r, Low, edge}, {r, Low - Hem, edge}, cloth, {0, 0},
                   {5, 0.1f});
        // The slope again with left and right swapped: the side one sees from below, plain and
        // darker.
        Model.Quad({r, Low, edge}, {r, High, wall}, {l, High, wall}, {l, Low, edge}, Accent, {}, {}, 0.6f);
    }

    /// Walls from one height to another, with a roof between parapets.
    void Storeys(Vec2 low, Vec2 high, float from, float to, const Facing& walls, const Facing& rim, const Facing& roof,
                 float rimHeight = 1.1f) {
        Mass({low.x, from, low.y}, {high.x, to, high.y});
        Model.Block({low.x, from, low.y}, {high.x, to, high.y}, walls, Masonry::Sides, from < 1 ? 0.8f : 1);
        if (IsNearOrMiddle())
            Model.Parapet(low, high, to, rimHeight, 0.5f, rim, roof);
        else
            Model.Quad({low.x, to, low.y}, {low.x, to, high.y}, {high.x, to, high.y}, {high.x, to, low.y}, roof);
    }
    void Storeys(float halfWidth, float halfDepth, float from, float to, const Facing& walls, const Facing& rim,
                 const Facing& roof, float rimHeight = 1.1f) {
        Storeys({-halfWidth, -halfDepth}, {halfWidth, halfDepth}, from, to, walls, rim, roof, rimHeight);
    }
    /// All above the shops, as far as its cells reach.
    void Storeys(const Facing& walls, const Facing& rim, const Facing& roof, float rimHeight = 1.1f) {
        // Begins at 4 m on the same footprint as Shops, so when called right after it the two
        // share one box.
        Storeys(Half.x, Half.z, 4, Size.y, walls, rim, roof, rimHeight);
    }

    /// Slabs all round, as balconies or cornices.
    void Slabs(float from, float to, float every, float out) {
        if (!IsNearOrMiddle()) return;
        // `to` itself is left out: from top - 0.3 to top by 1 gives one slab. A slab is a whole
        // block through the house, and is not reported to Outline.
        for (float y = from; y < to; y += every)
            Model.Block({-Half.x - out, y - 0.18f, -Half.z - out}, {Half.x + out, y + 0.18f, Half.z + out}, White,
                        Masonry::All);
    }

    /// What one sees from below of a roof that reaches over its walls.
    void Eaves(Vec2 low, Vec2 high, float at) {
        // The corners run the opposite way round from those of the flat roof in Storeys, so this
        // one faces down.
        if (IsNearOrMiddle())
            Model.Quad({low.x, at, high.y}, {low.x, at, low.y}, {high.x, at, low.y}, {high.x, at, high.y}, White, {},
                       {}, 0.6f);
    }

    void AirConditioner(Vec3 at, float width = 3, float depth = 2) {
        if (IsNearOrMiddle()) Model.Box(at, {width, 1.6f, depth}, Metal);
    }
    void Panels(Vec3 first, int count, float apart, Vec2 size) {
        if (!IsNearOrMiddle()) return;
        for (int i = 0; i < count; ++i)
            Model.Box(first + Vec3(float(i) * apart, 0, 0), {size.x, 0.5f, size.y}, SolarPanel);
    }
    void Bush(Vec3 at, float size, int seed) {
        if (IsNearOrMiddle())
            Model.Ball(at + Vec3(0, size * 0.8f, 0), Vec3(size, size * 1.2f, size), Plain(palette::Bush), seed);
    }
    void SwimmingPool(Vec3 at, Vec2 size) {
        if (IsNearOrMiddle()) Model.Box(at, {size.x, 0.35f, size.y}, Pool);
    }

private:
    DetailLevel _level;
};

namespace {

// ---- downtown: towers with a head that one recognises from afar ----

void Needle(Architect& a) {
    const Facing walls = Windows(0.52f, 0.74f, 2.67f, 0.35f, 0.9f);
    const float top = a.Size.y;
    a.Shops();
    a.Storeys(walls, Wall, PaleRoof, 1.4f);
    a.Storeys(8.5f, 8.5f, top, top + 16, walls, Wall, PaleRoof, 1.2f);
    Facing crown = walls.Glowing(0.25f);
    crown.WindowWidth = 0.8f;
    crown.Lit = 1;
    a.Model.Block({-5, top + 16, -5}, {5, top + 28, 5}, crown, PaleRoof);
    // Model.Block does not touch Outline, so the crown is reported by hand. It is the third box,
    // after the shaft with its shops and the narrower storeys on it.
    a.Mass({-5, top + 16, -5}, {5, top + 28, 5});
    if (a.IsNearOrMiddle()) a.Model.Drum({0, top + 28, 0}, 1.1f, 0.2f, 20, 4, Metal, false);
    if (a.IsNearOrMiddle())
        for (const float x : {-12.f, 12.f})
            for (const float z : {-12.f, 12.f}) a.Model.Box({x, 4, z}, {1.2f, top - 4, 1.2f}, White, Masonry::Sides);
    a.AirConditioner({-10, top, 4});
    a.AirConditioner({10, top, -3}, 2, 3);
    a.Put(RoofVent, {-10, top, -9});
}

void GlassSlab(Architect& a) {
    Facing walls = Windows(0.93f, 0.90f, 2, 1, 0, 0.55f);
    walls.Color = {0.55f, 0.62f, 0.68f};
    const float top = a.Size.y;
    a.Shops();
    a.Storeys(walls, White, DarkRoof, 1.4f);
    if (a.IsNearOrMiddle()) {  // white spines on both ends
        a.Model.Block({-a.Half.x - 0.8f, 4, -3}, {-a.Half.x, top + 4, 3}, White);
        a.Model.Block({a.Half.x, 4, -3}, {a.Half.x + 0.8f, top + 4, 3}, White);
    }
    a.Model.Box({0, top, 0}, {16, 4, 10}, White, PaleRoof);
    a.AirConditioner({-11, top, 5}, 4, 3);
    a.Put(Antenna, {12, top, 8});
    a.Put(RoofVent, {11, top, -5});
    if (!a.IsNear()) return;
    a.Model.Drum({0, top + 4, 0}, 4.5f, 4.5f, 0.25f, 12, Plain({0.35f, 0.40f, 0.46f}));  // a place to land, with its H
    a.Model.Box({0, top + 4.3f, 0}, {0.8f, 0.1f, 4}, White, Masonry::Top);
    for (const float x : {-1.4f, 1.4f}) a.Model.Box({x, top + 4.3f, 0}, {0.8f, 0.1f, 4}, White, Masonry::Top);
}

void DecoSteps(Architect& a) {
    const Facing walls = Windows(0.46f, 0.72f, 3.2f, 0.25f, 0.9f, 0.45f);
    const float top = a.Size.y;
    // Step i reaches from heights[i] to heights[i + 1], hence one height more than widths. The
    // first half width equals Half of four cells, so the lowest step merges with the shops.
    const float halves[] = {16, 12.8f, 9.6f, 6}, heights[] = {4, top, top + 14, top + 26, top + 34};
    a.Shops();
    for (int i = 0; i < 4; ++i) {
        // The spire goes in before the last step. Shops and step 0 share a box, steps 1 and 2 take
        // two, the spire is the fourth, and the last step is the fifth, which Built drops. Put in
        // later, the spire itself would be lost. Its 34 m reach from the foot of the last step to
        // the tip of the cone below.
        if (i == 3) a.Spire(5.2f, heights[3], heights[4] + 26 - heights[3]);  // from afar it hides the last step
        a.Storeys(halves[i], halves[i], heights[i], heights[i + 1], walls, Accent, i < 2 ? Garden : PaleRoof, 1.2f);
    }
    for (int i = 0; i < 2; ++i)  // a bush in each corner of the lower terraces
        for (int corner = 0; corner < 4; ++corner) {
            // The middle of the free ledge: between 16 and 12.8 it is 14.4. Bit 0 of `corner`
            // picks the side in x, bit 1 that in z.
            const float at = (halves[i] + halves[i + 1]) / 2;
            a.Bush({corner & 1 ? at : -at, heights[i + 1], corner & 2 ? at : -at}, 1.5f, corner * 7 + i);
        }
    a.Model.Drum({0, heights[4], 0}, 5.2f, 0, a.IsNearOrMiddle() ? 26 : 20, 4, Accent.Glowing(0.35f), true, 45);
}

/// High on both ends: the square eye of whoever owns the house.
void PutSigns(Architect& a) {
    constexpr float Out = 0.6f, Half = 4.5f, Bar = 1.3f, Pupil = 1.6f;  // metres
    const float middle = a.Size.y - 7;
    for (const float side : {-1.f, 1.f}) {
        const float wall = side * a.Half.x, front = side * (a.Half.x + Out);
        // The x of both corners runs along the wall, in z; their y is the height from the middle
        // of the sign. The upright bars end where the flat ones begin, so none overlap.
        const auto bar = [&](Vec2 low, Vec2 high) {
            a.Model.Block({std::min(wall, front), middle + low.y, low.x},
                          {std::max(wall, front), middle + high.y, high.x}, Accent.Glowing(0.5f));
        };
        bar({-Half, Half - Bar}, {Half, Half});
        bar({-Half, -Half}, {Half, Bar - Half});
        bar({-Half, Bar - Half}, {Bar - Half, Half - Bar});
        bar({Half - Bar, Bar - Half}, {Half, Half - Bar});
        bar(Vec2(-Pupil), Vec2(Pupil));
    }
}

void Ribbons(Architect& a) {
    const float top = a.Size.y;
    a.Shops();
    // A window as wide as its bay joins the next one, which gives unbroken bands of glass 1.92 m
    // high.
    a.Storeys(Windows(1, 0.48f, 4, 0.45f), Wall, PaleRoof, 1.3f);
    a.Model.Box({0, top, 0}, {12, 5, 9}, Plain({0.96f, 0.96f, 0.96f}).Painted(Paint::Wall), DarkRoof);
    if (a.IsNearOrMiddle()) PutSigns(a);
    a.Panels({-12, top, -8}, 5, 2.6f, {2.2f, 4});
    a.AirConditioner({11, top, 7}, 5, 3);
    a.Put(WaterTank, {-11, top, 6});
    a.Put(SkyLight, {11, top, -6});
}

void Terraces(Architect& a) {
    const Facing walls = Windows(0.62f, 0.60f, 3.2f, 0.3f, 0.15f);
    const float top = a.Size.y;
    a.Shops();
    a.Storeys(walls, Wall, Garden);
    // Each volume is smaller than the one below and shares its corner at (16, 16). That leaves
    // ledges for the bushes and the pool: z below -4 on the first roof, x below -4 on the second.
    a.Storeys({-16, -4}, {16, 16}, top, top + 12, walls, Wall, Garden);
    a.Storeys({-4, 2}, {16, 16}, top + 12, top + 24, walls, Wall, PaleRoof);
    for (int i = 0; i < 5; ++i) a.Bush({-13 + 6.2f * i, top, -10 + 3 * (i % 2)}, 1.9f, i * 3);
    for (int i = 0; i < 2; ++i) a.Bush({-12, top + 12, 2 + 7 * i}, 1.8f, i * 5);
    a.SwimmingPool({6, top, -11}, {9, 5});
    a.Put(RooftopAccess, {11, top + 24, 10});
}

// ---- midtown: warm stone, roofs that one lives on ----

void CornerBlock(Architect& a) {
    const float top = a.Size.y;
    a.Shops();
    a.Storeys(Windows(0.46f, 0.58f, 2.67f, 0.15f), White, Terracotta);
    a.Slabs(top - 0.3f, top, 1, 0.7f);
    a.AirConditioner({15, top, 6});
    a.AirConditioner({0, top, 7}, 5, 2);
    a.Put(WaterTank, {-13, top, 5});
    a.Put(RooftopAccess, {8, top, -4}, 90);
}

void GardenBlock(Architect& a) {
    const float top = a.Size.y;
    a.Shops();
    a.Storeys(Windows(0.5f, 0.62f, 3.2f, 0.2f, 0.3f), Wall, Garden, 1.3f);
    for (int i = 0; i < 7; ++i) {
        // Seven steps of 0.9 radians make 6.3, just over a full turn, so the bushes stand almost
        // evenly round the pool.
        const float angle = float(i) * 0.9f;
        a.Bush({std::cos(angle) * 10, top, std::sin(angle) * 10}, 2.1f, i * 11);
    }
    a.SwimmingPool({0, top, 0}, {7, 5});
    a.Put(RooftopAccess, {12, top, 12}, 180);
    a.Put(Bench, {0, top, 5}, 180);
}

void Balconies(Architect& a) {
    const float top = a.Size.y;
    a.Shops();
    a.Storeys(Windows(0.70f, 0.66f, 4, 0.25f), White, PaleRoof);
    // Storeys are 4 m high and start at 4 m, so from 8 m on a slab lies at the foot of each one.
    a.Slabs(8, top - 2, 4, 1.2f);
    a.AirConditioner({8, top, 8});
    a.AirConditioner({-8, top, -7});
    a.Put(RooftopAccess, {0, top, 0});
    a.Put(Antenna, {-9, top, 9});
}

void Brick(Architect& a) {
    const float top = a.Size.y;
    a.Shops();
    a.Storeys(Windows(0.42f, 0.55f, 2.67f, 0.1f, 0, 0.4f), White, DarkRoof);
    a.Panels({-1, top, -7}, 4, 3, {2.4f, 5});
    a.Put(WaterTank, {12, top, 5});
    a.Put(SkyLight, {-13, top, 5}, 90);
    a.Put(RoofVent, {-4, top, 7});
}

void Bands(Architect& a) {
    const float top = a.Size.y;
    const Facing walls = Windows(1, 0.5f, 4, 0.5f);
    a.Shops();
    a.Storeys(walls, Wall, PaleRoof);
    a.Storeys(a.Half.x - 4, a.Half.z - 3, top, top + 7, walls.Painted(Paint::Accent), Accent, PaleRoof);
    a.AirConditioner({0, top + 7, 3}, 5, 3);
    a.Put(RoofVent, {7, top + 7, -2});
}

// ---- gardens and harbour: tiled roofs, sheds ----

void Flats(Architect& a) {
    const float top = a.Size.y;
    // No shops here: the walls begin at 0, and the design calls Foot itself, which Shops does
    // otherwise.
    a.Storeys(a.Half.x, a.Half.z, 0, top, Windows(0.60f, 0.56f, 4, 0.2f, 0.2f), White, Terracotta);
    a.Foot();
    a.Slabs(4, top - 1, 4, 0.9f);
    for (const float side : {-1.f, 1.f}) a.Porch(2, side, 3, 0.3f);
    a.Panels({0.5f, top, 0}, 3, 3.4f, {2.8f, 6});
    a.Put(RooftopAccess, {-8, top, 0});
}

/// Tiles and chimneys over its own walls.
void Rows(Architect& a) {
    // The roof reaches over the walls only when near; with 0 there is no underside to show, and
    // Eaves is skipped.
    const float eaves = a.Size.y, over = a.IsNear() ? 0.6f : 0;
    a.Foot();
    if (over > 0) a.Eaves({-a.Half.x, -a.Half.z - over}, {a.Half.x, a.Half.z + over}, eaves);
    a.Model.Block({-a.Half.x, 0, -a.Half.z}, {a.Half.x, eaves, a.Half.z}, Windows(0.42f, 0.52f, 2.67f, 0.1f),
                  Masonry::Sides, 0.8f);
    a.Mass({-a.Half.x, 0, -a.Half.z}, {a.Half.x, eaves + 2.5f, a.Half.z});
    for (int i = 0; i < 3; ++i) {
        // Three houses of 8 m fill the three cells of the design; with another width in the table
        // the roofs would no longer fit the walls.
        const float left = -a.Half.x + 8 * float(i);
        a.Model.Gable({left, -a.Half.z - over}, {left + 8, a.Half.z + over}, eaves, 5.5f, Masonry::Ridge::AlongZ,
                      Accent, Wall);
        if (!a.IsNear()) continue;
        // Two metres from the edge the roof is 2.75 m above the eaves, so the chimney's foot, at 2
        // m, is hidden in it, and its top, at 7 m, stands above the ridge.
        a.Model.Box({left + 2, eaves + 2, 2}, {1, 5, 1}, Plain({0.70f, 0.40f, 0.32f}), Iron);
        for (const float side : {-1.f, 1.f}) a.Porch(left + 4, side, 2);
    }
}

void House(Architect& a) {
    constexpr float over = 0.8f;
    const float eaves = a.Size.y;
    a.Foot();
    a.Model.Block({-a.Half.x, 0, -a.Half.z}, {a.Half.x, eaves, a.Half.z}, Windows(0.42f, 0.5f, 2.67f, 0.1f, 0, 0.6f),
                  Masonry::Sides, 0.8f);
    const Vec2 edge(a.Half.x + over, a.Half.z + over - 0.4f);
    a.Model.Hip(-edge, edge, eaves, 5, Accent);
    a.Eaves(-edge, edge, eaves);
    a.Mass({-a.Half.x, 0, -a.Half.z}, {a.Half.x, eaves + 2, a.Half.z});
    if (!a.IsNear()) return;
    a.Model.Box({3, eaves, 1}, {1.2f, 6, 1.2f}, White, Iron);
    for (const float side : {-1.f, 1.f}) a.Porch(0, side, 4.6f);
}

void Shed(Architect& a) {
    const float eaves = a.Size.y;
    a.Foot();
    Facing walls = Windows(0.5f, 0.3f, 4, 0.2f, 0, 0.2f);
    // Twice the usual storey, so a share of 0.3 makes windows 2.4 m high.
    walls.Floor = 8;
    a.Model.Block({-a.Half.x, 0, -a.Half.z}, {a.Half.x, eaves, a.Half.z}, walls, Masonry::Sides, 0.8f);
    a.Mass({-a.Half.x, 0, -a.Half.z}, {a.Half.x, eaves + 1.5f, a.Half.z});
    for (int i = 0; i < 4; ++i) {
        const float left = -a.Half.x + 8 * float(i);
        a.Model.Gable({left, -a.Half.z}, {left + 8, a.Half.z}, eaves, 3, Masonry::Ridge::AlongZ, Accent, Wall);
    }
}

// clang-format off
constexpr BuildingDesign Designs[] = {
    // name          cells w h d    district
    {"needle",       3, 14, 3, District::Downtown, Needle},
    {"glass slab",   4, 15, 3, District::Downtown, GlassSlab},
    {"deco steps",   4, 11, 4, District::Downtown, DecoSteps},
    {"ribbons",      4, 12, 3, District::Downtown, Ribbons},
    {"terraces",     4,  8, 4, District::Downtown, Terraces},
    {"corner block", 5,  7, 3, District::Midtown, CornerBlock},
    {"garden block", 4,  6, 4, District::Midtown, GardenBlock},
    {"balconies",    3,  9, 3, District::Midtown, Balconies},
    {"brick",        5,  5, 3, District::Midtown, Brick},
    {"bands",        4,  8, 3, District::Midtown, Bands},
    {"flats",        3,  3, 2, District::Gardens, Flats},
    {"rows",         3,  2, 2, District::Gardens, Rows},
    {"house",        2,  1, 2, District::Gardens, House},
    {"shed",         4,  1, 3, District::Gardens, Shed},
};
// clang-format on

/// Only they need what paints shop windows, which costs as much as a third of a wall.
void PutShopsApart(MeshData& mesh) {
    constexpr uint32_t Triangle = 3;
    std::vector<uint32_t> walls, shops;
    for (size_t i = 0; i + 2 < mesh.Corners.size(); i += Triangle) {
        const auto corners = mesh.Corners.begin() + ptrdiff_t(i);
        std::vector<uint32_t>& to = Masonry::IsShop(mesh.Colors[*corners]) ? shops : walls;
        to.insert(to.end(), corners, corners + Triangle);
    }
    // Without shops the mesh stays as it was. Otherwise submesh 0 has the walls and submesh 1 the
    // shops, as first corner and count: 300 wall corners and 60 shop corners give {0, 300} and
    // {300, 60}.
    if (shops.empty()) return;
    const auto first = uint32_t(walls.size());
    mesh.Submeshes = {{0, first}, {first, uint32_t(shops.size())}};
    mesh.Corners = std::move(walls);
    mesh.Corners.insert(mesh.Corners.end(), shops.begin(), shops.end());
}

/// What is made once for each design.
struct Built {
    std::array<std::shared_ptr<engine::Mesh>, 3> Meshes;
    MeshData Crown;
    std::array<BuildingDesign::Box, 4> Outline;
    std::vector<BuildingDesign::RoofProp> RoofProps;

    explicit Built(const BuildingDesign& design) {
        for (const DetailLevel level : {DetailLevel::Near, DetailLevel::Middle, DetailLevel::Far}) {
            Architect architect(design, level);
            design.Build(architect);
            MeshData& mesh = architect.Model.Mesh;
            // Mass and Put do not ask for the level, so one run has the whole outline and all
            // props; boxes after the fourth are left out.
            if (level == DetailLevel::Near) {
                RoofProps = std::move(architect.RoofProps);
                std::copy_n(architect.Outline.begin(), std::min(architect.Outline.size(), Outline.size()),
                            Outline.begin());
            }
            // Must come before the mesh is moved away below.
            if (level == DetailLevel::Near) Crown = StandingOut(mesh, design.Size());
            PutShopsApart(mesh);
            Meshes[size_t(level)] = engine::Mesh::Create(std::move(mesh), design.Name);
        }
    }

    /// The triangles that reach beyond its cells; not the stones round its foot.
    static MeshData StandingOut(const MeshData& mesh, Vec3 size) {
        // The 5 cm of Flush keep out walls that lie right on the edge of the cells. Step keeps out
        // what stays below 25 cm: the stones of Foot, at 3 cm, and the step before a porch, at 20
        // cm.
        constexpr float Flush = 0.05f, Step = 0.25f;
        const Vec3 high(size.x / 2 + Flush, size.y + Flush, size.z / 2 + Flush);
        MeshData out;
        for (size_t i = 0; i + 2 < mesh.Corners.size(); i += 3) {
            const Vec3 corners[] = {mesh.Positions[mesh.Corners[i]], mesh.Positions[mesh.Corners[i + 1]],
                                    mesh.Positions[mesh.Corners[i + 2]]};
            const bool isOut = std::ranges::any_of(corners, [&](Vec3 corner) {
                return corner.y > high.y || std::abs(corner.x) > high.x || std::abs(corner.z) > high.z;
            });
            if (!isOut || std::max({corners[0].y, corners[1].y, corners[2].y}) < Step) continue;
            const uint32_t first = uint32_t(out.VertexCount());
            out.Positions.insert(out.Positions.end(), std::begin(corners), std::end(corners));
            out.AddTriangle(first, first + 1, first + 2);
        }
        return out;
    }

    static const Built& Of(const BuildingDesign& design) {
        // All designs are built together on the first call and then kept. A function in the table
        // must not ask a BuildingDesign for its meshes or outline, as that would enter this
        // initialisation again while it runs.
        static const std::vector<Built> all(std::begin(Designs), std::end(Designs));
        // The address tells the index, so this works for the rows of Designs itself, not for a
        // copy of one.
        return all[size_t(&design - Designs)];
    }
};

}  // namespace

std::span<const BuildingDesign> BuildingDesigns() { return Designs; }

int FindDesign(std::string_view name) {
    // The index is the one in BuildingDesigns(); -1 means that no design has the name, so callers
    // must check it before they use it.
    for (size_t i = 0; i < std::size(Designs); ++i)
        if (Designs[i].Name == name) return int(i);
    return -1;
}

std::shared_ptr<engine::Mesh> BuildingDesign::Mesh(DetailLevel level) const {
    return Built::Of(*this).Meshes[size_t(level)];
}
const MeshData& BuildingDesign::Crown() const { return Built::Of(*this).Crown; }
const std::array<BuildingDesign::Box, 4>& BuildingDesign::Outline() const { return Built::Of(*this).Outline; }
const std::vector<BuildingDesign::RoofProp>& BuildingDesign::RoofProps() const { return Built::Of(*this).RoofProps; }

Color WallColorAt(Vec3 place) {
    // Each decision has a number of its own, 1 and 2 here, 3 and 4 for the accents, so that one
    // need not follow from another.
    const float chance = CityMap::ChanceAt(place, 1);
    Color color;
    switch (CityMap::DistrictAt(place)) {
        case District::Downtown: color = Choose(palette::DowntownWalls, chance); break;
        case District::Midtown: color = Choose(palette::MidtownWalls, chance); break;
        case District::Gardens: color = Choose(palette::GardenWalls, chance); break;
    }
    // Varies the brightness from -3 to +2 percent between buildings of the same colour, then sets
    // alpha to 1 whatever the scaling did to it.
    return (color * engine::Lerp(0.97f, 1.02f, CityMap::ChanceAt(place, 2))).WithAlpha(1);
}

Color AccentColorAt(Vec3 place) {
    const float chance = CityMap::ChanceAt(place, 3);
    if (CityMap::UseOf(CityMap::ChunkAt(place)) == Use::Harbour) return Choose(palette::SheetMetal, chance);
    // In the gardens a chance below 0.92 means tiles; the rest get the same accents as the other
    // districts.
    const bool tiled = CityMap::DistrictAt(place) == District::Gardens && CityMap::ChanceAt(place, 4) < 0.92f;
    return tiled ? Choose(palette::Tiles, chance) : Choose(palette::Accents, chance);
}

}  // namespace content
