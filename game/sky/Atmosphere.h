#pragma once
#include "engine/core/Maths.h"
#include "game/Game.h"

namespace game {

/// How the air scatters sunlight, as factors of what ordinary air does. Worked out once a frame in place of each pixel.
struct Atmosphere {
    float Rayleigh = 1, RayleighFactor = 8.4f;  ///< The air itself, which is blue.
    float Mie = 1, MieFactor = 1.25f;           ///< The haze in it, which shines around the sun.
    float Scattering = 15, SunIntensity = 3, Exposure = 2;

    Vec3 Zenith() const { return Share(RayleighCoefficients, {Rayleigh, RayleighFactor}, {1, 8.4f}); }
    Vec3 Glow() const { return Share(MieCoefficients, {Mie, MieFactor}, {1, 1.25f}); }

private:
    static constexpr Vec3 RayleighCoefficients{0.00519673f, 0.0121427f, 0.0296453f};
    static constexpr Vec3 MieCoefficients{0.005721017f, 0.004451339f, 0.003146905f};

    /// What is scattered towards the eye, less what is lost on the way. x: how much air, y: how far through it.
    static Vec3 Scattered(Vec3 coefficients, Vec2 air) {
        const Vec3 perWay = coefficients * air.x;
        return perWay * (1.f - glm::exp(-perWay * air.y));
    }
    Vec3 Share(Vec3 coefficients, Vec2 air, Vec2 ordinary) const {
        constexpr float OrdinaryLight = 15 * 3 * 2;
        return Scattered(coefficients, air) / Scattered(coefficients, ordinary) *
               (Scattering * SunIntensity * Exposure / OrdinaryLight);
    }
};

}  // namespace game
