// The numbers of every effect. Smoke never fades: it frays (`Wear`) while it grows. Few large puffs make dust, many
// small ones water; they must overlap by half, or they look like popcorn.
#include "content/effects/Effects.h"

#include "content/effects/Emitter.h"
#include "content/effects/Flash.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Log.h"
#include "engine/scene/Resources.h"

#include <algorithm>
#include <map>

namespace content {

using namespace engine;

namespace {

using enum Emitter::Stuff;
// Takes the place of an angle in Spread: emitters with it send their particles out in a ring,
// where others give a number such as 55 or 80.
constexpr float Ring = Emitter::Ring;

// Dust starts in Dust and ends in PaleDust in the landing, the walls, the collapse and the steps
// of giants alike, so a change here recolours them together. Concrete does the same for WallBits,
// BigBits, StoreyBits and Crumbs.
constexpr Color Dust = Color::Hex(0xD6C7B0), PaleDust = Color::Hex(0xF0E6D6), Concrete = Color::Hex(0xD1BDA8);
constexpr Color Stone = Color::Hex(0x8C8A8C), Soot = Color::Hex(0x332E2E), Water = Color::Hex(0xCCF2F7);
// Sparks of fire go from Yellow to Ember as they cool; GatherIn runs the other way.
constexpr Color Yellow = Color::Hex(0xFFC978), Ember = Color::Hex(0xFF8038);

/// From a share of its size to all of it, and on to a multiple.
Curve Swell(float from, float at, float to) { return Curve{{0, from}, {at, 1}, {1, to}}; }
// `at` has to lie between 0 and 1, as the keys run upwards. Fray(0, 0.25f, 0.3f) brings a puff to
// 0.3 in its first quarter and then tears it to 0.97 at its end. Fireball ends at 0.96, the water
// jets at 0.98.
Curve Fray(float from, float at, float then, float to = 0.97f) { return Curve{{0, from}, {at, then}, {1, to}}; }
Curve Line(float from, float to) { return Curve::Linear(0, from, 1, to); }

// A line for each number would be a thousand lines.
// clang-format off

// ---- the hero lands ----

const Emitter LandingRing{.Name = "ring", .Count = 84, .Radius = 2.7f, .Spread = Ring, .Lift = 0.04f, .Speed = {9, 25},
                          .Life = {0.45f, 1.1f}, .Size = {0.4f, 0.85f}, .Drag = 4.2f,
                          .Growth = Swell(0.4f, 0.15f, 2.7f), .Wear = Fray(0, 0.25f, 0.3f), .From = Dust,
                          .To = PaleDust, .Opacity = 0.85f};
// The fields stand in the order in which Emitter declares them, as C++ asks of such initialisers;
// those left out keep their defaults. A puff of 0.7 m starts at 0.28 m, has its full size after a
// fifth of its life and ends at 1.68 m. "giant slam" uses this crown too.
const Emitter LandingCrown{.Name = "crown", .Count = 14, .Radius = 2.6f, .Spread = Ring, .Lift = 0.55f, .Speed = {3, 7},
                           .Life = {0.6f, 1.2f}, .Size = {0.35f, 0.7f}, .Drag = 3.2f, .Gravity = 0.1f,
                           .Growth = Swell(0.4f, 0.2f, 2.4f), .Wear = Fray(0.15f, 0.35f, 0.45f), .From = Dust,
                           .To = PaleDust, .Opacity = 0.7f};
// These have no Wear, so they go by shrinking: full size for 85% of the life, then down to 0,
// which takes 0.33 s for a stone that lives 2.2 s. The colour is the same at both ends. "nullite
// burst" throws them as well as "landing".
const Emitter Stones{.Name = "stones", .Of = Lumps, .Count = 70, .Radius = 2, .Spread = 55, .Lift = 0.5f,
                     .Speed = {4, 13}, .Life = {1, 2.2f}, .Size = {0.08f, 0.4f}, .Drag = 0.2f, .Gravity = 1.3f,
                     .Growth = Curve{{0, 1}, {0.85f, 1}, {1, 0}}, .From = Stone, .To = Stone, .Collides = true};

// ---- a wall gives way ----

const Emitter WallDust{.Name = "dust", .Count = 30, .Radius = 2.4f, .Spread = 80, .Speed = {4, 17},
                       .Life = {0.7f, 1.6f}, .Size = {1.3f, 2.6f}, .Drag = 4.2f, .Gravity = 0.05f,
                       .Growth = Swell(0.4f, 0.15f, 2.3f), .Wear = Fray(0.05f, 0.4f, 0.25f), .From = Dust,
                       .To = PaleDust, .Opacity = 0.92f};
// Shared by "wall in", "wall out" and "wall burst"; a change shows in all three. ThrowDust
// destroys the first two after 4 and 5 s, and the longest life of 3 s fits into both.
const Emitter WallBits{.Name = "bits", .Of = Lumps, .Count = 60, .Radius = 2, .Spread = 60, .Lift = 0.15f,
                       .Speed = {6, 24}, .Life = {1.5f, 3}, .Size = {0.12f, 0.5f}, .Drag = 0.3f, .Gravity = 1,
                       .From = Concrete, .To = Concrete};
// Heat climbs to 0.9 half way and then falls to 0, so a splinter glints in flight rather than at
// the start. "wall in", "wall out" and "storey bursts" share it.
const Emitter Glass{.Name = "glass", .Of = Sparks, .Count = 40, .Radius = 2.4f, .Spread = 70, .Lift = 0.1f,
                    .Speed = {6, 18}, .Life = {0.4f, 0.9f}, .Size = {0.025f, 0.06f}, .Drag = 0.4f, .Gravity = 1,
                    .Heat = Curve{{0, 0.5f}, {0.5f, 0.9f}, {1, 0}}, .From = Color::Hex(0xDDF5FF),
                    .To = Color::Hex(0xDDF5FF)};
// The same splinters as Glass in size, colour and heat, but from a small spot: they start within
// 0.5 m instead of 2.4 m and fly at no more than 6 instead of 18.
const Emitter Shards{.Name = "shards", .Of = Sparks, .Count = 45, .Radius = 0.5f, .Spread = 80, .Lift = 0.2f,
                     .Speed = {1.5f, 6}, .Life = {0.5f, 1}, .Size = {0.025f, 0.06f}, .Drag = 0.4f, .Gravity = 1,
                     .Heat = Curve{{0, 0.5f}, {0.5f, 0.9f}, {1, 0}}, .From = Color::Hex(0xDDF5FF),
                     .To = Color::Hex(0xDDF5FF)};
const Emitter Paper{.Name = "paper", .Of = Sheets, .Count = 44, .Over = 0.1f, .Radius = 2.6f, .Spread = 100,
                    .Lift = 0.3f, .Speed = {3, 12}, .Life = {1, 1.8f}, .Size = {0.22f, 0.32f}, .Drag = 2.4f,
                    .Gravity = 0.5f, .Growth = Curve{{0, 1}, {0.7f, 1}, {1, 0}}, .From = Color::Hex(0xF7F5ED),
                    .To = Color::Hex(0xF7F5ED)};
// Has no Count, as it isn't listed in a recipe: BigBits points to it and sets the rate. A puff of
// 0.6 m grows evenly from 0.42 m to 1.56 m.
const Emitter DustTail{.Name = "tail", .Radius = 0.15f, .Speed = {0, 0.8f}, .Life = {0.5f, 1}, .Size = {0.35f, 0.6f},
                       .Drag = 2, .Gravity = 0.02f, .Growth = Line(0.7f, 2.6f), .Wear = Line(0.1f, 0.97f), .From = Dust,
                       .To = PaleDust, .Opacity = 0.8f};
// Tail keeps an address, which holds because both emitters live as long as the program. A bit may
// live 2.6 s and its last puff another second, so the whole takes 3.6 s; ThrowDust leaves "wall
// out" 5 s.
const Emitter BigBits{.Name = "big bits", .Of = Lumps, .Count = 12, .Radius = 1.8f, .Spread = 42, .Lift = 0.25f,
                      .Speed = {14, 34}, .Life = {1.6f, 2.6f}, .Size = {0.5f, 1.1f}, .Drag = 0.2f, .Gravity = 1,
                      .From = Concrete, .To = Concrete, .Tail = &DustTail, .TailRate = 22};
// Speeds from 4 to 34 stretch the puffs into a jet instead of a ball: slow ones stay at the wall
// while fast ones run ahead. "wall out" lists it first and "wall burst" after its flash, so it
// sits on the effect's own object in the former and on a child in the latter.
const Emitter Plume{.Name = "plume", .Count = 48, .Over = 0.1f, .Radius = 2.2f, .Spread = 34, .Speed = {4, 34},
                    .Life = {0.9f, 2.2f}, .Size = {1.2f, 2.6f}, .Drag = 3.2f, .Gravity = 0.03f,
                    .Growth = Swell(0.4f, 0.15f, 2.6f), .Wear = Fray(0, 0.4f, 0.2f), .From = Dust, .To = PaleDust};

// ---- a building that was flown through ----

const Emitter StoreyDust{.Name = "dust", .Count = 13, .Over = 0.15f, .Radius = 1.6f, .Spread = 38, .Speed = {4, 18},
                         .Life = {1.4f, 3}, .Size = {1.2f, 2.4f}, .Drag = 2.4f, .Gravity = 0.12f,
                         .Growth = Swell(0.4f, 0.15f, 2.4f), .Wear = Fray(0, 0.4f, 0.2f), .From = Dust, .To = PaleDust};
// Fewer than WallBits but bigger, and with lives of 2.5 to 4 s instead of 1.5 to 3 s, which gives
// them time to fall past several storeys before they vanish.
const Emitter StoreyBits{.Name = "bits", .Of = Lumps, .Count = 18, .Over = 0.1f, .Radius = 1.5f, .Spread = 45,
                         .Lift = 0.2f, .Speed = {4, 15}, .Life = {2.5f, 4}, .Size = {0.25f, 0.9f}, .Drag = 0.15f,
                         .Gravity = 1, .From = Concrete, .To = Concrete};
// Sinks with a gravity of 0.4, where StoreyDust has 0.12, so this dust comes down along the front
// instead of hanging before it. It goes on for 1 s, the same as Crumbs, so the two start and stop
// together.
const Emitter CrumbleDust{.Name = "dust", .Count = 14, .Over = 1, .Radius = 2.6f, .Speed = {0.4f, 2.2f},
                          .Life = {1.8f, 3.4f}, .Size = {0.9f, 1.9f}, .Drag = 0.5f, .Gravity = 0.4f,
                          .Growth = Swell(0.4f, 0.2f, 2.2f), .Wear = Fray(0.05f, 0.4f, 0.3f), .From = Dust,
                          .To = PaleDust};
// Starts with little speed, at most 2.5, and leaves the rest to gravity: crumbs drop, where
// StoreyBits are flung out at up to 15.
const Emitter Crumbs{.Name = "crumbs", .Of = Lumps, .Count = 22, .Over = 1, .Radius = 2.6f, .Speed = {0.3f, 2.5f},
                     .Life = {2.5f, 4.5f}, .Size = {0.2f, 0.8f}, .Drag = 0.1f, .Gravity = 1, .From = Concrete,
                     .To = Concrete};

// ---- a tower of 144 m comes down; others by their size ----

const Emitter CrushJets{.Name = "jets", .Count = 60, .Over = 0.9f, .Delay = 0.2f, .Radius = 13, .Spread = Ring,
                        .Lift = 0.1f, .Speed = {14, 34}, .Life = {3, 4.8f}, .Size = {5, 9}, .Drag = 1.7f,
                        .Gravity = 0.02f, .Growth = Swell(0.3f, 0.12f, 2.1f), .Wear = Fray(0, 0.45f, 0.12f),
                        .From = Dust, .To = PaleDust};
// Runs for 6.6 s from 0.5 s on, as long as FallingBits do, while CrushJets send their last puff at
// 1.1 s: this is the dust that carries the collapse. The small negative gravity lets it drift
// upwards.
const Emitter CrushFront{.Name = "front", .Count = 120, .Over = 6.6f, .Delay = 0.5f, .Radius = 12, .Spread = Ring,
                         .Lift = 0.35f, .Speed = {8, 26}, .Life = {3.6f, 6.4f}, .Size = {7, 13}, .Drag = 1.1f,
                         .Gravity = -0.015f, .Growth = Swell(0.35f, 0.15f, 2), .Wear = Fray(0, 0.5f, 0.14f),
                         .From = Dust, .To = PaleDust};
// The fastest dust of the collapse, at up to 62, and close to the ground with a Lift of 0.03. It
// starts at 1.6 s; its last puffs leave at 5 s and may live 10 s, so they are there until 15 s.
const Emitter StreetWave{.Name = "wave", .Count = 120, .Over = 3.4f, .Delay = 1.6f, .Radius = 14, .Spread = Ring,
                         .Lift = 0.03f, .Speed = {24, 62}, .Life = {6, 10}, .Size = {8, 14}, .Drag = 0.62f,
                         .Growth = Swell(0.3f, 0.2f, 2), .Wear = Fray(0, 0.55f, 0.15f), .From = Dust, .To = PaleDust};
// The last to begin and to end: 2 s of delay, 3.4 s of puffs and up to 10 s of life make 15.4 s. A
// "collapse" that is destroyed sooner loses its end. Puffs of 20 m grow to 34 m.
const Emitter Column{.Name = "column", .Count = 64, .Over = 3.4f, .Delay = 2, .Radius = 12, .Spread = 38,
                     .Speed = {10, 34}, .Life = {6, 10}, .Size = {12, 20}, .Drag = 0.45f, .Gravity = -0.01f,
                     .Growth = Swell(0.35f, 0.3f, 1.7f), .Wear = Fray(0, 0.5f, 0.2f, 0.98f), .From = Dust,
                     .To = PaleDust};
// The lumps fall over the same 6.6 s as CrushFront sends its dust. They have colours of their own,
// so a change of Concrete doesn't reach them.
const Emitter FallingBits{.Name = "bits", .Of = Lumps, .Count = 260, .Over = 6.6f, .Delay = 0.3f, .Radius = 13,
                          .Spread = Ring, .Lift = 0.2f, .Speed = {5, 20}, .Life = {4, 7}, .Size = {0.6f, 2.2f},
                          .Drag = 0.1f, .Gravity = 1, .From = Color::Hex(0xD9CCBD), .To = Color::Hex(0xCCC2B3)};

// ---- fire ----

const Emitter Fireball{.Name = "fireball", .Count = 26, .Radius = 0.9f, .Spread = 100, .Lift = 0.45f, .Speed = {7, 27},
                       .Life = {0.5f, 0.95f}, .Size = {1.9f, 3.4f}, .Drag = 4.6f, .Gravity = -0.1f,
                       .Growth = Curve{{0, 0.35f}, {0.12f, 1}, {0.5f, 1.45f}, {1, 1.75f}},
                       .Wear = Fray(0, 0.35f, 0.1f, 0.96f),
                       .Heat = Curve{{0, 1.1f}, {0.15f, 0.92f}, {0.5f, 0.6f}, {0.8f, 0.22f}, {1, 0}},
                       .From = Color::Hex(0x4D3D33), .To = Soot};
// Waits 0.1 s so that Fireball is seen first. It glows at the start, but the heat is gone at 24%
// of its life, and it turns from dark to light grey. The last puff is gone after 0.1 + 0.7 + 3.2 =
// 4 s.
const Emitter BlackSmoke{.Name = "smoke", .Count = 24, .Over = 0.7f, .Delay = 0.1f, .Radius = 1.3f, .Spread = 50,
                         .Lift = 0.9f, .Speed = {3, 10}, .Life = {1.6f, 3.2f}, .Size = {1.8f, 3.2f}, .Drag = 1.5f,
                         .Gravity = -0.22f, .Growth = Swell(0.5f, 0.25f, 2.2f), .Wear = Fray(0.05f, 0.4f, 0.24f),
                         .Heat = Curve{{0, 0.55f}, {0.14f, 0.18f}, {0.24f, 0}}, .From = Color::Hex(0x574F4D),
                         .To = Color::Hex(0xA8A6A8), .Opacity = 0.95f};
// Burns for the first half of its life, as Heat reaches 0 at 0.5, and is smoke after that. Like
// DustTail it has no Count, for BurningBits sets the rate.
const Emitter FireTail{.Name = "tail", .Radius = 0.12f, .Speed = {0, 0.6f}, .Life = {0.35f, 0.8f},
                       .Size = {0.28f, 0.5f}, .Drag = 2, .Gravity = -0.05f, .Growth = Line(0.8f, 2.3f),
                       .Wear = Line(0.1f, 0.97f), .Heat = Curve{{0, 0.9f}, {0.3f, 0.45f}, {0.5f, 0}},
                       .From = Color::Hex(0x4D4542), .To = Color::Hex(0x7A7575), .Opacity = 0.9f};
// The lump itself has no Heat and keeps the colour of soot; the fire is in FireTail, of which it
// leaves puffs for up to 2.2 s.
const Emitter BurningBits{.Name = "burning bits", .Of = Lumps, .Count = 12, .Radius = 0.8f, .Spread = 85, .Lift = 0.7f,
                          .Speed = {9, 23}, .Life = {1.3f, 2.2f}, .Size = {0.22f, 0.6f}, .Drag = 0.15f, .Gravity = 1,
                          .From = Soot, .To = Soot, .Tail = &FireTail, .TailRate = 26, .Collides = true};
// Shared by "wall burst", "explosion" and "ember blast". Sparks take far more Heat than smoke
// does: 7 here, against 1.1 for Fireball at its hottest.
const Emitter BlastSparks{.Name = "sparks", .Of = Sparks, .Count = 90, .Radius = 0.5f, .Spread = 100, .Lift = 0.5f,
                          .Speed = {12, 36}, .Life = {0.35f, 1.1f}, .Size = {0.05f, 0.09f}, .Drag = 1.1f,
                          .Gravity = 1.3f, .Growth = Line(1, 0.4f), .Heat = Curve{{0, 7}, {0.6f, 3}, {1, 0}},
                          .From = Yellow, .To = Ember};
// Keeps low with a Lift of 0.02 and is gone within 1 s, so it runs out along the ground while
// BlackSmoke rises above it.
const Emitter BlastRing{.Name = "ring", .Count = 60, .Radius = 1.5f, .Spread = Ring, .Lift = 0.02f, .Speed = {17, 30},
                        .Life = {0.5f, 1}, .Size = {0.5f, 0.95f}, .Drag = 3.8f, .Growth = Swell(0.4f, 0.15f, 2.6f),
                        .Wear = Fray(0.05f, 0.3f, 0.4f), .From = Dust, .To = PaleDust, .Opacity = 0.7f};
// One spark with equal limits for life and size, so no chance is in it: the size goes from 10.4 to
// 7.2 in 0.09 s. It comes first in "explosion" and is the whole of "spark of light".
const Emitter BallOfLight{.Name = "ball of light", .Of = Sparks, .Count = 1, .Life = {0.09f, 0.09f}, .Size = {8, 8},
                          .Growth = Line(1.3f, 0.9f), .Heat = Curve{{0, 5}, {1, 1}}, .From = Yellow, .To = Yellow};
// Here the last argument of Swell is below 1, so flames shrink to 0.55 of their size and end as
// tongues. Heat stays at 0.35 or more, so they don't turn to smoke; FireSmoke does that part. Both
// "fire" and "burning" list this one first, and so Make ties their light to it.
const Emitter Flames{.Name = "flames", .Count = 30, .Streams = true, .Radius = 0.8f, .Spread = 25, .Lift = 1,
                     .Speed = {1.2f, 3}, .Life = {0.4f, 0.8f}, .Size = {0.5f, 0.95f}, .Drag = 0.8f, .Gravity = -0.35f,
                     .Growth = Swell(0.7f, 0.3f, 0.55f), .Wear = Fray(0.25f, 0.5f, 0.45f),
                     .Heat = Curve{{0, 1}, {0.5f, 0.72f}, {1, 0.35f}}, .From = Color::Hex(0x403333), .To = Soot};
// Starts with a trace of heat, 0.25, that is gone after 12% of its life, so that the smoke joins
// the flames without a seam.
const Emitter FireSmoke{.Name = "smoke", .Count = 11, .Streams = true, .Radius = 0.7f, .Spread = 20, .Lift = 1,
                        .Speed = {2, 4}, .Life = {1.6f, 2.8f}, .Size = {0.8f, 1.4f}, .Drag = 0.4f, .Gravity = -0.18f,
                        .Growth = Line(0.6f, 2.6f), .Wear = Fray(0.1f, 0.4f, 0.3f),
                        .Heat = Curve{{0, 0.25f}, {0.12f, 0}}, .From = Color::Hex(0x424042), .To = Color::Hex(0x8C8A8F),
                        .Opacity = 0.85f};
// Like FireSmoke in colour, wear and heat, but with nearly four times as many puffs, smaller and
// shorter lived. A trail is drawn out along a path, and few puffs would leave gaps in it.
const Emitter WreckSmoke{.Name = "smoke", .Count = 42, .Streams = true, .Radius = 0.5f, .Spread = 30, .Lift = 0.6f,
                         .Speed = {1, 3}, .Life = {1.2f, 2.2f}, .Size = {0.6f, 1.1f}, .Drag = 0.6f, .Gravity = -0.15f,
                         .Growth = Line(0.7f, 2.6f), .Wear = Fray(0.1f, 0.4f, 0.3f),
                         .Heat = Curve{{0, 0.25f}, {0.12f, 0}}, .From = Color::Hex(0x424042), .To = Color::Hex(0x8C8A8F),
                         .Opacity = 0.85f};
// Negative gravity makes them rise with the smoke. No Growth is given, so what puts them out is
// Heat, which goes from 6 to 0.
const Emitter FireSparks{.Name = "sparks", .Of = Sparks, .Count = 9, .Streams = true, .Radius = 0.6f, .Spread = 30,
                         .Lift = 1, .Speed = {2, 5}, .Life = {0.6f, 1.4f}, .Size = {0.02f, 0.035f}, .Drag = 0.5f,
                         .Gravity = -0.2f, .Heat = Curve{{0, 6}, {0.6f, 3}, {1, 0}}, .From = Yellow, .To = Ember};

// ---- the eye laser meets a wall ----

const Emitter LaserSparks{.Name = "sparks", .Of = Sparks, .Count = 180, .Streams = true, .Radius = 0.05f, .Spread = 78,
                          .Lift = 0.1f, .Speed = {4, 16}, .Life = {0.25f, 0.7f}, .Size = {0.035f, 0.065f}, .Drag = 0.6f,
                          .Gravity = 1.2f, .Growth = Line(1, 0.5f), .Heat = Curve{{0, 8}, {0.5f, 4}, {1, 0}},
                          .From = Yellow, .To = Ember};
// A puff of 0.35 m grows from 0.18 m to 1.12 m. With a Count of 16 against 180 sparks and an
// Opacity of 0.6 it stays thin, so the glowing spot can be seen through it.
const Emitter LaserSmoke{.Name = "smoke", .Count = 16, .Streams = true, .Radius = 0.1f, .Spread = 60, .Lift = 0.6f,
                         .Speed = {0.6f, 2}, .Life = {0.8f, 1.6f}, .Size = {0.18f, 0.35f}, .Drag = 1, .Gravity = -0.14f,
                         .Growth = Line(0.5f, 3.2f), .Wear = Fray(0.1f, 0.4f, 0.35f),
                         .Heat = Curve{{0, 0.35f}, {0.15f, 0}}, .From = Color::Hex(0x6B6161),
                         .To = Color::Hex(0xB3ADB3), .Opacity = 0.6f};
// Slower than LaserSparks, at most 2 instead of 16, and with lives of up to 1.2 s, so these drip
// down while the sparks fly off. They start hotter too, at 9 instead of 8.
const Emitter LaserDrops{.Name = "molten drops", .Of = Sparks, .Count = 30, .Streams = true, .Radius = 0.08f,
                         .Spread = 80, .Speed = {0.5f, 2}, .Life = {0.7f, 1.2f}, .Size = {0.06f, 0.1f}, .Drag = 0.2f,
                         .Gravity = 1, .Growth = Line(1, 0.6f), .Heat = Curve{{0, 9}, {0.7f, 4}, {1, 0}},
                         .From = Color::Hex(0xFFB559), .To = Color::Hex(0xF25924)};

// ---- water ----

const Emitter SplashJet{.Name = "jet", .Count = 120, .Over = 0.16f, .Radius = 0.8f, .Spread = 20, .Speed = {4, 16},
                        .Life = {0.7f, 1.3f}, .Size = {0.35f, 0.8f}, .Drag = 0.5f, .Gravity = 1,
                        .Growth = Swell(0.5f, 0.2f, 2.4f), .Wear = Fray(0.12f, 0.4f, 0.42f, 0.98f), .From = Water,
                        .Opacity = 0.95f, .Bulk = 0.25f};
// Goes out at a Spread of 66 where SplashJet has 20, so it forms a low crown round the tall jet.
// It is sent off in 0.08 s, half the time of the jet.
const Emitter SplashSkirt{.Name = "skirt", .Count = 90, .Over = 0.08f, .Radius = 1, .Spread = 66, .Lift = 0.5f,
                          .Speed = {5, 12}, .Life = {0.5f, 1.1f}, .Size = {0.28f, 0.6f}, .Drag = 1, .Gravity = 1,
                          .Growth = Swell(0.5f, 0.2f, 2.5f), .Wear = Fray(0.15f, 0.35f, 0.45f, 0.98f), .From = Water,
                          .Opacity = 0.9f, .Bulk = 0.25f};
// SplashJet for a bigger splash: more puffs, about twice the size and speed, over 0.3 s instead of
// 0.16 s. BigSkirt is to SplashSkirt what this is to SplashJet.
const Emitter BigJet{.Name = "column", .Count = 190, .Over = 0.3f, .Radius = 2, .Spread = 16, .Speed = {9, 30},
                     .Life = {1.1f, 2.3f}, .Size = {0.7f, 1.7f}, .Drag = 0.4f, .Gravity = 1,
                     .Growth = Swell(0.5f, 0.2f, 2.6f), .Wear = Fray(0.12f, 0.4f, 0.42f, 0.98f), .From = Water,
                     .Opacity = 0.95f, .Bulk = 0.25f};
const Emitter BigSkirt{.Name = "wave", .Count = 150, .Over = 0.12f, .Radius = 2.4f, .Spread = 70, .Lift = 0.6f,
                       .Speed = {9, 20}, .Life = {0.8f, 1.7f}, .Size = {0.5f, 1.2f}, .Drag = 1, .Gravity = 1,
                       .Growth = Swell(0.5f, 0.2f, 2.5f), .Wear = Fray(0.15f, 0.35f, 0.45f, 0.98f), .From = Water,
                       .Opacity = 0.9f, .Bulk = 0.25f};
// Both "splash" and "big splash" use these drops, so their number and speed have to suit the two.
// Swell serves to shrink here: from 0.7 to full size, and then down to a fifth.
const Emitter Drops{.Name = "drops", .Of = Lumps, .Count = 190, .Over = 0.12f, .Radius = 1, .Spread = 40, .Lift = 0.6f,
                    .Speed = {7, 21}, .Life = {1.1f, 2.2f}, .Size = {0.06f, 0.3f}, .Drag = 0.25f, .Gravity = 1.1f,
                    .Growth = Swell(0.7f, 0.2f, 0.2f), .From = Color::Hex(0xDBFAFC), .To = Color::Hex(0xDBFAFC)};
// Runs for 3 s and gives the last drop 0.8 s, so "drips" is over after 3.8 s. The starting speed
// is 0.7 at most, so the drops fall rather than fly.
const Emitter WetDrops{.Name = "drips", .Of = Lumps, .Count = 150, .Over = 3, .Radius = 0.42f, .Speed = {0, 0.7f},
                       .Life = {0.4f, 0.8f}, .Size = {0.025f, 0.06f}, .Gravity = 1, .From = Color::Hex(0xDBFAFC),
                       .To = Color::Hex(0xDBFAFC)};
// Stays on the surface: it goes out as a ring with a Lift of 0.02 and a speed of 1 at most. Puffs
// of 0.2 m end at 0.38 m.
const Emitter SwimFoam{.Name = "foam", .Count = 44, .Over = 0.2f, .Radius = 0.5f, .Spread = Ring, .Lift = 0.02f,
                       .Speed = {0.3f, 1}, .Life = {0.9f, 1.9f}, .Size = {0.1f, 0.2f}, .Drag = 1.2f,
                       .Growth = Swell(0.4f, 0.2f, 1.9f), .Wear = Fray(0.15f, 0.4f, 0.45f), .From = Color::Hex(0xF2FCFC),
                       .To = Color::Hex(0xDDF4F6), .Opacity = 0.85f, .Bulk = 0.3f};
const Emitter SwimDrops{.Name = "drops", .Of = Lumps, .Count = 9, .Over = 0.15f, .Radius = 0.45f, .Spread = 50,
                        .Lift = 0.1f, .Speed = {1, 2.6f}, .Life = {0.4f, 0.7f}, .Size = {0.02f, 0.05f}, .Gravity = 1,
                        .From = Color::Hex(0xDBFAFC), .To = Color::Hex(0xDBFAFC)};
// Many small puffs make this mist, 420 of at most 0.24 m. Wear starts at 0.3, so a puff is torn
// from the beginning, and it grows to five times its size, 1.2 m, while it comes apart.
const Emitter Spray{.Name = "spray", .Count = 420, .Streams = true, .Radius = 0.35f, .Spread = 30, .Lift = 0.3f,
                    .Speed = {2, 8}, .Life = {0.35f, 0.8f}, .Size = {0.1f, 0.24f}, .Drag = 0.7f, .Gravity = 0.9f,
                    .Growth = Curve{{0, 1}, {0.3f, 2.2f}, {1, 5}}, .Wear = Fray(0.3f, 0.4f, 0.52f, 0.98f),
                    .From = Color::Hex(0xEDFCFF), .Opacity = 0.75f, .Bulk = 0.2f};
// Faster than the mist of Spray, up to 13 against 8, and longer lived, so drops fly out of the
// cloud before they fall.
const Emitter SprayDrops{.Name = "drops", .Of = Lumps, .Count = 220, .Streams = true, .Radius = 0.3f, .Spread = 26,
                         .Lift = 0.4f, .Speed = {5, 13}, .Life = {0.7f, 1.3f}, .Size = {0.05f, 0.16f}, .Drag = 0.2f,
                         .Gravity = 1.1f, .From = Color::Hex(0xDBFAFC), .To = Color::Hex(0xDBFAFC)};
// A Spread of 5 and speeds between 8 and 10 hold the jet together; a wider range of speeds would
// tear it. It gets thicker by Growth, from 0.7 to 4.2 times the size.
const Emitter Jet{.Name = "jet", .Count = 84, .Streams = true, .Radius = 0.12f, .Spread = 5, .Speed = {8, 10},
                  .Life = {1.3f, 1.8f}, .Size = {0.16f, 0.28f}, .Drag = 0.15f, .Gravity = 1,
                  .Growth = Curve{{0, 0.7f}, {0.5f, 2}, {1, 4.2f}}, .Wear = Fray(0.02f, 0.5f, 0.35f),
                  .From = Color::Hex(0xC7F0F7), .Opacity = 0.9f, .Bulk = 0.25f};
// The drops that leave the jet: about the same speed, but a Spread of 20, so they rain down around
// it.
const Emitter JetRain{.Name = "rain", .Of = Lumps, .Count = 100, .Streams = true, .Radius = 0.1f, .Spread = 20,
                      .Speed = {6, 10}, .Life = {1.2f, 1.9f}, .Size = {0.05f, 0.13f}, .Drag = 0.1f, .Gravity = 1,
                      .From = Color::Hex(0xD6F7FC), .To = Color::Hex(0xD6F7FC)};

/// Round a giant who stands in the sea.
const Emitter Surf{.Name = "surf", .Count = 170, .Streams = true, .Radius = 24, .Spread = Ring, .Lift = 1.4f,
                   .Speed = {3, 7}, .Life = {1.2f, 2.4f}, .Size = {1.4f, 2.8f}, .Drag = 0.8f, .Gravity = 0.4f,
                   .Growth = Swell(0.4f, 0.25f, 2.2f), .Wear = Fray(0.2f, 0.4f, 0.45f, 0.98f), .From = Water,
                   .Opacity = 0.85f, .Bulk = 0.25f};

// ---- breath: 3 m across, 25 m far ----

const Emitter IceMist{.Name = "mist", .Count = 170, .Streams = true, .Radius = 0.04f, .Spread = 8, .Speed = {24, 32},
                      .Life = {0.6f, 0.95f}, .Size = {0.22f, 0.4f}, .Drag = 1.1f,
                      .Growth = Curve{{0, 0.3f}, {0.12f, 1.2f}, {0.5f, 3.4f}, {1, 6.5f}},
                      .Wear = Fray(0.1f, 0.4f, 0.35f, 0.98f), .From = Color::Hex(0xCCF0FF), .To = Color::Hex(0xF2FCFF),
                      .Opacity = 0.85f, .Bulk = 0.25f};
// Faster than IceMist, up to 38 against 32, so that shards show at the head of the breath and
// aren't hidden in it.
const Emitter IceShards{.Name = "shards", .Of = Lumps, .Count = 90, .Streams = true, .Radius = 0.2f, .Spread = 9,
                        .Speed = {26, 38}, .Life = {0.5f, 0.9f}, .Size = {0.05f, 0.2f}, .Drag = 0.3f, .Gravity = 0.2f,
                        .From = Color::Hex(0xCCF2FF), .To = Color::Hex(0xEBFCFF)};
// Heat falls slowly, to 0.8 after a third of the life and 0.55 at 0.7, so the breath burns over
// much of its length. Of the three breaths this one alone has a light in its recipe.
const Emitter FireBreath{.Name = "flames", .Count = 190, .Streams = true, .Radius = 0.04f, .Spread = 8,
                         .Speed = {23, 31}, .Life = {0.5f, 0.85f}, .Size = {0.22f, 0.4f}, .Drag = 1.2f,
                         .Gravity = -0.12f, .Growth = Curve{{0, 0.3f}, {0.12f, 1.2f}, {0.5f, 3.4f}, {1, 6}},
                         .Wear = Fray(0, 0.5f, 0.2f),
                         .Heat = Curve{{0, 0.95f}, {0.35f, 0.8f}, {0.7f, 0.55f}, {1, 0.1f}},
                         .From = Color::Hex(0x4D4033), .To = Color::Hex(0x403833)};
// Has no colours, so the defaults of Emitter hold. Wear starts at 0.45 and Opacity is 0.35, so one
// sees moving air rather than a cloud.
const Emitter WindBreath{.Name = "wind", .Count = 60, .Streams = true, .Radius = 0.2f, .Spread = 9, .Speed = {30, 42},
                         .Life = {0.5f, 0.8f}, .Size = {0.25f, 0.45f}, .Drag = 0.8f,
                         .Growth = Curve{{0, 0.5f}, {0.5f, 3}, {1, 6.5f}}, .Wear = Fray(0.45f, 0.5f, 0.55f, 0.98f),
                         .Opacity = 0.35f};
const Emitter GustRing{.Name = "ring", .Count = 60, .Radius = 0.2f, .Spread = Ring, .Speed = {5, 7},
                       .Life = {0.14f, 0.26f}, .Size = {0.07f, 0.14f}, .Drag = 5, .Growth = Swell(0.4f, 0.25f, 2.6f),
                       .Wear = Fray(0.1f, 0.4f, 0.45f, 0.98f), .Opacity = 0.5f, .Bulk = 0.25f};
// A narrow burst: a Spread of 7, sent off within 0.1 s at 38 to 52. GustRing marks the place where
// it starts and is gone after 0.26 s.
const Emitter GustFront{.Name = "front", .Count = 46, .Over = 0.1f, .Radius = 0.2f, .Spread = 7, .Speed = {38, 52},
                        .Life = {0.4f, 0.7f}, .Size = {0.3f, 0.5f}, .Drag = 1.4f,
                        .Growth = Curve{{0, 0.5f}, {0.5f, 3}, {1, 6}}, .Wear = Fray(0.35f, 0.5f, 0.55f, 0.98f),
                        .Opacity = 0.6f, .Bulk = 0.25f};

// ---- flight ----

const Emitter DragSparks{.Name = "sparks", .Of = Sparks, .Count = 260, .Streams = true, .Radius = 0.25f, .Spread = 50,
                         .Lift = 0.15f, .Speed = {5, 18}, .Life = {0.2f, 0.6f}, .Size = {0.03f, 0.06f}, .Drag = 0.8f,
                         .Gravity = 1.1f, .Growth = Line(1, 0.5f), .Heat = Curve{{0, 8}, {0.5f, 4}, {1, 0}},
                         .From = Yellow, .To = Ember};
// Makes up "wall drag" together with DragSparks and DragBits. That recipe has -Forward as its way,
// so the three fly out behind the object that carries them.
const Emitter DragDust{.Name = "dust", .Count = 60, .Streams = true, .Radius = 0.3f, .Spread = 60, .Lift = 0.1f,
                       .Speed = {1, 5}, .Life = {0.5f, 1}, .Size = {0.35f, 0.7f}, .Drag = 2.5f, .Gravity = 0.05f,
                       .Growth = Line(0.5f, 2.8f), .Wear = Fray(0.1f, 0.4f, 0.3f), .From = Dust, .To = PaleDust,
                       .Opacity = 0.8f};
const Emitter DragBits{.Name = "bits", .Of = Lumps, .Count = 50, .Streams = true, .Radius = 0.3f, .Spread = 55,
                       .Lift = 0.1f, .Speed = {3, 11}, .Life = {0.8f, 1.6f}, .Size = {0.08f, 0.34f}, .Drag = 0.2f,
                       .Gravity = 1, .From = Concrete, .To = Concrete};
const Emitter BoostRing{.Name = "ring", .Count = 60, .Radius = 1.3f, .Spread = Ring, .Speed = {12, 17},
                        .Life = {0.35f, 0.6f}, .Size = {0.35f, 0.6f}, .Drag = 3.4f, .Growth = Swell(0.5f, 0.3f, 3),
                        .Wear = Fray(0.2f, 0.4f, 0.45f, 0.98f), .Opacity = 0.75f, .Bulk = 0.25f};

const Emitter BlastOfAir{.Name = "ring", .Count = 90, .Radius = 0.9f, .Spread = Ring, .Speed = {20, 27},
                         .Life = {0.3f, 0.65f}, .Size = {0.3f, 0.6f}, .Drag = 4, .Growth = Swell(0.4f, 0.25f, 3.4f),
                         .Wear = Fray(0.15f, 0.4f, 0.42f, 0.98f), .Opacity = 0.8f, .Bulk = 0.25f};
// Negative speeds send it against the way of the effect, so it streams back while the ring of
// BlastOfAir spreads.
const Emitter Vapour{.Name = "vapour", .Count = 26, .Over = 0.12f, .Radius = 0.6f, .Spread = 16, .Speed = {-22, -8},
                     .Life = {0.3f, 0.7f}, .Size = {0.25f, 0.5f}, .Drag = 2.6f, .Growth = Swell(0.5f, 0.3f, 3),
                     .Wear = Fray(0.3f, 0.4f, 0.5f, 0.98f), .Opacity = 0.5f, .Bulk = 0.25f};

// ---- a fist meets somebody: along its way. Two frames of light, then air that is pushed aside ----

const Emitter HitFlash{.Name = "flash", .Of = Sparks, .Count = 1, .Life = {0.066f, 0.066f}, .Size = {0.3f, 0.3f},
                       .Growth = Line(1.3f, 0.7f), .Heat = Curve{{0, 6}, {1, 2}}, .From = Color::Hex(0xFFF0D0),
                       .To = Yellow};
const Emitter HitStreaks{.Name = "streaks", .Of = Sparks, .Count = 22, .Radius = 0.08f, .Spread = 75, .Speed = {7, 19},
                         .Life = {0.09f, 0.2f}, .Size = {0.018f, 0.036f}, .Drag = 3, .Growth = Line(1, 0.3f),
                         .Heat = Curve{{0, 7}, {1, 1}}, .From = Color::Hex(0xFFF0D0), .To = Yellow};
const Emitter HitRing{.Name = "ring", .Count = 44, .Radius = 0.18f, .Spread = Ring, .Speed = {6, 8.5f},
                      .Life = {0.16f, 0.3f}, .Size = {0.07f, 0.13f}, .Drag = 5, .Growth = Swell(0.5f, 0.3f, 2.6f),
                      .Wear = Fray(0.2f, 0.4f, 0.5f, 0.98f), .Opacity = 0.6f, .Bulk = 0.25f};
// Larger than HitFlash but shorter, 0.05 s against 0.066 s. The streaks and the ring of the heavy
// blow are both more and longer lived than those of the light one: its ring lasts up to 0.42 s
// instead of 0.3 s.
const Emitter HeavyFlash{.Name = "flash", .Of = Sparks, .Count = 1, .Life = {0.05f, 0.05f}, .Size = {0.36f, 0.36f},
                         .Growth = Line(1.3f, 0.8f), .Heat = Curve{{0, 5}, {1, 1.5f}}, .From = Color::Hex(0xFFF0D0),
                         .To = Yellow};
const Emitter HeavyStreaks{.Name = "streaks", .Of = Sparks, .Count = 30, .Radius = 0.3f, .Spread = 80,
                           .Speed = {10, 30}, .Life = {0.1f, 0.26f}, .Size = {0.018f, 0.04f}, .Drag = 2.4f,
                           .Growth = Line(1, 0.3f), .Heat = Curve{{0, 7}, {1, 1}}, .From = Color::Hex(0xFFF0D0),
                           .To = Yellow};
const Emitter HeavyRing{.Name = "ring", .Count = 70, .Radius = 0.35f, .Spread = Ring, .Speed = {9, 12},
                        .Life = {0.2f, 0.42f}, .Size = {0.12f, 0.24f}, .Drag = 5, .Growth = Swell(0.4f, 0.25f, 2.8f),
                        .Wear = Fray(0.15f, 0.4f, 0.42f, 0.98f), .Opacity = 0.7f, .Bulk = 0.25f};
const Emitter StampRing{.Name = "stamp", .Count = 20, .Radius = 0.3f, .Spread = Ring, .Lift = 0.1f, .Speed = {1.5f, 4},
                        .Life = {0.3f, 0.7f}, .Size = {0.1f, 0.2f}, .Drag = 4, .Growth = Swell(0.4f, 0.2f, 2.6f),
                        .Wear = Fray(0.1f, 0.35f, 0.45f), .From = Dust, .To = PaleDust, .Opacity = 0.7f};

// ---- things in the street ----

const Emitter Leaves{.Name = "leaves", .Of = Sheets, .Count = 180, .Radius = 2.1f, .Lift = 0.1f, .Speed = {3, 12},
                     .Life = {1.6f, 3.4f}, .Size = {0.2f, 0.38f}, .Drag = 2.3f, .Gravity = 0.13f,
                     .Growth = Curve{{0, 1}, {0.8f, 1}, {1, 0}}, .From = Color::Hex(0x85B842),
                     .To = Color::Hex(0x6BAD3D)};
// A steady stream along Forward, where Leaves go off as one burst upwards. The colours are the
// same in both, so change them together.
const Emitter BlownLeaves{.Name = "blown leaves", .Of = Sheets, .Count = 110, .Streams = true, .Radius = 1.9f,
                          .Spread = 82, .Lift = 0.35f, .Speed = {5, 13}, .Life = {1.2f, 2.6f}, .Size = {0.16f, 0.32f},
                          .Drag = 1.3f, .Gravity = 0.22f, .Growth = Curve{{0, 1}, {0.8f, 1}, {1, 0}},
                          .From = Color::Hex(0x85B842), .To = Color::Hex(0x6BAD3D)};
const Emitter Feathers{.Name = "feathers", .Of = Sheets, .Count = 8, .Radius = 1, .Lift = 0.2f, .Speed = {0.4f, 1.8f},
                       .Life = {1.6f, 3}, .Size = {0.07f, 0.15f}, .Drag = 2.5f, .Gravity = 0.05f,
                       .Growth = Curve{{0, 1}, {0.8f, 1}, {1, 0}}, .From = Color::Hex(0xF2F2EE),
                       .To = Color::Hex(0xB8C0CC)};
// Like Stones they collide and shrink away in the last 15% of their life.
const Emitter Splinters{.Name = "splinters", .Of = Lumps, .Count = 34, .Radius = 0.4f, .Spread = 80, .Lift = 0.3f,
                        .Speed = {4, 14}, .Life = {1, 2}, .Size = {0.1f, 0.45f}, .Drag = 0.2f, .Gravity = 1,
                        .Growth = Curve{{0, 1}, {0.85f, 1}, {1, 0}}, .From = Color::Hex(0x8C6140),
                        .To = Color::Hex(0x8C6140), .Collides = true};
// Bluish white at first and then Yellow, with a light of a bluish tint in "power sparks". They
// come over 0.5 s, so it crackles for a while instead of bursting once.
const Emitter PowerSparks{.Name = "sparks", .Of = Sparks, .Count = 80, .Over = 0.5f, .Radius = 0.4f, .Spread = 80,
                          .Speed = {3, 13}, .Life = {0.3f, 0.9f}, .Size = {0.03f, 0.06f}, .Drag = 0.7f, .Gravity = 1.2f,
                          .Growth = Line(1, 0.5f), .Heat = Curve{{0, 8}, {0.6f, 4}, {1, 0}},
                          .From = Color::Hex(0xDDF0FF), .To = Yellow};
const Emitter Puff{.Name = "puff", .Count = 9, .Radius = 0.25f, .Lift = 0.3f, .Speed = {0.5f, 2.4f},
                   .Life = {0.7f, 1.5f}, .Size = {0.35f, 0.6f}, .Drag = 2.2f, .Gravity = -0.04f,
                   .Growth = Swell(0.45f, 0.2f, 2.4f), .Wear = Fray(0.05f, 0.4f, 0.3f), .From = Color::Hex(0xC9C4C0),
                   .To = Color::Hex(0xEDEBE8), .Opacity = 0.9f};

// Lights up "wall burst" for 0.08 s and stands first in it, which puts it on the effect's own
// object; the emitters after it become children.
const Emitter BurstFlash{.Name = "flash", .Of = Sparks, .Count = 1, .Life = {0.08f, 0.08f}, .Size = {4.5f, 4.5f},
                         .Growth = Line(1.3f, 0.8f), .Heat = Curve{{0, 5}, {1, 1}}, .From = Yellow, .To = Yellow};

// ---- giants fight ----

const Emitter GiantRing{.Name = "ring", .Count = 120, .Radius = 3, .Spread = Ring, .Lift = 0.03f, .Speed = {14, 38},
                        .Life = {0.7f, 1.6f}, .Size = {0.9f, 1.8f}, .Drag = 3.4f, .Growth = Swell(0.35f, 0.12f, 2.6f),
                        .Wear = Fray(0, 0.25f, 0.26f), .From = Dust, .To = PaleDust, .Opacity = 0.9f};
const Emitter GiantStones{.Name = "stones", .Of = Lumps, .Count = 60, .Radius = 2.6f, .Spread = 48, .Lift = 0.4f,
                          .Speed = {8, 20}, .Life = {1.4f, 2.8f}, .Size = {0.25f, 0.9f}, .Drag = 0.15f, .Gravity = 1.5f,
                          .Growth = Curve{{0, 1}, {0.85f, 1}, {1, 0}}, .From = Stone, .To = Stone, .Collides = true};
const Emitter Trickle{.Name = "trickle", .Of = Lumps, .Count = 40, .Over = 0.9f, .Radius = 1.4f, .Spread = 120,
                      .Speed = {0.2f, 1.6f}, .Life = {0.8f, 1.6f}, .Size = {0.08f, 0.26f}, .Drag = 0.1f, .Gravity = 1,
                      .From = Stone, .To = Stone};
// Goes on for 0.9 s like Trickle, so stones and dust stop together. With a gravity of 0.25 against
// 1 it hangs behind the stones.
const Emitter TrickleDust{.Name = "dust", .Count = 16, .Over = 0.9f, .Radius = 1.2f, .Speed = {0.3f, 1.4f},
                          .Life = {0.7f, 1.3f}, .Size = {0.3f, 0.7f}, .Drag = 1, .Gravity = 0.25f,
                          .Growth = Line(0.6f, 2.4f), .Wear = Line(0.1f, 0.97f), .From = Dust, .To = PaleDust,
                          .Opacity = 0.7f};
// Runs backwards: the speeds are negative, so sparks that start up to 5.6 m away move inwards, and
// colour and Heat are brightest at the end. The last ones leave at 1.35 s and live up to 0.42 s,
// so the gathering takes 1.77 s.
const Emitter GatherIn{.Name = "gathers", .Of = Sparks, .Count = 230, .Over = 1.35f, .Radius = 5.6f,
                       .Speed = {-17, -11}, .Life = {0.3f, 0.42f}, .Size = {0.05f, 0.1f},
                       .Heat = Curve{{0, 0.5f}, {0.7f, 5}, {1, 7}}, .From = Ember, .To = Yellow};
const Emitter EmberRing{.Name = "ring", .Of = Sparks, .Count = 170, .Radius = 1, .Spread = Ring, .Speed = {22, 30},
                        .Life = {0.22f, 0.4f}, .Size = {0.12f, 0.24f}, .Drag = 2, .Heat = Curve{{0, 8}, {0.6f, 4}, {1, 0}},
                        .From = Yellow, .To = Ember};
// Fire and smoke in one emitter: Heat falls from 1 to 0.2 at 60% of the life, so the same puffs
// burn first and then go sooty.
const Emitter EmberSmoke{.Name = "smoke", .Count = 46, .Radius = 1.4f, .Spread = 110, .Speed = {9, 24},
                         .Life = {0.5f, 1.1f}, .Size = {0.9f, 1.7f}, .Drag = 4.2f, .Gravity = -0.1f,
                         .Growth = Swell(0.4f, 0.14f, 2.1f), .Wear = Fray(0, 0.35f, 0.16f),
                         .Heat = Curve{{0, 1}, {0.25f, 0.7f}, {0.6f, 0.2f}, {1, 0}}, .From = Color::Hex(0x4D3D33), .To = Soot};
// Has a Count and streams, unlike FireTail, because it is an effect of its own and not the tail of
// another emitter.
const Emitter EmberTrail{.Name = "trail", .Count = 46, .Streams = true, .Radius = 0.12f, .Speed = {0, 0.7f},
                         .Life = {0.3f, 0.6f}, .Size = {0.3f, 0.5f}, .Drag = 2, .Gravity = -0.08f,
                         .Growth = Line(1, 1.9f), .Wear = Line(0.1f, 0.97f), .Heat = Curve{{0, 1}, {0.5f, 0.5f}, {1, 0}},
                         .From = Color::Hex(0x4D4542), .To = Color::Hex(0x7A7575), .Opacity = 0.85f};
// Violet, like Ward, and the light of "nullite burst" has the same tint; change the three
// together.
const Emitter NulliteBurst{.Name = "shards", .Of = Sparks, .Count = 90, .Radius = 0.6f, .Spread = 100, .Lift = 0.4f,
                           .Speed = {8, 26}, .Life = {0.25f, 0.7f}, .Size = {0.06f, 0.13f}, .Drag = 1.4f, .Gravity = 0.8f,
                           .Heat = Curve{{0, 7}, {0.6f, 3}, {1, 0}}, .From = Color::Hex(0xB48CFF), .To = Color::Hex(0x7A3CFF)};
const Emitter SmallFire{.Name = "fire", .Count = 14, .Radius = 0.3f, .Spread = 120, .Speed = {4, 12}, .Life = {0.25f, 0.5f},
                        .Size = {0.5f, 0.95f}, .Drag = 5, .Gravity = -0.1f, .Growth = Swell(0.4f, 0.15f, 1.6f),
                        .Wear = Fray(0, 0.35f, 0.2f), .Heat = Curve{{0, 1.1f}, {0.3f, 0.7f}, {0.7f, 0.15f}, {1, 0}},
                        .From = Color::Hex(0x4D3D33), .To = Soot};
// Shared by "ember hit", "ember sparks" and "ember spit". In the second it is alone and so sits on
// the effect's own object.
const Emitter SmallSparks{.Name = "sparks", .Of = Sparks, .Count = 40, .Radius = 0.2f, .Spread = 120, .Speed = {8, 20},
                          .Life = {0.15f, 0.45f}, .Size = {0.05f, 0.09f}, .Drag = 1.5f, .Gravity = 1,
                          .Heat = Curve{{0, 7}, {0.6f, 3}, {1, 0}}, .From = Yellow, .To = Ember};
const Emitter Grazes{.Name = "sparks", .Of = Sparks, .Count = 9, .Radius = 0.04f, .Spread = 75, .Speed = {3, 10},
                     .Life = {0.07f, 0.2f}, .Size = {0.012f, 0.022f}, .Drag = 2, .Gravity = 1,
                     .Heat = Curve{{0, 9}, {0.5f, 4}, {1, 0}}, .From = Yellow, .To = Ember};
const Emitter GrazeFlash{.Name = "glint", .Of = Sparks, .Count = 1, .Life = {0.05f, 0.05f}, .Size = {0.16f, 0.16f},
                         .Heat = Curve{{0, 6}, {1, 2}}, .From = Yellow, .To = Ember};
// A weaker SmallFire: 6 puffs instead of 14, slower, and gone after 0.4 s. Heat and colours are
// the same, so change the two together.
const Emitter SpitFire{.Name = "fire", .Count = 6, .Radius = 0.2f, .Spread = 120, .Speed = {3, 8}, .Life = {0.2f, 0.4f},
                       .Size = {0.35f, 0.6f}, .Drag = 5, .Gravity = -0.1f, .Growth = Swell(0.4f, 0.15f, 1.5f),
                       .Wear = Fray(0, 0.35f, 0.2f), .Heat = Curve{{0, 1.1f}, {0.3f, 0.7f}, {0.7f, 0.15f}, {1, 0}},
                       .From = Color::Hex(0x4D3D33), .To = Soot};
// Shrinks to a fifth of its size but keeps a Heat of 0.5 to the end, so the trail thins out to a
// bright thread.
const Emitter ColdTrail{.Name = "trail", .Of = Sparks, .Count = 44, .Streams = true, .Radius = 0.22f, .Speed = {0, 1.4f},
                        .Life = {0.2f, 0.45f}, .Size = {0.1f, 0.2f}, .Drag = 2, .Growth = Line(1, 0.2f),
                        .Heat = Curve{{0, 4}, {1, 0.5f}}, .From = Color::Hex(0xB8FFF2), .To = Color::Hex(0x4FF0D0)};
const Emitter ColdShards{.Name = "shards", .Of = Sparks, .Count = 30, .Radius = 0.2f, .Spread = 120, .Speed = {5, 15},
                         .Life = {0.2f, 0.5f}, .Size = {0.06f, 0.11f}, .Drag = 1.5f, .Gravity = 0.7f,
                         .Heat = Curve{{0, 6}, {0.6f, 3}, {1, 0}}, .From = Color::Hex(0xB8FFF2), .To = Color::Hex(0x4FF0D0)};
// Has no Heat, unlike ColdShards beside it, and sinks with a gravity of 0.4: the shards glow and
// the slime drops.
const Emitter ColdSlime{.Name = "slime", .Count = 7, .Radius = 0.2f, .Spread = 120, .Speed = {3, 8}, .Life = {0.25f, 0.5f},
                        .Size = {0.2f, 0.45f}, .Drag = 5, .Gravity = 0.4f, .Growth = Swell(0.4f, 0.15f, 1.6f),
                        .Wear = Fray(0, 0.35f, 0.25f), .From = Color::Hex(0x9FE8D8), .To = Color::Hex(0x6FB8AC),
                        .Opacity = 0.9f, .Bulk = 0.4f};
// A smaller LandingRing: speeds of 5 to 13 against 9 to 25, and 46 puffs against 84.
const Emitter StepRing{.Name = "ring", .Count = 46, .Radius = 1, .Spread = Ring, .Lift = 0.06f, .Speed = {5, 13},
                       .Life = {0.5f, 1.1f}, .Size = {0.45f, 0.9f}, .Drag = 4, .Growth = Swell(0.4f, 0.15f, 2.4f),
                       .Wear = Fray(0, 0.25f, 0.3f), .From = Dust, .To = PaleDust, .Opacity = 0.9f};
// Starts 9 m out, where GiantRing starts at 3 m, and runs at up to 56. Puffs of 9 m end at 20.7 m.
const Emitter HandWave{.Name = "wave", .Count = 150, .Radius = 9, .Spread = Ring, .Lift = 0.22f, .Speed = {18, 56},
                       .Life = {1.8f, 3.6f}, .Size = {4.5f, 9}, .Drag = 1.6f, .Growth = Swell(0.3f, 0.12f, 2.3f),
                       .Wear = Fray(0, 0.35f, 0.16f), .From = Dust, .To = PaleDust};
const Emitter HandStones{.Name = "stones", .Of = Lumps, .Count = 70, .Radius = 10, .Spread = 42, .Lift = 0.5f,
                         .Speed = {14, 34}, .Life = {2.5f, 4.5f}, .Size = {0.8f, 2.8f}, .Drag = 0.1f, .Gravity = 1.2f,
                         .From = Concrete, .To = Concrete};
const Emitter Ward{.Name = "ward", .Of = Sparks, .Count = 90, .Radius = 0.5f, .Spread = Ring, .Speed = {9, 12},
                   .Life = {0.22f, 0.34f}, .Size = {0.06f, 0.11f}, .Drag = 2, .Heat = Curve{{0, 6}, {0.7f, 3}, {1, 0}},
                   .From = Color::Hex(0xB48CFF), .To = Color::Hex(0x7A3CFF)};
const Emitter Furnace{.Name = "furnace", .Count = 26, .Streams = true, .Radius = 0.5f, .Spread = 24, .Speed = {2, 5},
                      .Life = {0.4f, 0.9f}, .Size = {0.25f, 0.5f}, .Drag = 1, .Gravity = -0.3f,
                      .Growth = Line(0.8f, 2.2f), .Wear = Fray(0.1f, 0.4f, 0.3f),
                      .Heat = Curve{{0, 1}, {0.35f, 0.55f}, {0.7f, 0.1f}, {1, 0}}, .From = Soot, .To = Color::Hex(0x57504E),
                      .Opacity = 0.9f};
// The recipe points this one down. Lives of at most 0.4 s keep the flame short: even at a speed of
// 7 a puff gets no further than 2.8 m.
const Emitter HeatBelow{.Name = "flames", .Count = 70, .Streams = true, .Radius = 0.12f, .Spread = 25, .Lift = -3,
                        .Speed = {4, 7}, .Life = {0.2f, 0.4f}, .Size = {0.13f, 0.22f}, .Drag = 1.5f,
                        .Growth = Line(1, 1.7f), .Wear = Fray(0, 0.5f, 0.25f),
                        .Heat = Curve{{0, 1.1f}, {0.5f, 0.75f}, {1, 0.3f}}, .From = Soot, .To = Color::Hex(0x57504E)};
// A ring that streams instead of bursting, so it is renewed as long as it plays. Puffs live 0.9 s
// at most, so it dies away within a second after the stream stops.
const Emitter Downwash{.Name = "downwash", .Count = 60, .Streams = true, .Radius = 0.8f, .Spread = Ring, .Lift = 0.08f,
                       .Speed = {4, 9}, .Life = {0.4f, 0.9f}, .Size = {0.2f, 0.45f}, .Drag = 3,
                       .Growth = Swell(0.4f, 0.2f, 2.4f), .Wear = Fray(0.1f, 0.3f, 0.35f), .From = Dust, .To = PaleDust,
                       .Opacity = 0.8f};
const Emitter BulletDust{.Name = "dust", .Count = 7, .Radius = 0.1f, .Spread = 22, .Speed = {2, 7}, .Life = {0.35f, 0.7f},
                         .Size = {0.2f, 0.36f}, .Drag = 3, .Growth = Swell(0.5f, 0.2f, 2.4f),
                         .Wear = Fray(0.05f, 0.35f, 0.3f), .From = Dust, .To = PaleDust};
const Emitter BulletSparks{.Name = "sparks", .Of = Sparks, .Count = 9, .Radius = 0.05f, .Spread = 70, .Speed = {4, 12},
                           .Life = {0.1f, 0.3f}, .Size = {0.014f, 0.026f}, .Gravity = 1, .Heat = Curve{{0, 7}, {1, 0}},
                           .From = Yellow, .To = Ember};
const Emitter AcidFlash{.Name = "muzzle", .Of = Sparks, .Count = 1, .Life = {0.05f, 0.05f}, .Size = {0.75f, 0.75f},
                        .Heat = Curve{{0, 6}, {1, 3}}, .From = Color::Hex(0xE6FF7A), .To = Color::Hex(0xD2FF3C)};
// Smaller than AcidFlash, 0.55 against 0.75, but with a light in its recipe, which the acid one
// lacks.
const Emitter ShotFlash{.Name = "muzzle", .Of = Sparks, .Count = 1, .Life = {0.05f, 0.05f}, .Size = {0.55f, 0.55f},
                        .Heat = Curve{{0, 6}, {1, 3}}, .From = Yellow, .To = Ember};
const Emitter PhotoFlash{.Name = "flash", .Of = Sparks, .Count = 1, .Life = {0.08f, 0.08f}, .Size = {0.8f, 0.8f},
                         .Heat = Curve{{0, 7}, {1, 2}}, .From = Color::Hex(0xF2FCFF), .To = Color::Hex(0xCCF0FF)};
// Used by "ice burst" and by "frozen". In the latter FrostHaze goes on for 3.6 s, while these bits
// are gone after 1.6 s.
const Emitter IceBits{.Name = "ice", .Of = Lumps, .Count = 60, .Radius = 0.35f, .Spread = 110, .Lift = 0.3f,
                      .Speed = {2, 8}, .Life = {0.8f, 1.6f}, .Size = {0.04f, 0.18f}, .Drag = 0.3f, .Gravity = 1.1f,
                      .From = Color::Hex(0xCCF2FF), .To = Color::Hex(0xEBFCFF)};
const Emitter IceDust{.Name = "mist", .Count = 16, .Radius = 0.4f, .Spread = 120, .Speed = {1, 4}, .Life = {0.5f, 1.1f},
                      .Size = {0.3f, 0.6f}, .Drag = 3, .Growth = Swell(0.5f, 0.2f, 2.2f), .Wear = Fray(0.05f, 0.35f, 0.3f),
                      .From = Color::Hex(0xCCF0FF), .To = Color::Hex(0xF2FCFF), .Opacity = 0.7f};
/// Falls off somebody who has frozen through.
const Emitter FrostHaze{.Name = "haze", .Count = 36, .Over = 3.6f, .Radius = 0.4f, .Spread = 120, .Speed = {0.1f, 0.5f},
                        .Life = {0.8f, 1.3f}, .Size = {0.16f, 0.32f}, .Drag = 1, .Gravity = 0.03f,
                        .Growth = Swell(0.5f, 0.3f, 1.8f), .Wear = Fray(0.2f, 0.5f, 0.5f), .From = Color::Hex(0xCCF0FF),
                        .To = Color::Hex(0xF2FCFF), .Opacity = 0.5f};

// clang-format on

// ---- what goes together ----

struct LightOf {
    // Its parts may exceed 1: "explosion" has 8 for red.
    Color Color = Black;  ///< An amount of light.
    // At 0 there is no light: Make then adds no lamp.
    float Range = 0;      ///< Metres.
    // Measured along the recipe's Way, so for an effect that goes Forward it is the distance
    // ahead.
    float Height = 1;
    // Set for recipes whose emitters stream. Make ties such a lamp to the first emitter.
    bool Lasts = false;
};

struct Recipe {
    // Has to view a literal or something that lives as long, since the cache in Effect keeps it as
    // a key.
    std::string_view Name;
    Vec3 Way;  ///< Seen from its object.
    // The order counts: the first one sits on the effect's own object, the others on children of
    // it.
    std::vector<const Emitter*> Emitters;
    LightOf Light;
    const char* Sound = nullptr;  ///< As long as it lasts.
};

const std::vector<Recipe>& Recipes() {
    static const std::vector<Recipe> recipes{
        {"smoke puff", Up, {&Puff}},
        {"landing", Up, {&LandingRing, &LandingCrown, &Stones}},
        {"shards", Forward, {&Shards}},
        {"wall in", Forward, {&WallDust, &WallBits, &Glass}},
        {"wall out", Forward, {&Plume, &WallBits, &BigBits, &Glass}},
        {"wall burst", Forward, {&BurstFlash, &Plume, &WallBits, &BigBits, &BlastSparks}, {{3, 1.7f, 0.8f}, 18, 2.5f}},
        {"paper", Forward, {&Paper}},
        {"storey bursts", Forward, {&StoreyDust, &StoreyBits, &Glass}},
        {"crumbles", Up, {&CrumbleDust, &Crumbs}},
        {"collapse", Up, {&CrushJets, &CrushFront, &StreetWave, &Column, &FallingBits}},
        {"explosion",
         Up,
         {&BallOfLight, &Fireball, &BlackSmoke, &BurningBits, &BlastSparks, &BlastRing},
         {{8, 3.4f, 1.1f}, 24, 1.5f}},
        {"fire", Up, {&Flames, &FireSmoke, &FireSparks}, {{1.5f, 0.62f, 0.2f}, 9, 1, true}},
        {"burning",
         Up,
         {&Flames, &FireSmoke, &FireSparks},
         {{1.5f, 0.62f, 0.2f}, 9, 1, true},
         "sounds/destruction/fire-loop"},
        {"smoke trail", Up, {&WreckSmoke}},
        {"laser hit", Forward, {&LaserSparks, &LaserSmoke, &LaserDrops}, {{0.8f, 0.25f, 0.16f}, 6, 0.3f, true}},
        {"splash", Up, {&SplashJet, &SplashSkirt, &Drops}},
        {"big splash", Up, {&BigJet, &BigSkirt, &Drops}},
        {"spray", Up, {&Spray, &SprayDrops}},
        {"swims", Up, {&SwimFoam, &SwimDrops}},
        {"drips", Up, {&WetDrops}},
        {"surf", Up, {&Surf}},
        {"water jet", Up, {&Jet, &JetRain}},
        {"ice breath", Forward, {&IceMist, &IceShards}},
        {"fire breath", Forward, {&FireBreath}, {{2.2f, 0.9f, 0.3f}, 12, 1, true}},
        {"wind breath", Forward, {&WindBreath}},
        {"gust", Forward, {&GustRing, &GustFront}},
        {"wall drag", -Forward, {&DragSparks, &DragDust, &DragBits}},
        {"turbo", Forward, {&BoostRing}},
        {"wind blast", Forward, {&BlastOfAir, &Vapour}},
        {"blow", Forward, {&HitFlash, &HitStreaks, &HitRing}},
        {"heavy blow", Forward, {&HeavyFlash, &HeavyStreaks, &HeavyRing}},
        {"stamp", Up, {&StampRing}},
        {"leaves", Up, {&Leaves}},
        {"blown leaves", Forward, {&BlownLeaves}},
        {"feathers", Up, {&Feathers}},
        {"splinters", Up, {&Splinters}},
        {"power sparks", Forward, {&PowerSparks}, {{1.4f, 1.7f, 2.2f}, 7, 0.2f}},
        {"giant slam", Up, {&GiantRing, &LandingCrown, &GiantStones}},
        {"trickle", Up, {&Trickle, &TrickleDust}},
        {"ember gathers", Up, {&GatherIn}},
        {"ember blast", Up, {&EmberRing, &EmberSmoke, &BlastSparks}, {{2.4f, 1, 0.35f}, 18, 0.5f}},
        {"ember trail", Up, {&EmberTrail}},
        {"nullite burst", Up, {&NulliteBurst, &Stones}, {{0.25f, 0.12f, 0.6f}, 9, 1}},
        {"ember hit", Up, {&SmallFire, &SmallSparks}, {{0.5f, 0.2f, 0.07f}, 7, 0.5f}},
        {"ember sparks", Up, {&SmallSparks}},
        {"grazed", -Forward, {&Grazes, &GrazeFlash}},
        {"ember spit", Up, {&SpitFire, &SmallSparks}, {{0.4f, 0.16f, 0.06f}, 5, 0.4f}},
        {"cold trail", Up, {&ColdTrail}},
        {"cold hit", Up, {&ColdShards, &ColdSlime}, {{0.1f, 0.5f, 0.42f}, 7, 0.5f}},
        {"giant step", Up, {&StepRing}},
        {"giant hand", Up, {&HandWave, &HandStones}},
        {"ward", Forward, {&Ward}},
        {"furnace", Up, {&Furnace}},
        {"heat below", -Up, {&HeatBelow}},
        {"downwash", Up, {&Downwash}},
        {"bullet", Up, {&BulletDust, &BulletSparks}},
        {"acid flash", Forward, {&AcidFlash}},
        {"shot", Forward, {&ShotFlash}, {{0.7f, 0.5f, 0.2f}, 6, 0.2f}},
        {"photo", Forward, {&PhotoFlash}, {{5, 5.4f, 6}, 12, 0.3f}},
        {"spark of light", Up, {&BallOfLight}, {{8, 6, 4}, 20, 1}},
        {"ice burst", Up, {&IceBits, &IceDust}},
        {"frozen", Up, {&IceBits, &IceDust, &FrostHaze}},
    };
    return recipes;
}

// Builds the object that Effect keeps and others copy. The emitters come first, since a lasting
// lamp looks for the particle system that the first one has put on the effect.
Ref<SceneObject> Make(const Recipe& recipe) {
    const Ref<SceneObject> effect = NewTemplate(std::string(recipe.Name));
    for (const Emitter* emitter : recipe.Emitters) {
        // Compares addresses, not contents. A recipe that named its first emitter once more
        // further down would put both on the effect's own object.
        const bool isFirst = emitter == recipe.Emitters.front();  // who plays or stops that one does it to all
        // The axis comes from the recipe and not from the emitter, so one emitter can serve
        // different ways: BlastSparks go along Forward in "wall burst" and Up in "explosion".
        Add(*emitter, isFirst ? effect : NewObject(emitter->Name, effect))->Shape.Axis = recipe.Way;
    }
    if (recipe.Light.Range > 0) {
        const Ref<SceneObject> lamp = NewObject("light", effect);
        lamp->SetLocalPosition(recipe.Way * recipe.Light.Height);
        const Ref<Light> light = lamp->Add<Light>();
        light->Kind = Light::Shape::Point;
        light->Color = recipe.Light.Color;
        light->Range = recipe.Light.Range;
        const Ref<Flash> flash = lamp->Add<Flash>();
        // A lasting lamp flickers more, by 0.35 against 0.1, and gets the particle system of the
        // first emitter; for a flash Fire isn't set here.
        flash->Lasts = recipe.Light.Lasts;
        flash->Flicker = recipe.Light.Lasts ? 0.35f : 0.1f;
        if (flash->Lasts) flash->Fire = effect->Get<ParticleSystem>();
    }
    // The source sits on the effect itself, beside the first emitter. In the table the sound is
    // what sets "burning" apart from "fire".
    if (recipe.Sound) {
        const Ref<AudioSource> heard = effect->Add<AudioSource>();
        heard->Resource = Resources::Load<Sound>(recipe.Sound);
        // Starts with the object and repeats, which suits effects that stream; a recipe that
        // bursts once would go on sounding after its last particle.
        heard->Loop = heard->PlayWhenEnabled = heard->Positional = true;
        heard->Volume = 1.8f;  // else the air of the city drowns it
        heard->MinDistance = 5;
        heard->MaxDistance = 70;
    }
    return effect;
}

}  // namespace

// Makes an effect at its first use and hands out the same template afterwards. Callers copy it, as
// ThrowDust does with Instantiate, and destroy the copy; whoever changes the result itself changes
// it for later users too.
Ref<SceneObject> Effect(std::string_view name) {
    static std::map<std::string_view, Ref<SceneObject>> made;
    const auto known = made.find(name);
    if (known != made.end()) return known->second;
    const auto recipe = std::ranges::find(Recipes(), name, &Recipe::Name);
    // An unknown name is logged and gives an empty Ref. It isn't remembered, so a further call
    // with it searches and logs again.
    if (recipe == Recipes().end()) {
        Log::Error("there is no effect named ", name);
        return {};
    }
    // The key is the recipe's own name and not the caller's `name`: the map keeps views, and the
    // caller's text may be gone when the next search compares it.
    return made[recipe->Name] = Make(*recipe);
}

// Gives the names in the order of the table without making an effect. The span stays valid, since
// the list is static and isn't changed after the first call.
std::span<const std::string_view> EffectNames() {
    static const std::vector<std::string_view> names = [] {
        std::vector<std::string_view> list;
        for (const Recipe& recipe : Recipes()) list.push_back(recipe.Name);
        return list;
    }();
    return names;
}

}  // namespace content
