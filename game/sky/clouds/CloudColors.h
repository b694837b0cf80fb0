#pragma once
#include "engine/render/ShaderValues.h"
#include "game/Game.h"

namespace game {

/// What the game tells all shaders that paint clouds.
struct CloudColors {
    static inline const PropertyId LIGHT_COLOR = "CloudLight",
                                   DARK_COLOR = "CloudDark";  ///< Towards the sun, and away.
    static inline const PropertyId Light = "CloudSunlight",
                                   Lightning = "CloudLightning";              ///< Strengths; the second one 0 or 1.
    static inline const PropertyId Coverage = "CloudCoverage";                ///< Above and at the horizon.
    static inline const PropertyId Offset = "CloudOffset", Sun = "CloudSun";  ///< In the layer's picture.
    static inline const PropertyId Opacity = "CloudOpacity";
};

}  // namespace game
