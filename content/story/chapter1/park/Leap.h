#pragma once
#include "engine/core/Ref.h"

namespace game {
class SuperMutant;
}

namespace content::park {

/// The first time that the mutant leaps at him one only sees it. The second time he can meet it: it is explained, the
/// world slows down, and who strikes too early or too late has lost the fight.
void LetHimMeetLeap(const engine::Ref<game::SuperMutant>& mutant);

}  // namespace content::park
