/*
 * Runs a chain of fights, room after room. BeginRoom gathers the spawners and lets SpawnAll count
 * who came; OnSpawnDestroyed counts them down, and at zero ClearRoom starts the routine that
 * begins the connected room and opens the door. A room with a predecessor also polls in OnFrame
 * for the hero, and once he is in, CloseBehindRoutine shuts the door behind him and removes the
 * room two back. A room runs once: its flags for collected, spawned and cleared aren't reset.
 */
#include "game/rooms/SpawnRoomQuest.h"

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "game/hero/VyrnController.h"
#include "game/people/GenericPedestrian.h"
#include "game/population/RuntimeManualSpawner.h"
#include "game/session/GameManager.h"

#include <algorithm>
#include <utility>

namespace game {

static constexpr float EnterCheckInterval = 0.25f;  // seconds

// ---- the door ----

void RoomDoor::SavePose() {
    // The first call that finds a door records its pose as the closed one. Later calls must not,
    // or an open door would be taken for closed. Without a door the flag stays down, so one that
    // is set later can still be recorded.
    if (!Door || std::exchange(_isPoseSaved, true)) return;
    _closed = {Door->LocalPosition(), Door->LocalRotation()};
}

Routine RoomDoor::Move(bool open) {
    if (!Door) co_return;
    SavePose();
    _isOpen = open;
    const Pose from{Door->LocalPosition(), Door->LocalRotation()};
    const Pose to = open ? Pose{OpenPosition, FromEuler(OpenRotation)} : _closed;
    const auto put = [](const Ref<Transform>& door, const Pose& pose) {
        door->SetLocalPosition(pose.Position);
        door->SetLocalRotation(pose.Rotation);
    };
    for (float elapsed = 0; elapsed < MoveDuration; elapsed += Time::Delta()) {
        // Slow at both ends: a quarter of the time gives a share of about 0.16. A MoveDuration of
        // 0 skips the loop and puts the door straight at its goal.
        const float share = SmoothStep(0, 1, elapsed / MoveDuration);
        put(Door, {LerpUnclamped(from.Position, to.Position, share), Slerp(from.Rotation, to.Rotation, share)});
        co_await NextFrame();
    }
    put(Door, to);
}

void SpawnRoomQuest::OpenDoor() { StartRoutine(Door.Move(true)); }
void SpawnRoomQuest::CloseDoor() { StartRoutine(Door.Move(false)); }

// ---- the chain ----

void SpawnRoomQuest::OnCreated() {
    Door.SavePose();
    if (AutoStart) DisableChainedRooms();
}

void SpawnRoomQuest::OnStarted() {
    Door.SavePose();
    if (AutoStart) BeginRoom(nullptr, this);
}

void SpawnRoomQuest::StartRoom() {
    DisableChainedRooms();
    BeginRoom(nullptr, this);
}

/// They wait switched off until it is their turn.
void SpawnRoomQuest::DisableChainedRooms() {
    // Holds the rooms already seen, this one included, so a chain that loops back ends: from A to
    // B to A, B is switched off and A stays on.
    std::vector<Ref<SpawnRoomQuest>> passed{this};
    for (Ref<SpawnRoomQuest> room = ConnectedRoom; room && !std::ranges::count(passed, room);
         room = room->ConnectedRoom) {
        passed.push_back(room);
        room->AutoStart = false;
        // DespawnAll goes through _spawners, which is empty until this has run.
        room->CollectSpawners();
        room->DespawnAll();
        room->Object()->SetActive(false);
    }
}

void SpawnRoomQuest::BeginRoom(Ref<SpawnRoomQuest> previous, Ref<SpawnRoomQuest> first) {
    if (_isRunning || _isCleared) return;
    CollectSpawners();
    _previousRoom = previous;
    _isRunning = true;
    _firstRoom = first ? first : Ref<SpawnRoomQuest>(this);
    OnRoomStarted();
    // Walls go up at once just where no room came before. In a later room the hero is still on his
    // way and they would shut him out; CloseBehindRoutine raises them.
    SetVyrnBounds(!previous);
    _untilCheck = 0;
    _watchesForVyrn = bool(previous);
    // Must stay last: when nobody comes, it clears the room on the spot, and flags set after it
    // would make a cleared room run again.
    SpawnAll();
}

void SpawnRoomQuest::SetVyrnBounds(bool enabled) {
    for (const Ref<SceneObject>& wall : VyrnBounds)
        if (wall) wall->SetActive(enabled);
}

// ---- who comes ----

void SpawnRoomQuest::CollectSpawners() {
    if (std::exchange(_hasCollected, true)) return;
    Door.SavePose();
    const Ref<SceneObject> holder = SpawnerHolder ? SpawnerHolder : Ref<SceneObject>(Object());
    _spawners = holder->InChildren<RuntimeManualSpawner>(true);
    // A spawner that belongs to another room nested below the holder is left to that room. One
    // with no room above it is kept.
    std::erase_if(_spawners, [this](const Ref<RuntimeManualSpawner>& spawner) {
        const Ref<SpawnRoomQuest> room = spawner->Object()->InParents<SpawnRoomQuest>();
        return room && room != this;
    });
    for (const Ref<RuntimeManualSpawner>& spawner : _spawners) spawner->AutoSpawnOnStart = false;
}

static void ScareOrFlee(const SceneObject& somebody) {
    const Ref<GenericPedestrian> person = somebody.Get<GenericPedestrian>();
    if (!person) return;
    if (Random::Value() < 0.5f)
        person->Scare();
    else
        person->FleeScare();
}

void SpawnRoomQuest::SpawnAll() {
    if (std::exchange(_hasSpawned, true)) return;
    _aliveCount = 0;
    for (const Ref<RuntimeManualSpawner>& spawner : _spawners) {
        if (KeepSpawnsAlive) spawner->AutoDestroy = false;
        spawner->OnDestroyed.Add(this, &SpawnRoomQuest::OnSpawnDestroyed);
        spawner->Spawn();
        // Nothing came of this one, so it isn't counted; otherwise the count could never reach
        // zero. Three spawners of which one stays empty give a count of 2.
        if (!spawner->SpawnedObject()) {
            spawner->OnDestroyed.Remove(this, &SpawnRoomQuest::OnSpawnDestroyed);
            continue;
        }
        ++_aliveCount;
        if (ScareOrFleeOnSpawn) ScareOrFlee(*spawner->SpawnedObject());
    }
    if (_aliveCount > 0) return;
    Log::Warning(Object()->Name, ": nobody came, so the room is cleared");
    ClearRoom();
}

void SpawnRoomQuest::OnSpawnDestroyed(Ref<SceneObject>) {
    if (_isCleared) return;
    _aliveCount = std::max(0, _aliveCount - 1);
    if (_aliveCount == 0) ClearRoom();
}

void SpawnRoomQuest::DespawnAll() {
    UnsubscribeSpawners();
    for (const Ref<RuntimeManualSpawner>& spawner : _spawners)
        if (spawner && spawner->SpawnedObject()) spawner->Despawn();
}

void SpawnRoomQuest::UnsubscribeSpawners() {
    for (const Ref<RuntimeManualSpawner>& spawner : _spawners)
        if (spawner) spawner->OnDestroyed.Remove(this, &SpawnRoomQuest::OnSpawnDestroyed);
}

// ---- when the last one is gone ----

void SpawnRoomQuest::ClearRoom() {
    if (_isCleared) return;
    _watchesForVyrn = _isRunning = false;
    _isCleared = true;
    UnsubscribeSpawners();
    OnRoomCleared();
    StartRoutine(AfterClearRoutine());
}

Routine SpawnRoomQuest::AfterClearRoutine() {
    if (OpenOnComplete) SetVyrnBounds(false);
    // The next room begins before this door moves, so its people are there by the time it stands
    // open.
    if (ConnectedRoom) {
        ConnectedRoom->Object()->SetActive(true);
        ConnectedRoom->BeginRoom(this, _firstRoom);
    }
    if (OpenOnComplete && Door.Exists()) co_await Door.Move(true);
    if (ConnectedRoom) co_return;
    OnComplete();
    // In a chain of one room, first and last are the same, and OnComplete must not fire twice.
    if (_firstRoom && _firstRoom != this) _firstRoom->OnComplete();
}

// ---- he goes on ----

void SpawnRoomQuest::OnFrame() {
    if (!_watchesForVyrn || (_untilCheck -= Time::Delta()) > 0) return;
    _untilCheck = EnterCheckInterval;
    if (!ContainsVyrn()) return;
    _watchesForVyrn = false;
    _vyrnIsInside = true;
    if (_previousRoom) StartRoutine(CloseBehindRoutine());
}

bool SpawnRoomQuest::ContainsVyrn() {
    if (!_vyrn && GameManager::IsInitiated())
        if (const Ref<VyrnController> hero = GameManager::Instance()->VyrnController) _vyrn = hero->Object();
    if (!_vyrn) return false;
    const Transform& center = AreaCenter ? *AreaCenter : *Object();
    const Vec3 here = _vyrn->Position();
    if (!BoxArea) return SquaredDistance(here, center.Position()) <= Radius * Radius;
    // Measured in the centre's own axes, so the box turns with it. A BoxSize of 10, 5, 10 reaches
    // 5, 2.5 and 5 from the centre, edges included.
    const Vec3 off = glm::abs(center.ToLocal(here)), half = BoxSize / 2.f;
    return off.x <= half.x && off.y <= half.y && off.z <= half.z;
}

Routine SpawnRoomQuest::CloseBehindRoutine() {
    const Ref<SpawnRoomQuest> before = _previousRoom;
    // The two areas may overlap, so it waits until he has left the other one, by default for at
    // most 40 checks of 0.25 seconds.
    for (float waited = 0; waited < CloseTimeout && before && before->ContainsVyrn(); waited += EnterCheckInterval)
        co_await Seconds(double(EnterCheckInterval));
    // From A to B to C, entering C removes A. This comes before the next check, so A goes even
    // when B leaves its door open.
    if (before && before->_previousRoom) before->_previousRoom->DestroyRoom();
    if (!before || !before->CloseBehindVyrn) co_return;
    if (!_isCleared) SetVyrnBounds(true);  // else nothing would take them away again
    co_await before->Door.Move(false);
    // Whoever has run back through the closing door is let in again.
    co_await Until([&] { return ContainsVyrn() || (before && before->ContainsVyrn()); });
    // Where the areas overlap, being in this room counts and the door stays shut. Otherwise he is
    // back in the room before: walls down, door open, and OnFrame watches for him anew.
    if (ContainsVyrn()) co_return;
    SetVyrnBounds(false);
    co_await before->Door.Move(true);
    _watchesForVyrn = true;
}

void SpawnRoomQuest::DestroyRoom() {
    DespawnAll();
    Destroy(Object());
}

}  // namespace game
