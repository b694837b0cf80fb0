// Terror in the street: how `CityAliveManager` lets people answer it.
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/scene/Scene.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/hero/projectiles/ProjectileBase.h"
#include "game/people/AIPedestrianController.h"
#include "game/people/BirdsFlock.h"
#include "game/people/CityAmbience.h"
#include "game/people/NPCBehaviourLimits.h"
#include "game/people/NPCUtils.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GameManager.h"
#include "game/traffic/AIVehicleController.h"

namespace game {

using People = std::vector<Ref<GenericPedestrian>>;

void CityAliveManager::Scare(Vec3 from, float radius) {
    if (!Instance()) return;
    for (const auto& person : Instance()->PedestrianSpawner.GetSpawnsInsideRadius<GenericPedestrian>(from, radius))
        person->Scare();
}

void CityAliveManager::ScareFlee(Vec3 from, float radius) {
    if (Instance()) Instance()->ScareFleeAt(from, radius);
}

// People flee first and the telephone comes last, because somebody who calls has to be picked from
// those already running.
void CityAliveManager::ScareFleeAt(Vec3 from, float radius) {
    Shock(from);
    // Level -1 fits neither branch of Pursuit::SetHeatzone, so the zone moves here and the map is
    // redrawn while the heat level stays as it was.
    SetHeatzone(from, -1);
    const People people = PedestrianSpawner.GetSpawnsInsideRadius<GenericPedestrian>(from, radius);
    for (const Ref<GenericPedestrian>& person : people) person->FleeScare();
    if (const Ref<CityAmbience> sounds = CityAmbience::Instance()) sounds->TryCrowdScream(radius);
    if (people.size() > 1) LetSomebodyCall(people, from);
    // Stored only after LetSomebodyCall, which measures how far this scare lies from the previous
    // one.
    lastScarePosition = from;
}

// The same flight as in ScareFlee, but the heat zone stays where it is, the crowd does not scream
// and nobody telephones.
void CityAliveManager::Frighten(Vec3 from, float radius) {
    if (!Instance()) return;
    Shock(from);
    for (const auto& person : Instance()->PedestrianSpawner.GetSpawnsInsideRadius<GenericPedestrian>(from, radius))
        person->FleeScare();
}

void CityAliveManager::WarnOfRuin(Vec3 foot) {
    constexpr float HeardWithin = 160, DriversWithin = 80;  // metres
    constexpr double Lasts = 12;                            // seconds
    if (!Instance()) return;
    Instance()->_ruin = foot;
    // One ruin is remembered at a time: a second warning replaces the place and starts the twelve
    // seconds anew.
    Instance()->_ruinUntil = Time::Now() + Lasts;
    ScareFlee(foot, HeardWithin);
    AIVehicleController::FleeFrom(foot, DriversWithin);
}

// The pointer leads into the manager itself, so read it at once: the next warning changes what it
// points to.
const Vec3* CityAliveManager::RuinNear(Vec3 place) {
    constexpr float Near = 90;  // metres
    const Ref<CityAliveManager> city = Instance();
    return city && Time::Now() < city->_ruinUntil && Distance(city->_ruin, place) < Near ? &city->_ruin : nullptr;
}

void CityAliveManager::Shock(Vec3 from) {
    constexpr double Lasts = 20;  // seconds
    if (!Instance()) return;
    // A later shock takes the place of the earlier one, even if that one still had time to run. At
    // 100 s it lasts until 120 s.
    Instance()->_shock = from;
    Instance()->_shakenUntil = Time::Now() + Lasts;
}

bool CityAliveManager::IsShaken(Vec3 place, float within) {
    const Ref<CityAliveManager> city = Instance();
    return city && Time::Now() < city->_shakenUntil && Distance(city->_shock, place) < within;
}

void CityAliveManager::Relieve() {
    // The place stays stored; a deadline in the past is enough to make IsShaken false everywhere.
    if (Instance()) Instance()->_shakenUntil = 0;
}

/// Every second time one calls the police. Who has cut calls short finds three at once on the telephone.
void CityAliveManager::LetSomebodyCall(People people, Vec3 from) {
    constexpr int MostAtOnce = 3;
    // The list came by value, so striking out those who cannot call leaves the caller's list
    // whole.
    std::erase_if(people, [](const Ref<GenericPedestrian>& person) { return !person->CanCallSWAT(); });
    if (people.empty()) return;
    // A reference to the shared counter: setting it to 0 below forgets the interrupted calls for
    // everybody.
    int& interrupted = NPCBehaviourLimits::SWAT_CALL_INTERRUPTED;
    if (Distance(lastScarePosition, from) > GameConstants::SWAT_CALL_RESET_DISTANCE) interrupted = 0;
    const int count = int(people.size()), first = Random::Range(0, count);
    // The smallest of the three limits keeps anyone from being asked twice. Of 4 people with first
    // = 3 and 3 interrupted calls, numbers 3, 0 and 1 call; with 2 interrupted calls only 3 and 0
    // do.
    if (interrupted > 1)
        for (int i = 0; i < std::min({MostAtOnce, interrupted, count}); ++i)
            people[size_t((first + i) % count)]->CallSWAT();
    else if (NPCBehaviourLimits::CheckBehavior(NPCBehaviourLimits::WitnessCall))
        people[size_t(first)]->CallSWAT();
}

void CityAliveManager::CreateBlastWave(Vec3 from, float blastRadius, float stumbleRadius) {
    // Takes people from twice the stumbling radius, though the outer ones only run, and only if
    // somebody died. With radii of 5 and 10 m, one at 4 m dies, one at 8 m stumbles and one at 15
    // m may flee.
    if (!Instance()) return;
    bool someoneDied = false, isCrime = false;
    for (const auto& person :
         Instance()->PedestrianSpawner.GetSpawnsInsideRadius<GenericPedestrian>(from, 2 * stumbleRadius)) {
        const float distance = Distance(person->Object()->Position(), from);
        if (distance < blastRadius) {
            const auto mind = person->Object()->Get<AIPedestrianController>();
            // One victim without an Attacker, or without a controller to ask, makes the whole
            // blast a crime.
            isCrime = isCrime || !mind || !mind->Attacker;
            someoneDied = true;
            NPCUtils::CreateRagdollAndExplodeSpine(person);
        } else if (distance < stumbleRadius) {
            person->DoBumpReaction(from, false);
        }
    }
    // Waits until the loop is over, since a single crime among the dead decides whether the zone
    // moves and witnesses may call.
    if (someoneDied) isCrime ? ScareFlee(from, 2 * stumbleRadius) : Frighten(from, 2 * stumbleRadius);
}

void CityAliveManager::FleeAllBirds() {
    const std::span<const Ref<SceneObject>> spawned = BirdsSpawner.SpawnedNPCs();
    // Walks over a copy, because the span looks into the spawner's own list and that may change
    // while flocks take off.
    for (const Ref<SceneObject>& flock : std::vector(spawned.begin(), spawned.end()))
        if (const Ref<BirdsFlock> birds = flock ? flock->Get<BirdsFlock>() : nullptr) birds->Scare();
}

void CityAliveManager::OnEnterSequence() {
    _outcry.Stop();
    // The level has to be 0 before the tick: only then does HeatTick call everybody off, and true
    // removes the helicopters without a fade.
    if (inHeat()) {
        SetHeatzone(GameManager::Instance()->VyrnPosition(), 0);
        HeatTick(true);
    }
    for (const Ref<ProjectileBase>& projectile : Scene::All<ProjectileBase>())
        if (projectile->IsEnabled()) projectile->Destroy();
}

}  // namespace game
