#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// Rings that run over the picture from a point of the world, and bend it.
class ScreenShockwaveManager : public DispatchedBehaviour {
public:
    float AdditiveBrightness = 0.5f, AdditiveBlur = 0.5f;  ///< Pulses that come with a ring.

    /// `speed` is in heights of the picture per second. Nothing happens while there are 15 of them.
    void SpawnShockwave(Vec3 worldPos, float speed) {}
};

}  // namespace game
