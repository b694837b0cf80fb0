#pragma once
#include "engine/animation/StateGraph.h"

namespace content {

/// What people in the street can do, by the names that the game asks for. Legs are their own (`Stride`) wherever they
/// stand or walk.
const std::shared_ptr<const engine::StateGraph>& TownStates();

}  // namespace content
