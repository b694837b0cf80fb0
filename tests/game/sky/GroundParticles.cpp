/*
 * Checks that a particle emitter keeps its object on the ground below a followed object, stops
 * where there is no ground, and removes the object some time after being detached. Each move is
 * followed by three frames, so the emitter can react before anything is read.
 */
#include "game/sky/weather/GroundParticleEmitter.h"

#include "engine/physics/Collider.h"
#include "game/foundation/tables/Layers.h"
#include "tests/Journal.h"

#include <gtest/gtest.h>

using namespace game;

/// Somebody walks over a street, steps off its edge, comes back and is gone.
TEST(GroundParticles, LieUnderWhomTheyFollow) {
    const Ref<SceneObject> street = NewObject("street"), walker = NewObject("walker");
    street->SetLayer(Layers::Ground);
    // The box is centred on the origin: its top lies at y = 1 and it ends at x = 5, so 20 is
    // beyond it.
    street->Add<BoxCollider>()->SetSize({10, 2, 10});
    walker->SetPosition({0, 1.5f, 0});
    const Ref<SceneObject> dust = NewObject("dust", walker);
    const auto particles = dust->Add<ParticleSystem>();
    const auto emitter = dust->Add<GroundParticleEmitter>();
    emitter->Follow = walker;
    emitter->Layer = LayerSelector("Ground");
    RunFrames(3);

    const auto walkTo = [&](float x) {
        walker->SetPosition({x, 1.5f, 0});
        RunFrames(3);
    };
    walkTo(1);
    EXPECT_TRUE(particles->IsEmitting());
    EXPECT_NEAR(dust->Position().y, 1 + emitter->heightOffset, 1e-3f);
    walkTo(20);
    EXPECT_FALSE(particles->IsEmitting());
    walkTo(2);
    EXPECT_TRUE(particles->IsEmitting());

    emitter->Detatch();
    RunFrames(3);
    EXPECT_FALSE(particles->IsEmitting());
    EXPECT_TRUE(dust);
    // Emission stops first and the object goes later, within these 20 frames.
    RunFrames(20);
    EXPECT_FALSE(dust);
    DestroyNow(street);
    DestroyNow(walker);
}
