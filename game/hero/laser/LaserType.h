#pragma once

namespace game {

enum class LaserType { Normal, Air, Fire, Freeze, Posion };  ///< Kinds of the hero's beam and breath.

}  // namespace game
