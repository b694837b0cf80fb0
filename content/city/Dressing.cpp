/*
 * Fills the plan's lists of props, furniture and perches, one landmark or shore after the other.
 * Most steps try many places, drop those on ways, water or buildings, and add what is left. Places
 * are mostly worked out relative to a landmark's middle, which is added at the end. One random
 * source with a fixed seed runs through all the steps, so one more draw, or another order of
 * calls, changes everything that is scattered later.
 */
#include "content/city/Dressing.h"

#include "content/Scatter.h"
#include "content/places/Places.h"

#include <algorithm>
#include <cmath>

namespace content {

using enum game::StaticRendererType;
using modelling::FullTurn, modelling::Polar;

namespace {

// The name must be one that FindPlace knows.
Vec3 MiddleOf(std::string_view place) { return FindPlace(place)->At; }
// Counts from +z towards +x, in radians: (1, 0, 0) gives a quarter turn.
float AngleOf(Vec3 way) { return std::atan2(way.x, way.z); }
/// Degrees from the nearest of `ways` directions round a circle, in metres at that place.
float FromWay(Vec3 place, int ways, float first = 0) {
    // The remainder is the signed angle to the nearest way, and times the radius it becomes a
    // length along the circle. With 8 ways, 45 degrees apart, a place at 50 degrees and 100 m is 5
    // degrees off, which makes 8.7 m.
    return std::abs(std::remainder(AngleOf(place) - first, FullTurn / float(ways))) * glm::length(place);
}

/// In the north-east of the park, round its middle: it stays free, even of lamps.
constexpr Vec3 Meadow{88, 0, 88};
constexpr float MeadowRadius = 42;

}  // namespace

void Dressing::DressAll() {
    DressPark();
    DressHospital();
    DressGraveyard();
    DressHill();
    DressBeach();
    DressHarbour();
    DressCapes();
    DressEastIsland();
    DressStatue();
    LayRails();
}

// Each station covers 132 m along its rails and 22 m across them. A place 60 m along and 10 m
// across from the middle is under it, one 10 m along and 60 m across is not.
bool Dressing::IsUnderStation(Vec2 place) {
    constexpr float rails = CityMap::RailSide;
    constexpr Vec2 stations[] = {{75, -rails}, {75, rails}, {-rails, 75}, {rails, 75}};
    for (const Vec2& station : stations) {
        // Comparing floats exactly works here, as both sides come from the same constant.
        const bool isAlongX = std::abs(station.y) == rails;
        const Vec2 away = glm::abs(place - station);
        if ((isAlongX ? away.x : away.y) < 66 && (isAlongX ? away.y : away.x) < 11) return true;
    }
    return false;
}

// Trees come first and the lamps of the paths last, since LightParkPaths can only remove trees
// that already stand.
void Dressing::DressPark() {
    const Vec3 park = MiddleOf("park"), pavilion = Polar(104, 3.93f);
    // These are tries, not trees: a place that fails a test is dropped without another draw for
    // it. Lake, ways, pavilion and meadow are all measured from the park's middle, so the park is
    // added only when planting.
    for (int i = 0; i < 420; ++i) {
        const Vec3 at = RandomIn(132);
        if (glm::length(at) < places::LakeShore(AngleOf(at)) + 9 || FromWay(at, 8) < 7) continue;
        if (glm::distance(at, pavilion) < 14 || glm::distance(at, Meadow) < MeadowRadius) continue;
        PlantTree(park + at, 1.1f, 1.9f);
    }
    for (int i = 0; i < 16; ++i)
        _plan.Perches.push_back({park + Polar(70 + 9 * float(i % 5), float(i) * FullTurn / 16 + 0.2f), {1, 0, 0, 0}});
    // Benches and lamps take turns 7 m from the water. Trees keep 9 m away from it, which leaves
    // this ring free.
    for (int i = 0; i < 24; ++i) {
        const float angle = float(i) * FullTurn / 24 + 0.1f, turn = engine::Degrees(angle);
        const Vec3 at = park + Polar(places::LakeShore(angle) + 7, angle);
        if (i % 2)
            Put(Bench, at, turn + 180);
        else
            Put(Pole, at, turn + 90, 0.8f);
    }
    LightParkPaths();
}

/// Lamps reach over the paths: at night one sees where they lead. Trees that crowd them make room.
void Dressing::LightParkPaths() {
    // Apart is the way from lamp to lamp, First from the start of a part to its first lamp, Aside
    // from the middle of the path to the pole, and Free the half width kept clear of trees.
    constexpr float Apart = 19, First = 15, Aside = 3, Free = 4.6f;  // metres
    const Vec3 park = MiddleOf("park");
    for (int i = 0; i < places::ParkPaths; ++i) {
        const std::array<Vec3, 3> path = places::ParkPath(i);
        for (size_t part = 1; part < path.size(); ++part) {
            const Vec3 begins = park + path[part - 1], way = path[part] - path[part - 1];
            // A quarter turn of the direction on the ground; its length stays 1, so the products
            // below are metres.
            const Vec3 ahead = engine::Normalised(way), right(ahead.z, 0, -ahead.x);
            // Takes out trees in a strip 9.2 m wide, from the start of this part to its end. Other
            // props in it stay.
            std::erase_if(_plan.Props, [&](const CityPlan::Prop& prop) {
                const Vec3 off = prop.Place - begins;
                const float along = glm::dot(off, ahead);
                return prop.Kind == Tree && along > 0 && along < glm::length(way) &&
                       std::abs(glm::dot(off, right)) < Free;
            });
            // Stops 4 m before the end, so that no lamp crowds the next corner: a part 60 m long
            // gets lamps at 15, 34 and 53 m.
            for (float along = First; along < glm::length(way) - 4; along += Apart) {
                const Vec3 at = begins + ahead * along + right * Aside;
                if (glm::distance(at, park + Meadow) < MeadowRadius) continue;
                // The pole stands to the right of the path and its arm lies along its own x axis;
                // half a turn from the walking direction brings the arm back over the path.
                Put(Pole, at, engine::Degrees(AngleOf(ahead)) + 180, 0.8f);
            }
        }
    }
}

void Dressing::DressHospital() {
    const Vec3 hospital = MiddleOf("hospital");
    for (const Vec3& garden : {Vec3(38, 0, -38), Vec3(-38, 0, 38), Vec3(38, 0, 38)})
        for (int i = 0; i < 9; ++i) {
            // Of nine spots in each garden, every third gets a bench near the middle, the other
            // six a tree farther out.
            const float angle = float(i) * FullTurn / 9 + 0.35f;
            if (i % 3)
                PlantTree(hospital + garden + Polar(14, angle), 1, 1.2f);
            else
                Put(Bench, hospital + garden + Polar(7, angle), engine::Degrees(angle) + 180);
        }
    // The turns point the arms away from the hospital on both sides.
    for (const float x : {-56.f, -20.f, 20.f, 56.f})
        for (const float z : {-56.f, 56.f}) Put(Pole, hospital + Vec3(x, 0, z), z < 0 ? 90 : 270);
}

void Dressing::DressGraveyard() {
    const Vec3 graveyard = MiddleOf("graveyard");
    for (int i = 0; i < 16; ++i) {
        // Four trees on each side, at -54, -18, 18 and 54 m: the remainder picks the spot, the
        // quotient the side.
        const float along = -54 + 36 * float(i % 4);
        constexpr Border sides[] = {Border::South, Border::North, Border::West, Border::East};
        const Vec3 at = sides[i / 4] == Border::South   ? Vec3(along, 0, -58)
                        : sides[i / 4] == Border::North ? Vec3(along, 0, 58)
                        : sides[i / 4] == Border::West  ? Vec3(-58, 0, along)
                                                        : Vec3(58, 0, along);
        PlantTree(graveyard + at, 1, 1.3f);
    }
    for (const float radius : {34.f, 40.f, 52.f})
        for (int i = 0; i < 18; ++i) {
            // Adding the radius as radians turns the rings against each other, so the stones don't
            // line up in spokes. Stones are 20 degrees apart, and 34, 40 and 52 radians end at
            // 0.40, 0.59 and 0.97 of such a step.
            const float angle = (float(i) + 0.5f) * FullTurn / 18 + radius;
            const Vec3 at = Polar(radius, angle);
            const bool isOnWay = std::abs(at.x) < 4.5f || (at.z > 31 && std::abs(at.x) < 10);  // or in the chapel
            if (!isOnWay)
                _plan.Furniture.push_back({Furniture::Gravestone, graveyard + at, engine::Degrees(angle) + 180});
        }
    for (int i = 0; i < 8; ++i) {
        // At 48 m the lamps stand between the rings of stones at 40 and 52 m.
        const float angle = float(i) * FullTurn / 8 + 0.4f;
        Put(Pole, graveyard + Polar(48, angle), engine::Degrees(angle) + 90, 0.55f);
    }
}

void Dressing::DressHill() {
    constexpr float StairsAngle = 2.356f;
    const Vec3 hill = MiddleOf("stone heads");
    for (int i = 0; i < 500; ++i) {
        Vec3 at = RandomIn(132);
        const float radius = glm::length(at);
        // The noise is smooth over some 30 m, so trees gather in groves with clearings between
        // them. With a single way, FromWay measures from the stairs alone.
        if (radius < 84 || FromWay(at, 1, StairsAngle) < 16 || Noise(Vec2(at.x, at.z) * 0.03f + 9.f) < 0.52f) continue;
        // Sunk a little, so that no trunk hangs in the air on the downhill side.
        at.y = places::HillHeight(radius) - 0.3f;
        PlantTree(hill + at, 0.8f, 1.4f);
    }
}

/// From the sea: sand with parasols, the promenade under palms, lawn.
void Dressing::DressBeach() {
    // Takes the height from the map, so that things follow the slope of the sand.
    const auto onBeach = [](float x, float z) { return Vec3(x, CityMap::HeightAt({x, z}), z); };
    for (int i = 0; i < 150; ++i) {
        const Vec3 at = onBeach(-1286 + 34 * _chance.Value(), -420 + 5.6f * float(i) + 3 * _chance.Value());
        if (std::abs(at.z) < 14 || at.y < -2.6f) continue;
        // Of five spots in a row the first two get a parasol and a chair, the third a parasol
        // alone, and the last two stay empty.
        if (i % 5 < 3) Put(Umbrella, at, _chance.Range(0.f, 360.f), 1.35f);
        if (i % 5 < 2) Put(DeckChair, onBeach(at.x + 0.6f, at.z - 2.2f), -90, 1.2f);
    }
    for (const float z : {-260.f, -90.f, 90.f, 260.f})
        _plan.Furniture.push_back({Furniture::LifeguardTower, onBeach(-1278, z), 90});
    for (int i = 0; i < 4; ++i)  // on the north side of the pier: the way stays free
        _plan.Furniture.push_back({Furniture::Stall, MiddleOf("pier") + Vec3(46 + 15 * i, 3, 5.5f)});
    // Palms stand in two rows, odd ones nearer the sea. The different remainders spread lamps,
    // benches and perches between them, 6 m or less from the palm's place along the shore.
    for (int i = 0; i < 56; ++i) {
        const float z = -420 + 15.3f * float(i);
        if (std::abs(z) < 12) continue;
        Put(PalmTree, onBeach(i % 2 ? -1233 : -1220, z), _chance.Range(0.f, 360.f), _chance.Range(1.35f, 1.85f));
        if (i % 3 == 0) Put(Pole, onBeach(-1236.5f, z + 6), 180);
        if (i % 3 == 1) Put(Bench, onBeach(-1237.4f, z + 6), -90);
        if (i % 4 == 2) _plan.Perches.push_back({onBeach(-1227, z), {1, 0, 0, 0}});
    }
}

/// Lanes 7 m wide between the stacks: a maze for fights.
void Dressing::DressHarbour() {
    const Vec3 quay = MiddleOf("harbour");
    for (int block = 0; block < 4; ++block)
        for (int row = 0; row < 3; ++row)
            for (int i = 0; i < 12; ++i) {
                // Six containers side by side, a gap, then six more: within a block the sixth is
                // at 13.5 m and the seventh at 68.2 m.
                const Vec3 foot(-268 + 145 * float(block) + 2.7f * float(i) + (i > 5 ? 52 : 0), 0.12f,
                                -10 - 12.6f * float(row));
                // Halving i gives neighbours in a pair the same height. The factor 7 keeps blocks
                // apart, as i / 2 reaches only 5. A chance of 0.3 gives 0.84 and thus no
                // container, 0.5 gives one, 0.8 gives two.
                const int height = int(CityMap::ChanceAt({float(block * 7 + i / 2), 0, float(row)}, 4) * 2.8f);
                for (int k = 0; k < height; ++k) Put(Container, quay + foot + Vec3(0, 2.6f * float(k), 0));
            }
    for (int i = 0; i < 8; ++i) Put(Pole, quay + Vec3(-270 + 76 * float(i), 0.1f, -6.5f), 90);
}

/// Woods beyond the last street.
void Dressing::DressCapes() {
    constexpr float FromWater = 24, FromStreets = 8;
    const Vec3 lighthouse = MiddleOf("lighthouse");
    // The tries cover a square of 3120 m, about one for each 374 square metres. A larger reach
    // needs more of them for equally dense woods.
    for (int i = 0; i < 26000; ++i) {
        const Vec3 at = RandomIn(1560);
        // Metres beyond the square of streets, negative within it; the larger of the two axes
        // counts, since the streets end in a square and not in a circle.
        const float outside = std::max(std::abs(at.x), std::abs(at.z)) - CityMap::StreetsEnd;
        const bool isBeach = at.x < 0 && std::abs(at.z) < 470, isQuay = at.z < 0 && at.x > 290 && at.x < 910;
        if (outside < FromStreets || isBeach || isQuay || Noise(Vec2(at.x, at.z) * 0.016f + 70.f) < 0.5f) continue;
        if (CityMap::MainShoreDistance({at.x, at.z}) < FromWater ||
            glm::distance(Vec2(at.x, at.z), Vec2(lighthouse.x, lighthouse.z)) < 34)
            continue;
        PlantTree({at.x, CityMap::HeightAt({at.x, at.z}) - 0.1f, at.z}, 0.9f, 1.7f);
    }
}

/// Groves on the capes and round the laboratory; airport, roads and forecourts stay free.
void Dressing::DressEastIsland() {
    const Vec3 island = MiddleOf("east island");
    for (int i = 0; i < 1500; ++i) {
        const float angle = _chance.Range(0.f, FullTurn);
        // The root spreads places evenly over the area; without it they would crowd in the middle.
        // Taking off 26 m keeps trees back from the shore. What falls below 0 is set to the
        // middle, which lies in the airport and is dropped below.
        const float radius = CityMap::EastIslandShore(angle) * std::sqrt(_chance.Value()) - 26;
        const Vec3 at = Polar(std::max(radius, 0.f), angle);
        const bool isAirport = at.z < 65 && at.z > -290 && std::abs(at.x) < 405,
                   isBridge = at.x < -290 && std::abs(at.z) < 40;
        const bool isRoad = (std::abs(at.z) < 12 && at.x < -210) ||
                            (at.x < -170 && at.x > -210 && at.z > 20 && at.z < 140) ||
                            (at.z > 115 && at.z < 150 && at.x > -200 && at.x < 180);
        // An ellipse round (150, 225) with half axes of 112 and 84 m. A place at (234, 225) gives
        // 0.75 and lies inside.
        const bool isLaboratory = glm::length(Vec2((at.x - 150) / 112, (at.z - 225) / 84)) < 1;
        if (isAirport || isBridge || isRoad || isLaboratory || Noise(Vec2(at.x, at.z) * 0.012f + 50.f) < 0.46f)
            continue;
        PlantTree(island + at, 1.1f, 2.1f);
    }
}

void Dressing::DressStatue() {
    constexpr float FromWays = 0.5f;
    for (int i = 0; i < 34; ++i) {
        const float angle = float(i) * FullTurn / 34;
        // The remainder measures round the circle in both directions. Spots are 0.185 radians
        // apart, so the five from 15 to 19 stay free.
        if (std::abs(std::remainder(angle - engine::Pi, FullTurn)) < FromWays) continue;  // where visitors come up
        const Vec3 at = MiddleOf("statue") + Polar(_chance.Range(52.f, 58.f), angle, 3);
        if (i % 3)
            PlantTree(at, 1.1f, 1.5f);
        else
            Put(PalmTree, at, _chance.Range(0.f, 360.f), _chance.Range(1.2f, 1.6f));
    }
}

void Dressing::LayRails() {
    // A prop keeps a single turn about the vertical axis, so a slope or tilt of the rail would be
    // lost here.
    for (const engine::Pose& rail : RailLoop()) Put(TrainTrack, rail.Position, engine::ToEuler(rail.Rotation).y);
}

}  // namespace content
