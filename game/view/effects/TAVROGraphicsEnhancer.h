#pragma once
#include "engine/render/ImageEffect.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// Gives the picture its colours: exposure, tones, contrast, vignette. The last effect of the game's camera.
class TAVROGraphicsEnhancer : public Component {
public:
    void SetVignetteIntensity(float intensity) {}
    void SetBrightnessPulse(float pulse) {}

    // What the player's options add.
    void SetInternalContrast(float value) {}
    void SetInternalSaturation(float value) {}
    void SetInternalBrightness(float value) {}
    float InternalAdaptiveExposureWeight() const { return 1; }
    void SetInternalAdaptiveExposureWeight(float weight) {}

    bool AdaptationActive() const { return false; }
    std::shared_ptr<RenderTarget> AdaptationTarget() const {
        return nullptr;
    }  ///< One pixel: how bright the picture is.
};

}  // namespace game
