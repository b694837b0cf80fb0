#pragma once
#include "engine/input/Input.h"
#include "game/Game.h"

#include <span>

namespace game {

/// The names of everything that the player can do, and the one table that says what does it on each device.
/// On-screen controls feed the same names.
namespace Controls {

inline constexpr char MoveX[] = "MoveX", MoveY[] = "MoveY";
inline constexpr char LookX[] = "LookX", LookY[] = "LookY";
inline constexpr char Attack[] = "Attack";  ///< Punch.
inline constexpr char Turbo[] = "Turbo";
inline constexpr char Walk[] = "Walk";    ///< Held: he doesn't run.
inline constexpr char Laser[] = "Laser";  ///< The beam in use.
inline constexpr char Lift[] = "Lift";
inline constexpr char Interaction[] = "Interaction";  ///< Talk to people, touch things.
inline constexpr char Hover[] = "Hover";              ///< Take off, land.
inline constexpr char Boost[] = "Boost";              ///< Sprint, fly ahead.
inline constexpr char AutoRun[] = "AutoRun";          ///< Locks the stick ahead with boost held, and frees it.
inline constexpr char HeroMenu[] = "HeroMenu";        ///< The powers.
inline constexpr char Map[] = "Map", Pause[] = "Pause";

inline constexpr char Up[] = "Up", Down[] = "Down", Left[] = "Left", Right[] = "Right";
inline constexpr char Confirm[] = "Confirm", Back[] = "Back";
inline constexpr char NextTip[] = "NextTip";                                    ///< On the loading screen.
inline constexpr char MapX[] = "MapX", MapY[] = "MapY", MapZoom[] = "MapZoom";  ///< On the large map.
inline constexpr char MapPin[] = "MapPin";                                      ///< There, at what lies in its middle.
inline constexpr char TabLeft[] = "TabLeft", TabRight[] = "TabRight";

std::span<const engine::Binding> Table();
bool AnythingPressed();  ///< In this frame: a key, a button, a finger.

}  // namespace Controls

}  // namespace game
