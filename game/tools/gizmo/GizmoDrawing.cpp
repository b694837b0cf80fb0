// The handles over the camera's picture, seen through whatever stands before them.
#include "engine/render/Drawing.h"
#include "game/tools/gizmo/Tavro_Transform_Gizmo.h"

namespace game {

// Does nothing for another camera than its own, without a target, or while somebody else picks the
// axis. The handle lists must have been built by then, since this only colours them and passes
// them on.
void Tavro_Transform_Gizmo::Draw(Camera& camera) {
    if (&camera != _camera.Raw() || !target || manuallyHandleGizmo) return;
    using enum Axis;
    const auto holds = [this](TransformType kind) { return _kind == kind || _kind == TransformType::All; };
    const bool onPlane = hasTranslatingAxisPlane();
    // The axis lines serve both moving and scaling, so this settles for which of the two they
    // light up. With All they count as Move, until a drag that scales is under way.
    const bool scales = transformType == TransformType::Scale || (_isTransforming && _kind == TransformType::Scale);

    _corners.clear();
    Gather(axisLines, {Z, X, Y}, !onPlane && holds(scales ? TransformType::Scale : TransformType::Move));
    Gather(arrowTriangles, {X, Y, Z}, !onPlane && holds(TransformType::Move), true);
    // For a plane the picked axis is the one it stands on, so its square lights up while the line
    // and arrow of that axis keep their own colour. The opacity also replaces the alpha of the
    // hover and selected colours.
    Gather(planeQuads, {Z, X, Y}, onPlane && holds(TransformType::Move), false, planesOpacity);
    Gather(scaleBoxes, {X, Y, Z, Any}, holds(TransformType::Scale));
    Gather(rotationCircles, {Any, X, Y, Z}, holds(TransformType::Rotate));
    if (_corners.empty()) return;

    using Kind = VertexStream::Kind;
    static VertexStream stream({{0, Kind::Float3, offsetof(Corner, Place)}, {1, Kind::Float4, offsetof(Corner, Color)}},
                               sizeof(Corner));
    static const std::shared_ptr<Material> lineMaterial = Material::Create("Sketch");
    constexpr int ThroughAll = 1;  // the shader's second pass
    Drawing::Rows(stream, stream.Write(std::span<const Corner>(_corners)), *lineMaterial, ThroughAll);
}

void Tavro_Transform_Gizmo::Gather(const AxisVertexLists& handles, std::initializer_list<Axis> order, bool isActive,
                                   bool triangles, std::optional<float> opacity) {
    for (const Axis axis : order) {
        // Any passes only when all three axes are allowed, so one locked axis also hides the box
        // in the middle and the free circle.
        if (!Allows(axis)) continue;
        Color color = ColorOf(axis, isActive);
        if (opacity) color.a = *opacity;
        const std::vector<Vec3>& places = handles.Of(axis);
        if (triangles) {
            for (const Vec3& place : places) _corners.push_back({place, color});
            continue;
        }
        // Four corners become two triangles, 0 1 2 and 0 2 3, so a bar of 24 places gives 36
        // corners. Adding 3 to the index, instead of taking it from the size, keeps an empty list
        // from wrapping round below zero.
        for (size_t quad = 0; quad + 3 < places.size(); quad += 4)
            for (const size_t corner : {0, 1, 2, 0, 2, 3}) _corners.push_back({places[quad + corner], color});
    }
}

Color Tavro_Transform_Gizmo::ColorOf(Axis axis, bool isActive) const {
    if (isActive && axis == _axis) return _isTransforming ? selectedColor : hoverColor;
    if (axis == Axis::X) return xColor;
    if (axis == Axis::Y) return yColor;
    return axis == Axis::Z ? zColor : allColor;
}

}  // namespace game
