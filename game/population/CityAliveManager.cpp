/*
 * Peoples the city round the hero. `OnStarted` binds each spawner to its kind of path and to the
 * callbacks that make and remove its objects; `FixedUpdateMe` ticks them round the hero, or round
 * the camera in a cutscene. People also come a second way: while the hero arrives somewhere,
 * `IsGoodForPeople` turns the spawner away and `ReceiveHero` fills the street through
 * `FillStreet`. Both ways end in `OnPedestrianSpawned`; people made by hand come through
 * `ManualSpawnPedestrian` and are handed to the same spawner.
 */
#include "game/population/CityAliveManager.h"

#include "engine/animation/Animator.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/physics/CharacterCapsule.h"
#include "engine/platform/Watch.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "game/cinematics/attachments/PropAttatchment.h"
#include "game/city/grid/TavroChunksGlobal.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/foundation/tables/GroundMasks.h"
#include "game/hero/VyrnController.h"
#include "game/hero/projectiles/ProjectileBase.h"
#include "game/hud/GameplayHUD.h"
#include "game/people/AIPedestrianController.h"
#include "game/people/BirdsFlock.h"
#include "game/people/NPCBehaviourLimits.h"
#include "game/people/NPCUtils.h"
#include "game/population/HeatConstants.h"
#include "game/population/RuntimeManualSpawner.h"
#include "game/session/GameManager.h"
#include "game/session/catalogue/VyrnResource.h"
#include "game/settings/GO_GraphicsSettings.h"
#include "game/sky/TavroSkyControl.h"

namespace game {

void CityAliveManager::OnCreated() {
    // Both calls go through `Instance()`, so they take effect only if it already finds this
    // object.
    APPLY_POPULATION_Profile(GO_GraphicsSettings::Get_PopulationProfile());
    APPLY_VEHICLE_Profile(GO_GraphicsSettings::Get_VehicleProfile());
    _pedestrianRoot = NewObject("people");
    _vehicleRoot = NewObject("vehicles");
    _birdsRoot = NewObject("birds");
}

void CityAliveManager::OnStarted() {
    using Me = CityAliveManager;
    const Ref<GameManager> game = GameManager::Instance();
    heroController = game->VyrnController;
    _camera = game->MainCamera->Object();

    // `spawned` makes an object for a place and returns it, or none; `destroyed` takes it away
    // again. `nullptr` for the points means that this kind appears on paths alone.
    const auto begin = [&](AISpawner& spawner, AISpawner::EntitySelector paths, AISpawner::PointEntitySelector points,
                           auto spawned, auto destroyed) {
        spawner.Initialize(Object(), game->MainCamera, paths, points);
        spawner.OnSpawned = {this, spawned};
        spawner.OnDestroyInstance = {this, destroyed};
    };
    using Chunk = SingleChunk;
    begin(PedestrianSpawner, &Chunk::PedestrianPaths, nullptr, &Me::OnPedestrianSpawned, &Me::OnPedestrianDestroyed);
    PedestrianSpawner.IsGoodPlace = {this, &Me::IsGoodForPeople};
    begin(TrafficSpawner, &Chunk::TrafficPaths, &Chunk::TrafficPoints, &Me::OnTrafficSpawned, &Me::OnTrafficDestroy);
    begin(AirTrafficSpawner, &Chunk::AirTrafficPaths, nullptr, &Me::OnAirTrafficSpawned, &Me::OnTrafficDestroy);
    begin(WaterTrafficSpawner, &Chunk::WaterTrafficPaths, nullptr, &Me::OnWaterTrafficSpawned, &Me::OnTrafficDestroy);
    begin(SpaceTrafficSpawner, &Chunk::SpaceTrafficPaths, nullptr, &Me::OnSpaceTrafficSpawned,
          &Me::OnSpaceTrafficDestroy);
    begin(BirdsSpawner, &Chunk::BirdPaths, &Chunk::BirdsPoints, &Me::OnBirdsSpawned, &Me::OnBirdsDestroy);

    if (AeroplaneRunwayTemplate) {
        _runwayPose = AeroplaneRunwayTemplate->Pose();
        _runwayParent = AeroplaneRunwayTemplate->Parent();
        AeroplaneRunwayTemplate->SetActive(false);
    }
    // The `Opening` counts from here: until it is over people may appear close by in full view,
    // and they skip `ComeIntoView`.
    _startTime = Time::Now();
    NPCBehaviourLimits::SWAT_CALL_INTERRUPTED = 0;  // of the last game, like the zone on the maps
    if (Pursuit.HeatZone) SetHeatzone(Pursuit.HeatZone->Object()->Position(), 0);
    Watch::Add("passers-by", this, [this] { return PedestrianSpawner.SpawnedCount(); });
    TavroSkyControl::OnSpaceStateChanged.Add(this, &CityAliveManager::OnSpaceStateChanged);
    // The event reports changes, so the state at the start has to be set by hand; else a game that
    // begins in space would run the spawners of the city.
    OnSpaceStateChanged(TavroSkyControl::InSpace());
}

void CityAliveManager::APPLY_POPULATION_Profile(const CITY_POPULATION_PROFILE& profile) {
    // Without a city the call does nothing; `OnCreated` reads the current profiles itself.
    if (!Instance()) return;
    Instance()->PedestrianSpawner.MaxSpawn = profile.PED;
    Instance()->BirdsSpawner.MaxSpawn = profile.BIRDS;
}
void CityAliveManager::APPLY_VEHICLE_Profile(const CITY_TRAFFIC_PROFILE& profile) {
    if (!Instance()) return;
    Instance()->TrafficSpawner.MaxSpawn = profile.LAND;
    Instance()->AirTrafficSpawner.MaxSpawn = profile.AIR;
    Instance()->WaterTrafficSpawner.MaxSpawn = profile.WATER;
    Instance()->SpaceTrafficSpawner.MaxSpawn = profile.SPACE;
    Instance()->MaxRunwayPlanes = std::clamp(profile.RUNWAY, 0, RUNWAY_PLANE_LIMIT);
}

bool CityAliveManager::IsInSequence() const {
    const Ref<VyrnState> hero = VyrnState::TryGetInstance();
    return hero && hero->cutsceneMode;
}

void CityAliveManager::FixedUpdateMe() {
    constexpr float FarFromHero = 200;
    const Vec3 hero = heroController->Object()->Position();
    const Vec3 center = IsInSequence() ? _camera->Position() : hero, ahead = _camera->Forward();
    for (AISpawner* spawner : {&PedestrianSpawner, &TrafficSpawner, &AirTrafficSpawner, &WaterTrafficSpawner,
                               &SpaceTrafficSpawner, &BirdsSpawner})
        spawner->Tick(center, ahead, Time::Step);
    if (!IsInSequence()) ReceiveHero();
    UpdateRunwayPlanes();
    // If even the widest search finds nothing, the last point stays. `ReceiveHero` has run
    // already, so `ExpectedHero` uses the point of an earlier step there.
    for (const float radius : {2.f, 10.f, 50.f, FarFromHero})  // outward: mostly the first finds it
        if (const std::optional<Vec3> ground = Navigation::NearestPoint(hero, radius)) {
            _vyrnNavPoint = *ground;
            break;
        }
    if (HeatConstants::HEAT_UPDATE.Check(Time::Step)) HeatTick(false);
}

void CityAliveManager::OnSpaceStateChanged(bool inSpace) {
    // `SpaceTrafficSpawner` is not among them and runs on in either state.
    for (AISpawner* spawner :
         {&PedestrianSpawner, &TrafficSpawner, &AirTrafficSpawner, &WaterTrafficSpawner, &BirdsSpawner})
        spawner->StopSpawning = inSpace;
    _inSpace = inSpace;
    if (GameplayHUD::Instance()) GameplayHUD::Instance()->SetMinimapNoise(inSpace);
}

// ---- looks ----

std::shared_ptr<PropAttatchment> CityAliveManager::GetProp(std::string_view id) {
    const Ref<VyrnResource> resource = VyrnResource::Data();
    return resource && resource->PedProps ? resource->PedProps->GetById(id) : nullptr;
}

Ref<Animator> CityAliveManager::GetPedestrianVariation(Vec3 position) {
    const Ref<SceneObject> look = Instance()->PedestrainZones->GetPreset(position);
    return look ? look->Get<Animator>() : nullptr;
}
Ref<Animator> CityAliveManager::GetPedestrianSpecific(int index) {
    const std::vector<Ref<SceneObject>>& looks = Instance()->PedestrainZones->Presets;
    if (index < 0 || index >= int(looks.size()) || !looks[size_t(index)]) return nullptr;
    return looks[size_t(index)]->Get<Animator>();
}

int CityAliveManager::GetPedestrianPresetIndex(PedestrianPreset preset) const {
    // The enum's value is the index, so the order here has to follow `PedestrianPreset`, and a new
    // value needs its own entry. The first has no zone and yields −1, as does a zone that isn't
    // set.
    const Ref<AISpawnerZone> zones[] = {nullptr,     FemaleOnly,        MaleOnly,     SwatPreset,
                                        ThugsPreset, ResearchersPreset, DoctorBPreset};
    const Ref<AISpawnerZone>& zone = zones[size_t(preset)];
    return zone ? zone->GetRandomPresetIndex() : -1;
}

// ---- people ----

static constexpr double Opening = 1.5;  // seconds in which the picture is dark

/// Where he will be in a moment: who dives into a street finds it full.
Vec3 CityAliveManager::ExpectedHero() const {
    constexpr float Soon = 0.9f;  // seconds
    Vec3 place = heroController->Object()->Position() + heroController->CapsuleController->Velocity() * Soon;
    // With the ground at 0, a hero 30 metres up who falls at 40 m/s would be at 30 − 36 = −6; this
    // lifts the place back to the ground last found near him.
    place.y = std::max(place.y, _vyrnNavPoint.y);
    return place;
}

/// He has no eyes for a single person.
static bool Rushes(const VyrnController& hero) {
    constexpr float Fast = 25;  // m/s
    return glm::length(hero.CapsuleController->Velocity()) > Fast;
}

/// How much a person there adds to the street that the hero sees; 0: nobody may appear there now.
float CityAliveManager::WorthOfPlace(Vec3 position) const {
    constexpr float Eyes = 1.6f, Near = 18, Far = 48, Surprising = 28;  // metres
    constexpr float OutOfSight = 0.04f, Behind = 0.12f, Opposite = 0.6f, OwnSide = 7;
    const Vec3 eye = ExpectedHero() + Up * Eyes, way = position + Up * Eyes - eye;
    const float distance = glm::length(way), near = std::min(1.f, Near / distance);
    if (distance > Far || distance < PedestrianSpawner.DontSpawnRadius || IsDeserted(position)) return 0;
    // At 36 metres `near` is 18 / 36 = 0.5. Behind a wall the place is then worth 0.25 × 0.04 =
    // 0.01, outside the camera's view 0.25 × 0.12 = 0.03, in view 0.5 on his side and 0.3 across
    // the street. Unseen places lose by the square, so they count for little farther off.
    if (Physics::CastRay(eye, way, distance, GlobalAssets::GroundMask)) return near * near * OutOfSight;
    if (!GameUtils::IsVisibleFromCamera(*_camera->Get<Camera>(), position)) return near * near * Behind;
    // In view and this near, somebody would pop up before his eyes. It is let through while he
    // rushes or the picture is still dark.
    if (distance < Surprising && !Rushes(*heroController) && Time::Now() - _startTime > Opening) return 0;
    return near * (std::abs(glm::dot(way, _camera->Right())) < OwnSide ? 1 : Opposite);
}

/// Once a street is full, people come round corners and from afar: nobody appears before the hero's eyes.
bool CityAliveManager::IsGoodForPeople(Vec3 position) const {
    constexpr float Far = 46, Eyes = 1.6f, RoundCorners = 0.25f, Behind = 0.3f;  // metres; chances
    constexpr int Team = 2;                                                      // who comes down from each helicopter
    if (Time::Now() <= _arrivesUntil || IsDeserted(position)) return false;      // `FillStreet` does it
    // With a `MaxSpawn` of 50 and three helicopters the spawner stops at 44, which leaves six
    // places for those who come down.
    if (PedestrianSpawner.SpawnedCount() >= PedestrianSpawner.MaxSpawn - Team * int(Pursuit.HeatVehicles.size()))
        return false;
    const Vec3 eye = heroController->Object()->Position() + Up * Eyes, way = position + Up * Eyes - eye;
    const float distance = glm::length(way);
    // The chance is drawn anew at each question, so a place refused now may pass later: it slows
    // the filling down and rules no hidden place out.
    if (Physics::CastRay(eye, way, distance, GlobalAssets::GroundMask)) return Random::Chance(RoundCorners);
    if (GameUtils::IsVisibleFromCamera(*_camera->Get<Camera>(), position)) return distance > Far;
    return Random::Chance(Behind);
}

/// Wherever the hero arrives the street is full at once: one more in each step, at the best of some places.
void CityAliveManager::FillStreet() {
    constexpr int Draws = 30;                // most lie too far away to cost anything
    constexpr float Ahead = 60, Aside = 32;  // metres: both sides of the street
    if (PedestrianSpawner.StopSpawning || PedestrianSpawner.ReachedMaxCount() || !Pedestrain_Controller) return;
    const Vec3 look = X0Z_Normalize(_camera->Forward()), hero = ExpectedHero();
    const Vec2 aside = Random::InDisc() * Aside;
    // A step that hits no chunk, or one without pavements, places nobody; a later one draws again.
    // The count is tested first because a path is then drawn from that range.
    const Ref<SingleChunk> chunk =
        TavroChunksGlobal::GetChunkAt(hero + look * Random::Range(0.f, Ahead) + Vec3(aside.x, 0, aside.y));
    if (!chunk || chunk->PedestrianPaths.Count() == 0) return;
    const int way = Random::Range(0, chunk->PedestrianPaths.Count());
    const std::vector<Vec3>& places = chunk->PedestrianPaths.GetPathGroup(way).points;
    constexpr float Least = 0.02f, InSight = 0.13f, First = 0.5f;  // of all stand where he dives to
    // The bar of 0.13 lies just above the 0.12 that a place outside the camera's view can reach,
    // so a choosy step takes places in view alone. The bar of 0.02 lets in places behind walls up
    // to about 25 metres: (18 / 25)² × 0.04 = 0.0207.
    const bool isChoosy =
        Rushes(*heroController) && float(PedestrianSpawner.SpawnedCount()) < First * float(PedestrianSpawner.MaxSpawn);
    Vec3 best(0);
    float worth = isChoosy ? InSight : Least;
    for (int i = 0; i < Draws && !places.empty(); ++i) {
        const Vec3 place = places[size_t(Random::Range(0, int(places.size())))];
        // The random factor spreads people out, as the best place doesn't win each time. Against a
        // bar of 0.02 a place worth 0.5 passes in 96 of 100 draws, one worth 0.03 in a third.
        const float its = WorthOfPlace(place) * Random::Value();
        if (its <= worth || PedestrianSpawner.OverlapsOtherSpawn(place)) continue;
        best = place;
        worth = its;
    }
    // The origin stands for "nothing found". `ValidateSpawnPoint` may still refuse the winner, and
    // then this step places nobody.
    const std::optional<Vec3> place = best != Vec3(0) ? PedestrianSpawner.ValidateSpawnPoint(best) : std::nullopt;
    if (!place) return;
    const auto& path = chunk->PedestrianPaths.Waypoints[size_t(way)];
    // With both flags false he goes when he is far and counts among the near, like the spawner's
    // own. `Forward` has no effect, since the facing comes from the path.
    PedestrianSpawner.AddManualSpawned(OnPedestrianSpawned(*place, Forward, path), false, false);
}

/// When he comes to another part of the city its street fills. Those whom he left behind count too, so they go, one in
/// each step, if he doesn't see it. Later, too, who is far behind his back makes room for somebody before his eyes;
/// when he is wanted, for the police.
void CityAliveManager::ReceiveHero() {
    constexpr float OtherPart = 20, Far = 32, InView = 14;                       // metres
    constexpr double Arriving = 2.5, PauseBetween = 1.5, PauseWhenWanted = 0.4;  // seconds
    constexpr float Enough = 0.75f;                                              // of all, near him
    const Vec3 hero = heroController->Object()->Position();
    // Each 20 metres from the last arrival start a new 2.5 seconds, so whoever goes straight on
    // faster than 8 m/s keeps arriving all the time.
    if (Distance(hero, _arrival) > OtherPart) {
        _arrival = hero;
        _arrivesUntil = Time::Now() + Arriving;
    }
    const bool arrives = Time::Now() <= _arrivesUntil;
    // With room left nobody is sent away. Outside an arrival the free places are left to the
    // spawner and `IsGoodForPeople`.
    if (!PedestrianSpawner.ReachedMaxCount()) {
        if (arrives) FillStreet();
        return;
    }
    if (!arrives && Time::Now() < _nextLeaves) return;
    // Measured from a point before the camera, people behind him count as farther: if he stands
    // still, one 20 metres ahead is 6 away, one 20 metres behind is 34 and may go.
    const Vec3 middle = ExpectedHero() + X0Z_Normalize(_camera->Forward()) * InView;
    Ref<SceneObject> farthest;
    float distance = Far;
    int near = 0;
    for (const Ref<SceneObject>& one : PedestrianSpawner.SpawnedNPCs()) {
        if (!one || PedestrianSpawner.IsAutoDestroySkipped(one) || Pursuit.IsOfficer(one)) continue;
        if (one->Get<RuntimeSpawnDestroyRelay>()) continue;  // a mission waits for his end
        const float away = Distance(one->Position(), middle);
        // Counted before the test of visibility, so those in view are in it; the ones passed over
        // above are not.
        near += away < Far;
        // `distance` starts at `Far` and only grows, so nobody within 32 metres goes and the
        // farthest unseen one remains at the end.
        if (away < distance || GameUtils::IsVisibleFromCamera(*_camera->Get<Camera>(), one->Position())) continue;
        farthest = one;
        distance = away;
    }
    // With a `MaxSpawn` of 50 the exchange on arrival ends once 38 are near.
    if (!farthest || (arrives && float(near) >= Enough * float(PedestrianSpawner.MaxSpawn))) return;
    _nextLeaves = Time::Now() + (inHeat() ? PauseWhenWanted : PauseBetween);
    // Taken out by hand, he frees his place now and not at the spawner's next cleanup.
    PedestrianSpawner.Remove(farthest);
    Destroy(farthest);
}

// The direction handed in is ignored. `path` has to be set: it gives the facing, and people are
// bound to no places off the paths.
Ref<SceneObject> CityAliveManager::OnPedestrianSpawned(Vec3 position, Vec3, Ref<TavroWaypoint> path) {
    if (!Pedestrain_Controller) return nullptr;
    const bool reversed = _reverseNextPedestrian = !_reverseNextPedestrian;  // they come from both sides
    // The index belongs to the direction chosen, so it is read from the list of that direction and
    // handed on together with `reversed`.
    const int index = path->GetCurrentPathIndex(position, reversed);
    const Vec3 way = (reversed ? path->GetReversedPath(index) : path->GetPath(index)) - position;
    Vec3 facing = Normalised(Vec3(way.x, 0, way.z));
    // Whoever stands on the path's point, or straight above or below it, has no level way to it,
    // and the rotation needs some direction.
    if (facing == Vec3(0)) facing = Forward;
    const Ref<SceneObject> person = Instantiate(Ref<SceneObject>(Pedestrain_Controller->Object()),
                                                {position, LookRotation(facing)}, _pedestrianRoot);
    // −1 names no look and leaves it to `RandomizeOutfit`. In the zone of a hunt the street gets
    // SWAT looks instead, and these people are tracked in `HeatNPCs`.
    int look = -1;
    if (inHeat() && Pursuit.HeatZone && Pursuit.HeatZone->Contains(position)) {
        look = SwatPreset->GetRandomPresetIndex();
        Pursuit.HeatNPCs.push_back(person);
    }
    if (const auto pedestrian = person->Get<GenericPedestrian>()) {
        pedestrian->SetWaypoint(path, index, reversed);
        pedestrian->RandomizeOutfit(look);
        if (Time::Now() - _startTime > Opening) pedestrian->ComeIntoView();
    }
    return person;
}
void CityAliveManager::OnPedestrianDestroyed(Ref<SceneObject> pedestrian) { Destroy(pedestrian); }

Ref<GenericPedestrian> CityAliveManager::ManualSpawnPedestrian(Vec3 position, Quat rotation,
                                                               const Ref<TavroWaypoint>& path, bool autoDestroy,
                                                               int npcIndex, bool skipNearFilter, bool trackHeat) {
    const Ref<SceneObject> person =
        Instantiate(Ref<SceneObject>(Pedestrain_Controller->Object()), {position, rotation}, _pedestrianRoot);
    // `trackHeat` alone isn't enough, the look must be one of `SwatPreset` too. `SpawnThug` passes
    // true, yet a thug is tracked only if his index stands there as well.
    if (trackHeat && SwatPreset && SwatPreset->ContainsIndex(npcIndex)) Pursuit.HeatNPCs.push_back(person);
    const auto pedestrian = person->Get<GenericPedestrian>();
    if (pedestrian) {
        // He joins the path in the direction that he faces. Without a valid one he gets none here;
        // `ManualToAutoPedestrian` looks for one later.
        if (path && path->isValid())
            pedestrian->SetWaypoint(path, path->GetCurrentPathIndex(position, rotation * Forward, false), false);
        else
            pedestrian->ToggleNavmesh(false);
        pedestrian->RandomizeOutfit(npcIndex);
    } else {
        Log::Error(person->Name, " is no GenericPedestrian");
    }
    // The sense turns round: the caller says whether he may go, the spawner asks whether to spare
    // him.
    PedestrianSpawner.AddManualSpawned(person, !autoDestroy, skipNearFilter);
    // Whoever is spared when he is far has to be seen from there too.
    if (pedestrian && !autoDestroy) pedestrian->ShowFromAfar(true);
    return pedestrian;
}

Ref<GenericPedestrian> CityAliveManager::SpawnThug(Vec3 position, Quat rotation, bool autoDestroy,
                                                   bool skipNearFilter) {
    return ManualSpawnPedestrian(position, rotation, autoDestroy, ThugsPreset->GetRandomPresetIndex(), skipNearFilter,
                                 true);
}

Ref<GenericPedestrian> CityAliveManager::SpawnFallingPedestrain(Vec3 position, Quat rotation, int npcIndex) {
    const Ref<GenericPedestrian> pedestrian =
        Instance()->ManualSpawnPedestrian(position, rotation, false, npcIndex, false, true);
    pedestrian->FallState(true);
    return pedestrian;
}

/// The pavement beside which somebody stands. None far from all.
static void SetOnNearestPath(GenericPedestrian& pedestrian) {
    constexpr float Far = 60;  // metres
    const Vec3 here = pedestrian.Object()->Position();
    const Ref<SingleChunk> chunk = TavroChunksGlobal::GetChunkAt(here);
    if (!chunk) return;
    Ref<TavroWaypoint> nearest;
    // Only paths of his own chunk are searched, so a nearer one across its border isn't found.
    // Beyond 60 metres he keeps what he had.
    float distance = Far;
    for (int way = 0; way < chunk->PedestrianPaths.Count(); ++way)
        for (const Vec3& point : chunk->PedestrianPaths.GetPathGroup(way).points)
            if (const float away = Distance(point, here); away < distance) {
                distance = away;
                nearest = chunk->PedestrianPaths.Waypoints[size_t(way)];
            }
    if (nearest) pedestrian.SetWaypoint(nearest, nearest->GetCurrentPathIndex(here, false), false);
}

void CityAliveManager::ManualToAutoPedestrian(const Ref<GenericPedestrian>& pedestrian) {
    const Ref<SceneObject> person = pedestrian->Object();
    PedestrianSpawner.UnSkipNearFilter(person);
    // True only if he was spared until now, so anybody else keeps his parent.
    if (PedestrianSpawner.UnSkipAutoDestroy(person)) person->SetParent(_pedestrianRoot);
    // Takes back what `ManualSpawnPedestrian` set for those who are spared; shooters keep it.
    if (!pedestrian->isShooter) pedestrian->ShowFromAfar(false);
    if (!pedestrian->waypoint) SetOnNearestPath(*pedestrian);
}

void CityAliveManager::MakePedestrianAlerted() {
    if (const Ref<CityAliveManager> city = Instance())
        NPCUtils::MakePedestrianAlerted(city->heroController->Object()->Position(), city->PedestrainAlertRadius.y);
}

// ---- who hunts the hero, who is afraid ----

void CityAliveManager::SetHeatZone(Vec3 position, int level) {
    if (Instance()) Instance()->SetHeatzone(position, level);
}
void CityAliveManager::TryAddHeat() {
    // Leads from no hunt to level 1; one that is already on keeps its zone and level.
    if (Instance() && !Instance()->inHeat() && VyrnState::Instance()->CanBePursuit)
        SetHeatZone(GameManager::Instance()->VyrnPosition(), 1);
}

void CityAliveManager::Scare(Vec3 from, float radius) {
    if (!Instance()) return;
    // The result is a vector of its own, so `Scare` may change the spawner's list meanwhile.
    for (const auto& person : Instance()->PedestrianSpawner.GetSpawnsInsideRadius<GenericPedestrian>(from, radius))
        person->Scare();
}
void CityAliveManager::ScareFlee(Vec3 from, float radius) {
    if (Instance()) Instance()->Terror.ScareFleeAt(from, radius);
}
void CityAliveManager::CreateBlastWave(Vec3 from, float blastRadius, float stumbleRadius) {
    if (Instance()) Instance()->Terror.BlastAt(from, blastRadius, stumbleRadius);
}

void CityAliveManager::OnEnterSequence() {
    Pursuit.Drop();
    for (const Ref<ProjectileBase>& projectile : Scene::All<ProjectileBase>())
        if (projectile->IsEnabled()) projectile->Destroy();
}

// ---- birds ----

void CityAliveManager::FleeAllBirds() {
    const std::span<const Ref<SceneObject>> spawned = BirdsSpawner.SpawnedNPCs();
    // Copied because the span points into the spawner's own vector, which must not change during
    // the loop.
    for (const Ref<SceneObject>& flock : std::vector(spawned.begin(), spawned.end()))
        if (const Ref<BirdsFlock> birds = flock ? flock->Get<BirdsFlock>() : nullptr) birds->Scare();
}

Ref<SceneObject> CityAliveManager::OnBirdsSpawned(Vec3 position, Vec3 direction, Ref<TavroWaypoint> path) {
    const Ref<SceneObject> look = BirdsZones ? BirdsZones->GetPreset(position) : nullptr;
    if (!look) return nullptr;
    const Ref<SceneObject> object = Instantiate(look, {position, LookRotation(direction)}, _birdsRoot);
    const auto flock = object->Get<BirdsFlock>();
    if (!flock) {
        Log::Error(object->Name, " is no BirdsFlock");
        return object;
    }
    // `BirdsSpawner` has both paths and points: on a path the flock flies, at a point there is no
    // path and it sits on the ground.
    flock->CreateInsances(path ? FlockType::Flying : FlockType::Ground);
    if (path) flock->SetWaypoint(path, path->GetCurrentPathIndex(position, direction, false));
    return object;
}

void CityAliveManager::OnBirdsDestroy(Ref<SceneObject> object) {
    if (const auto flock = object->Get<BirdsFlock>())
        flock->DestroyMe();
    else
        Log::Error(object->Name, " is no BirdsFlock");
}

// ---- ground ----

bool CityAliveManager::GetNavSpawnPoint(Vec3 from, float radius, int agentTypeId, Vec3& point, float airAltitude,
                                        float random, float maxDistance) const {
    constexpr int Tries = 10;
    constexpr float HeightSpread = 10;
    point = Vec3(0);
    // The start moves by the whole of `random`, not by up to it, in a level direction left to
    // chance.
    const Vec3 chance = Random::Direction(), way = Normalised(Vec3(chance.x, 0, chance.z));
    const std::optional<Vec3> ground =
        Navigation::NearestPoint(from + way * random, maxDistance, EveryNavArea, agentTypeId);
    // Ground at the origin counts as none, as zero in `point` also stands for failure.
    if (!ground || SquaredLength(*ground) < 1e-10f) return false;
    if (radius <= 0) {
        point = *ground + Up * airAltitude;
        return true;
    }
    for (int i = 0; i < Tries; ++i) {
        Vec3 place = *ground + Up * airAltitude;
        // The first try takes the ground found, the nine others places around it. With a radius of
        // 3 and an altitude of 40 they are drawn up to 6 metres aside, moved to ground within 6
        // metres of that and raised by 30 to 50.
        if (i > 0) {
            const Vec3 off = Random::InSphere() * 2.f * radius;
            const auto near =
                Navigation::NearestPoint(*ground + Vec3(off.x, 0, off.z), 2 * radius, EveryNavArea, agentTypeId);
            if (!near) continue;
            place = *near + Up * (airAltitude + Random::Range(-HeightSpread, HeightSpread));
        }
        if (!Physics::IsFree(place, radius)) continue;
        point = place;
        return true;
    }
    return false;
}

bool NavSpawnUtil::TryGetPavementSpawnPoint(Vec3 searchPos, float radius, Vec3& result) {
    const auto found = Navigation::NearestPoint(searchPos, radius, GroundMasks::NavAreaMasks::PavementMask);
    // A failure overwrites `result` with zero; the returned value is what tells it from a find.
    result = found.value_or(Vec3(0));
    return found.has_value();
}

}  // namespace game
