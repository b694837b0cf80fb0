/*
 * Steers, arms and draws the bodies of one swarm, and shows the kills still owed as the health of
 * a single boss. It fills in hooks of `Swarm`: `PlaceOf` says where a larva belongs, `Act` runs
 * its warning and its shot, and a kill lowers the bar. What differs between larvae lies in their
 * `Member`. The bar goes with the last kill that is owed, or with the bunch if that comes first.
 */
#include "game/enemies/LarvaBunch.h"

#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "engine/render/InstancedBatch.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/tables/Layers.h"

namespace game {

LarvaBunch::LarvaBunch() {
    SpawnInterval = 0.15f;
    MaxCount = 40;
    TargetCount = 200;
    MoveSpeed = 8;
    MoveSpeedMultiplier = {0.8f, 1.2f};
    Acceleration = 25;
    TurnSpeed = 540;
    InnerRadius = 10, OuterRadius = 20;
    VerticalOffsetRange = {-3, 3};
    MaxProjectileCount = 40;
    ProjectileLimitRetryDelay = 0.25f;
    ProjectileCooldown = {1.5f, 3};
    GlobalProjectileCooldown = {0.5f, 2};
    ProjectileRange = 30;
    ProjectileSpawnHeight = ProjectileForwardOffset = 0.5f;
}

Swarm::Kind LarvaBunch::What() const {
    return {AlienPrefab,       AlienProjectile, AlienIdleSFX, AlienProjectileSFX,
            AlienIdleCooldown, {1, 1},          AlienRadius,  _fired};
}

void LarvaBunch::OnStarted() {
    BeginSpawning();
    if (TargetCount > 0) HealthBar.Create(this);
    ShowHealth(false);
}

void LarvaBunch::OnDestroyed() {
    Clear();
    HealthBar.Destroy();
}

void LarvaBunch::ShowHealth(bool shake) {
    // With 50 of 200 killed the bar shows 0.75. A `TargetCount` below 1 gives 0 instead of a
    // division by zero.
    HealthBar.SetFill(TargetCount < 1 ? 0 : 1 - float(KilledCount()) / float(TargetCount), shake);
    if (TargetCount > 0 && KilledCount() >= TargetCount) HealthBar.Destroy();
}

/// Nobody could see or hit it there, and the fight would not end.
static bool IsBehindWalls(Vec3 place, Vec3 target) {
    constexpr LayerMask Walls = 1u << Layers::Building;
    const Vec3 way = place - target;
    // A larva exactly at the target has no direction to cast along and counts as visible. The ray
    // ends at its place, so houses behind it don't matter.
    return way != Vec3(0) && Physics::CastRay(target, way, glm::length(way), Walls, Triggers::Ignored);
}

Vec3 LarvaBunch::PlaceOf(Member& larva, Vec3 target) const {
    const float height = FollowTargetY ? target.y + TargetHeightOffset + larva.HeightOffset : larva.SpawnY;
    const Vec3 place{target.x + larva.RingOffset.x, height, target.z + larva.RingOffset.z};
    // At most one ray a second for each larva.
    if (Time::Now() >= larva.NextRepositionTime) {
        constexpr double Pause = 1;  // seconds
        larva.NextRepositionTime = Time::Now() + Pause;
        if (IsBehindWalls(place, target)) TakePlace(larva);
    }
    // This was worked out before `TakePlace`, so a new ring offset counts only from the next call.
    return place;
}

// Unless they follow the target's height, the difference in height is dropped.
Vec3 LarvaBunch::Counted(Vec3 way) const { return FollowTargetY ? way : X0Z(way); }

void LarvaBunch::Act(Member& larva) {
    if (larva.IsFiring) {
        if ((larva.ClipTime += Time::Delta()) < WarningTime) return;
        larva.IsFiring = false;
        Fire(larva);
    } else if (MayFire(larva)) {
        if (WarningTime <= 0) return Fire(larva);
        larva.IsFiring = true;
        // Set before the early return below: without a warning effect the shot still waits for
        // `WarningTime`.
        larva.ClipTime = 0;
        if (SelectorUtil::isNull(AlienWarningVFX)) return;
        if (const Ref<SceneObject> light = SelectorSpawner::SpawnChildSelector(larva.Proxy, AlienWarningVFX))
            Destroy(light, WarningTime);
    }
}

void LarvaBunch::ShowDeath(const Member& larva) const {
    if (SelectorUtil::isNull(AlienDeadVFX)) return;
    // The proxy may already be gone; then the effect appears at the bunch itself.
    const Pose place = larva.Proxy ? larva.Proxy->Pose() : Pose{Object()->Position(), NoRotation};
    SelectorSpawner::SpawnSelector(AlienDeadVFX, place);
}

void LarvaBunch::OnLateFrame() {
    _matrices->clear();
    for (const Member& larva : Members())
        if (larva.Proxy && !larva.IsKilled) _matrices->push_back(Shown(larva));
    DrawInstances(*_matrices, {.Mesh = AlienMesh,
                               .Material = AlienMaterial,
                               .Layer = Object()->Layer(),
                               .CastShadows = ShadowCasting,
                               .ReceiveShadows = ReceiveShadows});
}

}  // namespace game
