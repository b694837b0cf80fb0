#pragma once
#include "engine/core/RoutineHandle.h"

namespace content {

engine::Routine BuildStart();       ///< What is seen when the program starts.
engine::Routine BuildMenu();

}  // namespace content
