#pragma once
#include "game/foundation/motion/ValuePulseModifier.h"
#include "game/view/shake/ShakeTransform.h"

namespace game {

/// What blows, frights and throws do to the picture, from anywhere in the game. Where the scene lacks what would show
/// it, nothing happens.
class CameraFeel {
public:
    // ---- the camera shakes ----

    using ShakeEvent = std::shared_ptr<ShakeTransform::ShakeEvent>;  // none when there is no such shake
    using ShakeLoop = std::shared_ptr<ShakeTransform::ShakeLoop>;

    static ShakeEvent CameraShake(std::shared_ptr<const ShakeTransformEventData> data);
    /// Weaker with the distance, down to nothing at `radius` metres.
    static ShakeEvent CameraShake(std::shared_ptr<const ShakeTransformEventData> data, Vec3 position, float radius);
    static ShakeEvent CameraShake(std::string_view name);
    static ShakeEvent CameraShake(std::string_view category, std::string_view container, int index);
    static ShakeLoop CameraShakeLoop(std::shared_ptr<const ShakeTransformLoopData> data);

    // ---- pulses of what the camera shows ----
    // Timed ones rise evenly to their amplitude or follow a curve over 0..1 of their seconds. One that is named only is
    // its caller's to steer, for as long as the scene lasts.

    using PulseEvent = std::shared_ptr<ValuePulseModifier::PulseEvent>;

    static PulseEvent CamDistanceModifier(std::string name);
    static void FOVModifier(float amplitude, float duration, std::string name);

    static void VignetteModifier(float amplitude, float duration, std::string name);
    static void VignetteModifier(float amplitude, float duration, Curve curve, std::string name);
    static PulseEvent VignetteModifier(std::string name);

    static void BrightnessModifier(float amplitude, float duration, std::string name);
    static void BrightnessModifier(float amplitude, float duration, Curve curve, std::string name);
    static PulseEvent BrightnessModifier(std::string name);

    static void BlurModifier(float amplitude, float duration, std::string name);
    static void BlurModifier(float amplitude, float duration, Curve curve, std::string name);
    static PulseEvent BlurModifier(std::string name);

    static void RadialBlurModifier(float weight, float duration, std::string name);
    static void RadialBlurModifier(float weight, float duration, Curve curve, std::string name);

    static void SetBlur(bool value);  ///< The blur stays; else it fades away.

    /// A ring that bends the picture, with a flash and a blur unless `onlyWave`.
    static void ShockWave(Vec3 from, float speed, bool onlyWave);
};

}  // namespace game
