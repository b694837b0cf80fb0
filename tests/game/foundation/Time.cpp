/*
 * Checks who decides about the time scale: named slow motions with a priority, a pause by the
 * player, an internal pause with holders, and a separate scale with a pause of its own. Requests
 * go to static functions, and mostly a frame has to run before the new scale is read, which
 * ScaleAfter does. All this state is global, so the fixture lifts every pause and destroys the
 * manager after each test.
 */
#include "game/foundation/time/TavroTimeManager.h"

#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/time/GameTimeScale.h"
#include "tests/Journal.h"
#include "tests/game/foundation/Tones.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

class TimeOfTheGame : public testing::Test {
protected:
    void SetUp() override { Journal.clear(); }
    void TearDown() override {
        TavroTimeManager::ForceResume();
        DestroyNow(TavroTimeManager::Instance()->Object());
    }
    // Adding a half rounds to the nearest frame. Without it a product that falls just short of a
    // whole number would lose one.
    static float ScaleAfter(float seconds) {
        RunFrames(int(seconds * 10 + 0.5f));
        return Time::Scale;
    }
};

}  // namespace

TEST_F(TimeOfTheGame, TheMostImportantSlowMotionCounts) {
    // A duration of 0 means until removed. Of equal priorities the first one added counts, so 0.2
    // wins over 0.4. The slowest, 0.1, loses because its priority is lower.
    TavroTimeManager::AddSlomo("blow", 0.2f, 0, 0);
    TavroTimeManager::AddSlomo("blow again", 0.4f, 0, 0);
    TavroTimeManager::AddSlomo("never", 0.1f, 0, -1);
    EXPECT_EQ(ScaleAfter(0.1f), 0.2f);
    TavroTimeManager::AddSlomo("prompt", 0.5f, 0.5f, 9);
    EXPECT_EQ(ScaleAfter(0.4f), 0.5f);
    // After 0.6 s of real time the prompt is over. Counted in game time at half speed it would
    // have been only 0.3 s, and still running.
    EXPECT_EQ(ScaleAfter(0.2f), 0.2f) << "it lasts half a second of real time";
    TavroTimeManager::AddSlomo("blow", 0.3f, 0, 0);
    EXPECT_EQ(ScaleAfter(0.1f), 0.3f) << "changed, it keeps its place";
    TavroTimeManager::Instance()->RemoveSlomo("blow");
    EXPECT_EQ(ScaleAfter(0.1f), 0.4f);
}

TEST_F(TimeOfTheGame, APauseHoldsEverythingUntilBothAreOver) {
    TavroTimeManager::AddSlomo("blow", 0.5f, 0.35f);
    // The plus sign turns the lambda into a plain function pointer. The event is static and
    // outlives the test, so it is cleared at the end.
    TavroTimeManager::OnPauseStateChanged.Add(
        +[](bool byPlayer, bool internally) { Note(Concat(byPlayer, '/', internally)); });
    TavroTimeManager::SetPause(true);
    TavroTimeManager::SetInternalPause(false);
    EXPECT_EQ(ScaleAfter(1), 0);
    EXPECT_TRUE(AudioListener::Paused && TavroTimeManager::isTimeFrozen());
    TavroTimeManager::SetInternalPause(true);
    TavroTimeManager::SetPause(false);
    EXPECT_EQ(ScaleAfter(0.1f), 0);
    TavroTimeManager::SetInternalPause(false);
    // The pauses took 1.1 s, far more than the 0.35 s of the slow motion, which nevertheless still
    // counts.
    EXPECT_EQ(ScaleAfter(0.1f), 0.5f) << "it didn't run out meanwhile";
    EXPECT_FALSE(AudioListener::Paused);
    TavroTimeManager::SetPause(true);
    TavroTimeManager::ForceResume();
    // ForceResume drops the slow motion along with both pauses, and at once: no frame runs in
    // between.
    EXPECT_EQ(Time::Scale, 1);
    // Seven calls, seven entries. The second repeats the first, because a call is told even when
    // it changes nothing.
    EXPECT_EQ(TakeJournal(), "true/false, true/false, true/true, false/true, false/false, true/false, false/false");
    TavroTimeManager::OnPauseStateChanged.Clear();
}

TEST_F(TimeOfTheGame, GoesOnWhenNobodyHoldsItAnyMore) {
    const Ref<SceneObject> card = NewObject("card"), prompt = NewObject("prompt");
    TavroTimeManager::SetInternalPause(true, card);
    TavroTimeManager::SetInternalPause(true, prompt);
    // Three separate holds: the card, the prompt, and one without a holder. Each is released by
    // itself, and releasing the last of these leaves the card's hold alone.
    TavroTimeManager::SetInternalPause(true);
    TavroTimeManager::SetInternalPause(false, prompt);
    TavroTimeManager::SetInternalPause(false);
    EXPECT_EQ(ScaleAfter(0.1f), 0) << "the card is still read";
    DestroyNow(card);
    // A holder that is destroyed no longer holds, so nothing can freeze the game for good by
    // vanishing before it lets go.
    EXPECT_EQ(ScaleAfter(0.1f), 1);
    EXPECT_FALSE(AudioListener::Paused);
    DestroyNow(prompt);
}

TEST_F(TimeOfTheGame, AfterAPauseClipsGoOnAndContainersDoNot) {
    const Ref<SceneObject> one = NewObject("one"), many = NewObject("many");
    const Ref<AudioSource> clip = one->Add<AudioSource>(), container = many->Add<AudioSource>();
    const auto variants = std::make_shared<SoundContainer>();
    variants->Clips = {NewTone(3)};
    container->Resource = variants;
    clip->Resource = NewTone(3);
    clip->Play();
    container->Play();
    RunFrames(5);
    TavroTimeManager::SetPause(true);
    RunFrames(50);
    TavroTimeManager::SetPause(false);
    RunFrames(5);
    // Half a second before the pause and half a second after it make 1. Had the 5 s of the pause
    // counted, the tone of 3 s would be over.
    EXPECT_NEAR(clip->ClipTime(), 1, 0.11f);
    EXPECT_TRUE(clip->IsPlaying());
    EXPECT_FALSE(container->IsPlaying());
    DestroyNow(one);
    DestroyNow(many);
}

TEST_F(TimeOfTheGame, AScaleSetInAPauseCountsAfterIt) {
    using TAVROTools::GameTimeScale;
    GameTimeScale::SetPaused(true);
    GameTimeScale::SetScale(0.5f);
    EXPECT_EQ(Time::Scale, 0);
    GameTimeScale::SetPaused(false);
    EXPECT_EQ(Time::Scale, 0.5f);
    GameTimeScale::SetScale(-1);
    // Negative scales end at 0.
    EXPECT_EQ(Time::Scale, 0);
    GameTimeScale::ResetScale();
    EXPECT_EQ(Time::Scale, 1);
}
