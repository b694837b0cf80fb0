#pragma once
#include "engine/scene/Resources.h"
#include "game/Game.h"

namespace game {

/// How hard incidents are and what they earn.
class SideQuestDifficultyData : public DataAsset {};

}  // namespace game
