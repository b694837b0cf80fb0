/*
 * Shapes a bat, a larva and a brood mother by adding hulls, sheets, spikes and tubes to the Model
 * that the caller hands in. The bat is divided into named parts with pivots, so that its wings can
 * beat and fold, while the larva remains a single part strung along the curve that Spine computes.
 * BroodMother calls Larva for her body and again for her young, then computes the same Spine to
 * set eggs and young on it, so a change to the curve or the larva alters her too. They face +z and
 * are scaled by whoever uses them.
 */
#include "content/foes/Foes.h"
#include "content/foes/Kit.h"

#include <algorithm>
#include <cmath>

namespace content::foes {

/// 3.2 m across. Its wings hang down like curtains, so that it reads from the front.
void Bat(Model& t) {
    constexpr Ink fur(0x55404E), skin(0x8E4038), eye(0xFFC23E, Finish::Glow),
        ember(0xFF7A3C, Finish::Glow);  // along its wings: at night one sees nothing else
    // Only points with x at zero or above are listed; Both supplies the other side.
    t += Hull(Both({{0.17f, 0.10f, 0.34f},
                    {0.20f, -0.12f, 0.12f},
                    {0.13f, 0.18f, 0},
                    {0.07f, -0.02f, -0.46f},
                    {0, -0.18f, -0.1f}}),
              fur);
    t += Hull(Both({{0.17f, 0.32f, 0.42f},
                    {0.20f, 0.12f, 0.46f},
                    {0.07f, 0.14f, 0.76f},
                    {0.08f, 0.02f, 0.70f},
                    {0, 0.08f, 0.3f}}),
              fur.Shade(1.2f));
    for (const float s : {-1.f, 1.f}) {
        t += Spike({s * 0.13f, 0.28f, 0.44f}, {s * 0.34f, 0.80f, 0.34f}, 0.13f, skin) +
             Spike({s * 0.05f, 0.03f, 0.72f}, {s * 0.05f, -0.12f, 0.74f}, 0.025f, Bone);
        // Lifted slightly off the head, or the flat eye would flicker against the face behind it.
        t += Sheet({{s * 0.05f, 0.20f, 0.69f}, {s * 0.16f, 0.275f, 0.56f}, {s * 0.17f, 0.20f, 0.60f}}, eye)
                 .At(0, 0.012f, 0.015f);
    }
    for (const float s : {-1.f, 1.f}) {
        // Multiplying each x by s mirrors the whole wing. `inner` and `outer` are points within
        // the skin where its folds meet; they lie off the plane of their neighbours, so the sheets
        // catch the light differently.
        const Vec3 shoulder(s * 0.15f, 0.10f, 0.20f), wrist(s * 0.74f, 0.38f, 0.34f), tip(s * 1.66f, 0.46f, 0.10f),
            hem(s * 1.42f, -0.34f, -0.14f), middle(s * 0.84f, -0.52f, -0.18f), hip(s * 0.12f, -0.30f, -0.20f),
            inner(s * 0.46f, -0.24f, -0.10f), outer(s * 1.12f, -0.16f, -0.06f);
        // What is added from here on belongs to this part and turns about the shoulder. The body
        // must therefore come before the first Begin.
        t.Begin(Sided("wing", s), shoulder);
        t += Sheet({shoulder, wrist, inner}, skin) + Sheet({wrist, middle, inner}, skin.Shade(0.88f)) +
             Sheet({shoulder, inner, hip}, skin.Shade(0.82f));
        t += Bar(shoulder, wrist, 0.035f, ember, 3);
        // Hung on the wing and turning about the wrist, so the tip follows the wing's beat and can
        // fold on top of it.
        t.Begin(Sided("wing tip", s), wrist, Sided("wing", s));
        t += Sheet({wrist, hem, outer}, skin.Shade(1.06f)) + Sheet({wrist, outer, middle}, skin.Shade(0.94f)) +
             Sheet({wrist, tip, hem}, skin.Shade(1.16f));
        t += Bar(wrist, tip, 0.026f, ember, 3) + Spike(wrist, wrist + Vec3(0, 0.06f, 0.22f), 0.03f, Bone);
    }
}

/// From its mouth to its tail, which curls up.
struct Spine {
    // Larva and BroodMother use fixed indices up to 8, so fewer than nine would read past the end.
    static constexpr int Segments = 11;
    std::vector<Vec3> Places;
    std::vector<float> Radii;

    Spine() {
        for (int i = 0; i < Segments; ++i) {
            // `along` runs from -1 at the mouth to 1 at the tail, and the curve is lowest where
            // `bend` is 0. The mouth gets y 0.32 and z 0.95, the fifth place y 0.10, the tail y
            // 1.61 and z -1.49, because behind the lowest point the curve rises three times as
            // steeply.
            const float along = -1 + 2.f * float(i) / (Segments - 1), bend = along + 0.2f;
            Places.push_back({0, 0.10f + (bend > 0 ? 1.05f : 0.35f) * bend * bend, 0.95f - 1.22f * (along + 1)});
            // The lower bound is reached at the tail, where the term falls to about 0.008; it
            // keeps the end from shrinking to a point. Odd places are thicker than even ones,
            // which makes the rings.
            Radii.push_back(0.66f * std::sqrt(std::max(0.02f, 1 - 0.82f * (along + 0.1f) * (along + 0.1f))) *
                            (i % 2 ? 1.06f : 0.84f));
        }
    }
};

/// One rigid mesh, drawn by the dozen. Its ring mouth glows towards its prey.
void Larva(Model& t) {
    constexpr Ink flesh(0xDDD6B6, Finish::Coat), band(0x40566A), glow(0x4FF0D0, Finish::Glow),
        hook(0x2F3644, Finish::Coat);
    const auto [spine, radii] = Spine();
    t += Tube(spine, radii, 6, flesh)
             .Dye(band, [](Vec3 normal, Vec3) { return normal.y > 0.55f; })
             .Dye(flesh.Shade(0.82f), [](Vec3 normal, Vec3) { return normal.y < -0.3f; });
    // Odd places, 1 to 9: the thick rings carry the lights and legs, the thin ones between them
    // the spikes on the back.
    for (size_t i = 1; i + 1 < spine.size(); i += 2)
        for (const float s : {-1.f, 1.f}) {
            const Vec3 at = spine[i] + Vec3(s * radii[i] * 0.90f, 0.10f, 0);
            t += Hull({at + Vec3(0, 0.10f, 0), at + Vec3(0, -0.10f, 0), at + Vec3(0, 0, 0.13f), at + Vec3(0, 0, -0.13f),
                       at + Vec3(s * 0.07f, 0, 0)},
                      glow);
            t += Spike(spine[i] + Vec3(s * 0.5f, -0.6f, 0) * radii[i],
                       spine[i] + Vec3(s * radii[i] * 1.2f, -radii[i] * 1.2f, 0.22f), 0.10f, hook);  // legs
        }
    for (size_t i = 2; i < 8; i += 2)
        t += Spike(spine[i] + Vec3(0, radii[i] * 0.7f, 0), spine[i] + Vec3(0, radii[i] * 1.75f, -0.42f), 0.14f, hook);
    const Vec3 mouth = spine[0] + Vec3(0, 0.02f, 0.04f);
    // The drums are turned to face +z. The glowing one sits 0.09 further out, or the wider one
    // would hide it.
    t += Drum(0.36f, 0.10f, 6, Ink(0x8E2F3A)).Turn(90, 0, 0).At(mouth) +
         Drum(0.19f, 0.04f, 6, glow).Turn(90, 0, 0).At(mouth + Vec3(0, 0, 0.09f));
    for (int i = 0; i < 5; ++i) {  // teeth
        // The half step puts the first tooth at 36 degrees, with 72 between neighbours.
        const float angle = (float(i) + 0.5f) * FullTurn / 5;
        const Vec3 out(std::cos(angle), std::sin(angle), 0);
        t += Spike(mouth + out * 0.34f, mouth + out * 0.18f + Vec3(0, 0, 0.46f), 0.11f, hook);
    }
    for (const float s : {-1.f, 1.f})  // jaws
        t += Hull({mouth + Vec3(s * 0.40f, 0.14f, -0.1f), mouth + Vec3(s * 0.44f, -0.12f, -0.1f),
                   mouth + Vec3(s * 0.80f, 0.06f, 0.34f), mouth + Vec3(s * 0.62f, -0.04f, 0.36f),
                   mouth + Vec3(s * 0.24f, -0.06f, 0.95f)},
                  hook);
}

/// As large as them, to be scaled. Violet eggs on her back glow through their cracks, and whoever has hatched clings to
/// her flanks.
void BroodMother(Model& t) {
    constexpr Ink shell(0x5A3AA0, Finish::Coat), light(0x4FF0D0, Finish::Glow);
    constexpr float Child = 0.2f;
    Larva(t);
    const auto [spine, radii] = Spine();
    Model child;
    Larva(child);
    // Taking the first part is enough only because Larva never calls Begin. If it were divided
    // like the bat, the young would lose the rest.
    const Solid small = Solid(child.Parts.front().Form).Scale(Child);
    for (int i = 2; i < 9; ++i)
        for (const float s : {-1.f, 1.f}) {
            // Eggs alternate between 58 degrees from upright at even places and 32 at odd ones, so
            // that neighbours don't stand in line. Sizes go round 0.17, 0.22 and 0.27: place 5
            // leans 32 and gets 0.27.
            const float lean = s * (i % 2 ? 32.f : 58.f), size = 0.17f + 0.05f * float(i % 3);
            const Vec3 out = engine::FromEuler(0, 0, -lean) * engine::Up,
                       at = spine[size_t(i)] + out * radii[size_t(i)];
            t += Rock(Vec3(1.7f * size, 2.3f * size, 1.7f * size), 3 * i + int(s), shell, 16).Turn(0, 0, -lean).At(at);
            // Smaller than the shell but pushed outward by 0.75 of the size, so that it shows on
            // the outer side.
            t += Rock(Vec3(1.1f * size), i, light, 12).At(at + out * (0.75f * size));
            // Places 3, 5 and 7 on both sides: six young, each made from a fresh copy of `small`.
            if (i % 2)
                t += Solid(small)
                         .Turn(0, s * 90, 0)
                         .Turn(0, 0, -s * 70)
                         .At(spine[size_t(i)] + Vec3(s * radii[size_t(i)], 0, 0));
        }
}

}  // namespace content::foes
