/*
 * Works out when two movers on straight courses come closest, and how much that matters.
 */
#include "game/traffic/Encounter.h"

#include <algorithm>

namespace game {

std::optional<Encounter> Encounter::With(Vec3 to, Vec3 speed, Vec3 forward, const Care& care) {
    constexpr float Least = 0.001f;
    if (glm::length(to) > care.Radius) return {};
    const float separation = std::min(care.Separation, care.Radius), pace = SquaredLength(speed);
    // `to` (10, 0, 0) and speed (−5, 0, 0) give 50 / 25 = 2 s, cut to LookAhead. Without relative
    // speed, now is closest.
    const float time = pace > Least ? std::clamp(-glm::dot(to, speed) / pace, 0.f, care.LookAhead) : 0;
    const Vec3 closest = to + speed * time;
    if (glm::length(closest) >= separation) return {};
    return Encounter{closest, 1 - Clamp01(glm::length(closest) / std::max(separation, 0.1f)), glm::dot(to, forward) > 0,
                     glm::dot(to, speed) < 0};
}

}  // namespace game
