#pragma once
#include "engine/core/Delegate.h"
#include "game/Game.h"

namespace game {

/// Something that hides itself when the whole city is hidden. Known to `GPURendererManager`.
class ICustomCull {
public:
    Delegate<void(bool)> OnCull;  ///< Told whether the city is hidden.

    virtual ~ICustomCull() = default;
};

}  // namespace game
