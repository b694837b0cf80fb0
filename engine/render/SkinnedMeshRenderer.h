#pragma once
#include "engine/render/Renderer.h"

namespace engine {

/// Shows a mesh that bends with bones and wears blend shapes. It is skinned once a frame by worker jobs, after all late
/// calls; every pass, baking and particles read that one result.
class SkinnedMeshRenderer : public Renderer {
public:
    std::shared_ptr<engine::Mesh> Mesh;
    std::vector<Ref<Transform>> Bones;  ///< In the order of the mesh's bind poses. Exchangeable at any time.
    bool SkinUnseen = false;            ///< Also while no camera sees it.

    /// 0..100, not clamped. Numbers that the mesh has no shape for are ignored.
    void SetBlendWeight(int shape, float weight);
    float BlendWeight(int shape) const;

    /// The body as it stands now, in the space of its object: a mesh without bones.
    MeshData Bake() const;
    /// Where the vertices are in the world, as they were last skinned. Empty before that.
    std::span<const Vec3> WorldPositions() const { return _positions; }

    /// Follow the body, also while it is switched off.
    Bounds WorldBounds() const override;

    /// Step 7 of the frame, after the late calls: all that a camera may see.
    static void SkinAll();

private:
    Look Prepare() override;
    /// Writes the vertices in the world. Safe beside others.
    void Skin(std::span<const Mat4> bones, Vec3* positions, Vec3* normals) const;
    void GatherBones(std::vector<Mat4>& bones) const;
    Bounds Measure() const;
    void TakeRoom();
    void SkinInto(std::byte* memory);

    std::vector<float> _blendWeights;
    // Of this frame.
    std::vector<Vec3> _positions, _normals;
    std::vector<Mat4> _bones;
    Bounds _bounds;
    int64_t _measured = -1;  // the frame
    int64_t _frame = -1;
    std::byte* _memory = nullptr;
    unsigned _buffer = 0;
    size_t _offset = 0;
};

}  // namespace engine
