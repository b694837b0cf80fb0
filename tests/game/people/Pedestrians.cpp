/*
 * Puts single people on a flat pavement, lets the world run and looks at what has become of them:
 * how they walk, react, telephone, drop things and come apart. Time is counted in physics steps,
 * fifty to a second, so Steps(100) is two seconds. Whoever dies is replaced by a separate
 * NPCRagdoll, which is why tests ask whether a reference still holds and then search the scene for
 * bodies. The wanted level, the behaviour counters and the gore switch outlast a single person, so
 * tests set them before relying on them.
 */
#include "content/destruction/Gore.h"
#include "content/people/Pedestrian.h"
#include "content/people/Things.h"
#include "content/people/Townsfolk.h"
#include "content/traffic/Traffic.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioSource.h"
#include "engine/navigation/NavAgent.h"
#include "engine/render/MeshRenderer.h"
#include "game/destruction/GoreManager.h"
#include "game/destruction/gore/BloodTrailParticleEmitter.h"
#include "game/foundation/scenery/MovablePlatform.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/hero/body/Vyrn_SFX.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/people/AIPedestrianController.h"
#include "game/people/NPCBehaviourLimits.h"
#include "game/people/NPCRagdoll.h"
#include "game/people/NPCUtils.h"
#include "game/people/PedestrianVoice.h"
#include "game/population/CityAliveManager.h"
#include "game/population/Terror.h"
#include "game/session/GameManager.h"
#include "game/traffic/GenericVehicleVisual.h"
#include "game/view/effects/MossaicBlur.h"
#include "tests/engine/physics/Stage.h"
#include "tests/game/people/QuietCity.h"

#include <set>

namespace game {
namespace {

/// A square of pavement with a path round it, and people of the city.
class Pedestrians : public Stage {
protected:
    // The navigation mesh and the block cover the same square, from -40 to 40 both ways. The block
    // is 2 high with its centre at -1, so its top is exactly at 0, the height of mesh and path,
    // and whoever is put at y 0 stands on the ground at once.
    Pedestrians() {
        NavPlan plan;
        plan.Grounds.push_back(
            {{{-40, 0, -40}, {-40, 0, 40}, {40, 0, 40}, {-40, 0, -40}, {40, 0, 40}, {40, 0, -40}}, 1});
        Empty()->Add<NavSurface>()->SetMesh(NavMesh::Build(plan));
        const Ref<SceneObject> floor = Block({0, -1, 0}, {80, 2, 80});
        floor->SetLayer(Layers::Ground);
        Path = Empty()->Add<TavroWaypoint>();
        Path->worldSpacePoints = true;
        Path->Waypoints = {{0, 0, 0}, {0, 0, 9}, {9, 0, 9}, {9, 0, 0}};

        City = MakeQuietCity(Empty());
    }
    Ref<AIPedestrianController> Put(Vec3 place, int look = 3) {
        const auto person = City->ManualSpawnPedestrian(place, NoRotation, Path, false, look, false, false);
        return static_cast<AIPedestrianController*>(person.Raw());
    }

    Ref<TavroWaypoint> Path;
    Ref<CityAliveManager> City;
};

TEST_F(Pedestrians, WalkOnWithoutStoppingAtCorners) {
    const auto person = Put({0, 0, 1});
    Steps(100);
    float slowest = 10;
    for (int i = 0; i < 900; ++i) {
        Steps(1);
        slowest = std::min(slowest, glm::length(person->Agent->Velocity()));
    }
    EXPECT_GT(slowest, 0.5f);
    // The path has the points 0 to 3 and starts over after the last, so 0 and 1 are read as 4 and
    // 5. He passes with currentPath at 3, 0 or 1 and fails at 2.
    EXPECT_GT(person->currentPath + 4 * (person->currentPath < 2), 2) << "round the block";
}

TEST_F(Pedestrians, AreHeardWalkingWhereTheyAre) {
    const Ref<SceneObject> ears = Empty({0, 1.7f, 0});
    ears->Add<AudioListener>();
    const auto sounds = ears->Add<Vyrn_SFX>();
    sounds->Generic_Footsteps.clips = {"people", "any step"};
    const auto person = Put({0, 0, 1});
    Steps(100);  // until he walks
    auto steps = Scene::All<AudioSource>();
    std::erase_if(steps, [](const auto& source) { return !source->Object()->Name.starts_with("any step"); });
    // A footfall is known by its place, not by asking a source whether it plays. Before each step
    // the sources are banished to y -9; one that is then found within half a metre of his feet has
    // been moved there for a new footfall, and counts once because it is banished again.
    const auto countHeard = [&] {
        size_t heard = 0;
        for (int i = 0; i < 100; ++i) {
            for (const auto& step : steps) step->Object()->SetPosition({0, -9, 0});
            Steps(1);
            const Vec3 feet = person->Object()->Position();
            for (const auto& step : steps) heard += Distance(step->Object()->Position(), feet) < 0.5f;
        }
        return heard;
    };
    EXPECT_NEAR(double(countHeard()), 4, 1.5) << "in two seconds";
    ears->SetPosition({0, 1.7f, 70});
    EXPECT_EQ(countHeard(), 0u) << "nobody hears him from there";
}

TEST_F(Pedestrians, ComeInCompanyAndStayTogether) {
    constexpr int Asked = 14;
    City->PedestrianSpawner.MaxSpawn = 60;
    Path->Waypoints = {{-35, 0, -35}, {-35, 0, 35}, {35, 0, 35}, {35, 0, -35}};
    // Even numbers go to the left side and odd ones to the right: 0 and 1 start at z -30, 12 and
    // 13 at 24. Neighbours are 9 metres apart and the sides 70, far beyond the 2 metres that count
    // as company below.
    for (int i = 0; i < Asked; ++i) Put({i % 2 ? 35 : -35, 0, 9.f * float(i / 2) - 30});
    Steps(1000);
    const auto people = City->PedestrianSpawner.SpawnedNPCs();
    const auto isWithSomebody = [&](const Ref<SceneObject>& one) {
        return std::ranges::any_of(people, [&](const Ref<SceneObject>& other) {
            return other != one && Distance(other->Position(), one->Position()) < 2;
        });
    };
    const int brought = int(people.size()) - Asked;
    EXPECT_GT(brought, 0);
    // More people in company than were brought means that at least one of those asked for has
    // somebody beside him, so the newcomers don't merely keep to each other.
    EXPECT_GT(std::ranges::count_if(people, isWithSomebody), brought);
}

TEST_F(Pedestrians, DieOnceAndLeaveALimpBody) {
    const auto person = Put({0, 0, 1});
    Steps(5);
    const Ref<SceneObject> object = person->Object();
    person->ComeIntoView();
    Steps(5);
    // No step runs between the two hits, so the second reaches somebody whom the first has already
    // killed. It must neither make another body nor upset the spawner's count.
    person->TargetCombat->OnHit(10);
    person->TargetCombat->OnHit(10);  // in the same frame
    Steps(100);
    EXPECT_FALSE(object);
    EXPECT_EQ(City->PedestrianSpawner.SpawnedCount(), 0);
    const auto bodies = Scene::All<NPCRagdoll>();
    ASSERT_EQ(bodies.size(), 1u);
    EXPECT_GT(bodies.front()->Hips->Object()->Position().y, -0.2f);
    EXPECT_FALSE(bodies.front()->MPB.Has("Shown")) << "he was still coming into view, and would stay half there";
}

TEST_F(Pedestrians, DropBagsThatDontStandOnTheirHandles) {
    const auto person = Put({0, 0, 1});
    person->AttachProp(content::MakeThings()->GetById("handbag"));
    const Ref<SceneObject> bag = person->ActiveProp;
    person->DetatchProp();
    Steps(1);
    const Ref<RigidBody> body = bag->Get<RigidBody>();
    body->SetVelocity(Vec3(0));
    body->SetAngularVelocity(Vec3(0));
    // At 176 degrees the bag is upside down, its up vector at about -0.998. The missing 4 degrees
    // take it off perfect balance, and the velocities were zeroed so that no push left from the
    // drop helps it to topple.
    bag->SetPose({{5, 0.02f, 5}, FromEuler(0, 0, 176)});
    Steps(150);
    EXPECT_GT(bag->Up().y, -0.7f);
    EXPECT_LT(bag->Position().y, 0.5f);
}

TEST_F(Pedestrians, TheBeamsHeightDecides) {
    using Beam = LaserType;
    const auto legs = Put({-9, 0, 0}), head = Put({9, 0, -9}), ice = Put({-9, 0, -9});
    Steps(5);
    legs->LaserImpact({-9, 0.3f, 0}, Beam::Normal);
    EXPECT_TRUE(legs->HasNoLegs());
    EXPECT_FALSE(legs->TryStartReaction(PedestrianReaction::Cheer, 0));
    // The height that only cost the other man his legs makes a whole body of this one, because the
    // beam freezes. He must be hit before the one who loses his head, since the bodies are read
    // below by index.
    ice->LaserImpact({-9, 0.3f, -9}, Beam::Freeze);
    head->LaserImpact({9, 1.75f, -9}, Beam::Normal);
    const auto bodies = Scene::All<NPCRagdoll>();
    ASSERT_EQ(bodies.size(), 2u);
    EXPECT_TRUE(bodies[0]->IS_FROZEN());
    // A lost part stays in the skeleton, but its bone is shrunk to nothing and the skin attached
    // to it collapses. A scale of 0 therefore means that the head is gone.
    EXPECT_EQ(bodies[1]->Head->Object()->LocalScale().x, 0);
    legs->LaserImpact({-9, 0.3f, 0}, Beam::Normal);  // there is nothing more to take
    Steps(1);
    EXPECT_FALSE(legs);
}

TEST_F(Pedestrians, LoseNothingWhereNoBloodIsSeen) {
    GoreManager::GORE = false;
    const auto person = Put({-9, 0, 0});
    Steps(5);
    person->LaserImpact({-9, 0.3f, 0}, LaserType::Normal);
    // Switched back before the checks: ASSERT_EQ leaves the test when it fails, and the static
    // switch would then stay off for whatever test comes after.
    GoreManager::GORE = true;
    const auto bodies = Scene::All<NPCRagdoll>();
    ASSERT_EQ(bodies.size(), 1u);
    EXPECT_GT(bodies[0]->LeftLeg->Object()->LocalScale().x, 0);
}

TEST_F(Pedestrians, HideTheirWoundsOnceNobodyWantsToSeeThem) {
    content::AddGore();
    const auto legs = Put({-9, 0, 0}), head = Put({9, 0, -9});
    Steps(5);
    legs->LaserImpact({-9, 0.3f, 0}, LaserType::Normal);
    head->LaserImpact({9, 1.75f, -9}, LaserType::Normal);
    for (const bool hides : {false, true}) {
        MossaicBlur::SetAllEnabled(hides);
        for (const Ref<SceneObject>& wound : {legs->Object(), Scene::First<NPCRagdoll>()->Object()}) {
            const auto patch = wound->FirstInChildren<MossaicBlur>();
            ASSERT_TRUE(patch);
            EXPECT_EQ(patch->Object()->Get<MeshRenderer>()->IsEnabled(), hides);
        }
    }
}

TEST_F(Pedestrians, LeaveTheirBloodOnTheBoatThatSailsOn) {
    content::AddGore();
    const Ref<SceneObject> boat = NewObject("boat");
    boat->SetPosition({0, 5, 0});
    boat->Add<MovablePlatform>();
    boat->Add<BoxCollider>()->SetSize({2, 1, 2});
    Steps(2);
    // The box is 1 high around y 5, so its deck is at 5.5, where the pool is laid. The boat was
    // given no children, so the one found is the pool, which has to hang on the platform to travel
    // with it.
    GoreManager::CreateBloodPool({0, 5.5f, 0}, Up, 1);
    EXPECT_EQ(boat->Children().size(), 1u);
}

TEST_F(Pedestrians, FallOnThroughTheBeamThatBroughtThemDown) {
    const auto person = Put({0, 30, 1});
    person->FallState(true);
    for (const LaserType beam : {LaserType::Normal, LaserType::Freeze}) person->LaserImpact({0, 30.3f, 1}, beam);
    Steps(50);
    ASSERT_TRUE(person);
    EXPECT_FALSE(person->HasNoLegs());
    EXPECT_LT(person->Object()->Position().y, 25);
}

TEST_F(Pedestrians, AreTornApartByWhatIsTooMuchForThem) {
    const auto person = Put({0, 0, 1});
    Steps(5);
    const Ref<NPCRagdoll> body = NPCUtils::CreateRagdollAndExplodeSpine(person);
    EXPECT_EQ(body->Spine->Object()->LocalScale().x, 0);
    EXPECT_TRUE(body->SpineExplodeMesh->IsActive());
}

TEST_F(Pedestrians, BreakOnceTheyHaveFrozenThrough) {
    const auto person = Put({0, 0, 1});
    Steps(5);
    person->LaserImpact({0, 1, 1}, LaserType::Freeze);
    const Ref<NPCRagdoll> body = Scene::All<NPCRagdoll>().front();
    // Struck right after the beam he must hold; a blow with the same arguments two seconds later,
    // then to the head, shatters him. He needs that time to freeze through.
    NPCUtils::RagdollLetLose(body->Hips, {0, 1, 0}, 2, 200);
    Steps(100);
    ASSERT_TRUE(body);
    const Vec3 head = body->Object()->Get<Animator>()->Bone(HumanBone::Head)->ToWorld({0, 0.09f, 0});
    const Hit hit = Physics::CastRay(head + 2.f * Up, -Up, 4);
    EXPECT_EQ(hit.Object->Tag(), GameConstants::RAGDOLL_TAG);
    NPCUtils::RagdollLetLose(hit.Body, {0, 1, 0}, 2, 200);
    Steps(1);
    EXPECT_FALSE(body);
}

TEST_F(Pedestrians, ReactOnlyWhenTheyMay) {
    const auto person = Put({0, 0, 1});
    Steps(5);
    EXPECT_TRUE(person->TryStartReaction(PedestrianReaction::Boo, 0));
    EXPECT_EQ(person->state, PedestrianState::Shout);
    EXPECT_FALSE(person->TryStartReaction(PedestrianReaction::Cheer, 0));
    person->FleeScare();
    EXPECT_EQ(person->state, PedestrianState::Scared);
    EXPECT_FALSE(person->TryStartReaction(PedestrianReaction::Cheer, 0));
    EXPECT_TRUE(person->ForceStartReaction(PedestrianReaction::Cheer, 0));
    Steps(400);
    EXPECT_EQ(person->state, PedestrianState::Locomotion);
    EXPECT_FALSE(person->isReacting);
    person->SetCustomState(true);
    EXPECT_FALSE(person->ForceStartReaction(PedestrianReaction::Cheer, 0));
}

TEST_F(Pedestrians, RunToCelebrateUntilSomethingHappensBesideThem) {
    const auto person = Put({0, 0, 1});
    Steps(5);
    person->FleeScare();
    const Vec3 there{30, 0, 1};
    // He is frightened already and must set off all the same. The shock that follows is 30 metres
    // from him and 60 from the goal, too far to stop him. The loop ends at the first cheer,
    // because the reaction could be over again before a fixed time had passed.
    person->Celebrate(there, 20);
    Terror::Shock({-30, 0, 1});
    bool cheers = false;
    for (int i = 0; i < 600 && !cheers; ++i) {
        Steps(1);
        cheers = person->CurrentReaction() == PedestrianReaction::Cheer;
    }
    EXPECT_TRUE(cheers);
    EXPECT_LT(Distance(person->Object()->Position(), there), 4);
    Terror::Shock(there);
    person->FleeScare();
    EXPECT_EQ(person->state, PedestrianState::Scared);
}

/// Also when he was switched off meanwhile, which ends all that he was about.
TEST_F(Pedestrians, StepBackFromWhoeverRunsIntoThemWithoutTurning) {
    const auto person = Put({0, 0, 1});
    Steps(5);
    // This makes him face along x, towards the point he is bumped from. Stepping back then means a
    // falling x while Forward stays Right.
    person->Object()->SetRotation(AngleAxis(90, Up));
    person->DoBumpReaction({5, 0, 1}, false);
    Steps(120);
    EXPECT_TRUE(person->dontMoveRot);
    ExpectNear(person->Object()->Forward(), Right, 0.01f);
    EXPECT_LT(person->Object()->Position().x, -0.5f);
    // Going inactive cuts the step back short. The flag and the agent's own turning must return to
    // normal here, or he would later walk without facing his way.
    person->Object()->SetActive(false);
    person->Object()->SetActive(true);
    EXPECT_FALSE(person->dontMoveRot);
    EXPECT_TRUE(person->Agent->TurnsItself);
}

TEST_F(Pedestrians, CallThePoliceForEachOtherButForNoThug) {
    const Ref<VyrnController> hero = Walker({20, 0, 20})->Object()->Add<VyrnController>();
    GameManager::Instance()->VyrnController = hero;
    City->SetHeatzone(Vec3(0), 0);
    const auto starsAfterTwo = [&](int look) {
        // Both rounds have to begin from the same count. One death in two leads to a call, so the
        // two victims of a round can yield one call, whatever was counted before.
        NPCBehaviourLimits::ResetBehavior(NPCBehaviourLimits::WitnessCall);
        std::vector<Ref<AIPedestrianController>> others;
        for (const float x : {-6.f, 0.f, 6.f}) others.push_back(Put({x, 0, 25}));
        for (const float x : {-3.f, 3.f}) {  // every second time one calls
            const auto victim = Put({x, 0, 20}, look);
            Steps(2);
            victim->CreateRagdoll(true);
        }
        Steps(700);
        const int stars = City->Pursuit.HeatLevel;
        City->SetHeatzone(Vec3(0), 0);
        for (const auto& other : others)
            if (other) DestroyNow(other->Object());
        return stars;
    };
    EXPECT_EQ(starsAfterTwo(content::Townsfolk::Everybody().Thugs.front()), 0);
    EXPECT_EQ(starsAfterTwo(3), 1);
}

TEST_F(Pedestrians, WhoIsCutShortNeverGetsThrough) {
    const Ref<VyrnController> hero = Walker({20, 0, 20})->Object()->Add<VyrnController>();
    GameManager::Instance()->VyrnController = hero;
    for (const bool isStopped : {true, false}) {
        City->SetHeatzone(Vec3(0), 0);
        const auto caller = Put({5, 0, 5});
        Steps(5);
        caller->CallSWAT();
        Steps(200);
        EXPECT_TRUE(caller->IsCallingSWAT());
        EXPECT_EQ(City->Pursuit.HeatLevel, 0) << "it takes him eight seconds";
        const Ref<SceneObject> telephone = caller->ActiveProp;
        // Four seconds into a call of eight, being lifted cuts it off. Both rounds then get nine
        // more seconds, so the caller who is left alone gets through and raises the level to 1.
        if (isStopped) caller->SetLift(true);
        Steps(450);
        EXPECT_EQ(City->Pursuit.HeatLevel, isStopped ? 0 : 1);
        EXPECT_FALSE(caller->ActiveProp);
        EXPECT_EQ(bool(telephone), isStopped) << "it has fallen out of his hand";
        DestroyNow(caller->Object());
    }
}

TEST_F(Pedestrians, WhoIsHeldBeforeHeDialsNeverCalls) {
    const Ref<VyrnController> hero = Walker({20, 0, 20})->Object()->Add<VyrnController>();
    GameManager::Instance()->VyrnController = hero;
    City->SetHeatzone(Vec3(0), 0);
    const auto caller = Put({5, 0, 5});
    Steps(5);
    caller->CallSWAT();
    Steps(10);  // he hesitates for half a second at least
    // Only a fifth of a second has passed since he was told to call, so there is no call to break
    // off yet, just an intention that must be dropped.
    caller->SetLift(true);
    Steps(300);
    EXPECT_FALSE(caller->IsCallingSWAT()) << "in his hands";
    EXPECT_FALSE(caller->ActiveProp);
    caller->SetLift(false);
    Steps(900);
    EXPECT_FALSE(caller->IsCallingSWAT()) << "the sign hangs over him for ever";
    EXPECT_EQ(City->Pursuit.HeatLevel, 0);
}

TEST_F(Pedestrians, APatrolBlamesNobodyForAHouseThatFalls) {
    const Ref<VyrnController> hero = Walker({20, 0, 20})->Object()->Add<VyrnController>();
    GameManager::Instance()->VyrnController = hero;
    // The round without a warning comes first, as nothing here takes the warning back. It shows
    // that a panicking police car does raise the level; ten metres from an announced ruin the same
    // panic must leave it at 0.
    for (const int stars : {1, 0}) {
        City->SetHeatzone(Vec3(0), 0);
        if (stars == 0) Terror::WarnOfRuin({20, 0, 0});
        const Ref<SceneObject> car = Instantiate(content::RoadVehicle("police car"), {{30, 0, 0}, NoRotation});
        car->Get<GenericVehicleVisual>()->EnterPanicMode();
        EXPECT_EQ(City->Pursuit.HeatLevel, stars);
        DestroyNow(car);
    }
    City->SetHeatzone(Vec3(0), 0);
}

TEST_F(Pedestrians, TurnBackAtACarThatStandsAndFallBeforeOneThatDoesnt) {
    const Vec3 place{0, 0.3f, 6};
    const Ref<SceneObject> car = Instantiate(content::RoadVehicle("sedan"), {place, NoRotation});
    Steps(50);
    const Ref<AIPedestrianController> person = Put({0, 0, 1});
    Steps(500);
    ASSERT_TRUE(person);
    EXPECT_TRUE(person->reversed);
    EXPECT_LT(Distance(car->Position(), place), 0.5f) << "nobody shoves it along";

    const Ref<AIPedestrianController> other = Put({0, 0, 2});
    Steps(2);
    // The velocity is set anew before each step because contacts and friction would slow the car.
    // At 6 metres a second, forty steps carry it up to 4.8 metres, from z 6 to about 1.2 and so
    // past the man at 2. The loop ends as soon as he is gone.
    for (int i = 0; i < 40 && other; ++i) {
        car->Get<RigidBody>()->SetVelocity({0, 0, -6});
        Steps(1);
    }
    EXPECT_FALSE(other);
}

TEST_F(Pedestrians, PutAwayOnlyWhatTheyHappenToCarry) {
    for (const bool byHabit : {true, false}) {
        const auto person = Put({0, 0, 1});
        Steps(5);
        person->DestroyProp();
        person->AttachProp(content::MakeThings()->GetById("cup"));
        // The photo needs his hand. A cup held by habit gives way to the phone; otherwise the cup
        // stays and he does not go into the Photo state.
        person->HoldsByHabit = byHabit;
        person->TryStartReaction(PedestrianReaction::Photo, 0);
        Steps(5);
        EXPECT_EQ(person->state == PedestrianState::Photo, byHabit);
        EXPECT_EQ(person->ActiveProp->Name, byHabit ? "phone" : "cup");
        DestroyNow(person->Object());
    }
}

TEST_F(Pedestrians, TurnAsTheyFall) {
    const auto person = Put({0, 0, 1});
    Steps(5);
    // The height keeps the ground out of the measurement: at 9.81 m/s² the 3.6 seconds below take
    // a body about 64 of the 80 metres down.
    person->Object()->SetPosition({0, 80, 0});
    const Ref<SceneObject> hips = NPCUtils::CreateRagdoll(person, false)->Hips->Object();
    float turned = 0;  // degrees
    for (int i = 0; i < 180; ++i) {
        const Vec3 before = hips->Up();
        Steps(1);
        // Small angles are added up step by step, because the angle between first and last can't
        // exceed 180 degrees and would be 0 after a full turn.
        turned += Angle(before, hips->Up());
    }
    EXPECT_GT(turned, 120);
}

TEST_F(Pedestrians, RunOnceAMissionLetsGoOfThem) {
    const auto person = City->ManualSpawnPedestrian({0, 0, 1}, NoRotation, false, 3, false, false);
    const auto mind = person->Object()->Get<AIPedestrianController>();
    mind->SetCustomState(true);  // before his first frame, as missions do
    Steps(60);
    mind->FleeScare();
    Steps(60);
    EXPECT_LT(Distance(person->Object()->Position(), {0, 0, 1}), 0.1f);
    mind->SetCustomState(false);
    mind->FleeScare();
    Steps(150);
    EXPECT_GT(Distance(person->Object()->Position(), {0, 0, 1}), 2);
}

TEST_F(Pedestrians, BleedNoLongerThanTheyLive) {
    content::AddGore();
    const auto person = Put({0, 0, 1});
    Steps(5);
    person->LaserImpact({0, 0.3f, 1}, LaserType::Normal);
    ASSERT_EQ(Scene::All<BloodTrailParticleEmitter>().size(), 1u);
    // No step has run since the wound was made, so the emitter is still waiting when its owner
    // goes. It has to end nevertheless, and not wait for ever.
    person->CreateRagdoll(false);  // before the trail has begun
    Steps(500);
    EXPECT_TRUE(Scene::All<BloodTrailParticleEmitter>().empty());
}

TEST(PeoplesNames, TellWhoTheyAre) {
    // A woman stays Female with swat in her name, and the man within the word woman doesn't count.
    // Nor do the pieces of policeman, which is Unknown like the empty name.
    const std::pair<const char*, NPCGender> names[] = {{"Woman blazer", NPCGender::Female},
                                                       {"man cap", NPCGender::Male},
                                                       {"SWAT", NPCGender::Police},
                                                       {"thug", NPCGender::Thug},
                                                       {"swat woman", NPCGender::Female},
                                                       {"policeman", NPCGender::Unknown},
                                                       {"", NPCGender::Unknown}};
    for (const auto& [name, gender] : names) EXPECT_EQ(NPCUtils::GetGender(name), gender) << name;
    int fires = 0;
    // If every third call fires, nine calls hold three firings wherever the counter stood before,
    // so it needs no reset.
    for (int i = 0; i < 9; ++i) fires += NPCBehaviourLimits::CheckBehavior(NPCBehaviourLimits::Photo);
    EXPECT_EQ(fires, 3);
    EXPECT_FALSE(NPCBehaviourLimits::CheckBehavior("dance"));
}

TEST(WhatPeopleSay, IsOnlyWhatHasHappenedInTheStory) {
    PedestrianVoice voice;
    for (const char* chapter : {"a star went out", "a doctor fell", "a giant cried"}) {
        const auto line = std::make_shared<SubtitleData>();
        line->Name = chapter;
        voice.AfterChapters.push_back({line});
    }
    const auto heard = [&](int chaptersOver) {
        std::set<std::string> all;
        for (int i = 0; i < 200; ++i)
            if (const auto line = voice.News(chaptersOver)) all.insert(line->Name);
        return all.size();
    };
    EXPECT_EQ(heard(-1), 0u);
    EXPECT_EQ(heard(0), 0u);
    EXPECT_EQ(heard(2), 2u);
    // Seven is more than the three lists there are and must be cut to them, just as -1 above has
    // to yield nothing.
    EXPECT_EQ(heard(7), 3u);
}

}  // namespace
}  // namespace game
