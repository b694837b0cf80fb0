/*
 * Drives road vehicles, aircraft and boats through the physics stage and checks how they keep
 * their way, avoid things, crash and do harm. The fixture lays a flat ground and one traffic lane;
 * a vehicle is put on that lane with its next waypoint already chosen, and then only the steps of
 * the stage move it. Most cases gather the worst value over many steps and judge it at the end,
 * since a single moment proves little. Fifty steps are one second. Vehicles may destroy themselves
 * on the way, so a Ref to one can turn false between two steps.
 */
#include "content/city/CityPaths.h"
#include "content/traffic/Traffic.h"
#include "engine/physics/RigidBody.h"
#include "game/destruction/SingleBuilding.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/traffic/AIBoatController.h"
#include "game/traffic/AIVehicleController.h"
#include "game/traffic/AirWheeler.h"
#include "game/traffic/Course.h"
#include "game/traffic/FourWheeler.h"
#include "game/traffic/TruckTrailerController.h"
#include "tests/engine/physics/Stage.h"

namespace game {
namespace {

/// The streets round one block of the city, with a lane that leads round it.
class Traffic : public Stage {
protected:
    Traffic() {
        // Two metres thick with its middle at -1, so the street surface lies at height 0.
        Block({0, -1, 0}, {800, 2, 800})->SetLayer(Layers::Ground);
        for (const content::CityPath& path : content::StreetPaths({0, 0}, {1, 1})) {
            if (path.Type != TavroWaypoint::WaypointType::Traffic) continue;
            Path = Empty()->Add<TavroWaypoint>();
            Path->worldSpacePoints = true;
            // The first traffic path is enough; the other paths of the block are left out.
            Path->Waypoints = path.Points;
            break;
        }
    }
    Ref<GenericVehicleVisual> Put(const char* design, Vec3 at = {2.6f, 0, 40}) {
        const Ref<SceneObject> vehicle = Instantiate(content::RoadVehicle(design), {at, NoRotation});
        // The next waypoint is chosen from the place and the heading, so a vehicle put down in the
        // middle of a lane doesn't turn back to its beginning.
        vehicle->Get<AIVehicleController>()->SetWaypoint(Path, Path->GetCurrentPathIndex(at, Forward, false));
        vehicle->Get<GenericVehicleVisual>()->SetMaterialProperty();
        return vehicle->Get<GenericVehicleVisual>();
    }

    Ref<TavroWaypoint> Path;
};

TEST_F(Traffic, KeepToTheirLaneRoundTheBlock) {
    for (const char* design : {"sedan", "bus", "lorry", "motorbike", "bicycle"}) {
        const Ref<GenericVehicleVisual> vehicle = Put(design);
        const auto driver = vehicle->Object()->Get<AIVehicleController>();
        float astray = 0, tilted = 1, way = 0;
        // Ninety seconds, long enough for bends and for waiting at signals.
        for (int i = 0; i < 50 * 90; ++i) {
            Steps(1);
            if (i > 250) astray = std::max(astray, driver->OffLane());  // cyclists go over to their track first
            // The y of the up vector is the cosine of the tilt; 0.95 allows about 18 degrees.
            tilted = std::min(tilted, vehicle->Object()->Up().y);
            way += driver->Speed() * Time::Step;
        }
        EXPECT_LT(astray, 2.5f) << design << " (lorries swing out in bends)";
        EXPECT_GT(tilted, 0.95f) << design;
        EXPECT_GT(way, 200) << design << " waits at signals, but not for ever";
        DestroyNow(vehicle->Object());
    }
}

TEST_F(Traffic, StopBeforeWhatStandsThereAndGoRoundIt) {
    const Ref<SceneObject> thing = Block({2.6f, 0.9f, 70}, {0.6f, 1.8f, 0.6f});
    const Ref<GenericVehicleVisual> car = Put("sedan", {2.6f, 0, 30});
    float nearest = 100, slowest = 100;
    for (int i = 0; i < 50 * 25; ++i) {
        Steps(1);
        nearest = std::min(nearest, Distance(car->Object()->Position(), {2.6f, 0, 70}));
        // Only the way up to the obstacle at z 70 counts, so a stop further on cannot pass for
        // having braked before it.
        if (car->Object()->Position().z < 68) slowest = std::min(slowest, glm::length(car->_rigidbody()->Velocity()));
    }
    EXPECT_LT(slowest, 0.5f);
    EXPECT_GT(nearest, 1.2f) << "from its middle to his";
    // Either he is further along the street, or he has already turned the corner and left it
    // sideways.
    EXPECT_TRUE(car->Object()->Position().z > 75 || car->Object()->Position().x > 10) << "it is past him";
}

TEST_F(Traffic, GoRoundSomebodyAlsoWhenNobodyCanReverse) {
    // Cars 4.4 m long stand every 6 m, which leaves gaps of 1.6 m, too short to slip into. The
    // lane can only be left on the other side.
    for (float z = 20; z < 110; z += 6) Block({6.75f, 0.7f, z}, {1.9f, 1.4f, 4.4f});  // parked cars
    Block({2, 0.9f, 70}, {0.6f, 1.8f, 0.6f});
    // The van stands 10 m behind the sedan and closes up, so the sedan has no room to back away
    // from the obstacle.
    const Ref<GenericVehicleVisual> cars[] = {Put("sedan", {2.6f, 0, 35}), Put("van", {2.6f, 0, 25})};
    float slid = 0;
    for (int i = 0; i < 50 * 40; ++i) {
        Steps(1);
        for (const auto& car : cars) {
            const Vec3 velocity = car->_rigidbody()->Velocity();
            // Adds up the sideways part of the velocity, but only below 0.5 m/s. Steering at speed
            // moves a car sideways too and is not meant here.
            if (glm::length(velocity) < 0.5f) slid += std::abs(glm::dot(velocity, car->Object()->Right())) * Time::Step;
        }
    }
    for (const auto& car : cars)
        EXPECT_TRUE(car->Object()->Position().z > 75 || car->Object()->Position().x > 10) << car->Object()->Name;
    EXPECT_LT(slid, 0.5f) << "metres sideways, while they wait";
}

TEST_F(Traffic, StandWhenFrozen) {
    const Ref<GenericVehicleVisual> car = Put("sedan");
    // The freezing has to build up, so the beam hits once in each of 15 steps.
    for (int i = 0; i < 15; ++i) {
        car->LaserDamage({2, 1, 42}, Forward, LaserType::Freeze);
        Steps(1);
    }
    EXPECT_TRUE(car->ManualBreak);
    Steps(100);
    EXPECT_LT(glm::length(car->_rigidbody()->Velocity()), 0.2f);
}

TEST_F(Traffic, WhoHeadsForARuinLeavesHisCar) {
    // Both drive towards greater z and both are within the 80 m of the ruin at z 90, but one still
    // has it ahead while the other is already past it.
    const Ref<GenericVehicleVisual> towards = Put("sedan", {2.6f, 0, 30}), away = Put("sedan", {2.6f, 0, 100});
    Steps(100);
    AIVehicleController::FleeFrom({2.6f, 0, 90}, 80);
    Steps(150);
    EXPECT_TRUE(towards->ControlsLost());
    EXPECT_LT(towards->Object()->Position().z, 80);
    EXPECT_FALSE(away->ControlsLost());
    EXPECT_TRUE(away->PanicMode);
}

TEST_F(Traffic, FlyWhenPunchedAndBreakWhereTheyLand) {
    const Ref<GenericVehicleVisual> car = Put("sedan");
    Steps(20);
    ASSERT_TRUE(car->PunchLaunch(Forward, 20));
    // About a quarter of a second: the car must have left the ground but not come down yet.
    Steps(12);
    ASSERT_TRUE(car) << "it doesn't burst on the street on which it stood";
    EXPECT_GT(car->Object()->Position().y, 0.3f);
    // The loop asks for the car each time because it ends with the car; 150 steps are the limit if
    // it never bursts.
    for (int i = 0; i < 150 && car; ++i) Steps(1);
    EXPECT_FALSE(car);

    const Ref<GenericVehicleVisual> other = Put("sedan");
    // The near face of the wall is at z 48, a few metres ahead of the car, so the hit comes soon
    // after the launch, when the street it stood on would still be spared.
    Block({2.6f, 10, 50}, {20, 20, 4})->SetLayer(Layers::Building);
    Steps(20);
    ASSERT_TRUE(other->PunchLaunch(Forward, 60));
    for (int i = 0; i < 50 && other; ++i) Steps(1);
    EXPECT_FALSE(other) << "but on a wall that is near, it does";
}

TEST_F(Traffic, OnlyAnAirlinerThatFallsTakesTheHouseWithIt) {
    for (const int kind : {GameConstants::PLANE_INDEX, GameConstants::BIPLANE_INDEX}) {
        // The kind moves the place by 200 m, so that the wreck of one round cannot touch the house
        // of the next.
        const Vec3 place(400, 10, 200 * kind);
        const auto house = Block(place, {40, 20, 40})->Add<SingleBuilding>();
        house->Object()->SetTag(GameConstants::BUILDING_TAG);
        // The roof is at 20 m and the plane starts at 24 m, so it falls onto the house from just
        // above.
        const auto plane =
            Instantiate(content::Aircraft().Templates[size_t(kind)], Pose{place + Up * 14.f, NoRotation});
        Steps(1);
        // Both flags are set at once: gravity pulls the plane down and the other makes the impact
        // count as a crash.
        plane->Get<AirWheeler>()->ConfirmCrash = plane->Get<RigidBody>()->UsesGravity = true;
        Steps(100);
        EXPECT_FALSE(plane);
        EXPECT_EQ(house->isDestroyed(), kind == GameConstants::PLANE_INDEX);
    }
}

TEST_F(Traffic, HurtWhomTheyHitInFlight) {
    const auto add = [&](const Ref<SceneObject>& object) {
        object->SetLayer(Layers::Npc);
        const auto foe = object->Add<VyrnCombatTarget>();
        foe->Health = 1000;
        return foe;
    };
    const Ref<VyrnCombatTarget> giant = add(Block({2.6f, 3, 70}, {4, 6, 2})), bat = add(Empty({2.6f, 3, 55}));
    const auto body = bat->Object()->Add<SphereCollider>();
    // The bat is only a trigger, so the car passes through it and reaches the giant 15 m behind,
    // who is solid.
    body->SetRadius(3);
    body->SetTrigger(true);
    const Ref<GenericVehicleVisual> car = Put("sedan");
    Steps(20);
    // Driving alone hurts nobody; without this check, damage from before the launch could pass for
    // damage by the flight.
    EXPECT_EQ(bat->Health + giant->Health, 2000);
    ASSERT_TRUE(car->PunchLaunch(Forward, 40));
    Steps(150);
    EXPECT_LT(bat->Health, 900) << "it went through it";
    // Together with the next line this allows a loss of 100 to 200: one hit counts, but a car that
    // keeps touching him must not hurt him again in each step.
    EXPECT_LT(giant->Health, 900);
    EXPECT_GT(giant->Health, 800) << "more than once";
}

TEST_F(Traffic, TakeTheirTrailerWithThem) {
    const Ref<GenericVehicleVisual> lorry = Put("lorry");
    Steps(10);
    const Ref<SceneObject> trailer = lorry->trailer->Object();
    // The trailer is not a child of the lorry, so it doesn't vanish with it by itself; the lorry
    // has to take it along.
    EXPECT_FALSE(trailer->IsBelow(*lorry->Object()));
    lorry->Destroy();
    Steps(1);
    EXPECT_FALSE(trailer);
}

TEST_F(Traffic, BoatsGoRoundTheHeroUnlessHeRidesOnThem) {
    Path->Waypoints = {{0, 0, 0}, {0, 0, 200}, {200, 0, 200}, {200, 0, 0}};
    const std::pair<Vec3, bool> cases[] = {{{0, 2.2f, 2.2f}, false}, {{0, 1, 20}, true}};  // on its bow; before it
    for (const auto& [place, isInItsWay] : cases) {
        const Ref<SceneObject> boat = Instantiate(content::Boats().Templates[1], {Vec3(0), NoRotation});
        boat->Get<AIBoatController>()->SetWaypoint(Path, 1);
        const Ref<SceneObject> hero = Block(place, {0.6f, 1.8f, 0.6f});
        hero->SetLayer(Layers::Hero);
        bool seesHim = false;
        for (int i = 0; i < 3; ++i) {
            Steps(1);
            // Gathered over three steps, because the boat need not look for obstacles in each of
            // them.
            seesHim |= boat->Get<AIBoatController>()->obstacleDetected;
        }
        EXPECT_EQ(seesHim, isInItsWay) << place.z;
        DestroyNow(boat);
        DestroyNow(hero);
    }
}

TEST_F(Traffic, OneStandsOnTheBowOfABoatButNotBesideItNorInItsSail) {
    const auto isMet = [](int kind, Vec3 from, Vec3 way) {
        const Ref<SceneObject> boat = Instantiate(content::Boats().Templates[size_t(kind)], {Vec3(0), NoRotation});
        const Hit hit = Physics::CastRay(from, way, 4);
        // Asked before the boat is destroyed, as the hit refers to its object.
        const bool isBoat = hit && hit.Object == boat;
        DestroyNow(boat);
        return isBoat;
    };
    constexpr int Sails = 0, Speeds = 1;
    // The ray reaches from height 4 down to the water. At 0.3 m from the middle the bow is below
    // it, at 0.8 m only water.
    EXPECT_TRUE(isMet(Speeds, {0.3f, 4, 3}, -Up));
    EXPECT_FALSE(isMet(Speeds, {0.8f, 4, 3}, -Up));
    // The ray runs across the boat from x 3 to x -1 at a height of 8 m, so there is nothing but
    // the sail to meet.
    EXPECT_TRUE(isMet(Sails, {3, 8, -0.5f}, -Right)) << "its cloth";
    EXPECT_FALSE(isMet(Sails, {3, 8, -4}, -Right)) << "behind it";
}

TEST_F(Traffic, NobodyOnTheWaterTurnsBackForAPointThatHeWasLedPast) {
    constexpr Course course{10, 60};
    Path->Waypoints = {{0, 0, 0}, {0, 0, 200}, {200, 0, 200}, {200, 0, 0}};
    // The point is (0, 0, 200). At 8 m it counts as reached. About 25 m to the side it still
    // counts if he is 5 m beyond it, but not if he is 5 m short of it. At 90 m it doesn't count,
    // although he is beyond it.
    const std::tuple<Vec3, int> cases[] = {
        {{0, 0, 150}, 1},                                                             // on his way to it
        {{25, 0, 195}, 1}, {{-25, 0, 205}, 2}, {{0, 0, 192}, 2}, {{-90, 0, 205}, 1},  // still far from it
    };
    for (const auto& [here, headsFor] : cases) {
        int point = 1;
        // Aim moves the index on in place, so each case starts with a fresh one.
        course.Aim(*Path, point, here);
        EXPECT_EQ(point, headsFor) << here.x << " " << here.z;
    }
}

}  // namespace
}  // namespace game
