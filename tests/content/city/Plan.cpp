/*
 * Checks the plan of the whole city, and the designs and pictures it is built from, as plain data
 * without a running scene. Most tests walk through CityPlan::Whole(), sort its things by the chunk
 * they lie in and measure them against the bounds in CityMap. The tests on designs and shop
 * windows look at meshes and pixels instead. Nothing here changes the plan, so the tests may run
 * in whatever order.
 */
#include "content/city/CityPlan.h"

#include "content/city/ShopWindows.h"
#include "content/props/Props.h"
#include "engine/render/Mesh.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <span>

namespace content {
namespace {

using Type = game::TavroWaypoint::WaypointType;

// Drops the height. The world's z becomes y of the result, so the y printed in the messages below
// is z on the map.
Vec2 OnGround(Vec3 place) { return {place.x, place.z}; }

// Groups copies of the buildings by chunk. The key is a pair because a map needs an order; its
// second number counts chunks along z.
std::map<std::pair<int, int>, std::vector<CityPlan::Building>> BuildingsByChunk() {
    std::map<std::pair<int, int>, std::vector<CityPlan::Building>> chunks;
    for (const CityPlan::Building& building : CityPlan::Whole().Buildings) {
        const Int2 chunk = CityMap::ChunkAt(building.Place);
        chunks[{chunk.x, chunk.y}].push_back(building);
    }
    return chunks;
}

TEST(CityPlan, LeavesStreetsFreeAndHousesApart) {
    EXPECT_GE(CityPlan::Whole().Buildings.size(), 2900u);
    for (const auto& [at, buildings] : BuildingsByChunk()) {
        // The strip of width Walls along each border stays free. For chunk (1, 0) a house must lie
        // from Chunk + Walls to 2 * Chunk - Walls in x, and from Walls to Chunk - Walls in z. As
        // houses stay inside their own chunk, it is enough to compare them with others of the same
        // chunk.
        const Vec2 low = Vec2(at.first, at.second) * CityMap::Chunk + CityMap::Walls,
                   high = low + CityMap::Chunk - 2 * CityMap::Walls;
        for (size_t i = 0; i < buildings.size(); ++i) {
            const Vec2 a = OnGround(buildings[i].Place), half = buildings[i].HalfSize();
            EXPECT_TRUE(glm::all(glm::greaterThanEqual(a - half, low)) && glm::all(glm::lessThanEqual(a + half, high)))
                << BuildingDesigns()[size_t(buildings[i].Design)].Name << " at " << a.x << ' ' << a.y;
            // Two houses overlap only if they are closer than the sum of their half sizes along
            // both axes. Touching is allowed: with halves of 5 and 5, a distance of 10 is not less
            // than 10. Starting k below i takes each pair once.
            for (size_t k = 0; k < i; ++k)
                EXPECT_FALSE(
                    glm::all(glm::lessThan(glm::abs(a - OnGround(buildings[k].Place)), half + buildings[k].HalfSize())))
                    << "at " << a.x << ' ' << a.y;
        }
    }
}

/// Forms of one building take their colours from its place, so all of them must have the same middle.
TEST(BuildingDesign, FillsItsCellsInEveryForm) {
    for (const BuildingDesign& design : BuildingDesigns()) {
        // The largest number there is, so the nearest form passes. After that no form may have
        // more triangles than the one before it, which makes the order of the levels matter.
        size_t before = ~size_t(0);
        for (const DetailLevel level : {DetailLevel::Near, DetailLevel::Middle, DetailLevel::Far}) {
            const engine::Mesh& mesh = *design.Mesh(level);
            EXPECT_EQ(mesh.Data().Fault(), "") << design.Name;
            EXPECT_LE(mesh.Data().TriangleCount(), before) << design.Name;
            before = mesh.Data().TriangleCount();
            const engine::Bounds& bounds = mesh.Bounds();
            EXPECT_NEAR(bounds.Center.x, 0, 0.01f) << design.Name;
            EXPECT_NEAR(bounds.Center.z, 0, 0.01f) << design.Name;
            EXPECT_NEAR(bounds.Min().y, 0, 0.01f) << design.Name;
            // The mesh has to fill the size of its design but may stand out beyond it, as with a
            // ledge or a sign.
            EXPECT_TRUE(glm::all(glm::greaterThanEqual(bounds.Size() + 0.01f, design.Size()))) << design.Name;
        }
        EXPECT_GT(design.Outline()[0].High.y, design.Size().y - 0.01f) << design.Name;
    }
}

/// A drawing with a slip of the pen is an empty window, and a shop whose sign is blank.
TEST(ShopWindows, ShowGoodsAllAlongAndASignInTheMiddle) {
    // The picture is a grid of four shops by three rows, and each shop is looked at in three
    // parts. That makes 36 fields, each judged by itself, so one good part cannot hide an empty
    // one.
    constexpr int Columns = 4, Rows = 3, Parts = 3;
    const engine::Picture picture = ShopWindows();
    const int width = picture.Width / Columns / Parts, height = picture.Height / Rows;
    for (int row = 0; row < Rows; ++row)
        for (int part = 0; part < Columns * Parts; ++part) {
            int painted = 0;
            // A pixel counts as painted if one of its four values is above 128. A blank field
            // gives a share of 0 and a filled one 1; both fail, as the share must lie between 0.1
            // and 0.7.
            for (int y = row * height; y < (row + 1) * height; ++y)
                for (int x = part * width; x < (part + 1) * width; ++x)
                    painted += std::ranges::any_of(std::span(picture.At(x, y), 4), [](int edge) { return edge > 128; });
            const float share = float(painted) / float(width * height);
            EXPECT_TRUE(share > 0.1f && share < 0.7f) << "row " << row << ", part " << part << ": " << share;
        }
}

TEST(CityPlan, KeepsPropsWithinWhatCanBeDrawn) {
    constexpr int MostInChunk = 100;
    std::map<std::pair<int, int>, int> counts;
    for (const CityPlan::Prop& prop : CityPlan::Whole().Props) {
        const Int2 chunk = CityMap::ChunkAt(prop.Place);
        // The count includes the prop at hand, so the hundredth in a chunk still passes and the
        // hundred and first fails.
        const int count = ++counts[{chunk.x, chunk.y}];
        EXPECT_LE(count, MostInChunk) << "in chunk " << chunk.x << ' ' << chunk.y;
        const bool isInSea =
            CityMap::ShoreDistance(OnGround(prop.Place)) < 0 && prop.Kind != StaticRendererType::Container;
        EXPECT_FALSE(isInSea) << DesignOf(prop.Kind).Name << " at " << prop.Place.x << ' ' << prop.Place.z;
    }
}

TEST(CityPlan, LetsNoContainerHangInTheAir) {
    constexpr float High = 2.6f;  // metres
    std::vector<Vec3> places;
    for (const CityPlan::Prop& prop : CityPlan::Whole().Props)
        if (prop.Kind == game::StaticRendererType::Container) places.push_back(prop.Place);
    for (const Vec3 place : places) {
        // A container at height 2.6 needs another at height 0, and one at 5.2 needs one at 2.6,
        // each within 0.1 of the exact place. All places are gathered first because the lower one
        // may come later in the plan.
        const auto isBelow = [&](Vec3 other) { return engine::Distance(other, place - engine::Up * High) < 0.1f; };
        EXPECT_TRUE(place.y < 1 || std::ranges::any_of(places, isBelow)) << "at " << place.x << ' ' << place.z;
    }
}

/// After its last point a path goes on with the first.
TEST(CityPath, RunsRoundOnItsOwnGround) {
    // Indexed by the number of the path's type, so a new type needs its entry here at the same
    // position.
    const float longestStep[] = {14, 16, 110, 90, 16, 110};  // by type
    for (const CityPath& path : CityPlan::Whole().Paths) {
        ASSERT_GE(path.Points.size(), 4u);
        for (size_t i = 0; i < path.Points.size(); ++i) {
            const Vec3 at = path.Points[i], next = path.Points[(i + 1) % path.Points.size()];
            EXPECT_LE(engine::Distance(at, next), longestStep[size_t(path.Type)])
                << "type " << int(path.Type) << " at " << at.x << ' ' << at.z;
            if (path.Type == Type::Waterway)
                EXPECT_LT(CityMap::ShoreDistance(OnGround(at)), -30) << at.x << ' ' << at.z;
            if (path.Type == Type::Traffic && std::abs(at.x) < CityMap::Edge - 20) {
                // Gives the distance to the nearest multiple of Chunk along each axis. At 1.9
                // chunks, adding a half gives 2.4, its fraction 0.4, less a half -0.1: a tenth of
                // a chunk away. One axis within the kerb is enough, since a car driving along a
                // street crosses whole chunks on the other.
                const Vec2 toStreet =
                    glm::abs(glm::fract(OnGround(at) / CityMap::Chunk + 0.5f) - 0.5f) * CityMap::Chunk;
                EXPECT_LT(std::min(toStreet.x, toStreet.y), CityMap::Kerb) << at.x << ' ' << at.z;
            }
        }
    }
}

}  // namespace
}  // namespace content
