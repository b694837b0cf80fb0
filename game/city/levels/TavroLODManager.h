#pragma once
#include "engine/core/Event.h"
#include "engine/jobs/Jobs.h"
#include "engine/render/Camera.h"
#include "engine/scene/OnlyOne.h"
#include "game/city/levels/LODComponent.h"

namespace game {

/// Tells everything that moves about the city how much detail it needs, a few times a second.
class TavroLODManager : public DispatchedBehaviour, public OnlyOne<TavroLODManager> {
public:
    static inline Event<> OnLODRecalculate;  ///< Distances have changed.

    Ref<Camera> mainCamera;       ///< By default the scene's.
    float updateInterval = 0.2f;  ///< Seconds; from the options when it is created.

    void Register(const Ref<LODComponent>& component);
    void Unregister(const Ref<LODComponent>& component);
    void RecalculateLOD(float bias = 1);
    void SetBias(float bias);
    /// Where its levels 0, 1 and 2 end, in square metres.
    static Vec3 LODDistancesSq(const LODComponent& component);
    int Count() const { return int(_components->size()); }

    void UpdateMe() override;

private:
    struct CalculateLODJob;
    struct Item {
        Vec3 Position;
        float RadiusSq;
        Vec3 DistancesSq;
        int Level;  ///< What came out.
    };

    void OnCreated() override;
    void OnStarted() override;
    void OnDestroyed() override;
    void DropJob();
    void Apply();

    Fresh<std::vector<Ref<LODComponent>>> _components;
    Fresh<std::vector<Item>> _items;  // one for each of them
    Fresh<JobHandle> _job;
    Fresh<bool> _jobRunning{false};
    float _timer = 0;
};

}  // namespace game
