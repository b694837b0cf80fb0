/*
 * Keeps the state of a vehicle's body from its first colours to its wreck: health, heat, frost,
 * fire, siren, and whether someone still drives it. Looks go through one shared property block,
 * which is pushed to the renderers after each change. Harm of all kinds ends in TakeDamage, which
 * breaks it once. The great divide is the loss of the driver: before it, contacts are about whom
 * the vehicle runs over; after it, they hurt the vehicle itself. Being punched, blown away,
 * blasted, lifted or sunk passes through that loss, and it isn't undone here.
 */
#include "game/traffic/GenericVehicleVisual.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/particles/ParticleSystem.h"
#include "engine/scene/Scene.h"
#include "game/cinematics/attachments/TransformBoneAnchor.h"
#include "game/city/levels/TavroLODManager.h"
#include "game/destruction/GoreManager.h"
#include "game/destruction/PropDestruction.h"
#include "game/destruction/SingleBuilding.h"
#include "game/foundation/assets/ColorHolder.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/foundation/sound/CollideSFX.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/Layers.h"
#include "game/foundation/tables/ShaderIds.h"
#include "game/hero/VyrnController.h"
#include "game/people/GenericPedestrian.h"
#include "game/people/NPCUtils.h"
#include "game/population/CityAliveManager.h"
#include "game/population/Terror.h"
#include "game/session/GameManager.h"
#include "game/sky/CityLights.h"
#include "game/traffic/AIVehicleController.h"
#include "game/traffic/ThrownWeight.h"
#include "game/traffic/TruckTrailerController.h"

namespace game {

static constexpr float BurnsFor = 5, BurnDamage = 5, Thaws = 0.4f;  // seconds; per second
static constexpr const char* BurstInHisHands = "vehicle bursts";    // in the table of damage
static constexpr const char* BurntByBeam = "vehicle destroyed";     // in the table of reputation

void GenericVehicleVisual::OnCreated() {
    _body = Object()->Get<RigidBody>();
    renderers = Object()->InChildren<Renderer>(true);
    lodComponent = Object()->Get<LODComponent>();
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    // Who appears while the city is already in heat misses the moment when sirens go on, so it is
    // made up for here.
    if (city && city->inHeat()) EnableSiren();
}

void GenericVehicleVisual::OnEnabled() {
    TavroLODManager::OnLODRecalculate.Add(this, &GenericVehicleVisual::RefreshFadeDistance);
}
void GenericVehicleVisual::OnDisabled() {
    // Pairs with OnEnabled, so that the event doesn't call a body that is switched off or gone.
    TavroLODManager::OnLODRecalculate.Remove(this, &GenericVehicleVisual::RefreshFadeDistance);
}

void GenericVehicleVisual::OnDestroyed() {
    // Leaving the scene destroys everything; then nothing has burst and the hero must not be
    // struck.
    const Ref<VyrnState> hero = Scene::Leaving() ? nullptr : VyrnState::TryGetInstance();
    // A thrown one may still count as lifted for a moment, hence the flag: its end is no blow to
    // him.
    if (!*isThrown && hero && hero->vyrn && _body && hero->CurrentLiftingVehicle() == _body)
        hero->vyrn->BigHitReaction(Object()->Position(), Vec3(0), true, false, BurstInHisHands);
    // The trailer is an object of its own and would stay behind on the road.
    if (trailer) engine::Destroy(trailer->Object());
}

void GenericVehicleVisual::Destroy() { engine::Destroy(Object()); }

// ---- its looks ----

void GenericVehicleVisual::SetMaterialProperty() {
    if (ColorPalette && !ColorPalette->palettes.empty())
        _block.Set(ShaderIds::_BodyColor, ColorPalette->palettes.front().GetShuffledColor());
    else
        Log::Error(Object()->Name, " has no colours");
    SetLights(CityLights::LIGHT_STATUS());
    RandomizeAppearance();
    // Last, and needed before any fade: it finds the full distance that StartFade and FadeRoutine
    // scale. Before it that distance is 0.
    RefreshFadeDistance();
}

void GenericVehicleVisual::ApplyPropertyBlock() {
    if (renderers.empty()) return;
    // The wreck gets the same block, so that it can keep the colours of the body.
    if (const auto wreck = Object()->Get<PropDestruction>()) wreck->SetInternalBlock(_block);
    for (const Ref<Renderer>& renderer : renderers)
        if (renderer) renderer->SetBlock(_block);
}

void GenericVehicleVisual::RefreshFadeDistance() {
    if (!lodComponent) return;
    fadeDistance = lodComponent->BiasedMaxDistance();
    _block.Set(ShaderIds::_FadeDistance, fadeDistance);
    ApplyPropertyBlock();
}

void GenericVehicleVisual::StartFade(bool fadeIn) {
    constexpr float Lasts = 3;
    // Written at once, or it would be seen whole for one frame before the routine fades it in.
    _block.Set(ShaderIds::_FadeDistance, fadeIn ? 0 : fadeDistance);
    ApplyPropertyBlock();
    // Two fades at once would write the same value in turn, and an old one going out would still
    // destroy it.
    fadeRoutine.Stop();
    StartRoutine(fadeRoutine, FadeRoutine(fadeIn, Lasts));
}

Routine GenericVehicleVisual::FadeRoutine(bool fadeIn, float duration) {
    for (float time = 0; time < duration;) {
        co_await NextFrame();
        time += Time::Delta();
        const float share = Clamp01(time / duration);
        // With a full distance of 200 m, 1.5 of 3 seconds give 100 m either way.
        _block.Set(ShaderIds::_FadeDistance, fadeDistance * (fadeIn ? share : 1 - share));
        ApplyPropertyBlock();
    }
    if (!fadeIn) engine::Destroy(Object());
}

void GenericVehicleVisual::SetLights(bool active) {
    static const PropertyId cold("Cold");
    // The city's lights can't switch on the lamp of a vehicle without a driver; ask for light as
    // often as you like.
    if (VehicleLight) VehicleLight->SetActive(active && !*controlsLost);
    _block.Set(cold, float(*controlsLost));  // without a driver its lamps are off, too
    ApplyPropertyBlock();
}

// ---- its driver ----

void GenericVehicleVisual::EnterPanicMode() {
    if (std::exchange(PanicMode, true)) return;
    EnableSiren();
}

void GenericVehicleVisual::EnableSiren() {
    // The exchange stands last, so that only a vehicle with a siren to sound is marked. It also
    // keeps the heat below from being added twice by one vehicle.
    if (!PursuitVehicle || !VehicleBodyForFire || std::exchange(*sirenOn, true)) return;
    const auto parts = VehicleBodyForFire->Object()->Children();
    if (parts.empty()) return;
    parts.front()->SetActive(true);
    if (Terror::IsHisDoing(Object()->Position())) CityAliveManager::TryAddHeat();
}

void GenericVehicleVisual::DisableAIControls() {
    // The flag is set before the rest, as SetLights reads it to keep the lamps off. Later calls do
    // nothing, so whoever needs it uncontrolled may simply call this.
    if (std::exchange(*controlsLost, true)) return;
    SetLights(false);
    LoseControl();
    if (const auto driver = Object()->Get<AIVehicleController>()) driver->LoseControl();
}

void GenericVehicleVisual::SetAttachmentCollider(bool enable) {
    if (trailer) trailer->SetCollider(enable);
}
void GenericVehicleVisual::ApplyAttachmentBrake(float strength) {
    if (trailer) trailer->ApplyBrake(strength);
}

// ---- what it takes ----

void GenericVehicleVisual::TakeDamage(float damage, Vec3 from, float, bool panic) {
    constexpr float Fear = 120;  // metres
    if (*isDestroyed) return;
    // A zero vector stands for no known place; the blow then comes from its own middle.
    if (Approximately(from, Vec3(0))) from = Object()->Position();
    if (panic) EnterPanicMode();
    Health -= damage;
    if (Health > 0) return;
    const auto wreck = Object()->Get<PropDestruction>();
    if (!wreck) {
        Log::Error(Object()->Name, " has no wreck and cannot break");
        return;
    }
    // Set before the calls below: harm that comes back from them finds it destroyed already and
    // stops at the top.
    isDestroyed = true;
    CityAliveManager::ScareFlee(Object()->Position(), Fear);
    wreck->DestroyProp(from, false);  // within its cooldown it would refuse, and stand there for ever
}

void GenericVehicleVisual::LaserDamage(Vec3 from, Vec3 fwd, LaserType type) {
    constexpr float BeamDamage = 100, BeamHeat = 6, FrostDamage = 30, Frost = 2, Wind = 35;  // a second
    const float seconds = Time::Delta();
    // Remembered before the harm is done, so that the reputation changes only in the frame in
    // which this beam takes the last of its health.
    const bool wasWhole = Health > 0;
    EnterPanicMode();
    switch (type) {
        case LaserType::Normal:
            // Kept in its own space: the glowing spot travels along while it drives or tumbles.
            heatLocalPoint = Object()->ToLocal(from);
            AddHeat(BeamHeat * seconds);
            // Rates are per second, so the frame rate doesn't matter: a full 100 health lasts one
            // second in the beam.
            TakeDamage(BeamDamage * seconds, from, 0, true);
            break;
        case LaserType::Air:
            // Breath blows the flames out, and pushes for as long as it lasts.
            SetFire(true);
            Shader_UpdateWindData(Object(), fwd, Wind);
            break;
        case LaserType::Fire: SetFire(false); break;
        case LaserType::Freeze:
            // At a multiplier of 1 it is frozen through after half a second, and stiff after 0.15.
            AddFreeze(Frost * seconds * FreezeMultiplier);
            SetFire(true);
            TakeDamage(FrostDamage * seconds, from, 0, true);
            break;
        case LaserType::Posion: break;
    }
    if (wasWhole && Health <= 0) GameManager::ReputationLookup(BurntByBeam, false);
}

void GenericVehicleVisual::Shader_UpdateWindData(const Ref<Transform>& from, Vec3 dir, float force) {
    // Before the look for a body: even one that can't be pushed loses its driver.
    DisableAIControls();
    if (!_body) return;
    _body->AddForce(dir * force, Push::Acceleration);
    _body->AddTorque((Object()->Right() + from->Right()) * force, Push::Acceleration);
}

void GenericVehicleVisual::AddHeat(float amount) {
    // The place is worked out anew at each change, for the shader wants it in the world; w carries
    // the heat on.
    heatSphere = Vec4(Object()->ToWorld(heatLocalPoint), heatSphere->w + amount);
    // More than 1 of heat melts the frost, also while it cools down, as WearOff comes through here
    // too.
    if (heatSphere->w > 1 && *freezeAmount > 0) AddFreeze(-Thaws * Time::Delta());
    _block.Set(ShaderIds::_HeatSphere, *heatSphere);
    ApplyPropertyBlock();
}

void GenericVehicleVisual::AddFreeze(float amount) {
    constexpr float Stiff = 0.3f;
    freezeAmount = Clamp01(*freezeAmount + amount);
    _block.Set(ShaderIds::_Freeze, *freezeAmount);
    // This is what tells the driver's side that it can't move; thawing to 0.3 or below lets it go
    // again.
    ManualBreak = *freezeAmount > Stiff;
    ApplyPropertyBlock();
}

void GenericVehicleVisual::SetFire(bool extinguish) {
    // `true` puts the fire out. Lighting it again while it burns only sets the clock back to five
    // seconds.
    fireTimer = extinguish ? 0 : BurnsFor;
    if (extinguish) {
        if (fireParticles) fireParticles->Stop();
        if (fireAudio) fireAudio->Stop();
        return;
    }
    // Flames are made at the first fire and kept for later ones. Without a body to burn there are
    // none, yet the timer still runs and TickDamageEffects still harms it.
    if (!fireParticles) {
        fireParticles = VehicleBodyForFire ? GoreManager::BurntVehicleBody(VehicleBodyForFire, FireScale) : nullptr;
        if (fireParticles) fireAudio = fireParticles->Object()->FirstInChildren<AudioSource>(true);
    }
    if (!fireParticles || fireParticles->IsEmitting()) return;
    fireParticles->Play();
    if (fireAudio) fireAudio->Play();
}

void GenericVehicleVisual::WearOff(float deltaTime) {
    // Cooling is heat with a minus: 1 a second against the 6 that the beam brings.
    if (heatSphere->w > 0) AddHeat(-deltaTime);
    if (*fireTimer <= 0) return;
    fireTimer -= deltaTime;
    if (*fireTimer <= 0) SetFire(true);
    if (*freezeAmount > 0) AddFreeze(-Thaws * deltaTime);
}

void GenericVehicleVisual::TickDamageEffects(float deltaTime) {
    // Asked before WearOff runs the timer down, so that the last frame of the fire still does its
    // harm.
    const bool burns = *fireTimer > 0;
    WearOff(deltaTime);
    if (burns) TakeDamage(BurnDamage * deltaTime, Object()->Position(), 0, true);
    if (*engineExplodeRate > 0) {
        // Each frame lights it anew, so after an explosion the fire can't run out before the
        // vehicle does.
        SetFire(false);
        TakeDamage(*engineExplodeRate * deltaTime, Object()->Position(), 0, true);
    }
}

void GenericVehicleVisual::ExplosionDamage(Vec3 from, float radius, bool skipExplosionForce) {
    constexpr float Reach = 30, Rate = 5, Force = 50, Lift = 0.3f;
    // Storing and comparing in one step lets the first call of a frame through and turns away the
    // rest of that frame.
    if (std::exchange(*_explodedAt, Time::Now()) == Time::Now()) return;  // it has several colliders
    DisableAIControls();
    // Nearness is measured against Reach, not `radius`. At 15 m it is 0.5, which gives 5 × 1.5 =
    // 7.5 health a second at an EngineExplodeSpeed of 1; from 30 m on it stays at 5. The fire's
    // own 5 come on top.
    const float nearness = 1 - Distance(from, Object()->Position()) / Reach;
    engineExplodeRate = Rate * (1 + Clamp01(nearness)) * EngineExplodeSpeed;
    if (!skipExplosionForce && _body) _body->AddExplosion(Force, from, radius, Lift, Push::VelocityChange);
}

Vec3 GenericVehicleVisual::VelocityInBlow() const {
    constexpr double Recent = 0.1;
    if (!_body) return Vec3(0);
    // 20 m/s before and 10 after: 10 were lost, and 10 + 10 / 2 = 15 is the mean. After a tenth of
    // a second the hit is forgotten and its own speed counts.
    return _body->Velocity() + (Time::Now() < *_hitAt + Recent ? _lostInHit / 2.f : Vec3(0));
}

/// Not along it, nor off it when he threw it from there.
static bool FliesIntoWall(const Contact& contact) {
    constexpr float Steep = 0.5f, Hard = 10;  // of an upright normal; m/s
    const int layer = contact.Other->Object()->Layer();
    if ((layer != Layers::Building && layer != Layers::Ground) || contact.Points.empty()) return false;
    const Vec3 normal = contact.Points[0].Normal;
    // The normal points out of the wall, so flying in is negative: −20 straight at it counts,
    // while skimming along it gives about 0 and doesn't.
    return normal.y < Steep && glm::dot(contact.Velocity, normal) < -Hard;
}

void GenericVehicleVisual::OnContactBegan(const Contact& contact) {
    constexpr float DamageBySpeed = 0.5f;
    constexpr double TakesOff = 0.3;  // seconds; a thrown car first touches the street on which it stood
    // While driven it takes no harm from contacts; this way out decides about people only.
    if (!*controlsLost) return RunOver(contact);
    const Ref<SceneObject> hit = contact.Other->Object();
    const auto prop = *isThrown && hit->Layer() == Layers::Prop ? hit->Get<PropDestruction>() : nullptr;
    if (prop) {  // a lamp post doesn't stop it
        prop->DestroyPropInstant(Object()->Position());
        // The collision has already slowed it; its old velocity is put back so that it flies on
        // through the post.
        return _body->SetVelocity(contact.Velocity);
    }
    // A hard hit on a wall counts even in this time, or a throw at a house close by would do
    // nothing.
    if (*isThrown && !FliesIntoWall(contact) && Time::Now() < *_thrownAt + TakesOff) return;
    // Both are noted before TakeDamage, since that may break it and the wreck then asks
    // VelocityInBlow.
    _hitAt = Time::Now();
    _lostInHit = contact.Velocity - _body->Velocity();
    if (!contact.Points.empty()) {
        auto [place, normal] = contact.Points[0];
        if (const auto building = SingleBuilding::MetBy(contact.Velocity, contact.Other, place, normal))
            building->MakeHole(place, normal, false);
    }
    // 30 m/s cost 15 health. A thrown one has 1 left, so 2 m/s are enough to break it.
    TakeDamage(glm::length(contact.Velocity) * DamageBySpeed, Vec3(0), 0, false);
}

void GenericVehicleVisual::RunOver(const Contact& contact) {
    const Ref<SceneObject> other = contact.Other->Object();
    const auto driver = Object()->Get<AIVehicleController>();
    if (other->Tag() == GameConstants::PLAYER_TAG && driver && !contact.Points.empty()) {
        constexpr float Hard = 4, Wall = 0.5f;  // m/s; what stands on its roof is none
        const auto& [place, normal] = contact.Points[0];
        const float speed = driver->Speed();
        // The driver's side has the last word on whether the hit counts, and the sound follows its
        // answer. A slow touch, or the hero on the roof, does nothing.
        if (speed > Hard && std::abs(normal.y) < Wall && driver->OnHero_Hit())
            CollideSFX::PlayHit(*Object(), place, speed);
        // The hero is done with here, hit or not; he must not fall through to the rules for
        // pedestrians.
        return;
    }
    const Ref<GenericPedestrian> somebody = NPC_RagdollOnCollide ? other->Get<GenericPedestrian>() : nullptr;
    constexpr float Stands = 1;  // m/s
    if (somebody && glm::length(contact.Velocity) < Stands && somebody->WalksInto(Object()->Position())) {
        // Once the pair is ignored, he walks through it and no more contacts come from the two;
        // the velocity below undoes the first shove.
        Physics::IgnorePair(contact.Own, contact.Other);  // nobody shoves a car along
        return _body->SetVelocity(contact.Velocity);
    }
    if (somebody) {
        _body->SetVelocity(contact.Velocity);  // nobody stops a car with his body
        NPCUtils::CreateRagdoll(somebody, true);
    }
    // Somebody who already lies there as a ragdoll counts as run over, too; lamp posts, walls and
    // other vehicles don't.
    if (!somebody && other->Tag() != GameConstants::RAGDOLL_TAG) return;
    if (driver) driver->OnPedestrian_Hit();
}

void GenericVehicleVisual::StartSinking() { StartRoutine(SinkRoutine()); }

Routine GenericVehicleVisual::SinkRoutine() {
    constexpr float Thick = 8;
    DisableAIControls();
    for (float time = 0; time < 1; time += Time::Delta()) {
        // Thick water at first: 8 at the start, 6 after a quarter of a second, 0 after one. So the
        // plunge is braked, and then it sinks freely.
        if (_body) _body->Damping = Thick * (1 - time);
        co_await NextFrame();
    }
    if (_body) _body->Damping = 0;
    // Three seconds of fading, at whose end it destroys itself.
    StartFade(false);
    const Ref<PropDestruction> wreck = Object()->Get<PropDestruction>();
    // Sinking leaves no wreck, but its end is still told, once. Marking it destroyed also keeps
    // later harm from breaking it while it fades.
    if (wreck && !std::exchange(*isDestroyed, true)) wreck->TellOfEnd(Object()->Position(), Object()->Rotation());
}

// ---- thrown ----

/// It breaks at the next thing that it meets, and goes through the hero.
void GenericVehicleVisual::FlyFree() {
    // Needs a body: both callers check for one first.
    isThrown = true;
    _thrownAt = Time::Now();
    // Whatever was left of it, the next blow is the last.
    Health = 1;
    // It starts from within or right before the hero and would otherwise strike him first.
    if (const Ref<VyrnState> hero = VyrnState::TryGetInstance(); hero && hero->vyrn)
        GameUtils::SetIgnoreColliders(Object(), hero->vyrn->CapsuleController, true, true);
    _body->IsFast = true;
    Object()->GetOrAdd<ThrownWeight>();
}

bool GenericVehicleVisual::PunchLaunch(Vec3 direction, float force) {
    constexpr float Share = 0.2f;  // upward, and of its spin
    // One that is held or pinned is kinematic and stays where it is; the caller learns it from the
    // answer.
    if (*isDestroyed || !_body || _body->IsKinematic) return false;
    // Without this its contacts would still go to RunOver, and it would not break at what it
    // meets.
    DisableAIControls();
    EnterPanicMode();
    FlyFree();
    const Vec3 way = Normalised(direction);
    // A force of 50 straight ahead gives 50 forward, 10 up and a spin of 10.
    _body->AddForce(way * force + Up * (force * Share), Push::VelocityChange);
    // The axis lies level and across its way, so it tumbles end over end and doesn't spin like a
    // top.
    _body->AddTorque(Normalised(glm::cross(Up, way)) * (force * Share), Push::VelocityChange);
    OnPunched(way);
    return true;
}

Ref<TransformBoneAnchor> GenericVehicleVisual::AttachToLiftBone(Ref<Transform> bone) {
    const auto anchor = Object()->Add<TransformBoneAnchor>();
    anchor->height = 2;
    anchor->positionOffset = Up * LiftOffset;
    anchor->rotationOffset = {0, 90, 0};
    // The weight starts at 0, so it doesn't jump into his hands; whoever lifts it raises the
    // weight of the returned anchor.
    anchor->SetNewTarget(bone, 0);
    return anchor;
}

void GenericVehicleVisual::SetPhysicsActive(bool active) {
    if (_body) _body->IsKinematic = !active;
    if (!active) DisableAIControls();
    // Removed at once, not at the end of the frame: the anchor would go on pulling it to the hand
    // while it should already fly.
    if (const auto anchor = active ? Object()->Get<TransformBoneAnchor>() : nullptr) DestroyNow(Ref<Component>(anchor));
    // Its colliders are off while it is held, so it pushes nobody about. Letting go brings them
    // back, but not the driver.
    GameUtils::SetCollidersEnabled(Object(), active, true);
}

void GenericVehicleVisual::ThrowFromLift(bool drop) {
    const Ref<VyrnState> state = VyrnState::TryGetInstance();
    if (!_body || !state || !state->vyrn) return;
    const SceneObject& hero = *state->vyrn->Object();
    // Dropping is a gentle toss, 5 ahead and 1 up. FlyFree is left out, so it keeps its health and
    // may survive the fall.
    if (drop) {
        constexpr float Speed = 5, Lift = 0.2f;
        _body->AddForce((hero.Forward() + Up * Lift) * Speed, Push::VelocityChange);
        return;
    }
    constexpr float MostAside = 90;  // degrees off where he looks
    constexpr float ThrowSpeed = 100, ThrowLift = 20, ThrowSpin = 20;
    FlyFree();
    const Vec3 view = state->vyrn->MainCamera_T->EulerAngles();
    const float yaw = hero.EulerAngles().y;
    // He can't throw behind himself: facing 10 with the camera at 150, the 140 between them are
    // cut to 90, and it flies at 100.
    const float aside = std::clamp(DeltaAngle(yaw, view.y), -MostAside, MostAside);
    // Height comes from the camera's pitch, direction from the limited yaw; the lift added below
    // lets it fly in an arc.
    const Vec3 way = FromEuler(GameUtils::ExactEulerAngles(view.x, true), yaw + aside, 0) * Forward;
    _body->AddForce(way * ThrowSpeed + Up * ThrowLift, Push::VelocityChange);
    _body->AddTorque(hero.Right() * ThrowSpin, Push::VelocityChange);
}

}  // namespace game
