/*
 * Solids are edited here as loose lists of polygons, with no stored neighbourhood: cutting,
 * chamfering, decals, peeling and shattering rest on clipping polygons against planes. Cut clips
 * the faces, collects the edges left on the plane and joins them into caps; Bevel and Shatter are
 * series of such cuts. Decal and Peel turn an outline into a ring of planes and keep what lies
 * inside. Winding carries the facing, so operations that mirror must also reverse the points.
 * Neighbouring faces are matched by distance, so the small tolerances depend on one another.
 */
#include "content/modelling/Solid.h"

#include "content/modelling/Shapes.h"
#include "engine/core/Random.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>

namespace content::modelling {

namespace {

using Points = std::vector<Vec3>;

// Sums the cross products of successive corners, which for a closed outline does not depend on the
// origin and has twice the area as its length. A face without area gets Up instead of a division
// by zero.
Vec3 NormalOf(const Points& points) {  // also right for bent faces
    Vec3 sum(0);
    for (size_t i = 0; i < points.size(); ++i) sum += glm::cross(points[i], points[(i + 1) % points.size()]);
    const float length = glm::length(sum);
    return length > 1e-12f ? sum / length : engine::Up;
}

// The mean of the corners, not of the area; it needs at least one point.
Vec3 CentreOf(const Points& points) {
    Vec3 sum(0);
    for (const Vec3& point : points) sum += point;
    return sum / float(points.size());
}

/// What of a face lies behind the plane; nothing when less than a triangle is left.
Points Behind(const Points& points, const Plane& plane) {
    constexpr float Near = 1e-5f;
    Points kept;
    for (size_t i = 0; i < points.size(); ++i) {
        const Vec3 a = points[i], b = points[(i + 1) % points.size()];
        const float from = plane.Above(a), to = plane.Above(b);
        // Points within the tolerance count as lying on the plane and are kept as they are. A
        // crossing is added only if the ends lie clearly on opposite sides, so a corner on the
        // plane isn't doubled. With heights 3 and -1 the new point sits 3 / 4 of the way from a to
        // b.
        if (from <= Near) kept.push_back(a);
        if ((from > Near && to < -Near) || (from < -Near && to > Near))
            kept.push_back(a + (b - a) * (from / (from - to)));
    }
    return kept.size() > 2 ? kept : Points{};
}

Vec3 AxisOf(Side side) {
    switch (side) {
        case Side::Left: return -engine::Right;
        case Side::Front: return engine::Forward;
        case Side::Back: return -engine::Forward;
        case Side::Top: return engine::Up;
        case Side::Under: return -engine::Up;
        // Right and Sides both end here; Decal splits Sides into two throws beforehand.
        default: return engine::Right;
    }
}

/// The sides of an outline, pulled along the axis.
std::vector<Plane> RimOf(Vec3 axis, const std::vector<Vec2>& outline) {
    const auto place = [&](Vec2 p) {
        // Gives the outline the axes that belong to the view: (z, y) along x, (x, y) along z, (x,
        // z) along y.
        return axis.x != 0 ? Vec3(0, p.y, p.x) : axis.z != 0 ? Vec3(p.x, p.y, 0) : Vec3(p.x, 0, p.y);
    };
    Vec3 middle(0);
    for (const Vec2& p : outline) middle += place(p) / float(outline.size());
    std::vector<Plane> rim;
    for (size_t i = 0; i < outline.size(); ++i) {
        const Vec3 from = place(outline[i]), to = place(outline[(i + 1) % outline.size()]);
        const Vec3 side = glm::cross(to - from, axis);
        // Equal neighbouring points make no side, and Plane could not normalise a zero vector.
        if (glm::length(side) < 1e-6f) continue;
        // Each plane is turned away from the middle, so the outline may run either way round but
        // must be convex. For a unit square from (0, 0), seen along z, the side at x = 0 ends up
        // facing -x. The planes run along the axis without end, so they don't limit depth.
        rim.emplace_back(glm::dot(side, middle - from) > 0 ? -side : side, from);
    }
    return rim;
}

Points Within(Points points, const std::vector<Plane>& rim) {
    for (const Plane& plane : rim)
        if (!points.empty()) points = Behind(points, plane);
    return points;
}

/// Closes a cut: joins the edges that it left to loops.
std::vector<Points> JoinEdges(std::vector<std::pair<Vec3, Vec3>> edges) {
    std::vector<Points> loops;
    while (!edges.empty()) {
        Points loop{edges.front().first};
        Vec3 end = edges.front().second;
        edges.erase(edges.begin());
        const auto next = [&] {
            return std::ranges::find_if(edges,
                                        [&](const auto& edge) { return glm::distance(edge.first, end) < 1e-3f; });
        };
        // Follows the edges head to tail and searches afresh after each erase, which invalidates
        // iterators. From AB, BC and CA it gathers A, B, C and stops, because the edge starting at
        // A is already used; the closing point is thus not repeated.
        for (auto edge = next(); edge != edges.end(); edge = next()) {
            loop.push_back(end);
            end = edge->second;
            edges.erase(edge);
        }
        if (loop.size() > 2) loops.push_back(std::move(loop));
    }
    return loops;
}

/// The plane that cuts off the edge between two faces, if they share one that is sharp enough.
std::optional<Plane> ChamferBetween(const Solid::Face& a, const Solid::Face& b, float width, Vec3 toward) {
    Points shared;
    for (const Vec3& p : a.Points)
        for (const Vec3& q : b.Points)
            if (glm::distance(p, q) < 1e-4f) shared.push_back(p);
    if (shared.size() < 2) return {};
    const Vec3 first = a.Normal(), second = b.Normal();
    const float cosine = glm::dot(first, second);
    // Normals less than about 32 degrees apart count as a smooth surface and get no chamfer.
    if (cosine > 0.85f) return {};
    const Vec3 normal = glm::normalize(first + second);
    if (toward != Vec3(0) && glm::dot(normal, toward) < 0.3f) return {};
    // The root is the sine of half the angle between the normals. Sinking the plane by width times
    // that makes it meet both faces at exactly `width` from the edge, whatever the angle; at a
    // right angle it sinks by 0.71 of the width.
    return Plane(normal, shared[0] - normal * (width * std::sqrt((1 - cosine) / 2)));
}

}  // namespace

std::vector<Points> Fold(const Points& p, float tolerance) {
    if (p.size() != 4) return {p};
    const Vec3 normal = glm::cross(p[1] - p[0], p[2] - p[0]);
    // How far the fourth corner stands in front of the plane through the first three. If it is in
    // front, the diagonal p1-p3 lies further out, otherwise p0-p2. In a square with p3 raised by
    // 0.1, the middle of p1-p3 is at 0.05 and that of p0-p2 at 0. Both triangles keep the winding
    // of the quad.
    const float height = glm::dot(p[3] - p[0], normal) / std::max(glm::length(normal), 1e-9f);
    if (std::abs(height) < tolerance) return {p};
    if (height > 0) return {{p[1], p[2], p[3]}, {p[1], p[3], p[0]}};
    return {{p[0], p[1], p[2]}, {p[0], p[2], p[3]}};
}

// The Möller-Trumbore test, without regard to which side of the triangle is hit. The result is in
// lengths of `direction`, so metres need a unit vector; a triangle behind the start also gives a
// negative number.
float DistanceToTriangle(Vec3 from, Vec3 direction, Vec3 a, Vec3 b, Vec3 c) {
    const Vec3 first = b - a, second = c - a, across = glm::cross(direction, second);
    const float volume = glm::dot(first, across);
    if (std::abs(volume) < 1e-12f) return -1;
    const Vec3 to = from - a, up = glm::cross(to, first);
    const float u = glm::dot(to, across) / volume, v = glm::dot(direction, up) / volume;
    return u < 0 || v < 0 || u + v > 1 ? -1 : glm::dot(second, up) / volume;
}

Vec3 Solid::Face::Normal() const { return NormalOf(Points); }
Vec3 Solid::Face::Middle() const { return CentreOf(Points); }

Solid& Solid::operator+=(const Solid& other) {
    // Inserting a vector's own range into itself is not allowed, so adding a solid to itself goes
    // through a copy.
    if (&other == this) return *this += Solid(other);
    Faces.insert(Faces.end(), other.Faces.begin(), other.Faces.end());
    return *this;
}

// Moves points only. A mapping that mirrors leaves the faces inside out unless the caller flips
// them, as Scale does.
Solid& Solid::Map(const std::function<Vec3(Vec3)>& move) {
    for (Face& face : Faces)
        for (Vec3& point : face.Points) point = move(point);
    return *this;
}

Solid& Solid::At(Vec3 offset) {
    return Map([=](Vec3 p) { return p + offset; });
}

Solid& Solid::Turn(Vec3 degrees, Vec3 about) {
    const engine::Quat turn = engine::FromEuler(degrees);
    return Map([=](Vec3 p) { return turn * (p - about) + about; });
}

Solid& Solid::Scale(Vec3 by) {
    Map([=](Vec3 p) { return p * by; });
    // An odd number of negative factors mirrors the solid and reverses its winding; Mirror relies
    // on this flip for its image.
    return by.x * by.y * by.z < 0 ? Flip() : *this;
}

Solid& Solid::Flip() {
    for (Face& face : Faces) std::ranges::reverse(face.Points);
    return *this;
}

// Adds up signed tetrahedra from the origin to a fan over each face, six times the volume. The
// sign is meaningful for a closed solid, wherever it stands; for an open one it depends on the
// origin.
Solid& Solid::Outward() {
    float volume = 0;
    for (const Face& face : Faces)
        for (size_t i = 1; i + 1 < face.Points.size(); ++i)
            volume += glm::dot(face.Points[0], glm::cross(face.Points[i], face.Points[i + 1]));
    return volume < 0 ? Flip() : *this;
}

Solid& Solid::Mirror() { return *this += Solid(*this).Scale({-1, 1, 1}); }

Solid& Solid::Dye(Ink ink, const Choice& where) {
    for (Face& face : Faces)
        if (!where || where(face.Normal(), face.Middle())) face.Ink = ink;
    return *this;
}

Solid& Solid::Smooth(float degrees) {
    for (Face& face : Faces) face.Crease = degrees;
    return *this;
}

Solid& Solid::Lined(Ink inside) { return *this += Solid(*this).Flip().Dye(inside); }

// Unlike Dye, this needs a real predicate: calling an empty std::function throws.
Solid& Solid::Drop(const Choice& where) {
    std::erase_if(Faces, [&](const Face& face) { return where(face.Normal(), face.Middle()); });
    return *this;
}

Solid& Solid::Cut(const Plane& plane, Ink inside, bool close) {
    // Wider than the tolerance in Behind, so that points which it kept as lying on the plane are
    // found again here.
    constexpr float Near = 2e-5f;
    std::vector<Face> kept;
    std::vector<std::pair<Vec3, Vec3>> edges;
    for (const Face& face : Faces) {
        Face rest = face;
        rest.Points = Behind(face.Points, plane);
        if (rest.Points.empty()) continue;
        // Decals lie on other faces and would add second edges to the rim. A face that already
        // lies in the plane and looks the same way closes the solid by itself.
        const bool hasEdge = close && !face.IsDecal && glm::dot(face.Normal(), plane.Normal) < 0.9999f;
        for (size_t i = 0; hasEdge && i < rest.Points.size(); ++i) {
            const Vec3 a = rest.Points[i], b = rest.Points[(i + 1) % rest.Points.size()];
            if (std::abs(plane.Above(a)) < Near && std::abs(plane.Above(b)) < Near && glm::distance(a, b) > 1e-4f)
                edges.push_back({b, a});
        }
        kept.push_back(std::move(rest));
    }
    for (Points& loop : JoinEdges(std::move(edges))) kept.push_back({std::move(loop), inside});
    Faces = std::move(kept);
    return *this;
}

Solid& Solid::Bevel(float width, Vec3 toward) {
    if (Detail() != DetailLevel::Near) return *this;
    // The planes are all found before the first cut, since Cut replaces Faces and the chamfers
    // would otherwise be chamfered too. Each plane cuts the whole solid, not just its edge, hence
    // the need for a convex one.
    std::vector<std::pair<Plane, Ink>> cuts;
    for (size_t i = 0; i < Faces.size(); ++i)
        for (size_t j = i + 1; j < Faces.size(); ++j)
            if (const auto plane = ChamferBetween(Faces[i], Faces[j], width, toward))
                cuts.push_back({*plane, Faces[i].Ink});
    for (const auto& [plane, ink] : cuts) Cut(plane, ink);
    return *this;
}

Solid& Solid::Decal(Side from, const std::vector<Vec2>& outline, Ink ink, float lift, float facing) {
    if (from != Side::Sides) {
        ThrowDecal(from, outline, ink, lift, facing);
        return *this;
    }
    ThrowDecal(Side::Right, outline, ink, lift, facing);
    ThrowDecal(Side::Left, outline, ink, lift, facing);
    return *this;
}

Solid& Solid::Decal(Side from, Vec2 a, Vec2 b, Ink ink, float lift) {
    return Decal(from, {{a.x, a.y}, {a.x, b.y}, {b.x, b.y}, {b.x, a.y}}, ink, lift);
}

void Solid::ThrowDecal(Side from, const std::vector<Vec2>& outline, Ink ink, float lift, float facing) {
    const Vec3 axis = AxisOf(from);
    const std::vector<Plane> rim = RimOf(axis, outline);
    std::vector<Face> thrown;
    for (const Face& face : Faces)
        for (const Points& half : Fold(face.Points)) {
            // `facing` is the least cosine between face and axis; 0.2 admits tilts up to about 78
            // degrees. A lift below 0.004 passes over existing decals, a larger one lands on them
            // as well.
            if (glm::dot(NormalOf(half), axis) < facing || (face.IsDecal && lift < 0.004f)) continue;
            Points points = Within(half, rim);
            // Only the centre of a piece is tested, so a partly covered piece is kept or dropped
            // as a whole.
            if (points.empty() || Hides(CentreOf(points), axis)) continue;
            for (Vec3& p : points) p += axis * (lift * 1.5f);  // one direction for all: no gaps where the surface folds
            thrown.push_back({std::move(points), ink, face.Crease, true});
        }
    Faces.insert(Faces.end(), thrown.begin(), thrown.end());
}

/// Whether something of this solid lies in front of that place.
bool Solid::Hides(Vec3 place, Vec3 direction) const {
    for (const Face& face : Faces)
        for (size_t i = 1; i + 1 < face.Points.size(); ++i)
            if (DistanceToTriangle(place, direction, face.Points[0], face.Points[i], face.Points[i + 1]) > 0.02f)
                return true;
    return false;
}

Solid Solid::Peel(Side from, const std::vector<Vec2>& outline) {
    const Vec3 axis = AxisOf(from);
    const std::vector<Plane> rim = RimOf(axis, outline);
    std::vector<Face> kept;
    Solid peeled;
    for (const Face& face : Faces) {
        if (glm::dot(face.Normal(), axis) < 0.05f) {
            kept.push_back(face);
            continue;
        }
        // The coarser tolerance keeps slightly bent quads in one piece.
        for (const Points& half : Fold(face.Points, 0.05f)) {
            Face part = face;
            part.Points = Within(half, rim);
            Points rest = half;
            if (part.Points.empty()) {
                part.Points = half;
                kept.push_back(part);
                continue;
            }
            peeled.Faces.push_back(part);
            // Each plane splits off what is outside it and hands on the remainder, so the pieces
            // don't overlap. A 3 by 3 face with a 1 by 1 outline in its middle leaves four pieces
            // of area 3, 2, 2 and 1. What remains at the end is the peeled part and is not kept.
            for (const Plane& plane : rim) {  // what lies outside, one side of the outline after the other
                part.Points = Behind(rest, plane.Turned());
                if (!part.Points.empty()) kept.push_back(part);
                rest = Behind(rest, plane);
                if (rest.empty()) break;
            }
        }
    }
    Faces = std::move(kept);
    return peeled;
}

std::vector<Solid> Solid::Shatter(int pieces, int seed, Ink inside) const {
    std::vector<Solid> chunks{*this};
    engine::RandomSource chance{uint64_t(seed) * 747 + 3};
    const auto size = [](const Solid& s) { return glm::length(s.High() - s.Low()); };
    // A cut that leaves one half empty is tried again with new random numbers; after 50 tries
    // there may be fewer chunks than asked for.
    for (int tries = 0; int(chunks.size()) < pieces && tries < 50; ++tries) {
        Solid& largest = *std::ranges::max_element(chunks, {}, size);
        const Vec3 low = largest.Low(), high = largest.High(), extent = high - low;
        // Cuts across the longest extent, tilted a little, so that chunks don't turn into slivers.
        Vec3 normal = extent.x >= extent.y && extent.x >= extent.z ? engine::Right
                      : extent.y >= extent.z                       ? engine::Up
                                                                   : engine::Forward;
        const auto askew = [&] { return chance.Range(-0.45f, 0.45f); };
        normal = glm::normalize(normal + Vec3(askew(), askew(), askew()));
        const Vec3 through = (low + high) / 2.f + normal * (chance.Range(-0.12f, 0.12f) * glm::length(extent));
        const Plane plane(normal, through);
        Solid one = largest, other = largest;
        one.Cut(plane, inside);
        other.Cut(plane.Turned(), inside);
        if (one.Faces.empty() || other.Faces.empty()) continue;
        // Must come before push_back, which may move the vector's storage and leave `largest`
        // dangling.
        largest = std::move(one);
        chunks.push_back(std::move(other));
    }
    return chunks;
}

// Without points Low stays at 1e9 and High at -1e9, so their difference is negative.
Vec3 Solid::Low() const {
    Vec3 low(1e9f);
    for (const Face& face : Faces)
        for (const Vec3& p : face.Points) low = glm::min(low, p);
    return low;
}

Vec3 Solid::High() const {
    Vec3 high(-1e9f);
    for (const Face& face : Faces)
        for (const Vec3& p : face.Points) high = glm::max(high, p);
    return high;
}

}  // namespace content::modelling
