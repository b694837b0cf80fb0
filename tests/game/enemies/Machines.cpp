/*
 * Sets drones, mechs, a turret and a carrier against a hero who doesn't act for himself and is
 * moved by hand. The enemies are put together while switched off, get their settings, and start
 * when a test switches them on. Time then passes in physics steps of 0.02 seconds, and the tests
 * look at heights, angles, events, animation states or the number of enemies. MechOnField adds a
 * mech with a small state graph whose attacks can be read as letters.
 */
#include "engine/animation/Animator.h"
#include "engine/navigation/Navigation.h"
#include "game/enemies/DeployedTurret.h"
#include "game/enemies/DroneShooter.h"
#include "game/enemies/MechShooter.h"
#include "game/enemies/PatrolShip.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/tables/Layers.h"
#include "game/foundation/tables/MechAnimHashes.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/session/GameManager.h"
#include "tests/engine/physics/Stage.h"

namespace game {
namespace {

// The hero is registered with the GameManager, where the enemies can find him. His controller is
// switched off, so he stays wherever PutHero sets him.
class Machines : public Stage {
protected:
    Machines() {
        Hero = Walker({0, 0, 0})->Object()->Add<VyrnController>();
        Hero->SetEnabled(false);
        GameManager::Instance()->VyrnController = Hero;
    }
    void PutHero(Vec3 place) { Hero->Object()->SetPosition(place); }

    /// What floats, on somebody who stands at `place`; its hooks run when `object` is switched on.
    template <class T>
    Ref<T> Make(Vec3 place, float height) {
        const Ref<SceneObject> object = Empty(place);
        object->SetActive(false);
        const auto enemy = object->Add<T>();
        // The object stays on the ground while the pivot carries what floats at `height` above it.
        enemy->Pivot = Empty(place + height * Up, object);
        enemy->TargetCombat = object->Add<VyrnCombatTarget>();
        return enemy;
    }
    Ref<DroneShooter> MakeDrone(Vec3 place) {
        const auto drone = Make<DroneShooter>(place, 3);
        drone->PivotAnimate = Empty(place, drone->Pivot);
        drone->LeftShooter = drone->RightShooter = Empty(place, drone->PivotAnimate);
        // The limits are squared distances, so it fires from 10 to 50 m. A hero 45 m away gives
        // 2025, which lies between 100 and 2500; one at 60 m gives 3600, which doesn't.
        drone->ShootRange = {100, 50 * 50};
        // Roofs and floors have to be on this layer, or the drone doesn't heed them.
        drone->layerMask = 1u << Layers::Building;
        drone->MuzzleFlash = {"effects", "acid flash", 0};
        return drone;
    }

    Ref<VyrnController> Hero;
};

TEST_F(Machines, ADroneKeepsBelowARoofAndAboveAFloor) {
    // The slabs are 1 m thick, so the room between them reaches from 0 to 20 m in height, and
    // along z from 25 to 55.
    Block({0, 20.5f, 40}, {30, 1, 30})->SetLayer(Layers::Building);
    Block({0, -0.5f, 40}, {30, 1, 30})->SetLayer(Layers::Building);
    const auto drone = MakeDrone({0, 0, 40});
    // Without shots and sway, the height depends on the hero and the slabs alone.
    drone->ShootRange = {0, 0};
    drone->SwaySpeed = 0;
    drone->CollisionCheckDistance = 5;
    drone->Object()->SetActive(true);
    const auto height = [&](float hero) {
        PutHero({0, hero, 0});
        Steps(150);
        return drone->Pivot->Position().y;
    };
    EXPECT_NEAR(height(10), 10, 0.1f);
    // The drone would follow the hero to 60 m but stops under the roof, leaving room for its sway
    // as well. Above the floor it is the same the other way round.
    EXPECT_NEAR(height(60), 20 - drone->CollisionOffset - drone->SwayStrength, 1);
    EXPECT_NEAR(height(-60), drone->CollisionOffset + drone->SwayStrength, 1);
    drone->Object()->SetPosition({0, 0, 80});
    EXPECT_NEAR(height(60), 60, 0.1f) << "no roof there";
}

TEST_F(Machines, ADroneFiresFromNearUnlessItIsStruck) {
    int bursts = 0;
    const auto drone = MakeDrone({0, 0, 60});
    drone->OnAim.Add(&*drone, [&] { ++bursts; });
    drone->Object()->SetActive(true);
    Steps(200);
    EXPECT_EQ(bursts, 0) << "he is 60 m away";
    PutHero({0, 0, 15});
    Steps(100);
    EXPECT_GE(bursts, 1);
    Steps(100);  // the last one is over

    bursts = 0;
    // A blow every 0.9 seconds for 7.2 seconds: each puts off the next burst, which an unhurt
    // drone manages within 2 seconds.
    for (int i = 0; i < 8; ++i) {
        drone->TargetCombat->TakeDamage(1, false);
        Steps(45);
    }
    EXPECT_EQ(bursts, 0);
    VyrnState::Instance()->cutsceneMode = true;
    Steps(120);
    EXPECT_EQ(bursts, 0) << "a film is on";
    // The hero is still in range, so it fires again once the film is over.
    VyrnState::Instance()->cutsceneMode = false;
    Steps(120);
    EXPECT_GE(bursts, 1);
}

TEST_F(Machines, ADroneDiesOnce) {
    int deaths = 0;
    const auto drone = MakeDrone({0, 0, 9});
    drone->onDead.Add(&*Hero, [&] { ++deaths; });
    drone->DestroyedPrefab = NewTemplate("wreck");
    drone->DestroyedPrefab->Add<RigidBody>();
    drone->Object()->SetActive(true);
    Steps(1);
    drone->TargetCombat->TakeDamage(200, false);
    // Comes before the drone is removed, and must bring neither a second death nor a second wreck.
    drone->TargetCombat->TakeDamage(200, false);
    EXPECT_EQ(deaths, 1);
    // The template itself isn't counted, so the one body found is the wreck.
    EXPECT_EQ(Scene::All<RigidBody>().size(), 1u);
    const Ref<RigidBody> wreck = Scene::First<RigidBody>();
    Steps(3);
    EXPECT_FALSE(drone);
    EXPECT_GT(wreck->Velocity().z, 10) << "away from the hero";
}

// ---- the mech ----

class MechOnField : public Machines {
protected:
    // The mech stands at the origin, and the hero `heroAway` metres before it. Its ranges lie
    // within each other: 6 m for the fist, 30 for the gun, 60 for missiles. Missiles and the fist
    // have to be switched on by the test.
    Ref<MechShooter> Put(float heroAway) {
        PutHero({0, 0, heroAway});
        const auto mech = Make<MechShooter>(Vec3(0), 0);
        // Keeps the pivot still, so that the distance is the one the test has set.
        mech->SwayStrength = mech->AssendSpeed = 0;
        mech->PivotRotate = Empty(Vec3(0), mech->Object());
        mech->ShooterPoints = mech->MissilePoints = {mech->PivotRotate};
        mech->ShootCooldown = mech->MissileCooldown = {0.5f, 0.5f};
        mech->ShootRange = Within(30);
        mech->MissileRange = Within(60);
        mech->MeleeRange = Within(6);
        mech->Animator = Empty(Vec3(0), mech->Object())->Add<Animator>();
        const Clip brief(0.2f, [](float) { return BodyPose(); });
        // Each attack returns to Null after its 0.2 seconds, so two of the same kind in a row show
        // as two beginnings.
        const Then back{"Null"};
        mech->Animator->Graph = std::make_shared<const StateGraph>(
            StateGraph{.Layers = {{.Name = "Base",
                                   .States = {{"Null"},
                                              {"Punch", brief, {}, back},
                                              {"Burst", brief, {}, back},
                                              {"Missile", brief, {}, back}}},
                                  {.Name = "Hits", .States = {{"Null"}, {"Hit1"}, {"Hit2"}, {"Hit3"}}}}});
        return mech;
    }
    /// The first letters of its attacks, as they begin.
    static std::string Watch(const MechShooter& mech, float seconds) {
        std::string attacks;
        Name last;
        // Looks after each step at the state being blended in and notes a letter when it changes.
        // `last` starts empty with each call, so an attack that is still blending in when a new
        // call starts is noted again.
        for (int i = 0; i < int(seconds / Time::Step); ++i) {
            Steps(1);
            const Name next = mech.Animator->Next(0).Name;
            if (next == last) continue;
            last = next;
            for (const char* attack : {"Punch", "Burst", "Missile"})
                if (next == Name(attack)) attacks += attack[0];
        }
        return attacks;
    }
};

TEST_F(MechOnField, ChoosesByDistance) {
    struct Case {
        float Away;
        Int2 Tries;
        const char* Attacks;
    };
    // At 70 m nothing reaches the hero, at 45 the missiles alone do. At 20 m both do, and the
    // tries decide: with 3, two bursts come before each missile; with {1, 2} the first three
    // attacks are all missiles.
    for (const Case& c :
         {Case{70, {1, 2}, ""}, Case{45, {9, 10}, "MMM"}, Case{20, {3, 3}, "BBMBBM"}, Case{20, {1, 2}, "MMM"}}) {
        const auto mech = Put(c.Away);
        mech->useMissile = true;
        mech->RandomMissileTries = c.Tries;
        mech->Object()->SetActive(true);
        const std::string attacks = Watch(*mech, 16);
        // Any string starts with an empty one, so silence needs a check of its own.
        EXPECT_TRUE(*c.Attacks ? attacks.starts_with(c.Attacks) : attacks.empty()) << c.Away << ' ' << attacks;
        DestroyNow(mech->Object());
    }
}

TEST_F(MechOnField, PunchesWhoStaysAtItsFeet) {
    const auto mech = Put(5);
    mech->useMelee = true;
    mech->ShootRange = {0, 0};
    mech->Object()->SetActive(true);
    // The hero must stay within 6 m for about a second. Two steps at 7 m start the count anew, so
    // after his return 0.9 seconds are again too short, and the punch falls within the next 0.2.
    EXPECT_EQ(Watch(*mech, 0.9f), "");
    PutHero({0, 0, 7});
    Steps(2);
    PutHero({0, 0, 5});
    EXPECT_EQ(Watch(*mech, 0.9f), "") << "he was away in between";
    EXPECT_EQ(Watch(*mech, 0.2f), "P");
    PutHero({0, 0, 30});
    Steps(50);
    // A punch that has begun isn't called off when the hero leaves; it ends by itself between 1
    // and 2.2 seconds later.
    EXPECT_TRUE(mech->IsAttacking()) << "it hits the air";
    Steps(60);
    EXPECT_FALSE(mech->IsAttacking());
}

TEST_F(MechOnField, GoesOnFightingUnderBlows) {
    for (const int hitsToStagger : {1, 3}) {
        const auto mech = Put(20);
        mech->HitsToStagger = hitsToStagger;
        mech->Object()->SetActive(true);
        Steps(1);
        std::string attacks;
        for (int i = 0; i < 12; ++i) {
            // A blow without damage counts as a hit and leaves its health alone, so the mech lasts
            // through all twelve.
            mech->TargetCombat->TakeDamage(0, false);
            attacks += Watch(*mech, 0.8f);
        }
        // If each hit makes it stagger, it never gets to attack; if it takes three, attacks come
        // through in between.
        EXPECT_EQ(attacks.empty(), hitsToStagger == 1) << attacks;
        DestroyNow(mech->Object());
    }
}

// ---- those that let others fly ----

TEST_F(Machines, ATurretAimsWithinItsLimits) {
    const Ref<SceneObject> object = Empty();
    object->SetActive(false);
    object->Add<VyrnCombatTarget>();
    const auto turret = object->Add<DeployedTurret>();
    turret->Pivot = Empty({0, 2, 0}, object);
    turret->DetectionRadius = Within(100);
    // Keeps it from shooting during the test, which is about aiming alone.
    turret->ShootCooldown = {1000, 1000};
    turret->AngularOffset = 0;
    turret->RotationClamp = {-60, 10};
    // Above the horizon is positive here, while in RotationClamp it is negative: -60 allows 60
    // degrees upwards.
    const auto pitch = [&] { return Degrees(std::asin(turret->Pivot->Forward().y)); };

    // From the pivot at 2 m the hero is 40 m up and 40 m away, which makes 45 degrees.
    PutHero({0, 42, 40});
    object->SetActive(true);
    Steps(40);
    EXPECT_NEAR(pitch(), 0, 0.1f) << "it has not looked yet";
    Steps(20);
    const float before = pitch();
    // 5 steps are 0.1 seconds. The turning has to be under way already, and 45 degrees must not be
    // reached yet.
    Steps(5);
    EXPECT_NEAR(pitch() - before, 10, 0.5f) << "100 degrees a second";
    Steps(60);
    EXPECT_NEAR(pitch(), 45, 0.1f);

    struct Case {
        Vec3 Hero;
        float Pitch;
    };
    // The first place would need about 87 degrees and is held at 60. For a hero below it, the
    // turret ends up level.
    for (const Case& c : {Case{{0, 90, 5}, 60}, Case{{0, -30, 40}, 0}}) {
        PutHero(c.Hero);
        Steps(120);
        EXPECT_NEAR(pitch(), c.Pitch, 0.1f) << c.Hero.y;
    }
}

TEST_F(Machines, ACarrierLetsOutAsManyAsItMay) {
    const auto ship = Empty({0, 90, 0})->Add<PatrolShip>();
    ship->HighEnemies = {"machines", "drone", 0};
    ship->SpawnPoint = Empty({5, 90, 0});
    ship->FakeSpawnPoint = Empty({0, 90, 30});
    ship->SpawnCooldown = {0.1f, 0.1f};
    ship->MaxSpawnCount = 2;
    const auto count = [] { return int(Scene::All<FlyingEnemy>().size()); };
    Steps(20);
    EXPECT_EQ(count(), 0) << "no ground below";

    NavPlan plan;
    // Two triangles form a square of 120 m at height 0, right under the ship.
    plan.Grounds.push_back({{{-60, 0, -60}, {-60, 0, 60}, {60, 0, 60}, {-60, 0, -60}, {60, 0, 60}, {60, 0, -60}}});
    Empty()->Add<NavSurface>()->SetMesh(NavMesh::Build(plan));
    while (count() == 0) Steps(1);
    const Ref<FlyingEnemy> first = Scene::First<FlyingEnemy>();
    // The enemy belongs to the ground from the start, but its pivot begins at the ship, so it is
    // seen flying out.
    EXPECT_LT(Distance(first->Pivot->Position(), {0, 90, 30}), 3) << "it is seen in the hangar";
    EXPECT_LT(first->Object()->Position().y, 1);
    Steps(102);
    // After about 2 seconds the pivot is right above its object; the factor leaves its height out.
    EXPECT_LT(glm::length(first->Pivot->LocalPosition() * Vec3(1, 0, 1)), 0.01f);
    EXPECT_EQ(count(), 2);
    Destroy(first->Object());
    Steps(20);
    EXPECT_FALSE(first);
    EXPECT_EQ(count(), 2);
    // Counts those alive and not all that were let out: the third took the place of the destroyed
    // one.
    EXPECT_EQ(ship->SpawnedCount, 2);
}

}  // namespace
}  // namespace game
