/*
 * Keeps the one shared set of flares and works out where they and their elements go on the screen.
 * GetScreenPosition projects a flare by its place, or by its direction if it sits on a sun; the
 * ray offset and the flare data then shift and turn single elements along the line through the
 * middle.
 */
#include "game/view/flares/LensFlareRegistry.h"

#include <cmath>

namespace game {

LensFlareRegistry& LensFlareRegistry::Instance() {
    static LensFlareRegistry registry;
    return registry;
}

Vec3 LensFlareRegistry::WorldToViewportLocal(const View& view, Vec3 cameraPos, Vec3 point) {
    const Vec4 clip = view.ToClip * Vec4(view.isCameraRelative ? point - cameraPos : point, 0);
    return {clip.x / clip.w * 0.5f + 0.5f, 1 - (clip.y / clip.w * 0.5f + 0.5f), clip.w};
}

Vec3 LensFlareRegistry::WorldToViewportDistance(const Camera& camera, Vec3 point) {
    // The fourth component 0 leaves out the camera's own place, so only the direction of `point`
    // counts; its length cancels in the division by w.
    const Vec4 clip = camera.Projection() * (camera.View() * Vec4(point, 0));
    return {clip.x / clip.w * 0.5f + 0.5f, clip.y / clip.w * 0.5f + 0.5f, clip.w};
}

Vec3 LensFlareRegistry::WorldToViewport(const Camera& camera, bool isLocalLight, const View& view, Vec3 point) {
    return isLocalLight ? WorldToViewportLocal(view, camera.Object()->Position(), point)
                        : WorldToViewportDistance(camera, point);
}

Vec2 LensFlareRegistry::GetScreenPosition(const TavroFlare& flare, const Camera& camera, const View& view) {
    const Ref<Light> light = flare.Object()->Get<Light>();
    const bool isSun = light && light->Kind == Light::Shape::Sun;
    // A sun shines along its forward axis, so it is seen the opposite way.
    const Vec3 at = isSun ? flare.Object()->Forward() * -camera.Far : flare.Object()->Position();
    const Vec3 seen = WorldToViewport(camera, !isSun, view, at);
    return {seen.x * 2 - 1, 1 - seen.y * 2};
}

Vec2 LensFlareRegistry::GetLensFlareRayOffset(Vec2 screenPos, float position, float cos0, float sin0) {
    const Vec2 way = screenPos * position;
    // Without a turn, position 1 gives the light's place negated, which leads from the light to
    // the middle: (0.5, 0.2) becomes (-0.5, -0.2).
    return {way.y * sin0 - way.x * cos0, -(way.y * cos0) - way.x * sin0};
}

Vec4 LensFlareRegistry::GetFlareData(const ElementPlace& e) {
    float turn = 180 - e.angleDeg;
    // Such an element also takes off the angle of its way, after that is turned by `angularOffset`
    // and stretched by the scale and the ratio.
    if (e.autoRotate) {
        const Vec2 way = -(e.translationScale * e.screenPos * e.position);
        const float angle = Radians(-e.angularOffset), cosine = std::cos(angle), sine = std::sin(angle);
        const Vec2 turned = Normalised(Vec2(way.x * cosine - way.y * sine, way.x * sine + way.y * cosine));
        const Vec2 scaled = e.translationScale * e.localScreenRatio * turned;
        turn -= Degrees(std::atan2(scaled.y, scaled.x));
    }
    const Vec2 offset = e.translationScale * e.rayOff0 + e.positionOffset;
    return {std::cos(Radians(turn)), -std::sin(Radians(turn)), offset.x, offset.y};
}

}  // namespace game
