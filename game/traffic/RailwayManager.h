#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/SceneObject.h"
#include "game/destruction/props/IPropDestroyListener.h"

#include <vector>

namespace game {

class AIRailController;
class RailWheeler;

/// A line of rails and the train on it. A new train comes some time after the last one is gone. Where a piece of the
/// track breaks, trains leave the rails.
class RailwayManager : public Component, public IPropDestroyListener {
public:
    struct RailwayWaypoint {
        Vec3 worldPos{0};    ///< Trains run through it.
        Vec3 worldPivot{0};  ///< Where the piece of track lies that carries it.
        bool destroyed = false;
    };

    std::vector<RailwayWaypoint> waypoints;  ///< In driving order. A ring ends where it begins.
    Ref<SceneObject> Train;                  ///< Template of the engine and of all its cars.
    Int2 RandomSegmentCount{3, 5};           ///< Cars behind the engine: from, and fewer than.
    Vec2 RespawnCooldown{20, 35};            ///< Seconds.
    int StartWaypointIndex = 0;

    static inline std::vector<Ref<RailwayManager>> AllRailways;
    static void ResetAll();  ///< All rails are whole again.

    int Count() const { return int(waypoints.size()); }
    bool IsValid() const { return Count() >= 2; }
    bool IsRing() const;
    int LastSegmentIndex() const { return std::max(Count() - 2, 0); }
    Vec3 GetWorldPosition(int index) const;

    bool IsDestroyed(int index) const;
    void SetDestroyed(int index, bool destroyed);
    void DestroyWaypoint(int index) { SetDestroyed(index, true); }
    void RepairWaypoint(int index) { SetDestroyed(index, false); }
    void RepairAllWaypoints();
    int DestroyNearestWaypoint(Vec3 position, float maxDistance);  ///< Returns which; −1: none is so near.
    void OnTrackDestroy(Vec3 position, Quat rotation);

    const Ref<AIRailController>& CurrentTrain() const { return currentTrain; }
    void SpawnTrain();  ///< When the start is whole and there is none.
    void CreateTrain();
    void TeleportTrainToStart();
    void CheckIfOnLand(const Ref<RailWheeler>& car);  ///< It has left the rails; on land it burns down.

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnStarted() override;

    Pose GetSpawnPose() const;
    Routine TrainSpawnRoutine();
    Routine TrainWatchRoutine(Ref<AIRailController> train);
    Routine LandCheckRoutine(Ref<RailWheeler> car);

    Ref<AIRailController> currentTrain;
};

}  // namespace game
