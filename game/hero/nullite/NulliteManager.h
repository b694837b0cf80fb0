#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/Game.h"

namespace game {

class NulliteStone;

/// Feels how deep the hero stands in the reach of nullite stones.
class NulliteManager : public DispatchedBehaviour, public OnlyOne<NulliteManager> {
public:
    static bool isInside() { return false; }  ///< He is weakened.

    void RegisterStone(Ref<NulliteStone> stone) {}
    void UnregisterStone(Ref<NulliteStone> stone) {}
};

}  // namespace game
