/*
 * Keeps a fog zone listed while it is enabled, eases its weight over time, and tells how strongly
 * it acts at a given point.
 */
#include "game/sky/fog/TAVROFogZone.h"

#include "engine/core/Time.h"
#include "game/sky/fog/TAVROFog.h"

#include <algorithm>

namespace game {

void TAVROFogZone::OnEnabled() { TAVROFog::RegisterZone(this); }
void TAVROFogZone::OnDisabled() { TAVROFog::UnregisterZone(this); }

void TAVROFogZone::OnFrame() {
    constexpr float Gone = 0.02f;
    if (FadeAndDestroy) {
        Enabled = false;
        // The easing only nears zero, so the object goes once the weight is under 0.02.
        if (_currentWeight < Gone) Destroy(Object());
    }
    _currentWeight = Lerp(_currentWeight, Enabled ? weight : 0, lerpSpeed * Time::Delta());
}

float TAVROFogZone::GetWeight(Vec3 cameraPos) const {
    // In local space the shape reaches 0.5 from its centre; the world scale turns the rest into
    // metres. For a box 20 wide, 0.75 along x is 5 metres outside, and a blend distance of 10
    // leaves half the weight.
    const Vec3 at = Object()->ToLocal(cameraPos), size = Object()->WorldScale();
    float outside;
    if (shape == FogZoneShape::Sphere)
        outside = std::max(0.f, glm::length(at) - 0.5f) * std::max({size.x, size.y, size.z});
    else
        outside = glm::length(glm::max(Vec3(0), glm::abs(at) - 0.5f) * size);
    if (outside <= 0) return _currentWeight;
    constexpr float NoBlend = 0.001f;
    return blendDistance <= NoBlend ? 0 : Clamp01(_currentWeight * (1 - outside / blendDistance));
}

}  // namespace game
