/*
 * Turns hits by beam, blow, touch or script into damage and, when health runs out, into the end of
 * a prop. The ways in meet in DamageProp, which checks the cooldown and then splits: a prop with
 * its own object loses its own health, while one of the city's many is looked up by place in a
 * short list that all instances share. The end puts remains in its place, shakes the camera, may
 * set off an explosion and tells the listeners.
 */
#include "game/destruction/PropDestruction.h"

#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "game/city/grid/ChunkCollector.h"
#include "game/destruction/props/IPropDestroyListener.h"
#include "game/destruction/props/IRemains.h"
#include "game/destruction/props/PropFadeout.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/ShaderIds.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/hero/fight/VyrnLaserTarget.h"
#include "game/session/GameManager.h"
#include "game/view/CameraFeel.h"

#include <algorithm>
#include <cmath>

namespace game {

// Floor for both health and damage. No hit through DamageProp is without effect or heals, and a
// prop whose Health is 0 starts with 0.01 and breaks at the first hit.
static constexpr float LeastHealth = 0.01f;

// ---- who hits it ----

void PropDestruction::OnStarted() {
    constexpr float BeamCooldown = 0.1f;
    if (AutoRegisterLaserTarget) {
        laserTarget = Object()->Get<VyrnLaserTarget>();
        if (!laserTarget) {
            laserTarget = Object()->Add<VyrnLaserTarget>();
            // Only a target added here gets this interval; one that was already on the object
            // keeps its own.
            laserTarget->CooldownInterval = BeamCooldown;
        }
        // Earlier listeners of this target are dropped, so one beam hit is not counted twice here.
        laserTarget->OnProjectileHit.Clear();
        laserTarget->OnProjectileHit.Add(this, &PropDestruction::TakeBeam);
    }
    if (const Ref<VyrnCombatTarget> target = AutoRegisterCombatTarget ? Object()->Get<VyrnCombatTarget>() : nullptr)
        target->OnHit.Add(this, &PropDestruction::TakeBlow);
}

void PropDestruction::OnDestroyed() {
    if (laserTarget) laserTarget->OnProjectileHit.Remove(this, &PropDestruction::TakeBeam);
    onDestroy.Clear();
}

void PropDestruction::TakeBeam(Vec3 point, Vec3, LaserType type) {
    using Type = LaserType;
    // Other kinds of beam do nothing to props.
    if (type == Type::Normal || type == Type::Freeze) DamageProp(point, HitDamage, UseHitCooldown);
}

void PropDestruction::TakeBlow(float) { DamageProp(Object()->Position(), HitDamage, UseHitCooldown); }

void PropDestruction::OnTriggerEntered(const Ref<Collider>& other) {
    if (other && other->Object()->Tag() == GameConstants::PLAYER_TAG)
        DamageProp(other->Object()->Position(), HitDamage, UseHitCooldown);
}

void PropDestruction::TouchDamage(Vec3 from) {
    if (TouchDestruction) DamageProp(from, HitDamage, UseHitCooldown);
}

void PropDestruction::DestroyPropInstant(Vec3 from) {
    constexpr float More = 9999;  // than anything has
    DamageProp(from, More, true);
}

// ---- damage ----

void PropDestruction::ResetHealth() {
    nextHitTime = 0;
    currentHealth = std::max(Health, LeastHealth);
}

void PropDestruction::DamageProp(Vec3, float damage, bool useCooldown) {
    if (useCooldown) {
        // A refused hit does not prolong the wait: after a hit at 10.00 s with a cooldown of 0.1,
        // one at 10.05 is ignored and one at 10.10 counts.
        if (Time::Now() < nextHitTime) return;
        nextHitTime = Time::Now() + double(HitCooldown);
    }
    damage = std::max(damage, LeastHealth);
    if (!GenericMode) {
        DamageStaticRenderer(Object()->Position(), Object()->Rotation(), damage);
        return;
    }
    currentHealth -= damage;
    if (currentHealth <= 0) DestroyGeneric();
}

void PropDestruction::ClearStaticHealth() { staticHealth.clear(); }

// Finds or starts the record of the prop at this place and moves it to the end of the list.
// Rounding to whole centimetres lets slightly different positions meet: 1.234 and 1.231 m both
// become 123. When five are known, the one hit longest ago is dropped, and that prop is back at
// full health. The reference holds only until the list changes.
PropDestruction::StaticHealth& PropDestruction::HealthAt(Vec3 position) const {
    const Vec3 place = position * PositionKeyScale;
    const StaticHealthKey key{
        staticEntityType, {int(std::nearbyint(place.x)), int(std::nearbyint(place.y)), int(std::nearbyint(place.z))}};
    const auto known = std::ranges::find(staticHealth, key, &StaticHealth::Key);
    if (known != staticHealth.end()) {
        std::rotate(known, known + 1, staticHealth.end());
        return staticHealth.back();
    }
    if (staticHealth.size() >= StaticHealthCapacity) staticHealth.erase(staticHealth.begin());
    return staticHealth.emplace_back(StaticHealth{key, std::max(Health, LeastHealth)});
}

bool PropDestruction::DamageStaticRenderer(Vec3 position, Quat rotation, float damage) {
    if (damage > 0) {
        StaticHealth& left = HealthAt(position);
        left.Health -= damage;
        if (left.Health > 0) return false;
        // HealthAt has just put this record last, so the last one is the right one to drop.
        staticHealth.pop_back();
    }
    // Nothing is spawned or reported unless a prop was really taken away here.
    if (!ChunkCollector::Cull_StaticRendererEntity(position, staticEntityType)) return false;
    SpawnDestruction({position, rotation});
    ShakeAndExplode(position);
    TellOfEnd(position, rotation);
    return true;
}

void PropDestruction::TellOfEnd(Vec3 position, Quat rotation) {
    if (const auto listener = dynamic_cast<IPropDestroyListener*>(DestructionLinkSource.Raw()))
        if (listener->OnPropDestroyInstance) listener->OnPropDestroyInstance(position, rotation);
    onDestroy(position, rotation);
}

void PropDestruction::DestroyGeneric() {
    // Read before a listener or Destroy can touch the object, because onDestroy still needs it at
    // the end.
    const Pose at = Object()->Pose();
    // With a listener the prop neither vanishes nor leaves remains here, even if the listener's
    // delegate is empty.
    if (const auto listener = dynamic_cast<IPropDestroyListener*>(DestructionLinkSource.Raw())) {
        if (listener->OnPropDestroy) listener->OnPropDestroy(this);
    } else {
        SpawnDestruction(at);
        Destroy(Object());
        ShakeAndExplode(at.Position);
    }
    onDestroy(at.Position, at.Rotation);
}

// ---- what one sees of it ----

void PropDestruction::SpawnDestruction(const Pose& at) {
    if (SelectorUtil::isNull(DestructionPrefab)) return;
    const Ref<SceneObject> spawned = SelectorSpawner::SpawnSelector(DestructionPrefab, at);
    if (!spawned) return;
    if (const Ref<IRemains> remains = GenericMode ? spawned->Get<IRemains>() : nullptr) remains->ComeFrom(*Object());
    if (DestructionMaterial)
        for (const Ref<MeshRenderer>& part : spawned->InChildren<MeshRenderer>(true))
            std::ranges::fill(part->Materials, DestructionMaterial);
    if (ApplyInternalMPB && *propertyBlock) ApplyBlock(*spawned);
    if (!ApplyInstancePositionProperty) return;
    // Without a block from outside a new one is made. It is kept, so the position is overwritten
    // at each spawn.
    if (!*propertyBlock) propertyBlock = std::make_shared<PropertyBlock>();
    (*propertyBlock)->Set(ShaderIds::_InstancePosition, spawned->Position());
    ApplyBlock(*spawned);
}

void PropDestruction::ApplyBlock(SceneObject& spawned) const {
    // Remains that fade get the block through their own component instead of renderer by renderer.
    if (const Ref<PropFadeout> remains = spawned.Get<PropFadeout>())
        return remains->SetMaterialPropertyBlock(**propertyBlock);
    for (const Ref<MeshRenderer>& part : spawned.InChildren<MeshRenderer>(true)) part->SetBlock(**propertyBlock);
}

void PropDestruction::ShakeAndExplode(Vec3 at) const {
    if (!SelectorUtil::isNull(CameraShake)) {
        // A radius of 0 picks the shake that has no place.
        if (CameraShakeRadius > 0)
            CameraFeel::CameraShake(CameraShake.Asset(), at, CameraShakeRadius);
        else
            CameraFeel::CameraShake(CameraShake.Asset());
    }
    if (useDestroyNearby) GameManager::ExplodeRadius(at, DestroyNearbyRadius, true, true, true);
}

}  // namespace game
