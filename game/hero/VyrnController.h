#pragma once
#include "engine/animation/Animator.h"
#include "engine/physics/CharacterCapsule.h"
#include "engine/physics/Touch.h"
#include "engine/scene/OnlyOne.h"
#include "game/hero/VyrnState.h"
#include "game/hero/body/VyrnLookIK.h"
#include "game/hero/fight/Vyrn_Combat.h"
#include "game/hero/fight/Vyrn_Interaction.h"
#include "game/hero/laser/Vyrn_Laser.h"
#include "game/hero/lifting/Vyrn_Lift.h"
#include "game/hero/movement/GroundCheck.h"
#include "game/hero/movement/Vyrn_Flight.h"
#include "game/hero/movement/Vyrn_Locomotion.h"

namespace engine {
class Camera;
}

namespace game {

class CamControl;
class CameraAnimationData;
class InputManager;
class MovablePlatform;
class MouthSync;
class ShapeKeyAnimatorMediator;
class VyrnLerpPose;
class Vyrn_Animator;
class Vyrn_SFX;
class Vyrn_Visuals;

/// The hero. Runs his abilities in a fixed order, moves his body for them, and takes what the world does to him. Needs
/// a `CharacterCapsule` on its object, which stands in the middle of his body, and an animated figure below.
class VyrnController : public Component, public CapsuleListener, public OnlyOne<VyrnController> {
public:
    // ---- set in content ----

    Ref<Animator> AnimatedBody;
    std::shared_ptr<CameraAnimationData> DeadCameraAnimation;
    float GroundCheckHeight = 1.25f;  ///< What lies nearer below him he stands on, in metres.
    float FaceToFaceAngle = 100;      ///< Degrees beyond which he no longer looks where the player does,
    float FaceToFaceHoldTime = 1;     ///< after so many seconds.

    Vyrn_Locomotion Locomotion;
    Vyrn_Flight Flight;
    Vyrn_Interaction Interaction;
    Vyrn_Lift Lifting;
    Vyrn_Laser Laser;
    Vyrn_Combat Combat;
    VyrnLookIK LookIK;
    game::GroundCheck GroundCheck;

    // ---- found when he starts ----

    Ref<VyrnState> state;
    Ref<CharacterCapsule> CapsuleController;
    Ref<Camera> MainCamera;
    Ref<Transform> MainCamera_T;
    Ref<CamControl> CameraController;
    Ref<Transform> Head, UpperChest, RightHand;
    Ref<Vyrn_Animator> VyrnAnimator;
    Ref<Vyrn_SFX> SFX;
    Ref<game::MouthSync> MouthSync;
    Ref<ShapeKeyAnimatorMediator> ShapeKeyMediator;
    Ref<InputManager> Input;

    // ---- moving ----

    void Move(Vec3 motion);                                 ///< As far as walls and the play area let him.
    static constexpr float UnitSpeed = 20;                  ///< m/s that count as 1.
    float Velocity() const;                                 ///< 1 is `UnitSpeed`.
    float Speed() const { return UnitSpeed * Velocity(); }  ///< m/s
    Quat Upright() const { return FromEuler(0, Object()->EulerAngles().y, 0); }  ///< As he looks, but not tilted.
    /// Where a stick leads him, as the player sees it; of length 1 or 0.
    Vec3 DirectionalInput(Vec2 input, bool flattenY);
    void ForceCheckGroundStat();          ///< Feels for the ground now.
    void SetPositionForced(Vec3 target);  ///< Through whatever lies in between.
    void SetRotationForced(Quat target);

    // ---- being pushed, in m/s; it wears off by 15 a second ----

    void AddForce(Vec3 force) { _force += force; }
    void AddForceAbs(Vec3 force) { _force = force; }
    void ResetForce() { _force = Vec3(0); }
    Vec3 Force() const { return _force; }  ///< What is left of it, m/s.

    // ---- being hit; keys are those of the table of damage ----

    void TakeDamage(float damage) { VyrnState::Instance()->TakeDamage(damage); }
    void SmallHitReaction(int impactIndex, std::string_view lookupKey, bool applyDamage = true);
    /// Knocks him back; without a force, the way he came. `fly`: off his feet. In a tunnel he is only thrown out of it,
    /// unless `ignoreFlags`.
    void BigHitReaction(Vec3 from, Vec3 force, bool fly, bool ignoreFlags, std::string_view lookupKey);
    /// Throws him out of the tunnel that he is in; with a building, only out of that one.
    void MoveIfInsideBuilding(Ref<SingleBuilding> building);
    void TriggerNulliteState() { VyrnState::Instance()->SetNulliteState(true, true); }
    void MakeDeadRevive(bool dead);  ///< Shows his end, or that he is back.

    // ---- his looks ----

    /// A short movement on top of what he does. Without `overwrite` it waits for no other: it does not come.
    void PlayOneShotAdditive(Name clip, float weight, bool overwrite, float crossfade);
    void Face_TeachGrin();
    void ChangeAnimatorParent(Ref<Transform> parent);  ///< None: his own place again.
    void SetCapeVelocity(float weight, float duration);
    /// Of the face that he wears now; only sequences need it.
    void SetShapeKeyMediator(Ref<ShapeKeyAnimatorMediator> mediator);
    Ref<Vyrn_Visuals> Visuals() const { return _visuals; }
    void SetVisuals(Ref<Vyrn_Visuals> visuals) { _visuals = visuals; }

    // ---- sequences ----

    Event<bool> onCutscene;
    void CutsceneMode(bool enable);

    void ScareNPCs(float radius);  ///< Metres around him.

private:
    void OnStarted() override;
    void OnPhysicsStep() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDestroyed() override;
    void OnCapsuleTouched(const CapsuleTouch& touch) override;

    void BindBody();
    void MeetProps(VyrnState::State now);
    void FeelCapeAgain() { SetCapeVelocity(1, 2); }
    void WearOffForce();
    void SlamIntoWall();
    void UpdateFaceCamera();
    float FaceCameraWeight();
    void FollowPlatform();
    void KeepAboveWater();
    void ShakeAndBlink(float vignette, float duration);

    Ref<Vyrn_Visuals> _visuals;
    Ref<VyrnLerpPose> _lerpPose;
    std::shared_ptr<LookPriority> _faceCameraTarget;
    float _faceAwayTime = 0;  // seconds
    bool _cutsceneActive = false, _deadShown = false;
    Ref<MovablePlatform> _platform;  // under his feet,
    Pose _platformPose;              // and where it was
    Vec3 _moveInput{0};
    Vec3 _force{0};  // m/s
};

}  // namespace game
