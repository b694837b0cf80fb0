#pragma once
#include "game/Game.h"
#include "engine/core/Event.h"
#include "engine/scene/Component.h"

#include <memory>

namespace game {

class TavroSkyStaticPreset;

/// The sky, the hour of the day and the weather.
class TavroSkyControl : public Component {
public:
    static inline Ref<TavroSkyControl> Instance;        ///< None in scenes without a sky of their own.

    bool automatic = true;              ///< The hour goes on by itself, and it rains now and then.
    float speed = 5;                    ///< How fast.
    float timeline = 6;                 ///< The hour, 0..24.
    bool Rain = false;

    static bool InSpace() { return false; }             ///< The camera has left the air.
    static inline Event<bool> OnSpaceStateChanged;
    static void SetStaticPreset(std::shared_ptr<TavroSkyStaticPreset> preset) {}        ///< None: the hour counts again.
    static void SetTimeOfDay(float hour) {}
    void TriggerLightining() {}
};

}  // namespace game
