/*
 * Puts upper limits on what common physics work may cost in crowded scenes. Each scene is built
 * and brought into its working state first, so that the measured calls hold the repeated work and
 * not the set-up.
 */
#include "tests/Cost.h"
#include "tests/engine/physics/Crowded.h"
#include "tests/engine/physics/Stage.h"

using namespace engine;

using PhysicsCosts = Stage;

TEST_F(PhysicsCosts, StayLowInAFullCity) {
    const BoxCity city;
    // Asks once beforehand, so that work done at the first question isn't counted.
    Physics::IsFree(Vec3(0), 1);
    size_t next = 0;
    ExpectCost("a group of 50 boxes switched off or on",
               CostOf(
                   200,
                   [&] {
        // Halving the counter uses each group twice running: calls 0 and 1 switch group 0 off and
        // on, calls 2 and 3 group 1.
        const Ref<SceneObject>& group = city.Groups[next++ / 2 % city.Groups.size()];
        group->SetActive(!group->IsSwitchedOn());
        // The question far above the city makes the cost of bringing the queries up to date part
        // of the measurement.
        Physics::IsFree({0, 900, 0}, 1);
                   }),
               100);
    ExpectCost("a ray",
               CostOf(
                   2000,
                   [] {
        Physics::CastRay({Random::Range(-1000.f, 1000.f), 2, Random::Range(-1000.f, 1000.f)},
                         {Random::Range(-1.f, 1.f), 0.02f, Random::Range(-1.f, 1.f)}, 500);
                   }),
               5);
    const Ref<CharacterCapsule> hero = Walker({3, 0, 3});
    ExpectCost("eight moves of the capsule",
               CostOf(
                   200,
                   [&] {
        for (int i = 0; i < 8; ++i) hero->Move({0.02f, -0.02f, 0.01f});
                   }),
               200);
}

TEST_F(PhysicsCosts, StayLowInATraffic) {
    Block({0, -0.5f, 0}, {500, 1, 500});
    Traffic traffic({0, 0, 0});
    Steps(50);
    ExpectCost("a step of 100 loose bodies and 30 cars",
               CostOf(
                   30,
                   [&] {
        FrameLoop::Run(Time::Step);
        // Bodies that came to rest would make later steps cheaper.
        traffic.KeepAwake();
                   }),
               2000);
}
