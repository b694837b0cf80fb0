#pragma once
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game {

/// Blood on the ground behind somebody who is wounded.
class BloodTrailParticleEmitter : public Component {
public:
    void Detatch() {}  ///< No more of it; what lies there fades.
};

}  // namespace game
