/*
 * Builds the birds from one recipe that takes colours and wing span. Body, beak and tail go in
 * first; then each `Begin` opens a named joint, and what is added after it belongs to that joint.
 * The wing tips hang on the wings, so turning a wing carries its tip along. The enlargement comes
 * last, when all parts are there.
 */
#include "content/foes/Foes.h"
#include "content/foes/Kit.h"

namespace content::foes {

namespace {

struct Plumage {
    Ink Back, Belly, Tip, Beak;
    float Span;
};

/// Flaps by turning its wings about z, the tips once more. Larger than life, or nobody sees it.
void Bird(Model& t, const Plumage& p) {
    constexpr float LargerThanLife = 1.5f;
    t += Spindle({{0.20f, 0.02f, 0.02f, 0.04f},
                  {0.16f, 0.045f, 0.045f, 0.05f},
                  {0.10f, 0.048f, 0.05f, 0.045f},
                  {0.02f, 0.070f, 0.066f, 0.012f},
                  {-0.10f, 0.056f, 0.050f, 0.012f},
                  {-0.21f, 0.02f, 0.02f, 0.025f}},
                 t.Sides(6), p.Back)
             .Dye(p.Belly, [](Vec3 normal, Vec3) { return normal.y < -0.25f; });
    // The beak, then the tail as a flat sheet that widens towards the back.
    t += Hull(Both({{0.015f, 0.045f, 0.18f}, {0, 0.06f, 0.18f}, {0, 0.035f, 0.245f}}), p.Beak);
    t += Sheet({{-0.025f, 0.02f, -0.17f}, {0.025f, 0.02f, -0.17f}, {0.085f, 0.025f, -0.33f}, {-0.085f, 0.025f, -0.33f}},
               p.Tip);
    for (const float s : {-1.f, 1.f}) {
        // `s` is the side, so one set of numbers serves both wings. With the gull's span of 1.15,
        // `half` is 0.575 and the elbow lies 0.276 out, before the enlargement.
        const float half = s * p.Span / 2;
        const Vec3 elbow(half * 0.48f, 0.05f, 0);
        t.Begin(Sided("wing", s), {s * 0.05f, 0.04f, 0});
        t += Sheet({{s * 0.05f, 0.04f, 0.09f},
                    elbow + Vec3(0, 0, 0.12f),
                    elbow - Vec3(0, 0, 0.08f),
                    {s * 0.05f, 0.04f, -0.12f}},
                   p.Back);
        t.Begin(Sided("wing tip", s), elbow, Sided("wing", s));
        // It starts at the same two points where the wing's sheet ends, so no gap shows while the
        // wing is level.
        t += Sheet({elbow + Vec3(0, 0, 0.12f),
                    {half, 0.05f, -0.03f},
                    {half * 0.95f, 0.05f, -0.07f},
                    elbow - Vec3(0, 0, 0.08f)},
                   p.Tip);
    }
    // The joint is opened at any level of detail, so clips find it even where the legs are left
    // out.
    t.Begin("legs", Vec3(0));
    if (t.IsNear())
        t += (Spike({0.035f, -0.03f, -0.02f}, {0.04f, -0.14f, 0}, 0.012f, p.Beak) +
              Spike({0.04f, -0.13f, -0.01f}, {0.045f, -0.135f, 0.06f}, 0.014f, p.Beak))
                 .Mirror();
    Grow(t, LargerThanLife);
}

}  // namespace

void Pigeon(Model& t) { Bird(t, {Ink(0x7D8CA3), Ink(0xA9B4C4), Ink(0x49536A), Ink(0xE8A14A), 0.70f}); }
void Gull(Model& t) { Bird(t, {Ink(0xEDEDE8), Ink(0xFFFFFF), Ink(0x4A5260), Ink(0xF2B238), 1.15f}); }

}  // namespace content::foes
