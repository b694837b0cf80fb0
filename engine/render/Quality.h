#pragma once
#include "engine/render/Light.h"

namespace engine {

/// What the player may turn down. Changes show in the next frame; setting an unchanged value does nothing.
struct Quality {
    static Quality Current;

    Light::Edge Shadows = Light::Edge::Soft;  ///< The best that any light gets.
    int ShadowSize = 1536;                    ///< Texels along a side of each of the three maps.
    int TextureSize = 0;                      ///< 0: whole, 1: half, 2: a quarter. Of painted patterns too.
    int Anisotropy = 1;                       ///< 1..16.
    float RenderScale = 1;                    ///< Of the 3D picture, 0.25..1.
    float UpscalerScale = 1;                  ///< What the upscaler asks for. The smaller one counts.
    float Finer = 1;                          ///< 1..2, multiplies that one: thin lines stay whole.
    /// Moves with the load; the game gives it in each frame. Multiplies what the others ask for.
    float LoadScale = 1;

    bool operator==(const Quality&) const = default;
};

}  // namespace engine
