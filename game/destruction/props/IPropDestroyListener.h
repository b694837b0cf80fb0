#pragma once
#include "engine/core/Delegate.h"
#include "engine/core/Maths.h"
#include "game/Game.h"

namespace game {

class PropDestruction;

/// Somebody who decides what happens when a thing breaks that names him: a bridge for its sections, a flock for a bird.
class IPropDestroyListener {
public:
    Delegate<void(Ref<PropDestruction>)> OnPropDestroy;  ///< The thing itself is left alone.
    Delegate<void(Vec3, Quat)> OnPropDestroyInstance;    ///< A prop of the city has gone from there.

    virtual ~IPropDestroyListener() = default;
};

}  // namespace game
