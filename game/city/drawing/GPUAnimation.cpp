/*
 * Hands a baked mesh and the places of its copies to the instanced drawing, with shadows on; one
 * form keeps the baked material and can add shader values, the other takes a material of the
 * caller's instead.
 */
#include "game/city/drawing/GPUAnimation.h"

#include "engine/render/InstancedBatch.h"

namespace game {

void GPUAnimationDrawer::Draw(const GPUAnimationData& asset, std::span<const Mat4> coords, const PropertyBlock* block) {
    DrawInstances(
        coords, {.Mesh = asset.bakedMesh, .Material = asset.bakedMaterial, .Block = block, .CastShadows = Shadows::On});
}

void GPUAnimationDrawer::Draw(const GPUAnimationData& asset, std::span<const Mat4> coords,
                              std::shared_ptr<Material> newMaterial) {
    DrawInstances(coords, {.Mesh = asset.bakedMesh, .Material = std::move(newMaterial), .CastShadows = Shadows::On});
}

}  // namespace game
