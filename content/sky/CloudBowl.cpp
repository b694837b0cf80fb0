/*
 * Builds the bowl as a grid of 11 rings with 29 points each and joins neighbouring rings with two
 * triangles per cell.
 */
#include "content/sky/CloudBowl.h"

#include <cmath>

namespace content {

using engine::Vec2;

std::shared_ptr<engine::Mesh> CloudBowl() {
    constexpr uint32_t Rings = 10, Sides = 28;
    constexpr float Height = 0.16f, BelowHorizon = 0.012f;
    engine::MeshData bowl;
    for (uint32_t ring = 0; ring <= Rings; ++ring)
        for (uint32_t side = 0; side <= Sides; ++side) {
            const float radius = float(ring) / Rings, turn = 2 * engine::Pi * float(side) / Sides;
            const Vec2 at = Vec2(std::cos(turn), std::sin(turn)) * radius;
            // The height is 0.148 at the centre and -0.012 at the rim, so the edge dips below the
            // horizon.
            bowl.Positions.push_back({at.x, Height * (1 - radius * radius) - BelowHorizon, at.y});
            bowl.Uvs.push_back(at * 0.5f + 0.5f);
        }
    for (uint32_t ring = 0; ring < Rings; ++ring)
        for (uint32_t side = 0; side < Sides; ++side) {
            // The last point of a ring repeats the first, so b needs no wrapping round.
            const uint32_t a = ring * (Sides + 1) + side, b = a + 1, c = a + Sides + 1, d = c + 1;
            bowl.AddTriangle(a, c, b);
            bowl.AddTriangle(b, c, d);
        }
    return engine::Mesh::Create(std::move(bowl), "clouds");
}

}  // namespace content
