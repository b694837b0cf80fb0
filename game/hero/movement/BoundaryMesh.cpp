// The wall of `Vyrn_Boundary`: its polygon as floor and ceiling, and a face for each edge.
#include "engine/core/Text.h"
#include "engine/render/Mesh.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/hero/movement/Vyrn_Boundary.h"

#include <algorithm>
#include <numeric>

namespace game {

namespace {

using Corners = std::vector<Vec3>;

// Twice the signed area of a, b, c: positive when the path bends left, seen with x to the right
// and y up. (0,0), (1,0), (1,1) gives 1.
float Turn(Vec2 a, Vec2 b, Vec2 c) { return (b.x - a.x) * (c.y - b.y) - (b.y - a.y) * (c.x - b.x); }

// Shoelace sum, whose sign tells which way round the corners run. The square (-25,-25), (-25,25),
// (25,25), (25,-25) gives -2500.
float SignedArea(const Corners& corners) {
    float area = 0;
    for (size_t i = 0; i < corners.size(); ++i) {
        const Vec2 a = XZ(corners[i]), b = XZ(corners[(i + 1) % corners.size()]);
        area += (a.x * b.y - a.y * b.x) / 2;
    }
    return area;
}

// Works for either winding: p is out only when it lies left of one side and right of another. A
// point on an edge gives 0 there and counts as in.
bool PointInTriangle(Vec2 p, Vec2 a, Vec2 b, Vec2 c) {
    const auto side = [p](Vec2 from, Vec2 to) {
        return (p.y - from.y) * (to.x - from.x) - (p.x - from.x) * (to.y - from.y);
    };
    const float sides[] = {side(a, b), side(b, c), side(c, a)};
    return !(std::ranges::any_of(sides, [](float s) { return s < 0; }) &&
             std::ranges::any_of(sides, [](float s) { return s > 0; }));
}

/// Cuts one corner off after another. One that crosses itself stays partly open.
std::vector<std::array<uint32_t, 3>> Triangulate(const Corners& corners) {
    constexpr float Flat = 1e-6f;
    // Makes a convex corner's turn positive whichever way the polygon runs.
    const float sign = SignedArea(corners) > 0 ? 1 : -1;
    std::vector<uint32_t> left(corners.size());
    std::iota(left.begin(), left.end(), 0u);
    std::vector<std::array<uint32_t, 3>> triangles;
    const auto at = [&](uint32_t index) { return XZ(corners[index]); };
    const auto neighbours = [&](size_t i) {
        return std::array{left[(i + left.size() - 1) % left.size()], left[i], left[(i + 1) % left.size()]};
    };
    const auto isEar = [&](const std::array<uint32_t, 3>& t) {
        // Corners that bend inwards or run straight on are no ears: the cut would lie outside the
        // polygon or have no area.
        if (Turn(at(t[0]), at(t[1]), at(t[2])) * sign <= Flat) return false;
        return std::ranges::none_of(left, [&](uint32_t other) {
            return !std::ranges::count(t, other) && PointInTriangle(at(other), at(t[0]), at(t[1]), at(t[2]));
        });
    };
    while (left.size() > 3) {
        size_t i = 0;
        while (i < left.size() && !isEar(neighbours(i))) ++i;
        // No ear is left. What was cut so far goes back, and if that is nothing,
        // CreateBoundaryMesh makes no wall.
        if (i == left.size()) return triangles;
        triangles.push_back(neighbours(i));
        left.erase(left.begin() + long(i));
    }
    // Needs at least three corners to have come in; the last three are taken without the ear test.
    triangles.push_back({left[0], left[1], left[2]});
    return triangles;
}

// Swaps b and c where needed so that the cross product of the edges points towards front; callers
// may pass either winding.
void AddFacingTriangle(MeshData& mesh, uint32_t a, uint32_t b, uint32_t c, Vec3 front) {
    const std::vector<Vec3>& p = mesh.Positions;
    if (glm::dot(glm::cross(p[b] - p[a], p[c] - p[a]), front) >= 0)
        mesh.AddTriangle(a, b, c);
    else
        mesh.AddTriangle(a, c, b);
}

void AddVertex(MeshData& mesh, Vec3 position, Vec3 normal, Vec2 uv) {
    mesh.Positions.push_back(position);
    mesh.Normals.push_back(normal);
    mesh.Uvs.push_back(uv);
}

/// Corners of the area, and how far its wall rises.
struct Outline {
    const Corners& Points;
    float Low, Top;
    float Facing;  // 1: seen from outside, -1: from inside
    const SceneObject& Object;

    Vec3 At(size_t corner, float height) const { return SetY(Points[corner % Points.size()], height); }
    // Measured in the world, so that the walls' uvs stay in metres when the object is scaled.
    float Length(Vec3 from, Vec3 to) const { return glm::distance(Object.ToWorld(from), Object.ToWorld(to)); }
};

// Floor corners take the indices 0 to count - 1 and ceiling corners count to 2 * count - 1, so the
// mesh must still be empty here and AddWalls has to come after.
void AddCaps(MeshData& mesh, const Outline& outline, const std::vector<std::array<uint32_t, 3>>& triangles) {
    const uint32_t count = uint32_t(outline.Points.size());
    for (const bool isTop : {false, true})
        for (uint32_t i = 0; i < count; ++i) {
            const Vec3 place = outline.At(i, isTop ? outline.Top : outline.Low);
            AddVertex(mesh, place, Up * (isTop ? outline.Facing : -outline.Facing), XZ(outline.Object.ToWorld(place)));
        }
    for (const auto& [a, b, c] : triangles) {
        AddFacingTriangle(mesh, count + a, count + b, count + c, Up);
        AddFacingTriangle(mesh, a, b, c, -Up);
    }
}

void AddWalls(MeshData& mesh, const Outline& outline) {
    const float sign = SignedArea(outline.Points) > 0 ? 1 : -1;
    float along = 0;  // metres round the area
    // An edge gets four vertices of its own, because neighbouring faces differ in their normals.
    for (size_t i = 0; i < outline.Points.size(); ++i) {
        const Vec3 from = outline.At(i, outline.Low), to = outline.At(i + 1, outline.Low);
        const Vec3 fromTop = outline.At(i, outline.Top), toTop = outline.At(i + 1, outline.Top);
        // A quarter turn of the edge gives its right-hand side, and sign corrects that for the
        // other winding: (-25,-25) to (-25,25) turns to (1,0,0), and sign -1 makes it (-1,0,0),
        // away from the middle.
        const Vec3 outward = Normalised(Vec3(to.z - from.z, 0, from.x - to.x)) * sign,
                   normal = outward * outline.Facing;
        const float length = outline.Length(from, to);
        const uint32_t first = uint32_t(mesh.VertexCount());
        AddVertex(mesh, from, normal, {along, 0});
        AddVertex(mesh, to, normal, {along + length, 0});
        AddVertex(mesh, toTop, normal, {along + length, outline.Length(to, toTop)});
        AddVertex(mesh, fromTop, normal, {along, outline.Length(from, fromTop)});
        AddFacingTriangle(mesh, first, first + 1, first + 2, outward);
        AddFacingTriangle(mesh, first, first + 2, first + 3, outward);
        along += length;
    }
}

}  // namespace

std::shared_ptr<Mesh> Vyrn_Boundary::CreateBoundaryMesh() const {
    if (!HasValidPolygon()) return nullptr;
    const std::vector<std::array<uint32_t, 3>> caps = Triangulate(Points);
    if (caps.empty()) return nullptr;

    const auto [low, high] = std::minmax(minimumHeight, maximumHeight);
    // Equal heights would leave walls without area, so the ceiling is lifted a little.
    const float top = Approximately(low, high) ? low + 0.01f : high;
    const Outline outline{Points, low, top, inwardFacing ? -1.f : 1.f, *Object()};
    MeshData mesh;
    AddCaps(mesh, outline, caps);
    AddWalls(mesh, outline);
    // The triangles were wound to be seen from outside, while the normals already follow Facing.
    // Swapping two corners of each turns the faces inwards to match.
    if (inwardFacing)
        for (size_t i = 0; i < mesh.Corners.size(); i += 3) std::swap(mesh.Corners[i + 1], mesh.Corners[i + 2]);
    return Mesh::Create(std::move(mesh), Object()->Name + " wall");
}

}  // namespace game
