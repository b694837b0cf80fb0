/*
 * Answers where things lie in the city from fixed tables and formulas, keeping no state that
 * changes, so equal questions get equal answers. Questions about chunks go through the tables of
 * open chunks and groups, then fall back on distance from the middle. Questions about the shore
 * combine signed distances, positive on land, and take the greatest, which joins the pieces of
 * land. Ground height builds on the main island's distance, so a change to the coast also moves
 * beach, lawn and sea floor.
 */
#include "content/city/CityMap.h"

#include "content/Scatter.h"

#include <algorithm>
#include <cmath>

namespace content {

namespace {

/// A chunk that is not built up.
struct Open {
    Int2 Chunk;
    Use Use;
};
constexpr Open OpenChunks[] = {
    {{-3, 2}, Use::Landmark}, {{-2, 2}, Use::Landmark},  {{-3, 3}, Use::Landmark}, {{-2, 3}, Use::Landmark},  // park
    {{-7, 5}, Use::Landmark}, {{-6, 5}, Use::Landmark},  {{-7, 6}, Use::Landmark}, {{-6, 6}, Use::Landmark},  // hill
    {{2, -3}, Use::Landmark}, {{-6, -6}, Use::Landmark}, {{0, -1}, Use::Square},   {{4, -5}, Use::Green},
    {{3, 5}, Use::Green}};
/// Chunks without streets between them.
struct Group {
    Int2 First, Size;
};
// The first two cover the same chunks as park and hill above; move both tables together, or
// streets will cut through them.
constexpr Group Groups[] = {{{-3, 2}, {2, 2}}, {{-7, 5}, {2, 2}}, {{7, -1}, {1, 2}}};

/// Land beyond the streets: an uneven ellipse.
struct Cape {
    Vec2 Middle, Radii;
    float Turn;  ///< Radians.
    float Height;
};
// Order matters: a cape's index shifts the waves of its outline, so reordering reshapes the coast.
constexpr Cape Capes[] = {{{-1125, 1258}, {280, 118}, -0.35f, 9}, {{1262, -1250}, {165, 140}, 0.7f, 12},
                          {{1262, 1120}, {118, 250}, 0.15f, 6},   {{320, 1276}, {270, 96}, 0.08f, 4},
                          {{-1270, -1090}, {104, 250}, -0.2f, 5}, {{-420, -1262}, {250, 78}, 0.05f, 3}};

float DistanceInside(const Cape& cape, Vec2 place) {
    // The index comes from the address, so the cape must be an element of Capes, not a copy.
    const float number = float(&cape - Capes), cos = std::cos(cape.Turn), sin = std::sin(cape.Turn);
    const Vec2 d = place - cape.Middle, p(d.x * cos - d.y * sin, d.x * sin + d.y * cos);
    const float angle = std::atan2(p.x, p.y);
    const float uneven = 1 + 0.10f * std::sin(3 * angle + number * 2) + 0.07f * std::sin(5 * angle + number) +
                         0.05f * std::sin(9 * angle);
    const Vec2 onAxes = Vec2(std::sin(angle), std::cos(angle)) / cape.Radii;
    // Measured along the ray from the cape's middle, not to the nearest shore: exact at the water
    // line, approximate elsewhere.
    return uneven / glm::length(onAxes) - glm::length(p);
}

/// Width of lawn and sand between the streets and the sea. The beach lies in the west.
float RimWidth(Vec2 shore) {
    const bool isWest = shore.x < 0 && std::fabs(shore.x) >= std::fabs(shore.y);
    const float beach = isWest ? 1 - glm::smoothstep(380.f, 480.f, std::fabs(shore.y)) : 0;
    const float uneven = Noise(shore * 0.006f + Vec2(40, 9)) * Noise(shore * 0.0021f + Vec2(7, 3));
    return engine::Lerp(36 + 94 * uneven, 88.f, beach);
}

/// Where the way from the middle of the city to that place crosses the edge.
Vec2 ToEdge(Vec2 place) { return place * (CityMap::Edge / std::max({std::fabs(place.x), std::fabs(place.y), 1.f})); }

/// How far a place lies outside the square of streets, round its corners.
float DistanceOutside(Vec2 place) {
    constexpr float Corner = 60;
    // With Corner 60, (1200, 0) gives 60 - 60 = 0, while the square's corner (1200, 1200) gives
    // about 85 - 60 = 25, already outside.
    const Vec2 beyond = glm::abs(place) - CityMap::Edge + Corner;
    return glm::length(glm::max(beyond, 0.f)) + std::min(std::max(beyond.x, beyond.y), 0.f) - Corner;
}

}  // namespace

// Rounds down rather than towards zero: x = -10 lies in chunk -1, not 0.
Int2 CityMap::ChunkAt(Vec3 place) { return {engine::FloorToInt(place.x / Chunk), engine::FloorToInt(place.z / Chunk)}; }

std::pair<Vec2, Vec2> CityMap::GroundOf(Int2 chunk) {
    // Only borders on the outermost avenues move: chunk 7 spans 1050 to 1212 instead of 1200.
    const auto end = [](float at) { return std::fabs(at) < Edge ? at : std::copysign(StreetsEnd, at); };
    const Vec2 low = Vec2(chunk) * Chunk, high = low + Chunk;
    return {{end(low.x), end(low.y)}, {end(high.x), end(high.y)}};
}

District CityMap::DistrictOf(Int2 chunk) {
    const float fromMiddle = glm::length(MiddleOf(chunk));
    return fromMiddle < 450 ? District::Downtown : fromMiddle < 900 ? District::Midtown : District::Gardens;
}

Use CityMap::UseOf(Int2 chunk) {
    for (const Open& open : OpenChunks)
        if (open.Chunk == chunk) return open.Use;
    // Reached by the two southern rows, -8 and -7. Nothing checks bounds, so chunks outside the
    // city get an answer too.
    return chunk.y < FirstChunk + 2 && DistrictOf(chunk) == District::Gardens ? Use::Harbour : Use::Built;
}

bool CityMap::HasBlossoms(Vec3 place) {
    const Int2 chunk = ChunkAt(place);
    const bool isCity = std::max(std::abs(place.x), std::abs(place.z)) < StreetsEnd;
    return UseOf(chunk) == Use::Square || (isCity && UseOf(chunk) != Use::Landmark && (chunk.x * 3 + chunk.y) % 5 == 0);
}

Int2 CityMap::Beyond(Int2 chunk, Border border) {
    // In the order of Border, whose value is the index.
    constexpr Int2 ways[] = {{0, -1}, {-1, 0}, {0, 1}, {1, 0}};
    return chunk + ways[size_t(border)];
}

bool CityMap::HasStreet(Int2 chunk, Border border) {
    const auto within = [](Int2 place, const Group& group) {
        const Int2 in = place - group.First;
        return in.x >= 0 && in.y >= 0 && in.x < group.Size.x && in.y < group.Size.y;
    };
    // A street is missing only if both sides lie in one group, so the two neighbours agree on
    // their shared border.
    return std::ranges::none_of(
        Groups, [&](const Group& group) { return within(chunk, group) && within(Beyond(chunk, border), group); });
}

Vec2 CityMap::Beside(Int2 chunk, Border border, float along, float in) {
    const Vec2 corner = Vec2(chunk) * Chunk;
    switch (border) {
        case Border::South: return corner + Vec2(along, in);
        case Border::West: return corner + Vec2(in, along);
        case Border::North: return corner + Vec2(along, Chunk - in);
        default: return corner + Vec2(Chunk - in, along);
    }
}

float CityMap::EastIslandShore(float angle) {  // between an ellipse and a rectangle, with capes and coves
    constexpr float Radius = 462, Square = 4.6f;
    // The absolute values are needed: a negative base with a fractional power gives NaN. At 45
    // degrees round is about 0.82, pushing the shore from 462 to some 562 before the waves.
    const float round =
        std::pow(std::pow(std::abs(std::cos(angle)), Square) + std::pow(std::abs(std::sin(angle)), Square), 1 / Square);
    return Radius / round * (1 + 0.035f * std::sin(5 * angle + 1) + 0.025f * std::sin(9 * angle));
}

float CityMap::MainShoreDistance(Vec2 place) {
    float inside = RimWidth(ToEdge(place)) - DistanceOutside(place);
    for (const Cape& cape : Capes) inside = std::max(inside, DistanceInside(cape, place));
    return inside;
}

float CityMap::ShoreDistance(Vec2 place) {
    constexpr float IsletRadius = 84;
    const Vec2 fromEast = place - EastIsland;
    // The east island's water line lies 14 m outside EastIslandShore.
    return std::max({MainShoreDistance(place), IsletRadius - glm::distance(place, StatueIslet),
                     EastIslandShore(std::atan2(fromEast.x, fromEast.y)) + 14 - glm::length(fromEast)});
}

float CityMap::HeightAt(Vec2 place) {
    const float shore = MainShoreDistance(place);
    // Falls one metre in five from the water line, reaching the floor of -9 after 30 m. The other
    // islands don't count here.
    if (shore < 0) return std::max(SeaLevel + shore * 0.2f, -9.f);
    const float sand = std::max(RimWidth(ToEdge(place)) * 0.55f, 12.f);
    const float beach = engine::Lerp(SeaLevel, -0.25f, shore / sand), lawn = engine::Lerp(0, 0.25f, (shore - sand) / 4);
    float hill = 0;
    for (const Cape& cape : Capes) {
        const float breadth = std::min(cape.Radii.x, cape.Radii.y);
        // Starts 20 m inside the cape's outline, so its rim stays low.
        const float rise = engine::SmoothStep(0, 1, (DistanceInside(cape, place) - 20) / (breadth * 0.7f));
        hill = std::max(hill, cape.Height * rise);
    }
    const float fromStreets = std::max(std::fabs(place.x), std::fabs(place.y)) - StreetsEnd;
    // Fades hills out towards the streets, so that the ground meets the pavements without a step.
    hill *= engine::SmoothStep(0, 1, fromStreets / 70);
    return beach + lawn + hill;
}

float CityMap::ChanceAt(Vec3 place, int salt) {
    // Snaps to quarter metres, so tiny float differences rarely change the result: 1.0 and 1.1
    // both become 4. Height is ignored; use another salt for a separate draw at the same spot.
    const auto whole = [](float metres) { return uint32_t(engine::RoundToInt(metres * 4)); };
    return ChanceOf(whole(place.x), whole(place.z), uint32_t(salt) * 2246822519u);
}

}  // namespace content
