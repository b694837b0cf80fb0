// How a bat flies and spits, worked out in advance for all of them.
#include "content/foes/swarms/BatClips.h"

#include "content/figures/Shaping.h"
#include "content/foes/BakedClip.h"
#include "content/foes/Foes.h"

#include <cmath>

namespace content::foes {

using namespace engine;

namespace {

/// With the fire in its throat.
modelling::Model BatModel() {
    const modelling::DetailScope scope(modelling::DetailLevel::Middle);
    modelling::Model bat;
    Bat(bat);
    bat.Begin("throat", {0, 0.02f, 0.78f});
    bat += modelling::Rock(Vec3(0.95f), 3, modelling::Ink(0xFF5A3C, modelling::Finish::Glow), 12).At(0, 0.02f, 0.78f);
    return bat;
}

/// Both wings alike: the left one mirrors the right one.
PartPose Wings(std::string_view part, float wing, float tip) {
    const float side = part.ends_with("left") ? -1 : 1;
    return {{0, 0, side * (part.starts_with("wing tip") ? tip : wing)}};
}

/// Four strokes, then it glides; its body is lifted by each.
PartPose Flies(std::string_view part, float share) {
    constexpr float Strokes = 4, Beats = 0.72f;  // so many in this share of the time
    const float phase = share / Beats * Strokes * 2 * Pi;
    const float strong = Rising(0, 0.08f, share) * (1 - Rising(Beats - 0.06f, Beats + 0.04f, share));
    const float glides = Rising(Beats, Beats + 0.08f, share) * (1 - Rising(0.94f, 1, share));
    if (part == "throat") return {.Size = 0};
    if (part == "body") return {{6 * glides, 0, 0}, {0, -0.16f * strong * std::sin(phase - 0.5f) - 0.12f * glides, 0}};
    return Wings(part, 40 * strong * std::sin(phase) + 14 * glides, 30 * strong * std::sin(phase - 1.1f) + 4 * glides);
}

/// It rears up and hangs there, the fire in its throat grows; its head comes down as it spits.
PartPose Spat(std::string_view part, float share) {
    const float rears = Rising(0, 0.2f, share) * (1 - Rising(BatSpitsAt - 0.02f, BatSpitsAt + 0.06f, share));
    const float recoils = Rising(BatSpitsAt, BatSpitsAt + 0.05f, share) * (1 - Rising(0.62f, 0.95f, share));
    const float trembles = rears * 3 * std::sin(share * 110);
    if (part == "throat") return {.Size = share < BatSpitsAt ? Rising(0.06f, BatSpitsAt - 0.05f, share) : 0};
    if (part == "body") return {{-38 * rears + 24 * recoils, 0, 0}, {0, 0.3f * rears, -0.5f * recoils}};
    return Wings(part, 52 * rears - 20 * recoils + trembles, 20 * rears - 30 * recoils + trembles);
}

game::VATClip Clip(float seconds, const PartPoses& pose) {
    constexpr float SeenFrom = 500;  // metres
    game::VATClip clip;
    clip.Asset = Bake(BatModel(), seconds, pose);
    clip.Material = BakedMaterial(*clip.Asset, SeenFrom);
    return clip;
}

}  // namespace

game::VATClip BatFlies() {
    static const game::VATClip clip = Clip(1.6f, Flies);
    return clip;
}
game::VATClip BatSpits() {
    static const game::VATClip clip = Clip(1.35f, Spat);
    return clip;
}

}  // namespace content::foes
