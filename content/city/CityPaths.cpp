/*
 * Builds the closed lines that cars, walkers, boats, planes, space craft and birds follow, and the
 * poses of the raised railway. Small helpers turn corners, rectangles and circles into evenly
 * spaced points; StreetPaths applies them to the blocks of a rectangle of chunks, ShortCut to the
 * inside of one chunk, and OtherPaths to places with fixed coordinates. The order of the points is
 * the direction of travel: RoundOf runs clockwise, which keeps the block on the right of whoever
 * follows it, and Reversed gives the opposite way. The first point is not repeated at the end,
 * since a path closes by itself.
 */
#include "content/city/CityPaths.h"

#include "content/places/Places.h"

#include <algorithm>
#include <cmath>

namespace content {

namespace {

using modelling::FullTurn, modelling::Polar;

using Type = game::TavroWaypoint::WaypointType;
using Points = std::vector<Vec3>;

constexpr float Lane = CityMap::Lane;

/// Points on the way from one to the other, `to` not included.
void AddStretch(Points& line, Vec3 from, Vec3 to, float spacing) {
    // Rounding makes the real spacing differ a little from the one asked for: 40 m at 12 gives 3
    // steps, with points at 0, 13.3 and 26.7. At least one step means that `from` is added even
    // when both ends are the same.
    const int steps = std::max(engine::RoundToInt(engine::Distance(from, to) / spacing), 1);
    for (int i = 0; i < steps; ++i) line.push_back(engine::Lerp(from, to, float(i) / float(steps)));
}

/// The closed line through these corners.
Points Filled(const Points& corners, float spacing) {
    // Each stretch leaves out its end because the next one starts there; the modulo leads the last
    // corner back to the first, so no point comes twice.
    Points line;
    for (size_t i = 0; i < corners.size(); ++i)
        AddStretch(line, corners[i], corners[(i + 1) % corners.size()], spacing);
    return line;
}

/// Clockwise as seen from above, with round corners.
Points RoundOf(Vec2 low, Vec2 high, float height, float corner, float spacing) {
    // Starts at the low corner and goes north (+y of the Vec2, which becomes z), then east, south
    // and west. Both sides must be longer than twice `corner`, or the straight parts would run
    // backwards.
    const Vec2 corners[] = {low, {low.x, high.y}, high, {high.x, low.y}};
    Points line;
    for (int i = 0; i < 4; ++i) {
        const Vec2 from = corners[i], to = corners[(i + 1) % 4], next = corners[(i + 2) % 4];
        const Vec2 along = glm::normalize(to - from), onward = glm::normalize(next - to);
        const auto place = [&](Vec2 at) { return Vec3(at.x, height, at.y); };
        AddStretch(line, place(from + along * corner), place(to - along * corner), spacing);
        // At 0 degrees the point lies `corner` before the turn, at 90 it would lie `corner` behind
        // it. That last point is left out, as the next side starts exactly there. With a corner of
        // 5.4, the point at 30 degrees is 2.7 m before the turn and 0.7 m along the next side.
        for (const float turned : {0.f, 30.f, 60.f}) {  // degrees of the bend
            const float angle = engine::Radians(turned);
            line.push_back(
                place(to - along * corner * (1 - std::sin(angle)) + onward * corner * (1 - std::cos(angle))));
        }
    }
    return line;
}

Points CircleOf(Vec3 middle, float radius, float spacing) {
    // The circumference divided by the spacing, but at least 8 so that small circles stay round. A
    // radius of 50.8 at spacing 9 gives 319 / 9, so 35 points.
    const int steps = std::max(engine::RoundToInt(radius * FullTurn / spacing), 8);
    Points line;
    for (int i = 0; i < steps; ++i) line.push_back(middle + Polar(radius, float(i) * FullTurn / float(steps)));
    return line;
}

Points Reversed(Points line) {
    std::ranges::reverse(line);
    return line;
}

/// Out along a line and back on its other side: who meets somebody has him on his left.
Points ThereAndBack(const Points& line, float aside, float spacing) {
    // The direction at a point is taken from its neighbours on both sides, and at the ends from
    // the only one there is. Turned by (z, -x) it points to the right of the way out, so side 1 is
    // the right edge going out and side -1 the right edge coming back.
    const auto beside = [&](size_t i, float side) {
        const Vec3 along = line[std::min(i + 1, line.size() - 1)] - line[i > 0 ? i - 1 : 0];
        return line[i] + engine::Normalised(Vec3(along.z, 0, -along.x)) * (side * aside);
    };
    Points corners;
    for (size_t i = 0; i < line.size(); ++i) corners.push_back(beside(i, 1));
    for (size_t i = line.size(); i-- > 0;) corners.push_back(beside(i, -1));
    return Filled(corners, spacing);
}

/// Whether a street runs along the whole border of a block of chunks.
bool HasStreetsAround(Int2 first, Int2 end) {
    // Tests only the outer edge, chunk by chunk; streets inside the block do not matter. `end` is
    // exclusive, hence the - 1 for the north and east borders.
    for (int x = first.x; x < end.x; ++x)
        if (!CityMap::HasStreet({x, first.y}, Border::South) || !CityMap::HasStreet({x, end.y - 1}, Border::North))
            return false;
    for (int z = first.y; z < end.y; ++z)
        if (!CityMap::HasStreet({first.x, z}, Border::West) || !CityMap::HasStreet({end.x - 1, z}, Border::East))
            return false;
    return true;
}

/// A chunk, or four of them when no street parts them.
Int2 BlockSize(Int2 chunk) {
    // Looks only east and north, so it gives the right size for the south-west chunk of a block.
    // The other chunks of a larger block lack a street to the west or south, and HasStreetsAround
    // turns them down; so the block gets its round once.
    const bool isWide = !CityMap::HasStreet(chunk, Border::East), isDeep = !CityMap::HasStreet(chunk, Border::North);
    return {isWide ? 2 : 1, isDeep ? 2 : 1};
}

// ---- beyond the streets ----

/// Over the great bridge to terminal and laboratory, and back round a block of the city.
Points BridgeRoad() {
    const Vec3 way[] = {{1062, 0, 0},  {1200, 18, 0},  {1650, 18, 0},  {1788, 0, 0},  {1870, 0, 0},
                        {1910, 0, 40}, {1910, 0, 110}, {1935, 0, 133}, {2240, 0, 133}};
    // Height is left out of the direction, so that the ramps do not make the lane offset shorter.
    const auto beside = [&](size_t i, float side) {  // on the right-hand lane
        const Vec3 before = way[i ? i - 1 : 0], after = way[std::min(i + 1, std::size(way) - 1)];
        const Vec3 along = engine::Normalised(Vec3(after.x - before.x, 0, after.z - before.z));
        return way[i] + Vec3(along.z, 0, -along.x) * (side * Lane);
    };
    Points corners;
    for (size_t i = 0; i < std::size(way); ++i) corners.push_back(beside(i, 1));
    corners.insert(corners.end(), {{2250, 0, 128}, {2254, 0, 136}, {2246, 0, 141}});  // turns in the forecourt
    for (size_t i = std::size(way); i-- > 0;) corners.push_back(beside(i, -1));
    // Back in the city on the north lane, then clockwise round one block. The last corner leads to
    // the south lane, where the first point of the way out closes the round.
    corners.insert(corners.end(), {{912, 0, Lane},
                                   {904, 0, 6},
                                   {902.6f, 0, 14},
                                   {902.6f, 0, 136},
                                   {904, 0, 144},
                                   {912, 0, 147.4f},
                                   {1036, 0, 147.4f},
                                   {1046, 0, 144},
                                   {1047.4f, 0, 134},
                                   {1047.4f, 0, 8},
                                   {1052, 0, -Lane}});
    return Filled(corners, 12);
}

/// Follows the coast of the main island with its capes; keeps clear of the pier and passes between the bridge's
/// needles.
Points CoastRound(float distance) {
    constexpr int Steps = 720;
    constexpr float Spacing = 60;
    constexpr float PierEnd = 1440, Needle = 1312, OtherNeedle = 1538, Clear = 34;
    Points corners;
    for (int i = 0; i < Steps; ++i) {
        const Vec3 way = Polar(1, float(i) * FullTurn / Steps);
        // One ray for each half degree moves out in steps of 4 m until the shore distance, which
        // falls towards the sea, reaches -distance. No ray ends nearer to the middle than 1100 m.
        float out = 1100;
        while (CityMap::MainShoreDistance(Vec2(way.x, way.z) * out) > -distance) out += 4;
        Vec3 at = way * out + Vec3(0, CityMap::SeaLevel, 0);
        // West of the middle, rays near the pier are pushed beyond its end. The share of
        // `distance` keeps rounds apart there: 120 passes at x = -1488, 260 at -1544.
        if (std::abs(at.z) < 130 && at.x < 0) at.x = std::min(at.x, -PierEnd - distance * 0.4f);
        // East of the middle, x is held between 1346 and 1504, which leaves 34 m to either needle.
        if (std::abs(at.z) < 60 && at.x > 0) at.x = std::clamp(at.x, Needle + Clear, OtherNeedle - Clear);
        // Drops rays that would crowd the line: at a radius of 1500 m they are 13 m apart, so
        // about every fifth stays. Jumps made by the two corrections above are wider than the
        // spacing, and Filled puts points into them.
        if (corners.empty() || engine::Distance(corners.back(), at) > Spacing) corners.push_back(at);
    }
    return Filled(corners, Spacing);
}

/// Planes come in over the bridge, touch the runway and turn back over the sea.
Points Approach() {
    // The level stretch at height 6, from x = 1800 to 2380, is the runway. The last point leads
    // down to the first, so the descent starts anew by itself.
    return Filled({{900, 230, -225},
                   {1400, 110, -225},
                   {1700, 30, -225},
                   {1800, 6, -225},
                   {2380, 6, -225},
                   {2500, 40, -225},
                   {2620, 120, -330},
                   {2560, 170, -560},
                   {2300, 200, -700},
                   {1500, 230, -750},
                   {900, 250, -650},
                   {720, 245, -420}},
                  70);
}

void AddWalks(std::vector<CityPath>& paths) {
    const auto walk = [&](Points line) { paths.push_back({Type::Pedestrian, std::move(line)}); };
    walk(CircleOf({CityMap::SquareMiddle.x, 0.1f, CityMap::SquareMiddle.y}, 50.8f, 9));
    // 1.6 m outside the ring before it and the other way round, so that people pass each other.
    walk(Reversed(CircleOf({CityMap::SquareMiddle.x, 0.1f, CityMap::SquareMiddle.y}, 52.4f, 9)));
    const Vec2 square = CityMap::SquareMiddle;  // under the arch and on, between the pools; round the middle
    walk(RoundOf(square + Vec2(-4.4f, -45), square + Vec2(4.4f, 26), 0.1f, 3, 3.5f));
    walk(CircleOf({square.x, 0.1f, square.y}, 29.8f, 3.5f));
    const Vec3 park = FindPlace("park")->At, graveyard = FindPlace("graveyard")->At;
    Points lake;
    // Follows the shore at 2.5 m, one point every 7.5 degrees, because the distance from the
    // middle changes with the angle and CircleOf would not fit.
    for (int i = 0; i < 48; ++i) {
        const float angle = float(i) * FullTurn / 48;
        lake.push_back(park + Polar(places::LakeShore(angle) + 2.5f, angle, 0.1f));
    }
    walk(std::move(lake));
    constexpr float OnFoot = 3.5f;                  // metres between points
    for (const int gate : {0, 1, 2, 3, 4, 6, 7}) {  // from them ways lead to the lake; one ends at the pavilion
        const float angle = float(gate) * FullTurn / 8, shore = places::LakeShore(angle);
        // Odd gates lie on the diagonals and so farther out than the even ones. The middle point
        // of each way is moved 9 m sideways, which bends it.
        const float gateAt = gate % 2 ? 188 : 135, bend = 9;
        walk(ThereAndBack({park + Polar(shore + 4, angle, 0.1f),
                           park + Polar((shore + 3 + gateAt) / 2, angle, 0.1f) + Polar(bend, angle + FullTurn / 4),
                           park + Polar(gateAt, angle, 0.1f)},
                          1.1f, OnFoot));
    }
    walk(CircleOf(graveyard + Vec3(0, 0.1f, 0), 29, 9));
    walk(CircleOf(FindPlace("statue")->At + Vec3(0, 4.1f, 0), 34, 9));
    // A very narrow round serves as a way with two directions. The corner must stay below half the
    // width: 2.5 m with a corner of 1 leaves 0.5 m straight at each end.
    walk(RoundOf({-1244.5f, -420}, {-1241, 420}, 0.1f, 1, OnFoot));      // the promenade,
    walk(RoundOf({-1211.4f, -440}, {-1208.9f, 440}, 0.05f, 1, OnFoot));  // the pavement on this side of it,
    walk(RoundOf({-1254, -2.5f}, {-1213, 2.5f}, 0.1f, 1, OnFoot));       // and the way across
    walk(RoundOf({-1364, -6}, {-1284, 1}, 3, 3, 9));                     // to the pier
    walk(RoundOf({330, -1211.4f}, {870, -1208.9f}, 0.05f, 1, OnFoot));   // before the harbour,
    walk(RoundOf({330, -1223.6f}, {870, -1221}, 0.15f, 1, OnFoot));      // and between its containers
    walk(RoundOf({1960, -64}, {2080, -48}, 0.1f, 4, 9));                 // before the terminal
}

void AddWater(std::vector<CityPath>& paths) {
    paths.push_back({Type::Waterway, CoastRound(120)});
    // The outer round runs against the inner one.
    paths.push_back({Type::Waterway, Reversed(CoastRound(260))});
    const Vec2 statue = CityMap::StatueIslet;
    paths.push_back({Type::Waterway, CircleOf({statue.x, CityMap::SeaLevel, statue.y}, 165, 40)});
}

void AddSky(std::vector<CityPath>& paths) {
    constexpr int Rounds = 6;
    for (int i = 0; i < Rounds; ++i) {  // over the avenues, each at its own height, every other one the other way round
        // Half the sides of a rectangle about the origin: i = 0 gives 300 by 150 at height 180, i
        // = 5 gives 600 by 900 at height 260.
        const Vec2 half(300 + 150 * float(i % 3), 150 + 150 * float(i));
        Points line = RoundOf(-half, half, 180 + 16 * float(i), 70, 70);
        paths.push_back({Type::Airway, i % 2 ? Reversed(std::move(line)) : std::move(line)});
    }
    paths.push_back({Type::Airway, Approach()});

    constexpr int Orbits = 5;
    for (int i = 0; i < Orbits; ++i) {
        Points line =
            CircleOf({150 * float(i % 2), 2200 + 100 * float(i), 100 * float(i % 3)}, 450 + 220 * float(i), 90);
        paths.push_back({Type::Space, i % 2 ? Reversed(std::move(line)) : std::move(line)});
    }

    // x, y and z are the middle of a circle, w is its radius.
    const Vec4 flights[] = {{-1250, 34, -260, 60}, {-1250, 40, 280, 70}, {-300, 92, 450, 55},  {75, 120, -60, 60},
                            {600, 60, -1230, 80},  {0, 90, -1650, 70},   {375, 112, -375, 50}, {1325, 45, -1312, 50},
                            {-825, 70, -825, 60},  {1425, 70, 0, 90},    {2100, 60, 200, 120}, {-900, 80, 900, 80}};
    for (const Vec4& flight : flights) paths.push_back({Type::Birds, CircleOf(Vec3(flight), flight.w, 12)});
}

}  // namespace

std::vector<CityPath> StreetPaths(Int2 first, Int2 end) {
    constexpr float Spacing = 12;
    std::vector<CityPath> paths;
    // Adds a round `in` metres inside the block. Blocks that reach out of the rectangle, or have
    // no street somewhere on their border, are left out silently.
    const auto add = [&](Int2 from, Int2 to, Type type, float in, float corner, float spacing) {
        if (to.x <= end.x && to.y <= end.y && HasStreetsAround(from, to))
            paths.push_back({type, RoundOf(Vec2(from) * CityMap::Chunk + in, Vec2(to) * CityMap::Chunk - in, 0.05f,
                                           corner, spacing)});
    };
    for (int z = first.y; z < end.y; ++z)
        for (int x = first.x; x < end.x; ++x) {
            const Int2 chunk(x, z), after = chunk + BlockSize(chunk);
            add(chunk, after, Type::Traffic, Lane, 5.4f, Spacing);
            add(chunk, after, Type::Pedestrian, CityMap::Walk, 1, 3.5f);
            // Longer rounds share these lanes, so that not everybody turns at every corner.
            if ((x - first.x) % 3 == 0 && (z - first.y) % 2 == 0)
                add(chunk, chunk + Int2(3, 2), Type::Traffic, Lane, 5.4f, Spacing);
            // Counted from `first`, so the long rounds shift with the rectangle asked for: the
            // first of these covers the chunks from first + (1, 1) up to, not including, first +
            // (5, 6).
            if ((x - first.x) % 4 == 1 && (z - first.y) % 5 == 1)
                add(chunk, chunk + Int2(4, 5), Type::Traffic, Lane, 5.4f, Spacing);
        }
    return paths;
}

CityPath ShortCut(Int2 chunk, bool eastward) {
    // Northward the long sides lie 54 m from the west and east borders, and the ends meet the line
    // of the pavement rounds. Swapping the two insets turns the same figure eastward.
    Vec2 low(LaneInBlock, CityMap::Walk);
    if (eastward) std::swap(low.x, low.y);
    const Vec2 corner = Vec2(chunk) * CityMap::Chunk;
    return {Type::Pedestrian, RoundOf(corner + low, corner + CityMap::Chunk - low, 0.05f, 1, 3.5f)};
}

std::vector<CityPath> OtherPaths() {
    std::vector<CityPath> paths;
    paths.push_back({Type::Traffic, BridgeRoad()});
    AddWalks(paths);
    AddWater(paths);
    AddSky(paths);
    return paths;
}

// Works out one quarter of the loop, the north side from west to east with the bend after it, and
// turns it clockwise into place for the other three.
std::vector<engine::Pose> RailLoop() {
    constexpr float Side = CityMap::RailSide, Bend = 30, Height = 9, Piece = 10;
    constexpr float Straight = 2 * (Side - Bend), Quarter = Straight + Bend * engine::Pi / 2;
    // Rounded to whole pieces and then spread over the full length, so that the gap between the
    // last and the first is like the others.
    const int pieces = engine::RoundToInt(4 * Quarter / Piece);
    std::vector<engine::Pose> rails;
    for (int i = 0; i < pieces; ++i) {
        const float way = 4 * Quarter * float(i) / float(pieces), along = std::fmod(way, Quarter);
        const int turns = int(way / Quarter);
        // Stays 0 on the straight. A point 15 m into the bend gives 15 / 30 = 0.5 radians, which
        // puts it 14.4 m east and 26.3 m north of the middle of the bend.
        const float angle = std::max(along - Straight, 0.f) / Bend;  // in the bend, radians
        const Vec2 middle(Side - Bend);
        Vec2 at = angle == 0 ? Vec2(along - Side + Bend, Side) : middle + Vec2(std::sin(angle), std::cos(angle)) * Bend;
        // One quarter turn clockwise: the north side (0, Side) becomes the east side (Side, 0).
        // The heading below grows by 90 degrees with it, starting at 90 for eastward.
        for (int k = 0; k < turns; ++k) at = {at.y, -at.x};
        rails.push_back(
            {{at.x, Height, at.y}, engine::AngleAxis(90 * float(turns + 1) + engine::Degrees(angle), engine::Up)});
    }
    return rails;
}

}  // namespace content
