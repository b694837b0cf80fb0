// Plays moments of the game and tells for each sound whether anybody notices it among all the others.
#include "tools/sounds/Commands.h"

#include "content/gallery/Moments.h"
#include "content/sounds/SoundLibrary.h"
#include "content/sounds/synth/Loudness.h"
#include "engine/FrameLoop.h"
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioOutput.h"
#include "engine/scene/SceneObject.h"

#include <cstdio>

namespace tools {

using namespace content;
using synth::Hearing, synth::Stereo;

namespace {

/// What the player hears, with or without one of the cues.
Stereo Record(const Moment& moment, int missing, const std::filesystem::path& file = {}) {
    // The cue with the index missing is left out; -1 leaves out none.
    engine::AudioOutput::OpenSilent(file);
    const engine::Ref<engine::SceneObject> ears = engine::NewObject("ears");
    ears->Add<engine::AudioListener>();
    const engine::Ref<MomentPlayer> player = ears->Add<MomentPlayer>();
    player->What = &moment;
    player->Missing = missing;
    Stereo heard;
    while (!player->IsOver()) {
        // Steps of a fixed length, whatever the clock says, so that two recordings of a moment
        // line up and can be subtracted sample by sample.
        engine::FrameLoop::Run(1 / 60.);
        const std::span<const float> frame = engine::AudioOutput::LastFrame();
        // Left and right alternate in the frame.
        for (size_t i = 0; i < frame.size(); i += 2) {
            heard.Left.Values.push_back(frame[i]);
            heard.Right.Values.push_back(frame[i + 1]);
        }
    }
    DestroyNow(ears);
    engine::AudioOutput::Close();
    return heard;
}

// What the missing cue adds to the mix. The first argument is a copy, so the caller's recording
// stays whole.
Stereo Difference(Stereo all, const Stereo& rest) { return all.Add(rest, 0, -1); }

/// How much louder a sound is than all the others, in decibels. Words need 6.
double Above(const Stereo& alone, const Stereo& rest, double from, double to) {
    const auto loudness = [&](Stereo part) {
        // Cuts out the stretch between from and to: for 3 to 4 it keeps the first 4 s, turns them
        // round and keeps 1 s of that. The part stays backwards, but both sides of the comparison
        // are turned alike.
        part.Each([&](synth::Signal& side) { side.Cut(to).Reverse().Cut(to - from); });
        return synth::Loudness(part, synth::Measure::Whole);
    };
    return loudness(alone) - loudness(rest);
}

void Tell(const Cue& cue, const Stereo& sound, const Stereo& others) {
    const Hearing alone(sound), rest(others);
    constexpr int Noticed = 2;  // bands
    constexpr double Slice = 0.2;
    // An Until of 0 marks a sound that happens once. Its beginning decides: 0.4 s for the bands, 1
    // s for the loudness.
    if (cue.Until == 0) {
        const int bands = alone.BandsAbove(rest, cue.At, cue.At + 0.4);
        std::printf("  %5.1f s  %-28s %3d bands %+4.0f dB%s\n", cue.At, cue.Sound, bands,
                    Above(sound, others, cue.At, cue.At + 1), bands < Noticed ? "    buried" : "");
        return;
    }
    // For a lasting sound, the share of slices in which it is noticed: 3 of 5 print 60 %. Until
    // must lie after At, or there would be no slice to divide by.
    int heard = 0, slices = 0;
    for (double at = cue.At; at < cue.Until; at += Slice, ++slices)
        heard += alone.BandsAbove(rest, at, at + Slice) >= Noticed;
    std::printf("  %5.1f s  %-28s %3d %% of the time\n", cue.At, cue.Sound, 100 * heard / slices);
}

}  // namespace

int Scenes(std::string_view part, const std::filesystem::path& folder) {
    SoundLibrary::Register();
    for (const Moment& moment : Moments()) {
        if (std::string_view(moment.Name).find(part) == std::string_view::npos) continue;
        // With a folder the moment is played one more time, just for the file.
        if (!folder.empty()) Record(moment, -1, folder / (std::string(moment.Name) + ".wav"));
        const Stereo all = Record(moment, -1);
        std::printf("%s: %.1f LUFS\n", moment.Name, synth::Loudness(all, synth::Measure::Whole));
        for (size_t i = 0; i < moment.Cues.size(); ++i) {
            // Each cue costs a whole run: a moment with five cues is played once complete and five
            // times with one missing.
            const Stereo rest = Record(moment, int(i));
            Tell(moment.Cues[i], Difference(all, rest), rest);
        }
    }
    return 0;
}

}  // namespace tools
