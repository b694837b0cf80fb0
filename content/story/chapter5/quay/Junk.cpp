/*
 * Builds a heap of harbour junk that can rise, put itself together as a tall figure and fall down
 * again. A table gives each piece its model, its place on the ground and its place in the figure,
 * both relative to one common pose. The constructor puts the pieces on the stage in table order,
 * and the three moves go through them by the same index, so the order of both has to stay the
 * same. Each move is written at the screenplay's current time; leaving enough time between them is
 * up to the caller.
 */
#include "content/story/chapter5/quay/Junk.h"

#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"
#include "content/sounds/synth/Elements.h"
#include "content/story/cast/Cast.h"

namespace content::quay {

using namespace modelling;
using modelling::Finish;
using staging::Chance;

namespace {

constexpr Ink Zinc{0x9AA3AB, Finish::Coat}, Rust{0x8A4A2C}, Tray{0x2F7F7A, Finish::Coat}, Crates{0xA8794C},
    Oil{0x2D4F7C, Finish::Coat};

Solid Bucket() {
    // The outline runs out along the bottom, up the outside, over the rim and down the inside,
    // which gives the bucket a wall with thickness.
    return Lathe({{0.001f, 0},
                  {0.24f, 0},
                  {0.33f, 0.55f},
                  {0.35f, 0.56f},
                  {0.32f, 0.56f},
                  {0.23f, 0.03f},
                  {0.001f, 0.03f}},
                 18, Zinc)
               .Smooth(40) +
           Hoop({0, 0.50f, 0}, engine::Forward, 0.33f, 0.012f, 14, ink::Iron);
}
Solid Barrow() {
    Solid barrow = Hull({{-0.34f, 0.42f, -0.5f},
                         {0.34f, 0.42f, -0.5f},
                         {-0.26f, 0.40f, 0.35f},
                         {0.26f, 0.40f, 0.35f},
                         {-0.48f, 0.80f, -0.72f},
                         {0.48f, 0.80f, -0.72f},
                         {-0.46f, 0.80f, 0.72f},
                         {0.46f, 0.80f, 0.72f}},
                        Tray);
    for (const float x : {-0.28f, 0.28f})
        barrow += Bar({x * 0.5f, 0.22f, 0.85f}, {x * 1.2f, 0.50f, -1.35f}, 0.028f, ink::Iron, 6) +
                  Bar({x, 0.42f, -0.4f}, {x, 0, -0.45f}, 0.024f, ink::Iron, 6);
    return barrow + Hoop({0, 0.22f, 0.88f}, engine::Right, 0.19f, 0.045f, 16, ink::Rubber);
}
Solid Tyre() { return Hoop({0, 0.12f, 0}, engine::Up, 0.40f, 0.13f, 20, ink::Rubber); }
Solid Crate() {
    Solid crate;
    for (int i = 0; i < 4; ++i) {
        const float y = 0.02f + 0.15f * float(i);
        for (const float side : {-1.f, 1.f})
            crate +=
                Box({-0.5f, y, side * 0.34f - 0.015f}, {0.5f, y + 0.12f, side * 0.34f + 0.015f}, Crates) +
                Box({side * 0.49f - 0.015f, y, -0.34f}, {side * 0.49f + 0.015f, y + 0.12f, 0.34f}, Crates.Shade(0.9f));
    }
    return crate + Box({-0.5f, 0, -0.34f}, {0.5f, 0.02f, 0.34f}, Crates.Shade(0.8f));
}
Solid Barrel() {
    return Lathe({{0.001f, 0},
                  {0.29f, 0},
                  {0.30f, 0.28f},
                  {0.315f, 0.30f},
                  {0.30f, 0.32f},
                  {0.30f, 0.6f},
                  {0.315f, 0.62f},
                  {0.30f, 0.64f},
                  {0.29f, 0.9f},
                  {0.001f, 0.9f}},
                 20, Oil);
}
/// Hangs from its origin.
Solid Chain() {
    // Links are 0.20 long between centre lines after the stretch but only 0.15 apart, so
    // neighbours reach through each other, and every other one is turned by a quarter. The
    // fourteenth hangs 1.95 below the origin.
    constexpr float Link = 0.15f;
    Solid chain;
    for (int i = 0; i < 14; ++i)
        chain += Hoop({0, 0, 0}, i % 2 ? engine::Right : engine::Forward, 0.075f, 0.02f, 10, Rust)
                     .Scale({1, 1.35f, 1})
                     .At(0, -Link * float(i), 0);
    return chain;
}
Solid Coil() {
    Solid coil;
    for (int i = 0; i < 4; ++i)
        coil += Hoop({0, 0.05f + 0.09f * float(i), 0}, engine::Up, 0.46f - 0.02f * float(i), 0.05f, 20, Crates);
    return coil;
}

/// Where it lies and where it belongs when somebody tall is made of it, as seen from between his feet.
struct Piece {
    Solid (*Make)();
    // Positions in metres and turns in degrees, both relative to the place of the whole figure.
    // Size scales the model alone, so a bigger piece may need a new Stands to keep touching its
    // neighbours.
    Vec3 Lies, Lying, Stands, Standing;
    float Size = 1;
};
// The parts are fitted by numbers: a chain hung at 3.75 ends near 1.67, and the rim of the bucket
// below it is at 1.05 + 0.56 * 1.1, also about 1.67.
const Piece Pieces[] = {
    {Bucket, {1.6f, 0, 1.0f}, {0, 30, 0}, {0.02f, 5.12f, 0.25f}, {168, 0, 8}, 1.35f},      // a head
    {Barrow, {-3.6f, 0, -1.9f}, {0, 110, 0}, {0.15f, 4.55f, -0.1f}, {180, 90, 4}, 1.25f},  // shoulders
    {Tyre, {2.4f, 0, -0.5f}, {0, 0, 0}, {1.52f, 4.05f, 0}, {6, 0, -34}, 1.3f},
    {Tyre, {2.5f, 0.26f, -0.6f}, {0, 0, 0}, {-1.52f, 4.05f, 0}, {6, 0, 34}, 1.3f},
    {Crate, {-0.4f, 0, -1.3f}, {0, 12, 0}, {0, 2.95f, 0}, {4, 0, 3}, 1.5f},  // a chest
    {Coil, {0.8f, 0, -1.7f}, {0, 0, 0}, {0, 2.42f, 0}, {0, 0, -4}, 1.25f},
    {Barrel, {-3.2f, 0, 0.4f}, {0, 0, 0}, {0, 1.30f, 0}, {3, 0, 2}, 1.2f},
    {Chain, {0.3f, 0.1f, 1.5f}, {0, 40, 90}, {1.78f, 3.75f, 0.1f}, {-8, 0, 6}, 1},  // arms, and what they end in
    {Chain, {-0.7f, 0.1f, 1.2f}, {0, 75, 90}, {-1.78f, 3.75f, 0.1f}, {-8, 0, -6}, 1},
    {Bucket, {-4.6f, 0, -0.4f}, {0, 0, 0}, {2.02f, 1.05f, 0.38f}, {8, 0, 6}, 1.1f},
    {Bucket, {3.0f, 0, 1.2f}, {0, 70, 0}, {-2.02f, 1.05f, 0.38f}, {8, 0, -6}, 1.1f},
};

Recipe Kitchen() {
    return Once(
        "film/kitchen", Kind::Clicks, 1,
        [] {
        synth::Signal all(2.6);
        for (int i = 0; i < 26; ++i) {
            // The power crowds the blows towards the beginning: a Chance of 0.5 gives 0.34
            // seconds, not 0.55.
            const double at = 1.1 * std::pow(double(Chance(i, 1)), 1.7);
            all.Add(synth::Plate(240 + 1700 * double(Chance(i, 2)), 0.12 + 0.4 * double(Chance(i, 3)), 0.003), at,
                    0.35 + 0.6 * double(Chance(i, 4)));
        }
        // Each gap is 0.84 of the one before, so the beats run together; the twelfth comes at
        // about 2.1 seconds, within the 2.6 of the signal.
        double at = 1.2, every = 0.17;  // a lid that goes round on its rim
        for (int i = 0; i < 12; ++i, at += every, every *= 0.84)
            all.Add(synth::Plate(910, 0.1, 0.002), at, 0.35 - 0.02 * i);
        return all.Tail(0.4).Room(0.6, 1, 0.25);
        },
        13);
}

}  // namespace

Junk::Junk(staging::Screenplay& s, Vec3 stands, float facing)
    : _script(s), _place(stands, engine::FromEuler(0, facing, 0)) {
    for (const Piece& piece : Pieces) {
        Model model;
        model += piece.Make().Scale(piece.Size);
        const engine::Pose lies = _place * engine::Pose{piece.Lies, engine::FromEuler(piece.Lying)};
        // The screenplay hands out a reference to the Thing, and only its address is kept here, so
        // a Junk mustn't be used after its screenplay.
        _pieces.push_back(&s.Brings(cast::Put("junk", model, s.Stage()), [lies](float) { return lies; }));
    }
}

void Junk::Rises() {
    for (int i = 0; i < int(_pieces.size()); ++i) {
        const Piece& piece = Pieces[i];
        // Counted from where the piece lies: with Chance between 0 and 1 it hangs 0.9 to 2.8
        // higher and at most 0.2 aside along each axis.
        const Vec3 up = Vec3(0.4f * Chance(i, 1) - 0.2f, 0.9f + 1.9f * Chance(i, 2), 0.4f * Chance(i, 3) - 0.2f),
                   turned(50 * Chance(i, 4) - 25, 60 * Chance(i, 5), 50 * Chance(i, 6) - 25);
        const engine::Pose hangs = _place * engine::Pose{piece.Lies + up, engine::FromEuler(piece.Lying + turned)};
        _pieces[size_t(i)]->Go(_script.Now + 0.15f * Chance(i, 7), 0.7f + 0.3f * Chance(i, 8),
                               [hangs](float) { return hangs; });
    }
}

void Junk::Gathers() {
    for (int i = 0; i < int(_pieces.size()); ++i) {
        const engine::Pose stands = _place * engine::Pose{Pieces[i].Stands, engine::FromEuler(Pieces[i].Standing)};
        // One after the other: the last of the eleven starts after 0.5 seconds and is in place at
        // 1.05. HeTakesAStep() leaves 1.3 for it.
        _pieces[size_t(i)]->Go(_script.Now + 0.05f * float(i), 0.55f, [stands](float) { return stands; });
    }
}

void Junk::Drops() {
    for (int i = 0; i < int(_pieces.size()); ++i)
        _pieces[size_t(i)]->Fall(_script.Now + 0.06f * Chance(i, 9), _place.Position.y + 0.12f * Chance(i, 5),
                                 {90 * Chance(i, 1), 200 * Chance(i, 2) - 100, 80 * Chance(i, 3) - 40});
    // This moves the caller's time on as well: whatever is written after Drops() comes 0.3 seconds
    // after the pieces are let go, together with the noise.
    _script.Wait(0.3f);
    _script.Sound(staging::Make(Kitchen()));
}

}  // namespace content::quay
