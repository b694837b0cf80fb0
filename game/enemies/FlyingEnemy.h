#pragma once
#include "engine/core/Event.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "game/foundation/assets/Holders.h"
#include "game/people/GenericAgent.h"

namespace game {

class LODComponent;

/// An enemy whose body hovers above somebody invisible who walks: a `NavAgent` follows the hero on the ground, `Pivot`
/// floats at his height, between roofs and floors. Those who walk themselves stand on the same base and don't climb.
class FlyingEnemy : public GenericAgent {
public:
    Ref<Transform> Pivot;   ///< What floats; a child of this object.
    float PivotOffset = 0;  ///< Metres above the height that it follows.
    float AssendSpeed = 4;  ///< Share of the way, a second.
    PrefabSelector Marker;  ///< On map and screen.
    Vec3 MarkerOffset{0};
    Ref<Transform> Marked;                 ///< What the marker hangs over, if not `Pivot`.
    LayerMask layerMask = 0;               ///< Roofs and floors.
    float CollisionCheckInterval = 0.05f;  ///< Seconds.
    float CollisionOffset = 2;             ///< Metres that it stays away from them,
    float CollisionCheckDistance = 2;      ///< and from which it feels them.
    float SwayStrength = 1;                ///< Metres up and down.
    float SwaySpeed = 3;                   ///< Radians a second.
    bool AutoRotate = false;               ///< It faces where it walks.
    Event<> onDead;                        ///< Once.

    PropertyBlock MPB;  ///< Of all that one sees of it.
    bool IsDeadInvoked = false;
    bool IsAttacking() const { return isBusy; }

    void SetDestination(Vec3 destination);  ///< Not while it attacks.
    void SetAssend(float height) { targetAltitude = height; }
    void SetInstantAssend(float height) { altitude = targetAltitude = height; }
    /// It is seen there now, and glides to its own place within two seconds.
    void SetTempSpawnPoint(Vec3 point);
    Vec3 ShootPoint(Vec3 targetDir, float shootRange) const;
    void StartFade(bool fadeIn);  ///< Within three seconds; faded out, it is destroyed.
    void RefreshFadeDistance();

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnStarted() override;
    void LateUpdateMe() override;

    void InvokeDead();  ///< Raises `onDead`, unless it has been.

    bool isBusy = false;      ///< An attack holds it in its place.
    Ref<SceneObject> marker;  ///< A copy of `Marker`.

private:
    void CheckVertical();
    void Float();
    void GlideFromSpawnPoint();
    void ApplyFadeDistance(float distance);
    Routine FadeRoutine(bool fadeIn, float duration);

    float collisionTimer = 0;  // seconds
    float minAltitude = 0, maxAltitude = 0, altitude = 0, targetAltitude = 0;
    float swayPhase = 0;
    Vec3 pivotTarget{0}, tempSpawnPoint{0}, pivotLocalStart{0};
    float spawnBlend = 0;  // 1: at `tempSpawnPoint`
    std::vector<Ref<Renderer>> renderers;
    RoutineHandle fadeRoutine;
    float fadeDistance = 0;  // metres
    Ref<LODComponent> lod;
};

}  // namespace game
