#include "content/sounds/speech/Speakers.h"

#include "content/sounds/synth/Sources.h"

#include <flite/flite.h>

#include <algorithm>
#include <array>
#include <mutex>

extern "C" {
cst_voice* register_cmu_us_rms(const char*);
cst_voice* register_cmu_us_slt(const char*);
cst_voice* register_cmu_us_awb(const char*);
}

namespace content::speech {

using namespace synth;

//                          name           larynx             size   pitch melody pace  breath rough
constexpr Speaker Hero{"hero", Larynx::Man, 0.955, 104, 1.25, 1, 0.1};
constexpr Speaker YoungMan{"young-man", Larynx::Scotsman, 1.05, 142, 1.6, 0.9, 0.12};
constexpr Speaker Clerk{"clerk", Larynx::Man, 1.08, 128, 1.2, 1.02, 0.08};
constexpr Speaker HeavyMan{"heavy-man", Larynx::Scotsman, 0.9, 92, 1.3, 1.08, 0.22, 0.25};
constexpr Speaker OldMan{"old-man", Larynx::Man, 1.02, 118, 1.5, 1.18, 0.28, 0.35};
constexpr Speaker Woman{"woman", Larynx::Woman, 1, 196, 2.8, 0.97, 0.12};
constexpr Speaker YoungWoman{"young-woman", Larynx::Woman, 1.07, 232, 2.8, 0.97, 0.12};
constexpr Speaker OldWoman{"old-woman", Larynx::Woman, 0.95, 178, 2.8, 1.16, 0.24, 0.3};
constexpr Speaker Boy{"boy", Larynx::Woman, 1.15, 268, 2.8, 1.02, 0.08};
constexpr Speaker Thug{"thug", Larynx::Man, 0.88, 84, 1.4, 0.95, 0.2, 0.55};
constexpr Speaker Officer{"officer", Larynx::Scotsman, 0.97, 112, 1.1, 0.94, 0.08, 0.1};

constexpr double AveragePitch = 110;  // Hz; what the models were made for

// ---- the raw voice ----

namespace {

struct RawVoice {
    std::vector<int16_t> Samples;
    int Frequency = 1;
};

/// Spoken slower and lower by the size of the speaker. Played faster by as much, only the throat has changed.
RawVoice Speak(const Speaker& speaker, const std::string& text, const Mood& mood) {
    static std::mutex oneAtATime;  // the library keeps state
    const std::lock_guard lock(oneAtATime);
    static const std::array<cst_voice*, 3> voices = [] {
        flite_init();
        return std::array{register_cmu_us_rms(nullptr), register_cmu_us_slt(nullptr), register_cmu_us_awb(nullptr)};
    }();
    cst_voice* voice = voices[size_t(speaker.Voice)];
    feat_set_float(voice->features, "duration_stretch", float(speaker.Pace / mood.Speed * speaker.Size));
    feat_set_float(voice->features, "int_f0_target_mean", float(speaker.Pitch * mood.Pitch / speaker.Size));
    feat_set_float(voice->features, "int_f0_target_stddev",
                   float(14 * speaker.Pitch / AveragePitch * speaker.Melody * mood.Melody / speaker.Size));
    cst_wave* wave = flite_text_to_wave(text.c_str(), voice);
    RawVoice raw{{wave->samples, wave->samples + wave->num_samples}, wave->sample_rate};
    delete_wave(wave);
    return raw;
}

/// From any rate to ours, without false highs.
Signal Resampled(const RawVoice& raw, double faster) {
    constexpr int Reach = 16;  // samples on each side
    const double step = raw.Frequency * faster / Rate;
    const int count = int(raw.Samples.size());
    Signal signal;
    signal.Values.resize(size_t(count / step));
    for (size_t i = 0; i < signal.Size(); ++i) {
        const double at = double(i) * step;
        double sum = 0;
        for (int k = std::max(0, int(at) - Reach + 1); k <= std::min(count - 1, int(at) + Reach); ++k) {
            const double away = Pi * (at - k), window = 0.5 + 0.5 * std::cos(away / Reach);
            sum += raw.Samples[size_t(k)] * window * (std::fabs(away) < 1e-9 ? 1 : std::sin(away) / away);
        }
        signal.Values[i] = float(sum / 32768);
    }
    return signal;
}

// ---- what makes it a person close by ----

/// How loud the signal is at each moment; it changes at most `speed` times a second.
Signal LevelOf(Signal signal, double speed) {
    const float follow = float(1 - std::exp(-Turn * speed / Rate));
    float first = 0, second = 0;
    for (float& value : signal.Values) {
        first += (std::fabs(value) - first) * follow;
        second += (first - second) * follow;
        value = second;
    }
    return signal;
}

/// No throat holds still, and a rough one breaks at half its pitch.
void Unsettle(Signal& voice, const Speaker& speaker) {
    voice.Speed(Sway(voice.Seconds(), 5, 0.006 + 0.012 * speaker.Roughness));
    if (speaker.Roughness <= 0) return;
    const double length = voice.Seconds() + 0.01;
    voice.Shape(Beat(length, speaker.Pitch / 2, speaker.Roughness / 2) * Sway(length, 30, 0.3 * speaker.Roughness));
}

/// The models end at 8 kHz. What hisses there goes on above. Breath lies over the second resonance of the throat, or it
/// would hide which vowel is meant.
void AddAir(Signal& voice, const Speaker& speaker, const Mood& mood) {
    constexpr double BreathPitch = 4600, Breathing = 0.5;  // Hz; against the voice
    Signal highs = voice, middle = voice;
    const Signal hiss = LevelOf(highs.HighPass(4500), 60), tone = LevelOf(middle.BandPass(1200, 0.4), 25);
    const Signal air = Noise(voice.Seconds()).Shape(hiss).BandPass(9500, 0.7);
    const Signal breath = Noise(voice.Seconds()).Shape(tone).BandPass(BreathPitch * speaker.Size, 0.7);
    voice.Add(air, 0, 1.1).Add(breath, 0, Breathing * speaker.Breath * (1 + mood.Breath));
}

/// Quiet words are lifted.
void Even(Signal& voice) {
    constexpr float Lift = -0.38f, Quietest = 0.02f;
    const Signal level = LevelOf(voice, 9);
    for (size_t i = 0; i < voice.Size(); ++i) voice.Values[i] *= std::pow(std::max(level.Values[i], Quietest), Lift);
}

/// Hissing is turned down where it is too much of the whole.
void TameHissing(Signal& voice) {
    constexpr float Allowed = 0.45f;
    Signal teeth = voice;
    const Signal sharp = LevelOf(teeth.BandPass(6800, 0.8), 50), whole = LevelOf(voice, 8);
    for (size_t i = 0; i < voice.Size(); ++i) {
        const float over = sharp.Values[i] / (whole.Values[i] * Allowed + 1e-4f);
        if (over > 1) voice.Values[i] -= teeth.Values[i] * (1 - 1 / over);
    }
}

}  // namespace

Signal Say(const Speaker& speaker, std::string_view text, const Mood& mood) {
    Signal voice = Resampled(Speak(speaker, std::string(text), mood), speaker.Size).Full();
    Unsettle(voice, speaker);
    AddAir(voice, speaker, mood);
    voice.HighPass(75 * speaker.Pitch / AveragePitch)
        .Boost(280, -3)
        .Boost(650, 3.5, 0.6)
        .Boost(3100, 2 + mood.Edge, 0.8);
    Even(voice);
    TameHissing(voice);
    return voice.Full().Fade(0.01, 0.04);
}

}  // namespace content::speech
