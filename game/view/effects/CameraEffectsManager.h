#pragma once
#include "engine/core/Maths.h"
#include "engine/core/RoutineHandle.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// Brings the player's options to the image effects of the game's camera, beside which it stands.
class CameraEffectsManager : public DispatchedBehaviour {
public:
    static inline Ref<CameraEffectsManager> Instance;

    // As the pages of options give them: numbers of a list, or 0..1.
    void SetAntiAliasing(int index) {}
    void SetAmbientOcclusion(bool enabled) {}
    void SetBloom(bool enabled) {}
    void SetMotionBlur(float value) {}
    void SetBrightness(float value) {}
    void SetContrast(float value) {}
    void SetSaturation(float value) {}
    void SetSharpness(float value) {}
    void SetUpscaler(int index) {}
    void SetDrawDistance(float metres) {}
    void PullFromOptions() {}  ///< All of them but the draw distance.

    /// Whether the eye gets used to bright and dark; it changes over `duration` seconds of real time.
    static void SetAdaptiveExposure(bool enable, float duration) {}
    float SceneLuminance() const { return -1; }  ///< How bright the picture is; −1: unknown.
};

}  // namespace game
