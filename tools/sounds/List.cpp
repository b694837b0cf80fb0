// Makes clips and tells what an ear would complain about.
#include "tools/sounds/Commands.h"

#include "content/sounds/MadeSound.h"
#include "content/sounds/Mix.h"
#include "engine/audio/SoundFile.h"
#include "engine/jobs/Jobs.h"

#include <algorithm>
#include <cstdio>
#include <ctime>

namespace tools {

using namespace content;
using synth::Signal, synth::Stereo;

namespace {

// One line of the table: a recipe in one of its variants. Of points into the recipes that List
// holds, so these must stay where they are.
struct Made {
    const Recipe* Of;
    int Variant;
    double Seconds = 0, Loudness = 0, Peak = 0, Cost = 0;
    double LostOnSmallSpeakers = 0;  ///< Decibels.
    double Seam = 0;                 ///< Above 1 a loop may click.
};

// Processor time of the calling thread alone, so clips made side by side don't pay for each other.
// Only the difference of two calls on the same thread means anything.
double OwnTime() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

/// How rough the step from the end to the start is, against the roughest steps inside.
double SeamOf(const Signal& loop) {
    // Needs more than three samples, as size - 3 has no sign.
    const size_t size = loop.Size();
    const auto rough = [&](size_t i) {
        const auto at = [&](size_t k) { return loop.Values[k % size]; };
        // The third difference: 0 for a line or a parabola, large for a jump. The values 0, 1, 2,
        // 3 give 0, while 0, 0, 1, 1 give 2. The index wraps, so the last three positions reach
        // over the seam.
        return std::fabs(at(i) - 3 * at(i + 1) + 3 * at(i + 2) - at(i + 3));
    };
    std::vector<float> inside(size - 3);
    for (size_t i = 0; i < inside.size(); ++i) inside[i] = rough(i);
    // Leaves out the top thousandth, so that a single click inside can't hide a bad seam: of 10000
    // values the ten largest are passed over.
    const auto roughest = inside.end() - 1 - std::ptrdiff_t(inside.size() / 1000);
    std::ranges::nth_element(inside, roughest);
    // The small addend keeps a silent loop from dividing by zero.
    return std::max({rough(size - 3), rough(size - 2), rough(size - 1)}) / (*roughest + 1e-6f);
}

void Make(Made& made, const std::filesystem::path& folder) {
    const double before = OwnTime();
    Stereo sound = Finished(*made.Of, made.Variant);
    // Taken before writing and measuring, so that only the making counts.
    made.Cost = OwnTime() - before;
    const std::string number = made.Of->Variants > 1 ? "-" + std::to_string(made.Variant + 1) : "";
    if (!folder.empty()) engine::WriteSoundFile(folder / (made.Of->Name + number + ".wav"), ToSamples(sound));
    const synth::Measure measure = MixOf(made.Of->Of).Measured;
    made.Seconds = sound.Left.Seconds();
    made.Loudness = synth::Loudness(sound, measure);
    for (const float value : sound.Left.Values) made.Peak = std::max(made.Peak, double(std::fabs(value)));
    if (made.Of->Loops) made.Seam = SeamOf(sound.Left);
    // Changes the sound itself, so the file, the peak and the seam have to come before it. What
    // loudness is lost without the lows is what small speakers would swallow.
    sound.Each([](Signal& side) { side.HighPass(200).HighPass(200); });
    made.LostOnSmallSpeakers = made.Loudness - synth::Loudness(sound, measure);
}

}  // namespace

int List(std::string_view part, const std::filesystem::path& folder) {
    // Filled completely before the first Made points into it, since a growing vector moves its
    // elements.
    std::vector<Recipe> recipes;
    for (const auto list :
         {InterfaceSounds, GiftSounds, MusicSounds, HeroSounds, BeamSounds, AirSounds, LifeSounds, ImpactSounds,
          TrafficSounds, SpeechSounds, PeopleSounds, DestructionSounds, FoeSounds, MachineSounds, FilmSounds})
        for (Recipe& recipe : list()) recipes.push_back(std::move(recipe));
    std::vector<Made> all;
    for (const Recipe& recipe : recipes)
        for (int variant = 0; variant < recipe.Variants && recipe.Name.find(part) != std::string::npos; ++variant)
            all.push_back({&recipe, variant});
    // Each job writes to its own element and the vector no longer grows, so no lock is needed.
    // Complete waits for all of them before the table is printed.
    engine::ParallelFor(int(all.size()), 1, [&](int i) { Make(all[size_t(i)], folder); }).Complete();

    double seconds = 0, cost = 0;
    for (const Made& made : all) {
        std::printf("%-28s %2d %7.2f s %6.1f LUFS  peak %5.1f dB %6.0f ms%s%s\n", made.Of->Name.c_str(),
                    made.Variant + 1, made.Seconds, made.Loudness, 20 * std::log10(made.Peak), made.Cost * 1000,
                    made.LostOnSmallSpeakers > 8 ? "  weak on small speakers" : "", made.Seam > 1.5 ? "  SEAM" : "");
        seconds += made.Seconds;
        cost += made.Cost;
    }
    std::printf("%zu clips, %.0f s of sound, %.1f s of computing\n", all.size(), seconds, cost);
    return 0;
}

}  // namespace tools
