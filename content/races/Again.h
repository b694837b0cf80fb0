#pragma once
#include "engine/core/Ref.h"

namespace game {
class TraversalChallengeManager;
}

namespace content {

/// Who misses a gate begins again at once, and who arrives can go on to the next level: one key for both.
void PutRaceAgain(const engine::Ref<game::TraversalChallengeManager>& races);

}  // namespace content
