/*
 * Measures how loud a sound is to the ear, brings it to a wanted loudness, and compares two sounds
 * band by band. Samples pass a weighting filter, their energy is gathered in tenths of a second,
 * and blocks of four tenths give the level. Setting a loudness means measuring, gain and limiting,
 * done twice. The comparison by bands uses the same tenths but filters of its own.
 */
#include "content/sounds/synth/Loudness.h"

#include <algorithm>
#include <cmath>

namespace content::synth {

constexpr size_t Tenth = Rate / 10;  // samples in 0.1 s
constexpr size_t BlockTenths = 4;    // loudness is measured over 0.4 s

namespace {

/// The two filters of the standard: the head lifts highs, and lows count less.
class EarWeighting {
public:
    double Weigh(double in) {
        const double lifted =
            _lift[0] * in + _lift[1] * _in1 + _lift[2] * _in2 - _liftBack[0] * _lifted1 - _liftBack[1] * _lifted2;
        // The second filter takes the first one's output, so both share the remembered `_lifted`
        // values; these may move on only after `out` is computed.
        const double out = lifted - 2 * _lifted1 + _lifted2 - _cutBack[0] * _out1 - _cutBack[1] * _out2;
        _in2 = _in1, _in1 = in;
        _lifted2 = _lifted1, _lifted1 = lifted;
        _out2 = _out1, _out1 = out;
        return out;
    }

    EarWeighting() {
        const double w = std::tan(Pi * 1681.9745 / Rate), q = 0.7071752;
        const double high = FromDecibels(3.99984385), middle = std::pow(high, 0.4996667741545416),
                     a0 = 1 + w / q + w * w;
        _lift[0] = (high + middle * w / q + w * w) / a0;
        _lift[1] = 2 * (w * w - high) / a0;
        _lift[2] = (high - middle * w / q + w * w) / a0;
        _liftBack[0] = 2 * (w * w - 1) / a0;
        _liftBack[1] = (1 - w / q + w * w) / a0;
        const double v = std::tan(Pi * 38.13547 / Rate), r = 0.5003270373, b0 = 1 + v / r + v * v;
        _cutBack[0] = 2 * (v * v - 1) / b0;
        _cutBack[1] = (1 - v / r + v * v) / b0;
    }

private:
    double _lift[3], _liftBack[2], _cutBack[2];
    double _in1 = 0, _in2 = 0, _lifted1 = 0, _lifted2 = 0, _out1 = 0, _out2 = 0;
};

/// In each tenth of a second. Silence before the start lets short sounds fill whole blocks.
std::vector<double> WeightedEnergy(const Signal& signal) {
    EarWeighting ear;
    // Three empty tenths come first: sample 0 lands in index 3, sample 4410 in index 4. The two
    // extra at the end take a tenth that is only begun, and silence.
    std::vector<double> tenths(signal.Size() / Tenth + BlockTenths + 1);
    for (size_t i = 0; i < signal.Size(); ++i) {
        const double heard = ear.Weigh(signal.Values[i]);
        tenths[i / Tenth + BlockTenths - 1] += heard * heard;
    }
    return tenths;
}

double MeanAbove(const std::vector<double>& blocks, double gate) {
    double sum = 0;
    int count = 0;
    for (const double block : blocks)
        if (block > gate) sum += block, ++count;
    return count ? sum / count : 0;
}

}  // namespace

double Loudness(const Stereo& sound, Measure measure) {
    constexpr double AbsoluteGate = 1.17e-7, RelativeGate = 0.1, Nothing = 1e-12;  // −70 LUFS, −10 LU
    std::vector<double> tenths = WeightedEnergy(sound.Left);
    const std::vector<double> right = WeightedEnergy(sound.Right);
    // A mono sound has an empty right side, which adds only zeros.
    for (size_t i = 0; i < std::min(tenths.size(), right.size()); ++i) tenths[i] += right[i];
    std::vector<double> blocks;
    for (size_t i = 0; i + BlockTenths <= tenths.size(); ++i) {
        double sum = 0;
        for (size_t j = i; j < i + BlockTenths; ++j) sum += tenths[j];
        blocks.push_back(sum / double(BlockTenths * Tenth));
    }
    const size_t full = sound.Left.Size() / Tenth;
    double energy = 0;
    if (measure == Measure::Loudest || full < BlockTenths) {
        energy = *std::ranges::max_element(blocks);
    } else {  // without the blocks that reach over the ends
        // Block 3 is the first that starts with the sound. One second gives 12 blocks; three go
        // from the front, and 7 of the other 9 lie wholly inside.
        blocks.erase(blocks.begin(), blocks.begin() + BlockTenths - 1);
        blocks.resize(full - BlockTenths + 1);
        energy = MeanAbove(blocks, MeanAbove(blocks, AbsoluteGate) * RelativeGate);
    }
    // The floor keeps the logarithm finite: silence measures about −120.7.
    return -0.691 + 10 * std::log10(std::max(energy, Nothing));
}

// One gain curve serves both channels, so the stereo image does not shift. Needs a right channel
// that is empty or as long as the left.
void Limit(Stereo& sound, double peak) {
    constexpr size_t Ahead = Rate / 500;  // down within 2 ms before a peak,
    constexpr double Recovery = 0.06;     // up again over 60 ms
    const size_t length = sound.Left.Size();
    const auto level = [&](size_t i) {
        return std::max(std::fabs(sound.Left.Values[i]), sound.IsMono() ? 0 : std::fabs(sound.Right.Values[i]));
    };
    std::vector<float> gains(length + Ahead, 1);
    const float up = float(1 - std::exp(-1 / (Recovery * Rate)));
    float gain = 1;
    for (size_t i = 0; i < length; ++i) {
        // The first term is 1 up to `peak` and falls above it: a level of 1.78 against 0.89 gives
        // 0.5. The gain drops to it at once and climbs back slowly.
        gain = std::min(float(peak) / std::max(level(i), float(peak)), gain + (1 - gain) * up);
        gains[i] = gain;
    }
    // Backwards, so that the fall begins before the peak: from 1 to 0.5 takes 44 samples. Values
    // only get smaller here, so the peak still fits. The spare gains past the end are 1.
    for (size_t i = length; i-- > 0;) gains[i] = std::min(gains[i], gains[i + 1] + 1.f / Ahead);
    sound.Each([&](Signal& side) {
        for (size_t i = 0; i < side.Size(); ++i) side.Values[i] *= gains[i];
    });
}

void SetLoudness(Stereo& sound, double loudness, Measure measure) {
    for (int pass = 0; pass < 2; ++pass) {  // what the limiter took is given back once
        const double gain = FromDecibels(loudness - Loudness(sound, measure));
        sound.Each([gain](Signal& side) { side.Gain(gain); });
        Limit(sound);
    }
}

Hearing::Hearing(const Stereo& sound) {
    constexpr double Lowest = 90, Step = 1.28;
    const Signal both = sound.Left + sound.Right;
    double frequency = Lowest;
    // Twenty centres from 90 Hz to about 9.8 kHz. Filtering twice makes the edges of a band
    // steeper.
    for (std::vector<float>& band : _bands) {
        Signal region = both;
        region.BandPass(frequency, 4).BandPass(frequency, 4);
        band.resize(region.Size() / Tenth + 1, 1e-9f);
        for (size_t i = 0; i < region.Size(); ++i) band[i / Tenth] += region.Values[i] * region.Values[i];
        frequency *= Step;
    }
}

int Hearing::BandsAbove(const Hearing& other, double from, double to) const {
    int above = 0;
    for (size_t band = 0; band < _bands.size(); ++band) {
        const std::vector<float>&mine = _bands[band], &others = other._bands[band];
        float difference = 0;
        const size_t end = std::min({size_t(to * 10 + 0.5), mine.size(), others.size()});
        // The 0.01 keeps a product such as 2.9999 from being cut down to 2. From 0.2 to 0.5
        // compares tenths 2, 3 and 4.
        for (size_t i = size_t(from * 10 + 0.01); i < end; ++i) difference += mine[i] - others[i];
        above += difference > 0;
    }
    return above;
}

}  // namespace content::synth
