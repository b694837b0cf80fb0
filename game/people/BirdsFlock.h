#pragma once
#include "engine/core/RoutineHandle.h"
#include "engine/render/Material.h"
#include "game/city/TavroWaypoint.h"
#include "game/destruction/props/IPropDestroyListener.h"
#include "game/foundation/assets/Holders.h"
#include "game/foundation/assets/LayerDatabase.h"

namespace game {

class VyrnController;

enum class FlockType { Ground, Flying };

/// A few birds that sit somewhere or fly along a path. When the hero comes near, or one of them dies, all take off and
/// are gone. What makes their sound then is an `AudioSource` beside it.
class BirdsFlock : public DispatchedBehaviour, public IPropDestroyListener {
public:
    game::FlockType FlockType = game::FlockType::Ground;
    float Radius = 5;                ///< Metres in which they sit or fly.
    float PerInstanceRadius = 0.3f;  ///< Half of what two keep between them.
    Int2 RandomInstance{2, 5};       ///< So many, both ends included.
    Ref<SceneObject> InstancePrefab;
    bool CreateOnStart = true;
    std::shared_ptr<Material> IdleMaterial, FlyMaterial;
    PrefabSelector Feathers;
    Color FeatherColor{1};
    LayerSelector GroundMask{"Ground"};  ///< What they sit on,
    float GroundOffset = 0;              ///< so many metres above.
    float PlacementInterval = 0.1f;      ///< Seconds between two looks for a place.
    int PlacementAttemptsPerBird = 8;

    Ref<TavroWaypoint> Waypoint;
    float FlightSpeed = 6;  ///< m/s
    float TurnSpeed = 4;    ///< Share of a turn, a second.
    float WaypointArrivalDistance = 1;

    float ScareDistance = 10;     ///< Metres to the hero.
    float ScareSpeed = 8;         ///< m/s
    float ScareDuration = 5;      ///< Seconds until they are gone;
    float ScaleDownDuration = 1;  ///< in the last ones they shrink.

    void CreateInsances(game::FlockType type);
    void CreateInstances();
    void SetWaypoint(const Ref<TavroWaypoint>& waypoint, int index);
    void Scare();
    void SingleBird_Dead(Ref<PropDestruction> from);
    void CreateFeathers(Vec3 from, bool small);
    void DestroyMe();  ///< Not while they flee: that ends by itself.
    const std::vector<Ref<SceneObject>>& CreatedInstances() const { return _birds; }

    void UpdateMe() override;

private:
    void OnStarted() override;
    void OnEnabled() override;
    void OnDisabled() override;

    Routine CreateRoutine();
    Routine ScareRoutine();
    std::optional<Pose> PlaceOnGround() const;
    Pose PlaceInAir() const;
    void AddBird(const Pose& place);
    void Wear(const std::shared_ptr<Material>& material);
    void FollowPath(float seconds);

    std::vector<Ref<SceneObject>> _birds;
    int _waypointIndex = 0;
    bool _areCreated = false, _isScared = false;
    Ref<VyrnController> _hero;
    RoutineHandle _creating, _fleeing;
};

}  // namespace game
