#pragma once
#include "engine/core/Event.h"
#include "engine/core/Fresh.h"
#include "engine/core/Time.h"
#include "engine/physics/Touch.h"
#include "engine/render/ShaderValues.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"
#include "game/hero/laser/LaserType.h"
#include "game/people/InteractableTarget.h"

#include <vector>

namespace engine {
class AudioSource;
class MeshRenderer;
class ParticleSystem;
class Renderer;
class RigidBody;
}  // namespace engine

namespace game {

class ColorHolder;
class LODComponent;
class TransformBoneAnchor;
class TruckTrailerController;

/// The body of anything that drives, flies or swims: what it takes, how it is lifted and thrown, how it ends. Stands
/// beside a `RigidBody`, a `LODComponent` and a `PropDestruction` that knows its wreck.
class GenericVehicleVisual : public DispatchedBehaviour, public IScreenTrackable, public ContactListener {
public:
    // ---- set in content ----

    std::shared_ptr<ColorHolder> ColorPalette;  ///< Its first palette has the body's colours.
    Ref<SceneObject> VehicleLight;              ///< Shines while the city's lights are on.
    float FreezeMultiplier = 1;                 ///< How fast it freezes.
    Ref<MeshRenderer> VehicleBodyForFire;       ///< What burns. Its first child is the siren.
    float FireScale = 2;
    float EngineExplodeSpeed = 1;      ///< How fast it burns down after an explosion near it.
    float LiftOffset = 0;              ///< How far above his hands the hero holds it.
    float LiftCameraDistance = 2;      ///< How much farther the camera goes then, in metres.
    bool NPC_RagdollOnCollide = true;  ///< Whom it runs over falls.
    bool CanPark = true;               ///< It may stand at the kerb without a driver.
    bool PursuitVehicle = false;       ///< Of the police.

    // ---- between the body and its driver ----

    float SteerValue = 0;  ///< −1 left, 1 right.
    float Health = 100;
    bool ManualBreak = false;  ///< It is frozen, and stands.
    bool isGrounded = false;   ///< Its wheels touch; only then it can be driven.
    bool PanicMode = false;    ///< Its driver wants to be gone.

    const Ref<RigidBody>& _rigidbody() const { return _body; }
    PropertyBlock& MPB() { return _block; }  ///< What all its parts are drawn with.
    Vec3 UI_Point() const override { return Object()->Position() + 2.f * Up; }
    float CameraDistance() const override { return LiftCameraDistance; }
    /// The mean of before and after it last hit something: what its wreck goes on with.
    Vec3 VelocityInBlow() const;
    /// Where its axles are along its length: the front one, the back one.
    virtual Vec2 Axles() const { return {0, 0}; }

    // ---- who makes one calls these in this order ----

    void SetMaterialProperty();   ///< Draws its colours.
    void StartFade(bool fadeIn);  ///< Out: it destroys itself at the end.
    void DisableAIControls();     ///< Nobody drives it any more; from now on it takes harm from what it hits.
    bool ControlsLost() const { return controlsLost; }

    void RefreshFadeDistance();
    void SetLights(bool active);
    void EnterPanicMode();
    void EnableSiren();
    void Destroy();

    // ---- what it takes ----

    /// From (0, 0, 0): from itself.
    void TakeDamage(float damage, Vec3 from, float radius, bool panic);
    /// One frame of the hero's beam or breath.
    virtual void LaserDamage(Vec3 from, Vec3 fwd, LaserType type);
    void ExplosionDamage(Vec3 from, float radius, bool skipExplosionForce);
    void Shader_UpdateWindData(const Ref<Transform>& from, Vec3 dir,
                               float force);        ///< The hero's breath blows it away.
    bool PunchLaunch(Vec3 direction, float force);  ///< False: it doesn't move.
    Event<Vec3> OnPunched;                          ///< Which way.
    void StartSinking();

    // ---- in the hero's hands ----

    /// It comes to the bone as the anchor's weight rises.
    Ref<TransformBoneAnchor> AttachToLiftBone(Ref<Transform> bone);
    void SetPhysicsActive(bool active);
    void ThrowFromLift(bool drop);
    void TriggerThrown() { isThrown = true; }  ///< What breaks it now is no blow to the hero who held it.

    // ---- its trailer; without one nothing happens ----

    Ref<TruckTrailerController> trailer;
    virtual void SetAttachmentCollider(bool enable);
    virtual void ApplyAttachmentBrake(float strength);

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;
    void OnContactBegan(const Contact& contact) override;

    virtual void RandomizeAppearance() {}
    virtual void LoseControl() {}
    // One of these is to be called in every frame.
    void TickDamageEffects(float deltaTime);  ///< By those that burn down.
    void WearOff(float deltaTime);            ///< By those that only glow, burn and thaw for a while.
    void ApplyPropertyBlock();

private:
    void AddHeat(float amount);
    void AddFreeze(float amount);
    void SetFire(bool extinguish);
    void FlyFree();
    void RunOver(const Contact& contact);
    Routine SinkRoutine();
    Routine FadeRoutine(bool fadeIn, float duration);

    Ref<RigidBody> _body;
    std::vector<Ref<Renderer>> renderers;
    Ref<LODComponent> lodComponent;
    PropertyBlock _block;
    RoutineHandle fadeRoutine;
    float fadeDistance = 0;
    Fresh<bool> controlsLost{false}, isDestroyed{false}, sirenOn{false}, isThrown{false};
    Fresh<double> _thrownAt{-1.0}, _hitAt{-1.0}, _explodedAt{-1.0};  // game time
    Vec3 _lostInHit{0};                                              // m/s

    Vec3 heatLocalPoint{0};
    Fresh<Vec4> heatSphere{Vec4(0)};  // a place in the world and how hot it is
    Fresh<float> freezeAmount{0.f};
    Ref<ParticleSystem> fireParticles;
    Ref<AudioSource> fireAudio;
    Fresh<float> fireTimer{0.f};          // seconds that it still burns
    Fresh<float> engineExplodeRate{0.f};  // health a second
};

}  // namespace game
