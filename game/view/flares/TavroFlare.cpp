/*
 * Draws a lamp's flare once a frame as a row of squares just before the camera. The cheap tests
 * come first, then the ray; only a lamp that passes them all has its elements placed along the
 * line through the middle of the screen and drawn in one call.
 */
#include "game/view/flares/TavroFlare.h"

#include "engine/render/Camera.h"
#include "game/sky/weather/Drops.h"

#include <algorithm>
#include <cmath>

namespace game {

void TavroFlare::LateUpdateMe() {
    const Ref<Camera> camera = Camera::Main();
    if (!flare || !flareMat || !camera) return;
    const Transform& eye = *camera->Object();
    const Vec3 seen = camera->WorldToScreen(Object()->Position()), way = Object()->Position() - eye.Position();
    const float distance = glm::length(way);
    if (seen.z <= 0 || distance > maxDistance) return;
    // At distance 0 the ray would have no direction.
    if (distance > 0 && Physics::CastRay(eye.Position(), way, distance, occlusionMask)) return;

    constexpr Vec2 Reference{1920, 1080};  // pixels
    const Vec2 screen = camera->PixelSize(), toMiddle = screen * 0.5f - Vec2(seen);
    const float scale = std::min(screen.x / Reference.x, screen.y / Reference.y) * intensity * 100;
    _places->clear();
    for (const TavroFlarePreset::Element& element : flare->elements) {
        // With the middle at x = 960 and the lamp at 1500, position 2 gives 1500 - 2 * 540 = 420,
        // the mirrored place.
        const Vec2 at = Vec2(seen) + toMiddle * element.position;
        const float roll =
            element.rotation + (element.rotateWithCamera ? Degrees(std::atan2(toMiddle.y, toMiddle.x)) : 0);
        // A little beyond the near plane, so that it does not cut the squares away.
        const Pose place{camera->ScreenToWorld({at, camera->Near + 0.01f}), eye.Rotation() * AngleAxis(roll, Forward)};
        _places->push_back(ToMatrix(place, Vec3(scale * element.scale)));
    }
    static const PropertyId brightness("Brightness"), lamp("Lamp");
    _block.Set(brightness, intensity);
    _block.Set(lamp, Vec3(Vec2(seen) / screen, seen.z));
    DrawInstances(*_places, {.Mesh = DropSquare(), .Material = flareMat, .Block = &_block, .Only = camera});
}

}  // namespace game
