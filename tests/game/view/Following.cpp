// The camera behind the hero: where it stands, what stops it, and that nothing turns it but the player and the game.
#include "content/scenes/game/GameScene.h"
#include "engine/FrameLoop.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/Watched.h"
#include "game/city/WaterManager.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/view/CamControl.h"
#include "game/view/Opponent.h"
#include "game/view/shake/ShakeTransform.h"

#include "tests/Near.h"

using namespace game;

namespace {

// Builds a hero, his camera and nothing else, so each case adds just the walls, water or flags
// that it is about. The hero looks along z, which puts the camera at a negative z; the cases read
// its distance from there.
class Following : public testing::Test {
protected:
    void SetUp() override {
        Hero = NewObject("hero");
        Hero->SetPosition({0, 0.9f, 0});
        Hero->Add<CharacterCapsule>();
        const auto controller = Hero->Add<VyrnController>();
        controller->GroundCheck.transform = Hero;
        View = content::AddCamera(controller);
        Rig = View->Object();
        Run(6);  // until it hangs still
    }
    void TearDown() override {
        // A case may have destroyed its wall already, or never made one; such a Ref is false and
        // is passed over.
        for (const Ref<SceneObject>& object : {Rig, Hero, Wall})
            if (object) DestroyNow(object);
        // Many cases set flags in this shared state. It is destroyed so that the next case begins
        // with fresh ones.
        DestroyNow(VyrnState::Instance()->Object());
    }
    static void Run(float seconds) {
        // Rounds to whole frames: 1 / 60.f times 60 may fall just short of 1, and cutting it off
        // would run no frame at all.
        for (int i = 0; i < RoundToInt(seconds * 60); ++i) engine::FrameLoop::Run(1 / 60.);
    }

    Ref<SceneObject> Hero, Rig, Wall;
    Ref<CamControl> View;
};

}  // namespace

TEST_F(Following, StopsInFrontOfAWall) {
    // The distance with nothing in the way, to which it must come back once the wall is gone.
    const float free = -Rig->Position().z;
    EXPECT_GT(free, 4);
    Wall = NewObject("wall");
    Wall->SetLayer(Layers::Building);
    Wall->SetPosition({0, 0, -3});
    Wall->Add<BoxCollider>()->SetSize({20, 20, 1});  // its face is 2.5 m behind him
    Run(1);
    EXPECT_TRUE(View->collision.Colliding);
    // The camera keeps at least its near plane in front of the face at -2.5; any closer and the
    // wall would be cut open.
    EXPECT_GT(Rig->Position().z, -2.5f + Camera::Main()->Near);
    EXPECT_LT(Rig->Position().z, -2);
    DestroyNow(Wall);
    Run(1.5f);
    EXPECT_NEAR(-Rig->Position().z, free, 0.01f);
}

TEST_F(Following, NeverLooksAtAWallThatHidesHim) {
    Wall = NewObject("wall");
    Wall->SetLayer(Layers::Building);
    Wall->SetPosition({0, 0, -2});
    Wall->Add<BoxCollider>()->SetSize({20, 20, 0.5f});  // comes up between the two
    for (int frame = 0; frame < 60; ++frame) {
        Run(1 / 60.f);
        // The face is at -1.75. It is checked from the first frame on, so the camera has to jump
        // in front of the wall; gliding there would show its inside.
        ASSERT_GT(Rig->Position().z, -1.75f) << "frame " << frame;
    }
}

TEST_F(Following, GlidesRoundCornersWhileHeLooksAround) {
    // The camera turns 8 degrees in a frame on an arm of 4.3 m, which is an arc of 0.6 m. With
    // 0.35 m of gliding it may move 0.95 m in a frame; more is a jump.
    constexpr float Turns = 8, Arc = 4.3f * Radians(Turns), Glides = 0.35f;  // degrees and metres in a frame
    Wall = NewObject("house");
    Wall->SetLayer(Layers::Building);
    Wall->Add<BoxCollider>()->SetSize({12, 20, 12});
    for (const Vec2& corner : {Vec2(-2, -1.1f), Vec2(-1.3f, -1.8f), Vec2(-0.6f, -2.5f), Vec2(0.1f, -0.4f)}) {
        // Half the house is 6 m, so this puts its near left corner exactly at the given point.
        Wall->SetPosition({corner.x + 6, 0, corner.y - 6});
        View->SetYawPitch(0, 5, true);
        Run(1);
        // Two full turns, so each corner is passed again from a state that has already settled.
        for (float yaw = 0; yaw < 720; yaw += Turns) {
            const Vec3 before = Rig->Position();
            View->SetYawPitch(yaw, 5, false);
            Run(1 / 60.f);
            ASSERT_LT(Distance(before, Rig->Position()), Arc + Glides) << corner.x << " " << corner.y << " at " << yaw;
        }
    }
}

TEST_F(Following, SeesHimWhoseBackIsToAWall) {
    const float free = -Rig->Position().z;
    // He stands too close for the camera to fit in between. It then keeps its distance behind the
    // wall, and what lies between it and him is left undrawn; Open tells how deep that reaches.
    Wall = NewObject("wall");
    Wall->SetLayer(Layers::Building);
    Wall->Add<BoxCollider>()->SetSize({20, 20, 2});
    Wall->SetPosition({0, 0, -1.4f});  // its face is 0.4 m behind him
    Run(1);
    EXPECT_NEAR(-Rig->Position().z, free, 0.1f);
    EXPECT_GT(engine::Watched::Open, free - 0.4f);  // nothing of the wall is drawn before him
    VyrnState::Instance()->cutsceneMode = true;
    Run(0.1f);
    EXPECT_EQ(engine::Watched::Open, 0) << "in a sequence the wall is whole";
    VyrnState::Instance()->cutsceneMode = false;
    // The face is now at -3, which leaves room before the wall, so the camera must come out and
    // nothing may stay open.
    Wall->SetPosition({0, 0, -4});
    Run(1);
    EXPECT_GT(Rig->Position().z, -3) << "it stays in the wall though there is room";
    EXPECT_EQ(engine::Watched::Open, 0);
}

TEST_F(Following, StaysNearInACornerOfARoom) {
    Wall = NewObject("room");
    // The blocks are 20 m wide, so their faces are 0.5 m behind him and 0.6 m to his right.
    for (const Vec3& middle : {Vec3(0, 0, -10.5f), Vec3(10.6f, 0, 0)}) {  // behind him, and at his right arm
        const Ref<SceneObject> side = NewObject("side", Wall);
        side->SetLayer(Layers::Ground);
        side->SetPosition(middle);
        side->Add<BoxCollider>()->SetSize({20, 20, 20});
    }
    Run(1);
    EXPECT_GT(Rig->Position().z, -2.2f) << "one looks past the other wall";
    EXPECT_LT(Rig->Position().z, -1.5f);
    EXPECT_LT(Rig->Position().x, -0.3f) << "there is more room over his left shoulder";
    // The face of the right wall moves from 0.6 m to 6 m away, and the camera has to change back
    // to the usual shoulder.
    Wall->Children()[1]->SetPosition({16, 0, 0});
    Run(1);
    EXPECT_GT(Rig->Position().x, 0.3f) << "there is room enough over the right one";
}

TEST_F(Following, StaysInTheStreetWhileHeIsBeforeAHole) {
    const float free = -Rig->Position().z;
    Wall = NewObject("hole");
    // The hole is a trigger on a layer of its own and stops nobody, yet the camera has to treat
    // its mouth like a wall.
    Wall->SetLayer(Layers::Unasked);
    const Ref<BoxCollider> inside = Wall->Add<BoxCollider>();
    inside->SetTrigger(true);
    inside->SetSize({7, 7, 20});
    Wall->SetPosition({0, 0, -12.5f});  // begins 2.5 m behind him
    Run(1);
    EXPECT_GT(Rig->Position().z, -2.5f);
    EXPECT_EQ(engine::Watched::Open, 0);
    // Now it begins 0.5 m behind him, too near to stand before it, so the camera goes in and the
    // room is opened instead.
    Wall->SetPosition({0, 0, -10.5f});  // his back is to it
    Run(1);
    EXPECT_NEAR(-Rig->Position().z, free, 0.1f);
    EXPECT_GT(engine::Watched::Open, free - 0.5f) << "the room hides him";
}

TEST_F(Following, LooksOverHisOtherShoulderAlongAWall) {
    const float aside = Rig->Position().x;
    Wall = NewObject("wall");
    Wall->SetLayer(Layers::Building);
    Wall->Add<BoxCollider>()->SetSize({2, 20, 40});
    // The face is 0.36 m to his right, closer than the camera usually hangs aside, so it has to
    // change sides. It need not come nearer for that, nor open the wall.
    Wall->SetPosition({1.36f, 0, 0});  // he touches it with his right arm
    Run(1);
    EXPECT_GT(aside, 0.3f);
    EXPECT_LT(Rig->Position().x, 0);
    EXPECT_LT(Rig->Position().z, -3);
    EXPECT_EQ(engine::Watched::Open, 0);
}

TEST_F(Following, StaysAboveTheRoofOnWhichHeStands) {
    Wall = NewObject("roof");
    Wall->SetLayer(Layers::Building);
    Wall->Add<BoxCollider>()->SetSize({20, 2, 20});
    Wall->SetPosition({0, -1.05f, 0});
    // Looking up swings the camera down behind him, here towards the roof, whose surface is at
    // -0.05.
    View->SetYawPitch(0, -70, true);  // he looks up
    Run(1);
    EXPECT_GT(Rig->Position().y, -0.05f);
}

TEST_F(Following, KeepsItsDistanceWhenHeLies) {
    Wall = NewObject("ground");
    Wall->SetLayer(Layers::Ground);
    Wall->Add<BoxCollider>()->SetSize({20, 0.02f, 20});
    Wall->SetPosition({0, -0.06f, 0});
    const Ref<SceneObject> head = NewObject("head", Hero);
    // The ground's surface is at -0.05, so the head is 0.05 m below it. A search for obstacles
    // that starts inside the ground must not pull the camera up to him.
    head->SetPosition({0, -0.1f, 0});  // and a little into it
    Hero->Get<VyrnController>()->Head = head;
    Run(1);
    EXPECT_GT(Distance(Rig->Position(), Hero->Position()), 3);
}

TEST_F(Following, ShowsAGiantAlsoToHimWhoseBackIsToAWall) {
    Wall = NewObject("wall");
    Wall->SetLayer(Layers::Building);
    Wall->SetPosition({0, 0, -1.2f});
    Wall->Add<BoxCollider>()->SetSize({20, 20, 1});
    const Ref<SceneObject> giant = NewObject("giant");
    giant->SetPosition({-14, 0, 4});
    giant->Add<Opponent>();
    // While he moves to a target the camera turns by itself, which must not lose the giant, 14 m
    // to the left.
    VyrnState::Instance()->isMovingToTarget = true;  // strikes at somebody else
    Run(2);
    const Vec3 eye = Camera::Main()->Object()->Position(), toHero = Normalised(Hero->Position() - eye),
               toGiant = Normalised(giant->Position() - eye), ahead = Camera::Main()->Object()->Forward();
    EXPECT_GT(Distance(eye, Hero->Position()), 4);
    // A cosine of 0.8 is about 37 degrees, so both are within that angle of the middle of the
    // picture.
    EXPECT_GT(glm::dot(ahead, toHero), 0.8f);
    EXPECT_GT(glm::dot(ahead, toGiant), 0.8f);
    VyrnState::Instance()->isMovingToTarget = false;
    DestroyNow(giant);
}

TEST_F(Following, StaysAboveTheSeaUnlessHeDives) {
    const Ref<SceneObject> sea = NewObject("sea");
    sea->Add<WaterManager>();
    WaterManager::WATER_LEVEL = 0.5f;
    View->SetYawPitch(0, -30, true);  // looks up from below
    Run(1);
    // The camera is held 1 m above the water at 0.5.
    EXPECT_FLOAT_EQ(Rig->Position().y, 1.5f);
    // Now the water is over the hero as well. Were the camera still held above it, it would be at
    // 6.
    WaterManager::WATER_LEVEL = 5;
    Run(0.1f);
    EXPECT_LT(Rig->Position().y, 1.5f);
    DestroyNow(sea);
}

TEST_F(Following, DoesNotTurnInAPause) {
    const Quat before = Rig->Rotation();
    // Both flag and scale are set back before the last run, so a turn that had piled up during the
    // pause would show there.
    VyrnState::Instance()->isMovingToTarget = true;  // turns it behind his back in every frame
    Hero->SetEulerAngles({0, 90, 0});
    Time::Scale = 0;
    Run(2);
    Time::Scale = 1;
    VyrnState::Instance()->isMovingToTarget = false;
    Run(0.5f);
    EXPECT_LT(Angle(before, Rig->Rotation()), 0.1f);
}

TEST_F(Following, LooksOnUpwardsAsHeTakesOff) {
    VyrnState::Instance()->isLandBoost = true;
    // A negative pitch looks up: at 60 degrees y is about 0.87, and the start may take away hardly
    // anything of it.
    View->SetYawPitch(0, -60, true);
    Run(0.2f);
    EXPECT_GT(View->Look().y, 0.8f) << "he would fly lower than the player looks";
    // The other way round, a look 30 degrees down is raised above the horizon within 0.4 s.
    View->SetYawPitch(0, 30, true);
    Run(0.4f);
    EXPECT_GT(View->Look().y, 0) << "he would fly into the street";
}

TEST_F(Following, LooksAheadAgainWhenHeHasFallen) {
    const float ahead = View->Look().y;
    VyrnState::Instance()->isGrounded = false;
    for (int i = 0; i < 40; ++i) {
        // Half a metre in each frame is 30 m/s and 20 m in all, enough for the camera to tilt down
        // after him.
        Hero->Get<CharacterCapsule>()->Move({0, -0.5f, 0});
        Run(1 / 60.f);
    }
    EXPECT_LT(View->Look().y, ahead - 0.3f) << "he doesn't see where to";
    VyrnState::Instance()->isGrounded = true;
    Run(1);
    EXPECT_NEAR(View->Look().y, ahead, 0.01f);
}

TEST_F(Following, SwingsBehindHimWhenAsked) {
    Hero->SetEulerAngles({0, 120, 0});
    View->MakeCenter();
    Run(1.5f);
    EXPECT_GT(glm::dot(Rig->Forward(), Hero->Forward()), 0.85f);
    Hero->SetEulerAngles({0, 0, 0});
    View->SuddenCenter();
    // No frame runs in between: the sudden way sets the angles at once, with a pitch of 5, while
    // the other one needs time.
    ExpectNear(Rig->EulerAngles(), {5, 0, 0}, 1e-3f);
}

TEST_F(Following, TurnsAsFastAtAnyFrameRate) {
    const auto turned = [this](int framesPerSecond) {
        Hero->SetEulerAngles({0, 0, 0});
        View->SuddenCenter();
        Hero->SetEulerAngles({0, 90, 0});
        View->MakeCenter();
        // A fifth of a second at each rate: 6 frames at 30, 12 at 60, 48 at 240. A turn by a fixed
        // share in each frame would differ widely here.
        for (int i = 0; i < framesPerSecond / 5; ++i) engine::FrameLoop::Run(1. / framesPerSecond);
        return Rig->EulerAngles().y;
    };
    const float usual = turned(60);
    EXPECT_GT(usual, 20);
    EXPECT_NEAR(turned(30), usual, 8);
    EXPECT_NEAR(turned(240), usual, 8);
}

TEST_F(Following, GlidesBackFromASequence) {
    VyrnState::Instance()->cutsceneMode = true;
    const Pose last{{5, 3, 0}, FromEuler(0, -90, 0)};
    // In a sequence the camera may be placed by hand; the following must not pull it back.
    Rig->SetPose(last);
    Run(0.1f);
    ExpectNear(Rig->Position(), last.Position);  // the sequence leads it
    VyrnState::Instance()->cutsceneMode = false;
    View->CaptureCutsceneMode(2);  // takes half a second
    Run(1 / 60.f);
    // The first frame still has to be close to the last picture of the sequence, or one would see
    // a cut.
    EXPECT_LT(Angle(Rig->Rotation(), last.Rotation), 1);
    ExpectNear(Rig->Position(), last.Position, 0.4f);
    const Vec3 near = Rig->Position();
    Run(1);
    EXPECT_GT(Distance(near, Rig->Position()), 0.5f);
    const Vec3 settled = Rig->Position();
    // Once arrived it must rest; a remainder of the gliding would show as drift.
    Run(0.5f);
    ExpectNear(settled, Rig->Position(), 0.01f);
}

TEST_F(Following, IsBehindHimAgainWhenHeGetsUp) {
    const auto fall = std::make_shared<CameraAnimationData>();
    fall->duration = 3;
    fall->yawCurve = Curve::Constant(160);
    View->CamAnimPlayer.PlayCameraAnimation(fall);
    Run(0.5f);
    // The fall would go on turning the view by 160 degrees for another 2.5 s. Centring has to end
    // it, or the camera would look at him from the front.
    View->SuddenCenter();
    Run(0.1f);
    EXPECT_GT(glm::dot(Rig->Forward(), Hero->Forward()), 0.9f);
}

TEST_F(Following, OneMoveCanStartTheNext) {
    const auto move = std::make_shared<CameraAnimationData>();
    move->duration = 0.5f;
    // Static, so that the inner function can write to it without capturing it; it outlives the
    // case and is therefore cleared first.
    static std::string ended;
    ended.clear();
    CameraAnimationPlayer& player = View->CamAnimPlayer;
    // The end of the first move starts the second from inside its own callback, so the player must
    // have finished with the first before it calls.
    player.PlayCameraAnimation(move, {View.Raw(), [&player, move, &view = *View] {
                                          ended += "first ";
                                          player.PlayCameraAnimation(move, {&view, [] { ended += "second "; }});
                                      }});
    Run(0.4f);
    EXPECT_GT(player.CurrentYaw, 120);
    // Together 1.2 s, which covers both moves of half a second.
    Run(0.8f);
    EXPECT_EQ(ended, "first second ");
}

TEST_F(Following, APulseWithoutLengthLeavesNoTrace) {
    const float before = Camera::Main()->FieldOfView;
    // Time stands still while the pulse is added, so it has neither a length nor any time in which
    // to pass.
    Time::Scale = 0;
    View->fovModifier.AddEvent(10, 0, "none");
    Run(0.1f);
    Time::Scale = 1;
    Run(2);
    EXPECT_NEAR(Camera::Main()->FieldOfView, before, 0.01f);
}

TEST(CameraShake, IsFeltNearAndEnds) {
    const Ref<SceneObject> object = NewObject("shaken");
    const auto shake = object->Add<ShakeTransform>();
    const auto loop = shake->AddShakeLoop(0.5f, 5, ShakeTransform::Target::Position);
    loop->shake = true;
    const auto turning = ShakeTransform::Target::Rotation;
    // The strength falls evenly with the distance: 5 m of 10 leave a half, 50 m leave nothing.
    const auto near = shake->AddShakeEvent(4, 7, 1, Curve::Constant(1), turning, {5, 0, 0}, 10),
               far = shake->AddShakeEvent(4, 7, 1, Curve::Constant(1), turning, {50, 0, 0}, 10);
    const auto run = [](int frames) {
        while (frames-- > 0) engine::FrameLoop::Run(0.05);
    };
    run(10);
    EXPECT_EQ(loop->weight, 1);
    EXPECT_NE(object->LocalPosition(), Vec3(0));
    EXPECT_NE(object->LocalRotation(), NoRotation);
    EXPECT_NEAR(near->distanceWeight, 0.5f, 0.05f);  // half way; its own trembling moves it a little
    EXPECT_EQ(far->distanceWeight, 0);
    loop->shake = false;
    // With the first half second this makes 1.25 s, longer than the event's 1 s. The object must
    // then be back exactly, not just nearly, where it was.
    run(15);
    EXPECT_FALSE(near->IsAlive());
    EXPECT_EQ(object->LocalPosition(), Vec3(0));
    EXPECT_EQ(object->LocalRotation(), NoRotation);
    EXPECT_EQ(shake->AddShakeEvent(nullptr), nullptr);
    DestroyNow(object);
}
