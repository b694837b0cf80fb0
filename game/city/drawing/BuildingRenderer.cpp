/*
 * Draws buildings of distant chunks in two ways: as simpler meshes in batches of the
 * GPURendererManager, and farther out as boxes that it draws itself after that manager's loop.
 * Chunks hand in their lists with Add or AddFake and take them back with the matching Remove,
 * using the same ids. The place of a design in buildingInstances links everything: it picks the
 * batch, the boxes and the number that the shader reads. A box batch keeps its data packed and
 * sends a group to the GPU again only after a change.
 */
#include "game/city/drawing/BuildingRenderer.h"

#include "engine/render/MeshRenderer.h"
#include "game/city/grid/TavroChunksGlobal.h"

namespace game {

// ---- boxes ----

FakeBuildingBatch::FakeBuildingBatch(std::shared_ptr<Mesh> mesh, std::shared_ptr<Material> material, int capacity,
                                     const BatchLook& look)
    : _mesh(std::move(mesh)), _material(std::move(material)), _look(look), _slots(capacity) {
    // Room for the expected number; beyond it the vectors grow by themselves.
    _matrices.reserve(size_t(capacity));
    _tileIds.reserve(size_t(capacity));
}

FakeBuildingBatch::Group& FakeBuildingBatch::GroupOf(int slot) {
    // Makes groups until there is one for this slot. If a group held 1000, slot 2500 would need
    // the third, with index 2. Groups are held by pointer, so references to them survive when the
    // list grows.
    while (slot >= int(_groups.size()) * GROUP_SIZE) {
        Group& group = *_groups.emplace_back(std::make_unique<Group>());
        group.Batch.Mesh = _mesh;
        group.Batch.Parts = {{0, _material, {}}};
        group.Batch.Layer = _look.Layer;
        group.Batch.CastShadows = _look.ShadowCasting;
        group.Batch.ReceiveShadows = _look.ReceiveShadows;
        group.Batch.IsEndless = true;
    }
    return *_groups[size_t(slot / GROUP_SIZE)];
}

void FakeBuildingBatch::Add(uint64_t id, const Mat4& matrix, int tileID) {
    const std::optional<int> slot = _slots.Add(id);
    // Without a slot nothing may be appended: matrices and numbers have to stay in step with the
    // slots.
    if (!slot) return;
    _matrices.push_back(matrix);
    _tileIds.push_back(float(tileID));
    GroupOf(*slot).IsChanged = true;
}

void FakeBuildingBatch::RemoveById(uint64_t id) {
    const std::optional<int> slot = _slots.Remove(id);
    if (!slot) return;
    // The last entry fills the gap, so two groups change: the one with the gap and the one that
    // loses its last entry. Count is already one lower here and so names the old last slot: of 5
    // entries with slot 1 removed, it is 4, and entry 4 moves to 1. In the last group both are the
    // same.
    GroupOf(*slot).IsChanged = GroupOf(Count()).IsChanged = true;
    _matrices[size_t(*slot)] = _matrices.back();
    _tileIds[size_t(*slot)] = _tileIds.back();
    _matrices.pop_back();
    _tileIds.pop_back();
}

void FakeBuildingBatch::Clear() {
    // No group has to be marked: with a count of 0 nothing is drawn, and each later Add marks the
    // group that it fills.
    _slots.Clear();
    _matrices.clear();
    _tileIds.clear();
}

void FakeBuildingBatch::Draw() {
    static const PropertyId index("Index");
    for (int first = 0; first < Count(); first += GROUP_SIZE) {
        Group& group = GroupOf(first);
        // Full groups first, then the rest: 2500 boxes in groups of 1000 would make draws of 1000,
        // 1000 and 500.
        const size_t count = size_t(std::min(Count() - first, GROUP_SIZE));
        // The flag is cleared while it is read, so an unchanged group is drawn again from what it
        // was last given.
        if (std::exchange(group.IsChanged, false)) {
            group.Batch.SetPlaces(Matrices().subspan(size_t(first), count));
            group.Batch.SetValues(index, TileIds().subspan(size_t(first), count));
        }
        group.Batch.Draw();
    }
}

// ---- all buildings ----

void BuildingRenderer::OnCreated() {
    GPURendererManager& manager = *GPURendererManager::Instance();
    for (const std::shared_ptr<Mesh>& boxes : LOD2Mesh)
        _fakeBuildings->push_back(
            std::make_shared<FakeBuildingBatch>(boxes, LOD2Material, 2048, BatchLook{Shadows::On, true, layer}));
    // Shared by all and 0 until now, so chunks that ask earlier visit no design and touch no batch
    // that isn't there.
    BuildingVariationCount = int(buildingInstances.size());
    for (int i = 0; i < BuildingVariationCount; ++i) {
        BuildingInstance& design = buildingInstances[size_t(i)];
        // When two designs share a mesh, the first keeps it, and GetBuildingIndex gives the lower
        // number.
        if (design.LOD0) _variationOfMesh.try_emplace(design.LOD0.get(), i);
        design.LOD1_GPU =
            &manager.CreateDyanmicBatch(design.LOD1, LODMaterial, true, Shadows::On, LOD1_CAPACITY, layer);
        // The shop part shares the property block of the first, so fade distances set on that
        // block hold for both.
        if (design.LOD1 && design.LOD1->SubmeshCount() > 1)
            design.LOD1_GPU->AddSubmesh(1, ShopMaterial, design.LOD1_GPU->propertyBlock);
    }
    // Has to follow the loop, as it writes to the batch of each design.
    RecalculateLOD_Distance();
}

void BuildingRenderer::OnEnabled() { GPURendererManager::PostRenderLoop.Add(this, &BuildingRenderer::DrawFake); }
void BuildingRenderer::OnDisabled() { GPURendererManager::PostRenderLoop.Remove(this, &BuildingRenderer::DrawFake); }
void BuildingRenderer::OnDestroyed() {
    for (const auto& boxes : *_fakeBuildings) boxes->Clear();  // chunks that go with it may still ask
}

void BuildingRenderer::DrawFake(const engine::Camera&, bool cull) {
    if (cull) return;
    for (const auto& boxes : *_fakeBuildings) boxes->Draw();
}

int BuildingRenderer::BoxCount() const {
    int count = 0;
    for (const auto& boxes : *_fakeBuildings) count += boxes->Count();
    return count;
}

void BuildingRenderer::RecalculateLOD_Distance() {
    static const PropertyId fadeIn("FadeInDistance"), fadeOut("FadeOutDistance");
    const Ref<TavroChunksGlobal> grid = TavroChunksGlobal::Instance();
    if (!grid) return;
    constexpr float Cell = TavroChunksGlobal::CELLSIZE;
    for (const BuildingInstance& design : buildingInstances) {
        // Both distances follow from the grid's rings. With cells of 100 m, an LOD0 of 2 and an
        // LOD1 of 8, meshes fade in at 250 m and out at 700 m. To be called again when the rings
        // change.
        design.LOD1_GPU->propertyBlock->Set(fadeIn, float(grid->LOD0) * Cell + Cell / 2);
        design.LOD1_GPU->propertyBlock->Set(fadeOut, float(grid->LOD1) * Cell - Cell);
    }
}

namespace {

/// Calls `visit` with each design of a chunk and its number.
template <class Visit>
void ForDesigns(const SingleChunk& chunk, Visit visit) {
    // A chunk may list more or fewer designs than the renderer has; only numbers that both know
    // are visited.
    const size_t count = std::min(chunk.Variations.size(), size_t(BuildingRenderer::BuildingVariationCount));
    for (size_t i = 0; i < count; ++i) visit(chunk.Variations[i], int(i));
}

}  // namespace

void BuildingRenderer::Add(const SingleChunk& chunk) {
    ForDesigns(chunk, [&](const SingleChunk::Variation& all, int design) {
        // The lists of a design run in parallel: entry i of each belongs to the same building.
        // Those marked as culled are left out.
        for (size_t i = 0; i < all.Buildings.size(); ++i)
            if (!all.Buildings_Cull[i])
                buildingInstances[size_t(design)].LOD1_GPU->Add(all.Buildings_ID[i], all.Buildings[i]);
    });
}

void BuildingRenderer::Remove(const SingleChunk& chunk) {
    ForDesigns(chunk, [&](const SingleChunk::Variation& all, int design) {
        // Takes away all ids, also of buildings that were culled when the chunk was added or have
        // been since. Checking the marks here would leave the latter standing.
        for (const uint64_t id : all.Buildings_ID) buildingInstances[size_t(design)].LOD1_GPU->RemoveById(id);
    });
}

void BuildingRenderer::AddFake(const SingleChunk& chunk) {
    ForDesigns(chunk, [&](const SingleChunk::Variation& all, int design) {
        // The design goes along as the tile number, because several designs can share one batch of
        // boxes and the shader has to tell them apart.
        for (size_t i = 0; i < all.Buildings_Low_Bound.size(); ++i)
            if (!all.Buildings_Cull[i]) BoxesOf(design).Add(all.Buildings_ID[i], all.Buildings_Low_Bound[i], design);
    });
}

void BuildingRenderer::RemoveFake(const SingleChunk& chunk) {
    ForDesigns(chunk, [&](const SingleChunk::Variation& all, int design) {
        // An id without a box is skipped by RemoveById, so culled buildings do no harm here.
        for (const uint64_t id : all.Buildings_ID) BoxesOf(design).RemoveById(id);
    });
}

int BuildingRenderer::GetBuildingIndex(const SceneObject& building) const {
    const Ref<MeshRenderer> renderer = building.Get<MeshRenderer>();
    // An object without a renderer ends up like one with an unknown mesh: both give -1.
    const auto found = renderer ? _variationOfMesh.find(renderer->Mesh.get()) : _variationOfMesh.end();
    return found == _variationOfMesh.end() ? -1 : found->second;
}

int BuildingRenderer::GetLOD2BuildingIndex(const SceneObject& building) const {
    const int index = GetBuildingIndex(building);
    return index < 0 ? -1 : buildingInstances[size_t(index)].LOD2_Index;
}

}  // namespace game
