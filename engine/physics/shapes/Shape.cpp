/*
 * Places shapes in the world and answers overlaps, casts, nearest points and ways out for them. A
 * shape without triangles passes its core straight on to the convex functions. For one with
 * triangles, `InMesh` carries the probe into the frame of the mesh, where each triangle in reach
 * is treated as a hull of three points, and the result is carried back. The scale is already in
 * the `MeshForm`, so both frames have the same distances.
 */
#include "engine/physics/shapes/Shape.h"

#include <algorithm>

namespace engine::physics {

Shape Shape::OfMesh(std::shared_ptr<const MeshForm> mesh, const Pose& at) {
    // The core only refers to the corners in the form, which `Mesh` then keeps alive. They are
    // read before the pointer is moved away.
    Shape shape{.Core = Convex::Hull(mesh->Hull(), at.Position, at.Rotation), .Mesh = {}, .At = at};
    shape.Mesh = std::move(mesh);
    return shape;
}

Shape Shape::Placed(const Pose& in) const {
    Shape placed = *this;
    placed.Core.Center = in.ToWorld(Core.Center);
    placed.Core.Turn = in.Rotation * Core.Turn;
    // Edges are directions and only turn. The points of a hull stay as they are, since `Core.Turn`
    // turns them.
    for (Vec3& edge : placed.Core.HalfEdges) edge = in.Rotation * edge;
    placed.At = in * At;
    return placed;
}

Box Shape::Bounds() const {
    if (!Mesh) return Box::Around(Core.Center, Core.HalfExtents());
    const Box& own = Mesh->Bounds();
    // The box of the mesh is turned first and then enclosed again, so the result may be larger
    // than the mesh needs.
    const Convex box = Convex::Box(At.ToWorld(own.Center()), own.HalfSize(), At.Rotation);
    return Box::Around(box.Center, box.HalfExtents());
}

// ---- meshes, triangle by triangle ----

/// `probe` as the mesh sees it.
static Convex InMesh(const Convex& probe, const Shape& mesh) {
    Convex local = probe;
    const Quat back = Inverse(mesh.At.Rotation);
    local.Center = mesh.At.ToLocal(probe.Center);
    local.Turn = back * probe.Turn;
    for (Vec3& edge : local.HalfEdges) edge = back * edge;
    return local;
}

static Box BoundsOf(const Convex& convex) {
    if (convex.Points.empty()) return Box::Around(convex.Center, convex.HalfExtents());
    // Inside out, so that the first corner replaces both limits.
    Box box{Vec3(3e38f), Vec3(-3e38f)};
    for (const Vec3& point : convex.Points) {
        const Vec3 corner = convex.Center + convex.Turn * point;
        box = box + Box{corner, corner};
    }
    return box.Grown(Vec3(convex.Radius));
}

static bool OverlapsTriangles(const Convex& probe, const MeshForm& mesh) {
    bool found = false;
    // The hull refers to the corners of a temporary triangle, which lasts just until the end of
    // this expression. Elsewhere the triangle gets a name for that reason.
    mesh.InRegion(BoundsOf(probe),
                  [&](uint32_t number) { found = found || Overlap(probe, Convex::Hull(mesh.At(number).Corners)); });
    return found;
}

/// Where a triangle lies; a cast that starts in one face passes all that continue it.
struct Plane {
    Vec3 Normal;
    float Distance;
    static Plane Of(const MeshForm::Triangle& triangle) {
        const Vec3 normal = glm::normalize(triangle.Front());
        return {normal, glm::dot(normal, triangle.Corners[0])};
    }
    bool Continues(const Plane& other) const {
        // Normals within about 0.8 degrees and planes within 0.002 count as one face.
        return glm::dot(Normal, other.Normal) > 0.9999f && std::abs(Distance - other.Distance) < 0.002f;
    }
};

// First collects the planes that the probe already touches, then casts at the triangles ahead and
// passes over those that continue such a plane. Without this, a probe resting in a floor would be
// stopped by the next triangle of the same floor. `impact` stays in the frame of the mesh.
static bool CastAtTriangles(const Convex& probe, Vec3 direction, float length, const MeshForm& mesh, Impact& impact) {
    constexpr int MaxPlanes = 8;
    Plane passed[MaxPlanes];
    int passedCount = 0;
    const Box start = BoundsOf(probe);
    mesh.InRegion(start, [&](uint32_t number) {
        const auto triangle = mesh.At(number);
        if (passedCount == MaxPlanes || !Overlap(probe, Convex::Hull(triangle.Corners))) return;
        const Plane plane = Plane::Of(triangle);
        const bool isKnown =
            std::any_of(passed, passed + passedCount, [&](const Plane& p) { return p.Continues(plane); });
        if (!isKnown) passed[passedCount++] = plane;
    });

    bool met = false;
    mesh.AlongLine(start.Center(), direction, start.HalfSize(), length, [&](uint32_t number) {
        const auto triangle = mesh.At(number);
        // Only fronts that face the movement can stop it; backs and surfaces alongside are passed.
        if (glm::dot(triangle.Front(), direction) >= 0) return;
        Impact here;
        if (Cast(probe, direction, length, Convex::Hull(triangle.Corners), here) != CastResult::Hit) return;
        const Plane plane = Plane::Of(triangle);
        if (std::any_of(passed, passed + passedCount, [&](const Plane& p) { return p.Continues(plane); })) return;
        impact = here;
        // `AlongLine` watches this variable, so a nearer hit also narrows the search.
        length = here.Distance;
        met = true;
    });
    return met;
}

static Vec3 ClosestOnTriangles(Vec3 point, const MeshForm& mesh) {
    const Box& all = mesh.Bounds();
    Vec3 closest = point;
    // Looks in a box that grows fourfold until something lies nearer than its half size. From 3
    // outside the bounds it tries 4, then 16.
    for (float reach = 1 + glm::distance(point, glm::clamp(point, all.Min, all.Max));; reach *= 4) {
        const Box region = Box::Around(point, Vec3(reach));
        // Starts at `reach`, because beyond that the corners of the box may show a triangle while
        // a nearer one lies just outside its sides.
        double nearest = reach;
        mesh.InRegion(region, [&](uint32_t number) {
            Gap gap;
            const bool isApart = FindGap(Convex::Sphere(point, 0), Convex::Hull(mesh.At(number).Corners), gap);
            if (isApart && gap.Distance >= nearest) return;
            nearest = isApart ? gap.Distance : 0;
            closest = isApart ? gap.OnSecond : point;
        });
        if (nearest < reach || region.Contains(all)) return closest;
    }
}

/// Leaves the deepest triangle again and again; a corner of three walls takes three turns.
static Vec3 WayOutOfTriangles(Convex probe, const MeshForm& mesh) {
    const Vec3 start = probe.Center;
    for (int turn = 0; turn < 8; ++turn) {
        Vec3 deepest(0);
        mesh.InRegion(BoundsOf(probe), [&](uint32_t number) {
            const auto triangle = mesh.At(number);
            if (!Overlap(probe, Convex::Hull(triangle.Corners))) return;
            // To its front: from behind, the shortest way would lead further in.
            const Vec3 front = glm::normalize(triangle.Front());
            const Vec3 lowest(probe.Farthest(dvec3(-front)));
            // How far the lowest point of the probe is behind the plane. For a floor at y = 0 and
            // a sphere of radius 1 at y = 0.4, it is -0.4 + 1 = 0.6, and the sphere rises by that.
            const float depth = glm::dot(front, triangle.Corners[0] - probe.Center - lowest) + probe.Radius;
            if (depth * depth > SquaredLength(deepest)) deepest = front * depth;
        });
        // Nothing overlaps any more, or by less than 0.00001.
        if (SquaredLength(deepest) < 1e-10f) break;
        probe.Center += deepest;
    }
    return probe.Center - start;
}

// ---- any shape ----

bool Overlap(const Convex& probe, const Shape& shape) {
    if (shape.IsEmpty()) return false;
    return shape.HasTriangles() ? OverlapsTriangles(InMesh(probe, shape), *shape.Mesh) : Overlap(probe, shape.Core);
}

bool Overlap(const Shape& a, const Shape& b) {
    // The shape without triangles becomes the probe, whichever side it is on.
    if (!a.HasTriangles()) return !a.IsEmpty() && Overlap(a.Core, b);
    if (!b.HasTriangles()) return !b.IsEmpty() && Overlap(b.Core, a);
    // The block fills the hollows of its mesh too, so this may report an overlap where the
    // triangles keep apart.
    const Box& own = a.Mesh->Bounds();  // two meshes: the first one as a block
    return Overlap(Convex::Box(a.At.ToWorld(own.Center()), own.HalfSize(), a.At.Rotation), b);
}

bool CastRay(Vec3 from, Vec3 direction, float length, const Shape& shape, Impact& impact) {
    if (shape.IsEmpty()) return false;
    if (shape.IsBox()) return CastRay(from, direction, length, shape.Core, impact);
    // A sphere without radius moves like a point, so the convex cast serves as a ray. A start
    // within the hull is no hit.
    if (!shape.HasTriangles())
        return Cast(Convex::Sphere(from, 0), direction, length, shape.Core, impact, 1e-4) == CastResult::Hit;
    const Quat back = Inverse(shape.At.Rotation);
    MeshRayHit hit;
    if (!shape.Mesh->CastRay(shape.At.ToLocal(from), back * direction, length, false, hit)) return false;
    // The distance is the same in both frames, so the point comes from the ray in the world; only
    // the normal has to be turned.
    impact = {hit.Distance, from + direction * hit.Distance, shape.At.Rotation * hit.Normal};
    return true;
}

bool Cast(const Convex& probe, Vec3 direction, float length, const Shape& shape, Impact& impact) {
    if (shape.IsEmpty()) return false;
    if (!shape.HasTriangles()) return Cast(probe, direction, length, shape.Core, impact) == CastResult::Hit;
    if (!CastAtTriangles(InMesh(probe, shape), Inverse(shape.At.Rotation) * direction, length, *shape.Mesh, impact))
        return false;
    impact.Point = shape.At.ToWorld(impact.Point);
    impact.Normal = shape.At.Rotation * impact.Normal;
    return true;
}

Vec3 Shape::ClosestPoint(Vec3 point) const {
    if (HasTriangles()) return At.ToWorld(ClosestOnTriangles(At.ToLocal(point), *Mesh));
    Gap gap;
    // A point inside or on the surface is its own nearest point.
    const bool isOutside = FindGap(Convex::Sphere(point, 0), Core, gap) && gap.Distance > 0;
    return isOutside ? gap.OnSecond : point;
}

Vec3 WayOut(const Shape& first, const Shape& second) {
    // The convex `WayOut` would pull shapes together that are apart, so this has to come first.
    if (!Overlap(first, second)) return Vec3(0);
    // With the roles exchanged the answer moves the second shape, hence the minus. Two meshes get
    // no way out.
    if (first.HasTriangles()) return second.HasTriangles() ? Vec3(0) : -WayOut(second, first);
    if (!second.HasTriangles()) return WayOut(first.Core, second.Core);
    // A shift, not a place: it is turned back but not moved by the position of the mesh.
    return second.At.Rotation * WayOutOfTriangles(InMesh(first.Core, second), *second.Mesh);
}

}  // namespace engine::physics
