#pragma once
#include "engine/render/ImageEffect.h"
#include "engine/scene/Component.h"
#include "game/foundation/motion/ValuePulseModifier.h"

namespace game {

/// Blurs the whole picture: behind menus for as long as they are open, and for moments. Stands beside the camera.
class MobileBlurEffects : public Component, public ImageEffect {
public:
    float spread = 3;             ///< How far it reaches, in hundredths of the picture.
    float iteration = 2;          ///< Rounds of blurring: more are smoother and dearer.
    bool FadeBlur = true;         ///< The blur goes away; false: it comes.
    float FadeSpeed = 2;          ///< Per second, also in a pause.
    ValuePulseModifier Modifier;  ///< Pulses of 0..1.

    int Place() const override { return Order::Game + 30; }
    bool IsIdle() const override { return _amount <= 0 || spread <= 0; }
    void Draw(const std::shared_ptr<RenderTarget>& source, const std::shared_ptr<RenderTarget>& target) override;

private:
    void OnFrame() override;

    float _fade = 0, _amount = 0;  // 0..1
};

}  // namespace game
