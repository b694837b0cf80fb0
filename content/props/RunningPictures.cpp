/*
 * Paints the pictures that run on billboards. `RunningPictures` paints all ten on its first call
 * and afterwards returns the same list. `Paint` stacks three scenes in one tall texture, and each
 * scene is a function that gets a point and a time and returns the colour of the first shape that
 * holds the point. So what stands in front must be tested first, and the last line is the
 * background.
 */
#include "content/props/RunningPictures.h"

#include "engine/core/Maths.h"
#include "engine/render/Texture.h"

#include <cmath>

namespace content {

using namespace engine;

namespace {

constexpr int Frames = 10, Banners = 3, Width = 160, Height = 88;

constexpr Color Sea = Color::Hex(0x1F8A93), DeepSea = Color::Hex(0x16576E), Sun = Color::Hex(0xF6C044),
                Sail = Color::Hex(0xF4F1E8), Coral = Color::Hex(0xE8743B), Night = Color::Hex(0x22304F),
                Hill = Color::Hex(0x3E7FA8), Custard = Color::Hex(0xF9D9A0), Peel = Color::Hex(0xE2602F),
                Gold = Color::Hex(0xF2B73C);

bool InDisc(Vec2 p, Vec2 middle, float radius) { return glm::distance(p, middle) < radius; }
bool InTriangle(Vec2 p, Vec2 a, Vec2 b, Vec2 c) {
    const auto side = [&](Vec2 from, Vec2 to) {
        return (to.x - from.x) * (p.y - from.y) - (to.y - from.y) * (p.x - from.x);
    };
    // Inside, all three sides have the same sign, whichever way round the corners are given.
    const bool left = side(a, b) > 0;
    return left == (side(b, c) > 0) && left == (side(c, a) > 0);
}

// Places are in heights of the picture, `t` runs from 0 to 1.

/// A boat sails into the sunset.
Color Boat(Vec2 p, float t) {
    const float waves = 0.26f + 0.02f * std::sin(p.x * 14 + t * 6);
    // `waves` depends on the point's own x, so hull and sails bend with the water under them. The
    // boat goes from 0.35 to 1.2 in a picture 1.82 wide.
    const Vec2 boat(0.35f + 0.85f * t, waves + 0.02f);
    if (p.y < waves) return p.y < waves - 0.1f ? DeepSea : Sea * 0.8f;
    if (InTriangle(p, boat + Vec2(-0.02f, 0.06f), boat + Vec2(-0.02f, 0.52f), boat + Vec2(-0.26f, 0.06f))) return Sail;
    if (InTriangle(p, boat + Vec2(0.01f, 0.06f), boat + Vec2(0.01f, 0.42f), boat + Vec2(0.2f, 0.06f))) return Coral;
    if (p.y < boat.y + 0.05f && std::abs(p.x - boat.x) < 0.2f + p.y - boat.y) return Sail;
    if (InDisc(p, {1.35f, 0.62f - 0.2f * t}, 0.26f)) return Sun;
    return Sea;
}

/// An orange turns, and its juice runs into a glass.
Color Juice(Vec2 p, float t) {
    const Vec2 middle(0.5f, 0.5f), off = p - middle;
    // A third of a turn is two of the six slices, so the orange ends as it began.
    const float r = glm::length(off), angle = std::atan2(off.y, off.x) + t * 2 * Pi / 3;
    if (r < 0.38f) {
        // Adding 12 keeps `fmod` above zero, since the angle alone gives as little as -3. The
        // result is 0 in the middle of a slice and 0.5 at its edge, where from 0.42 on the skin
        // between slices shows.
        const float slice = std::abs(std::fmod(angle / (2 * Pi) * 6 + 12, 1.f) - 0.5f);
        return r > 0.32f ? Peel : r < 0.27f && r > 0.04f && slice < 0.42f ? Coral : Custard;
    }
    // Half the glass's width grows with the height; `across` is 1 at its outside, and the last
    // 0.14 is the wall.
    const float across = std::abs(p.x - 1.3f) / (0.2f + 0.12f * p.y);
    if (p.y > 0.14f && p.y < 0.84f && across < 1)
        return across > 0.86f ? Sail : p.y < 0.18f + 0.56f * t ? Peel : Custard;
    return Gold;
}

/// Day breaks over the mountains, and a bird flies up.
Color Morning(Vec2 p, float t) {
    if (InTriangle(p, {-0.1f, 0}, {0.5f, 0.7f}, {1.1f, 0})) return p.y > 0.55f ? Sail : Hill;
    if (InTriangle(p, {0.6f, 0}, {1.2f, 0.5f}, {1.95f, 0})) return Hill * 0.85f;
    const Vec2 bird(0.7f + 0.7f * t, 0.55f + 0.25f * t);
    // The wings form a V whose slope swings between -0.05 and 0.65, in nearly four beats, as 25
    // radians are 3.98 turns.
    const float wing = std::abs(p.x - bird.x), beat = 0.35f * std::sin(t * 25);
    if (wing < 0.13f && std::abs(p.y - bird.y - wing * (0.3f + beat)) < 0.016f) return Sail;
    if (InDisc(p, {1.15f, 0.2f + 0.5f * t}, 0.2f)) return Sun;
    return Lerp(Night, Coral, t * 0.8f * (1 - p.y * 0.7f));
}

std::shared_ptr<Texture> Paint(float t) {
    constexpr int Fine = 2;  // each way
    std::vector<uint32_t> pixels;
    pixels.reserve(size_t(Width) * Height * Banners);
    for (const auto banner : {Boat, Juice, Morning})
        for (int y = 0; y < Height; ++y)
            for (int x = 0; x < Width; ++x) {
                Color sum{0, 0, 0, 0};
                for (int i = 0; i < Fine * Fine; ++i) {
                    const Vec2 at(float(x) + (float(i % Fine) + 0.5f) / Fine,
                                  float(y) + (float(i / Fine) + 0.5f) / Fine);
                    sum = sum + banner(at / float(Height), t) * (1.f / (Fine * Fine));
                }
                // Half is added to round: 0.5 becomes 128, not 127. Red goes into the lowest byte.
                const auto byte = [](float value) { return uint32_t(Clamp01(value) * 255 + 0.5f); };
                pixels.push_back(byte(sum.r) | byte(sum.g) << 8 | byte(sum.b) << 16 | 0xFF000000u);
            }
    const auto picture =
        Texture::Create({.Width = Width, .Height = Height * Banners, .Filter = TextureFilter::Mipmaps});
    picture->Write(pixels);
    return picture;
}

}  // namespace

const std::vector<std::shared_ptr<Texture>>& RunningPictures() {
    static const auto all = [] {
        std::vector<std::shared_ptr<Texture>> pictures;
        // Divided by one less, so that the last picture has t = 1; `Frames` must therefore be at
        // least 2.
        for (int i = 0; i < Frames; ++i) pictures.push_back(Paint(float(i) / (Frames - 1)));
        return pictures;
    }();
    return all;
}

}  // namespace content
