#pragma once
#include "engine/core/RoutineHandle.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

class PropDestruction;

/// Breaks all that stands around it, one after the other.
class PropDestructionChain : public Component {
public:
    float Radius = 10;  ///< Metres.

    void TriggerChainDestruction();

private:
    static Routine BreakLater(Ref<PropDestruction> prop);
};

}  // namespace game
