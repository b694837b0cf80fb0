/*
 * Lets a train run on a small closed track in the physics stage, once undisturbed and once with
 * the track broken. The fixture builds line and car, the line puts the train on the track by
 * itself, and the cases step the physics and measure the engine and the cars behind it.
 */
#include "engine/core/Random.h"
#include "game/traffic/AIRailController.h"
#include "game/traffic/RailwayManager.h"
#include "tests/engine/physics/Stage.h"

namespace game {
namespace {

/// A ring of 400 m with a train of plain boxes on it.
class Trains : public Stage {
protected:
    Trains() {
        const Ref<SceneObject> car = NewTemplate("car");
        car->Add<RigidBody>()->IsKinematic = true;
        car->Add<RailWheeler>();
        const auto engine = car->Add<AIRailController>();
        engine->SetEnabled(false);
        engine->HeadExtension = NewObject("head", car);
        const Ref<SceneObject> line = Empty();
        // The line stays inactive until it has its waypoints and its car, so that it doesn't start
        // with an empty track.
        line->SetActive(false);
        Line = line->Add<RailwayManager>();
        // Four sides of 100 m; the last point repeats the first and so closes the ring.
        for (const Vec3 at : {Vec3(0, 9, 0), {0, 9, 50}, {0, 9, 100}, {100, 9, 100}, {100, 9, 0}, {0, 9, 0}})
            Line->waypoints.push_back({at, at});
        Line->Train = car;
        line->SetActive(true);
    }
    Ref<RailwayManager> Line;
};

TEST_F(Trains, StayTogetherRoundAndRound) {
    Steps(100);
    const Ref<AIRailController> train = Line->CurrentTrain();
    ASSERT_TRUE(train);
    float farthest = 0, off = 0;
    for (int i = 0; i < 50 * 60; ++i) {  // two and a half rounds
        Steps(1);
        Vec3 before = train->Object()->Position();
        // Measures from each car to the one before it, beginning at the engine, so a single torn
        // coupling shows.
        for (const Ref<RailWheeler>& car : train->rearSegments) {
            farthest = std::max(farthest, Distance(before, car->Object()->Position()));
            before = car->Object()->Position();
            // The cars ride 0.35 m above the track, which lies at 9 m.
            off = std::max(off, std::abs(before.y - 9.35f));
        }
    }
    EXPECT_LT(farthest, 5.4f);
    EXPECT_LT(off, 0.01f);
}

TEST_F(Trains, FallWhereTheTrackIsBroken) {
    Steps(20);
    const Ref<AIRailController> train = Line->CurrentTrain();
    // This is the place of waypoint 2, so the break belongs to index 2 and its neighbour stays
    // whole.
    Line->OnPropDestroyInstance(Vec3(0, 9, 100), NoRotation);
    EXPECT_TRUE(Line->IsDestroyed(2));
    EXPECT_FALSE(Line->IsDestroyed(1));
    Steps(50 * 9);
    EXPECT_TRUE(train->IsDerailed);
    EXPECT_LT(train->Object()->Position().y, 8);
    for (const Ref<RailWheeler>& car : train->rearSegments) EXPECT_LT(car->Object()->Position().y, 8);
}

}  // namespace
}  // namespace game
