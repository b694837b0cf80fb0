/*
 * Files scene objects into the grid's chunks when the game begins, and later searches those chunks
 * by place. Filing goes by an object's position or by the box of its renderers, and creates chunks
 * that don't exist yet. The searches for props and waypoints take existing chunks and pass over
 * empty cells. Buildings have to be gathered before objects can be parented to them.
 */
#include "game/city/grid/ChunkCollector.h"

#include "engine/core/Enum.h"
#include "engine/core/Log.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scene.h"
#include "game/city/CityTags.h"
#include "game/city/drawing/CityRenderers.h"
#include "game/city/grid/ChunkLOD_Local.h"
#include "game/city/grid/TavroChunksGlobal.h"
#include "game/destruction/PropDestruction.h"
#include "game/destruction/SingleBuilding.h"

#include <optional>

namespace game {

namespace {

SingleChunk& ChunkOf(const SceneObject& object) {
    return *TavroChunksGlobal::Instance()->GetOrCreateChunk(TavroChunksGlobal::WorldToGridIndex(object.Position()));
}

/// Calls `visit` for each place of a range, column by column.
template <class Visit>
void ForRange(const ChunkCollector::ChunkRange& range, Visit visit) {
    // Both ends are included: from (2, 3) to (3, 4) it visits (2, 3), (2, 4), (3, 3) and (3, 4).
    for (int x = range.Min.x; x <= range.Max.x; ++x)
        for (int y = range.Min.y; y <= range.Max.y; ++y) visit(Int2(x, y));
}

// A cell without a chunk counts as nothing found; no chunk is created for it.
bool CullInChunk(Int2 cell, StaticRendererType staticEntityType, Vec3 position) {
    const Ref<SingleChunk> chunk = TavroChunksGlobal::GetChunkAt(cell);
    return chunk && chunk->GetEntity(staticEntityType).Cull(position);
}

/// The building within whose box a place lies, a hand's breadth around it included.
Ref<SingleBuilding> BuildingAround(Vec3 place) {
    constexpr float Margin = 0.5f;
    for (const Int2& cell : TavroChunksGlobal::GetChunksInRing(place, 0, 1, true)) {
        const Ref<SingleChunk> chunk = TavroChunksGlobal::GetChunkAt(cell);
        if (!chunk) continue;
        for (const Ref<SingleBuilding>& building : chunk->BuildingsData) {
            // A building without a SingleBuilding component leaves an empty entry in this list.
            if (!building) continue;
            // The test runs in the building's own space, so a turned building is met exactly and
            // not by its wider upright box. With an extent of 10 a place 10.4 from the centre
            // still counts.
            const Bounds box{building->localBounds.Center, building->localBounds.Extents + Margin};
            if (box.Contains(building->Object()->ToLocal(place))) return building;
        }
    }
    return {};
}

}  // namespace

// ---- when the game begins ----

void ChunkCollector::GatherTaggedObjects_DestroyImmediate(Name tag, StaticRendererType entityType, bool encapsulate) {
    for (const Ref<SceneObject>& object : Scene::AllTagged(tag)) {
        SingleChunk& chunk = ChunkOf(*object);
        if (encapsulate) chunk.TryEncapsulateBound(*object);
        // The matrix is all that remains of the object, so it has to be taken before the object is
        // destroyed.
        chunk.GetEntity(entityType).AddNew(object->ToWorldMatrix());
        Destroy(object);
    }
}

// The member pointer chooses which of the chunk's point lists receives them.
void ChunkCollector::GatherPointsTaggedObjects_DestroyImmediate(Name tag,
                                                                TavroWaypoint::PointEntity SingleChunk::*entity) {
    for (const Ref<SceneObject>& object : Scene::AllTagged(tag)) {
        (ChunkOf(*object).*entity).Add(*object);
        DestroyNow(object);
    }
}

void ChunkCollector::GatherWaypoints(TavroWaypoint::WaypointType pathType,
                                     TavroWaypoint::WaypointEntity SingleChunk::*entity) {
    // A path goes into the list of every chunk it is related to, so one path can be found through
    // several chunks.
    for (const Ref<TavroWaypoint>& path : Scene::All<TavroWaypoint>())
        if (path->Type == pathType)
            for (const Int2& cell : path->RelatedChunk)
                ((*TavroChunksGlobal::Instance()->GetOrCreateChunk(cell)).*entity).Add(path, cell);
}

void ChunkCollector::GatherBuildings() {
    const std::vector<Ref<SceneObject>> buildings = Scene::AllTagged(CityTags::Building);
    Log::Info("the city has ", buildings.size(), " buildings");
    for (const Ref<SceneObject>& building : buildings) ChunkOf(*building).AddBuilding(building);
}

void ChunkCollector::GatherAllChunkLOD_Locals() {
    for (const Ref<ChunkLOD_Local>& local : Scene::All<ChunkLOD_Local>(true)) {
        SingleChunk& chunk = ChunkOf(*local->Object());
        local->Object()->SetParent(chunk.Object());
        // The chunk's box has to hold all forms of the thing, whichever of them is shown later.
        for (const Ref<MeshRenderer>& renderer : local->Object()->InChildren<MeshRenderer>(true))
            chunk.EncapsulateBound(*renderer);
        chunk.AddLocal(local);
    }
}

void ChunkCollector::GatherAllChunkLOD_MultiLocal() {
    for (const Ref<ChunkLOD_MultiLocal>& local : Scene::All<ChunkLOD_MultiLocal>(true)) {
        // Stays empty until the first renderer, so that the box begins with a real one. Without
        // any renderer the object's position decides on a single chunk.
        std::optional<Bounds> whole;
        for (const Ref<MeshRenderer>& renderer : local->Object()->InChildren<MeshRenderer>(true)) {
            const Bounds box = renderer->WorldBounds();
            if (whole)
                whole->Include(box);
            else
                whole = box;
        }
        if (whole)
            ForRange(ChunkRange::Of(*whole), [&](Int2 cell) {
                const Ref<SingleChunk> chunk = TavroChunksGlobal::Instance()->GetOrCreateChunk(cell);
                // Raises the chunk's top and leaves its sides alone, as the thing reaches over
                // several chunks and would widen each of them.
                chunk->EncapsulateMaxHeight(*whole);
                chunk->AddMultiLocal(local);
            });
        else
            ChunkOf(*local->Object()).AddMultiLocal(local);
        // Comes after the chunks are linked, since the level is the best among them.
        local->OnChunkLODChanged();
    }
}

// Looks through the BuildingsData of the chunks, so GatherBuildings has to run first. An object
// with no building around it keeps its parent.
void ChunkCollector::GatherTaggedObjects_And_ParentBuilding(Name tag) {
    for (const Ref<SceneObject>& object : Scene::AllTagged(tag))
        if (const Ref<SingleBuilding> building = BuildingAround(object->Position()))
            object->SetParent(building->Object());
}

void ChunkCollector::GatherTaggedObjects_And_ParentData(Name tag) {
    for (const Ref<SceneObject>& object : Scene::AllTagged(tag)) ChunkOf(*object).AddToDataNode(object);
}

// ---- later ----

bool ChunkCollector::Cull_StaticRendererEntity(Vec3 position, StaticRendererType staticEntityType) {
    return CullInChunk(TavroChunksGlobal::WorldToGridIndex(position), staticEntityType, position);
}

// The own chunk comes first, then its neighbours: debris is added to a chunk without a check that
// it lies within that chunk's cell.
bool ChunkCollector::CullAbs_StaticRendererEntity(Vec3 from, StaticRendererType staticEntityType) {
    if (Cull_StaticRendererEntity(from, staticEntityType)) return true;
    for (const Int2& cell : TavroChunksGlobal::GetChunksInRing(from, 0, 1, false))
        if (CullInChunk(cell, staticEntityType, from)) return true;
    return false;
}

void ChunkCollector::DestroyRooftopProps(const SingleBuilding& building, StaticRendererType staticEntityType,
                                         bool elseCull, bool cullOnly) {
    const Ref<CityRenderers> renderers = CityRenderers::Instance();
    ForRange(GetBuildingChunkRange(building), [&](Int2 cell) {
        const Ref<SingleChunk> chunk = TavroChunksGlobal::GetChunkAt(cell);
        if (!chunk) return;
        const StaticRendererEntity& entity = chunk->GetEntity(staticEntityType);
        for (size_t i = 0; i < entity.points.size(); ++i) {
            // A copy, with the size read anew in each round: the call below may change the very
            // lists that are walked here.
            const Mat4 place = entity.points[i];
            const Vec3 position(place[3]);
            // Destroyed props keep their entry, so they have to be passed over here.
            if (entity.pointsCull[i] || !building.propCheckBounds.Contains(building.Object()->ToLocal(position)))
                continue;
            renderers->DestroyPropFromDistance(position, PoseOf(place).Rotation, staticEntityType, elseCull, cullOnly);
        }
    });
}

void ChunkCollector::DestroyRooftopLocalProp(const SingleBuilding& building) {
    ForRange(GetBuildingChunkRange(building), [&](Int2 cell) {
        const Ref<SingleChunk> chunk = TavroChunksGlobal::GetChunkAt(cell);
        if (!chunk) return;
        // Walks a copy, because a destroyed local takes itself out of the chunk's own list through
        // RemoveLocal.
        const std::vector<Ref<ChunkLOD_Local>> locals(chunk->Locals().begin(), chunk->Locals().end());
        for (const Ref<ChunkLOD_Local>& local : locals) {
            if (!local || !building.propCheckBounds.Contains(building.Object()->ToLocal(local->Object()->Position())))
                continue;
            // Things that know how to break do so, and get the building's position for it; the
            // others just go.
            if (const Ref<PropDestruction> prop = local->Object()->Get<PropDestruction>())
                prop->DestroyPropInstant(building.Object()->Position());
            else
                Destroy(local->Object());
        }
    });
}

std::vector<ChunkCollector::StandingProp> ChunkCollector::GatherStreetProps(Vec3 place, float radius) {
    constexpr float Highest = 3;  // metres above it
    std::vector<StandingProp> found;
    // Looks no further than the neighbouring chunks, so a radius that reaches beyond them finds
    // nothing more.
    for (const Int2& cell : TavroChunksGlobal::GetChunksInRing(place, 0, 1, false)) {
        const Ref<SingleChunk> chunk = TavroChunksGlobal::GetChunkAt(cell);
        if (!chunk) continue;
        for (const StaticRendererType kind : EnumValues<StaticRendererType>()) {
            // `Count` only ends the enumeration, and debris is no standing prop.
            if (kind == StaticRendererType::Count || kind == StaticRendererType::Debrie) continue;
            const StaticRendererEntity& entity = chunk->GetEntity(kind);
            for (size_t i = 0; i < entity.points.size(); ++i) {
                const Vec3 at(entity.points[i][3]);
                // Both limits hold: a prop 4 m higher is left out even with a radius of 10, as is
                // one at the same height 11 m away.
                if (!entity.pointsCull[i] && std::abs(at.y - place.y) < Highest && Distance(at, place) < radius)
                    found.push_back({kind, PoseOf(entity.points[i])});
            }
        }
    }
    // Squared distances give the same order without a root.
    std::ranges::sort(found, {}, [&](const StandingProp& prop) { return SquaredDistance(prop.At.Position, place); });
    return found;
}

void ChunkCollector::GatherNearbyWaypoints(Vec3 from, TavroWaypoint::WaypointEntity SingleChunk::*entity,
                                           std::vector<Ref<TavroWaypoint>>& results) {
    // The caller's vector is emptied first, so it can be used again from call to call.
    results.clear();
    for (const Int2& cell : TavroChunksGlobal::GetChunksInRing(from, 0, 1, true))
        if (const Ref<SingleChunk> chunk = TavroChunksGlobal::GetChunkAt(cell)) {
            const auto& found = ((*chunk).*entity).Waypoints;
            results.insert(results.end(), found.begin(), found.end());
        }
}

ChunkCollector::ChunkRange ChunkCollector::ChunkRange::Of(const Bounds& box) {
    // Keeps a box that ends on a border out of the next chunk: with a border at x = 300, an end at
    // 300 is looked up as 299.999. The `max` below keeps a box thinner than the margin from ending
    // before it begins, which would make ForRange visit nothing.
    constexpr float Margin = 0.001f;
    return {TavroChunksGlobal::WorldToGridIndex(box.Min()),
            TavroChunksGlobal::WorldToGridIndex(glm::max(box.Min(), box.Max() - Margin))};
}

ChunkCollector::ChunkRange ChunkCollector::GetBuildingChunkRange(const SingleBuilding& building) {
    // The upright box around a turned building is wider than the building, so the range can
    // include chunks that it doesn't touch.
    return ChunkRange::Of(building.localBounds.Transformed(building.Object()->ToWorldMatrix()));
}

}  // namespace game
