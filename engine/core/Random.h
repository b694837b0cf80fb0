#pragma once
#include "engine/core/Maths.h"

#include <span>
#include <utility>

namespace engine {

/// A stream of random numbers of its own: equal seeds give equal streams. Copying it copies its place in the stream.
class RandomSource {
public:
    explicit RandomSource(uint64_t seed);

    uint32_t Bits();                    ///< 32 of them.
    float Value();                      ///< 0..1, both included.
    double Share();                     ///< 0..1 without 1.
    float Range(float min, float max);  ///< Both ends included.
    int Range(int min, int end);        ///< Without `end`; `min` when nothing lies between.
    bool Chance(float probability);

    Vec3 Direction();  ///< On the unit sphere.
    Vec3 InSphere();   ///< In the unit sphere, evenly spread.
    Vec2 InDisc();
    Quat Rotation();

    template <class T>
    void Shuffle(std::span<T> list) {
        for (size_t i = list.size(); i > 1; --i) std::swap(list[i - 1], list[size_t(Range(0, int(i)))]);
    }

private:
    uint64_t _state;
};

/// The random source that everything shares which needs none of its own.
class Random {
public:
    static RandomSource& Shared();
    static void Seed(uint64_t seed) { Shared() = RandomSource(seed); }

    static float Value() { return Shared().Value(); }
    static float Range(float min, float max) { return Shared().Range(min, max); }
    static float Range(Vec2 range) { return Shared().Range(range.x, range.y); }
    static int Range(int min, int end) { return Shared().Range(min, end); }
    static bool Chance(float probability) { return Shared().Chance(probability); }
    static Vec3 Direction() { return Shared().Direction(); }
    static Vec3 InSphere() { return Shared().InSphere(); }
    static Vec2 InDisc() { return Shared().InDisc(); }
    static Quat Rotation() { return Shared().Rotation(); }
    template <class List>
    static void Shuffle(List& list) {
        Shared().Shuffle(std::span(list));
    }
};

/// Smooth hills and valleys, 0..1, about 0.5 at whole coordinates. It repeats after 256.
float PerlinNoise(float x, float y = 0);

}  // namespace engine
