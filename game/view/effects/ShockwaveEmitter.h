#pragma once
#include "engine/core/Fresh.h"
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <array>
#include <memory>

namespace engine {
class Material;
}

namespace game {

/// Lets waves run through a surface of the world: it tells its material where and when the last five began.
class ShockwaveEmitter : public Component {
public:
    std::shared_ptr<Material> targetRenderer;
    float shockRadius = 6;       ///< Metres that a wave runs,
    float shockDuration = 1.5f;  ///< in so many seconds.
    float shockStrength = 0.4f;

    void TriggerShock(Vec3 worldPos);  ///< Takes the place of the oldest.

private:
    using Shocks = std::array<Vec4, 5>;  // place, seconds of game time
    static Shocks LongAgo() {
        Shocks shocks;
        shocks.fill({0, 0, 0, -10000});
        return shocks;
    }
    void OnFrame() override;

    Fresh<Shocks> _shocks{LongAgo()};
    Fresh<size_t> _next{size_t(0)};
};

}  // namespace game
