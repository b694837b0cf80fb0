#pragma once
#include "engine/core/Curve.h"
#include "engine/core/Maths.h"
#include "engine/scene/Resources.h"
#include "game/Game.h"

namespace game {

/// What a camera shake moves: metres, degrees, or both by the same numbers.
enum class ShakeTarget { Position, Rotation, Both };

/// A camera shake that ends: a blow, an explosion.
class ShakeTransformEventData : public DataAsset {
public:
    ShakeTarget target = ShakeTarget::Position;
    float amplitude = 1;
    float frequency = 1;                                            ///< How fast it runs through the noise, per second.
    float duration = 1;                                             ///< Seconds.
    Curve blendOverLifetime{{0, 0, 0, 4 * Pi}, {0.2f, 1}, {1, 0}};  ///< Its strength over 0..1 of them.

    void Init(float newAmplitude, float newFrequency, float newDuration, Curve blend, ShakeTarget newTarget) {
        amplitude = newAmplitude;
        frequency = newFrequency;
        duration = newDuration;
        blendOverLifetime = std::move(blend);
        target = newTarget;
    }
};

/// One that goes on as long as its owner wants: flight, a beam.
class ShakeTransformLoopData : public DataAsset {
public:
    ShakeTarget target = ShakeTarget::Position;
    float amplitude = 1;
    float frequency = 1;
    float inSpeed = 5, outSpeed = 5;  ///< How fast it rises and falls, per second.

    void Init(float newAmplitude, float newFrequency, ShakeTarget newTarget) {
        amplitude = newAmplitude;
        frequency = newFrequency;
        target = newTarget;
    }
};

}  // namespace game
