#pragma once
#include "game/Game.h"

namespace game {

/// Leads the hero's cape in a sequence.
class CapeControlMixerBehaviour {
public:
    /// The end of a sequence calms the cape: its clips don't say any more how much it follows him.
    static inline bool SuppressCapeVelocity = false;
};

}  // namespace game
