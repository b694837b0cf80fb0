/*
 * Keeps as many patrol cars on the road near the hero as the heat level wants, looking once a
 * second. A new car is sent only while he is inside the heat zone, and all are called off when the
 * pursuit is over. Each start is the best of many random draws along the traffic lanes. The cars
 * are made by the CityAliveManager and belong to its traffic as well; the list here only remembers
 * which ones were sent.
 */
#include "game/population/Patrols.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Camera.h"
#include "game/city/grid/TavroChunksGlobal.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/hero/VyrnController.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GameManager.h"
#include "game/traffic/GenericVehicleVisual.h"

namespace game {

void Patrols::FixedUpdateMe() {
    constexpr double Pause = 1;  // seconds from one to the next
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    if (!city || Time::Now() < _next) return;
    _next = Time::Now() + Pause;
    // Traffic may have removed a car since the last look. Clearing these out first makes the count
    // right and lets CallOff use each entry unchecked.
    std::erase_if(_cars, [](const Ref<SceneObject>& car) { return !car; });
    if (!city->inHeat()) return CallOff(*city);
    // Outside the zone no more are sent, but those on the road stay. One comes per look, so the
    // four of level 3 need at least four looks.
    const bool isFound = city->Pursuit.HeatZone->Contains(GameManager::Instance()->VyrnPosition());
    if (isFound && int(_cars.size()) < Wanted[size_t(city->Pursuit.HeatLevel)]) Send(*city);
}

void Patrols::Send(CityAliveManager& city) {
    constexpr int Draws = 250;
    const Vec3 hero = GameManager::Instance()->VyrnPosition();
    Start best;
    for (int i = 0; i < Draws; ++i)
        if (Start start = DrawStart(city, hero); start.Worth > best.Worth) best = std::move(start);
    // A refused draw has a worth of 0 and never beats the empty start. If all of them fail, the
    // next look tries again.
    if (best.Worth <= 0) return;
    if (const auto car = city.ManualSpawnVehicle(best.Place, best.Way, best.Lane, true, Car, false))
        _cars.push_back(car->Object());
}

/// A lane that soon passes him. The best begins where he sees its lights from afar, and none right before his eyes.
Patrols::Start Patrols::DrawStart(const CityAliveManager& city, Vec3 hero) const {
    constexpr float Near = 60, Far = 125, Visible = 85, Meets = 45, Eyes = 1.6f, Apart = 50;  // metres
    constexpr float InSight = 3, RoundCorners = 2, Behind = 1;                                // worth
    // The disc only picks a piece of the city. The point drawn from its lanes may lie elsewhere,
    // so its distance is tested again below.
    const Vec2 aside = Random::InDisc() * Far;
    const Ref<SingleChunk> chunk = TavroChunksGlobal::GetChunkAt(hero + Vec3(aside.x, 0, aside.y));
    if (!chunk || chunk->TrafficPaths.Count() == 0) return {};
    const int which = Random::Range(0, chunk->TrafficPaths.Count());
    const Ref<TavroWaypoint>& lane = chunk->TrafficPaths.Waypoints[size_t(which)];
    const std::vector<Vec3>& points = chunk->TrafficPaths.GetPathGroup(which).points;
    if (points.size() < 2) return {};
    // The last point is left out because the way leads to the one after: of five points, 0 to 3
    // may be drawn.
    const size_t at = size_t(Random::Range(0, int(points.size()) - 1));
    const Vec3 place = points[at], way = Normalised(points[at + 1] - place), off = X0Z(place - hero);
    const float distance = glm::length(off);
    if (distance < Near || distance > Far || city.TrafficSpawner.OverlapsOtherSpawn(place)) return {};

    // Follows the lane ahead for as far as the hero is away and keeps the nearest it comes to him.
    // From 100 m off, points at 70, 40 and 60 m give 40, which is within 45; a nearest point at 50
    // m is refused.
    float passes = distance;
    Vec3 before = place;
    for (int i = lane->GetCurrentPathIndex(place, way, false); Distance(before, place) < distance;) {
        const Vec3 next = lane->GetPath(i++ % lane->TotalWaypoints());
        // Also ends the walk on a small ring, where the index wraps round and the distance from
        // the start might never grow large enough.
        if (Distance(next, place) < Distance(before, place)) break;  // it turns back
        passes = std::min(passes, glm::length(X0Z(next - hero)));
        before = next;
    }
    if (passes > Meets) return {};
    const Vec3 eyes = hero + Up * Eyes, sight = place + Up * Eyes - eyes;
    float worth = RoundCorners;
    // Open ground before the camera is worth 3 but refused within 85 m, a start hidden by walls 2,
    // and an open one outside the view 1.
    if (!Physics::CastRay(eyes, sight, glm::length(sight), GlobalAssets::GroundMask, Triggers::Ignored)) {
        const bool isSeen = GameUtils::IsVisibleFromCamera(*Camera::Main(), place);
        if (isSeen && distance < Visible) return {};
        worth = isSeen ? InSight : Behind;
    }
    const auto isNear = [place](const Ref<SceneObject>& car) {
        return car && Distance(car->Position(), place) < Apart;
    };
    // Halved before chance is added: 3 becomes 1.5, so a hidden start far from the other cars can
    // win.
    if (std::ranges::any_of(_cars, isNear)) worth /= 2;  // they come from all sides
    return {place, way, lane, worth + Random::Value()};
}

/// The one that he holds up stays with him.
void Patrols::CallOff(CityAliveManager& city) {
    const Ref<RigidBody>& held = VyrnState::Instance()->CurrentLiftingVehicle();
    for (const Ref<SceneObject>& car : std::exchange(_cars, {})) {
        // He keeps it in his hands and it stays with the traffic, but it is forgotten here, as the
        // list is already empty.
        if (car->Get<RigidBody>() == held) continue;
        city.TrafficSpawner.Remove(car);
        city.OnTrafficDestroy(car);
    }
}

}  // namespace game
