#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// A billboard that takes holes before it breaks.
class BillboardDestruction : public Component {
public:
    /// `worldNormal` leads into it. `checkBehind`: what stands right behind it is hit as well.
    void CreateHole(Vec3 worldHitPosition, Vec3 worldNormal, bool checkBehind) {}
};

}  // namespace game
