/*
 * Sends a blur and a brightness pulse along one curve, each only if its flag is set, under this
 * object's name.
 */
#include "game/hero/laser/ILaserInstance.h"

#include "game/foundation/tables/GameConstants.h"
#include "game/view/CameraFeel.h"

namespace game {

void ILaserInstance::PlayStartPulses() {
    const Curve& wave = GameConstants::SmoothUCurve;
    if (BlurEffect) CameraFeel::BlurModifier(BlurIntensity, BlurDuration, wave, Object()->Name);
    if (BrightEffect) CameraFeel::BrightnessModifier(BrightIntensity, BrightDuration, wave, Object()->Name);
}

}  // namespace game
