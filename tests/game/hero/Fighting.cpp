// The hero strikes, fires and lifts, and nothing of it is left behind.
#include "content/city/CityPlan.h"
#include "content/effects/Nullite.h"
#include "content/traffic/ParkedCars.h"
#include "engine/physics/RigidBody.h"
#include "game/city/WaterManager.h"
#include "game/destruction/PropDestruction.h"
#include "game/destruction/props/TearsOut.h"
#include "game/foundation/control/InputManager.h"
#include "game/foundation/scenery/MovablePlatform.h"
#include "game/foundation/tables/PedestrianAnimHashes.h"
#include "game/hero/body/Vyrn_Animator.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/hero/nullite/NulliteManager.h"
#include "game/hero/nullite/NulliteStone.h"
#include "game/hero/projectiles/BulletTrail.h"
#include "game/hero/projectiles/ProjectileBase.h"
#include "game/hud/ScreenMarker.h"
#include "game/people/GenericPedestrian.h"
#include "game/population/CityAliveManager.h"
#include "game/traffic/GenericVehicleVisual.h"

#include "tests/game/hero/HeroOnField.h"
#include "tests/game/people/QuietCity.h"

using namespace game;

namespace {

// A hero on a field with a city around him. Tests put what they need into Things, and TearDown
// destroys whatever is left of it, then the city, and the field last.
class Fighting : public HeroOnField {
public:
    void SetUp() override {
        HeroOnField::SetUp();
        City = NewObject("city life")->Add<CityAliveManager>();
        // The zone is a child of the city and goes with it. The short run afterwards gives the new
        // components their first frames before a test uses them.
        City->Pursuit.HeatZone = NewObject("heat zone", City->Object())->Add<ZoneInstance>();
        Run(0.1f);
    }
    void TearDown() override {
        for (const Ref<SceneObject>& thing : Things)
            if (thing) DestroyNow(thing);
        DestroyNow(City->Object());
        HeroOnField::TearDown();
    }

    // Half its height of 1.8 is added to the place, so the target stands on the ground. As a
    // trigger it doesn't block the hero, and with 1000 health it survives blows, so that their
    // damage can be read.
    Ref<VyrnCombatTarget> AddTarget(Vec3 place, int priority = 0) {
        const Ref<SceneObject> box =
            Things.emplace_back(AddBox(place + Up * 0.9f, {0.6f, 1.8f, 0.6f}, {}, Layers::Npc));
        box->Get<BoxCollider>()->SetTrigger(true);
        const auto target = box->Add<VyrnCombatTarget>();
        target->Priority = priority;
        target->Health = 1000;
        return target;
    }
    // Also runs the game for 0.2 s. Whoever calls it in the middle of an action has to count that
    // time.
    Ref<GenericVehicleVisual> AddCar(Vec3 place) {
        const Ref<SceneObject> box = Things.emplace_back(
            AddBox(place + Up * 0.8f, {1.8f, 1.4f, 4}, GameConstants::VEHICLE_TAG, Layers::Default));
        box->Add<RigidBody>()->Mass = 1000;
        box->Add<PropDestruction>();
        const auto car = box->Add<GenericVehicleVisual>();
        City->TrafficSpawner.AddManualSpawned(box, true, false);
        Run(0.2f);
        return car;
    }
    // Goes from bay to bay with the hero, since cars appear around him, and leaves him at the bay
    // where one was found. Gives back nothing if all bays are empty, so callers assert on it
    // before use.
    Ref<GenericVehicleVisual> FindParkedCar() {
        const Ref<SceneObject> kerbs = Things.emplace_back(NewObject("kerbs"));
        kerbs->Add<content::ParkedCars>();
        for (const Pose& bay : content::CityPlan::Whole().ParkingBays) {  // not every one is taken
            Hero->SetPositionForced(bay.Position + Up);
            Run(0.5f);
            if (const auto parked = kerbs->FirstInChildren<GenericVehicleVisual>()) return parked;
        }
        return nullptr;
    }
    // True only if no trace of an action is left: no flag, nothing in his hands, no remaining
    // weight of a charge, and the animation at its normal speed. A new kind of action needs its
    // own line here, or LeavesNothingBehind won't notice what it leaves.
    bool IsAtRest() const {
        const VyrnState& s = *Self;
        return !s.isLiftingSomething() && !s.isDoingAction && !s.isMovingToTarget && !s.isChargeAttacking &&
               !s.isAttacking && !s.isLaserBlasting && !s.isFlyGrab && !s.isGroundSmash && s.ChargeAttackWeight == 0 &&
               !s.CurrentLiftingVehicle() && !Hero->Laser.CustomLaserMode && Hero->AnimatedBody->Speed == 1;
    }

    Ref<CityAliveManager> City;
    // Owns what a test has placed. Entries may be empty.
    std::vector<Ref<SceneObject>> Things;
};

}  // namespace

TEST_F(Fighting, GoesForWhomItMattersMostAndStrikesHim) {
    const auto near = AddTarget({0.5f, 0, 3}), far = AddTarget({-1, 0, 7}, 1), behind = AddTarget({0, 0, -3}, 2);
    Run(0.1f);
    // Priority goes before distance: 1 at seven metres beats 0 at three. The one behind has the
    // highest priority of all and still doesn't count while somebody stands ahead.
    EXPECT_TRUE(Hero->Combat.FindClosestTarget() == far);
    far->DontSnap = true;
    EXPECT_TRUE(Hero->Combat.FindClosestTarget() == near);
    far->DontSnap = false;

    Tap(Button::Attack);
    Run(1);
    // A plain blow takes 20. The hero has come from seven metres to about two to deliver it.
    EXPECT_EQ(far->Health, 980);
    EXPECT_EQ(behind->Health, 1000);
    EXPECT_NEAR(Distance(Place(), far->Object()->Position()), 2, 0.25f);

    Hold(Button::Attack);  // the blow that he holds back
    Wait([&] { return Self->ChargeAttackWeight >= 1; });
    Hold(Button::Attack, 0);
    Run(1.5f);
    // The charged blow takes 145 more, which leaves 835, and it costs energy.
    EXPECT_NEAR(far->Health, 980 - 145, 1);
    EXPECT_LT(Self->Energy, 75);
    EXPECT_TRUE(IsAtRest());
}

TEST_F(Fighting, BreaksTheStoneOnWhichHeStands) {
    constexpr float Thick = 0.6f;
    const Ref<SceneObject> slab = Things.emplace_back(AddBox(Up * (Thick / 2), {2, Thick, 2}, {}, Layers::Prop));
    const auto stone = slab->Add<VyrnCombatTarget>();
    stone->SnapClosestPoint = true;
    stone->Health = 1000;
    // His feet are on top of the slab, so its middle lies below him and not in front. He has to
    // find it by its closest point.
    Hero->SetPositionForced(Up * (Thick + 0.95f));
    Run(0.5f);
    Tap(Button::Attack);
    Run(1);
    EXPECT_LT(stone->Health, 1000);
}

TEST_F(Fighting, SparesWhoOnlyPassesBy) {
    const auto passer = AddTarget(Vec3(0), -1);
    const struct {
        Vec3 Place;
        bool IsMeant;
    } places[] = {{{0, 0, 2}, true}, {{0, 0, 4}, true}, {{0, 0, 7}, false}, {{2.5f, 0, 3}, false}, {{-2, 0, 2}, false}};
    for (const auto& [place, isMeant] : places) {
        passer->Object()->SetPosition(place + Up * 0.9f);
        EXPECT_EQ(bool(Hero->Combat.FindClosestTarget()), isMeant) << place.x << ", " << place.z;
    }
    const auto foe = AddTarget({0, 0, 3});
    // The passer stands nearer than the foe and within the same blow. Only the choice of the
    // target can spare him.
    passer->Object()->SetPosition({0.5f, 0.9f, 2.5f});
    Tap(Button::Attack);
    Run(1);
    EXPECT_EQ(foe->Health, 980);
    EXPECT_EQ(passer->Health, 1000) << "in reach of a blow that was meant for the other";
}

TEST_F(Fighting, TurnsFromAWallToWhoStandsBehindHim) {
    Things.push_back(AddBox({0, 2, 2}, {6, 4, 1}, {}, Layers::Ground));
    // Reads the direction half a second into the blow, then waits for the end of it so that the
    // next call starts from rest.
    const auto facesWall = [this] {
        Tap(Button::Attack);
        Run(0.5f);
        const float ahead = Hero->Object()->Forward().z;
        Run(1);
        return ahead;
    };
    EXPECT_GT(facesWall(), 0.9f) << "nobody is there: he means the wall";
    // In the first test of this file the one behind was ignored because others stood ahead. Here
    // only a wall is ahead, and even a target eight metres behind is preferred to it.
    AddTarget({0, 0, -8});
    EXPECT_LT(facesWall(), -0.9f);
}

TEST_F(Fighting, TakesOneStepForAChainOfBlowsIntoTheAir) {
    // The view turns to +x while the hero still faces +z. The way he goes then shows whether blows
    // follow the view.
    View->SetYawPitch(90, 0, true);  // he looks elsewhere
    const Vec3 from = Place();
    for (int blow = 0; blow < 4; ++blow) {
        Tap(Button::Attack);
        Run(0.3f);
    }
    Run(1);
    // Four blows, but only the way of one step: about 3.3 m. If each blow brought its own step, a
    // chain of them would carry him far off.
    EXPECT_NEAR(Place().x - from.x, 3.3f, 1);
    EXPECT_NEAR(Place().z, from.z, 0.3f);

    Hold(Button::MoveY, 1);  // who steers gets on
    const Vec3 then = Place();
    for (int blow = 0; blow < 6; ++blow) {
        Tap(Button::Attack);
        Run(0.35f);
    }
    // With the stick held, six blows in 2.1 s bring him more than 8 m, so blows don't stop a
    // player who wants to move on.
    EXPECT_GT(Place().x - then.x, 8);
}

TEST_F(Fighting, StrikesOtherwiseInTheAir) {
    // Gives the name of the animation shortly after the tap, while the blow is still running.
    const auto blow = [this] {
        Tap(Button::Attack);
        Run(0.15f);
        return Hero->AnimatedBody->Current(AnimatorLayers::Attack).Name;
    };
    EXPECT_EQ(blow(), Name("Punch1"));
    // The first blow has to be over, or the name read next could still belong to it.
    Run(1);
    Tap(Button::Hover);
    Run(1);
    EXPECT_EQ(blow(), Name("AirPunch1"));
}

TEST_F(Fighting, TakesWhatIsNearestAndMarked) {
    const auto beside = AddCar({-2, 0, 0.5f}), ahead = AddCar({1, 0, 9});
    Run(0.1f);
    // No frame runs between this and the tap, so the mark is still on the car beside him. The
    // player gets the one he saw marked, not the one that has just arrived.
    ahead->Object()->SetPosition({0, 0.8f, 3});  // it comes just as he reaches for the other
    Tap(Button::Lift);
    EXPECT_TRUE(Self->CurrentLiftingVehicle() == beside->Object()->Get<RigidBody>());
}

TEST_F(Fighting, TakesStonesFromSomebodyWhoeverStandsAround) {
    // The onlooker is nearer to the hero than the stone and almost in his way.
    const Ref<SceneObject> onlooker =
        Things.emplace_back(AddBox({-0.4f, 0.9f, 1.5f}, {0.6f, 1.8f, 0.6f}, {}, Layers::Npc));
    City->PedestrianSpawner.AddManualSpawned(onlooker, true, false);
    const Ref<SceneObject> stone = Things.emplace_back(AddBox({0.7f, 0.4f, 2.8f}, Vec3(0.8f), {}, Layers::Prop));
    stone->Add<PropDestruction>();
    const auto lies = stone->Add<TearsOut>();
    lies->InHands = {"under stones", "in hands", 0};
    lies->Buries = true;
    Run(0.1f);
    Tap(Button::Lift);
    // A stone is held in the same place as a car. Had he taken the onlooker,
    // CurrentLiftingPedestrian would be set instead.
    EXPECT_TRUE(Self->CurrentLiftingVehicle());
}

TEST_F(Fighting, SetsPeopleDownOnABoatAndTakesThemAshore) {
    // The quiet city replaces the one from SetUp and is stored in City, so TearDown destroys it as
    // well.
    DestroyNow(City->Object());
    City = MakeQuietCity(NewObject("quiet city"));
    const Ref<SceneObject> boat = Things.emplace_back(AddBox({0, 30, 0}, {8, 1, 8}, {}, Layers::Default));
    boat->Add<MovablePlatform>();
    Hero->SetPositionForced({0, 31.5f, 0});
    const auto person = City->ManualSpawnPedestrian({0, 30.5f, 2}, NoRotation, true, 0, false, false);
    // A tap both takes and sets down, so the same call has to give true and false in turn. The
    // waits let each movement finish first.
    const auto holdsOneAfterTap = [this] {
        Run(0.5f);
        Tap(Button::Lift);
        Run(2.5f);
        return bool(Self->CurrentLiftingPedestrian());
    };
    // Moves the boat by one metre and looks at once, without a frame. Only somebody who is
    // attached to the boat has moved by then.
    const auto goesWithBoat = [&] {
        const Vec3 before = person->Object()->Position();
        boat->SetPosition(boat->Position() + Right);
        return Distance(person->Object()->Position(), before) > 0.5f;
    };
    ASSERT_TRUE(holdsOneAfterTap());
    ASSERT_FALSE(holdsOneAfterTap());
    ASSERT_TRUE(person) << "he fell to his death";
    EXPECT_TRUE(goesWithBoat());
    ASSERT_TRUE(holdsOneAfterTap());
    // He is taken along to the ground 100 m away. Once set down there, he must no longer be tied
    // to the boat.
    Hero->SetPositionForced({100, 1, 0});
    ASSERT_FALSE(holdsOneAfterTap());
    EXPECT_FALSE(goesWithBoat());
}

TEST_F(Fighting, LetsGoOfWhomHeHugs) {
    DestroyNow(City->Object());
    City = MakeQuietCity(NewObject("quiet city"));
    const auto person = City->ManualSpawnPedestrian({0, 0, 2}, NoRotation, true, 0, false, false);
    person->ToggleAnimatorCull(true);  // nobody looks
    Run(0.2f);
    Hero->Lifting.InteractWithPed(person->Object());
    ASSERT_TRUE(Self->isDoingAction);
    Wait([&] { return !Self->isDoingAction; });
    Run(0.5f);
    // The animator was switched off for lack of onlookers, yet the layer of the hug has to be
    // empty again. Otherwise the person would stay stuck in the embrace.
    EXPECT_EQ(person->Animator->Current(PedestrianAnimHashes::PedestrianAnimLayers::Override).Name, AnimHashes::Null);
}

TEST_F(Fighting, LiftsACarAndThrowsIt) {
    const auto car = AddCar({0, 0, 4});
    car->LiftOffset = 1;
    const Ref<RigidBody> body = car->Object()->Get<RigidBody>();
    Tap(Button::Lift);
    EXPECT_TRUE(Self->isLiftingSomething() && Self->isDoingAction);
    // Wait gives back the seconds that it took. Lifting takes two thirds of a second, and the same
    // action time is what LeavesNothingBehind cuts into.
    EXPECT_NEAR(Wait([&] { return !Self->isDoingAction; }), 2 / 3.f, 0.1f);
    Run(0.1f);
    EXPECT_GT(car->Object()->Position().y, Place().y + 0.8f) << "overhead";
    Tap(Button::Attack);
    // The car leaves his hands only 0.45 s after the tap, in the course of the movement. Its
    // health of 1 shows that the throw itself does no damage.
    EXPECT_NEAR(Wait([&] { return glm::length(body->Velocity()) > 50; }), 0.45f, 0.1f);
    EXPECT_GT(body->Velocity().z, 80);
    EXPECT_EQ(car->Health, 1);
    Run(1);
    EXPECT_TRUE(IsAtRest());
}

TEST_F(Fighting, PutsACarDownOnItsWheelsWhereThereIsRoom) {
    const Ref<GenericVehicleVisual> car = FindParkedCar();
    ASSERT_TRUE(car);
    for (const bool isWallAhead : {false, true}) {
        // Place() is 0.9 above the ground, so the car is put on the ground three metres ahead,
        // turned sideways.
        car->Object()->SetPose({Place() + Vec3(0, -0.9f, 3), FromEuler(0, 90, 0)});
        Run(0.5f);
        Tap(Button::Lift);
        Run(1.5f);
        ASSERT_TRUE(Self->CurrentLiftingVehicle());
        // The wall stands just where the car would be set down, so another spot has to be found
        // for it.
        if (isWallAhead) Things.push_back(AddBox(Place() + Forward * 3.f, {20, 6, 1}, {}, Layers::Building));
        Tap(Button::Lift);
        Run(2);
        EXPECT_TRUE(IsAtRest());
        // An upward part of 0.95 allows a tilt of about 18 degrees. Together with the height near
        // 0 this means that the car stands on its wheels.
        EXPECT_GT(car->Object()->Up().y, 0.95f);
        EXPECT_NEAR(car->Object()->Position().y, 0, 0.2f);
    }
}

TEST_F(Fighting, KeepsAParkedCarThatHeTakesAlong) {
    const Ref<GenericVehicleVisual> parked = FindParkedCar();
    ASSERT_TRUE(parked);
    const Ref<SceneObject> car = parked->Object();
    // Moves the hero and the car together, so the car always has him five metres away.
    const auto takeTo = [&](Vec3 place) {
        Hero->SetPositionForced(place);
        car->SetPosition(place + Vec3(0, 1, 5));
        Run(1);
    };
    takeTo(car->Position() + Vec3(100, 0, 0));
    // The car is now about 500 m from its bay and must still exist, as what counts is how near the
    // hero is. In the next step he goes 400 m away without it, and it is removed.
    takeTo(car->Position() + Vec3(400, 0, 0));
    EXPECT_TRUE(car);
    Hero->SetPositionForced(car->Position() + Vec3(400, 0, 0));
    Run(1);
    EXPECT_FALSE(car) << "nobody needs it there";
}

/// However an action ends, nothing of it stays: he can do the next thing.
TEST_F(Fighting, LeavesNothingBehind) {
    // Begin stops in the middle of the action, so that an End can break into it. The functions
    // capture nothing and get the fixture handed in, which lets them be plain pointers in a table.
    struct Action {
        const char* Name;
        void (*Begin)(Fighting&);
    };
    struct End {
        const char* Name;
        void (*Do)(Fighting&);
    };
    // The waits are chosen to fall inside the action: 0.3 s into a lift of two thirds of a second,
    // 1 s when the car is already overhead, and 0.2 s into a throw that lets go after 0.45 s.
    const Action actions[] = {
        {"dash",
         +[](Fighting& f) {
             f.AddTarget({0, 0, 9}), Run(0.05f), Tap(Button::Attack), Run(0.08f);
         }},
        {"charge", +[](Fighting&) { Hold(Button::Attack), Run(0.8f); }},
        {"beam", +[](Fighting&) { Hold(Button::Laser), Run(0.8f); }},
        {"lift",
         +[](Fighting& f) {
             f.AddCar({0, 0, 4}), Tap(Button::Lift), Run(0.3f);
         }},
        {"carry",
         +[](Fighting& f) {
             f.AddCar({0, 0, 4}), Tap(Button::Lift), Run(1);
         }},
        {"throw",
         +[](Fighting& f) {
             f.AddCar({0, 0, 4}), Tap(Button::Lift), Run(1), Tap(Button::Attack), Run(0.2f);
         }},
    };
    const End ends[] = {
        {"hit", +[](Fighting& f) { f.Hero->BigHitReaction(f.Place() + Forward, Vec3(0), false, false, ""); }},
        {"gone",
         +[](Fighting& f) {
             // Takes away the target or the car in his hands. The empty references stay in Things
             // until the loop clears it.
             for (const Ref<SceneObject>& thing : f.Things)
                 if (thing) DestroyNow(thing);
         }},
        {"sequence",
         +[](Fighting& f) {
             f.Self->cutsceneMode = true, f.Hero->CutsceneMode(true), Run(0.5f);
             f.Self->cutsceneMode = false, f.Hero->CutsceneMode(false);
         }},
        {"nullite",
         +[](Fighting& f) {
             f.Self->SetNulliteState(true, true), Run(0.5f), f.Self->SetNulliteState(false, true), Run(1.6f);
         }},
        {"card",
         +[](Fighting& f) {
             f.Hero->Input->SetDisableInputs(true), Run(0.5f), f.Hero->Input->SetDisableInputs(false);
         }},
        {"death",
         +[](Fighting& f) { f.Self->TakeDamage(1000), Run(0.5f), f.Self->RevivedOnce = false, f.Self->Revive(); }},
    };
    // Each of the six actions meets each of the six ends, 36 pairs in all. Every pair starts from
    // the same place, view and energy, so the order of the tables doesn't matter.
    for (const Action& action : actions)
        for (const End& end : ends) {
            Hero->SetPositionForced({0, 0.9f, 0});
            Hero->SetRotationForced(NoRotation);
            View->SetYawPitch(0, 5, true);
            Self->Energy = 100;
            Run(0.2f);
            action.Begin(*this);
            end.Do(*this);
            // Whichever action it was, both buttons are let go. A held one would begin the action
            // anew and he would never come to rest.
            for (const char* button : {Button::Attack, Button::Laser}) Hold(button, 0);
            Run(0.8f);
            if (Self->isLiftingSomething()) Tap(Button::Lift);  // what he holds he may keep
            Run(2);
            EXPECT_TRUE(IsAtRest()) << action.Name << ", then " << end.Name;
            // The field is emptied for the next pair, or an old car or target could be chosen
            // instead of the new one.
            for (const Ref<SceneObject>& thing : Things)
                if (thing) DestroyNow(thing);
            Things.clear();
        }
}

TEST_F(Fighting, ABlowEndsHisBeamUntilHeHasCaughtHimself) {
    for (const bool flies : {true, false}) {
        Hold(Button::Laser);
        Run(0.8f);
        EXPECT_TRUE(Self->isLaserBlasting);
        Hero->BigHitReaction(Place() + Forward, Vec3(0), flies, false, "");
        // The button stays held all the time. Looking every tenth of a second also catches a beam
        // that flares up only briefly after the blow.
        for (int i = 0; i < 4; ++i) {
            Run(0.1f);
            EXPECT_FALSE(Self->isLaserBlasting || Hero->Laser.IsAiming());
        }
        Run(2);
        // The beam comes back without a new press, after light blows and after those that throw
        // him over.
        EXPECT_TRUE(Self->isLaserBlasting) << "the player still wants it";
        Hold(Button::Laser, 0);
        Run(0.5f);
    }
}

TEST_F(Fighting, LosesTheBlowThatHeHoldsBackWhenHeDies) {
    Hold(Button::Attack);
    Run(0.8f);
    EXPECT_TRUE(Self->isChargeAttacking);
    Self->TakeDamage(1000);
    Run(0.5f);
    // Attack is still held when he dies, so death itself has to end the charge, not the release of
    // the button.
    EXPECT_FALSE(Self->isChargeAttacking);
    EXPECT_EQ(Self->ChargeAttackWeight, 0);
}

TEST_F(Fighting, TakesMissilesAndDodgesBullets) {
    // The missile starts twelve metres ahead and is turned round to face him. The value aside
    // shifts its course without turning it.
    const auto fire = [&](float aside) {
        const Ref<SceneObject> object = NewObject("missile");
        object->SetPose({Place() + Vec3(aside, 0, 12), FromEuler(0, 180, 0)});
        const auto missile = object->Add<MissileTrail>();
        missile->Target = Hero->Object();
        return object;
    };
    const Ref<SceneObject> hits = fire(0);
    // It destroys itself when it hits, which is what the wait looks for.
    EXPECT_LT(Wait([&] { return !hits; }), 0.5f);
    EXPECT_LT(Self->Health, 90);
    Run(2);
    const float health = Self->Health;
    // To hit from there it would have to turn by about 23 degrees, as 5 aside on 12 ahead makes
    // that angle. It passes him long before it has turned so far.
    const Ref<SceneObject> misses = fire(5);  // it turns by ten degrees a second
    Run(1);
    EXPECT_TRUE(misses);
    EXPECT_EQ(Self->Health, health);
    DestroyNow(misses);

    const auto bullet = NewObject("tracer")->Add<BulletTrail>();
    // The dodge comes first because both rounds compare with the same health. After a hit it would
    // be lower in any case.
    for (const bool dodges : {true, false}) {
        // One bullet serves both rounds, so it is switched on again before each shot.
        bullet->Object()->SetActive(true);
        bullet->Shoot(Place() + Vec3(0, 0, 40), {0, 0, -1});
        Run(0.1f);
        // He steps aside only after the shot. The bullet therefore has to hit where he is when it
        // arrives, not where he was when it was fired.
        if (dodges) Hero->SetPositionForced(Place() + Vec3(3, 0, 0));
        Run(0.6f);
        EXPECT_EQ(Self->Health < health, !dodges);
    }
    DestroyNow(bullet->Object());
}

TEST_F(Fighting, AStoneTellsItsEndOnceWhateverBreaksIt) {
    const struct {
        const char* Name;
        void (*Strike)(Fighting& f, NulliteStone& stone);
    } ways[] = {{"beam", +[](Fighting&, NulliteStone&) { Hold(Button::Laser), Run(5), Hold(Button::Laser, 0); }},
                {"explosion",
                 +[](Fighting&, NulliteStone& stone) {
                     GameManager::ExplodeRadius(stone.Object()->Position(), 5, true, true, true);
                 }},
                {"blows", +[](Fighting&, NulliteStone& stone) {
                     stone.Object()->Get<VyrnCombatTarget>()->TakeDamage(1000, true);
                 }}};
    for (const auto& [name, strike] : ways) {
        const Ref<SceneObject> object = Things.emplace_back(Instantiate(content::MakeNulliteStone()));
        object->SetPosition({0, 0, 16});
        Run(1.2f);
        // Counts the calls instead of keeping a flag, as a stone that breaks must not tell its end
        // twice. The counter belongs to this round, and the stone is gone before it ends.
        int told = 0;
        const auto stone = object->Get<NulliteStone>();
        stone->OnStoneDestroyed.Add(Hero.Raw(), [&told](Ref<NulliteStone>) { ++told; });
        // The beam goes where he looks, and the stone stands 16 m straight ahead of him.
        View->SetYawPitch(0, 0, true);
        strike(*this, *stone);
        Run(0.2f);
        EXPECT_EQ(told, 1) << name;
        EXPECT_FALSE(object) << name;
    }
}

TEST_F(Fighting, WhatSinksTellsItsEndAlsoWhileNothingSplashes) {
    const Ref<SceneObject> sea =
        Things.emplace_back(AddBox({60, 2, 0}, {20, 4, 20}, GameConstants::WATER_TAG, Layers::Default));
    sea->Get<BoxCollider>()->SetTrigger(true);
    // The warm-up is far longer than the test, so the water makes no splashes when the car falls
    // in. Its end has to be told all the same.
    sea->Add<WaterManager>()->WarmUpTime = 1000;
    const auto car = AddCar({60, 8, 0});
    int ends = 0;
    car->Object()->Get<PropDestruction>()->onDestroy.Add(Hero.Raw(), [&ends](Vec3, Quat) { ++ends; });
    Wait([&] { return !car; });
    EXPECT_EQ(ends, 1);
}

TEST_F(Fighting, NulliteWeakensByItsNearness) {
    const auto manager = NewObject("nullite")->Add<NulliteManager>();
    std::vector<Ref<NulliteStone>> stones;
    for (const float away : {2.5f, 4.f}) {
        const auto stone = stones.emplace_back(Things.emplace_back(NewObject("stone"))->Add<NulliteStone>());
        stone->Object()->SetPosition(Place() + Vec3(away, 0, 0));
    }
    Run(0.2f);
    // The stone at 2.5 gives 0.5 by itself, and the one at 4 must add nothing to it.
    EXPECT_NEAR(Self->NulliteStateInfluence, 0.5f, 1e-3f) << "the deepest one counts";
    Hold(Button::Boost);
    Run(0.5f);
    // Even half the influence keeps him on the ground while Boost is held.
    EXPECT_EQ(Self->state, Mode::Locomotion);
    Hold(Button::Boost, 0);
    Hero->SetPositionForced(Place() - Vec3(20, 0, 0));
    Run(0.2f);
    EXPECT_EQ(Self->NulliteStateInfluence, 0);
    EXPECT_FALSE(NulliteManager::isInside());
    DestroyNow(manager->Object());
}

TEST_F(Fighting, WhoTriesInVainToFlySeesWhichStoneHoldsHim) {
    content::AddNulliteSense();
    const Ref<SceneObject> sense = NulliteManager::Instance()->Object();
    const auto addStone = [&](float away) {
        const Ref<SceneObject> stone = Things.emplace_back(NewObject("stone"));
        stone->SetPosition(Place() + Vec3(away, 0, 0));
        stone->Add<NulliteStone>();
        return stone;
    };
    // The farther stone is made first, so the order of making can't be what picks the nearer one.
    const Ref<SceneObject> far = addStone(-4), near = addStone(3);
    Run(0.3f);
    // The marker keeps its target even when hidden, so the target counts only while the marker is
    // visible.
    const auto marked = [&] {
        const Ref<ScreenMarker> marker = sense->Get<ScreenMarker>();
        return marker->Visible ? marker->Target : nullptr;
    };
    EXPECT_FALSE(marked()) << "he hasn't tried";
    for (const char* key : {Button::Boost, Button::Hover, Button::Boost}) {  // the last one while he hovers
        Tap(key);
        Run(0.1f);
        EXPECT_EQ(marked(), near) << key;
        Run(4);
        EXPECT_FALSE(marked()) << key;
    }
    Tap(Button::Boost);
    // Destroyed right after the attempt, before the mark has run out. It has to move on to the
    // stone that is left and not point at nothing.
    DestroyNow(near);
    Run(0.2f);
    EXPECT_EQ(marked(), far) << "that one still holds him";
    Self->TakeDamage(1000);
    Run(0.1f);
    EXPECT_FALSE(marked()) << "he has fallen";
    DestroyNow(sense);
}
