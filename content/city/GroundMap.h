#pragma once
#include "content/city/CityPlan.h"
#include "engine/render/Texture.h"

namespace content {

/// What surfaces ask about the place where they stand, baked into one picture of the whole city seen from above:
/// red   how much of the sky is seen from the ground there (its root),
/// green light of street lamps (its root),
/// blue  distance to the shore: 0.25 on it, 1 at 260 m in the sea,
/// alpha crowns of trees; from afar they are paint on the ground.
class GroundMap {
public:
    static constexpr int Size = 2048;     ///< Pixels.
    static constexpr float Width = 3584;  ///< Metres, around the middle of the city. City.glsl knows it too.

    static std::shared_ptr<engine::Texture> Bake(std::span<const ChunkPlan> chunks);
};

}  // namespace content
