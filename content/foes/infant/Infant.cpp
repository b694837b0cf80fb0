/*
 * Builds the infant's model out of simple solids: a skeleton, and over it porcelain shells that
 * are parts of their own. Infant() calls the helpers in turn, and all of them write into the one
 * Model. Begin opens a part with its pivot and parent, and what is added afterwards belongs to it,
 * so the order of the calls decides what moves with what. The names given to Begin are the ones
 * that his motions and his table of bones use. Sizes are in the model's own units, with z towards
 * his face, until Grow enlarges the whole at the end.
 */
#include "content/foes/Foes.h"
#include "content/foes/Kit.h"

#include <algorithm>
#include <cmath>

namespace content::foes {

namespace {

constexpr Ink China(0xEFE6D8, Finish::Coat), Inside(0x8F8494), Gold(0xE0A63A, Finish::Coat),
    Blush(0xE9AE98, Finish::Coat), Skeleton(0x6A6275), Cold(0x67F3DC, Finish::Glow);
// The middle of his head. Skull, teeth, mask and crown are placed from here, but the neck and the
// pivot of the head have fixed numbers and would not follow a change.
constexpr Vec3 Skull(0, 57, 33);

/// A long bone, thick at both ends.
Solid LongBone(Vec3 from, Vec3 to, float radius, int sides) {
    const auto at = [&](float way) { return engine::Lerp(from, to, way); };
    // The knobs take up the outer 12 percent at each end. A radius of 2.9 gives 4.35 at the ends
    // and 1.8 in the middle.
    return Tube({at(0), at(0.12f), at(0.5f), at(0.88f), at(1)},
                {radius * 1.5f, radius * 0.9f, radius * 0.62f, radius * 0.9f, radius * 1.5f}, sides, Skeleton);
}

/// A shell of porcelain round a bone, open at both ends, with a golden seam.
Solid Sleeve(Vec3 from, Vec3 to, const std::vector<float>& radii, float seam, float seamRadius, int sides) {
    std::vector<Vec3> path;
    // Spreads the radii evenly from one end to the other, so seven of them stand a sixth apart. It
    // takes at least two, or the division is by zero.
    for (size_t i = 0; i < radii.size(); ++i)
        path.push_back(engine::Lerp(from, to, float(i) / float(radii.size() - 1)));
    Solid sleeve = Tube(path, radii, sides, China).Smooth(58);
    // The caps are the last two faces only as long as nothing else has been added, so this comes
    // before the lining and the seam.
    sleeve.Faces.resize(sleeve.Faces.size() - 2);  // the caps
    // The seam is a band 1.1 long, centred at the given share of the way.
    const Vec3 half = glm::normalize(to - from) * 0.55f, at = engine::Lerp(from, to, seam);
    return sleeve.Lined(Inside) + Bar(at - half, at + half, seamRadius, Gold, sides);
}

void AddRibs(Model& t) {
    const int ribs = t.Count(5, 3);
    for (int i = 0; i < ribs; ++i) {
        // Fewer ribs stand further apart to fill about the same chest: five run from z 14 to -4.4,
        // three from 14 to -2. The second rib is the widest, with a half width of 13.
        const float z = 14 - float(i) * (t.IsNear() ? 4.6f : 8), half = 13 - std::abs(i - 1) * 0.8f;
        // Only one half is drawn, from the spine at x 0 round to the breast; Mirror supplies the
        // other.
        t += Tube({{0, 41.5f - 0.7f * i, z},
                   {half * 0.8f, 38.5f, z + 0.5f},
                   {half, 31, z + 1.5f},
                   {half * 0.6f, 24.5f, z + 3},
                   {1.5f, 23, z + 3.5f}},
                  {1.1f, 1.2f, 1.1f, 0.9f, 0.5f}, 5, Skeleton)
                 .Mirror();
    }
    t += Tube({{-16, 39, 14}, {0, 41, 17}, {16, 39, 14}}, {2.2f, 1.6f, 2.2f}, 6, Skeleton);  // collar bone
}

void AddTeeth(Model& t, int count, float apart, float out, float height) {
    for (int i = 0; i < count; ++i) {
        // Centres the row on the middle of the face: eight teeth 0.21 apart run from -0.735 to
        // 0.735 radians.
        const float angle = (float(i) - float(count - 1) / 2) * apart;
        t += Box({1.9f, 2.3f, 1.2f}, Bone).At(Skull + Polar(out, angle, height));
    }
}

void AddSkull(Model& t) {
    t.Begin("head", {0, 43, 19}, "chest");
    t += Bar({0, 41, 17}, {0, 47, 25}, 3.4f, Skeleton, 7);
    t += Blob({29, 30, 31}, t.Sides(16), Skeleton,
              {{{6.4f, -1, 13}, 5, -7}, {{-6.4f, -1, 13}, 5, -7}, {{0, -6, 15}, 2.6f, -3}, {{0, 6, 13}, 6, 1.5f}})
             .Smooth(0)
             .At(Skull);
    for (const float s : {-1.f, 1.f})
        t += Rock({7.6f, 7, 5}, 2, Cold, 10).At(Skull + Vec3(s * 7.4f, -1, 12.6f));  // the light in his eyes
    AddTeeth(t, 8, 0.21f, 12.5f, -11.4f);
    // From here on all goes to the jaw, so the lower teeth open with it while the upper ones stay
    // with the head.
    t.Begin("jaw", Skull + Vec3(0, -9, 0), "head");
    std::vector<Vec3> jaw =
        Both({{10, -10, 2}, {8.5f, -13.5f, 10}, {3.5f, -14.5f, 14.2f}, {8, -17.5f, 6}, {0, -18, 12.5f}});
    // The corners are given relative to the skull, like the teeth, and have to be moved before the
    // hull is made.
    for (Vec3& p : jaw) p += Skull;
    t += Hull(jaw, Skeleton);
    AddTeeth(t, 6, 0.23f, 12, -14.6f);
}

/// Holes for eyes and mouth, a missing splinter on the brow, gold in every crack.
Solid Mask(Solid mask, bool near) {
    for (const float s : {-1.f, 1.f}) {
        std::vector<Vec2> eye, cheek;
        // One eye is outlined for positive x; the sign s turns it into the other.
        for (const Vec2& p :
             {Vec2(2.6f, -2.6f), Vec2(2.5f, 0.2f), Vec2(5.2f, 2.4f), Vec2(9.2f, 4.3f), Vec2(11.9f, 3.2f),
              Vec2(12.6f, 0.2f), Vec2(11.2f, -3.4f), Vec2(7.8f, -5.2f), Vec2(4.6f, -4.8f)})
            eye.push_back({s * p.x, p.y});
        mask.Peel(Side::Front, eye);
        // A circle of ten corners with radius 3.1, below and outside the eye.
        for (int i = 0; i < 10; ++i)
            cheek.push_back(Vec2(s * 12, -8.6f) +
                            Vec2(std::cos(float(i) * FullTurn / 10), std::sin(float(i) * FullTurn / 10)) * 3.1f);
        mask.Decal(Side::Front, cheek, Blush, 0.06f, 0.05f);
    }
    // The opening reaches from -16.6 to -8.8, so both rows of teeth, at -11.4 and -14.6, lie
    // behind it.
    mask.Peel(Side::Front, {{-5.8f, -15.4f},
                            {-6.4f, -12.4f},
                            {-3.6f, -9.6f},
                            {0, -8.8f},
                            {3.6f, -9.6f},
                            {6.4f, -12.4f},
                            {5.8f, -15.4f},
                            {2.8f, -16.6f},
                            {-2.8f, -16.6f}});
    mask.Peel(Side::Front, {{6.6f, 10.4f}, {5.2f, 13.6f}, {9.4f, 16.6f}, {12.4f, 13.2f}, {10.8f, 10.8f}});
    mask += Blob({5.2f, 4.4f, 4.4f}, 8, China).At(0, -5, 18.6f);  // nose
    // This crack and the next start at the edge of the missing splinter, and so does the last of
    // the four; the third runs down from the other eye past the cheek.
    AddCrack(mask, Side::Front, {{8.5f, 10.5f}, {6, 7.5f}, {6.8f, 4.8f}, {5.2f, 3.2f}}, 0.75f, Gold, 0.10f);
    AddCrack(mask, Side::Front, {{7.6f, 16}, {3.5f, 15}, {0.5f, 17.3f}}, 0.65f, Gold, 0.10f);
    AddCrack(mask, Side::Front, {{-7, -5}, {-6.2f, -8.5f}, {-8, -11.5f}, {-6.6f, -15}}, 0.8f, Gold, 0.10f);
    AddCrack(mask, Side::Front, {{12.8f, 13}, {14.5f, 9}, {13.4f, 5.5f}, {15.2f, 2}}, 0.65f, Gold, 0.10f);
    // A branch of the first crack: it starts at that one's second corner. Too fine to be worth its
    // faces from afar.
    if (near) AddCrack(mask, Side::Front, {{6, 7.5f}, {2.6f, 8.8f}, {-0.8f, 7.6f}, {-3.5f, 9.4f}}, 0.6f, Gold, 0.10f);
    return mask;
}

/// Mask and crown are one ball, parted over the ears.
void AddFace(Model& t) {
    // Made once and copied for both halves, so that their edges fit together exactly.
    const Solid ball = Blob({38, 37, 39}, t.Count(28, 18), China,
                            {{{10.5f, -7, 15}, 7, 3.4f},
                             {{-10.5f, -7, 15}, 7, 3.4f},
                             {{0, -4.2f, 20}, 2.8f, 3.4f},
                             {{7.2f, -1, 17}, 4.5f, -1.8f},
                             {{-7.2f, -1, 17}, 4.5f, -1.8f},
                             {{4.5f, 6, 18}, 3.5f, 1.3f},
                             {{-4.5f, 6, 18}, 3.5f, 1.3f},
                             {{0, -16, 15}, 5, 2.2f},
                             {{0, 11, 16}, 10, 2}})
                           .Smooth(70);
    // Judges a face by its middle. The mask keeps what passes and the crown what doesn't, so each
    // face lands in just one of them. The cut leans back to front by a little: at height 0 it lies
    // at z -1, at height 18 at 0.35.
    const auto isFront = [](Vec3, Vec3 middle) { return middle.z > -1 + 0.075f * middle.y; };
    t.Begin("plate mask", Skull + Vec3(0, 0, 16), "head");
    // The holes are cut before the lining is added, so the lining has them too.
    t += Mask(Solid(ball).Drop([&](Vec3 normal, Vec3 middle) { return !isFront(normal, middle); }), t.IsNear())
             .Lined(Inside)
             .At(Skull);
    t.Begin("plate crown", Skull + Vec3(0, 6, -8), "head");
    t += Solid(ball).Drop(isFront).Lined(Inside).At(Skull);
    for (const float s : {-1.f, 1.f})
        t += Blob({3.5f, 9, 7}, 8, China, {{{s * 2, 0, 0}, 2, -1}}).At(Skull + Vec3(s * 19.3f, -2, 0));  // ears
    const auto at = [](float x, float y, float z) { return Skull + Vec3(x, y, z); };
    t += Tube({at(0, 18, -3), at(1, 24, -1), at(3.5f, 27, 4), at(2, 27.5f, 9), at(-2, 24.5f, 9.5f), at(-2, 22, 6)},
              {2.6f, 2.4f, 2.1f, 1.8f, 1.4f, 0.5f}, 6, Gold);  // a curl
}

/// The shells of the trunk, and the key that winds him up.
void AddTrunk(Model& t) {
    // The plates of back and hips are cut from this one shell at z -8, so they meet there without
    // overlapping.
    const Solid trunk = Blob({37, 30, 48}, t.Sides(20), China, {{{0, -13, 4}, 12, 3}}).At(0, 33, -3);
    // Also leaves the belly open below 25, and a gap 18 wide at the front for the neck.
    Solid back =
        Solid(trunk).Drop([](Vec3, Vec3 p) { return p.z < -8 || p.y < 25 || (p.z > 16 && std::abs(p.x) < 9); });
    AddCrack(back, Side::Top, {{-14, 12}, {-9, 7}, {-10, 1}, {-5, -5}}, 0.9f, Gold, 0.1f);
    AddCrack(back, Side::Top, {{9, 14}, {12, 6}, {8, 0}, {11, -7}}, 0.9f, Gold, 0.1f);
    t.Begin("plate back", {0, 40, 0}, "chest");
    t += back.Lined(Inside);
    // A part of its own because it turns while the chest only breathes. Its pivot lies on the axis
    // of the shaft, else it would swing about.
    t.Begin("key", {0, 47, 0}, "chest");
    t += Bar({0, 44, 0}, {0, 57, 0}, 1.5f, Gold, 7);
    for (const float s : {-1.f, 1.f}) t += Hoop({s * 6.2f, 60.5f, 0}, engine::Forward, 5.4f, 1.35f, 10, Gold);
    t.Begin("plate hips", {0, 30, -24});
    t += Solid(trunk).Drop([](Vec3, Vec3 p) { return p.z >= -8; }).Lined(Inside) +
         Rock({5, 5, 3}, 4, Gold, 10).At(0, 31, -35);
    // Drop comes after At, so its -10 is measured in the model and not from the middle of the
    // blob.
    t += Blob({38, 27, 30}, t.Sides(16), Ink(0xC9D6DA, Finish::Coat))
             .At(0, 26, -19)
             .Drop([](Vec3, Vec3 p) { return p.z > -10; })
             .Lined(Inside);
}

void AddArm(Model& t, float s) {
    const int round = t.Sides(14), few = t.Sides(8);
    // Each joint is the end of one bone and the pivot of the next, so the limb holds together
    // however it bends.
    const Vec3 shoulder(s * 16, 38, 14), elbow(s * 20, 21, 17), wrist(s * 18, 6, 21);
    t.Begin(Sided("arm", s), shoulder, "chest");
    t += LongBone(shoulder, elbow, 2.9f, few) + Rock(Vec3(8), 6, Skeleton, 9).At(shoulder);
    // Hangs on the arm and moves with it, yet stays a separate part that can come off without the
    // bone.
    t.Begin(Sided("plate arm", s), engine::Lerp(shoulder, elbow, 0.4f), Sided("arm", s));
    t += Sleeve(shoulder + Vec3(-s * 2, 5, -1), elbow, {5.5f, 9.2f, 9.8f, 8.4f, 7.4f, 8.2f, 6.4f}, 0.64f, 7.7f, round);
    t.Begin(Sided("forearm", s), elbow, Sided("arm", s));
    t += LongBone(elbow, wrist, 2.5f, few);
    t.Begin(Sided("plate forearm", s), engine::Lerp(elbow, wrist, 0.5f), Sided("forearm", s));
    t += Sleeve(elbow + Vec3(0, 0.8f, 0), wrist, {6.2f, 8.4f, 8, 6.6f, 7, 5.4f}, 0.64f, 6.9f, round);
    t.Begin(Sided("hand", s), wrist, Sided("forearm", s));
    t += Blob({11, 6.5f, 11}, few, China).At(wrist + Vec3(0, -2.6f, 3));
    for (int i = 0; i < 4; ++i) {
        // Puts the four fingers at -1.5, -0.5, 0.5 and 1.5, evenly about the middle of the hand.
        // The same number spreads their tips.
        const float side = float(i) - 1.5f;
        const Vec3 knuckle = wrist + Vec3(side * 2.7f, -2.9f, 7);
        t += Tube({knuckle, knuckle + Vec3(side * 0.8f, 0.2f, 4), knuckle + Vec3(side * 1.44f, -1.4f, 8)},
                  {1.7f, 1.65f, 1}, 6, China);
    }
    // The thumb; -s puts it on the side towards his body.
    t += Tube({wrist + Vec3(-s * 4, -3, 2), wrist + Vec3(-s * 8, -3.2f, 6), wrist + Vec3(-s * 8.6f, -4.2f, 9)},
              {1.9f, 1.7f, 1}, 6, China);
}

void AddLeg(Model& t, float s) {
    const int round = t.Sides(14), few = t.Sides(8);
    // He kneels: the knee lies ahead of the hip and the ankle far behind it.
    const Vec3 hip(s * 10, 25, -21), knee(s * 14, 6, -9), ankle(s * 13, 4.5f, -35);
    t.Begin(Sided("thigh", s), hip);
    t += LongBone(hip, knee, 3, few);
    t.Begin(Sided("plate thigh", s), engine::Lerp(hip, knee, 0.5f), Sided("thigh", s));
    t += Sleeve(hip + Vec3(0, 3, -1), knee + Vec3(0, 0, 1), {7.5f, 10.4f, 10.2f, 8.6f, 8.8f, 5}, 0.66f, 8.9f, round);
    t.Begin(Sided("shin", s), knee, Sided("thigh", s));
    // Here the shell is the shin itself, with no bone inside and no plate of its own.
    t += Sleeve(knee + Vec3(0, 0, 2), ankle, {4.8f, 7, 7.2f, 5.6f, 5.8f, 4.2f}, 0.70f, 5.6f, round);
    t.Begin(Sided("foot", s), ankle, Sided("shin", s));
    t += Blob({8.5f, 8, 13}, few, China).At(ankle + Vec3(0, -0.4f, -6));
    const int toes = t.Count(5, 0);
    for (int i = 0; i < toes; ++i)
        t += Rock(Vec3(4.2f - 0.35f * i), i, China, 9)
                 .At(ankle + Vec3(-s * (3.4f - 1.75f * i), -1.2f, -11.2f + 0.35f * i));
}

}  // namespace

void Infant(Model& t) {
    // The first part is there before any Begin; it carries the pelvis and the spine.
    t.Parts[0].Pivot = {0, 27, -20};
    t += Rock({17, 11, 10}, 3, Skeleton, 10).At(0, 27, -20) +
         Tube({{0, 29, -22}, {0, 37, -10}, {0, 41, 4}, {0, 42, 18}}, {2.6f, 2.2f, 2.2f, 2.6f}, 6, Skeleton);
    t.Begin("chest", {0, 36, -6});
    // The heart and the ribs go into the chest, since AddRibs opens no part. AddSkull opens the
    // next one, so both must come before it.
    t += Rock({9, 9, 11}, 5, Ink(0x67F3DC, Finish::Gem), 10).At(0, 31, 4);  // his heart
    AddRibs(t);
    AddSkull(t);
    AddFace(t);
    AddTrunk(t);
    for (const float s : {-1.f, 1.f}) {
        AddArm(t, s);
        AddLeg(t, s);
    }
    // Last, when all the parts are there to be enlarged.
    Grow(t, 1.2f);
}

}  // namespace content::foes
