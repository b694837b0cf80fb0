/*
 * Makes the raw material of recipes: noise, dust, slow random curves, oscillators, a plucked
 * string and lists of modes for `Ring`. `Drift` is the base of the random curves, which `Sway`
 * turns into a gain and `Wander` into a frequency. `Saw` and `Pulse` share one loop that keeps the
 * phase and hands it to a shape.
 */
#include "content/sounds/synth/Sources.h"

#include <algorithm>

namespace content::synth {

Signal Noise(double seconds) {
    Signal noise(seconds);
    for (float& value : noise.Values) value = float(2 * Chance() - 1);
    return noise;
}

Signal Dust(double seconds, const Line& perSecond, double contrast) {
    Signal dust(seconds);
    for (size_t i = 0; i < dust.Size(); ++i) {
        // At 441 grains a second, about one sample in a hundred gets one.
        if (Chance() * Rate >= perSecond[i]) continue;
        // A draw of 0.5 with a contrast of 3 becomes 0.125: more contrast makes strong grains
        // rarer.
        const double strength = std::pow(Chance(), contrast);
        dust.Values[i] = float(Chance() < 0.5 ? -strength : strength);
    }
    return dust;
}

/// A smooth curve through four neighbours, between the two in the middle.
static float Through(float before, float a, float b, float after, float t) {
    return a + 0.5f * t * (b - before + t * (2 * before - 5 * a + 4 * b - after + t * (3 * (a - b) + after - before)));
}

Signal Drift(double seconds, double perSecond) {
    Signal drift(seconds);
    // `turns` is read as a ring, so the end runs into the start and the curve loops without a
    // seam. 10 s at 0.8 a second make 8 turns.
    const size_t count = std::max<size_t>(3, size_t(seconds * perSecond));
    std::vector<float> turns(count);
    for (float& value : turns) value = float(2 * Chance() - 1);
    for (size_t i = 0; i < drift.Size(); ++i) {
        const float at = float(double(i) / double(drift.Size()) * double(count));
        const size_t k = size_t(at);
        drift.Values[i] = Through(turns[(k + count - 1) % count], turns[k % count], turns[(k + 1) % count],
                                  turns[(k + 2) % count], at - float(k));
    }
    return drift;
}

Signal Sway(double seconds, double perSecond, double depth) {
    Signal sway = Drift(seconds, perSecond);
    // Between its turns the curve can swing out to 1.25, so a depth of 1 could go below zero; the
    // floor keeps the gain positive.
    for (float& value : sway.Values) value = std::max(0.05f, 1 + float(depth) * value);
    return sway;
}

Signal Wander(double seconds, double perSecond, double frequency, double octaves) {
    Signal wander = Drift(seconds, perSecond);
    // With 1 octave, a curve value of 1 doubles the frequency and −1 halves it.
    for (float& value : wander.Values) value = float(frequency) * std::exp2(float(octaves) * value);
    return wander;
}

Signal Beat(double seconds, double frequency, double depth) {
    return Cycle(seconds, frequency, [depth](float phase) { return 1 + float(depth) * SineOf(phase); });
}

Signal Sine(double seconds, const Line& frequency, double phase) { return Cycle(seconds, frequency, SineOf, phase); }

/// Rounds the corner of a jump, so that no false tones fold back from above what can be heard.
static float Corner(float phase, float step) {
    // In the step after the jump this climbs from −1 to 0, in the step before it from 0 to 1.
    // `Saw` subtracts it, so its two sides meet at 0 instead of leaping from 1 to −1.
    if (phase < step) {
        phase /= step;
        return phase + phase - phase * phase - 1;
    }
    if (phase > 1 - step) {
        phase = (phase - 1) / step;
        return phase * phase + phase + phase + 1;
    }
    return 0;
}

template <class ShapeOf>
static Signal Cornered(double seconds, const Line& frequency, double phase, ShapeOf shape) {
    Signal made(seconds);
    for (size_t i = 0; i < made.Size(); ++i) {
        const float step = frequency[i] / Rate;
        made.Values[i] = shape(float(phase), step);
        phase += double(step);
        // One subtraction is enough while the frequency is below `Rate`.
        if (phase >= 1) phase -= 1;
    }
    return made;
}

Signal Saw(double seconds, const Line& frequency, double phase) {
    return Cornered(seconds, frequency, phase, [](float at, float step) { return 2 * at - 1 - Corner(at, step); });
}

Signal Pulse(double seconds, const Line& frequency, double width, double phase) {
    const float high = float(width);
    return Cornered(seconds, frequency, phase, [high](float at, float step) {
        float fromFall = at + 1 - high;
        fromFall -= std::floor(fromFall);
        // The fall has its own corner, with the opposite sign. The last terms take out the mean: a
        // width of 0.25 has levels of 1.5 and −0.5.
        return (at < high ? 1.f : -1.f) + Corner(at, step) - Corner(fromFall, step) + 1 - 2 * high;
    });
}

Signal Bent(double seconds, const Line& frequency, double ratio, const Line& amount) {
    constexpr double Wrap = 4096;  // cycles; the phase stays exact, and the bending one makes whole cycles too
    Signal made(seconds);
    double phase = 0;
    for (size_t i = 0; i < made.Size(); ++i) {
        const double bender = phase * ratio;
        // `amount` is in radians and the phase in cycles, hence the division by `Turn`.
        made.Values[i] = SineOf(float(phase - std::floor(phase)) +
                                amount[i] / float(Turn) * SineOf(float(bender - std::floor(bender))));
        phase += double(frequency[i]) / Rate;
        if (phase >= Wrap) phase -= Wrap;
    }
    return made;
}

Signal String(double seconds, double frequency, double time, double bright) {
    // A loop of noise as long as one cycle. Each round it loses some of its highs, and a little of everything.
    const float mix = float(0.55 + 0.4 * bright), loss = float(std::pow(0.001, 1 / (frequency * time)));
    // Mixing in the previous sample delays by about 1 − `mix`, so the rest must be shorter. 440 Hz
    // at a `bright` of 0.5 need 100.227 samples: 99 in the loop, 0.977 in the all-pass, 0.25 in
    // the mixing.
    const double delay = Rate / frequency - (1 - double(mix));
    const size_t length = size_t(delay - 0.1);
    const float part = float(delay - double(length)), allPass = (1 - part) / (1 + part);  // tunes between two samples
    std::vector<float> loop(length);
    float low = 0;
    for (float& value : loop) value = low += (float(2 * Chance() - 1) - low) * float(0.1 + 0.8 * bright);

    Signal string(seconds);
    float last = 0, in = 0, out = 0;
    for (size_t i = 0, at = 0; i < string.Size(); ++i, at = at + 1 == length ? 0 : at + 1) {
        const float value = loop[at], next = (value * mix + last * (1 - mix)) * loss;
        // `in` and `out` on the right still belong to the previous sample, so `in` may change only
        // afterwards.
        out = allPass * (next - out) + in;
        last = value;
        in = next;
        string.Values[i] = value;
        loop[at] = out;
    }
    return string;
}

std::vector<Mode> Body(int count, double low, double high, double time, double damping) {
    std::vector<Mode> modes;
    for (int i = 0; i < count; ++i) {
        // Equal ratios, shifted by less than half a step so that neighbours keep their order. Five
        // from 100 to 1600 Hz stand about an octave apart. One mode alone divides by 1, not 0.
        const double frequency = low * std::pow(high / low, (i + Between(-0.4, 0.4)) / std::max(count - 1, 1));
        const double gain = Between(0.4, 1);
        modes.push_back({frequency, gain, time * std::pow(low / frequency, damping) * Between(0.7, 1.2)});
    }
    return modes;
}

std::vector<Mode> Tuned(double frequency, std::initializer_list<double> ratios, double time, double fall,
                        double damping) {
    std::vector<Mode> modes;
    // A ratio of 2 with a `fall` of 1 has half the gain. Modes from 19845 Hz up are left out,
    // close to the highest tone `Rate` can carry.
    for (const double ratio : ratios)
        if (frequency * ratio < Rate * 0.45)
            modes.push_back({frequency * ratio, std::pow(ratio, -fall), time * std::pow(ratio, -damping)});
    return modes;
}

}  // namespace content::synth
