#pragma once
// Words that make solids. Whoever writes a thing says what it is; outlines may be concave, and nobody thinks about
// winding.
#include "content/modelling/Solid.h"

namespace content::modelling {

/// For how near a look a thing is being made.
enum class DetailLevel : uint8_t { Near, Middle, Far };

/// The level at which this thread is making things: bevels, chips and round bars know it and keep away from afar.
DetailLevel Detail();

class DetailScope {
public:
    explicit DetailScope(DetailLevel level);
    ~DetailScope();
    DetailScope(const DetailScope&) = delete;

private:
    DetailLevel _before;
};

/// A box that stands on y = 0.
Solid Box(Vec3 size, Ink ink);
Solid Box(Vec3 low, Vec3 high, Ink ink);
/// Its corners and edges are knocked off, the same for the same seed.
Solid Stone(Vec3 size, int seed, Ink ink, int chips = 9);

using Ring = std::vector<Vec3>;
/// Rings of equally many points, joined, and closed at both ends unless a ring has shrunk to a point.
Solid Loft(const std::vector<Ring>& rings, Ink ink, bool close = true);
/// A profile of (radius, height) turned about y. `phase` in sides.
Solid Lathe(const std::vector<Vec2>& profile, int sides, Ink ink, float phase = 0);
Solid Drum(float radius, float height, int sides, Ink ink);
/// An outline in (x, y), pulled along z.
Solid Prism(const std::vector<Vec2>& outline, float fromZ, float toZ, Ink ink);
/// An outline in (z, y), pulled along x, as wide about the middle.
Solid SidePlate(const std::vector<Vec2>& outline, float width, Ink ink);
/// Outlines in (x, z) at heights, joined and closed: hills, islands, hulls of ships.
struct Layer {
    float Height;
    std::vector<Vec2> Outline;
};
Solid Stack(const std::vector<Layer>& layers, Ink ink);

/// A cut through a body that is the same on both sides: its right half from the underside up, as (x, y).
struct Station {
    float Z;
    std::vector<Vec2> Half;
};
/// The skin over stations along z: cars, ships, trains.
Solid Skin(const std::vector<Station>& stations, Ink ink);
/// Ellipses strung along z: fuselages, tanks, bodies of animals.
struct Slice {
    float Z, HalfWidth, HalfHeight, Y = 0;
};
Solid Spindle(const std::vector<Slice>& slices, int sides, Ink ink, float phase = 0.5f);
/// Diamond sections from root to tip: wings, fins, blades.
struct Rib {
    Vec3 Lead;               ///< Its leading edge;
    float Chord, Thickness;  ///< it reaches backward from there.
};
Solid Wing(const std::vector<Rib>& ribs, Ink ink);

/// Points on both sides of x = 0.
std::vector<Vec3> Both(std::initializer_list<Vec3> right);
/// The tightest faceted skin round a handful of points.
Solid Hull(const std::vector<Vec3>& points, Ink ink);
/// A boulder with few flat facets, the same for the same seed.
Solid Rock(Vec3 size, int seed, Ink ink, int points = 14);
/// A leafy lump, darker below.
Solid Crown(Vec3 at, Vec3 size, int seed, int points, Ink ink);

/// A ball, stretched, then pushed out and in at places of its surface: bellies, skulls, muscles.
struct Bump {
    Vec3 At;
    float Radius, Height;
};
Solid Blob(Vec3 size, int sides, Ink ink, const std::vector<Bump>& bumps = {});

/// Pipes and frames: a path with a radius at each point; the last one holds for the rest.
Solid Tube(const std::vector<Vec3>& path, const std::vector<float>& radii, int sides, Ink ink);
inline Solid Bar(Vec3 from, Vec3 to, float radius, Ink ink, int sides = 4) {
    return Tube({from, to}, {radius}, sides, ink);
}
/// A hoop about an axis through its middle.
Solid Hoop(Vec3 middle, Vec3 axis, float radius, float thickness, int segments, Ink ink, float width = 0);
/// The cheapest point: three triangles, open at the foot.
Solid Spike(Vec3 foot, Vec3 tip, float radius, Ink ink);
/// A thin thing that is seen from both sides.
Solid Sheet(const std::vector<Vec3>& points, Ink ink);

// ---- on the ground ----

/// By its angle from north, clockwise, in radians.
Vec3 Polar(float radius, float angle, float height = 0);
inline constexpr float FullTurn = 2 * engine::Pi;

/// One face that looks up.
Solid Flat(std::vector<Vec3> points, Ink ink);
Solid Rectangle(Vec2 low, Vec2 high, float height, Ink ink);
/// A radius for each angle.
using Outline = std::function<float(float angle)>;
Solid Disc(Vec3 middle, const Outline& radius, int sides, Ink ink);
Solid Disc(Vec3 middle, float radius, int sides, Ink ink);
/// A flat band between two outlines, from one angle to another.
Solid Band(Vec3 middle, const Outline& inner, const Outline& outer, int sides, Ink ink);
Solid Band(Vec3 middle, float inner, float outer, int sides, Ink ink, float from = 0, float to = FullTurn);
/// A strip along a line of (x, z).
Solid Way(const std::vector<Vec2>& line, float width, float height, Ink ink);

}  // namespace content::modelling
