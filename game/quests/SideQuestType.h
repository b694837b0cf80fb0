#pragma once
#include "game/Game.h"

namespace game {

/// What can happen in the city that needs a hero.
enum class SideQuestType { Crime, StuckBetween, WaterRescue, BuildingFire, PlaneFall, Meteor };

}  // namespace game
