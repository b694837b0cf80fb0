/*
 * Builds the plan from which the walking tests make their mesh: flat ground of two triangles, four
 * strips of pavement per chunk and rectangular houses at random places. The whole is centred on
 * the origin, and two calls need not give the same houses.
 */
#pragma once
// A city to walk in: square chunks of 150 m with a street around each, pavements along it and houses inside.
#include "engine/core/Random.h"
#include "engine/navigation/Navigation.h"

namespace engine {

// The values are bit positions in area masks, as in 1 << Pavement.
enum StreetArea { Road, Pavement };

inline std::vector<Vec2> Rectangle(Vec2 min, Vec2 max) { return {min, {min.x, max.y}, max, {max.x, min.y}}; }

inline NavPlan Streets(int chunks, int houses = 30) {
    constexpr float Side = 150;
    const float half = Side * float(chunks) / 2;
    NavPlan plan;
    plan.Grounds.push_back(
        {{{-half, 0, -half}, {-half, 0, half}, {half, 0, half}, {-half, 0, -half}, {half, 0, half}, {half, 0, -half}},
         Road});
    for (int i = 0; i < chunks * chunks; ++i) {
        const Vec2 corner = Vec2(float(i % chunks), float(i / chunks)) * Side - half;
        constexpr float Kerb = 8, Wall = 12;
        // The strips along x take the corners and those along z fit between them, from 12 to 138,
        // so none overlap.
        for (const auto& [min, max] : {std::pair{Vec2(Kerb, Kerb), Vec2(Side - Kerb, Wall)},
                                       {{Kerb, Side - Wall}, {Side - Kerb, Side - Kerb}},
                                       {{Kerb, Wall}, {Wall, Side - Wall}},
                                       {{Side - Wall, Wall}, {Side - Kerb, Side - Wall}}})
            plan.Markings.push_back({.Outline = Rectangle(corner + min, corner + max), .Area = Pavement});
        for (int k = 0; k < houses; ++k) {
            // With half sizes up to 8, houses reach from 18 to 132 and keep clear of the pavement;
            // they may overlap each other.
            const Vec2 at = corner + Vec2(Random::Range(26.f, 124.f), Random::Range(26.f, 124.f)),
                       size(Random::Range(4.f, 8.f), Random::Range(4.f, 8.f));
            plan.Obstacles.push_back({.Outline = Rectangle(at - size, at + size)});
        }
    }
    return plan;
}

}  // namespace engine
