/*
 * Maps grid places to chunks and splits the chunks into a near list, from a square around the
 * camera, and a far list from the others. `RecenterRing` rebuilds both lists when the centre has
 * moved to another place or when they were marked invalid, and otherwise leaves them alone. The
 * near ones must be collected first: they are stamped with the frame number, and the far pass
 * skips whatever bears that stamp. Searches for buildings go through the same map, place by place.
 */
#include "game/city/grid/TavroChunksGlobal.h"

#include "engine/core/Time.h"
#include "game/city/drawing/GPURendererManager.h"
#include "game/city/grid/TavroChunkLOD.h"
#include "game/destruction/SingleBuilding.h"
#include "game/foundation/tables/GlobalAssets.h"

#include <cmath>
#include <string>

namespace game {

namespace {

constexpr float Cell = TavroChunksGlobal::CELLSIZE;
constexpr float LookMargin = 0.2f;   // a direction across an axis doesn't count along it
constexpr float EdgeMargin = 0.45f;  // of a chunk's width

/// The chunk along one axis, or its neighbour for who stands near it and looks there.
int BiasedIndex(float place, float direction) {
    const float cells = place / Cell;
    const int cell = FloorToInt(cells);
    // Measured from the floor, so it runs from 0 to 1 below zero too. At 140 m the share is 0.93,
    // and looking along the axis with 0.5 gives chunk 1 instead of 0. Between 0.45 and 0.55
    // nothing moves the index.
    const float share = cells - std::floor(cells);
    if (direction < -LookMargin && share < EdgeMargin) return cell - 1;
    if (direction > LookMargin && share > 1 - EdgeMargin) return cell + 1;
    return cell;
}

// The larger of the two steps counts, so a ring is a square: 3 across and 1 down is distance 3.
int RingDistance(int dx, int dy) { return std::max(std::abs(dx), std::abs(dy)); }

/// Calls `visit` for each place whose distance from the centre lies between two, column by column.
template <class Visit>
void ForRing(Int2 center, int fromLevel, int toLevel, Visit visit) {
    // Levels 0 to 1 give nine places, 1 to 1 the eight around the centre.
    for (int dx = -toLevel; dx <= toLevel; ++dx)
        for (int dy = -toLevel; dy <= toLevel; ++dy)
            if (RingDistance(dx, dy) >= fromLevel) visit(center + Int2(dx, dy));
}

}  // namespace

// ---- places ----

Int2 TavroChunksGlobal::WorldToGridIndex(Vec3 position) {
    // Rounded down, not towards zero: -10 m belongs to chunk -1, while cutting off the fraction
    // would put it into chunk 0 with +10 m.
    return {FloorToInt(position.x / Cell), FloorToInt(position.z / Cell)};
}

Vec3 TavroChunksGlobal::GridIndexToWorldCenter(Int2 index) {
    // Index 0 has its middle at 75 m, index -1 at -75 m.
    return {(float(index.x) + 0.5f) * Cell, GROUND_LEVEL, (float(index.y) + 0.5f) * Cell};
}

std::vector<Int2> TavroChunksGlobal::GetChunksInRing(Int2 centerIndex, int fromLevel, int toLevel, bool includeCenter) {
    std::vector<Int2> found;
    if (includeCenter) found.push_back(centerIndex);
    ForRing(centerIndex, fromLevel, toLevel, [&](Int2 index) { found.push_back(index); });
    return found;
}

std::vector<Int2> TavroChunksGlobal::GetChunksInRing(Vec3 position, int fromLevel, int toLevel, bool includeCenter) {
    return GetChunksInRing(WorldToGridIndex(position), fromLevel, toLevel, includeCenter);
}

Int2 TavroChunksGlobal::GetBiasedCenterIndex(Vec3 position, Vec3 forward) {
    // Height is dropped before normalising, so a camera that looks steeply down still counts by
    // its direction over the ground.
    const Vec2 direction = Normalised(Vec2(forward.x, forward.z));
    return {BiasedIndex(position.x, direction.x), BiasedIndex(position.z, direction.y)};
}

// ---- chunks ----

Ref<SingleChunk> TavroChunksGlobal::GetOrCreateChunk(Int2 index) {
    if (const Ref<SingleChunk> known = GetChunk(index)) return known;
    const auto name = "chunk " + std::to_string(index.x) + " " + std::to_string(index.y);
    const Ref<SceneObject> object = NewObject(name, Object());
    object->SetPosition(GridIndexToWorldCenter(index));
    const Ref<SingleChunk> chunk = object->Add<SingleChunk>();
    (*_chunkMap)[index] = chunk;
    // Holds the same chunks as the map, in the order of their creation, for the passes that go
    // through all of them.
    _allChunks->push_back(chunk);
    return chunk;
}

Ref<SingleChunk> TavroChunksGlobal::GetChunk(Int2 index) const {
    // Finding adds nothing to the map, so places without a chunk can be asked for freely.
    const auto found = _chunkMap->find(index);
    return found == _chunkMap->end() ? nullptr : found->second;
}

Ref<SingleChunk> TavroChunksGlobal::GetChunkAt(Int2 index) {
    return Instance() ? Instance()->GetChunk(index) : nullptr;
}
Ref<SingleChunk> TavroChunksGlobal::GetChunkAt(Vec3 position) { return GetChunkAt(WorldToGridIndex(position)); }

// ---- levels ----

void TavroChunksGlobal::APPLY_LOD_PROFILE(const CHUNK_LOD_PROFILE& profile) {
    if (!Instance()) return;
    Instance()->LOD0 = profile.LOD0;
    Instance()->LOD1 = profile.LOD1;
    Instance()->CULL = profile.CULL;
    Instance()->MAX_LEVEL = profile.MAX_LEVEL;
    // Needs the new `MAX_LEVEL`, so it comes after the assignments; 10 levels reach 1500 m.
    Instance()->RecalculateMaxDist();
    Instance()->Recalculate_ChuckCollector();  // one sees it at once
}

void TavroChunksGlobal::RecalculateMaxDist(float) { MAX_DISTANCE = float(MAX_LEVEL * CELLSIZE); }

void TavroChunksGlobal::CullAll() {
    if (!Instance()) return;
    for (const Ref<SingleChunk>& chunk : Instance()->AllChunks()) chunk->Force_Cull();
}

void TavroChunksGlobal::Force_RefreshLOD() {
    for (const Ref<SingleChunk>& chunk : AllChunks()) chunk->Force_RefreshLOD();
}

void TavroChunksGlobal::ResetAllCull() {
    if (!Instance()) return;
    for (const Ref<SingleChunk>& chunk : Instance()->AllChunks())
        if (chunk) chunk->ResetCull();
}

bool TavroChunksGlobal::CullBuilding(const Ref<SceneObject>& building) {
    // The chunk follows from where the building stands now. No chunk there, or one that doesn't
    // own the building, both give false.
    const Ref<SingleChunk> chunk = GetChunkAt(building->Position());
    if (!chunk || !chunk->CullBuilding(building)) return false;
    chunk->Force_RefreshLOD();
    return true;
}

Ref<SingleBuilding> TavroChunksGlobal::BuildingOnWay(Vec3 from, Vec3 way, float& length) {
    Ref<SingleBuilding> first;
    // The number of rings is worked out once, before the visits shorten `length`: 400 m need 3
    // rings, which are 49 places.
    ForRing(WorldToGridIndex(from), 0, int(std::ceil(length / Cell)), [&](Int2 index) {
        const Ref<SingleChunk> chunk = GetChunkAt(index);
        if (!chunk) return;
        for (const Ref<SingleBuilding>& building : chunk->BuildingsData) {
            float enters, leaves;
            // Each hit shortens `length`, so a later one must be nearer: hits at 300, 120 and 200
            // m leave the one at 120. A box that the way enters behind its start is passed over.
            // Without a hit the result is none and `length` stays.
            if (!building || building->isDestroyed() || !building->RayBoxIntersection(from, way, enters, leaves) ||
                enters < 0 || enters >= length)
                continue;
            first = building;
            length = enters;
        }
    });
    return first;
}

void TavroChunksGlobal::WakeBuildingAhead(Vec3 from, Vec3 way, float reach) {
    const Ref<SingleBuilding> ahead = BuildingOnWay(from, way, reach);
    if (!ahead) return;
    const auto keepAwake = [](const SingleBuilding& building, bool awake) {
        if (const Ref<SingleChunk> chunk = building.FetchRelativeChunk())
            chunk->ShowAlwaysItself(building.Object(), awake);
    };
    // An instance is sure to exist here, because without one `GetChunkAt` finds no chunk and so no
    // building.
    Ref<SingleBuilding>& woken = Instance()->_woken;
    if (woken && woken != ahead && woken->Tunnels().empty()) keepAwake(*woken, false);  // holes keep theirs awake
    woken = ahead;
    keepAwake(*ahead, true);
}

Vec3 TavroChunksGlobal::WaypointCollision(const Ray& ray) {
    constexpr float Reach = 2000;
    const Hit hit = Physics::CastRay(ray.Origin, ray.Direction, Reach, GlobalAssets::MinimapWaypointMask);
    // The hit only says where on the map to look; the chunk then finds the ground below or above
    // that point.
    const Ref<SingleChunk> chunk = hit ? GetChunkAt(hit.Point) : nullptr;
    return chunk ? chunk->WaypointCollisionCheck(hit.Point) : Vec3(0);
}

// ---- near and far ----

void TavroChunksGlobal::ChunkList::Clear() {
    Chunks.clear();
    Boxes.clear();
}

void TavroChunksGlobal::ChunkList::Add(const Ref<SingleChunk>& chunk) {
    Chunks.push_back(chunk);
    // A copy: when a chunk's bounds change later, the jobs see it only after the lists are
    // rebuilt. Both lists must grow together, as index i means the same chunk in each.
    Boxes.push_back(chunk->bounds);
}

void TavroChunksGlobal::OnCreated() {
    if (const Ref<TavroChunksGlobal> former = Former()) Destroy(Ref<Component>(former));
    if (!Camera)
        if (const Ref<engine::Camera> main = engine::Camera::Main()) Camera = main->Object();
    LOD = Object()->Get<TavroChunkLOD>();
    // Goes to the static value that `GridIndexToWorldCenter` uses as the height of chunks.
    GROUND_LEVEL = GroundLevel;
    RecalculateMaxDist();
    GPURendererManager::OnLODBiasChanged.Add(this, &TavroChunksGlobal::RecalculateMaxDist);
    // The collecting stops at these same limits, so filling the lists never has to move them to
    // larger memory.
    for (auto* const chunks : {&*_nearbyChunks, &*_farChunks}) {
        const size_t room = chunks == &*_nearbyChunks ? MAX_CHUNK_MEMORY_LENGTH : MAX_FAR_CHUNK_MEMORY_LENGTH;
        chunks->Chunks.reserve(room);
        chunks->Boxes.reserve(room);
    }
}

void TavroChunksGlobal::OnEnabled() { ClearRings(); }
void TavroChunksGlobal::OnDisabled() { ClearRings(); }

void TavroChunksGlobal::ClearRings() {
    _nearbyChunks->Clear();
    _farChunks->Clear();
    // Without this, `RecenterRing` would return early for a camera still in the same place and
    // leave the lists empty.
    _areListsValid = false;
}

// Only marks the lists; the work is done in the next `RecenterRing`, so several calls before it
// cost one rebuild.
void TavroChunksGlobal::Recalculate_ChuckCollector() { _areListsValid = false; }

void TavroChunksGlobal::UpdateMe() { RecenterRing(); }

void TavroChunksGlobal::RecenterRing() {
    if (!Camera)
        if (const Ref<engine::Camera> main = engine::Camera::Main()) Camera = main->Object();
    const Int2 center = GetBiasedCenterIndex(Camera->Position(), Camera->Forward());
    // Makes a second call in the same frame cheap unless the centre has changed.
    if (_areListsValid && center == _lastCenter) return;
    _lastCenter = center;
    _areListsValid = true;
    CollectNearbyChunks(center, 0, MAX_LEVEL);
    CollectFarChunks();
}

// Takes the stamps off the former near chunks first. One that was near earlier in this frame and
// no longer is would otherwise be skipped by `CollectFarChunks` and stand in neither list.
void TavroChunksGlobal::CollectNearbyChunks(Int2 center, int fromLevel, int toLevel) {
    // After a cut this is the second time in a frame.
    for (const Ref<SingleChunk>& chunk : _nearbyChunks->Chunks)
        if (chunk) chunk->LastUpdatedFrame = -1;
    _nearbyChunks->Clear();
    ForRing(center, fromLevel, toLevel, [&](Int2 index) {
        // When the list is full, further chunks get no stamp and so pass to the far list.
        if (_nearbyChunks->Chunks.size() == MAX_CHUNK_MEMORY_LENGTH) return;
        const Ref<SingleChunk> chunk = GetChunk(index);
        if (!chunk) return;
        chunk->LastUpdatedFrame = int(Time::Frame());
        _nearbyChunks->Add(chunk);
    });
}

void TavroChunksGlobal::CollectFarChunks() {
    _farChunks->Clear();
    for (const Ref<SingleChunk>& chunk : AllChunks()) {
        if (chunk->LastUpdatedFrame == int(Time::Frame())) continue;
        // Keeps each far index within the flags of `TavroChunkLOD`, which have the same length.
        if (_farChunks->Chunks.size() == MAX_FAR_CHUNK_MEMORY_LENGTH) return;
        _farChunks->Add(chunk);
    }
}

}  // namespace game
