#pragma once
// What sounds are made from.
#include "content/sounds/synth/Chance.h"
#include "content/sounds/synth/Signal.h"

namespace content::synth {

// ---- noise ----

Signal Noise(double seconds);
/// Single clicks at chance moments, few strong and many weak: rain, gravel, sparks.
Signal Dust(double seconds, const Line& perSecond, double contrast = 2);

// ---- unsteadiness; all of it ends where it began, so that it fits into loops ----

/// Wanders between −1 and 1.
Signal Drift(double seconds, double perSecond);
/// A gain around 1 that sways by `depth`.
Signal Sway(double seconds, double perSecond, double depth);
/// A frequency that wanders by some octaves.
Signal Wander(double seconds, double perSecond, double frequency, double octaves);
/// A gain around 1 that goes evenly up and down.
Signal Beat(double seconds, double frequency, double depth);

// ---- tones; `phase` 0..1 is where in its cycle one begins ----

Signal Sine(double seconds, const Line& frequency, double phase = 0);
Signal Saw(double seconds, const Line& frequency, double phase = 0);
Signal Pulse(double seconds, const Line& frequency, double width = 0.5, double phase = 0);
/// A sine bent by another one that is `ratio` times as fast: bells, electric pianos, growls.
Signal Bent(double seconds, const Line& frequency, double ratio, const Line& amount);
/// A plucked string. `bright` 0..1: how hard it is plucked and how long its highs last.
Signal String(double seconds, double frequency, double time, double bright);

/// −1..1 turns; exact to a thousandth and quick.
inline float SineOf(float turns) {
    float x = turns - std::floor(turns + 0.5f);
    x = x * (8 - 16 * std::fabs(x));
    return x * (0.775f + 0.225f * std::fabs(x));
}

/// Any shape, told for a phase of 0..1.
template <class ShapeOf>
Signal Cycle(double seconds, const Line& frequency, ShapeOf shape, double phase = 0) {
    Signal made(seconds);
    for (size_t i = 0; i < made.Size(); ++i) {
        made.Values[i] = float(shape(float(phase)));
        phase += double(frequency[i]) / Rate;
        if (phase >= 1) phase -= 1;
    }
    return made;
}

// ---- bodies ----

/// The modes of a thing, spaced by chance as in plates and shells. High ones die first, the more so with more
/// `damping`.
std::vector<Mode> Body(int count, double low, double high, double time, double damping = 0.5);
/// Modes at given ratios: bars 1 2.76 5.40 8.93; marimba 1 3.93 9.2; kettledrum 1 1.5 1.98 2.44 2.9.
std::vector<Mode> Tuned(double frequency, std::initializer_list<double> ratios, double time, double fall = 1,
                        double damping = 1);

/// Many small things at chance moments; a `crowd` above 1 gathers them at the start. `make` gets 0..1, early to late.
template <class Make>
Signal Scatter(int count, double from, double to, double crowd, Make make) {
    Signal all;
    for (int i = 0; i < count; ++i) {
        const double when = std::pow(Chance(), crowd);
        all.Add(make(when), from + (to - from) * when);
    }
    return all;
}

}  // namespace content::synth
