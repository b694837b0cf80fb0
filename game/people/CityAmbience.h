#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// The sound of the city: people, rain, thunder, the hum of day and night, music while somebody fights.
class CityAmbience : public DispatchedBehaviour {
public:
    static inline Ref<CityAmbience> Instance;

    void SetRainWeight(float weight, float heightFade) {}
    void PlayLightning() {}
    void SwitchNight(bool night) {}
};

}  // namespace game
