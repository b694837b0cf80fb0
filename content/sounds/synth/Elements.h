#pragma once
// Small sounds that many recipes share. Each has its highest peak at 1, unless its size is part of it.
#include "content/sounds/synth/Sources.h"

namespace content::synth {

/// The body of every blow: a tone that falls fast.
Signal Thump(double from, double to, double time);
/// The push of a mallet or a hammer; a longer one is softer.
Signal Tap(double seconds);
/// Air parted by something fast; loudest and brightest at `peak` (0..1 of its length).
Signal Whoosh(double seconds, double low, double high, double peak);
/// One stone meets another, as loud as it is large: 0 is gravel, 1 a block.
Signal Stone(double size);
/// A splinter of glass or ice.
Signal Splinter(double frequency);
/// It rises as it closes.
Signal Bubble(double frequency);
/// A sheet of metal, struck for so long.
Signal Plate(double low, double time, double strike);

/// The three resonances that make a vowel. a 800 1200 2600, o 500 850 2500, u 330 800 2300, e 550 1900 2600, i 300 2300
/// 3000.
struct Mouth {
    Line First, Second, Third;
    double Width = 1;  ///< Above 1 less clear.
};
/// A buzz that comes out of a mouth.
Signal Throat(const Signal& buzz, const Mouth& mouth);

/// The same recipe for each side: wide, because chance differs.
template <class Make>
Stereo BothSides(Make make) {
    const Signal left = make();
    return {left, make()};
}

}  // namespace content::synth
