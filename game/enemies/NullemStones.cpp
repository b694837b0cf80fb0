// The golem's protection: stones of nullite around him.
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "game/enemies/Nullem.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/hero/fight/VyrnCombatTarget.h"

#include <algorithm>
#include <cmath>

namespace game {

bool Nullem::IsProtected() const {
    // A destroyed stone leaves an empty reference in the list, which must not count as protection.
    return std::ranges::any_of(stones, [](const Ref<SceneObject>& stone) { return bool(stone); });
}

void Nullem::SetProtected(bool isProtected) {
    TargetCombat->IncomingDamageMultiplier = isProtected ? protectedDamageMultiplier : baseDamageMultiplier;
}

void Nullem::StartProtection() {
    if (!isDead && enableNulliteStones && !SelectorUtil::isNull(nulliteStonePrefab))
        StartRoutine(protectionRoutine, Protect());
}

void Nullem::EndStones() {
    // Both routines stop before the flags are cleared. GrowStones, cut short, no longer reaches
    // the line that resets isSpawningStones, so it is done here.
    protectionRoutine.Stop();
    _growing.Stop();
    respawnPending = isSpawningStones = isSummoning = false;
    if (TargetCombat) SetProtected(false);
    // The list is emptied first, so whatever touches stones while they are being destroyed can't
    // disturb this loop.
    for (const Ref<SceneObject>& stone : std::exchange(stones, {}))
        if (stone) Destroy(stone);
}

/// He may attack while he waits; when the stones are due, they come first.
Routine Nullem::Protect() {
    co_await Seconds(nulliteRespawnDelay);
    while (!isDead) {
        // Without the test of isSpawningStones, the time before the first stone stands would pass
        // for all of them being broken.
        co_await Until([this] { return !isSpawningStones && !IsProtected(); });
        stones.clear();
        SetProtected(false);
        co_await Seconds(nulliteRespawnDelay);
        // He may have died during the wait, and the loop's own test came before it.
        if (isDead) co_return;
        respawnPending = true;
        co_await Until([this] { return !isActing && Time::Now() >= attackGateTime; });
        // Set before the attack starts, or the wait below would be over at once.
        // SpawnNulliteStones clears it.
        isSummoning = true;
        StartAttack(agroState);
        co_await Until([this] { return !isSummoning && !isSpawningStones; });
    }
}

void Nullem::SpawnNulliteStones() {
    if (isDead) return;
    // Cleared even if no stones may grow, since Protect waits for isSummoning to end.
    isSummoning = respawnPending = false;
    if (!isSpawningStones && enableNulliteStones && !SelectorUtil::isNull(nulliteStonePrefab))
        StartRoutine(_growing, GrowStones());
}

Routine Nullem::GrowStones() {
    constexpr float EffectLasts = 7.5f;  // seconds
    isSpawningStones = true;
    OnNullemStoneErruct();
    stoneSpawnEffect = SelectorSpawner::SpawnSelector(nulliteSpawnEffect, Object()->Pose(), EffectLasts);
    // The two numbers may come in either order, and negative ones count as 0. Range leaves out its
    // upper end, hence the + 1: (3, 1) gives 1, 2 or 3 stones.
    const auto [fewest, most] = std::minmax({std::max(nulliteStoneCount.x, 0), std::max(nulliteStoneCount.y, 0)});
    const int count = Random::Range(fewest, most + 1);
    stoneSpawnQueue.clear();
    for (const Ref<Transform>& point : nulliteSpawnPoints)
        if (point && !std::ranges::count(stoneSpawnQueue, point)) stoneSpawnQueue.push_back(point);
    Random::Shuffle(stoneSpawnQueue);

    const auto [shortest, longest] = std::minmax({nulliteSpawnInterval.x, nulliteSpawnInterval.y});
    for (int i = 0; i < count && !isDead; ++i) {
        // The first stone comes at once; the interval lies between stones.
        if (i > 0) co_await Seconds(Random::Range(std::max(shortest, 0.f), std::max(longest, 0.f)));
        if (isDead) break;
        // A stone that finds no place is skipped, so fewer than count may grow.
        if (const std::optional<Vec3> place = PlaceOfStone()) GrowStone(*place);
    }
    isSpawningStones = false;
}

// Takes the prepared points first, from the back of the shuffled queue. When they are used up it
// tries random spots in a ring around him, and returns nothing if there is no ground beneath him
// or every try fails.
std::optional<Vec3> Nullem::PlaceOfStone() {
    while (!stoneSpawnQueue.empty()) {
        const Ref<Transform> point = stoneSpawnQueue.back();
        stoneSpawnQueue.pop_back();
        if (point) return point->Position();
    }
    constexpr int Tries = 12;
    constexpr float High = 2.5f;  // metres: half a stone
    const auto [near, far] = std::minmax({nulliteSpawnRadius.x, nulliteSpawnRadius.y});
    const float least = std::max(near, 0.f);
    const Vec3 here = Object()->Position();
    // A hill is solid only while the hero is near. Below it nobody could ever break them.
    if (!Physics::CastRay(here + Up * High, -Up, 2 * High, nulliteGroundMask, Triggers::Ignored)) return {};
    for (int i = 0; i < Tries; ++i) {
        // The root of an evenly drawn square spreads the stones evenly over the area. Between 2 m
        // and 4 m the squares run from 4 to 16; their middle, 10, gives 3.16 m and not 3, as the
        // outer part of the ring is larger.
        const float radius = std::sqrt(Random::Range(least * least, far * far));
        const Vec3 above =
            here + FromEuler(0, Random::Range(0.f, 360.f), 0) * Forward * radius + Up * nulliteGroundRayHeight;
        const Hit ground = Physics::CastRay(above, -Up, nulliteGroundRayDistance, nulliteGroundMask, Triggers::Ignored);
        if (!ground) continue;
        const Vec3 way = ground.Point - here;  // inside a stone head nobody could ever break it
        // This ray runs at half a stone's height, parallel to the line from him to the spot. If it
        // meets ground, a slope or wall is in between, and another spot is tried.
        if (!Physics::CastRay(here + Up * High, way, glm::length(way), nulliteGroundMask, Triggers::Ignored))
            return ground.Point;
    }
    return {};
}

void Nullem::GrowStone(Vec3 place) {
    const Ref<SceneObject> stone = SelectorSpawner::SpawnSelector(nulliteStonePrefab, {place, NoRotation});
    if (!stone) return;
    const Ref<VyrnCombatTarget> target = stone->FirstInChildren<VyrnCombatTarget>(true);
    // Such a stone could never report that it broke, and would protect him for good. It goes
    // before it enters the list.
    if (!target) {
        Log::Warning(stone->Name, " can't protect anybody: it has no VyrnCombatTarget");
        Destroy(stone);
        return;
    }
    stones.push_back(stone);
    target->OnDead.Add(this, [this, stone] { StoneBroke(stone); });
    // Protection begins with the first stone, while the others are still growing.
    SetProtected(true);
}

void Nullem::StoneBroke(const Ref<SceneObject>& stone) {
    std::erase(stones, stone);
    // Counted after the erase, so the damage multiplier returns to its base value with the last
    // stone.
    if (!isDead) SetProtected(IsProtected());
}

}  // namespace game
