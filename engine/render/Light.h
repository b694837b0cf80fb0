#pragma once
#include "engine/scene/SceneObject.h"

namespace engine {

/// The sun shines along its object's z axis. Point lights light up what is already drawn around them, so they cost only
/// the pixels that they reach.
class Light : public Component {
public:
    enum class Shape : uint8_t { Sun, Point };
    enum class Edge : uint8_t { None, Hard, Soft };

    Shape Kind = Shape::Sun;
    engine::Color Color = White;
    float Intensity = 1;
    float Range = 10;           ///< Metres; point lights only.
    Edge Shadows = Edge::Soft;  ///< The sun only. The quality options may allow less.

    /// The brightest one that is on, the first of equals. None when all are dark.
    static Ref<Light> Sun();
    /// After a building came or went: the shadows of the whole city, which are kept, are drawn anew.
    static void RenewShadows();

private:
    void OnEnabled() override;
    void OnDisabled() override;
};

}  // namespace engine
