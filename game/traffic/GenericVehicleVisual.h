#pragma once
#include "engine/scene/SceneObject.h"
#include "game/hero/VyrnState.h"
#include "game/people/InteractableTarget.h"

namespace game {

class TransformBoneAnchor;

/// The body of anything that drives, flies or swims: what it takes, how it is lifted and thrown, how it ends.
class GenericVehicleVisual : public DispatchedBehaviour, public IScreenTrackable {
public:
    float LiftCameraDistance = 0;  ///< How much farther the camera goes while the hero holds it, in metres.
    float LiftOffset = 0;          ///< How far above his hands it is held.

    bool CanPark = true;  ///< It may stand at the kerb without a driver.

    Vec3 UI_Point() const override { return Object()->Position() + 2.f * Up; }
    float CameraDistance() const override { return LiftCameraDistance; }

    // Whoever makes one calls these in this order.
    void SetMaterialProperty() {}   ///< Draws its colours.
    void StartFade(bool fadeIn) {}  ///< Out: it destroys itself at the end.
    void DisableAIControls() {}     ///< Nobody drives it any more.

    void TakeDamage(float damage, Vec3 from, float radius, bool panic) {}
    virtual void LaserDamage(Vec3 from, Vec3 fwd, VyrnState::LaserType type) {}
    void ExplosionDamage(Vec3 from, float radius, bool skipExplosionForce) {}
    void StartSinking() {}
    bool PunchLaunch(Vec3 direction, float force) { return false; }  ///< False: it doesn't move.

    Ref<TransformBoneAnchor> AttachToLiftBone(Ref<Transform> bone) { return nullptr; }
    void SetPhysicsActive(bool dynamic) {}
    void ThrowFromLift(bool gentle) {}
    void TriggerThrown() {}  ///< What breaks it now is no blow to the hero who held it.
    void SetLights(bool active) {}
    void EnableSiren() {}  ///< Of police cars only. The first one that hears of a crime begins the pursuit.
    void Destroy() {}      ///< At once, without a wreck.
};

}  // namespace game
