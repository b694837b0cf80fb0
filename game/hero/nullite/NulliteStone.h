#pragma once
#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game {

/// A crystal that weakens the hero around it, until he smashes it. It stands on an object with a `VyrnCombatTarget`.
class NulliteStone : public Component {
public:
    Event<Ref<NulliteStone>> OnStoneDestroyed;
    float radius = 5;                    ///< Metres.
    Ref<Transform> Crystal;              ///< Grows out of the ground,
    float crystalAnimationDuration = 1;  ///< in so many seconds.
    float audioFadeOutDuration = 0.35f;

    void UpdateValues() {}  ///< Needed after it was moved or its radius changed.
};

}  // namespace game
