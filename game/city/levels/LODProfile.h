#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Resources.h"
#include "game/Game.h"

namespace game {

/// At which distances people, cars and planes lose detail.
class LODProfile : public DataAsset {
public:
    /// How long the first three levels are, as shares of the greatest distance.
    Vec4 lodDistances{0.25f};
    float MaxDistance = 100;  ///< Metres.
    float biasOffset = 0;     ///< Added to the option for distances.
    float Radius = 0;         ///< Metres; how far the thing reaches round its place.

    float FADE_DISTANCE() const { return MaxDistance; }
    float SHADER_FADE_DISTANCE() const { return MaxDistance + 100; }
};

}  // namespace game
