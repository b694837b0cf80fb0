#pragma once
#include "engine/render/Renderer.h"

namespace engine {

/// Shows a mesh that bends with bones and wears blend shapes. It is skinned once a frame by worker jobs, after all late
/// calls; every pass, baking and particles read that one result.
class SkinnedMeshRenderer : public Renderer {
public:
    std::shared_ptr<engine::Mesh> Mesh;
    std::vector<Ref<Transform>> Bones;      ///< In the order of the mesh's bind poses. Exchangeable at any time.
    bool SkinUnseen = false;                ///< Also while no camera sees it.

    /// 0..100, not clamped. -1 and what lies beyond the mesh's last shape are ignored.
    void SetBlendWeight(int shape, float weight);
    float BlendWeight(int shape) const;

    /// The body as it stands now, in the space of its object: a mesh without bones.
    MeshData Bake() const;
    /// Where the vertices are now, in the world. Empty until it was skinned for the first time.
    std::span<const Vec3> WorldPositions() const { return _positions; }

    /// Follow the body, also while it is switched off.
    Bounds WorldBounds() const override;

    /// Step 7 of the frame, after the late calls.
    static void SkinAll();

private:
    std::vector<float> _blendWeights;
    std::vector<Vec3> _positions;
};

}  // namespace engine
