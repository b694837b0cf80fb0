#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Scene.h"
#include "game/foundation/assets/Holders.h"
#include "game/people/GenericPedestrian.h"
#include "game/population/CityAliveManager.h"

namespace game {

enum class ManualSpawnType { Pedestrian, Vehicle, AirVehicle, Foe };
/// What the end of a sequence does to its pedestrian.
enum class SequenceEndAction { None, Ragdoll };

/// Stands where a mission or a sequence needs one particular person, car, plane or foe, and makes it when asked.
class RuntimeManualSpawner : public Component {
public:
    ManualSpawnType Type = ManualSpawnType::Pedestrian;
    PrefabSelector Foe;                                      ///< Which one.
    PedestrianPreset PedPreset = PedestrianPreset::Default;  ///< Goes before `NPCIndex`.
    bool AutoSpawnOnStart = false;
    Ref<TavroWaypoint> Waypoint;  ///< None: he stands there, it is parked.
    int NPCIndex = -1;            ///< Of the looks or templates; −1: what belongs there.
    bool AutoDestroy = true;      ///< It may go when it is far.
    bool SkipNearFilter = false;
    bool NoHoldingProp = false;
    SequenceEndAction SequenceEnd = SequenceEndAction::None;
    Event<Ref<SceneObject>> OnSpawned, OnDestroyed;

    Ref<SceneObject> SpawnedObject() const { return _spawned; }
    void Spawn();
    void Despawn();  ///< It may need a moment to fade.
    /// False: the sequence must see to him.
    bool TryHandleSequenceEnd(const Ref<GenericPedestrian>& pedestrian);

private:
    friend class RuntimeSpawnDestroyRelay;

    void OnStarted() override;
    Ref<SceneObject> Make() const;
    int LookIndex() const;
    void Forget(const Ref<SceneObject>& object);

    Ref<SceneObject> _spawned;
    ManualSpawnType _spawnedType = ManualSpawnType::Pedestrian;
    bool _isDespawning = false;
};

/// On what was made: tells the place that it is gone.
class RuntimeSpawnDestroyRelay : public Component {
public:
    void Initialize(Ref<RuntimeManualSpawner> spawner) { _spawner = spawner; }

private:
    void OnDestroyed() override {
        if (_spawner && !Scene::Leaving()) _spawner->Forget(Object());
    }
    Ref<RuntimeManualSpawner> _spawner;
};

}  // namespace game
