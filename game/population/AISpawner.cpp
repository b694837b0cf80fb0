/*
 * Keeps one kind of city life around a moving centre. Tick first clears away what is too far or
 * has fallen and ranks who is near, then, at a slower beat of its own, refreshes the chunks around
 * and starts the spawn routines. These pick a chunk, try its points against distance, overlap,
 * exclusion zones, ground and collision, and hand a good one to OnSpawned. Whatever that returns
 * joins _spawned, which cleanup, overlap tests and zones all work on. Initialize must run before
 * Tick, since it supplies the runner and the selectors.
 */
#include "game/population/AISpawner.h"

#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/render/Camera.h"
#include "game/city/grid/TavroChunksGlobal.h"
#include "game/city/levels/TavroLODManager.h"
#include "game/foundation/tables/GameConstants.h"

#include <limits>

namespace game {

namespace {

constexpr float FarFromGround = 10;
constexpr int MostFailures = 10;  ///< In a row, until a routine gives up for the moment.
constexpr float Straight = 0.7f;  ///< Cosine between two pieces of a path; below it is a corner.

/// Long lists are walked in leaps, so that neighbours in time are none in the street.
int StepThrough(size_t count) { return count > 10 ? 7 : 1; }

}  // namespace

void AISpawner::Initialize(Ref<SceneObject> runner, Ref<Camera> camera, EntitySelector selector,
                           PointEntitySelector pointSelector) {
    _runner = std::move(runner);
    _camera = camera ? camera->Object() : nullptr;
    _selector = selector;
    _pointSelector = pointSelector;
    // The size is fixed here, so FilterNearestListCount must be set before; a negative one gives
    // an empty list.
    NearestTransformList.resize(size_t(std::max(FilterNearestListCount, 0)));
    _nearestDistances.resize(NearestTransformList.size());
    // The listener only hears later changes, hence the direct call after it for the distance that
    // holds now.
    TavroLODManager::OnLODRecalculate.Add(this, &AISpawner::RefreshFadeDistance);
    RefreshFadeDistance();
}

void AISpawner::RefreshFadeDistance() {
    if (LODProfile) _despawnDistanceSq = LODProfile->MaxDistance * LODProfile->MaxDistance;
}

void AISpawner::Tick(Vec3 centerPosition, Vec3 cameraForward, float deltaTime) {
    // The routines run between ticks and measure their distances from this centre in IsInReach.
    _lastCenter = centerPosition;
    _cleanupTimer += deltaTime;
    if (_cleanupTimer >= CleanupUpdateInterval) {
        _cleanupTimer = 0;
        CleanupSpawns(centerPosition, cameraForward);
    }
    // Cleanup has already run by now, so the street still empties while spawning is stopped.
    if (StopSpawning || IsGloballyExcluded()) return;
    _spawnTimer += deltaTime;
    if (_spawnTimer < UpdateInterval) return;
    _spawnTimer = 0;
    RefreshChunkRing(centerPosition);
    // The handle keeps a second routine from starting beside a running one. A routine that has
    // given up is started afresh here after the next interval.
    if (!_waypointRoutine && !ReachedMaxCount()) _runner->StartRoutine(_waypointRoutine, WaypointSpawnRoutine());
    if (_pointSelector && !_pointRoutine && !ReachedMaxCount())
        _runner->StartRoutine(_pointRoutine, PointSpawnRoutine());
}

// ---- who goes, who is near ----

void AISpawner::CleanupSpawns(Vec3 center, Vec3 cameraForward) {
    // Only the count is reset: entries of NearestTransformList beyond it are left from earlier
    // rounds and must not be read.
    CurrentFilterNearestListCount = 0;
    _nearest = _mostAhead = nullptr;
    // Starting at 0 rather than at the lowest float leaves out whoever is beside or behind the
    // camera.
    float best = std::numeric_limits<float>::max(), bestAhead = 0;
    // Backwards, because RemoveSpawnAt moves the last entry into the gap. Of five, removing index
    // 2 brings index 4 there, which has already been judged; going forwards would skip it.
    for (size_t i = _spawned.size(); i-- > 0;) {
        const Ref<SceneObject> spawn = _spawned[i];
        if (!spawn) {
            RemoveSpawnAt(i);
            continue;
        }
        const Vec3 way = spawn->Position() - center;
        const float distance = SquaredLength(way);
        // Those kept alive are spared both limits, the distance and the fall below the world.
        if (!_keptAlive.contains(spawn) &&
            (distance > _despawnDistanceSq || spawn->Position().y < GameConstants::OUTOFBOUND_Y_LOW)) {
            OnDestroyInstance(spawn);
            RemoveSpawnAt(i);
            continue;
        }
        if (!UseNearFilter || IsNearFilterSkipped(spawn)) continue;
        const float ahead = glm::dot(Normalised(way), cameraForward);
        if (distance <= NearestCenterDistance * NearestCenterDistance && ahead > bestAhead) {
            bestAhead = ahead;
            _mostAhead = spawn;
        }
        if (distance < best) {
            best = distance;
            _nearest = spawn;
        }
        InsertNearest(spawn, distance);
    }
}

/// The last one takes its place.
void AISpawner::RemoveSpawnAt(size_t index) {
    if (_spawned[index]) {
        _keptAlive.erase(_spawned[index]);
        _notNear.erase(_spawned[index]);
    } else {
        // A reference that has gone null can't be looked up by its object any more, so both sets
        // are swept for all dead ones.
        for (RefSet<SceneObject>* set : {&_keptAlive, &_notNear})
            std::erase_if(*set, [](const Ref<SceneObject>& one) { return !one; });
    }
    _spawned[index] = _spawned.back();
    _spawned.pop_back();
}

void AISpawner::InsertNearest(const Ref<SceneObject>& spawn, float squaredDistance) {
    // Insertion into a sorted list of fixed length. With room for three and 4, 9, 25 in it, a 5
    // goes to index 1, moves 9 along and pushes 25 out.
    size_t place = 0, count = size_t(CurrentFilterNearestListCount);
    while (place < count && _nearestDistances[place] <= squaredDistance) ++place;
    // The list is full of nearer ones, or has no room at all.
    if (place == NearestTransformList.size()) return;
    if (count < NearestTransformList.size()) count = size_t(++CurrentFilterNearestListCount);
    for (size_t i = count - 1; i > place; --i) {
        NearestTransformList[i] = NearestTransformList[i - 1];
        _nearestDistances[i] = _nearestDistances[i - 1];
    }
    NearestTransformList[place] = spawn;
    _nearestDistances[place] = squaredDistance;
}

void AISpawner::AddManualSpawned(const Ref<SceneObject>& go, bool skipAutoDestroy, bool skipNearFilter) {
    if (!go) return;
    _spawned.push_back(go);
    if (skipAutoDestroy) SkipAutoDestroy(go);
    if (skipNearFilter) SkipNearFilter(go);
}

void AISpawner::Remove(const Ref<SceneObject>& spawn) {
    if (!spawn) return;
    std::erase(_spawned, spawn);
    _keptAlive.erase(spawn);
    _notNear.erase(spawn);
}

// ---- where nobody may come ----

void AISpawner::RegisterExclusion(const Ref<AIRuntimeRadius>& zone) {
    if (zone && std::ranges::find(_exclusions, zone) == _exclusions.end()) _exclusions.push_back(zone);
}
bool AISpawner::IsGloballyExcluded() {
    // Must come before the test, which reads through each zone and would meet those that are gone.
    std::erase(_exclusions, nullptr);
    return std::ranges::any_of(_exclusions, [](const Ref<AIRuntimeRadius>& zone) { return zone->Global; });
}
bool AISpawner::IsInsideExclusion(Vec3 position) {
    std::erase(_exclusions, nullptr);
    return std::ranges::any_of(_exclusions, [&](const Ref<AIRuntimeRadius>& zone) { return zone->Contains(position); });
}

int AISpawner::RemoveSpawnsInsideRadius(const Ref<AIRuntimeRadius>& zone) {
    int count = 0;
    if (!zone) return count;
    // Dead entries are dropped on the way but not counted. Those kept alive get no exception here,
    // unlike in CleanupSpawns.
    for (size_t i = _spawned.size(); i-- > 0;) {
        if (_spawned[i]) {
            if (!zone->Contains(_spawned[i]->Position())) continue;
            OnDestroyInstance(_spawned[i]);
            ++count;
        }
        RemoveSpawnAt(i);
    }
    return count;
}

// ---- places ----

/// The chunks around the centre that have paths or places for its kind. The one of the centre counts twice.
void AISpawner::RefreshChunkRing(Vec3 center) {
    const Int2 cell = TavroChunksGlobal::WorldToGridIndex(center);
    // The list is rebuilt only when the centre enters another cell. Without an instance _lastCell
    // stays as it was, so the next round tries again.
    if (cell == _lastCell || !TavroChunksGlobal::Instance()) return;
    _lastCell = cell;
    _chunks.clear();
    for (const Int2& index : TavroChunksGlobal::GetChunksInRing(cell, 0, ChunkRing, true)) {
        const Ref<SingleChunk> chunk = TavroChunksGlobal::GetChunkAt(index);
        if (!chunk) continue;
        const bool hasPaths = (*chunk.*_selector).Available;
        // One kind is enough to get in, so a routine may pick a chunk that has nothing for it; it
        // counts that as a failure and goes on.
        if (hasPaths || (_pointSelector && (*chunk.*_pointSelector).Available)) _chunks.push_back(chunk);
    }
}

Ref<SingleChunk> AISpawner::PickSpawnChunk() {
    constexpr int Draws = 5;
    if (_chunks.empty()) return nullptr;
    Ref<SingleChunk> chunk;
    // Five draws for a chunk not used lately. If all fail the last one is taken anyway, so a
    // single chunk still works.
    for (int i = 0; i < Draws; ++i) {
        chunk = _chunks[size_t(Random::Range(0, int(_chunks.size())))];
        if (std::ranges::find(_chunkHistory, chunk) == _chunkHistory.end()) break;
    }
    _chunkHistory.push_back(chunk);
    if (int(_chunkHistory.size()) > ChunkHistorySize) _chunkHistory.erase(_chunkHistory.begin());
    return chunk;
}

bool AISpawner::IsInReach(Vec3 place) const {
    const float distance = SquaredDistance(place, _lastCenter);
    // The outer limit is the one CleanupSpawns removes at, so nobody is placed where the next
    // cleanup would take him away.
    return distance > DontSpawnRadius * DontSpawnRadius && distance < _despawnDistanceSq;
}

bool AISpawner::OverlapsOtherSpawn(Vec3 place) const {
    return std::ranges::any_of(_spawned, [&](const Ref<SceneObject>& spawn) {
        return spawn && SquaredDistance(spawn->Position(), place) < OverlapRadius * OverlapRadius;
    });
}

std::optional<Vec3> AISpawner::ValidateSpawnPoint(Vec3 place) {
    if (IsInsideExclusion(place)) return {};
    if (AreaMask != 0) {
        const std::optional<Vec3> ground = Navigation::NearestPoint(place, FarFromGround, AreaMask);
        // Asked a second time because the nearest ground may lie up to 10 metres off, inside a
        // zone the first place was clear of.
        if (!ground || IsInsideExclusion(*ground)) return {};
        place = *ground;
    }
    // The sphere is lifted by its own radius to rest on the place: with a radius of 1 its centre
    // is 1 metre up and the ground itself is only touched.
    if (UseCheckCollision && !Physics::IsFree(place + Up * CheckRadius, CheckRadius, CollisionCheckMask)) return {};
    return place;
}

void AISpawner::SpawnAt(Vec3 place, Vec3 direction, const Ref<TavroWaypoint>& path) {
    if (!OnSpawned) return;
    if (const Ref<SceneObject> spawn = OnSpawned(place, direction, path)) _spawned.push_back(spawn);
}

/// Where the path goes on from one of its points. The next one may lie in another chunk.
static Vec3 WayAlong(const TavroWaypoint& path, Vec3 point) {
    // The modulo leads from the last point back to the first.
    const int here = path.GetCurrentPathIndex(point, false), next = (here + 1) % path.TotalWaypoints();
    return Normalised(path.GetPath(next) - path.GetPath(here));
}

// ---- routines; each tries one chunk a frame ----

Routine AISpawner::WaypointSpawnRoutine() {
    std::vector<Vec3> points;
    // Ends at the eleventh failure in a row; one success starts the count again. The other
    // conditions are read each round because they may change while the routine sleeps.
    for (int failures = 0; failures <= MostFailures && !StopSpawning && !ReachedMaxCount();) {
        Ref<TavroWaypoint> path;
        points.clear();
        if (const Ref<SingleChunk> chunk = PickSpawnChunk())
            if (const TavroWaypoint::WaypointEntity& ways = *chunk.*_selector; ways.Count() > 0) {
                const int which = Random::Range(0, ways.Count());
                path = ways.Waypoints[size_t(which)];
                // Copied, because the search below may sleep for several frames when chunk is
                // already out of scope.
                points = ways.GetPathGroup(which).points;
            }

        bool spawns = false;
        int checks = 0;
        const size_t count = points.size(), start = size_t(Random::Range(0, int(count)));
        for (size_t i = 0; i < count && !spawns; ++i) {
            // Of 20 points starting at 3, the leaps of 7 give 3, 10, 17 and then 24 % 20 = 4.
            const size_t at = (start + i * size_t(StepThrough(count))) % count;
            // The neighbours are those in the path, not in the leaps, as the bend is measured at
            // this very point. A right angle gives 0 and is skipped; up to about 45 degrees
            // passes.
            const Vec3 place = points[at], next = points[(at + 1) % count], before = points[(at + count - 1) % count];
            if (DontSpawnOnCorner && glm::dot(Normalised(place - before), Normalised(next - place)) < Straight)
                continue;
            if (!IsInReach(place) || (CheckOtherSpawnOverlap && OverlapsOtherSpawn(place))) continue;
            if (IsGoodPlace && !IsGoodPlace(place)) continue;
            // Only places that come this far count towards ChecksPerFrame, since the ground and
            // collision queries are made here; the tests above are plain arithmetic or the
            // caller's own.
            if (const std::optional<Vec3> found = ValidateSpawnPoint(place)) {
                spawns = true;
                // The direction is looked up from the path's own point, as the found place may
                // have been moved off it.
                SpawnAt(*found, WayAlong(*path, place), path);
            } else if (++checks >= ChecksPerFrame) {
                checks = 0;
                co_await NextFrame();
            }
        }
        failures = spawns ? 0 : failures + 1;
        // Waits after a success too, so one routine places at most one spawn a frame.
        if (failures <= MostFailures) co_await NextFrame();
    }
}

Routine AISpawner::PointSpawnRoutine() {
    std::vector<Pose> points;
    for (int failures = 0; failures <= MostFailures && !StopSpawning && !ReachedMaxCount();) {
        points.clear();
        if (const Ref<SingleChunk> chunk = PickSpawnChunk()) points = (*chunk.*_pointSelector).Point;

        bool spawns = false;
        int checks = 0;
        const size_t count = points.size(), start = size_t(Random::Range(0, int(count)));
        for (size_t i = 0; i < count && !spawns; ++i) {
            const Pose& point = points[(start + i * size_t(StepThrough(count))) % count];
            // Points have to lie ahead of the camera, which is read anew after each sleep. Whoever
            // passes a point selector to Initialize must therefore pass a camera as well.
            if (glm::dot(_camera->Forward(), point.Position - _camera->Position()) <= 0) continue;
            if (!IsInReach(point.Position) ||
                (AlsoCheckPointSpawnOverlap && CheckOtherSpawnOverlap && OverlapsOtherSpawn(point.Position)))
                continue;
            if (const std::optional<Vec3> found = ValidateSpawnPoint(point.Position)) {
                spawns = true;
                // A point has no path, so its own rotation gives the direction and OnSpawned gets
                // null for the path.
                SpawnAt(*found, point.Rotation * Forward, nullptr);
            } else if (++checks >= ChecksPerFrame) {
                checks = 0;
                co_await NextFrame();
            }
        }
        failures = spawns ? 0 : failures + 1;
        if (failures <= MostFailures) co_await NextFrame();
    }
}

}  // namespace game
