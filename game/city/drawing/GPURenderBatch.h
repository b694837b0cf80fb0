#pragma once
#include "engine/render/InstancedBatch.h"
#include "game/Game.h"
#include "game/city/drawing/SlotTable.h"

namespace game {

/// How a batch meets light and cameras.
struct BatchLook {
    Shadows ShadowCasting = Shadows::On;
    bool ReceiveShadows = true;
    int Layer = 0;
};

/// One mesh at up to 1023 places, drawn at once. `GPURendererManager` makes and draws them.
class GPURenderBatchBase {
public:
    using SubMesh = InstancedBatch::Part;
    static constexpr int MAX_INSTANCES = 1023;

    GPURenderBatchBase(std::shared_ptr<engine::Mesh> mesh, std::shared_ptr<Material> material, int capacity,
                       const BatchLook& look);

    /// Shader values of this batch alone; read live.
    const std::shared_ptr<PropertyBlock> propertyBlock = std::make_shared<PropertyBlock>();

    int Capacity() const { return int(_matrices.size()); }
    int Count() const { return _count; }
    std::span<const Mat4> Matrices() const { return std::span(_matrices).first(size_t(_count)); }
    bool IsValid() const { return _drawn.Mesh && _drawn.Parts[0].Material && _count > 0; }
    const std::shared_ptr<engine::Mesh>& Mesh() const { return _drawn.Mesh; }

    /// Draws another part of the mesh at the same places.
    void AddSubmesh(int submeshIndex, std::shared_ptr<Material> material, std::shared_ptr<PropertyBlock> block = {});
    std::span<const SubMesh> SubMeshes() const { return std::span(_drawn.Parts).subspan(1); }
    void Draw();

protected:
    std::vector<Mat4> _matrices;
    int _count = 0;
    bool _isChanged = false;  ///< Since they were last drawn.
    InstancedBatch _drawn;
};

/// Emptied and filled anew by its owner.
class GPURenderBatch : public GPURenderBatchBase {
public:
    using GPURenderBatchBase::GPURenderBatchBase;

    bool Add(const Mat4& matrix);  ///< False when it is full.
    void Clear();

    void RemoveSubmeshAt(int listIndex);
    void RemoveSubmeshesByMeshIndex(int submeshIndex);
    void ClearSubmeshes();
};

/// Knows each place by a number, so that single ones can come and go.
class GPURenderBatch_Dynamic : public GPURenderBatchBase {
public:
    GPURenderBatch_Dynamic(std::shared_ptr<engine::Mesh> mesh, std::shared_ptr<Material> material, int capacity,
                           const BatchLook& look);

    bool Add(uint64_t instanceId, const Mat4& matrix);  ///< False when it is full or has that number.
    bool RemoveById(uint64_t instanceId);
    void Clear();

private:
    SlotTable _slots;
};

}  // namespace game
