/*
 * Measures gaps, casts shapes and finds ways out of overlaps by looking at the difference of two
 * cores, a solid that holds the origin exactly when the cores meet. `WalkToOrigin` moves a small
 * simplex through that solid towards the origin, and `FindGap` turns the result into a distance,
 * with the radii taken off only afterwards. `Cast` repeats `FindGap` along its way. `WayOut`
 * starts with the same walk and, if the cores overlap, hands the simplex it left behind to
 * `GrowingHull`. `CastRay` stands apart: it clips a ray against the three slabs of a box.
 */
#include "engine/physics/shapes/Convex.h"

#include <glm/geometric.hpp>

#include <algorithm>
#include <vector>

namespace engine::physics {
namespace {

using glm::cross;
using glm::dot;

/// A point of the difference of the two cores: the search looks for the one nearest to the origin.
struct Vertex {
    // The point of the first core minus that of the second.
    dvec3 Apart;
    // Measured from the second centre, like everything in `Pair`, so `FindGap` has to add that
    // centre again.
    dvec3 OnFirst;
};

// Refers to both shapes without copying them, so they have to outlive it. `Between` also carries
// the shift that `Cast` gives the first shape.
struct Pair {
    const Convex& First;
    const Convex& Second;
    dvec3 Between;  ///< From the second centre to the first.

    Vertex Farthest(dvec3 direction) const {
        // The difference reaches farthest where the first core goes farthest along the direction
        // and the second one farthest against it.
        const dvec3 onFirst = First.Farthest(direction) + Between;
        return {onFirst - Second.Farthest(-direction), onFirst};
    }
};

/// Up to four vertices, always only those that carry the point nearest to the origin.
class Simplex {
public:
    int Count = 0;
    Vertex Vertices[4];
    dvec3 Nearest{0};
    bool HoldsOrigin = false;

    // There is no check for a full array: `Reduce` has to run between two calls, as it leaves at
    // most three vertices unless the origin is held.
    void Add(const Vertex& vertex) { Vertices[Count++] = vertex; }
    bool Has(const Vertex& vertex) const {
        return std::any_of(Vertices, Vertices + Count, [&](const Vertex& v) { return v.Apart == vertex.Apart; });
    }

    // Finds how much each vertex contributes to the point nearest to the origin, then drops those
    // with no share and closes the ranks. If four vertices enclose the origin, all four stay,
    // because `GrowingHull` starts from them; `Nearest` and the shares then mean nothing.
    void Reduce() {
        std::fill_n(_shares, 4, 0.0);
        if (Count == 1) _shares[0] = 1;
        if (Count == 2) OnSegment(0, 1, _shares);
        if (Count == 3) OnTriangle(0, 1, 2, _shares);
        if (Count == 4 && !OnTetrahedron()) {
            HoldsOrigin = true;
            return;
        }
        int kept = 0;
        Nearest = dvec3(0);
        for (int i = 0; i < Count; ++i) {
            if (_shares[i] <= 0) continue;
            Vertices[kept] = Vertices[i];
            _shares[kept] = _shares[i];
            Nearest += Vertices[kept].Apart * _shares[kept];
            ++kept;
        }
        Count = kept;
    }

    dvec3 OnFirst() const {
        dvec3 point(0);
        for (int i = 0; i < Count; ++i) point += Vertices[i].OnFirst * _shares[i];
        return point;
    }

private:
    void OnSegment(int a, int b, double* shares) const {
        const dvec3 from = Vertices[a].Apart, way = Vertices[b].Apart - from;
        const double length = dot(way, way);
        // From (1, 1, 0) to (1, -3, 0) this gives 4 / 16 = 0.25, so the shares are 0.75 and 0.25
        // and the nearest point is (1, 0, 0). Two equal ends have no length, and the first takes
        // the whole share.
        const double t = length > 0 ? std::clamp(-dot(from, way) / length, 0.0, 1.0) : 0;
        shares[a] = 1 - t;
        shares[b] = t;
    }

    /// The regions of a triangle, one after the other: corners, edges, its face.
    void OnTriangle(int ia, int ib, int ic, double* shares) const {
        const dvec3 a = Vertices[ia].Apart, b = Vertices[ib].Apart, c = Vertices[ic].Apart;
        const dvec3 ab = b - a, ac = c - a;
        // How far the origin lies along the edges ab and ac, seen from the corner that the last
        // letter names. The signs tell which region it is in.
        const double abA = -dot(ab, a), acA = -dot(ac, a), abB = -dot(ab, b), acB = -dot(ac, b);
        const double abC = -dot(ab, c), acC = -dot(ac, c);
        if (abA <= 0 && acA <= 0) return void(shares[ia] = 1);
        if (abB >= 0 && acB <= abB) return void(shares[ib] = 1);
        if (acC >= 0 && abC <= acC) return void(shares[ic] = 1);
        // Each is the weight of the corner opposite to the edge: `nearAb` belongs to c. One that
        // isn't positive puts the origin beyond that edge.
        const double nearAb = abA * acB - abB * acA, nearAc = abC * acA - abA * acC, nearBc = abB * acC - abC * acB;
        if (nearAb <= 0 && abA >= 0 && abB <= 0) return OnSegment(ia, ib, shares);
        if (nearAc <= 0 && acA >= 0 && acC <= 0) return OnSegment(ia, ic, shares);
        if (nearBc <= 0 && acB - abB >= 0 && abC - acC >= 0) return OnSegment(ib, ic, shares);
        const double whole = nearAb + nearAc + nearBc;
        // Three corners in a line enclose no area to divide by. Written as a negation so that a
        // NaN takes this path too.
        if (!(whole > 0)) return OnFlatTriangle(ia, ib, ic, shares);
        shares[ib] = nearAc / whole;
        shares[ic] = nearAb / whole;
        shares[ia] = 1 - shares[ib] - shares[ic];
    }

    void OnFlatTriangle(int a, int b, int c, double* shares) const {
        double best = std::numeric_limits<double>::infinity();
        for (const auto& [from, to] : {std::pair{a, b}, {a, c}, {b, c}}) {
            double trial[4]{};
            OnSegment(from, to, trial);
            const dvec3 point = Vertices[from].Apart * trial[from] + Vertices[to].Apart * trial[to];
            if (dot(point, point) >= best) continue;
            best = dot(point, point);
            std::copy_n(trial, 4, shares);
        }
    }

    /// False when the origin lies inside.
    bool OnTetrahedron() {
        // Three corners of a face, then the one opposite to it.
        constexpr int Faces[4][4] = {{0, 1, 2, 3}, {0, 1, 3, 2}, {0, 2, 3, 1}, {1, 2, 3, 0}};
        double best = std::numeric_limits<double>::infinity();
        bool outside = false;
        for (const auto& [a, b, c, opposite] : Faces) {
            const dvec3 corner = Vertices[a].Apart;
            const dvec3 normal = cross(Vertices[b].Apart - corner, Vertices[c].Apart - corner);
            // Both are heights over the face, scaled by the length of its normal. Equal signs put
            // the origin on the same side as the opposite corner, so this face doesn't part them.
            // In a flat tetrahedron the sides tell nothing, and the face is tried anyway.
            const double origin = -dot(normal, corner), inner = dot(normal, Vertices[opposite].Apart - corner);
            const bool isFlat = std::abs(inner) < 1e-14 * std::sqrt(dot(normal, normal));
            if (origin * inner >= 0 && !isFlat) continue;
            outside = true;
            double trial[4]{};
            OnTriangle(a, b, c, trial);
            dvec3 point(0);
            for (int i = 0; i < 4; ++i) point += Vertices[i].Apart * trial[i];
            if (dot(point, point) >= best) continue;
            best = dot(point, point);
            std::copy_n(trial, 4, _shares);
        }
        return outside;
    }

    double _shares[4]{};
};

/// Walks towards the origin until no vertex lies nearer. False: the cores overlap or touch.
bool WalkToOrigin(const Pair& pair, Simplex& simplex) {
    // The difference lies around `Between`, so its side towards the origin is the best place to
    // begin. With both centres in one place any direction will do.
    const dvec3 start = dot(pair.Between, pair.Between) > 1e-12 ? pair.Between : dvec3(1, 0, 0);
    simplex.Add(pair.Farthest(-start));
    simplex.Reduce();
    double last = std::numeric_limits<double>::infinity();
    for (int turn = 0; turn < 48; ++turn) {
        const double squared = dot(simplex.Nearest, simplex.Nearest);
        // Cores closer than 0.00001 count as touching; the direction between them would be mostly
        // rounding.
        if (squared < 1e-10) return false;
        // A step that brought nothing nearer means that rounding has taken over.
        if (squared >= last) return true;
        const Vertex next = pair.Farthest(-simplex.Nearest);
        // The product tells how near the difference can come along this direction at best. If that
        // is hardly less than what is reached already, the walk is done. A vertex that comes back
        // would only lead in circles.
        if (squared - dot(simplex.Nearest, next.Apart) <= 1e-7 * squared || simplex.Has(next)) return true;
        last = squared;
        simplex.Add(next);
        simplex.Reduce();
        if (simplex.HoldsOrigin) return false;
    }
    return true;
}

}  // namespace

// Leaves out the centre and the radius, which the callers add themselves. If there are points, the
// half edges aren't looked at.
dvec3 Convex::Farthest(dvec3 direction) const {
    const Vec3 towards(direction);
    if (Points.empty()) {
        Vec3 corner(0);
        // Half edges (2, 0, 0), (0, 1, 0) and (0, 0, 3) with direction (-1, 1, 0) give the corner
        // (-2, 1, 3). Zero edges add nothing, so a sphere answers with its centre.
        for (const Vec3& edge : HalfEdges) corner += dot(edge, towards) < 0 ? -edge : edge;
        return corner;
    }
    // Turning the direction back once saves turning every point.
    const Vec3 local = Inverse(Turn) * towards;
    const Vec3* best = &Points[0];
    float most = dot(*best, local);
    for (const Vec3& point : Points.subspan(1)) {
        const float along = dot(point, local);
        if (along <= most) continue;
        most = along;
        best = &point;
    }
    return Turn * *best;
}

Vec3 Convex::HalfExtents() const {
    // A square of half size 1, turned by 45 degrees, has edges of about (0.71, 0.71) and (-0.71,
    // 0.71), and so reaches 1.41 along both axes.
    return glm::abs(HalfEdges[0]) + glm::abs(HalfEdges[1]) + glm::abs(HalfEdges[2]) + Radius;
}

// Leaves `gap` untouched when it returns false, which `Cast` relies on. Spheres of radius 1 at x =
// 5 and radius 2 at x = 0 have cores 5 apart: the distance is 2, the normal (1, 0, 0) and the
// point on the second x = 2.
bool FindGap(const Convex& first, const Convex& second, Gap& gap, dvec3 moved) {
    const Pair pair{first, second, dvec3(first.Center) - dvec3(second.Center) + moved};
    Simplex simplex;
    if (!WalkToOrigin(pair, simplex)) return false;
    const double length = std::sqrt(dot(simplex.Nearest, simplex.Nearest));
    const dvec3 normal = simplex.Nearest / length;
    const dvec3 onSecondCore = simplex.OnFirst() - simplex.Nearest;
    gap.Distance = length - first.Radius - second.Radius;
    gap.Normal = Vec3(normal);
    gap.OnSecond = Vec3(dvec3(second.Center) + onSecondCore + normal * double(second.Radius));
    return true;
}

// Steps forward by the gap divided by the speed at which it closes. The obstacle lies wholly
// behind the plane across the normal, so such a step can't jump over it. `direction` has to be of
// unit length for `along` to be a distance; `impact` is written only for a hit.
CastResult Cast(const Convex& shape, Vec3 direction, float length, const Convex& obstacle, Impact& impact,
                double nearEnough) {
    const dvec3 way(direction);
    double along = 0;
    Gap gap;
    for (int step = 0; step < 64; ++step) {
        if (!FindGap(shape, obstacle, gap, way * along)) {
            if (step == 0) return CastResult::OverlapsStart;
            break;  // stepped a hair too far: the last gap still tells where
        }
        if (step == 0 && gap.Distance <= 0) return CastResult::OverlapsStart;
        const double closing = -dot(way, dvec3(gap.Normal));
        // Sliding along that plane or leaving it can never meet the obstacle. Asked before the
        // nearness, so a shape that grazes a surface isn't stopped by it.
        if (closing <= 1e-9) return CastResult::Miss;
        if (gap.Distance <= nearEnough) break;
        // Aims at half of `nearEnough`, so that the next turn falls below it. Head on from a gap
        // of 2 with 0.001 allowed, the step is 1.9995 and leaves 0.0005.
        along += (gap.Distance - nearEnough * 0.5) / closing;
        if (along >= length) return CastResult::Miss;
    }
    impact = {float(along), gap.OnSecond, gap.Normal};
    return CastResult::Hit;
}

// Keeps the stretch of the ray that lies within all slabs so far; once it is empty, the box is
// missed. The radius of the box plays no part.
bool CastRay(Vec3 from, Vec3 direction, float length, const Convex& box, Impact& impact) {
    double enter = 0, leave = length;
    Vec3 normal(0);
    const dvec3 start = dvec3(from) - dvec3(box.Center);
    for (const Vec3& edge : box.HalfEdges) {
        const dvec3 axis(edge);
        // All three are scaled by the length of the edge, which saves normalising it. For the edge
        // (2, 0, 0), a start at x = -5 and direction (1, 0, 0) they are 4, -10 and 2: the ray
        // enters at 3 and leaves at 7.
        const double half = dot(axis, axis), at = dot(start, axis), speed = dot(dvec3(direction), axis);
        // Parallel to this slab the ray is either within it all along or never.
        if (std::abs(speed) < 1e-12 * std::sqrt(half)) {
            if (std::abs(at) > half) return false;
            continue;
        }
        const double in = (-std::copysign(half, speed) - at) / speed, out = (std::copysign(half, speed) - at) / speed;
        if (in > enter) {
            enter = in;
            normal = speed > 0 ? -edge : edge;
        }
        leave = std::min(leave, out);
        if (enter > leave) return false;
    }
    if (normal == Vec3(0)) return false;  // it starts inside
    impact = {float(enter), from + direction * float(enter), glm::normalize(normal)};
    return true;
}

// ---- the way out of a deep overlap ----
// A hull is grown inside the difference of the two, until the face nearest to the origin lies on its surface.

namespace {

// Keeps a closed hull of triangles whose corners run so that their normals point outwards. Points
// are only ever appended, because the faces refer to them by index. Meant for one search:
// `FindNearest` builds on empty lists.
class GrowingHull {
public:
    struct Face {
        int Corners[3];
        dvec3 Normal;
        double Distance;
    };

    explicit GrowingHull(const Pair& pair) : _pair(pair) {}

    /// The face of the difference that is nearest to the origin. False when the difference is flat there.
    bool FindNearest(const Simplex& start, Face& nearest) {
        if (!Enclose(start)) return false;
        for (int turn = 0; turn < 64; ++turn) {
            // A copy, since `Grow` may erase this very face from the list.
            nearest = *std::ranges::min_element(_faces, {}, &Face::Distance);
            const dvec3 outer = _pair.Farthest(nearest.Normal).Apart;
            // If the difference reaches hardly farther than the face, the face lies on its surface
            // and no other is nearer. Otherwise the point found there becomes a new corner.
            if (dot(outer, nearest.Normal) - nearest.Distance < 1e-6 || !Grow(outer)) break;
        }
        return true;
    }

private:
    /// Four points around the origin that span a volume.
    bool Enclose(const Simplex& start) {
        for (int i = 0; i < start.Count; ++i) _points.push_back(start.Vertices[i].Apart);
        for (int axis = 0; axis < 3 && _points.size() < 4; ++axis)
            for (const double sign : {1.0, -1.0}) {
                dvec3 direction(0);
                direction[axis] = sign;
                // With two points the search goes across their line, with three to both sides of
                // their plane. An axis along the line gives a zero product and is skipped below.
                if (_points.size() == 2) direction = cross(_points[1] - _points[0], direction);
                if (_points.size() == 3) direction = cross(_points[1] - _points[0], _points[2] - _points[0]) * sign;
                if (dot(direction, direction) < 1e-20) continue;
                const dvec3 point = _pair.Farthest(direction).Apart;
                if (_points.size() < 4 && Widens(point)) _points.push_back(point);
            }
        if (_points.size() < 4) return false;
        // The face 0, 1, 2 has to look away from the fourth point, or the table below would turn
        // the normals inwards. For the origin, x, y and z the volume is 1, so the first two change
        // places.
        if (Volume(_points[3]) > 0) std::swap(_points[0], _points[1]);
        for (const auto& [a, b, c] : {std::array{0, 1, 2}, {0, 3, 1}, {0, 2, 3}, {1, 3, 2}}) AddFace(a, b, c);
        return true;
    }
    double Volume(dvec3 point) const {
        return dot(cross(_points[1] - _points[0], _points[2] - _points[0]), point - _points[0]);
    }
    // Whether a point adds a dimension to those already there: a length, then an area, then a
    // volume.
    bool Widens(dvec3 point) const {
        switch (_points.size()) {
            case 0: return true;
            case 1: return glm::distance(point, _points[0]) > 1e-6;
            case 2: return glm::length(cross(_points[1] - _points[0], point - _points[0])) > 1e-9;
            default: return std::abs(Volume(point)) > 1e-12;
        }
    }

    void AddFace(int a, int b, int c) {
        const dvec3 normal = cross(_points[b] - _points[a], _points[c] - _points[a]);
        const double size = glm::length(normal);
        if (size < 1e-14) return;
        _faces.push_back({{a, b, c}, normal / size, dot(normal, _points[a]) / size});
    }

    /// Replaces all faces that see the point by a cone to it.
    bool Grow(dvec3 point) {
        std::vector<std::pair<int, int>> rim;
        const size_t before = _faces.size();
        // An edge between two removed faces turns up once in each direction and cancels out, which
        // leaves the outline of the hole. If 0, 1, 2 and 0, 3, 1 go, 0 to 1 meets 1 to 0, and four
        // edges remain. They keep their direction, so the new faces look outwards as well.
        std::erase_if(_faces, [&](const Face& face) {
            if (dot(face.Normal, point) - face.Distance <= 1e-9) return false;
            for (int i = 0; i < 3; ++i) {
                const std::pair edge{face.Corners[i], face.Corners[(i + 1) % 3]};
                const auto twin = std::ranges::find(rim, std::pair{edge.second, edge.first});
                if (twin == rim.end())
                    rim.push_back(edge);
                else
                    rim.erase(twin);
            }
            return true;
        });
        if (_faces.size() == before) return false;
        _points.push_back(point);
        for (const auto& [from, to] : rim) AddFace(from, to, int(_points.size()) - 1);
        return !_faces.empty();
    }

    const Pair& _pair;
    std::vector<dvec3> _points;
    std::vector<Face> _faces;
};

}  // namespace

// Presumes that the shapes overlap: for shapes apart, the first branch would pull them together.
Vec3 WayOut(const Convex& first, const Convex& second) {
    const Pair pair{first, second, dvec3(first.Center) - dvec3(second.Center)};
    const double radii = double(first.Radius) + second.Radius;
    Simplex simplex;
    if (WalkToOrigin(pair, simplex)) {
        // Only the radii overlap here. With radii of 1 each and cores 1.5 apart, the way is 0.5
        // long.
        const double length = glm::length(simplex.Nearest);
        return Vec3(simplex.Nearest * ((radii - length) / length));
    }
    // The first one moves against the nearest face of the difference.
    GrowingHull::Face nearest;
    // Two cubes of half size 1 with centres 1.5 apart along x have a difference from -0.5 to 3.5.
    // The nearest face looks to -x at 0.5, so the first moves by 0.5 to +x.
    if (GrowingHull(pair).FindNearest(simplex, nearest)) return Vec3(nearest.Normal * -(nearest.Distance + radii));
    // A flat difference, as of two spheres in one place, has no faces to choose from. The centres
    // give the direction then, or `Up` if they can't.
    const Vec3 apart = Normalised(Vec3(pair.Between));
    return (apart == Vec3(0) ? Up : apart) * float(radii);
}

}  // namespace engine::physics
