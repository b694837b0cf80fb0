#pragma once
// One wing of the laboratory: three rooms in a line, from a corner of the eye to its pupil. One walks along z; the
// pupil is in the middle, the floor at 0. Each room is wider, higher and brighter than the one before.
#include "content/rooms/Walls.h"

#include <array>

namespace content::laboratory {

inline constexpr Room Arrival{9, -74, -50, 5.2f}, Tanks{11, -49, -21, 6.8f};
inline constexpr float Hall = 20;  ///< Radius of the last room.
inline constexpr std::array<float, 2> DoorsAt{-49.5f, -20.5f};
inline constexpr float LiftRadius = 4.2f;

inline constexpr std::array<Niche, 8> Niches{{{-1, -63, &Arrival},
                                              {1, -63, &Arrival},
                                              {-1, -55, &Arrival},
                                              {1, -55, &Arrival},
                                              {-1, -42, &Tanks},
                                              {1, -42, &Tanks},
                                              {-1, -31, &Tanks},
                                              {1, -31, &Tanks}}};

void ArrivalHall(Model& t);
void TankHall(Model& t);
void PupilHall(Model& t);
void Ceilings(Model& t);      ///< For themselves: they would darken the rooms below.
void Surroundings(Model& t);  ///< Round everything: what one sees past a wall that opens for the camera.
void DoorLeaf(Model& t);      ///< One sees a little of the next room through it.
void EyeOfDoor(Model& t);     ///< "shut" and "open": of its iris.
/// What is forbidden here is what he needs: to strike, to draw back for a blow, to burn.
void NoBlows(Model& t);
void NoRage(Model& t);
void NoBeams(Model& t);
void Shutter(Model& t);
void Blades(Model& t);  ///< "blade 0" to 7 close the pupil; each slides out.
void Lift(Model& t);

// What breaks: whole, and what is left.
void Tank(Model& t);
void BrokenTank(Model& t);
void EmptyTank(Model& t);  ///< The same, and nobody in it.
void Column(Model& t);
void BrokenColumn(Model& t);
void LightBox(Model& t);  ///< Somebody was looked through: he has two hearts.
void BrokenLightBox(Model& t);

}  // namespace content::laboratory
