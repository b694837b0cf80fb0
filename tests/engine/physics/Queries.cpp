/*
 * Checks the questions that can be put to the physics scene, such as rays, casts, overlaps and
 * ways out, against positions worked out by hand. The scenes are asked straight after they are
 * built or changed, with no frame run in between, so answers must never come from an outdated
 * state. The last test leaves the scene out and checks the convex shape functions against each
 * other on random pairs.
 */
#include "engine/physics/shapes/Convex.h"
#include "tests/engine/physics/Stage.h"

#include <random>

using namespace engine;

using Queries = Stage;

TEST_F(Queries, FindEveryChangeInTheSameCall) {
    // Something is there when a small ball of radius 0.1 doesn't fit.
    auto isThere = [](Vec3 at) { return !Physics::IsFree(at, 0.1f); };
    Time::Scale = 0;
    const Ref<SceneObject> group = Empty(), block = Block({0, 0, 0}, Vec3(1), group);
    const Ref<BoxCollider> box = block->Get<BoxCollider>();
    EXPECT_TRUE(isThere({0, 0, 0})) << "new";
    block->SetPosition({5, 0, 0});
    EXPECT_TRUE(isThere({5, 0, 0}) && !isThere({0, 0, 0})) << "moved";
    group->SetPosition({0, 3, 0});
    EXPECT_TRUE(isThere({5, 3, 0}) && !isThere({5, 0, 0})) << "moved with its parent";
    group->SetActive(false);
    EXPECT_FALSE(isThere({5, 3, 0})) << "its parent switched off";
    // Moved while switched off, so switching it on has to take up the new place and not the one it
    // was last seen at.
    group->SetPosition({0, 0, 0});
    group->SetActive(true);
    EXPECT_TRUE(isThere({5, 0, 0})) << "switched on elsewhere";
    box->SetSize(Vec3(4));
    // A size of 4 around x = 5 reaches from 3 to 7, where the old box began at 4.5.
    EXPECT_TRUE(isThere({3.2f, 0, 0})) << "resized";
    group->SetLocalScale(0.1f);
    // The parent's scale acts on both offset and size: the centre goes to 0.5 and the box reaches
    // from 0.3 to 0.7.
    EXPECT_TRUE(isThere({0.65f, 0, 0}) && !isThere({3.2f, 0, 0})) << "scaled";
    group->SetLocalScale(0.f);
    EXPECT_FALSE(isThere({0, 0, 0})) << "scaled to nothing";
    group->SetLocalScale(1.f);
    // Leaving the parent keeps the place in the world, so moving the old parent away afterwards
    // must not matter.
    block->SetParent(nullptr);
    group->SetPosition({100, 0, 0});
    EXPECT_TRUE(isThere({5, 0, 0})) << "taken out of its parent";
    block->SetLayer(2);
    EXPECT_FALSE(isThere({5, 0, 0})) << "on the layer that questions miss";
    block->SetLayer(3);
    box->SetEnabled(false);
    EXPECT_FALSE(isThere({5, 0, 0})) << "the collider alone switched off";
    box->SetEnabled(true);
    EXPECT_TRUE(isThere({5, 0, 0}));
    DestroyNow(block);
    EXPECT_FALSE(isThere({5, 0, 0})) << "destroyed";
}

TEST_F(Queries, TellWhatWasHit) {
    const Ref<RigidBody> car = Empty({0, 0, 10})->Add<RigidBody>();
    // The door is a child without a body of its own, so the hit names the door as object but the
    // car as owner and body.
    const Ref<SceneObject> door = Block({0, 0, 10}, Vec3(2), car->Object());
    const Hit hit = Physics::CastRay({0.5f, 0, 0}, {0, 0, 3});
    ASSERT_TRUE(hit);
    EXPECT_TRUE(hit.Object == door && hit.Owner == car->Object() && hit.Body == car &&
                hit.Collider == door->Get<Collider>());
    ExpectNear(hit.Point, {0.5f, 0, 9});
    ExpectNear(hit.Normal, {0, 0, -1});
    // The direction has length 3, yet the distance is in world units: the door's front is at 10 -
    // 1 = 9. A direction of zero hits nothing.
    EXPECT_NEAR(hit.Distance, 9, 1e-4f);
    EXPECT_FALSE(Physics::CastRay({0, 0, 0}, {0, 0, 1}, 8.9f));
    EXPECT_FALSE(Physics::CastRay({0, 0, 0}, Vec3(0)));
}

TEST_F(Queries, CastsPassWhatHoldsTheirStart) {
    const Ref<RigidBody> car = Crate({0, 0, 0}, {2, 1, 4});
    Block({0, 0, 0}, {1.6f, 2, 1}, car->Object());
    const Ref<SceneObject> wall = Block({0, 0, 12}, {10, 4, 1});
    // The cast box is given by half sizes, unlike the blocks. The wall's front is at 11.5, less
    // 0.5 makes 11.
    const Hit ahead = Physics::CastBox({0, 0.2f, 0}, {0.8f, 0.4f, 0.5f}, NoRotation, {0, 0, 1}, 20);
    EXPECT_TRUE(ahead.Object == wall);
    EXPECT_NEAR(ahead.Distance, 11, 0.002f);
    EXPECT_TRUE(Physics::CastRay({0, 0, 0}, {0, 0, 1}).Object == wall);
    // The centre at 2.2 is already outside the crate, which ends at z = 2, but the ball still
    // overlaps it. That overlap at the start is enough for the crate to be passed over.
    EXPECT_TRUE(Physics::CastSphere({0, 0, 2.2f}, 0.5f, {0, 0, 1}, 20).Object == wall) << "overlaps only at its side";
}

TEST_F(Queries, MeshesAreMetFromTheirFront) {
    const Ref<MeshCollider> floor = Empty()->Add<MeshCollider>();
    floor->SetMesh(Floor(5));
    EXPECT_TRUE(Physics::CastRay({1, 2, 1}, {0, -1, 0}));
    EXPECT_FALSE(Physics::CastRay({1, -2, 1}, {0, 1, 0}));
    const Hit fromBelow = floor->CastRay({2.5f, -2, 0}, {0, 1, 0}, 10);
    ASSERT_TRUE(fromBelow) << "one mesh alone is met from both sides";
    // The floor reaches from -5 to 5, so x = 2.5 is at (2.5 + 5) / 10 = 0.75 of its width, and z =
    // 0 at the middle.
    EXPECT_NEAR(fromBelow.Uv.x, 0.75f, 1e-4f);
    EXPECT_NEAR(fromBelow.Uv.y, 0.5f, 1e-4f);

    // A ball that lies a bit in the floor rolls along it, over the edge between the two triangles, up to the slope.
    const Ref<SceneObject> slope = Empty({3, 0, 0});
    slope->SetRotation(AngleAxis(60, {0, 0, 1}));
    slope->Add<MeshCollider>()->SetMesh(Floor(1));
    // At a height of 0.45 the ball of radius 0.5 is 0.05 deep in the floor. Along z = -4 it passes
    // beside the slope, which spans -1 to 1, and along z = 0 it meets it.
    const Hit hit = Physics::CastSphere({-4, 0.45f, -4}, 0.5f, {1, 0, 0}, 20);
    EXPECT_FALSE(hit);
    EXPECT_TRUE(Physics::CastSphere({-4, 0.45f, 0}, 0.5f, {1, 0, 0}, 20).Object == slope);
}

TEST_F(Queries, OverlapsComeOncePerColliderOldestFirst) {
    std::vector<Ref<SceneObject>> things;
    // As 7 and 20 share no factor, the blocks take 20 different places in a mixed order: 0, 0.7,
    // 1.4, 0.1 and so on. Answers sorted by place would therefore fail the check for age.
    for (int i = 0; i < 20; ++i) things.push_back(Block({float(i * 7 % 20) * 0.1f, 0, 0}));
    // Switching off and on must not make a block count as newer.
    things[3]->SetActive(false);
    things[3]->SetActive(true);
    Trigger({0, 0, 0});
    std::vector<Ref<Collider>> found;
    Physics::OverlapCapsule(found, {-1, 0, 0}, {2, 0, 0}, 0.2f, DefaultLayers, Triggers::Ignored);
    ASSERT_EQ(found.size(), things.size());
    for (size_t i = 0; i < found.size(); ++i) EXPECT_TRUE(found[i]->Object() == things[i].Raw());
    const size_t solid = found.size();
    // The same list is used again and must end up with one more than before, so a query replaces
    // what the list held.
    Physics::OverlapCapsule(found, {-1, 0, 0}, {2, 0, 0}, 0.2f);
    EXPECT_EQ(found.size(), solid + 1) << "with the trigger";
}

TEST_F(Queries, AProbeFindsItsWayOut) {
    const Ref<SphereCollider> probe = Empty()->Add<SphereCollider>();
    // A collider that is switched off can still serve as the probe, at whatever pose is passed in.
    probe->SetEnabled(false);
    const Ref<SceneObject> wall = Block({0, 0, 0}, {10, 10, 1});
    const Collider& box = *wall->Get<Collider>();
    const std::optional<Vec3> out = Physics::Penetration(*probe, {{1, 0, 0.3f}}, box, wall->Pose());
    ASSERT_TRUE(out);
    // The ball's radius of 0.5 and the wall's half thickness of 0.5 ask for a distance of 1
    // between centres. It is at 0.3, so 0.7 is left along z. At 1.01 they are already apart.
    ExpectNear(*out, {0, 0, 0.7f});
    EXPECT_FALSE(Physics::Penetration(*probe, {{1, 0, 1.01f}}, box, wall->Pose()));
    ExpectNear(box.ClosestPoint({1, 0, 7}), {1, 0, 0.5f});
    // A point inside the box is its own closest point.
    ExpectNear(box.ClosestPoint({1, 0, 0.2f}), {1, 0, 0.2f});
}

/// Any two shapes anywhere: a cast ends where they touch, and the way out frees one from the other.
TEST_F(Queries, HoldForAnyShapes) {
    using namespace engine::physics;
    std::mt19937 random(7);
    auto number = [&](float from, float to) { return std::uniform_real_distribution<float>(from, to)(random); };
    auto vector = [&](float size) { return Vec3(number(-size, size), number(-size, size), number(-size, size)); };
    auto any = [&](Vec3 at) {
        const Quat turn = number(0, 1) < 0.3f ? NoRotation : glm::normalize(Quat(number(-1, 1), vector(1)));
        // Rounding may let the distribution return its upper end, and that 3 falls into the
        // default as well.
        switch (int(number(0, 3))) {
            case 0: return Convex::Sphere(at, number(0.05f, 2));
            case 1: return Convex::Capsule(at, at + turn * Vec3(0, number(0.1f, 3), 0), number(0.05f, 1));
            default: return Convex::Box(at, {number(0.01f, 3), number(0.01f, 40), number(0.01f, 3)}, turn);
        }
    };
    for (int i = 0; i < 3000; ++i) {
        // Pairs lie up to 1000 from the origin along each axis, where floats are coarse, but
        // within 8 of a common place, so that many of them overlap or meet.
        const Vec3 place = vector(1000);
        const Convex a = any(place + vector(8)), b = any(place + vector(8));
        if (Overlap(a, b)) {
            const Vec3 out = WayOut(a, b);
            Gap gap;
            // Moves the first shape slightly further than the way out, so that rounding can't
            // leave the two touching and the gap can be measured.
            ASSERT_TRUE(FindGap(a, b, gap, dvec3(out) * 1.001 + dvec3(Normalised(out)) * 1e-4)) << i;
            // Also catches a way out that is too long. For a length of 2 the surplus makes up to
            // 0.0021 and the limit is 0.003.
            EXPECT_NEAR(gap.Distance, 0, 0.001 * glm::length(out) + 0.001) << i;
            continue;
        }
        const Vec3 way = Normalised(b.Center + vector(1) - a.Center);
        Impact impact;
        // Misses are skipped, so the checks below speak for reported hits and not for hits that a
        // cast failed to find.
        if (Cast(a, way, 100, b, impact) != CastResult::Hit) continue;
        Gap gap;
        ASSERT_TRUE(FindGap(a, b, gap, dvec3(way) * double(impact.Distance))) << i;
        // At the reported distance the shapes may overlap by less than 0.0005 or stand less than
        // 0.0015 apart.
        EXPECT_GT(gap.Distance, -0.0005) << i;
        EXPECT_LT(gap.Distance, 0.0015) << i;
    }
}
