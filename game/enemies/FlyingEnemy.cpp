/*
 * Lets an enemy float on `Pivot` at a height of its own, and shows or hides it by its fade
 * distance. In the late update a ray, cast at intervals, bounds the altitude, `Float` moves
 * towards the target within these bounds, and a glide from a temporary spawn point is laid over
 * the result, so the order of the three matters. `altitude` is the height without offset and sway;
 * `pivotTarget` hands the height on from `Float` to the glide. Fading writes one property block to
 * the renderers, and a finished fade-out destroys the object.
 */
#include "game/enemies/FlyingEnemy.h"

#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/navigation/NavAgent.h"
#include "game/city/levels/TavroLODManager.h"
#include "game/destruction/PropDestruction.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/tables/ShaderIds.h"
#include "game/people/NPCUtils.h"
#include "game/session/GameManager.h"

#include <limits>
#include <utility>

namespace game {

void FlyingEnemy::OnCreated() {
    GenericAgent::OnCreated();
    if (Agent) Agent->TurnsItself = AutoRotate;
    SetInstantAssend(Pivot->Position().y);
    pivotLocalStart = Pivot->LocalPosition();
    renderers = Object()->InChildren<Renderer>(true);
    lod = Object()->Get<LODComponent>();
}

void FlyingEnemy::OnEnabled() {
    GenericAgent::OnEnabled();
    TavroLODManager::OnLODRecalculate.Add(this, &FlyingEnemy::RefreshFadeDistance);
}
void FlyingEnemy::OnDisabled() {
    GenericAgent::OnDisabled();
    TavroLODManager::OnLODRecalculate.Remove(this, &FlyingEnemy::RefreshFadeDistance);
}

void FlyingEnemy::OnStarted() {
    RefreshFadeDistance();
    if (SelectorUtil::isNull(Marker)) return;
    marker = SelectorSpawner::SpawnChildSelector(Pivot, Marker);
    if (marker) GameManager::SetMarkerTarget(marker, Marked ? Marked : Pivot, MarkerOffset);
}

void FlyingEnemy::InvokeDead() {
    // The flag is set before `onDead` is raised, so a handler that calls this again raises
    // nothing.
    if (!std::exchange(IsDeadInvoked, true)) onDead();
}

Vec3 FlyingEnemy::ShootPoint(Vec3 targetDir, float shootRange) const {
    return NPCUtils::GenerateShootPoint(*Pivot, targetDir, shootRange);
}

// ---- where it is ----

void FlyingEnemy::SetDestination(Vec3 destination) {
    if (!isBusy && CanWalk()) Agent->SetDestination(destination);
}

void FlyingEnemy::SetTempSpawnPoint(Vec3 point) {
    Pivot->SetPosition(point);
    tempSpawnPoint = pivotTarget = point;
    SetInstantAssend(point.y);
    spawnBlend = 1;
}

void FlyingEnemy::LateUpdateMe() {
    collisionTimer -= Time::Delta();
    if (collisionTimer <= 0) {
        CheckVertical();
        collisionTimer = CollisionCheckInterval;
    }
    if (!isBusy) Float();
    if (spawnBlend > 0) GlideFromSpawnPoint();
}

/// Climbing it looks for a roof, else for a floor; as far as it will get until it looks again.
void FlyingEnemy::CheckVertical() {
    constexpr float Inside = 1;  // metres: what touches its body must not hide
    minAltitude = std::numeric_limits<float>::lowest();
    maxAltitude = std::numeric_limits<float>::max();
    // Share of the way that `Float` covers before the next look. With the defaults and a frame of
    // 0.02 s it is 4 * 0.07 = 0.28, so a target 10 m higher makes the ray 2 + 2.8 = 4.8 m long.
    const float untilThen = Clamp01(AssendSpeed * (CollisionCheckInterval + Time::Delta()));
    const float length = CollisionCheckDistance + std::abs(targetAltitude - altitude) * untilThen;
    const float up = altitude < targetAltitude ? 1.f : -1.f, clearance = CollisionOffset + SwayStrength;
    Vec3 from = Pivot->Position();
    from.y = altitude + PivotOffset - up * Inside;
    const Hit hit = Physics::CastRay(from, up * Up, length, layerMask);
    // Only the side looked at gets a bound; the other stays open. With the defaults a roof at 20 m
    // gives a highest altitude of 17 m: 2 m of distance and 1 m for the sway.
    if (hit) (up > 0 ? maxAltitude : minAltitude) = hit.Point.y - up * clearance;
}

void FlyingEnemy::Float() {
    const float allowed = std::max(minAltitude, std::min(targetAltitude, maxAltitude));
    altitude = Lerp(altitude, allowed, AssendSpeed * Time::Delta());
    swayPhase += Time::Delta() * SwaySpeed;
    pivotTarget = Pivot->Position();
    // The sway goes into the position and not into `altitude`, or it would add up from frame to
    // frame.
    pivotTarget.y = altitude + PivotOffset + std::sin(swayPhase) * SwayStrength;
    Pivot->SetPosition(pivotTarget);
}

void FlyingEnemy::GlideFromSpawnPoint() {
    const auto place = [this] {
        Vec3 own = Pivot->Parent()->ToWorld(pivotLocalStart);
        // The glide ends at the height that `Float` has set, not at that of the start; only x and
        // z come from `pivotLocalStart`.
        own.y = pivotTarget.y;
        Pivot->SetPosition(Lerp(own, tempSpawnPoint, spawnBlend));
    };
    place();
    spawnBlend -= 0.5f * Time::Delta();
    if (spawnBlend <= 0) place();  // it has arrived, to the millimetre
}

// ---- how far one sees it ----

void FlyingEnemy::ApplyFadeDistance(float distance) {
    MPB.Set(ShaderIds::_FadeDistance, distance);
    if (renderers.empty()) return;
    if (const auto prop = Object()->Get<PropDestruction>()) prop->SetInternalBlock(MPB);
    for (const Ref<Renderer>& renderer : renderers)
        if (renderer) renderer->SetBlock(MPB);
}

void FlyingEnemy::RefreshFadeDistance() {
    if (!lod || !lod->lodProfile) return;
    fadeDistance = lod->lodProfile->FADE_DISTANCE();
    ApplyFadeDistance(fadeDistance);
}

void FlyingEnemy::StartFade(bool fadeIn) {
    constexpr float Lasts = 3;  // seconds
    ApplyFadeDistance(fadeIn ? 0 : fadeDistance);
    // An earlier fade must not go on writing distances, nor a stopped fade-out come to its
    // `Destroy`.
    fadeRoutine.Stop();
    StartRoutine(fadeRoutine, FadeRoutine(fadeIn, Lasts));
}

Routine FlyingEnemy::FadeRoutine(bool fadeIn, float duration) {
    const float from = fadeIn ? 0 : fadeDistance, to = fadeIn ? fadeDistance : 0;
    for (float elapsed = 0; elapsed < duration;) {
        elapsed += Time::Delta();
        ApplyFadeDistance(Lerp(from, to, elapsed / duration));
        co_await NextFrame();
    }
    if (!fadeIn) Destroy(Object());
}

}  // namespace game
