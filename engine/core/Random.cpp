/*
 * Makes random values from one 64-bit state, which steps by a fixed amount and is scrambled into
 * 32 bits. Floats, ranges, directions and rotations are shaped from those bits, so a method that
 * takes more or fewer draws than before shifts all that follows in the stream. The noise at the
 * end uses the scrambling but no state: equal coordinates give equal heights.
 */
#include "engine/core/Random.h"

#include <algorithm>
#include <cmath>

namespace engine {

/// Neighbouring inputs give unrelated outputs.
static uint64_t Scrambled(uint64_t x) {
    x = (x ^ x >> 30) * 0xBF58476D1CE4E5B9u;
    x = (x ^ x >> 27) * 0x94D049BB133111EBu;
    return x ^ x >> 31;
}

RandomSource::RandomSource(uint64_t seed) : _state(Scrambled(seed + 0x9E3779B97F4A7C15u)) {}

uint32_t RandomSource::Bits() {
    _state += 0x9E3779B97F4A7C15u;
    return uint32_t(Scrambled(_state) >> 32);
}

float RandomSource::Value() {
    constexpr uint32_t Largest = (1u << 24) - 1;  // what a float holds exactly
    // Divided by the largest value, not by 2^24, so that 1 can come up.
    return float(Bits() >> 8) / float(Largest);
}
double RandomSource::Share() { return Bits() * 0x1p-32; }

float RandomSource::Range(float min, float max) { return Lerp(min, max, Value()); }

int RandomSource::Range(int min, int end) {
    if (end <= min) return min;
    const uint64_t count = uint64_t(int64_t(end) - min);
    // Scales the bits to the count without a division: with 6 values, 0x80000000 gives 3. The
    // product fits 64 bits even for the full range of int.
    return int(min + int64_t(Bits() * count >> 32));
}

bool RandomSource::Chance(float probability) { return Share() < probability; }

Vec3 RandomSource::Direction() {
    // Equal slices of z cover equal areas of the sphere, so an even z spreads the directions
    // evenly.
    const float z = Range(-1.f, 1.f), turn = float(Share()) * 2 * Pi;
    const float across = std::sqrt(std::max(0.f, 1 - z * z));
    return {across * std::cos(turn), across * std::sin(turn), z};
}
Vec3 RandomSource::InSphere() {
    const Vec3 direction = Direction();
    // The cube root makes up for the growing volume: an eighth of the points lie within half the
    // radius.
    return direction * std::cbrt(Value());
}
Vec2 RandomSource::InDisc() {
    const float turn = float(Share()) * 2 * Pi, distance = std::sqrt(Value());
    return Vec2(std::cos(turn), std::sin(turn)) * distance;
}
Quat RandomSource::Rotation() {
    const float share = Value(), a = float(Share()) * 2 * Pi, b = float(Share()) * 2 * Pi;
    const float first = std::sqrt(1 - share), second = std::sqrt(share);
    return {second * std::cos(b), first * std::sin(a), first * std::cos(a), second * std::sin(b)};
}

RandomSource& Random::Shared() {
    static RandomSource source(1);
    return source;
}

// ---- noise ----

/// How much the slope that belongs to a grid point lifts a point at this distance from it.
static float Lift(int x, int y, Vec2 distance) {
    constexpr float Diagonal = 0.70710678f;
    constexpr Vec2 Slopes[8]{{1, 0},
                             {-1, 0},
                             {0, 1},
                             {0, -1},
                             {Diagonal, Diagonal},
                             {-Diagonal, Diagonal},
                             {Diagonal, -Diagonal},
                             {-Diagonal, -Diagonal}};
    // The grid wraps at 256, so -1 counts as 255.
    return glm::dot(Slopes[Scrambled(uint64_t(x & 255) << 8 | uint64_t(y & 255)) & 7], distance);
}

float PerlinNoise(float x, float y) {
    const float left = std::floor(x), bottom = std::floor(y);
    // Shortened before the conversion, so that far coordinates still fit an int.
    const int column = ToInt(std::fmod(left, 256)), row = ToInt(std::fmod(bottom, 256));
    const float u = x - left, v = y - bottom;
    auto eased = [](float t) { return t * t * t * (t * (t * 6 - 15) + 10); };
    const float below = Lerp(Lift(column, row, {u, v}), Lift(column + 1, row, {u - 1, v}), eased(u));
    const float above = Lerp(Lift(column, row + 1, {u, v - 1}), Lift(column + 1, row + 1, {u - 1, v - 1}), eased(u));
    constexpr float Highest = 0.70710678f;
    // At whole coordinates the lift is 0, which gives 0.5. In the middle of a cell four slopes can
    // agree on `Highest`, which gives 1.
    return Clamp01(0.5f + Lerp(below, above, eased(v)) / (2 * Highest));
}

}  // namespace engine
