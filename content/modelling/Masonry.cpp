/*
 * Builds houses and other straight-edged pieces as triangles in one mesh. The larger shapes break
 * themselves down into calls of Quad and Triangle, and these two append their vertices through
 * AddVertex, so what the shader needs is packed in a single place. Faces share no vertices with
 * each other, which keeps edges hard. The methods only append to Mesh, so shapes may be added in
 * any order.
 */
#include "content/modelling/Masonry.h"

#include "content/Scatter.h"
#include "engine/core/Byte.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace content {

using engine::ToByte;

namespace {

constexpr Vec2 BesideJoint(0.02f);  // for faces without bays

/// How a vertex tells the shader whose colour it wears.
float SlotOf(Paint paint) {
    // In the order of the enum Paint: Own, Wall, Accent, Shop. A new entry there needs a distinct
    // number here, or the index runs past the end.
    constexpr float Slots[] = {0, 0.5f, 1, 0.8f};
    return Slots[size_t(paint)];
}

// Zero degrees lies on x and 90 on z. Drum relies on this sense of turning to make its quads face
// outward.
Vec3 OnCircle(float degrees, float radius, float height = 0) {
    const float a = engine::Radians(degrees);
    return {std::cos(a) * radius, height, std::sin(a) * radius};
}

struct Solid {
    std::vector<Vec3> Points;
    std::vector<std::array<int, 3>> Triangles;
};

// clang-format off
const Solid& Octahedron() {
    static const Solid solid{{{0, 1, 0}, {1, 0, 0}, {0, 0, 1}, {-1, 0, 0}, {0, 0, -1}, {0, -1, 0}},
                             {{0, 1, 2}, {0, 2, 3}, {0, 3, 4}, {0, 4, 1}, {5, 2, 1}, {5, 3, 2}, {5, 4, 3}, {5, 1, 4}}};
    return solid;
}

const Solid& Icosahedron() {
    constexpr float t = 1.618034f;
    static const Solid solid{{{-1, t, 0}, {1, t, 0}, {-1, -t, 0}, {1, -t, 0}, {0, -1, t}, {0, 1, t},
                              {0, -1, -t}, {0, 1, -t}, {t, 0, -1}, {t, 0, 1}, {-t, 0, -1}, {-t, 0, 1}},
                             {{0, 11, 5}, {0, 5, 1}, {0, 1, 7}, {0, 7, 10}, {0, 10, 11}, {1, 5, 9}, {5, 11, 4},
                              {11, 10, 2}, {10, 7, 6}, {7, 1, 8}, {3, 9, 4}, {3, 4, 2}, {3, 2, 6}, {3, 6, 8},
                              {3, 8, 9}, {4, 9, 5}, {2, 4, 11}, {6, 2, 10}, {8, 6, 7}, {9, 8, 1}}};
    return solid;
}
// clang-format on

}  // namespace

void Masonry::AddVertex(Vec3 position, Vec3 normal, const Facing& f, Vec2 uv, float openness) {
    Mesh.Positions.push_back(position);
    Mesh.Normals.push_back(normal);
    Mesh.Openness.push_back(openness);
    Mesh.Uvs.push_back(uv);
    // The alpha carries the slot, so an alpha given with the facing's colour is lost.
    Mesh.Colors.push_back(f.Color.WithAlpha(SlotOf(f.Paint)));
    Mesh.Details.push_back({ToByte(f.WindowWidth), ToByte(f.WindowHeight), ToByte(f.Band), ToByte(f.Lit),
                            ToByte(f.Glass), ToByte(f.Glow), 0, 0});
}

// Compares without tolerance, so it needs the alpha just as AddVertex stored it.
bool Masonry::IsShop(const Color& ofVertex) { return ofVertex.a == SlotOf(Paint::Shop); }

void Masonry::Quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d, const Facing& facing, Vec2 from, Vec2 to, float openBelow) {
    // Adds up the normals of both triangles, so a quad with two corners in one place still gets
    // one from its other half. Hip needs this when its ridge shrinks to a point.
    const Vec3 normal = engine::Normalised(glm::cross(b - a, c - a) + glm::cross(c - a, d - a));
    const uint32_t first = uint32_t(Mesh.VertexCount());
    if (from == to) from = to = BesideJoint;
    AddVertex(a, normal, facing, from, openBelow);
    AddVertex(b, normal, facing, {from.x, to.y}, 1);
    AddVertex(c, normal, facing, to, 1);
    AddVertex(d, normal, facing, {to.x, from.y}, openBelow);
    Mesh.AddTriangle(first, first + 1, first + 2);
    Mesh.AddTriangle(first, first + 2, first + 3);
}

void Masonry::Triangle(Vec3 a, Vec3 b, Vec3 c, Vec3 inside, const Facing& facing, float openness) {
    // Swaps two corners when the normal points towards the inside. If that point lies in the
    // triangle's own plane, the product is 0 and the order stays as given.
    if (glm::dot(glm::cross(b - a, c - a), (a + b + c) / 3.f - inside) < 0) std::swap(b, c);
    const Vec3 normal = engine::Normalised(glm::cross(b - a, c - a));
    const uint32_t first = uint32_t(Mesh.VertexCount());
    for (const Vec3& p : {a, b, c}) AddVertex(p, normal, facing, BesideJoint, openness);
    Mesh.AddTriangle(first, first + 1, first + 2);
}

void Masonry::Block(Vec3 a, Vec3 b, const Facing& walls, const Facing& roof, Faces faces, float openBelow) {
    const auto wall = [&](Vec2 left, Vec2 right) {
        // Rounds to whole bays, so that no window is cut at a corner: 10 m with bays of 2.67 m
        // gives 3.7, so 4 slightly narrower ones. A wall of 1 m still gets one.
        const float bays = std::max(std::round(glm::distance(left, right) / walls.Bay), 1.f);
        // Floors count from height 0, not from the foot of the block, so stacked blocks continue
        // the same rows: 4 m to 12 m with floors of 4 m runs from 1 to 3.
        Quad({left.x, a.y, left.y}, {left.x, b.y, left.y}, {right.x, b.y, right.y}, {right.x, a.y, right.y}, walls,
             {0, a.y / walls.Floor}, {bays, b.y / walls.Floor}, openBelow);
    };
    if (faces & Sides) {
        // Each wall goes from its left end to its right one as seen from outside; the other way
        // round it would face inward.
        wall({a.x, a.z}, {b.x, a.z});
        wall({b.x, b.z}, {a.x, b.z});
        wall({a.x, b.z}, {a.x, a.z});
        wall({b.x, a.z}, {b.x, b.z});
    }
    if (faces & Top) Quad({a.x, b.y, a.z}, {a.x, b.y, b.z}, {b.x, b.y, b.z}, {b.x, b.y, a.z}, roof);
    if (faces & Bottom) Quad({a.x, a.y, b.z}, {a.x, a.y, a.z}, {b.x, a.y, a.z}, {b.x, a.y, b.z}, walls.Plain());
}

void Masonry::Box(Vec3 foot, Vec3 size, const Facing& walls, const Facing& roof, Faces faces) {
    const Vec3 half(size.x / 2, 0, size.z / 2);
    Block(foot - half, foot + half + Vec3(0, size.y, 0), walls, roof, faces);
}

void Masonry::Parapet(Vec2 low, Vec2 high, float at, float height, float thickness, const Facing& rim,
                      const Facing& floor) {
    const float top = at + height;
    const Facing plain = rim.Plain();
    // Twice the thickness must stay below the shorter side, or the inner outline turns inside out.
    const Vec2 inLow = low + thickness, inHigh = high - thickness;
    Block({low.x, at, low.y}, {high.x, top, high.y}, plain, Sides);
    // The top of the rim, and its inner side.
    const Vec2 outer[] = {low, {low.x, high.y}, high, {high.x, low.y}},
               inner[] = {inLow, {inLow.x, inHigh.y}, inHigh, {inHigh.x, inLow.y}};
    const auto place = [](Vec2 p, float y) { return Vec3(p.x, y, p.y); };
    for (int i = 0; i < 4; ++i) {
        const int next = (i + 1) % 4;
        Quad(place(outer[i], top), place(outer[next], top), place(inner[next], top), place(inner[i], top), plain);
        // The foot of the inner side is less open, which darkens it towards the floor.
        Quad(place(inner[i], at), place(inner[i], top), place(inner[next], top), place(inner[next], at), plain, {}, {},
             0.6f);
    }
    Quad(place(inner[0], at), place(inner[1], at), place(inner[2], at), place(inner[3], at), floor);
}

void Masonry::Gable(Vec2 low, Vec2 high, float at, float height, Ridge ridge, const Facing& roof, const Facing& wall) {
    const Vec2 middle = (low + high) / 2.f;
    const Vec3 inside(middle.x, at, middle.y);
    const Vec3 corners[] = {{low.x, at, low.y}, {low.x, at, high.y}, {high.x, at, high.y}, {high.x, at, low.y}};
    if (ridge == Ridge::AlongX) {
        const Vec3 left(low.x, at + height, middle.y), right(high.x, at + height, middle.y);
        Quad(corners[0], left, right, corners[3], roof);
        Quad(corners[2], right, left, corners[1], roof);
        Triangle(corners[0], corners[1], left, inside, wall);
        Triangle(corners[2], corners[3], right, inside, wall);
    } else {
        const Vec3 front(middle.x, at + height, low.y), back(middle.x, at + height, high.y);
        Quad(corners[1], back, front, corners[0], roof);
        Quad(corners[3], front, back, corners[2], roof);
        Triangle(corners[0], corners[3], front, inside, wall);
        Triangle(corners[1], corners[2], back, inside, wall);
    }
}

void Masonry::Hip(Vec2 low, Vec2 high, float at, float height, const Facing& roof) {
    // The ridge starts half the depth in from each end, which gives all four sides the same pitch:
    // 12 by 8 m leaves a ridge from 4 to 8. The side along x must not be the shorter one; a square
    // makes a pyramid.
    const float slope = (high.y - low.y) / 2, middle = (low.y + high.y) / 2;
    const Vec3 left(low.x + slope, at + height, middle), right(high.x - slope, at + height, middle),
        inside((low.x + high.x) / 2, at, middle);
    const Vec3 corners[] = {{low.x, at, low.y}, {low.x, at, high.y}, {high.x, at, high.y}, {high.x, at, low.y}};
    Quad(corners[0], left, right, corners[3], roof);
    Quad(corners[2], right, left, corners[1], roof);
    Triangle(corners[0], corners[1], left, inside, roof);
    Triangle(corners[2], corners[3], right, inside, roof);
}

void Masonry::Drum(Vec3 foot, float radius, float upperRadius, float height, int sides, const Facing& facing,
                   bool closed, float turn) {
    const Vec3 top = foot + Vec3(0, height, 0), inside = foot + Vec3(0, height * 0.3f, 0);
    for (int i = 0; i < sides; ++i) {
        const float from = turn + 360.f * float(i) / float(sides), to = turn + 360.f * float(i + 1) / float(sides);
        const Vec3 a = foot + OnCircle(from, radius), d = foot + OnCircle(to, radius);
        if (upperRadius <= 0) {
            Triangle(a, top, d, inside, facing);
            continue;
        }
        const Vec3 b = top + OnCircle(from, upperRadius), c = top + OnCircle(to, upperRadius);
        Quad(a, b, c, d, facing);
        // Closes the top alone; the underside stays open.
        if (closed) Triangle(top, b, c, foot, facing);
    }
}

void Masonry::Ball(Vec3 center, Vec3 radii, const Facing& facing, int seed, float lumps, bool coarse) {
    const Solid& solid = coarse ? Octahedron() : Icosahedron();
    std::vector<Vec3> points;
    // Moves the points before any triangle is made, so neighbours share them and no gap opens. A
    // chance of 0.75 with lumps of 0.18 gives 1 + 0.18 * 0.5 = 1.09 times the radius.
    for (size_t i = 0; i < solid.Points.size(); ++i)
        points.push_back(center + glm::normalize(solid.Points[i]) * radii *
                                      (1 + lumps * (2 * ChanceOf(uint32_t(seed), uint32_t(i), 1013904223u) - 1)));
    for (const auto& [a, b, c] : solid.Triangles) {
        const Vec3 p = points[size_t(a)], q = points[size_t(b)], r = points[size_t(c)];
        // Runs from about -1 at the bottom to 1 at the top; halfway up, at 0, the openness is
        // 0.81. The radius along y must not be 0.
        const float height = ((p.y + q.y + r.y) / 3 - center.y) / radii.y;  // darker below
        Triangle(p, q, r, center, facing, engine::Lerp(0.62f, 1.f, height * 0.5f + 0.5f));
    }
}

}  // namespace content
