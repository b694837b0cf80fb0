/*
 * Builds the mutant's body as a tree of jointed parts, and his fireball as a single piece. Mutant
 * fills the first part with pelvis and belt, then opens the chest, from which head and arms hang,
 * while the legs are chained thigh, shin, foot. The helpers add to whichever part was begun last,
 * so the order of calls decides what moves with what. Points are given in the coordinates of the
 * whole model, not relative to a joint. The model's detail level sets the number of sides and
 * drops small pieces from the far version.
 */
#include "content/foes/Foes.h"
#include "content/foes/Kit.h"

#include <cmath>

namespace content::foes {

namespace {

constexpr Ink Skin(0x56616B), Pale(0x77808A), Horn(0xC9BEA8), Plate(0xE4E1D8, Finish::Coat),
    Warning(0xF08A24, Finish::Coat), Ember(0xFF6A1A, Finish::Gem);

Solid Ball(Vec3 size, int sides, const std::vector<Bump>& bumps = {}) {
    return Blob(size, sides, Skin, bumps).Smooth(0);
}

// Spreads the radii evenly from one end to the other: four of them sit at 0, 1/3, 2/3 and 1 of the
// way. It needs at least two, as a single one would divide zero by zero.
Solid Limb(Vec3 from, Vec3 to, const std::vector<float>& radii, int sides) {
    std::vector<Vec3> path;
    for (size_t i = 0; i < radii.size(); ++i)
        path.push_back(engine::Lerp(from, to, float(i) / float(radii.size() - 1)));
    return Tube(path, radii, sides, Skin);
}

/// Ash outside, a furnace inside.
Solid Trunk(const Model& t) {
    // Moved into place at the end of this statement, before dyeing and cracking, because both of
    // those work with heights in the finished model, such as 2.42 for the belly.
    Solid trunk = Ball({2.02f, 1.66f, 1.22f}, t.Sides(14),
                       {{{0.44f, 0.22f, 0.52f}, 0.40f, 0.17f},
                        {{-0.44f, 0.22f, 0.52f}, 0.40f, 0.17f},
                        {{0, 0.1f, 0.62f}, 0.18f, -0.14f},
                        {{0.62f, 0.62f, -0.1f}, 0.5f, 0.22f},
                        {{-0.62f, 0.62f, -0.1f}, 0.5f, 0.22f},
                        {{0, 0.5f, -0.5f}, 0.5f, 0.26f},
                        {{0.55f, -0.30f, 0.35f}, 0.3f, -0.10f},
                        {{-0.55f, -0.30f, 0.35f}, 0.3f, -0.10f}})
                      .At(0, 2.52f, -0.02f);
    // Picks the belly: faces that are low, near the middle and turned forward.
    trunk.Dye(Pale, [](Vec3 normal, Vec3 middle) {
        return middle.y < 2.42f && std::abs(middle.x) < 0.42f && normal.z > 0.3f;
    });
    AddCrack(trunk, Side::Front,
             {{-0.02f, 3.02f}, {0.05f, 2.78f}, {-0.07f, 2.54f}, {0.09f, 2.32f}, {-0.03f, 2.06f}, {0.02f, 1.86f}}, 0.15f,
             Ember, 0.012f);
    // Starts on the second point of the long crack, and the next one on its third, so that the
    // branches join it.
    AddCrack(trunk, Side::Front, {{0.05f, 2.78f}, {0.34f, 2.90f}, {0.58f, 2.72f}, {0.90f, 2.84f}}, 0.12f, Ember,
             0.012f);
    AddCrack(trunk, Side::Front, {{-0.07f, 2.54f}, {-0.36f, 2.40f}, {-0.52f, 2.54f}, {-0.80f, 2.38f}}, 0.11f, Ember,
             0.012f);
    // From afar the long crack and its two big branches are enough; the small branch and the crack
    // in the back are for the near model.
    if (!t.IsNear()) return trunk;
    AddCrack(trunk, Side::Front, {{0.09f, 2.32f}, {0.38f, 2.22f}, {0.55f, 2.34f}}, 0.09f, Ember, 0.012f);
    AddCrack(trunk, Side::Back, {{0, 3}, {0.12f, 2.7f}, {-0.1f, 2.4f}, {0.05f, 2.1f}}, 0.12f, Ember, 0.012f);
    return trunk;
}

void AddVents(Model& t) {
    constexpr engine::Vec4 vents[] = {{0.34f, 3.12f, -0.42f, 0.26f},
                                      {-0.30f, 3.18f, -0.44f, 0.30f},
                                      {0.66f, 2.90f, -0.46f, 0.20f},
                                      {-0.62f, 2.92f, -0.48f, 0.20f},
                                      {0, 2.86f, -0.64f, 0.24f}};
    for (const engine::Vec4& vent : vents) {  // place and radius
        // Points up and back, and leans outwards by the vent's own x, so the vents fan out.
        const Vec3 out = glm::normalize(Vec3(vent.x * 0.5f, 0.75f, -0.8f)), at(vent);
        const float length = vent.w * 1.7f;
        t += Tube({at - out * 0.2f, at + out * length}, {vent.w, vent.w * 0.60f}, 6, Skin.Shade(0.72f));
        // The glowing core ends 0.012 beyond the pipe, so the two ends don't lie in one plane. It
        // is also narrower: a vent of radius 0.30 has a mouth of 0.18 with a core of 0.144, which
        // leaves a dark rim.
        t += Tube({at, at + out * (length + 0.012f)}, {vent.w * 0.4f, vent.w * 0.48f}, 6, Ember);
    }
}

/// What is left of the glass dome of his harness.
void AddCollar(Model& t) {
    // Ring and splinters are built upright round the origin and go through the same tilt and
    // shift, so they keep fitting each other.
    const auto worn = [](Solid s) { return s.Turn(18, 0, 0).At(0, 3.02f, 0.26f); };
    t += worn(Lathe({{0.46f, 0}, {0.60f, 0.02f}, {0.60f, 0.17f}, {0.48f, 0.20f}}, t.Sides(9) + 1, Plate));
    constexpr engine::Vec4 splinters[] = {{95, 0.62f, 38, 0.20f},
                                          {140, 0.50f, 40, -0.25f},
                                          {185, 0.78f, 42, 0.2f},
                                          {232, 0.44f, 36, -0.2f},
                                          {272, 0.66f, 34, 0.25f}};
    for (const engine::Vec4& s : splinters) {  // angle, height, width in degrees, slant of the tip
        const auto at = [&](float turn, float height) {
            // The radius shrinks with the square of the height, which gives the curve of a dome:
            // 0.54 at the foot, about 0.48 at 0.78 up. The foot is at 0.18, a little below the
            // ring's upper edge at 0.20, so no gap shows.
            return Polar(0.54f - 0.10f * height * height, engine::Radians(s.x + turn), 0.18f + height);
        };
        // The slant is a share of 60 degrees: 0.2 moves the tip 12 degrees round, a negative value
        // moves it the other way.
        t += worn(Sheet({at(-s.z * 0.5f, 0), at(-s.z * 0.45f, s.y * 0.55f), at(s.w * 60, s.y),
                         at(s.z * 0.45f, s.y * 0.45f), at(s.z * 0.5f, 0)},
                        Ink(0x8FC3D6, Finish::Glass)));
    }
}

void AddHead(Model& t) {
    constexpr Ink eyes(0xFFC04A, Finish::Glow);
    t.Begin("head", {0, 3.06f, 0.28f}, "chest");
    t += Ball({0.60f, 0.66f, 0.70f}, t.Sides(9) + 1,
              {{{0, 0.16f, 0.30f}, 0.22f, 0.09f},
               {{0.14f, 0.03f, 0.32f}, 0.10f, -0.08f},
               {{-0.14f, 0.03f, 0.32f}, 0.10f, -0.08f},
               {{0, 0.30f, -0.1f}, 0.2f, 0.05f}})
             .At(0, 3.36f, 0.42f);
    for (const float s : {-1.f, 1.f})
        t += Hull({{s * 0.05f, 3.36f, 0.78f},
                   {s * 0.25f, 3.47f, 0.68f},
                   {s * 0.24f, 3.36f, 0.70f},
                   {s * 0.09f, 3.30f, 0.77f},
                   {s * 0.14f, 3.36f, 0.60f}},
                  eyes) +
             Spike({s * 0.22f, 3.56f, 0.52f}, {s * 0.40f, 3.86f, 0.30f}, 0.09f, Horn);
    t.Begin("jaw", {0, 3.24f, 0.36f}, "head");
    t += Hull(Both({{0.27f, 3.24f, 0.34f}, {0.24f, 3.16f, 0.76f}, {0.17f, 2.94f, 0.72f}, {0.24f, 3, 0.38f}}),
              Skin.Shade(0.88f));
    t += Hull(Both({{0.20f, 3.15f, 0.45f}, {0.20f, 3.15f, 0.74f}, {0.17f, 3.24f, 0.70f}, {0, 3.24f, 0.4f}}), Ember);
    for (const float x : {-0.19f, -0.10f, 0.f, 0.10f, 0.19f}) {
        // Sets the outer teeth further back to follow the jaw: z is 0.765 in the middle and 0.727
        // at x 0.19. The outermost pair is also the longest.
        const float z = 0.765f - std::abs(x) * 0.2f;
        t += Spike({x, 3.14f, z}, {x, std::abs(x) > 0.15f ? 3.31f : 3.26f, z}, 0.035f, Horn);
    }
}

// Opens no part of its own, so the caller must have begun the hand first. size scales the
// thickness and the spread of the fingers, and s, the sign of the side, picks their colours and
// the side of the thumb.
void AddHand(Model& t, Vec3 wrist, float size, float s) {
    t += Ball(Vec3(0.46f, 0.44f, 0.38f) * size, 7).At(wrist + Vec3(0, -0.16f * size, 0.04f));
    for (int i = 0; i < 4; ++i) {
        // The four fingers are centred on the wrist: at size 1 their x offsets are -0.1725,
        // -0.0575, 0.0575 and 0.1725. Each bends forward a little more at the joint.
        const Vec3 knuckle = wrist + Vec3((float(i) - 1.5f) * 0.115f * size, -0.32f * size, 0.08f),
                   joint = knuckle + Vec3(0, -0.15f, 0.07f) * size, tip = joint + Vec3(0, -0.10f, 0.15f) * size;
        t += Tube({knuckle + Vec3(0, 0.1f, 0), joint, tip}, {0.075f * size, 0.068f * size, 0.055f * size}, 5,
                  s > 0 ? Skin.Shade(0.75f) : Skin);
        t += Spike(tip, tip + Vec3(0, -0.10f, 0.14f) * size, 0.055f * size, s > 0 ? Ember : Horn);
    }
    // The minus sign puts the thumb on the inner side of either hand.
    t += Tube({wrist + Vec3(-s * 0.16f * size, -0.10f, 0.10f), wrist + Vec3(-s * 0.30f * size, -0.26f * size, 0.24f)},
              {0.085f * size, 0.055f * size}, 5, Skin);
}

/// The right one is a third larger; the left one wears what is left of the harness.
void AddArm(Model& t, float s) {
    const bool isLarge = s > 0;
    const float size = isLarge ? 1.34f : 1;
    const int sides = t.Sides(9);
    // The joints are given for each side and not multiplied by size, which thickens the limbs
    // only. Both elbows and both wrists are therefore at the same height; the right ones are just
    // further out.
    const Vec3 shoulder(s * 0.94f, 2.92f, -0.05f), elbow(s * (isLarge ? 1.36f : 1.22f), 2.06f, -0.02f),
        wrist(s * (isLarge ? 1.46f : 1.28f), 1.24f, 0.18f);
    t.Begin(Sided("arm", s), shoulder, "chest");
    t += Ball(Vec3(0.88f, 0.84f, 0.84f) * size, sides).At(shoulder + Vec3(s * 0.08f, 0.02f, 0));
    t += Limb(shoulder + Vec3(s * 0.1f, -0.1f, 0), elbow, {0.28f * size, 0.34f * size, 0.30f * size, 0.20f * size},
              sides);
    if (!isLarge)
        t += Hull({{-0.72f, 3.42f, 0.34f},
                   {-0.72f, 3.42f, -0.44f},
                   {-1.36f, 3.30f, 0.40f},
                   {-1.36f, 3.30f, -0.48f},
                   {-1.56f, 2.82f, 0.34f},
                   {-1.56f, 2.82f, -0.42f},
                   {-1.40f, 2.66f, 0},
                   {-1, 2.9f, 0},
                   {-0.70f, 3.28f, 0}},
                  Plate)
                 .Decal(Side::Top, {-1.30f, 0.5f}, {-1.18f, -0.5f}, Warning, 0.01f);
    // Horns grow on the large shoulder only, and only in the near model. Each is lower and flatter
    // than the one before, and the last one's base is 0.24 below the shoulder.
    const int horns = isLarge ? t.Count(4, 0) : 0;
    for (int i = 0; i < horns; ++i)
        t += Spike(shoulder + Vec3(0.34f + 0.10f * i, 0.42f - 0.22f * i, -0.12f),
                   shoulder + Vec3(0.72f + 0.14f * i, 0.72f - 0.30f * i, -0.38f), 0.13f, Horn);
    t.Begin(Sided("forearm", s), elbow, Sided("arm", s));
    // Kept apart until the crack is in. The crack's points are fixed places along the right
    // forearm, so they would not fit the left one.
    Solid forearm = Limb(elbow, wrist, {0.20f * size, 0.32f * size, 0.30f * size, 0.19f * size}, sides);
    if (isLarge)
        AddCrack(forearm, Side::Front, {{1.36f, 2.02f}, {1.50f, 1.84f}, {1.36f, 1.64f}, {1.54f, 1.44f}, {1.46f, 1.24f}},
                 0.12f, Ember, 0.012f);
    // At 0.8 of the way the forearm's radius is down to about 0.256 * size, so a cuff of 0.31 *
    // size stands clear of it all round.
    const Vec3 cuff = engine::Lerp(elbow, wrist, 0.80f), half(0, 0.11f, 0);
    t += forearm + Bar(cuff - half, cuff + half, 0.31f * size, isLarge ? Warning : Plate, sides);
    t.Begin(Sided("hand", s), wrist, Sided("forearm", s));
    AddHand(t, wrist, size, s);
}

void AddLeg(Model& t, float s) {
    const int sides = t.Sides(9);
    const Vec3 hip(s * 0.34f, 1.46f, 0), knee(s * 0.43f, 0.84f, 0.14f), ankle(s * 0.43f, 0.24f, -0.06f);
    const auto around = [](Vec3 at, std::initializer_list<Vec3> points) {
        // Both mirrors the points across x = 0, so this has to happen before they are moved to the
        // joint; the other way round the mirrored half would land on the other leg.
        std::vector<Vec3> both = Both(points);
        for (Vec3& p : both) p += at;
        return both;
    };
    t.Begin(Sided("thigh", s), hip);
    // Starts 0.1 above the hip, inside the pelvis, so the joint stays covered when the thigh
    // swings.
    t += Limb(hip + Vec3(0, 0.1f, 0), knee, {0.30f, 0.35f, 0.28f, 0.19f}, sides);
    t.Begin(Sided("shin", s), knee, Sided("thigh", s));
    t += Limb(knee, ankle, {0.19f, 0.22f, 0.15f, 0.12f}, sides) +
         Hull(around(knee, {{0.15f, 0.12f, 0.10f}, {0, -0.26f, 0.16f}, {0, 0.04f, 0.28f}, {0, 0.22f, 0.08f}}),
              Horn.Shade(0.85f));
    t.Begin(Sided("foot", s), ankle, Sided("shin", s));
    t += Hull(around(ankle, {{0.14f, 0.06f, -0.16f},
                             {0.13f, -0.24f, -0.20f},
                             {0.20f, -0.24f, 0.32f},
                             {0.16f, -0.10f, 0.28f},
                             {0, 0.14f, 0}}),
              Skin.Shade(0.9f));
    for (const float x : {-0.13f, 0.f, 0.13f})
        t += Spike(ankle + Vec3(x, -0.17f, 0.28f), ankle + Vec3(x * 1.3f, -0.22f, 0.50f), 0.06f, Horn);
}

}  // namespace

/// He hovers, his legs trail.
void Mutant(Model& t) {
    // The first part exists without a Begin. Its pivot is raised to the middle of the pelvis, so
    // that he tilts about his hips and not about the ground.
    t.Parts[0].Pivot = {0, 1.5f, 0};
    t += Ball({0.98f, 0.80f, 0.76f}, t.Sides(9)).At(0, 1.5f, 0);
    t += Hull(Both({{0.46f, 1.74f, 0.34f}, {0.50f, 1.58f, 0.36f}, {0.50f, 1.74f, -0.34f}, {0.50f, 1.56f, -0.34f}}),
              Plate);  // belt
    t += Hull(Both({{0.24f, 1.60f, 0.38f}, {0.15f, 1.02f, 0.44f}, {0, 1.3f, 0.2f}}), Warning) +
         Hull(Both({{0.26f, 1.60f, -0.37f}, {0.20f, 1, -0.46f}, {0, 1.3f, -0.2f}}), Warning.Shade(0.8f));
    t.Begin("chest", {0, 1.95f, 0});
    t += Trunk(t);
    // Vents and collar belong to the chest and must be added before AddHead, which begins parts of
    // its own. The arms name "chest" as their parent, so it has to exist before they are added.
    AddVents(t);
    AddCollar(t);
    AddHead(t);
    for (const float s : {-1.f, 1.f}) {
        AddArm(t, s);
        AddLeg(t, s);
    }
}

void Fireball(Model& t) {
    // Both counts are even, so long and short flames alternate all the way round. With an odd
    // count two long ones would stand side by side.
    const int flames = t.Count(8, 4);
    t += Rock({0.66f, 0.66f, 0.70f}, 3, Ink(0xFFD05A, Finish::Glow), 12);
    for (int i = 0; i < flames; ++i) {
        const float angle = float(i) * FullTurn / float(flames);
        const Vec3 out(std::cos(angle), std::sin(angle), 0);
        const bool isShort = i % 2;
        // Even flames are long and draw together, to 0.10 from the axis at z -1.45; odd ones are
        // short and stay spread, 0.34 out at z -1. The far model has half as many, so they are
        // made thicker to fill the ring.
        t += Spike(out * 0.20f + Vec3(0, 0, 0.02f), out * (isShort ? 0.34f : 0.10f) - Vec3(0, 0, isShort ? 1 : 1.45f),
                   t.IsNear() ? 0.22f : 0.30f, isShort ? Ember : Ink(0xFF9A2E, Finish::Gem));
    }
}

}  // namespace content::foes
