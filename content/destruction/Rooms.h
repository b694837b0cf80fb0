#pragma once
#include "game/destruction/BuildingRoom.h"

#include <vector>

namespace content {

/// What lies behind the walls of the city: 8 m each way or 16 m long, furnished and lit. Their things fly when they
/// break. Made at the first call, which takes a while.
const std::vector<engine::Ref<game::BuildingRoom>>& RoomTemplates();

}  // namespace content
