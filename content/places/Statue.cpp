/*
 * Builds a robed figure on an island who holds up a ring of sun. The island is written in its true
 * size, while plinth, lady and sun are written smaller and pass through Grown. Statue adds island
 * and plinth first, then begins the part "lady" and at last "sun", which names "lady" as its
 * parent. Points given to Begin do not pass through Grown, so they repeat its formula by hand.
 */
#include "content/modelling/Inks.h"
#include "content/places/Kit.h"
#include "content/places/Places.h"

#include <cmath>

namespace content::places {

using namespace modelling;
using namespace modelling::ink;

namespace {

constexpr float Plinth = 3.5f, Size = 1.22f;  // she is written smaller than she stands
constexpr Ink Robe(0xE2DACA, Finish::Flood), Shade(0xCDC3B0, Finish::Flood), Sun(0xF4B93C, Finish::Neon);

// Scales about the height Plinth, so the foot stays on the island: 3.5 remains 3.5, while 17
// becomes 13.5 * 1.22 + 3.5 = 19.97.
Solid Grown(Solid s) {
    return s.Map([](Vec3 p) { return Vec3(p.x * Size, (p.y - Plinth) * Size + Plinth, p.z * Size); });
}

Solid Islet(const Model& t) {
    const int sides = t.Count(28, 14);
    const auto ring = [&](float radius, float uneven) {
        std::vector<Vec2> outline;
        for (int i = 0; i < sides; ++i) {
            // Each ring asks Chance for the same pair (i, 5), so bulges of the shore lie above
            // each other instead of crossing.
            const Vec3 p = Polar(radius * (1 + uneven * (Chance(i, 5) - 0.5f)), float(i) * FullTurn / float(sides));
            outline.push_back({p.x, p.z});
        }
        return outline;
    };
    Solid islet = Stack({{-12, ring(104, 0.1f)}, {-2.8f, ring(84, 0.1f)}, {-0.2f, ring(72, 0.08f)}}, Sand);
    // Starts a little below the top of the sand and inside its edge, which leaves no gap between
    // them.
    islet += Stack({{-0.3f, ring(70, 0.06f)}, {2.4f, ring(62, 0.06f)}, {4, ring(48, 0.03f)}}, Grass);
    return islet + Band({0, 4.05f, 0}, 30, 38, sides, Paving) + Way({{0, 76}, {0, 28}}, 9, 4.04f, Paving);
}

/// A star of folds that turns as it rises.
Solid Folds(bool near) {
    struct Cut {
        float Radius, Height, Depth;
    };
    constexpr Cut cuts[] = {{17.5f, 15.5f, 5}, {12.2f, 20, 4},   {8.4f, 42, 2.6f}, {5.6f, 54, 1.2f},
                            {6.8f, 61, 1},     {8.6f, 68, 0.7f}, {5, 73.5f, 0.2f}, {2.4f, 75.5f, 0}};
    // Three corners make one fold, near and far: 24 for 8 folds, 12 for 4. Change these together
    // with the factor in the cosine. In the lowest cut a crest reaches 17.5 + 5 * 0.42 = 19.6, and
    // the two corners beside it 16.45.
    const int corners = near ? 24 : 12;
    std::vector<Ring> rings;
    for (const Cut& cut : cuts) {
        Ring& ring = rings.emplace_back();
        for (int i = 0; i < corners; ++i) {
            const float angle = float(i) * FullTurn / float(corners);
            const float radius = cut.Radius + cut.Depth * 0.42f * std::cos(angle * (near ? 8 : 4));
            Vec3 p = Polar(radius, angle + (cut.Height - 17) * 0.016f, cut.Height);
            // Flattened after the twist, so that the shoulders are broad from east to west however
            // far the folds have turned.
            if (cut.Height > 50) p.z *= 0.72f;
            ring.push_back(p);
        }
    }
    return Loft(rings, Robe);
}

/// Looks up to the north; her hair blows in the wind.
Solid HeadAndHair(bool near) {
    Solid head = Tube({{0, 74, 0}, {0, 77, -0.3f}}, {2.1f}, 6, Robe);
    head += Blob({6.4f, 8.6f, 7.2f}, near ? 12 : 8, Robe,
                 {{{0, 0, -3.6f}, 1.2f, 0.9f}, {{1.5f, 0.6f, -3.3f}, 0.9f, -0.5f}, {{-1.5f, 0.6f, -3.3f}, 0.9f, -0.5f}})
                .Turn(-22, 0, 0)
                .At(0, 80.6f, -0.9f);
    head += Hull({{-3.4f, 82, 0.4f},
                  {3.4f, 82, 0.4f},
                  {-2.6f, 85.4f, 0},
                  {2.6f, 85.4f, 0},
                  {-3.2f, 78, 3.4f},
                  {3.2f, 78, 3.4f},
                  {0, 84, 4}},
                 Shade);
    return head + Tube({{0, 80, 3.4f}, {0.8f, 72, 6.4f}, {2.4f, 60, 8.4f}, {7, 47, 9}}, {3.6f, 3.2f, 2.2f, 0.2f},
                       near ? 6 : 4, Shade);
}

Solid Arm(float side, bool near) {
    Solid arm = Tube({{side * 6.4f, 69.5f, 0}, {side * 13.6f, 80, -1}, {side * 13.4f, 92, -1}}, {3.4f, 2.6f, 1.8f},
                     near ? 7 : 5, Robe);
    arm += Blob({3.8f, 5.4f, 3.4f}, 6, Robe).At(side * 13.3f, 94, -1);
    return arm + Tube({{side * 8, 70, 1}, {side * 13.8f, 78, 2}, {side * 16.5f, 64, 5}, {side * 15, 50, 9}},
                      {2.6f, 3, 2, 0.2f}, 4, Shade);
}

/// A ring with rays, 38 m wide inside: one flies through it.
Solid SunRing() {
    constexpr Vec3 middle(0, 107, -1);
    constexpr int Rays = 16;
    // 17.5 is the radius to the middle of the tube, so the opening measures 2 * (17.5 - 1.9) *
    // 1.22 = 38 m.
    Solid sun = Hoop(middle, engine::Forward, 17.5f, 1.9f, 32, Sun, 2.6f);
    for (int i = 0; i < Rays; ++i) {
        const float angle = (float(i) + 0.5f) * FullTurn / Rays;
        const Vec3 out(std::cos(angle), std::sin(angle), 0), side(-out.y, out.x, 0), deep(0, 0, 1.4f);
        // Drops the four lowest of the sixteen rays, i from 10 to 13.
        if (out.y < -0.6f) continue;  // her hands
        // Within the tube, which ends at 19.4, so that no ray floats free.
        const Vec3 root = middle + out * 19.f;
        sun +=
            Hull({root + side * 2.f, root - side * 2.f, root + deep, root - deep, middle + out * (i % 2 ? 26.f : 32.f)},
                 Sun);
    }
    return sun;
}

}  // namespace

/// She lifts the sun, 168 m high.
void Statue(Model& t) {
    t += Islet(t);
    Solid plinth = Lathe({{27, 3.5f}, {25, 6}, {20, 6}, {18.5f, 14}, {20, 15.4f}, {20, 17}}, 8, Granite);
    if (t.IsNear())
        for (int i = 0; i < 8; ++i)
            plinth += Box({9, 0.9f, 0.5f}, Gold).At(0, 10, 17.6f).Turn(0, float(i) * 45 + 22.5f, 0);
    t += Grown(plinth);
    // The top of the plinth after growing, where her robe stands; a change to the plinth's height
    // must be made here too.
    t.Begin("lady", {0, (17 - Plinth) * Size + Plinth, 0});  // she can lean
    Solid lady = Folds(t.IsNear()) + HeadAndHair(t.IsNear());
    for (const float side : {-1.f, 1.f}) lady += Arm(side, t.IsNear());
    t += Grown(lady);
    t.Begin("sun", {0, (107 - Plinth) * Size + Plinth, -Size}, "lady");
    t += Grown(SunRing());
}

}  // namespace content::places
