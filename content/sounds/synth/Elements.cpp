/*
 * Makes small sounds for recipes to combine. Some are a very short burst of noise that strikes a
 * set of resonances, with a tail in which they can ring; others are sine waves whose pitch glides
 * while they die away.
 */
#include "content/sounds/synth/Elements.h"

#include <algorithm>

namespace content::synth {

Signal Thump(double from, double to, double time) {
    return Sine(time, {{0, from}, {time * 0.35, to}, {time, to * 0.85}}).Decay(time, 0.0015).Fade(0, 0.02);
}

Signal Tap(double seconds) {
    Signal tap(std::max(seconds, 3. / Rate));
    // The half step keeps the bump symmetrical, with no sample at zero: three samples give 0.25,
    // 1, 0.25.
    for (size_t i = 0; i < tap.Size(); ++i)
        tap.Values[i] = float(0.5 - 0.5 * std::cos(Turn * (double(i) + 0.5) / double(tap.Size())));
    return tap;
}

Signal Whoosh(double seconds, double low, double high, double peak) {
    const double loudest = seconds * peak;
    return Noise(seconds)
        .Pink()
        .BandPass({{0, low}, {loudest, high}, {seconds, low * 1.2}}, 1.1)
        .Shape({{0, 0.01}, {loudest, 1}, {seconds, 0.01}})
        .Fade(0.01, 0.02)
        .Full();
}

Signal Stone(double size) {
    // From size 0 to 1 the lowest resonance falls from 2600 to 182 Hz, and the strike grows from 1
    // to 6 milliseconds.
    const double lowest = 2600 * std::pow(0.07, size), strike = 0.001 + 0.005 * size;
    return Noise(strike)
        .Shape({{0, 1}, {strike, 0.1}})
        .Tail(0.05 + 0.3 * size)
        .Ring(Body(7, lowest, lowest * 6, 0.03 + 0.16 * size))
        .Full()
        .Gain(0.25 + 0.75 * size);
}

Signal Splinter(double frequency) {
    return Noise(0.0008).Tail(0.25).Ring(Tuned(frequency, {1, 1.47, 2.09, 2.56}, Between(0.06, 0.25), 0.6)).Full();
}

Signal Bubble(double frequency) {
    // Lasts 22 waves of the starting pitch: 0.05 seconds at 440 Hz.
    const double time = 22 / frequency;
    return Sine(time, {{0, frequency}, {time, frequency * Between(1.2, 1.8)}})
        .Decay(time, time * 0.1)
        .Fade(0, time * 0.2);
}

Signal Plate(double low, double time, double strike) {
    return Noise(strike).Shape({{0, 1}, {strike, 0.05}}).Tail(time).Ring(Body(32, low, 7500, time, 0.45)).Full();
}

Signal Throat(const Signal& buzz, const Mouth& mouth) {
    // BandPass works in place, so each resonance needs its own copy of the buzz.
    Signal first = buzz, second = buzz, third = buzz;
    first.BandPass(mouth.First, 6 / mouth.Width);
    second.BandPass(mouth.Second, 9 / mouth.Width);
    third.BandPass(mouth.Third, 10 / mouth.Width);
    return first.Add(second, 0, 0.7).Add(third, 0, 0.4);
}

}  // namespace content::synth
