#pragma once
#include "engine/core/Enum.h"
#include "game/foundation/helpers/GameUtils.h"

namespace game::EnumExtensions {

/// "HeroLand" becomes "Hero Land".
template <Enumeration E>
std::string ToSpacedString(E value) {
    return GameUtils::AddSpaceBeforeCapital(EnumName(value));
}

}  // namespace game::EnumExtensions
