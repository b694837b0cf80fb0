// How fast the hero is, how he stops and how he lands.
#include "content/city/CityScene.h"
#include "content/destruction/Destruction.h"
#include "content/traffic/Traffic.h"
#include "engine/render/MeshData.h"
#include "engine/scene/Scene.h"
#include "game/destruction/SingleBuilding.h"
#include "game/destruction/buildings/BuildingHole.h"
#include "game/foundation/control/InputManager.h"
#include "game/foundation/scenery/MovablePlatform.h"
#include "game/hero/body/VyrnLerpPose.h"
#include "game/hero/body/Vyrn_Animator.h"
#include "game/hero/movement/VyrnInsideCheck.h"
#include "game/hero/movement/Vyrn_Boundary.h"

#include "tests/game/hero/HeroOnField.h"

using namespace game;

namespace {

class Moving : public HeroOnField {};

}  // namespace

TEST_F(Moving, WalksRunsAndSlidesToAStop) {
    // Walking is not in proportion to the stick: 0.4 gives 2.6, well under 0.4 of the full 12.
    Hold(Button::MoveY, 0.4f);
    Run(1.5f);
    EXPECT_NEAR(Speed(), 2.6f, 0.1f);
    Hold(Button::MoveY);
    EXPECT_LT(Wait([&] { return Speed() > 0.9f * 12; }), 0.5f);
    Run(1.5f);
    EXPECT_NEAR(Speed(), 12, 0.2f);
    // Slowing evenly from 12 to 0 in 0.8 s covers 12 x 0.8 / 2 = 4.8, which is about the slide
    // expected here.
    const float from = Place().z;
    Hold(Button::MoveY, 0);
    EXPECT_NEAR(Wait([&] { return Speed() < 0.3f; }), 0.8f, 0.3f);
    EXPECT_NEAR(Place().z - from, 5, 1.5f);
    // His position lies 0.9 above what he stands on.
    EXPECT_NEAR(Place().y, 0.9f, 0.1f);
}

TEST_F(Moving, FloatsAsFarAsThePlayerWants) {
    Tap(Button::Hover);
    Run(1.5f);
    Vec3 from = Place();
    // Eight taps push for nearly a second in all, which at full speed would carry him some 13
    // units; short taps must give small steps.
    for (int tap = 0; tap < 8; ++tap) {
        Hold(Button::MoveY);
        Run(0.12f);
        Hold(Button::MoveY, 0);
        Run(0.3f);
    }
    EXPECT_NEAR(Place().z - from.z, 3, 1.5f);
    Hold(Button::MoveY);
    Run(1);
    EXPECT_NEAR(Speed(), 14, 0.5f);
    from = Place();
    Hold(Button::MoveY, 0);
    Run(0.5f);
    EXPECT_LT(Place().z - from.z, 2);
    EXPECT_LT(Speed(), 0.1f);
}

TEST_F(Moving, RunsRoundPostsButNotThroughWalls) {
    const Vec3 from = Place();
    // The thing stands 0.1 beside his line, which makes one way round it shorter. Its back is at
    // 8.5, so past z = 10 he is behind it; 12 wide is a wall he may not get round.
    for (const auto& [width, passes] : {std::pair(0.3f, true), {2.4f, true}, {12.f, false}}) {
        Hero->SetPositionForced(from);
        const Ref<SceneObject> thing =
            AddBox({0.1f, 1, 8}, {width, 2, 1}, GameConstants::PROPCOLLIDER_TAG, Layers::Prop);
        Hold(Button::MoveY);
        Run(1.6f);
        EXPECT_EQ(Place().z > 10, passes) << width;
        EXPECT_LT(std::abs(Place().x), 2.5f) << width;
        Hold(Button::MoveY, 0);
        Run(1);
        DestroyNow(thing);
    }
}

TEST_F(Moving, ShootsOffBrakesAndFloats) {
    Hold(Button::Boost);
    EXPECT_LT(Wait([&] { return Speed() > 15; }), 0.25f);
    EXPECT_NEAR(Wait([&] { return Speed() > 0.9f * 60; }), 1, 0.25f);
    Run(0.5f);
    EXPECT_NEAR(Speed(), 60, 0.5f);
    Hold(Button::Turbo);
    Run(0.5f);
    EXPECT_NEAR(Speed(), 120, 1);
    EXPECT_LT(Self->Energy, 90);
    Hold(Button::Turbo, 0);
    Run(0.1f);

    View->SetYawPitch(0, -40, true);  // up, so that nothing is in his way
    Run(1);
    const Vec3 from = Place();
    Hold(Button::Boost, 0);
    EXPECT_NEAR(Wait([&] { return Speed() < 30; }), 0.38f, 0.08f);
    EXPECT_NEAR(Wait([&] { return Self->state == Mode::Hover; }), 0.72f, 0.1f);
    EXPECT_NEAR(Distance(from, Place()), 26, 3);
}

TEST_F(Moving, TurnsAboutInTheAir) {
    // Coarser frames must not spoil the turn. At 20 frames a second Wait() looks every 0.05 s,
    // which the 0.4 s allow for.
    for (const int fps : {60, 30, 20}) {
        Fps = fps;
        FlyAt(60, 0);
        Hold(Button::Boost, 0);
        Run(0.2f);
        // The view is turned behind him while he brakes, and then the boost is pressed again;
        // together they set off the half turn.
        View->SetYawPitch(180, 0, true);
        Run(0.1f);
        Hold(Button::Boost);
        EXPECT_LT(Wait([&] { return glm::dot(Hero->Object()->Forward(), -Forward) > 0.99f; }), 0.4f) << fps;
        EXPECT_TRUE(Self->isTurn180 || Self->isTurn180Abs) << fps;
        Run(0.3f);
        EXPECT_GT(Speed(), 55) << fps;  // the somersault gives him all his speed back
        Hold(Button::Boost, 0);
        Run(2);
    }
}

TEST_F(Moving, LandsInThreeWays) {
    FlyAt(60, 0);  // dives
    // Positive pitch looks down. Boost stays held, so he lands at speed and, once the landing is
    // over, takes off without a new press.
    View->SetYawPitch(0, 70, true);
    Wait([&] { return Self->state == Mode::Locomotion; });
    EXPECT_TRUE(Self->isCooldown());
    Run(1);
    EXPECT_TRUE(Self->isHeroLanding);
    EXPECT_LT(Wait([&] { return Self->state == Mode::Flight; }), 0.7f);  // the boost is still held
    Hold(Button::Boost, 0);
    Run(2);

    FlyAt(12, 0);  // brakes into the street
    View->SetYawPitch(0, 45, true);
    Run(0.3f);
    Hold(Button::Boost, 0);
    Wait([&] { return Self->isCrashLanding; });
    const Vec3 from = Place();
    const float speed = Speed();
    EXPECT_GT(speed, 20);
    // He slows by 34 each second: from speed v that takes v / 34 s and covers v * v / 68. From 34
    // it would be 1 s and 17 units.
    EXPECT_NEAR(Wait([&] { return !Self->isCrashLanding; }), speed / 34, 0.2f);
    EXPECT_NEAR(Distance(from, Place()), speed * speed / 68, 4);
    Run(1);

    Tap(Button::Hover);  // floats up and drops
    Run(0.8f);
    EXPECT_EQ(Self->state, Mode::Hover);
    EXPECT_GT(Place().y, 1.5f);
    // The same button that raised him lets him drop, and so short a fall sets neither kind of
    // landing.
    Tap(Button::Hover);
    EXPECT_LT(Wait([&] { return Self->isGrounded; }), 1);
    Run(0.1f);
    EXPECT_FALSE(Self->isHeroLanding || Self->isCrashLanding);
    EXPECT_NEAR(Place().y, 0.9f, 0.15f);
}

TEST_F(Moving, FiresOnFootWhenHeDroppedOutOfHisBrake) {
    FlyAt(20, 0);
    Hold(Button::Boost, 0);
    Run(0.3f);
    Tap(Button::Hover);
    Wait([&] { return Self->state == Mode::Locomotion && Self->isGrounded; });
    Run(2);
    Hold(Button::Laser);
    Run(0.5f);
    EXPECT_TRUE(Self->isLaserBlasting);
}

TEST_F(Moving, StandsOnWrecksButNotOnWhatFallsBesideHim) {
    // Its top is at y = 2, so he stands at 2.9.
    const Ref<SceneObject> piece = AddBox({0, 1, 0}, {3, 2, 3}, {}, Layers::DestroyedProp);
    Hero->SetPositionForced({0, 3.5f, 0});
    Run(1);
    EXPECT_NEAR(Place().y, 2.9f, 0.1f);
    EXPECT_TRUE(Self->isGrounded);

    // From 200 he cannot reach the ground in the 1.5 s of this dive, so the piece kept 2.2 below
    // him is all that could make him land.
    FlyAt(200, 0);
    View->SetYawPitch(0, 70, true);
    Run(0.5f);
    for (float time = 0; time < 1; time += 0.1f) {
        piece->SetPosition(Place() - Up * 2.2f);
        Run(0.1f);
        ASSERT_EQ(Self->state, Mode::Flight) << "he lands on it, up there";
    }
    DestroyNow(piece);
}

TEST_F(Moving, AWallEndsHisSkid) {
    FlyAt(8, 0);
    View->SetYawPitch(0, 45, true);
    Run(0.3f);
    Hold(Button::Boost, 0);
    Wait([&] { return Self->isCrashLanding; });
    // Its near face is 4 ahead. A skid begun at over 20 lasts about 0.6 s by itself, so ending
    // within 0.4 is the wall's doing.
    const Ref<SceneObject> wall = AddBox(Place() + Forward * 5.f, {40, 20, 2}, {}, Layers::Building);
    EXPECT_LT(Wait([&] { return !Self->isCrashLanding; }), 0.4f);
    Run(0.1f);
    EXPECT_LT(Speed(), 1) << "he runs on against it";
    DestroyNow(wall);
}

TEST_F(Moving, AStepDoesNotEndHisSkid) {
    FlyAt(8, 0);
    View->SetYawPitch(0, 45, true);
    Run(0.3f);
    Hold(Button::Boost, 0);
    Wait([&] { return Self->isCrashLanding; });
    // Lowering the ground by 1 leaves him in the air in the middle of the skid. It breaks off
    // there and has to begin again when he touches down.
    Ground->SetPosition(Ground->Position() - Up);
    Hold(Button::MoveY, -1);  // who brakes would turn him round in the air
    Wait([&] { return !Self->isCrashLanding; });
    Run(0.4f);
    EXPECT_TRUE(Self->isCrashLanding) << "he glides along upright, at " << Speed();
    EXPECT_GT(Hero->Object()->Forward().z, 0.8f) << "he skids back to where he came from";
    Hold(Button::MoveY, 0);
    Run(1.5f);
    EXPECT_LT(Speed(), 1);
}

TEST_F(Moving, ADeepFallEndsOnOneKnee) {
    // He falls from 60 to 0.9: with a steady pull of 20, the square root of 2 x 59.1 / 20 is 2.43
    // s.
    Hero->SetPositionForced({0, 60, 0});
    EXPECT_NEAR(Wait([&] { return Self->isHeroLanding; }), 2.43f, 0.1f);
}

TEST_F(Moving, IsThrownBackAndRidesPlatforms) {
    Hero->BigHitReaction({0, 0, 5}, Vec3(0), false, false, "");
    Run(0.1f);
    EXPECT_LT(Place().z, -1);
    EXPECT_GT(Hero->VyrnAnimator->TeethGrin, 80);
    Run(2);

    const Ref<SceneObject> lift = AddBox({0, 5, 0}, {6, 0.4f, 6}, GameConstants::GROUND_TAG, Layers::Ground);
    lift->Add<MovablePlatform>();
    // The lift's top is at 5.2, so he settles from 6.2 to 6.1. Two units off its middle, he has to
    // follow its turning, 60 degrees in all, as well as its shift of 3.
    Hero->SetPositionForced({2, 6.2f, 0});
    Run(0.3f);
    const Vec3 from = lift->ToLocal(Place());
    for (int i = 0; i < 60; ++i) {
        lift->Translate({0.05f, 0, 0});
        lift->Rotate({0, 1, 0});
        Run(1 / 60.f);
    }
    ExpectNear(lift->ToLocal(Place()), from, 0.3f);
    DestroyNow(lift);
}

TEST_F(Moving, AWallEndsHisFlight) {
    // The near face is at z = -3, and at a speed of 30 he would reach it in 0.1 s.
    const Ref<SceneObject> wall = AddBox({0, 5, -4}, {20, 10, 2}, GameConstants::BUILDING_TAG, Layers::Building);
    Hero->BigHitReaction({0, 0, 5}, {0, 0, -30}, true, false, "");
    Run(0.3f);
    EXPECT_GT(Place().z, -3);
    // With the wall gone he must stay where he is: the throw has ended and is not merely held up.
    DestroyNow(wall);
    const Vec3 there = Place();
    Run(0.5f);
    EXPECT_NEAR(Place().z, there.z, 0.1f);
}

TEST_F(Moving, FliesThroughWhateverDrives) {
    constexpr float Apart = 45;
    std::vector<Ref<SceneObject>> vehicles;
    // They stand at 45, 90, 135 and 180, and he flies on until 225.
    for (const char* design : {"sedan", "van", "bus", "lorry"})
        vehicles.push_back(Instantiate(content::RoadVehicle(design),
                                       {{0, 0, Apart * float(vehicles.size() + 1)}, FromEuler(0, 0, 0)}));
    FlyAt(60, 0);
    Hero->SetPositionForced({0.3f, 1.4f, 0});
    float slowest = Speed();
    while (Place().z < Apart * float(vehicles.size() + 1)) {
        Run(1 / 60.f);
        slowest = std::min(slowest, Speed());
        if (slowest < 1) break;
    }
    EXPECT_GT(slowest, 50);
    // A Ref turns false once its object is destroyed, so he must have broken them all.
    for (const Ref<SceneObject>& vehicle : vehicles) EXPECT_FALSE(vehicle);
    Run(0.1f);
}

/// The great tree: many flat sides, none of which he meets as he met the last one.
TEST_F(Moving, SlamsOnceIntoARoundTrunk) {
    const Ref<SceneObject> trunk = NewObject("trunk");
    trunk->SetPosition({0, 30, 140});
    trunk->SetTag(GameConstants::TERRAIN_TAG);
    trunk->SetLayer(Layers::Ground);
    const auto bark = std::make_shared<MeshData>();
    // Each side has its own four corners and two triangles: side 1 uses corners 4 to 7. With a
    // radius of 10 the trunk reaches from z = 130 to 150.
    for (int side = 0; side < 8; ++side) {
        const Vec3 a = FromEuler(0, 45 * float(side), 0) * Vec3(0, 30, 10), b = FromEuler(0, 45, 0) * a, high(0, 60, 0);
        for (const Vec3& corner : {a - high, a, b, b - high}) bark->Positions.push_back(corner);
        for (const uint32_t corner : {0u, 2u, 1u, 0u, 3u, 2u}) bark->Corners.push_back(uint32_t(4 * side) + corner);
    }
    trunk->Add<MeshCollider>()->SetMesh(bark);
    FlyAt(20, 0);
    Hero->SetPositionForced({-3, 20, 100});
    int slams = 0;
    bool hangs = false;
    for (int i = 0; i < 300 && Place().z < 165; ++i) {
        Run(1 / 60.f);
        // Counts the frame in which the flag comes on, so one slam that lasts many frames is 1.
        slams += Self->isWallHitClipAbs && !hangs;
        hangs = Self->isWallHitClipAbs;
    }
    EXPECT_EQ(slams, 1);
    EXPECT_GT(Place().z, 150);
    DestroyNow(trunk);
}

TEST_F(Moving, FliesOverACornerThatHoldsHim) {
    std::vector<Ref<SceneObject>> walls;
    // The walls close like a funnel and meet near z = 178. They are 20 high and he comes in at 12,
    // so the way out is over them.
    for (const float side : {-1.f, 1.f}) {  // each too aslant to him to break
        walls.push_back(AddBox({side * 8, 10, 160}, {2, 20, 40}, GameConstants::BUILDING_TAG, Layers::Building));
        walls.back()->SetRotation(FromEuler(0, -25 * side, 0));
    }
    FlyAt(12, 0);
    EXPECT_LT(Wait([&] { return Place().z > 200; }), 6);
    for (const Ref<SceneObject>& wall : walls) DestroyNow(wall);
}

TEST_F(Moving, SlamsIntoALandmarkUnlessHeGrazesIt) {
    const Ref<SceneObject> wall =
        AddBox({10, 20, 150}, {4, 40, 120}, GameConstants::SPECIAL_BUILDING_TAG, Layers::Ground);
    // At 12 degrees he reaches the face at x = 8 near z = 148, well before its end at 210, so he
    // does touch it, yet must slide along.
    for (const auto& [yaw, slams] : {std::pair(12.f, false), {30.f, true}, {80.f, true}}) {
        FlyAt(20, 0);
        Hero->SetPositionForced({0, 20, 110});
        // FlyAt() has set the view straight ahead, so body and view are both turned after it; with
        // the view left as it was he would steer off this course.
        Hero->SetRotationForced(FromEuler(0, yaw, 0));
        View->SetYawPitch(yaw, 0, true);
        Wait([&] { return Self->isWallHitClipAbs || Place().z > 200; });
        EXPECT_EQ(Self->isWallHitClipAbs, slams) << yaw;
        Hold(Button::Boost, 0);
        Run(3);
    }
    DestroyNow(wall);
}

/// Slammed into one of its walls, he looks back between them and flies on.
TEST_F(Moving, ClimbsOutOfTheCornerOfALandmark) {
    const Ref<SceneObject> walls = NewObject("walls");
    walls->SetTag(GameConstants::SPECIAL_BUILDING_TAG);
    walls->SetLayer(Layers::Ground);
    const auto stone = std::make_shared<MeshData>();
    // Two walls 45 high meet at z = 140 and open towards him; at x = 2 he comes upon the right one
    // first.
    stone->Positions = {{-40, 0, 100}, {0, 0, 140}, {40, 0, 100}, {-40, 45, 100}, {0, 45, 140}, {40, 45, 100}};
    stone->Corners = {0, 3, 4, 0, 4, 1, 1, 4, 5, 1, 5, 2};
    walls->Add<MeshCollider>()->SetMesh(stone);
    FlyAt(20, 0);
    Hero->SetPositionForced({2, 20, 80});
    EXPECT_LT(Wait([&] { return Self->isWallHitClipAbs; }), 2);
    Wait([&] { return Self->state == Mode::Flight; });
    for (const float yaw : {0.f, -15.f, 15.f}) {
        SCOPED_TRACE(yaw);
        // He looks slightly down, so it is the walls that must lead him up and out, not the view.
        View->SetYawPitch(yaw, 5, true);
        EXPECT_LT(Wait([&] { return Place().z > 150; }), 3);
        Hero->SetPositionForced({0, 20, 130});
    }
    DestroyNow(walls);
}

/// He climbs too steeply to break the wall, until something over him stops him.
TEST_F(Moving, GoesThroughTheWallBelowABalcony) {
    content::AddDestruction();
    const Ref<SceneObject> house = AddBox({0, 32, 160}, {40, 64, 24}, GameConstants::BUILDING_TAG, Layers::Building);
    const auto cells = house->Add<SingleBuilding>();
    // 5 x 8 x 3 cells, each 8 wide, high and deep, fill the house; the bounds give half its size.
    cells->widthCount = 5, cells->heightCount = 8, cells->depthCount = 3;
    cells->localBounds = {Vec3(0), {20, 32, 12}};
    const Ref<SceneObject> balcony = AddBox({0, 40, 147}, {40, 1, 2}, {}, Layers::Building);
    FlyAt(20, -75);
    // At 75 degrees he meets the front, z = 148, at a height of about 35, just below the balcony,
    // which begins at 39.5. Above 70 he is clear of the roof at 64.
    Hero->SetPositionForced({0, 20, 144});
    EXPECT_LT(Wait([&] { return Place().y > 70; }), 4);
    for (const Ref<SceneObject>& object : {balcony, house, Ref(BuildingHoleManager::Instance()->Object())})
        DestroyNow(object);
}

/// Up along a wall that holds, and into what juts out of it, wherever he looks.
TEST_F(Moving, ComesOutFromUnderALedge) {
    const Ref<SceneObject> wall =
        AddBox({0, 40, 150}, {60, 80, 4}, GameConstants::SPECIAL_BUILDING_TAG, Layers::Ground);
    const Ref<SceneObject> ledge =
        AddBox({0, 40, 146}, {60, 1, 4}, GameConstants::SPECIAL_BUILDING_TAG, Layers::Ground);
    for (const float pitch : {-80.f, -60.f, -30.f}) {
        SCOPED_TRACE(pitch);
        FlyAt(20, pitch);
        // This is under the ledge, which reaches from z = 144 to the wall's face at 148. The wall
        // ends at 80, so beyond 90 he is over it.
        Hero->SetPositionForced({0, 20, 146.5f});
        EXPECT_LT(Wait([&] { return Place().y > 90; }), 6);
        Hold(Button::Boost, 0);
        Run(1);
    }
    DestroyNow(ledge);
    DestroyNow(wall);
}

/// Its edge leans, and he touches it and the wall in turn.
TEST_F(Moving, SlamsOnlyOnceIntoAWallWithABeamBeforeIt) {
    const Ref<SceneObject> wall =
        AddBox({0, 20, 150}, {30, 40, 4}, GameConstants::SPECIAL_BUILDING_TAG, Layers::Ground);
    const Ref<SceneObject> beam =
        AddBox({0, 31.85f, 148}, {30, 6, 2.4f}, GameConstants::SPECIAL_BUILDING_TAG, Layers::Ground);
    // The beam's lower edge is at 28.85: the first height is 0.1 under it and the others are
    // above. Slams are not counted here; the time limit is the measure.
    for (const float height : {28.75f, 29.75f, 30.25f}) {
        FlyAt(height, 0);
        Hero->SetPositionForced({0, height, 143.7f});
        EXPECT_LT(Wait([&] { return Place().z > 160; }), 2.5f) << height;
        Hold(Button::Boost, 0);
        Run(1);
    }
    DestroyNow(beam);
    DestroyNow(wall);
}

/// Piers, porches and awnings at a corner, each flown into along another wall.
TEST_F(Moving, OnlyScrapesPastWhatStandsOutOfAHouse) {
    content::AddDestruction();
    struct Way {
        const char* House;
        Vec3 From;
        float Yaw, Pitch;
    };
    for (const Way& way : {Way{"ribbons", {35.66f, 3.2f, 149}, -55, 0}, Way{"needle", {8.2f, 13.3f, 175.8f}, -125, -20},
                           Way{"rows", {-11.7f, 2, 171.8f}, 125, 0}}) {
        SCOPED_TRACE(way.House);
        content::AddToCity({.Buildings = {{content::FindDesign(way.House), {0, 0, 150}, 0}}});
        FlyAt(120, 0);
        Hero->SetPositionForced(way.From);
        Hero->SetRotationForced(FromEuler(way.Pitch, way.Yaw, 0));
        View->SetYawPitch(way.Yaw, way.Pitch, true);
        // Free flight at 60 takes 1 s for this way, so scraping may cost him no more than 0.3 s.
        EXPECT_LT(Wait([&] { return Distance(Place(), way.From) > 60; }), 1.3f);
        Hold(Button::Boost, 0);
        // One house stands at a time, so the first one found is this one; destroying its parent
        // takes its parts along.
        DestroyNow(Ref<SceneObject>(engine::Scene::First<SingleBuilding>()->Object()->Parent()));
        Run(1);
    }
    DestroyNow(Ref(BuildingHoleManager::Instance()->Object()));
}

TEST_F(Moving, ComesOutOfAHouseWhereThePlayerLooks) {
    FlyAt(50, -60);
    Self->BuildingHoleDirection = Forward;
    Self->BuildingHoleA = Place() + Forward * 100.f;
    Self->BuildingHoleB = Place();
    for (int frame = 0; frame < 60; ++frame) {
        // Said anew each frame, as it lapses soon after. The hole runs level, and the view must
        // follow it though he was looking up 60 degrees.
        Self->SetInsideBuilding(true);
        Run(1 / 60.f);
    }
    EXPECT_NEAR(View->Object()->Forward().y, 0, 0.05f) << "he sees no rooms";
    Self->SetInsideBuilding(false);
    Run(0.15f);  // across a narrow street
    EXPECT_GT(Hero->Object()->Forward().y, 0.71f) << "he flies into the next house";
    Run(0.5f);
    EXPECT_GT(View->Object()->Forward().y, 0.8f);
}

TEST_F(Moving, MayGlanceIntoTheRoomsOfAHouse) {
    Tap(Button::Hover);
    Hero->SetPositionForced({0, 50, 0});
    Self->BuildingHoleDirection = Forward;
    Self->BuildingHoleA = Place() + Forward * 100.f;
    Self->BuildingHoleB = Place();
    Hold(Button::MoveY);
    for (int frame = 0; frame < 150; ++frame) {
        Self->SetInsideBuilding(true);
        // Ten frames of 5 degrees make a glance of 50, and the 40 frames after it have to bring
        // the view back. Three glances that stayed would add up to 150, while 0.7 allows about 45.
        if (frame % 50 < 10) InputFeed::MoveMouse({}, Vec2(5, 0) / engine::Input::MouseDegrees);
        Run(1 / 60.f);
    }
    Self->SetInsideBuilding(false);
    Run(0.5f);
    EXPECT_GT(View->Object()->Forward().z, 0.7f) << "three of them turn him about";
}

TEST_F(Moving, HisHeadFollowsTheView) {
    const auto turn = [&] { return SignedAngle(Hero->UpperChest->Forward(), Hero->Head->Forward(), Up); };
    View->SetYawPitch(50, 0, true);
    Run(1);
    EXPECT_GT(turn(), 25);
    View->SetYawPitch(170, 0, true);  // over his shoulder, but not for long
    Run(0.5f);
    EXPECT_GT(turn(), 25);
    Run(2);
    EXPECT_LT(std::abs(turn()), 12);
}

TEST_F(Moving, GlidesOutOfASequence) {
    Self->cutsceneMode = true;
    Hero->CutsceneMode(true);
    Hold(Button::MoveY);
    const Vec3 began = Place();
    Run(0.5f);
    ExpectNear(Place(), began);  // the sequence leads him
    const Ref<SceneObject> hips = Hero->AnimatedBody->Bone(HumanBone::Hips);
    // The sequence leaves the body 3 ahead of the hero's own object, a gap that the glide has to
    // bridge.
    Hero->AnimatedBody->Object()->Translate({0, 0, 3});
    Hold(Button::MoveY, 0);
    Run(1 / 60.f);
    const Vec3 last = hips->Position();

    const auto glide = Hero->Object()->Get<VyrnLerpPose>();
    static int ends;
    // Static, because the handler captures nothing; set to 0 here since it outlives the test.
    ends = 0;
    glide->OnLerpEnd.Add(glide.Raw(), [] { ++ends; });
    // The pose is captured before the body is put back, or there would be nothing left to glide
    // from.
    glide->CaptureAndLerpPose(4, Vec3(0));
    Hero->AnimatedBody->Object()->SetLocalPose({});
    Self->cutsceneMode = false;
    Hero->CutsceneMode(false);
    Run(1 / 60.f);
    EXPECT_LT(Distance(hips->Position(), last), 0.3f);  // no jump
    EXPECT_EQ(ends, 0);
    Run(0.5f);
    EXPECT_EQ(ends, 1);
}

TEST_F(Moving, StopsAtTheEdge) {
    const auto edge = NewObject("edge")->Add<Vyrn_Boundary>();  // 50 m square
    edge->blockMotion = true;
    FlyAt(30, 0);
    // 1.8 s of flight is longer than the 50 m allow, so he may be heading either way by now; a
    // change of sign is a turn.
    const float way = Hero->Object()->Forward().z;  // to and fro
    EXPECT_LT(Wait([&] { return Hero->Object()->Forward().z * way < 0; }), 1);
    EXPECT_FALSE(edge->IsOutside(Place()));
    DestroyNow(edge->Object());
}

TEST_F(Moving, StaysInAnAreaThatHoldsHim) {
    const auto edge = NewObject("edge")->Add<Vyrn_Boundary>();
    FlyAt(30, 0);
    const Vec3 there = Place();
    // Boost is held all the while, and still he may not stray by more than 1.
    for (int i = 0; i < 20; ++i) {
        Run(0.1f);
        ExpectNear(Place(), there, 1);
    }
    DestroyNow(edge->Object());
}

TEST_F(Moving, ZonesNoticeHim) {
    const auto zone = NewObject("zone")->Add<VyrnInsideCheck>();
    zone->SetRadius(4);
    // He stands at the zone's middle; later, at z = 20, he is far outside its radius of 4.
    Run(0.6f);
    EXPECT_TRUE(zone->IsInside);
    Hero->SetPositionForced({0, 0.9f, 20});
    Run(0.6f);
    EXPECT_FALSE(zone->IsInside);
    DestroyNow(zone->Object());
}
