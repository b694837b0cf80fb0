#pragma once
#include "engine/scene/Resources.h"
#include "game/Game.h"

namespace engine {
class Animator;
class SceneObject;
}  // namespace engine

namespace game {

/// Something that people hold, and how.
class PropAttatchment : public DataAsset {
public:
    Ref<SceneObject> InstantiateAndAttach(Ref<Animator> animator) { return nullptr; }   ///< Into the hand of a figure.
};

}  // namespace game
