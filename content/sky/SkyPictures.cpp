/*
 * Computes the sky's textures from noise and simple shapes instead of loading them. Each maker
 * passes Paint a function from a place in the picture to a colour; Paint runs it for the pixels in
 * parallel, Bytes packs the results, and the finished array goes to Texture::Create. Billows is
 * the noise they share. Nothing is kept between calls, so calling a maker again does the whole
 * work again.
 */
#include "content/sky/SkyPictures.h"

#include "engine/core/Random.h"
#include "engine/jobs/Jobs.h"

#include <algorithm>
#include <cmath>

namespace content {

namespace {

using engine::PerlinNoise, engine::SmoothStep, engine::Vec2, engine::Vec3, engine::Vec4;

// Adding 0.5 rounds to the nearest step, as the cast alone would cut: 0.5 becomes 128. Clamping
// comes first, since a value outside 0..255 would not survive the cast.
std::array<uint8_t, 4> Bytes(Vec4 color) {
    const Vec4 bytes = glm::clamp(color, 0.f, 1.f) * 255.f + 0.5f;
    return {uint8_t(bytes.x), uint8_t(bytes.y), uint8_t(bytes.z), uint8_t(bytes.w)};
}

/// `pixel` gets the place in the picture, 0..1 from the lower left.
template <class Pixel>
void Paint(int size, std::span<std::array<uint8_t, 4>> pixels, Pixel pixel) {
    // Rows run on several threads, so `pixel` may read shared data but must not write it; each
    // call fills its own slot and needs no lock. Complete() has to wait here because the job
    // refers to the caller's variables. The added 0.5 takes the middle of a pixel, so a place
    // never reaches 0 or 1.
    engine::ParallelFor(size, 4, [&](int y) {
        for (int x = 0; x < size; ++x) pixels[size_t(y * size + x)] = Bytes(pixel((Vec2(x, y) + 0.5f) / float(size)));
    }).Complete();
}

// The weights add up to 1, so the sum keeps the range of a single noise; callers take 0.5 as its
// middle.
float Billows(Vec2 at) {
    return 0.55f * PerlinNoise(at.x, at.y) + 0.3f * PerlinNoise(at.x * 2.1f + 7, at.y * 2.1f) +
           0.15f * PerlinNoise(at.x * 4.3f, at.y * 4.3f + 3);
}

}  // namespace

std::shared_ptr<engine::Texture> MoonPicture() {
    constexpr int Size = 128;
    std::vector<std::array<uint8_t, 4>> pixels(Size * Size);
    Paint(Size, pixels, [](Vec2 at) {
        const Vec2 side = at * 2.f - 1.f;
        // Opaque up to radius 0.9, half at 0.93, gone from 0.96: a soft rim inside the picture's
        // border.
        const float radius = glm::length(side), edge = SmoothStep(1, 0, (radius - 0.9f) / 0.06f);
        const float seas = SmoothStep(0, 1, (Billows(at * 4.2f + 11.f) - 0.47f) / 0.12f);
        const float craters = 0.06f * (Billows(at * 17.f) - 0.5f);
        const float light = (1 - 0.30f * seas + craters) * (1 - 0.18f * radius * radius);
        return Vec4(Vec3(light, light * 0.985f, light * 0.95f), edge);
    });
    return engine::Texture::Create({.Width = Size, .Height = Size}, std::as_bytes(std::span(pixels)));
}

std::shared_ptr<engine::Texture> MilkyWay() {
    constexpr int Size = 96;
    struct Face {
        Vec3 Ahead, Right, Up;
    };
    // Faces lie one after another in the usual cube order: +x, -x, +y, -y, +z, -z. Up is where the
    // rows advance, which on the four sides is downwards.
    constexpr Face Faces[] = {{{1, 0, 0}, {0, 0, -1}, {0, -1, 0}}, {{-1, 0, 0}, {0, 0, 1}, {0, -1, 0}},
                              {{0, 1, 0}, {1, 0, 0}, {0, 0, 1}},   {{0, -1, 0}, {1, 0, 0}, {0, 0, -1}},
                              {{0, 0, 1}, {1, 0, 0}, {0, -1, 0}},  {{0, 0, -1}, {-1, 0, 0}, {0, -1, 0}}};
    std::vector<std::array<uint8_t, 4>> pixels(Size * Size * std::size(Faces));
    const Vec3 pole = glm::normalize(Vec3(0.55f, 0.45f, 0.70f));
    for (size_t face = 0; face < std::size(Faces); ++face)
        Paint(Size, std::span(pixels).subspan(face * Size * Size, Size * Size), [&](Vec2 at) {
            const Face& f = Faces[face];
            const Vec3 way = glm::normalize(f.Ahead + f.Right * (at.x * 2 - 1) + f.Up * (at.y * 2 - 1));
            const float off = glm::dot(way, pole),
                        wave = Billows(Vec2(way.x + way.z * 0.7f, way.y) * 3.f + 20.f) - 0.5f;
            // `off` is 0 on the great circle square to the pole, where the band is brightest; at
            // 0.2 from it, without a wave, about 0.37 is left. The wave bends the band so that it
            // is no clean ring.
            const float band = std::exp(-std::pow((off + wave * 0.22f) / 0.20f, 2.f));
            const float lanes = 1 - 0.75f * SmoothStep(0, 1, (wave + 0.02f) / 0.12f) * std::exp(-off * off * 120);
            const float light = band * lanes * (0.75f + 1.2f * wave);
            const Vec3 seen = Vec3(0.032f, 0.038f, 0.065f) * light + Vec3(0.030f, 0.020f, 0.018f) * light * light;
            return Vec4(seen * 10.f, 1);  // CitySky.glsl takes it back: so faint a light has too few steps
        });
    return engine::Texture::Create(
        {.Width = Size, .Height = Size, .Filter = engine::TextureFilter::Linear, .Cube = true},
        std::as_bytes(std::span(pixels)));
}

std::shared_ptr<engine::Texture> CloudHeaps() {
    constexpr int Size = 512, Balls = 16;
    constexpr float Floor = 0.20f;  // heaps have flat bottoms
    struct Ball {
        Vec2 Middle;
        float Radius;
    };
    std::array<std::array<Ball, Balls>, 4> heaps;
    // A fixed seed gives the same heaps in each run. One more draw, or another order of draws,
    // changes all that follow.
    engine::RandomSource chance(17);
    for (auto& heap : heaps)
        for (Ball& ball : heap) {
            // `swell` falls from 1 in the middle to 0.2 at the sides, where balls shrink to 0.6 of
            // their size and stay near the floor, which makes a dome. Sideways they keep within
            // about 0.10 to 0.90, clear of the next heap.
            const float side = chance.Range(-1.f, 1.f), swell = 1 - side * side * 0.8f;
            ball.Radius = chance.Range(0.09f, 0.17f) * (0.5f + 0.5f * swell);
            ball.Middle = {0.5f + side * 0.30f, Floor + 0.05f + chance.Range(0.f, 0.36f) * swell};
        }

    std::vector<std::array<uint8_t, 4>> pixels(size_t(Size) * Size);
    Paint(Size, pixels, [&](Vec2 at) {
        // The place (0.7, 0.3) doubles to (1.4, 0.6): quarter (1, 0), which is heap 1, at (0.4,
        // 0.6) inside it.
        const Vec2 quarter = glm::floor(at * 2.f), inHeap = at * 2.f - quarter;
        const Vec2 p = inHeap + 0.016f * Vec2(Billows(inHeap * 14.f) - 0.5f, Billows(inHeap * 14.f + 9.f) - 0.5f) * 2.f;
        Vec3 normal(0), best(0);
        float front = 0, thick = 0;
        for (const Ball& ball : heaps[size_t(quarter.x + 2 * quarter.y)]) {
            const Vec2 off = (p - ball.Middle) / ball.Radius;
            const float bulge = 1 - glm::dot(off, off);
            if (bulge <= 0) continue;
            const float depth = std::sqrt(bulge) * ball.Radius;
            thick += depth;
            normal += Vec3(off, std::sqrt(bulge)) * depth * depth;
            if (depth > front) {
                front = depth;
                best = Vec3(off, std::sqrt(bulge));
            }
        }
        // No ball here: leave before normalizing a zero vector. 0.5 in red and green stands for no
        // tilt.
        if (thick <= 0) return Vec4(0.5f, 0.5f, 0, 0);
        // The sum, weighted by squared depth, melts the balls together; adding the foremost ball's
        // own direction brings their creases back.
        normal = glm::normalize(glm::normalize(normal) + best * 0.8f);
        const float alpha = SmoothStep(0, 1, thick / 0.07f) * SmoothStep(0, 1, (p.y - Floor + 0.02f) / 0.07f);
        return Vec4(Vec2(normal) * 0.5f + 0.5f, (p.y - Floor) / 0.6f, alpha);
    });
    return engine::Texture::Create({.Width = Size, .Height = Size}, std::as_bytes(std::span(pixels)));
}

std::shared_ptr<game::CloudPicture> DriftingClouds() {
    constexpr int Size = 256;
    const auto endless = [](Vec2 at, float cells, float off) {  // the noise repeats after 256
        const auto sample = [&](Vec2 p) { return Billows(p * cells + off); };
        // From 0.7 on, the noise fades into the same noise one picture earlier. At 1 it is wholly
        // sample(at - 1), which is what the opposite edge shows, so the repeating texture has no
        // seam.
        const Vec2 share = glm::smoothstep(Vec2(0.7f), Vec2(1), at);
        return engine::Lerp(engine::Lerp(sample(at), sample(at - Vec2(1, 0)), share.x),
                            engine::Lerp(sample(at - Vec2(0, 1)), sample(at - 1.f), share.x), share.y);
    };
    std::vector<std::array<uint8_t, 4>> pixels(Size * Size);
    Paint(Size, pixels, [&](Vec2 at) { return Vec4(endless(at, 5, 40), endless(at, 6, 90), endless(at, 3, 140), 1); });
    const auto clouds = std::make_shared<game::CloudPicture>();
    clouds->Size = Size;
    clouds->Texture = engine::Texture::Create({.Width = Size, .Height = Size, .Wrap = engine::TextureWrap::Repeat},
                                              std::as_bytes(std::span(pixels)));
    const auto* bytes = pixels.front().data();
    // The picture keeps its own copy of the bytes, 256 * 256 * 4 of them, because `pixels` ends
    // with this function.
    clouds->Pixels.assign(bytes, bytes + pixels.size() * 4);
    return clouds;
}

}  // namespace content
