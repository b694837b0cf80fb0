/*
 * Puts a pedestrian under stones and counts these down until he is free. He is spawned on
 * creation, the stones are watched from the start, and the last break begins the routine in which
 * he gets up and is let go. There are three other ways out: he dies, others free him, or it is
 * aborted. Whichever comes first sets _isDone, and the rest then do nothing.
 */
#include "game/quests/StuckBetweenInstance.h"

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/physics/Collider.h"
#include "game/destruction/GoreManager.h"
#include "game/destruction/PropDestruction.h"
#include "game/foundation/tables/PedestrianAnimHashes.h"
#include "game/people/GenericPedestrian.h"
#include "game/population/CityAliveManager.h"
#include "game/quests/QuestInstance.h"
#include "game/quests/Rescue.h"

namespace game {

using Hashes = PedestrianAnimHashes;

void StuckBetweenInstance::OnCreated() {
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    SpawnedNPC =
        city ? city->ManualSpawnPedestrian(Object()->Position(), Object()->Rotation(), false, -1, true, true) : nullptr;
    if (!SpawnedNPC) return Log::Error("nobody lies under the stones of ", Object()->Name);
    SpawnedNPC->DestroyProp();
    SpawnedNPC->PlayInOverrideLayer(Hashes::Stuck, 0, 0);
    Rescue::SetScriptedState(SpawnedNPC, true);
    _npcCollider = SpawnedNPC->Object()->Get<Collider>();
    if (_npcCollider) _npcCollider->SetEnabled(false);
}

/// Who dies under his stones is lost: whoever waits for him sees that this is gone.
void StuckBetweenInstance::OnFrame() {
    // The flag is touched only once he is missing, and keeps Destroy from being asked for again.
    // This also removes an instance for which nobody could be spawned.
    if (!SpawnedNPC && !std::exchange(*_isDone, true)) Destroy(Object());
}

// ---- his stones ----

/// In its first frame: who made it can listen by then.
void StuckBetweenInstance::OnStarted() {
    if (Stones.empty()) return;
    // Handlers keep the index of their stone, so entries that are already missing stay empty and
    // don't count: 3 entries with 1 missing leave 2 to break.
    _stoneHandlers->resize(Stones.size());
    for (size_t i = 0; i < Stones.size(); ++i) {
        if (!Stones[i]) continue;
        (*_stoneHandlers)[i] = Stones[i]->onDestroy.Add(this, [this, i](Vec3, Quat) { OnStoneBroken(i); });
        ++_stonesLeft;
    }
    if (_stonesLeft == 0) Free();
}

void StuckBetweenInstance::OnStoneBroken(size_t index) {
    if (_isDone) return;
    UnwatchStone(index);
    _stonesLeft -= 1;
    if (_stonesLeft <= 0) Free();
}

void StuckBetweenInstance::UnwatchStone(size_t index) {
    auto& handler = (*_stoneHandlers)[index];
    if (handler && Stones[index]) Stones[index]->onDestroy.Remove(handler);
    handler = {};
}

// ---- free ----

void StuckBetweenInstance::Free() {
    // Without a person the flag stays unset, so that OnFrame can still see the loss and remove
    // this.
    if (!SpawnedNPC || std::exchange(*_isDone, true)) return;
    OnFinish();
    OnFinish.Clear();
    StartRoutine(StandUpAndLeave());
}

Routine StuckBetweenInstance::StandUpAndLeave() {
    constexpr double GetsUp = 3;    // seconds
    constexpr float StaysWith = 3;  // seconds that this goes on
    StandUp();
    co_await Seconds(GetsUp);
    LetGo();
    QuestInstance::MakeCheer(SpawnedNPC, 0);
    Destroy(Object(), StaysWith);
}

void StuckBetweenInstance::LeaveToOthers() {
    if (std::exchange(*_isDone, true)) return;
    OnFinish.Clear();
    StartRoutine(OthersFreeHim());
}

Routine StuckBetweenInstance::OthersFreeHim() {
    constexpr Vec2 Run{4, 6};  // seconds until they are there
    constexpr double ForEachStone = 0.8, GetsUp = 3;
    co_await Seconds(double(Random::Range(Run)));
    // Goes through a copy, as the list could change while the routine waits. Missing stones take
    // their 0.8 s too: with 3 entries he is let go after 4 to 6, then 2.4, then 3 seconds, so 9.4
    // to 11.4 in all.
    for (const Ref<PropDestruction>& stone : std::vector(Stones)) {
        if (stone) stone->DestroyPropInstant(stone->Object()->Position());
        co_await Seconds(ForEachStone);
    }
    StandUp();
    co_await Seconds(GetsUp);
    LetGo();
    Destroy(Object());
}

void StuckBetweenInstance::StandUp() {
    if (SpawnedNPC) SpawnedNPC->PlayInOverrideLayer(Hashes::StandF, 0.1f, 0);
}

void StuckBetweenInstance::LetGo() {
    if (_npcCollider) _npcCollider->SetEnabled(true);
    Rescue::LetGo(SpawnedNPC);
}

void StuckBetweenInstance::Abort() {
    if (std::exchange(*_isDone, true)) return;
    OnFinish.Clear();
    StandUp();
    LetGo();
    GoreManager::SmokeImpact(Object()->Position() + Up);  // the stones go behind it
    Destroy(Object());
}

void StuckBetweenInstance::OnDestroyed() {
    // Stones may outlive this, and their handlers would still call into it.
    for (size_t i = 0; i < _stoneHandlers->size(); ++i) UnwatchStone(i);
}

}  // namespace game
