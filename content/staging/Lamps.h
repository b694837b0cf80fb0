#pragma once
#include "content/staging/Moves.h"

#include <array>
#include <span>
#include <string>

namespace content::staging {

/// A lamp of a film: a cone of light with a soft edge. People take it, and throw its shadows; so do walls and things
/// that are drawn with the shader "Set".
struct Lamp {
    Vec3 Place{0}, At{0};         ///< It shines towards `At`.
    Color Light = engine::White;  ///< As an amount of light.
    float Strength = 1;           ///< At one metre.
    float Cone = 60;              ///< Degrees from edge to edge; 360: a bulb.
    float Soft = 0.25f;           ///< How far it reaches round things: 0 a spot, 0.6 a window.
    float Range = 9;              ///< Metres.
    bool InAir = true;            ///< Its cone is seen in the haze.
};

constexpr int MostLamps = 8, MostShadows = 6;
/// Somebody who throws shadows: balls, each as its middle and its radius.
using Body = std::array<engine::Vec4, 4>;
/// The first `inAir` of them are also seen in the haze. Without any, people take their light from sun and sky alone.
void ShowLamps(std::span<const Lamp> lamps, int inAir, std::span<const Body> people);

}  // namespace content::staging
