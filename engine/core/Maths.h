#pragma once
#include <glm/gtc/quaternion.hpp>

namespace engine {

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Quat = glm::quat;

struct Pose {
    Vec3 Position{0};
    Quat Rotation{1, 0, 0, 0};
};

inline constexpr Vec3 Up{0, 1, 0}, Forward{0, 0, 1};

float Clamp01(float t);
Vec3 Lerp(Vec3 from, Vec3 to, float t);
Quat Slerp(Quat from, Quat to, float t);
Vec3 Normalised(Vec3 v);
Quat FromEuler(Vec3 degrees);
Quat AngleAxis(float degrees, Vec3 axis);
float SquaredDistance(Vec3 a, Vec3 b);

class Random {
public:
    static float Range(float min, float max);  ///< Both ends included.
    static int Range(int min, int end);        ///< Without `end`.
};

}  // namespace engine
