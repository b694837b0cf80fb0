#pragma once
#include "game/Game.h"
#include "engine/scene/Resources.h"

namespace game {

/// How hard incidents are and what they earn.
class SideQuestDifficultyData : public DataAsset {};

}  // namespace game
