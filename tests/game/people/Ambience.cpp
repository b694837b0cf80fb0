/*
 * Checks how CityAmbience moves the volumes of the loops around it: rain, action music and a plain
 * hum. The fixture hangs them all under one root and steps the frame loop by hand in tenths of a
 * second, so that a volume can be compared after a known time.
 */
#include "game/people/CityAmbience.h"

#include "engine/FrameLoop.h"
#include "engine/scene/SceneObject.h"
#include "tests/game/foundation/Tones.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

class Ambience : public testing::Test {
protected:
    Ambience() {
        Hum = AddLoop(0.8f);
        Rain = AddLoop(0);
        Music = AddLoop(0);
        // The hum is never handed over; City finds it by itself, as the last test shows by fading
        // it.
        City = Root->Add<CityAmbience>();
        City->RainAmbience = Rain;
        City->actionMusicSource = Music;
    }
    ~Ambience() override { DestroyNow(Root); }

    Ref<AudioSource> AddLoop(float volume) {
        const Ref<AudioSource> source = NewObject("loop", Root)->Add<AudioSource>();
        source->Resource = NewTone(4);
        source->Loop = true;
        source->Volume = volume;
        return source;
    }
    static void Run(float seconds) {
        // The small margin keeps rounding from adding a frame: Run(1) makes 10 frames, not 11.
        for (float t = 0; t < seconds - 1e-3f; t += 0.1f) FrameLoop::Run(0.1);
    }

    Ref<SceneObject> Root = NewObject("ambience");
    Ref<AudioSource> Hum, Rain, Music;
    Ref<CityAmbience> City;
};

TEST_F(Ambience, RainIsHeardAboveAThreshold) {
    City->SetRainWeight(0.7f, 1);
    Run(5);
    EXPECT_FALSE(Rain->IsPlaying());
    City->SetRainWeight(0.875f, 1);
    Run(5);
    EXPECT_NEAR(Rain->Volume, 0.35f, 0.001f);
    City->RainAmbienceThreshold = 1;
    Run(5);
    EXPECT_FALSE(Rain->IsPlaying());
}

TEST_F(Ambience, MusicPlaysAsLongAsSomebodyAsksForIt) {
    for (int i = 0; i < 2; ++i) CityAmbience::RequestActionMusic();
    CityAmbience::ReleaseActionMusic();
    Run(1);
    EXPECT_NEAR(Music->Volume, 0.5f, 0.001f);
    City->ForceMuteActionMusic = true;
    Run(2.2f);
    EXPECT_FALSE(Music->IsPlaying());
    City->ForceMuteActionMusic = false;
    // One request is still open, so two of these releases are too many. The count must stop at
    // zero, or the single request that follows would not bring the music back.
    for (int i = 0; i < 3; ++i) CityAmbience::ReleaseActionMusic();
    CityAmbience::RequestActionMusic();
    Run(1);
    EXPECT_TRUE(Music->IsPlaying()) << "what was released too often is not owed";
}

TEST_F(Ambience, MusicLeavesOnABeat) {
    City->ActionMusicBeat = 1;
    CityAmbience::RequestActionMusic();
    Run(1.5f);
    CityAmbience::ReleaseActionMusic();
    // The release comes at 1.5 seconds with a beat of 1, so the music still holds its volume at
    // 1.8 and falls after 2.
    Run(0.3f);
    EXPECT_NEAR(Music->Volume, 0.5f, 0.001f);
    Run(0.7f);
    EXPECT_LT(Music->Volume, 0.45f);
}

TEST_F(Ambience, FadesFromWhereItIs) {
    Run(0.1f);
    City->FadeAllAmbience(0, 1);
    Run(0.5f);
    const float half = Hum->Volume;
    EXPECT_NEAR(half, 0.4f, 0.1f);
    City->FadeAllAmbience(1, 1);
    EXPECT_NEAR(Hum->Volume, half, 0.1f);
    Run(1.2f);
    EXPECT_FLOAT_EQ(Hum->Volume, 0.8f);
    // A negative target counts as silence, and a time of 0 takes effect without a frame being run.
    City->FadeAllAmbience(-1, 0);
    EXPECT_EQ(Hum->Volume, 0);
}

}  // namespace
