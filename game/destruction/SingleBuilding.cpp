/*
 * Lets a building be pierced by straight tunnels, worn down and brought to collapse. The box is
 * divided into cells in the building's own space; a struck point and wall normal are snapped to an
 * axis, and a tunnel one cell wide is cut from one side to the other. The list of tunnels is what
 * counts: wall colliders and the crown's mesh are rebuilt from it after each change, while the
 * plate that closes a tunnel's far end belongs to the tunnel. Rays run outward from the struck
 * face, so cells along them are listed from the far side to the struck one. Damage runs separately
 * through health and ends in DestroyBuilding, which takes effect once until a reset.
 */
#include "game/destruction/SingleBuilding.h"

#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "engine/render/MeshData.h"
#include "engine/render/MeshRenderer.h"
#include "game/city/WorldManager.h"
#include "game/city/grid/ChunkCollector.h"
#include "game/city/grid/TavroChunksGlobal.h"
#include "game/destruction/MiniMapDestroyer.h"
#include "game/destruction/buildings/BuildingHoleManager.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GameManager.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <span>
#include <utility>

namespace game {

// For a normal of length 1 this allows about 14 degrees of tilt; floors and roofs are refused.
static constexpr float SteepestWall = 0.25f;  // how much a normal may point up or down
static constexpr float Touching = 0.0001f;    // metres

// The starting health has to be noted before damage lowers it, since Strain and ResetDestruction
// measure against it.
void SingleBuilding::OnCreated() {
    RememberInitialHealth();
    if (!boxCollider) boxCollider = Object()->Get<BoxCollider>();
}

// ---- cells ----

Int3 SingleBuilding::CellAt(Vec3 local) const {
    // The clamp matters at the upper faces: with 4 m cells from -6 to 6, a point at 6 gives 3, one
    // past the last cell, and becomes 2. Points outside the box get the nearest cell at its edge.
    return glm::clamp(Int3(glm::floor((local - localBounds.Min()) / CellSize())), Int3(0), CellCounts() - 1);
}

int SingleBuilding::ThroughAxis(Vec3 worldNormal) const {
    const Vec3 along = glm::abs(Object()->DirectionToLocal(worldNormal));
    // On equal parts x wins over both others, and y over z.
    return along.x >= along.z && along.x >= along.y ? 0 : along.z <= along.y ? 1 : 2;
}

// Snaps a normal to the nearest axis of the building and keeps its direction: (0.9, 0.1, -0.4) in
// local space becomes (1, 0, 0). The result is in world space again.
Vec3 SingleBuilding::StraightOut(Vec3 worldNormal) const {
    const int axis = ThroughAxis(worldNormal);
    Vec3 straight(0);
    straight[axis] = Object()->DirectionToLocal(worldNormal)[axis] >= 0 ? 1.f : -1.f;
    return Object()->DirectionToWorld(straight);
}

// Narrows the stretch of the line that lies between each pair of opposite faces until only the
// part inside all three remains. Distances count along the line in local space and may be
// negative, as nothing stops at the origin: from a struck face straight outward through a 10 m
// deep building, enter is -10 and exit 0. Both are 0 on a miss.
bool SingleBuilding::RayBoxIntersection(Vec3 rayOriginWS, Vec3 rayDirWS, float& enterDist, float& exitDist) const {
    constexpr float Parallel = 1e-6f;
    enterDist = exitDist = 0;
    const Vec3 from = Object()->ToLocal(rayOriginWS), way = Normalised(Object()->DirectionToLocal(rayDirWS));
    const Vec3 low = localBounds.Min(), high = localBounds.Max();
    float enter = -std::numeric_limits<float>::infinity(), exit = -enter;
    for (int axis = 0; axis < 3; ++axis) {
        // Dividing by a part this small would give useless distances. Such a line stays at one
        // height between the two faces, so it either misses the box or this axis sets no limit.
        if (std::abs(way[axis]) < Parallel) {
            if (from[axis] < low[axis] || from[axis] > high[axis]) return false;
            continue;
        }
        const float a = (low[axis] - from[axis]) / way[axis], b = (high[axis] - from[axis]) / way[axis];
        // Depending on the direction either face may come first, so the smaller value is the way
        // in and the larger the way out.
        enter = std::max(enter, std::min(a, b));
        exit = std::min(exit, std::max(a, b));
        if (enter > exit) return false;
    }
    enterDist = enter;
    exitDist = exit;
    return true;
}

float SingleBuilding::GetDistanceThroughBox(Vec3 rayOriginWS, Vec3 rayDirWS) const {
    float enter, exit;
    return RayBoxIntersection(rayOriginWS, rayDirWS, enter, exit) ? exit - enter : 0;
}

// Lists the world centres of the cells from where the line enters to the opposite side. The
// direction must run nearly along an axis, as StraightOut makes it; one in which neither x nor y
// exceeds 0.9 is taken as z. With an outward direction along +z and three cells, the order is 0,
// 1, 2, and the struck cell comes last.
bool SingleBuilding::GetGridCellsAlongRay(Vec3 rayOriginWS, Vec3 rayDirWS, std::vector<Vec3>& result) const {
    constexpr float Straight = 0.9f;
    result.clear();
    float enter, exit;
    if (!RayBoxIntersection(rayOriginWS, rayDirWS, enter, exit)) return false;
    const Vec3 way = Normalised(Object()->DirectionToLocal(rayDirWS));
    const int axis = std::abs(way.x) > Straight ? 0 : std::abs(way.y) > Straight ? 1 : 2;
    const int step = way[axis] > 0 ? 1 : -1, count = CellCounts()[axis];
    for (Int3 cell = CellAt(Object()->ToLocal(rayOriginWS) + way * enter); cell[axis] >= 0 && cell[axis] < count;
         cell[axis] += step)
        result.push_back(Object()->ToWorld(MiddleOf(cell)));
    // A building only one cell deep in this direction cannot be pierced.
    return result.size() > 1;
}

// ---- holes ----

bool SingleBuilding::MakeHole(Vec3 from, Vec3 normal, bool byVyrn) {
    int holeId;
    return MakeHole(from, normal, holeId, byVyrn);
}

// Checks first and changes last: until CreateTunnel runs, a refusal leaves the colliders as they
// were. On success the tunnel exists before the manager hears of it with its id and cells; on
// failure of the early checks the id stays -1.
bool SingleBuilding::MakeHole(Vec3 from, Vec3 normal, int& holeId, bool byVyrn) {
    holeId = -1;
    if (std::abs(normal.y) > SteepestWall) return false;
    const Vec3 out = StraightOut(normal);  // the tunnel is straight, so its cells must be
    if (!GetGridCellsAlongRay(from, out, rayCells)) return false;
    // Asked only for holes the hero did not make, and before the cut, since the cut changes the
    // colliders at once.
    if (!byVyrn && BuildingHoleManager::Instance()->WouldCloseRoundHero(this, rayCells)) return false;
    if (!CreateTunnel(from, out, holeId)) return false;
    // The ray leaves the building where it was struck.
    LAST_HOLE_BLOCK_START = rayCells.back();
    LAST_HOLE_BLOCK_END = rayCells.front();
    BuildingHoleManager::Instance()->AddHole(this, rayCells, holeId, byVyrn);
    return true;
}

bool SingleBuilding::RemoveHole(int holeId) {
    const Ref<BuildingHoleManager> holes = BuildingHoleManager::Instance();
    // The manager is asked first. The tunnel is taken out directly only if there is no manager or
    // it returns false.
    return (holes && holes->RemoveHole(this, holeId)) || RemoveTunnel(holeId);
}

// Finds the record of a cell or starts one at zero. A record that is found keeps its place, so
// with five known it is the one begun first that goes, not the one left alone longest. The
// reference holds only until the list changes.
SingleBuilding::GradualDamage& SingleBuilding::DamageOf(const GradualGridKey& cell) {
    constexpr size_t Remembered = 5;
    const auto known = std::ranges::find(gradualDamage, cell, &GradualDamage::Cell);
    if (known != gradualDamage.end()) return *known;
    while (gradualDamage.size() >= Remembered) gradualDamage.erase(gradualDamage.begin());
    return gradualDamage.emplace_back(GradualDamage{cell});
}

// Meant to be called once a frame while something works on the wall, as each call adds the frame's
// time multiplied by speed. At speed 50 the cell opens after a little more than two seconds. A
// speed of 0 or less adds nothing but still reports the centre.
bool SingleBuilding::MakeHole_Gradually(Vec3 from, Vec3 normal, float speed, Vec3& center, float centerThreshold,
                                        bool byVyrn) {
    constexpr float Opens = 100;
    center = Vec3(0);
    if (std::abs(normal.y) > SteepestWall) return false;
    GradualGridKey key;
    if (!FindGradualCell(from, normal, Clamp01(centerThreshold), key, center) || speed <= 0) return false;
    GradualDamage& cell = DamageOf(key);
    cell.Damage += Time::Delta() * speed;
    // If the hole is refused, the damage stays above the limit and the next call tries again.
    if (cell.Damage <= Opens || !MakeHole(from, normal, byVyrn)) return false;
    std::erase_if(gradualDamage, [&](const GradualDamage& other) { return other.Cell == key; });
    return true;
}

// Finds the cell under a struck point and tells whether the point is close enough to its middle.
// The centre is written before that last test, so a caller gets it even when the point lies too
// far off; the key is written only on success.
bool SingleBuilding::FindGradualCell(Vec3 from, Vec3 normal, float threshold, GradualGridKey& key, Vec3& center) const {
    constexpr float Front = 0.2f;  // metres
    const Vec3 local = Object()->ToLocal(from);
    const Int3 cell = CellAt(local);
    const int axis = ThroughAxis(normal);
    // From inside it would cut across the way in which it shines, and take its place.
    const float side = Object()->DirectionToLocal(normal)[axis] > 0 ? 1.f : -1.f;
    // The point must lie at the struck face, at most 0.2 m deep: with a half depth of 10 m, 9.9
    // from the middle passes and 9.7 does not.
    if ((local[axis] - localBounds.Center[axis]) * side < localBounds.Extents[axis] - Front) return false;
    Vec3 middle = MiddleOf(cell);
    // Depth is taken from the point itself, so only the distance across the wall counts below.
    middle[axis] = local[axis];
    center = Object()->ToWorld(middle);
    // Measured in half cells: on a 4 m cell, a point 1 m from the middle gives 0.5, and 1 is the
    // cell's edge.
    const Vec3 off = glm::abs(local - middle) / (CellSize() / 2.f);
    if (std::max({off.x, off.y, off.z}) > threshold) return false;
    key = {this, cell, axis};
    return true;
}

// ---- tunnels ----

bool SingleBuilding::CreateTunnel(Vec3 from, Vec3 normal, int& holeId) {
    // Comes before the checks, so it happens even if no tunnel is made.
    Terror::Shock(from);
    const int axis = ThroughAxis(normal);
    const Vec3 way = Object()->DirectionToLocal(normal);
    float enter, exit;
    if (!RayBoxIntersection(from, normal, enter, exit)) return false;

    BuildingTunnel tunnel{.throughAxis = axis, .directionSign = way[axis] >= 0 ? 1 : -1};
    // One cell gives the cross-section; the next two lines then stretch it along the axis to the
    // building's full depth.
    tunnel.bounds = {MiddleOf(CellAt(Object()->ToLocal(from) + way * enter)), CellSize() / 2.f};
    tunnel.bounds.Center[axis] = localBounds.Center[axis];
    tunnel.bounds.Extents[axis] = localBounds.Extents[axis];

    // Tunnels through the same cell share their centre, because it lies on the grid and halfway
    // through the building. The distance is squared, so the limit stands for 1 cm.
    const auto same = std::ranges::find_if(*tunnels, [&](const BuildingTunnel& other) {
        return other.throughAxis == axis && SquaredDistance(other.bounds.Center, tunnel.bounds.Center) <= Touching;
    });
    if (same != tunnels->end()) {
        // A second tunnel from the same side is refused. One from the opposite side replaces the
        // old one, whose closed end would lie where the new one begins.
        if (same->directionSign == tunnel.directionSign) return false;
        RemoveHole(same->id);
    }
    holeId = tunnel.id = nextHoleId;
    ++nextHoleId;
    tunnels->push_back(tunnel);
    RebuildColliders();
    // Works on the stored tunnel, not on the local copy, so that the plate can be found and
    // removed later.
    CreateEndCollider(tunnels->back());
    return true;
}

static Ref<BoxCollider> AddBox(SceneObject& object, const Bounds& box) {
    const Ref<BoxCollider> collider = object.Add<BoxCollider>();
    collider->SetCenter(box.Center);
    collider->SetSize(box.Size());
    return collider;
}

static void Remove(Ref<BoxCollider>& collider) {
    if (!collider) return;
    // Disabled first, so it stops blocking at once, however long the component itself lasts.
    // Clearing the reference makes a second call harmless.
    collider->SetEnabled(false);
    Destroy(Ref<Component>(collider));
    collider = {};
}

// Closes the tunnel with a thin plate on the side away from the blow. For a building from -10 to
// 10 struck on its positive side, the plate reaches from -10 to -9.75. In a building thinner than
// that it fills the whole depth.
void SingleBuilding::CreateEndCollider(BuildingTunnel& tunnel) {
    constexpr float Thickness = 0.25f;
    const int axis = tunnel.throughAxis;
    const float thickness = std::min(localBounds.Size()[axis], Thickness);
    Bounds end = tunnel.bounds;
    end.Extents[axis] = thickness / 2;
    end.Center[axis] =
        tunnel.directionSign > 0 ? localBounds.Min()[axis] + thickness / 2 : localBounds.Max()[axis] - thickness / 2;
    tunnel.endCollider = AddBox(*Object(), end);
}

// Turns the dead end into a way through. False if there is no such tunnel or it is open already.
bool SingleBuilding::OpenTunnelEnd(int id) {
    const auto tunnel = std::ranges::find(*tunnels, id, &BuildingTunnel::id);
    if (tunnel == tunnels->end() || !tunnel->endCollider) return false;
    Remove(tunnel->endCollider);
    return true;
}

bool SingleBuilding::RemoveTunnel(int id) {
    const auto tunnel = std::ranges::find(*tunnels, id, &BuildingTunnel::id);
    if (tunnel == tunnels->end()) return false;
    // Has to go before the tunnel is erased, as the tunnel holds the reference to it.
    Remove(tunnel->endCollider);
    tunnels->erase(tunnel);
    RebuildColliders();
    return true;
}

/// Cuts a tunnel out of one piece of the building: up to four pieces stay around it.
static void SplitAroundTunnel(const Bounds& piece, const BuildingTunnel& cut, std::vector<Bounds>& pieces) {
    const Vec3 low = glm::max(piece.Min(), cut.bounds.Min()), high = glm::min(piece.Max(), cut.bounds.Max());
    // If the two overlap by next to nothing along even one axis, the piece stays whole.
    if (glm::any(glm::lessThanEqual(high - low, Vec3(Touching)))) {
        pieces.push_back(piece);
        return;
    }
    // Adds the piece cut down to a range on one axis, and drops slivers too thin to matter.
    const auto keep = [&](Bounds part, int axis, float from, float to) {
        if (to - from <= Touching) return;
        part.Center[axis] = (from + to) / 2;
        part.Extents[axis] = (to - from) / 2;
        pieces.push_back(part);
    };
    const int aside = (cut.throughAxis + 1) % 3, across = (cut.throughAxis + 2) % 3;
    // Two slabs of full height beside the tunnel, then what lies above and below in a band of its
    // width. A 10 by 10 m front with a 2 by 2 m hole in the middle gives two of 4 by 10 and two of
    // 2 by 4. Nothing remains along the tunnel, which runs right through.
    keep(piece, aside, piece.Min()[aside], low[aside]);
    keep(piece, aside, high[aside], piece.Max()[aside]);
    Bounds band = piece;
    band.Center[aside] = (low[aside] + high[aside]) / 2;
    band.Extents[aside] = (high[aside] - low[aside]) / 2;
    keep(band, across, band.Min()[across], low[across]);
    keep(band, across, high[across], band.Max()[across]);
}

// Starts afresh from the whole box each time instead of patching, so adding and removing tunnels
// take the same path. The end plates are not touched.
void SingleBuilding::RebuildColliders() {
    while (!splitColliders->empty()) {
        Remove(splitColliders->back());
        splitColliders->pop_back();
    }
    boxCollider->SetEnabled(tunnels->empty());
    // Before the early return, so that the crown is made whole again when the last tunnel goes.
    CutCrown();
    if (tunnels->empty()) return;

    std::vector<Bounds> pieces{localBounds}, rest;
    for (const BuildingTunnel& tunnel : *tunnels) {
        BuildingTunnel cut = tunnel;
        cut.bounds = GetTunnelCutBounds(tunnel);
        rest.clear();
        // Each tunnel is cut from what the ones before it left, which also handles tunnels that
        // cross.
        for (const Bounds& piece : pieces) SplitAroundTunnel(piece, cut, rest);
        std::swap(pieces, rest);
    }
    for (const Bounds& piece : pieces) splitColliders->push_back(AddBox(*Object(), piece));
}

/// A little narrower where it lies beside another one, or at the building's side: thin walls stay.
Bounds SingleBuilding::GetTunnelCutBounds(const BuildingTunnel& tunnel) const {
    constexpr float Wall = 0.1f, MostOfIt = 0.49f;
    const Vec3 low = tunnel.bounds.Min(), high = tunnel.bounds.Max();
    Vec3 cutLow = low, cutHigh = high;
    for (int axis = 0; axis < 3; ++axis) {
        if (axis == tunnel.throughAxis) continue;
        // Less than half the width, so narrowing on both sides still leaves an opening. A 4 m cell
        // loses 0.1 m at the building's side and 0.05 m towards a neighbour, which does the same
        // and so leaves a wall of 0.1 m between them.
        const float wall = std::min(MostOfIt * (high - low)[axis], Wall);
        if (std::abs(low[axis] - localBounds.Min()[axis]) <= Touching) cutLow[axis] += wall;
        if (std::abs(high[axis] - localBounds.Max()[axis]) <= Touching) cutHigh[axis] -= wall;
        // The axes 0, 1 and 2 add up to 3, so this is the remaining one.
        const int across = 3 - axis - tunnel.throughAxis;
        for (const BuildingTunnel& other : *tunnels) {
            if (&other == &tunnel || other.throughAxis != tunnel.throughAxis) continue;
            const Vec3 otherLow = other.bounds.Min(), otherHigh = other.bounds.Max();
            // Tunnels that meet only at a corner share no wall.
            if (std::min(high[across], otherHigh[across]) - std::max(low[across], otherLow[across]) <= Touching)
                continue;
            if (std::abs(low[axis] - otherHigh[axis]) <= Touching) cutLow[axis] += wall / 2;
            if (std::abs(high[axis] - otherLow[axis]) <= Touching) cutHigh[axis] -= wall / 2;
        }
    }
    return Bounds::Between(cutLow, cutHigh);
}

/// Adds what of a flat convex piece lies outside of the boxes.
static void KeepOutside(std::vector<Vec3> piece, std::span<const Bounds> boxes, MeshData& kept) {
    if (piece.size() < 3) return;
    if (boxes.empty()) {
        const uint32_t first = uint32_t(kept.VertexCount());
        kept.Positions.insert(kept.Positions.end(), piece.begin(), piece.end());
        // A fan from the first corner is enough because the piece is convex.
        for (uint32_t i = 2; i < piece.size(); ++i) kept.AddTriangle(first, first + i - 1, first + i);
        return;
    }
    const Bounds& box = boxes.front();
    Bounds around{piece.front()};
    for (const Vec3& corner : piece) around.Include(corner);
    // Clear of this box, so the piece goes on uncut to the next ones.
    if (!around.Overlaps(box)) return KeepOutside(std::move(piece), boxes.subspan(1), kept);
    // Each face slices off what lies beyond it, and that part is tested against the remaining
    // boxes. The rest goes on to the next face; what is left after six lies inside the box and is
    // dropped.
    for (int face = 0; face < 6 && !piece.empty(); ++face) {
        const int axis = face / 2;
        const auto beyond = [&](Vec3 at) { return face % 2 ? at[axis] - box.Max()[axis] : box.Min()[axis] - at[axis]; };
        std::vector<Vec3> outside, inside;
        for (size_t i = 0; i < piece.size(); ++i) {
            const Vec3 a = piece[i], b = piece[(i + 1) % piece.size()];
            const float from = beyond(a), to = beyond(b);
            (from > 0 ? outside : inside).push_back(a);
            if ((from > 0) == (to > 0)) continue;
            // The crossing point by the distances on both sides: with 1 outside and -3 inside it
            // lies a quarter of the way along. The signs differ here, so the divisor is not zero.
            const Vec3 edge = a + (b - a) * (from / (from - to));
            outside.push_back(edge);
            inside.push_back(edge);
        }
        KeepOutside(std::move(outside), boxes.subspan(1), kept);
        piece = std::move(inside);
    }
}

/// Awnings, pillars and ledges before a hole are gone with the wall.
void SingleBuilding::CutCrown() {
    constexpr float Before = 3;  // metres
    if (!Crown) return;
    // Kept from the first call on, since later cuts must start from the uncut mesh; otherwise a
    // closed hole could not bring its part of the crown back.
    if (!_wholeCrown) _wholeCrown = Crown->Mesh();
    if (tunnels->empty() || !_wholeCrown) return Crown->SetMesh(_wholeCrown);
    std::vector<Bounds> open;
    for (const BuildingTunnel& tunnel : *tunnels) {
        open.push_back(tunnel.bounds);
        // Grows at both ends, so the crown is cleared before the struck wall and before the
        // opposite one.
        open.back().Extents[tunnel.throughAxis] += Before;
    }
    const auto rest = std::make_shared<MeshData>();
    const std::vector<uint32_t>& corners = _wholeCrown->Corners;
    const auto at = [&](size_t corner) { return _wholeCrown->Positions[corners[corner]]; };
    for (size_t i = 0; i + 2 < corners.size(); i += 3) KeepOutside({at(i), at(i + 1), at(i + 2)}, open, *rest);
    Crown->SetMesh(rest);
}

// Asks whether the shape allows a hole, without making one. Neither existing tunnels nor the
// manager are consulted, so MakeHole may still refuse.
bool SingleBuilding::Opens(Vec3 from, Vec3 normal) const {
    std::vector<Vec3> cells;
    return !destroyed && std::abs(normal.y) <= SteepestWall && GetGridCellsAlongRay(from, StraightOut(normal), cells);
}

// The entry is the middle of the struck cell and is set even when no tunnel lies there. A tunnel
// along the same axis counts whichever side it was made from.
bool SingleBuilding::FindTunnel(Vec3 from, Vec3 normal, Vec3& entry) const {
    std::vector<Vec3> cells;
    if (std::abs(normal.y) > SteepestWall || !GetGridCellsAlongRay(from, StraightOut(normal), cells)) return false;
    entry = cells.back();
    return std::ranges::any_of(*tunnels, [&](const BuildingTunnel& tunnel) {
        return tunnel.throughAxis == ThroughAxis(normal) && tunnel.bounds.Contains(Object()->ToLocal(entry));
    });
}

// Moves a point that hit something before the wall onto the wall itself. For a face at x = 10, a
// point at 12 and a way towards -x, the point lands at 10 and the normal is +x. Point and normal
// change only on success.
bool SingleBuilding::FindWallBehind(Vec3 way, Vec3& point, Vec3& normal) const {
    constexpr float Before = 3, Aside = 1.5f, Inside = 0.05f;  // metres
    const Vec3 local = Object()->ToLocal(point), into = Object()->DirectionToLocal(way);
    const Vec3 nearest = glm::clamp(local, localBounds.Min() + Inside, localBounds.Max() - Inside);
    // Positive on an axis where the way leads from the point towards the building; the larger of x
    // and z picks the wall.
    const Vec3 out = local - nearest, closer = -out * into;
    const int axis = closer.x > closer.z ? 0 : 2, across = 2 - axis;
    if (closer[axis] <= 0 || std::abs(out[axis]) > Before || std::abs(out[across]) > Aside ||
        std::abs(out.y) > Inside * 2)
        return false;
    Vec3 wall = nearest, away(0);
    away[axis] = std::copysign(1.f, out[axis]);
    wall[axis] = localBounds.Center[axis] + away[axis] * localBounds.Extents[axis];
    point = Object()->ToWorld(wall);
    normal = Object()->DirectionToWorld(away);
    return true;
}

// Finds the wall next to a point outside. Points inside, above or below are refused, and at a
// corner the side that is farther away decides: an offset of (0.5, 0, 2) gives the z wall.
bool SingleBuilding::FindWallBeside(Vec3 point, Vec3& normal) const {
    const Vec3 local = Object()->ToLocal(point), out = local - glm::clamp(local, localBounds.Min(), localBounds.Max());
    if (std::abs(out.y) > Touching || std::max(std::abs(out.x), std::abs(out.z)) < Touching) return false;
    normal = StraightOut(Object()->DirectionToWorld(out));
    return true;
}

// For a point on something set back above this building: leads it down to the top edge of the wall
// that faces the way. With the top at 20 m and the wall at 10, a point at height 23 and 7 from the
// middle is 3 m above and 3 m behind, and lands at height 19.95 on the wall.
bool SingleBuilding::FindRowBelow(Vec3 way, Vec3& point, Vec3& normal) const {
    constexpr float Storey = 5, SetBack = 4.5f, Inside = 0.05f;  // metres
    const Vec3 local = Object()->ToLocal(point), into = Object()->DirectionToLocal(way);
    const int axis = std::abs(into.x) > std::abs(into.z) ? 0 : 2, across = 2 - axis;
    Vec3 out(0);
    out[axis] = into[axis] > 0 ? -1.f : 1.f;
    const float above = local.y - localBounds.Max().y;
    const float behind = localBounds.Extents[axis] - (local[axis] - localBounds.Center[axis]) * out[axis];
    const float aside = std::abs(local[across] - localBounds.Center[across]) - localBounds.Extents[across];
    if (above < 0 || above > Storey || std::abs(behind) > SetBack || aside > 0) return false;
    Vec3 wall = local;
    wall.y = localBounds.Max().y - Inside;
    wall[axis] = localBounds.Center[axis] + out[axis] * localBounds.Extents[axis];
    point = Object()->ToWorld(wall);
    normal = Object()->DirectionToWorld(out);
    return true;
}

// Tells which building a collider belongs to. If the crown was met, point and normal are moved to
// the wall behind it, and without such a wall the result is null. For other colliders both stay as
// they are.
Ref<SingleBuilding> SingleBuilding::MetBy(Vec3 way, const Ref<Collider>& met, Vec3& point, Vec3& normal) {
    const Ref<SingleBuilding> building = met->Object()->InParents<SingleBuilding>();
    const bool isBefore = building && building->Crown && met == building->Crown;
    return isBefore && !building->FindWallBehind(way, point, normal) ? nullptr : building;
}

// ---- coming down ----

void SingleBuilding::RememberInitialHealth() {
    // A negative value means not noted yet, so repeated calls change nothing.
    if (initialHealth < 0) initialHealth = std::max(Health, 0);
}

float SingleBuilding::Strain() const {
    // From 0 when untouched to 1 at the end: 25 left of 100 gives 0.75. The test keeps a building
    // without health from dividing by zero.
    return initialHealth > 0 ? Clamp01(1 - float(Health) / float(*initialHealth)) : 0;
}

void SingleBuilding::TakeDamage(int damage, bool byVyrn) {
    if (damage < 1 || destroyed) return;
    if (byVyrn) Terror::Shock(Object()->Position());
    RememberInitialHealth();
    Health -= damage;
    // After the subtraction, so that the manager sees the new health.
    if (const Ref<BuildingHoleManager> holes = BuildingHoleManager::Instance()) holes->ApplyBuildingMPB(this);
    // A blow that leaves health reports strain; the last one brings the collapse instead.
    if (Health >= 1) return OnStrained(this);
    Health = 0;
    DestroyBuilding(false, byVyrn);
    GameManager::ReputationLookup("building destroyed", false);
}

void SingleBuilding::DestroyBuilding(bool _pushOut, bool byVyrn) {
    if (destroyed) return;
    // Set ahead of the calls below, which are given only the building and can read it there.
    _byVyrn = byVyrn;
    if (const Ref<VyrnState> hero = VyrnState::TryGetInstance(); _pushOut && hero && hero->vyrn)
        hero->vyrn->MoveIfInsideBuilding(this);
    if (WorldManager::Instance()) WorldManager::Instance()->CreateBuildingDestruction(this);
    if (MiniMapDestroyer::Instance()) MiniMapDestroyer::Instance()->DestroyBuilding(boxCollider);
    destroyed = true;
    DestroyAllRooftopProps();
    if (const Ref<CityAliveManager> city = CityAliveManager::Instance()) city->FleeAllBirds();
}

// Brings back the flag and the health alone; tunnels and rooftop props stay as they are.
void SingleBuilding::ResetDestruction() {
    destroyed = false;
    if (initialHealth >= 0) Health = initialHealth;
}

void SingleBuilding::DestroyAllRooftopProps() {
    for (const StaticRendererType kind : GameConstants::RooftopProps)
        ChunkCollector::DestroyRooftopProps(*this, kind, true, !GameConstants::DETAILED_DESTRUCTION);
    ChunkCollector::DestroyRooftopLocalProp(*this);
}

bool SingleBuilding::CheckInsideRooftop(Vec3 worldPosition) const {
    return propCheckBounds.Contains(Object()->ToLocal(worldPosition));
}

// Looks for the nearest free spot 3 m before one of the four walls, at the same height. Empty if
// the point is not inside, and also if all four spots are taken.
std::optional<Vec3> SingleBuilding::WayOut(Vec3 from) const {
    constexpr float Away = 3, Room = 1;  // metres
    constexpr LayerMask Houses = 1u << Layers::Building;
    const Vec3 local = Object()->ToLocal(from);
    if (!localBounds.Contains(local)) return {};
    std::optional<Vec3> nearest;
    for (const int axis : {0, 2})
        for (const float side : {-1.f, 1.f}) {
            Vec3 outside = local;
            outside[axis] = localBounds.Center[axis] + side * (localBounds.Extents[axis] + Away);
            const Vec3 place = Object()->ToWorld(outside);
            // Comparing distances first spares a physics query for spots that could not win.
            if (nearest && Distance(place, from) >= Distance(*nearest, from)) continue;
            if (Physics::IsFree(place, Room, Houses, Triggers::Ignored)) nearest = place;
        }
    return nearest;
}

Ref<SingleChunk> SingleBuilding::FetchRelativeChunk() const {
    return TavroChunksGlobal::GetChunkAt(Object()->Position());
}

void SingleBuilding::SetMPB(const PropertyBlock* materialPropertyBlock) {
    const Ref<MeshRenderer> renderer = Object()->Get<MeshRenderer>();
    if (!renderer) return;
    if (PiercedWalls && !renderer->Materials.empty()) {
        // Noted once, before the first swap; later the renderer may already wear the pierced
        // material.
        if (_wholeWalls.empty()) _wholeWalls = renderer->Materials;
        renderer->Materials = materialPropertyBlock ? std::vector{PiercedWalls} : _wholeWalls;
    }
    if (materialPropertyBlock)
        renderer->SetBlock(*materialPropertyBlock);
    else
        renderer->ClearBlock();
    // The chunk is told in both cases, so that a null block also ends the special treatment.
    if (const Ref<SingleChunk> chunk = FetchRelativeChunk())
        chunk->ShowAlwaysItself(Object(), materialPropertyBlock != nullptr);
}

}  // namespace game
