/*
 * Answers what a camera or the window shows, places interface elements and arrows for points in
 * the world, and tells whether a pointer is over the interface. A negative z of a projected point
 * means that it is behind the camera, so the tests check z as well as x and y.
 */
#include "game/foundation/helpers/GameUtils.h"

#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/render/Rendering.h"
#include "engine/ui/EventSystem.h"

#include <algorithm>
#include <cmath>

namespace game::GameUtils {

bool IsLookingAtA(const Transform& viewer, Vec3 a, Vec3 b) {
    // The cosine of the angle off the view direction: the larger one is nearer to the middle of
    // the view, however far away the point is.
    const auto ahead = [&](Vec3 point) { return glm::dot(viewer.Forward(), Normalised(point - viewer.Position())); };
    return ahead(a) > ahead(b);
}

bool IsInFrontAndWithinDistance(const Transform& camera, Vec3 target, float maxDistance) {
    const Vec3 way = target - camera.Position();
    return SquaredLength(way) <= maxDistance * maxDistance && glm::dot(camera.Forward(), Normalised(way)) > 0;
}

bool IsVisibleFromCamera(const Camera& camera, Vec3 worldPoint) {
    const Vec3 view = camera.WorldToViewport(worldPoint);
    // Clamping leaves x and y unchanged only if they were within 0..1 already.
    return view.z >= 0 && view == Vec3(glm::clamp(Vec2(view), 0.f, 1.f), view.z);
}

bool IsInsideCamera(Vec3 screenPosition, float edgeMargin) {
    // A margin of 50 in a window 1000 wide allows 50 to 950, both included.
    const Vec2 point(screenPosition), least(edgeMargin), most = Vec2(Rendering::WindowSize()) - edgeMargin;
    return screenPosition.z >= 0 && glm::all(glm::greaterThanEqual(point, least)) &&
           glm::all(glm::lessThanEqual(point, most));
}

ArrowIndicator GetArrowIndicatorPositionAndAngle(Vec3 screenPosition, Vec3 center, Vec2 bounds) {
    Vec2 way = Vec2(screenPosition - center);
    if (screenPosition.z < 0) way = -way;  // behind the camera everything is mirrored
    // A quarter turn is taken off because `atan2` counts from the right, while the arrow's zero is
    // straight up.
    const float angle = std::atan2(way.y, way.x) - Pi / 2;

    // Along the line through the centre, y is `slope` times x: endless for a target straight above or below.
    const float slope = std::cos(angle) / -std::sin(angle);
    float y = std::cos(angle) > 0 ? bounds.y : -bounds.y;
    float x = y / slope;
    // Tries the upper or lower edge first and moves to a side edge if x lies too far out. For a
    // way of (400, 100) and bounds of (200, 150) the slope is 0.25: y = 150 would need x = 600, so
    // x becomes 200 and y 50.
    if (std::abs(x) > bounds.x) {
        x = std::copysign(bounds.x, x);
        y = x * slope;
    }
    return {center + Vec3(x, y, 0), angle};
}

void FollowWorldPointUI(const Ref<RectTransform>& element, Vec3 worldPoint, const Ref<Camera>& camera,
                        bool hideWhenOffscreen) {
    if (!element || !camera) return;
    const Vec3 screen = camera->WorldToScreen(worldPoint);
    const bool isOnScreen = screen.z > 0 && IsInsideCamera(screen);
    if (hideWhenOffscreen) element->Object()->SetActive(isOnScreen);
    // Off the screen the element isn't moved; if it isn't hidden either, it stays where it was
    // last shown.
    if (isOnScreen) element->Object()->SetPosition(Vec3(Vec2(screen), 0));
}

Vec2 AnchoredToScreen(RectTransform& rect) { return Vec2(rect.Object()->ToWorld(Vec3(rect.AnchoredPosition(), 0))); }

bool CheckIsOverUI() {
    if (!Input::IsInPlay() && EventSystem::IsOverInterface(Input::MousePosition())) return true;
    // One finger over the interface is enough, whatever the others touch.
    return std::ranges::any_of(Input::Touches(), EventSystem::IsOverInterface, &Touch::Position);
}

}  // namespace game::GameUtils
