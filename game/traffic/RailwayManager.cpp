/*
 * Keeps the state of one railway's track and sees that a train runs on it. `OnStarted` begins a
 * cycle: `TrainSpawnRoutine` waits for a whole starting point and creates a train,
 * `TrainWatchRoutine` waits until that train is gone, pauses, and spawns again. Broken track is
 * only marked in `waypoints`; repairing it lets a waiting spawn go on in a later frame.
 */
#include "game/traffic/RailwayManager.h"

#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "game/city/WaterManager.h"
#include "game/city/drawing/CityRenderers.h"
#include "game/traffic/AIRailController.h"

#include <algorithm>

namespace game {

void RailwayManager::OnEnabled() {
    if (std::ranges::find(AllRailways, this) == AllRailways.end()) AllRailways.push_back(this);
}
void RailwayManager::OnDisabled() { std::erase(AllRailways, this); }

void RailwayManager::OnStarted() {
    // The callback is set before the city is told whom to inform.
    OnPropDestroyInstance = {this, &RailwayManager::OnTrackDestroy};
    if (const Ref<CityRenderers> city = CityRenderers::Instance())
        city->TellOfBroken(StaticRendererType::TrainTrack, this);
    SpawnTrain();
}

// ---- the track ----

bool RailwayManager::IsRing() const {
    constexpr float Same = 0.01f;
    return Count() > 2 && Distance(waypoints.front().worldPos, waypoints.back().worldPos) < Same;
}

Vec3 RailwayManager::GetWorldPosition(int index) const {
    return waypoints[size_t(std::clamp(index, 0, Count() - 1))].worldPos;
}

bool RailwayManager::IsDestroyed(int index) const {
    // An index outside the track counts as whole, so an empty track does not hold up the spawn.
    return index >= 0 && index < Count() && waypoints[size_t(index)].destroyed;
}
void RailwayManager::SetDestroyed(int index, bool destroyed) {
    if (index >= 0 && index < Count()) waypoints[size_t(index)].destroyed = destroyed;
}
void RailwayManager::RepairAllWaypoints() {
    for (RailwayWaypoint& waypoint : waypoints) waypoint.destroyed = false;
}
void RailwayManager::ResetAll() {
    for (const Ref<RailwayManager>& railway : AllRailways) railway->RepairAllWaypoints();
}

int RailwayManager::DestroyNearestWaypoint(Vec3 position, float maxDistance) {
    int nearest = -1;
    float least = maxDistance;
    for (int i = 0; i < Count(); ++i) {
        const float distance = Distance(waypoints[size_t(i)].worldPos, position);
        // At equal distance the later point wins, and one exactly at `maxDistance` still counts.
        if (distance <= least) least = distance, nearest = i;
    }
    // With -1 this does nothing.
    SetDestroyed(nearest, true);
    return nearest;
}

void RailwayManager::OnTrackDestroy(Vec3 position, Quat) {
    constexpr float Same = 0.01f;  // metres; the piece has been through matrices
    // No early end: several waypoints may lie on the same piece, and all of them break with it.
    for (RailwayWaypoint& waypoint : waypoints)
        if (Distance(waypoint.worldPivot, position) < Same) waypoint.destroyed = true;
}

// ---- its train ----

void RailwayManager::SpawnTrain() { StartRoutine(TrainSpawnRoutine()); }

Routine RailwayManager::TrainSpawnRoutine() {
    StartWaypointIndex = std::clamp(StartWaypointIndex, 0, std::max(Count() - 1, 0));
    while (IsDestroyed(StartWaypointIndex)) co_await NextFrame();
    // Asked only after the wait, since another spawn may have made a train meanwhile.
    if (!currentTrain) CreateTrain();
}

Pose RailwayManager::GetSpawnPose() const {
    if (!IsValid()) return Object()->Pose();
    const int start = std::clamp(StartWaypointIndex, 0, Count() - 1);
    const Vec3 at = GetWorldPosition(start), way = GetWorldPosition((start + 1) % Count()) - at;
    // Two points at the same place give no direction, as when a ring starts at its last point,
    // which repeats the first; then the railway's own rotation serves.
    return {at, SquaredLength(way) > 1e-4f ? LookRotation(way) : Object()->Rotation()};
}

void RailwayManager::CreateTrain() {
    const Pose at = GetSpawnPose();
    const auto engine = Instantiate(Train, at, Object())->Get<AIRailController>();
    engine->HeadExtension->SetActive(true);
    const int cars = Random::Range(RandomSegmentCount.x, RandomSegmentCount.y);
    for (int i = 0; i < cars; ++i) {
        const Ref<SceneObject> copy = Instantiate(Train, at, Object());
        // Engine and cars share one template, so each car must lose its controller at once, or it
        // would count as a train of its own, for instance in `RailwayTrigger::FindTrain`.
        DestroyNow(copy->Get<AIRailController>());
        const auto car = copy->Get<RailWheeler>();
        car->engine = engine;
        engine->rearSegments.push_back(car);
    }
    // The cars are all attached before the engine gets its line and is switched on.
    engine->SetRailway(this, StartWaypointIndex);
    engine->SetEnabled(true);
    currentTrain = engine;
    StartRoutine(TrainWatchRoutine(engine));
}

Routine RailwayManager::TrainWatchRoutine(Ref<AIRailController> train) {
    while (train) co_await NextFrame();
    co_await Seconds(Random::Range(RespawnCooldown));
    // Creating the next train starts a new watch, which keeps the cycle going.
    co_await TrainSpawnRoutine();
}

void RailwayManager::TeleportTrainToStart() {
    // Goes to the first waypoint, whatever `StartWaypointIndex` says.
    if (currentTrain) currentTrain->TeleportToWaypoint(0);
}

void RailwayManager::CheckIfOnLand(const Ref<RailWheeler>& car) { StartRoutine(LandCheckRoutine(car)); }

Routine RailwayManager::LandCheckRoutine(Ref<RailWheeler> car) {
    constexpr float BlastRadius = 10;
    co_await Seconds(Random::Range(3.f, 5.f));
    // During the wait the car may have been destroyed; one that lies below the water is left
    // alone.
    if (!car || car->Object()->Position().y < WaterManager::WATER_LEVEL) co_return;
    car->ExplosionDamage(car->Object()->Position(), BlastRadius, true);
}

}  // namespace game
