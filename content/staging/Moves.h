#pragma once
// Values that go from goal to goal, as a function of time: a scene can be played, held and wound back.
#include "engine/core/Maths.h"

#include <cmath>
#include <functional>
#include <vector>

namespace content::staging {

using engine::Color, engine::Pose, engine::Quat, engine::Vec2, engine::Vec3;

/// A place that may move with the time of the scene.
using Point = std::function<Vec3(float t)>;
inline Point Fixed(Vec3 place) {
    return [place](float) { return place; };
}

/// Muscles neither start nor stop at once.
inline float Eased(float t) {
    t = engine::Clamp01(t);
    return t * t * t * (10 + t * (6 * t - 15));
}

inline float Mix(float a, float b, float t) { return a + (b - a) * t; }
inline Vec3 Mix(Vec3 a, Vec3 b, float t) { return a + (b - a) * t; }
inline Color Mix(Color a, Color b, float t) { return a * (1 - t) + b * t; }

/// Moves lie in the order of time, in whatever order a script tells them.
template <class T>
void Insert(std::vector<T>& moves, T move) {
    auto place = moves.end();
    while (place != moves.begin() && (place - 1)->At > move.At) --place;
    moves.insert(place, std::move(move));
}

/// A later move takes over softly from one that is still under way.
template <class T>
struct Moves {
    struct Move {
        float At, Takes;
        T To;
    };
    T First{};
    std::vector<Move> All;

    Moves() = default;
    explicit Moves(T first) : First(first) {}

    void Add(float at, float takes, T to) { Insert(All, Move{at, std::max(takes, 0.001f), to}); }
    T operator()(float t) const {
        T value = First;
        for (const Move& move : All)
            if (t > move.At) value = Mix(value, move.To, Eased((t - move.At) / move.Takes));
        return value;
    }
};

/// 0..1, the same for the same moment.
inline float Chance(int number, int salt = 0) {
    const float x = std::sin(float(number) * 12.9898f + float(salt) * 78.233f) * 43758.547f;
    return x - std::floor(x);
}

}  // namespace content::staging
