#pragma once
#include "engine/core/Fresh.h"
#include "engine/scene/SceneObject.h"
#include "game/sky/fog/TavroFogPreset.h"

namespace game {

enum class FogZoneShape { Box, Sphere };

/// A place with a fog of its own, which comes and goes softly. Its object's scale is its size.
class TAVROFogZone : public Component {
public:
    bool Enabled = true;
    FogZoneShape shape = FogZoneShape::Box;
    std::shared_ptr<TavroFogPreset> preset;
    float weight = 1;
    float blendDistance = 0.5f;   ///< Metres outside over which it thins out.
    float lerpSpeed = 0.5f;       ///< Share of the rest by which it comes or goes, per second.
    bool FadeAndDestroy = false;  ///< It thins out, then its object goes.

    /// How much of its fog there is for a camera at that place, 0..1.
    float GetWeight(Vec3 cameraPos) const;

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;

    Fresh<float> _currentWeight{0};
};

}  // namespace game
