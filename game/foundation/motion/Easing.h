#pragma once
#include "engine/core/Curve.h"
#include "game/Game.h"

namespace game {

// clang-format off
enum class EaseType {
    Linear,
    EaseInQuad, EaseOutQuad, EaseInOutQuad,
    EaseInCubic, EaseOutCubic, EaseInOutCubic,
    EaseInBack, EaseOutBack, EaseInOutBack,
    EaseInElastic, EaseOutElastic, EaseInOutElastic,
    EaseInBounce, EaseOutBounce, EaseInOutBounce,
};
// clang-format on

/// Ways from 0 to 1 that begin or end gently, swing over, or bounce.
class Easing {
public:
    static const Curve& GetCurve(EaseType type);
    static float Evaluate(EaseType type, float t);  ///< `t` is held within 0..1.
};

}  // namespace game
