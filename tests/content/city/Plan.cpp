#include "content/city/CityPlan.h"

#include <gtest/gtest.h>

namespace content {
namespace {

struct Footprint {
    Vec2 Low, High;
};

Footprint FootprintOf(const ChunkPlan::Building& house) {
    const Vec3 size = BuildingDesigns()[size_t(house.Design)].Size();
    const Vec2 half = (house.QuarterTurns % 2 ? Vec2(size.z, size.x) : Vec2(size.x, size.z)) / 2.f;
    const Vec2 at(house.Place.x, house.Place.z);
    return {at - half, at + half};
}

TEST(CityPlan, LeavesStreetsFreeAndHousesApart) {
    int houses = 0;
    for (const ChunkPlan& plan : ChunkPlan::MakeAll()) {
        const Vec2 low = Vec2(plan.Chunk) * CityMap::Chunk + CityMap::Walls,
                   high = low + CityMap::Chunk - 2 * CityMap::Walls;
        for (size_t i = 0; i < plan.Buildings.size(); ++i) {
            const Footprint a = FootprintOf(plan.Buildings[i]);
            EXPECT_TRUE(glm::all(glm::greaterThanEqual(a.Low, low)) && glm::all(glm::lessThanEqual(a.High, high)))
                << BuildingDesigns()[size_t(plan.Buildings[i].Design)].Name << " in chunk " << plan.Chunk.x << ' '
                << plan.Chunk.y;
            for (size_t k = 0; k < i; ++k) {
                const Footprint b = FootprintOf(plan.Buildings[k]);
                EXPECT_FALSE(glm::all(glm::lessThan(a.Low, b.High)) && glm::all(glm::lessThan(b.Low, a.High)))
                    << "in chunk " << plan.Chunk.x << ' ' << plan.Chunk.y;
            }
        }
        houses += int(plan.Buildings.size());
    }
    EXPECT_GE(houses, 3000);
}

TEST(CityPlan, BuildsEveryDesignWholeAndSimplerFromAfar) {
    for (const BuildingDesign& design : BuildingDesigns()) {
        size_t before = ~size_t(0);
        for (const Level level : {Level::Near, Level::Far, Level::Skyline}) {
            const MeshData model = design.Model(level);
            EXPECT_EQ(model.Fault(), "") << design.Name;
            EXPECT_LE(model.TriangleCount(), before) << design.Name;
            EXPECT_LE(model.Measure().Min().y, 0.01f) << design.Name;
            before = model.TriangleCount();
        }
    }
}

}  // namespace
}  // namespace content
