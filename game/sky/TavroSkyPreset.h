#pragma once
#include "engine/core/Curve.h"
#include "engine/core/Gradient.h"
#include "engine/scene/Resources.h"
#include "game/Game.h"

namespace game {

/// What the sky and its light look like through a day. Curves run over the hour, 0..24, gradients over the day, 0..1.
/// Colours are amounts of light.
class TavroSkyPreset : public DataAsset {
public:
    Curve dayLengthCurve = Curve::Linear(0, 0, 24, 24);  ///< Makes hours of the sky longer or shorter than others.

    // ---- light on the city ----

    Gradient lightGradientColor;  ///< Of the sun, and of the moon at night.
    Curve lightIntensityCurve = Curve::Constant(0);
    Gradient ambientSkyGradientColor, ambientEquatorGradientColor, ambientGroundGradientColor;  ///< From all around.

    // ---- the air ----

    Gradient fogGradientColor;       ///< Fog, and the sky at the horizon.
    Gradient rayleighGradientColor;  ///< The sky straight above,
    Curve rayleighCurve = Curve::Constant(1),
          krCurve = Curve::Constant(8.4f);                                  ///< thicker or thinner than ordinary air;
    Gradient mieGradientColor;                                              ///< the shine around the sun,
    Curve mieCurve = Curve::Constant(1), kmCurve = Curve::Constant(1.25f);  ///< and the haze that makes it.
    Curve scatteringCurve = Curve::Constant(15), sunIntensityCurve = Curve::Constant(3),
          exposureCurve = Curve::Constant(2);  ///< How bright all of that is.

    // ---- clouds, moon and stars ----

    Gradient cloudLightGradientColor, cloudDarkGradientColor;  ///< What looks to the sun, and the rest.
    /// How much it is night, 0..1. The city's lights burn above 0.5.
    Curve nightIntensityCurve = Curve::Constant(0.5f);
    Gradient lampGradientColor;    ///< Light of street lamps,
    Gradient windowGradientColor;  ///< and of lit windows; the opacity says how many of them are lit.
    Gradient moonDiskGradientColor, moonBrightGradientColor;  ///< The moon, and the shine around it.
    Curve moonBrightRangeCurve = Curve::Constant(0.9f);       ///< How far that reaches, 0..1.
    Curve starfieldIntensityCurve = Curve::Constant(0);
};

}  // namespace game
