#pragma once
#include <memory>

#include "engine/animation/StateGraph.h"

namespace content {

/// Which clip the hero shows when; one for all heroes of the run.
std::shared_ptr<const engine::StateGraph> HeroStates();

}  // namespace content
