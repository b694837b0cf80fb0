#pragma once
#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

#include <vector>

namespace game {

class RuntimeManualSpawner;

/// A door that moves between the pose that it is built in, where it is closed, and another one.
class RoomDoor : public engine::Part {
public:
    Ref<Transform> Door;
    Vec3 OpenPosition{0}, OpenRotation{0};  ///< Below its parent; degrees.
    float MoveDuration = 1;                 ///< Seconds.

    bool Exists() const { return bool(Door); }
    bool IsOpen() const { return _isOpen; }
    void SavePose();
    Routine Move(bool open);  ///< From wherever it is.

private:
    Pose _closed;
    bool _isPoseSaved = false, _isOpen = false;
};

/// A room in which one fights: all who belong to it come at once, and when the last of them is gone its door opens and
/// the next room begins. Behind the hero the door closes, and the room before that one goes. Several of them in the
/// same place, without doors, are waves.
class SpawnRoomQuest : public Component {
public:
    RoomDoor Door;
    bool OpenOnComplete = true;
    bool CloseBehindVyrn = true;               ///< When he has gone on into the next room.
    float CloseTimeout = 10;                   ///< Seconds that the room before waits for him to leave it.
    std::vector<Ref<SceneObject>> VyrnBounds;  ///< Hold him here while he fights.
    Ref<SceneObject> SpawnerHolder;            ///< Who comes is found below it; none: below this object.
    bool ScareOrFleeOnSpawn = false;
    bool KeepSpawnsAlive = true;  ///< However far they are.
    bool AutoStart = false;       ///< The first room of a chain.
    Ref<SpawnRoomQuest> ConnectedRoom;

    // Where he is counted as being inside.
    Ref<Transform> AreaCenter;  ///< None: this object.
    bool BoxArea = true;        ///< Else it is a sphere.
    Vec3 BoxSize{10, 5, 10};
    float Radius = 8;

    Event<> OnRoomStarted, OnRoomCleared;
    Event<> OnComplete;  ///< Of the last room and of the first one: the way out is open.

    void StartRoom();
    void DespawnAll();  ///< Whoever has come goes, and nobody counts them.
    void OpenDoor();
    void CloseDoor();
    void SetVyrnBounds(bool enabled);
    bool ContainsVyrn();

    bool IsRunning() const { return _isRunning; }
    bool IsCleared() const { return _isCleared; }
    int AliveCount() const { return _aliveCount; }
    bool VyrnIsInside() const { return _vyrnIsInside; }
    Ref<SpawnRoomQuest> PreviousRoom() const { return _previousRoom; }

private:
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnDestroyed() override { UnsubscribeSpawners(); }

    void DisableChainedRooms();
    void CollectSpawners();
    void BeginRoom(Ref<SpawnRoomQuest> previous, Ref<SpawnRoomQuest> first);
    void SpawnAll();
    void OnSpawnDestroyed(Ref<SceneObject> spawned);
    void ClearRoom();
    Routine AfterClearRoutine();
    Routine CloseBehindRoutine();
    void DestroyRoom();
    void UnsubscribeSpawners();

    std::vector<Ref<RuntimeManualSpawner>> _spawners;
    Ref<SpawnRoomQuest> _previousRoom, _firstRoom;
    Ref<Transform> _vyrn;
    float _untilCheck = 0;  // seconds
    int _aliveCount = 0;
    bool _isRunning = false, _isCleared = false, _vyrnIsInside = false;
    bool _watchesForVyrn = false, _hasCollected = false, _hasSpawned = false;
};

}  // namespace game
