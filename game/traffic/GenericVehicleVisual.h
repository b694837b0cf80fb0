#pragma once
#include "engine/core/Fresh.h"
#include "engine/core/Time.h"
#include "engine/physics/Touch.h"
#include "engine/render/ShaderValues.h"
#include "engine/scene/SceneObject.h"
#include "game/hero/VyrnState.h"
#include "game/people/InteractableTarget.h"

#include <vector>

namespace engine {
class Renderer;
class RigidBody;
}  // namespace engine

namespace game {

class TransformBoneAnchor;

/// The body of anything that drives, flies or swims: what it takes, how it is lifted and thrown, how it ends. Stands
/// beside a `RigidBody`, and beside a `PropDestruction` that knows its wreck.
class GenericVehicleVisual : public DispatchedBehaviour, public IScreenTrackable, public ContactListener {
public:
    float Health = 100;
    float FreezeMultiplier = 1;    ///< How fast it freezes.
    float EngineExplodeSpeed = 1;  ///< How fast it burns down after an explosion near it.
    float LiftCameraDistance = 2;  ///< How much farther the camera goes while the hero holds it, in metres.
    float LiftOffset = 0;          ///< How far above his hands it is held.
    bool ManualBreak = false;      ///< It is frozen, and stands.
    bool PanicMode = false;        ///< Its driver wants to be gone.

    bool CanPark = true;  ///< It may stand at the kerb without a driver.

    Vec3 UI_Point() const override { return Object()->Position() + 2.f * Up; }
    float CameraDistance() const override { return LiftCameraDistance; }

    // Whoever makes one calls these in this order.
    void SetMaterialProperty() {}  ///< Draws its colours.
    void StartFade(bool fadeIn);   ///< Out: it destroys itself at the end.
    void DisableAIControls();      ///< Nobody drives it any more; from now on it takes harm from what it hits.

    // ---- what it takes ----

    /// From (0, 0, 0): from itself.
    void TakeDamage(float damage, Vec3 from, float radius, bool panic);
    /// One frame of the hero's beam or breath.
    virtual void LaserDamage(Vec3 from, Vec3 fwd, VyrnState::LaserType type);
    void ExplosionDamage(Vec3 from, float radius, bool skipExplosionForce);
    bool PunchLaunch(Vec3 direction, float force);  ///< False: it doesn't move.
    void StartSinking();
    void EnterPanicMode() { PanicMode = true; }

    // ---- in the hero's hands ----

    /// It comes to the bone as the anchor's weight rises.
    Ref<TransformBoneAnchor> AttachToLiftBone(Ref<Transform> bone);
    void SetPhysicsActive(bool dynamic);
    void ThrowFromLift(bool gentle);
    void TriggerThrown() { _isThrown = true; }  ///< What breaks it now is no blow to the hero who held it.

    void SetLights(bool active) {}
    void EnableSiren() {}  ///< Of police cars only. The first one that hears of a crime begins the pursuit.
    void Destroy() { game::Destroy(Ref<SceneObject>(Object())); }  ///< Without a wreck.

protected:
    void OnCreated() override;
    void OnDestroyed() override;
    void UpdateMe() override { TickDamageEffects(Time::Delta()); }
    void OnContactBegan(const Contact& contact) override;
    virtual void LoseControl() {}
    void TickDamageEffects(float seconds);

private:
    void AddHeat(float amount);
    void AddFreeze(float amount);
    void SetFire(bool burns);
    void BlowAway(Vec3 direction, float force);
    void FlyFree();
    Routine SinkRoutine();
    Routine FadeRoutine(bool fadeIn);
    void ApplyPropertyBlock();

    Ref<RigidBody> _body;
    std::vector<Ref<Renderer>> _renderers;
    PropertyBlock _block;
    Fresh<bool> _controlsLost{false}, _isDestroyed{false}, _isThrown{false};
    Vec3 _heatPoint{0};  // in its own space
    Fresh<float> _heat{0.f}, _freeze{0.f};
    Fresh<float> _fireTimer{0.f};          // seconds that it still burns
    Fresh<float> _engineExplodeRate{0.f};  // health a second
    Ref<SceneObject> _fire;
    RoutineHandle _fade;
};

}  // namespace game
