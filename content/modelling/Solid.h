#pragma once
#include "content/modelling/Ink.h"

#include <functional>
#include <vector>

namespace content::modelling {

struct Plane {
    Vec3 Normal;
    float Distance;

    Plane(Vec3 normal, Vec3 through) : Normal(glm::normalize(normal)), Distance(glm::dot(Normal, through)) {}
    float Above(Vec3 point) const { return glm::dot(Normal, point) - Distance; }
    Plane Turned() const { return {-Normal, Normal * Distance}; }
};

/// From where an outline is thrown onto a solid. `Sides` means from the right and from the left.
enum class Side : uint8_t { Right, Left, Sides, Front, Back, Top, Under };

/// A set of flat faces: the stuff of which things and places are made. `Shapes.h` makes solids, the operations here
/// refine them, and nobody needs to think about winding. Metres, degrees.
class Solid {
public:
    struct Face {
        std::vector<Vec3> Points;  ///< Clockwise as seen from its front.
        modelling::Ink Ink;
        float Crease = 0;      ///< Normals closer than this, in degrees, are averaged; 0: a facet.
        bool IsDecal = false;  ///< Lies on another face.

        Vec3 Normal() const;
        Vec3 Middle() const;
    };
    using Choice = std::function<bool(Vec3 normal, Vec3 middle)>;

    std::vector<Face> Faces;

    Solid& operator+=(const Solid& other);
    Solid operator+(const Solid& other) const { return Solid(*this) += other; }

    // ---- where it is ----
    Solid& Map(const std::function<Vec3(Vec3)>& move);
    Solid& At(Vec3 offset);
    Solid& At(float x, float y, float z) { return At(Vec3(x, y, z)); }
    Solid& Turn(Vec3 degrees, Vec3 about = Vec3(0));  ///< First about z, then x, then y.
    Solid& Turn(float x, float y, float z, Vec3 about = Vec3(0)) { return Turn(Vec3(x, y, z), about); }
    Solid& Scale(Vec3 by);
    Solid& Scale(float by) { return Scale(Vec3(by)); }
    Solid& Mirror();   ///< Adds its image beyond x = 0.
    Solid& Flip();     ///< Inside out.
    Solid& Outward();  ///< Flips it if it is inside out.

    // ---- what it looks like ----
    Solid& Dye(Ink ink, const Choice& where = {});
    Solid& Smooth(float degrees = 50);
    Solid& Lined(Ink inside);  ///< For shells that are seen from both sides.
    Solid& Drop(const Choice& where);

    /// A flat outline thrown onto the solid: windows, lamps, stripes. It follows the surface and must be convex. In
    /// (z, y) from the sides, (x, y) from front and back, (x, z) from above and below.
    Solid& Decal(Side from, const std::vector<Vec2>& outline, Ink ink, float lift = 0.006f, float facing = 0.2f);
    Solid& Decal(Side from, Vec2 corner, Vec2 opposite, Ink ink, float lift = 0.006f);

    // ---- its form ----
    /// Takes away what lies in front of the plane and closes the hole.
    Solid& Cut(const Plane& plane, Ink inside, bool close = true);
    /// Chamfers the edges of a convex solid; with a direction only those that look there. Not from afar.
    Solid& Bevel(float width, Vec3 toward = Vec3(0));
    /// Cuts out a convex outline with a clean rim, through every face that looks there, and gives what was cut out.
    Solid Peel(Side from, const std::vector<Vec2>& outline);
    /// Closed chunks, the same for the same seed.
    std::vector<Solid> Shatter(int pieces, int seed, Ink inside) const;

    Vec3 Low() const;
    Vec3 High() const;

private:
    void ThrowDecal(Side from, const std::vector<Vec2>& outline, Ink ink, float lift, float facing);
    bool Hides(Vec3 place, Vec3 direction) const;
};

/// A bent quad folds outward along one diagonal; flat faces come back whole.
std::vector<std::vector<Vec3>> Fold(const std::vector<Vec3>& points, float tolerance = 0.002f);
/// Metres along the ray; negative: it misses the triangle.
float DistanceToTriangle(Vec3 from, Vec3 direction, Vec3 a, Vec3 b, Vec3 c);

}  // namespace content::modelling
