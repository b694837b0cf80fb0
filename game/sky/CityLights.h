#pragma once
#include "game/Game.h"
#include "engine/scene/Component.h"

namespace game {

/// Switches the city between day and night.
class CityLights : public Component {
public:
    static inline Ref<CityLights> Instance;

    bool LightStatus = false;           ///< The lights of the night are on.

    static bool LIGHT_STATUS() { return Instance && Instance->LightStatus; }
};

}  // namespace game
