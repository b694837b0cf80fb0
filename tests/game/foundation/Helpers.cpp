/*
 * Goes through small helpers for numbers, geometry, text, lists and fades, mostly with fixed
 * inputs and worked results. The emphasis is on the edges: empty lists, ties, lines without
 * length, values past the end and enums with gaps. Where a result is random, a loop checks a bound
 * that must hold for every draw. Only the ring of torches and the fade need scene objects, which
 * they destroy again.
 */
#include "game/foundation/helpers/EnumExtensions.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/foundation/helpers/RandomExtensions.h"
#include "game/foundation/helpers/RingSpawnUtils.h"
#include "game/foundation/tables/GameConstants.h"

#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "tests/Journal.h"
#include "tests/Near.h"

#include <cmath>

using namespace game;
using namespace game::GameUtils;

TEST(Helpers, Numbers) {
    // 270 is folded to −90; the flag decides whether the sign is kept.
    EXPECT_EQ(ExactEulerAngles(270, false), 90);
    EXPECT_EQ(ExactEulerAngles(270, true), -90);
    EXPECT_EQ(ExactEulerAngles(180, false), 180);
    // Rounds to steps of 1/2: 1.26 × 2 = 2.52 goes to 3 and so to 1.5. The tie 0.25 × 2 = 0.5 goes
    // to 0.
    EXPECT_EQ(RoundVector({0.25f, 1.26f, -0.74f}, 2), Vec3(0, 1.5f, -0.5f));
    int index = 0;
    for (const int value : {0, 1, 2, 4, 8}) EXPECT_EQ(PowerOfTwoToIndex(value), index++);
    EXPECT_EQ(PowerOfTwoToIndex(3), 2);
    for (int i = 0; i < 100; ++i) {
        int last = 1;
        EXPECT_EQ(RandomInt(last, 0, 2) % 2, 0);  // 0, or 2 in place of another 1
        EXPECT_GE(std::abs(RandomViewportCorner() - 0.5f), 0.2f);
    }
    EXPECT_EQ(GameConstants::SmoothUCurve.At(0.5f), 1);
    EXPECT_EQ(GameConstants::SmoothUCurve.At(1), 0);
}

TEST(Helpers, AnArrowSitsWhereTheWayToItsTargetLeavesTheScreen) {
    const Vec3 center{960, 540, 0};
    const Vec2 bounds{900, 500};
    struct Case {
        Vec3 Target;
        Vec2 Place;
        float Angle;
    };
    for (const Case& c : {
             Case{{960, 5000, 1}, {960, 1040}, 0}, Case{{5000, 540, 1}, {1860, 540}, -90},
             Case{{-5000, 540, 1}, {60, 540}, 90}, Case{{960 + 4000, 540 + 4000, 1}, {1460, 1040}, -45},
             Case{{960 + 4000, 540 - 1000, 1}, {1860, 315}, -104.036f},
             Case{{960 - 400, 540, -1}, {1860, 540}, -90},  // behind him on the right
         }) {
        const ArrowIndicator arrow = GetArrowIndicatorPositionAndAngle(c.Target, center, bounds);
        ExpectNear(arrow.Position, Vec3(c.Place, 0), 0.01f);
        // DeltaAngle compares directions, so a result that is off by a full turn still passes.
        EXPECT_NEAR(DeltaAngle(Degrees(arrow.Angle), c.Angle), 0, 0.01f);
    }
}

TEST(Helpers, WhatIsNearest) {
    const std::vector<Vec3> points{{3, 0, 0}, {1, 0, 0}, {-1, 0, 0}};
    // The points at 1 and −1 are equally near; the earlier one wins.
    EXPECT_EQ(NearestPositionIndex(Vec3(0), points), 1);
    EXPECT_EQ(NearestPositionIndex(Vec3(0), {}), -1);
    EXPECT_EQ(NearestPosition({7, 7, 7}, {}), Vec3(7));

    const auto at = [](float x) { return ToMatrix({{x, 0, 0}, NoRotation}); };
    const std::vector<Mat4> places{at(4), at(2), at(3), at(-2), at(9)};
    EXPECT_EQ(GetTop3NearestMatrix4x4(places, Vec3(0)), (std::array{at(2), at(-2), at(3)}));
    // With fewer than three places the rest is filled with the identity matrix.
    EXPECT_EQ(GetTop3NearestMatrix4x4(std::span(places).first(2), Vec3(0)), (std::array{at(2), at(4), Mat4(1)}));

    EXPECT_EQ(GetClosestPointOnFiniteLine({5, 1, 0}, {0, 0, 0}, {2, 0, 0}), Vec3(2, 0, 0));
    // A line whose ends coincide has no direction to project on and yields its start.
    EXPECT_EQ(GetClosestPointOnFiniteLine({5, 1, 0}, {1, 1, 1}, {1, 1, 1}), Vec3(1));
    EXPECT_EQ(ClosestPointOnVerticalCylinder({5, 9, 0}, Vec3(0), 2, 1), Vec3(1, 2, 0));
    EXPECT_EQ(ClosestPointOnVerticalCylinder({0.5f, 1, 0.5f}, Vec3(0), 2, 1), Vec3(0.5f, 1, 0.5f));
}

TEST(Helpers, Ways) {
    EXPECT_EQ(ParabolaLerp(Vec3(0), {2, 0, 0}, 3, 0.5f), Vec3(1, 3, 0));
    // Past the end x stays at 2 while the arc goes on falling: 4 × 3 × 1.5 × (1 − 1.5) = −9.
    EXPECT_EQ(ParabolaLerp(Vec3(0), {2, 0, 0}, 3, 1.5f), Vec3(2, -9, 0));
    EXPECT_TRUE(GetSpreadDirections(-1).empty());
    ExpectNear(GetSpreadDirections(1)[0], Slerp(Forward, -Up, 0.15f), 0.03f);
    Vec3 sum{0};
    for (const Vec3& way : GetSpreadDirections(200)) {
        EXPECT_NEAR(glm::length(way), 1, 1e-4f);
        sum += way / 200.f;
    }
    // A short mean shows that the ways spread to all sides; its negative y shows that they lean
    // downwards.
    EXPECT_LT(glm::length(sum), 0.3f);
    EXPECT_LT(sum.y, -0.05f);

    const Ref<SceneObject> prefab = NewTemplate("torch");
    for (const Ref<SceneObject>& torch :
         RingSpawnUtils::SpawnCircularRing(prefab, FromEuler(0, 180, 0), 4, {5, 0, 0}, 2)) {
        EXPECT_NEAR(Distance(torch->Position(), {5, 0, 0}), 2, 1e-4f);
        ExpectNear(torch->Position() + torch->Forward() * 2.f, {5, 0, 0});
        DestroyNow(torch);
    }
}

TEST(Helpers, Texts) {
    EXPECT_EQ(AddSpaceBeforeCapital("HelloWorld ABC"), "Hello World A B C");
    EXPECT_EQ(EnumExtensions::ToSpacedString(StaticRendererType::FireHydrant), "Fire Hydrant");
    EXPECT_EQ(ToSafeFileName(" a/b:c.txt. "), "a_b_c.txt");
    EXPECT_EQ(ToSafeFileName(". . ."), "unnamed");
    // The cut falls after 100 characters, not bytes: the ä takes two bytes in UTF-8 and must not
    // be split.
    EXPECT_EQ(ToSafeFileName(std::string(99, 'x') + "äöü"), std::string(99, 'x') + "ä");
}

TEST(Helpers, Lists) {
    using namespace RandomExtensions;
    std::vector<char> letters{'A', 'B', 'C', 'D'}, more = letters;
    Move(letters, 0, 2);
    EXPECT_EQ(letters, (std::vector{'B', 'C', 'A', 'D'}));
    Move(letters, 2, 0);
    EXPECT_EQ(letters, (std::vector{'A', 'B', 'C', 'D'}));
    Move(letters, 0, 4);
    // Here 2 is a place in the list before the removal, so 'A' lands in front of 'C' at index 1.
    // Move takes the index after the removal.
    MoveItem(more, 'A', 2);
    EXPECT_EQ(more, (std::vector{'B', 'A', 'C', 'D'}));

    EXPECT_EQ(ArrayRemoveFraction(letters, 0.5f).size(), 2u);
    // The number removed is rounded with ties to even: 2.5 becomes 2 and leaves 3 of 5, 1.5
    // becomes 2 and leaves 1 of 3.
    EXPECT_EQ(ArrayRemoveFraction(std::vector<int>(5), 0.5f).size(), 3u);
    EXPECT_EQ(ArrayRemoveFraction(std::vector<int>(3), 0.5f).size(), 1u);

    enum class Mood { Calm, Cross = 4, Merry };
    EXPECT_EQ(Next(Mood::Calm), Mood::Cross);
    EXPECT_EQ(Next(Mood::Merry), Mood::Calm);
    for (int i = 0; i < 20; ++i) EXPECT_NE(RandomExcept(Mood::Cross), Mood::Cross);
    enum class Lonely { Only };
    // With no other value to choose from, the excluded one comes back rather than an endless
    // search.
    EXPECT_EQ(RandomExcept(Lonely::Only), Lonely::Only);
}

TEST(Helpers, AFadeRunsOnWhileTheGameIsPaused) {
    const Ref<SceneObject> panel = NewObject("panel");
    const Ref<CanvasGroup> group = panel->Add<CanvasGroup>();
    Time::Scale = 0;
    panel->StartRoutine(CanvasFaderCoroutine(group, true, 2));
    EXPECT_FALSE(group->BlocksPointers);
    RunFrames(2);
    // The 2 is a speed: 0.2 per frame of 0.1 s. The tolerance allows one frame more or less around
    // three steps.
    EXPECT_NEAR(group->Alpha, 0.4f, 0.21f);
    RunFrames(5);
    EXPECT_EQ(group->Alpha, 0);
    panel->StartRoutine(CanvasFaderCoroutine(group, false, 2));
    EXPECT_TRUE(group->Interactable);
    Time::Scale = 1;
    DestroyNow(panel);
}
