#pragma once
#include "engine/render/Environment.h"
#include "engine/render/Light.h"

namespace content {

using engine::Color, engine::Vec3;

/// Light, air and lamps at one hour of the day. Colours are amounts of light.
struct Daylight {
    const char* Name;
    Vec3 ToSun;  ///< Or to the moon.
    Color Sun;
    Color FromAbove, FromSide, FromBelow;
    Color Horizon, TowardsSun, Zenith;  ///< Far things melt into the first two.
    float FogDensity;                   ///< Per metre, at the ground.
    Color Lamps;
    float LitWindows;  ///< Share of them.
    Color Windows;
    float Exposure, Night;

    static const Daylight Noon, Afternoon, Sunset, Midnight;
    static const Daylight* Find(std::string_view name);

    /// Sets the environment, the sun and the global shader values.
    void Apply(engine::Light& sun) const;
};

}  // namespace content
