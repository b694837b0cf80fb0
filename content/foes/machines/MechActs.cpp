// The mech: a bird with a hammer. Machines announce themselves: a part stops, another one begins to turn.
#include "content/figures/Shaping.h"
#include "content/foes/Acts.h"

#include <cmath>

namespace content::foes::mech {

void Stand(Puppet& p, float seconds, float weight) {
    constexpr float Around = 2 * engine::Pi;
    p.Add("body", MoveY, -0.22f + 0.02f * std::sin(seconds * 5 * Around / Looks) * weight);
    p.Add("arm left", TurnX, 8);
    p.Add("forearm left", TurnX, -20);
    p.Add("arm right", TurnX, 4);
    // It looks like a bird: jerks, then stands still.
    constexpr float Jerks = 8;
    const float looks = seconds * Jerks / Looks, look = std::floor(looks), since = looks - look;
    const auto at = [](float n) { return 9 * std::sin(n * 3 * Around / Jerks); };
    p.Add("turret", TurnY, (at(look - 1) + (at(look) - at(look - 1)) * Rising(0, 0.12f, since)) * weight);
    p.Add("turret", TurnZ, 3 * std::sin(look * 2 * Around / Jerks) * weight);
    p.Feet[0].Off.x -= 0.14f;
    p.Feet[1].Off.x += 0.14f;
}

void Walk(Puppet& p, float steps, float weight) {
    const int swings = int(std::floor(steps)) % 2;
    const float t = steps - std::floor(steps), half = Stride / 4 * weight, sign = swings == 0 ? 1.f : -1.f;
    Puppet::Foot& foot = p.Feet[size_t(swings)];
    foot.Off.z += engine::LerpUnclamped(-half, half, Rising(0.05f, 0.9f, t));
    foot.Off.y += 0.7f * weight * std::sin(3.14f * std::pow(t, 0.8f));
    foot.Pitch += 40 * weight * std::sin(3.14f * t) * (1 - t);
    p.Feet[size_t(1 - swings)].Off.z += engine::LerpUnclamped(half, -half, t);
    const float drops = std::exp(-4.5f * t) * std::cos(10 * t) * weight;
    p.Add("body", MoveX, sign * 0.14f * std::sin(t * 3.14f) * weight);
    p.Add("body", MoveY, -0.14f * drops);
    p.Add("body", TurnZ, -sign * 4 * std::sin(t * 3.14f) * weight);
    p.Add("turret", TurnX, -5 * drops);  // its head stays where it was
    p.Add("arm left", TurnX, -12 * std::cos(t * 3.14f) * sign * weight);
}

/// It sinks onto its claws, barrels run up, light in the bores; then fire, and the gun climbs.
const Motion& Burst() {
    // clang-format off
    static const Motion motion({{0}, {10}, {20}, {24}, {62}, {80}, {92}}, {
        {"body", MoveY,        {0, -0.42f, -0.46f, -0.44f, -0.44f, -0.5f, 0}},
        {"body", TurnY,        {0, -10, -12, -12, -12, -6, 0}},
        {"turret", TurnX,      {0, 6, 8, 2, -3, 16, 0}},
        {"arm right", TurnX,   {0, -12, -6, -8, -14, 20, 0}},
        {"gun right", TurnX,   {0, 6, 0, 2, 8, 30, 0}},
        {"barrels", TurnZ,     {0, 200, 900, 1500, 7000, 7900, 8000}},
        {"arm left", TurnX,    {0, -30, -34, -30, -30, 0, 0}},
    });
    return motion;
}

/// It kneels, the pods tilt up, one bore after the other lights up.
const Motion& Missile() {
    static const Motion motion({{0}, {12}, {20}, Hits(22), {26}, {40}, {54}}, {
        {"body", MoveY,     {0, -0.6f, -0.66f, -0.8f, -0.84f, -0.5f, 0}},
        {"turret", TurnX,   {0, -16, -20, -4, 0, -4, 0}},
        {"pod*", TurnX,     {0, -26, -30, -16, -18, -10, 0}},
        {"arm*", TurnZ,     {0, 16, 20, 24, 20, 6, 0}},
    });
    return motion;
}

/// The anvil rises beside its head, the other side sinks; then the whole machine falls after it.
const Motion& Punch() {
    static const Motion motion({{0}, {9}, {20}, Hits(26), {29}, {50}, {72}}, {
        {"body", MoveY,         {0, -0.55f, -0.05f, -0.72f, -0.76f, -0.7f, 0}},
        {"body", MoveZ,         {0, -0.1f, -0.45f, 0.8f, 0.8f, 0.65f, 0}},
        {"body", TurnY,         {0, -8, -14, 20, 24, 18, 0}},
        {"body", TurnZ,         {0, 4, -10, 6, 6, 4, 0}},
        {"turret", TurnY,       {0, -10, -18, 24, 28, 20, 0}},
        {"turret", TurnX,       {0, 8, -18, 26, 28, 24, 0}},
        {"turret", TurnZ,       {0, 8, -14, 6, 6, 4, 0}},
        {"arm left", TurnX,     {0, 10, -16, -70, -66, -50, 0}},
        {"arm left", TurnZ,     {0, -30, -124, 0, 4, 4, 0}},
        {"forearm left", TurnX, {0, -40, -44, 14, 16, 10, 0}},
        {"arm right", TurnX,    {0, 10, -20, 40, 36, 20, 0}},
        {"arm right", TurnZ,    {0, 0, 24, 30, 30, 10, 0}},
    });
    return motion;
}

const Motion& FlinchRight() {
    static const Motion motion({{0}, {2}, {5}, {9}, {18}}, {
        {"turret", TurnY, {0, 24, 10, 16, 0}},
        {"turret", TurnX, {0, -16, -6, -10, 0}},
        {"turret", TurnZ, {0, 9, -4, 3, 0}},
        {"body", MoveZ,   {0, -0.2f, -0.16f, -0.1f, 0}},
        {"arm*", TurnZ,   {0, 20, 8, 10, 0}},
    });
    return motion;
}

const Motion& FlinchLeft() {
    static const Motion motion({{0}, {2}, {5}, {9}, {18}}, {
        {"turret", TurnY, {0, -26, -12, -15, 0}},
        {"turret", TurnX, {0, -10, -2, -6, 0}},
        {"turret", TurnZ, {0, -11, 5, -3, 0}},
        {"body", MoveX,   {0, 0.16f, 0.12f, 0.06f, 0}},
        {"arm*", TurnZ,   {0, 14, 22, 8, 0}},
    });
    return motion;
}

const Motion& Bow() {
    static const Motion motion({{0}, {2}, {6}, {10}, {20}}, {
        {"turret", TurnX, {0, 26, 14, 18, 0}},
        {"body", MoveY,   {0, -0.3f, -0.36f, -0.16f, 0}},
        {"arm*", TurnX,   {0, -18, -26, -10, 0}},
    });
    return motion;
}

/// A leg gives, it catches itself on its fist, and everything that it has left goes up.
const Motion& Dies() {
    static const Motion motion({{0}, {3}, Hits(14), {20}, {34}, {44}}, {
        {"body", MoveY,        {0, 0.1f, -1.3f, -1.2f, -1.3f, -1.3f}},
        {"body", TurnZ,        {0, -6, 22, 18, 20, 20}},
        {"body", TurnX,        {0, -6, 16, 12, 14, 14}},
        {"turret", TurnX,      {0, -20, 24, 16, -14, -26}},
        {"turret", TurnY,      {0, 30, -10, -20, 60, 140}},
        {"arm left", TurnX,    {0, -30, -40, -40, -40, -40}},
        {"arm right", TurnZ,   {0, 40, 30, 10, 60, 70}},
    });
    // clang-format on
    return motion;
}

}  // namespace content::foes::mech
