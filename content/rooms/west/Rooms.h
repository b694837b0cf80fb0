#pragma once
// The other wing, in which a child has hidden: a corridor, the reception, a nursery, the hall below the pupil, and a
// long quiet room behind it. One walks along z, from one corner of the eye almost to the other.
#include "content/rooms/Walls.h"

#include <array>

namespace content::laboratory::west {

inline constexpr Room Corridor{5, -74, -63, 5.0f}, Reception{10, -62, -44, 5.4f}, Nursery{12, -43, -21, 6.8f},
    Quiet{8, 21, 52, 6.2f};
inline constexpr float Hall = 20;          ///< Radius.
inline constexpr float Entrance = -62.5f;  ///< Its door doesn't slide.
inline constexpr std::array<float, 3> DoorsAt{-43.5f, -20.5f, 20.5f};
inline constexpr std::array<Niche, 4> Niches{
    {{-1, -57, &Reception}, {1, -57, &Reception}, {-1, -49, &Reception}, {1, -49, &Reception}}};

/// Where violet grows round machines, where turrets land in the hall, and where the cots stand.
inline constexpr std::array<Vec2, 3> FrostPlaces{{{-6, -37.5f}, {6.5f, -32}, {-5, -26}}};
inline constexpr std::array<Vec2, 2> TurretPlaces{{{-9, 9.5f}, {9, 9.5f}}};
inline constexpr std::array<Vec2, 6> CotPlaces{
    {{-10.4f, -40.6f}, {-10.4f, -31.6f}, {-10.4f, -28.2f}, {10.4f, -39.4f}, {10.4f, -36}, {10.4f, -25.4f}}};

void Walls(Model& t);       ///< With their floors.
void Chalk(Model& t);       ///< A child has drawn on them.
void Cots(Model& t);        ///< And what hangs over them, in the middle of its swing.
void Ceilings(Model& t);    ///< For themselves: they would darken the rooms below.
void Footprints(Model& t);  ///< Of two small feet, all the way.
void Surroundings(Model& t);
void LastLight(Model& t);  ///< Behind the last threshold.

/// Of a small foot; degrees on the compass.
Solid Print(Vec3 at, float turn);
/// Violet grows where something hung for long. `broken`: what share of its height is left.
Solid Crystals(Vec3 at, float size, int seed, float broken = 1);

// What breaks: whole, and what is left.
void Frost(Model& t);
void BrokenFrost(Model& t);
void TwoHearts(Model& t);  ///< A light box: somebody large holds somebody small.
void Shell(Model& t);      ///< In the shape of somebody; "arm left" and "arm right" can rise.
void BrokenShell(Model& t);
void Hook(Model& t);  ///< Of a crane, and its cable up to the dome.

}  // namespace content::laboratory::west
