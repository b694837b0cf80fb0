/*
 * Cuts holes into billboards and keeps them by place, not by object. The static boards list holds
 * the holes under a key in centimetres; a component is bound to a key and shapes its colliders
 * after whatever that key holds. CreateHole is the main path: it finds the board, adds a hole,
 * trims the oldest ones beyond the limit, rebuilds the colliders of bound components and publishes
 * the cracks to the registered manager. Trimming has to come before the last two, since it may
 * take a hole from another board.
 */
#include "game/destruction/BillboardDestruction.h"

#include "engine/core/Log.h"
#include "engine/physics/Physics.h"
#include "game/destruction/PropDestruction.h"
#include "game/destruction/SingleBuilding.h"
#include "game/destruction/props/AnimatedBillboard.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnLaserTarget.h"

#include <algorithm>
#include <cmath>

namespace game {

// ---- boards and their holes ----

BillboardDestruction::Board* BillboardDestruction::FindBoard(Int3 key) {
    const auto found = std::ranges::find(boards, key, &Board::Key);
    return found == boards.end() ? nullptr : &*found;
}

BillboardDestruction::Board& BillboardDestruction::GetOrCreateHoleList(Int3 key) {
    if (Board* const known = FindBoard(key)) return *known;
    // When three boards are known, a fourth pushes out the one listed longest, together with its
    // holes. The reference returned is good until boards changes again.
    if (boards.size() >= MaxBillboards) boards.erase(boards.begin());
    return boards.emplace_back(Board{key, {}});
}

void BillboardDestruction::TrimHoles() {
    const auto count = [] {
        size_t all = 0;
        for (const Board& board : boards) all += board.Holes.size();
        return all;
    };
    while (count() > MaxHoles) {
        // Holes are appended with a growing Sequence, so front() is the oldest of its board.
        // Boards without holes count as INT64_MAX and are not picked, because the loop runs while
        // there are more than MaxHoles holes somewhere. With holes 1 and 2 on one board and 3 and
        // 4 on two others, hole 1 goes.
        const auto oldest = std::ranges::min_element(boards, {}, [](const Board& board) {
            return board.Holes.empty() ? INT64_MAX : board.Holes.front().Sequence;
        });
        oldest->Holes.erase(oldest->Holes.begin());
        if (oldest->Holes.empty()) boards.erase(oldest);
    }
}

void BillboardDestruction::PublishCracks(float radius) {
    std::vector<HoleData> all;
    for (const Board& board : boards) all.insert(all.end(), board.Holes.begin(), board.Holes.end());
    std::ranges::sort(all, std::greater(), &HoleData::Sequence);
    crackParams = {};
    crackCount = int(std::min(all.size(), MaxHoles));
    for (size_t i = 0; i < size_t(crackCount); ++i) crackParams[i] = Vec4(all[i].WorldPosition, all[i].YRotation);
    lastCrackRadius = radius;
    if (crackManager) crackManager->SetMaterialProperties(crackParams, crackCount, radius);
}

void BillboardDestruction::RegisterManager(const Ref<AnimatedBillboard>& manager) {
    if (!manager) return;
    crackManager = manager;
    manager->SetMaterialProperties(crackParams, crackCount, lastCrackRadius);
}

void BillboardDestruction::UnregisterManager(const Ref<AnimatedBillboard>& manager) {
    // A manager that has already been replaced must not take the new one with it.
    if (crackManager == manager) crackManager = {};
}

void BillboardDestruction::ResetStaticState() {
    boards.clear();
    enabledBillboards.clear();
    crackManager = {};
    crackParams = {};
    crackCount = 0;
    holeSequence = 0;
    lastCrackRadius = 1;
}

void BillboardDestruction::MendAll() {
    boards.clear();
    RefreshAllBillboards();
    PublishCracks(lastCrackRadius);
}

// ---- which board it is ----

void BillboardDestruction::OnEnabled() { enabledBillboards.push_back(this); }
void BillboardDestruction::OnDisabled() { std::erase(enabledBillboards, Ref<BillboardDestruction>(this)); }

void BillboardDestruction::OnStarted() {
    laserTarget = Object()->Get<VyrnLaserTarget>();
    if (laserTarget) laserTarget->OnProjectileHit.Add(this, &BillboardDestruction::TakeLaserDamage);
}

void BillboardDestruction::BindStaticInstance(Vec3 instancePosition) {
    constexpr float Centimetres = 100;
    if (!sourceCollider) sourceCollider = Object()->Get<BoxCollider>();
    const Vec3 place = instancePosition * Centimetres;
    const Int3 key{int(std::nearbyint(place.x)), int(std::nearbyint(place.y)), int(std::nearbyint(place.z))};
    // isBound is tested too, since the key starts at (0, 0, 0), which is also a real place. 12.344
    // m and 12.341 m both round to 1234, so such a small difference does not rebuild the
    // colliders.
    if (isBound && *boundKey == key) return;
    boundKey = key;
    isBound = true;
    RefreshBinding();
}

void BillboardDestruction::RefreshAllBillboards() {
    for (const Ref<BillboardDestruction>& board : enabledBillboards)
        if (board && board->isBound) board->RefreshBinding();
}

void BillboardDestruction::RefreshBinding() {
    ClearHoleColliders();
    const Board* const board = FindBoard(boundKey);
    if (board && !board->Holes.empty())
        BuildHoleColliders(board->Holes);
    else if (sourceCollider)
        sourceCollider->SetEnabled(true);
}

// ---- being hit ----

void BillboardDestruction::TakeLaserDamage(Vec3 position, Vec3 normal, LaserType type) {
    using Type = LaserType;
    if (type != Type::Air && type != Type::Fire) CreateHole(position, normal, false);
}

void BillboardDestruction::CreateHole(Vec3 worldHitPosition, Vec3 worldNormal, bool checkBehind) {
    constexpr float EffectLasts = 3, NoWay = 1e-4f;
    if (!sourceCollider) sourceCollider = Object()->Get<BoxCollider>();
    if (!sourceCollider) return Log::Warning("a billboard without a box collider takes no holes: ", Object()->Name);
    if (!isBound) BindStaticInstance(Object()->Position());
    // Makes sure the entry exists, as the result of FindBoard is used below without a null test.
    GetOrCreateHoleList(boundKey);
    if (!SelectorUtil::isNull(holeVFX))
        SelectorSpawner::SpawnSelector(holeVFX, {worldHitPosition, LookRotation(worldNormal)}, EffectLasts);
    // A board that has its two holes gets no third; the hit goes to the prop as damage instead.
    if (FindBoard(boundKey)->Holes.size() >= HolesPerBillboard) {
        if (const Ref<PropDestruction> prop = Object()->Get<PropDestruction>())
            prop->DamageProp(worldHitPosition, prop->HitDamage, prop->UseHitCooldown);
        else
            Log::Warning("a billboard cannot break: ", Object()->Name);
        return;
    }
    // A normal shorter than 0.01 gives no usable direction, so the board's own forward stands in.
    const Vec3 way = SquaredLength(worldNormal) > NoWay ? Normalised(worldNormal) : Object()->Forward();
    const Vec3 place = checkBehind ? HoleIntoBuildingBehind(worldHitPosition, way) : worldHitPosition;
    // Looked up afresh, because a reference taken before HoleIntoBuildingBehind would dangle if
    // boards had changed meanwhile. atan2(x, z) is the turn about the vertical: (0, 0, 1) gives 0,
    // (1, 0, 0) gives a quarter turn.
    GetOrCreateHoleList(boundKey).Holes.push_back(
        {place, std::atan2(way.x, way.z) + crackRotationOffset, ++holeSequence});
    TrimHoles();
    RefreshAllBillboards();
    PublishCracks(crackRadius);
}

namespace {

struct BuildingHit {
    Ref<SingleBuilding> Building;
    Hit Where;
};

BuildingHit FindBuildingAlongRay(Vec3 from, Vec3 way) {
    constexpr float Reach = 5;
    std::vector<Hit> hits;
    Physics::CastRay(hits, from, way, Reach, DefaultLayers, Triggers::Ignored);
    for (const Hit& hit : hits)
        if (hit.Object->Tag() == GameConstants::BUILDING_TAG)
            if (const Ref<SingleBuilding> building = hit.Object->InParents<SingleBuilding>()) return {building, hit};
    return {};
}

}  // namespace

/// Where the board is hit; after a way through the building behind it, the place nearest to that.
Vec3 BillboardDestruction::HoleIntoBuildingBehind(Vec3 hit, Vec3 normal) const {
    // Moves the hit onto the middle plane of the board, so that the rays to both sides start from
    // the same depth and their distances can be compared.
    const SceneObject& board = *sourceCollider->Object();
    Vec3 middle = board.ToLocal(hit);
    middle[ThinAxis()] = sourceCollider->Center()[ThinAxis()];
    const Vec3 from = board.ToWorld(middle);
    const BuildingHit ahead = FindBuildingAlongRay(from, normal), behind = FindBuildingAlongRay(from, -normal);
    const bool isAhead = ahead.Building && (!behind.Building || ahead.Where.Distance <= behind.Where.Distance);
    const BuildingHit& nearest = isAhead ? ahead : behind;
    const Ref<VyrnState> hero = VyrnState::TryGetInstance();
    if (!nearest.Building || !hero || !hero->vyrn ||
        !hero->vyrn->Interaction.MakeBuidlingHole_FromVyrn(nearest.Building, nearest.Where.Point, nearest.Where.Normal))
        return hit;
    return sourceCollider->ClosestPoint(SingleBuilding::LAST_HOLE_BLOCK_START);
}

// ---- colliders around holes ----

int BillboardDestruction::ThinAxis() const {
    const Vec3 size = sourceCollider->Size();
    // A size of (8, 4, 0.2) gives 2. On a tie the lower axis wins, so a cube gives 0.
    return size.x <= size.z && size.x <= size.y ? 0 : size.y <= size.z && size.x >= size.y ? 1 : 2;
}

void BillboardDestruction::ClearHoleColliders() {
    while (!holeColliders->empty()) {
        if (const Ref<BoxCollider> last = holeColliders->back()) {
            // Switched off first, so that it blocks nothing even if the destroying takes effect
            // later.
            last->SetEnabled(false);
            Destroy(Ref<Component>(last));
        }
        holeColliders->pop_back();
    }
}

/// The board is cut along all edges of all holes; what lies in none of them stays solid.
void BillboardDestruction::BuildHoleColliders(const std::vector<HoleData>& holes) {
    constexpr float Thinnest = 0.001f, LeastScale = 0.0001f;
    if (!sourceCollider) return;
    ClearHoleColliders();
    const SceneObject& board = *sourceCollider->Object();
    const Vec3 center = sourceCollider->Center(), size = sourceCollider->Size();
    const int thin = ThinAxis(), a = thin == 0 ? 2 : 0, b = thin == 1 ? 2 : 1;
    const Vec2 low = Vec2(center[a] - size[a] / 2, center[b] - size[b] / 2), high = low + Vec2(size[a], size[b]);
    Vec2 half = holeSize / 2.f;
    // Half sizes in metres are brought into the board's local units: a 2 m hole at scale 4 has a
    // half of 0.25. LeastScale keeps a flattened board from dividing by zero.
    if (holeSizeIsWorldSpace) {
        const Vec3 scale = glm::max(glm::abs(board.WorldScale()), Vec3(LeastScale));
        half /= Vec2(scale[a], scale[b]);
    }
    std::vector<LocalHole> cuts;
    std::vector<float> alongA{low.x, high.x}, alongB{low.y, high.y};
    for (const HoleData& hole : holes) {
        const Vec3 place = board.ToLocal(hole.WorldPosition);
        const Vec2 middle(place[a], place[b]);
        // Clamped to the board; a hole that lies wholly outside becomes a cut without width, which
        // holds no cell.
        const LocalHole& cut =
            cuts.emplace_back(LocalHole{glm::clamp(middle - half, low, high), glm::clamp(middle + half, low, high)});
        alongA.insert(alongA.end(), {cut.Min.x, cut.Max.x});
        alongB.insert(alongB.end(), {cut.Min.y, cut.Max.y});
    }
    std::ranges::sort(alongA);
    std::ranges::sort(alongB);
    // A board of 8 by 4 with a 2 by 2 hole in its centre has the edges -4, -1, 1, 4 and -2, -1, 1,
    // 2. That makes 9 cells, of which the middle one is left out and 8 become colliders.
    for (size_t i = 0; i + 1 < alongA.size(); ++i)
        for (size_t k = 0; k + 1 < alongB.size(); ++k) {
            const Vec2 from(alongA[i], alongB[k]), to(alongA[i + 1], alongB[k + 1]), middle = (from + to) / 2.f;
            const auto holds = [&](const LocalHole& cut) {
                return glm::all(glm::greaterThan(middle, cut.Min)) && glm::all(glm::lessThan(middle, cut.Max));
            };
            // The edges of the cuts are grid lines, so the middle of a cell tells for the whole
            // cell. Equal edges give cells of no width, which fall out through Thinnest.
            if (glm::any(glm::lessThanEqual(to - from, Vec2(Thinnest))) || std::ranges::any_of(cuts, holds)) continue;
            Vec3 cellCenter = center, cellSize = size;
            cellCenter[a] = middle.x, cellCenter[b] = middle.y;
            cellSize[a] = to.x - from.x, cellSize[b] = to.y - from.y;
            const Ref<BoxCollider> cell = sourceCollider->Object()->Add<BoxCollider>();
            cell->SetCenter(cellCenter);
            cell->SetSize(cellSize);
            cell->SetTrigger(sourceCollider->IsTrigger());
            cell->SetMaterial(sourceCollider->Material());
            holeColliders->push_back(cell);
        }
    sourceCollider->SetEnabled(false);
}

}  // namespace game
