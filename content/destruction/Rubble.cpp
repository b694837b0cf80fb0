/*
 * Makes a heap of rubble in three forms: a detailed mesh, a simpler one derived from it for the
 * distance, and a smooth dome to walk on. HeightAt gives the profile that both the detailed heap
 * and the dome follow, so a change there moves what one sees and what one stands on together. All
 * is modelled y up around a foot of 10 m, and Laid brings it to its final size and turns it z up.
 */
#include "content/destruction/Rubble.h"

#include "content/modelling/Masonry.h"
#include "engine/core/Random.h"
#include "engine/render/Mesh.h"

#include <algorithm>
#include <cmath>

namespace content {

using namespace engine;

namespace {

constexpr float Foot = 10;  // metres

/// How high the heap is, so far from its middle: it still covers the ground when it lies aslant and a little deeper,
/// and the hero still climbs it.
float HeightAt(float radius) {
    // 5.2 m in the middle, 3.4 m at a radius of 5, 0 at Foot and below zero beyond it, which
    // callers that go farther out must handle.
    constexpr float Top = 5.2f;  // metres
    return Top * (1 - std::pow(radius / Foot, 1.5f));
}

/// Heaps are laid z up.
MeshData Laid(MeshData heap) {
    // Widths grow by 1.6, so 10 m become 16, and heights by 1.5; the turn then brings y up to z.
    heap.Transform(ToMatrix({Vec3(0), AngleAxis(90, Right)}, {1.6f, 1.5f, 1.6f}));
    return heap;
}

/// 20 m across: floors lie on each other like cards, pieces of the front lean on them with their windows, steel sticks
/// out, and here and there lies something bright from inside.
Masonry Rubble() {
    Masonry heap;
    // One stream with a fixed seed serves the whole heap: another draw anywhere changes what comes
    // after it.
    RandomSource random(21);
    const auto plain = [](uint32_t color) { return Facing{Color::Hex(color)}; };
    const std::array dust{plain(0x8F857A), plain(0x9E9487), plain(0x807870)},
        slabs{plain(0xC2BAAD), plain(0xADA69C), plain(0xD4C9BA)};
    const std::array bright{plain(0xE86638), plain(0x298C94), plain(0xF2B83D), plain(0xF2EDE0)};
    const Facing steel = plain(0x80422E);
    constexpr int N = 13, Rings = 4;
    std::array<std::array<Vec3, Rings>, N> at;
    for (int i = 0; i < N; ++i)
        for (int k = 0; k < Rings; ++k) {
            constexpr std::array Radii{9.4f, 6.8f, 3.8f, 1.2f};
            const float a = (float(i) + random.Range(-0.3f, 0.3f)) * 2 * Pi / N,
                        r = Radii[size_t(k)] * random.Range(0.74f, 1.16f);
            // The outer ring lies 1 m under the ground, so that the edge is buried. The ring at
            // 6.8 m gets a height of 2.3 m, times 0.8 to 1.15.
            at[size_t(i)][size_t(k)] = {
                std::sin(a) * r, k ? HeightAt(Radii[size_t(k)]) * random.Range(0.8f, 1.15f) : -1, std::cos(a) * r};
        }
    const auto face = [&](Vec3 a, Vec3 b, Vec3 c, int look) {
        heap.Triangle(a, b, c, (a + b + c) / 3.f - Up, dust[size_t(look % 3)]);
    };
    for (int i = 0; i < N; ++i) {
        const auto &a = at[size_t(i)], &b = at[size_t((i + 1) % N)];
        for (size_t k = 0; k + 1 < Rings; ++k) {
            face(a[k], a[k + 1], b[k + 1], i + int(k));
            face(a[k], b[k + 1], b[k], i * 2 + int(k));
        }
        face(a[3], b[3], {0, HeightAt(0), 0}, 0);
    }
    const auto piece = [&](Vec3 place, Vec3 size, Vec3 turn, const Facing& sides, const Facing& rim) {
        Masonry box;
        // Built around its own middle, so that it turns about that before it is put in place.
        box.Block(-size / 2.f, size / 2.f, sides, rim, Masonry::All);
        heap.Mesh.Append(box.Mesh, ToMatrix({place, FromEuler(turn)}));
    };
    const auto spot = [&](float from, float to) {
        const float a = random.Range(0.f, 2 * Pi), r = random.Range(from, to);
        return Vec3(std::sin(a) * r, HeightAt(r), std::cos(a) * r);
    };
    for (int i = 0; i < 8; ++i) {  // floors
        const float a = float(i) * 2, r = i < 5 ? 4.4f : 1.8f;
        // Five floors lie around at 4.4 m, raised by up to 0.6 m; the last three are stacked
        // nearer the middle, in steps of 0.45 m.
        piece({std::sin(a) * r, HeightAt(r) + (i < 5 ? 0.3f * float(i % 3) : 0.45f * float(i - 5)), std::cos(a) * r},
              {random.Range(5.f, 7.5f), 0.38f, random.Range(4.f, 6.f)},
              {random.Range(7.f, 24.f), Degrees(a), random.Range(-14.f, 14.f)}, slabs[size_t(i % 3)],
              slabs[size_t((i + 1) % 3)]);
    }
    for (int i = 0; i < 9; ++i) {  // pieces of the front
        // 2.4 rad is close to the golden angle, so the pieces spread without lining up, at 2.4,
        // 4.5 and 6.6 m in turn.
        const float a = float(i) * 2.4f + 0.4f, r = 2.4f + float(i % 3) * 2.1f;
        // clang-format off
        const Facing front{.Paint = Paint::Wall, .WindowWidth = 0.55f, .WindowHeight = 0.62f, .Bay = 1.9f, .Floor = 2.4f, .Lit = 0, .Glass = 0.3f};
        piece({std::sin(a) * r, HeightAt(r) + random.Range(0.1f, 0.5f), std::cos(a) * r},
              {random.Range(4.f, 6.8f), random.Range(3.2f, 6.2f), 0.45f},
              {random.Range(-74.f, -52.f), Degrees(a) + random.Range(-34.f, 34.f), random.Range(-10.f, 10.f)}, front, front.Plain());
    }
    for (int i = 0; i < 11; ++i)
        piece(spot(1, 7.5f) + Up * 0.9f, {0.24f, 0.28f, random.Range(3.f, 6.5f)}, {random.Range(-40.f, 40.f), random.Range(0.f, 360.f), 0}, steel, steel);
    for (int i = 0; i < 12; ++i)
        piece(spot(3, 9.6f) + Up * 0.25f, {random.Range(0.4f, 1.1f), random.Range(0.3f, 0.8f), random.Range(0.4f, 0.9f)},
              {random.Range(-34.f, 34.f), random.Range(0.f, 360.f), random.Range(-28.f, 28.f)}, bright[size_t(i % 4)], bright[size_t(i % 4)]);
    // clang-format on
    for (int i = 0; i < 26; ++i) {
        const Vec3 place = spot(5, 11.5f);
        const float size = random.Range(0.25f, 0.95f);
        // Places go out to 11.5 m, where the profile is at -1.2; there the stones lie on the
        // ground instead.
        heap.Ball({place.x, std::max(place.y, 0.f) + size / 4, place.z}, Vec3(1, 0.7f, 0.8f) * size,
                  slabs[size_t(i % 3)], i, 0.3f, true);
    }
    return heap;
}

}  // namespace

const std::shared_ptr<Mesh>& RubbleMesh() {
    static const std::shared_ptr<Mesh> made = Mesh::Create(Laid(Rubble().Mesh), "rubble");
    return made;
}

const std::shared_ptr<Mesh>& FarRubbleMesh() {
    // Taken from the finished mesh, which is already laid, so it must not go through Laid again.
    static const std::shared_ptr<Mesh> made = Mesh::Create(Simplified(RubbleMesh()->Data(), 160), "rubble from afar");
    return made;
}

std::shared_ptr<const MeshData> RubbleGround() {
    constexpr int Corners = 16, Rings = 5;
    constexpr float OnTop = 0.8f;  // metres: slabs lie on it
    MeshData dome;
    for (int ring = 0; ring < Rings; ++ring)
        for (int i = 0; i < Corners; ++i) {
            const float angle = float(i) * 2 * Pi / Corners, radius = Foot * float(ring) / (Rings - 1);
            // OnTop raises the peak from 5.2 to 6 m and fades to nothing at the rim, so there is
            // no step up from the ground.
            dome.Positions.push_back(
                {std::sin(angle) * radius, HeightAt(radius) + OnTop * (1 - radius / Foot), std::cos(angle) * radius});
        }
    for (uint32_t ring = 0; ring + 1 < Rings; ++ring)
        for (uint32_t i = 0; i < Corners; ++i) {
            const uint32_t next = (i + 1) % Corners, inner = ring * Corners, outer = inner + Corners;
            // In ring 0 all 16 corners are the same point at the top, so this triangle would have
            // no area.
            if (ring > 0) dome.AddTriangle(inner + i, outer + next, inner + next);
            dome.AddTriangle(inner + i, outer + i, outer + next);
        }
    return std::make_shared<MeshData>(Laid(std::move(dome)));
}

}  // namespace content
