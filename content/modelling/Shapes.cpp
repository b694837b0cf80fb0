/*
 * Makes the solids from which models are put together. Most drawn-out and round forms lay out
 * rings of points and leave the joining to Loft; Rock and Crown go through Hull, and what lies on
 * the ground goes through Flat, which turns it upward. A level of detail, kept for each thread and
 * set by DetailScope, makes several of them coarser. Rings given to one Loft need equally many
 * points, in the same order.
 */
#include "content/modelling/Shapes.h"

#include "engine/core/Random.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace content::modelling {

namespace {

// Kept per thread, so that jobs can build at different levels at once. A new thread starts at Near
// and doesn't take over the scope of the one that started it.
thread_local DetailLevel Current = DetailLevel::Near;

bool IsNear() { return Current == DetailLevel::Near; }

Vec3 MiddleOf(const Ring& ring) {
    Vec3 sum(0);
    for (const Vec3& p : ring) sum += p;
    return sum / float(ring.size());
}

/// The points of a plane in their order round its middle.
void SortRound(Ring& points, Vec3 normal) {
    const Vec3 middle = MiddleOf(points), right = glm::normalize(points[0] - middle), up = glm::cross(normal, right);
    std::ranges::sort(points, {},
                      [&](Vec3 p) { return std::atan2(glm::dot(p - middle, up), glm::dot(p - middle, right)); });
}

/// All points in the plane of three of them, if none lies in front of it.
Ring FaceThrough(const std::vector<Vec3>& points, const Plane& plane) {
    constexpr float Near = 1e-4f;
    Ring face;
    for (const Vec3& p : points) {
        const float above = plane.Above(p);
        if (above > Near) return {};
        if (above > -Near) face.push_back(p);
    }
    return face;
}

}  // namespace

DetailLevel Detail() { return Current; }
DetailScope::DetailScope(DetailLevel level) : _before(Current) { Current = level; }
DetailScope::~DetailScope() { Current = _before; }

// ---- boxes and rings ----

Solid Box(Vec3 low, Vec3 high, Ink ink) {
    constexpr std::array<int, 4> Sides[] = {{0, 2, 3, 1}, {5, 7, 6, 4}, {4, 6, 2, 0},
                                            {1, 3, 7, 5}, {2, 6, 7, 3}, {4, 0, 1, 5}};
    Vec3 corners[8];
    // Bit 0 of the index picks x, bit 1 y and bit 2 z: corner 5 is high x, low y, high z. The
    // table of sides relies on this.
    for (int i = 0; i < 8; ++i) corners[i] = {i & 1 ? high.x : low.x, i & 2 ? high.y : low.y, i & 4 ? high.z : low.z};
    Solid solid;
    for (const auto& [a, b, c, d] : Sides)
        solid.Faces.push_back({{corners[a], corners[b], corners[c], corners[d]}, ink});
    return solid.Outward();
}

Solid Box(Vec3 size, Ink ink) { return Box({-size.x / 2, 0, -size.z / 2}, {size.x / 2, size.y, size.z / 2}, ink); }

Solid Stone(Vec3 size, int seed, Ink ink, int chips) {
    if (!IsNear()) chips = chips / 2 + 1;
    // Centred on the origin in height too, unlike the Box made by its size, which stands on 0.
    Solid solid = Box(-size / 2.f, size / 2.f, ink);
    engine::RandomSource chance{uint64_t(seed) + 99};
    for (int i = 0; i < chips; ++i) {
        const Vec3 corner(i & 1 ? 1 : -1, i & 2 ? 1 : -1, i & 4 ? 1 : -1);
        Vec3 normal = corner * Vec3(chance.Range(0.35f, 1.35f), chance.Range(0.35f, 1.35f), chance.Range(0.35f, 1.35f));
        // Flattens the cut along one axis, each in turn. The seed must not be negative, as the
        // remainder, and so the index, would be too.
        normal[(i + seed) % 3] *= 0.35f;
        // The plane passes through a point at 0.37 to 0.45 of the size from the middle, where the
        // corner is at 0.5, so a cut takes off little.
        solid.Cut({normal, corner * size * (0.5f - 0.08f * chance.Range(0.6f, 1.6f))}, ink);
    }
    return solid;
}

Solid Loft(const std::vector<Ring>& rings, Ink ink, bool close) {
    constexpr float Near = 1e-4f;
    Solid solid;
    const size_t count = rings[0].size();
    for (size_t i = 0; i + 1 < rings.size(); ++i)
        for (size_t k = 0; k < count; ++k) {
            const size_t next = (k + 1) % count;
            Ring face;
            // Leaves out corners that fall together, so a side that runs to a tip becomes a
            // triangle. With fewer than three left there is no face.
            for (const Vec3& p : {rings[i][k], rings[i + 1][k], rings[i + 1][next], rings[i][next]})
                if (face.empty() || (glm::distance(face.back(), p) > Near && glm::distance(face[0], p) > Near))
                    face.push_back(p);
            if (face.size() > 2) solid.Faces.push_back({std::move(face), ink});
        }
    const auto cap = [&](Ring ring) {
        // A ring drawn together to a tip needs no lid.
        const bool isPoint = glm::distance(ring[0], ring[1]) < Near && glm::distance(ring[0], ring[count / 2]) < Near;
        if (!isPoint) solid.Faces.push_back({std::move(ring), ink});
    };
    if (close) {
        cap(rings.front());
        cap(Ring(rings.back().rbegin(), rings.back().rend()));
    }
    return solid.Outward();
}

Solid Lathe(const std::vector<Vec2>& profile, int sides, Ink ink, float phase) {
    std::vector<Ring> rings;
    for (const Vec2& at : profile) {
        Ring& ring = rings.emplace_back();
        for (int k = 0; k < sides; ++k) {
            // A phase of 0.5 turns the ring by half a side: with 4 sides the corners stand at 45
            // degrees. The radius reaches to the corners, not to the flats between them.
            const float angle = (float(k) + phase) * FullTurn / float(sides);
            ring.push_back({std::cos(angle) * at.x, at.y, std::sin(angle) * at.x});
        }
    }
    return Loft(rings, ink);
}

Solid Drum(float radius, float height, int sides, Ink ink) {
    return Lathe({{radius, 0}, {radius, height}}, IsNear() ? sides : std::min(sides, 6), ink, 0.5f);
}

Solid Prism(const std::vector<Vec2>& outline, float fromZ, float toZ, Ink ink) {
    std::vector<Ring> rings(2);
    for (const Vec2& p : outline) {
        rings[0].push_back({p.x, p.y, fromZ});
        rings[1].push_back({p.x, p.y, toZ});
    }
    return Loft(rings, ink);
}

Solid SidePlate(const std::vector<Vec2>& outline, float width, Ink ink) {
    std::vector<Ring> rings(2);
    for (const Vec2& p : outline) {
        // The outline's x becomes z: the point (2, 1) with a width of 0.4 gives (-0.2, 1, 2) and
        // (0.2, 1, 2).
        rings[0].push_back({-width / 2, p.y, p.x});
        rings[1].push_back({width / 2, p.y, p.x});
    }
    return Loft(rings, ink);
}

Solid Stack(const std::vector<Layer>& layers, Ink ink) {
    std::vector<Ring> rings;
    for (const Layer& layer : layers) {
        Ring& ring = rings.emplace_back();
        for (const Vec2& p : layer.Outline) ring.push_back({p.x, layer.Height, p.y});
    }
    return Loft(rings, ink);
}

Solid Skin(const std::vector<Station>& stations, Ink ink) {
    std::vector<Ring> rings;
    for (const Station& station : stations) {
        Ring& ring = rings.emplace_back();
        for (const Vec2& p : station.Half) ring.push_back({p.x, p.y, station.Z});
        // Walks back along the half, mirrored, so the ring goes round once. Testing before the
        // decrement ends the unsigned count at 0. A point on x = 0 occurs twice; Loft drops the
        // empty faces between the two.
        for (size_t k = station.Half.size(); k-- > 0;)
            ring.push_back({-station.Half[k].x, station.Half[k].y, station.Z});
    }
    return Loft(rings, ink);
}

Solid Spindle(const std::vector<Slice>& slices, int sides, Ink ink, float phase) {
    std::vector<Ring> rings;
    for (const Slice& slice : slices) {
        Ring& ring = rings.emplace_back();
        for (int k = 0; k < sides; ++k) {
            const float angle = (float(k) + phase) * FullTurn / float(sides);
            ring.push_back({std::sin(angle) * slice.HalfWidth, slice.Y + std::cos(angle) * slice.HalfHeight, slice.Z});
        }
    }
    return Loft(rings, ink);
}

Solid Wing(const std::vector<Rib>& ribs, Ink ink) {
    const Vec3 span = glm::normalize(ribs.back().Lead - ribs.front().Lead);
    // A steep fin gets its thickness along x, since up would run along its own span.
    const Vec3 up = std::abs(span.y) > 0.7f ? engine::Right : engine::Up;
    std::vector<Ring> rings;
    for (const Rib& rib : ribs) {
        // The wing points along z and is thickest at 35% of its chord: for a chord of 2 that is
        // 0.7 behind the leading edge.
        const Vec3 thickest = rib.Lead - Vec3(0, 0, rib.Chord * 0.35f), half = up * (rib.Thickness / 2);
        rings.push_back({rib.Lead, thickest + half, rib.Lead - Vec3(0, 0, rib.Chord), thickest - half});
    }
    return Loft(rings, ink);
}

// ---- lumps ----

std::vector<Vec3> Both(std::initializer_list<Vec3> right) {
    std::vector<Vec3> points;
    for (const Vec3& p : right) {
        points.push_back(p);
        // A point on the middle plane is its own mirror image; doubled, it would stand twice in a
        // face of a Hull.
        if (p.x != 0) points.push_back({-p.x, p.y, p.z});
    }
    return points;
}

Solid Hull(const std::vector<Vec3>& points, Ink ink) {
    Solid solid;
    std::vector<Plane> done;
    const auto isDone = [&](const Plane& plane) {
        return std::ranges::any_of(done, [&](const Plane& other) {
            return glm::dot(other.Normal, plane.Normal) > 0.99999f && std::abs(other.Distance - plane.Distance) < 1e-3f;
        });
    };
    // Tries the plane through each three points, from both sides. FaceThrough then looks at the
    // points again, so the work grows with the fourth power of their number: 20 points already
    // make 1140 triples.
    for (size_t i = 0; i < points.size(); ++i)
        for (size_t j = i + 1; j < points.size(); ++j)
            for (size_t k = j + 1; k < points.size(); ++k) {
                const Vec3 normal = glm::cross(points[j] - points[i], points[k] - points[i]);
                if (glm::length(normal) < 1e-7f) continue;
                for (const float side : {1.f, -1.f}) {
                    const Plane plane(normal * side, points[i]);
                    Ring face = FaceThrough(points, plane);
                    // A face with more than three points is found by several triples; the first
                    // one counts.
                    if (face.empty() || isDone(plane)) continue;
                    done.push_back(plane);
                    SortRound(face, plane.Normal);
                    solid.Faces.push_back({std::move(face), ink});
                }
            }
    return solid.Outward();
}

Solid Rock(Vec3 size, int seed, Ink ink, int count) {
    const bool near = IsNear();
    if (!near) count = std::max(8, count * 2 / 3);  // fewer look like splinters, so these are also rounder
    constexpr float GoldenAngle = 2.399963f;
    engine::RandomSource chance{uint64_t(seed) + 17};
    std::vector<Vec3> points;
    for (int i = 0; i < count; ++i) {
        // Even steps in height give each point an equal share of a ball's surface: with 10 points,
        // y starts at 0.9 and falls by 0.2.
        const float y = 1 - 2 * (float(i) + 0.5f) / float(count), out = std::sqrt(1 - y * y);
        const float angle = float(i) * GoldenAngle + chance.Range(0.f, near ? 0.7f : 0.2f);
        const float reach = near ? chance.Range(0.86f, 1.08f) : chance.Range(0.96f, 1.06f);
        points.push_back(Vec3(std::cos(angle) * out, y, std::sin(angle) * out) * size * (0.5f * reach));
    }
    return Hull(points, ink);
}

Solid Crown(Vec3 at, Vec3 size, int seed, int points, Ink ink) {
    // The darkest shade has to come second, as its faces also meet the first test: a normal with y
    // = -0.5 passes both.
    return Rock(size, seed, ink, points)
        .Dye(ink.Shade(0.86f), [](Vec3 normal, Vec3) { return normal.y < 0.25f; })
        .Dye(ink.Shade(0.70f), [](Vec3 normal, Vec3) { return normal.y < -0.35f; })
        .At(at);
}

Solid Blob(Vec3 size, int sides, Ink ink, const std::vector<Bump>& bumps) {
    const int rows = sides / 2 + 1;
    std::vector<Ring> rings;
    for (int row = 0; row <= rows; ++row) {
        const float down = engine::Pi * float(row) / float(rows), y = std::cos(down);
        // The poles are rings so small that Loft takes their points as one and makes triangles
        // there, for sizes below 10.
        const float out = row == 0 || row == rows ? 1e-5f : std::sin(down);
        Ring& ring = rings.emplace_back();
        for (int k = 0; k < sides; ++k) {
            const float angle = (float(k) + 0.5f) * FullTurn / float(sides);
            const Vec3 way(std::sin(angle) * out, y, std::cos(angle) * out), place = way * size * 0.5f;
            Vec3 pushed = place;
            for (const Bump& bump : bumps) {
                const Vec3 away = (place - bump.At) / bump.Radius;
                // Pushes along the normal of the ellipsoid. A bump fades to 37% of its height at
                // one radius and to 2% at two. Distances count from the unpushed place, so bumps
                // don't shift each other.
                pushed += glm::normalize(way / size) * (bump.Height * std::exp(-glm::dot(away, away)));
            }
            ring.push_back(pushed);
        }
    }
    return Loft(rings, ink, false).Smooth(60);
}

// ---- bars ----

Solid Tube(const std::vector<Vec3>& path, const std::vector<float>& radii, int sides, Ink ink) {
    if (!IsNear() && sides < 8) sides = std::min(sides, 4);
    // Chosen once, by the first stretch of the path. A later stretch must not run parallel to it,
    // or the cross product below has no direction.
    const Vec3 up = std::abs(glm::normalize(path[1] - path[0]).y) > 0.9f ? engine::Forward : engine::Up;
    std::vector<Ring> rings;
    for (size_t i = 0; i < path.size(); ++i) {
        const Vec3 ahead = i + 1 < path.size() ? glm::normalize(path[i + 1] - path[i]) : Vec3(0);
        const Vec3 behind = i ? glm::normalize(path[i] - path[i - 1]) : Vec3(0);
        // Halves the bend, so that both stretches meet in one ring. A path that turns straight
        // back has no such direction.
        const Vec3 along = glm::normalize(ahead + behind), right = glm::normalize(glm::cross(up, along)),
                   above = glm::cross(along, right);
        // A list shorter than the path repeats its last radius, so one entry makes an even tube.
        // It must not be empty.
        const float radius = radii[std::min(i, radii.size() - 1)];
        Ring& ring = rings.emplace_back();
        for (int k = 0; k < sides; ++k) {
            const float angle = (float(k) + 0.5f) * FullTurn / float(sides);
            ring.push_back(path[i] + (right * std::cos(angle) + above * std::sin(angle)) * radius);
        }
    }
    return Loft(rings, ink);
}

Solid Hoop(Vec3 middle, Vec3 axis, float radius, float thickness, int segments, Ink ink, float width) {
    if (!IsNear()) segments = segments * 2 / 3;
    // The axis must have length 1 and be either upright or level; otherwise right isn't at a right
    // angle to it.
    const Vec3 right = std::abs(axis.y) > 0.5f ? engine::Right : engine::Up, up = glm::cross(axis, right);
    std::vector<Ring> rings;
    // The last ring repeats the first, which closes the hoop, so Loft needs no lids.
    for (int i = 0; i <= segments; ++i) {
        const float angle = float(i) * FullTurn / float(segments);
        const Vec3 out = right * std::cos(angle) + up * std::sin(angle);
        Ring& ring = rings.emplace_back();
        for (int k = 0; k < 4; ++k) {
            const float round = (float(k) + 0.5f) * FullTurn / 4;
            ring.push_back(middle + out * (radius + std::cos(round) * thickness) +
                           axis * (std::sin(round) * (width > 0 ? width : thickness)));
        }
    }
    return Loft(rings, ink, false);
}

Solid Spike(Vec3 foot, Vec3 tip, float radius, Ink ink) {
    const Vec3 along = glm::normalize(tip - foot);
    const Vec3 right = glm::normalize(glm::cross(along, std::abs(along.y) > 0.8f ? engine::Forward : engine::Up));
    const Vec3 up = glm::cross(along, right);
    const auto corner = [&](int k) {
        const float angle = float(k) * FullTurn / 3;
        return foot + (right * std::cos(angle) + up * std::sin(angle)) * radius;
    };
    Solid solid;
    for (int k = 0; k < 3; ++k) {
        Solid::Face face{{corner(k), corner(k + 1), tip}, ink};
        const Vec3 out = face.Middle() - foot;
        // Compares the normal with the direction straight out from the axis, so each side is
        // turned by itself. The foot stays open.
        if (glm::dot(face.Normal(), out - along * glm::dot(out, along)) < 0) std::ranges::reverse(face.Points);
        solid.Faces.push_back(std::move(face));
    }
    return solid;
}

Solid Sheet(const std::vector<Vec3>& points, Ink ink) {
    Solid solid;
    // The same outline twice, in opposite order, so that the sheet has a face to either side.
    solid.Faces = {{points, ink}, {{points.rbegin(), points.rend()}, ink}};
    return solid;
}

// ---- on the ground ----

Vec3 Polar(float radius, float angle, float height) {
    // Zero lies along z here and the angle grows towards x, unlike in Lathe, where it starts at x.
    return {std::sin(angle) * radius, height, std::cos(angle) * radius};
}

Solid Flat(std::vector<Vec3> points, Ink ink) {
    Solid solid;
    solid.Faces.push_back({std::move(points), ink});
    return solid.Faces[0].Normal().y < 0 ? solid.Flip() : solid;
}

Solid Rectangle(Vec2 low, Vec2 high, float height, Ink ink) {
    return Flat({{low.x, height, low.y}, {low.x, height, high.y}, {high.x, height, high.y}, {high.x, height, low.y}},
                ink);
}

Solid Disc(Vec3 middle, const Outline& radius, int sides, Ink ink) {
    std::vector<Vec3> points;
    for (int i = 0; i < sides; ++i) {
        const float angle = float(i) * FullTurn / float(sides);
        points.push_back(middle + Polar(radius(angle), angle));
    }
    return Flat(std::move(points), ink);
}

Solid Disc(Vec3 middle, float radius, int sides, Ink ink) {
    return Disc(
        middle, [=](float) { return radius; }, sides, ink);
}

static Solid Band(Vec3 middle, const Outline& inner, const Outline& outer, int sides, Ink ink, float from, float to) {
    Solid solid;
    for (int i = 0; i < sides; ++i) {
        // Both ends come from the same formula, so a piece ends just where the next begins. For a
        // full turn the outlines must give the same radius at 0 and at FullTurn.
        const float a = engine::Lerp(from, to, float(i) / float(sides)),
                    b = engine::Lerp(from, to, float(i + 1) / float(sides));
        solid += Flat({middle + Polar(inner(a), a), middle + Polar(outer(a), a), middle + Polar(outer(b), b),
                       middle + Polar(inner(b), b)},
                      ink);
    }
    return solid;
}

Solid Band(Vec3 middle, const Outline& inner, const Outline& outer, int sides, Ink ink) {
    return Band(middle, inner, outer, sides, ink, 0, FullTurn);
}

Solid Band(Vec3 middle, float inner, float outer, int sides, Ink ink, float from, float to) {
    return Band(
        middle, [=](float) { return inner; }, [=](float) { return outer; }, sides, ink, from, to);
}

Solid Way(const std::vector<Vec2>& line, float width, float height, Ink ink) {
    Solid solid;
    for (size_t i = 0; i + 1 < line.size(); ++i) {
        // Neighbouring points of the line must differ, or there is no direction to normalise.
        const Vec2 a = line[i], b = line[i + 1], along = glm::normalize(b - a),
                   side = Vec2(-along.y, along.x) * (width / 2);
        const auto at = [&](Vec2 p) { return Vec3(p.x, height, p.y); };
        solid += Flat({at(a - side), at(a + side), at(b + side), at(b - side)}, ink);
        // Fills the wedge that opens between two stretches, 0.01 lower so that it doesn't lie in
        // the same plane as they do.
        if (i) solid += Disc({a.x, height - 0.01f, a.y}, width / 2, 12, ink);  // rounds the bend
    }
    return solid;
}

}  // namespace content::modelling
