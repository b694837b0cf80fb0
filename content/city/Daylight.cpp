/*
 * Holds four hours of the day as constants and puts one of them into effect. Find turns a name
 * into one of these constants, and Apply writes it to the sun, the current environment and the
 * shaders' global values. The environment and the global values are shared, so the hour applied
 * last holds.
 */
#include "content/city/Daylight.h"

namespace content {

using engine::PropertyId;

// clang-format off
// name, towards the sun, its light
// from above, the side, below
// horizon, added towards the sun, zenith; fog
// lamps; lit windows and their light; exposure, night
constexpr Daylight Daylight::Noon{
    "noon", {-0.27f, 0.72f, -0.62f}, {1.08f, 0.93f, 0.70f},
    {0.27f, 0.39f, 0.58f}, {0.25f, 0.32f, 0.44f}, {0.30f, 0.26f, 0.21f},
    {0.37f, 0.62f, 0.90f}, {0.28f, 0.20f, 0.08f}, {0.035f, 0.19f, 0.62f}, 0.00018f,
    engine::Black, 0, engine::Black, 1, 0};
constexpr Daylight Daylight::Afternoon{
    "afternoon", {-0.78f, 0.50f, -0.38f}, {1.22f, 0.92f, 0.58f},
    {0.25f, 0.36f, 0.56f}, {0.24f, 0.30f, 0.42f}, {0.30f, 0.24f, 0.18f},
    {0.40f, 0.60f, 0.84f}, {0.42f, 0.26f, 0.09f}, {0.035f, 0.17f, 0.56f}, 0.00014f,
    engine::Black, 0, engine::Black, 1, 0};
constexpr Daylight Daylight::Sunset{
    "sunset", {-0.80f, 0.17f, 0.57f}, {2.05f, 0.86f, 0.30f},
    {0.17f, 0.23f, 0.44f}, {0.24f, 0.22f, 0.34f}, {0.19f, 0.13f, 0.12f},
    {0.56f, 0.30f, 0.27f}, {1.05f, 0.36f, 0.04f}, {0.035f, 0.12f, 0.36f}, 0.00016f,
    {0.75f, 0.42f, 0.17f}, 0.30f, {1.0f, 0.60f, 0.25f}, 1, 0.25f};
// Find knows this one as "night"; "midnight" gives null.
constexpr Daylight Daylight::Midnight{
    "night", {-0.35f, 0.62f, -0.60f}, {0.06f, 0.095f, 0.19f},
    {0.02f, 0.038f, 0.095f}, {0.018f, 0.03f, 0.072f}, {0.03f, 0.024f, 0.026f},
    {0.02f, 0.042f, 0.092f}, {0.01f, 0.02f, 0.04f}, {0.002f, 0.006f, 0.024f}, 0.00018f,
    {1.9f, 1.02f, 0.42f}, 0.50f, {1.05f, 0.62f, 0.25f}, 1.5f, 1};

// clang-format on

const Daylight* Daylight::Find(std::string_view name) {
    // Compares the text and not the pointers, and exactly: "noon" is found, "Noon" is not.
    for (const Daylight* daylight : {&Noon, &Afternoon, &Sunset, &Midnight})
        if (daylight->Name == name) return daylight;
    return nullptr;
}

void Daylight::Apply(engine::Light& sun) const {
    // A light shines along its forward direction, so it has to look away from the sun.
    sun.Object()->SetRotation(engine::LookRotation(-ToSun));
    sun.Color = Sun;
    // The colour already holds the amount of light, above 1 at sunset; another intensity would
    // scale it a second time.
    sun.Intensity = 1;

    engine::Environment& air = engine::Environment::Current;
    air.Ambient = engine::Environment::AmbientKind::ThreeColors;
    air.AmbientSky = FromAbove;
    air.AmbientEquator = FromSide;
    air.AmbientGround = FromBelow;
    air.Fog.ColorStart = air.Fog.ColorEnd = Horizon;
    air.Fog.DirectionalColor = TowardsSun;
    // Denser fog ends nearer: with the same falloff, 0.00014 in the afternoon reaches 1.29 times
    // as far as 0.00018 at noon. The density must not be 0.
    air.Fog.DistanceEnd = air.Fog.DistanceFalloff / FogDensity;

    engine::ShaderValues& globals = engine::Shader::Globals();
    static const PropertyId zenith("Zenith"), lamps("LampLight"), lit("LitWindows"), windows("WindowLight"),
        exposure("Exposure"), night("Night");
    globals.Set(zenith, Zenith);
    globals.Set(lamps, Lamps);
    globals.Set(lit, LitWindows);
    globals.Set(windows, Windows);
    globals.Set(exposure, Exposure);
    globals.Set(night, Night);
}

}  // namespace content
