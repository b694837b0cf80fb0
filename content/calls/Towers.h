#pragma once
#include "game/destruction/SingleBuilding.h"

namespace content {

constexpr engine::Vec3 NorthSide{117, 0, 29};  ///< Of the first square: its tower.

engine::Ref<game::SingleBuilding> TowerAt(engine::Vec3 place);  ///< The building nearest to it.
engine::Vec3 FootOfTowerAt(engine::Vec3 place);                 ///< Also before anybody looks at the city.

}  // namespace content
