#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/OnlyOne.h"
#include "game/population/AISpawner.h"
#include "game/population/AISpawnerZone.h"
#include "game/population/CityProfiles.h"
#include "game/population/Pursuit.h"
#include "game/population/Terror.h"

namespace engine {
class Animator;
}

namespace game {

class AIPedestrianController;
class AirWheeler;
class CollideSFXData;
class GenericPedestrian;
class GenericVehicleVisual;
class PropAttatchment;
class VyrnController;

/// Groups of looks that somebody may ask for.
enum class PedestrianPreset { Default, FemaleOnly, MaleOnly, Swat, Thug, Researchers, DoctorB };

/// Fills the city around the hero with people, traffic and birds. Who hunts him is its `Pursuit`, who is afraid its
/// `Terror`. What is static does nothing while there is none.
class CityAliveManager : public DispatchedBehaviour, public OnlyOne<CityAliveManager> {
public:
    using CITY_POPULATION_PROFILE = game::CITY_POPULATION_PROFILE;
    using CITY_TRAFFIC_PROFILE = game::CITY_TRAFFIC_PROFILE;
    static constexpr int RUNWAY_PLANE_LIMIT = 3;

    // ---- people ----
    AISpawner PedestrianSpawner;
    Ref<AIPedestrianController> Pedestrain_Controller;  ///< The one template of all people; their looks come later.
    Ref<AISpawnerZone> PedestrainZones;                 ///< All looks, and who wears which where.
    Vec2 PedestrainAlertRadius{0};                      ///< The second: metres², of `MakePedestrianAlerted`.
    Ref<AISpawnerZone> FemaleOnly, MaleOnly, SwatPreset, ThugsPreset, ResearchersPreset, DoctorBPreset;

    // ---- traffic ----
    AISpawner TrafficSpawner;
    Ref<AISpawnerZone> VehicleZones;
    float MostParked = 0.33f;  ///< Share of them that may stand at the kerb.
    std::shared_ptr<CollideSFXData> GenericVehicleCollideSFX;
    AISpawner AirTrafficSpawner;
    Ref<AISpawnerZone> AirVehicleZones, AirPlanePreset, SwatCopterPreset;
    AISpawner WaterTrafficSpawner;
    Ref<AISpawnerZone> WaterVehicleZones;
    AISpawner SpaceTrafficSpawner;
    Ref<AISpawnerZone> SpaceTrafficZones;
    Ref<SceneObject> AeroplaneRunwayTemplate;  ///< Stands in the scene; the plane is its first child.
    float RunwayPlaneSpawnInterval = 12;       ///< Seconds.
    int MaxRunwayPlanes = 0;

    // ---- birds ----
    AISpawner BirdsSpawner;
    Ref<AISpawnerZone> BirdsZones;

    // ---- for everybody ----

    static void APPLY_POPULATION_Profile(const CITY_POPULATION_PROFILE& profile);
    static void APPLY_VEHICLE_Profile(const CITY_TRAFFIC_PROFILE& profile);
    static Vec3 VyrnNavPoint() { return Instance() ? Instance()->_vyrnNavPoint : Vec3(0); }  ///< Ground near the hero.

    static std::shared_ptr<PropAttatchment> GetProp(std::string_view id);  ///< None for an unknown one.
    static Ref<Animator> GetPedestrianVariation(Vec3 position);            ///< A look of that place,
    static Ref<Animator> GetPedestrianSpecific(int index);                 ///< or that one.
    int GetPedestrianPresetIndex(PedestrianPreset preset) const;           ///< −1: any.

    // On request. Without a path people and planes stay where they are. −1: what belongs there.
    Ref<GenericPedestrian> ManualSpawnPedestrian(Vec3 position, Quat rotation, const Ref<TavroWaypoint>& path,
                                                 bool autoDestroy, int npcIndex, bool skipNearFilter, bool trackHeat);
    Ref<GenericPedestrian> ManualSpawnPedestrian(Vec3 position, Quat rotation, bool autoDestroy, int npcIndex,
                                                 bool skipNearFilter, bool trackHeat) {
        return ManualSpawnPedestrian(position, rotation, nullptr, autoDestroy, npcIndex, skipNearFilter, trackHeat);
    }
    Ref<GenericPedestrian> SpawnThug(Vec3 position, Quat rotation, bool autoDestroy, bool skipNearFilter);
    static Ref<GenericPedestrian> SpawnFallingPedestrain(Vec3 position, Quat rotation, int npcIndex);
    Ref<GenericVehicleVisual> ManualSpawnVehicle(Vec3 position, Vec3 direction, const Ref<TavroWaypoint>& path,
                                                 bool autoDestroy, int npcIndex, bool skipNearFilter);
    Ref<AirWheeler> ManualSpawnAirVehicle(Vec3 position, Vec3 direction, const Ref<TavroWaypoint>& path,
                                          bool autoDestroy, int npcIndex, bool skipNearFilter);
    /// From now on he may go like anybody else.
    void ManualToAutoPedestrian(const Ref<GenericPedestrian>& pedestrian);

    void OnTrafficDestroy(Ref<SceneObject> vehicle);  ///< It fades, then it destroys itself.

    static void MakePedestrianAlerted();  ///< Those near the hero.
    /// Ground `random` metres from a place, lifted by `airAltitude`, with `radius` metres of free room.
    bool GetNavSpawnPoint(Vec3 from, float radius, int agentTypeId, Vec3& point, float airAltitude, float random,
                          float maxDistance) const;

    // ---- who hunts the hero, who is afraid ----

    game::Pursuit Pursuit;
    game::Terror Terror;

    bool inHeat() const { return Pursuit.HeatLevel > 0; }  ///< The police are after him.
    static void SetHeatZone(Vec3 position, int level);
    static void TryAddHeat();  ///< Begins a pursuit if there is none.
    void SetHeatzone(Vec3 position, int level) { Pursuit.SetHeatzone(position, level); }
    void TryIncreasingHeat(Vec3 from) { Pursuit.TryIncreasingHeat(from); }
    void HeatTick(bool immediate) { Pursuit.HeatTick(immediate); }
    void SpawnSwatCopter(Vec3 from) { Pursuit.SpawnSwatCopter(from); }
    void EscapeHeat() { Pursuit.EscapeHeat(); }

    static void Scare(Vec3 from, float radius);      ///< Startles people.
    static void ScareFlee(Vec3 from, float radius);  ///< They run, and may call the police.
    static void CreateBlastWave(Vec3 from, float blastRadius, float stumbleRadius);
    void FleeAllBirds();
    void OnEnterSequence();  ///< No police in films, and nothing that was fired before them.

    void FixedUpdateMe() override;

private:
    struct RunwayPlaneEntry {
        Ref<SceneObject> Instance, Watched;  // the copy and the plane in it
        bool Alive() const { return Instance && Watched; }
    };

    void OnCreated() override;
    void OnStarted() override;
    void OnSpaceStateChanged(bool inSpace);
    bool IsInSequence() const;

    bool IsDeserted(Vec3 place) const {
        return !inHeat() && Terror::IsShaken(place, Terror::Panic);
    }  ///< Only the police come.
    bool IsGoodForPeople(Vec3 position) const;
    Vec3 ExpectedHero() const;
    float WorthOfPlace(Vec3 position) const;
    void ReceiveHero();
    void FillStreet();
    Ref<SceneObject> OnPedestrianSpawned(Vec3 position, Vec3 direction, Ref<TavroWaypoint> path);
    Ref<SceneObject> OnTrafficSpawned(Vec3 position, Vec3 direction, Ref<TavroWaypoint> path);
    Ref<SceneObject> OnAirTrafficSpawned(Vec3 position, Vec3 direction, Ref<TavroWaypoint> path);
    Ref<SceneObject> OnWaterTrafficSpawned(Vec3 position, Vec3 direction, Ref<TavroWaypoint> path);
    Ref<SceneObject> OnSpaceTrafficSpawned(Vec3 position, Vec3 direction, Ref<TavroWaypoint> path);
    Ref<SceneObject> OnBirdsSpawned(Vec3 position, Vec3 direction, Ref<TavroWaypoint> path);
    void OnPedestrianDestroyed(Ref<SceneObject> pedestrian);
    void OnSpaceTrafficDestroy(Ref<SceneObject> craft);
    void OnBirdsDestroy(Ref<SceneObject> flock);

    Ref<SceneObject> SpawnLandVehicle(Vec3 position, Vec3 direction, const Ref<TavroWaypoint>& path, int index);
    Ref<SceneObject> SpawnAirVehicle(Vec3 position, Vec3 direction, const Ref<TavroWaypoint>& path, int index);

    void UpdateRunwayPlanes();
    void SpawnRunwayPlane();

    Ref<VyrnController> heroController;
    Ref<Transform> _camera;
    Ref<SceneObject> _pedestrianRoot, _vehicleRoot, _birdsRoot;
    Vec3 _vyrnNavPoint{0};
    double _startTime = 0, _arrivesUntil = 0, _nextLeaves = 0;  // game time
    Vec3 _arrival{0};  // where he was when he last came to another part of the city
    bool _inSpace = false, _reverseNextPedestrian = false;
    Ref<SceneObject> _currentAeroplane;
    double _nextAeroplaneTime = 0, _nextRunwayPlaneTime = 0;  // game time
    std::vector<RunwayPlaneEntry> _runwayPlanes;
    bool _runwayDisabled = false;
    Pose _runwayPose;
    Ref<SceneObject> _runwayParent;
};

/// Ground to put somebody on.
struct NavSpawnUtil {
    /// Pavement near a place; zero when there is none.
    static bool TryGetPavementSpawnPoint(Vec3 searchPos, float radius, Vec3& result);
};

}  // namespace game
