/*
 * Turns violence at a place into fear: people run, drivers flee, and witnesses may call the
 * police. ScareFleeAt is the way that can lead to a call, through LetSomebodyCall; Frighten only
 * makes people run, and BlastAt picks one of the two by who died. One shock and one ruin are
 * remembered, each as a place and an end time that is compared when somebody asks, so nothing has
 * to tick.
 */
#include "game/population/Terror.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/people/AIPedestrianController.h"
#include "game/people/CityAmbience.h"
#include "game/people/NPCBehaviourLimits.h"
#include "game/people/NPCUtils.h"
#include "game/population/CityAliveManager.h"
#include "game/traffic/AIVehicleController.h"

namespace game {

using People = std::vector<Ref<GenericPedestrian>>;

// The cast is unchecked: this part must be owned by a CityAliveManager.
CityAliveManager& Terror::City() const { return *static_cast<CityAliveManager*>(Owner()); }

void Terror::ScareFleeAt(Vec3 from, float radius) {
    constexpr float SeenByDrivers = 25;  // metres
    Shock(from);
    AIVehicleController::FleeFrom(from, SeenByDrivers);
    CityAliveManager& city = City();
    city.SetHeatzone(from, -1);
    const People people = city.PedestrianSpawner.GetSpawnsInsideRadius<GenericPedestrian>(from, radius);
    for (const Ref<GenericPedestrian>& person : people) person->FleeScare();
    if (const Ref<CityAmbience> sounds = CityAmbience::Instance()) sounds->TryCrowdScream(radius);
    // A single person in the radius runs but doesn't call, and neither does anybody where a house
    // falls or help is wanted.
    if (people.size() > 1 && IsHisDoing(from)) LetSomebodyCall(people, from);
    // Must come last: LetSomebodyCall measures from the scare before this one. Set earlier, the
    // distance would be 0 and the interrupted calls would never be reset.
    lastScarePosition = from;
}

void Terror::Frighten(Vec3 from, float radius) {
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    if (!city) return;
    Shock(from);
    for (const auto& person : city->PedestrianSpawner.GetSpawnsInsideRadius<GenericPedestrian>(from, radius))
        person->FleeScare();
}

void Terror::WarnOfRuin(Vec3 foot) {
    constexpr float HeardWithin = 160, DriversWithin = 80;  // metres
    constexpr double Lasts = 12;                            // seconds
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    if (!city) return;
    city->Terror._ruin = foot;
    city->Terror._ruinUntil = Time::Now() + Lasts;
    Frighten(foot, HeardWithin);
    AIVehicleController::FleeFrom(foot, DriversWithin);
}

// Points into the Terror of the city, so a later WarnOfRuin changes what the caller sees. Use it
// at once and don't keep it.
const Vec3* Terror::RuinNear(Vec3 place) {
    constexpr float Near = 90;  // metres
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    if (!city || Time::Now() >= city->Terror._ruinUntil) return nullptr;
    const Vec3& ruin = city->Terror._ruin;
    return Distance(ruin, place) < Near ? &ruin : nullptr;
}

void Terror::AskForHelp(const Ref<SceneObject>& at) {
    if (const Ref<CityAliveManager> city = CityAliveManager::Instance()) city->Terror._emergencies.push_back(at);
}

bool Terror::IsHisDoing(Vec3 place) {
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    return city && !RuinNear(place) && !city->Terror.IsHelpWanted(place);
}

bool Terror::IsHelpWanted(Vec3 near) {
    constexpr float Around = 120;  // metres
    // References to objects that are gone have become null, and the test below would follow them.
    // This is also how a call for help ends.
    std::erase(_emergencies, nullptr);
    return std::ranges::any_of(_emergencies, [near](const Ref<SceneObject>& place) {
        return GameUtils::DistanceZX(place->Position(), near) < Around;
    });
}

void Terror::Blast(Vec3 from) {
    constexpr float DriversWithin = 45;  // metres
    Shock(from);
    AIVehicleController::FleeFrom(from, DriversWithin);
}

// Overwrites both place and time. A shock at 100 lasts until 120; another at 110 elsewhere lasts
// until 130, and the first place is forgotten.
void Terror::Shock(Vec3 from) {
    constexpr double Lasts = 20;  // seconds
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    if (!city) return;
    city->Terror._shock = from;
    city->Terror._shakenUntil = Time::Now() + Lasts;
}

bool Terror::IsShaken(Vec3 place, float within) {
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    return city && Time::Now() < city->Terror._shakenUntil && Distance(city->Terror._shock, place) < within;
}

void Terror::Relieve() {
    // Ends the shock only; a falling building is still remembered.
    if (const Ref<CityAliveManager> city = CityAliveManager::Instance()) city->Terror._shakenUntil = 0;
}

/// Every second time one calls the police. Who has cut calls short finds three at once on the telephone.
void Terror::LetSomebodyCall(People people, Vec3 from) {
    constexpr int MostAtOnce = 3;
    // The list is a copy, so the caller's stays whole.
    std::erase_if(people, [](const Ref<GenericPedestrian>& person) { return !person->CanCallSWAT(); });
    if (people.empty()) return;
    // A reference, so that the reset below reaches the shared counter.
    int& interrupted = NPCBehaviourLimits::SWAT_CALL_INTERRUPTED;
    if (Distance(lastScarePosition, from) > GameConstants::SWAT_CALL_RESET_DISTANCE) interrupted = 0;
    const int count = int(people.size()), first = Random::Range(0, count);
    // Goes round from a random person: with 5 people, first 4 and 3 interrupted calls, numbers 4,
    // 0 and 1 call. The smallest of the three limits keeps anybody from being picked twice.
    if (interrupted > 1)
        for (int i = 0; i < std::min({MostAtOnce, interrupted, count}); ++i)
            people[size_t((first + i) % count)]->CallSWAT();
    else if (NPCBehaviourLimits::CheckBehavior(NPCBehaviourLimits::WitnessCall))
        people[size_t(first)]->CallSWAT();
}

// With blast 4 and stumbles 10, somebody at 3 metres is torn apart and somebody at 7 is thrown
// over. At 15 nothing happens to him here, but he runs if anybody died, since fear reaches 20.
// Without a death nobody is scared.
void Terror::BlastAt(Vec3 from, float blast, float stumbles) {
    bool someoneDied = false, isCrime = false;
    for (const auto& person : City().PedestrianSpawner.GetSpawnsInsideRadius<GenericPedestrian>(from, 2 * stumbles)) {
        const auto mind = person->Object()->Get<AIPedestrianController>();
        if (mind && mind->state == PedestrianState::Custom) continue;  // he lies there to be saved
        const float distance = Distance(person->Object()->Position(), from);
        if (distance < blast) {
            // One victim without an Attacker, or without a mind, is enough to make the whole blast
            // a crime.
            isCrime = isCrime || !mind || !mind->Attacker;
            someoneDied = true;
            NPCUtils::CreateRagdollAndExplodeSpine(person);
        } else if (distance < stumbles) {
            person->DoBumpReaction(from, false);
        }
    }
    if (someoneDied) isCrime ? ScareFleeAt(from, 2 * stumbles) : Frighten(from, 2 * stumbles);
}

}  // namespace game
