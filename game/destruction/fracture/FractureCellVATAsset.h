#pragma once
#include "engine/scene/Resources.h"
#include "game/Game.h"

namespace engine {
class Material;
class Mesh;
class Texture;
}  // namespace engine

namespace game {

/// A thing in pieces, and how each of them moves: worked out in advance, read from a texture by the vertex stage.
class FractureCellVATAsset : public DataAsset {
public:
    std::shared_ptr<Mesh> mesh;
    std::shared_ptr<Material> material;
    std::shared_ptr<Texture> animationTexture;
    std::string legacyAnimationClip;  ///< Of a `SimpleAnimation` that moves beside it; may be empty.
    int cellCount = 0, frameCount = 0;
    float fps = 30;      ///< Frames a second.
    float duration = 0;  ///< Seconds.
};

}  // namespace game
