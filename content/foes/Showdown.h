#pragma once
#include "engine/core/Ref.h"

namespace game {
class Swarm;
class VyrnCombatTarget;
}  // namespace game

namespace content::foes {

/// A fight with a giant has music of its own while the hero is near him. His death is a victory: a fanfare, and those
/// who had fled cheer.
void BeginShowdown(const engine::Ref<game::VyrnCombatTarget>& giant);
/// Or with a swarm, until none is left.
void BeginShowdown(const engine::Ref<game::Swarm>& swarm);

/// Its music holds its breath for so many seconds, and begins anew: somebody larger comes.
void HushShowdown(double seconds);

}  // namespace content::foes
