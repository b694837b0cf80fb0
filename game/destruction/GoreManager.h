#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// Blood, smoke and scratches that violence leaves.
class GoreManager : public Component {
public:
    static inline bool GORE = true;  ///< The player wants to see it.
    static void SmokeImpact(Vec3 position) {}
};

}  // namespace game
