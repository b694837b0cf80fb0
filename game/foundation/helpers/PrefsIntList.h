#pragma once
#include "game/Game.h"

#include <span>
#include <string_view>
#include <vector>

namespace game {

/// Lists of whole numbers in the player's preferences.
class PrefsIntList {
public:
    static std::vector<int> GetIntList(std::string_view key);
    static void SetIntList(std::span<const int> list, std::string_view key);
    static void DeleteIntList(std::string_view key);
};

}  // namespace game
