#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// The sea: what falls into it splashes and sinks.
class WaterManager : public Component {
public:
    static inline Ref<WaterManager> Instance;
    static inline float WATER_LEVEL = 0;  ///< Metres; good while there is an `Instance`.
};

}  // namespace game
