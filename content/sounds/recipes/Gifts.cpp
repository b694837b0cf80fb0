// What people leave for him: paper, wood, a lid that flies, and windows that light up.
#include "content/sounds/Recipe.h"
#include "content/sounds/music/Band.h"
#include "content/sounds/synth/Elements.h"

using namespace content::synth;

namespace content {

static Signal Note(const music::Instrument& instrument, int pitch, double seconds, double force) {
    return instrument.Play(440 * std::exp2((pitch - 69) / 12.), seconds, force);
}

static Signal Knock(double frequency) {
    return Tap(0.0012).Tail(0.12).Ring(Tuned(frequency, {1, 2.3, 3.9}, 0.05, 0.6)).Full();
}

/// Two knuckles on a box: what may be in it?
static Signal LooksIn() { return Knock(310).Add(Knock(345), 0.07, 0.6); }

/// A cork, a tear of paper, and three notes that laugh.
static Stereo LidFlies() {
    Signal opens = Bubble(260).Add(Thump(190, 70, 0.16), 0, 0.8).Add(Whoosh(0.3, 900, 4200, 0.3), 0.01, 0.25);
    double at = 0.05;
    for (const int note : {74, 78, 86}) {
        opens.Add(Note(music::Marimba, note, 0.3, 0.8), at, 0.8).Add(Note(music::Bells, note + 12, 0.4, 0.6), at, 0.35);
        at += 0.055;
    }
    return Stereo().Add(opens).Add(Hall({opens, opens}, 1.1, 1.1), 0, 0.3);
}

static Signal CoinArrives() { return Tap(0.0003).Tail(0.3).Ring(Tuned(2350, {1, 1.52, 2.3}, 0.16, 0.5)).Full(); }

/// Somebody turns on the light, some floors away.
static Signal Switch() { return Knock(900).Cut(0.05).Add(Knock(1500), 0.018, 0.7); }

/// The way up ends where it had to.
static Stereo Stays() {
    Signal chord;
    for (const int note : {62, 69, 74, 78, 86})
        chord.Add(Note(music::Bells, note, 1.2, 0.7), 0, 0.5).Add(Note(music::Marimba, note, 0.6, 0.6), 0, 0.5);
    return Stereo().Add(chord).Add(Hall({chord, chord}, 1.4, 1.1), 0, 0.45);
}

std::vector<Recipe> GiftSounds() {
    return {
        Once("menu/gift-look", Kind::Clicks, 1, LooksIn),
        Once("menu/gift-open", Kind::Rewards, 1, LidFlies),
        Once("menu/gift-coin", Kind::Clicks, 1, CoinArrives),
        Once("menu/window-on", Kind::Clicks, 1, Switch),
        Once("menu/window-note", Kind::Clicks, 1, [] { return Note(music::Marimba, 74, 0.5, 0.6); }),
        Once("menu/window-stays", Kind::Rewards, 1, Stays),
    };
}

}  // namespace content
