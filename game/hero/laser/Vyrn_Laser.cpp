/*
 * Runs the hero's beam and breath from the pressed button to the damage. UpdateLaser decides in
 * each frame whether he fires; Fire then aims along the view or at a set target, and until
 * _fireStartTime has passed it merely traces where the beam would land. After that FireBeam either
 * casts one ray or sweeps a capsule, and what is met picks its own reaction. Hits with a pause
 * share _nextHitTime, and StopLaser ends the visible part. Prepare has to come first, because the
 * look target is used unchecked.
 */
#include "game/hero/laser/Vyrn_Laser.h"

#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "game/city/grid/TavroChunksGlobal.h"
#include "game/destruction/BuildingRoom.h"
#include "game/destruction/PropDestruction.h"
#include "game/destruction/SingleBuilding.h"
#include "game/foundation/control/InputManager.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/ShaderIds.h"
#include "game/hero/VyrnController.h"
#include "game/hero/body/Thrown.h"
#include "game/hero/body/Vyrn_Animator.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/hero/fight/VyrnLaserTarget.h"
#include "game/hero/laser/BlowParticles.h"
#include "game/hud/GameplayHUD.h"
#include "game/people/AIPedestrianController.h"
#include "game/people/NPCRagdoll.h"
#include "game/people/NPCUtils.h"
#include "game/population/CityAliveManager.h"
#include "game/session/catalogue/VyrnProjectile.h"
#include "game/session/catalogue/VyrnResource.h"
#include "game/traffic/GenericVehicleVisual.h"
#include "game/view/CamControl.h"
#include "game/view/CameraFeel.h"

namespace game {

static constexpr float BreathRadius = 3;                            // metres; it also begins so far before him
static constexpr double HitPause = 0.5;                             // seconds
static constexpr float LimbRadius = 2, LimbForce = 200, Fear = 50;  // of a limp body; of those around, in metres
static constexpr float FiringVignette = 0.35f;

void Vyrn_Laser::Prepare() {
    if (_hero->CameraController) _camera = _hero->CameraController->Object();
    _lookTarget = _hero->LookIK.RegisterLookTarget("what he fires at", 10, 0, Vec3(0), 15);
    _shakeLoop = CameraFeel::CameraShakeLoop(LaserShake);
    _vignettePulse = CameraFeel::VignetteModifier("laser");
    // The effect hangs on the head bone, so it is updated after the look IK and not with the rest
    // of this ability.
    _hero->LookIK.OnPostUpdate.Add(this, &Vyrn_Laser::VFXUpdate);
}

void Vyrn_Laser::VFXUpdate() {
    if (VFX) VFX->ManualUpdate();
}

void Vyrn_Laser::SetCutsceneMode(bool on) {
    CustomLaserTarget = nullptr;
    CustomLaserMode = _hero->state->isLaserBlasting = false;
    // Cleared on leaving alone, so a target that was set before the sequence begins survives the
    // switch.
    if (!on) CutsceneLaserTarget = nullptr;
    if (VFX) StopLaser(true);
}

// ---- choosing ----

void Vyrn_Laser::LoadProjectile(const std::shared_ptr<VyrnProjectile>& projectile, bool force) {
    if (!_hero || !_hero->AnimatedBody || !projectile) return;
    const Ref<Transform> head = _hero->AnimatedBody->Bone(HumanBone::Head);
    if (!head) {
        Log::Error("the hero has no head to fire from");
        return;
    }
    if (!force && projectile == ActiveProjectile) return;
    ActiveProjectile = projectile;
    // The old effect goes before the new one comes. A projectile without a prefab leaves VFX null,
    // and then WantsToFire refuses.
    if (VFX) Destroy(VFX->Object());
    VFX = projectile->ProjectilePrefab ? Instantiate(projectile->ProjectilePrefab, head) : nullptr;
    if (VFX) VFX->Object()->SetLocalPose(projectile->Offset);
    GameplayHUD::SetProjectileButtonIcon(projectile);
}

void Vyrn_Laser::ForceLoadProjectile(int index) {
    const Ref<VyrnResource> data = VyrnResource::Data();
    if (data && index >= 0 && index < int(data->Projectiles.size()))
        LoadProjectile(data->Projectiles[size_t(index)], true);
}
void Vyrn_Laser::ForceLoadSavedProjectile() { LoadProjectile(VyrnResource::SavedProjectiles(), false); }

void Vyrn_Laser::TakeBeam() {
    constexpr int Beam = 0;
    // He keeps what he has if it is already a normal beam, so its effect is not built again.
    // Otherwise the first entry of the catalogue is loaded.
    const bool hasIt = ActiveProjectile && ActiveProjectile->ProjectilePrefab &&
                       ActiveProjectile->ProjectilePrefab->LaserType == LaserType::Normal;
    if (!hasIt) ForceLoadProjectile(Beam);
}

// ---- the frame ----

void Vyrn_Laser::UpdateLaser() {
    VyrnState& state = *_hero->state;
    if (state.cutsceneMode) {
        FireInSequence();
        return;
    }
    // Fire reads the custom target and VFX without a check, so the mode has to end here as soon as
    // either is gone.
    if (!CustomLaserTarget || !VFX) CustomLaserMode = false;
    // isLaserBlasting tells of the player's own fire alone. Custom fire leaves it false, and so
    // costs no energy and shakes no camera.
    const bool active = state.isLaserBlasting = WantsToFire();
    if (active || CustomLaserMode) {
        Fire(CustomLaserMode);
        if (active && Time::Now() > _fireStartTime) VyrnState::SkillEnergy::Laser(ActiveProjectile);
    } else {
        if (_firing) StopLaser(false);
        ShaderIds::ResetBlowWind();
    }
    if (_shakeLoop) _shakeLoop->shake = active;
    // The share of the gap closed in this frame: 0.04 at 0.02 seconds. The clamp keeps a frame of
    // more than half a second from overshooting.
    if (_vignettePulse) _vignettePulse->LerpValue(active ? FiringVignette : 0, Clamp01(2 * Time::Delta()));
    UpdateEyeVeins(active);
}

// In a sequence the beam is only shown: no warm-up, no ray and no damage. _firing is set so that
// losing the target stops the effect once.
void Vyrn_Laser::FireInSequence() {
    const bool active = VFX && CutsceneLaserTarget;
    if (active) {
        VFX->SetTarget(CutsceneLaserTarget->Position());
        _firing = true;
    } else if (_firing) {
        StopLaser(true);
    }
    UpdateEyeVeins(active);
}

bool Vyrn_Laser::WantsToFire() const {
    const VyrnState& state = *_hero->state;
    if (!VFX || !_hero->Input->Laser() || IsThrown(*_hero->AnimatedBody)) return false;
    // Asked after the button, so the bars shake when the player tries to fire and not whenever he
    // is drained.
    if (state.isEnergyDrained()) {
        VyrnState::HealthEnergyBarShake();
        return false;
    }
    const bool lands = state.isCrashLanding || state.isHeroLanding || state.isSprintStopClip;
    return !lands && !state.isDoingAction && !state.isChargeAttacking && !state.isLiftingSomething() &&
           !state.isNulliteState && !state.isBreakAbs;
}

void Vyrn_Laser::Fire(bool custom) {
    // The player's target lies on the camera's line of sight, but FireBeam shoots at it from the
    // effect at his head, so the two lines meet there and differ before it.
    const Vec3 target =
        custom ? CustomLaserTarget->Position() : _camera->Position() + _camera->Forward() * VFX->Distance;
    // The exchange lets BeginFiring run in the first frame of a burst alone; StopLaser makes the
    // next frame a first one again.
    if (!std::exchange(_firing, true)) BeginFiring(custom);
    _lookTarget->lookPosition = target;
    _lookTarget->weight = 1;
    if (Time::Now() > _fireStartTime)
        FireBeam(target, custom);
    else
        AimAlong(target);
}

float Vyrn_Laser::Readiness() const {
    // With a start time of 0.5 and 0.2 seconds to go this is 1 - 0.4 = 0.6. It stays 1 after the
    // burst, until BeginFiring moves the start again. A start time of 0 would divide by zero,
    // hence the test.
    return LaserStartTime > 0 ? Clamp01(1 - float(_fireStartTime - Time::Now()) / LaserStartTime) : 1;
}

void Vyrn_Laser::BeginFiring(bool custom) {
    _fireStartTime = Time::Now() + double(LaserStartTime);
    _hero->Combat.ResetCombatMode();
    if (custom) return;
    CameraFeel::CameraShake("impact", "flash", 0);
    _hero->PlayOneShotAdditive(AnimHashes::LaserStart, 1, true, 0);
}

void Vyrn_Laser::StopLaser(bool clearFace) {
    if (VFX) {
        VFX->ReleaseEffect();
        VFX->ReleaseTrail(false);
        VFX->ReleaseImpactEffect();
    }
    _lookTarget->weight = 0;
    _firing = false;
    if (_shakeLoop) _shakeLoop->shake = false;
    _hero->PlayOneShotAdditive(AnimHashes::Null, 1, true, 0.2f);
    // Without clearFace the vignette and the veins fade out in UpdateLaser. A sequence doesn't
    // update the vignette, so there it has to be zeroed at once.
    if (!clearFace) return;
    if (_vignettePulse) _vignettePulse->SetValue(0);
    _hero->VyrnAnimator->LaserInfluence = 0;
}

/// They come fast, and go slowly.
void Vyrn_Laser::UpdateEyeVeins(bool active) {
    const bool shows = active && VFX && VFX->EyeVeinEffect;
    float& veins = _hero->VyrnAnimator->LaserInfluence;
    // At 0.02 seconds a frame closes 0.08 of the gap on the way in, but 0.002 on the way out.
    veins = Lerp(veins, shows ? 1 : 0, Clamp01((shows ? 4 : 0.1f) * Time::Delta()));
}

// ---- what it does ----

void Vyrn_Laser::FireBeam(Vec3 target, bool custom) {
    const Vec3 from = VFX->Object()->Position(), direction = Normalised(target - from);
    // Custom fire ends at its target, so it doesn't reach what stands behind it.
    const float reach = custom ? Distance(from, target) : VFX->Distance;
    switch (VFX->LaserType) {
        case LaserType::Normal:
        case LaserType::Freeze: ShootRay(target, direction, reach); break;
        case LaserType::Air:
        case LaserType::Fire: Breathe(direction, reach); break;
        case LaserType::Posion: break;
    }
}

Hit Vyrn_Laser::FirstOn(Vec3 direction, float reach) const {
    if (direction == Vec3(0)) return {};
    const Vec3 from = VFX->Object()->Position();
    // Has to come before the ray, which can otherwise pass where the sleeping building should stop
    // it.
    TavroChunksGlobal::WakeBuildingAhead(from, direction, reach);
    return Physics::CastRay(from, direction, reach, _LayerMask);
}

void Vyrn_Laser::AimAlong(Vec3 target) {
    const Hit hit = FirstOn(Normalised(target - VFX->Object()->Position()), VFX->Distance);
    _aim = hit ? hit.Point : target;
}

void Vyrn_Laser::ShootRay(Vec3 target, Vec3 direction, float reach) {
    const Hit hit = FirstOn(direction, reach);
    _aim = hit ? hit.Point : target;
    if (!hit) {
        VFX->SetTarget(target);
        VFX->ReleaseImpactEffect();
        return;
    }
    // The hit is handled first, and that can destroy the object. So it is tested again before a
    // trail or an impact is put on it.
    if (HandleBeamHit(hit, VFX->LaserType) && hit.Object) VFX->AddTrail(hit.Point, hit.Normal, hit.Object);
    if (hit.Object) VFX->HandleImpactEffects(hit);
    VFX->SetTarget(hit.Point);
}

void Vyrn_Laser::Breathe(Vec3 direction, float reach) {
    // The capsule's round end reaches back by its radius, so starting 3 metres ahead keeps it from
    // covering what is behind his head. With a reach of 20 it spans 0 to 26 metres.
    const Vec3 begin = VFX->Object()->Position() + direction * BreathRadius;
    _aim = begin + direction * reach;
    Physics::OverlapCapsule(_found, begin, begin + direction * reach, BreathRadius, _LayerMask);
    // Nearest first, because BlowHits stops at the first thing that shields the rest. What counts
    // is the object's position, not its surface.
    std::ranges::sort(
        _found, {}, [begin](const Ref<Collider>& collider) { return Distance(collider->Object()->Position(), begin); });
    if (!_found.empty()) BlowHits(_found, begin, direction, VFX->LaserType);
    if (VFX->LaserType == LaserType::Air) ShaderIds::SetBlowWind(_transform->Position(), 2 * reach);
    VFX->SetTarget(_transform->Position());
}

// A granted hit starts the pause; a refused one doesn't lengthen it. After a hit at 10.0 with a
// pause of 0.5 the next has to come later than 10.5, whatever it strikes. Ask only when there is
// something to hit, as asking uses up the turn.
bool Vyrn_Laser::MayHit(double pause) {
    if (Time::Now() <= _nextHitTime) return false;
    _nextHitTime = Time::Now() + pause;
    return true;
}

/// True: the surface burns.
bool Vyrn_Laser::HandleBeamHit(const Hit& hit, LaserType type) {
    Ref<VyrnLaserTarget> laserTarget;
    // The first kind that fits wins, and each but scenery returns false, so no scorch trail is
    // laid on it. The order matters for an object that is of two kinds.
    if (VyrnLaserTarget::TryGetTarget(hit.Collider, laserTarget)) {
        if (MayHit(double(laserTarget->CooldownInterval))) laserTarget->TakeDamage(hit.Point, hit.Normal, type);
        return false;
    }
    if (const auto person = hit.Object->Get<AIPedestrianController>()) {
        if (MayHit(HitPause)) person->LaserImpact(hit.Point, type);
        return false;
    }
    if (hit.Object->Tag() == GameConstants::RAGDOLL_TAG) {
        const Ref<RigidBody> part = hit.Body;
        // A limb without a body is tested first, so that it doesn't take the shared pause for
        // nothing.
        if (part && MayHit(HitPause)) {
            NPCUtils::RagdollLetLose(part, hit.Point, LimbRadius, LimbForce);
            CityAliveManager::ScareFlee(_transform->Position(), Fear);
        }
        return false;
    }
    if (const auto vehicle = hit.Object->Get<GenericVehicleVisual>()) {
        // No MayHit here: a vehicle takes this in each frame that the beam rests on it.
        vehicle->LaserDamage(hit.Point, hit.Normal, type);
        return false;
    }
    Ref<VyrnCombatTarget> target;
    if (VyrnCombatTarget::TryGetTarget(hit.Collider, target)) {
        constexpr float Damage = 20;
        if (MayHit(HitPause)) target->TakeDamage(Damage, true);
        return false;
    }
    return BurnScenery(hit);
}

void Vyrn_Laser::CutWall(const Hit& hit) {
    constexpr float PerSecond = 100, WholeCell = 1;
    // The wall starts as the point and normal of the hit, which MetBy may replace. A middle that
    // is still zero afterwards means that there is nothing to turn the camera to.
    Vec3 wall = hit.Point, normal = hit.Normal, middle(0);
    const Vec3 way = hit.Point - VFX->Object()->Position();
    const Ref<SingleBuilding> building = SingleBuilding::MetBy(way, hit.Collider, wall, normal);
    if (!building) return;
    if (building->MakeHole_Gradually(wall, normal, PerSecond, middle, WholeCell, true)) {
        VFX->ReleaseTrail(true);
        // Sets the pause without asking for it, so what the new hole lays bare isn't struck in the
        // same moment.
        _nextHitTime = Time::Now() + HitPause;
    }
    if (middle != Vec3(0) && _hero->CameraController) _hero->CameraController->AutoAim(middle);
}

bool Vyrn_Laser::BurnScenery(const Hit& hit) {
    constexpr float RoomDamage = 55, Push = 6;
    CutWall(hit);
    if (!hit.Object) return false;  // the wall is gone
    if (const auto room = hit.Object->Get<BuildingRoom>()) {
        room->DestroyRoom(RoomDamage);
        _nextHitTime = Time::Now() + HitPause;
    }
    // The object is tested once more, since destroying the room can take it along. What has a body
    // is pushed and gets no trail; what is fixed burns.
    if (const Ref<RigidBody> body = hit.Object ? hit.Object->Get<RigidBody>() : nullptr) {
        body->AddForceAt(_camera->Forward() * Push, hit.Point);
        return false;
    }
    return true;
}

void Vyrn_Laser::BlowHits(const std::vector<Ref<Collider>>& colliders, Vec3 origin, Vec3 direction, LaserType type) {
    constexpr Vec2 Wind{20, 500}, Fire{3, 100};  // m/s², and what it adds to the spin
    const Vec2 force = type == LaserType::Fire ? Fire : Wind;
    // Adding Up lifts the push: a level breath along (0, 0, 1) becomes about (0, 0.71, 0.71), so
    // limp bodies are thrown up as well as away.
    const Vec3 push = Normalised(direction + Up), here = _transform->Position();
    Ref<VyrnLaserTarget> target;
    for (const Ref<Collider>& collider : colliders) {
        if (!collider) continue;  // it went with one before
        const Ref<SceneObject> object = collider->Object();
        if (type == LaserType::Air)
            if (const auto leaves = object->Get<BlowParticles>()) leaves->Play();
        if (VyrnLaserTarget::TryGetTarget(collider, target)) {
            if (object->Get<PropDestruction>()) continue;  // trees and lamps let it through
            if (MayHit(double(target->CooldownInterval))) target->TakeDamage(origin, direction, type);
            // It shields even while MayHit refuses. Otherwise things behind it would be blown
            // about between two hits.
            return;  // it shields what is behind it
        }
        if (const auto vehicle = object->Get<GenericVehicleVisual>()) {
            vehicle->LaserDamage(here, direction, type);
        } else if (const auto person = object->Get<AIPedestrianController>()) {
            person->BlowImpact(here);
        } else if (const Ref<RigidBody> part = object->Get<RigidBody>();
                   part && object->Tag() == GameConstants::RAGDOLL_TAG) {
            part->AddForce(push * force.x, Push::Acceleration);
            part->AddTorque(_transform->Right() * force.y, Push::VelocityChange);
            // The collider belongs to a limb, so the whole body is looked for among its parents.
            // Wind sets nobody alight.
            const Ref<NPCRagdoll> body = type == LaserType::Fire ? object->InParents<NPCRagdoll>() : nullptr;
            if (body) body->BodyFire();
        }
    }
}

}  // namespace game
