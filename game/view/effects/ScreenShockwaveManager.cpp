/*
 * Rings are kept in world space and grow in UpdateMe until they pass maxRadius. Begin projects
 * them through the camera into `_seen`, and Draw hands that list to the material. IsIdle goes by
 * the count that Begin leaves, so it is Begin that decides whether there is anything to draw.
 */
#include "game/view/effects/ScreenShockwaveManager.h"

#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"

namespace game {

void ScreenShockwaveManager::SpawnShockwave(Vec3 worldPos, float speed) {
    // Written as a negation so that NaN is turned away too.
    const bool wouldNeverEnd = !(speed > 0);
    if (wouldNeverEnd || _rings->size() >= MostRings) return;
    _rings->push_back({worldPos, 0, speed});
}

void ScreenShockwaveManager::UpdateMe() {
    for (Shockwave& ring : *_rings) ring.currentRadius += ring.speed * Time::Delta();
    std::erase_if(*_rings, [this](const Shockwave& ring) { return ring.currentRadius > maxRadius; });
}

Vec2 ScreenShockwaveManager::Begin() {
    constexpr float Unseen = 0.001f;
    _seenCount = 0;
    if (_rings->empty()) return Vec2(0);
    const Ref<Camera> camera = Object()->Get<Camera>();
    for (const Shockwave& ring : *_rings) {
        const Vec3 at = camera->WorldToViewport(ring.worldPosition);
        // Not in front of the camera, where a projected point means nothing.
        if (at.z <= 0) continue;
        // Fades at both ends: by default a ring 1 m away gets 0.98 * 0.5 = 0.49, and one at 50 m
        // gets 0.
        const float strength = Clamp01(1 - at.z / maxEffectDistance) * Clamp01(at.z / nearFadeDistance);
        // Can't overrun `_seen`, since SpawnShockwave keeps the rings to MostRings.
        if (strength > Unseen) _seen[_seenCount++] = {at.x, at.y, ring.currentRadius, strength};
    }
    return Vec2(0);
}

void ScreenShockwaveManager::Draw(const std::shared_ptr<RenderTarget>& source,
                                  const std::shared_ptr<RenderTarget>& target) {
    static const std::shared_ptr<Material> material = Material::Create("Shockwaves");
    static const PropertyId rings("Rings"), count("Count"), push("Push"), thickness("Thickness");
    material->Set(rings, std::span<const Vec4>(_seen));
    material->Set(count, int(_seenCount));
    material->Set(push, distortionStrength);
    material->Set(thickness, ringThickness);
    Drawing::Fill(source, target, *material);
}

}  // namespace game
