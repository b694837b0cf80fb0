/*
 * Tests how routines and tasks start, wait, nest, fail and end. Actor supplies small coroutines
 * that write to the journal; a test starts some of them, runs frames and compares the text with
 * the order it expects. RunFrames moves time on, so before it only the part up to the first real
 * wait has run. A and B are components of two separate objects, which lets a test end one while
 * the other still waits for it.
 */
#include "engine/core/Delegate.h"
#include "engine/core/Guard.h"
#include "engine/core/Raised.h"
#include "engine/core/SteppedRoutine.h"
#include "engine/core/Time.h"
#include "engine/scene/Scene.h"

#include "tests/Journal.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

struct Hand : Part {
    Routine Wave(int times) {
        for (int i = 0; i < times; ++i) {
            Note("wave");
            co_await NextFrame();
        }
    }
};

struct Actor : Component {
    Hand Left;
    Event<std::string> Called;
    RoutineHandle Playing;
    Ref<Actor> Partner;

    Routine Wait(std::string name, double seconds) {
        // Made before the wait, so it notes the unwinding however the routine ends; a routine that
        // is never begun doesn't get here and notes nothing.
        const Finally end([name] { Note(name + " unwound"); });
        co_await Seconds(seconds);
        Note(name);
    }
    Routine Instant() {
        Note("instant");
        co_return;
    }
    Routine Chain() {
        co_await Instant();
        co_await Instant();
        Note("same frame");
        co_await Left.Wave(2);
        Note("end");
    }
    // The inner routine belongs to the partner. If the partner is destroyed only that part is
    // unwound, and this one goes on with its next line in the frames that follow.
    Routine Duet() {
        co_await Partner->Wait("partner", 1);
        Note("alone");
        co_await NextFrame();
        Note("still here");
    }
    Routine Listens() {
        Raised called(Called);
        co_await Seconds(0.2);
        auto [first] = co_await called;  // it came during the pause
        auto [next] = co_await Raised(Called);
        Note(first + next);
    }
    Routine StopsItself() {
        Note(Playing ? "named" : "nameless");
        co_await EndFromBelow();
        Note("never");
    }
    // Stopping its own handle does not cut the code off at once: it runs to the next wait and ends
    // there, together with StopsItself above it.
    Routine EndFromBelow() {
        Playing.Stop();
        Note("to the next wait");
        co_await NextFrame();
        Note("never");
    }
    Routine LeavesTheStage() {
        const Finally end([this] { DestroyNow(Object()); });
        co_await Until([this] {
            Playing.Stop();
            return true;
        });
        co_await Until([this, asked = 0]() mutable {
            if (++asked > 1) Playing.Stop();
            return false;
        });
    }
    Routine Fails() {
        co_await NextFrame();
        // Going through an empty reference throws; it does so after a wait, so the error has to
        // find Catches in a later frame.
        Ref<Actor>()->Playing.Stop();
    }
    Routine Catches() {
        try {
            co_await Fails();
        } catch (const std::exception& e) { Note(e.what()); }
    }
    Task<int> Ask(int question) {
        co_await RealSeconds(0.5);
        co_return question * 2;
    }
    Routine Asks() {
        Note(std::to_string(co_await Ask(21)));
        try {
            Note(std::to_string(co_await Partner->Ask(1)));
        } catch (const std::exception&) { Note("no answer"); }
    }
    Task<void> Service() {
        co_await Seconds(0.5);
        Note("served");
    }
    Routine Phases() {
        co_await NextPhysicsStep();
        Note(Time::InStep() ? "step" : "no step");
        co_await EndOfFrame();
        Note("end of frame");
        co_await NextFrame();
        Note("frame");
    }
    void Boom() { Note("boom"); }
};

struct Routines : testing::Test {
    Ref<Actor> A = NewObject("a")->Add<Actor>(), B = NewObject("b")->Add<Actor>();
    void SetUp() override { A->Partner = B; }
    void TearDown() override {
        while (!Scene::Roots().empty()) DestroyNow(Scene::Roots().front());
        RunFrames(1);
        TakeJournal();
    }
};

Routine OnNobody(Ref<Actor> actor) {
    co_await NextFrame();
    actor->Boom();
}

}  // namespace

TEST_F(Routines, NestedOnesGoOnInTheSameFrame) {
    A->StartRoutine(A->Chain());
    EXPECT_EQ(TakeJournal(), "instant, instant, same frame, wave");
    RunFrames(1);
    EXPECT_EQ(TakeJournal(), "wave");
    RunFrames(1);
    EXPECT_EQ(TakeJournal(), "end");
}

TEST_F(Routines, EndWithTheirObjectAndTheirComponent) {
    const RoutineHandle one = A->StartRoutine(A->Wait("one", 1));
    A->SetEnabled(false);  // no reason to end
    RunFrames(1);
    EXPECT_TRUE(one);
    A->Object()->SetActive(false);
    EXPECT_FALSE(one);
    EXPECT_EQ(TakeJournal(), "one unwound");
    EXPECT_FALSE(A->StartRoutine(A->Wait("two", 1)));
    EXPECT_EQ(TakeJournal(), "");

    A->Object()->SetActive(true);
    A->StartRoutine(A->Duet());  // part of it belongs to the partner
    const auto free = B->StartRoutine(OnNobody(A));
    DestroyNow(B->Object());
    EXPECT_FALSE(free);
    EXPECT_EQ(TakeJournal(), "partner unwound");
    RunFrames(2);
    EXPECT_EQ(TakeJournal(), "alone, still here");
}

TEST_F(Routines, EndedFromInsideTheyGoOnToTheirNextWait) {
    A->StartRoutine(A->Playing, A->StopsItself());
    EXPECT_EQ(TakeJournal(), "named, to the next wait");
    EXPECT_FALSE(A->Playing);
    RunFrames(2);
    EXPECT_EQ(TakeJournal(), "");

    A->StartRoutine(A->Playing, A->LeavesTheStage());  // stopped by its own condition, clean-up destroys its object
    B->StartRoutine(B->Playing, B->LeavesTheStage());
    RunFrames(3);
    EXPECT_FALSE(A);
    EXPECT_FALSE(B);
}

TEST_F(Routines, ErrorsPassToWhoWaits) {
    A->StartRoutine(A->Catches());
    A->StartRoutine(A->Fails());  // nobody waits: logged
    RunFrames(2);
    EXPECT_EQ(TakeJournal(), "there is no (anonymous namespace)::Actor");
}

TEST_F(Routines, TasksAnswerOrThrow) {
    A->StartRoutine(A->Asks());
    // Seven frames of 0.1 s cover the first 0.5 s but not the second, so B is still being asked
    // when it is destroyed.
    RunFrames(7);
    EXPECT_EQ(TakeJournal(), "42");
    DestroyNow(B->Object());
    RunFrames(1);
    EXPECT_EQ(TakeJournal(), "no answer");

    // Started without a component, so switching A's object off does not end it.
    const RoutineHandle service = A->Service().Start();
    A->Object()->SetActive(false);  // goes on
    RunFrames(7);
    EXPECT_EQ(TakeJournal(), "served");
    EXPECT_FALSE(service);
}

TEST_F(Routines, WaitForTheirPhaseAlsoWhilePaused) {
    A->StartRoutine(A->Phases());
    // With a scale of 0 no physics steps come, so Phases stays at its first wait. Scale is static
    // and must be 1 again for the tests that follow.
    Time::Scale = 0;
    RunFrames(2);
    EXPECT_EQ(TakeJournal(), "");
    Time::Scale = 1;
    RunFrames(1);
    EXPECT_EQ(TakeJournal(), "step, end of frame");
    RunFrames(1);
    EXPECT_EQ(TakeJournal(), "frame");
}

TEST_F(Routines, DelayedCallsCanBeCancelled) {
    const RoutineHandle cancelled = After(0.3, {A.Raw(), &Actor::Boom});
    // Dropping the handle does not cancel the call; what silences this one is the end of its
    // target.
    After(0.3, {B.Raw(), &Actor::Boom});
    After(0.3, {A.Raw(), &Actor::Boom});
    cancelled.Stop();
    DestroyNow(B->Object());
    RunFrames(2);
    EXPECT_EQ(TakeJournal(), "");
    RunFrames(2);
    EXPECT_EQ(TakeJournal(), "boom");
}

TEST_F(Routines, CanBeSteppedByHand) {
    SteppedRoutine steps(A->Chain());
    int count = 0;
    while (steps.Step()) ++count;
    // Only the two NextFrame waits in Wave count as steps: the third call runs to the end and
    // returns false.
    EXPECT_EQ(count, 2);
    EXPECT_FALSE(steps.Step());
    // Made by a member of A, so it ends with A's object even though B is asked to start it.
    Routine unused = A->Wait("unused", 1);
    DestroyNow(A->Object());
    EXPECT_FALSE(B->StartRoutine(std::move(unused)));
}

TEST_F(Routines, WaitForWhatIsTold) {
    A->StartRoutine(A->Listens());
    A->Called("a");
    // The second Raised is made only after the pause and does not see "b", so the result is "a"
    // and then "c".
    A->Called("b");
    RunFrames(4);
    A->Called("c");
    RunFrames(1);
    EXPECT_EQ(TakeJournal(), "ac");
    A->StartRoutine(A->Listens()).Stop();
    EXPECT_FALSE(A->Called.HasListeners());
}
