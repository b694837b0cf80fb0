#include "content/city/NoiseTextures.h"

#include "engine/core/Maths.h"
#include "engine/jobs/Jobs.h"

#include <algorithm>
#include <cmath>

namespace content {

namespace {

using engine::Vec2;

uint8_t Byte(float share) { return uint8_t(std::clamp(share, 0.f, 1.f) * 255 + 0.5f); }

/// Soft noise, 0..1, that repeats after `period` cells.
float Repeating(Vec2 at, int period) {
    const Vec2 cell = glm::floor(at);
    Vec2 t = at - cell;
    t = t * t * t * (t * (t * 6.f - 15.f) + 10.f);
    const auto corner = [&](int x, int y) {
        const auto wrap = [period](int i) { return uint32_t(((i % period) + period) % period); };
        uint32_t n = wrap(int(cell.x) + x) * 374761393u + wrap(int(cell.y) + y) * 668265263u;
        n = (n ^ (n >> 13)) * 1274126177u;
        return float((n ^ (n >> 16)) & 0xFFFFFF) / float(0x1000000);
    };
    return engine::Lerp(engine::Lerp(corner(0, 0), corner(1, 0), t.x), engine::Lerp(corner(0, 1), corner(1, 1), t.x),
                        t.y);
}

/// Octaves of it over a square of side 1.
float Billows(Vec2 at, int period, int octaves) {
    float sum = 0, weight = 0.5f, total = 0;
    for (int i = 0; i < octaves; ++i, weight *= 0.52f, period *= 2) {
        sum += weight * Repeating(at * float(period), period);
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
            to[0] = Byte(value.x);
            to[1] = Byte(value.y);
            to[2] = 0;
        }
    }).Complete();
    return picture;
}

}  // namespace

engine::Picture CloudNoise() {
    constexpr int Size = 1024;
    return Make(Size, [](int x, int y) {
        const Vec2 at = (Vec2(x, y) + 0.5f) / float(Size);
        const Vec2 drift(Billows(at, 4, 3) - 0.5f, Billows(at + Vec2(0.37f, 0.61f), 4, 3) - 0.5f);
        const float edges = 1 - std::fabs(2 * Billows(at + Vec2(0.5f, 0.2f), 10, 4) - 1);
        return Vec2(Billows(at + drift * 0.10f, 4, 7) * 0.86f + edges * 0.14f, edges);
    });
}

engine::Picture WaveSlopes() {
    constexpr int Size = 256;
    const auto height = [](int x, int y) {
        return Billows((Vec2((x + Size) % Size, (y + Size) % Size) + 0.5f) / float(Size), 6, 4);
    };
    return Make(Size, [&](int x, int y) {
        return 0.5f + 5.f * Vec2(height(x + 1, y) - height(x - 1, y), height(x, y + 1) - height(x, y - 1));
    });
}

}  // namespace content
