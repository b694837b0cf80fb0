// Makes ground walkable, in square tiles.
#include "engine/jobs/Jobs.h"
#include "engine/navigation/Ground.h"

#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/DetourNavMeshQuery.h>
#include <recastnavigation/Recast.h>

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstring>
#include <tuple>
#include <unordered_set>
#include <utility>

namespace engine {

using navigation::Walkable;

namespace {

// Heights are counted in these steps, so the default climb of 0.4 m is 4 of them and the default
// height of 1.8 m is 18.
constexpr float CellHeight = 0.1f;
// Along each side, without the border. At the default cell of 0.5 m a tile is 50 m wide, at 0.1 m
// it is 10 m.
constexpr int TileCells = 100;
constexpr int MaxCorners = 6;  ///< Of a polygon.

// Deleter with the library's own free function built in, so that every way out of `BuildTile`
// releases the working data.
template <class T, void (*FreeIt)(T*)>
struct Freed {
    void operator()(T* t) const { FreeIt(t); }
};
using Heightfield = std::unique_ptr<rcHeightfield, Freed<rcHeightfield, rcFreeHeightField>>;
using OpenField = std::unique_ptr<rcCompactHeightfield, Freed<rcCompactHeightfield, rcFreeCompactHeightfield>>;
using Contours = std::unique_ptr<rcContourSet, Freed<rcContourSet, rcFreeContourSet>>;
using Polygons = std::unique_ptr<rcPolyMesh, Freed<rcPolyMesh, rcFreePolyMesh>>;
using Heights = std::unique_ptr<rcPolyMeshDetail, Freed<rcPolyMeshDetail, rcFreePolyMeshDetail>>;

/// What lies in one tile, by its number in the plan.
struct Tile {
    // `Ground` is an index into the plan's grounds, `Corner` that of the triangle's first corner;
    // the other two follow it.
    struct Piece {
        uint32_t Ground, Corner;
    };
    std::vector<Piece> Triangles;
    std::vector<uint32_t> Obstacles, Markings;
    // Null while the tile has nothing to walk on. `Build` hands the buffer to the mesh, which then
    // owns and frees it.
    unsigned char* Data = nullptr;
    int Size = 0;
};

// Sorts the plan's contents into tiles, turns each tile into mesh data in parallel, then joins
// them on one thread. The members set by the constructor stay unchanged afterwards, which lets the
// jobs read them without a lock.
class Builder {
public:
    // Only ground sets the bounds; obstacles and markings beyond it add no tiles. With a radius of
    // 0.4 and cells of 0.5 the border is 1 + 3 = 4 cells, and ground 120 m wide gets ceil(120 /
    // 50) = 3 tiles across.
    Builder(const NavPlan& plan, int agentKind) : _plan(plan), _kind(Navigation::AgentKinds()[agentKind]) {
        for (const NavPlan::Ground& ground : plan.Grounds)
            for (const Vec3& corner : ground.Corners) {
                _min = glm::min(_min, corner);
                _max = glm::max(_max, corner);
            }
        _steepest = std::cos(Radians(_kind.Slope));
        _side = plan.CellSize * TileCells;
        _border = int(std::ceil(_kind.Radius / plan.CellSize)) + 3;
        _across = std::max(int(std::ceil((_max.x - _min.x) / _side)), 1);
        _along = std::max(int(std::ceil((_max.z - _min.z) / _side)), 1);
    }

    // False without corners, since the bounds then keep their inverted start values, and also for
    // ground without any width or depth.
    bool HasGround() const { return _min.x < _max.x && _min.z < _max.z; }

    std::unique_ptr<Walkable> Build() {
        _tiles.resize(size_t(_across) * _along);
        Distribute();
        // Each job writes only its own entry of `_tiles`, which already has its final size. All
        // must be done before the loop below reads their data, because `addTile` changes the one
        // shared mesh.
        ParallelFor(int(_tiles.size()), 1, [this](int tile) { BuildTile(tile); }).Complete();

        auto walkable = std::make_unique<Walkable>();
        walkable->Mesh.reset(dtAllocNavMesh());
        walkable->Lift = CellHeight;
        walkable->Min = _min;
        walkable->Max = _max;
        dtNavMeshParams params{};
        std::memcpy(params.orig, &_min, sizeof params.orig);
        params.tileWidth = params.tileHeight = _side;
        // Tile and polygon numbers share 22 bits of a 32-bit reference, and the library needs the
        // rest. 2304 tiles take 12 bits, which allows 4096 tiles of up to 1024 polygons each.
        const int tileBits = std::bit_width(_tiles.size());
        params.maxTiles = 1 << tileBits;
        params.maxPolys = 1 << (22 - tileBits);  // what fits into the library's references
        walkable->Mesh->init(&params);
        for (const Tile& tile : _tiles)
            if (tile.Data) walkable->Mesh->addTile(tile.Data, tile.Size, DT_TILE_FREE_DATA, 0, nullptr);
        // Has to wait for the last tile: links across a seam exist only once both neighbours have
        // been added.
        if (!_plan.Starts.empty()) DropUnreached(*walkable->Mesh);
        return walkable;
    }

private:
    // Visits the tiles whose area, border included, the rectangle may touch. With 50 m tiles and a
    // reach of 2 m, something from 47 to 49 goes into tiles 0 and 1. Clamping keeps ground on the
    // far edge, where the division gives exactly `_across`, inside the last tile.
    template <class Visit>
    void ForTilesAt(Vec2 min, Vec2 max, Visit visit) {
        const float reach = float(_border) * _plan.CellSize;
        auto clamped = [&](float at, float from, int count) {
            return std::clamp(int(std::floor((at - from) / _side)), 0, count - 1);
        };
        for (int z = clamped(min.y - reach, _min.z, _along); z <= clamped(max.y + reach, _min.z, _along); ++z)
            for (int x = clamped(min.x - reach, _min.x, _across); x <= clamped(max.x + reach, _min.x, _across); ++x)
                visit(_tiles[size_t(z) * _across + x]);
    }

    void Distribute() {
        for (uint32_t g = 0; g < _plan.Grounds.size(); ++g) {
            const std::vector<Vec3>& corners = _plan.Grounds[g].Corners;
            for (uint32_t i = 0; i + 2 < corners.size(); i += 3) {
                const Vec3 a = corners[i], b = corners[i + 1], c = corners[i + 2];
                const Vec3 min = glm::min(a, glm::min(b, c)), max = glm::max(a, glm::max(b, c));
                ForTilesAt({min.x, min.z}, {max.x, max.z}, [&](Tile& tile) { tile.Triangles.push_back({g, i}); });
            }
        }
        Distribute(_plan.Obstacles, &Tile::Obstacles);
        Distribute(_plan.Markings, &Tile::Markings);
    }
    // Indices are appended in the plan's order, and `BuildTile` relies on that to let later
    // markings win. An empty outline is skipped because its first corner starts the bounds.
    void Distribute(const std::vector<NavPlan::Region>& regions, std::vector<uint32_t> Tile::*list) {
        for (uint32_t i = 0; i < regions.size(); ++i) {
            if (regions[i].Outline.empty()) continue;
            Vec2 min = regions[i].Outline[0], max = min;
            for (const Vec2& corner : regions[i].Outline) {
                min = glm::min(min, corner);
                max = glm::max(max, corner);
            }
            ForTilesAt(min, max, [&](Tile& tile) { (tile.*list).push_back(i); });
        }
    }

    // The library wants x, y, z triples but ignores this y; `Bottom` and `Top` limit the height.
    // It leaves cells alone that are already unwalkable, so a marking can't bring back what an
    // obstacle cut out.
    static void Mark(rcContext& context, const NavPlan::Region& region, unsigned char area,
                     rcCompactHeightfield& field) {
        std::vector<float> corners;
        for (const Vec2& corner : region.Outline) corners.insert(corners.end(), {corner.x, 0, corner.y});
        rcMarkConvexPolyArea(&context, corners.data(), int(region.Outline.size()), region.Bottom, region.Top, area,
                             field);
    }

    // Voxelises the tile's triangles, cuts and marks the open space above them, then traces
    // regions into polygons. The field is wider than the tile by the border on each side, so that
    // neighbours see the same ground at their seam and their edges meet.
    void BuildTile(int number) {
        Tile& tile = _tiles[size_t(number)];
        if (tile.Triangles.empty()) return;
        rcContext context(false);
        const float cell = _plan.CellSize, reach = float(_border) * cell;
        // Tiles are numbered row by row along x: with 3 across, number 7 is column 1, row 2.
        const Vec3 corner = _min + Vec3(float(number % _across), 0, float(number / _across)) * _side;
        // The metre below and the agent's height above keep the lowest and highest ground from
        // being clipped.
        const Vec3 min = corner - Vec3(reach, 1, reach),
                   max{corner.x + _side + reach, _max.y + _kind.Height + 1, corner.z + _side + reach};
        // Climb is rounded down, while height and radius are rounded up below, so that rounding
        // never lets an agent through where it doesn't fit.
        const int width = TileCells + 2 * _border, climb = int(_kind.Climb / CellHeight);

        const Heightfield solid(rcAllocHeightfield());
        rcCreateHeightfield(&context, *solid, width, width, &min.x, &max.x, cell, CellHeight);
        for (const auto& [ground, first] : tile.Triangles) {
            const Vec3* corners = &_plan.Grounds[ground].Corners[first];
            const Vec3 front = glm::cross(corners[1] - corners[0], corners[2] - corners[0]);
            // Compares the normal's upward share without dividing by its length. At a limit of 45°
            // (0.707), a 30° slope passes with 0.866 and a 60° one fails with 0.5; triangles that
            // face down or have no area fail too.
            const bool isFloor = front.y > _steepest * glm::length(front);
            // Areas are stored one higher because 0 means unwalkable. Steep triangles are still
            // rasterised, as they block the space they fill.
            const int area = isFloor ? _plan.Grounds[ground].Area + 1 : RC_NULL_AREA;
            rcRasterizeTriangle(&context, &corners[0].x, &corners[1].x, &corners[2].x, (unsigned char)area, *solid,
                                climb);
        }
        const OpenField open(rcAllocCompactHeightfield());
        rcBuildCompactHeightfield(&context, int(std::ceil(_kind.Height / CellHeight)), climb, *solid, *open);
        // Buildings keep people at a distance, the edge of a pavement does not.
        for (const uint32_t i : tile.Obstacles) Mark(context, _plan.Obstacles[i], RC_NULL_AREA, *open);
        // Erosion also eats inwards from the field's outer edge; the border is wide enough to take
        // that loss instead of the tile.
        rcErodeWalkableArea(&context, int(std::ceil(_kind.Radius / cell)), *open);
        for (const uint32_t i : tile.Markings)
            Mark(context, _plan.Markings[i], (unsigned char)(_plan.Markings[i].Area + 1), *open);
        // Cells in the border get no polygons. Isolated islands below 8 cells vanish, which is 2
        // m² at the default cell size; regions below 20 cells are merged into neighbours where
        // possible.
        rcBuildRegionsMonotone(&context, *open, _border, 8, 20);  // the other ways lose small areas

        const Contours contours(rcAllocContourSet());
        // Outlines may stray 1.3 cells from the true edge, and border edges are split after 12 m,
        // whatever the cell size.
        rcBuildContours(&context, *open, 1.3f, int(12 / cell), *contours);
        const Polygons polygons(rcAllocPolyMesh());
        rcBuildPolyMesh(&context, *contours, MaxCorners, *polygons);
        // `Data` stays null, and `Build` passes over the tile.
        if (!polygons->npolys) return;
        // A polygon may reach from a floor down a ramp: within it the ground has heights of its own.
        const Heights heights(rcAllocPolyMeshDetail());
        rcBuildPolyMeshDetail(&context, *polygons, *open, 6 * cell, 1.5f * CellHeight, *heights);
        Store(tile, *polygons, *heights, number);
    }

    void Store(Tile& tile, rcPolyMesh& polygons, const rcPolyMeshDetail& heights, int number) {
        // Turns the area back into its `NavAreas` bit: area 2 is stored as 3 and gets flag 4. Area
        // 15 takes the highest of the 16 bits.
        for (int i = 0; i < polygons.npolys; ++i) polygons.flags[i] = (unsigned short)(1u << (polygons.areas[i] - 1));
        dtNavMeshCreateParams params{};
        params.verts = polygons.verts;
        params.vertCount = polygons.nverts;
        params.polys = polygons.polys;
        params.polyAreas = polygons.areas;
        params.polyFlags = polygons.flags;
        params.polyCount = polygons.npolys;
        params.nvp = polygons.nvp;
        params.detailMeshes = heights.meshes;
        params.detailVerts = heights.verts;
        params.detailVertsCount = heights.nverts;
        params.detailTris = heights.tris;
        params.detailTriCount = heights.ntris;
        params.walkableHeight = _kind.Height;
        params.walkableRadius = _kind.Radius;
        params.walkableClimb = _kind.Climb;
        // Must match the numbering in `BuildTile`, or tiles land in the wrong place; the row along
        // z is the library's tile y.
        params.tileX = number % _across;
        params.tileY = number / _across;
        // The library has already taken the border off these bounds, so they are those of the tile
        // itself.
        std::memcpy(params.bmin, polygons.bmin, sizeof params.bmin);
        std::memcpy(params.bmax, polygons.bmax, sizeof params.bmax);
        params.cs = _plan.CellSize;
        params.ch = CellHeight;
        params.buildBvTree = true;
        // Allocates the buffer. If it fails, `Data` stays null and the tile is left out.
        dtCreateNavMeshData(&params, &tile.Data, &tile.Size);
    }

    /// Polygons without flags are found by nobody.
    void DropUnreached(dtNavMesh& mesh) {
        // Floods outwards from the starts along polygon links, then clears the flags of whatever
        // was not reached. Few search nodes suffice, since only nearest polygons are looked up and
        // no paths.
        dtNavMeshQuery query;
        query.init(&mesh, 16);
        const dtQueryFilter any;
        std::unordered_set<dtPolyRef> reached;
        std::vector<dtPolyRef> waiting;
        const auto reach = [&](dtPolyRef polygon) {
            // Zero means no polygon was found. Queueing a polygon only on its first visit ends the
            // flood where links run in circles.
            if (polygon && reached.insert(polygon).second) waiting.push_back(polygon);
        };
        for (const Vec3& start : _plan.Starts) {
            // Reach to each side of a start. One with no ground in that box adds nothing, and if
            // none finds ground, the whole mesh loses its flags.
            constexpr float Around[] = {2, 2, 2};
            dtPolyRef polygon = 0;
            query.findNearestPoly(&start.x, Around, &any, &polygon, nullptr);
            reach(polygon);
        }
        while (!waiting.empty()) {
            const dtMeshTile* tile = nullptr;
            const dtPoly* polygon = nullptr;
            mesh.getTileAndPolyByRefUnsafe(waiting.back(), &tile, &polygon);
            waiting.pop_back();
            for (unsigned link = polygon->firstLink; link != DT_NULL_LINK; link = tile->links[link].next)
                reach(tile->links[link].ref);
        }
        for (int i = 0; i < mesh.getMaxTiles(); ++i) {
            // The overload for a constant mesh is the public one.
            const dtMeshTile* tile = std::as_const(mesh).getTile(i);
            // There are more slots than tiles, and vacant ones have no header.
            for (int k = 0; tile->header && k < tile->header->polyCount; ++k)
                if (const dtPolyRef polygon = mesh.getPolyRefBase(tile) | dtPolyRef(k); !reached.contains(polygon))
                    mesh.setPolyFlags(polygon, 0);
        }
    }

    const NavPlan& _plan;
    // Refers into the list of agent kinds, which may move when it grows: add no kind while a mesh
    // is being built. The plan must outlive the builder too.
    const NavAgentKind& _kind;
    float _steepest = 0;
    Vec3 _min{1e9f}, _max{-1e9f};
    float _side = 0;
    int _border = 0, _across = 0, _along = 0;
    std::vector<Tile> _tiles;
};

}  // namespace

NavMesh::NavMesh(std::unique_ptr<Walkable> walkable) : _walkable(std::move(walkable)) {}
// Defined here because the header only declares `Walkable`, and destroying it needs the full type.
NavMesh::~NavMesh() = default;

// Gives null when the plan has no ground. `agentKind` must be an id that `AgentKinds` already
// holds.
std::shared_ptr<const NavMesh> NavMesh::Build(const NavPlan& plan, int agentKind) {
    Builder builder(plan, agentKind);
    if (!builder.HasGround()) return {};
    auto walkable = builder.Build();
    walkable->AgentKind = agentKind;
    return std::make_shared<const NavMesh>(std::move(walkable));
}

namespace {

/// What stands before the tiles in a file; each of them follows its size.
struct Head {
    // The struct is written as raw memory, so adding, removing or reordering members changes the
    // file format.
    dtNavMeshParams Params;
    int AgentKind;
    float Lift;
    Vec3 Min, Max;
};

// Only a view: the value must live until the bytes have been copied.
template <class T>
std::string_view BytesOf(const T& value) {
    return {reinterpret_cast<const char*>(&value), sizeof value};
}

/// Cuts a value off the front; false: there is not enough left.
template <class T>
bool Take(std::string_view& bytes, T& value) {
    if (bytes.size() < sizeof value) return false;
    // Copied rather than cast, as the value may lie unaligned in the bytes.
    std::memcpy(&value, bytes.data(), sizeof value);
    bytes.remove_prefix(sizeof value);
    return true;
}

}  // namespace

// Polygon flags are part of a tile's data, so what `DropUnreached` removed stays removed after
// loading, without the plan.
std::string NavMesh::ToBytes() const {
    const dtNavMesh& mesh = *_walkable->Mesh;
    std::string bytes(
        BytesOf(Head{*mesh.getParams(), _walkable->AgentKind, _walkable->Lift, _walkable->Min, _walkable->Max}));
    for (int i = 0; i < mesh.getMaxTiles(); ++i) {
        const dtMeshTile& tile = *mesh.getTile(i);
        if (!tile.header) continue;
        bytes += BytesOf(tile.dataSize);
        bytes.append(reinterpret_cast<const char*>(tile.data), size_t(tile.dataSize));
    }
    return bytes;
}

std::shared_ptr<const NavMesh> NavMesh::FromBytes(std::string_view bytes) {
    Head head;
    if (!Take(bytes, head)) return {};
    auto walkable = std::make_unique<Walkable>();
    walkable->Mesh.reset(dtAllocNavMesh());
    std::tie(walkable->AgentKind, walkable->Lift, walkable->Min, walkable->Max) =
        std::tie(head.AgentKind, head.Lift, head.Min, head.Max);
    if (dtStatusFailed(walkable->Mesh->init(&head.Params))) return {};
    while (!bytes.empty()) {
        int size = 0;
        // A cut-off size, one that isn't positive and one beyond the remaining bytes all end the
        // loading before anything is allocated for it.
        if (!Take(bytes, size) || size <= 0 || size_t(size) > bytes.size()) return {};
        // Must come from the library's allocator, because the mesh releases it with the matching
        // free.
        auto* const data = static_cast<unsigned char*>(dtAlloc(size_t(size), DT_ALLOC_PERM));
        std::memcpy(data, bytes.data(), size_t(size));
        bytes.remove_prefix(size_t(size));
        if (dtStatusFailed(walkable->Mesh->addTile(data, size, DT_TILE_FREE_DATA, 0, nullptr))) {
            // The mesh takes over the buffer only on success.
            dtFree(data);
            return {};
        }
    }
    return std::make_shared<const NavMesh>(std::move(walkable));
}

}  // namespace engine
