/*
 * Lays a strip of vertices, two to a row, in the object's local xy plane around its origin, opaque
 * at the foot and clear at the top, and gives the mesh to the renderer.
 */
#include "game/foundation/scenery/AlphaGradientQuad.h"

#include "engine/render/MeshRenderer.h"

#include <algorithm>

namespace game {

void AlphaGradientQuad::GenerateQuad() {
    // A single row would make t divide by zero.
    resolution = std::max(2, resolution);
    MeshData quad;
    for (int row = 0; row < resolution; ++row) {
        const float t = float(row) / float(resolution - 1), y = height * (t - 0.5f);
        for (const float side : {0.f, 1.f}) {
            quad.Positions.push_back({width * (side - 0.5f), y, 0});
            quad.Colors.push_back(Black.WithAlpha(1 - t));
            quad.Uvs.push_back({side, t});
        }
        if (row == 0) continue;
        // Row 3 begins at vertex 6, the row under it at 4.
        const auto left = uint32_t(row * 2), below = left - 2;
        quad.AddTriangle(below, left, below + 1);
        quad.AddTriangle(below + 1, left, left + 1);
    }
    quad.RecalculateNormals();
    Object()->Get<MeshRenderer>()->Mesh = Mesh::Create(std::move(quad), "fading quad");
}

}  // namespace game
