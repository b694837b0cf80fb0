#pragma once
#include "engine/jobs/Jobs.h"
#include "engine/scene/OnlyOne.h"
#include "game/city/drawing/StaticGenericRenderer.h"

namespace game {

/// Chooses the level of every prop in play, on all cores.
class StaticLODManager : public Component, public OnlyOne<StaticLODManager> {
public:
    static constexpr int MAX_ITEMS = 8192;  ///< Props in play; what is beyond isn't seen.

    int SchedulerBatch = 64;  ///< Props that a core takes at a time.

    void RegisterRenderer(const Ref<StaticGenericRenderer>& renderer);
    int ItemCount() const { return _itemCount; }
    /// Who wants colliders around him; none outside of play.
    Ref<Transform> Hero() const { return _hero; }

private:
    /// One prop as the job sees it.
    struct LODItem {
        Vec3 Position;
        StaticLODType Levels;
        Vec3 LodDistSq;
    };
    struct StaticLODJob;
    struct Entry {
        Ref<StaticGenericRenderer> Renderer;
        int Start = 0, Count = 0;  ///< Its props among all items.
    };

    void OnCreated() override;
    void OnStarted() override;
    void OnDestroyed() override;

    void Schedule(const engine::Camera& camera, bool cull);
    void Collect(const engine::Camera& camera, bool cull);
    void ChangeBias(float bias);

    Fresh<std::vector<LODItem>> _items;
    Fresh<std::vector<uint8_t>> _results;
    Fresh<std::vector<Entry>> _renderers;
    Fresh<JobHandle> _job;
    Fresh<bool> _isScheduled{false};
    int _itemCount = 0;
    Ref<Transform> _hero;
};

}  // namespace game
