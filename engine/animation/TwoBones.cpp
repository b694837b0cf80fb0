#include "engine/animation/TwoBones.h"

namespace engine {
namespace {

constexpr float Straightest = 0.9985f;  // of the limb's length: a joint that is never quite straight doesn't snap

/// The angle, in degrees, between sides `a` and `b` of a triangle.
float Corner(float a, float b, float opposite) {
    return glm::degrees(std::acos(std::clamp((a * a + b * b - opposite * opposite) / (2 * a * b), -1.f, 1.f)));
}

}  // namespace

TwoBones TwoBones::Reach(Joint joint, Vec3 root, Vec3 target, float upper, float lower, Vec3 front) {
    Vec3 way = Normalised(target - root);
    if (way == Vec3(0)) way = -Up;
    const float shortest = std::abs(upper - lower) + 0.05f * std::min(upper, lower);
    const float length = std::clamp(glm::length(target - root), shortest, (upper + lower) * Straightest);

    // A limb that points to its own front has no side to bend to: knees then rise, elbows sink.
    front = Normalised(front);
    front += Up * std::max(0.f, glm::dot(way, front) - 0.9f) * 10.f;
    Vec3 x = Normalised(glm::cross(-way, front));
    if (x == Vec3(0)) x = Normalised(glm::cross(-way, std::abs(way.x) < 0.7f ? Vec3(1, 0, 0) : Forward));
    const Quat along = glm::quat_cast(glm::mat3(x, -way, glm::cross(x, -way)));

    const float side = joint == Knee ? 1.f : -1.f;
    return {along * AngleAxis(-side * Corner(upper, length, lower), {1, 0, 0}),
            side * (180 - Corner(upper, lower, length))};
}

}  // namespace engine
