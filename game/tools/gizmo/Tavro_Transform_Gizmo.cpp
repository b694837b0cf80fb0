/*
 * Runs the handles from frame to frame. OnFrame picks a handle from the lists of an earlier
 * OnLateFrame, and starts or continues a drag. OnLateFrame then settles pivot and axes and builds
 * the lists anew, and the camera's render event draws them. While a drag is under way nothing is
 * picked, so kind, axis and plane stay as they were when it began.
 */
#include "game/tools/gizmo/Tavro_Transform_Gizmo.h"

#include "engine/input/Input.h"

#include <algorithm>

namespace game {

// The event belongs to all cameras, which is why Draw compares the one it is given with its own.
void Tavro_Transform_Gizmo::OnEnabled() { Camera::OnAfterRender.Add(this, &Tavro_Transform_Gizmo::Draw); }

/// What is under way ends as if the pointer had let go.
void Tavro_Transform_Gizmo::OnDisabled() {
    Camera::OnAfterRender.Remove(this, &Tavro_Transform_Gizmo::Draw);
    if (*_drag) EndDrag();
}

void Tavro_Transform_Gizmo::OnFrame() {
    if (!_isTransforming) {
        // Set back before each pick, because with All the handle that is found narrows it to a
        // single kind.
        _kind = transformType;
        if (!manuallyHandleGizmo) Pick();
        const auto touches = Input::Touches();
        // Only the frame in which a lone touch begins can start a drag. A finger that is already
        // down and slides onto a handle doesn't take it.
        const bool grasps = touches.size() == 1 && touches[0].Phase == TouchPhase::Began;  // the wheel comes as two
        if (target && _axis != Axis::None && grasps) BeginDrag();
    }
    // Stands outside the branch above, so a drag that has just begun is continued in the same
    // frame.
    if (*_drag) ContinueDrag();
}

void Tavro_Transform_Gizmo::OnLateFrame() {
    if (!target) return;
    if (forceUpdatePivotPointOnChange && !_isTransforming) SetPivotPoint();
    // Holds for the type Scale alone. With All, the boxes follow `space` like the other handles.
    const bool isLocal = handleScaleLocally && transformType == TransformType::Scale;
    // The axes must be set after the pivot and before the handles are built, since the handles
    // take both from here.
    _axes.Set(target, pivotPoint, isLocal ? TransformSpace::Local : space);
    if (!manuallyHandleGizmo) BuildHandles();
}

void Tavro_Transform_Gizmo::SetPivotPoint() {
    if (target) pivotPoint = target->Position();
}

// The three belong together and are set in one go. A caller who names no plane thereby drops the
// one of an earlier pick.
void Tavro_Transform_Gizmo::SetTranslatingAxis(TransformType type, Axis axis, Axis planeAxis) {
    _kind = type;
    _axis = axis;
    _planeAxis = planeAxis;
}

// The sizes are given per metre, so multiplying by the distance keeps the handles equally large in
// the picture: at 5 metres a length of 0.25 becomes 1.25. In an orthographic picture distance
// changes no sizes, so the camera's own size takes its place. The least value keeps the handles
// from shrinking to nothing when the camera stands on the pivot.
float Tavro_Transform_Gizmo::GetDistanceMultiplier() const {
    constexpr float Least = 0.01f;
    if (!target) return 0;
    const float distance =
        _camera->Orthographic ? _camera->OrthographicSize * 2 : Distance(Object()->Position(), pivotPoint);
    return std::max(distance, Least);
}

float Tavro_Transform_Gizmo::GetHandleLength(TransformType type, Axis, bool multiplyDistanceMultiplier) const {
    constexpr float CircleRadius = 1.4f;
    // With the default sizes the circle's radius is 0.35 per metre, which clears the arrows, whose
    // tips end at 0.31. The axis makes no difference.
    const float length = type == TransformType::Rotate ? handleLength * CircleRadius : handleLength;
    return multiplyDistanceMultiplier ? length * GetDistanceMultiplier() : length;
}

Vec3 Tavro_Transform_Gizmo::LimitMovement(Vec3 place) const {
    const Vec3 eye = Object()->Position();
    // A place 30 metres off comes back to 20 in the same direction when the limit is 20.
    return eye + ClampLength(place - eye, movementLimitRadius);
}

bool Tavro_Transform_Gizmo::Allows(Axis axis) const {
    if (axis == Axis::X) return AllowX;
    if (axis == Axis::Y) return AllowY;
    if (axis == Axis::Z) return AllowZ;
    // None and Any need all three axes.
    return AllowX && AllowY && AllowZ;
}

Ray Tavro_Transform_Gizmo::PointerRay() const {
    const auto touches = Input::Touches();
    // A touch goes before the mouse, and of several the first counts.
    return _camera->ScreenRay(touches.empty() ? Input::MousePosition() : touches[0].Position);
}

Across Tavro_Transform_Gizmo::AcrossOf(Axis axis) const {
    const auto [one, two] = OtherAxes(axis);
    return {_axes.Direction(one), _axes.Direction(two)};
}

// ---- the handles ----

void Tavro_Transform_Gizmo::BuildHandles() {
    // All lists are emptied, also those of kinds that aren't shown now, or they would still be
    // drawn and picked.
    for (AxisVertexLists* handles : {&axisLines, &planeQuads, &arrowTriangles, &scaleBoxes, &rotationCircles})
        handles->Clear();
    // During a drag only the held kind remains: with All, the circles and boxes vanish while an
    // arrow is pulled.
    const TransformType kind = _isTransforming ? _kind : transformType;
    const auto shows = [kind](TransformType type) { return kind == type || kind == TransformType::All; };
    const float size = GetDistanceMultiplier();
    if (shows(TransformType::Move) || shows(TransformType::Scale))
        for (const Axis axis : ThreeAxes)
            AddBar(axisLines.Of(axis), _axes.pivot, _axes.pivot + _axes.Direction(axis) * (handleLength * size),
                   AcrossOf(axis), handleWidth * size);
    if (shows(TransformType::Move)) BuildMoveHandles(size);
    if (shows(TransformType::Scale)) BuildScaleHandles(size);
    if (shows(TransformType::Rotate)) BuildCircles(size);
}

/// The squares lie in the quarter that is turned to the viewer.
void Tavro_Transform_Gizmo::BuildMoveHandles(float size) {
    const Vec3 toEye = Object()->Position() - _axes.pivot;
    const auto nearSide = [&](Vec3 way) { return glm::dot(toEye, way) >= 0 ? way : -way; };
    for (const Axis axis : ThreeAxes) {
        const Across across = AcrossOf(axis);
        const float square = planeSize * size, tip = triangleSize * size;
        // The middle lies one half size out along both directions, so the square reaches from the
        // pivot to twice that, 0.07 per metre by default, and touches both axes.
        AddSquare(planeQuads.Of(axis), _axes.pivot + (nearSide(across.One) + nearSide(across.Two)) * square, across,
                  square);
        const Vec3 way = _axes.Direction(axis), end = _axes.pivot + way * (handleLength * size);
        // The tip starts where the line ends. At a size of 0.03 per metre it is 0.06 long and 0.03
        // wide.
        AddTip(arrowTriangles.Of(axis), end, end + way * (tip * 2), across, tip / 2);
    }
}

void Tavro_Transform_Gizmo::BuildScaleHandles(float size) {
    const float box = boxSize * size;
    for (const Axis axis : ThreeAxes) {
        const Vec3 way = _axes.Direction(axis), end = _axes.pivot + way * (handleLength * size);
        // As long as it is wide, so the bar is a cube that sits on the end of the line.
        AddBar(scaleBoxes.Of(axis), end, end + way * box, AcrossOf(axis), box / 2);
    }
    // A bar runs from one end to the other, so the middle box starts half its length before the
    // pivot.
    const Vec3 half = _axes.xDirection * (box / 2);
    AddBar(scaleBoxes.all, _axes.pivot - half, _axes.pivot + half, AcrossOf(Axis::X), box / 2);
}

void Tavro_Transform_Gizmo::BuildCircles(float size) {
    const float radius = GetHandleLength(TransformType::Rotate), width = handleWidth * size;
    const Vec3 eye = Object()->Position();
    // Of these three only the half towards the camera is built, so the far side can be neither
    // seen nor picked.
    for (const Axis axis : ThreeAxes)
        AddCircle(rotationCircles.Of(axis), _axes.pivot, AcrossOf(axis), radius, circleDetail, width, &eye);
    // The free circle is turned to face the camera. No point of it lies behind another, so it is
    // built whole.
    const Quat facing = LookRotation(_axes.pivot - eye);
    AddCircle(rotationCircles.all, _axes.pivot, {facing * engine::Right, facing * engine::Up}, radius, circleDetail,
              width);
}

}  // namespace game
