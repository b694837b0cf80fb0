#pragma once
// Small things that classes all over the game need: places and ways, what a camera sees, markers at the screen's edge,
// layouts of the interface.
#include "engine/core/Curve.h"
#include "engine/core/Maths.h"
#include "engine/core/Random.h"
#include "engine/core/RoutineHandle.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <filesystem>
#include <functional>
#include <span>
#include <string>
#include <vector>

namespace engine {
class Camera;
class CanvasGroup;
class CharacterCapsule;
class MeshRenderer;
class RectTransform;
}  // namespace engine

namespace game::GameUtils {

// ---- numbers ----

/// Where `x` lies between `a` and `b`, also beyond them.
constexpr float ReverseLerp(float a, float b, float x) { return (x - a) / (b - a); }
/// −1..1 becomes 0..1.
constexpr float ClampInverseOne(float t) { return Clamp01((t + 1) / 2); }
/// An angle of 0..360 as −180..180, or as its size.
constexpr float ExactEulerAngles(float angle, bool includeNegative) {
    return angle <= 180 ? angle : includeNegative ? angle - 360 : 360 - angle;
}
inline Vec3 ExactEulerAngles(Vec3 euler, bool includeNegative) {
    return {ExactEulerAngles(euler.x, includeNegative), ExactEulerAngles(euler.y, includeNegative),
            ExactEulerAngles(euler.z, includeNegative)};
}
/// To steps of 1 / `precision`.
Vec3 RoundVector(Vec3 v, float precision);
/// 0, 1, 2, 3, 4 for 0, 1, 2, 4, 8.
int PowerOfTwoToIndex(int value);

// ---- chance ----

/// Another number than last time, from `min` up to `max` itself: no index.
int RandomInt(int& last, int min, int max);
/// A share of the screen near its edges: 0.05..0.3 or 0.7..0.95.
float RandomViewportCorner();
/// Neighbouring numbers get colours that are easily told apart.
Color GetRandomColor(int index);

// ---- ways ----

/// `vector` as seen along `direction`: its z leads there.
Vec3 WorldToDirectionSpace(Vec3 vector, Vec3 direction);
/// Turns towards a direction, always the same way round; 60 degrees a second at a speed of 1.
Quat RotateFromRight(Quat rotation, Vec3 direction, float speed);
/// The way from start to end, raised by `height` in its middle. Beyond 1 it goes on falling.
Vec3 ParabolaLerp(Vec3 start, Vec3 end, float height, float t);
/// The same, pushed by a curve along any direction.
Vec3 Parabola3D(const Curve& curve, Vec3 start, Vec3 end, Vec3 down, float t);
Vec3 QuadraticBezier(Vec3 p0, Vec3 p1, Vec3 p2, float t);
inline float DistanceZX(Vec3 a, Vec3 b) { return glm::length(Vec2(a.x - b.x, a.z - b.z)); }  ///< On the map.
/// Evenly all around, rather down than up, in shuffled order.
std::vector<Vec3> GetSpreadDirections(int count);

// ---- what is nearest ----

Vec3 GetClosestPointOnFiniteLine(Vec3 point, Vec3 start, Vec3 end);
inline Vec3 GetClosestPointOnSegment(Vec3 point, Vec3 a, Vec3 b) { return GetClosestPointOnFiniteLine(point, a, b); }
/// A solid one whose lower disc lies around `base`.
Vec3 ClosestPointOnVerticalCylinder(Vec3 point, Vec3 base, float height, float radius);
/// Takes the capsule for a cylinder of its height.
Vec3 ClosestPointOnCharacterController(const CharacterCapsule& controller, Vec3 point);
/// −1 without points.
int NearestPositionIndex(Vec3 position, std::span<const Vec3> points);
/// `position` itself without points.
Vec3 NearestPosition(Vec3 position, std::span<const Vec3> points);
inline Vec3 NearestVector3(Vec3 origin, std::span<const Vec3> points) { return NearestPosition(origin, points); }
/// The nearest first; where there are fewer, no movement.
std::array<Mat4, 3> GetTop3NearestMatrix4x4(std::span<const Mat4> places, Vec3 position);

// ---- camera and screen ----

/// He looks rather at `a` than at `b`.
bool IsLookingAtA(const Transform& viewer, Vec3 a, Vec3 b);
bool IsInFrontAndWithinDistance(const Transform& camera, Vec3 target, float maxDistance);
bool IsVisibleFromCamera(const Camera& camera, Vec3 worldPoint);
/// A screen point that lies in the window, and `edgeMargin` pixels off its edges.
bool IsInsideCamera(Vec3 screenPosition, float edgeMargin = 0);

/// Where an arrow sits that points at something out of sight, and how far it turns from straight up, in radians.
struct ArrowIndicator {
    Vec3 Position;
    float Angle;
};
/// On the edge of a rectangle around `center` that reaches `bounds` to each side.
ArrowIndicator GetArrowIndicatorPositionAndAngle(Vec3 screenPosition, Vec3 center, Vec2 bounds);

/// Puts an element where the camera shows a point of the world.
void FollowWorldPointUI(const Ref<RectTransform>& element, Vec3 worldPoint, const Ref<Camera>& camera,
                        bool hideWhenOffscreen);
Vec2 AnchoredToScreen(RectTransform& rect);
/// The mouse or a finger is over an element of the interface.
bool CheckIsOverUI();

// ---- bodies and surfaces ----

void SetCollidersEnabled(const Ref<Transform>& parent, bool enabled, bool includeInactive);
void SetIgnoreColliders(const Ref<Transform>& parent, const Ref<Collider>& collider, bool ignore, bool includeInactive);

inline Vec3 PointAlongRay(Vec3 origin, Vec3 direction, float length) { return origin + direction * length; }
/// Zero, with a warning, when nothing is met.
Vec3 RaycastNormal(Vec3 from, Vec3 direction, float length, LayerMask layers);
/// Of what lies at `hitPoint`, seen from `magnitude` along a cast; `rayMargin` is how far behind the point it may lie.
Vec3 GetSurfaceNormal(LayerMask layers, Vec3 castOrigin, Vec3 direction, float magnitude, Vec3 hitPoint,
                      float rayMargin);
/// A cast that met a surface head on tells little of its form: takes the normal as seen from the middle of the thing.
Vec3 ConvertToSurfaceNormal(Hit& hit, Vec3 castDirection);

/// Lays a cube of one metre around the renderer's mesh. No movement without a renderer.
Mat4 GetInstanceMatrixFromRenderer(const Ref<MeshRenderer>& renderer);

// ---- layout and fading of the interface ----

// Every frame lays out what has changed in it before it is drawn. These are for who needs places and sizes at once.

void ForceUpdateUILayout(const Ref<RectTransform>& rect);
/// Everything at and below it. Nothing while it is switched off.
void RefreshAllLayouts(const Ref<RectTransform>& root);
inline void RefreshAllLayoutsDeferred(const Ref<RectTransform>& root) { RefreshAllLayouts(root); }

/// Hides a group or shows it, `speed` times a second, also while the game is paused. It takes pointers from the first
/// moment that it appears.
Routine CanvasFaderCoroutine(Ref<CanvasGroup> group, bool fade, float speed);
Routine ScaleTo(Ref<Transform> transform, Vec3 targetScale, float duration);

// ---- files, texts, lists ----

/// Without what some system forbids in names, at most 100 characters.
std::string ToSafeFileName(std::string_view input, std::string_view replacement = "_");
bool SafeDeleteFile(const std::filesystem::path& path);
std::string AddSpaceBeforeCapital(std::string_view text);  ///< "HelloWorld" becomes "Hello World".

/// Takes a share of a list out of it, by chance; the others keep their order.
template <class T>
std::vector<T> ArrayRemoveFraction(std::vector<T> list, float fraction,
                                   const std::function<void(const T&)>& onRemoved = {}) {
    for (int count = RoundToInt(double(list.size()) * double(Clamp01(fraction))); count > 0; --count) {
        const auto removed = list.begin() + Random::Range(0, int(list.size()));
        if (onRemoved) onRemoved(*removed);
        list.erase(removed);
    }
    return list;
}

}  // namespace game::GameUtils
