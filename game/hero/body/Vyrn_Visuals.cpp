/*
 * Starts, steers and ends the effects around the hero. `UpdateMe` reads the flags of the shared
 * state each frame and passes them to the `Play...` methods, which compare them with what already
 * runs, so repeated calls are harmless; other effects begin when called from outside. Effects made
 * from templates are held in a handle while they run, then released to fade and be destroyed.
 * Cutscenes end the running effects and swap the cape's wind for one that sequences control.
 */
#include "game/hero/body/Vyrn_Visuals.h"

#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "game/city/WaterManager.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/AnimHashes.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/hero/VyrnController.h"
#include "game/hero/body/Vyrn_Animator.h"
#include "game/hero/body/Vyrn_SFX.h"
#include "game/session/GameManager.h"
#include "game/sky/TavroSkyControl.h"
#include "game/view/CamControl.h"
#include "game/view/CameraFeel.h"
#include "game/view/effects/RadialBlurEffect.h"

#include <algorithm>

namespace game {

namespace {

// Per second.
constexpr float SpeedLineFall = 5, BlurRate = 6, ActionShakeRate = 3, CrashLandShakeRate = 5;
constexpr float ActionShakeAtFullSpeed = 0.8f;
// The height of a unit normal is the cosine of the slope, so 0.5 means 60 degrees.
constexpr float SteepestCrackedGround = 0.5f;          // height of its normal
constexpr float SplashAhead = 4, WindBlastAhead = 10;  // metres
constexpr float SmokeOpacity = 0.3f;
constexpr float WallCrackVolume = 0.6f, WallCrackFadeInTime = 0.5f;
constexpr float LeftToFade = 2;  // seconds

/// How the cape's wind follows what he does, per second.
struct CapeWind {
    // x is the main strength, y the turbulence, z the angle, as `UpdateCapeWind` reads them.
    Vec3 Preset;
    float Rate;
};

CapeWind CapeWindIn(VyrnState::State state) {
    using Winds = GameConstants::WindPresets;
    // Asked first, so in space neither flight nor hover picks the wind.
    if (TavroSkyControl::InSpace()) return {Winds::SpaceWind, 3};
    if (state == VyrnState::State::Flight) return {Winds::FlightWind, 5};
    if (state == VyrnState::State::Hover) return {Winds::HoverWind, 2};
    return {Winds::NormalWind, 1};
}

void PlaySoundOf(const ParticleSystem& effect) {
    if (const Ref<AudioSource> sound = effect.Object()->Get<AudioSource>()) sound->Play();
}

/// No more is born; what there is ends by itself.
void LetFade(Ref<ParticleSystem>& effect, float soundFadesIn) {
    if (!effect) return;
    effect->Stop();
    if (const Ref<AudioSource> sound = effect->Object()->Get<AudioSource>()) AudioPlayer::FadeOut(sound, soundFadesIn);
    // The sound must be gone before its object is: the fades asked for here last 1 second at most,
    // within these 2.
    Destroy(effect->Object(), LeftToFade);
    // This clears the caller's own handle, so a new effect can start while the old one still
    // fades.
    effect = nullptr;
}

}  // namespace

std::string_view Vyrn_Visuals::FloorCrackPrefab::Match(const SceneObject& ground) const {
    // A tag left empty in content must not fit, because an empty result means no match.
    const auto fits = [&](const std::string& tag) { return !tag.empty() && ground.Tag() == Name(tag); };
    if (!Prefab) return {};
    // The view returned points into this entry's own strings and is good only as long as they stay
    // unchanged.
    if (!MultipleTags) return fits(Tag) ? std::string_view(Tag) : std::string_view();
    const auto found = std::ranges::find_if(TagList, fits);
    return found == TagList.end() ? std::string_view() : std::string_view(*found);
}

void Vyrn_Visuals::OnCreated() {
    _controller = Object()->InParents<VyrnController>();
    if (_controller) _controller->SetVisuals(this);
    if (WallCrack && !WallCrack->Object()->IsTemplate()) WallCrack->Object()->SetActive(false);
}
void Vyrn_Visuals::OnEnabled() {
    if (_controller) _controller->onCutscene.Add(this, &Vyrn_Visuals::SetCutsceneMode);
}
void Vyrn_Visuals::OnDisabled() {
    if (_controller) _controller->onCutscene.Remove(this, &Vyrn_Visuals::SetCutsceneMode);
}

void Vyrn_Visuals::OnStarted() {
    _state = VyrnState::Instance();
    _state->OnStateChange.Add(this, &Vyrn_Visuals::OnStateChange);
    _camera = GameManager::Instance()->CameraController;
    if (_camera) RadialBlur = _camera->Object()->FirstInChildren<RadialBlurEffect>(true);
    _crashLandLoop = CameraFeel::CameraShakeLoop(CrashLandShake);
    if (_crashLandLoop) _crashLandLoop->manualUpdate = true;
    // As a child it would turn rigidly with him; set free, it is turned gradually by
    // `UpdateCapeWind`.
    if (localWind) localWind->Object()->SetParent(nullptr);
}

void Vyrn_Visuals::OnStateChange(VyrnState::State state) {
    if (state != VyrnState::State::Flight) PlayWallCrack(false, Vec3(0), Vec3(0));
}

void Vyrn_Visuals::UpdateMe() {
    // Speed and shake come before the cutscene check because they also have to sink to 0, and the
    // sequence wind has to be written, during one.
    UpdateSpeed();
    if (_crashLandLoop) _crashLandLoop->LerpWeight(CrashLandShakeGoal(), CrashLandShakeRate * Time::Delta());
    // `SetCutsceneMode` has ended the effects below; going on would start them again from flags
    // that are still set.
    if (_state->cutsceneMode) return;
    PlayWaterSplash(_state->isWater && _state->isFlightClipAbs);
    PlayBoostWind(_state->isFlightBoostAbs);
    PlayChargePunchVFX(_state->isChargeAttacking);
    FadeSmokeTrail();
    if (_floorCrack) FollowFloorCrack();
}

void Vyrn_Visuals::UpdateSpeed() {
    const float dt = Time::Delta();
    // In flight the weight is left to its writer; after it, a full weight of 1 is gone in 0.2
    // seconds.
    if (_state->state != VyrnState::State::Flight)
        SpeedLineWeight = MoveTowards(SpeedLineWeight, 0, SpeedLineFall * dt);
    if (_state->cutsceneMode) {
        SpeedLineWeight = 0;
        const WindProperties& wind = _sequenceWindProperties;
        // Turbulence goes second here but last in `WindProperties`, so the struct's order can't
        // simply be copied.
        if (_sequenceWind) _sequenceWind->Wind = {wind.Main, wind.Turbulence, wind.AngleX, wind.AngleY};
    }
    if (SpeedLines) SpeedLines->Rate = SpeedLineWeight * SpeedLineMaxEmission;
    RadialBlueModifier.Update(dt);
    if (RadialBlur) {
        // The sum is clamped, so pulses can't push the blur past its strength: weight 0.8 and a
        // pulse of 0.5 count as 1, which gives 0.2 by default.
        const float goal = RadialBlurStrength * Clamp01(SpeedLineWeight + RadialBlueModifier.TotalValue);
        RadialBlur->strength = MoveTowards(RadialBlur->strength, goal, BlurRate * dt);
    }
    if (_camera) _camera->LerpActionShake(SpeedLineWeight * ActionShakeAtFullSpeed, ActionShakeRate * dt);
}

// The first case that holds decides: charging outranks the wall, and the wall outranks a skid,
// whose shake follows the animator's brake value.
float Vyrn_Visuals::CrashLandShakeGoal() const {
    if (_state->cutsceneMode) return 0;
    if (_state->isChargeAttacking) return _state->ChargeAttackWeight;
    if (_wallCrack && _wallCrack->IsEmitting()) return 1;
    if (!_state->isCrashLanding || !_controller || !_controller->AnimatedBody) return 0;
    return _controller->AnimatedBody->Get(AnimHashes::BrakeVelocity);
}

void Vyrn_Visuals::LandReset() {
    PlayWallCrack(false, Vec3(0), Vec3(0));
    PlayWaterSplash(false);
    PlayBoostWind(false);
    if (FlightImpactSmokeTrail) FlightImpactSmokeTrail->Stop();
    // Set at once, where `UpdateMe` would only ease it down.
    if (_crashLandLoop) _crashLandLoop->weight = 0;
}

void Vyrn_Visuals::SetCutsceneMode(bool on) {
    if (localWind) localWind->Object()->SetActive(!on);
    if (_sequenceWind) _sequenceWind->Object()->SetActive(on);
    // Nothing is restarted on the way out; the next `UpdateMe` picks up whatever the state still
    // asks for.
    if (!on) return;
    SpeedLineWeight = 0;
    PlayFloorCrack(false);
    PlayChargePunchVFX(false);
    LandReset();
}

// ---- where he skids ----

void Vyrn_Visuals::PlayFloorCrack(bool play) {
    // When stopping, `ground` stays null, so the search below finds nothing and the running crack
    // is let go.
    const Ref<Transform> ground = play && _controller ? _controller->GroundCheck._hitTransform : nullptr;
    // Without ground to stand on, a request to play leaves a running crack alone.
    if (play && !ground) return;
    const FloorCrackPrefab* found = nullptr;
    std::string_view tag;
    for (size_t i = 0; ground && !found && i < FloorCracks.size(); ++i)
        if (tag = FloorCracks[i].Match(*ground); !tag.empty()) found = &FloorCracks[i];

    _floorCrackTag = tag;
    // Another tag may lead to the same prefab; then the crack runs on and only the remembered tag
    // changes.
    if (found && _floorCrack && _floorCrackTemplate == found->Prefab) return;
    LetFade(_floorCrack, 0.65f);
    // `_floorCrack` is an instance, so its template is kept apart for the comparison above.
    _floorCrackTemplate = found ? found->Prefab : nullptr;
    // No entry fits, so the crack has ended and `UpdateMe` stops following the ground; it takes
    // another call with `true` to begin one.
    if (!found) return;
    _floorCrack = Instantiate(found->Prefab, Pose{_controller->GroundCheck._hitPoint, NoRotation});
    PlaceFloorCrack();
    _floorCrack->Play();
    PlaySoundOf(*_floorCrack);
}

void Vyrn_Visuals::FollowFloorCrack() {
    const GroundCheck& ground = _controller->GroundCheck;
    const bool skids = _state->isCrashLanding && ground._hitTransform && _state->isGrounded &&
                       ground._hitNormal.y >= SteepestCrackedGround;
    if (!skids) {
        PlayFloorCrack(false);
        return;
    }
    // The entries are searched again only when the tag below him changes. That call may leave no
    // crack at all, hence the check after it.
    if (_floorCrackTag.empty() || ground._hitTransform->Tag() != Name(_floorCrackTag)) PlayFloorCrack(true);
    if (_floorCrack) PlaceFloorCrack();
}

void Vyrn_Visuals::PlaceFloorCrack() {
    const GroundCheck& ground = _controller->GroundCheck;
    const Quat upright = _controller->Upright();
    // First turned his way, then tilted from upright onto the slope.
    _floorCrack->Object()->SetPose({ground._hitPoint, FromTo(Up, ground._hitNormal) * upright});
    const Vec3 along = ToEuler(LookRotation(-ground._hitNormal, upright * Forward));  // cracks run his way
    for (const Ref<ParticleSystem>& part : _floorCrack->Object()->InChildren<ParticleSystem>())
        if (part->Faces == ParticleSettings::Facing::Turn) part->Turn = along;
}

// ---- in flight ----

void Vyrn_Visuals::PlayWallCrack(bool play, Vec3 position, Vec3 normal) {
    if (!play) {
        if (!_wallCrack) return;
        // Must stop before the fade-out, or both would write the volume of the same sound.
        _wallCrackFadeIn.Stop();
        _wallCrack->Object()->SetParent(nullptr);
        LetFade(_wallCrack, 0.2f);
        return;
    }
    if (!WallCrack) return;
    const Pose place{position, LookRotation(-normal)};
    // One crack serves the whole contact: it is moved along the wall and restarted if it ran dry.
    if (_wallCrack) {
        _wallCrack->Object()->SetPose(place);
        if (!_wallCrack->IsEmitting()) _wallCrack->Play();
        return;
    }
    _wallCrack = Instantiate(WallCrack, place);
    // The copy may be inactive, since `OnCreated` hides an original that stands in the scene.
    _wallCrack->Object()->SetActive(true);
    _wallCrack->Play();
    if (const Ref<AudioSource> sound = _wallCrack->Object()->Get<AudioSource>())
        StartRoutine(_wallCrackFadeIn, FadeInWallCrack(sound));
}

Routine Vyrn_Visuals::FadeInWallCrack(Ref<AudioSource> sound) {
    sound->Volume = 0;
    sound->Play();
    for (float time = 0; time < WallCrackFadeInTime; time += Time::Delta()) {
        sound->Volume = WallCrackVolume * Clamp01(time / WallCrackFadeInTime);
        co_await NextFrame();
    }
    // The loop leaves before its share reaches 1, so the full volume is set here.
    sound->Volume = WallCrackVolume;
}

void Vyrn_Visuals::PlayWaterSplash(bool play) {
    Pose place;
    // The place is needed to start a splash and to move the running one every frame, so this comes
    // before the check for a change.
    if (play || _isSplashing) {
        const SceneObject& hero = _controller ? *_controller->Object() : *Object();
        place = {hero.Position() + hero.Forward() * SplashAhead, hero.Rotation()};
        // He may fly above the water, but the splash belongs on its surface.
        place.Position.y = WaterManager::SurfaceBelow(hero.Position());
        if (_splash) _splash->Object()->SetPose(place);
    }
    if (play == _isSplashing) return;
    // Records what was asked, not whether a splash appeared, so a failed spawn isn't tried again
    // each frame.
    _isSplashing = play;
    LetFade(_splash, 1);
    if (!play) return;
    if (const Ref<SceneObject> splash = SelectorSpawner::SpawnSelector(WaterSplash, place))
        _splash = splash->Get<ParticleSystem>();
    if (!_splash) return;
    _splash->Play();
    PlaySoundOf(*_splash);
}

void Vyrn_Visuals::Drip() {
    static const PrefabSelector Drops{"effects", "drips", 0};
    constexpr float Lasts = 4;  // seconds
    if (_controller) SelectorSpawner::SpawnSelector(Drops, _controller->Object()->Pose(), _controller->Object(), Lasts);
}

void Vyrn_Visuals::PlayBoostWind(bool play) {
    // Only a change gets through; otherwise the cape sound and the sonic effects would repeat
    // every frame.
    if (play == _isBoosting) return;
    _isBoosting = play;
    if (!play) {
        if (BoostWind) BoostWind->Stop();
        if (Vyrn_SFX::Instance()) Vyrn_SFX::Instance()->PlayOneShot(Vyrn_SFX::CapeDownKey);
        return;
    }
    if (BoostWind) BoostWind->Play();
    if (!_controller || !_controller->VyrnAnimator) return;
    _controller->VyrnAnimator->Generic_SonicFX();
    _controller->VyrnAnimator->WindBlast(WindBlastAhead);
}

void Vyrn_Visuals::Create_FlightImpactSmokeTail() {
    if (!FlightImpactSmokeTrail || _state->state != VyrnState::State::Flight) return;
    FlightImpactSmokeTrail->Play();
    // The trail's fade is counted from here, so a new burst starts at full opacity.
    _smokeTime = 0.f;
}

void Vyrn_Visuals::FadeSmokeTrail() {
    if (!FlightImpactSmokeTrail || !FlightImpactSmokeTrail->IsEmitting()) return;
    _smokeTime += Time::Delta();
    // Halfway through the effect's duration the opacity is 0.15, half of `SmokeOpacity`.
    const float share = Clamp01(_smokeTime / FlightImpactSmokeTrail->Duration);
    for (Color& tint : FlightImpactSmokeTrail->Tints) tint.a = SmokeOpacity * (1 - share);
}

void Vyrn_Visuals::PlayLeavesOneShot() {
    if (!VegetationLeaves || !_controller) return;
    // Set free so that the leaves stay where he passed; the same object is moved to him again at
    // the next call.
    VegetationLeaves->Object()->SetParent(nullptr);
    VegetationLeaves->Object()->SetPosition(_controller->Object()->Position());
    VegetationLeaves->Play();
    PlaySoundOf(*VegetationLeaves);
}

// ---- his fist ----

void Vyrn_Visuals::PlayChargePunchVFX(bool play) {
    if (!play) {
        // Taken off his hand first, so that the fading rest doesn't follow it.
        if (_chargePunch) _chargePunch->Object()->SetParent(nullptr);
        LetFade(_chargePunch, 0.2f);
        return;
    }
    if (!_chargePunch) {
        if (!ChargePunchVFX || !_controller || !_controller->RightHand) return;
        _chargePunch = Instantiate(ChargePunchVFX, _controller->RightHand);
        _chargePunch->Object()->SetLocalPose({});
        _chargePunch->Play();
    }
    // Runs on every call, so the effect speeds up with the charge: 0.8 at weight 0, 1.4 at 0.5, 2
    // at 1.
    const float speed = Lerp(0.8f, 2, _state->ChargeAttackWeight);
    for (const Ref<ParticleSystem>& part : _chargePunch->Object()->InChildren<ParticleSystem>())
        part->PlayingSpeed = speed;
}

// ---- the wind in his cape ----

void Vyrn_Visuals::UpdateCapeWind(VyrnState::State state) {
    if (!localWind) return;
    const CapeWind goal = CapeWindIn(state);
    // A share of the gap that is left: in flight, a frame of 0.02 seconds closes a tenth of it.
    // The clamp keeps a long frame from overshooting.
    const float share = Clamp01(goal.Rate * Time::Delta());
    Wind& wind = localWind->Wind;
    wind.Main = Lerp(wind.Main, goal.Preset.x, share);
    wind.Turbulence = Lerp(wind.Turbulence, goal.Preset.y, share);
    wind.DirectionAngleX = Lerp(wind.DirectionAngleX, goal.Preset.z, share);
    localWind->Object()->SetRotation(Slerp(localWind->Object()->Rotation(), Object()->Rotation(), share));
}

void Vyrn_Visuals::SetSequenceWindProperties(float main, float angleX, float angleY, float turbulence) {
    _sequenceWindProperties = {main, angleX, angleY, turbulence};
}

void Vyrn_Visuals::OnAnimatorChange(Ref<Animator> animator) {
    // The sequence wind hangs on the animated body, so a new animator needs a new copy.
    if (_sequenceWind) Destroy(_sequenceWind->Object());
    _sequenceWind = nullptr;
    if (!localWind || !animator) return;
    _sequenceWind = Instantiate(localWind, Ref<SceneObject>(animator->Object()));
    // Half a turn, so it points against the body's own forward.
    _sequenceWind->Object()->SetLocalPose({Vec3(0), FromEuler(0, 180, 0)});
    // Asks the instance because `_state` is empty until `OnStarted`. The copy's activity is set
    // outright, since `localWind` is switched off in cutscenes.
    _sequenceWind->Object()->SetActive(VyrnState::Instance()->cutsceneMode);
}

}  // namespace game
