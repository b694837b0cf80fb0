/*
 * Turns a place into the shares by which the sounds of the city are mixed. Surroundings::At reads
 * the map for shore, height, streets and use of the land, and casts one ray for a roof;
 * NearestShore follows the map's shore distance to the water line. Most shares fade smoothly, so
 * that nothing cuts in as one moves.
 */
#include "content/ambience/Surroundings.h"

#include "content/city/CityMap.h"
#include "engine/physics/Physics.h"
#include "game/foundation/assets/LayerDatabase.h"

#include <algorithm>
#include <cmath>

namespace content {

using engine::SmoothStep;

static float WayToAvenue(Vec3 place) {
    const Int2 chunk = CityMap::ChunkAt(place);
    const Vec2 in = Vec2(place.x, place.z) - Vec2(chunk) * CityMap::Chunk;
    // Border is the index here, so the order must be that of its values. A chunk without streets
    // gives a whole chunk as the way.
    const float ways[] = {in.y, in.x, CityMap::Chunk - in.y, CityMap::Chunk - in.x};
    float nearest = CityMap::Chunk;
    for (const Border border : Borders)
        if (CityMap::HasStreet(chunk, border)) nearest = std::min(nearest, ways[size_t(border)]);
    return nearest;
}

static float RoofBelow(Vec3 place) {
    constexpr float Reach = 12, Lowest = 8, Stands = 3;
    if (place.y < Lowest) return 0;
    static const engine::LayerMask solid = game::LayerDatabase::GetMask("Camera");
    const engine::Hit roof = engine::Physics::CastRay(place, -engine::Up, Reach, solid, engine::Triggers::Ignored);
    // 1 up to 3 m above the roof, 0.5 at 7.5 m, 0 at 12 m. What lies no higher than 8 m does not
    // count as a roof.
    return roof && roof.Point.y > Lowest ? engine::Clamp01((Reach - roof.Distance) / (Reach - Stands)) : 0;
}

Surroundings Surroundings::At(Vec3 place) {
    const Vec2 map(place.x, place.z);
    Surroundings here{.Place = place, .Shore = CityMap::ShoreDistance(map)};
    here.Height = std::max(place.y - (here.Shore > 0 ? std::max(CityMap::HeightAt(map), 0.f) : CityMap::SeaLevel), 0.f);
    // Exactly 0 within the streets, as the limit itself takes part in the max; the test for walls
    // below relies on that.
    const float outside = std::max({std::fabs(place.x), std::fabs(place.z), CityMap::StreetsEnd}) - CityMap::StreetsEnd;
    here.City = std::exp(-outside / 350) / std::sqrt(1 + here.Height * here.Height / (260 * 260));
    const float low = std::exp(-here.Height / 70), way = WayToAvenue(place),
                inside = outside > 0 ? std::exp(-outside / 30) : 1;
    // Full between the walls of an avenue, and down to 0.15 from 45 m behind them.
    here.Avenue = inside * low * (1 - 0.85f * SmoothStep(0, 1, (way - CityMap::Walls) / 45));
    const bool isBuilt = CityMap::UseOf(CityMap::ChunkAt(place)) == Use::Built;
    here.Walls =
        isBuilt && outside == 0 ? SmoothStep(0, 1, (way - CityMap::Walls) / 25) * std::exp(-here.Height / 40) : 0;
    // How far one is outside a box of 620 by 80 m around the quay. Within it both parts are
    // negative and count as 0, which makes Quay 1; 60 m away it is about 0.37.
    const Vec2 fromQuay = glm::abs(map - Vec2(600, -1230)) - Vec2(310, 40);
    here.Quay = std::exp(-glm::length(glm::max(fromQuay, 0.f)) / 60);
    here.Roof = RoofBelow(place);
    return here;
}

Vec3 NearestShore(Vec3 place) {
    Vec2 at(place.x, place.z);
    for (int step = 0; step < 4; ++step) {  // down the slope of the distance
        constexpr float Aside = 4;
        const float distance = CityMap::ShoreDistance(at);
        const Vec2 slope =
            Vec2(CityMap::ShoreDistance(at + Vec2(Aside, 0)) - CityMap::ShoreDistance(at - Vec2(Aside, 0)),
                 CityMap::ShoreDistance(at + Vec2(0, Aside)) - CityMap::ShoreDistance(at - Vec2(0, Aside))) /
            (2 * Aside);
        // Where the slope has length 1, one step covers the whole distance; further steps follow
        // bends. The lower limit avoids dividing by almost nothing where the distance hardly
        // changes.
        const float steepness = std::max(glm::dot(slope, slope), 0.1f);
        at -= slope * (distance / steepness);
    }
    return {at.x, CityMap::SeaLevel, at.y};
}

}  // namespace content
