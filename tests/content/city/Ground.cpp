// Where one stands and walks in the whole city.
#include "content/city/CityScene.h"
#include "content/city/Walkable.h"
#include "engine/core/SteppedRoutine.h"
#include "engine/navigation/Navigation.h"
#include "tests/engine/physics/Stage.h"

namespace content {
namespace {

using namespace engine;

// Puts up the land and the places first, as the walkable ground is made from both. The frame of no
// length then runs the loop once without letting time pass.
class CityGround : public Stage {
protected:
    CityGround() {
        const Ref<SceneObject> land = AddLand(), places = AddPlaces();
        SteppedRoutine(AddWalkableGround(land, places)).Step();
        FrameLoop::Run(0);
    }
};

TEST_F(CityGround, HoldsWhoeverStandsOnIt) {
    // A grid of 345 by 345 points. Those closer than 5 to the shore, or beyond it, are left out.
    for (float x = -1290.3f; x <= 1290; x += 7.5f)
        for (float z = -1290.3f; z <= 1290; z += 7.5f) {
            if (CityMap::MainShoreDistance({x, z}) < 5) continue;
            // The ray reaches from 300 down to -10, and whatever it meets first counts. A hit more
            // than half a unit below the sea level does not.
            const Hit ground = Physics::CastRay({x, 300, z}, -Up, 310);
            ASSERT_TRUE(ground) << "at " << x << ' ' << z;
            ASSERT_GT(ground.Point.y, CityMap::SeaLevel - 0.5f) << "at " << x << ' ' << z;
        }
}

TEST_F(CityGround, CanBeWalkedOnEverywhere) {
    const std::pair<const char*, Vec3> places[] = {
        {"square", {75, 0, -126}},          {"outermost avenue", {-1210, 0, 300}},
        {"park", {-212, 0, 362}},           {"beach", {-1270, -1.6f, 200}},
        {"promenade", {-1243, 0.1f, -200}}, {"pier", {-1310, 3, 0}},
        {"quay", {600, 0.1f, -1213}},       {"great bridge", {1425, 18.2f, 9}},
        {"airport", {2100, 0, -55}},        {"laboratory", {2240, 0, 133}},
        {"statue", {34, 4, -1650}},         {"graveyard", {-825, 0, -870}},
        {"hospital", {330, 0, -330}},       {"below the stone heads", {-1030, 0, 770}}};
    for (const auto& [name, place] : places) EXPECT_TRUE(Navigation::NearestPoint(place, 3)) << name;
    // The wider reach makes this stricter: nothing walkable may lie within 8 of this roof, while
    // the places above need something within 3.
    const std::optional<Vec3> onRoof = Navigation::NearestPoint({375, 32, -375}, 8);
    EXPECT_FALSE(onRoof) << "nobody gets up there on foot";
}

TEST_F(CityGround, EndsAtTheParapetsOfTheGreatBridge) {
    for (float x = 1205; x < 1650; x += 10)
        for (const float side : {-1.f, 1.f}) {
            // Starts 8.8 from the bridge's middle line and goes 1 outwards, so each parapet must
            // stand between 8.8 and 9.8, at every tenth unit of the length.
            const Hit parapet = Physics::CastRay({x, 18.9f, side * 8.8f}, Forward * side, 1);
            EXPECT_TRUE(parapet) << "at " << x << ", side " << side;
        }
}

TEST_F(CityGround, IsFreeWherePeopleGo) {
    int blocked = 0;
    for (const CityPath& path : CityPlan::Whole().Paths) {
        if (path.Type != game::TavroWaypoint::WaypointType::Pedestrian) continue;
        for (size_t i = 0; i < path.Points.size(); ++i) {
            // The remainder closes the path: after the last point comes the first, so four points
            // make four stretches.
            const Vec3 from = path.Points[i], to = path.Points[(i + 1) % path.Points.size()];
            const std::optional<NavHit> hit = Navigation::CastRay(from, to);
            // A stretch without any answer counts as blocked too. All are counted, but only the
            // first 19 are described; the total appears at the end.
            if ((!hit || hit->IsObstacle) && ++blocked < 20)
                ADD_FAILURE() << "from " << from.x << ' ' << from.y << ' ' << from.z << " to " << to.x << ' ' << to.z;
        }
    }
    EXPECT_EQ(blocked, 0);
}

}  // namespace
}  // namespace content
