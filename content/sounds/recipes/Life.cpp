// What happens somewhere in the city and is heard once: each has its place, far enough to have lost its highs and to
// have met some walls.
#include "content/sounds/Recipe.h"
#include "content/sounds/synth/Elements.h"

#include <array>

namespace content {

using namespace synth;

/// `away` 0 is across the street, 1 some streets off.
static Stereo FromAfar(const Signal& sound, double away) {
    // The highs go by a power of distance: the low pass stands at 7000 for `away` 0, at 2800 for
    // 0.5 and at 1120 for 1. The high pass climbs from 60 to 180, so far sounds lose their weight
    // as well.
    const Signal dull = Signal(sound).Full().LowPass(7000 * std::pow(0.16, away)).HighPass(60 + 120 * away * away);
    Stereo heard = Hall({dull, dull}, 3, 1.2 + 1.4 * away, 2600 - 1300 * away, 0.03);
    heard.Each([](Signal& side) { side.Gain(0.8); });
    // At `away` 0 these echoes have no level at all. The random fifth on each delay makes every
    // call differ, yet the three ranges never touch: 0.088 to 0.132, 0.216 to 0.324, 0.368 to
    // 0.552.
    for (const double wall : {0.11, 0.27, 0.46})  // the streets answer, each side in its own time
        heard.Add(dull, wall * Between(0.8, 1.2), 0.25 * away, wall > 0.2 ? 0.6 : -0.6);
    // The direct sound goes in last and shrinks to 0.45 at `away` 1, while the echoes grow to
    // 0.25: distance is heard as the balance between them.
    return heard.Add(dull, 0, 1 - 0.55 * away);
}

// ---- streets ----

/// One car, a street away: tyres, and an engine that is more felt than heard.
static Signal Car(int number) {
    const double length = Spread(6, 11), highest = Spread(420, 950), turns = Spread(48, 95);
    // All points are shares of the length, so a car of 6 seconds and one of 11 pass in the same
    // manner. At 10 seconds the loudest moment is 5.2.
    const Line passes({{0, 0.004},
                       {length * 0.25, 0.1},
                       {length * 0.4, 0.5},
                       {length * 0.47, 0.95},
                       {length * 0.52, 1},
                       {length * 0.6, 0.55},
                       {length * 0.78, 0.1},
                       {length, 0.004}});
    // The band is highest at the middle, close to the loudest point of `passes`, so the tyres
    // brighten as the car comes near.
    const Signal tyres = Noise(length)
                             .Pink()
                             .Shape(Sway(length, 3, 0.2))
                             .BandPass({{0, highest * 0.5}, {length / 2, highest}, {length, highest * 0.45}}, 0.45)
                             .Full();
    // Every third number gets a brighter engine, 420 for 260, which the sum below also mixes
    // louder. `passes` is laid over that sum, so tyres and engine swell as one car.
    const Signal engine = (Saw(length, Wander(length, 1.2, turns, 0.12)) + Noise(length).Pink() * 2)
                              .Shape(Sway(length, 9, 0.4))
                              .LowPass(number % 3 == 0 ? 420 : 260)
                              .Full();
    return (tyres + engine * (number % 3 == 0 ? 0.6 : 0.35)).Shape(passes);
}

static Signal Horn() {
    // The second tone is a major third above the first at 1.26, or a minor third at 1.2. It is
    // drawn once, so both blows of a double honk come from the same car.
    const double tone = Spread(330, 470), second = tone * (Chance() < 0.5 ? 1.26 : 1.2);
    const int times = Chance() < 0.6 ? 1 : 2;
    Signal horn;
    double at = 0;
    for (int i = 0; i < times; ++i) {
        // A single honk may be long, up to 0.9; two of them stay short, at most 0.3 each.
        const double length = Between(0.18, times == 1 ? 0.9 : 0.3);
        horn.Add((Pulse(length, tone, 0.32) + Pulse(length, second, 0.32)).Fade(0.015, 0.04), at);
        at += length + Between(0.09, 0.2);
    }
    return horn;
}

/// What streets do between the cars: brakes, the breath of a bus, a door, a shutter that is rolled up.
static Signal Bustle(int number) {
    // The twelve variants of "life/street" go through the four kinds three times. Those of one
    // kind differ only by their random draws.
    switch (number % 4) {
        case 0: {
            const double length = Between(0.4, 0.9), pitch = Spread(1500, 2600);
            return (Sine(length, Wander(length, 9, pitch, 0.03)) + Noise(length).BandPass(pitch, 6).Full() * 0.5)
                .Shape({{0, 0.01}, {length * 0.6, 1}, {length, 0.01}});
        }
        case 1: {
            const double length = Between(0.5, 1);
            return Noise(length)
                .BandPass({{0, 3200}, {length, 1900}}, 0.5)
                .Shape({{0, 0.01}, {0.02, 1}, {0.12, 0.5}, {length, 0.004}});
        }
        case 2:
            return Thump(130, 70, 0.12) + Noise(0.05).LowPass(1800).Decay(0.05).Full() * 0.8 +
                   Plate(Spread(180, 320), 0.12, 0.002) * 0.3;
        default:
            return Scatter(26, 0, Between(0.8, 1.6), 1,
                           [](double) { return Plate(Spread(300, 700), 0.07, 0.001) * Between(0.2, 0.8); });
    }
}

/// It comes nearer round a corner and is gone.
static Signal Siren(int kind) {
    constexpr double Length = 11;
    // Both curves rise by a power and fall back to where they began: at phase 0 and at phase 1 the
    // exponent is 0, so the cycles join without a jump. The even kind runs from 560 to 1232,
    // reached at phase 0.3; the odd kind from 650 to 1235.
    const Signal note =
        kind % 2 == 0
            ? Cycle(Length, 0.21,
                    [](float phase) { return 560 * std::pow(2.2f, phase < 0.3f ? phase / 0.3f : (1 - phase) / 0.7f); })
            : Cycle(Length, 1.9,
                    [](float phase) { return 650 * std::pow(1.9f, phase < 0.4f ? phase / 0.4f : (1 - phase) / 0.6f); });
    return Pulse(Length, note, 0.4)
        .BandPass(1100, 0.6)
        .Shape({{0, 0.01}, {4, 0.5}, {5.5, 1}, {7, 0.4}, {Length, 0.01}});
}

/// Four strokes of a large bell.
static Signal Bell() {
    Signal bell;
    for (int stroke = 0; stroke < 4; ++stroke) {
        // Each partial has its frequency, level and time. The higher it lies, the sooner it dies:
        // 7 seconds at 98, 0.8 at 1046, so the stroke starts bright and ends as a hum. Strokes
        // come every 2.3 seconds, into the ringing of those before.
        Signal one = Tap(0.004).Tail(5).Ring({{98, 0.5, 7},
                                              {196, 1, 6},
                                              {233, 0.7, 4.5},
                                              {294, 0.45, 3.5},
                                              {392, 0.8, 3},
                                              {523, 0.3, 2},
                                              {587, 0.25, 1.6},
                                              {784, 0.25, 1.2},
                                              {1046, 0.12, 0.8}});
        bell.Add(one.Full(), stroke * 2.3 + Between(0, 0.03), Between(0.85, 1));
    }
    return bell;
}

static Signal Dog() {
    Signal barks;
    double at = 0;
    // Drawn once outside the loop, so that all barks come from one dog.
    const double pitch = Spread(260, 520);
    for (int bark = 0; bark < 3 + int(3 * Chance()); ++bark) {
        // Each bark jumps up and drops below its start: a pitch of 400 goes 320, 500, 280. The
        // noise makes it hoarse.
        const Signal buzz =
            Saw(0.16, {{0, pitch * 0.8}, {0.05, pitch * 1.25}, {0.16, pitch * 0.7}}) + Noise(0.16) * 0.35;
        barks.Add(Throat(buzz, {800, 1300, 2600}).Shape({{0, 0.01}, {0.02, 1}, {0.16, 0.01}}).Full(), at,
                  Between(0.7, 1));
        // Counted from the start of a bark. As that lasts 0.16, even the shortest step leaves 0.08
        // of rest.
        at += Between(0.24, 0.6);
    }
    return barks;
}

/// A lorry's tail board, a container that is set down, scaffolding.
static Signal Clank() { return Plate(Spread(70, 160), Between(0.7, 1.6), 0.01) + Thump(90, 45, 0.25) * 0.8; }

/// A plane high above: it takes its time.
static Signal Plane() {
    constexpr double Length = 22;
    // The plane is the one sound here for Kind::Far that does not pass through FromAfar, so it has
    // to bring its own dullness: the low pass opens to 900 at 10 seconds and closes to 160.
    return Noise(Length)
        .Pink()
        .Shape(Sway(Length, 1.2, 0.3))
        .LowPass({{0, 250}, {10, 900}, {Length, 160}}, 0.8)
        .Shape({{0, 0.01}, {9, 1}, {13, 0.7}, {Length, 0.005}});
}

// ---- water ----

static Signal Gull() {
    Signal calls;
    double at = 0, length = Between(0.35, 0.6);
    const double pitch = Spread(900, 1250);
    for (int call = 0; call < 3 + int(5 * Chance()); ++call) {
        // Built anew for each call, because its points are shares of a length that changes.
        const Line note(
            {{0, pitch * 0.75}, {length * 0.25, pitch * 1.35}, {length * 0.6, pitch * 1.2}, {length, pitch * 0.8}});
        const Signal voice = Saw(length, note) + Noise(length) * 0.12;
        calls.Add(Signal(voice)
                      .BandPass(2600, 0.8)
                      .Shape({{0, 0.01}, {length * 0.2, 1}, {length * 0.7, 0.7}, {length, 0.01}})
                      .Full(),
                  at, Between(0.6, 1));
        // The step needs the length of the call just made, so it must come before the next line
        // shortens it.
        at += length + Between(0.03, 0.14);
        // The calls get shorter as the bird runs out of breath. The floor of 0.14 keeps a long row
        // of them from shrinking to mere clicks.
        length = std::max(0.14, length * Between(0.7, 0.95));
    }
    return calls;
}

static Signal ShipHorn(int kind) {
    // Kind 0 is the larger ship, lower and longer; any other number gives the smaller one. The
    // second voice at 1.498 lies a fifth above.
    const double tone = kind == 0 ? 87 : 116, length = kind == 0 ? 4.2 : 2.6;
    return (Saw(length, tone) + Saw(length, tone * 1.498) * 0.6 + Noise(length).BandPass(700, 1) * 0.2)
        .LowPass(1100)
        .Shape({{0, 0.01}, {0.25, 1}, {length - 0.3, 0.9}, {length, 0.01}});
}

// ---- trees ----

/// A short slide of a nearly pure tone; `bend` tells its pitch at the start, soon after, and at the end.
static Signal Whistle(double length, double pitch, const std::array<double, 3>& bend) {
    // `bend` holds factors and not hertz: a pitch of 3000 with {0.85, 1.25, 1.1} starts at 2550,
    // is at 3750 after 40 percent of the length, and ends at 3300.
    return Sine(length, {{0, pitch * bend[0]}, {length * 0.4, pitch * bend[1]}, {length, pitch * bend[2]}})
        .Shape({{0, 0}, {length * 0.25, 1}, {length * 0.7, 0.8}, {length, 0.01}});
}

/// Two notes, some times.
static Signal Tit() {
    Signal call;
    // One pitch serves the whole call, so the pair of notes repeats exactly. The second note
    // starts 0.12 after the first, which lasts 0.1, and a new pair begins every 0.34.
    const double pitch = Spread(3000, 3700);
    for (int i = 0; i < 2 + int(3 * Chance()); ++i)
        call.Add(Whistle(0.1, pitch, {0.85, 1.25, 1.1}), i * 0.34, 0.8)
            .Add(Whistle(0.15, pitch, {1.4, 1.05, 0.8}), i * 0.34 + 0.12);
    return call;
}
/// A trill that swells.
static Signal Finch() {
    Signal call;
    // Even the quickest pace, 0.055, is longer than a note of 0.045, so the trill stays separate
    // notes. Their level grows from 0.4 to 1 at the eleventh.
    const double pitch = Spread(4000, 5000), pace = Between(0.055, 0.07);
    for (int note = 0; note < 11; ++note)
        call.Add(Whistle(0.045, pitch, {1.15, 0.95, 0.8}), pace * note, 0.4 + 0.06 * note);
    return call;
}
static Signal Blackbird() {
    Signal call;
    double at = 0;
    for (int note = 0; note < 4 + int(4 * Chance()); ++note) {
        // Unlike Tit and Finch, this one draws length, pitch and bend for every note, so its
        // phrase wanders and does not repeat.
        const double length = Between(0.1, 0.28), pitch = Spread(1700, 3100);
        call.Add(Whistle(length, pitch, {Between(0.8, 1.2), 1, Between(0.75, 1.3)}), at, Between(0.6, 1));
        at += length + Between(0.02, 0.14);
    }
    return call;
}
static Signal Sparrow() {
    Signal call;
    double at = 0;
    for (int chip = 0; chip < 3 + int(6 * Chance()); ++chip) {
        call.Add(Whistle(0.05, Spread(4600, 6000), {1.3, 1, 0.75}), at, Between(0.4, 0.8));
        at += Between(0.1, 0.22);
    }
    return call;
}
/// One breath, up and down without a rest.
static Signal Warbler() {
    const double length = Between(1.2, 2.6);
    // A single tone whose pitch roams, so there are no gaps between notes; the deep sway in
    // loudness is what breaks it up for the ear.
    return Sine(length, Wander(length, 8, Spread(3300, 4600), 0.5))
        .Shape(Sway(length, 11, 0.9))
        .Shape({{0, 0.01}, {0.2, 1}, {length * 0.8, 0.8}, {length, 0.01}});
}
static Signal Bird(int number) {
    // These are plain function pointers, so each bird must keep the same form: no arguments, a
    // Signal back. With 20 variants, each of the five kinds comes four times; a sixth entry would
    // change which number gives which bird.
    constexpr std::array Birds{Tit, Finch, Blackbird, Sparrow, Warbler};
    return Birds[size_t(number) % Birds.size()]();
}

static Signal Owl() {
    Signal owl = Sine(0.22, 410).Shape({{0, 0}, {0.06, 1}, {0.22, 0.02}});
    // The second hoot starts at 0.42, a rest of 0.2 after the first, and is the longer one.
    return owl.Add(Sine(0.6, {{0, 400}, {0.2, 425}, {0.6, 385}}).Shape({{0, 0}, {0.1, 1}, {0.6, 0.01}}), 0.42);
}

/// The cooing of a pigeon on a ledge.
static Signal Pigeon() {
    Signal coo;
    double at = 0;
    const double pitch = Spread(330, 420);
    // Short, long, middling: the three lengths make the rhythm of the coo, with 0.07 of rest after
    // each.
    for (const double length : {0.22, 0.5, 0.3}) {
        coo.Add((Sine(length, {{0, pitch * 0.93}, {length * 0.4, pitch * 1.08}, {length, pitch * 0.95}}) +
                 Sine(length, pitch * 2) * 0.1)
                    .Shape(Beat(length, 26, 0.35))
                    .Shape({{0, 0.01}, {length * 0.4, 1}, {length, 0.01}}),
                at);
        at += length + 0.07;
    }
    return coo;
}

/// Over the door of a shop: a hammer that trembles between two shells.
static Signal AlarmBell() {
    // Keep this even: strokes alternate between the two shells, and only with an even count does
    // the last one differ from the first across the seam of the loop.
    constexpr int Strokes = 14;
    constexpr double Length = 1;
    Signal bell(Length);
    for (int stroke = 0; stroke < Strokes; ++stroke)
        bell.Add(Plate(stroke % 2 ? 1480 : 1560, 0.22, 0.0015), Length * stroke / Strokes, Between(0.8, 1));
    // The loop is taken last, when the bell already has its tail and room, and at exactly Length,
    // so that the strokes go on at an even pace.
    return bell.HighPass(500).Tail(0.4).Room(0.5, 0.7, 0.2).Loop(Length);
}

std::vector<Recipe> LifeSounds() {
    // Wraps a maker that needs no variant number. The inner lambda outlives this call, so it has
    // to copy `make` and `away`; references would dangle. Makers that do take a number get a
    // lambda of their own below.
    const auto far = [](auto make, double away) { return [=] { return FromAfar(make(), away); }; };
    return {
        Once("life/car", Kind::Far, 10, [](int number) { return FromAfar(Car(number), 0.45); }),
        Once("life/horn", Kind::Far, 6, far(Horn, 0.8)),
        Once("life/street", Kind::Far, 12, [](int number) { return FromAfar(Bustle(number), 0.4); }),
        Once("life/siren", Kind::Far, 4, [](int kind) { return FromAfar(Siren(kind), 1); }),
        Once("life/bell", Kind::Far, 1, far(Bell, 0.6)),
        Once("life/dog", Kind::Far, 4, far(Dog, 0.6)),
        Once("life/clank", Kind::Far, 5, far(Clank, 0.7)),
        Once("life/plane", Kind::Far, 2, [] { return BothSides(Plane); }),
        Once("life/gull", Kind::Far, 7, far(Gull, 0.25)),
        Once("life/ship", Kind::Far, 2, [](int kind) { return FromAfar(ShipHorn(kind), 0.7); }),
        Once("life/bird", Kind::Far, 20, [](int number) { return FromAfar(Bird(number), 0.15); }),
        Once("life/owl", Kind::Far, 1, far(Owl, 0.5)),
        Once("life/pigeon", Kind::Far, 4, far(Pigeon, 0.2)),
        Looped("life/alarm-loop", Kind::Horns, AlarmBell, -4),
    };
}

}  // namespace content
