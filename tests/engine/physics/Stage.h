/*
 * Builds small physics scenes for tests, drives them by whole frames and empties the world after
 * each test. Empty makes the object, Block puts a box collider on it, and Trigger and Crate start
 * from a Block, while Walker goes from Empty to a capsule. A test first arranges things and then
 * calls Steps, which runs the frames in which they meet.
 */
#pragma once
// An empty world in which tests put things up, and clear away behind them.
#include "engine/FrameLoop.h"
#include "engine/core/Time.h"
#include "engine/physics/CharacterCapsule.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/MeshData.h"
#include "engine/scene/Scene.h"
#include "tests/Near.h"

#include <gtest/gtest.h>

namespace engine {

/// Two triangles in the plane y = 0, seen from above.
inline std::shared_ptr<const MeshData> Floor(float half) {
    MeshData mesh;
    mesh.Positions = {{-half, 0, -half}, {-half, 0, half}, {half, 0, half}, {half, 0, -half}};
    mesh.Uvs = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    // Both triangles wind so that their normal points up: for the first, (0, 0, 2h) x (2h, 0, 2h)
    // = (0, 4h², 0). Swapping two corners would turn it face down.
    mesh.Corners = {0, 1, 2, 0, 2, 3};
    return std::make_shared<const MeshData>(std::move(mesh));
}

class Stage : public ::testing::Test {
protected:
    void TearDown() override {
        while (!Scene::Roots().empty()) DestroyNow(Scene::Roots().front());
        FrameLoop::Run(0);  // frees what was destroyed
        // The scale belongs to the whole program; a test that changed it would otherwise change
        // the pace of the next.
        Time::Scale = 1;
    }

    static Ref<SceneObject> Empty(Vec3 position = Vec3(0), Ref<SceneObject> parent = nullptr) {
        Ref<SceneObject> object = NewObject("thing", parent);
        object->SetPosition(position);
        return object;
    }
    static Ref<SceneObject> Block(Vec3 center, Vec3 size = Vec3(1), Ref<SceneObject> parent = nullptr) {
        Ref<SceneObject> object = Empty(center, parent);
        object->Add<BoxCollider>()->SetSize(size);
        return object;
    }
    static Ref<SceneObject> Trigger(Vec3 center, Vec3 size = Vec3(1)) {
        Ref<SceneObject> object = Block(center, size);
        object->Get<BoxCollider>()->SetTrigger(true);
        return object;
    }
    static Ref<RigidBody> Crate(Vec3 center, Vec3 size = Vec3(1)) { return Block(center, size)->Add<RigidBody>(); }
    static Ref<CharacterCapsule> Walker(Vec3 feet) {
        Ref<CharacterCapsule> capsule = Empty(feet)->Add<CharacterCapsule>();
        // The centre is lifted so that the object's position means the ground under the feet.
        capsule->SetCenter({0, 0.92f, 0});
        return capsule;
    }
    static void Steps(int count) {
        for (int i = 0; i < count; ++i) FrameLoop::Run(Time::Step);
    }
};

}  // namespace engine
