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
    static constexpr int Size = 2560;  ///< Pixels.
    // Metres. City.glsl knows them too.
    static constexpr float Width = 4480;
    static constexpr Vec2 Middle{420, -100};  ///< All islands lie within.

    static std::shared_ptr<engine::Texture> Bake(const CityPlan& plan);
};

}  // namespace content
