/*
 * Computes a picture of 1024 by 512 pixels with eight tiles, each showing another heap of balls.
 * For each tile, Heap scatters the balls, Pile melts them into a field of heights and densities,
 * and Carve turns that field into the four channels of its tile. The tiles depend on nothing but
 * their number and write to separate pixels, so they run as parallel jobs without a lock.
 */
#include "content/effects/Relief.h"

#include "engine/core/Byte.h"
#include "engine/core/Random.h"
#include "engine/jobs/Jobs.h"

#include <algorithm>
#include <cmath>

namespace content {

using namespace engine;

namespace {

constexpr int Side = 256, Columns = 4, Rows = 2;

// In units of a tile that reaches from -1 to 1; Height is that of the centre.
struct Ball {
    Vec2 Place;
    float Height, Radius;
};

/// A large ball, a ring of others around it and small ones on top.
std::vector<Ball> Heap(RandomSource& random) {
    std::vector<Ball> balls{{{0, 0}, 0, 0.5f}};
    const auto around = [](float angle, float away) { return Vec2(std::cos(angle), std::sin(angle)) * away; };
    for (int i = 0; i < 11; ++i) {
        // The second limit keeps the ball within 0.84 of the middle: at 0.5 away its radius is at
        // most 0.34.
        const float away = random.Range(0.3f, 0.5f), radius = std::min(random.Range(0.2f, 0.36f), 0.84f - away);
        balls.push_back(
            {around((float(i) + random.Value() * 0.7f) * 2 * Pi / 11, away), random.Range(0.f, 0.25f), radius});
    }
    for (int i = 0; i < 9; ++i)
        balls.push_back(
            {around(random.Range(0.f, 2 * Pi), random.Range(0.f, 0.36f)), 0.32f, random.Range(0.14f, 0.24f)});
    return balls;
}

/// 0..1, in three sizes.
float Ragged(Vec2 at, float seed) {
    // The weights add up to 1. The different offsets in y keep the three sizes from sampling the
    // same stretch of noise.
    return PerlinNoise(at.x * 5 + seed, at.y * 5 + 40) * 0.5f + PerlinNoise(at.x * 11 + seed, at.y * 11 + 80) * 0.3f +
           PerlinNoise(at.x * 23 + seed, at.y * 23 + 120) * 0.2f;
}

struct Cloud {
    // Densities copies Heights to get its size, so Heights must be declared first.
    std::vector<float> Heights = std::vector<float>(Side * Side), Densities = Heights;

    float At(float x, float y) const {
        // Beyond the edge the nearest pixel counts, so slopes and hollows never read from another
        // row.
        const auto clamped = [](float v) { return std::clamp(int(v), 0, Side - 1); };
        return Heights[size_t(clamped(y) * Side + clamped(x))];
    }
};

Cloud Pile(int tile) {
    constexpr float Merging = 14;  // how closely the balls keep their own form
    // Seeded by the tile alone, so it does not matter which job runs first.
    RandomSource random{uint64_t(tile) + 11};
    const std::vector<Ball> balls = Heap(random);
    const float seed = float(tile) * 31;
    Cloud cloud;
    for (int i = 0; i < Side * Side; ++i) {
        // Takes the middle of the pixel: the first column lies at -0.996, the last at 0.996.
        Vec2 at = (Vec2(i % Side, i / Side) + 0.5f) * (2.f / Side) - 1.f;
        // Bends the outlines by about 0.1 at most. With the 0.84 from Heap, the balls end near
        // 0.94 and leave the tile's border empty.
        at += Vec2(Ragged(at + 9.f, seed) - 0.5f, Ragged(at + 29.f, seed) - 0.5f) * 0.2f;
        float sum = 0, thickness = 0;
        for (const Ball& ball : balls) {
            const float square = ball.Radius * ball.Radius - glm::dot(at - ball.Place, at - ball.Place);
            if (square <= 0) continue;
            const float half = std::sqrt(square);
            // A soft maximum: a single top at 0.5 gives 0.5 after the logarithm below, while two
            // at 0.5 give 0.55, so balls flow together where they meet. A larger Merging leaves
            // sharper creases.
            sum += std::exp(Merging * (ball.Height + half));
            thickness = std::max(thickness, half * 2);
        }
        const float ragged = Ragged(at * 1.3f, seed);
        cloud.Heights[size_t(i)] = (sum > 0 ? std::log(sum + 1) / Merging : 0) + 0.05f * ragged;
        cloud.Densities[size_t(i)] = thickness * (0.6f + 0.75f * ragged);
    }
    return cloud;
}

void Carve(const Cloud& cloud, int tile, std::vector<uint8_t>& pixels) {
    for (int y = 0; y < Side; ++y)
        for (int x = 0; x < Side; ++x) {
            const float fx = float(x), fy = float(y), here = cloud.At(fx, fy);
            // The samples are 4 pixels apart, which is 8 / Side in tile units, so the factor makes
            // a true slope. A z of 0.8 instead of 1 steepens it a little.
            const Vec3 normal = Normalised(Vec3((cloud.At(fx - 2, fy) - cloud.At(fx + 2, fy)) * Side / 8,
                                                (cloud.At(fx, fy - 2) - cloud.At(fx, fy + 2)) * Side / 8, 0.8f));
            float hollow = 0;
            for (int i = 0; i < 8; ++i) {
                const float angle = float(i) * Pi / 4;
                // Counts just what rises above this pixel, 14 pixels away in eight directions. If
                // all eight are 0.1 higher, the sum is 0.8 and blue becomes 0.56.
                hollow += std::max(0.f, cloud.At(fx + std::cos(angle) * 14, fy + std::sin(angle) * 14) - here);
            }
            // y runs against the rows of the picture: tile 0 starts in row 511 at column 0, tile 5
            // in row 255 at column 256.
            const int row = Side * Rows - 1 - tile / Columns * Side - y, column = tile % Columns * Side + x;
            uint8_t* const to = &pixels[size_t(row * Side * Columns + column) * 4];
            to[0] = ToByte(normal.x * 0.5f + 0.5f);
            to[1] = ToByte(normal.y * 0.5f + 0.5f);
            to[2] = ToByte(1 - hollow * 0.55f);
            to[3] = ToByte(cloud.Densities[size_t(y * Side + x)]);
        }
}

}  // namespace

Picture MakeRelief() {
    Picture picture{Side * Columns, Side * Rows,
                    std::vector<uint8_t>(size_t(Side * Columns) * size_t(Side * Rows) * 4)};
    // Complete has to come before the return, since the jobs write into the local picture.
    ParallelFor(Columns * Rows, 1, [&](int tile) { Carve(Pile(tile), tile, picture.Pixels); }).Complete();
    return picture;
}

}  // namespace content
