#pragma once
// Operations that vectors, colours and ranges lack: `SetY(position, 0)`.
#include "engine/core/Maths.h"
#include "engine/core/Random.h"
#include "game/Game.h"

namespace game {

namespace VectorExtensions {

inline constexpr Vec3 OneZeroOne{1, 0, 1};

constexpr Vec3 SetX(Vec3 v, float x) { return {x, v.y, v.z}; }
constexpr Vec3 SetY(Vec3 v, float y) { return {v.x, y, v.z}; }
constexpr Vec3 X0Z(Vec3 v) { return {v.x, 0, v.z}; }
inline Vec3 X0Z_Normalize(Vec3 v) { return Normalised(X0Z(v)); }  ///< Zero when there is no way to go.
constexpr Vec2 XZ(Vec3 v) { return {v.x, v.z}; }

/// A radius, and its square, with which distances are compared.
constexpr Vec2 Within(float radius) { return {radius, radius * radius}; }

inline float Random(Vec2 range) { return engine::Random::Range(range); }           ///< Both ends included.
inline int Random(Int2 range) { return engine::Random::Range(range.x, range.y); }  ///< Without the upper end.

}  // namespace VectorExtensions

namespace RangeExtensions {
inline float LerpValue(Vec2 range, float t) { return Lerp(range.x, range.y, t); }
}  // namespace RangeExtensions

namespace ColorExtensions {
constexpr Color SetAlpha(Color color, float alpha) { return color.WithAlpha(alpha); }
}  // namespace ColorExtensions

namespace BoolExtensions {
constexpr float O1(bool b) { return b ? 1 : 0; }
constexpr float I0(bool b) { return b ? 0 : 1; }
}  // namespace BoolExtensions

using ColorExtensions::SetAlpha;
using RangeExtensions::LerpValue;
using VectorExtensions::SetX, VectorExtensions::SetY, VectorExtensions::X0Z, VectorExtensions::X0Z_Normalize,
    VectorExtensions::XZ, VectorExtensions::Within;

}  // namespace game
