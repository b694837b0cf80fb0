/*
 * Chooses house fronts where an incident has room. The houses are shuffled by a seed, FrontOf
 * turns each into a pose at the foot of its wall, and the pose must then pass the tests for place,
 * distance and free pavement. The same seed and city plan give the same fronts.
 */
#include "content/incidents/Fronts.h"

#include "content/city/CityMap.h"
#include "content/city/CityPlan.h"
#include "engine/core/Random.h"

#include <algorithm>
#include <cmath>

namespace content {

using namespace engine;

// Measures to the Place of each thing, a point, so the radius has to allow for its size too.
bool IsPavementFree(Vec3 place, float radius) {
    const auto isFar = [&](const auto& thing) { return Distance(thing.Place, place) > radius; };
    const CityPlan& city = CityPlan::Whole();
    return std::ranges::all_of(city.Props, isFar) && std::ranges::all_of(city.Furniture, isFar);
}

/// None when it stands back from its street.
static std::optional<Pose> FrontOf(const CityPlan::Building& house) {
    constexpr float StandsBack = 1.5f;  // metres
    const Quat turn = house.Pose().Rotation * AngleAxis(180, Up);
    const Vec3 out = turn * Forward;
    const Vec2 half = house.HalfSize();
    // Picks the half size along the way the front faces: with out at (0, 0, 1) and halves of 6 and
    // 9, the foot lies 9 metres from the middle.
    const Vec3 foot = house.Place + out * (std::abs(out.x) * half.x + std::abs(out.z) * half.y);
    // One metre back into the house, so that a front right on a border still counts to the chunk
    // of its house.
    const Int2 chunk = CityMap::ChunkAt(foot - out);
    const Vec2 in = Vec2(foot.x, foot.z) - Vec2(chunk) * CityMap::Chunk;
    const float along = std::abs(out.x) > 0.5f ? in.x : in.y;
    const float fromStreet = std::min(along, CityMap::Chunk - along) - CityMap::Walls;
    if (fromStreet > StandsBack) return {};
    return Pose{foot, turn};
}

/// The railway hides the sky there, and the street from it.
static bool IsUnderRails(Vec3 place) {
    constexpr float Near = 20;  // metres
    // The inner abs covers the tracks on both sides of the middle: 5 metres beyond the negative
    // side gives 5, which is near.
    const auto isNear = [](float across) { return std::abs(std::abs(across) - CityMap::RailSide) < Near; };
    return isNear(place.x) || isNear(place.z);
}

// May return fewer than count when the houses run out, so callers must look at the size.
std::vector<Pose> FreeFronts(size_t count, std::span<const Vec3> places, float radius, int seed) {
    constexpr float Apart = 200, FromMiddle = 1000;  // metres
    // A copy, because the shuffle reorders it and the plan of the city must stay as it is.
    std::vector<CityPlan::Building> houses = CityPlan::Whole().Buildings;
    RandomSource(uint64_t(seed)).Shuffle(std::span(houses));
    std::vector<Pose> found;
    for (const CityPlan::Building& house : houses) {
        if (found.size() == count) break;
        const std::optional<Pose> front = FrontOf(house);
        if (!front || std::max(std::abs(front->Position.x), std::abs(front->Position.z)) > FromMiddle) continue;
        if (IsUnderRails(front->Position) || CityMap::DistrictAt(front->Position) == District::Gardens) continue;
        const auto isNear = [&](const Pose& other) { return Distance(other.Position, front->Position) < Apart; };
        const auto isFree = [&](Vec3 place) { return IsPavementFree(front->ToWorld(place), radius); };
        // The spacing test comes first, as it looks at a few poses, while the other goes through
        // the props and furniture for each place.
        if (std::ranges::none_of(found, isNear) && std::ranges::all_of(places, isFree)) found.push_back(*front);
    }
    return found;
}

}  // namespace content
