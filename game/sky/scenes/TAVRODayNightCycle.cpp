/*
 * Runs a clock and sets sun, sky material and ambient light from it every frame. Everything is
 * read at the same share of the day, and the three sky colours serve as ambient light too, so they
 * match. Sun and material may each be missing.
 */
#include "game/sky/scenes/TAVRODayNightCycle.h"

#include "engine/core/Time.h"
#include "engine/render/Environment.h"

#include <cmath>

namespace game {

void TAVRODayNightCycle::OnFrame() {
    timeOfDay += Time::Delta() * timeScale;
    // Keeps what runs over: 24.5 becomes 0.5.
    if (timeOfDay >= 24) timeOfDay = std::fmod(timeOfDay, 24.f);
    const float day = timeOfDay / 24;

    if (sunLight) {
        // The first angle is -90 degrees at midnight, 0 at 6 h and 90 at noon.
        sunLight->Object()->SetRotation(FromEuler(Clamp01(day) * 360 - 90, -30, 0));
        sunLight->Color = sunLightColor.At(day);
        sunLight->Intensity = sunIntensity.At(day);
    }
    if (skyboxMaterial) {
        static const PropertyId top("Top"), horizon("Horizon"), bottom("Bottom"), disc("SunDisc"), way("SunWay");
        skyboxMaterial->Set(top, topColor.At(day));
        skyboxMaterial->Set(horizon, horizonColor.At(day));
        skyboxMaterial->Set(bottom, bottomColor.At(day));
        skyboxMaterial->Set(disc, sunDiscColor.At(day));
        if (sunLight) skyboxMaterial->Set(way, sunLight->Object()->Forward());
    }
    Environment& air = Environment::Current;
    air.Ambient = Environment::AmbientKind::ThreeColors;
    air.AmbientSky = topColor.At(day);
    air.AmbientEquator = horizonColor.At(day);
    air.AmbientGround = bottomColor.At(day);
}

}  // namespace game
