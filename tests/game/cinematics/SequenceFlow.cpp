// Markers that lead a timeline: what is told, what waits, and where it goes on.
#include "game/cinematics/flow/SequenceFlowController.h"
#include "tests/Journal.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

using enum FlowAction;

class SequenceFlow : public testing::Test {
protected:
    ~SequenceFlow() override { DestroyNow(Stage); }

    /// Ten pictures a second, between the markers.
    void Play(std::vector<std::pair<double, SequenceFlowMarker>> markers, double length = 2) {
        std::vector<Marker> all;
        // Each marker lies half a frame earlier than written, so rounding cannot decide which
        // frame meets it: one at 0.2 sits at 0.15 and is passed on the way from 0.1 to 0.2.
        for (auto& [time, marker] : markers) all.push_back({time - 0.05, std::move(marker)});
        // Each call adds a new director and controller to the same stage, so a test that plays
        // several times has to destroy the old pair first.
        Player = Stage->Add<Director>();
        Player->Timeline = Timeline(SequenceFlowTrack("flow", std::move(all)));
        Player->Timeline.Length = length;
        Flow = Stage->Add<SequenceFlowController>();
        // All listeners are in place before Play, so the journal holds the events from the first
        // one on, in the order they are told.
        Flow->MarkerReached.Add(Flow.Raw(), [](std::string label) { Note(label); });
        Flow->Jumped.Add(Flow.Raw(), [](std::string from, std::string to) { Note("(" + from + " to " + to + ")"); });
        Flow->WaitStarted.Add(Flow.Raw(), [](std::string key) { Note("waits for " + key); });
        Flow->WaitReleased.Add(Flow.Raw(), [](std::string key) { Note("has " + key); });
        Player->Stopped.Add(Flow.Raw(), [](Director&) { Note("end"); });
        Player->Play();
    }

    Ref<SceneObject> Stage = NewObject("stage");
    Ref<Director> Player;
    Ref<SequenceFlowController> Flow;
};

}  // namespace

TEST_F(SequenceFlow, LoopsSoOftenThenGoesOn) {
    // The label is found although case and blanks differ. With maxLoops 2 the timeline goes back
    // twice and passes the marker the third time. The wait is told only once, with an empty key as
    // none is set, and the label jumped to is not told again.
    Play({{0.2, {.label = "again"}},
          {0.4, {.label = "loop", .action = Loop, .loopStart = " AGAIN ", .maxLoops = 2}},
          {0.6, {.label = "after"}}},
         0.8);
    RunFrames(30);
    EXPECT_EQ(TakeJournal(), "again, loop, waits for , (loop to again), loop, (loop to again), loop, after, end");
}

TEST_F(SequenceFlow, AHoldWaitsForItsKey) {
    Play({{0.3, {.label = "door", .action = Hold, .holdKey = "open"}}, {0.4, {.label = "beyond"}}}, 0.6);
    RunFrames(20);
    EXPECT_EQ(Flow->WaitKey(), "open");
    const double held = Player->Time();
    // A key that does not fit changes nothing: the time must stay exactly where it was held.
    Flow->Release("window");
    RunFrames(5);
    EXPECT_EQ(Player->Time(), held);
    // This fits "open", since case and outer blanks do not count, and the wait ends within the
    // call.
    Flow->Release(" Open ");
    EXPECT_FALSE(Flow->IsWaiting());
    RunFrames(10);
    EXPECT_EQ(TakeJournal(), "door, waits for open, has open, beyond, end");
}

TEST_F(SequenceFlow, AReleaseThatComesEarlyCounts) {
    struct Case {
        const char *Released, *HoldKey;
        bool Passes;
    };
    // An empty release fits every hold, and a hold without a key takes any release; otherwise the
    // two must agree except for case.
    for (const Case& c :
         {Case{"open", "OPEN", true}, {"window", "open", false}, {"", "open", true}, {"any", "", true}}) {
        Play({{0.3, {.label = "door", .action = Hold, .holdKey = c.HoldKey}}}, 0.6);
        // No frame has run yet, so nothing is waiting: the release has to be remembered until the
        // marker is reached. Then no wait is told at all.
        Flow->Release(c.Released);
        RunFrames(10);
        EXPECT_EQ(TakeJournal(), c.Passes ? "door, end" : "door, waits for open") << c.Released << " for " << c.HoldKey;
        Destroy(Ref<Component>(Flow));
        Destroy(Ref<Component>(Player));
        // Destroy takes effect only with a frame. The journal is emptied after it, so that nothing
        // noted on the way out gets into the next case.
        RunFrames(1);
        Journal.clear();
    }
}

TEST_F(SequenceFlow, WhoHearsOfAWaitMayEndItAtOnce) {
    for (const FlowAction waits : {Loop, Hold})
        for (const bool jumps : {false, true}) {
            Play({{0.3, {.label = "door", .action = waits, .holdKey = "open", .releaseImmediately = true}},
                  {0.5, {.label = "out"}}},
                 0.6);
            // This listener stands behind the one from Play, so the wait is noted before it is
            // answered. It calls back into the controller while that is still telling of the wait.
            Flow->WaitStarted.Add(Flow.Raw(), [this, jumps](std::string key) {
                if (jumps)
                    Flow->JumpTo("out");
                else
                    Flow->Release(key);
            });
            RunFrames(10);
            // A jump asked for by code names "outside" as its origin. The label it lands on is not
            // told, whereas after a release the timeline runs into "out" and tells it.
            EXPECT_EQ(TakeJournal(), jumps ? "door, waits for open, (outside to out), end"
                                           : "door, waits for open, has open, out, end");
            DestroyNow(Ref<Component>(Flow));
            DestroyNow(Ref<Component>(Player));
        }
}

TEST_F(SequenceFlow, WhatAJumpLeavesOutIsNotTold) {
    // The first jump skips "between" and does not tell "there" either. The second has a target
    // that does not exist: its own label is told, and the timeline plays on to its end.
    Play({{0.2, {.label = "jump", .action = Jump, .jumpTarget = "there"}},
          {0.4, {.label = "between"}},
          {0.8, {.label = "there"}},
          {1, {.label = "lost", .action = Jump, .jumpTarget = "nowhere"}}},
         1.2);
    RunFrames(20);
    EXPECT_EQ(TakeJournal(), "jump, (jump to there), lost, end");
}

TEST_F(SequenceFlow, ALoopEndsAtOnceOrAtItsMarker) {
    for (const bool immediately : {false, true}) {
        Play({{0.4,
               {.label = "loop",
                .action = Loop,
                .releaseImmediately = immediately,
                .exitAction = FlowExitAction::JumpTo,
                .exitTarget = "out"}},
              {1, {.label = "out"}}},
             1.2);
        RunFrames(7);
        Flow->Release();
        // No frame lies between the release and this line, so only a jump made within the call can
        // have brought the time from below 0.9 to the marker at 1.
        EXPECT_EQ(Player->Time() > 0.9, immediately);
        RunFrames(10);
        // Without releaseImmediately the loop runs on to its marker, tells it once more and only
        // then takes the exit. As no loopStart is set, going round is not told as a jump.
        EXPECT_EQ(TakeJournal(), immediately ? "loop, waits for , has , (loop to out), end"
                                             : "loop, waits for , has , loop, (loop to out), end");
        DestroyNow(Ref<Component>(Flow));
        DestroyNow(Ref<Component>(Player));
    }
}

TEST_F(SequenceFlow, SwitchesThings) {
    const Ref<SceneObject> lamp = NewObject("lamp", Stage), gone = NewObject("gone", Stage);
    Play({{0.2, {.label = "dark", .objectStates = {{gone, true}, {lamp, false}}}}});
    // The object that is gone stands before the lamp in the list: it must be passed over without
    // keeping the lamp from being switched.
    DestroyNow(gone);
    RunFrames(5);
    EXPECT_FALSE(lamp->IsActive());
    Journal.clear();
}
