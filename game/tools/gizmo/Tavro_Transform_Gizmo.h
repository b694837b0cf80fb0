#pragma once
#include "engine/core/Event.h"
#include "engine/core/Fresh.h"
#include "engine/render/Camera.h"
#include "game/tools/gizmo/GizmoHandles.h"

#include <optional>

namespace game {

/// Stands on a camera and draws handles round a thing, with which a touch or the mouse moves, turns or scales it while
/// the game runs. With left Control or Alt it goes in steps. `call gizmo` in a script brings one into any scene, with
/// all that one needs to work with it.
class Tavro_Transform_Gizmo : public Component {
public:
    bool AllowX = true, AllowY = true, AllowZ = true;
    Ref<Transform> target;
    TransformType transformType = TransformType::Move;
    TransformSpace space = TransformSpace::Global;
    bool handleScaleLocally = true;    ///< Scales along the target's own axes, whatever `space` says.
    bool manuallyHandleGizmo = false;  ///< Somebody else picks the axis by `SetTranslatingAxis`; no handle is drawn.
    // Sizes, for each metre between camera and target.
    float handleLength = 0.25f, handleWidth = 0.003f, planeSize = 0.035f, triangleSize = 0.03f, boxSize = 0.03f;
    int circleDetail = 40;
    float minSelectedDistanceCheck = 0.01f;  ///< So far beside a handle the pointer still takes it.
    float movementLimitRadius = 20;          ///< Metres round the camera, for `LimitMovement`.
    float movementSnap = 0.25f, rotationSnap = 15, scaleSnap = 1;
    float moveSpeedMultiplier = 1, rotateSpeedMultiplier = 1, scaleSpeedMultiplier = 1;
    bool circularRotationMethod = false;        ///< Turns as the pointer goes round, not by how far it goes.
    bool forceUpdatePivotPointOnChange = true;  ///< The handles follow the target.
    Color xColor{1, 0, 0, 0.8f}, yColor{0, 1, 0, 0.8f}, zColor{0, 0, 1, 0.8f}, allColor{0.7f, 0.7f, 0.7f, 0.8f};
    Color selectedColor{1, 1, 0, 0.8f}, hoverColor{1, 0.75f, 0, 0.8f};
    float planesOpacity = 0.5f;
    Event<> onTransformGizmoBegin, onTransformGizmoEnd;
    float ChangeThreshold = 0.001f;  ///< Metres, degrees or scale in a frame.
    Event<> onTransformGizmoChange;
    Event<> onTransformGizmoEndValid;  ///< After the end, when something has changed.

    Vec3 pivotPoint{0};  ///< The middle of the handles.

    const Ref<Camera>& myCamera() const { return _camera; }
    bool isTransforming() const { return _isTransforming; }
    Axis translatingAxis() const { return _axis; }
    Axis translatingAxisPlane() const { return _planeAxis; }  ///< It moves in the plane on which this one stands.
    bool hasTranslatingAxisPlane() const { return _planeAxis != Axis::None && _planeAxis != Axis::Any; }
    TransformType transformingType() const { return _kind; }

    void ChangeTransformType(TransformType type) { transformType = type; }
    void ToggleSpace() { space = space == TransformSpace::Global ? TransformSpace::Local : TransformSpace::Global; }
    void SetPivotPoint();
    void SetTranslatingAxis(TransformType type, Axis axis, Axis planeAxis = Axis::None);
    const AxisInfo& GetAxisInfo() const { return _axes; }
    float GetDistanceMultiplier() const;
    float GetHandleLength(TransformType type, Axis axis = Axis::None, bool multiplyDistanceMultiplier = true) const;
    Vec3 LimitMovement(Vec3 place) const;  ///< For who moves the target himself. Dragging has no limit.

private:
    struct Drag {
        Vec3 Origin, Axis, PlaneNormal, ProjectedAxis;
        std::array<Vec3, 2> Ways;  ///< Along which it moves: both the same but in a plane.
        int WayCount = 1;
        Vec3 Previous{0}, MoveTotal{0};
        float ScaleTotal = 0;
        bool HasChanged = false;
    };
    struct Corner {
        Vec3 Place;
        engine::Color Color;
    };
    using Measure = float (*)(const Ray& pointer, const std::vector<Vec3>& corners);

    void OnCreated() override { _camera = Object()->Get<Camera>(); }
    void OnEnabled() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDisabled() override;

    bool Allows(Axis axis) const;
    Ray PointerRay() const;
    Across AcrossOf(Axis axis) const;

    void BuildHandles();
    void BuildMoveHandles(float size);
    void BuildScaleHandles(float size);
    void BuildCircles(float size);

    void Pick();
    void PickHandle();
    bool Choose(TransformType kind, const AxisVertexLists& handles, Measure measure, float limit);
    bool IsInsideCircle(const Ray& pointer) const;

    void BeginDrag();
    void ContinueDrag();
    void EndDrag();
    float Move(Vec3 way);
    float Turn(Vec3 from, Vec3 to);
    float Scale(Vec3 way);

    void Draw(Camera& camera);
    void Gather(const AxisVertexLists& handles, std::initializer_list<Axis> order, bool isActive,
                bool triangles = false, std::optional<float> opacity = {});
    Color ColorOf(Axis axis, bool isActive) const;

    Ref<Camera> _camera;
    Fresh<bool> _isTransforming = false;
    Fresh<std::optional<Drag>> _drag;
    Axis _axis = Axis::None, _planeAxis = Axis::None;
    TransformType _kind = TransformType::Move;
    AxisInfo _axes;
    AxisVertexLists axisLines, planeQuads, arrowTriangles, scaleBoxes, rotationCircles;
    std::vector<Corner> _corners;  // of this picture
};

}  // namespace game
