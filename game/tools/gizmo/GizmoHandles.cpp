/*
 * Turns a target's rotation into three axis directions and builds the handles' shapes as plain
 * lists of corners. The shape functions append to the list they are given and never clear it, so
 * whoever rebuilds a handle must empty it first. The order of the corners matters to those who
 * read the lists: quads come in fours, and a bar's sides start with an edge along its length.
 */
#include "game/tools/gizmo/GizmoHandles.h"

#include <cmath>

namespace game {

// For Y it gives X and Z. None and Any fall through to X and Y, the same as Z.
std::array<Axis, 2> OtherAxes(Axis axis) {
    if (axis == Axis::X) return {Axis::Y, Axis::Z};
    return {Axis::X, axis == Axis::Y ? Axis::Z : Axis::Y};
}

void AxisInfo::Set(const Ref<Transform>& target, Vec3 pivotPoint, TransformSpace space) {
    pivot = pivotPoint;
    // Without a target the pivot still moves, but the directions keep their last values.
    if (!target) return;
    const Quat turn = space == TransformSpace::Local ? target->Rotation() : NoRotation;
    xDirection = Normalised(turn * engine::Right);
    yDirection = Normalised(turn * engine::Up);
    zDirection = Normalised(turn * engine::Forward);
}

Vec3 AxisInfo::Direction(Axis axis) const {
    if (axis == Axis::X) return xDirection;
    if (axis == Axis::Y) return yDirection;
    if (axis == Axis::Z) return zDirection;
    // For None and Any each component is one, so this is not a unit vector like the others.
    return Vec3(1);
}

void AxisVertexLists::Clear() {
    for (std::vector<Vec3>* list : {&x, &y, &z, &all}) list->clear();
}

std::vector<Vec3>& AxisVertexLists::Of(Axis axis) {
    if (axis == Axis::X) return x;
    if (axis == Axis::Y) return y;
    return axis == Axis::Z ? z : all;
}

namespace {
std::array<Vec3, 4> CornersAround(const Across& across, float halfSize) {
    const Vec3 one = across.One * halfSize, two = across.Two * halfSize;
    // The corners go round the square, so neighbours share a side and the four can be used as a
    // quad as they stand.
    return {-one - two, one - two, one + two, two - one};
}
}  // namespace

void AddBar(std::vector<Vec3>& quads, Vec3 from, Vec3 to, const Across& across, float halfWidth) {
    const std::array<Vec3, 4> around = CornersAround(across, halfWidth);
    for (size_t i = 0; i < around.size(); ++i) {
        // The remainder closes the ring: after corner 3 comes corner 0. Four sides and two end
        // squares make 24 places for a bar.
        const Vec3 here = around[i], next = around[(i + 1) % around.size()];
        quads.insert(quads.end(), {from + here, to + here, to + next, from + next});
    }
    AddSquare(quads, from, across, halfWidth);
    AddSquare(quads, to, across, halfWidth);
}

void AddSquare(std::vector<Vec3>& quads, Vec3 center, const Across& across, float halfSize) {
    for (const Vec3& corner : CornersAround(across, halfSize)) quads.push_back(center + corner);
}

void AddTip(std::vector<Vec3>& triangles, Vec3 center, Vec3 tip, const Across& across, float halfSize) {
    const std::array<Vec3, 4> around = CornersAround(across, halfSize);
    // Two triangles close the base and four more rise to the tip, 18 places in all.
    for (const size_t i : {0, 1, 2, 0, 2, 3}) triangles.push_back(center + around[i]);
    for (size_t i = 0; i < around.size(); ++i)
        triangles.insert(triangles.end(), {center + around[i], tip, center + around[(i + 1) % around.size()]});
}

void AddCircle(std::vector<Vec3>& quads, Vec3 center, const Across& across, float radius, int segments, float halfWidth,
               const Vec3* seenFrom) {
    const Vec3 axis = glm::cross(across.One, across.Two);
    const auto out = [&](int i) {
        const float angle = 2 * Pi * float(i) / float(segments);
        return across.One * std::cos(angle) + across.Two * std::sin(angle);
    };
    for (int i = 0; i < segments; ++i) {
        const Vec3 from = out(i), to = out(i + 1);
        // A piece is judged by its starting point alone and is left out whole when that points
        // away from the viewer.
        if (seenFrom && glm::dot(from, *seenFrom - center) < 0) continue;
        // The sum of both directions points outwards through the middle of the piece, so the bar's
        // thickness lies along the radius and along the circle's axis. With 40 segments each piece
        // spans 9 degrees, and the last ends where the first began.
        AddBar(quads, center + from * radius, center + to * radius, {Normalised(from + to), axis}, halfWidth);
    }
}

}  // namespace game
