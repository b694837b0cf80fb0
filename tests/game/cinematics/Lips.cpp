/*
 * Checks the way from a voice to the shapes of a face. Sounds made of two sines go through the
 * clip cache, which prepares their samples in the background; the analysis then tells the vowel,
 * and MouthSync turns it into blend weights. A last test mixes the expressions of a timeline with
 * those of the animation. The cache is shared by the tests, so the fixture empties it after each
 * one, and a test that needs samples at once waits for them first.
 */
#include "engine/core/Time.h"
#include "engine/timeline/Director.h"
#include "game/cinematics/face/MouthSync.h"
#include "game/cinematics/face/MouthSyncClipCache.h"
#include "game/cinematics/face/ShapeKeyTrack.h"
#include "tests/Journal.h"

#include <gtest/gtest.h>

#include <cmath>
#include <thread>

using namespace game;

namespace {

/// Two hums at once, the lower one louder: what the mouth makes of a voice.
std::shared_ptr<SoundClip> Hum(float first, float second, int frequency = 16000, int channels = 1,
                               float volume = 0.3f) {
    // As many frames as the frequency has steps in a second, so each hum lasts exactly one second.
    Samples samples{.Frequency = frequency, .Channels = channels, .Frames = size_t(frequency)};
    const std::shared_ptr<int16_t[]> values(new int16_t[samples.Frames * size_t(channels)]);
    for (size_t i = 0; i < samples.Frames; ++i) {
        const float t = 2 * Pi * float(i) / float(frequency);
        // Every channel gets the same value, frame by frame. The two parts add up to 1 at most, so
        // with a volume up to 1 the product stays within 16 bits.
        for (size_t c = 0; c < size_t(channels); ++c)
            values[i * size_t(channels) + c] =
                int16_t(32767 * volume * (0.8f * std::sin(first * t) + 0.2f * std::sin(second * t)));
    }
    samples.Values = values;
    return std::make_shared<SoundClip>("hum", samples);
}

MouthSyncClipCache::Samples Prepared(const std::shared_ptr<SoundClip>& clip) {
    // This request comes back with nothing but sets the work going; the loop asks again until the
    // samples are there, and returns null if they never come.
    EXPECT_FALSE(MouthSyncClipCache::TryGetSamples(clip)) << "the first request never waits";
    for (int i = 0; i < 60000; ++i) {
        if (const auto samples = MouthSyncClipCache::TryGetSamples(clip)) return samples;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));  // it is made beside the game
    }
    return nullptr;
}

Ref<SkinnedMeshRenderer> NewFace(int shapes) {
    MeshData mesh;
    mesh.Positions = {Vec3(0), Up, Right};
    mesh.Corners = {0, 1, 2};
    // The offsets are all zero, one for each of the three corners: the tests read only the
    // weights, never the moved mesh.
    for (int i = 0; i < shapes; ++i) mesh.BlendShapes.push_back({"shape", std::vector<Vec3>(3)});
    const auto face = NewObject("face")->Add<SkinnedMeshRenderer>();
    face->Mesh = Mesh::Create(std::move(mesh));
    face->SetEnabled(false);
    return face;
}

class Lips : public testing::Test {
protected:
    void TearDown() override { MouthSyncClipCache::Clear(); }
};

}  // namespace

TEST_F(Lips, HearTheFiveVowelsAtAnyRate) {
    for (const int rate : {16000, 44100})
        for (size_t vowel = 0; vowel < 5; ++vowel) {
            const auto clip = Hum(MouthSyncTables::VowelF1[vowel], MouthSyncTables::VowelF2[vowel], rate, 2);
            const auto samples = Prepared(clip);
            ASSERT_TRUE(samples);
            // Whatever the rate and the number of channels, one second becomes 16000 values: here
            // 44100 frames of two channels do, too.
            EXPECT_EQ(samples->size(), 16000u);
            // At 16000 values a second this begins 0.375 seconds into the hum, away from both of
            // its ends.
            const MouthSyncAnalysis heard = MouthSyncAnalysisJob{.Samples = samples, .StartSample = 6000}.Run();
            EXPECT_EQ(std::ranges::max_element(heard.Visemes) - heard.Visemes.begin(), int(vowel))
                << rate << " Hz: " << heard.F1 << ' ' << heard.F2;
        }
    const auto silence = Prepared(Hum(700, 1100, 16000, 1, 0));
    EXPECT_EQ(MouthSyncAnalysisJob{.Samples = silence}.Run().Loudness, 0);
}

TEST_F(Lips, OpenOnlyWhileAVoiceIsHeard) {
    const auto lips = NewObject("speaker")->Add<MouthSync>();
    lips->mouthBlendshapeMesh = NewFace(5);
    lips->visemeIndices = {0, 1, 2, 3, 4};
    lips->advancedMode = true;
    lips->cullWhenInvisible = false;
    lips->cullDistance = 0;
    const auto clip = Hum(730, 1090);
    // The single frame below leaves no time to wait, so the samples must be in the cache before
    // the clip is queued.
    Prepared(clip);
    lips->QueueTimelineData(clip, 0.5f, -1);  // a paused sequence shows its moment at once
    RunFrames(1);
    EXPECT_GT(lips->mouthBlendshapeMesh->BlendWeight(0), 60);
    lips->ResetMouthSync();
    EXPECT_EQ(lips->mouthBlendshapeMesh->BlendWeight(0), 0);

    for (int i = 0; i < 30; ++i) {
        // The moments run from 0.2 to 0.78, so they stay within the one second of the clip.
        lips->QueueTimelineData(clip, 0.2f + 0.02f * float(i), 0.02f);
        RunFrames(1, 0.02f);
    }
    EXPECT_GT(lips->mouthBlendshapeMesh->BlendWeight(0), 60) << "beside the game";
    // Nothing is queued any more: within these 1.5 seconds the mouth has to close by itself.
    RunFrames(30, 0.05f);
    EXPECT_EQ(lips->mouthBlendshapeMesh->BlendWeight(0), 0) << "he was cut short";
    DestroyNow(lips->Object());
}

TEST_F(Lips, ForgetWhatNobodyAskedForWhenRoomIsShort) {
    const size_t budget = std::exchange(MouthSyncClipCache::MemoryBudgetBytes, 100000);
    // Three clips with the same sound: the cache counts them one by one, so it goes by the clip
    // and not by what it holds.
    const auto oldest = Hum(300, 900), older = Hum(300, 900), fresh = Hum(300, 900);
    Prepared(oldest);
    RunFrames(1, 0.01f);
    Prepared(older);
    EXPECT_EQ(MouthSyncClipCache::CachedClipCount(), 2) << "asked for lately";
    // These frames take only 0.121 seconds together, but after them neither of the first two
    // counts as lately asked for. Making room for the third then drops both.
    RunFrames(121, 0.001f);
    Prepared(fresh);
    EXPECT_EQ(MouthSyncClipCache::CachedClipCount(), 1);
    EXPECT_TRUE(MouthSyncClipCache::TryGetSamples(fresh));
    // The budget is static and would otherwise stay small for the tests that follow.
    MouthSyncClipCache::MemoryBudgetBytes = budget;
}

TEST(Faces, MixExpressionsOfSequencesIntoTheAnimation) {
    const auto mediator = NewObject("rig")->Add<ShapeKeyAnimatorMediator>();
    mediator->Face = NewFace(2);
    // Key 0 drives shape 1 of the face, key 1 drives none, and key 2 names a shape that this face
    // of two does not have; neither of those may do harm.
    mediator->shapeKeys = {1, -1, 7};
    mediator->SetWeight(0, 0.2f);
    const auto director = NewObject("sequence")->Add<Director>();
    ShapeKeyClip smile;
    smile.Weights[0] = 1;
    director->Timeline = Timeline(ShapeKeyTrack("face", mediator, {{0, 2, smile, {.EaseIn = 1}}}));
    director->Play();
    const auto shown = [&] { return mediator->Face->BlendWeight(1); };
    while (director->Time() < 0.2499) RunFrames(1, 0.05f);
    const float weight = float(director->Time());
    // The ease-in lasts one second, so the time serves as the weight: at 0.25 the mix of 20 from
    // the animation and 100 from the clip is 40. The tolerance leaves room for a curved ease.
    EXPECT_NEAR(shown(), 20 + 80 * weight, 8);
    while (director->Time() < 1.5) RunFrames(1, 0.05f);
    EXPECT_FLOAT_EQ(shown(), 100);
    director->Stop();
    RunFrames(1);
    EXPECT_FLOAT_EQ(shown(), 20) << "the animation is back";
    DestroyNow(mediator->Object());
    DestroyNow(director->Object());
}
