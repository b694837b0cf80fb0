/*
 * Settles which target a collider stands for, takes health from it, and gives the points to dash
 * to and to hit. A blow on a target that has another above it goes to that one first; the lower
 * one then copies its health and raises its own events. Listeners hear `OnHit` before `OnDead`.
 */
#include "game/hero/fight/VyrnCombatTarget.h"

#include "engine/core/Random.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/ShaderIds.h"
#include "game/hero/fight/ParentLookup.h"
#include "game/view/CameraFeel.h"

#include <limits>

namespace game {

bool VyrnCombatTarget::TryGetTarget(const Ref<Collider>& collider, Ref<VyrnCombatTarget>& target) {
    return bool(target = TargetOf<VyrnCombatTarget>(collider));
}
Ref<VyrnCombatTarget> VyrnCombatTarget::FindParentTarget(const Ref<Transform>& transform) {
    return TargetAbove<VyrnCombatTarget>(transform);
}

void VyrnCombatTarget::TakeDamage(float damage, bool sfx) {
    if (const Ref<VyrnCombatTarget> parent = ParentTarget()) {
        // The one above scales the damage by its own multiplier; the multiplier down here plays no
        // part, and `OnHit` down here passes on the unscaled number. Health is copied afterwards,
        // so both agree before anybody down here is told.
        parent->TakeDamage(damage, true);
        Health = parent->Health;
        if (Health > 0 || parent->InvokeOnHit_WhenDead) OnHit(damage);
        if (Health <= 0) OnDead();
        return;
    }
    const float dealt = damage * IncomingDamageMultiplier;
    // Stops at 0: with 10 left, a blow of 20 at a multiplier of 1 leaves 0, not -10, though
    // `OnHit` still gets 20.
    Health = std::max(Health - dealt, 0.f);
    const bool isDead = Health <= 0;
    if (!isDead || InvokeOnHit_WhenDead) OnHit(dealt);
    if (isDead) OnDead();
    if (sfx && !SelectorUtil::isNull(HitImpact))
        AudioPlayer::PlayAudio(HitImpact, Object()->Position(), 0.7f, Random::Range(0.9f, 1.1f), 1, 50);
}

Vec3 VyrnCombatTarget::AimPoint(const Collider& collider, Vec3 fromPosition) const {
    return SnapClosestPoint ? collider.ClosestPoint(fromPosition) : Object()->Position();
}

Vec3 VyrnCombatTarget::GetTarget(Vec3 fromPosition, float characterRadius) const {
    constexpr float Above = 0.01f;  // metres beside it within which he is above or below it
    if (!SnapClosestPoint) return Target();
    const std::vector<Ref<Collider>> colliders =
        IncludeChildColliders ? Object()->InChildren<Collider>() : Object()->GetAll<Collider>();
    Vec3 point = Object()->Position();
    float nearest = std::numeric_limits<float>::infinity();
    for (const Ref<Collider>& collider : colliders) {
        const Vec3 candidate = collider->ClosestPoint(fromPosition);
        const float distance = SquaredDistance(candidate, fromPosition);
        if (distance >= nearest) continue;
        nearest = distance;
        point = candidate;
    }
    // Moves the point outwards over the ground by his radius, so that his middle ends up beside
    // the surface: from x = 3 to a surface at x = 1 with radius 0.5 gives 1.5. Straight above or
    // below there is no such direction to normalise.
    const Vec3 aside = X0Z(fromPosition - point);
    if (colliders.empty() || SquaredLength(aside) <= Above * Above) return point;
    return point + Normalised(aside) * characterRadius;
}

// ---- to practise on ----

static void Paint(const SceneObject& object, Color color) {
    if (const Ref<MeshRenderer> shown = object.Get<MeshRenderer>(); shown && !shown->Materials.empty())
        shown->Materials.front()->Set(ShaderIds::_Color, color);
}

void VyrnCombatTarget::TestHit() {
    constexpr float Flash = 0.2f;  // seconds
    Paint(*Object(), {1, 0, 0, 1});
    CameraFeel::CameraShake("impact", "punch", 0);
    // Else the timer of an earlier hit would end this flash early.
    _testHit.Stop();
    _testHit = After(Flash, {this, &VyrnCombatTarget::TestHit_Reset});
}

void VyrnCombatTarget::TestHit_Reset() { Paint(*Object(), White); }

}  // namespace game
