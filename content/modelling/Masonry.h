#pragma once
#include "engine/render/MeshData.h"

namespace content {

using engine::Color, engine::MeshData, engine::Vec2, engine::Vec3;

/// Whose colour a face wears: its own, one that each building has for itself, or what the shop behind it is painted
/// with.
enum class Paint : uint8_t { Own, Wall, Accent, Shop };

/// What a face looks like. Windows are no geometry: the shader "Building" draws them by formula, crisp from near and an
/// even tone from afar, so a facade of 400 windows costs two triangles.
struct Facing {
    Color Color = engine::White;
    content::Paint Paint = Paint::Own;
    float WindowWidth = 0, WindowHeight = 0;  ///< Share of a bay and of a floor; 1: a ribbon without a break.
    float Bay = 2.67f, Floor = 4;             ///< Metres.
    float Band = 0;    ///< How much the accent shows between the windows. 1: dark panels above and below them instead.
    float Lit = 0.5f;  ///< Share of windows with light at night.
    float Glass = 0;   ///< From dark, 0, to blue and green, 1.
    float Glow = 0;    ///< At night.

    Facing Painted(content::Paint paint) const {
        Facing f = *this;
        f.Paint = paint;
        return f;
    }
    Facing Glowing(float glow) const {
        Facing f = *this;
        f.Glow = glow;
        return f;
    }
    Facing Plain() const {
        Facing f = *this;
        f.WindowWidth = f.WindowHeight = 0;
        return f;
    }
};

/// Builds houses, and whatever else is put together from straight pieces. Metres, y up; nobody needs to think about
/// which way round a face is written.
class Masonry {
public:
    enum Faces : uint8_t { Sides = 1, Top = 2, Bottom = 4, Upper = Sides | Top, All = Sides | Top | Bottom };

    MeshData Mesh;
    static bool IsShop(const Color& ofVertex);  ///< Its face wears `Paint::Shop`.

    /// Corners from the lower left round to the lower right, seen from outside. `bays` and `floors`: where windows
    /// begin and end.
    void Quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d, const Facing& facing, Vec2 from = Vec2(0), Vec2 to = Vec2(0),
              float openBelow = 1);
    /// Turned away from `inside`.
    void Triangle(Vec3 a, Vec3 b, Vec3 c, Vec3 inside, const Facing& facing, float openness = 1);

    void Block(Vec3 low, Vec3 high, const Facing& walls, const Facing& roof, Faces faces = Upper, float openBelow = 1);
    void Block(Vec3 low, Vec3 high, const Facing& all, Faces faces = Upper, float openBelow = 1) {
        Block(low, high, all, all, faces, openBelow);
    }
    /// By the middle of its floor.
    void Box(Vec3 foot, Vec3 size, const Facing& walls, const Facing& roof, Faces faces = Upper);
    void Box(Vec3 foot, Vec3 size, const Facing& all, Faces faces = Upper) { Box(foot, size, all, all, faces); }

    /// A flat roof between low walls. `height` and `thickness` are those of the walls.
    void Parapet(Vec2 low, Vec2 high, float at, float height, float thickness, const Facing& rim, const Facing& floor);
    enum class Ridge : uint8_t { AlongX, AlongZ };
    void Gable(Vec2 low, Vec2 high, float at, float height, Ridge ridge, const Facing& roof, const Facing& wall);
    void Hip(Vec2 low, Vec2 high, float at, float height, const Facing& roof);

    /// Round things: pipe, drum, cone. `turn` in degrees.
    void Drum(Vec3 foot, float radius, float upperRadius, float height, int sides, const Facing& facing,
              bool closed = true, float turn = 0);
    /// A lumpy ball of 20 triangles, or of 8 when `coarse`.
    void Ball(Vec3 center, Vec3 radii, const Facing& facing, int seed, float lumps = 0.18f, bool coarse = false);

private:
    void AddVertex(Vec3 position, Vec3 normal, const Facing& facing, Vec2 uv, float openness);
};

}  // namespace content
