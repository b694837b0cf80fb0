/*
 * Puts boxes, meshes and jointed bodies on a stage, runs physics steps and checks where they come
 * to rest and how fast they move. Block makes an object with a collider, Crate one with a body as
 * well, and Steps advances the simulation by 0.02 s a step, which the expected speeds and
 * distances rely on. Many tests first let bodies fall asleep, because a change that fails to wake
 * them shows only then. Settings such as ignored layers and the time scale are shared, so tests
 * that alter them set them back.
 */
#include "engine/physics/Joint.h"
#include "engine/physics/Touch.h"
#include "tests/Journal.h"
#include "tests/engine/physics/Stage.h"

using namespace engine;

class Bodies : public Stage {
protected:
    // The top face lies at y = 0, so a crate of 1 m rests at 0.5.
    static Ref<SceneObject> Ground() { return Block({0, -0.5f, 0}, {100, 1, 100}); }
};

// Takes the table away in seven ways under two sleeping crates. Both must notice, though only the
// lower one touches the table.
TEST_F(Bodies, SleepUntilTheirSupportGoes) {
    struct Row {
        const char* How;
        void (*Take)(const Ref<SceneObject>& table);
    };
    for (const Row& row :
         {Row{"destroyed", [](const Ref<SceneObject>& table) { DestroyNow(table); }},
          Row{"switched off", [](const Ref<SceneObject>& table) { table->SetActive(false); }},
          Row{"collider off", [](const Ref<SceneObject>& table) { table->Get<Collider>()->SetEnabled(false); }},
          Row{"moved away",
              [](const Ref<SceneObject>& table) {
        // The table is 4 m wide and now begins at x = 7, well clear of the crates.
        table->SetPosition({9, 0, 0});
              }},
          Row{"lowered",
              [](const Ref<SceneObject>& table) {
        // Its top goes from 0.5 down to -0.1, near enough for the crates to land on it again and
        // fall asleep.
        table->SetPosition({0, -0.6f, 0});
              }},
         Row{"scaled", [](const Ref<SceneObject>& table) { table->SetLocalScale(0.f); }},
         Row{"ignored", [](const Ref<SceneObject>& table) { table->SetLayer(5); }}}) {
        SCOPED_TRACE(row.How);
        // The table joins layer 5 only in the last row, so that row alone depends on this.
        Physics::SetLayersCollide(0, 5, false);
        const Ref<SceneObject> table = Block({0, 0, 0}, {4, 1, 4});
        const Ref<RigidBody> cup = Crate({0, 0.8f, 0}, Vec3(0.5f)), saucer = Crate({0, 1.3f, 0}, Vec3(0.5f));
        Steps(250);
        // The top of the table is at 0.5 and half the cup is 0.25.
        EXPECT_NEAR(cup->Object()->Position().y, 0.75f, 0.01f);
        ASSERT_TRUE(cup->IsAsleep() && saucer->IsAsleep());
        row.Take(table);
        // Ten steps are 0.2 s, in which a free body falls about 0.2 m: the cup from 0.75 to
        // roughly 0.55.
        Steps(10);
        EXPECT_LT(cup->Object()->Position().y, 0.7f);
        EXPECT_LT(saucer->Object()->Position().y, 1.2f);
        if (row.How == std::string_view("lowered")) {
            Steps(250);
            EXPECT_TRUE(cup->IsAsleep()) << "once it rests again";
        }
        // The rows share one test, so the scene has to be emptied by hand before the next table is
        // built.
        TearDown();
    }
    Physics::SetLayersCollide(0, 5, true);

    // The same when what goes is a body itself, or one collider of it.
    Ground();
    const Ref<RigidBody> low = Crate({0, 0.5f, 0}), high = Crate({0, 1.5f, 0});
    // The tray has no body of its own and so is a second collider of the low crate, 2 m to the
    // side.
    const Ref<SceneObject> tray = Block({2, 0.5f, 0}, Vec3(1), low->Object());
    const Ref<RigidBody> onTray = Crate({2, 1.5f, 0});
    const auto height = [](const Ref<RigidBody>& body) { return body->Object()->Position().y; };
    Steps(200);
    ASSERT_TRUE(high->IsAsleep() && onTray->IsAsleep());
    // Only the crate on the tray may fall; the one that stands on the low crate itself keeps its
    // place.
    tray->SetActive(false);
    Steps(60);
    EXPECT_NEAR(height(onTray), 0.5f, 0.02f);
    EXPECT_NEAR(height(high), 1.5f, 0.02f);
    Steps(200);
    DestroyNow(low->Object());
    Steps(60);
    EXPECT_NEAR(height(high), 0.5f, 0.02f);
}

TEST_F(Bodies, ArePushedAsMeant) {
    struct Row {
        Push Kind;
        float Light, Heavy;  ///< Speed after one step.
    };
    // The four kinds differ in whether time and mass count. A push of 10 on a mass of 10 gives 10
    // × 0.02 / 10 = 0.02 as a force, 10 / 10 = 1 as an impulse, 10 × 0.02 = 0.2 as an acceleration
    // and 10 as a change of velocity.
    for (const Row& row : {Row{Push::Force, 0.2f, 0.02f}, Row{Push::Impulse, 10, 1},
                           Row{Push::Acceleration, 0.2f, 0.2f}, Row{Push::VelocityChange, 10, 10}})
        for (const float mass : {1.f, 10.f}) {
            const Ref<RigidBody> body = Crate({0, 0, 0});
            body->UsesGravity = false;
            body->Mass = mass;
            body->AddForce({10, 0, 0}, row.Kind);
            Steps(1);
            const float speed = mass == 1 ? row.Light : row.Heavy;
            EXPECT_NEAR(body->Velocity().x, speed, speed * 1e-3f) << int(row.Kind) << ' ' << mass;
            // Without a further push the speed must stay the same: a force lasts for one step and
            // is then used up.
            Steps(1);
            EXPECT_NEAR(body->Velocity().x, speed, speed * 1e-3f) << "once only";
            DestroyNow(body->Object());
        }
    // At a point it pushes with the body's mass behind it and turns it: half a metre off the middle of a cube of one.
    const Ref<RigidBody> body = Crate({0, 0, 0});
    body->UsesGravity = false;
    body->Mass = 7;
    body->AngularDamping = 0;
    // The inertia of a unit cube is a sixth of its mass, so half a metre of leverage gives 0.5 × 6
    // = 3 radians per second, whatever the mass. At the point itself that adds 3 × 0.5 = 1.5 to
    // the speed of 1. The results can be read without a step.
    body->AddForceAt({1, 0, 0}, {0, 0.5f, 0}, Push::VelocityChange);
    ExpectNear(body->Velocity(), {1, 0, 0});
    ExpectNear(body->AngularVelocity(), {0, 0, -3});
    ExpectNear(body->VelocityAt({0, 0.5f, 0}), {2.5f, 0, 0});
}

TEST_F(Bodies, CanBePushedByHooksThatRunBeforeTheirOwn) {
    struct Charge : Component {
        // Runs on the parent before the hooks of the body below it, so the push reaches a body
        // that is not set up yet and must be kept until it is. The dud switches itself off here,
        // and its body never gets that far.
        void OnEnabled() override {
            Object()->FirstInChildren<RigidBody>()->AddForce({5, 0, 0}, Push::VelocityChange);
            if (Object()->Name == "dud") Object()->SetActive(false);
        }
    };
    const Ref<SceneObject> bomb = Empty();
    // Switched off before the component is added, so the hook does not run on the original. The
    // copies start switched off too, which leaves time to name the dud.
    bomb->SetActive(false);
    bomb->Add<Charge>();
    Block({0, 0, 0}, Vec3(1), bomb)->Add<RigidBody>();
    const Ref<SceneObject> copy = Instantiate(bomb), dud = Instantiate(bomb);
    dud->Name = "dud";
    copy->SetActive(true);
    dud->SetActive(true);
    Steps(1);
    EXPECT_NEAR(copy->FirstInChildren<RigidBody>()->Velocity().x, 5, 0.01f);
    DestroyNow(dud);  // its body's own hooks never ran
    Steps(1);
}

TEST_F(Bodies, FlyFromExplosionsByDistance) {
    // The distance counts to the nearest face of the crate, not to its middle: at 2.5 the face is
    // 2 m away, which leaves 1 - 2 / 5 = 0.6 of the speed, and at 5.5 it is just out of reach.
    for (const auto& [distance, speed] : {std::pair{0.f, 10.f}, {2.5f, 6.f}, {5.5f, 0.f}}) {
        const Ref<RigidBody> body = Crate({distance, 0, 0});
        body->AddExplosion(10, {0, 0, 0}, 5, 0, Push::VelocityChange);
        EXPECT_NEAR(glm::length(body->Velocity()), speed, 1e-3f) << distance;
        DestroyNow(body->Object());
    }
    const Ref<RigidBody> body = Crate({3, 0, 0});
    // The lift of 3 moves the centre to y = -3. From there the crate is 3 m across and 3 m up, so
    // both parts of its velocity are equal.
    body->AddExplosion(10, {0, 0, 0}, 0, 3, Push::VelocityChange);
    const Vec3 velocity = body->Velocity();
    EXPECT_NEAR(velocity.x, velocity.y, 1e-3f) << "from three metres below";
}

TEST_F(Bodies, KinematicOnesGoOnlyWhereTheyAreSent) {
    Ground();
    const Ref<RigidBody> lift = Crate({0, 0.1f, 0}, {4, 0.2f, 4});
    lift->IsKinematic = true;
    // Neither push may move the lift now, nor be saved up for the moment when it stops being
    // kinematic.
    lift->AddForce({100, 0, 0}, Push::VelocityChange);
    lift->AddForce({100, 0, 0}, Push::Force);
    const Ref<RigidBody> rider = Crate({0, 0.7f, 0});
    Steps(200);
    EXPECT_TRUE(rider->IsAsleep());
    EXPECT_EQ(lift->Object()->Position(), Vec3(0, 0.1f, 0));
    for (int i = 1; i <= 50; ++i) {
        // 0.04 m in a step of 0.02 s makes 2 m/s, which the rider has to take on as well. He was
        // asleep and must be woken by the lift.
        lift->MoveTo({0, 0.1f + float(i) * 0.04f, 0});
        Steps(1);
        EXPECT_NEAR(lift->Object()->Position().y, 0.1f + float(i) * 0.04f, 1e-5f);
    }
    EXPECT_NEAR(lift->Velocity().y, 2, 0.01f);
    EXPECT_NEAR(rider->Object()->Position().y, 2.7f, 0.05f);
    EXPECT_NEAR(rider->Velocity().y, 2, 0.1f);

    // Setting the position is a jump and leaves no velocity behind, unlike MoveTo, which covers
    // the way within a step.
    lift->Object()->SetPosition({0, 0.5f, 0});
    EXPECT_EQ(lift->Velocity(), Vec3(0)) << "set, not moved";
    lift->IsKinematic = false;
    Steps(1);
    // One step of gravity alone gives about 0.2; the old pushes would have given 100.
    EXPECT_LT(glm::length(lift->Velocity()), 0.3f) << "what it heard while kinematic is forgotten";
}

TEST_F(Bodies, FastOnesDontPassThinWalls) {
    struct Listener : Component, ContactListener {
        void OnContactBegan(const Contact& contact) override {
            // One note for the whole flight shows that the contact begins once, and its velocity
            // is the one before the impact, not what is left afterwards.
            Note("met at " + std::to_string(int(std::round(glm::length(contact.Velocity)))));
            ExpectNear(contact.Points[0].Normal, {0, 0, -1}, 0.01f);
        }
    };
    TakeJournal();
    Block({0, 0, 30}, {20, 20, 0.4f});
    const Ref<RigidBody> car = Crate({0, 0, 0}, {1.8f, 1.4f, 4.5f});
    car->UsesGravity = false;
    car->IsFast = true;
    car->Object()->Add<Listener>();
    // At 100 m/s the car covers 2 m in a step, five times the thickness of the wall. Its nose is
    // 2.25 m ahead of its middle, so it has to stop at about z = 27.5.
    car->SetVelocity({0, 0, 100});
    Steps(50);
    EXPECT_LT(car->Object()->Position().z, 28);
    EXPECT_EQ(TakeJournal(), "met at 100");
}

TEST_F(Bodies, LieOnMeshesAndCanBeOne) {
    const Ref<SceneObject> ground = Empty({0, 1, 0});
    ground->SetLocalScale({10, 1, 10});
    ground->Add<MeshCollider>()->SetMesh(Floor(2));
    MeshData pyramid;
    pyramid.Positions = {{-1, 0, -1}, {1, 0, -1}, {1, 0, 1}, {-1, 0, 1}, {0, 2, 0}};
    // Four sides and two triangles for the base, which closes the shape.
    pyramid.Corners = {0, 1, 4, 1, 2, 4, 2, 3, 4, 3, 0, 4, 0, 2, 1, 0, 3, 2};
    const Ref<SceneObject> rock = Empty({3, 1.5f, 3});
    const Ref<MeshCollider> hull = rock->Add<MeshCollider>();
    hull->SetMesh(std::make_shared<const MeshData>(std::move(pyramid)));
    hull->SetConvex(true);
    const Ref<RigidBody> stone = rock->Add<RigidBody>(), crate = Crate({0, 2, 0});
    const Ref<CharacterCapsule> hero = Walker({-3, 1.5f, 0});
    for (int i = 0; i < 250; ++i) {
        Steps(1);
        // 250 moves of 0.02 m carry him 5 m along z. The downward part first brings him to the
        // ground at y = 1 and then only presses him onto it.
        hero->Move({0, -0.02f, 0.02f});
    }
    ExpectNear(rock->Position(), {3, 1, 3}, 0.03f);
    ExpectNear(crate->Object()->Position(), {0, 1.5f, 0}, 0.01f);
    ExpectNear(hero->Object()->Position(), {-3, 1, 5}, 0.01f);
    EXPECT_TRUE(stone->IsAsleep() && crate->IsAsleep());
    // A pyramid has its centre of mass a quarter of the way up, here 2 / 4 = 0.5 above the ground
    // at 1.
    EXPECT_NEAR(stone->WorldCenterOfMass().y, 1.5f, 0.2f);
}

TEST_F(Bodies, NeverFallThroughTheGround) {
    Ground();
    std::vector<Ref<RigidBody>> shards;
    for (int i = 0; i < 30; ++i) {
        shards.push_back(Crate({float(i % 6) * 2 - 5, 20 + float(i) * 2, float(i / 6) * 2 - 5},
                               {0.1f, 0.05f + float(i) * 0.01f, 0.2f}));
        // The speeds run from 50 to 195 m/s, up to 3.9 m in a step, while the ground is 1 m thick
        // and the thinnest shard 0.05. None of them is marked as fast.
        shards.back()->SetVelocity({0, -50 - float(i) * 5, 0});
    }
    Steps(250);
    for (const Ref<RigidBody>& shard : shards) EXPECT_GT(shard->Object()->Position().y, 0);
}

TEST_F(Bodies, AreShownBetweenTwoSteps) {
    const Ref<RigidBody> body = Crate({0, 0, 0});
    body->UsesGravity = false;
    body->IsInterpolated = true;
    body->SetVelocity({10, 0, 0});
    const SceneObject& object = *body->Object();
    Steps(2);
    for (int i = 0; i < 10; ++i) {
        const float before = object.Position().x;
        FrameLoop::Run(0.007);
        // A step moves the body by 0.2 m, but a frame of 0.007 s must show 0.07, whether it held a
        // step or not.
        EXPECT_NEAR(object.Position().x - before, 0.07f, 1e-4f) << "smoothly, whether or not a step came";
    }
    const float simulated = body->SimulatedPose().Position.x, behind = simulated - object.Position().x;
    // The simulated pose advances in whole steps of 0.2 m. The shown one trails it by one step at
    // most.
    EXPECT_NEAR(simulated / 0.2f, std::round(simulated / 0.2f), 1e-3f);
    EXPECT_TRUE(behind > 0 && behind <= 0.2001f) << behind;
    // The ray passes a millimetre inside the simulated crate's edge and would miss the crate where
    // it is shown.
    EXPECT_TRUE(Physics::CastRay({simulated + 0.499f, 5, 0}, {0, -1, 0})) << "questions meet the simulated pose";

    // Code works with the pose it sees. The shift by 1 m is carried over to the simulated pose, so
    // the distance between the two stays, and the next frame goes on from the new place without
    // sliding over from the old one.
    body->Object()->SetPosition(object.Position() + Vec3(1, 0, 7));
    ExpectNear(body->SimulatedPose().Position, {simulated + 1, 0, 7});
    const float before = object.Position().x;
    FrameLoop::Run(0.001);
    ExpectNear(object.Position(), {before + 0.01f, 0, 7});
}

TEST_F(Bodies, KeepThePosesThatCodeSets) {
    // Values with no exact binary form: converting them to the simulation's pose and back would
    // show in the exact comparisons below.
    const Vec3 position(0.1f, 1 / 3.f, -777.7f);
    const Quat rotation = AngleAxis(33, {1, 2, 3});
    for (const bool kinematic : {true, false}) {
        const Ref<RigidBody> body = Crate({0, 0, 0});
        body->IsKinematic = kinematic;
        body->UsesGravity = false;
        body->IsInterpolated = true;
        Steps(5);
        body->Object()->SetPose({position, rotation});
        EXPECT_EQ(body->Object()->Position(), position);
        // While time stands still, frames go on being shown, and they may not write a pose of
        // their own over the one that was set.
        Time::Scale = 0;
        Steps(3);
        EXPECT_EQ(body->Object()->Position(), position);
        EXPECT_EQ(body->Object()->Rotation(), rotation);
        Time::Scale = 1;
        if (kinematic) Steps(3);
        EXPECT_EQ(body->Object()->Position(), position) << "nothing moved it";
    }
}

TEST_F(Bodies, NestedOnesKeepTheirOwnPlace) {
    const Ref<RigidBody> outer = Crate({0, 0, 0}), inner = Block({0, 5, 0}, Vec3(1), outer->Object())->Add<RigidBody>();
    for (const Ref<RigidBody>& body : {outer, inner}) body->UsesGravity = false;
    // The inner body has to be asleep, since the motion of its parent object could otherwise be
    // put right unnoticed by its own simulation.
    Steps(150);  // asleep
    outer->SetVelocity({1, 0, 0});
    Steps(50);
    EXPECT_NEAR(outer->Object()->Position().x, 1, 0.05f);
    ExpectNear(inner->Object()->Position(), {0, 5, 0});
    // What the simulation does to the outer body leaves the inner one alone, but a position set by
    // code moves children along, here by -1 in x and 10 in z. The step afterwards shows that the
    // inner body has taken this over.
    outer->Object()->SetPosition({0, 0, 10});
    ExpectNear(inner->Object()->Position(), {-1, 5, 10}, 0.05f);
    Steps(1);
    ExpectNear(inner->Object()->Position(), {-1, 5, 10}, 0.05f);
}

TEST_F(Bodies, OwnTheCollidersBelowThem) {
    Ground();
    const Ref<RigidBody> left = Crate({0, 0.5f, 0}), right = Crate({5, 0.5f, 0});
    const Ref<SceneObject> arm = Block({0, 0.5f, 1}, Vec3(1), left->Object());
    const Ref<Collider> box = arm->Get<Collider>();
    EXPECT_TRUE(Physics::CastRay({0, 5, 1}, {0, -1, 0}).Body == left);
    // A collider belongs to the nearest body above it, and a new parent changes that at once,
    // without a step.
    arm->SetParent(right->Object());
    EXPECT_TRUE(Physics::CastRay({0, 5, 1}, {0, -1, 0}).Body == right);
    arm->SetParent(nullptr);
    EXPECT_TRUE(Physics::CastRay({0, 5, 1}, {0, -1, 0}).Body == nullptr);
    EXPECT_TRUE(box->Body() == nullptr);
    arm->SetParent(left->Object());
    // The conversion picks the component alone, not its object. This kind of destruction is put
    // off, hence the step before the questions.
    Destroy(Ref<Component>(left));
    Steps(1);
    EXPECT_TRUE(Physics::CastRay({0, 5, 1}, {0, -1, 0}).Object == arm) << "its body is gone, it is not";
    EXPECT_TRUE(Physics::CastRay({0, 5, 1}, {0, -1, 0}).Body == nullptr);
}

TEST_F(Bodies, FallThroughWhatTheyIgnore) {
    const Ref<SceneObject> ground = Ground();
    const Ref<RigidBody> crate = Crate({0, 0.5f, 0});
    Steps(20);
    const Ref<Collider> a = ground->Get<Collider>(), b = crate->Object()->Get<Collider>();
    Steps(150);
    ASSERT_TRUE(crate->IsAsleep());
    // The crate sleeps on the ground and has to be woken by this. Half a second of free fall is
    // about 1.2 m, far below the -0.3 that is asked for.
    Physics::IgnorePair(a, b);
    Steps(25);
    EXPECT_LT(crate->Object()->Position().y, -0.3f);
    // The colliders are named the other way round than before: a pair has no order.
    Physics::IgnorePair(b, a, false);
    crate->Object()->SetPosition({0, 0.6f, 0});
    // Otherwise it would arrive with the speed of its fall.
    crate->SetVelocity(Vec3(0));
    Steps(50);
    EXPECT_NEAR(crate->Object()->Position().y, 0.5f, 0.02f);
}

TEST_F(Bodies, HangFromJointsUntilTheseGo) {
    std::vector<Ref<RigidBody>> chain;
    for (int i = 0; i < 6; ++i) {
        const Ref<RigidBody> link = Block({0.25f + 0.5f * float(i), 10, 0}, {0.4f, 0.1f, 0.1f})->Add<RigidBody>();
        const Ref<Joint> joint = link->Object()->Add<Joint>();
        joint->Anchor = {-0.25f, 0, 0};
        // The first link has nothing connected and so hangs from a fixed point in the world, its
        // own left end at (0, 10, 0). The others hang from the right end of the link before.
        if (i) joint->Connected = chain.back();
        chain.push_back(link);
    }
    Steps(100);
    for (size_t i = 1; i < chain.size(); ++i)
        ExpectNear(chain[i]->Object()->ToWorld({-0.25f, 0, 0}), chain[i - 1]->Object()->ToWorld({0.25f, 0, 0}), 0.03f);
    ExpectNear(chain[0]->Object()->ToWorld({-0.25f, 0, 0}), {0, 10, 0}, 0.03f);
    // The joint of link 4 loses its partner, so links 4 and 5 fall, about 20 m in two seconds. The
    // three that remain are 1.5 m long and cannot hang below 8.5.
    DestroyNow(chain[3]->Object());
    Steps(100);
    EXPECT_LT(chain[4]->Object()->Position().y, 0) << "it fell";
    EXPECT_GT(chain[2]->Object()->Position().y, 8) << "it hangs on";
}

TEST_F(Bodies, TurnInJointsAsFarAsAllowed) {
    for (const auto& [axis, sign] : {std::pair{0, 1.f}, {0, -1.f}, {1, 1.f}, {1, -1.f}, {2, 1.f}, {2, -1.f}}) {
        const Ref<RigidBody> arm = Crate({0, 0, 0});
        arm->UsesGravity = false;
        const Ref<Joint> joint = arm->Object()->Add<Joint>();
        // With both limits at 0 an axis is locked, and only the one under test is opened, from -20
        // to 50 degrees.
        joint->LowerAngles = joint->UpperAngles = Vec3(0);
        joint->LowerAngles[axis] = -20;
        joint->UpperAngles[axis] = 50;
        Vec3 turn(0);
        turn[axis] = sign;
        for (int i = 0; i < 150; ++i) {
            arm->AddTorque(turn * 3.f, Push::Acceleration);
            Steps(1);
        }
        // Comparing a turned vector avoids the two signs a quaternion can have for one rotation.
        // The axis is made positive because the angle already carries the direction.
        ExpectNear(arm->Object()->Rotation() * Vec3(1, 2, 3),
                   AngleAxis(sign > 0 ? 50 : -20, Normalised(glm::abs(turn))) * Vec3(1, 2, 3), 0.1f);
        DestroyNow(arm->Object());
    }
}

TEST_F(Bodies, SurviveAHandlerThatDestroysThem) {
    struct Glass : Component, ContactListener {
        void OnContactBegan(const Contact& contact) override {
            Note("broke");
            DestroyNow(Object());
        }
    };
    TakeJournal();
    Ground();
    // The crates overlap in x and fall on the ground or on each other, so two handlers may run for
    // one contact while their objects are going away.
    for (int i = 0; i < 5; ++i) Crate({float(i) * 0.3f, 0.6f + float(i), 0})->Object()->Add<Glass>();
    Steps(150);
    // One note for each crate: whatever has been destroyed must not be told of another contact.
    EXPECT_EQ(Journal.size(), 5u);
}
