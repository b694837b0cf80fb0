#include "content/city/Walkable.h"

#include "content/city/CityMap.h"
#include "content/city/CityPlan.h"
#include "engine/navigation/Navigation.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/tables/GroundMasks.h"

namespace content {

using engine::NavMesh, engine::NavPlan;
using game::NavAreaKinds;

static std::vector<Vec2> Box(Vec2 low, Vec2 high) { return {low, {low.x, high.y}, high, {high.x, low.y}}; }

static std::shared_ptr<const NavMesh> MakeGround(const CityPlan& plan) {
    NavPlan ground;
    constexpr float E = CityMap::StreetsEnd;
    ground.Grounds.push_back(
        {{{-E, 0, -E}, {-E, 0, E}, {E, 0, E}, {-E, 0, -E}, {E, 0, E}, {E, 0, -E}}, NavAreaKinds::Road});
    for (int z = CityMap::FirstChunk; z < CityMap::EndChunk; ++z)
        for (int x = CityMap::FirstChunk; x < CityMap::EndChunk; ++x) {
            const Vec2 low = Vec2(x, z) * CityMap::Chunk + CityMap::Kerb,
                       high = low + CityMap::Chunk - 2 * CityMap::Kerb;
            ground.Markings.push_back({Box(low, high), -1, 3, NavAreaKinds::Pavement});
        }
    for (const CityPlan::Building& building : plan.Buildings) {
        const Vec2 at(building.Place.x, building.Place.z), half = building.HalfSize();
        ground.Obstacles.push_back({Box(at - half, at + half)});
    }
    return NavMesh::Build(ground);
}

void AddWalkableGround() {
    static const auto ground = MakeGround(CityPlan::Whole());
    engine::NewObject("walkable ground")->Add<engine::NavSurface>()->SetMesh(ground);
}

}  // namespace content
