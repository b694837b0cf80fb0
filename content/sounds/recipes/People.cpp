// What people cry without words, and birds that they scare.
#include "content/sounds/Recipe.h"
#include "content/sounds/synth/Elements.h"

using namespace content::synth;

namespace content {

/// A scream is rough: it flutters 60 to 85 times a second. Without that it would be singing.
static Signal Scream(double seconds, double from, double top, double rough, double size) {
    const Line melody{{0, from}, {seconds * 0.25, top}, {seconds * 0.7, top * 0.94}, {seconds, from * 0.9}};
    // Wander trembles around 1 and the melody is multiplied in, so the unsteadiness stays in
    // proportion to the pitch, low or high.
    const Signal pitch = Wander(seconds, 9, 1, 0.05).Shape(melody);
    const Signal buzz = (Saw(seconds, pitch) + Noise(seconds) * 0.25).Shape(Beat(seconds, Between(60, 85), rough));
    // `size` moves all three resonances together, apart from the pitch: 1.15 for a woman turns 850
    // into about 978. A higher value sounds like a smaller throat.
    return Throat(buzz, {.First = 850 * size, .Second = 1350 * size, .Third = 2900 * size, .Width = 1.6})
        .Shape({{0, 0}, {0.05, 1}, {seconds * 0.7, 0.8}, {seconds, 0.01}})
        .Full();
}

static Signal ManScreams() { return Scream(1.3, 260, 420, 0.45, 1).Room(1.5, 0.8, 0.1); }
static Signal WomanScreams() { return Scream(1.4, 480, 820, 0.4, 1.15).Room(1.5, 0.8, 0.1); }

static Signal CrowdScreams() {
    Signal crowd;
    for (int person = 0; person < 11; ++person) {
        // Three of every five are women: of the 11 people, seven women and four men.
        const bool isWoman = person % 5 < 3;
        const double from = isWoman ? Between(380, 560) : Between(230, 330);
        crowd.Add(Scream(Between(0.7, 1.6), from, from * Between(1.3, 1.75), 0.5, isWoman ? 1.15 : 1), Between(0, 0.8),
                  Between(0.3, 1));
    }
    // The last may start at 0.8 and scream for 1.6, so the voices are over by 2.4 and the cut at 3
    // takes only the end of the room. The fade then closes that edge.
    return crowd.Room(1.8, 1.1, 0.15, 4000).Cut(3).Fade(0, 0.6);
}

/// "Hooray": the voice rises and opens.
static Signal Hooray(double pitch, double size) {
    // `turns` is the moment between the two syllables, and pitch, throat and loudness all open
    // just after it. The length is at least `turns` + 0.7, which keeps the later points of every
    // curve in order.
    const double turns = Between(0.25, 0.35), length = turns + Between(0.7, 1.3);
    const Signal tune =
        Wander(length, 6, 1, 0.02)
            .Shape({{0, pitch}, {turns, pitch * 1.15}, {turns + 0.12, pitch * 1.6}, {length, pitch * 1.35}});
    const Signal buzz = Saw(length, tune) + Noise(length) * 0.2;
    return Throat(
               buzz,
               {.First = {{0, 380 * size}, {turns, 420 * size}, {turns + 0.15, 720 * size}, {length, 480 * size}},
                .Second = {{0, 900 * size}, {turns, 1000 * size}, {turns + 0.15, 1500 * size}, {length, 2000 * size}},
                .Third = 2700 * size,
                .Width = 1.4})
        .Shape({{0, 0}, {0.06, 0.5}, {turns, 0.6}, {turns + 0.1, 1}, {length * 0.8, 0.8}, {length, 0.01}})
        .Full();
}

static Signal CrowdCheers() {
    Signal crowd;
    for (int person = 0; person < 16; ++person) {
        const bool isWoman = person % 5 < 3;
        crowd.Add(Hooray(isWoman ? Between(250, 340) : Between(130, 190), isWoman ? 1.16 : 1), Between(0, 1.1),
                  Between(0.3, 1));
    }
    crowd.Add(Scatter(
                  150, 0.6, 3.4, 1,
                  [](double late) {  // they clap
        const Signal clap = Noise(0.03).LowPass(Spread(1400, 3000)).Shape({{0, 0}, {0.002, 1}, {0.03, 0.01}}).Full();
        // Claps thin out but do not vanish: at `late` 1 a fifth of their level is left.
        return clap * (Between(0.2, 0.6) * (1 - 0.8 * late));
                  }),
              0, 1);
    return crowd.Room(1.8, 1.1, 0.15, 4500).Cut(3.8).Fade(0, 0.9);
}

/// `size` is that of the throat: 1 for a man.
static Signal Grunt(double pitch, double size) {
    const double length = Between(0.16, 0.3);
    // Pitch falls from 1.25 to 0.75 of its value while the throat below closes as well; together
    // they make the effort give way.
    const Signal buzz = Saw(length, {{0, pitch * 1.25}, {length, pitch * 0.75}}) + Noise(length) * 0.35;
    return Throat(buzz, {.First = {{0, 700 * size}, {length, 450 * size}},
                         .Second = {{0, 1250 * size}, {length, 1000 * size}},
                         .Third = 2500 * size,
                         .Width = 1.3})
        .Shape({{0, 0}, {0.02, 1}, {length, 0.01}})
        .Full();
}

static Signal FlockTakesOff() {
    return Scatter(70, 0, 1.2, 1.3, [](double late) {
        const Signal stroke = Noise(0.05).LowPass(Spread(500, 1600)).Shape({{0, 0}, {0.012, 1}, {0.05, 0.01}}).Full();
        // At the end only 3 percent of the level is left: the flock is far off by then.
        return stroke * (Between(0.3, 1) * (1 - 0.97 * late));
    });
}

/// Something soft and wet bursts on a pane.
static Signal Splat() {
    const Signal slap = Noise(0.08).LowPass({{0, Spread(2200, 3400)}, {0.08, 300}}).Decay(0.05).Full();
    const Signal drops =
        Scatter(14, 0.03, 0.35, 1.4, [](double late) { return Bubble(Spread(300, 1400)) * (0.3 * (1 - 0.8 * late)); });
    return slap + Thump(Spread(150, 190), 70, 0.1) * 0.7 + drops;
}

/// Of a telephone, held to an ear.
static Signal Tone(double seconds, double low, double high) {
    // Two pure tones at once, narrowed to the band around 1100 as by a small earpiece. The ramps
    // of 0.01 and 0.02 keep the edges from clicking, so `seconds` must be well above 0.03.
    return (Sine(seconds, low) + Sine(seconds, high))
        .Shape({{0, 0}, {0.01, 1}, {seconds - 0.02, 1}, {seconds, 0}})
        .BandPass(1100, 0.6)
        .Full();
}
// The signal is 0.8 long and the tone only 0.34; the silence that remains is the pause between
// tones when it loops.
static Signal Dials() { return Signal(0.8).Add(Tone(0.34, 740, 988)); }
static Signal HangsUp() {
    Signal busy = Noise(0.02).LowPass(1800).Decay(0.02).Full();
    // A click of the line, then three busy tones, 0.18 from start to start.
    for (const double at : {0.08, 0.26, 0.44}) busy.Add(Tone(0.1, 494, 587), at, 0.8);
    return busy;
}

std::vector<Recipe> PeopleSounds() {
    // The pitch is drawn inside the lambda, so every call gives another voice. The size stays
    // fixed, 1 or 1.17, and tells man from woman.
    return {
        Once("people/grunt-man", Kind::Foes, 5, [] { return Grunt(Between(100, 140), 1); }),
        Once("people/grunt-woman", Kind::Foes, 5, [] { return Grunt(Between(210, 270), 1.17); }),
        Once("people/scream-man", Kind::Foes, 2, ManScreams),
        Once("people/scream-woman", Kind::Foes, 2, WomanScreams),
        Once("people/crowd-scream", Kind::Foes, 3, CrowdScreams, 4),
        Once("people/crowd-cheer", Kind::Foes, 2, CrowdCheers, 4),
        Once("people/wings", Kind::Cloth, 2, FlockTakesOff),
        Once("people/splat", Kind::Blows, 3, Splat, -3),
        Looped("people/dials", Kind::Horns, Dials),
        Once("people/hangs-up", Kind::Horns, 1, HangsUp),
    };
}

}  // namespace content
