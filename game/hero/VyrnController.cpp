#include "game/hero/VyrnController.h"

#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/hero/body/VyrnLerpPose.h"
#include "game/hero/body/Vyrn_Animator.h"
#include "game/hero/body/Vyrn_SFX.h"
#include "game/hero/body/Vyrn_Visuals.h"
#include "game/hero/movement/Vyrn_Boundary.h"
#include "game/view/CamControl.h"

namespace game {

static constexpr float UnitSpeed = 20;          // m/s that count as 1
static constexpr float ForceDecay = 15;         // m/s, a second
static constexpr float LeastForce = 0.05f;      // squared; below it nothing moves
static constexpr Vec3 TunnelDrag{0, 0.35f, 0};  // in a tunnel he keeps to its floor

void VyrnController::OnStarted() {
    state = VyrnState::Instance();
    state->vyrn = this;
    state->OnDead.Add(this, &VyrnController::MakeDeadRevive);
    CapsuleController = Object()->Get<CharacterCapsule>();
    _lerpPose = Object()->Get<VyrnLerpPose>();
    MainCamera = Camera::Main();
    if (MainCamera) MainCamera_T = MainCamera->Object();
    CameraController = Scene::First<CamControl>();
    SFX = Vyrn_SFX::Instance;
    if (AnimatedBody) BindBody();

    const Ref<VyrnController> self = this;
    LookIK.Initialize(self);
    Locomotion.Initialize(self);
    Flight.Initialize(self);
    Interaction.Initialize(self);
    Lifting.Initialize(self);
    Laser.Initialize(self);
    Combat.Initialize(self);
    Laser.ForceLoadSavedProjectile();
}

void VyrnController::BindBody() {
    Head = AnimatedBody->Bone(HumanBone::Head);
    UpperChest = AnimatedBody->Bone(HumanBone::UpperChest);
    RightHand = AnimatedBody->Bone(HumanBone::RightHand);
    VyrnAnimator = AnimatedBody->Object()->Get<Vyrn_Animator>();
    if (VyrnAnimator) VyrnAnimator->SetController(this);
    if (_lerpPose) _lerpPose->CacheBones(AnimatedBody);
    if (_visuals) _visuals->OnAnimatorChange(AnimatedBody);
}

void VyrnController::OnDestroyed() {
    onCutscene.Clear();
    Lifting.Cleanup();
}

void VyrnController::OnPhysicsStep() { ForceCheckGroundStat(); }

void VyrnController::OnFrame() {
    const VyrnState::State now = state->state;  // what an ability changes reaches the others in the next frame
    if (AnimatedBody) state->AnimatorState.UpdateStateInfo(*AnimatedBody);
    if (state->cutsceneMode) {
        Laser.UpdateState(now);
        return;
    }
    Locomotion.UpdateState(now);
    Flight.UpdateState(now);
    Interaction.UpdateState(now);
    Lifting.UpdateState(now);
    Laser.UpdateState(now);
    Combat.UpdateState(now);
    if (_visuals) _visuals->UpdateCapeWind(now);

    if (SquaredLength(_force) > LeastForce) {
        _force = MoveTowards(_force, Vec3(0), ForceDecay * Time::Delta());
        Move(_force * Time::Delta());
    }
}

void VyrnController::OnLateFrame() { LookIK.UpdateIK(!state->IsDead()); }

// ---- moving ----

void VyrnController::Move(Vec3 motion) {
    Vyrn_Boundary::Hit edge;
    if (!Vyrn_Boundary::AnyBlocksMotion(Object()->Position(), motion, edge)) {
        CapsuleController->Move(motion);
        return;
    }
    if (edge.Side && glm::dot(Object()->Forward(), edge.Inward) < 0.5f) {
        SetRotationForced(LookRotation(edge.Inward));
        if (CameraController) CameraController->SuddenCenter();
    }
}

float VyrnController::Velocity() const {
    if (!CapsuleController || !CapsuleController->IsEnabled()) return 0;
    return glm::length(CapsuleController->Velocity()) / UnitSpeed;
}

Vec3 VyrnController::DirectionalInput(Vec2 input, bool flattenY) {
    _moveInput = MainCamera_T->Forward() * input.y + MainCamera_T->Right() * input.x;
    if (flattenY) _moveInput.y = 0;
    if (SquaredLength(_moveInput) < 1e-4f) return Vec3(0);
    if (state->isInsideBuilding()) {
        const Vec3 here = Object()->Position();
        const Vec3 along =
            state->GetPointOnBuildingHole(here + _moveInput) - state->GetPointOnBuildingHole(here) - TunnelDrag;
        if (SquaredLength(along) > 0) return Normalised(along);
    }
    return Normalised(_moveInput);
}

void VyrnController::ForceCheckGroundStat() {
    const GroundCheck::Found found = GroundCheck.UpdateDetector(GroundCheckHeight);
    state->isGrounded = found == GroundCheck::Ground;
    state->isWater = found == GroundCheck::Water;
}

void VyrnController::SetPositionForced(Vec3 target) {
    const bool wasEnabled = CapsuleController->IsEnabled();
    CapsuleController->SetEnabled(false);
    Object()->SetPosition(target);
    CapsuleController->SetEnabled(wasEnabled);
}

void VyrnController::SetRotationForced(Quat target) {
    const bool wasEnabled = CapsuleController->IsEnabled();
    CapsuleController->SetEnabled(false);
    Object()->SetRotation(target);
    CapsuleController->SetEnabled(wasEnabled);
}

}  // namespace game
