#include "game/traffic/GenericVehicleVisual.h"

#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Renderer.h"
#include "engine/render/particles/ParticleSystem.h"
#include "game/cinematics/attachments/TransformBoneAnchor.h"
#include "game/destruction/PropDestruction.h"
#include "game/destruction/SingleBuilding.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/ShaderIds.h"
#include "game/hero/VyrnController.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GameManager.h"

namespace game {

static constexpr float BurnsFor = 5, BurnDamage = 5, Thaws = 0.4f;  // seconds; per second
static constexpr float ThrowSpeed = 100, ThrowLift = 20, ThrowSpin = 20;
static constexpr const char* BurstInHisHands = "vehicle bursts";  // in the table of damage
static constexpr const char* BurntByBeam = "vehicle destroyed";   // in the table of reputation

void GenericVehicleVisual::OnCreated() {
    _body = Object()->Get<RigidBody>();
    _renderers = Object()->InChildren<Renderer>(true);
}

void GenericVehicleVisual::OnDestroyed() {
    const Ref<VyrnState> hero = VyrnState::TryGetInstance();
    if (*_isThrown || !hero || !hero->vyrn || !_body || hero->CurrentLiftingVehicle() != _body) return;
    hero->vyrn->BigHitReaction(Object()->Position(), Vec3(0), true, false, BurstInHisHands);
}

void GenericVehicleVisual::DisableAIControls() {
    if (std::exchange(*_controlsLost, true)) return;
    SetLights(false);
    LoseControl();
}

void GenericVehicleVisual::ApplyPropertyBlock() {
    for (const Ref<Renderer>& renderer : _renderers)
        if (renderer) renderer->SetBlock(_block);
}

// ---- what it takes ----

void GenericVehicleVisual::TakeDamage(float damage, Vec3 from, float, bool panic) {
    constexpr float Fear = 120;  // metres
    if (*_isDestroyed) return;
    if (Approximately(from, Vec3(0))) from = Object()->Position();
    if (panic) EnterPanicMode();
    Health -= damage;
    if (Health > 0) return;
    const auto wreck = Object()->Get<PropDestruction>();
    if (!wreck) {
        Log::Error(Object()->Name, " has no wreck and cannot break");
        return;
    }
    CityAliveManager::ScareFlee(Object()->Position(), Fear);
    wreck->DestroyProp(from, true);
    _isDestroyed = true;
}

void GenericVehicleVisual::LaserDamage(Vec3 from, Vec3 fwd, VyrnState::LaserType type) {
    constexpr float BeamDamage = 100, BeamHeat = 6, FrostDamage = 30, Frost = 2, Wind = 35;  // a second
    const float seconds = Time::Delta();
    EnterPanicMode();
    switch (type) {
        case VyrnState::LaserType::Normal:
            _heatPoint = Object()->ToLocal(from);
            AddHeat(BeamHeat * seconds);
            TakeDamage(BeamDamage * seconds, from, 0, true);
            break;
        case VyrnState::LaserType::Air:
            SetFire(false);
            BlowAway(fwd, Wind);
            break;
        case VyrnState::LaserType::Fire: SetFire(true); break;
        case VyrnState::LaserType::Freeze:
            AddFreeze(Frost * seconds * FreezeMultiplier);
            SetFire(false);
            TakeDamage(FrostDamage * seconds, from, 0, true);
            break;
        case VyrnState::LaserType::Posion: break;
    }
    if (Health <= 0) GameManager::ReputationLookup(BurntByBeam, false);
}

void GenericVehicleVisual::BlowAway(Vec3 direction, float force) {
    DisableAIControls();
    if (!_body) return;
    _body->AddForce(direction * force, Push::Acceleration);
    _body->AddTorque(2.f * Object()->Right() * force, Push::Acceleration);
}

void GenericVehicleVisual::AddHeat(float amount) {
    _heat += amount;
    if (*_heat > 1 && *_freeze > 0) AddFreeze(-Thaws * Time::Delta());
    _block.Set(ShaderIds::_HeatSphere, Vec4(Object()->ToWorld(_heatPoint), *_heat));
    ApplyPropertyBlock();
}

void GenericVehicleVisual::AddFreeze(float amount) {
    constexpr float Stiff = 0.3f;
    _freeze = Clamp01(*_freeze + amount);
    _block.Set(ShaderIds::_Freeze, *_freeze);
    ManualBreak = *_freeze > Stiff;
    ApplyPropertyBlock();
}

void GenericVehicleVisual::SetFire(bool burns) {
    _fireTimer = burns ? BurnsFor : 0;
    if (burns && !_fire) _fire = SelectorSpawner::SpawnChildSelector(Object(), "effects", "fire");
    const Ref<ParticleSystem> flames = _fire ? _fire->Get<ParticleSystem>() : nullptr;
    if (flames && burns) flames->Play();
    if (flames && !burns) flames->Stop();
}

void GenericVehicleVisual::TickDamageEffects(float seconds) {
    const Vec3 here = Object()->Position();
    if (*_heat > 0) AddHeat(-seconds);
    if (*_fireTimer > 0) {
        _fireTimer -= seconds;
        TakeDamage(BurnDamage * seconds, here, 0, true);
        if (*_fireTimer <= 0) SetFire(false);
        if (*_freeze > 0) AddFreeze(-Thaws * seconds);
    }
    if (*_engineExplodeRate > 0) {
        SetFire(true);
        TakeDamage(*_engineExplodeRate * seconds, here, 0, true);
    }
}

void GenericVehicleVisual::ExplosionDamage(Vec3 from, float radius, bool skipExplosionForce) {
    constexpr float Reach = 30, Rate = 5, Force = 50, Lift = 0.3f;
    DisableAIControls();
    const float nearness = 1 - Distance(from, Object()->Position()) / Reach;
    _engineExplodeRate = Rate * (1 + Clamp01(nearness)) * EngineExplodeSpeed;
    if (!skipExplosionForce && _body) _body->AddExplosion(Force, from, radius, Lift, Push::VelocityChange);
}

void GenericVehicleVisual::OnContactBegan(const Contact& contact) {
    constexpr float DamageBySpeed = 0.5f;
    if (!*_controlsLost) return;
    const Ref<SceneObject> other = contact.Other->Object();
    const auto building = other->Tag() == GameConstants::BUILDING_TAG ? other->Get<SingleBuilding>() : nullptr;
    if (building && !contact.Points.empty())
        building->MakeHole(contact.Points.front().Position, contact.Points.front().Normal, false);
    TakeDamage(glm::length(contact.Velocity) * DamageBySpeed, Vec3(0), 0, false);
}

void GenericVehicleVisual::StartSinking() { StartRoutine(SinkRoutine()); }

Routine GenericVehicleVisual::SinkRoutine() {
    constexpr float Thick = 8;
    DisableAIControls();
    for (float time = 0; time < 1; time += Time::Delta()) {
        if (_body) _body->Damping = Thick * (1 - time);
        co_await NextFrame();
    }
    StartFade(false);
}

void GenericVehicleVisual::StartFade(bool fadeIn) { StartRoutine(_fade, FadeRoutine(fadeIn)); }

Routine GenericVehicleVisual::FadeRoutine(bool fadeIn) {
    constexpr float Lasts = 3, SeenFrom = 600;  // seconds, metres
    for (float time = 0; time < Lasts; time += Time::Delta()) {
        const float share = time / Lasts;
        _block.Set(ShaderIds::_FadeDistance, SeenFrom * (fadeIn ? share : 1 - share));
        ApplyPropertyBlock();
        co_await NextFrame();
    }
    _block.Set(ShaderIds::_FadeDistance, fadeIn ? SeenFrom : 0);
    ApplyPropertyBlock();
    if (!fadeIn) Destroy(Ref<SceneObject>(Object()));
}

// ---- thrown ----

/// It breaks at the next thing that it meets, and goes through the hero.
void GenericVehicleVisual::FlyFree() {
    _isThrown = true;
    Health = 1;
    if (const Ref<VyrnState> hero = VyrnState::TryGetInstance(); hero && hero->vyrn)
        GameUtils::SetIgnoreColliders(Object(), hero->vyrn->CapsuleController, true, true);
    _body->IsFast = true;
}

bool GenericVehicleVisual::PunchLaunch(Vec3 direction, float force) {
    constexpr float Share = 0.2f;  // upward, and of its spin
    if (*_isDestroyed || !_body || _body->IsKinematic) return false;
    DisableAIControls();
    EnterPanicMode();
    FlyFree();
    const Vec3 way = Normalised(direction);
    _body->AddForce(way * force + Up * (force * Share), Push::VelocityChange);
    _body->AddTorque(Normalised(glm::cross(Up, way)) * (force * Share), Push::VelocityChange);
    return true;
}

Ref<TransformBoneAnchor> GenericVehicleVisual::AttachToLiftBone(Ref<Transform> bone) {
    const auto anchor = Object()->Add<TransformBoneAnchor>();
    anchor->height = 2;
    anchor->positionOffset = Up * LiftOffset;
    anchor->rotationOffset = {0, 90, 0};
    anchor->SetNewTarget(bone, 0);
    return anchor;
}

void GenericVehicleVisual::SetPhysicsActive(bool dynamic) {
    if (_body) _body->IsKinematic = !dynamic;
    if (!dynamic) DisableAIControls();
    if (const auto anchor = dynamic ? Object()->Get<TransformBoneAnchor>() : nullptr)
        DestroyNow(Ref<Component>(anchor));
    GameUtils::SetCollidersEnabled(Object(), dynamic, true);
}

void GenericVehicleVisual::ThrowFromLift(bool gentle) {
    const Ref<VyrnState> state = VyrnState::TryGetInstance();
    if (!_body || !state || !state->vyrn) return;
    const SceneObject& hero = *state->vyrn->Object();
    if (gentle) {
        constexpr float Push = 5, Lift = 0.2f;
        _body->AddForce((hero.Forward() + Up * Lift) * Push, engine::Push::VelocityChange);
        return;
    }
    constexpr float MostAside = 90;  // degrees off where he looks
    FlyFree();
    const Vec3 view = state->vyrn->MainCamera_T->EulerAngles();
    const float yaw = hero.EulerAngles().y;
    const float aside = std::clamp(DeltaAngle(yaw, view.y), -MostAside, MostAside);
    const Vec3 way = FromEuler(GameUtils::ExactEulerAngles(view.x, true), yaw + aside, 0) * Forward;
    _body->AddForce(way * ThrowSpeed + Up * ThrowLift, Push::VelocityChange);
    _body->AddTorque(hero.Right() * ThrowSpin, Push::VelocityChange);
}

}  // namespace game
