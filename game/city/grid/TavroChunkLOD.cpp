/*
 * Sorts the city into chunks once at the start, then gives chunks their level of detail from the
 * pre-render loop. The near and far lists come from `TavroChunksGlobal`, which is asked to
 * recentre them before they are read. Near chunks get a level by distance and sight on this
 * thread, while jobs work out one flag for each far chunk, which ends up either very low or
 * culled. The far flags may be read only after the job is complete.
 */
#include "game/city/grid/TavroChunkLOD.h"

#include "engine/jobs/Jobs.h"
#include "game/city/CityTags.h"
#include "game/city/drawing/GPURendererManager.h"
#include "game/city/grid/ChunkCollector.h"
#include "game/city/grid/TavroChunksGlobal.h"

namespace game {

namespace {

constexpr float KeepRadius = 300;  // metres, see ForceNotCullNearRadius

}  // namespace

struct TavroChunkLOD::CullCheckJob {
    std::span<const LODInstance> Boxes;
    FrustumCameraData Camera;
    float ForceKeepDistSq;
    std::span<uint8_t> Cull;

    // Each call writes only the byte of its own index, so calls on several cores don't touch each
    // other's results.
    void operator()(int i) const {
        Cull[size_t(i)] = ChunkLODMath::IsFarCulled(Boxes[size_t(i)], Camera, ForceKeepDistSq);
    }
};

void TavroChunkLOD::OnEnabled() {
    // `CollectFarChunks` stops at the same maximum, so each index of the far list has its flag
    // here.
    _farCullFlags->resize(TavroChunksGlobal::MAX_FAR_CHUNK_MEMORY_LENGTH);
    GPURendererManager::PreRenderLoop_Tick1.Add(this, &TavroChunkLOD::UpdateChunkLODs);
}

void TavroChunkLOD::OnDisabled() {
    GPURendererManager::PreRenderLoop_Tick1.Remove(this, &TavroChunkLOD::UpdateChunkLODs);
}

void TavroChunkLOD::OnStarted() {
    GPURendererManager::OnLODBiasChanged.Add(this, &TavroChunkLOD::RecalculateLOD_Distance);
    RecalculateLOD_Distance();
    CollectCity();
    GPURendererManager::ForceRender();  // the first picture shows everything
}

void TavroChunkLOD::RecalculateLOD_Distance(float) {
    const TavroChunksGlobal& grid = *TavroChunksGlobal::Instance();
    // Squared, because distances are compared without taking a root: 4 cells are 600 m and become
    // 360000.
    const auto squared = [](int cells) {
        const auto metres = float(cells * TavroChunksGlobal::CELLSIZE);
        return metres * metres;
    };
    _distances = {squared(grid.LOD0), squared(grid.LOD1), squared(grid.CULL)};
}

void TavroChunkLOD::CollectCity() {
    using Type = TavroWaypoint::WaypointType;
    for (const StaticRendererType kind : EnumValues<StaticRendererType>())
        if (kind != StaticRendererType::Debrie && kind != StaticRendererType::Count)
            ChunkCollector::GatherTaggedObjects_DestroyImmediate(CityTags::Of(kind), kind, true);
    ChunkCollector::GatherPointsTaggedObjects_DestroyImmediate(CityTags::TrafficPoint, &SingleChunk::TrafficPoints);
    ChunkCollector::GatherPointsTaggedObjects_DestroyImmediate(CityTags::BirdPoint, &SingleChunk::BirdsPoints);
    ChunkCollector::GatherWaypoints(Type::Pedestrian, &SingleChunk::PedestrianPaths);
    ChunkCollector::GatherWaypoints(Type::Traffic, &SingleChunk::TrafficPaths);
    ChunkCollector::GatherWaypoints(Type::Airway, &SingleChunk::AirTrafficPaths);
    ChunkCollector::GatherWaypoints(Type::Waterway, &SingleChunk::WaterTrafficPaths);
    ChunkCollector::GatherWaypoints(Type::Space, &SingleChunk::SpaceTrafficPaths);
    ChunkCollector::GatherWaypoints(Type::Birds, &SingleChunk::BirdPaths);
    ChunkCollector::GatherBuildings();
    ChunkCollector::GatherAllChunkLOD_Locals();
    ChunkCollector::GatherAllChunkLOD_MultiLocal();
    ChunkCollector::GatherTaggedObjects_And_ParentBuilding(CityTags::RoofObject);
    ChunkCollector::GatherTaggedObjects_And_ParentData(CityTags::DataObject);

    // All chunks start out hidden. The lists hold copies of the chunks' boxes, so they must be
    // built anew after the gathering.
    TavroChunksGlobal::CullAll();
    TavroChunksGlobal::Instance()->Recalculate_ChuckCollector();
}

void TavroChunkLOD::UpdateChunkLODs(const Camera&, bool cull) {
    // The exchange stores the new flag and gives back the old one, so everything is hidden once
    // when culling begins: false, true, true calls `CullAll` a single time.
    if (std::exchange(_lastCull, cull) != cull && cull) TavroChunksGlobal::CullAll();
    if (cull) return;

    TavroChunksGlobal& grid = *TavroChunksGlobal::Instance();
    grid.RecenterRing();  // after a cut the camera is elsewhere than when this frame began
    const FrustumCameraData camera = GPURendererManager::CameraFrustom;
    // Zero switches the radius off, since both level tests ask for a value above 0; otherwise it
    // is 90000 square metres.
    const float keep = GPURendererManager::FORCE_NOT_CULL_NEAR_RADIUS() ? KeepRadius * KeepRadius : 0;

    // The far ones on other cores, meanwhile the near ones.
    const auto& far = *grid._farChunks;
    // The job looks into the far boxes and the flags through spans, so neither may be resized or
    // refilled before `Complete`.
    JobHandle job = ParallelFor(int(far.Chunks.size()), 64, CullCheckJob{far.Boxes, camera, keep, *_farCullFlags});
    const auto& near = *grid._nearbyChunks;
    for (size_t i = 0; i < near.Chunks.size(); ++i)
        near.Chunks[i]->OnLODChange(ChunkLODMath::LevelOf(near.Boxes[i], camera, _distances, keep));
    job.Complete();
    for (size_t i = 0; i < far.Chunks.size(); ++i)
        far.Chunks[i]->OnLODChange((*_farCullFlags)[i] ? ChunkLODLevel::Cull : ChunkLODLevel::VeryLow);
}

}  // namespace game
