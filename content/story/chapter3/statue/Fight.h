#pragma once
#include "content/foes/Fights.h"

namespace content {

/// What goes on where the film at the statue ends: the infant in the same pose, now as a foe, and the wave and the
/// gull that it keeps from falling. They fall when it is beaten.
Fight<game::InfantBoss> PutStatueFight();

}  // namespace content
