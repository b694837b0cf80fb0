/*
 * Holds the game's version as one compile-time string for all includers.
 */
#pragma once
#include <string_view>

namespace game {

inline constexpr std::string_view GameVersion = "1.0";

}  // namespace game
