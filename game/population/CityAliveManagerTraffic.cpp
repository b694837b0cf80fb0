/*
 * Makes the vehicles of the city, on roads, in the air, on water, in space and on the runway.
 * Apart from the runway planes, a template is picked by place or by index, copied below the
 * vehicle root, set on its path if it has one, and faded in. A null result means that nothing
 * came, which callers must expect. Requests by hand share the helpers of the automatic spawns for
 * road and air, and then enter the vehicle with the spawner themselves. Runway planes have a list
 * and a clock of their own, and UpdateRunwayPlanes has to be called again and again to keep them
 * up.
 */
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "game/foundation/tables/Layers.h"
#include "game/population/CityAliveManager.h"
#include "game/traffic/AIAirController.h"
#include "game/traffic/AIBoatController.h"
#include "game/traffic/AIVehicleController.h"
#include "game/traffic/AirWheeler.h"
#include "game/traffic/SpaceWheeler.h"

namespace game {

/// −1: what belongs to the place.
static Ref<SceneObject> PresetByIndex(const Ref<AISpawnerZone>& zones, Vec3 position, int index) {
    // Zones that were not set up are no error, they just yield nothing. An index past the end or
    // an empty entry is logged, and the caller gets null for both.
    if (!zones) return nullptr;
    if (index < 0) return zones->GetPreset(position);
    if (index >= int(zones->Presets.size())) {
        Log::Error(zones->Object()->Name, " ends before its template ", index);
        return nullptr;
    }
    if (!zones->Presets[size_t(index)]) Log::Error(zones->Object()->Name, " has nothing as its template ", index);
    return zones->Presets[size_t(index)];
}

/// Nothing stands where one of these would come to stand.
static bool HasRoom(const SceneObject& look, const Pose& at) {
    // Tests each box of the template at the pose its copy would get. A template without boxes fits
    // everywhere.
    constexpr LayerMask Vehicles = 1u << Layers::Default;
    std::vector<Ref<Collider>> found;
    for (const Ref<BoxCollider>& box : look.InChildren<BoxCollider>(true)) {
        // The template stands somewhere else, so the centre goes by way of the world into the
        // template's own space, and from there to the new pose. A centre 1 m ahead of the template
        // is tested 1 m ahead of the new place.
        const Vec3 center = look.ToLocal(box->Object()->ToWorld(box->Center()));
        // The size is halved because the overlap test takes half extents: a box 4 m long goes in
        // as 2.
        Physics::OverlapBox(found, at.Position + at.Rotation * center, box->Size() / 2.f, at.Rotation, Vehicles,
                            Triggers::Ignored);
        if (!found.empty()) return false;
    }
    return true;
}

static void Appear(const Ref<SceneObject>& vehicle, bool isParked) {
    const auto body = vehicle->Get<GenericVehicleVisual>();
    // A vehicle without this component stays just as it was copied.
    if (!body) return;
    body->SetMaterialProperty();
    body->StartFade(true);
    if (isParked) body->DisableAIControls();
}

// ---- on the road ----

Ref<SceneObject> CityAliveManager::OnTrafficSpawned(Vec3 position, Vec3 direction, Ref<TavroWaypoint> path) {
    const auto parks = [](const Ref<SceneObject>& one) {
        const auto body = one ? one->Get<GenericVehicleVisual>() : nullptr;
        return body && body->ControlsLost();
    };
    // Only spawns without a path are held to this share, as they will park. With 0.33 of 30 the
    // limit is 9.9: nine standing cars let a tenth in, ten refuse the next.
    const float most = MostParked * float(TrafficSpawner.MaxSpawn);
    if (!path && float(std::ranges::count_if(TrafficSpawner.SpawnedNPCs(), parks)) >= most) return nullptr;
    return SpawnLandVehicle(position, direction, path, -1);
}

Ref<SceneObject> CityAliveManager::SpawnLandVehicle(Vec3 position, Vec3 direction, const Ref<TavroWaypoint>& path,
                                                    int index) {
    constexpr float Above = 2, Reach = 10;
    constexpr int MoreDraws = 10;
    // Starts 2 m above the place and reaches 10 m down, so ground is found from 2 m above it to 8
    // m below. Without ground there is no vehicle.
    const Hit ground = Physics::CastRay(position + Up * Above, -Up, Reach);
    if (!ground) return nullptr;
    Ref<SceneObject> look = PresetByIndex(VehicleZones, position, index);
    if (!look) return nullptr;
    const auto cannotPark = [](const Ref<SceneObject>& one) {
        const auto body = one->Get<GenericVehicleVisual>();
        return body && !body->CanPark;
    };
    // Without a path it will stand at the kerb, so a look that cannot park is drawn again, at most
    // ten times. A look asked for by index is never exchanged.
    if (index < 0 && !path)
        for (int i = 0; i < MoreDraws && cannotPark(look); ++i) look = VehicleZones->GetPreset(position);
    // The normal tilts the vehicle with the slope, and the hit point puts it on the road whatever
    // height was asked for.
    const Pose at{ground.Point, LookRotation(direction, ground.Normal)};
    // Room is tested before anything is copied, and only for looks chosen by place. Whoever asks
    // for an index gets it even where something stands.
    if (index < 0 && !HasRoom(*look, at)) return nullptr;
    const Ref<SceneObject> vehicle = Instantiate(look, at, _vehicleRoot);
    if (path)
        vehicle->Get<AIVehicleController>()->SetWaypoint(path, path->GetCurrentPathIndex(position, direction, false));
    Appear(vehicle, !path);
    return vehicle;
}

Ref<GenericVehicleVisual> CityAliveManager::ManualSpawnVehicle(Vec3 position, Vec3 direction,
                                                               const Ref<TavroWaypoint>& path, bool autoDestroy,
                                                               int npcIndex, bool skipNearFilter) {
    const Ref<SceneObject> vehicle = SpawnLandVehicle(position, direction, path, npcIndex);
    if (!vehicle) return nullptr;
    // The spawner did not start this one, so it has to be told. It takes the flag the other way
    // round: autoDestroy true goes in as false.
    TrafficSpawner.AddManualSpawned(vehicle, !autoDestroy, skipNearFilter);
    return vehicle->Get<GenericVehicleVisual>();
}

void CityAliveManager::OnTrafficDestroy(Ref<SceneObject> vehicle) {
    if (const auto body = vehicle->Get<GenericVehicleVisual>()) body->StartFade(false);
}

// ---- in the air ----

Ref<SceneObject> CityAliveManager::OnAirTrafficSpawned(Vec3 position, Vec3 direction, Ref<TavroWaypoint> path) {
    return SpawnAirVehicle(position, direction, path, -1);
}

/// There is one aeroplane at a time.
Ref<SceneObject> CityAliveManager::SpawnAirVehicle(Vec3 position, Vec3 direction, const Ref<TavroWaypoint>& path,
                                                   int index) {
    constexpr double PauseBetweenAeroplanes = 15;
    const Ref<SceneObject> look = PresetByIndex(AirVehicleZones, position, index);
    if (!look) return nullptr;
    // Each request that still finds an aeroplane flying moves the deadline on, so the pause counts
    // from the last such request and not from its end. Last met at 100 s, none is drawn before 115
    // s.
    if (_currentAeroplane) _nextAeroplaneTime = Time::Now() + PauseBetweenAeroplanes;
    const bool isAeroplane = AirPlanePreset && AirPlanePreset->Contains(look);
    // Holds back only what was drawn by place. An aeroplane asked for by index comes at once and
    // becomes the current one.
    if (index < 0 && isAeroplane && (_currentAeroplane || Time::Now() < _nextAeroplaneTime)) return nullptr;
    const Ref<SceneObject> vehicle = Instantiate(look, {position, LookRotation(direction)}, _vehicleRoot);
    if (isAeroplane) _currentAeroplane = vehicle;
    if (path) vehicle->Get<AIAirController>()->SetWaypoint(path, path->GetCurrentPathIndex(position, direction, false));
    Appear(vehicle, !path);
    return vehicle;
}

Ref<AirWheeler> CityAliveManager::ManualSpawnAirVehicle(Vec3 position, Vec3 direction, const Ref<TavroWaypoint>& path,
                                                        bool autoDestroy, int npcIndex, bool skipNearFilter) {
    // Whoever asks for template 0 replaces the aeroplane in flight. The reference is cleared at
    // once, or SpawnAirVehicle could take the old one for still flying and move the pause on.
    if (npcIndex == 0 && _currentAeroplane) {
        Destroy(_currentAeroplane);
        _currentAeroplane = nullptr;
    }
    constexpr int Draws = 10;  // an airliner comes only when no other one flies
    Ref<SceneObject> vehicle = SpawnAirVehicle(position, direction, path, npcIndex);
    // Each new try draws another look, so an aeroplane refused once may be followed by something
    // else. A fixed index is tried once, since its template would be the same each time.
    for (int i = 1; i < Draws && !vehicle && npcIndex < 0; ++i)
        vehicle = SpawnAirVehicle(position, direction, path, npcIndex);
    if (!vehicle) return nullptr;
    AirTrafficSpawner.AddManualSpawned(vehicle, !autoDestroy, skipNearFilter);
    return vehicle->Get<AirWheeler>();
}

// ---- on the water, in space ----

Ref<SceneObject> CityAliveManager::OnWaterTrafficSpawned(Vec3 position, Vec3 direction, Ref<TavroWaypoint> path) {
    const Ref<SceneObject> look = PresetByIndex(WaterVehicleZones, position, -1);
    if (!look) return nullptr;
    const Ref<SceneObject> boat = Instantiate(look, {position, LookRotation(direction)}, _vehicleRoot);
    // A boat cannot do without a path, so it must not be null here.
    boat->Get<AIBoatController>()->SetWaypoint(path, path->GetCurrentPathIndex(position, direction, false));
    Appear(boat, false);
    return boat;
}

Ref<SceneObject> CityAliveManager::OnSpaceTrafficSpawned(Vec3 position, Vec3 direction, Ref<TavroWaypoint> path) {
    const Ref<SceneObject> look = PresetByIndex(SpaceTrafficZones, position, -1);
    if (!look) return nullptr;
    // A direction of almost no length, below about 3 cm, gives no heading to turn to. Forward then
    // serves both the pose and the search for the path index.
    if (SquaredLength(direction) <= 0.001f) direction = Forward;
    const Ref<SceneObject> craft = Instantiate(look, {position, LookRotation(direction)}, _vehicleRoot);
    const auto body = craft->Get<SpaceWheeler>();
    // Checked on the copy, which is removed again so that no craft is left hanging without a path.
    if (!body) {
        Log::Error(craft->Name, " is no SpaceWheeler");
        Destroy(craft);
        return nullptr;
    }
    body->SetWaypoint(path, path->GetCurrentPathIndex(position, direction, false));
    body->StartFade(true);
    return craft;
}

void CityAliveManager::OnSpaceTrafficDestroy(Ref<SceneObject> craft) {
    if (const auto body = craft->Get<SpaceWheeler>())
        body->StartFade(false);
    else
        Destroy(craft);
}

// ---- planes that start and land ----

void CityAliveManager::UpdateRunwayPlanes() {
    if (!AeroplaneRunwayTemplate || _runwayDisabled) return;
    // An entry dies with either half. When the plane has gone but its copy still stands, the copy
    // is destroyed too, or empty ones would gather.
    std::erase_if(_runwayPlanes, [](const RunwayPlaneEntry& plane) {
        if (!plane.Alive() && plane.Instance) Destroy(plane.Instance);
        return !plane.Alive();
    });
    // Zero in space and in films, so that the loop below clears the runway. The clamp comes before
    // the cast, because a negative number would turn into a huge one: -1 gives 0, and 5 gives 3.
    const size_t allowed = _inSpace || IsInSequence() ? 0 : size_t(std::clamp(MaxRunwayPlanes, 0, RUNWAY_PLANE_LIMIT));
    while (_runwayPlanes.size() > allowed) {
        Destroy(_runwayPlanes.back().Instance);
        _runwayPlanes.pop_back();
    }
    // At most one plane starts per call, and the clock is set only by a start. With 12 s and three
    // allowed they come at 0, 12 and 24 s; one lost later is replaced as soon as 12 s have passed
    // since the last start.
    if (_runwayPlanes.size() == allowed || Time::Now() < _nextRunwayPlaneTime) return;
    SpawnRunwayPlane();
    _nextRunwayPlaneTime = Time::Now() + double(RunwayPlaneSpawnInterval);
}

void CityAliveManager::SpawnRunwayPlane() {
    const Ref<SceneObject> copy = Instantiate(AeroplaneRunwayTemplate, _runwayPose, _runwayParent);
    copy->SetActive(true);
    // The flag stops UpdateRunwayPlanes at its first line, so a template without a plane is not
    // copied and logged again at each interval.
    if (copy->Children().empty()) {
        Log::Error(AeroplaneRunwayTemplate->Name, " has no plane below it");
        Destroy(copy);
        _runwayDisabled = true;
        return;
    }
    _runwayPlanes.push_back({copy, copy->Children().front()});
}

}  // namespace game
