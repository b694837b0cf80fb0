/*
 * Runs the hunt for the hero: a heat level from 0 to 3, a zone around the place where he is
 * sought, and the helicopters and officers that belong to it. Crimes add up until the level rises,
 * and SetHeatzone is where the level changes. HeatTick, called again and again, does the rest: it
 * sends helicopters while he is in the zone, lets him escape after long enough outside it, and
 * sends everybody away once the level is 0. Whoever sets the level to 0 therefore needs a tick
 * afterwards before the hunters leave.
 */
#include "game/population/Pursuit.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "game/city/WorldManager.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/foundation/tables/ShaderIds.h"
#include "game/hero/VyrnController.h"
#include "game/hud/CelebrationBox.h"
#include "game/hud/GameplayHUD.h"
#include "game/hud/UIScreenEffectsManager.h"
#include "game/people/GenericPedestrian.h"
#include "game/people/NPCBehaviourLimits.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GameManager.h"
#include "game/traffic/AirWheeler.h"
#include "game/view/CameraFeel.h"

namespace game {

static constexpr int Highest = 3;                              // level
// Indexed by the level, as are HEAT_ZONE_SIZE and the numbers in Patrols, so a higher top level
// needs an entry in each.
static constexpr int Helicopters[Highest + 1] = {0, 0, 2, 4};  // wanted at each level

static bool MayBePursued() { return VyrnState::Instance()->CanBePursuit; }
static float FlatDistance(Vec3 a, Vec3 b) { return glm::length(Vec2(a.x - b.x, a.z - b.z)); }

// The cast is unchecked: a Pursuit has to be owned by a CityAliveManager.
CityAliveManager& Pursuit::City() const { return *static_cast<CityAliveManager*>(Owner()); }

// ---- how much they want him ----

void Pursuit::SetHeatzone(Vec3 position, int level) {
    // The zone moves whatever the level says. A level above 0 while he may not be pursued changes
    // nothing else, and neither does -1.
    HeatZone->Object()->SetPosition(position);
    if (level > 0 && MayBePursued()) {
        // A patrol that hears of it calls `TryAddHeat` from here, and the zone moves to the hero.
        if (HeatLevel == 0)
            for (const Ref<SceneObject>& car : City().TrafficSpawner.SpawnedNPCs())
                if (const Ref<GenericVehicleVisual> body = car ? car->Get<GenericVehicleVisual>() : nullptr)
                    body->EnableSiren();
        // Compared before the level is stored, so the effect plays only on a change. A request for
        // 4 at level 3 stays at 3 without it.
        if (level <= Highest && level != HeatLevel) UIScreenEffectsManager::TriggerHeatEffect();
        HeatLevel = std::min(level, Highest);
    } else if (level == 0) {
        // Works even when he may not be pursued, which HeatTick relies on to end a hunt. The
        // crimes are forgotten with it.
        HeatLevel = 0;
        NPCBehaviourLimits::CRIME_RATE = 0;
    }
    ShowHeat();
}

/// On the map, as stars, and as a ceiling for the hero.
void Pursuit::ShowHeat() {
    const Vec3 center = HeatZone->Object()->Position();
    const Vec4 circle(center.x, center.z, GameConstants::HEAT_ZONE_SIZE[size_t(HeatLevel)], 0);
    for (const std::shared_ptr<Material>& map : GlobalAssets::MinimapMaterials.Assets())
        map->Set(ShaderIds::_CircleParams, circle);
    if (const Ref<GameplayHUD> hud = GameplayHUD::Instance()) hud->SetHeatUI(HeatLevel);
    // The ceiling is touched only when a hunt begins or ends: from 0 to 1 and from 2 to 0, but not
    // from 1 to 2.
    if (std::exchange(flyLimitApplied, HeatLevel > 0) != (HeatLevel > 0))
        WorldManager::SetFlyHeightLimit(HeatLevel > 0, -1);
}

void Pursuit::TryIncreasingHeat(Vec3 from) {
    constexpr int Patience = 5, PatienceInPursuit = 8, End = 15;  // crimes
    if (!MayBePursued()) return;
    int& crimes = NPCBehaviourLimits::CRIME_RATE;
    // Measured from the crime before, not from the first, so a trail of crimes close to each other
    // keeps counting across the city.
    if (FlatDistance(lastCrimePosition, from) > GameConstants::CRIME_RESET_DISTANCE) crimes = 0;
    lastCrimePosition = from;
    ++crimes;
    // The patience is drawn anew for each crime and has to be exceeded. Without a pursuit it is 5
    // to 14, so the sixth crime is the first that can raise the level and the fifteenth surely
    // does; in a pursuit the ninth is the first.
    if (Random::Range(HeatLevel > 0 ? PatienceInPursuit : Patience, End) >= crimes) return;
    SetHeatzone(from, HeatLevel + 1);
    crimes = 0;
}

void Pursuit::Report(Vec3 from) {
    if (const Ref<CityAliveManager> city = CityAliveManager::Instance()) city->TryIncreasingHeat(from);
}

// ---- who comes ----

bool Pursuit::IsOfficer(const Ref<SceneObject>& person) const {
    return std::ranges::find(HeatNPCs, person) != HeatNPCs.end();
}

void Pursuit::HeatTick(bool immediate) {
    constexpr float HidesFor = 30;  // seconds outside the zone
    const Vec3 hero = GameManager::Instance()->VyrnPosition(), center = HeatZone->Object()->Position();
    // Set at each tick, because SetHeatzone changes the level but not the radius.
    HeatZone->Radius = GameConstants::HEAT_ZONE_SIZE[size_t(HeatLevel)];
    // Falls through to the last line, so the hunters leave in this same tick.
    if (HeatLevel > 0 && !MayBePursued()) SetHeatzone(hero, 0);
    if (HeatLevel > 0) {
        const auto isGone = [](const Ref<SceneObject>& one) { return !one; };
        std::erase_if(HeatVehicles, isGone);
        std::erase_if(HeatNPCs, isGone);
        if (HeatZone->Contains(hero)) {
            // One helicopter per tick at most, so the four of level 3 arrive one after another.
            if (int(HeatVehicles.size()) < Helicopters[HeatLevel]) SpawnSwatCopter(center);
            // Pushed on at each tick inside the zone. Last seen there at 50 s, he escapes at the
            // first tick after 80 s; stepping back in starts the count anew.
            escapeDeadline = Time::Now() + HidesFor;
        } else if (Time::Now() > escapeDeadline) {
            EscapeHeat();
        }
        CallOffWhoIsFar(hero);
    }
    // Asked again and not as an else, since the level may have dropped to 0 above.
    if (HeatLevel == 0) CallOff(immediate);
}

void Pursuit::CallOffWhoIsFar(Vec3 hero) {
    constexpr float Far = 300;  // metres
    // Height is left out, so a helicopter high above him still counts as near. Those struck off
    // make room for new ones at a later tick.
    const auto isNear = [hero](const Ref<SceneObject>& one) { return FlatDistance(one->Position(), hero) <= Far; };
    std::erase_if(HeatVehicles, [&](const Ref<SceneObject>& copter) {
        if (copter && isNear(copter)) return false;
        if (const Ref<GenericVehicleVisual> body = copter ? copter->Get<GenericVehicleVisual>() : nullptr)
            body->StartFade(false);
        return true;
    });
    std::erase_if(HeatNPCs, [&](const Ref<SceneObject>& officer) {
        if (officer && isNear(officer)) return false;
        if (const Ref<GenericPedestrian> person = officer ? officer->Get<GenericPedestrian>() : nullptr)
            person->UnRegisterDestroy();
        return true;
    });
}

void Pursuit::CallOff(bool immediate) {
    // The lists are emptied before anybody is sent away, so nothing that happens on the way can
    // disturb the loops. Only helicopters heed immediate; officers leave the same way in both
    // cases.
    for (const Ref<SceneObject>& copter : std::exchange(HeatVehicles, {}))
        if (const Ref<GenericVehicleVisual> body = copter ? copter->Get<GenericVehicleVisual>() : nullptr)
            immediate ? body->Destroy() : body->StartFade(false);
    for (const Ref<SceneObject>& officer : std::exchange(HeatNPCs, {}))
        if (const Ref<GenericPedestrian> person = officer ? officer->Get<GenericPedestrian>() : nullptr)
            person->UnRegisterDestroy();
}

/// The best hangs where the hero sees it: above his street, before him, and not beside another.
float Pursuit::WorthOfCopterPlace(Vec3 place) const {
    // The base is above 0, so any place that was found beats none. In sight it gains 2, and from
    // -2 behind him to 2 straight ahead. Each helicopter within 120 m quarters the whole: 4
    // becomes 1, and beside two of them 0.25.
    constexpr float Any = 0.1f, InSight = 2, Apart = 120;  // worth, metres
    const Vec3 hero = GameManager::Instance()->VyrnPosition(), way = place - hero;
    float worth = Any + Random::Value() / 2;
    if (!Physics::CastRay(hero + Up, way, glm::length(way), GlobalAssets::GroundMask, Triggers::Ignored)) {
        const Ref<Camera> camera = Camera::Main();
        const Vec3 look = camera ? X0Z_Normalize(camera->Object()->Forward()) : Vec3(0);
        worth += InSight + 2 * glm::dot(look, X0Z_Normalize(way));
    }
    for (const Ref<SceneObject>& copter : HeatVehicles)
        if (copter && FlatDistance(copter->Position(), place) < Apart) worth /= 4;
    return worth;
}

void Pursuit::SpawnSwatCopter(Vec3 from) {
    constexpr float Room = 20, Height = 100, Away = 200, Search = 50;  // metres
    constexpr float Farther = 30, Lower = 22;                          // metres; there he sees it without looking up
    constexpr int Draws = 40;
    CityAliveManager& city = City();
    if (!city.SwatCopterPreset) return;
    Vec3 place;
    float worth = 0;
    for (int i = 0; i < Draws; ++i) {
        Vec3 draw;
        if (!city.GetNavSpawnPoint(from, Room, GameConstants::HumanoidAgentId(), draw, Height, Away, Search)) continue;
        // Tries 30 m farther out and 22 m lower, which brings 100 m down to 78 above the ground
        // found. Where that is not free, the higher place stays.
        const Vec3 lower = draw + X0Z_Normalize(draw - from) * Farther - Up * Lower;
        if (Physics::IsFree(lower, Room)) draw = lower;
        if (const float its = WorthOfCopterPlace(draw); its > worth) {
            worth = its;
            place = draw;
        }
    }
    // Still 0 only if no draw found a place, and then there is nothing in place to use.
    if (worth <= 0) return;
    const Vec3 towards = X0Z_Normalize(GameManager::Instance()->VyrnPosition() - place);
    // SpawnAirVehicle looks this index up in AirVehicleZones, so it has to count in that list and
    // not in the preset's own order.
    const Ref<AirWheeler> copter =
        city.ManualSpawnAirVehicle(place, towards, nullptr, true, city.SwatCopterPreset->GetRandomPresetIndex(), false);
    if (copter) HeatVehicles.push_back(copter->Object());
}

void Pursuit::EscapeHeat() {
    CameraFeel::BrightnessModifier(0.2f, 1, GameConstants::SmoothUCurve, "escaped");
    CelebrationBox::PursuitEnded();
    // Leaves the helicopters alone; HeatTick calls them off right after it returns here.
    SetHeatzone(GameManager::Instance()->VyrnPosition(), 0);
    AudioPlayer::PlayAudio("menu", "escaped", 2, 0.6f);
}

// Ends the hunt without the celebration of an escape. It ticks at once, so the helicopters are
// gone immediately.
void Pursuit::Drop() {
    if (HeatLevel == 0) return;
    SetHeatzone(GameManager::Instance()->VyrnPosition(), 0);
    HeatTick(true);
}

}  // namespace game
