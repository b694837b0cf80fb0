#pragma once
#include "engine/platform/Preferences.h"
#include "game/Game.h"

namespace game {

/// Switches in the player's preferences: 1 is on, everything else off.
class PrefsBool {
public:
    static bool Get(std::string_view key, bool missing = false) { return Preferences::Int(key, missing) == 1; }
    static void Set(std::string_view key, bool value) { Preferences::Set(key, int(value)); }  ///< Doesn't flush.
};

}  // namespace game
