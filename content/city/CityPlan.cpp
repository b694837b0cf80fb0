#include "content/city/CityPlan.h"

#include "content/city/Palette.h"
#include "engine/core/Random.h"

#include <cmath>

namespace content {

namespace {

using engine::RandomSource;

constexpr float Chunk = CityMap::Chunk, Walls = CityMap::Walls;
constexpr Color Shirts[] = {Color::Hex(0xEB5742), Color::Hex(0x298C99), Color::Hex(0xF5C247), Color::Hex(0xF2F2EB),
                            Color::Hex(0x4D6BA8), Color::Hex(0x8CB870), Color::Hex(0xE69980), Color::Hex(0x665C75)};

enum Side : int { South, West, North, East, Sides };

/// Fills a chunk from its walls to its kerbs.
class Planner {
public:
    explicit Planner(Int2 chunk)
        : _chance(uint64_t((chunk.x + 50) * 1000 + chunk.y + 77)),
          _corner(Vec2(chunk) * Chunk),
          _district(CityMap::DistrictOf(chunk)) {
        Plan.Chunk = chunk;
        _blossoms = (chunk.x * 3 + chunk.y) % 5 == 0;
    }

    ChunkPlan Plan;

    void Fill() {
        switch (CityMap::UseOf(Plan.Chunk)) {
            case Use::Park: PlantPark(); break;
            case Use::Square: FurnishSquare(); break;
            default: BuildUp(); break;
        }
        LineStreets();
        PlantShore();
        Populate();
    }

private:
    bool IsHarbour() const { return CityMap::UseOf(Plan.Chunk) == Use::Harbour; }
    template <class T, size_t N>
    const T& Choose(const T (&list)[N]) {
        return list[size_t(_chance.Range(0, int(N)))];
    }
    std::vector<ChunkPlan::Thing>& ThingsOf(Prop prop) { return Plan.Things[size_t(prop)]; }

    /// A place by its way along a side of the chunk and its distance from that border.
    Vec2 At(int side, float along, float in) const {
        switch (side) {
            case South: return _corner + Vec2(along, in);
            case West: return _corner + Vec2(in, along);
            case North: return _corner + Vec2(along, Chunk - in);
            default: return _corner + Vec2(Chunk - in, along);
        }
    }

    // ---- buildings ----

    /// `lot` is the middle and the size of the ground; the building moves to the pavement that it faces.
    void Build(std::string_view design, Vec2 middle, float lot, int faces, float garden) {
        const int number = FindDesign(design);
        const float push = lot / 2 - BuildingDesigns()[size_t(number)].Size().z / 2 - garden;
        constexpr Vec2 Ways[] = {{0, -1}, {-1, 0}, {0, 1}, {1, 0}};
        const Vec2 place = middle + Ways[faces] * push;
        Plan.Buildings.push_back({number, {place.x, 0, place.y}, faces});
    }

    void BuildUp() {
        if (_district == District::Gardens) return BuildGardens();
        constexpr std::string_view Towers[] = {"needle", "glass slab", "deco steps", "ribbons", "terraces"};
        constexpr std::string_view Blocks[] = {"corner block", "garden block", "balconies", "brick", "bands"};
        constexpr float lot = 42;
        const bool isDowntown = _district == District::Downtown;
        for (int column = 0; column < 3; ++column)
            for (int row = 0; row < 3; ++row) {
                const Vec2 middle = _corner + Walls + lot * (Vec2(column, row) + 0.5f);
                const bool isCourt = column == 1 && row == 1;
                if (isCourt || _chance.Chance(isDowntown ? 0.11f : 0.07f)) {
                    PlantGrove(middle, 16, isCourt && !isDowntown ? 9 : 6, isCourt && _blossoms);
                    continue;
                }
                const int faces = row == 0 ? South : row == 2 ? North : column == 0 ? West : East;
                if (isDowntown)
                    Build(Choose(Towers), middle, lot, faces, lot / 2 - 16);
                else
                    Build(Choose(Blocks), middle, lot, faces, 1);
            }
    }

    /// Quarters of villas have more and smaller lots than the others, the harbour fewer and larger ones.
    void BuildGardens() {
        const bool isHarbour = IsHarbour(), isVillas = !isHarbour && _chance.Chance(0.6f);
        const int lots = isHarbour ? 3 : isVillas ? 5 : 4;
        const float lot = (Chunk - 2 * Walls) / float(lots);
        for (int column = 0; column < lots; ++column)
            for (int row = 0; row < lots; ++row) {
                const Vec2 middle = _corner + Walls + lot * (Vec2(column, row) + 0.5f);
                const bool isInner = column > 0 && column < lots - 1 && row > 0 && row < lots - 1;
                const bool isBuilt = _chance.Chance(isInner ? 0.6f : 0.96f);
                if (isInner && !isHarbour) PlantGrove(middle, lot / 2 - 2, isBuilt ? 2 : 6, _chance.Chance(0.1f));
                if (!isBuilt) continue;
                const int faces = row == 0 ? South : row == lots - 1 ? North : column == 0 ? West : East;
                const float kind = _chance.Value();
                const std::string_view design = isHarbour      ? (kind < 0.66f ? "shed" : "flats")
                                                : isVillas     ? "house"
                                                : kind < 0.35f ? "flats"
                                                : kind < 0.6f  ? "rows"
                                                               : "house";
                const float garden = design == "house" ? 4.5f : 2;
                Build(design, middle, lot, faces, garden);
                if (design == "house" && _chance.Chance(0.5f))
                    PlantTree(middle + RandomIn(6), _chance.Range(0.7f, 1.1f));
            }
    }

    // ---- green ----

    Vec2 RandomIn(float reach) { return {_chance.Range(-reach, reach), _chance.Range(-reach, reach)}; }

    void PlantTree(Vec2 at, float scale, bool blossoms = false, float height = 0) {
        const bool isFir = !blossoms && _chance.Chance(0.14f);
        Color color = isFir ? palette::Fir : blossoms ? palette::Blossom : Choose(palette::Leaves);
        color = (color * _chance.Range(0.92f, 1.08f)).WithAlpha(1);
        ThingsOf(isFir ? Prop::Fir : Prop::Tree)
            .push_back({{at.x, height, at.y}, _chance.Range(0.f, 360.f), scale, color});
    }
    void PlantGrove(Vec2 middle, float reach, int trees, bool blossoms) {
        while (trees-- > 0) PlantTree(middle + RandomIn(reach), _chance.Range(0.9f, 1.5f), blossoms);
    }

    void PlantPark() {
        constexpr Vec2 Lake(-300, 450);
        constexpr float Shore = 44;
        for (int i = 0; i < 64; ++i) {
            const Vec2 at = _corner + Vec2(_chance.Range(14.f, 136.f), _chance.Range(14.f, 136.f));
            if (glm::distance(at, Lake) > Shore) PlantTree(at, _chance.Range(0.9f, 1.8f), _chance.Chance(0.1f));
        }
    }

    /// Groves on the lawns and capes beyond the last street.
    void PlantShore() {
        constexpr float Reach = 330, FromWater = 24;
        for (int side = 0; side < Sides; ++side) {
            const Vec2 outward = At(side, 75, -1) - At(side, 75, 0), border = At(side, 75, 0);
            if (std::fabs(glm::dot(border, outward)) < CityMap::Edge) continue;
            for (int i = 0; i < 130; ++i) {
                const Vec2 at = At(side, _chance.Range(0.f, Chunk), -_chance.Range(16.f, Reach));
                if (CityMap::ShoreDistance(at) > FromWater && CityMap::Noise(at * 0.016f + 70.f) > 0.5f)
                    PlantTree(at, _chance.Range(0.9f, 1.7f), false, CityMap::HeightAt(at) - 0.1f);
            }
        }
    }

    void FurnishSquare() {
        const auto around = [](float radius, float degrees) {
            const float a = engine::Radians(degrees);
            return CityMap::SquareMiddle + Vec2(std::cos(a), std::sin(a)) * radius;
        };
        for (int i = 0; i < 16; ++i) PlantTree(around(46, 22.5f * (float(i) + 0.5f)), 1.35f, true);
        for (int i = 0; i < 8; ++i) {
            const float angle = 45 * (float(i) + 0.5f);
            Put(Prop::Lamp, around(34, angle), 180 - angle, 0.8f);
        }
        for (int i = 0; i < 12; ++i) Put(Prop::Bench, around(22, float(i) * 30), 90 - float(i) * 30);
        for (int i = 0; i < 26; ++i)
            PutPerson(_corner + Vec2(_chance.Range(20.f, 130.f), _chance.Range(62.f, 130.f)),
                      _chance.Range(0.f, 360.f));
    }

    // ---- streets ----

    void Put(Prop prop, Vec2 at, float turn, float scale = 1, Color paint = engine::White) {
        ThingsOf(prop).push_back({{at.x, 0, at.y}, turn, scale, paint});
    }
    void PutPerson(Vec2 at, float turn) { Put(Prop::Person, at, turn, _chance.Range(0.95f, 1.06f), Choose(Shirts)); }

    void LineStreets() {
        constexpr float LampTurns[] = {90, 180, 270, 0};    // arms reach over the road
        constexpr float ParkedTurns[] = {270, 0, 90, 180};  // cars stand in the direction of their lane
        constexpr int TreesAndLamps = 7, ParkingLots = 14;
        for (int side = 0; side < Sides; ++side) {
            for (int i = 0; i < TreesAndLamps; ++i) {
                const float along = 21 + float(i) * 18;
                if (i % 2 == 0 && IsHarbour()) continue;
                if (i % 2 == 0)
                    PlantTree(At(side, along, CityMap::Trees), _district == District::Downtown ? 1.15f : 1);
                else
                    Put(Prop::Lamp, At(side, along, CityMap::Trees - 0.7f), LampTurns[side]);
            }
            const float full = _district == District::Gardens ? 0.2f : 0.5f;
            for (int i = 0; i < ParkingLots; ++i)
                if (_chance.Chance(full))
                    Put(Prop::Car, At(side, 21 + float(i) * 8 + _chance.Range(-0.6f, 0.6f), CityMap::Parking),
                        ParkedTurns[side], 1.05f, Choose(palette::CarPaint));
        }
        // Traffic on the two avenues that belong to this chunk, at its southern and western border.
        const float busy = _district == District::Gardens ? 0.4f : 0.7f;
        for (int side : {South, West})
            for (const float lane : {-CityMap::Lane, CityMap::Lane})
                for (int i = 0; i < 3; ++i) {
                    if (!_chance.Chance(busy)) continue;
                    const float along = _chance.Range(16.f, 46.f) + float(i) * 40;
                    const float turn = side == South ? (lane > 0 ? 270.f : 90.f) : (lane > 0 ? 0.f : 180.f);
                    Put(Prop::Car, At(side, along, lane), turn, 1.05f, Choose(palette::CarPaint));
                }
    }

    void Populate() {
        const int people = _district == District::Gardens ? 2 : 6;
        for (int side = 0; side < Sides; ++side)
            for (int i = 0; i < people; ++i)
                PutPerson(At(side, _chance.Range(14.f, 136.f), _chance.Range(10.2f, 11.8f)),
                          (side == South || side == North ? 90.f : 0.f) + (_chance.Chance(0.5f) ? 180.f : 0.f));
    }

    RandomSource _chance;
    Vec2 _corner;
    District _district;
    bool _blossoms;
};

}  // namespace

ChunkPlan ChunkPlan::Make(Int2 chunk) {
    Planner planner(chunk);
    planner.Fill();
    return std::move(planner.Plan);
}

std::vector<ChunkPlan> ChunkPlan::MakeAll() {
    std::vector<ChunkPlan> all;
    for (int z = CityMap::FirstChunk; z < CityMap::EndChunk; ++z)
        for (int x = CityMap::FirstChunk; x < CityMap::EndChunk; ++x) all.push_back(Make({x, z}));
    return all;
}

engine::Mat4 PlaceOf(const ChunkPlan::Building& building) {
    return engine::ToMatrix({building.Place, engine::AngleAxis(90 * float(building.QuarterTurns), engine::Up)});
}

engine::Mat4 PlaceOf(const ChunkPlan::Thing& thing) {
    return engine::ToMatrix({thing.Place, engine::AngleAxis(thing.Turn, engine::Up)}, Vec3(thing.Scale));
}

}  // namespace content
