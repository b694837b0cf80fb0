/*
 * Builds small navigation meshes, puts people on them and checks where queries, paths and crowds
 * end up. A NavPlan becomes a mesh on a NavSurface through Lay, Person adds a NavAgent to a new
 * object, and Run moves time on in frames of a sixtieth of a second. Surfaces and agents find each
 * other through the scene, not through a parent, so the fixture has to empty the scene between
 * tests.
 */
#include "engine/FrameLoop.h"
#include "engine/core/Time.h"
#include "engine/navigation/NavAgent.h"
#include "engine/scene/Scene.h"
#include "tests/Cost.h"
#include "tests/Near.h"
#include "tests/engine/navigation/Streets.h"

using namespace engine;

class Walking : public ::testing::Test {
protected:
    // The first root is fetched anew each time because destroying it changes the list. The frame
    // of no length comes after that, so the next test starts with a loop that has already run
    // without these objects.
    void TearDown() override {
        while (!Scene::Roots().empty()) DestroyNow(Scene::Roots().front());
        FrameLoop::Run(0);
        Time::Scale = 1;
    }
    static Ref<SceneObject> Lay(const NavPlan& plan, const Pose& pose = {}) {
        const Ref<SceneObject> ground = NewObject("ground");
        ground->SetPose(pose);
        ground->Add<NavSurface>()->SetMesh(NavMesh::Build(plan));
        return ground;
    }
    /// Bare ground of 40 × 40 m with a wall across, open at one end.
    static NavPlan Yard() {
        // Streets gives one chunk reaching 75 m from the middle, which the factor 20 / 75 shrinks
        // to 20 m. Its pavements would lie outside that, so a single strip replaces them. The wall
        // ends at x = 12 and leaves a gap of 8 m.
        NavPlan plan = Streets(1, 0);
        for (Vec3& corner : plan.Grounds[0].Corners) corner *= 20.f / 75;
        plan.Markings = {{.Outline = Rectangle({-20, 10}, {20, 14}), .Area = Pavement}};
        plan.Obstacles = {{.Outline = Rectangle({-20, -1}, {12, 1})}};
        return plan;
    }
    static Ref<NavAgent> Person(Vec3 at) {
        const Ref<SceneObject> object = NewObject("person");
        object->SetPosition(at);
        return object->Add<NavAgent>();
    }
    static void Run(float seconds) {
        for (float t = 0; t < seconds; t += 1 / 60.f) FrameLoop::Run(1 / 60.);
    }
};

TEST_F(Walking, FindsTheNearestGroundByArea) {
    Lay(Yard());
    ExpectNear(*Navigation::NearestPoint({5, 3, 5}, 10), {5, 0, 5}, 0.05f);
    ExpectNear(*Navigation::NearestPoint({5, 0, 5}, 10, 1 << Pavement), {5, 0, 10}, 0.6f);
    // The edge is at x = 20, but the answer lies about half a metre inside it, where a person has
    // room to stand. It is 80 m away, so a reach of 70 finds nothing.
    ExpectNear(*Navigation::NearestPoint({100, 0, 12}, 200), {19.5f, 0, 12}, 0.6f);
    EXPECT_FALSE(Navigation::NearestPoint({100, 0, 12}, 70));
    EXPECT_FALSE(Navigation::NearestPoint({0, 0, 0}, 200, 1 << 7));
    // The strip is 19 m deep, room enough for a radius of 4, but the yard was laid before this
    // kind was added, and nothing is found.
    EXPECT_FALSE(Navigation::NearestPoint({0, 0, 5}, 10, EveryNavArea,
                                          Navigation::AddAgentKind({.Name = "Giant", .Radius = 4})));
}

TEST_F(Walking, RaysEndAtWalls) {
    Lay(Yard());
    const std::optional<NavHit> wall = Navigation::CastRay({0, 0, 8}, {0, 0, -8});
    ASSERT_TRUE(wall && wall->IsObstacle);
    // The wall's face is at z = 1; the ray already ends where a body would touch it.
    ExpectNear(wall->Point, {0, 0, 1.5f}, 0.6f);
    ExpectNear(wall->Normal, {0, 0, 1}, 0.01f);
    // Through the gap the ray arrives. That too gives a hit, with IsObstacle false and the end of
    // the ray as its point; no value at all means that the start is off the mesh.
    const std::optional<NavHit> free = Navigation::CastRay({16, 0, 8}, {16, 0, -8});
    ASSERT_TRUE(free);
    EXPECT_FALSE(free->IsObstacle);
    ExpectNear(free->Point, {16, 0, -8}, 0.05f);
    EXPECT_FALSE(Navigation::CastRay({0, 5, 8}, {0, 0, -8})) << "in the air";
}

TEST_F(Walking, StandsOnTheFloorWhereARampBegins) {
    // A strip 6 m wide along z whose height runs evenly from high to low. The ramp loses 3 m over
    // 20, so 5 m along it stands at 2.25.
    const auto strip = [](float from, float to, float high, float low) {
        const Vec3 a(-3, high, from), b(-3, low, to), c(3, low, to), d(3, high, from);
        return NavPlan::Ground{{a, b, c, a, c, d}, Road};
    };
    NavPlan pier;
    pier.Grounds = {strip(-20, 0, 3, 3), strip(0, 20, 3, 0)};
    Lay(pier);
    for (const auto& [along, height] : {std::pair{-15.f, 3.f}, {-5, 3}, {-1, 3}, {5, 2.25f}, {10, 1.5f}, {15, 0.75f}})
        EXPECT_NEAR(Navigation::NearestPoint({0, height, along}, 2).value_or(Vec3(0)).y, height, 0.2f) << along;
}

/// In a room high up in a turned building everything is as on the street.
TEST_F(Walking, WorksAtAnyPose) {
    const Ref<SceneObject> room = Lay(Yard(), {{300, 50, -20}, AngleAxis(30, Up)});
    const Ref<NavAgent> person = Person(room->ToWorld({0, 0.2f, 8}));
    ASSERT_TRUE(person->IsOnMesh());
    const Vec3 goal = room->ToWorld({0, 0, -8});
    ASSERT_TRUE(person->SetDestination(goal));
    // Straight through the wall it would be 16 m. By way of its end at x = 12 it is about 14 + 2 +
    // 14 = 30.
    EXPECT_GT(person->RemainingDistance(), 28) << "round the wall";
    Run(14);
    ExpectNear(person->Object()->Position(), goal, 0.05f);
    // The person is no child of the room, yet loses the ground with it. The frames that follow
    // must pass without harm.
    room->SetActive(false);
    EXPECT_FALSE(person->IsOnMesh());
    EXPECT_FALSE(person->SetDestination(goal));
    Run(0.1f);
}

/// Past two hundred posts. He gets as much of it as he can keep in mind, and asks again on his way.
TEST_F(Walking, GoesWaysOfAnyLength) {
    constexpr int Posts = 200;
    constexpr float Apart = 3, Half = Posts * Apart / 2;
    NavPlan plan;
    plan.Grounds = {
        {.Corners = {{-Half, 0, -3}, {-Half, 0, 3}, {Half, 0, 3}, {-Half, 0, -3}, {Half, 0, 3}, {Half, 0, -3}},
         .Area = Road}};
    for (int i = 0; i < Posts; ++i) {
        // Posts block the left and the right half in turn, so the way bends at nearly every one of
        // them and has far more corners than a straight road.
        const float x = (float(i) + 0.5f) * Apart - Half, z = i % 2 ? 1.5f : -1.5f;
        plan.Obstacles.push_back({.Outline = Rectangle({x - 0.3f, z - 1.5f}, {x + 0.3f, z + 1.5f})});
    }
    Lay(plan);
    const Ref<NavAgent> person = Person({1 - Half, 0, 0});
    ASSERT_TRUE(person->SetDestination({Half - 1, 0, 0}));
    // He need not arrive, 598 m away; 2 m of progress show that a way this long is accepted and
    // begun.
    Run(3);
    EXPECT_GT(person->Object()->Position().x, 3 - Half);
}

TEST_F(Walking, BrakesToRestAndFacesItsWay) {
    Lay(Yard());
    const Ref<NavAgent> person = Person({-15, 0, 5});
    person->StoppingDistance = 2;
    float turned = 0;
    for (int i = 0; i < 600; ++i) {
        // Asking for the same goal in each frame must not start the walk over or upset the
        // braking.
        person->SetDestination({10, 0, 5});  // as the game does, again and again
        const Vec3 before = person->Object()->Forward();
        FrameLoop::Run(1 / 60.);
        // Adds up turns in either direction. A single quarter turn makes 90, and any swaying would
        // come on top.
        turned += Angle(before, person->Object()->Forward());
        EXPECT_LT(glm::length(person->Velocity()), 3.51f);
    }
    EXPECT_NEAR(person->Object()->Position().x, 8, 0.05f);
    EXPECT_NEAR(person->RemainingDistance(), 2, 0.05f);
    EXPECT_LT(glm::length(person->Velocity()), 0.05f);
    EXPECT_NEAR(turned, 90, 3) << "no swaying";
}

TEST_F(Walking, ObeysWhoMovesIt) {
    Lay(Yard());
    const Ref<NavAgent> person = Person({0, 30, 5});
    EXPECT_FALSE(person->IsOnMesh());
    EXPECT_FALSE(person->SetDestination({10, 0, 5}));
    person->SetVelocity({1, 0, 0});
    person->Move({1, 0, 0});
    person->DropPath();
    Run(0.1f);
    EXPECT_EQ(person->Object()->Position(), Vec3(0, 30, 5)) << "harmless off the mesh";

    person->Object()->SetPosition({0, 0, 5});
    // After being set down by hand he needs a few frames to find the mesh under him.
    Run(0.05f);
    ASSERT_TRUE(person->SetDestination({-10, 0, 5}));
    person->Move({0.5f, 0, 0});
    ExpectNear(person->Object()->Position(), {0.5f, 0, 5}, 0.01f);
    // A move of 20 m would land beyond the wall; it has to end on this side, whose face is at z =
    // 1.
    person->Move({0, 0, -20});
    EXPECT_GT(person->Object()->Position().z, 1) << "stopped by the wall";
    person->SetStopped(true);
    // The first second lets him come to rest, the next one shows that he stays there. His path is
    // kept, so he can go on later.
    Run(1);
    const Vec3 rest = person->Object()->Position();
    Run(1);
    ExpectNear(person->Object()->Position(), rest, 0.01f);
    EXPECT_TRUE(person->HasPath());
    person->SetStopped(false);
    // He is set down on another spot in the middle of his walk and must still reach the old goal
    // from there.
    person->Object()->SetPosition({10, 0, 12});  // the hero threw him
    Run(10);
    ExpectNear(person->Object()->Position(), {-10, 0, 5}, 0.05f);
    person->DropPath();
    EXPECT_FALSE(person->HasPath());
    EXPECT_EQ(person->RemainingDistance(), 0);
}

TEST_F(Walking, CrowdsPassThroughEachOther) {
    Lay(Yard());
    std::vector<Ref<NavAgent>> people;
    std::vector<Vec3> goals;
    for (int i = 0; i < 60; ++i) {
        const float side = i % 2 ? 1 : -1, lane = 4 + float(i / 2 % 15);
        people.push_back(Person({side * (i < 30 ? 15.f : 17.f), 0, lane}));
        people.back()->Radius = 0.2f;
        // Since 7 and 15 share no factor, the 15 lanes of a row map to 15 different goals: lane 1
        // goes to 7, lane 2 to 14, lane 3 to 6. The two rows swap depth, so no two people want the
        // same place.
        goals.push_back({-side * (i < 30 ? 17.f : 15.f), 0, 4 + float(i / 2 * 7 % 15)});
        people.back()->SetDestination(goals.back());
    }
    float closest = 100;
    for (int frame = 0; frame < 60 * 20; ++frame) {
        FrameLoop::Run(1 / 60.);
        for (size_t i = 0; i < people.size(); ++i)
            for (size_t k = 0; k < i; ++k)
                closest = std::min(closest, Distance(people[i]->Object()->Position(), people[k]->Object()->Position()));
    }
    // Two radii make 0.4 m, so a little squeezing is allowed but no walking through one another.
    EXPECT_GT(closest, 0.25f);
    for (size_t i = 0; i < people.size(); ++i) ExpectNear(people[i]->Object()->Position(), goals[i], 0.1f);
}

TEST_F(Walking, CostsLittleInACity) {
    Lay(Streets(8, 10));
    ExpectCost("the nearest pavement within 200 m",
               CostOf(
                   2000,
                   [] {
        // Eight chunks reach 600 m from the middle, so the questions stay over the city. The
        // height of 30 m counts towards the reach of 200.
        Navigation::NearestPoint({Random::Range(-550.f, 550.f), 30, Random::Range(-550.f, 550.f)}, 200, 1 << Pavement);
                   }),
               20);
}
