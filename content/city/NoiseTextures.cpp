/*
 * Computes two square pictures from layered noise that repeats at their edges. Each function hands
 * Make a rule for one pixel; Make runs it over the rows in parallel jobs, so a rule may only read
 * what it shares.
 */
#include "content/city/NoiseTextures.h"

#include "content/Scatter.h"
#include "engine/core/Byte.h"
#include "engine/jobs/Jobs.h"

#include <algorithm>
#include <cmath>

namespace content {

namespace {

using engine::Vec2;

/// Octaves of noise over a square of side 1.
float Billows(Vec2 at, int period, int octaves) {
    float sum = 0, weight = 0.5f, total = 0;
    // Doubling a whole period keeps every octave repeating over the square, so the edges meet.
    // Dividing by the summed weights, 0.8952 for three octaves, keeps the result within the range
    // of Noise; at least one octave is needed.
    for (int i = 0; i < octaves; ++i, weight *= 0.52f, period *= 2) {
        sum += weight * Noise(at * float(period), period);
        total += weight;
    }
    return sum / total;
}

/// `pixel` gives red and green by column and row; rows go up.
template <class Pixel>
engine::Picture Make(int size, Pixel pixel) {
    engine::Picture picture{size, size, std::vector<uint8_t>(size_t(size) * size_t(size) * 4, 255)};
    engine::ParallelFor(size, 8, [&](int y) {
        for (int x = 0; x < size; ++x) {
            const Vec2 value = pixel(x, y);
            uint8_t* to = &picture.Pixels[size_t((size - 1 - y) * size + x) * 4];
            to[0] = engine::ToByte(value.x);
            to[1] = engine::ToByte(value.y);
            to[2] = 0;
        }
    }).Complete();
    // The jobs write into this local picture, so they must be complete before it is returned.
    return picture;
}

}  // namespace

engine::Picture CloudNoise() {
    constexpr int Size = 1024;
    return Make(Size, [](int x, int y) {
        const Vec2 at = (Vec2(x, y) + 0.5f) / float(Size);
        const Vec2 drift(Billows(at, 4, 3) - 0.5f, Billows(at + Vec2(0.37f, 0.61f), 4, 3) - 0.5f);
        // Highest, at 1, where the billows are 0.5, and 0 where they are 0 or 1.
        const float edges = 1 - std::fabs(2 * Billows(at + Vec2(0.5f, 0.2f), 10, 4) - 1);
        return Vec2(Billows(at + drift * 0.10f, 4, 7) * 0.86f + edges * 0.14f, edges);
    });
}

engine::Picture WaveSlopes() {
    constexpr int Size = 256;
    const auto height = [](int x, int y) {
        // Wraps the neighbours, -1 to 255 and 256 to 0, so slopes match across the edge.
        return Billows((Vec2((x + Size) % Size, (y + Size) % Size) + 0.5f) / float(Size), 6, 4);
    };
    return Make(Size, [&](int x, int y) {
        // Level water is 0.5; a difference of 0.02 between the neighbours becomes 0.6.
        return 0.5f + 5.f * Vec2(height(x + 1, y) - height(x - 1, y), height(x, y + 1) - height(x, y - 1));
    });
}

}  // namespace content
