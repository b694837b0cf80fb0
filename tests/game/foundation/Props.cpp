/*
 * Sets up scenery components on a test stage and compares the result with values worked out by
 * hand. Movement, blasts, impacts, triggers and the sticker need the frame loop or physics steps
 * to run before anything can be read. The floor and the fading quad are built by one direct call
 * and read at once. Fields are filled in before that first step or call, and callbacks without
 * captures write to static lists, which are emptied at the start of their test.
 */
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "game/foundation/scenery/AlphaGradientQuad.h"
#include "game/foundation/scenery/AutoRotMove.h"
#include "game/foundation/scenery/ExplosionForceArray.h"
#include "game/foundation/scenery/PhysicsImpactSender.h"
#include "game/foundation/scenery/PlaneHoleColliderAuthoring.h"
#include "game/foundation/scenery/RandomDestroy.h"
#include "game/foundation/scenery/RaySticker.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/session/PhysicsTriggerEvent.h"
#include "tests/engine/physics/Stage.h"

using namespace game;

class MovingProps : public Stage {};

TEST_F(MovingProps, BobAndSwing) {
    const Ref<AutoRotMove> prop = Empty({0, 1, 0})->Add<AutoRotMove>();
    prop->move = {0, 4, 0};
    prop->moveLength = {2, 1};
    prop->axis = {0, 30, 0};
    prop->rotateLength = {1, 2};
    prop->scale = Vec3(1);  // without a length it keeps its size
    // The starting values lie outside the expected range of 1 to 5, so the first frame replaces
    // both heights. 200 frames of 0.02 s make 4 s, which is one full way up and down at 2 s each.
    float lowest = 9, highest = 0, left = 0, right = 0;
    for (int frame = 0; frame < 200; ++frame) {
        FrameLoop::Run(0.02);
        // DeltaAngle brings the turn into a signed range: an Euler angle of 330 counts as -30.
        // Without it the swing to the left would never show up in the minimum.
        const float height = prop->Object()->LocalPosition().y,
                    turn = DeltaAngle(0, prop->Object()->LocalEulerAngles().y);
        // The height follows the global clock, not the frames of this test. At a time of 1 s
        // PingPong gives 0.5 and the height is 3; at 3 s it is 3 again, on the way down.
        EXPECT_NEAR(height, 1 + 4 * PingPong(float(Time::Now()) / 2, 1), 1e-2f);
        lowest = std::min(lowest, height);
        highest = std::max(highest, height);
        left = std::min(left, turn);
        right = std::max(right, turn);
    }
    EXPECT_NEAR(lowest, 1, 0.05f);
    EXPECT_NEAR(highest, 5, 0.05f);
    EXPECT_NEAR(left, -30, 1);
    EXPECT_NEAR(right, 30, 1);
    EXPECT_EQ(prop->Object()->LocalScale(), Vec3(1));
}

TEST_F(MovingProps, BurstApartAsFarAsTheBlastReaches) {
    const Ref<ExplosionForceArray> blast = Empty()->Add<ExplosionForceArray>();
    const Ref<RigidBody> near = Crate({1, 0, 0}), far = Crate({9, 0, 0}), fixed = Crate({-1, 0, 0});
    // Without gravity, whatever speed the bodies have after two steps comes from the blast alone.
    for (const Ref<RigidBody>& body : {near, far, fixed}) body->UsesGravity = false;
    fixed->IsKinematic = true;
    // The empty entry stands between real ones on purpose: the blast has to skip it and still
    // reach those after it.
    blast->rigidbodies = {near, nullptr, far, fixed};
    blast->randomizeForceDirection = true;
    blast->addRandomTorque = true;
    blast->force = 10;
    blast->forceMode = Push::VelocityChange;
    blast->Explode();
    Steps(2);
    EXPECT_GT(near->Velocity().x, 5);
    EXPECT_LT(glm::length(far->Velocity()), 1e-3f);
    // The far crate, 9 away, gets no push but still spins, so the random torque doesn't depend on
    // the distance. The kinematic one stays exactly where it was.
    EXPECT_GT(glm::length(far->AngularVelocity()), 1);
    EXPECT_EQ(fixed->Object()->Position(), Vec3(-1, 0, 0));
}

TEST_F(MovingProps, TellHardImpactsOnly) {
    static std::vector<float> speeds;
    speeds.clear();
    Block({0, -0.5f, 0}, {40, 1, 40});
    for (const float speed : {1.9f, 4.f}) {
        // The speed also spreads the crates out, to x = 7.6 and x = 16. Both are over the floor,
        // which reaches to 20, and far enough apart not to touch.
        const Ref<RigidBody> crate = Crate({speed * 4, 0.52f, 0});
        crate->UsesGravity = false;
        crate->SetVelocity({0, -speed, 0});
        crate->Object()->Add<PhysicsImpactSender>()->OnImpactMagnitude = [](float impact) { speeds.push_back(impact); };
    }
    Steps(5);
    // Only one of the two impacts is told. The limit therefore lies somewhere from 1.9 up to 4,
    // and the number passed on is the speed of the impact.
    ASSERT_EQ(speeds.size(), 1u);
    EXPECT_NEAR(speeds[0], 4, 0.1f);
}

TEST_F(MovingProps, HearOfThePlayerAlone) {
    static std::vector<std::string> who;
    who.clear();
    const Ref<PhysicsTriggerEvent> gate = Trigger({0, 1, 0}, Vec3(3))->Add<PhysicsTriggerEvent>();
    gate->OnlyPlayer = true;
    gate->EnterEvent.Add([](const Ref<Collider>& other) { who.push_back(other->Object()->Name); });
    // Both walkers stand one unit from the middle of the gate and differ only by their tag, so the
    // tag alone decides who is heard of.
    Walker({0, 0, 1})->Object()->Name = "pedestrian";
    const Ref<CharacterCapsule> hero = Walker({0, 0, -1});
    hero->Object()->Name = "hero";
    hero->Object()->SetTag(GameConstants::PLAYER_TAG);
    Steps(2);
    EXPECT_EQ(who, std::vector<std::string>{"hero"});
}

TEST_F(MovingProps, TakeTurnsInTheirVariants) {
    // Builds a new template for each call and returns the name of the one variant that is left in
    // its copy. As no object outlives the call as a counter, the turn has to be remembered under
    // the Key.
    const auto keep = [] {
        const Ref<SceneObject> parent = NewTemplate("variants");
        const Ref<RandomDestroy> choice = parent->Add<RandomDestroy>();
        choice->Key = "variants of a test";
        choice->SetActiveTheRemaining = true;
        for (const int weight : {1, 2, 1}) {
            // The name is the index at the time of adding: "0", "1" and "2", with the weights 1, 2
            // and 1.
            choice->Options.push_back({NewObject(std::to_string(choice->Options.size()), parent), weight});
            choice->Options.back().Target->SetActive(false);
        }
        const Ref<SceneObject> copy = Instantiate(parent);
        // A frame of no length is enough for the component to choose, switch on the chosen child,
        // and remove the others and itself.
        FrameLoop::Run(0);
        EXPECT_EQ(copy->Children().size(), 1u);
        EXPECT_TRUE(copy->Children()[0]->IsActive() && !copy->Get<RandomDestroy>());
        return copy->Children()[0]->Name;
    };
    std::string order, again;
    for (int i = 0; i < 4; ++i) order += keep();
    for (int i = 0; i < 4; ++i) again += keep();
    EXPECT_EQ(again, order);
    // Sorted only after the two rounds were compared, because the order itself may be any. What is
    // fixed is the share: in four turns the weights 1, 2, 1 give 0 once, 1 twice and 2 once.
    std::ranges::sort(order);
    EXPECT_EQ(order, "0112");
}

TEST_F(MovingProps, StickToWhatLiesBelow) {
    Block({0, -1, 0}, {10, 2, 10})->SetRotation(NoRotation);
    const Ref<RaySticker> mark = Empty({1, 3, 0})->Add<RaySticker>();
    Steps(5);
    ExpectNear(mark->Object()->Position(), {1, 3, 0});  // five times a second is enough
    Steps(10);
    // The top of the block is at 0, and the mark is held 0.02 above it. At x = 50 there is nothing
    // below, as the block ends at 5, and the mark stays where it was put.
    ExpectNear(mark->Object()->Position(), {1, 0.02f, 0}, 1e-2f);
    mark->Object()->SetPosition({50, 3, 0});
    Steps(12);
    ExpectNear(mark->Object()->Position(), {50, 3, 0});
}

TEST_F(MovingProps, FloorsLeaveTheirHolesOpen) {
    const Ref<PlaneHoleColliderAuthoring> floor = Empty()->Add<PlaneHoleColliderAuthoring>();
    // The third hole is only 0.05 wide and lies between the samples at -3.1 and -2.9, so the floor
    // around it must be whole. The fourth reaches from 4 to 6, past the last sample at about 4.9.
    floor->holes = {{{0, 0}, {2, 2}}, {{1, 3}, {4, 2}}, {{-3, -3}, {0.05f, 4}}, {{5, 0}, {2, 1}}};
    floor->GenerateColliders();
    // Samples lie at odd tenths, so none falls on an edge of the first two holes, which are at
    // whole numbers. The first one ends at 1, between the samples 0.9 and 1.1.
    for (float x = -4.9f; x < 5; x += 0.2f)
        for (float z = -4.9f; z < 5; z += 0.2f) {
            bool isOpen = false;
            for (const auto& hole : floor->holes)
                isOpen |= hole.size.x > 0.1f && std::fabs(x - hole.center.x) < hole.size.x / 2 &&
                          std::fabs(z - hole.center.y) < hole.size.y / 2;
            EXPECT_EQ(bool(Physics::CastRay({x, 1, z}, -Up, 3)), !isOpen) << x << ' ' << z;
        }
    // A negative size counts by its amount and a side of zero becomes 0.01, so the plane never
    // vanishes.
    floor->planeSize = {-5, 0};
    EXPECT_EQ(floor->PlaneSize(), Vec2(5, 0.01f));
}

TEST_F(MovingProps, FadeUpward) {
    const Ref<MeshRenderer> renderer = Empty()->Add<MeshRenderer>();
    const Ref<AlphaGradientQuad> quad = renderer->Object()->Add<AlphaGradientQuad>();
    quad->resolution = 1;
    quad->GenerateQuad();
    // The mesh can be fetched only after GenerateQuad, which hands it to the renderer on the same
    // object. Resolution 1 means a single cell: four corners and two triangles, opaque black at
    // the first corner and clear at the last.
    const MeshData& mesh = renderer->Mesh->Data();
    EXPECT_EQ(mesh.VertexCount(), 4u);
    EXPECT_EQ(mesh.TriangleCount(), 2u);
    EXPECT_EQ(mesh.Colors.front(), Black);
    EXPECT_EQ(mesh.Colors.back().a, 0);
    EXPECT_LT(mesh.Normals[0].z, 0);
}
