/*
 * Checks that the commands on a timeline run in order, that one which fails does not hold up the
 * rest, and that text or references are turned into what a function takes. What happens is noted
 * in the journal, which is then compared as one line; taking it also empties it for the next
 * check.
 */
#include "engine/core/Log.h"
#include "engine/timeline/Director.h"
#include "game/cinematics/commands/DynamicSignalReceiver.h"
#include "game/cinematics/commands/SequenceCommand.h"
#include "tests/Journal.h"

#include <gtest/gtest.h>

using namespace game;

TEST(SequenceCommands, OneThatFailsStopsNoOther) {
    const Ref<SceneObject> stage = NewObject("stage");
    stage->Add<DynamicSignalReceiver>();
    const auto director = stage->Add<Director>();
    // The second command is unknown and the third has an argument that is no bool; both only leave
    // a message, and the last one still runs.
    director->Timeline = Timeline(DynamicSignalTrack(
        "commands", {{0.1, DynamicMethodMarker{
                               {{"DebugLog", "first"}, {"Sing"}, {"ResetLaser", "perhaps"}, {"DebugLog", "last"}}}}}));
    Log::Forget();
    // The output of DebugLog and the complaints both come through the log, so the journal shows
    // them in their true order.
    const auto reader = Log::SetReader([](Log::Level, const std::string& text) { Note(text); });
    director->SetTime(0.5);  // one that begins later does what stands before, too
    director->Play();
    RunFrames(3);
    Log::SetReader(reader);
    EXPECT_EQ(TakeJournal(),
              "first, sequences know no command Sing, stage (game::DynamicSignalReceiver), in the command "
              "ResetLaser: neither true nor false: perhaps, last");
    DestroyNow(stage);
}

TEST(SequenceCommands, GetWhatTheirFunctionTakes) {
    const Ref<SceneObject> lamp = NewObject("lamp");
    const Ref<Director> part = lamp->Add<Director>();
    // The plus turns the lambda into a function pointer. The first string stands where a marker
    // has the command's name; the argument comes second.
    SequenceCommand(+[](float number) { Note(std::to_string(int(number * 100))); })({"", "0.25"});
    SequenceCommand(+[](int number) { Note(std::to_string(number)); })({"", "-3"});
    SequenceCommand(+[](bool yes) { Note(yes ? "yes" : "no"); })({"", "False"});
    // An object given for a component yields the one it carries, and a component given for an
    // object yields its owner.
    SequenceCommand(+[](Ref<Director> one) { Note(one->Object()->Name); })({"", Ref<Referable>(lamp)});
    SequenceCommand(+[](Ref<SceneObject> one) { Note(one->Name); })({"", Ref<Referable>(part)});
    EXPECT_EQ(TakeJournal(), "25, -3, no, lamp, lamp");
    // The whole text must be a number. It throws before the function is called, so the journal
    // stays empty.
    EXPECT_THROW(SequenceCommand(+[](float) { Note("called"); })({"", "0.2x"}), std::invalid_argument);
    EXPECT_EQ(TakeJournal(), "");
    DestroyNow(lamp);
}
