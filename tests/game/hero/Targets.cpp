// What the hero can strike and burn.
#include "engine/FrameLoop.h"
#include "engine/physics/Collider.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/hero/fight/VyrnLaserTarget.h"

#include <gtest/gtest.h>

using namespace game;

TEST(Targets, ABlowHurtsTheOneThatAColliderBelongsTo) {
    const Ref<SceneObject> body = NewObject("body"), arm = NewObject("arm", body), hand = NewObject("hand", arm);
    const auto whole = body->Add<VyrnCombatTarget>(), part = hand->Add<VyrnCombatTarget>();
    arm->Add<VyrnCombatTarget>();  // passed over: it does not speak for what lies below it
    whole->IncludeChildColliders = true;
    whole->IncomingDamageMultiplier = 0.5f;
    const Ref<Collider> touched = hand->Add<SphereCollider>(), trunk = arm->Add<SphereCollider>();
    Ref<VyrnCombatTarget> found;
    // Both targets could claim this collider: the hand's own and the body's, which includes its
    // children. The nearer one wins.
    EXPECT_TRUE(VyrnCombatTarget::TryGetTarget(touched, found) && found == part);
    arm->Get<VyrnCombatTarget>()->SetEnabled(false);

    // The unary plus turns the handlers into plain function pointers, which can't capture a local;
    // a static needs no capture. It outlives the test, so it is cleared first in case the test is
    // repeated.
    static std::string heard;
    heard.clear();
    whole->OnHit.Add(
        whole.Raw(), +[](float damage) { heard += "whole " + std::to_string(int(damage)) + ' '; });
    part->OnHit.Add(
        part.Raw(), +[](float damage) { heard += "part " + std::to_string(int(damage)) + ' '; });
    part->OnDead.Add(
        part.Raw(), +[] { heard += "dead "; });
    // The whole takes half of a blow to the part, so 60 counts as 30, and the part's Health shows
    // what that leaves: 100 - 30 = 70. The next 200 count as 100, more than is left, and health
    // stops at 0.
    part->TakeDamage(60, false);
    EXPECT_EQ(part->Health, 70);
    part->TakeDamage(200, false);
    EXPECT_EQ(whole->Health, 0);
    // The whole hears of a blow before the part does, each with its own figure, and death comes
    // last.
    EXPECT_EQ(heard, "whole 30 part 60 whole 100 part 200 dead ");
    // With this off on the whole, a blow after death brings no hit event from either target, but
    // OnDead is still called.
    whole->InvokeOnHit_WhenDead = false;
    heard.clear();
    part->TakeDamage(2, false);
    EXPECT_EQ(heard, "dead ") << "again with each blow";
    DestroyNow(body);
}

TEST(Targets, TheBeamBurnsByTheSecond) {
    const Ref<SceneObject> object = NewObject("target");
    const auto beam = object->Add<VyrnLaserTarget>();
    const auto body = object->Add<VyrnCombatTarget>();
    beam->SyncWithVyrnCombat = true;
    // One frame of 0.05 s gives the beam the time step that its damage is measured by.
    engine::FrameLoop::Run(0.05);
    using enum LaserType;
    const struct {
        LaserType Type;
        float Cooldown, Damage;
    } hits[] = {{Normal, 0, 5}, {Freeze, 0, 4.5f}, {Normal, 0.5f, 10}, {Posion, 0, 0}};
    // Without a cooldown the damage is a rate: 5 in 0.05 s is 100 a second, and the 4.5 of Freeze
    // is 90. With a cooldown of 0.5 a normal hit takes 10, and Posion takes nothing from health
    // here.
    for (const auto& [type, cooldown, damage] : hits) {
        // Refilled each time, so that the loss is counted from 100 and the cases don't add up.
        body->Health = 100;
        beam->CooldownInterval = cooldown;
        beam->TakeDamage(Vec3(0), Up, type);
        EXPECT_NEAR(100 - body->Health, damage, 1e-3f) << int(type);
    }
    DestroyNow(object);
}
