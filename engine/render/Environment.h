#pragma once
// Light and air around everything. Each camera reads it when its turn comes: change it in `Camera::OnBeforeRender` and
// set it back in `OnAfterRender`, and only that camera sees the difference.
#include "engine/render/Material.h"

namespace engine {

/// Fog thickens with the way through it and thins out with height. Surfaces read its colours as shader properties of
/// the same names ("FogColorStart"), so a material may have its own.
struct Fog {
    bool On = true;
    Color ColorStart, ColorEnd;                    ///< Of thin and of thick fog.
    float ColorDuo = 0;                            ///< How much of the second colour there is, 0..1.
    float DistanceStart = 0, DistanceEnd = 16667;  ///< Metres; full fog at the end.
    float DistanceFalloff = 3;                     ///< How early most of it is reached.
    Color DirectionalColor = Black;                ///< Added towards the sun,
    Vec3 Direction{0};                             ///< or that way; it may lead below the horizon.
    float DirectionalIntensity = 1, DirectionalFalloff = 8;
    float HeightStart = 0, HeightEnd = 900;  ///< Metres; between them it thins out.
    float HeightFalloff = 3;
    float HeightFadeOffset = 0;  ///< Metres by which the thinning begins later.
    float LayersMode = 0;        ///< 0: height thins the distance fog. 1: a layer of its own lies below.
};

struct Environment {
    static Environment Current;  ///< Outlives scenes.

    /// Light from the sky, the side and the ground, linear like every light. Flat: the first one alone.
    enum class AmbientKind : uint8_t { Flat, ThreeColors } Ambient = AmbientKind::ThreeColors;
    Color AmbientSky{0.27f, 0.39f, 0.58f}, AmbientEquator{0.25f, 0.32f, 0.44f}, AmbientGround{0.30f, 0.26f, 0.21f};
    engine::Fog Fog;

    std::shared_ptr<Material> Sky;              ///< Fills what nothing else covers. None: the camera's background.
    std::shared_ptr<const Texture> Reflection;  ///< A cube that shiny things mirror, shader property "Reflection".

    float ShadowDistance = 2000;  ///< Metres; 0: no shadows.
    /// A square that holds all that stands still, on the ground: centre and half a side. The shadows of far things are
    /// then drawn once for the whole of it, and not again whenever the camera has come some way. 0: unknown.
    Vec3 World{0};
};

}  // namespace engine
