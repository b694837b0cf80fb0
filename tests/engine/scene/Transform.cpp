/*
 * Checks poses, scales and parents of scene objects through the values they give back, and the
 * MoveWatch that reports changes to them. World values are expected to follow a change above at
 * once; no test here runs a frame. Objects are built in small chains and destroyed by their
 * topmost parent, which takes the rest with it.
 */
#include "engine/core/Random.h"
#include "engine/scene/SceneObject.h"

#include "tests/Near.h"

using namespace engine;

TEST(Transform, ReadsBackWhatWasSetBitByBitBelowIdentityParents) {
    const auto parent = NewObject("parent"), child = NewObject("child", parent);
    RandomSource random(3);
    for (int i = 0; i < 1000; ++i) {
        const Vec3 position = random.InSphere() * 5000.f;
        const Quat rotation = random.Rotation();
        child->SetPose({position, rotation});
        ASSERT_EQ(child->Position(), position);
        ASSERT_EQ(child->Rotation(), rotation);
    }
    DestroyNow(parent);
}

TEST(Transform, EverythingBelowFollowsAtOnce) {
    const auto ship = NewObject("ship"), mast = NewObject("mast", ship), flag = NewObject("flag", mast);
    mast->SetLocalPosition({0, 10, 0});
    flag->SetLocalPosition({0, 0, 1});
    ExpectNear(flag->Position(), {0, 10, 1});
    // A yaw of 90 degrees turns +z into +x, so (0, 10, 1) becomes (1, 10, 0); the scale of 2 below
    // then doubles it.
    ship->SetEulerAngles({0, 90, 0});
    ExpectNear(flag->Position(), {1, 10, 0});
    ExpectNear(flag->Forward(), Right);
    ship->SetLocalScale(2);
    ExpectNear(flag->Position(), {2, 20, 0});
    ExpectNear(flag->WorldScale(), Vec3(2));
    ExpectNear(flag->ToLocal(flag->ToWorld({1, 2, 3})), {1, 2, 3});

    const auto harbour = NewObject("harbour");
    harbour->SetPose({{100, 0, 0}, FromEuler(0, 45, 0)});
    const Pose before = mast->Pose();
    // Keeps the place in the world by default; with false, further down, the local values are kept
    // instead, so the local scale of 2 stays under the ship.
    mast->SetParent(harbour);
    ExpectNear(mast->Position(), before.Position);
    EXPECT_LT(Angle(mast->Rotation(), before.Rotation), 0.01f);
    ExpectNear(mast->WorldScale(), Vec3(2));
    mast->SetParent(ship, false);
    ExpectNear(mast->LocalScale(), Vec3(2));

    ship->SetParent(flag);  // below itself: refused
    EXPECT_EQ(ship->Parent(), nullptr);
    DestroyNow(ship);
    DestroyNow(harbour);
}

TEST(Transform, ScaledToNothingAndMirroredStaysSound) {
    const auto parent = NewObject("parent"), child = NewObject("child", parent);
    // A scale of 0 cannot be divided out again, so the local position has no exact answer and only
    // has to be finite.
    parent->SetLocalScale(0);
    child->SetPosition({1, 2, 3});
    EXPECT_TRUE(IsFinite(child->LocalPosition()));
    parent->SetLocalScale({-1, 1, 1});
    child->SetLocalRotation(FromEuler(0, 30, 0));
    ExpectNear(child->Forward(), Normalised(TransformVector(child->ToWorldMatrix(), Forward)));
    child->SetRotation(FromEuler(10, 20, 30));
    EXPECT_LT(Angle(child->Rotation(), FromEuler(10, 20, 30)), 0.01f);
    child->SetLocalPosition(Vec3(NAN));
    EXPECT_TRUE(IsFinite(child->Position()));
    DestroyNow(parent);
}

TEST(Transform, WatchersHearOfEachChangeOnce) {
    MoveWatch watch, other;
    const auto car = NewObject("car"), wheel = NewObject("wheel", car), garage = NewObject("garage");
    watch.Add(*wheel);
    other.Add(*wheel);
    EXPECT_TRUE(watch.Take().empty());

    car->SetPosition({1, 0, 0});
    car->SetPosition({2, 0, 0});
    car->SetLocalScale(3);
    ASSERT_EQ(watch.Take().size(), 1u);
    car->SetPosition({3, 0, 0});  // also when nobody looked at the wheel in between
    auto news = watch.Take();
    ASSERT_EQ(news.size(), 1u);
    EXPECT_EQ(news[0].Object, wheel.Raw());
    EXPECT_EQ(news[0].What, MoveWatch::Moved);

    car->SetParent(garage, false);
    news = watch.Take();
    ASSERT_EQ(news.size(), 1u);
    EXPECT_TRUE(news[0].What & MoveWatch::Reparented);
    // This watch was not emptied since the first changes, so it has gathered all three kinds in
    // one entry; each watch keeps its own news.
    news = other.Take();
    ASSERT_EQ(news.size(), 1u);
    EXPECT_EQ(news[0].What, MoveWatch::Moved | MoveWatch::Scaled | MoveWatch::Reparented);

    car->SetPosition({4, 0, 0});
    // Removing also drops the news of the move just made.
    watch.Remove(*wheel);
    EXPECT_TRUE(watch.Take().empty());
    DestroyNow(garage);
    EXPECT_TRUE(other.Take().empty());
}
