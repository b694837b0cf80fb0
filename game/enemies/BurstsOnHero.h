#pragma once
#include "engine/physics/Touch.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// A hero who flies fast is a missile himself: what he meets bursts. Sits beside a `VyrnCombatTarget` and a trigger.
class BurstsOnHero : public Component, public TriggerListener {
public:
    float Fast = 25;        ///< m/s
    float Touching = 2.2f;  ///< Metres.

private:
    void OnTriggerStayed(const Ref<Collider>& other) override;
};

}  // namespace game
