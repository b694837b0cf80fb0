/*
 * Plays single notes: an instrument is a function of frequency, seconds and force that returns the
 * finished signal. The path is much the same throughout: a raw source such as saws, noise or a
 * tap, then filters or resonances that give it colour, an envelope over time, often a fade at the
 * end, and a gain that grows with force. Bowed and blown tones take their pitch from one shared
 * curve with vibrato and draw on chance, so two performances of a note differ. The constants at
 * the end tie the functions to names and are what the pieces refer to.
 */
#include "content/sounds/music/Band.h"

#include "content/sounds/synth/Elements.h"

#include <algorithm>

namespace content::music {

using namespace synth;

/// A note as a hand or a breath holds it: found from just below, never quite steady, and with a vibrato that sets in
/// late.
static Line Held(double seconds, double frequency, double vibrato, double setsIn) {
    // The curve is computed once per block and drawn straight between, which spares three sines
    // and an exponential for nearly every sample.
    constexpr size_t Block = 64;  // samples; a hand is no faster
    const float speed = float(Between(5.1, 5.8)), turn = float(Chance()), slow = float(Chance()),
                slower = float(Chance());
    // The note starts 1.2 % low, at about 435 for 440, and the gap all but closes within 50 ms.
    // Vibrato grows to its full width over 0.35 s once `setsIn` has passed: with 0.35 it is at
    // half after 0.525 s. The two slow waves together move the pitch by at most 0.18 %.
    const auto at = [&](double time) {
        const float t = float(time), isOn = std::clamp((t - float(setsIn)) / 0.35f, 0.f, 1.f);
        const float unsteady = SineOf(0.7f * t + slow) + SineOf(1.9f * t + slower);
        return float(frequency) *
               (1 + float(vibrato) * isOn * SineOf(speed * t + turn) + 0.0009f * unsteady - 0.012f * std::exp(-t * 55));
    };
    Signal pitch(seconds);
    float now = at(0);
    for (size_t i = 0; i < pitch.Size(); i += Block) {
        const float next = at(double(i + Block) / Rate), step = (next - now) / Block;
        for (size_t k = i; k < std::min(i + Block, pitch.Size()); ++k, now += step) pitch.Values[k] = now;
        // Set exactly, since adding up 64 steps leaves rounding errors that would otherwise pile
        // up from block to block.
        now = next;
    }
    return pitch;
}

/// Several players of one instrument, each a little off; they begin anywhere in their cycle.
static Signal Saws(double seconds, double frequency, std::initializer_list<double> tunings, double vibrato,
                   double setsIn) {
    Signal saws;
    // Each player gets a pitch curve of their own. Tunings of 1 and 1.0025 at 440 lie 1.1 apart
    // and beat about once a second, which is what makes them sound like several.
    for (const double tuning : tunings)
        saws.Add(Saw(seconds, Held(seconds, frequency * tuning, vibrato, setsIn), Chance()));
    return saws;
}

// ---- brass ----

static Signal PlayHorns(double frequency, double seconds, double force) {
    // Brightness follows the square of force, loudness only force itself: at 220, force 0.5 opens
    // the filter to 1352 and force 1 to 3302, while the gain goes from 0.475 to 0.7. The 0.14 s
    // beyond the note are room for the fade.
    const double length = seconds + 0.14, hold = std::max(seconds - 0.03, 0.06),
                 open = 350 + 2600 * force * force + frequency * 1.6;
    return Saws(length, frequency, {1, 1.0025, 0.9978}, 0.004, 0.35)
        .LowPass({{0, frequency * 1.1}, {0.045, open * 1.25}, {0.16, open}, {hold, open * 0.8}, {length, frequency}},
                 0.8)
        .LowPass(open * 1.8)
        .Boost(560, 3, 1.2)
        .HighPass(frequency * 0.6)
        .Shape({{0, 0}, {0.03, 0.9}, {0.09, 1}, {0.25, 0.82}, {hold + 0.26, 0.78}, {length, 0.7}})
        .Fade(0.002, 0.13)
        .Gain(0.25 + 0.45 * force);
}

static Signal PlayTrumpets(double frequency, double seconds, double force) {
    const double length = seconds + 0.09, open = 1400 + 4200 * force + frequency;
    return Saws(length, frequency, {1, 1.0018}, 0.005, 0.28)
        .LowPass({{0, frequency * 1.5}, {0.03, open * 1.2}, {0.12, open * 0.85}, {length, open * 0.7}}, 0.9)
        .Boost(1250, 5, 1.4)
        .Boost(2700, 3, 2)
        .HighPass(frequency * 0.7)
        .Shape({{0, 0}, {0.018, 1}, {0.12, 0.8}, {length, 0.75}})
        .Fade(0.001, 0.08)
        .Gain(0.2 + 0.4 * force);
}

static Signal PlayTrombones(double frequency, double seconds, double force) {
    const double length = seconds + 0.12, open = 500 + 3200 * force * force + frequency * 2;
    // The added voice is an octave lower at half strength. A high pass tied to the note, like the
    // horns' 0.6, would cut into it, whereas the fixed 40 leaves it in most notes. `Drive` comes
    // before `Shape`, so the distortion doesn't fade with the envelope.
    return (Saws(length, frequency, {0.9965, 1, 1.0032}, 0.003, 0.5) + Saws(length, frequency, {0.5}, 0.003, 0.5) * 0.5)
        .LowPass({{0, frequency * 1.5}, {0.05, open * 1.3}, {0.2, open}, {length, open * 0.6}}, 1)
        .Boost(420, 3)
        .HighPass(40)
        .Full()
        .Drive(1 + 0.8 * force)
        .Shape({{0, 0}, {0.025, 1}, {0.2, 0.8}, {length, 0.7}})
        .Fade(0.001, 0.11)
        .Gain(0.3 + 0.4 * force);
}

// ---- bowed, blown and sung ----

Signal BowedStrings(double frequency, double seconds, double force, double attack, double tail) {
    const double length = seconds + tail;
    Signal strings;
    // Five players spread around the note: at 440 the outer ones sit about 2.3 to either side,
    // shifted by chance by up to 0.26 more, so no two notes beat quite alike.
    for (int player = -2; player <= 2; ++player) {
        const double own = frequency * (1 + 0.0026 * player + Between(-0.0006, 0.0006));
        strings.Add(Saw(length, Held(length, own, 0.0045, 0.15), Chance()));
    }
    const Signal rosin = Noise(length).BandPass(frequency * 4, 0.8);
    // Filter and loudness reach their peak together at `attack`, which therefore has to lie within
    // the whole length. The fade fits into `tail`, the part beyond the written note.
    return strings.Add(rosin, 0, 0.12)
        .LowPass({{0, 900 + frequency},
                  {attack, 1700 + 2600 * force + frequency},
                  {length, 1400 + 1500 * force + frequency}},
                 0.6)
        .Boost(310, 2.5, 2)
        .Boost(1050, 2, 2)
        .Boost(2600, -4)
        .HighPass(frequency * 0.7)
        .Shape({{0, 0}, {attack, 1}, {length, 0.85}})
        .Fade(0.003, tail * 0.98)
        .Gain(0.12 + 0.16 * force);
}

static Signal PlayStrings(double frequency, double seconds, double force) {
    // A fixed attack would swallow a quick note: 0.1 s gets 0.04 s of it, and from 0.4 s on it
    // stays at 0.16.
    return BowedStrings(frequency, seconds, force, std::min(0.16, seconds * 0.4), 0.35);
}

static Signal PlayShortStrings(double frequency, double seconds, double force) {
    // However long the note is written, the bow leaves after 0.16 s at most. The second envelope
    // ends at `length + 0.12`, which must match the tail passed to `BowedStrings`; the gain makes
    // up for what that envelope takes away.
    const double length = std::min(seconds, 0.16);
    return BowedStrings(frequency, length, force, 0.012, 0.12)
        .Shape({{0, 1}, {0.05, 0.8}, {length + 0.12, 0.12}})
        .Gain(1.7);
}

/// One bowed voice for the sad and the tender: it swells after it was begun.
static Signal PlayCello(double frequency, double seconds, double force) {
    const double length = seconds + 0.25, fullest = std::min(0.4, seconds * 0.5) + 0.09;
    return (Saws(length, frequency, {1}, 0.0075, 0.22) + Noise(length).BandPass(frequency * 5) * 0.1)
        .LowPass({{0, frequency * 2}, {0.14, 1500 + 1900 * force}, {length, 1100}})
        .Boost(190, 4, 2)
        .Boost(430, 3, 2.5)
        .Boost(1150, 3, 2)
        .HighPass(frequency * 0.75)
        .Shape({{0, 0}, {0.08, 0.6}, {fullest, 1}, {seconds, 0.75}, {length, 0.3}})
        .Fade(0.003, 0.24)
        .Gain(0.3 + 0.45 * force);
}

static Signal PlayFlute(double frequency, double seconds, double force) {
    const double length = seconds + 0.1;
    // Overtones come with force: at 0.5 the second is 0.22 and the third 0.05, at 1 they are 0.36
    // and 0.1. Whole multiples of the phase keep the wave closed at the end of a cycle.
    const float second = float(0.28 * force + 0.08), third = float(0.1 * force);
    const Signal tone = Cycle(length, Held(length, frequency, 0.006, 0.25), [=](float phase) {
        return SineOf(phase) + second * SineOf(2 * phase) + third * SineOf(3 * phase);
    });
    return (tone + Noise(length).BandPass(frequency * 2, 2.5) * 0.11)
        .Shape({{0, 0}, {0.055, 1}, {length, 0.85}})
        .Fade(0.002, 0.09)
        .Gain(0.25 + 0.3 * force);
}

static Signal PlayChoir(double frequency, double seconds, double force) {
    // Above 260 the throat is smaller and its resonances lie 15 % higher, the first at 713 instead
    // of 620. Otherwise they don't follow the note, so the vowel stays the same.
    const double length = seconds + 0.5, throat = frequency > 260 ? 1.15 : 1;
    const Signal buzz =
        (Saws(length, frequency, {0.994, 0.998, 1.002, 1.006}, 0.008, 0.1) + Noise(length) * 0.2).LowPass(3500);
    return Throat(buzz, {.First = 620 * throat, .Second = 1080 * throat, .Third = 2700 * throat, .Width = 1.7})
        .Shape({{0, 0}, {std::min(0.22, seconds * 0.4), 1}, {length, 0.9}})
        .Fade(0.003, 0.48)
        .Gain(0.1 + 0.15 * force);
}

// ---- struck and plucked ----

/// Felt hammers, partials a little too wide, two strings for each tone.
static Signal PlayPiano(double frequency, double seconds, double force) {
    constexpr int Partials = 18;
    constexpr double Stiffness = 0.0004, Highest = 12000;
    // Low strings ring longer: 9 s at 200, about 4.2 at 800. `softness` is the exponent by which
    // partials weaken: it leaves the eighth 1/8 at full force and about 0.03 at none, so hard
    // notes are brighter.
    const double length = std::min(seconds + 0.25, 7.), rings = 9 * std::pow(200 / frequency, 0.55),
                 softness = 1.7 - 0.7 * force;
    std::vector<Mode> modes;
    for (int k = 1; k <= Partials; ++k) {
        const double partial = frequency * k * std::sqrt(1 + Stiffness * k * k);
        // Partials only rise with k, so the first one too high ends the list. A note of 2000 keeps
        // five; its sixth would lie at about 12086.
        if (partial > Highest) break;
        // The sine is that of a string struck at 1/7.3 of its length: partials near multiples of
        // 7.3 hardly sound. The small addend keeps them from vanishing.
        const double gain = std::fabs(std::sin(Pi * k / 7.3)) / std::pow(k, softness) + 0.02 / k,
                     time = rings / (1 + 0.28 * k);
        modes.push_back({partial, gain * 0.6, time});
        modes.push_back({partial * 1.00035, gain * 0.45, time * 0.55});
    }
    // A harder hammer touches more briefly, 1.4 ms against 4.2. For high notes it is held to 0.7
    // of a period, or the blow would outlast the vibration it is to start.
    Signal strings = Tap(std::min(0.0042 - 0.0028 * force, 0.7 / frequency)).Tail(length).Ring(modes).Full();
    const Signal knock = Noise(0.05).BandPass(240, 0.8).Decay(0.05);
    return strings.Add(knock, 0, 0.12 * force).Fade(0, 0.22).Gain(0.5 * (0.35 + 0.65 * force));
}

static Signal PlayElectricPiano(double frequency, double seconds, double force) {
    const double length = seconds + 0.3;
    const Signal tine = Bent(length, frequency, 14, 0.25 + 0.6 * force).Decay(0.25);
    return (Bent(length, frequency, 1, {{0, 0.5 + 2.1 * force}, {0.5, 0.5}, {length, 0.2}}) + tine * 0.22)
        .Decay(5 * std::pow(220 / frequency, 0.4), 0.002)
        .Fade(0, 0.28)
        .Gain(0.28 + 0.32 * force);
}

static Signal PlayVibraphone(double frequency, double seconds, double force) {
    const double length = std::max(seconds, 2.2);
    return Tap(0.3 / frequency)
        .Tail(length)
        .Ring({{frequency, 1, 3.2}, {frequency * 4, 0.22 * force + 0.05, 1.1}, {frequency * 9.8, 0.07 * force, 0.25}})
        .Full()
        .Shape(Beat(length + 0.01, 5.2, 0.22))
        .Fade(0, 0.4)
        .Gain(0.25 + 0.35 * force);
}

static Signal PlayMarimba(double frequency, double, double force) {
    // The written length isn't used, pitch alone decides: 1.1 s at 260, about 0.48 at 1040.
    const double time = 1.1 * std::pow(260 / frequency, 0.6);
    return Tap(0.25 / frequency)
        .Tail(time)
        .Ring({{frequency, 1, time},
               {frequency * 3.93, 0.3 * force, time * 0.3},
               {frequency * 9.2, 0.12 * force, time * 0.1}})
        .Full()
        .Gain(0.3 + 0.4 * force);
}

static Signal PlayBells(double frequency, double, double force) {
    return Tap(0.15 / frequency)
        .Tail(1.6)
        .Ring(Tuned(frequency, {1, 2.76, 5.4}, 1.5, 1.1))
        .Full()
        .Gain(0.2 + 0.3 * force);
}

static Signal PlayHarp(double frequency, double seconds, double force) {
    return String(std::max(seconds, 1.6), frequency, 3.2 * std::sqrt(220 / frequency), 0.25 + 0.4 * force)
        .Fade(0, 0.3)
        .Gain(0.5 + 0.5 * force);
}

static Signal PlayMutedGuitar(double frequency, double seconds, double force) {
    return String(std::min(seconds + 0.1, 0.4), frequency, 0.5, 0.3 + 0.4 * force)
        .Boost(900, 4)
        .Fade(0, 0.08)
        .Gain(0.6 + 0.6 * force);
}

static Signal PlayBass(double frequency, double seconds, double force) {
    const double length = seconds + 0.06;
    const Signal round = Sine(length, frequency).Shape({{0, 0}, {0.012, 1}, {length, 0.35}});
    return (String(length, frequency, 4, 0.22 + 0.3 * force).LowPass(1400).Full() + round * 0.55)
        .Fade(0, 0.055)
        .Gain(0.45 + 0.3 * force);
}

static Signal PlayTimpani(double frequency, double, double force) {
    // The ratios lie close to 2 : 3 : 4 : 5 : 6, which the ear joins into one pitch; that is how
    // this drum, unlike the others, can play notes.
    const Signal skin =
        Tap(0.006 - 0.004 * force).Tail(1.8).Ring(Tuned(frequency, {1, 1.504, 1.98, 2.44, 2.9}, 1.7, 0.8, 0.7)).Full();
    return (skin + Noise(0.06).LowPass(900).Decay(0.05).Full() * (0.3 * force)).Fade(0, 0.3).Gain(0.3 + 0.6 * force);
}

// ---- electronic ----

static Signal PlayGrowlingBass(double frequency, double seconds, double force) {
    const double length = seconds + 0.03;
    // The pulse at half the frequency gives the octave below. At full force the filter falls from
    // 3100 to 960 within 0.14 s, which gives each note its bite.
    return (Saw(length, frequency) + Saw(length, frequency * 1.004, 0.4) + Pulse(length, frequency / 2) * 0.7)
        .LowPass({{0, 500 + 2600 * force}, {0.14, 260 + 700 * force}, {length, 260}}, 1.8)
        .Full()
        .Drive(1.5)
        .Fade(0.002, 0.028)
        .Gain(0.4 + 0.25 * force);
}

static Signal PlayRunner(double frequency, double seconds, double force) {
    const double length = std::max(seconds, 0.3);
    return (Saw(length, frequency) + Pulse(length, frequency * 1.003, 0.3) * 0.7)
        .LowPass({{0, 800 + 4500 * force}, {0.12, 700 + frequency}, {length, 300}}, 2)
        .Decay(0.55, 0.002)
        .Fade(0, 0.05)
        .Gain(0.2 + 0.22 * force);
}

static Signal PlayCarpet(double frequency, double seconds, double force) {
    const double length = seconds + 0.9;
    return (Saw(length, frequency * 0.9975, Chance()) + Saw(length, frequency * 1.0027, Chance()) +
            Pulse(length, frequency, 0.42, Chance()) * 0.6)
        .LowPass(Wander(length, 0.5, 650 + 900 * force + frequency / 2, 0.2), 0.8)
        .Shape({{0, 0}, {std::min(0.6, seconds / 2), 1}, {length, 0.9}})
        .Fade(0.004, 0.88)
        .Gain(0.07 + 0.1 * force);
}

// ---- drums ----

static Signal PlayKick(double, double, double force) {
    // Drums leave the pitch unnamed but keep the parameter, so that they fit `Instrument` like all
    // the others.
    return (Thump(135, 47, 0.32) + Noise(0.006).LowPass(3500) * (0.5 * force)).Drive(1.4).Gain(0.3 + 0.6 * force);
}

static Signal PlaySnare(double, double, double force) {
    const Signal wires = Noise(0.2).BandPass(3300, 0.45).Decay(0.2).Full() * (0.4 + 0.4 * force);
    return (wires + Thump(230, 175, 0.13) * 0.6 + Noise(0.004) * (0.4 * force)).Gain(0.15 + 0.7 * force);
}

static Signal PlayBrush(double, double, double force) {
    return Noise(0.16).BandPass(4200, 0.5).Shape({{0, 0}, {0.012, 1}, {0.16, 0.01}}).Full().Gain(0.1 + 0.35 * force);
}

static Signal PlayRim(double, double, double force) {
    return Noise(0.001)
        .Tail(0.08)
        .Ring({{480, 0.5, 0.05}, {1650, 1, 0.04}, {2700, 0.5, 0.025}})
        .Full()
        .Gain(0.15 + 0.45 * force);
}

static Signal PlayHiHat(double, double seconds, double force) {
    // Only a note above 0.9 s is played as an open hi-hat; the rest are closed and equally short.
    const double length = seconds > 0.9 ? 0.32 : 0.055;
    const Signal metal = (Pulse(length, 5417) + Pulse(length, 7283) + Pulse(length, 9130)).HighPass(7000);
    return (Noise(length).HighPass(7200) + metal * 0.25).Decay(length).Full().Gain(0.06 + 0.3 * force);
}

static Signal PlayShaker(double, double, double force) {
    return Noise(0.09)
        .BandPass(6200, 0.9)
        .Shape({{0, 0.01}, {0.035, 1}, {0.09, 0.01}})
        .Full()
        .Gain(0.04 + 0.25 * force);
}

static Signal PlayGreatDrum(double, double, double force) {
    const Signal skin =
        Noise(0.004).Tail(0.6).Ring({{88, 1, 0.5}, {141, 0.6, 0.3}, {189, 0.4, 0.25}, {262, 0.3, 0.18}}).Full();
    const Signal stick = Noise(0.07).LowPass(1500 + 2500 * force).Decay(0.06).Full();
    return (Thump(105, 58, 0.9) + skin * 0.7 + stick * (0.5 * force)).Drive(1.3).Gain(0.25 + 0.7 * force);
}

static Signal PlayCymbal(double, double seconds, double force) {
    const double length = std::clamp(seconds, 1., 3.5);
    const Signal metal = Noise(0.004).Tail(length).Ring(Body(32, 2500, 12000, length * 0.8, 0.2)).Full();
    return (Noise(length).HighPass(3800) + metal * 0.35).Decay(length, 0.004).Full().Gain(0.12 + 0.4 * force);
}

static Signal PlayCymbalRoll(double, double seconds, double force) {
    // Unlike the cymbal it lasts just as long as written, with the peak at 97 % of that: nothing
    // rings on past the end, so a stroke can follow there.
    return Noise(seconds)
        .HighPass({{0, 5000}, {seconds, 2600}})
        .Shape({{0, 0.004}, {seconds * 0.97, 1}, {seconds, 0.05}})
        .Full()
        .Gain(0.1 + 0.35 * force);
}

const Instrument Horns{"horns", PlayHorns, 41, 79}, Trumpets{"trumpets", PlayTrumpets, 54, 86},
    Trombones{"trombones", PlayTrombones, 28, 62}, Strings{"strings", PlayStrings, 36, 96},
    ShortStrings{"short strings", PlayShortStrings, 36, 91}, Cello{"cello", PlayCello, 36, 76},
    Flute{"flute", PlayFlute, 60, 96}, Choir{"choir", PlayChoir, 41, 84};
const Instrument Piano{"piano", PlayPiano, 21, 104}, ElectricPiano{"electric piano", PlayElectricPiano, 36, 96},
    Vibraphone{"vibraphone", PlayVibraphone, 53, 89}, Marimba{"marimba", PlayMarimba, 45, 96},
    Bells{"bells", PlayBells, 67, 108}, Harp{"harp", PlayHarp, 33, 100},
    MutedGuitar{"muted guitar", PlayMutedGuitar, 40, 88}, Bass{"bass", PlayBass, 24, 60},
    Timpani{"timpani", PlayTimpani, 36, 60};
const Instrument GrowlingBass{"growling bass", PlayGrowlingBass, 23, 60}, Runner{"runner", PlayRunner, 40, 96},
    Carpet{"carpet", PlayCarpet, 36, 88};
const Instrument Kick{"kick", PlayKick}, Snare{"snare", PlaySnare}, Brush{"brush", PlayBrush}, Rim{"rim", PlayRim},
    HiHat{"hi-hat", PlayHiHat}, Shaker{"shaker", PlayShaker}, GreatDrum{"great drum", PlayGreatDrum},
    Cymbal{"cymbal", PlayCymbal}, CymbalRoll{"cymbal roll", PlayCymbalRoll};

}  // namespace content::music
