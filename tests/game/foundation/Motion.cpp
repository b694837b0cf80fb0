/*
 * Checks things that change over time: pulses that add up to one value, easing curves, routines
 * that move objects, a throw and the fading blow wind. Frames or explicit time steps drive them,
 * and the values are read on the way and at the end. Ends are mostly compared without tolerance,
 * because a movement has to land on its goal even if the last frame overshoots its duration.
 */
#include "game/foundation/motion/Drone.h"
#include "game/foundation/motion/Easing.h"
#include "game/foundation/motion/RoutineUtils.h"
#include "game/foundation/motion/ValuePulseModifier.h"
#include "game/foundation/tables/ShaderIds.h"

#include "engine/core/Routine.h"
#include "engine/render/Shader.h"
#include "engine/scene/SceneObject.h"
#include "tests/Journal.h"
#include "tests/Near.h"

using namespace game;

TEST(Pulses, AddUpToATotalThatFollows) {
    ValuePulseModifier view;
    // At 100 a step of 0.25 s covers the whole way, so the total shows the bare sum: the pulse
    // climbs 2.5 a step to 10 and is gone in the next one.
    view.lerpSpeed = 100;
    view.AddEvent(10, 1);
    for (const float total : {2.5f, 5.0f, 7.5f, 10.0f, 0.0f}) {
        view.Update(0.25f);
        EXPECT_FLOAT_EQ(view.TotalValue, total);
    }

    const auto held = view.AddEvent();
    held->SetValue(3);
    view.AddEvent(4, 1);
    view.AddEvent(-4, 1);
    view.AddEvent(5, 0);  // over at once, and a pause must not break it
    view.Update(0);
    // 3 from the held event and 5 from the one without duration, which counts for one update; the
    // two long pulses are still at 0. Half a second later they are at 2 and −2 and cancel out.
    EXPECT_FLOAT_EQ(view.TotalValue, 8);
    view.Update(0.5f);
    EXPECT_FLOAT_EQ(view.TotalValue, 3);
    // Half of the way from 3 to 1 makes 2, the value the total then follows.
    held->LerpValue(1, 0.5f);
    view.lerpSpeed = 6;
    view.Update(0.1f);
    EXPECT_NEAR(view.TotalValue, 2.4f, 1e-5f);  // 60 % of the way to 2
    // 6 × 0.2 is more than the whole way; the share stops at 1, so the total does not shoot past
    // 2.
    view.Update(0.2f);
    EXPECT_FLOAT_EQ(view.TotalValue, 2);
}

TEST(Easing, GoesThroughItsFormulas) {
    struct Case {
        EaseType Type;
        float At, Value;
    };
    for (const Case& c : {
             Case{EaseType::Linear, 0.3f, 0.3f},
             Case{EaseType::EaseInQuad, 0.5f, 0.25f},
             Case{EaseType::EaseInOutCubic, 0.25f, 0.0625f},
             Case{EaseType::EaseInBack, 0.25f, -0.06413656f},
             Case{EaseType::EaseOutBack, 0.75f, 1.0641366f},
             Case{EaseType::EaseInOutBack, 0.75f, 1.0996819f},
             Case{EaseType::EaseInElastic, 0.5f, 0},
             Case{EaseType::EaseOutElastic, 0.25f, 1.125f},
             Case{EaseType::EaseOutBounce, 2, 1},
             Case{EaseType::EaseOutBounce, 0.5f, 0.765625f},
             Case{EaseType::EaseInOutBounce, 0.25f, 0.1171875f},
             Case{EaseType(99), 0.3f, 0.3f},
         }) {
        EXPECT_NEAR(Easing::Evaluate(c.Type, c.At), c.Value, 1e-4f) << int(c.Type) << " at " << c.At;
    }
    for (int type = 0; type < 16; ++type) {
        // Time is held between 0 and 1, so −1 gives the start value for each of the 16 types.
        EXPECT_NEAR(Easing::Evaluate(EaseType(type), -1), 0, 1e-6f) << type;
        EXPECT_NEAR(Easing::Evaluate(EaseType(type), 1), 1, 1e-6f) << type;
    }
}

TEST(Movements, EndExactlyWhereTheyShould) {
    const Ref<SceneObject> room = NewObject("room"), door = NewObject("door", room), host = NewObject("host");
    room->SetPosition({0, 0, 10});
    RunFrames(1);  // the first step of a movement counts the frame in which it begins
    host->StartRoutine(RoutineUtils::MoveLocalRoutine(door, {1, 2, 3}, 0.25f));
    host->StartRoutine(RoutineUtils::RotateRoutine(door, FromEuler(0, 90, 0), 0.25f));
    RunFrames(1);
    // 0.2 of the 0.25 s have passed, so the door is well on its way but not there yet.
    EXPECT_GT(door->LocalPosition().x, 0.5f);
    EXPECT_LT(door->LocalPosition().x, 1);
    RunFrames(3);
    EXPECT_EQ(door->LocalPosition(), Vec3(1, 2, 3));
    EXPECT_EQ(door->Rotation(), FromEuler(0, 90, 0));

    host->StartRoutine(RoutineUtils::MoveRoutine(door, {5, 5, 5}, 0));  // without taking a frame
    // A duration of 0 is finished before StartRoutine returns, so no frame is needed.
    EXPECT_EQ(door->Position(), Vec3(5, 5, 5));
    const Vec3 rest = door->LocalPosition();
    host->StartRoutine(Drone::TweenShoot(door, 1, 10, 0.5f));
    RunFrames(2);
    EXPECT_LT(door->LocalPosition().z, rest.z);
    RunFrames(6);
    // The recoil pushes the door back and must return it to exactly where it was, or repeated
    // shots would make it drift.
    EXPECT_EQ(door->LocalPosition(), rest);
    DestroyNow(room);
    DestroyNow(host);
}

TEST(Movements, AThrowMeetsATargetThatMoves) {
    const Ref<SceneObject> stone = NewObject("stone"), target = NewObject("target");
    target->SetPosition({0, 0, 20});
    RunFrames(1, 0.01f);
    const RoutineHandle flight = target->StartRoutine(
        RoutineUtils::ThrowInArc(stone, Vec3(0), {target.Raw(), [target] { return target->Position(); }}, 2, 20, true));
    float highest = 0;
    for (int frame = 0; frame < 200 && flight; ++frame) {
        RunFrames(1, 0.01f);
        target->Translate({0.05f, 0, 0});
        highest = std::max(highest, stone->Position().y);
    }
    EXPECT_FALSE(flight);
    EXPECT_NEAR(highest, 4, 0.1f);  // 2 m for each ten
    EXPECT_LT(Distance(stone->Position(), target->Position()), 0.5f);
    EXPECT_LT(stone->LocalScale().x, 0.1f);
    DestroyNow(stone);
    DestroyNow(target);
}

TEST(Breath, GrowsAtOnceAndFadesToNothing) {
    const auto wind = [] { return Shader::Globals().GetVector(ShaderIds::_GlobalBlowPosRadius); };
    RunFrames(2, 0.2f);
    ShaderIds::SetBlowWind({1, 2, 3}, 10);
    EXPECT_EQ(wind(), Vec4(1, 2, 3, 10));
    RunFrames(2, 0.1f);
    ShaderIds::ResetBlowWind();
    // 10 − 11 / 5 = 7.8. Aiming at −1 lets the radius reach 0 after some calls, which steps
    // towards 0 itself would only approach; below that it is held at 0.
    EXPECT_NEAR(wind().w, 7.8f, 1e-4f);  // a fifth of the way to −1
    for (int i = 0; i < 20; ++i) ShaderIds::ResetBlowWind();
    EXPECT_EQ(wind(), Vec4(1, 2, 3, 0));
}
