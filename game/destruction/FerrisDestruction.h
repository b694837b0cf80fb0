#pragma once
#include "engine/scene/Component.h"
#include "game/destruction/ICustomCull.h"

namespace game {

/// The wheel on the pier, which breaks down as a whole.
class FerrisDestruction : public Component, public ICustomCull {
public:
    static void ResetAll() {}  ///< Every wheel is whole again.
};

}  // namespace game
