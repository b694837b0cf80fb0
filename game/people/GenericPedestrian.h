#pragma once
#include "game/Game.h"
#include "engine/scene/SceneObject.h"

namespace game {

/// Somebody who lives in the city.
class GenericPedestrian : public DispatchedBehaviour {
public:
    Ref<SceneObject> ActiveProp;        ///< What he holds in his hand.
    bool TempProp = false;              ///< It belongs to what he does at the moment: a phone for a photo.
};

}  // namespace game
