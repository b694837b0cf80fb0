#pragma once
// What stands in the rooms behind the city's walls.
#include "content/modelling/Masonry.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace content::furniture {

using namespace engine;

inline constexpr float F = -3.4f, Ceiling = 3.3f;  // metres below and above who flies through
inline constexpr float Short = 4, Long = 8;        // half their length; z leads into the building

inline Facing Plain(uint32_t color, float glow = 0) { return {.Color = Color::Hex(color), .Glow = glow}; }
/// Rows of small things by formula: books, bottles, lights, tiles. `width`, `height`: how much of each place they fill.
inline Facing Rows(uint32_t color, float width, float height, float bay, float row, float glow = 0) {
    return {.Color = Color::Hex(color),
            .WindowWidth = width,
            .WindowHeight = height,
            .Bay = bay,
            .Floor = row,
            .Glow = glow};
}

/// Things are groups of pieces: a group flies as one.
class Furnisher {
public:
    float Half = Short;
    Masonry Model;
    std::vector<size_t> First;  ///< The first vertex of each thing. The shell comes first.
    std::vector<size_t> Fixed;  ///< Things that stay where they are when the room breaks.

    void Thing() { First.push_back(Model.Mesh.VertexCount()); }
    void Box(Vec3 foot, Vec3 size, const Facing& sides) { Box(foot, size, sides, sides); }
    void Box(Vec3 foot, Vec3 size, const Facing& sides, const Facing& top) {
        Model.Box(foot, size, sides, top, foot.y > F + 0.05f ? Masonry::All : Masonry::Upper);
    }

    void Shell(uint32_t wall, const Facing& floor, uint32_t ceiling, uint32_t skirting) {
        Thing();
        constexpr float X = 3.9f, Top = Ceiling;
        const float Z = Half - 0.5f;
        const auto side = [&](Vec3 left, Vec3 right) {  // as seen from within
            const Vec3 inward = glm::normalize(glm::cross(Up, right - left)) * 0.04f;
            Model.Quad(left, {left.x, Top, left.z}, {right.x, Top, right.z}, right, Plain(wall));
            const Vec3 low = left + inward, far = right + inward;
            Model.Quad(low, low + Up * 0.9f, far + Up * 0.9f, far, Plain(skirting));
        };
        side({-X, F, -Z}, {-X, F, Z});
        side({X, F, Z}, {X, F, -Z});
        side({-X, F, Z}, {X, F, Z});
        side({X, F, -Z}, {-X, F, -Z});
        Model.Quad({-X, F, -Z}, {-X, F, Z}, {X, F, Z}, {X, F, -Z}, floor, Vec2(0),
                   {2 * X / floor.Bay, 2 * Z / floor.Floor});
        Model.Quad({-X, Top, Z}, {-X, Top, -Z}, {X, Top, -Z}, {X, Top, Z}, Plain(ceiling));
    }
    /// Tubes one behind the other.
    void LampRow(float x, float length, uint32_t color = 0xFFF2D8) {
        constexpr float Longest = 3.3f, Gap = 0.06f;
        const int count = int(std::ceil(length / Longest));
        const float each = length / float(count);
        for (int i = 0; i < count; ++i) {
            const float z = (float(i) + 0.5f) * each - length / 2;
            Thing();
            Box({x, 2.55f, z}, {0.35f, 0.12f, each - Gap}, Plain(color, 1));
        }
        for (const float end : {-0.4f, 0.4f}) Cord({x, 2.67f, length * end}, 0.04f);
    }
    void Pendant(float x, float z, float y, uint32_t shade) {
        Thing();
        Model.Drum({x, y, z}, 0.45f, 0.16f, 0.34f, 6, Plain(shade, 0.12f));
        Box({x, y - 0.05f, z}, {0.3f, 0.08f, 0.3f}, Plain(0xFFF0D0, 1));
        Cord({x, y + 0.34f, z}, 0.03f);
    }
    /// Goes on hanging from the ceiling when its lamp has gone.
    void Cord(Vec3 end, float width) {
        Fixed.push_back(First.size());
        Thing();
        Box(end, {width, Ceiling - end.y, width}, Plain(0x333840));
    }
    void Chair(float x, float z, uint32_t color, float back) {
        Thing();
        Box({x, F + 0.42f, z}, {0.48f, 0.1f, 0.48f}, Plain(color));
        Box({x, F + 0.5f, z + 0.22f * back}, {0.48f, 0.55f, 0.08f}, Plain(color));
        Box({x, F, z}, {0.12f, 0.42f, 0.12f}, Plain(0x40444C));
    }
    void Plant(float x, float z, float size) {
        Thing();
        Model.Drum({x, F, z}, 0.28f * size, 0.36f * size, 0.5f * size, 6, Plain(0xF2EDE2));
        Model.Ball({x, F + 1.15f * size, z}, Vec3(0.6f, 0.8f, 0.6f) * size, Plain(0x4F9A3A), 5, 0.2f, true);
    }
};

using Furnishing = void(Furnisher& room);
Furnishing Office, Loft, Library, Diner, Shop, Stairwell, Museum, Greengrocer, Laundry, Playroom, Studio, Bowling,
    Baths, Cinema;

}  // namespace content::furniture
