#include "game/hero/laser/ILaserInstance.h"

#include "game/foundation/tables/GameConstants.h"
#include "game/session/GameManager.h"

namespace game {

void ILaserInstance::PlayStartPulses() {
    const Curve& wave = GameConstants::SmoothUCurve;
    if (BlurEffect) GameManager::BlurModifier(BlurIntensity, BlurDuration, wave, Object()->Name);
    if (BrightEffect) GameManager::BrightnessModifier(BrightIntensity, BrightDuration, wave, Object()->Name);
}

}  // namespace game
