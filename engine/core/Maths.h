#pragma once
// Vectors, rotations, poses and colours, in metres, seconds and degrees. x is right, y up, z forward: left-handed.
#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

namespace engine {

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Int2 = glm::ivec2;
using Int3 = glm::ivec3;
using Quat = glm::quat;
using Mat3 = glm::mat3;
using Mat4 = glm::mat4;

inline constexpr Vec3 Right{1, 0, 0}, Up{0, 1, 0}, Forward{0, 0, 1};
inline constexpr float Pi = 3.14159265358979f;

// ---- numbers ----

constexpr float Radians(float degrees) { return degrees * (Pi / 180); }
constexpr float Degrees(float radians) { return radians * (180 / Pi); }

/// Everything that is no number counts as 0 here.
constexpr float Clamp01(float t) { return t >= 1 ? 1.f : t > 0 ? t : 0.f; }
constexpr float LerpUnclamped(float from, float to, float t) { return from + (to - from) * t; }
constexpr float Lerp(float from, float to, float t) { return t >= 1 ? to : LerpUnclamped(from, to, Clamp01(t)); }
/// Where `value` lies on the way, 0..1; 0 when there is no way.
constexpr float InverseLerp(float from, float to, float value) {
    return from == to ? 0 : Clamp01((value - from) / (to - from));
}
/// Like Lerp, leaving and arriving gently.
float SmoothStep(float from, float to, float t);
float MoveTowards(float from, float to, float maxStep);
bool Approximately(float a, float b);

float Repeat(float t, float length);    ///< Runs 0 → length again and again; also for negative `t`.
float PingPong(float t, float length);  ///< Runs 0 → length → 0.

/// The whole number towards zero, for any input: the nearest int when it doesn't fit, 0 for what is no number.
/// Every conversion from float to int goes through here.
int ToInt(double value);
double Round(double value);  ///< A half goes to the even neighbour, here and everywhere.
int RoundToInt(double value);
int FloorToInt(double value);
int CeilToInt(double value);

// ---- angles, in degrees ----

float DeltaAngle(float from, float to);  ///< The shorter way, -180..180.
float MoveTowardsAngle(float from, float to, float maxStep);

// ---- vectors ----

/// Zero when the length is 1e-5 or less.
Vec2 Normalised(Vec2 v);
Vec3 Normalised(Vec3 v);
inline float Distance(Vec3 a, Vec3 b) { return glm::distance(a, b); }
inline float SquaredDistance(Vec3 a, Vec3 b) { return glm::dot(a - b, a - b); }
inline float SquaredLength(Vec3 v) { return glm::dot(v, v); }
inline bool IsFinite(Vec3 v) { return SquaredLength(v * 0.f) == 0; }
bool Approximately(Vec2 a, Vec2 b);
bool Approximately(Vec3 a, Vec3 b);

inline Vec2 LerpUnclamped(Vec2 from, Vec2 to, float t) { return from + (to - from) * t; }
inline Vec3 LerpUnclamped(Vec3 from, Vec3 to, float t) { return from + (to - from) * t; }
inline Vec2 Lerp(Vec2 from, Vec2 to, float t) { return t >= 1 ? to : LerpUnclamped(from, to, Clamp01(t)); }
inline Vec3 Lerp(Vec3 from, Vec3 to, float t) { return t >= 1 ? to : LerpUnclamped(from, to, Clamp01(t)); }
Vec3 Slerp(Vec3 from, Vec3 to, float t);  ///< Turns the direction, and eases the length.
Vec2 MoveTowards(Vec2 from, Vec2 to, float maxStep);
Vec3 MoveTowards(Vec3 from, Vec3 to, float maxStep);
Vec3 RotateTowards(Vec3 from, Vec3 to, float maxDegrees, float maxLengthStep = 0);
Vec3 ClampLength(Vec3 v, float maxLength);

float Angle(Vec3 a, Vec3 b);  ///< 0..180; 0 when one of them has no length.
float SignedAngle(Vec3 from, Vec3 to,
                  Vec3 axis);  ///< -180..180, positive when it turns about `axis` as Euler angles do.
Vec3 Project(Vec3 v, Vec3 onto);
Vec3 ProjectOnPlane(Vec3 v, Vec3 normal);  ///< The normal may have any length.

// ---- rotations ----

inline constexpr Quat NoRotation{1, 0, 0, 0};

/// First about z, then x, then y.
Quat FromEuler(Vec3 degrees);
inline Quat FromEuler(float x, float y, float z) { return FromEuler(Vec3(x, y, z)); }
Vec3 ToEuler(Quat rotation);  ///< 0..360 each.
Quat AngleAxis(float degrees, Vec3 axis);
/// Turns z to `forward` with y as near to `up` as can be. No rotation when `forward` is zero.
Quat LookRotation(Vec3 forward, Vec3 up = Up);
Quat FromTo(Vec3 from, Vec3 to);  ///< The shortest turn between two directions.
Quat Normalised(Quat rotation);   ///< No rotation when there is nothing to normalise.
inline Quat Inverse(Quat unit) { return glm::conjugate(unit); }
float Angle(Quat a, Quat b);  ///< 0..180.
Quat SlerpUnclamped(Quat from, Quat to, float t);
Quat Slerp(Quat from, Quat to, float t);
Quat Lerp(Quat from, Quat to, float t);  ///< Cheaper than Slerp, and faster in the middle of the way.
Quat RotateTowards(Quat from, Quat to, float maxDegrees);
bool Approximately(Quat a, Quat b);  ///< The same turn, whatever the signs.

// ---- poses and matrices ----

/// A place in the world or in a parent.
struct Pose {
    Vec3 Position{0};
    Quat Rotation{1, 0, 0, 0};

    Vec3 ToWorld(Vec3 point) const { return Position + Rotation * point; }
    Vec3 ToLocal(Vec3 point) const { return Inverse(Rotation) * (point - Position); }
    /// `child` is given in this pose; the result in whatever this pose is given in.
    Pose operator*(const Pose& child) const { return {ToWorld(child.Position), Rotation * child.Rotation}; }
    bool operator==(const Pose&) const = default;
};
Pose Inverse(const Pose& pose);
Pose Lerp(const Pose& from, const Pose& to, float t);

Mat4 ToMatrix(const Pose& pose, Vec3 scale = Vec3(1));
Pose PoseOf(const Mat4& matrix);   ///< Without its scale.
Vec3 ScaleOf(const Mat4& matrix);  ///< Lengths of the three axes.
inline Vec3 TransformPoint(const Mat4& m, Vec3 point) { return Vec3(m * Vec4(point, 1)); }
inline Vec3 TransformVector(const Mat4& m, Vec3 vector) { return Mat3(m) * vector; }

// ---- colours ----

/// Red, green, blue as content gives them (sRGB, above 1 for what glows) and opacity.
struct Color {
    float r = 0, g = 0, b = 0, a = 1;

    constexpr operator Vec4() const { return {r, g, b, a}; }
    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    bool operator==(const Color&) const = default;

    static constexpr Color From(Vec4 v) { return {v.x, v.y, v.z, v.w}; }
    /// 0xRRGGBB.
    static constexpr Color Hex(uint32_t rgb, float alpha = 1) {
        return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, alpha};
    }
    static Color FromHsv(float hue, float saturation, float value, float alpha = 1);  ///< All 0..1.
    Vec3 ToHsv() const;
    Color ToLinear() const;  ///< For adding up light; the opacity stays.
    Color ToSrgb() const;
};
constexpr Color operator*(Color c, float by) { return {c.r * by, c.g * by, c.b * by, c.a * by}; }
constexpr Color operator*(Color c, Color by) { return {c.r * by.r, c.g * by.g, c.b * by.b, c.a * by.a}; }
constexpr Color operator+(Color c, Color d) { return {c.r + d.r, c.g + d.g, c.b + d.b, c.a + d.a}; }
constexpr Color operator-(Color c, Color d) { return {c.r - d.r, c.g - d.g, c.b - d.b, c.a - d.a}; }
Color Lerp(Color from, Color to, float t);

inline constexpr Color White{1, 1, 1}, Black{0, 0, 0}, Transparent{0, 0, 0, 0};

}  // namespace engine
