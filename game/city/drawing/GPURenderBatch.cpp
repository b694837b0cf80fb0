/*
 * Keeps a fixed array of matrices, of which the first _count are in use, and draws one mesh at all
 * of them. The two kinds of batch differ in how they fill it: one appends and is emptied as a
 * whole, the other lets a SlotTable choose the slot so that single entries can go. Both mark a
 * change, and the next Draw passes the places on.
 */
#include "game/city/drawing/GPURenderBatch.h"

#include <algorithm>

namespace game {

GPURenderBatchBase::GPURenderBatchBase(std::shared_ptr<engine::Mesh> mesh, std::shared_ptr<Material> material,
                                       int capacity, const BatchLook& look)
    : _matrices(size_t(std::clamp(capacity, 0, MAX_INSTANCES))), _drawn(std::move(mesh)) {
    // Part 0 is the batch's own and shares propertyBlock, so values set there later still reach
    // the drawing. IsValid reads this part, so it has to stay.
    _drawn.Parts = {{0, std::move(material), propertyBlock}};
    _drawn.Layer = look.Layer;
    _drawn.CastShadows = look.ShadowCasting;
    _drawn.ReceiveShadows = look.ReceiveShadows;
}

void GPURenderBatchBase::AddSubmesh(int submeshIndex, std::shared_ptr<Material> material,
                                    std::shared_ptr<PropertyBlock> block) {
    _drawn.Parts.push_back({submeshIndex, std::move(material), std::move(block)});
}

void GPURenderBatchBase::Draw() {
    if (_count == 0) return;
    // The mark is taken back only when something is drawn; unchanged places aren't passed on
    // again.
    if (std::exchange(_isChanged, false)) _drawn.SetPlaces(Matrices());
    _drawn.Draw();
}

bool GPURenderBatch::Add(const Mat4& matrix) {
    if (_count >= Capacity()) return false;
    _matrices[size_t(_count++)] = matrix;
    _isChanged = true;
    return true;
}

void GPURenderBatch::Clear() {
    _count = 0;
    _isChanged = true;
}

void GPURenderBatch::RemoveSubmeshAt(int listIndex) {
    // Parts[0] is the batch's own, so index 0 of SubMeshes() is Parts[1].
    if (listIndex >= 0 && listIndex < int(SubMeshes().size())) _drawn.Parts.erase(_drawn.Parts.begin() + 1 + listIndex);
}

void GPURenderBatch::RemoveSubmeshesByMeshIndex(int submeshIndex) {
    const auto begin = _drawn.Parts.begin() + 1, end = _drawn.Parts.end();
    _drawn.Parts.erase(std::remove_if(begin, end, [&](const SubMesh& part) { return part.Submesh == submeshIndex; }),
                       end);
}

void GPURenderBatch::ClearSubmeshes() { _drawn.Parts.resize(1); }

GPURenderBatch_Dynamic::GPURenderBatch_Dynamic(std::shared_ptr<engine::Mesh> mesh, std::shared_ptr<Material> material,
                                               int capacity, const BatchLook& look)
    : GPURenderBatchBase(std::move(mesh), std::move(material), capacity, look), _slots(Capacity()) {}

bool GPURenderBatch_Dynamic::Add(uint64_t instanceId, const Mat4& matrix) {
    if (_count >= Capacity()) return false;
    const std::optional<int> slot = _slots.Add(instanceId);
    if (!slot) return false;
    _matrices[size_t(*slot)] = matrix;
    _count = _slots.Count();
    _isChanged = true;
    return true;
}

bool GPURenderBatch_Dynamic::RemoveById(uint64_t instanceId) {
    const std::optional<int> slot = _slots.Remove(instanceId);
    if (!slot) return false;
    _count = _slots.Count();
    // The last matrix fills the gap, as in the SlotTable. With five entries, removing slot 1 makes
    // _count 4 and copies matrix 4 to slot 1; if the last one went, it is copied onto itself.
    _matrices[size_t(*slot)] = _matrices[size_t(_count)];
    _isChanged = true;
    return true;
}

void GPURenderBatch_Dynamic::Clear() {
    // This needs no change mark: Draw skips an empty batch, and the next Add sets it.
    _count = 0;
    _slots.Clear();
}

}  // namespace game
