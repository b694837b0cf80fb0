/*
 * Checks the way of a sound from its recipe to samples and a file in the cache, then the
 * synthesiser's loudness and loops, and last the written music. The tests built on the fixture
 * share the engine's one cache folder, which is exchanged for a folder of their own before each
 * test and put back afterwards. What has been made is judged by counting the files there. The
 * remaining tests work on signals and notes in memory and need no cache.
 */
#include "content/sounds/MadeSound.h"
#include "content/sounds/Mix.h"
#include "content/sounds/SoundLibrary.h"
#include "content/sounds/music/Score.h"
#include "content/sounds/synth/Sources.h"
#include "engine/audio/SoundFile.h"
#include "engine/core/Log.h"
#include "engine/platform/Files.h"
#include "game/foundation/assets/Holders.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <fstream>
#include <thread>

using namespace content;
using engine::Resources;

namespace {

/// Sounds are made in a cache of the test's own.
class Sounds : public testing::Test {
protected:
    // The former folder is remembered before it is replaced, or TearDown could not bring it back.
    // The process number in the name keeps test processes that run side by side out of each
    // other's files.
    void SetUp() override {
        Before = engine::Files::Cache();
        engine::Files::SetCache(testing::TempDir() + "sounds-" + std::to_string(getpid()));
        SoundLibrary::Register();
    }
    // The order matters: Cache() still names the test's folder while it is deleted. After SetCache
    // the same call would delete the folder that was in use before the test.
    void TearDown() override {
        std::filesystem::remove_all(engine::Files::Cache());
        engine::Files::SetCache(Before);
    }
    // Goes through the whole tree and leaves out directories. The iterator throws if the folder
    // does not exist, so something must have been kept before this is called, and it promises no
    // order of the files.
    static std::vector<std::filesystem::path> Kept() {
        std::vector<std::filesystem::path> files;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(engine::Files::Cache()))
            if (entry.is_regular_file()) files.push_back(entry.path());
        return files;
    }
    std::filesystem::path Before;
};

// The name must be among the recipes, as the result of the search is used unchecked. A copy is
// returned, so it outlives a list that was only a temporary.
Recipe Named(const std::vector<Recipe>& recipes, std::string_view name) {
    return *std::ranges::find(recipes, name, &Recipe::Name);
}

}  // namespace

TEST_F(Sounds, AreFoundByNameAndMadeOnce) {
    const auto punches = Resources::Load<engine::SoundContainer>("sounds/hero/punch");
    ASSERT_TRUE(punches);
    ASSERT_EQ(punches->Clips.size(), 5u);
    // Names count from one and indices from zero, so Clips[1] is "punch-2".
    EXPECT_EQ(punches->Clips[1], Resources::Load<engine::SoundClip>("sounds/hero/punch-2"));
    const auto hero = Resources::Load<game::AudioHolder>(game::AssetRegistry::PathOf<game::AudioHolder>("hero"));
    EXPECT_EQ(hero->GetAsset("any punch", 0), punches) << "for a source that keeps its sound";
    EXPECT_FALSE(punches->Clips[1]->IsLoaded());
    EXPECT_GT(punches->Clips[1]->Length(), 0.1f);
    // The container has five clips, yet one file is the limit: loading the container and comparing
    // its clips must not make the other four.
    EXPECT_EQ(Kept().size(), 1u) << "only what was wanted";
}

TEST_F(Sounds, TheCacheKeepsThemAndReplacesADamagedOne) {
    const Recipe click = Named(InterfaceSounds(), "menu/click");
    const engine::Samples first = MadeSound(click, 0, 1).Get();
    // A copy of the values, to be compared with those of the second making after the file has been
    // spoilt.
    const std::vector<int16_t> made(first.Values.get(), first.Values.get() + first.Frames);
    ASSERT_EQ(Kept().size(), 1u);

    // The stream is a temporary, so it is closed at the end of this statement and the four bytes
    // are on disk before the sound is asked for again.
    std::ofstream(Kept()[0], std::ios::trunc) << "RIFF";  // the disk was full
    const engine::Samples again = MadeSound(click, 0, 1).Get();
    EXPECT_EQ(std::vector<int16_t>(again.Values.get(), again.Values.get() + again.Frames), made);

    MadeSound(click, 0, 2).Get();
    EXPECT_EQ(Kept().size(), 2u) << "another version of the recipes";
}

TEST_F(Sounds, OldVersionsLeaveTheCache) {
    const std::filesystem::path folder = engine::Files::Cache() / "sounds/hero";
    std::filesystem::create_directories(folder);
    for (const char* name : {"punch-1.1.wav", "punch-1.2.wav"}) std::ofstream(folder / name) << "older";
    // Both files have just been written, so only this one is made old. At eight days it has to go,
    // while the one of a moment ago stays although it is no current version either.
    std::filesystem::last_write_time(folder / "punch-1.1.wav",
                                     std::filesystem::file_time_type::clock::now() - std::chrono::days(8));
    SoundLibrary::RemoveOld();
    EXPECT_EQ(Kept(), std::vector{folder / "punch-1.2.wav"});
}

TEST_F(Sounds, AreTheSameWhereverTheyAreMade) {
    const Recipe step = Named(HeroSounds(), "hero/step-stone");
    const synth::Stereo here = Finished(step, 2);
    synth::Stereo there;
    std::thread([&] {
        // Noise drawn beforehand must not change what Finished gives: the result may depend on the
        // recipe and the number alone, not on the thread or on what it made earlier.
        synth::Noise(0.1);
        there = Finished(step, 2);
    }).join();
    // The join above makes it certain that the other thread has finished writing before its result
    // is read here.
    EXPECT_EQ(here.Left.Values, there.Left.Values);
    // Another number must give other samples; without this, a recipe that ignored the number would
    // pass too.
    EXPECT_NE(here.Left.Values, Finished(step, 3).Left.Values);
}

TEST(Synthesiser, BringsSoundsToTheirLoudness) {
    // A sine of full height at 1 kHz on one side has −3 LUFS.
    EXPECT_NEAR(synth::Loudness(synth::Sine(3, 997), synth::Measure::Whole), -3, 0.1);
    // With fixed dice the noise is the same in each run, so the narrow tolerance below cannot fail
    // by chance.
    synth::SeedDice("noise");
    synth::Stereo noise(synth::Noise(1).Decay(0.5));
    synth::SetLoudness(noise, -20, synth::Measure::Loudest);
    EXPECT_NEAR(synth::Loudness(noise, synth::Measure::Loudest), -20, 0.2);
}

TEST(Synthesiser, LoopsGoOnAsIfTheyHadAlwaysBeenRunning) {
    constexpr double Length = 0.5;
    synth::SeedDice("loop");
    const synth::Signal once = synth::Noise(Length);
    synth::Signal thrice;
    // Three copies end to end, at 0, 0.5 and 1 s, are filtered as one long sound. By the third the
    // filter has two rounds behind it, as in a loop that has long been running.
    for (const int round : {0, 1, 2}) thrice.Add(once, round * Length);
    thrice.LowPass(300);
    const synth::Signal loop = synth::Signal(once).Tail(0.3).LowPass(300).Loop(Length);
    // The third round begins two loop lengths in, hence the offset. One sample in a hundred is
    // compared.
    for (size_t i = 0; i < loop.Size(); i += 100) ASSERT_NEAR(loop.Values[i], thrice.Values[i + 2 * loop.Size()], 1e-4);
}

// Lies outside the test because the log's reader captures nothing and can only reach a static
// list.
static std::vector<std::string> Complaints;

TEST(Music, CanBePlayedAsItIsWritten) {
    Complaints.clear();
    const auto before =
        engine::Log::SetReader([](engine::Log::Level, const std::string& text) { Complaints.push_back(text); });
    for (const music::Composition& composition : music::Compositions()) {
        const music::Piece piece = composition.Write();
        // The last chord must end exactly with the last bar. A piece needs at least one chord,
        // since back() of an empty list is undefined.
        EXPECT_EQ(piece.Chords.back().At + piece.Chords.back().Length, piece.Bars * music::BeatsInBar)
            << composition.Name;
        for (const music::Track& track : piece.Tracks)
            for (const music::Note& note : track.Written) {
                // Put together only when an expectation fails, as the streamed message is not
                // evaluated otherwise.
                const auto where = [&] {
                    return std::string(composition.Name) + ", " + track.Player->Name + ", beat " +
                           std::to_string(note.At);
                };
                EXPECT_LE(note.At + note.Length, piece.Bars * music::BeatsInBar + 0.01) << where();
                // A player whose High is 0 has no range to keep. His notes still had to end within
                // the piece, which is checked first.
                if (track.Player->High == 0) continue;
                EXPECT_GE(note.Pitch, track.Player->Low) << where();
                EXPECT_LE(note.Pitch, track.Player->High) << where();
            }
    }
    engine::Log::SetReader(before);
    EXPECT_EQ(Complaints, std::vector<std::string>()) << "bars that are not full, unknown chords";
}
