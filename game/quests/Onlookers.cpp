/*
 * Keeps a group of pedestrians for a quest and makes them watch, cheer, flee, run to a place and
 * go home. `Gather`, `ExpectAtHospital` and `Join` fill `_people`; the other calls work on that
 * list, whose entries may have become null since. What takes time runs as a routine on the city
 * manager with its own copy of the list, so it goes on after this object has let its people go.
 * `Leave` comes last, because it hands the list over and leaves it empty.
 */
#include "game/quests/Onlookers.h"

#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "game/city/WorldManager.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/people/AIPedestrianController.h"
#include "game/population/CityAliveManager.h"
#include "game/population/Terror.h"

namespace game {

/// Nobody appears before the player's eyes.
static bool IsInSight(Vec3 place) {
    constexpr float Far = 70, Aside = 0.1f;  // metres; of the picture's width
    const Ref<Camera> camera = Camera::Main();
    if (!camera) return false;
    const Vec3 seen = camera->WorldToViewport(place + Up);
    // Only depth and the sideways position count: someone above or below the picture, or behind a
    // wall, is still taken as in sight. The margin widens the picture from 0..1 to -0.1..1.1.
    return seen.z > 0 && seen.z < Far && seen.x > -Aside && seen.x < 1 + Aside;
}

void Onlookers::Gather(Vec3 middle, float size) {
    constexpr float Reach = 14, Apart = 1.6f;  // metres: of the search for a pavement; between two of them
    std::vector<Vec3> places;
    // Six tries for each person wanted, then it stops; where pavements are few or in full view,
    // fewer people come.
    for (int attempt = 0; attempt < 6 * Count && int(places.size()) < Count; ++attempt) {
        const float angle = Random::Range(0.f, 2 * Pi);
        const Vec3 wanted = middle + Vec3(std::sin(angle), 0, std::cos(angle)) * (size + Away);
        Vec3 place;
        // The pavement found may be up to 14 m from the point on the circle, so two different
        // angles can lead to the same spot; hence the check for distance below.
        if (!NavSpawnUtil::TryGetPavementSpawnPoint({wanted.x, 0, wanted.z}, Reach, place)) continue;
        const auto isTaken = [&](Vec3 other) { return Distance(place, other) < Apart; };
        if (std::ranges::any_of(places, isTaken) || IsInSight(place)) continue;
        places.push_back(place);
        Invite(place, middle, PedestrianPreset::Default);
    }
}

void Onlookers::Invite(Vec3 place, Vec3 looksAt, PedestrianPreset who) {
    constexpr double Long = 1000;  // seconds
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    // Height is left out of the direction, so that nobody leans when the middle lies higher or
    // lower.
    const Vec3 way = looksAt - place;
    const auto made = city->ManualSpawnPedestrian(place, LookRotation(Vec3(way.x, 0, way.z)), false,
                                                  city->GetPedestrianPresetIndex(who), false, false);
    const auto person = made ? made->Object()->Get<AIPedestrianController>() : nullptr;
    if (!person) return;
    person->OverlookHero(Long);  // he has come for something else
    _people.push_back(person);
}

/// On the deck of its roof, which isn't solid yet from far away; in the yard if there is none.
bool Onlookers::ExpectAtHospital(Vec3 hero) {
    constexpr float Above = 200, Storey = 3, Near = 60, Beyond = 6, Beside = 1.5f;  // metres
    const Ref<Transform> hospital = WorldManager::HospitalPoint();
    if (!hospital) return false;
    const Vec3 roof = hospital->Position();
    const Hit ground = Physics::CastRay(roof + Up * Above, -Up, 2 * Above, GlobalAssets::GroundMask);
    // A hit more than a storey below the roof point means that the deck isn't solid, or that there
    // is none. With the hero 200 m away this gives up for now, so the caller can ask again; within
    // 60 m the lower ground is taken as the yard.
    if (!ground || (ground.Point.y < roof.y - Storey && glm::length(X0Z(hero - roof)) > Near)) return false;
    const Vec3 deck = ground.Point;
    const Vec3 way = X0Z_Normalize(deck - hero), aside = glm::cross(Up, way);
    // Two doctors, 3 m apart, on the far side of the deck as the hero comes, looking towards him.
    for (const float side : {-1.f, 1.f})
        Invite(deck + way * Beyond + aside * (side * Beside), deck - way * Beyond, PedestrianPreset::DoctorB);
    return true;
}

void Onlookers::Join(const Ref<GenericPedestrian>& person) {
    if (const auto one = person ? person->Object()->Get<AIPedestrianController>() : nullptr) _people.push_back(one);
}

void Onlookers::Cheer(int howMany) {
    constexpr float LongestDelay = 0.7f;
    std::erase(_people, nullptr);
    // Shuffled, so that the first `howMany` are others each time. If there are fewer people, all
    // of them cheer.
    Random::Shuffle(_people);
    for (const Ref<AIPedestrianController>& person : _people)
        if (howMany-- > 0) person->ForceStartReaction(PedestrianReaction::Cheer, Random::Range(0.1f, LongestDelay));
}

void Onlookers::Flee() {
    std::erase(_people, nullptr);
    for (const Ref<AIPedestrianController>& person : _people) person->FleeScare();
}

/// Nobody stops between the player and his hero.
static void SendTo(const std::vector<Ref<AIPedestrianController>>& people, Vec3 place, float around) {
    constexpr float Lasts = 14, Early = 2.5f;  // seconds; metres from their goal at which they stop
    const Ref<Camera> camera = Camera::Main();
    const Vec3 ahead = camera ? X0Z_Normalize(camera->Object()->Forward()) : Forward;
    for (const Ref<AIPedestrianController>& person : people) {
        if (!person) continue;
        const Vec2 disc = Random::InDisc() * around;
        const Vec3 aside(disc.x, 0, disc.y);
        // Mirrors those who would stand on the camera's side of the place. With 3 m towards the
        // camera it gives 2.5 + 6 = 8.5, which ends 5.5 m beyond the place; with 3 m away from it,
        // 2.5 + 3 = 5.5 m as well. The 2.5 makes up for stopping early.
        const float before = Early - 2 * std::min(glm::dot(aside, ahead), 0.f);
        person->Celebrate(place + aside + ahead * before, Lasts);
    }
}

/// Who has only just appeared can't run before the next frame. A wreck that still bursts only holds them up.
static Routine RunTo(std::vector<Ref<AIPedestrianController>> people, Vec3 place, float around) {
    constexpr double Breath = 2.5;  // seconds
    co_await NextFrame();
    SendTo(people, place, around);
    co_await Seconds(Breath);
    // The second call is only for a place that is still shaken. While the city is in heat they are
    // left alone.
    if (!Terror::IsShaken(place) || CityAliveManager::Instance()->inHeat()) co_return;
    Terror::Relieve();
    SendTo(people, place, around);
}

void Onlookers::ComeTo(Vec3 place, float around) {
    // `RunTo` takes the list by value: `Leave` may follow at once and empty `_people` while the
    // routine still waits.
    if (const Ref<CityAliveManager> city = CityAliveManager::Instance())
        city->StartRoutine(RunTo(_people, place, around));
}

void Onlookers::Celebrate(Vec3 hero) {
    constexpr float Deepest = 300, Around = 5;  // metres
    std::erase(_people, nullptr);
    // He may be hovering, so they run to the ground below him; if none is found within 300 m, his
    // own position has to do.
    const Hit ground = Physics::CastRay(hero, -Up, Deepest, GlobalAssets::GroundMask);
    const Vec3 foot = ground ? ground.Point : hero;
    ComeTo(foot, Around);
    if (!_people.empty()) AudioPlayer::PlayAudio("people", "crowd-cheer", -1, foot, 1, 1, 70, 350);
}

void Onlookers::HelpAt(const std::vector<Vec3>& places) {
    constexpr float Around = 1.5f, Lasts = 12, Heard = 50;  // metres, seconds, metres
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    // Both the remainder and `front` below need at least one place.
    if (places.empty()) return;
    for (size_t i = 0; i < _people.size(); ++i) {
        const Vec2 aside = Random::InDisc() * Around;
        // Places are given out in turn: with two places and five people, the first, third and
        // fifth go to one, the others to the other. Someone who is gone still uses up a turn.
        const Vec3 place = places[i % places.size()] + Vec3(aside.x, 0, aside.y);
        if (_people[i]) _people[i]->Celebrate(place, Lasts, false);
    }
    // Passers-by within 50 m of the first place also take no notice of the hero for as long as the
    // help lasts.
    for (const auto& person :
         city->PedestrianSpawner.GetSpawnsInsideRadius<AIPedestrianController>(places.front(), Heard))
        person->OverlookHero(double(Lasts));
}

/// Who cheered doesn't vanish as soon as one looks away.
static Routine GoHome(std::vector<Ref<AIPedestrianController>> people) {
    co_await Seconds(25);
    // Much can happen in 25 seconds, so both the person and the city are checked again for each
    // one.
    for (const Ref<AIPedestrianController>& person : people)
        if (person && CityAliveManager::Instance()) CityAliveManager::Instance()->ManualToAutoPedestrian(person);
}

void Onlookers::Leave() {
    // The list moves into the routine, so a second call finds nobody to send home twice.
    if (const Ref<CityAliveManager> city = CityAliveManager::Instance())
        city->StartRoutine(GoHome(std::exchange(_people, {})));
}

}  // namespace game
