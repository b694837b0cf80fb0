#pragma once
#include "engine/core/Maths.h"
#include "engine/core/RoutineHandle.h"
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/Game.h"

#include <optional>
#include <span>

namespace engine {
class AntiAliasing;
class Bloom;
class Camera;
class MotionBlur;
class Sharpen;
class Upscaler;
}  // namespace engine

namespace game {

class TAVROGraphicsEnhancer;

/// Brings the player's options to the image effects beside it on the game's camera, each of which may be missing. While
/// things shine, it also sees to it that in the dark fainter things do than by day.
class CameraEffectsManager : public DispatchedBehaviour, public OnlyOne<CameraEffectsManager> {
public:
    // ---- from the lowest to the highest value of an option ----

    Vec2 MotionBlurShutterRange{45, 270};  ///< Degrees.
    Vec2 BrightnessMinMax{0, 2}, ContrastMinMax{0, 2}, SaturationMinMax{0.5f, 2};
    Vec2 SharpnessMinMax{0, 0.5f};

    // ---- what shines ----

    bool BloomFromScreenLuminance = true;   ///< Depends on how bright the picture is:
    Vec2 BloomLuminanceRange{0.05f, 1.2f};  ///< from here to there
    Vec2 BloomThresholdRange{0.7f, 1.5f};   ///< only what is brighter than this shines.
    float BloomLuminanceInterval = 0.1f;    ///< Seconds between two looks at the picture, 0.03 at least.
    float BloomThresholdSmoothing = 0.75f;  ///< Seconds in which two thirds of a change are done.

    // ---- options as their pages give them: numbers of a list, or 0..1 ----

    void SetAntiAliasing(int index);           ///< Off, FXAA, SMAA, TAA.
    void SetAmbientOcclusion(bool enabled) {}  ///< No graphics that the game runs on is meant to draw it.
    void SetBloom(bool enabled);
    void SetMotionBlur(float value);
    void SetBrightness(float value);
    void SetContrast(float value);
    void SetSaturation(float value);
    void SetSharpness(float value);
    void SetUpscaler(int index);  ///< 0: off; 1 to 6: ever smaller pictures.
    void SetDrawDistance(float metres);
    void PullFromOptions();  ///< All of them but the draw distance.

    /// Whether the eye gets used to bright and dark; it changes over `duration` seconds of real time.
    static void SetAdaptiveExposure(bool enable, float duration);
    float SceneLuminance() const { return _luminance.value_or(-1); }  ///< How bright the picture is; −1: unknown.

private:
    void OnCreated() override;
    void OnStarted() override;
    void UpdateMe() override { UpdateBloomThreshold(false); }

    void UpdateBloomThreshold(bool immediate);
    void RequestLuminance();
    void ReadLuminance(std::span<const std::byte> pixel);
    float LuminanceToThreshold(float luminance) const;
    Routine BlendExposure(float target, float duration);

    Ref<Camera> _camera;
    Ref<AntiAliasing> _antiAliasing;
    Ref<Bloom> _bloom;
    Ref<MotionBlur> _motionBlur;
    Ref<Sharpen> _sharpness;
    Ref<Upscaler> _upscaler;
    Ref<TAVROGraphicsEnhancer> _graphicsEnhancer;

    std::optional<float> _luminance, _smoothedThreshold;
    bool _isReading = false;
    double _nextReading = 0;  // in unscaled time
    RoutineHandle _exposureBlend;
};

}  // namespace game
