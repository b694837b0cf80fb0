/*
 * Drives a character capsule through small built scenes and checks where it ends up, what it
 * reports and how fast it says it moves. Blocks are given by centre and full size, and the
 * expected numbers follow from their faces and from a capsule 0.7 wide and 1.8 high. Most scenes
 * move the capsule directly, without running frames, so a move has to see the scene as it is at
 * that moment.
 */
#include "engine/physics/Touch.h"
#include "tests/Journal.h"
#include "tests/engine/physics/Stage.h"

#include <random>

using namespace engine;

class Character : public Stage {
protected:
    /// Walks like the hero: along, and pressed to the ground.
    static void Walk(const Ref<CharacterCapsule>& capsule, Vec3 velocity, float seconds) {
        // At each step of 0.02 the downward part is 0.14, which holds the capsule to the ground on
        // its way down slopes and steps.
        for (float t = 0; t < seconds; t += 0.02f) capsule->Move((velocity + Vec3(0, -7, 0)) * 0.02f);
    }
    static Vec3 Feet(const Ref<CharacterCapsule>& capsule) { return capsule->Object()->Position(); }
    static Ref<SceneObject> Ground() { return Block({0, -0.5f, 0}, {200, 1, 200}); }
};

TEST_F(Character, WalksThroughAWallSwitchedOffInTheSameCall) {
    const Ref<SceneObject> wall = Block({0, 0, 3}, {10, 10, 0.3f});
    const Ref<CharacterCapsule> hero = Walker({0, 0, 0});
    hero->Move({0, 0, 6});
    // The near face is at 3 - 0.15 = 2.85. The radius of 0.35 and a margin of 0.02 leave the feet
    // at 2.48, and the next move of 3 ends at 5.48 because the wall is off.
    EXPECT_NEAR(Feet(hero).z, 3 - 0.15f - 0.35f - 0.02f, 0.002f);
    wall->SetActive(false);
    hero->Move({0, 0, 3});
    wall->SetActive(true);
    EXPECT_NEAR(Feet(hero).z, 5.48f, 0.002f);
    hero->Move({0, 0, -6});
    // The wall is solid again from behind: its far face at 3.15 plus the radius gives 3.5.
    EXPECT_GT(Feet(hero).z, 3.5f);
    Physics::IgnorePair(wall->Get<Collider>(), hero);
    hero->Move({0, 0, -3});
    EXPECT_LT(Feet(hero).z, 1) << "they ignore each other";
}

TEST_F(Character, ClimbsWhatIsLowOrFlatEnough) {
    Ground();
    struct Row {
        const char* What;
        float Step, Slope;
        bool Climbs;
    };
    // The steps lie on both sides of the StepHeight of 0.35 set below, and the slopes of 40 and 52
    // degrees on both sides of what can be walked.
    for (const Row& row : {Row{"kerb", 0.15f, 0, true}, Row{"stair", 0.34f, 0, true}, Row{"crate", 0.5f, 0, false},
                           Row{"ramp", 0, 40, true}, Row{"cliff", 0, 52, false}}) {
        SCOPED_TRACE(row.What);
        // The top of a step is at exactly row.Step and its front at z = 2. The walk covers 3 * 1.5
        // = 4.5, so passing 4.3 means that the step cost almost no way.
        const Ref<SceneObject> obstacle =
            row.Step > 0 ? Block({0, row.Step - 2, 6}, {4, 4, 8}) : Block({0, 0, 0}, {4, 4, 20});
        if (row.Slope > 0) obstacle->SetPose({{0, 0, 2.5f}, AngleAxis(-row.Slope, Right)});
        // Sinks the tilted block by half its height along its own up, so that its upper face
        // passes through ground level at z = 2.5.
        if (row.Slope > 0) obstacle->Translate(obstacle->Up() * -2.f);
        const Ref<CharacterCapsule> hero = Walker({0, 0, 0});
        hero->StepHeight = 0.35f;
        Walk(hero, {0, 0, 3}, 1.5f);
        if (row.Climbs)
            EXPECT_GT(Feet(hero).z, row.Slope > 0 ? 3 : 4.3f);
        else
            EXPECT_LT(Feet(hero).y, 0.1f);
        if (row.Step > 0 && row.Climbs) EXPECT_NEAR(Feet(hero).y, row.Step, 0.01f);
        // Both go at once, or the next row would start among the remains of this one.
        DestroyNow(hero->Object());
        DestroyNow(obstacle);
    }
}

TEST_F(Character, WalksOutOfWhatHoldsHimButNotThroughTheFloor) {
    Ground();
    Block({0, 2, 0}, {6, 4, 6});  // a building that appeared around him
    Block({0, 2, 4}, {6, 4, 2});  // and its neighbour, wall to wall
    Block({0, 2, -12}, {6, 4, 2});
    const Ref<CharacterCapsule> hero = Walker({0, 0, 0});
    // He starts inside the first building, which ends at z = 3 and touches the neighbour that ends
    // at 5. A walk of 12 must lead out of both, while the floor he is pressed against stays solid.
    Walk(hero, {0, 0, 4}, 3);
    EXPECT_GT(Feet(hero).z, 7);
    EXPECT_NEAR(Feet(hero).y, 0, 0.01f);
    Walk(hero, {0, 0, -4}, 3);
    EXPECT_GT(Feet(hero).z, 5) << "from outside it is a wall";
    // Half in a wall he gets out of it, and not deeper in.
    hero->Object()->SetPosition({0, 0, -10.8f});
    // The wall's face is at -11 and the capsule reaches to -11.15, so it overlaps by 0.15. Moving
    // inwards is refused, moving outwards goes the full way.
    hero->Move({0, 0, -1});
    EXPECT_NEAR(Feet(hero).z, -10.8f, 0.001f);
    hero->Move({0, 0, 1});
    EXPECT_NEAR(Feet(hero).z, -9.8f, 0.001f);
    Block({0, 1, -10}, {2, 1, 2})->SetLayer(10);
    Walk(hero, {0, 0, -4}, 1);
    EXPECT_GT(Feet(hero).z, -11) << "a drone that flies into him opens no wall";
}

TEST_F(Character, StandsUprightAndTellsWhatItTouched) {
    struct Ears : Component, CapsuleListener {
        void OnCapsuleTouched(const CapsuleTouch& touch) override {
            Note(touch.Other->Object()->Name);
            // Moves the capsule from within the callback of its own move. The journal expected
            // below has each name once, so this inner move must not report the wall again.
            if (touch.Other->Object()->Name == "wall") Object()->Get<CharacterCapsule>()->Move({0, 0, -1});
        }
    };
    Journal.clear();
    Ground()->Name = "ground";
    Block({0, 0, 3}, {10, 10, 1})->Name = "wall";
    const Ref<CharacterCapsule> hero = Walker({0, 0.03f, 0});
    hero->Object()->Add<Ears>();
    hero->Object()->SetRotation(AngleAxis(90, Forward) * AngleAxis(30, Up));
    hero->SetCenter({0.92f, 0, 0});
    // The object lies on its side, yet the bounds stay 1.8 high and 0.7 wide. A capsule that
    // turned with it would swap the two.
    EXPECT_NEAR(hero->WorldBounds().Size().y, 1.8f, 1e-4f);
    EXPECT_NEAR(hero->WorldBounds().Size().x, 0.7f, 1e-4f);
    hero->Move({0, -0.1f, 5});
    EXPECT_EQ(TakeJournal(), "ground, wall");

    struct Runner : Component {
        void OnFrame() override { Object()->Get<CharacterCapsule>()->Move({0, 0, -0.5f}); }
    };
    hero->Object()->Add<Runner>();
    FrameLoop::Run(0.1f);
    // A move of -0.5 within a frame of 0.1 makes a speed of -5. With time stopped the speed must
    // read exactly zero.
    EXPECT_NEAR(hero->Velocity().z, -5, 0.01f);
    Time::Scale = 0;
    FrameLoop::Run(0.1f);
    EXPECT_EQ(hero->Velocity(), Vec3(0));
}

TEST_F(Character, NeverPassesAWall) {
    std::mt19937 random(11);
    auto number = [&](float from, float to) { return std::uniform_real_distribution<float>(from, to)(random); };
    Block({0, -0.5f, 0}, {30, 1, 30});
    for (const float side : {-1.f, 1.f}) {
        // The inner faces are at 15, so with a radius of 0.35 the feet can get to 14.65 at most,
        // just inside the limit of 14.7 checked below.
        Block({side * 15.25f, 5, 0}, {0.5f, 11, 31});
        Block({0, 5, side * 15.25f}, {31, 11, 0.5f});
    }
    Block({0, 10.2f, 0}, {31, 0.5f, 31});
    for (int i = 0; i < 25; ++i) {
        const Ref<SceneObject> rock = Block({number(-12, 12), number(0, 5), number(-12, 12)},
                                            {number(0.3f, 5), number(0.2f, 5), number(0.3f, 5)});
        rock->SetRotation(FromEuler(number(0, 360), number(0, 360), number(0, 360)));
    }
    const Ref<CharacterCapsule> hero = Walker({0, 5, 0});
    for (int i = 0; i < 6000; ++i) {
        // Every third move may be up to 4 along each axis, far more than the 0.5 of a wall, so a
        // capsule tested just at the end of its move would jump through.
        const float speed = i % 3 ? number(0, 0.2f) : number(0, 4);
        hero->Move(Vec3(number(-1, 1), number(-1, 1), number(-1, 1)) * speed);
        const Vec3 at = Feet(hero);
        ASSERT_TRUE(std::abs(at.x) < 14.7f && std::abs(at.z) < 14.7f && at.y > -0.01f && at.y < 9) << i;
    }
}
