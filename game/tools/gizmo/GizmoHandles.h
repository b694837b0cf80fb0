#pragma once
// The axes round which a thing is moved, and the shapes that one takes hold of. All shapes are quads, four corners
// each, but for the tips of the arrows, which are triangles.
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

#include <array>
#include <cstdint>
#include <vector>

namespace game {

enum class TransformType : int32_t { Move, Rotate, Scale, All };
enum class TransformSpace : int32_t { Global, Local };  ///< The world's axes, or the target's own.
enum class Axis : int32_t { None, X, Y, Z, Any };       ///< Any: all at once, or a free turn.

inline constexpr std::array ThreeAxes{Axis::X, Axis::Y, Axis::Z};
std::array<Axis, 2> OtherAxes(Axis axis);

struct AxisInfo {
    Vec3 xDirection = engine::Right, yDirection = engine::Up, zDirection = engine::Forward;
    Vec3 pivot{0};

    void Set(const Ref<Transform>& target, Vec3 pivotPoint, TransformSpace space);
    Vec3 Direction(Axis axis) const;
    Vec3 GetXAxisEnd(float length) const { return pivot + xDirection * length; }
    Vec3 GetYAxisEnd(float length) const { return pivot + yDirection * length; }
    Vec3 GetZAxisEnd(float length) const { return pivot + zDirection * length; }
};

struct AxisVertexLists {
    std::vector<Vec3> x, y, z, all;

    void Clear();
    std::vector<Vec3>& Of(Axis axis);
    const std::vector<Vec3>& Of(Axis axis) const { return const_cast<AxisVertexLists&>(*this).Of(axis); }
};

/// Two directions that stand on a third one.
struct Across {
    Vec3 One, Two;
};

/// A long box. Its first two pairs of corners, and those of each further side, run along it.
void AddBar(std::vector<Vec3>& quads, Vec3 from, Vec3 to, const Across& across, float halfWidth);
void AddSquare(std::vector<Vec3>& quads, Vec3 center, const Across& across, float halfSize);
void AddTip(std::vector<Vec3>& triangles, Vec3 center, Vec3 tip, const Across& across, float halfSize);
/// `seenFrom`: only the half that is turned there.
void AddCircle(std::vector<Vec3>& quads, Vec3 center, const Across& across, float radius, int segments, float halfWidth,
               const Vec3* seenFrom = nullptr);

}  // namespace game
