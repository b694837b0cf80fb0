/*
 * Chooses a detail level for props by distance and view direction, in a job that runs between two
 * ticks of the render loop. Schedule flattens the instances of the registered renderers into one
 * array and starts the job; Collect waits for it and hands each renderer its slice of the results.
 * `_isScheduled` keeps the two in turn, and the job's arrays must not change while it is set.
 */
#include "game/city/drawing/StaticLODManager.h"

#include "engine/core/Log.h"
#include "engine/scene/Scene.h"
#include "game/foundation/tables/GameConstants.h"

namespace game {

// Each index writes its own result byte and nothing else, so the cores need no lock.
struct StaticLODManager::StaticLODJob {
    static constexpr float NEAR_ALWAYS_SQ = 100;  // so near it is there whatever the direction
    static constexpr float SqRadius = StaticGenericRenderer::RADIUS * StaticGenericRenderer::RADIUS;

    std::span<const LODItem> Items;
    Vec4 Depth;  // of a point, as the camera sees it
    Vec3 CameraPosition;
    std::span<uint8_t> Results;  // 0: hidden, else the level + 1

    void operator()(int i) const { Results[size_t(i)] = LevelOf(Items[size_t(i)]); }

    uint8_t LevelOf(const LODItem& item) const {
        const float distance = SquaredDistance(item.Position, CameraPosition) - SqRadius;
        if (distance <= NEAR_ALWAYS_SQ) return 1;
        const int last = int(item.Levels);
        // With thresholds 400, 2500 and 10000 and a last level of 2, a distance of 900 gives level
        // 1, returned as 2; 12000 gives 0.
        if (distance > item.LodDistSq[last] || glm::dot(Depth, Vec4(item.Position, 1)) <= 0) return 0;
        for (int level = 0; level < last; ++level)
            if (distance <= item.LodDistSq[level]) return uint8_t(level + 1);
        return uint8_t(last + 1);
    }
};

void StaticLODManager::OnCreated() {
    // Sized once: the job holds spans into both, which a later resize could leave dangling.
    _items->resize(MAX_ITEMS);
    _results->resize(MAX_ITEMS);
}

void StaticLODManager::OnStarted() {
    GPURendererManager::PreRenderLoop_Tick2.Add(this, &StaticLODManager::Schedule);
    GPURendererManager::PreRenderLoop_Tick3.Add(this, &StaticLODManager::Collect);
    GPURendererManager::OnLODBiasChanged.Add(this, &StaticLODManager::ChangeBias);
}

void StaticLODManager::OnDestroyed() {
    _job->Complete();
    GPURendererManager::PreRenderLoop_Tick2.Remove(this, &StaticLODManager::Schedule);
    GPURendererManager::PreRenderLoop_Tick3.Remove(this, &StaticLODManager::Collect);
    GPURendererManager::OnLODBiasChanged.Remove(this, &StaticLODManager::ChangeBias);
}

void StaticLODManager::RegisterRenderer(const Ref<StaticGenericRenderer>& renderer) {
    _renderers->push_back({renderer});
}

void StaticLODManager::Schedule(const engine::Camera& camera, bool cull) {
    if (*_isScheduled || cull) return;
    _itemCount = 0;
    for (Entry& entry : *_renderers) {
        const std::span<const Mat4> instances = entry.Renderer->Instances();
        entry.Start = _itemCount;
        // With 8000 items in, a renderer of 300 gets 192 and those after it none.
        entry.Count = std::min(int(instances.size()), MAX_ITEMS - _itemCount);
        if (entry.Count < int(instances.size()))
            Log::Warning("more than ", MAX_ITEMS, " props are in play; some of them are not seen");
        for (int i = 0; i < entry.Count; ++i)
            (*_items)[size_t(_itemCount++)] = {Vec3(instances[size_t(i)][3]), entry.Renderer->lODType,
                                               entry.Renderer->LodDistSq()};
    }
    // The third row of the matrix; its product with a point is the depth before the camera.
    const Vec4 depth = glm::transpose(GPURendererManager::CamWorldToLocal)[2];
    _job =
        ParallelFor(_itemCount, SchedulerBatch, StaticLODJob{*_items, depth, camera.Object()->Position(), *_results});
    _isScheduled = true;
}

void StaticLODManager::Collect(const engine::Camera&, bool cull) {
    if (!*_isScheduled || cull) return;
    _job->Complete();
    _isScheduled = false;
    if (!_hero) _hero = Scene::FirstTagged(GameConstants::PLAYER_TAG);
    for (const Entry& entry : *_renderers)
        entry.Renderer->ConsumeResults(std::span(*_results).subspan(size_t(entry.Start), size_t(entry.Count)));
}

void StaticLODManager::ChangeBias(float bias) {
    StaticGenericRenderer::BIAS = bias;
    // Results measured with the old distances are dropped; Collect then does nothing until the
    // next Schedule.
    _job->Complete();
    _isScheduled = false;
    for (const Entry& entry : *_renderers) entry.Renderer->RecalculateLOD_Distance();
}

}  // namespace game
