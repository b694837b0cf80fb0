#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// Blood, smoke and scratches that violence leaves.
class GoreManager : public Component {
public:
    static inline bool GORE = true;  ///< An option: one sees blood.

    static void SmokeImpact(Vec3 position) {}
    static Ref<SceneObject> CreateBloodSplash(Vec3 position, int size, bool bloodDrops) { return nullptr; }
    /// Of somebody who is dragged along; whoever asks for it moves and destroys it.
    static Ref<SceneObject> CreateBloodTrailQ(Vec3 position, Quat rotation) { return nullptr; }
};

}  // namespace game
