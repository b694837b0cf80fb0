/*
 * Holds what stands in one cell of the city and switches it between levels of detail. OnLODChange
 * is the centre: it sets the data node, props, buildings and local things to the new level.
 * `_inBatches` and `_inBoxes` record what the building drawer has of this chunk, so that it is
 * taken out exactly when it was put in. Destruction marks buildings as left out and then has them
 * drawn anew.
 */
#include "game/city/grid/SingleChunk.h"

#include "engine/core/Log.h"
#include "engine/render/MeshRenderer.h"
#include "game/city/drawing/CityRenderers.h"
#include "game/city/grid/ChunkLOD_Local.h"
#include "game/city/grid/TavroChunksGlobal.h"
#include "game/destruction/SingleBuilding.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/foundation/tables/GlobalAssets.h"

#include <algorithm>

namespace game {

void SingleChunk::OnCreated() {
    // Read once, so CityRenderers has to exist before the first chunk; otherwise the entities get
    // no renderer and nothing is drawn in batches or boxes.
    _renderers = CityRenderers::Instance();
    bounds = {Object()->Position(), TavroChunksGlobal::BASE_CELL_EXTENDS};
    _dataNode = NewObject("seen from close by", Object());
    if (!_renderers) return;
    for (size_t kind = 0; kind < _entities.size(); ++kind)
        _entities[kind].Initialize(_renderers->GetStaticRenderer(StaticRendererType(kind)));
}

void SingleChunk::OnDestroyed() {
    const Ref<BuildingRenderer> drawer = Drawer();
    if (!drawer) return;
    if (_inBatches) drawer->Remove(*this);
    if (_inBoxes) drawer->RemoveFake(*this);
    for (StaticRendererEntity& entity : _entities) entity.Remove();
}

Ref<BuildingRenderer> SingleChunk::Drawer() const { return _renderers ? _renderers->BuildingRenderer : nullptr; }

// ---- filling it ----

void SingleChunk::AddBuilding(const Ref<SceneObject>& building) {
    const Ref<MeshRenderer> renderer = building->Get<MeshRenderer>();
    if (renderer) EncapsulateBound(*renderer);
    AddToDataNode(building);

    const int variation = Drawer() ? Drawer()->GetBuildingIndex(*building) : -1;
    // By now it is below the data node, so it still appears at High.
    if (variation < 0) return Log::Warning("only seen from close by, its mesh is of no known design: ", building->Name);
    if (Variations.empty()) Variations.resize(size_t(BuildingRenderer::BuildingVariationCount));
    BuildingsData.push_back(building->Get<SingleBuilding>());
    // Its four lists run in parallel: the same index means the same building, which CullMarkOf
    // relies on.
    Variation& same = Variations[size_t(variation)];
    same.Buildings.push_back(building->ToWorldMatrix());
    same.Buildings_Cull.push_back(false);
    same.Buildings_ID.push_back(building->InstanceId());
    same.Buildings_Low_Bound.push_back(GameUtils::GetInstanceMatrixFromRenderer(renderer));
}

void SingleChunk::AddLocal(const Ref<ChunkLOD_Local>& lod) {
    if (!lod || std::ranges::find(_locals, lod) != _locals.end()) return;
    _locals.push_back(lod);
    lod->chunk = this;
}

void SingleChunk::RemoveLocal(const Ref<ChunkLOD_Local>& lod) { std::erase(_locals, lod); }

void SingleChunk::AddMultiLocal(const Ref<ChunkLOD_MultiLocal>& lod) {
    if (!lod || std::ranges::find(_multiLocals, lod) != _multiLocals.end()) return;
    _multiLocals.push_back(lod);
    // The link goes both ways: the thing reads the levels of its chunks and leaves their lists
    // when it is destroyed.
    lod->AddChunk(this);
}

void SingleChunk::RemoveMultiLocal(const Ref<ChunkLOD_MultiLocal>& lod) { std::erase(_multiLocals, lod); }

void SingleChunk::AddToDataNode(const Ref<SceneObject>& object) { object->SetParent(_dataNode); }

void SingleChunk::EncapsulateBound(const Renderer& renderer) { bounds.Include(renderer.WorldBounds()); }

void SingleChunk::TryEncapsulateBound(const SceneObject& object) {
    if (const Ref<MeshRenderer> renderer = object.Get<MeshRenderer>()) EncapsulateBound(*renderer);
}

void SingleChunk::EncapsulateMaxHeight(const Bounds& volume) {
    Vec3 top = bounds.Max();
    // A top of 20 becomes 35 under a bridge that reaches 35, and stays 20 under one that reaches
    // 12.
    top.y = std::max(top.y, volume.Max().y);
    bounds = Bounds::Between(bounds.Min(), top);
}

// ---- destruction ----

void SingleChunk::AddDebries(std::span<const Mat4> points) {
    // An entity without points is never rendering, so its flag can't tell whether debris is to be
    // seen; the first debris is therefore shown at once.
    const bool isShown = Debrie().isRendering() || !Debrie().IsAvailable();
    // Taken out before the list grows, so that the renderer is asked to remove just what it was
    // given.
    Debrie().Remove();
    for (const Mat4& point : points) Debrie().AddNew(point);
    if (isShown) Debrie().Add();
}

void SingleChunk::ClearDebries() { Debrie().Clear(); }

// Finds a building's mark by design and place; null without a drawer, for an unknown design or
// with none at that place. The pointer holds until the list of marks grows.
char* SingleChunk::CullMarkOf(const SceneObject& building) {
    // About 0.32 m: a building 0.3 m off matches with 0.09, one 0.4 m off doesn't with 0.16.
    constexpr float SamePlace = 0.1f;  // square metres
    const int index = Drawer() ? Drawer()->GetBuildingIndex(building) : -1;
    if (index < 0 || index >= int(Variations.size())) return nullptr;
    Variation& variation = Variations[size_t(index)];
    const Vec3 place = building.Position();
    const auto found = std::ranges::find_if(
        variation.Buildings, [&](const Mat4& other) { return SquaredDistance(Vec3(other[3]), place) <= SamePlace; });
    if (found == variation.Buildings.end()) return nullptr;
    return &variation.Buildings_Cull[size_t(found - variation.Buildings.begin())];
}

bool SingleChunk::CullBuilding(const Ref<SceneObject>& building) {
    char* const mark = CullMarkOf(*building);
    if (!mark) return false;
    *mark = true;
    // Remembered for ResetCull, which switches it on again.
    _culledBuildings.push_back(building);
    building->SetActive(false);
    RedrawBuildings();
    return true;
}

void SingleChunk::ShowAlwaysItself(const Ref<SceneObject>& building, bool always) {
    char* const mark = CullMarkOf(*building);
    const bool wasAlways = std::ranges::find(_alwaysThemselves, building) != _alwaysThemselves.end();
    if (!mark || wasAlways == always) return;
    if (always)
        _alwaysThemselves.push_back(building);
    else
        std::erase(_alwaysThemselves, building);
    // The data node is off below High, so a building that always shows itself has to hang on the
    // chunk. Its mark keeps batches and boxes from drawing it a second time. Once this ends, a
    // destroyed building keeps its mark.
    building->SetParent(always ? Ref<SceneObject>(Object()) : _dataNode);
    *mark = always || std::ranges::find(_culledBuildings, building) != _culledBuildings.end();
    RedrawBuildings();
}

void SingleChunk::ResetCull() {
    for (StaticRendererEntity& entity : _entities) entity.ResetCull();
    ClearDebries();
    for (const Ref<SingleBuilding>& building : BuildingsData)
        if (building) building->ResetDestruction();
    // Clears the marks of buildings that always show themselves too; the loop further down sets
    // these again, before anything is redrawn.
    for (Variation& variation : Variations) std::ranges::fill(variation.Buildings_Cull, false);
    for (const Ref<SceneObject>& building : _culledBuildings)
        if (building) building->SetActive(true);
    _culledBuildings.clear();
    for (const Ref<SceneObject>& building : _alwaysThemselves)
        if (building) *CullMarkOf(*building) = true;
    // The marks have to be final here, as the drawer is given the chunk anew.
    RedrawBuildings();
    Force_RefreshLOD();
}

// ---- levels ----

void SingleChunk::OnLODChange(ChunkLODLevel TargetLOD) {
    if (TargetLOD == CurrentLOD) return;
    // Set before the rest, because ShowBuildings and the multi-locals read it.
    CurrentLOD = TargetLOD;
    _dataNode->SetActive(TargetLOD == ChunkLODLevel::High);
    for (StaticRendererEntity& entity : _entities)
        if (TargetLOD >= ChunkLODLevel::Low)
            entity.Add();
        else
            entity.Remove();
    // Entities ignore a second Add or Remove, so going from Medium to High leaves the props as
    // they are.
    if (BuildingsAvailable()) ShowBuildings();
    for (const Ref<ChunkLOD_Local>& local : _locals) local->SetVisibility(TargetLOD);
    for (const Ref<ChunkLOD_MultiLocal>& local : _multiLocals) local->OnChunkLODChanged();
}

/// From close by they are objects of their own, below the data node. Boxes are also the skyline of chunks out of reach.
void SingleChunk::ShowBuildings() {
    BuildingRenderer& drawer = *Drawer();
    const bool inBatches = CurrentLOD == ChunkLODLevel::Medium;
    // The drawer is called on a change only. From Medium to Low the batches go and the boxes come;
    // at High the chunk is in neither.
    if (std::exchange(_inBatches, inBatches) != inBatches) inBatches ? drawer.Add(*this) : drawer.Remove(*this);
    const bool inBoxes = CurrentLOD < ChunkLODLevel::Medium;
    if (std::exchange(_inBoxes, inBoxes) != inBoxes) inBoxes ? drawer.AddFake(*this) : drawer.RemoveFake(*this);
}

/// After it has changed who is left out.
void SingleChunk::RedrawBuildings() {
    // At High neither flag is set and nothing needs redrawing; the next Add comes with the new
    // marks.
    if (_inBatches) {
        Drawer()->Remove(*this);
        Drawer()->Add(*this);
    }
    if (_inBoxes) {
        Drawer()->RemoveFake(*this);
        Drawer()->AddFake(*this);
    }
}

void SingleChunk::Force_RefreshLOD() {
    const ChunkLODLevel level = CurrentLOD;
    if (level == ChunkLODLevel::Cull) return;
    // OnLODChange ignores a level that is already set, so the way leads through Cull and back. At
    // Cull itself there would be no way back to take, hence the return above.
    OnLODChange(ChunkLODLevel::Cull);
    OnLODChange(level);
}

void SingleChunk::Force_Cull() {
    // Any level but Cull would do: it gets the next call past its check for an unchanged level.
    // What was drawn is still known from the flags.
    CurrentLOD = ChunkLODLevel::VeryLow;
    OnLODChange(ChunkLODLevel::Cull);
}

Vec3 SingleChunk::WaypointCollisionCheck(Vec3 from) {
    // The ray falls from y = 500 to y = -500; the height of `from` plays no part.
    constexpr float Top = 500, Length = 1000;
    const bool wasActive = _dataNode->IsSwitchedOn();
    _dataNode->SetActive(true);  // the ground that is only there from close by counts too
    const Hit hit = Physics::CastRay({from.x, Top, from.z}, -Up, Length, GlobalAssets::MinimapWaypointMask);
    // Put back as it was, or a far chunk would keep its close-by objects switched on.
    _dataNode->SetActive(wasActive);
    // Without a hit the result is the origin, which a caller can't tell from a hit there.
    return hit ? hit.Point : Vec3(0);
}

}  // namespace game
