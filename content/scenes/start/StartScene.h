#pragma once
#include "engine/core/RoutineHandle.h"

namespace content {

engine::Routine BuildStart();  ///< What is seen when the program starts, up to the main menu.
void AddNetworkWatch();        ///< What the player sees when the network is gone, in every scene from here on.

}  // namespace content
