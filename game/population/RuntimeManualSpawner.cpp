/*
 * Makes one person, vehicle, aircraft or foe at its own place and keeps hold of it until it is
 * gone. Spawn gets the object from Make, hangs a relay on it and then announces it; Despawn only
 * starts the removal. When the object is destroyed, the relay calls Forget, which frees the place
 * for the next Spawn.
 */
#include "game/population/RuntimeManualSpawner.h"

#include "engine/core/Enum.h"
#include "engine/core/Log.h"
#include "engine/physics/RigidBody.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/people/NPCRagdoll.h"
#include "game/people/NPCUtils.h"
#include "game/traffic/AirWheeler.h"

namespace game {

void RuntimeManualSpawner::OnStarted() {
    if (AutoSpawnOnStart) Spawn();
}

// A preset goes first: found at 7 with NPCIndex 3, the result is 7. A negative answer means that
// the city has no such look, and then it is 3, with a warning.
int RuntimeManualSpawner::LookIndex() const {
    if (PedPreset == PedestrianPreset::Default) return NPCIndex;
    const int index = CityAliveManager::Instance()->GetPedestrianPresetIndex(PedPreset);
    if (index >= 0) return index;
    Log::Warning(Object()->Name, ": nobody looks like ", EnumName(PedPreset), "; takes ", NPCIndex);
    return NPCIndex;
}

Ref<SceneObject> RuntimeManualSpawner::Make() const {
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    const Vec3 place = Object()->Position(), ahead = Object()->Forward();
    const auto objectOf = [](const auto& one) { return one ? Ref<SceneObject>(one->Object()) : nullptr; };
    switch (Type) {
        case ManualSpawnType::AirVehicle:
            return objectOf(city->ManualSpawnAirVehicle(place, ahead, Waypoint, AutoDestroy, NPCIndex, SkipNearFilter));
        case ManualSpawnType::Vehicle:
            return objectOf(city->ManualSpawnVehicle(place, ahead, Waypoint, AutoDestroy, NPCIndex, SkipNearFilter));
        case ManualSpawnType::Foe: return SelectorSpawner::SpawnSelector(Foe, Object()->Pose());
        case ManualSpawnType::Pedestrian: break;
    }
    const auto person = city->ManualSpawnPedestrian(place, Object()->Rotation(), Waypoint, AutoDestroy, LookIndex(),
                                                    SkipNearFilter, false);
    if (!person) return nullptr;
    person->ShowFromAfar(true);
    if (NoHoldingProp) person->DestroyProp();
    return objectOf(person);
}

void RuntimeManualSpawner::Spawn() {
    if (_spawned) return Log::Warning(Object()->Name, " has made somebody who is still there");
    if (!CityAliveManager::Instance()) return Log::Error(Object()->Name, " makes nobody: there is no CityAliveManager");
    const Ref<SceneObject> made = Make();
    if (!made) return Log::Error(Object()->Name, " could make no ", EnumName(Type));
    _spawned = made;
    // Type can be changed while the object exists, and Despawn must know what was really made.
    _spawnedType = Type;
    _isDespawning = false;
    made->Add<RuntimeSpawnDestroyRelay>()->Initialize(this);
    OnSpawned(made);
}

// Traffic is handed to the city, which may take its time, so _spawned stays set and _isDespawning
// turns further calls away. People and foes are destroyed directly, and so is everything when
// there is no city.
void RuntimeManualSpawner::Despawn() {
    if (!_spawned || _isDespawning) return;
    _isDespawning = true;
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    if (!city || _spawnedType == ManualSpawnType::Pedestrian || _spawnedType == ManualSpawnType::Foe)
        Destroy(_spawned);
    else
        city->OnTrafficDestroy(_spawned);
}

// News of any other object is ignored. The state is cleared before the event, so a listener may
// call Spawn at once.
void RuntimeManualSpawner::Forget(const Ref<SceneObject>& object) {
    if (object != _spawned) return;
    _spawned = nullptr;
    _isDespawning = false;
    OnDestroyed(object);
}

bool RuntimeManualSpawner::TryHandleSequenceEnd(const Ref<GenericPedestrian>& pedestrian) {
    constexpr float Above = 0.5f;
    if (SequenceEnd != SequenceEndAction::Ragdoll || Type != ManualSpawnType::Pedestrian || !pedestrian) return false;
    const Ref<NPCRagdoll> body = NPCUtils::CreateRagdoll(pedestrian, false);
    if (body && body->Hips) body->Hips->Object()->Translate(Up * Above);
    return bool(body);
}

}  // namespace game
