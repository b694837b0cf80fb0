// Makes ground walkable, in square tiles.
#include "engine/jobs/Jobs.h"
#include "engine/navigation/Ground.h"

#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/Recast.h>

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstring>

namespace engine {

using navigation::Walkable;

namespace {

constexpr float CellHeight = 0.1f;
constexpr int TileCells = 100;
constexpr int MaxCorners = 6;  ///< Of a polygon.

template <class T, void (*FreeIt)(T*)>
struct Freed {
    void operator()(T* t) const { FreeIt(t); }
};
using Heightfield = std::unique_ptr<rcHeightfield, Freed<rcHeightfield, rcFreeHeightField>>;
using OpenField = std::unique_ptr<rcCompactHeightfield, Freed<rcCompactHeightfield, rcFreeCompactHeightfield>>;
using Contours = std::unique_ptr<rcContourSet, Freed<rcContourSet, rcFreeContourSet>>;
using Polygons = std::unique_ptr<rcPolyMesh, Freed<rcPolyMesh, rcFreePolyMesh>>;

/// What lies in one tile, by its number in the plan.
struct Tile {
    struct Piece {
        uint32_t Ground, Corner;
    };
    std::vector<Piece> Triangles;
    std::vector<uint32_t> Obstacles, Markings;
    unsigned char* Data = nullptr;
    int Size = 0;
};

class Builder {
public:
    Builder(const NavPlan& plan, int agentKind) : _plan(plan), _kind(Navigation::AgentKinds()[agentKind]) {
        for (const NavPlan::Ground& ground : plan.Grounds)
            for (const Vec3& corner : ground.Corners) {
                _min = glm::min(_min, corner);
                _max = glm::max(_max, corner);
            }
        _side = plan.CellSize * TileCells;
        _border = int(std::ceil(_kind.Radius / plan.CellSize)) + 3;
        _across = std::max(int(std::ceil((_max.x - _min.x) / _side)), 1);
        _along = std::max(int(std::ceil((_max.z - _min.z) / _side)), 1);
    }

    bool HasGround() const { return _min.x < _max.x && _min.z < _max.z; }

    std::unique_ptr<Walkable> Build() {
        _tiles.resize(size_t(_across) * _along);
        Distribute();
        ParallelFor(int(_tiles.size()), 1, [this](int tile) { BuildTile(tile); }).Complete();

        auto walkable = std::make_unique<Walkable>();
        walkable->Mesh.reset(dtAllocNavMesh());
        walkable->Lift = CellHeight;
        walkable->Min = _min;
        walkable->Max = _max;
        dtNavMeshParams params{};
        std::memcpy(params.orig, &_min, sizeof params.orig);
        params.tileWidth = params.tileHeight = _side;
        const int tileBits = std::bit_width(_tiles.size());
        params.maxTiles = 1 << tileBits;
        params.maxPolys = 1 << (22 - tileBits);  // what fits into the library's references
        walkable->Mesh->init(&params);
        for (const Tile& tile : _tiles)
            if (tile.Data) walkable->Mesh->addTile(tile.Data, tile.Size, DT_TILE_FREE_DATA, 0, nullptr);
        return walkable;
    }

private:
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
                const Vec3 front = glm::cross(b - a, c - a);
                if (front.y <= std::cos(Radians(_kind.Slope)) * glm::length(front)) continue;
                const Vec3 min = glm::min(a, glm::min(b, c)), max = glm::max(a, glm::max(b, c));
                ForTilesAt({min.x, min.z}, {max.x, max.z}, [&](Tile& tile) { tile.Triangles.push_back({g, i}); });
            }
        }
        Distribute(_plan.Obstacles, &Tile::Obstacles);
        Distribute(_plan.Markings, &Tile::Markings);
    }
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

    static void Mark(rcContext& context, const NavPlan::Region& region, unsigned char area,
                     rcCompactHeightfield& field) {
        std::vector<float> corners;
        for (const Vec2& corner : region.Outline) corners.insert(corners.end(), {corner.x, 0, corner.y});
        rcMarkConvexPolyArea(&context, corners.data(), int(region.Outline.size()), region.Bottom, region.Top, area,
                             field);
    }

    void BuildTile(int number) {
        Tile& tile = _tiles[size_t(number)];
        if (tile.Triangles.empty()) return;
        rcContext context(false);
        const float cell = _plan.CellSize, reach = float(_border) * cell;
        const Vec3 corner = _min + Vec3(float(number % _across), 0, float(number / _across)) * _side;
        const Vec3 min = corner - Vec3(reach, 1, reach),
                   max{corner.x + _side + reach, _max.y + _kind.Height + 1, corner.z + _side + reach};
        const int width = TileCells + 2 * _border, climb = int(_kind.Climb / CellHeight);

        const Heightfield solid(rcAllocHeightfield());
        rcCreateHeightfield(&context, *solid, width, width, &min.x, &max.x, cell, CellHeight);
        for (const auto& [ground, first] : tile.Triangles) {
            const Vec3* corners = &_plan.Grounds[ground].Corners[first];
            rcRasterizeTriangle(&context, &corners[0].x, &corners[1].x, &corners[2].x,
                                (unsigned char)(_plan.Grounds[ground].Area + 1), *solid, climb);
        }
        const OpenField open(rcAllocCompactHeightfield());
        rcBuildCompactHeightfield(&context, int(std::ceil(_kind.Height / CellHeight)), climb, *solid, *open);
        // Buildings keep people at a distance, the edge of a pavement does not.
        for (const uint32_t i : tile.Obstacles) Mark(context, _plan.Obstacles[i], RC_NULL_AREA, *open);
        rcErodeWalkableArea(&context, int(std::ceil(_kind.Radius / cell)), *open);
        for (const uint32_t i : tile.Markings)
            Mark(context, _plan.Markings[i], (unsigned char)(_plan.Markings[i].Area + 1), *open);
        rcBuildRegionsMonotone(&context, *open, _border, 8, 20);  // the other ways lose small areas

        const Contours contours(rcAllocContourSet());
        rcBuildContours(&context, *open, 1.3f, int(12 / cell), *contours);
        const Polygons polygons(rcAllocPolyMesh());
        rcBuildPolyMesh(&context, *contours, MaxCorners, *polygons);
        if (polygons->npolys) Store(tile, *polygons, number);
    }

    void Store(Tile& tile, rcPolyMesh& polygons, int number) {
        for (int i = 0; i < polygons.npolys; ++i) polygons.flags[i] = (unsigned short)(1u << (polygons.areas[i] - 1));
        dtNavMeshCreateParams params{};
        params.verts = polygons.verts;
        params.vertCount = polygons.nverts;
        params.polys = polygons.polys;
        params.polyAreas = polygons.areas;
        params.polyFlags = polygons.flags;
        params.polyCount = polygons.npolys;
        params.nvp = polygons.nvp;
        params.walkableHeight = _kind.Height;
        params.walkableRadius = _kind.Radius;
        params.walkableClimb = _kind.Climb;
        params.tileX = number % _across;
        params.tileY = number / _across;
        std::memcpy(params.bmin, polygons.bmin, sizeof params.bmin);
        std::memcpy(params.bmax, polygons.bmax, sizeof params.bmax);
        params.cs = _plan.CellSize;
        params.ch = CellHeight;
        params.buildBvTree = true;
        dtCreateNavMeshData(&params, &tile.Data, &tile.Size);
    }

    const NavPlan& _plan;
    const NavAgentKind& _kind;
    Vec3 _min{1e9f}, _max{-1e9f};
    float _side = 0;
    int _border = 0, _across = 0, _along = 0;
    std::vector<Tile> _tiles;
};

}  // namespace

NavMesh::NavMesh(std::unique_ptr<Walkable> walkable) : _walkable(std::move(walkable)) {}
NavMesh::~NavMesh() = default;

std::shared_ptr<const NavMesh> NavMesh::Build(const NavPlan& plan, int agentKind) {
    Builder builder(plan, agentKind);
    if (!builder.HasGround()) return {};
    auto walkable = builder.Build();
    walkable->AgentKind = agentKind;
    return std::make_shared<const NavMesh>(std::move(walkable));
}

}  // namespace engine
