#pragma once
#include "engine/core/Delegate.h"
#include "engine/core/RefSet.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Physics.h"
#include "game/city/TavroWaypoint.h"
#include "game/city/levels/LODProfile.h"
#include "game/population/AIRuntimeRadius.h"

namespace engine {
class Camera;
}

namespace game {

class SingleChunk;

/// Keeps up the number of people, cars, planes, boats or birds around a moving centre. It says when and where one comes
/// and goes; its owner makes and removes them. Places lie on the paths of the chunks around the centre; never nearer
/// than `DontSpawnRadius`, never farther than its profile's `MaxDistance`.
class AISpawner : public Part {
public:
    using EntitySelector = TavroWaypoint::WaypointEntity SingleChunk::*;
    using PointEntitySelector = TavroWaypoint::PointEntity SingleChunk::*;

    int MaxSpawn = 50;  ///< The player's options replace it.
    bool StopSpawning = false;
    std::shared_ptr<game::LODProfile> LODProfile;
    float DontSpawnRadius = 50;  ///< Metres.

    // ---- what makes a place good ----
    float CheckRadius = 3;  ///< Metres of free room, for `CollisionCheckMask`.
    bool UseCheckCollision = true;
    LayerMask CollisionCheckMask = 0;
    NavAreas AreaMask = EveryNavArea;  ///< Ground that a place is moved to; 0: it stays where it is.
    bool DontSpawnOnCorner = false;
    bool CheckOtherSpawnOverlap = false;      ///< Keeps `OverlapRadius` metres from others,
    bool AlsoCheckPointSpawnOverlap = false;  ///< also at places off the paths.
    float OverlapRadius = 2;

    Delegate<bool(Vec3)> IsGoodPlace;  ///< Whatever else counts; may be none.

    // ---- who is near ----
    bool UseNearFilter = true;
    float NearestCenterDistance = 25;  ///< Metres around the centre that `GetNearestCenterSpawn` searches.
    int FilterNearestListCount = 0;    ///< Longest length of `NearestTransformList`.

    // ---- how hard it works ----
    float UpdateInterval = 0.1f, CleanupUpdateInterval = 0.1f;  ///< Seconds.
    int ChecksPerFrame = 1;                                     ///< Bad places that it may look at in a frame.
    int ChunkRing = 1;                                          ///< How many chunks away it looks for places.
    int ChunkHistorySize = 3;                                   ///< Chunks that it spares for a while.

    // ---- whom it asks ----
    Delegate<Ref<SceneObject>(Vec3 position, Vec3 direction, Ref<TavroWaypoint> path)> OnSpawned;
    Delegate<void(Ref<SceneObject>)> OnDestroyInstance;

    /// Paths and, if there are, other places of its kind in a chunk. Its routines run on `runner`.
    void Initialize(Ref<SceneObject> runner, Ref<Camera> camera, EntitySelector selector,
                    PointEntitySelector pointSelector = nullptr);
    void Tick(Vec3 centerPosition, Vec3 cameraForward, float deltaTime);
    void RefreshFadeDistance();

    // ---- who is there; some may be gone since the last cleanup ----

    std::span<const Ref<SceneObject>> SpawnedNPCs() const { return _spawned; }
    int SpawnedCount() const { return int(_spawned.size()); }
    bool ReachedMaxCount() const { return SpawnedCount() >= MaxSpawn; }
    Ref<SceneObject> GetNearestSpawn() const { return _nearest; }
    Ref<SceneObject> GetNearestCenterSpawn() const { return _mostAhead; }  ///< The one that the camera looks at most.
    std::vector<Ref<SceneObject>> NearestTransformList;                    ///< The nearest first,
    int CurrentFilterNearestListCount = 0;                                 ///< and how many of them count.
    template <class T>
    std::vector<Ref<T>> GetSpawnsInsideRadius(Vec3 from, float radius) const {
        std::vector<Ref<T>> found;
        for (const Ref<SceneObject>& spawn : _spawned)
            if (spawn && SquaredDistance(spawn->Position(), from) <= radius * radius)
                if (Ref<T> it = spawn->Get<T>()) found.push_back(it);
        return found;
    }

    // ---- whether one could come there ----

    bool OverlapsOtherSpawn(Vec3 place) const;
    /// The ground to put it on; none when something is in the way.
    std::optional<Vec3> ValidateSpawnPoint(Vec3 place);

    // ---- exceptions ----

    /// One that somebody else made.
    void AddManualSpawned(const Ref<SceneObject>& go, bool skipAutoDestroy, bool skipNearFilter);
    void Remove(const Ref<SceneObject>& spawn);
    // From going when it is far, and from the questions who is near. False: nothing has changed.
    bool SkipAutoDestroy(const Ref<SceneObject>& spawn) { return spawn && _keptAlive.insert(spawn).second; }
    bool UnSkipAutoDestroy(const Ref<SceneObject>& spawn) { return spawn && _keptAlive.erase(spawn) > 0; }
    bool SkipNearFilter(const Ref<SceneObject>& spawn) { return spawn && _notNear.insert(spawn).second; }
    bool UnSkipNearFilter(const Ref<SceneObject>& spawn) { return spawn && _notNear.erase(spawn) > 0; }
    bool IsAutoDestroySkipped(const Ref<SceneObject>& spawn) const { return spawn && _keptAlive.contains(spawn); }
    bool IsNearFilterSkipped(const Ref<SceneObject>& spawn) const { return spawn && _notNear.contains(spawn); }

    void RegisterExclusion(const Ref<AIRuntimeRadius>& zone);
    void UnRegisterExclusion(const Ref<AIRuntimeRadius>& zone) { std::erase(_exclusions, zone); }
    std::span<const Ref<AIRuntimeRadius>> Exclusions() const { return _exclusions; }  ///< Some may be gone.
    bool IsGloballyExcluded();
    bool IsInsideExclusion(Vec3 position);
    int RemoveSpawnsInsideRadius(const Ref<AIRuntimeRadius>& zone);  ///< Returns how many.

private:
    Routine WaypointSpawnRoutine();
    Routine PointSpawnRoutine();

    void CleanupSpawns(Vec3 center, Vec3 cameraForward);
    void RemoveSpawnAt(size_t index);
    void InsertNearest(const Ref<SceneObject>& spawn, float squaredDistance);
    void RefreshChunkRing(Vec3 center);
    Ref<SingleChunk> PickSpawnChunk();
    bool IsInReach(Vec3 place) const;
    void SpawnAt(Vec3 place, Vec3 direction, const Ref<TavroWaypoint>& path);

    Ref<SceneObject> _runner;
    Ref<Transform> _camera;
    EntitySelector _selector = nullptr;
    PointEntitySelector _pointSelector = nullptr;

    std::vector<Ref<SceneObject>> _spawned;
    RefSet<SceneObject> _keptAlive, _notNear;
    Ref<SceneObject> _nearest, _mostAhead;
    std::vector<float> _nearestDistances;  // squared, of `NearestTransformList`
    std::vector<Ref<AIRuntimeRadius>> _exclusions;

    RoutineHandle _waypointRoutine, _pointRoutine;
    float _spawnTimer = 0, _cleanupTimer = 0;  // seconds
    Vec3 _lastCenter{0};
    Int2 _lastCell{-9999};
    std::vector<Ref<SingleChunk>> _chunks, _chunkHistory;
    float _despawnDistanceSq = 0;
};

}  // namespace game
