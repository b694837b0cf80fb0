/*
 * Both components draw their lines anew in OnLateFrame, for one frame each time, so the lines go
 * when the component does. One joins the points it was given in world space; the other works its
 * lines out from the mesh, in the space of its object, and moves them into the world as it draws.
 */
#include "game/tools/drawing/PathGizmos.h"

#include "engine/render/MeshRenderer.h"
#include "game/tools/drawing/DebugLines.h"
#include "game/tools/drawing/GizmoUtility.h"

#include <algorithm>
#include <tuple>

namespace game {

static constexpr Color Cyan{0, 1, 1};

void NavMeshPathContainer::OnLateFrame() {
    constexpr float PointRadius = 0.1f;  // metres
    for (size_t i = 1; i < pathPoints.size(); ++i) {
        DebugLines::Draw(pathPoints[i - 1], pathPoints[i], Cyan);
        GizmoUtility::DrawWireSphere(pathPoints[i - 1], PointRadius, Cyan);
    }
}

void MeshPathExtractor::OnLateFrame() {
    if (!_meshFilter) _meshFilter = Object()->Get<MeshRenderer>();
    if (!_meshFilter || !_meshFilter->Mesh) return;
    Extract(_meshFilter->Mesh->Data());
    for (const auto& [from, to] : extractedPathSegments)
        DebugLines::Draw(Object()->ToWorld(from), Object()->ToWorld(to), Cyan);
}

/// Neighbours share edges, and run along them in opposite directions: each counts once.
void MeshPathExtractor::Extract(const MeshData& mesh) {
    constexpr float Level = 0.01f;  // metres
    extractedPathSegments.clear();
    if (mesh.Positions.empty()) return;
    const float lowest = std::ranges::min(mesh.Positions, {}, &Vec3::y).y;
    const auto isLow = [&](Vec3 place) { return place.y - lowest < Level; };
    const auto key = [](Vec3 v) { return std::tuple(v.x, v.y, v.z); };
    for (size_t i = 0; i < mesh.Corners.size(); ++i) {
        // Three corners make a triangle, and its last leads back to its first: after i = 5 comes
        // 3.
        const size_t next = i % 3 == 2 ? i - 2 : i + 1;
        const Vec3 a = mesh.Positions[mesh.Corners[i]], b = mesh.Positions[mesh.Corners[next]];
        // The smaller end goes first, so that both directions of an edge become the same pair.
        if (isLow(a) && isLow(b)) extractedPathSegments.push_back(key(a) < key(b) ? std::pair(a, b) : std::pair(b, a));
    }
    const auto edge = [&](const std::pair<Vec3, Vec3>& ends) { return std::pair(key(ends.first), key(ends.second)); };
    // unique drops only equal neighbours, so equal edges must stand side by side first.
    std::ranges::sort(extractedPathSegments, {}, edge);
    const auto doubles = std::ranges::unique(extractedPathSegments);
    extractedPathSegments.erase(doubles.begin(), doubles.end());
}

}  // namespace game
