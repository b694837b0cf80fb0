#pragma once
// Rooms of the laboratory in a line: one walks along z, from door to door. Floors lie at 0.
#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"

#include <span>

namespace content::laboratory {

using engine::Vec2, engine::Vec3;
using modelling::Model, modelling::Solid, modelling::Ink, modelling::Finish;

struct Room {
    float HalfWidth, From, To, High;
};
inline constexpr float DoorWide = 5, DoorHigh = 4.6f;  ///< They slide up.

/// Where machines are kept: in the walls, behind shutters.
struct Niche {
    float Side, At;  ///< Left −1 or right 1; along z.
    const Room* In;
};
inline constexpr float NicheWide = 1.9f, NicheHigh = 2.7f, NicheDeep = 1.7f;

inline constexpr float WallThick = 1.2f;
inline constexpr Ink Frame(0x39414E, Finish::Coat), Guide(0x57E0D2, Finish::Glow), Alarm(0xFF3B28, Finish::Glow),
    Daylight(0xFFF6E4, Finish::Glow), BlueLight(0x5AA8FF, Finish::Glow), ShardInk(0x9CC8E8, Finish::Coat);

Solid Block(Vec3 a, Vec3 b, Ink ink);
/// A wall along z with a stripe, and its niches.
Solid SideWall(const Room& room, float side, std::span<const Niche> niches, Ink ink, Ink stripe);
/// A wall across, with a door in its middle.
Solid DoorWall(float halfWidth, float from, float to, float high, Ink ink);
/// Two such walls back to back, each in the colour of its room, have no backs.
inline bool AwayFromRoom(Vec3 normal, Vec3) { return normal.z > 0.5f; }
inline bool BeforeRoom(Vec3 normal, Vec3) { return normal.z < -0.5f; }
/// With beams, a white lamp that leads on, and coloured ones along both walls.
Solid Ceiling(const Room& room, Ink ink, Ink lamps);
/// The dome under the pupil, and a door for each side in which one comes or goes.
void Dome(Model& t, float radius, bool goesOn, Ink low, Ink high, Ink ribs);
/// Walls have no back: where one opens for the view, one looks in through the others, too, and past them the room seems
/// to go on. `isFirst`: nothing lies before it.
Solid Behind(const Room& room, Ink wall, Ink floor, bool isFirst = false);
void BehindDome(Model& t, bool goesOn, Ink wall, Ink floor);
void Beyond(Model& t);  ///< Black round all rooms: a camera that is pressed into a wall sees no meadow.

}  // namespace content::laboratory
