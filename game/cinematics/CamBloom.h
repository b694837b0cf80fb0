#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/Game.h"

namespace game {

/// Lets a sequence decide how bright things shine.
class CamBloom : public Component, public OnlyOne<CamBloom> {
public:
    static inline bool IsOverriding = false;  ///< A sequence does.

    void SetAvailable(bool available) {}  ///< By the player's options.
};

}  // namespace game
