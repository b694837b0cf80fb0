#pragma once
#include "game/hero/VyrnController.h"

namespace content {

/// The hero of the game, with his soles at `place`.
engine::Ref<game::VyrnController> AddHero(const engine::Pose& place);

}  // namespace content
