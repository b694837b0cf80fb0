// Which handle lies under the pointer.
#include "game/tools/gizmo/GizmoGeometry.h"
#include "game/tools/gizmo/Tavro_Transform_Gizmo.h"

#include <algorithm>
#include <limits>

namespace game {

namespace {

// An empty list keeps this distance, which no finite limit reaches, so handles that haven't been
// built can't be taken.
constexpr float Endless = std::numeric_limits<float>::infinity();

float DistanceToEdges(const Ray& pointer, const std::vector<Vec3>& corners) {
    float least = Endless;
    // Corners are taken in pairs. In a bar these are the long edges, and two opposite sides of
    // each end square. In an arrow's tip the pairs run across the triangles, but still join
    // corners of the same tip.
    for (size_t i = 0; i + 1 < corners.size(); i += 2) {
        const auto [first, second] =
            GizmoGeometry::ClosestPointsOnSegmentToLine(corners[i], corners[i + 1], pointer.Origin, pointer.Direction);
        least = std::min(least, Distance(first, second));
    }
    return least;
}

float DistanceToQuads(const Ray& pointer, const std::vector<Vec3>& corners) {
    float least = Endless;
    for (size_t i = 0; i + 3 < corners.size(); i += 4) {
        const Vec3 a = corners[i], b = corners[i + 1], c = corners[i + 2], d = corners[i + 3];
        // Small squares: their sides need a common length for the normal to be one.
        const Vec3 normal = glm::cross(Normalised((b - a) * 1e3f), Normalised((c - a) * 1e3f));
        const Vec3 hit = GizmoGeometry::LinePlaneIntersect(pointer.Origin, pointer.Direction, a, normal);
        // Measured to the middle of the quad, not to its edge, so the limit acts as a radius round
        // that middle. A zero vector stands for a miss and is passed over.
        if (hit != Vec3(0)) least = std::min(least, Distance(hit, (a + b + c + d) * 0.25f));
    }
    return least;
}

}  // namespace

void Tavro_Transform_Gizmo::Pick() {
    // Clears the last pick, its plane included, so that nothing stays chosen when no handle is
    // near.
    SetTranslatingAxis(transformType, Axis::None);
    if (!target) return;
    PickHandle();
    // A handle of a locked axis can still win the pick. It then yields None, not the next nearest
    // handle.
    if (_axis != Axis::Any && !Allows(_axis)) _axis = Axis::None;
}

// The first kind within reach wins, even if a later one lies nearer: boxes, squares, arrows,
// lines, then circles. The small handles must go first, since the lines run right up to them and
// would take the pointer.
void Tavro_Transform_Gizmo::PickHandle() {
    const auto shows = [this](TransformType type) {
        return transformType == type || transformType == TransformType::All;
    };
    // The limits grow with the distance as the handles do. With the default sizes and a target 4
    // metres away, a line is taken within 4 * (0.01 + 0.003) = 0.052 metres.
    const float size = GetDistanceMultiplier(), near = size * (minSelectedDistanceCheck + handleWidth);
    const auto reach = [&](float handle) { return size * (minSelectedDistanceCheck + handle); };

    if (shows(TransformType::Scale) && Choose(TransformType::Scale, scaleBoxes, DistanceToQuads, reach(boxSize)))
        return;
    if (shows(TransformType::Move)) {
        if (Choose(TransformType::Move, planeQuads, DistanceToQuads, reach(planeSize))) {
            // The square's axis is the normal of its plane. Recording it here makes this a move in
            // a plane, not along the axis.
            _planeAxis = _axis;
            return;
        }
        if (Choose(TransformType::Move, arrowTriangles, DistanceToEdges, reach(triangleSize))) return;
    }
    // With All the lines belong to moving, and scaling is left to the boxes.
    const TransformType lines = transformType == TransformType::Scale ? TransformType::Scale : TransformType::Move;
    if (transformType != TransformType::Rotate && Choose(lines, axisLines, DistanceToEdges, near)) return;
    if (shows(TransformType::Rotate)) Choose(TransformType::Rotate, rotationCircles, DistanceToEdges, near);
}

bool Tavro_Transform_Gizmo::Choose(TransformType kind, const AxisVertexLists& handles, Measure measure, float limit) {
    const Ray pointer = PointerRay();
    const auto choose = [&](Axis axis) {
        SetTranslatingAxis(kind, axis);
        return true;
    };
    // The middle box goes before those of the axes. When the axis lines are measured for scaling,
    // their `all` list is empty and this test fails.
    if (kind == TransformType::Scale && measure(pointer, handles.all) <= limit) return choose(Axis::Any);
    const std::array ways{measure(pointer, handles.x), measure(pointer, handles.y), measure(pointer, handles.z)};
    // Of equal distances the first counts, so X goes before Y and Y before Z.
    const auto nearest = std::ranges::min_element(ways);
    if (*nearest <= limit) return choose(ThreeAxes[size_t(nearest - ways.begin())]);
    // Away from the circles' lines, but still inside the outer one, the pointer takes hold of a
    // free turn.
    return kind == TransformType::Rotate && IsInsideCircle(pointer) && choose(Axis::Any);
}

bool Tavro_Transform_Gizmo::IsInsideCircle(const Ray& pointer) const {
    // The disc is laid through the pivot, square to the line from there to the camera, so it faces
    // the viewer as the free circle does.
    const Vec3 toEye = Object()->Position() - pivotPoint;
    const Vec3 hit = GizmoGeometry::LinePlaneIntersect(pointer.Origin, pointer.Direction, pivotPoint, toEye);
    return hit != Vec3(0) && Distance(hit, pivotPoint) <= GetHandleLength(TransformType::Rotate);
}

}  // namespace game
