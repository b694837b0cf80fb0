/*
 * Translates the hero's running clips into the flags of VyrnState and carries out the events that
 * clips raise, such as steps, take-off and blows. UpdateMe refreshes the flags before anything
 * here reads them, LateUpdateMe sets the grin and the height offset, and PlaceBody corrects the
 * body when the Animator raises its goals. The renderer lists are shared by the interior lighting
 * and the hiding from the camera, so they are rebuilt whenever the suit changes.
 */
#include "game/hero/body/Vyrn_Animator.h"

#include "engine/animation/Animator.h"
#include "engine/animation/Cape.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/control/InputManager.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/foundation/tables/ShaderIds.h"
#include "game/hero/VyrnController.h"
#include "game/hero/body/Vyrn_SFX.h"
#include "game/hero/suits/SuitTemplate.h"
#include "game/session/GameManager.h"
#include "game/view/CamControl.h"
#include "game/view/CameraFeel.h"

namespace game {

void Vyrn_Animator::OnStarted() {
    _state = VyrnState::Instance();
    _controller = GameManager::Instance()->VyrnController;
    // The game manager's controller comes first; the bound one serves only when there is none.
    if (!_controller) _controller = _bound;
    _hips = _animator->Bone(HumanBone::Hips);
    RefreshRenderers();
    _wasInside = _state->isInsideBuilding();
    // Without a duration the light is right at once, so a hero who starts inside a building does
    // not fade in.
    LerpInteriorLighting(_wasInside ? 1 : 0, 0);
}

void Vyrn_Animator::OnEnabled() {
    // OnStarted and UpdateMe use the animator without a check, so it has to be found here before
    // they run.
    _animator = Object()->Get<Animator>();
    if (_animator) _animator->OnGoals.Add(this, &Vyrn_Animator::PlaceBody);
}

void Vyrn_Animator::OnDisabled() {
    if (_animator) _animator->OnGoals.Remove(this, &Vyrn_Animator::PlaceBody);
}

void Vyrn_Animator::UpdateMe() {
    UpdateState();
    // Only in a sequence may the clips themselves move him.
    _animator->ApplyRootMotion = _state->cutsceneMode;
    HideAroundCamera();
    if (FaceMesh) Tell(*FaceMesh, ShaderIds::_LaserInfluence, LaserInfluence);
}

void Vyrn_Animator::LateUpdateMe() {
    constexpr float Relaxes = 100;  // a second
    if (!_state->cutsceneMode) {
        // Death holds the full grin of 100; once he lives again it fades within a second. In a
        // sequence the value is left alone, so that the sequence can set it.
        TeethGrin = _state->IsDead() ? 100 : std::max(TeethGrin - Relaxes * Time::Delta(), 0.f);
        if (FaceMesh && TeethGrinKey >= 0) FaceMesh->SetBlendWeight(TeethGrinKey, TeethGrin);
    }
    RootYOffsetModifier.Update(Time::Delta());
}

void Vyrn_Animator::PlaceBody(BodyGoals& goals) {
    goals.Height += RootYOffsetModifier.TotalValue;
    // The state is checked because goals can be raised before OnStarted has filled it.
    if (_state && _state->isAttacking && !_state->cutsceneMode) _hips->SetPosition(_hips->Position() + BackFromWall());
}

/// With a blow he throws himself ahead of where he stands, but not into a wall.
Vec3 Vyrn_Animator::BackFromWall() const {
    constexpr float Body = 0.3f, Steep = 0.5f;  // metres; height of a wall's normal at most
    const Vec3 stands = _controller->Object()->Position();
    Vec3 back(0);
    // The head goes first, and the hips are then tested with the head's correction already added,
    // so one wall does not push him back twice.
    for (const HumanBone bone : {HumanBone::Head, HumanBone::Hips}) {
        // The sweep starts above where he stands, at the height of the bone, and so measures only
        // how far the blow carries him sideways.
        const Vec3 place = _animator->Bone(bone)->Position() + back, from = SetY(stands, place.y), way = place - from;
        const float length = glm::length(way);
        if (length < Body) continue;
        const engine::Hit wall =
            Physics::CastSphere(from, Body, way, length, GlobalAssets::GroundMask, Triggers::Ignored);
        // If the way is 1 m and the wall stops the sphere after 0.6 m, the body goes back 0.4 m.
        // Floors and gentle slopes have a normal of 0.5 or more in height and are passed over.
        if (wall && std::abs(wall.Normal.y) < Steep) back += way * (wall.Distance / length - 1);
    }
    return back;
}

// ---- what his clips do ----

void Vyrn_Animator::UpdateState() {
    constexpr float Shown = 0.5f;  // weight of the layer of flight from which on it counts
    VyrnState& state = *_state;
    // These names are bound by position: changing the order of the fields in AnimatorStateSnapshot
    // would silently swap their meaning.
    const auto& [baseNow, baseNext, airNow, airNext, attackNow, attackNext, armsNow] = state.AnimatorState;
    const auto either = [](const StateInfo& now, const StateInfo& next, Name name) {
        return now.Name == name || next.Name == name;
    };
    const auto eitherTag = [](const StateInfo& now, const StateInfo& next, Name tag) {
        return now.Tag == tag || next.Tag == tag;
    };
    const bool isAirShown = _animator->LayerWeight(AnimatorLayers::Air) > Shown;

    // An empty next name means that no blend is under way. The plain flag ends as soon as he
    // blends into a clip without the tag.
    state.isTurn180 = airNow.Tag == AnimHashes::Turn180 && (!airNext.Name || airNext.Tag == AnimHashes::Turn180);
    // This one counts only while the blend leads into Flight.
    state.isTurn180Abs = eitherTag(airNow, airNext, AnimHashes::Turn180) && airNext.Name == AnimHashes::Flight;
    state.isLandBoost = either(airNow, airNext, AnimHashes::LandBoost);
    state.isLocomotionClip = baseNow.Tag == AnimHashes::Locomotion;
    state.isSprintStopClip = either(baseNow, baseNext, AnimHashes::Sprint_Stop);
    state.isHeroLanding = baseNow.Name == AnimHashes::HeroLand;
    state.isFlightClip = (isAirShown && airNow.Name == AnimHashes::Flight) || airNext.Name == AnimHashes::Flight;
    // Other clips tagged as flight count too, but only once they have run past 0.2 and their layer
    // is shown.
    state.isFlightClipAbs =
        state.isFlightClip || (isAirShown && airNow.Tag == AnimHashes::Flight && airNow.Time > 0.2f);
    state.isBreakAbs = _animator->Get(AnimHashes::Brake) != 0 && airNow.Tag == AnimHashes::Brake;
    // Reads isBreakAbs and isFlightClip from this same update, so it must stay below both.
    state.isFlightBoostAbs =
        isAirShown && !state.isBreakAbs && state.isFlightClip && _animator->Get(AnimHashes::Yaw) > 0.5f;
    // The blend into Hover already frees him, although WallHit is still playing.
    state.isWallHitClipAbs = either(airNow, airNext, AnimHashes::WallHit) && airNext.Name != AnimHashes::Hover;
    // Neither side may be Null, so the blends into and out of a blow do not count as attacking.
    state.isAttacking = attackNow.Name != AnimHashes::Null && attackNext.Name != AnimHashes::Null;
    state.isChargeAttacking = eitherTag(attackNow, attackNext, AnimHashes::ChargePunch);
    state.isInteractionClipAbs = eitherTag(attackNow, attackNext, AnimHashes::Interaction);
    state.isBothArmsNull = armsNow.Name == AnimHashes::Null;

    constexpr float LightingBlend = 0.2f;
    // Acts only on a change; otherwise the blend would start afresh every frame and never arrive.
    if (const bool inside = state.isInsideBuilding(); std::exchange(_wasInside, inside) != inside)
        LerpInteriorLighting(inside ? 1 : 0, LightingBlend);
}

// ---- what his clips raise ----

bool Vyrn_Animator::IsOnGround() const { return _state->state == VyrnState::State::Locomotion && _state->isGrounded; }

void Vyrn_Animator::Footstep(ClipEvent event) {
    constexpr float LeastWeight = 0.8f, WalkingPitch = 1, RunningPitch = 1.1f;
    // While two walking clips blend, both can raise a step; at least 0.8 of the weight lets only
    // the dominant one sound.
    if (!IsOnGround() || event.Weight < LeastWeight || !Vyrn_SFX::Instance()) return;
    Vyrn_SFX::Instance()->Play_PlayerFootstep(0, _animator->Get(AnimHashes::Y) > 1 ? RunningPitch : WalkingPitch);
}

void Vyrn_Animator::FootSlide() {
    if (IsOnGround() && Vyrn_SFX::Instance()) Vyrn_SFX::Instance()->Play_PlayerSlide();
}

void Vyrn_Animator::StartFlight() {
    if (!_state->cutsceneMode && !_controller->Input->BoostAvailable()) return;  // taken from him while he crouched
    // Must be read before the state becomes Flight below, as the camera's lag and the place of the
    // wind depend on it.
    const bool fromGround = _state->state == VyrnState::State::Locomotion;
    LoseCamera(fromGround ? 2 : 1);
    WindBlast(fromGround ? 0 : 5);
    _state->state = VyrnState::State::Flight;
    MakeSonicEffects(false);
}

void Vyrn_Animator::UTurnFlightForce() {
    _controller->Flight.SuddenFlightAcceleration();
    LoseCamera(0.5f);
    MakeSonicEffects(false);
    _controller->Object()->SetRotation(LookRotation(_controller->MainCamera_T->Forward()));
    _state->FlightLean = Vec2(0);  // he flies straight on, and the camera need not stand aside
    WindBlast(2);
}

void Vyrn_Animator::MakeSonicEffects(bool boom) {
    constexpr float WaveSpeed = 5, Blur = 0.5f, BlurTime = 0.2f;
    if (boom) SFX_SonicBoom();
    CameraFeel::CameraShake("hero", "shoots off", 0);
    CameraFeel::ShockWave(_hips->Position(), WaveSpeed, false);
    CameraFeel::BlurModifier(Blur, BlurTime, GameConstants::SmoothUCurve, "sonic boom");
    PlayOneShot(Vyrn_SFX::CapeUpKey);
}

void Vyrn_Animator::SFX_SonicBoom() {
    if (Vyrn_SFX::Instance()) Vyrn_SFX::Instance()->Play_SonicBoom();
}

void Vyrn_Animator::LoseCamera(float lag) {
    if (_controller->CameraController) _controller->CameraController->SuddenSmooth(lag);
}

void Vyrn_Animator::WindBlast(float ahead) {
    constexpr float Lifetime = 2;
    // The blast stands `ahead` metres before him: 0 from the ground, 5 when he is already in the
    // air.
    const Pose pose{_controller->Object()->Position() + Object()->Forward() * ahead, Object()->Rotation()};
    SelectorSpawner::SpawnSelector(GlobalAssets::WindBlast, pose, Lifetime);
}

void Vyrn_Animator::MoveToTarget() {
    _controller->Combat.TryMoveToTarget(false);
    PlayOneShot(Vyrn_SFX::WooshKey);
}

void Vyrn_Animator::Hit(float time) { _controller->Combat.TryHit(time); }

void Vyrn_Animator::WallHit_Push() {
    constexpr float Speed = 10;
    // The minus pushes him backwards, away from the wall that he faces.
    _controller->AddForceAbs(Object()->Forward() * -Speed);
}

void Vyrn_Animator::PlayOneShot(std::string_view key) {
    if (Vyrn_SFX::Instance()) Vyrn_SFX::Instance()->PlayOneShot(key);
}

// ---- his looks ----

void Vyrn_Animator::ApplySuit(Ref<SuitTemplate> suit) {
    FaceMesh = suit->Face;
    TeethGrinKey = suit->TeethGrinKey;
    CheekBlowKey = suit->CheekBlowKey;
    EyeBlinkKey = suit->EyeBlinkKey;
    cape = suit->Cape;
    // A blend begun for the former cape would otherwise go on writing its weights to the new one.
    _capeRoutine.Stop();
    if (_bound) _bound->SetShapeKeyMediator(suit->Mediator);
    // Comes after the cape is set, since the list of all renderers includes its cloth.
    RefreshRenderers();
}

void Vyrn_Animator::RefreshRenderers() {
    _bodyRenderers.clear();
    for (const Ref<SkinnedMeshRenderer>& renderer : Object()->InChildren<SkinnedMeshRenderer>())
        _bodyRenderers.push_back(renderer);
    _allRenderers = _bodyRenderers;
    // The cloth is added only to the full list: it is lit and hidden with the body, but this entry
    // does not count when HoldsCamera looks for the camera.
    if (cape) _allRenderers.push_back(cape->ClothRenderer());
    // Freshly found renderers do not know the present light yet, so it is told to them again.
    SetInteriorLighting(_interiorLighting);
    _hiddenByCamera = false;
}

void Vyrn_Animator::HideAroundCamera() {
    const bool hides = HoldsCamera();
    // Renderers are switched only when the answer changes, not in every frame.
    if (std::exchange(_hiddenByCamera, hides) == hides) return;
    for (const Ref<Renderer>& renderer : _allRenderers)
        if (renderer) renderer->SetEnabled(!hides);
}

bool Vyrn_Animator::HoldsCamera() const {
    const Ref<Camera> camera = _controller->MainCamera;
    // In a sequence, in death and during an interaction he stays visible, however close the camera
    // is.
    if (_state->cutsceneMode || _state->IsDead() || _state->isInteractionClipAbs || !camera) return false;
    const Vec3 eye = camera->Object()->Position();
    return std::ranges::any_of(_bodyRenderers, [&](const Ref<Renderer>& renderer) {
        if (!renderer) return false;
        Bounds bounds = renderer->WorldBounds();
        // The near plane would cut into the mesh before the eye reaches it. At a near distance of
        // 0.1 he is hidden from 0.1 m outside the box.
        bounds.Extents += camera->Near;
        return bounds.Contains(eye);
    });
}

/// What others have told his skin stays: the camera says how much of him is shown.
void Vyrn_Animator::Tell(Renderer& part, PropertyId property, float value) {
    _block = part.Block();
    _block.Set(property, value);
    part.SetBlock(_block);
}

void Vyrn_Animator::SetInteriorLighting(float value) {
    // Kept so that a new blend starts from the light he has now, even if the last one was broken
    // off.
    _interiorLighting = value;
    for (const Ref<Renderer>& renderer : _allRenderers)
        if (renderer) Tell(*renderer, ShaderIds::_InteriorLighting, value);
}

void Vyrn_Animator::LerpInteriorLighting(float value, float duration) {
    // Stopped in either case, or an older blend would overwrite the new value in the next frame.
    _lightingRoutine.Stop();
    if (duration > 0)
        StartRoutine(_lightingRoutine, BlendInteriorLighting(value, duration));
    else
        SetInteriorLighting(value);
}

Routine Vyrn_Animator::BlendInteriorLighting(float value, float duration) {
    const float from = _interiorLighting;
    for (float time = 0; time < duration; time += Time::Delta()) {
        SetInteriorLighting(Lerp(from, value, time / duration));
        co_await NextFrame();
    }
    // The loop ends before its share reaches 1, so the exact value is set here.
    SetInteriorLighting(value);
}

void Vyrn_Animator::SetCapeVelocity(float weight, float duration) {
    if (!cape) {
        Log::Warning("no cape on ", Object()->Name, " that could feel the wind");
        return;
    }
    _capeRoutine.Stop();
    if (duration > 0)
        StartRoutine(_capeRoutine, BlendCape(weight, duration));
    else
        cape->MotionWeight = Clamp01(weight);
}

Routine Vyrn_Animator::BlendCape(float weight, float duration) {
    const float from = cape->MotionWeight;
    // The cape is tested after each wait, because it can vanish between two frames; the blend then
    // just ends.
    for (float time = 0; time < duration && cape; time += Time::Delta()) {
        cape->MotionWeight = Clamp01(SmoothStep(from, weight, time / duration));
        co_await NextFrame();
    }
    if (cape) cape->MotionWeight = Clamp01(weight);
}

}  // namespace game
