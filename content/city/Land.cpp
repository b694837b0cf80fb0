/*
 * Turns the city map, noise and a seeded random source into the meshes of streets, coast, sea,
 * hills and clouds. The methods share no data; each builds its result anew. Sea, Hills and Clouds
 * lay out rows of points for AddNet, which writes only positions and triangles, so normals remain
 * the caller's task. Coast looks up its corners in a map instead, because its grid has gaps.
 * Corners are named in one turning order, by which ground and water face up and the hills face the
 * middle.
 */
#include "content/city/Land.h"

#include "content/Scatter.h"
#include "content/city/CityMap.h"
#include "content/city/GroundMap.h"
#include "content/city/Palette.h"
#include "content/modelling/Masonry.h"
#include "engine/core/Random.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace content {

namespace {

using engine::Color;

/// A net of points whose meshes share corners; rows and columns as seen from above, row by row.
void AddNet(MeshData& mesh, const std::vector<Vec3>& points, size_t columns, bool closed) {
    // Taken before the points go in, so that the indices also fit a mesh that already holds
    // vertices, as a cloud does from its second ball on. Points left over after the last full row
    // would get no triangles.
    const uint32_t first = uint32_t(mesh.VertexCount());
    mesh.Positions.insert(mesh.Positions.end(), points.begin(), points.end());
    const size_t rows = points.size() / columns;
    for (size_t row = 0; row + 1 < rows; ++row)
        for (size_t column = 0; column + (closed ? 0 : 1) < columns; ++column) {
            // In a closed net the last column joins the first, so callers must not repeat the
            // first point: of 10 columns, column 9 is followed by column 0.
            const uint32_t next = uint32_t((column + 1) % columns);
            const uint32_t a = first + uint32_t(row * columns + column), d = first + uint32_t(row * columns) + next;
            const uint32_t b = a + uint32_t(columns), c = d + uint32_t(columns);
            mesh.AddTriangle(a, b, c);
            mesh.AddTriangle(a, c, d);
        }
}

// Share 0 points along z and 0.25 along x. Shares below 0 or above 1 just go round again.
Vec2 OnRing(float share) {
    const float angle = share * 2 * engine::Pi;
    return {std::sin(angle), std::cos(angle)};
}

/// A smooth ball that hardly reaches below its floor. Its openness is the height, by which clouds are coloured.
void AddHeap(MeshData& mesh, Vec3 middle, Vec3 radii, float floor) {
    constexpr int Columns = 10, Rows = 6;
    std::vector<Vec3> points;
    for (int row = 0; row < Rows; ++row)  // from the top down
        for (int column = 0; column < Columns; ++column) {
            const float slope = engine::Pi * float(row) / (Rows - 1);
            // Odd rows are turned by half a column. In the first and last row the sine is 0, so
            // their ten points meet at a pole.
            const Vec2 around = OnRing((float(column) + 0.5f * float(row % 2)) / Columns) * std::sin(slope);
            const Vec3 normal(around.x, std::cos(slope), around.y);
            Vec3 point = middle + normal * radii;
            // Keeps 12 % of the depth below the floor: a point 100 m under it ends 12 m under it.
            if (point.y < floor) point.y = engine::Lerp(floor, point.y, 0.12f);
            points.push_back(point);
            // The normal of a round ball, tilted up a little; the radii and the flattened floor do
            // not change it. The tilt is shorter than the normal, so the sum cannot be zero.
            mesh.Normals.push_back(glm::normalize(normal + Vec3(0, 0.15f, 0)));
            mesh.Openness.push_back(engine::Clamp01((point.y - floor) / 420));
        }
    AddNet(mesh, points, Columns, true);
}

}  // namespace

MeshData Land::Streets() {
    Masonry masonry;
    for (int z = CityMap::FirstChunk; z < CityMap::EndChunk; ++z)
        for (int x = CityMap::FirstChunk; x < CityMap::EndChunk; ++x) {
            const Int2 chunk(x, z);
            Facing ground;
            const Use use = CityMap::UseOf(chunk);
            // Built chunks of the Gardens count as green. As isGreen is asked first in both
            // choices below, they get lawn and not paving.
            const bool isGreen = use == Use::Green || use == Use::Landmark ||
                                 (use == Use::Built && CityMap::DistrictOf(chunk) == District::Gardens);
            ground.Color = isGreen               ? palette::Lawn
                           : use == Use::Square  ? palette::Plaza
                           : use == Use::Harbour ? palette::Yard
                                                 : palette::Paving;
            ground.Glass = isGreen               ? 0.5f
                           : use == Use::Square  ? 1
                           : use == Use::Harbour ? 0.2f
                                                 : 0;  // what the shader "Streets" lays there
            const auto [low, high] = CityMap::GroundOf(chunk);
            masonry.Quad({low.x, 0, low.y}, {low.x, 0, high.y}, {high.x, 0, high.y}, {high.x, 0, low.y}, ground);
        }
    return std::move(masonry.Mesh);
}

std::vector<MeshData> Land::Coast() {
    // Squares all round the streets, as far as there is land or shallow water.
    constexpr float Square = 12, Reach = 1600, TooDeep = -6;
    // The grid reaches 133 squares, or 1596 m, each way. `Streets` is rounded down, so the hole in
    // the coast never extends past StreetsEnd and no gap opens there.
    constexpr int PieceSquares = 50, Half = int(Reach / Square), Streets = int(CityMap::StreetsEnd / Square);
    std::map<std::pair<int, int>, std::pair<MeshData, std::map<std::pair<int, int>, uint32_t>>> pieces;
    const auto height = [&](int x, int z) { return CityMap::HeightAt(Vec2(x, z) * Square); };
    for (int z = -Half; z < Half; ++z)
        for (int x = -Half; x < Half; ++x) {
            if (x >= -Streets && x < Streets && z >= -Streets && z < Streets) continue;
            // One shallow corner is enough to keep a square. The mesh therefore breaks off only
            // where the ground is already deeper than TooDeep, or at the end of the grid.
            if (std::max({height(x, z), height(x + 1, z), height(x, z + 1), height(x + 1, z + 1)}) < TooDeep) continue;
            // Rounds down, as whole-number division would put squares -49 to 49 into one piece of
            // double width. The entry is made only for a square that is kept, so no piece is
            // empty.
            auto& [mesh, known] =
                pieces[{engine::FloorToInt(double(x) / PieceSquares), engine::FloorToInt(double(z) / PieceSquares)}];
            const auto corner = [&](int u, int v) {
                // The vertex count is the index the corner gets if it is new; a known corner keeps
                // its old one. Corners are shared within a piece only.
                const auto [entry, isNew] = known.emplace(std::pair(u, v), uint32_t(mesh.VertexCount()));
                if (isNew) {
                    mesh.Positions.push_back({float(u) * Square, height(u, v), float(v) * Square});
                    // Taken from the heights on both sides, not from the triangles, so that
                    // neighbouring pieces have equal normals along their seam. Ground rising 12 m
                    // per square towards x gives (-24, 24, 0), a slope of 45 degrees.
                    mesh.Normals.push_back(glm::normalize(
                        Vec3(height(u - 1, v) - height(u + 1, v), 2 * Square, height(u, v - 1) - height(u, v + 1))));
                }
                return entry->second;
            };
            const uint32_t a = corner(x, z), b = corner(x, z + 1), c = corner(x + 1, z + 1), d = corner(x + 1, z);
            mesh.AddTriangle(a, b, c);
            mesh.AddTriangle(a, c, d);
        }
    std::vector<MeshData> meshes;
    for (auto& [place, piece] : pieces) meshes.push_back(std::move(piece.first));
    return meshes;
}

MeshData Land::Sea() {
    // Meshes of 30 m near the middle, wider and wider outward.
    std::vector<float> lines{0};
    for (float at = 30; at < 90; at += 30) lines.push_back(at);
    for (float at = 90; at < 26000; at *= 1.6f) lines.push_back(at);
    const size_t half = lines.size();
    // Mirrors the lines to the negative side, keeping them in ascending order. Each insertion
    // shifts the rest by one, so after i - 1 of them line i stands at 2 * i - 1.
    for (size_t i = 1; i < half; ++i) lines.insert(lines.begin(), -lines[2 * i - 1]);
    std::vector<Vec3> points;
    for (const float z : lines)
        for (const float x : lines) points.push_back({x, CityMap::SeaLevel, z});
    MeshData mesh;
    AddNet(mesh, points, lines.size(), false);
    mesh.Normals.assign(mesh.VertexCount(), engine::Up);
    return mesh;
}

MeshData Land::Hills() {
    struct Range {
        float Distance, Height;
        int Points;
        float Seed, Valley;
    };
    constexpr Range Ranges[] = {{9500, 900, 150, 1, 0.30f}, {7000, 560, 130, 23, 0.42f}, {5200, 260, 110, 71, 0.52f}};
    struct Step {
        float Near, High;
    };
    constexpr Step Steps[] = {{0, 0}, {0.55f, 0.42f}, {0.86f, 0.75f}, {1, 1}};  // from the foot to the crest
    MeshData mesh;
    for (const Range& range : Ranges) {
        std::vector<Vec3> points(size_t(range.Points) * std::size(Steps));
        for (int i = 0; i < range.Points; ++i) {
            const Vec2 way = OnRing(float(i) / float(range.Points));
            // Noise up to Valley gives no hill at all, and from 0.85 on the full mass; a larger
            // Valley thus leaves more of the ring flat.
            const float mass = glm::smoothstep(range.Valley, 0.85f, Noise(way * 2.1f + range.Seed + 9.f));
            const float crags =
                Noise(way * 9.f + range.Seed + 40.f) * 0.6f + Noise(way * 25.f + range.Seed + 90.f) * 0.3f;
            const float height = mass * range.Height * (0.35f + crags);
            for (size_t step = 0; step < std::size(Steps); ++step) {
                const bool isSlope = step == 1 || step == 2;
                const float uneven = isSlope ? Noise({float(i) * 3.1f + float(step) * 7, range.Seed}) - 0.5f : 0;
                // The foot stands at 84 % of the distance and the crest at all of it: 7980 m and
                // 9500 m for the first range. Only the two rows between are shifted.
                const Vec2 at = way * range.Distance * (0.84f + 0.16f * Steps[step].Near + 0.05f * uneven);
                // Each step is a row of the net, though the loop fills it column by column, hence
                // the size given beforehand. The foot lies 3 m under the sea, and so does the
                // whole strip where the mass is 0.
                points[step * size_t(range.Points) + size_t(i)] = {
                    at.x, CityMap::SeaLevel - 3 + Steps[step].High * height, at.y};
            }
        }
        AddNet(mesh, points, size_t(range.Points), true);
    }
    mesh.Facet();
    return mesh;
}

std::vector<MeshData> Land::Clouds() {
    constexpr int Count = 30;
    // A fixed seed, so the sky does not change from run to run. An added or moved draw changes the
    // clouds that follow.
    engine::RandomSource chance(5);
    std::vector<MeshData> clouds(Count);
    for (int i = 0; i < Count; ++i) {
        // Each cloud has a sector of 12 degrees and strays at most 4.2 from its place, so they
        // keep their order round the ring.
        const Vec2 way = OnRing((float(i) + chance.Range(-0.35f, 0.35f)) / Count), along(way.y, -way.x);
        const float distance = chance.Range(3800.f, 9500.f), floor = chance.Range(620.f, 1250.f) + distance * 0.035f;
        // Grows with the distance, so that far clouds do not look smaller than near ones.
        const float size = chance.Range(0.7f, 1.5f) * distance / 6000;
        const int balls = chance.Range(5, 11);
        for (int k = 0; k < balls; ++k) {  // large ones in the middle
            // With five balls, side runs -0.8, -0.4, 0, 0.4, 0.8 and swell 0.52, 0.88, 1, 0.88,
            // 0.52.
            const float side = (float(k) + 0.5f) / float(balls) * 2 - 1, swell = 1 - side * side * 0.75f;
            const float radius = chance.Range(150.f, 290.f) * swell * size;
            const Vec2 at = way * (distance + chance.Range(-150.f, 150.f)) +
                            along * (side * 620 * size + chance.Range(-60.f, 60.f));
            // Low enough for most of the ball's underside to be flattened by AddHeap: with radius
            // 200 and no extra lift the middle is 70 m above the floor and the bottom would hang
            // 100 m below.
            const float height = radius * 0.35f + chance.Range(0.f, 90.f) * swell * size;
            AddHeap(clouds[size_t(i)], {at.x, floor + height, at.y}, Vec3(1.25f, 0.85f, 1.25f) * radius, floor);
        }
    }
    return clouds;
}

}  // namespace content
