// What the pointer does to the target while it holds a handle.
#include "engine/input/Input.h"
#include "game/tools/gizmo/GizmoGeometry.h"
#include "game/tools/gizmo/Tavro_Transform_Gizmo.h"

#include <cmath>
#include <span>

namespace game {

namespace {

bool IsSnapping() { return Input::IsHeld(Control::LeftControl) || Input::IsHeld(Control::LeftAlt); }

/// Zero stands for a pointer that meets nothing.
bool IsPlace(Vec3 point) { return SquaredLength(point) >= 1e-10f; }

// The angle is in degrees. The axis need not have length 1: FreeTurn gives another.
struct AngleAndAxis {
    float Angle;
    Vec3 Axis;
};

/// As if one rolled a ball with the hand, seen from the camera.
AngleAndAxis FreeTurn(const SceneObject& camera) {
    constexpr float DegreesPerPixel = 0.3f;
    const auto touches = Input::Touches();
    const Vec2 way = (touches.empty() ? Input::MouseDelta() : touches[0].Delta) * DegreesPerPixel;
    // The axis lies across the pointer's way: 10 pixels to the right make way.x 3, and so (0, -3,
    // 0) seen from the camera.
    const Quat turn = FromEuler(camera.DirectionToWorld({way.y, -way.x, 0}));
    const Vec3 axis(turn.x, turn.y, turn.z);
    // The vector part is as long as the sine of half the angle and w is its cosine, so twice their
    // atan2 is the whole angle.
    return {Degrees(2 * std::atan2(glm::length(axis), turn.w)), axis * 1e3f};
}

}  // namespace

// Fixes pivot, axis and plane for the whole drag. Move shifts pivotPoint later, but the pointer is
// still measured in the plane through drag.Origin.
void Tavro_Transform_Gizmo::BeginDrag() {
    Drag drag;
    drag.Origin = pivotPoint;
    drag.Axis = _axes.Direction(_axis);
    // A plane handle is dragged in its own plane, the others in one that faces the camera, where
    // the pointer's ray meets it well.
    drag.PlaneNormal = hasTranslatingAxisPlane() ? drag.Axis : Normalised(Object()->Position() - pivotPoint);
    drag.ProjectedAxis = Normalised(ProjectOnPlane(drag.Axis, drag.PlaneNormal));
    // Without a normal, as when the camera is at the pivot, there is no plane to project the axis
    // on.
    if (drag.PlaneNormal == Vec3(0)) drag.ProjectedAxis = drag.Axis;
    drag.Ways = {drag.Axis, drag.Axis};
    if (hasTranslatingAxisPlane()) {
        const Across across = AcrossOf(_axis);
        drag.Ways = {across.One, across.Two};
        drag.WayCount = 2;
    }
    _drag = drag;
    _isTransforming = true;
    onTransformGizmoBegin();
}

// Needs the drag that BeginDrag has set, also when it only ends it.
void Tavro_Transform_Gizmo::ContinueDrag() {
    const auto touches = Input::Touches();
    if (!target || touches.empty() || touches[0].Phase == TouchPhase::Ended) return EndDrag();
    Drag& drag = **_drag;
    const Ray pointer = PointerRay();
    const Vec3 point =
        GizmoGeometry::LinePlaneIntersect(pointer.Origin, pointer.Direction, drag.Origin, drag.PlaneNormal);
    // Stored even when the pointer meets nothing, so the call after a miss changes nothing either,
    // and the target does not leap over the gap.
    const Vec3 previous = std::exchange(drag.Previous, point);
    if (!IsPlace(previous) || !IsPlace(point)) return;

    float change = 0;
    if (_kind == TransformType::Move) change = Move(point - previous);
    if (_kind == TransformType::Rotate) change = Turn(previous, point);
    if (_kind == TransformType::Scale) change = Scale(point - previous);
    // The target has been changed by now; so small a change is only not told, and does not count
    // for onTransformGizmoEndValid.
    if (change <= ChangeThreshold) return;
    drag.HasChanged = true;
    onTransformGizmoChange();
}

void Tavro_Transform_Gizmo::EndDrag() {
    // Read first, since the reset takes the mark away with the drag.
    const bool hasChanged = (*_drag)->HasChanged;
    (*_drag).reset();  // first: a listener may switch the gizmo off
    onTransformGizmoEnd();
    if (hasChanged) onTransformGizmoEndValid();
    _isTransforming = false;
    SetTranslatingAxis(transformType, Axis::None);
    SetPivotPoint();
}

float Tavro_Transform_Gizmo::Move(Vec3 way) {
    Drag& drag = **_drag;
    if (!hasTranslatingAxisPlane())
        way = drag.Axis * (GizmoVectors::MagnitudeInDirection(way, drag.ProjectedAxis) * moveSpeedMultiplier);
    if (IsSnapping() && movementSnap > 0) {
        // Gathers ways too short for a step. Only the steps taken are subtracted below, so the
        // rest counts towards the next and slow dragging gets there too.
        drag.MoveTotal += way;
        way = Vec3(0);
        for (const Vec3& axis : std::span(drag.Ways).first(size_t(drag.WayCount))) {
            float total = GizmoVectors::MagnitudeInDirection(drag.MoveTotal, axis);
            way += axis * TakeSteps(total, movementSnap);
        }
        drag.MoveTotal -= way;
    }
    target->Translate(way);
    pivotPoint += way;
    return glm::length(way);
}

float Tavro_Transform_Gizmo::Turn(Vec3 from, Vec3 to) {
    constexpr float DegreesPerWay = 100;  // for as many metres as the camera is away
    const Drag& drag = **_drag;
    AngleAndAxis turn{0, drag.Axis};
    if (_axis == Axis::Any) {
        turn = FreeTurn(*Object());
    } else if (circularRotationMethod) {
        turn.Angle = SignedAngle(from - drag.Origin, to - drag.Origin, drag.Axis) * rotateSpeedMultiplier;
    } else {
        const Vec3 along = glm::cross(drag.Axis, drag.PlaneNormal);
        const bool facesCamera = glm::length(along) < 1e-3f;
        const float way = GizmoVectors::MagnitudeInDirection(to - from, facesCamera ? drag.PlaneNormal : along);
        // The farther the camera, the more metres the same hand movement covers, hence the
        // division: a way of 0.5 at distance 5 with multiplier 1 gives 10 degrees.
        turn.Angle = way * rotateSpeedMultiplier * DegreesPerWay / GetDistanceMultiplier();
    }
    if (IsSnapping() && rotationSnap > 0 && std::fabs(turn.Angle) > rotationSnap)
        turn.Angle = std::trunc(turn.Angle / rotationSnap) * rotationSnap;
    // Multiplied from the left, so the turn is about an axis of the world, not of the target.
    target->SetRotation(AngleAxis(turn.Angle, turn.Axis) * target->Rotation());
    return std::fabs(turn.Angle);
}

float Tavro_Transform_Gizmo::Scale(Vec3 way) {
    Drag& drag = **_drag;
    const Vec3 along = _axis == Axis::Any ? Object()->Right() : drag.ProjectedAxis;
    float amount = GizmoVectors::MagnitudeInDirection(way, along) * scaleSpeedMultiplier;
    if (IsSnapping() && scaleSnap > 0) {
        drag.ScaleTotal += amount;
        amount = TakeSteps(drag.ScaleTotal, scaleSnap);
    }
    // Scale belongs to the target's own axes, so the axis of the drag is brought into them first;
    // Axis::Any grows all three alike.
    const Vec3 growth = _axis == Axis::Any ? Vec3(amount) : target->DirectionToLocal(drag.Axis) * amount;
    target->SetLocalScale(target->LocalScale() + growth);
    return _axis == Axis::Any ? std::fabs(amount) : glm::length(growth);
}

}  // namespace game
