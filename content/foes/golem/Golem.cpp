/*
 * Shapes the stone giant and the rock he throws as solids added to a Model. Begin opens a part
 * with its name, the point it turns about and, for some, a parent; what is added next belongs to
 * that part, so the order of calls decides what moves with what. Golem fills the part that is
 * already there, opens the chest, lets face and crown go onto it, and then opens jaw, arms and
 * legs. Positions are metres in the space of the whole figure, not of a part.
 */
#include "content/foes/Foes.h"
#include "content/foes/Kit.h"

namespace content::foes {

namespace {

constexpr Ink Sandstone(0x8C8172), Moss(0x6E9440);

/// Moss grows on everything that looks up.
Solid Mossy(Solid stone) {
    // A normal with y above 0.70 points within about 45 degrees of straight up. Faces below -0.45
    // get darker stone, and those between keep their colour.
    return stone.Dye(Moss, [](Vec3 normal, Vec3) { return normal.y > 0.70f; })
        .Dye(Sandstone.Shade(0.80f), [](Vec3 normal, Vec3) { return normal.y < -0.45f; });
}

// The seed shapes the stone and also picks one of four shades: 9 % 4 is 1, which gives 0.98.
// Turning comes before moving, so a block turns about its own middle.
Solid Block(Vec3 size, int seed, Vec3 at, Vec3 turn = Vec3(0)) {
    return Mossy(Stone(size, seed, Sandstone.Shade(0.94f + 0.04f * (seed % 4))).Turn(turn).At(at));
}

/// Nullite in the joints holds him together.
Solid Core(Vec3 at, float size) { return Rock(Vec3(size), int(at.y * 7), Nullite, 8).At(at); }

// Thickest at 72 percent of the way to the tip, so it swells like a crystal before it closes to a
// point.
Solid Shard(Vec3 foot, Vec3 tip, float radius, Ink ink) {
    return Tube({foot, engine::LerpUnclamped(foot, tip, 0.72f), tip}, {radius * 0.72f, radius, radius * 0.04f}, 5, ink);
}

void AddFace(Model& t) {
    constexpr Ink eyes(0xE8C8FF, Finish::Glow);
    t += Hull(Both({{0.26f, 5.05f, 1}, {0.42f, 4.02f, 0.95f}, {0.26f, 4.02f, 1.62f}, {0.12f, 5, 1.25f}}),
              Sandstone.Shade(1.08f));  // nose
    for (const float s : {-1.f, 1.f}) {
        t += Hull({{s * 0.36f, 4.56f, 0.84f},
                   {s * 1.16f, 4.66f, 0.76f},
                   {s * 0.42f, 4.92f, 0.86f},
                   {s * 1.20f, 5.06f, 0.78f},
                   {s * 0.46f, 4.72f, 1.06f},
                   {s * 0.98f, 4.84f, 1.02f}},
                  Nullite.Shade(1.2f));
        t += Hull({{s * 0.52f, 4.74f, 1.05f},
                   {s * 0.94f, 4.82f, 1.02f},
                   {s * 0.56f, 4.84f, 1.03f},
                   {s * 0.90f, 4.92f, 0.98f},
                   {s * 0.72f, 4.82f, 1.10f}},
                  eyes);
        t += Block({0.34f, 1.7f, 0.9f}, 9, {s * 1.78f, 4.6f, 0.1f});  // ears
    }
    t += Box({-0.85f, 3.42f, 0.3f}, {0.85f, 3.72f, 0.80f}, Nullite.Shade(0.8f)) +
         Block({1.9f, 0.34f, 0.5f}, 12, {0, 3.86f, 0.86f});
    const int teeth = t.Count(5, 0);
    for (int i = 0; i < teeth; ++i) {
        // With five teeth the left edges run from -0.72 to 0.56. Each tooth is 0.22 wide, so the
        // row ends at 0.78, inside the mouth's 0.85.
        const float x = -0.72f + 0.32f * i;
        t += Hull({{x, 3.74f, 0.92f}, {x + 0.22f, 3.74f, 0.92f}, {x + 0.11f, 3.52f, 0.96f}, {x + 0.11f, 3.74f, 0.72f}},
                  Sandstone.Shade(1.15f));
    }
}

void AddCrown(Model& t) {
    constexpr engine::Vec4 shards[] = {{-0.9f, 6, -0.5f, 1.7f},   {0, 6.15f, -0.35f, 2.5f},
                                       {0.8f, 6, -0.6f, 1.9f},    {-0.4f, 5.5f, -1.1f, 1.8f},
                                       {0.5f, 5.3f, -1.1f, 1.6f}, {1.4f, 5.9f, -0.2f, 1.1f}};
    // Seen from afar, the shards of 1.6 and 1.1 are left out and four remain. The longest ends at
    // 6.15 + 2.5 = 8.65 m, which makes his full height.
    for (const engine::Vec4& s : shards)  // the last number: how long
        if (t.IsNear() || s.w > 1.65f)
            t += Shard({s.x, s.y - 0.2f, s.z}, {s.x * 1.55f, s.y + s.w, s.z * 1.7f - 0.35f}, s.w * 0.15f, Nullite);
}

void AddArm(Model& t, float s, int seed) {
    t.Begin(Sided("arm", s), {s * 2.05f, 5.25f, -0.1f}, "chest");
    t += Block({1.75f, 1.55f, 1.75f}, seed, {s * 2.35f, 5.42f, -0.1f}, {0, 0, s * -14}) +
         Block({0.95f, 1.15f, 0.95f}, seed + 1, {s * 2.55f, 4.25f, -0.05f}, {0, 0, s * 6});
    // This lump sits at the elbow but belongs to the upper arm. It fills the gap when the forearm
    // turns about nearly the same point.
    t += Core({s * 2.6f, 3.66f, 0}, 0.72f);
    t.Begin(Sided("forearm", s), {s * 2.62f, 3.62f, 0}, Sided("arm", s));
    t += Block({1.35f, 1.75f, 1.4f}, seed + 2, {s * 2.72f, 2.55f, 0.08f}, {-6, 0, s * 4}) +
         Core({s * 2.74f, 1.62f, 0.12f}, 0.7f);
    t.Begin(Sided("hand", s), {s * 2.75f, 1.62f, 0.12f}, Sided("forearm", s));
    t += Block({1.35f, 0.85f, 1.25f}, seed + 3, {s * 2.78f, 1.12f, 0.2f}) +
         Block({0.42f, 0.7f, 0.42f}, seed + 7, {s * 2.12f, 0.86f, 0.62f}, {-25, 0, s * 24});
    for (int i = 0; i < 3; ++i)
        t += Block({0.42f, 0.78f, 0.50f}, seed + 4 + i, {s * 2.78f + float(i - 1) * 0.43f, 0.62f, 0.58f}, {-22, 0, 0});
}

void AddLeg(Model& t, float s, int seed) {
    t.Begin(Sided("thigh", s), {s * 0.82f, 2.35f, 0});
    t += Block({1.05f, 1.15f, 1.15f}, seed + 8, {s * 0.95f, 1.78f, 0.05f}) + Core({s * 0.98f, 1.22f, 0.02f}, 0.62f);
    t.Begin(Sided("shin", s), {s * 0.98f, 1.25f, 0.05f}, Sided("thigh", s));
    t += Block({1.15f, 0.95f, 1.2f}, seed + 9, {s, 0.78f, 0});
    t.Begin(Sided("foot", s), {s, 0.38f, 0}, Sided("shin", s));
    // 0.42 high around 0.21, so the sole lies at height 0.
    t += Block({1.35f, 0.42f, 1.75f}, seed + 10, {s * 1.05f, 0.21f, 0.2f});
}

}  // namespace

/// A carved head that walks, 8.7 m high. His joints are those of people, but the head is the chest.
void Golem(Model& t) {
    t.Parts[0].Pivot = {0, 2.45f, 0};
    t += Block({1.9f, 0.95f, 1.35f}, 1, {0, 2.45f, 0}) + Core({0, 2.95f, 0}, 1.1f);
    t.Begin("chest", {0, 3, 0});
    t += Block({3.35f, 3.1f, 2}, 2, {0, 4.65f, -0.15f}) +
         Block({3, 0.60f, 0.80f}, 3, {0, 5.34f, 0.98f}, {14, 0, 0});  // brow
    for (const float s : {-1.f, 1.f})
        t += Block({1.02f, 0.95f, 0.55f}, s > 0 ? 6 : 7, {s * 1.04f, 3.98f, 0.84f}, {-6, s * 14, s * -8});
    AddFace(t);
    AddCrown(t);
    // The teeth were added to the chest before this, so they stay where they are when the jaw
    // opens.
    t.Begin("jaw", {0, 3.55f, -0.1f}, "chest");
    t += Block({2.15f, 0.72f, 1.05f}, 14, {0, 3.16f, 0.62f}) + Block({1.2f, 0.34f, 0.4f}, 15, {0, 3.42f, 1});
    for (const float s : {-1.f, 1.f}) {
        // An arm and a leg use the seeds from the given one to ten above it: 20 to 30 and 40 to
        // 50. The two sides therefore share none.
        AddArm(t, s, s < 0 ? 20 : 40);
        AddLeg(t, s, s < 0 ? 20 : 40);
    }
}

void ThrownRock(Model& t) {
    t += Mossy(Rock({2.5f, 2.1f, 2.3f}, 5, Sandstone.Shade(1.12f), 16));
    // Added after the moss, so the crystals keep their own colour. Each starts at 35 percent of
    // the way to its tip, inside the stone.
    for (const Vec3& tip :
         {Vec3(0.95f, 1.5f, 0.7f), Vec3(-0.5f, 0.9f, 1.5f), Vec3(0.4f, -0.6f, -1.6f), Vec3(-1.5f, 0.3f, -0.4f)})
        t += Shard(tip * 0.35f, tip, 0.24f, Nullite);
}

}  // namespace content::foes
