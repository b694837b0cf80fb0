/*
 * Estimates from one window of samples how loud a voice is and which vowel it forms. Run measures
 * the loudness and stops early if it is too low. Otherwise it transforms the window, smooths the
 * power spectrum and looks for two peaks, the formants F1 and F2. Their distance to the reference
 * pair of each vowel decides how the voice is shared among the visemes. The tables are filled at
 * start-up and then only read, and Run keeps nothing between calls.
 */
#include "game/cinematics/face/MouthSyncAnalysis.h"

#include <algorithm>
#include <cmath>
#include <complex>
#include <span>

namespace game {

namespace {

using Tables = MouthSyncTables;
using Complex = std::complex<float>;
using Window = std::array<Complex, Tables::FftSize>;
using Spectrum = std::array<float, Tables::SpectrumBins>;

// Each sample loses this share of the one before: a steady level of 1 comes out as 0.03, a leap
// from -1 to 1 as 1.97.
constexpr float PreEmphasis = 0.97f;  // voices are weak where the second formant lies

// Fades the window to zero at both ends, since a hard cut would smear power over the whole
// spectrum.
const std::array<float, Tables::FftSize> Hann = [] {
    std::array<float, Tables::FftSize> window;
    for (int i = 0; i < Tables::FftSize; ++i)
        window[size_t(i)] = 0.5f * (1 - std::cos(2 * Pi * float(i) / (Tables::FftSize - 1)));
    return window;
}();
const std::array<Complex, Tables::FftSize / 2> Twiddles = [] {
    std::array<Complex, Tables::FftSize / 2> turns;
    for (size_t k = 0; k < turns.size(); ++k) turns[k] = std::polar(1.f, -2 * Pi * float(k) / Tables::FftSize);
    return turns;
}();

/// In place, not scaled.
void RunFft(Window& values) {
    constexpr size_t Size = Tables::FftSize;
    // Puts the values in bit-reversed order, counting up from the highest bit. With 8 values, 1
    // (001) trades with 4 (100) and 3 (011) with 6 (110). Swapping only when i is the smaller
    // keeps a pair from being swapped back. The halving needs a size that is a power of two.
    for (size_t i = 1, reversed = 0; i < Size; ++i) {
        size_t bit = Size / 2;
        for (; reversed & bit; bit /= 2) reversed ^= bit;
        reversed ^= bit;
        if (i < reversed) std::swap(values[i], values[reversed]);
    }
    for (size_t block = 2; block <= Size; block *= 2)
        for (size_t start = 0; start < Size; start += block)
            for (size_t k = 0; k < block / 2; ++k) {
                Complex &a = values[start + k], &b = values[start + k + block / 2];
                // One table serves all block sizes: blocks of 2 use entry 0 alone, the full block
                // uses every entry.
                const Complex turn = Twiddles[Size / block * k];
                // Written out: the operator also looks for infinities, which takes most of the time.
                const Complex turned(turn.real() * b.real() - turn.imag() * b.imag(),
                                     turn.real() * b.imag() + turn.imag() * b.real());
                // b goes first, while a still holds its old value.
                b = a - turned;
                a += turned;
            }
}

/// The voice's harmonics blurred into the shape of the mouth.
Spectrum Envelope(const Window& transformed) {
    // sums[k] is the power of all bins below k, so any average takes one subtraction, however wide
    // the radius.
    std::array<float, Tables::SpectrumBins + 1> sums{};
    for (size_t k = 0; k < Tables::SpectrumBins; ++k) sums[k + 1] = sums[k] + std::norm(transformed[k]);
    Spectrum envelope;
    for (int k = 0; k < Tables::SpectrumBins; ++k) {
        // At the edges fewer bins are averaged, and the division follows: with a radius of 4, bin
        // 1 takes the mean of the six bins 0 to 5.
        const int from = std::max(k - Tables::EnvelopeRadius, 0);
        const int end = std::min(k + Tables::EnvelopeRadius, Tables::SpectrumBins - 1) + 1;
        envelope[size_t(k)] = (sums[size_t(end)] - sums[size_t(from)]) / float(end - from);
    }
    return envelope;
}

/// Both ends included; −1 when all is silent there.
int FindLoudestBin(const Spectrum& values, int from, int to) {
    // Keeps a neighbour on either side of the peak, which DominantFrequency needs.
    const auto inside = [](int bin) { return bin < 2 ? 1 : std::min(bin, Tables::SpectrumBins - 2); };
    from = inside(from), to = inside(to);
    int loudest = -1;
    float most = 0;
    // A range that shrinks to a single bin finds nothing. Of equally loud bins the lowest wins.
    for (int bin = from; from < to && bin <= to; ++bin)
        if (values[size_t(bin)] > most) most = values[size_t(loudest = bin)];
    return loudest;
}

/// Between the bins, by a parabola through the peak and its neighbours; 0 without a peak.
float DominantFrequency(const Spectrum& values, int peak) {
    if (peak < 1 || peak > Tables::SpectrumBins - 2) return 0;
    const float before = values[size_t(peak - 1)], after = values[size_t(peak + 1)];
    const float bend = after + before - 2 * values[size_t(peak)];
    // Neighbours of 1 and 3 round a peak of 4 bend by -4 and give an offset of 0.25, towards the
    // louder side. A flat top would divide by nearly 0 and stays at the bin.
    const float offset = std::abs(bend) < 1e-12f ? 0 : std::clamp(0.5f * (before - after) / bend, -0.5f, 0.5f);
    return (float(peak) + offset) * Tables::BinWidth;
}

int BinOf(float frequency) { return RoundToInt(frequency / Tables::BinWidth); }

void WeighVowels(MouthSyncAnalysis& heard, float voice, float contrast) {
    std::array<float, Tables::VisemeCount> scores;
    float total = 0;
    for (size_t v = 0; v < scores.size(); ++v) {
        // Logarithms make ratios count: a tenth too high weighs the same for F1 as for F2. Both
        // must be above 0, which Run checks.
        const Vec2 away(std::log(heard.F1 / Tables::VowelF1[v]), std::log(heard.F2 / Tables::VowelF2[v]));
        // With a contrast of 3, twice the distance leaves about an eighth of the score. The small
        // addend keeps an exact hit from dividing by 0.
        total += scores[v] = 1 / (std::pow(glm::length(away), contrast) + 1e-4f);
    }
    // Scaled so that the vowels together add up to voice.
    for (size_t v = 0; v < scores.size(); ++v) heard.Visemes[v] = scores[v] * voice / total;
}

}  // namespace

MouthSyncAnalysis MouthSyncAnalysisJob::Run() const {
    MouthSyncAnalysis heard;
    if (!Samples || Samples->size() < Tables::FftSize) return heard;
    // A window past either end slides back inside. The size check above matters here: std::clamp
    // doesn't allow an upper bound below the lower one.
    const size_t start = size_t(std::clamp(StartSample, 0, int(Samples->size()) - Tables::FftSize));
    Window window;
    // The filter needs the sample ahead of the window, or its first value would be a false jump.
    float before = start > 0 ? (*Samples)[start - 1] : 0, energy = 0;
    for (size_t i = 0; i < window.size(); ++i) {
        const float sample = (*Samples)[start + i];
        window[i] = (sample - PreEmphasis * before) * Hann[i];
        // Loudness comes from the plain sample, not from the filtered and faded one.
        energy += sample * sample;
        before = sample;
    }
    const float loudness = std::sqrt(energy / Tables::FftSize) * Sensitivity;
    heard.Loudness = loudness < 1 ? std::max(loudness, 0.f) : 1;
    // Loudness is already set, so the nod still follows a voice too soft to form vowels.
    if (heard.Loudness <= SilenceThreshold) return heard;
    // Rises from 0 at the threshold to 1 at full loudness, so the lips don't snap open: with a
    // threshold of 0.02, a loudness of 0.51 gives 0.5.
    const float voice = std::min((heard.Loudness - SilenceThreshold) / std::max(1 - SilenceThreshold, 1e-4f), 1.f);
    if (!(voice > 0)) return heard;

    RunFft(window);
    const Spectrum envelope = Envelope(window);
    const int first = FindLoudestBin(envelope, BinOf(Tables::F1Min), BinOf(Tables::F1Max));
    // Starts at least two bins above the first peak, so that the same bin isn't taken for both
    // formants.
    const int second = FindLoudestBin(envelope, std::max(first + 2, BinOf(Tables::F2Min)), BinOf(Tables::F2Max));
    heard.F1 = DominantFrequency(envelope, first);
    heard.F2 = DominantFrequency(envelope, second);
    // A frequency of 0 means no peak was found. Such a voice still opens the mouth, with the first
    // vowel alone.
    if (heard.F1 > 0 && heard.F2 > 0)
        WeighVowels(heard, voice, Contrast);
    else
        heard.Visemes[0] = voice;
    return heard;
}

}  // namespace game
