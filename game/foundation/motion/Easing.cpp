/*
 * Turns easing formulas into curves, once, and answers requests from that table. `GetCurve` picks
 * the curve by the number of its `EaseType`, and `Evaluate` reads it at a clamped time. What comes
 * out between two samples is therefore the curve's value, not the formula's.
 */
#include "game/foundation/motion/Easing.h"

#include "engine/core/Maths.h"

#include <array>
#include <cmath>

namespace game {

namespace {

constexpr int Samples = 32;
constexpr float Overshoot = 1.70158f, LongOvershoot = 2.5949094f;

float Squared(float t) { return t * t; }
float Cubed(float t) { return t * t * t; }

// Dips below 0 before it rises: at 0.5 it gives about -0.088. `OutBack` mirrors it and so passes 1
// by as much.
float InBack(float t) { return t * t * ((Overshoot + 1) * t - Overshoot); }
float OutBack(float t) { return 1 - InBack(1 - t); }
float InOutBack(float t) {
    const float k = 2 * t, u = k - 2;
    // The two halves meet at 0.5: there k is 1 and u is -1, and both formulas give 0.5.
    if (t < 0.5f) return k * k * ((LongOvershoot + 1) * k - LongOvershoot) / 2;
    return (u * u * ((LongOvershoot + 1) * u + LongOvershoot) + 2) / 2;
}

float Swing(float t) { return std::sin(5 * Pi * t); }
// The ends are returned as they are, because the formula would give about -0.001 at 0;
// `OutElastic` would likewise end at about 1.001.
float InElastic(float t) { return t == 0 || t == 1 ? t : -std::exp2(10 * (t - 1)) * Swing(t - 1.1f); }
float OutElastic(float t) { return t == 0 || t == 1 ? t : std::exp2(-10 * t) * Swing(t - 0.1f) + 1; }
float InOutElastic(float t) {
    if (t == 0 || t == 1) return t;
    const float k = 2 * t, swing = Swing(k - 1.1f) / 2;
    return k < 1 ? -std::exp2(10 * (k - 1)) * swing : std::exp2(-10 * (k - 1)) * swing + 1;
}

/// Falls to the ground at 1 / 2.75 and bounces three times, lower each time.
float BounceOut(float t) {
    // `Fall` is `Unit` squared, so the first fall reaches exactly 1 at 1 / 2.75. Each later arc is
    // centred between two landings, and its offset brings it back to 1 at both: 0.25 + 0.75, then
    // 0.0625 + 0.9375. Changing one number alone tears the arcs apart.
    constexpr float Fall = 7.5625f, Unit = 2.75f;
    if (t < 1 / Unit) return Fall * t * t;
    if (t < 2 / Unit) return Fall * Squared(t - 1.5f / Unit) + 0.75f;
    if (t < 2.5f / Unit) return Fall * Squared(t - 2.25f / Unit) + 0.9375f;
    return Fall * Squared(t - 2.625f / Unit) + 0.984375f;
}
float BounceIn(float t) { return 1 - BounceOut(1 - t); }

Curve BakeCurve(float (*way)(float)) {
    std::vector<Curve::Key> keys;
    // Both ends are included, which makes 33 keys.
    for (int i = 0; i <= Samples; ++i) {
        const float t = float(i) / Samples;
        keys.push_back({t, way(t), 0, 0});
    }
    return Curve(std::move(keys));
}

}  // namespace

const Curve& Easing::GetCurve(EaseType type) {
    // Built at the first call and kept until the program ends, so the references handed out stay
    // valid.
    static const std::array curves{
        // in the order of `EaseType`
        Curve::Linear(0, 0, 1, 1),
        BakeCurve(Squared),
        BakeCurve([](float t) { return 1 - Squared(1 - t); }),
        BakeCurve([](float t) { return t < 0.5f ? 2 * Squared(t) : 1 - Squared(2 - 2 * t) / 2; }),
        BakeCurve(Cubed),
        BakeCurve([](float t) { return 1 - Cubed(1 - t); }),
        BakeCurve([](float t) { return t < 0.5f ? 4 * Cubed(t) : 1 - Cubed(2 - 2 * t) / 2; }),
        BakeCurve(InBack),
        BakeCurve(OutBack),
        BakeCurve(InOutBack),
        BakeCurve(InElastic),
        BakeCurve(OutElastic),
        BakeCurve(InOutElastic),
        BakeCurve(BounceIn),
        BakeCurve(BounceOut),
        BakeCurve([](float t) { return t < 0.5f ? BounceIn(2 * t) / 2 : BounceOut(2 * t - 1) / 2 + 0.5f; }),
    };
    // A negative value becomes a huge index here and, like one past the end, gets the linear
    // curve.
    const size_t index = size_t(type);
    return curves[index < curves.size() ? index : size_t(EaseType::Linear)];
}

// Only the time is clamped: the back and elastic ways still leave 0..1 in between.
float Easing::Evaluate(EaseType type, float t) { return GetCurve(type).At(Clamp01(t)); }

}  // namespace game
