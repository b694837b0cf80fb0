#pragma once
#include "engine/core/Maths.h"
#include "game/foundation/assets/Holders.h"

#include <vector>

namespace game {

/// How something sounds that hits something else.
class CollideSFXData : public DataAsset {
public:
    struct ImpactSFX {
        AudioSelector Impact;
        Vec2 MinVelocity{0};  ///< y is the least speed, squared, in m²/s².
    };

    float Volume = 1;
    std::vector<ImpactSFX> Impacts;  ///< The softest first.
    Vec2 Pitch{0.9f, 1.05f};         ///< From, to; another one each time.
    Vec2 SpacialDistance{1, 50};     ///< Full volume up to x metres, silent from y on.
    float Cooldown = 0.1f;           ///< Seconds until it sounds again.
};

}  // namespace game
