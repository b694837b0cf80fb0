/*
 * Moves a craft from point to point of a closed path, with bobbing, rolling and evasion on top,
 * and fades it in or out by the distance up to which its renderers show it. Each frame `OnFrame`
 * picks the target, bends the way by `Avoidance` and stores `velocity`, which the other craft read
 * through the shared `Registry` to foresee meetings. Enabling and disabling keep that list and the
 * LOD callbacks in step.
 */
#include "game/traffic/SpaceWheeler.h"

#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/Renderer.h"
#include "game/city/levels/TavroLODManager.h"
#include "game/foundation/tables/ShaderIds.h"
#include "game/traffic/Encounter.h"

#include <algorithm>
#include <cmath>

namespace game {

void SpaceWheeler::OnCreated() {
    renderers = Object()->InChildren<Renderer>(true);
    lodComponent = Object()->Get<LODComponent>();
    const auto parts = Object()->Children();
    if (parts.size() < 2) {
        Log::Error(Object()->Name, " has no two forms for near and far");
    } else {
        lod0Object = parts[0];
        lod1Object = parts[1];
    }
    // Spreads craft over 0 to 9.99 seconds, so that they do not bob in unison: slot 1234 gets
    // 2.34.
    phase = float(Slot().Index % 1000) * 0.01f;
    RefreshFadeDistance();
}

void SpaceWheeler::OnEnabled() {
    TavroLODManager::OnLODRecalculate.Add(this, &SpaceWheeler::RefreshFadeDistance);
    if (lodComponent) lodComponent->OnLODChanged = {this, &SpaceWheeler::ManageLOD};
    if (std::ranges::find(Registry, this) == Registry.end()) Registry.push_back(this);
}
void SpaceWheeler::OnDisabled() {
    TavroLODManager::OnLODRecalculate.Remove(this, &SpaceWheeler::RefreshFadeDistance);
    if (lodComponent) lodComponent->OnLODChanged = nullptr;
    std::erase(Registry, this);
}

void SpaceWheeler::SetWaypoint(const Ref<TavroWaypoint>& path, int target) {
    waypoint = path;
    targetIndex = path ? std::clamp(target, 0, std::max(path->TotalWaypoints() - 1, 0)) : 0;
}

void SpaceWheeler::ManageLOD(int level) {
    if (!lod0Object || !lod1Object) return;
    lod0Object->SetActive(level == 0);
    // Any level beyond 2 hides both forms.
    lod1Object->SetActive(level == 1 || level == 2);
}

// ---- appearing and going ----

void SpaceWheeler::ShowDistance(float metres) {
    for (const Ref<Renderer>& renderer : renderers) {
        // Starts from the renderer's present block, so its other properties survive.
        PropertyBlock block = renderer->Block();
        block.Set(ShaderIds::_FadeDistance, metres);
        renderer->SetBlock(block);
    }
}

void SpaceWheeler::RefreshFadeDistance() {
    const float distance = lodComponent ? lodComponent->BiasedMaxDistance() : 0;
    fullFadeDistance = distance > 0 ? distance : FadeDistance;
    ShowDistance(fullFadeDistance);
}

void SpaceWheeler::StartFade(bool fadeIn) {
    RefreshFadeDistance();
    // Must follow the refresh, which has just shown the full distance; otherwise a craft fading in
    // would be visible at once.
    ShowDistance(fadeIn ? 0 : fullFadeDistance);
    // This also calls off a fade-out, and with it the destruction at its end.
    fadeRoutine.Stop();
    StartRoutine(fadeRoutine, FadeRoutine(fadeIn));
}

Routine SpaceWheeler::FadeRoutine(bool fadeIn) {
    for (float time = 0; time < FadeDuration;) {
        co_await NextFrame();
        time += Time::Delta();
        const float share = Clamp01(time / FadeDuration);
        // With 300 m and 3 seconds, a craft fading in shows up to 100 m after one second.
        ShowDistance(fullFadeDistance * (fadeIn ? share : 1 - share));
    }
    if (!fadeIn) Destroy(Object());
}

// ---- on its way ----

void SpaceWheeler::OnFrame() {
    constexpr float Nowhere = 1e-4f;  // square metres
    if (!waypoint || !waypoint->isValid()) return;
    SceneObject& craft = *Object();
    Vec3 target = waypoint->GetPath(targetIndex);
    if (Distance(target, craft.Position()) <= ArrivalDistance) {
        targetIndex = (targetIndex + 1) % waypoint->TotalWaypoints();
        target = waypoint->GetPath(targetIndex);
    }
    // The remainder keeps the number small enough for a float to resolve single frames after hours
    // of play.
    const float now = float(std::fmod(Time::Now(), 1e4)) + *phase;
    const Vec3 to = target - craft.Position();
    if (SquaredLength(to) > Nowhere) {
        float speedFactor = 1;
        // `Avoidance` is at most 1 long, so at a strength above 1 it can outweigh the way to the
        // target.
        const Vec3 way = Normalised(Normalised(to) + Avoidance(speedFactor) * AvoidanceStrength);
        const float speed = FloatingSpeed * speedFactor;
        // Never steps farther than the distance left to the target.
        craft.SetPosition(craft.Position() + way * std::min(speed * Time::Delta(), glm::length(to)));
        velocity = way * speed;
        const Quat rolled = LookRotation(way) * AngleAxis(RollAmplitude * std::sin(now * FloatFrequency), Forward);
        craft.SetRotation(Slerp(craft.Rotation(), rolled, TurnSpeed * Time::Delta()));
    } else {
        velocity = Vec3(0);
    }
    const float bob = FloatAmplitude * std::sin(now * FloatFrequency);
    // The position already holds the last bob, so only the difference is added: from 0.3 to 0.35
    // the craft rises 0.05 m. Adding the whole bob would make it drift.
    craft.SetPosition(craft.Position() + Up * (bob - *lastBob));
    lastBob = bob;
}

Vec3 SpaceWheeler::Velocity() const {
    // A craft that stands still or has not moved yet still needs a direction for the comparisons
    // in `Avoidance`.
    return SquaredLength(velocity) > 0.001f ? velocity : Object()->Forward() * FloatingSpeed;
}

/// Away from where the nearest others will be. Who follows another one slows down.
Vec3 SpaceWheeler::Avoidance(float& speedFactor) const {
    constexpr float Least = 0.001f, SameWay = 0.5f;
    const Vec3 own = Velocity(), here = Object()->Position();
    const Encounter::Care care{AvoidanceDetectionRadius, MinimumSeparation, AvoidanceLookAhead};
    Vec3 sum{0};
    std::erase_if(Registry, [](const Ref<SpaceWheeler>& one) { return !one; });
    for (size_t i = Registry.size(); i-- > 0;) {
        const SpaceWheeler& other = *Registry[i];
        if (&other == this) continue;
        const Vec3 to = other.Object()->Position() - here, its = other.Velocity();
        const auto meets = Encounter::With(to, its - own, Object()->Forward(), care);
        if (!meets) continue;
        Vec3 away = -meets->Closest;
        // On a straight collision course there is no side to prefer. `to` is opposite for the two
        // craft, so they swerve to opposite sides.
        if (SquaredLength(away) < Least) away = glm::cross(to, Up);
        // One right above the other leaves no sideways product either; then the lower slot goes
        // left and the higher one right, which parts craft that face the same way.
        if (SquaredLength(away) < Least) away = Object()->Right() * (Slot().Index < other.Slot().Index ? -1.f : 1.f);
        sum += Normalised(away) * meets->Weight;
        // Slows only behind craft whose heading is within 60° of its own. At the default
        // multiplier a weight of 0.5 gives 1 - 0.5 · 0.75 = 0.625, and the strongest slowdown
        // wins.
        if (meets->Nears && meets->IsAhead && glm::dot(Normalised(own), Normalised(its)) > SameWay)
            speedFactor = std::min(speedFactor, 1 + meets->Weight * (FollowingSpeedMultiplier - 1));
    }
    // Only shortened, never stretched, so weak pushes stay weak.
    return glm::length(sum) > 1 ? Normalised(sum) : sum;
}

}  // namespace game
