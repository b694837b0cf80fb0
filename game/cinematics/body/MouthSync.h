#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <array>

namespace engine { class SkinnedMeshRenderer; }

namespace game {

/// Moves the lips to what somebody says.
class MouthSync : public DispatchedBehaviour {
public:
    Ref<SkinnedMeshRenderer> mouthBlendshapeMesh;
    std::array<int, 5> visemeIndices{-1, -1, -1, -1, -1};       ///< Blend shapes for A, E, I, O, U; −1: none.

    void ResetMouthSync() {}                            ///< Closes the mouth.
};

}  // namespace game
