/*
 * Turns one table of hours into the sky preset for a whole day. Colors and Amounts walk through
 * the table and make a gradient or a curve from one field, with a key for each row and a closing
 * one for midnight. Clouds and moon have no fields of their own: their colours are mixed from the
 * others. So a change to one row shifts light, air, lamps, windows, clouds and moon together at
 * that hour.
 */
#include "content/sky/Hours.h"

#include <algorithm>

namespace content {

namespace {

using engine::Color, engine::Curve, engine::Gradient;

/// Light, air and lamps at one hour. Colours are amounts of light.
struct Hour {
    // In hours from 0 to 24. The rows stand in rising order and the first is at 0, which the
    // closing key for midnight relies on.
    float At;
    Color Sun;                     ///< Or the moon, both at full strength,
    // It is 0 at 6 and at 18, where one light takes over from the other. Between 5.6 and 6 the
    // colour goes from blue to orange while the strength sinks from 0.08 to 0, so the change
    // hardly shows.
    float Strength;                ///< which they don't have near the horizon.
    Color Above, Side, Below;      ///< Light from there.
    // As amounts of light, these may pass 1: Shine has 1.08 of red at 17.7.
    Color Horizon, Shine, Zenith;  ///< The sky: far things melt into the first, the second lies around the sun.
    Color Lamps;                   ///< Light of those in the streets,
    Color Windows;                 ///< and of lit ones; how many of them are lit.
    // Both run from 0 to 1, but not in step: at 17.1 Night is already 0.53 while Stars is still 0.
    float Night, Stars;
};

constexpr Color Off{0, 0, 0}, Lamp{1.9f, 1.02f, 0.42f}, Moon{0.133f, 0.211f, 0.422f};
// Windows keeps the share of lit ones in its alpha, so Dark spells out an alpha of 0 and the rows
// give Lit theirs, from 0.06 at 7 to 0.55 at 19.2.
constexpr Color Dark{0, 0, 0, 0}, Lit{1.05f, 0.62f, 0.25f};

// clang-format off
constexpr Hour Table[] = {
    {0,    Moon, 0.45f,                     {0.020f, 0.038f, 0.095f}, {0.018f, 0.030f, 0.072f}, {0.030f, 0.024f, 0.026f},
           {0.020f, 0.042f, 0.092f}, {0.000f, 0.000f, 0.000f}, {0.002f, 0.006f, 0.024f}, Lamp, Lit.WithAlpha(0.42f), 1, 1},
    {4,    Moon, 0.45f,                     {0.020f, 0.038f, 0.095f}, {0.018f, 0.030f, 0.072f}, {0.030f, 0.024f, 0.026f},
           {0.022f, 0.045f, 0.098f}, {0.010f, 0.010f, 0.020f}, {0.002f, 0.007f, 0.027f}, Lamp, Lit.WithAlpha(0.16f), 1, 1},
    {5,    Moon, 0.30f,                     {0.035f, 0.060f, 0.150f}, {0.040f, 0.048f, 0.110f}, {0.040f, 0.034f, 0.040f},
           {0.120f, 0.105f, 0.190f}, {0.260f, 0.080f, 0.070f}, {0.008f, 0.026f, 0.105f}, Lamp, Lit.WithAlpha(0.20f), 0.92f, 0.75f},
    {5.6f, {0.2f, 0.25f, 0.45f}, 0.08f,     {0.070f, 0.100f, 0.250f}, {0.100f, 0.095f, 0.190f}, {0.070f, 0.055f, 0.070f},
           {0.300f, 0.190f, 0.250f}, {0.650f, 0.220f, 0.090f}, {0.018f, 0.055f, 0.210f}, Lamp * 0.7f, Lit.WithAlpha(0.24f), 0.75f, 0.3f},
    {6,    {1.9f, 0.78f, 0.36f}, 0,         {0.120f, 0.165f, 0.370f}, {0.180f, 0.165f, 0.290f}, {0.130f, 0.095f, 0.100f},
           {0.500f, 0.310f, 0.330f}, {1.000f, 0.370f, 0.080f}, {0.028f, 0.095f, 0.320f}, Lamp * 0.4f, Lit.WithAlpha(0.22f), 0.51f, 0.05f},
    {7,    {1.9f, 0.95f, 0.48f}, 0.85f,     {0.180f, 0.245f, 0.460f}, {0.240f, 0.230f, 0.350f}, {0.210f, 0.155f, 0.130f},
           {0.540f, 0.440f, 0.470f}, {0.800f, 0.340f, 0.090f}, {0.033f, 0.140f, 0.430f}, Off, Lit.WithAlpha(0.06f), 0.15f, 0},
    {8.5f, {1.45f, 1.02f, 0.66f}, 1,        {0.235f, 0.330f, 0.530f}, {0.245f, 0.290f, 0.410f}, {0.290f, 0.235f, 0.180f},
           {0.440f, 0.590f, 0.790f}, {0.500f, 0.280f, 0.100f}, {0.035f, 0.170f, 0.550f}, Off, Dark, 0, 0},
    {12,   {1.08f, 0.93f, 0.70f}, 1,        {0.270f, 0.390f, 0.580f}, {0.250f, 0.320f, 0.440f}, {0.300f, 0.260f, 0.210f},
           {0.370f, 0.620f, 0.900f}, {0.280f, 0.200f, 0.080f}, {0.035f, 0.190f, 0.620f}, Off, Dark, 0, 0},
    {15,   {1.22f, 0.92f, 0.58f}, 1,        {0.250f, 0.360f, 0.560f}, {0.240f, 0.300f, 0.420f}, {0.300f, 0.240f, 0.180f},
           {0.400f, 0.600f, 0.840f}, {0.420f, 0.260f, 0.090f}, {0.035f, 0.170f, 0.560f}, Off, Dark, 0, 0},
    {16.3f,{1.75f, 0.98f, 0.46f}, 1,        {0.215f, 0.300f, 0.510f}, {0.245f, 0.265f, 0.390f}, {0.260f, 0.185f, 0.150f},
           {0.500f, 0.460f, 0.540f}, {0.780f, 0.330f, 0.070f}, {0.035f, 0.150f, 0.460f}, Off, Lit.WithAlpha(0.10f), 0.2f, 0},
    {17.1f,{2.05f, 0.86f, 0.30f}, 1,        {0.170f, 0.230f, 0.440f}, {0.240f, 0.220f, 0.340f}, {0.190f, 0.130f, 0.120f},
           {0.560f, 0.300f, 0.270f}, {1.050f, 0.360f, 0.040f}, {0.035f, 0.120f, 0.360f}, Lamp * 0.4f, Lit.WithAlpha(0.30f), 0.53f, 0},
    {17.7f,{2.00f, 0.62f, 0.18f}, 0.42f,    {0.110f, 0.150f, 0.340f}, {0.190f, 0.155f, 0.270f}, {0.130f, 0.085f, 0.090f},
           {0.470f, 0.210f, 0.230f}, {1.080f, 0.300f, 0.035f}, {0.024f, 0.080f, 0.275f}, Lamp * 0.7f, Lit.WithAlpha(0.40f), 0.66f, 0.08f},
    {18,   {1.90f, 0.55f, 0.16f}, 0,        {0.085f, 0.120f, 0.290f}, {0.150f, 0.122f, 0.228f}, {0.100f, 0.068f, 0.075f},
           {0.370f, 0.175f, 0.220f}, {0.920f, 0.250f, 0.040f}, {0.018f, 0.062f, 0.230f}, Lamp * 0.8f, Lit.WithAlpha(0.45f), 0.73f, 0.2f},
    {18.5f,{0.2f, 0.25f, 0.45f}, 0.08f,     {0.058f, 0.083f, 0.215f}, {0.090f, 0.080f, 0.170f}, {0.062f, 0.046f, 0.055f},
           {0.260f, 0.140f, 0.210f}, {0.700f, 0.190f, 0.050f}, {0.013f, 0.046f, 0.180f}, Lamp * 0.9f, Lit.WithAlpha(0.50f), 0.8f, 0.35f},
    {19.2f,Moon, 0.30f,                     {0.032f, 0.055f, 0.140f}, {0.036f, 0.045f, 0.105f}, {0.036f, 0.030f, 0.034f},
           {0.070f, 0.075f, 0.150f}, {0.200f, 0.060f, 0.050f}, {0.005f, 0.018f, 0.075f}, Lamp, Lit.WithAlpha(0.55f), 0.95f, 0.8f},
    {20.5f,Moon, 0.45f,                     {0.020f, 0.038f, 0.095f}, {0.018f, 0.030f, 0.072f}, {0.030f, 0.024f, 0.026f},
           {0.020f, 0.042f, 0.092f}, {0.010f, 0.010f, 0.020f}, {0.002f, 0.006f, 0.024f}, Lamp, Lit.WithAlpha(0.52f), 1, 1},
};
// clang-format on

/// Through all hours; the day ends as it began.
template <class Value>
Gradient Colors(Value value) {
    std::vector<Gradient::ColorKey> keys;
    // A gradient runs from 0 to 1, so hours are divided by 24: 6 becomes 0.25 and 18 becomes 0.75.
    for (const Hour& hour : Table) keys.push_back({hour.At / 24, value(hour)});
    // Without this key nothing would lead from the last row, at 20.5, back to the first. The share
    // of lit windows now goes from 0.52 there to 0.42 at midnight, which is where the next day
    // starts.
    keys.push_back({1, value(Table[0])});
    return Gradient(std::move(keys));
}
// A pointer to a field fits the template as well, but a plain function wins over a template that
// fits equally. The lambda inside fits only the template, so the call does not come back here.
Gradient Colors(Color Hour::*field) {
    return Colors([field](const Hour& hour) { return hour.*field; });
}
// Unlike the gradients, curves have their keys in hours, so the closing one is at 24 and not at 1.
Curve Amounts(float Hour::*field) {
    std::vector<Curve::Key> keys;
    for (const Hour& hour : Table) keys.push_back({hour.At, hour.*field});
    keys.push_back({24, Table[0].*field});
    return Curve(std::move(keys));
}

}  // namespace

std::shared_ptr<game::TavroSkyPreset> Hours() {
    const auto preset = std::make_shared<game::TavroSkyPreset>();
    preset->Name = "hours";
    preset->lightGradientColor = Colors(&Hour::Sun);
    preset->lightIntensityCurve = Amounts(&Hour::Strength);
    preset->ambientSkyGradientColor = Colors(&Hour::Above);
    preset->ambientEquatorGradientColor = Colors(&Hour::Side);
    preset->ambientGroundGradientColor = Colors(&Hour::Below);
    preset->fogGradientColor = Colors(&Hour::Horizon);
    preset->rayleighGradientColor = Colors(&Hour::Zenith);
    preset->mieGradientColor = Colors(&Hour::Shine);
    preset->lampGradientColor = Colors(&Hour::Lamps);
    preset->windowGradientColor = Colors(&Hour::Windows);
    preset->nightIntensityCurve = Amounts(&Hour::Night);
    preset->starfieldIntensityCurve = Amounts(&Hour::Stars);

    // The bright side of clouds is mostly sunlight, weighed by its strength, so it fades as the
    // sun goes down. Red at noon is 1.08 * 0.72 + 0.27 * 0.7 + 0.28 * 0.1, about 0.99; at midnight
    // it is about 0.06. Alpha is set last, whatever the sum has made of it.
    preset->cloudLightGradientColor = Colors([](const Hour& hour) {
        return (hour.Sun * (hour.Strength * 0.72f) + hour.Above * 0.7f + hour.Shine * 0.1f).WithAlpha(1);
    });
    // The shaded side gets no sun, just light from above and from the horizon: red at noon is 0.27
    // * 0.75 + 0.37 * 0.45, about 0.37.
    preset->cloudDarkGradientColor =
        Colors([](const Hour& hour) { return (hour.Above * 0.75f + hour.Horizon * 0.45f).WithAlpha(1); });
    // The disk goes by Night and the glow below by Stars, so in the evening the disk shows first:
    // at 17.1 it has 0.53 of its colour and the glow none.
    preset->moonDiskGradientColor = Colors([](const Hour& hour) { return Color{1.1f, 1.15f, 1.25f} * hour.Night; });
    preset->moonBrightGradientColor = Colors([](const Hour& hour) { return Color{0.10f, 0.16f, 0.28f} * hour.Stars; });
    preset->moonBrightRangeCurve = Curve::Constant(0.25f);
    return preset;
}

}  // namespace content
