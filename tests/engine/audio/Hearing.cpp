/*
 * Plays sounds into a silent output and checks the samples it mixes, as well as how long each
 * sound lasts. The fixture opens the output and a listener, NewSource adds sources, and Frames
 * moves the output on by hand, so the cases do not depend on a real clock or device. Clips have
 * simple shapes: a constant one shows the gain, and a rising one shows the place in the clip.
 * Listener settings are static, and TearDown sets them back for the next case.
 */
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioOutput.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/SceneObject.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace engine;

namespace {

constexpr float FrameTime = 1 / 60.f;

/// Each test hears the exact samples that a player would.
class Hearing : public testing::Test {
protected:
    // Without an output there are no samples to look at, so a failure ends the case here.
    void SetUp() override {
        ASSERT_TRUE(AudioOutput::OpenSilent());
        Ears = NewObject("ears");
        Ears->Add<AudioListener>();
    }
    void TearDown() override {
        for (const Ref<SceneObject>& object : Objects) DestroyNow(object);
        DestroyNow(Ears);
        AudioListener::Volume = {};
        AudioListener::Paused = false;
        AudioOutput::Close();
    }

    // Each source gets an object of its own, so that it can be moved alone. Objects remembers them
    // for TearDown.
    Ref<AudioSource> NewSource(std::shared_ptr<Sound> sound, Vec3 position = {}) {
        Objects.push_back(NewObject("sound"));
        Objects.back()->SetPosition(position);
        const Ref<AudioSource> source = Objects.back()->Add<AudioSource>();
        source->Resource = std::move(sound);
        return source;
    }

    static void Frames(int count) {
        for (int i = 0; i < count; ++i) AudioOutput::Update(FrameTime);
    }
    // The limit keeps a sound that never ends from hanging the run; such a sound gives 1000.
    static int FramesUntilOver(const Ref<AudioSource>& source) {
        int frames = 0;
        for (; source->IsPlaying() && frames < 1000; ++frames) Frames(1);
        return frames;
    }
    /// The last value of the last frame, after all gains have settled.
    static float Left() { return AudioOutput::LastFrame()[AudioOutput::LastFrame().size() - 2]; }
    // The samples of the two sides alternate, left before right, so the last one belongs to the
    // right.
    static float Right() { return AudioOutput::LastFrame().back(); }

    Ref<SceneObject> Ears;
    std::vector<Ref<SceneObject>> Objects;
};

/// `shape` gives −1..1 for the seconds since the start.
std::shared_ptr<SoundClip> NewClip(float seconds, int channels, float (*shape)(float)) {
    // Adding 0.5 rounds to the nearest count. Plain cutting could lose a sample where the product
    // falls just below a whole number.
    Samples samples{.Channels = channels, .Frames = size_t(seconds * 44100 + 0.5f)};
    const std::shared_ptr<int16_t[]> values(new int16_t[samples.Frames * channels]);
    // i / channels is a whole division, so all channels of a frame get the same value.
    for (size_t i = 0; i < samples.Frames * channels; ++i)
        values[i] = int16_t(std::lrint(32767 * shape(float(i / channels) / 44100)));
    samples.Values = values;
    return std::make_shared<SoundClip>("test", samples);
}
float Half(float) { return 0.5f; }
float Ramp(float seconds) { return seconds / 2; }  // the value tells where in the clip we are

}  // namespace

TEST_F(Hearing, APauseHoldsASoundInPlace) {
    const Ref<AudioSource> held = NewSource(NewClip(2, 2, Ramp)), own = NewSource(NewClip(2, 2, Ramp));
    own->IgnoreListenerPause = true;
    // Its volume is 0 so that what is heard comes from the other source alone.
    own->Volume = 0;
    held->Play();
    own->Play();
    Frames(30);
    EXPECT_NEAR(Left(), Ramp(0.5f), 0.001f);

    AudioListener::Paused = true;
    Frames(60);
    EXPECT_EQ(Left(), 0);
    EXPECT_TRUE(held->IsPlaying());
    // The held sound stays at the 0.5 s it had reached, while the one that ignores the pause runs
    // on for 60 frames to 1.5 s.
    EXPECT_NEAR(held->ClipTime(), 0.5f, 0.0001f);
    EXPECT_NEAR(own->ClipTime(), 1.5f, 0.001f);

    AudioListener::Paused = false;
    Frames(30);
    EXPECT_NEAR(Left(), Ramp(1), 0.001f);
    // After 1 s of its 2 s, 60 frames are left.
    EXPECT_EQ(FramesUntilOver(held), 60);
}

// A clip of 0.5 s takes 30 frames, divided by the size of the pitch: 15 at 2 and 60 at -0.5. A
// volume of 0 must not change this, and a sound that runs backwards must not be over at once for
// standing at its beginning.
TEST_F(Hearing, SoundsEndOnTimeHeardOrNot) {
    struct Case {
        const char* What;
        float Volume, Pitch;
        int Frames;
    };
    for (const Case& c : {Case{"heard", 1, 1, 30},
                          {"silent", 0, 1, 30},
                          {"fast", 1, 2, 15},
                          {"fast and silent", 0, 2, 15},
                          {"backwards", 1, -0.5f, 60}}) {
        const Ref<AudioSource> source = NewSource(NewClip(0.5f, 1, Half));
        source->Volume = c.Volume;
        source->Pitch = c.Pitch;
        source->Play();
        EXPECT_EQ(FramesUntilOver(source), c.Frames) << c.What;
    }
}

TEST_F(Hearing, SoundsTakeTheirTimeWithoutAnyOutput) {
    const Ref<AudioSource> source = NewSource(NewClip(0.5f, 1, Half));
    source->Play();
    Frames(12);
    // 12 of the 30 frames are done, so 18 remain. Update has to count them although nothing is
    // mixed any more.
    AudioOutput::Close();
    EXPECT_EQ(FramesUntilOver(source), 18);
    source->Play();
    EXPECT_EQ(FramesUntilOver(source), 30);
}

TEST_F(Hearing, WhatComesCloserIsHeardFromItsTimeOn) {
    const Ref<AudioSource> source = NewSource(NewClip(2, 2, Ramp));
    source->Volume = 0;
    source->Play();
    Frames(60);
    source->Volume = 1;
    // The second frame is there for the gain, which needs time to settle after the volume changes.
    // The clip is then 62 frames in and not 2.
    Frames(2);
    EXPECT_NEAR(Left(), Ramp(62 * FrameTime), 0.001f);
}

TEST_F(Hearing, DistanceAndSide) {
    const Ref<AudioSource> source = NewSource(NewClip(30, 1, Half));
    source->Positional = true;
    source->Loop = true;
    // The source jumps from place to place here, which would otherwise count as speed and bend its
    // pitch.
    source->DopplerLevel = 0;
    source->MinDistance = 10;
    source->MaxDistance = 110;
    source->Play();
    const auto loudnessAt = [&](Vec3 place) {
        source->Object()->SetPosition(place);
        Frames(2);
        // The root of the summed squares stays the same wherever the sound is between left and
        // right, so distance can be judged apart from side.
        return std::hypot(Left(), Right());
    };
    const float full = loudnessAt({10, 0, 0});
    EXPECT_NEAR(full, 0.5f, 0.01f);
    EXPECT_GT(Right(), 10 * Left());
    // Loudness falls in a straight line from 10 to 110: at 60 it is (110 - 60) / 100 = 0.5, and at
    // 85 it is 0.25, half of that.
    EXPECT_NEAR(loudnessAt({60, 0, 0}) / full, 0.5f, 0.01f);
    EXPECT_NEAR(loudnessAt({0, 85, 0}) / loudnessAt({0, 60, 0}), 0.5f, 0.01f);
    EXPECT_EQ(loudnessAt({110, 0, 0}), 0);
    EXPECT_TRUE(source->IsPlaying());

    // The source stays at the same place, but with the ears turned round it is now on their left.
    Ears->SetRotation(AngleAxis(180, Up));
    loudnessAt({10, 0, 0});
    EXPECT_GT(Left(), 10 * Right());
}

TEST_F(Hearing, OneLoudspeakerGetsBothSides) {
    const Ref<AudioSource> flat = NewSource(NewClip(30, 2, Half)), right = NewSource(NewClip(30, 1, Half), {5, 0, 0});
    right->Positional = true;
    // One source has no place and plays on both sides, and the other lies to the right, where
    // stereo would give the sides different values.
    for (const Ref<AudioSource>& source : {flat, right}) {
        source->Play();
        AudioOutput::Mono = true;
        Frames(2);
        EXPECT_GT(Left(), 0.2f);
        EXPECT_NEAR(Left(), Right(), 0.001f);
        AudioListener::Room = {.Loudness = 1};
        for (int i = 0; i < 20; ++i) {
            Frames(1);
            EXPECT_NEAR(Left(), Right(), 0.001f) << "its echo, too";
        }
        // The settings go back within the loop so that the second source starts under the same
        // conditions. TearDown does not touch Mono itself.
        AudioListener::Room = {};
        AudioOutput::Mono = false;
        source->Stop();
    }
}

TEST_F(Hearing, ASoundThatCannotBeLoadedIsOverAtOnce) {
    const auto broken =
        std::make_shared<SoundClip>("broken", []() -> Samples { throw std::runtime_error("no such file"); });
    const Ref<AudioSource> source = NewSource(broken);
    // Looping must not keep a sound alive that has nothing to play.
    source->Loop = true;
    source->Play();
    EXPECT_EQ(FramesUntilOver(source), 1);
}

TEST_F(Hearing, TheListenersVolumesMultiply) {
    const Ref<AudioSource> source = NewSource(NewClip(30, 2, Half));
    source->Play();
    // The clip holds 0.5, so 0.5 * 0.5 * 0.4 = 0.1 is heard. A single factor of 0 silences
    // everything but a source that ignores these volumes.
    AudioListener::Volume = {.Master = 0.5f, .FadeIn = 0.4f};
    Frames(2);
    EXPECT_NEAR(Left(), 0.1f, 0.001f);
    AudioListener::Volume.Ads = 0;
    Frames(2);
    EXPECT_EQ(Left(), 0);
    source->IgnoreListenerVolume = true;
    Frames(2);
    EXPECT_NEAR(Left(), 0.5f, 0.001f);
}

// The groups have names of their own because the main mixer is shared, and the limits set here
// would otherwise hit other sounds.
TEST_F(Hearing, TheImportantAndTheLoudKeepTheirVoices) {
    MixerGroup& steps = AudioMixer::Main()->Group("test steps");
    steps.Priority = 2;
    steps.MaxVoices = 1;
    MixerGroup& blows = AudioMixer::Main()->Group("test blows");
    blows.Priority = 8;
    const auto clip = NewClip(5, 2, Half);
    const auto play = [&](MixerGroup& group, float volume) {
        const Ref<AudioSource> source = NewSource(clip);
        source->Group = &group;
        source->Volume = volume;
        source->Play();
    };
    play(steps, 0.1f);
    play(steps, 0.2f);
    play(steps, 0.1f);
    Frames(2);
    // The step at volume 0.2 gives 0.2 * 0.5 = 0.1. All three together would give 0.2.
    EXPECT_NEAR(Left(), 0.1f, 0.001f) << "only the loudest step";

    for (int i = 0; i < 300; ++i) play(blows, 0.01f);
    Frames(2);
    // Of the 300 blows 32 are heard, each at 0.01 * 0.5 = 0.005, which makes 0.16. Had the louder
    // step kept its voice, the sum would be about 0.255.
    EXPECT_NEAR(Left(), 32 * 0.005f, 0.002f) << "quieter, but more important";
}

TEST_F(Hearing, MusicMakesRoomForSpeech) {
    AudioMixer& mixer = *AudioMixer::Main();
    mixer.MakeRoom("test music", "test speech", -6);
    // The speech is all zeros, so the output shows the music alone, yet it counts as playing for
    // its whole second.
    const Ref<AudioSource> music = NewSource(NewClip(30, 2, Half)),
                           speech = NewSource(NewClip(1, 2, [](float) { return 0.f; }));
    music->Group = &mixer.Group("test music");
    speech->Group = &mixer.Group("test speech");
    music->Play();
    Frames(10);
    EXPECT_NEAR(Left(), 0.5f, 0.001f);
    speech->Play();
    Frames(50);
    // -6 dB is a factor of about 0.5. The speech has 10 frames left here, so the 120 frames that
    // follow leave the music 110 to come back.
    EXPECT_NEAR(Left(), 0.25f, 0.002f);
    Frames(120);
    EXPECT_NEAR(Left(), 0.5f, 0.005f);
}

TEST_F(Hearing, LoopsAndCrossFadesHaveNoSeam) {
    // The clips last 12.6 and 10.2 frames, so they wrap in the middle of a frame and at different
    // moments. The two volumes add up to 1, so any gap or click shows as a departure from 0.5.
    const Ref<AudioSource> before = NewSource(NewClip(0.21f, 2, Half)), after = NewSource(NewClip(0.17f, 2, Half));
    before->Loop = after->Loop = true;
    before->Play();
    after->Play();
    for (int i = 0; i <= 120; ++i) {
        before->Volume = 1 - i / 120.f;
        after->Volume = i / 120.f;
        Frames(1);
        // In the first frame the gains are still rising from nothing.
        if (i == 0) continue;
        for (const float value : AudioOutput::LastFrame()) ASSERT_NEAR(value, 0.5f, 0.01f) << "in frame " << i;
    }
}

TEST_F(Hearing, PlayGoesOnAfterAPauseAndBeginsAnewOtherwise) {
    const Ref<AudioSource> source = NewSource(NewClip(2, 2, Ramp));
    source->SetClipTime(1);
    source->Play();
    Frames(6);
    EXPECT_NEAR(Left(), Ramp(1.1f), 0.001f);
    source->Pause();
    Frames(6);
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_EQ(Left(), 0);
    source->Play();
    Frames(6);
    EXPECT_NEAR(Left(), Ramp(1.2f), 0.001f);
    // The source is already playing, so this starts it over: 6 frames later it is at 0.1 s and not
    // at 1.3 s.
    source->Play();
    Frames(6);
    EXPECT_NEAR(Left(), Ramp(0.1f), 0.001f);
    source->Pause();
    source->Resource = NewClip(2, 2, Half);
    source->Play();
    Frames(6);
    EXPECT_NEAR(Left(), 0.5f, 0.001f) << "another sound begins at its beginning";
    EXPECT_NEAR(source->ClipTime(), 0.1f, 0.001f);
    source->Object()->SetActive(false);
    Frames(2);
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_EQ(Left(), 0);
}

TEST_F(Hearing, WhatPassesByDropsInPitch) {
    const Ref<AudioSource> source = NewSource(NewClip(30, 1, Half));
    source->Positional = true;
    source->Play();
    const auto secondsPlayed = [&](float from, float speed) {
        float before = 0;
        for (int i = 0; i < 120; ++i) {
            source->Object()->SetPosition({0, 0, from + float(i) * speed * FrameTime});
            // The first second lets the pitch settle, and only the 60 frames after it are
            // measured.
            if (i == 60) before = source->ClipTime();
            Frames(1);
        }
        return source->ClipTime() - before;
    };
    // 34.3 is a tenth of the speed of sound, 343 m/s. Coming closer, the sound runs 1 / (1 - 0.1)
    // times as fast; going away, 1 / (1 + 0.1). Starting at 80, it is still about 12 away at the
    // end, so it does not pass the ears while it is measured.
    EXPECT_NEAR(secondsPlayed(80, -34.3f), 1 / 0.9f, 0.01f);
    EXPECT_NEAR(secondsPlayed(10, 34.3f), 1 / 1.1f, 0.01f);
}

TEST_F(Hearing, WhatSoundsAgainElsewhereHasNotFlownThere) {
    const Ref<AudioSource> step = NewSource(NewClip(0.2f, 1, Half), {0, 0, 12});
    step->Positional = true;
    step->Play();
    const int usual = FramesUntilOver(step);
    // Taken as a movement within one frame, these 8 m would be 480 m/s and would change the pitch
    // and with it the length.
    step->Object()->SetPosition({0, 0, 4});
    step->Play();
    EXPECT_EQ(FramesUntilOver(step), usual);
}

TEST_F(Hearing, WallsAnswerWhatHasAPlace) {
    const auto knock = NewClip(0.05f, 1, Half);
    const auto loudestAfterwards = [&](bool placed, Echoes room) {
        AudioListener::Room = room;
        const Ref<AudioSource> source = NewSource(knock, {0, 0, 2});
        source->Positional = placed;
        source->Play();
        // The knock lasts 3 frames, so after 8 the direct sound is gone and what remains is echo.
        Frames(8);
        float loudest = 0;
        for (int i = 0; i < 20; ++i) {
            Frames(1);
            for (const float value : AudioOutput::LastFrame()) loudest = std::max(loudest, std::fabs(value));
        }
        return loudest;
    };
    const Echoes hall{.Loudness = 0.5f, .Seconds = 1.5f, .Away = 10};
    EXPECT_LT(loudestAfterwards(true, {}), 1e-4f);
    EXPECT_LT(loudestAfterwards(false, hall), 1e-4f);
    EXPECT_GT(loudestAfterwards(true, hall), 5e-3f);
    AudioListener::Room = {};
}
