#pragma once
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/scene/Resources.h"
#include "game/Game.h"

namespace game {

/// A mesh whose movement lies in a texture that its material reads: a crowd costs no more than a fence.
class GPUAnimationData : public DataAsset {
public:
    std::shared_ptr<Texture> bakedTexture;
    std::shared_ptr<Material> bakedMaterial;
    std::shared_ptr<Mesh> bakedMesh;
    std::vector<Vec3> animationFrameData;
};

/// Draws such a mesh in this frame, at many places.
struct GPUAnimationDrawer {
    static void Draw(const GPUAnimationData& asset, std::span<const Mat4> coords, const PropertyBlock* block = nullptr);
    static void Draw(const GPUAnimationData& asset, std::span<const Mat4> coords,
                     std::shared_ptr<Material> newMaterial);
};

}  // namespace game
