// The infant: 80 m of porcelain on all fours. It plays; that is the horror of it. What it lifts takes two seconds to
// come up and half a second to come down.
#include "content/figures/Shaping.h"
#include "content/foes/Acts.h"

#include <cmath>
#include <utility>

namespace content::foes::infant {

void Crawl(Puppet& p, float seconds, float steps, float weight) {
    constexpr float Breaths = 2 * engine::Pi / Breath;
    const float breath = std::sin(seconds * Breaths), late = std::sin(seconds * Breaths - 0.8f);
    p.Add("chest", TurnX, -1.2f * breath);
    p.Add("head", TurnX, 2 * late);
    p.Add("jaw", TurnX, 3 + 3 * late);
    // A curious child: its head tilts, stays so, and tilts back. The key goes on turning.
    const float look = std::floor(seconds * 0.4f), since = seconds * 0.4f - look;
    const auto at = [](float n) { return 13 * std::sin(n * engine::Pi * 2 / 3 + 0.6f); };
    p.Add("head", TurnZ, at(look - 1) + (at(look) - at(look - 1)) * Rising(0, 0.3f, since));
    p.Add("key", TurnY, std::floor(seconds * 2) * 24 + 24 * Rising(0, 0.4f, seconds * 2 - std::floor(seconds * 2)));
    const int swings = int(std::floor(steps)) % 2;
    const float t = steps - std::floor(steps), sign = swings == 0 ? 1.f : -1.f;
    const char* const hand[] = {"arm left", "arm right"};
    const char* const lower[] = {"forearm left", "forearm right"};
    const char* const leg[] = {"thigh left", "thigh right"};
    const float reaches = engine::LerpUnclamped(9, -20, Rising(0.1f, 0.95f, t)),
                lifts = std::sin(3.14f * std::pow(t, 0.7f));
    p.Add(hand[swings], TurnX, (reaches - 16 * lifts) * weight);
    p.Add(lower[swings], TurnX, -20 * lifts * weight);
    p.Add(hand[1 - swings], TurnX, engine::LerpUnclamped(-20, 9, t) * weight);
    p.Add(leg[1 - swings], TurnX, (engine::LerpUnclamped(7, -9, t) - 4 * lifts) * weight);
    p.Add(leg[swings], TurnX, engine::LerpUnclamped(-9, 7, t) * weight);
    p.Add("body", TurnZ, sign * 3.5f * lifts * weight);
    p.Add("chest", TurnZ, sign * 5 * lifts * weight);
    p.Add("chest", TurnY, -sign * 6 * std::cos(3.14f * t) * weight);
}

/// What the right side does, for the left one.
static std::vector<Motion::Row> ForLeft(std::vector<Motion::Row> rows) {
    constexpr std::pair<std::string_view, std::string_view> sides[] = {
        {"arm right", "arm left"}, {"forearm right", "forearm left"}, {"hand right", "hand left"}};
    for (Motion::Row& row : rows) {
        for (const auto& [right, left] : sides)
            if (row.Part == right) row.Part = left;
        if (row.On == TurnY || row.On == TurnZ || row.On == MoveX)
            for (float& value : row.Values) value = -value;
    }
    return rows;
}

/// His hand goes up beside his tilted head, hangs there, and comes down.
static Motion MakeSlam(bool left) {
    // clang-format off
    std::vector<Motion::Row> rows{
        {"body", TurnX,          {0, 2, -5, -6, 5, 4, 4, 0}},
        {"body", TurnZ,          {0, -2, 6, 7, -4, -3, -3, 0}},
        {"chest", TurnX,         {0, 5, -8, -10, 8, 5, 5, 0}},
        {"chest", TurnZ,         {0, -4, 12, 14, -8, -7, -6, 0}},
        {"head", TurnX,          {0, -6, 2, 6, 12, 8, 10, 0}},
        {"head", TurnZ,          {0, 8, 14, 18, -8, -6, 14, 0}},
        {"jaw", TurnX,           {0, 0, 14, 26, 4, 4, 18, 0}},
        {"arm right", TurnX,     {0, 8, -10, -16, -20, -18, -14, 0}},
        {"arm right", TurnZ,     {0, 10, 118, 128, 8, 6, 6, 0}},
        {"forearm right", TurnZ, {0, 0, 20, 26, 0, 0, 0, 0}},
        {"forearm right", TurnX, {0, -20, -16, -6, 6, 4, 4, 0}},
        {"hand right", TurnX,    {0, 20, 30, 10, 20, 22, 22, 0}},
    };
    // clang-format on
    return {{{0}, {18}, {46}, {62}, Hits(SlamHits), {82}, {126}, {156}}, left ? ForLeft(std::move(rows)) : rows};
}

const Motion& Slam(bool left) {
    static const Motion right = MakeSlam(false), other = MakeSlam(true);
    return left ? other : right;
}

/// He drums on the street and throws his whole weight into the last blow. Then he is out of breath, his head hangs low.
const Motion& Rage() {
    // clang-format off
    static const Motion motion({{0}, {20}, {42}, Hits(RageHits[0]), Hits(RageHits[1]), Hits(RageHits[2]), Hits(RageHits[3]),
                                {146}, Hits(RageEnds), {176}, {236}, {272}}, {
        {"body", TurnX,      {0, -3, -5, 3, 0, 3, 0, -8, 7, 8, 8, 0}},
        {"body", MoveY,      {0, 0, 3, -1, 0, -1, 0, 7, -6, -7, -7, 0}},
        {"chest", TurnX,     {0, -8, -12, 8, -2, 8, -2, -18, 16, 20, 21, 0}},
        {"chest", TurnZ,     {0, 4, 9, -9, 9, -9, 9, 0, 0, 0, 0, 0}},
        {"head", TurnX,      {0, -16, -22, 4, -8, 4, -8, -26, 8, 14, 12, 0}},
        {"head", TurnZ,      {0, 8, 12, -12, 12, -12, 12, 0, 0, 10, 14, 0}},
        {"jaw", TurnX,       {0, 26, 40, 18, 38, 18, 38, 46, 10, 28, 22, 0}},
        {"arm right", TurnX, {0, -8, -16, -20, -12, -20, -12, -16, -20, -18, -12, 0}},
        {"arm right", TurnZ, {0, 90, 126, 8, 112, 8, 112, 126, 8, 6, 6, 0}},
        {"arm left", TurnX,  {0, -8, -12, -12, -20, -12, -20, -16, -20, -18, -12, 0}},
        {"arm left", TurnZ,  {0, -60, -104, -112, -8, -112, -8, -126, -8, -6, -6, 0}},
        {"forearm right", TurnZ, {0, 10, 24, 0, 20, 0, 20, 26, 0, 0, 0, 0}},
        {"forearm left", TurnZ,  {0, -10, -20, -20, 0, -20, 0, -26, 0, 0, 0, 0}},
    });
    // clang-format on
    return motion;
}

const Motion& Flinch() {
    // clang-format off
    static const Motion motion({{0}, {4}, {12}, {26}}, {
        {"head", TurnY,  {0, -13, -9, 0}},
        {"head", TurnX,  {0, -9, -5, 0}},
        {"chest", TurnX, {0, -3, -2, 0}},
        {"jaw", TurnX,   {0, 16, 8, 0}},
    });
    return motion;
}

const Motion& Screams() {
    static const Motion motion({{0}, {8}, {24}, {36}, {90}, {126}}, {
        {"head", TurnX,      {0, -30, -16, -34, -30, 0}},
        {"head", TurnZ,      {0, 14, -6, 4, -4, 0}},
        {"jaw", TurnX,       {0, 20, 10, 44, 40, 0}},
        {"chest", TurnX,     {0, -12, 2, -14, -12, 0}},
        {"arm right", TurnX, {0, -30, -70, -96, -92, 0}},
        {"forearm right", TurnX, {0, -20, -70, -82, -80, 0}},
    });
    return motion;
}

/// He feels for the face that he has lost. What burned in him bursts out, and he falls on it.
const Motion& Dies() {
    static const Motion motion({{0}, {12}, {34}, {56}, {Bursts}, Hits(Sinks), {102}, {130}}, {
        {"head", TurnX,         {0, -16, 18, 12, -40, 18, 14, 16}},
        {"head", TurnZ,         {0, 10, -8, 12, 0, 18, 22, 24}},
        {"jaw", TurnX,          {0, 20, 12, 24, 48, 30, 34, 36}},
        {"chest", TurnX,        {0, -8, 4, 2, -24, 14, 12, 12}},
        {"body", MoveY,         {0, 0, 1, 1, 6, -20, -18, -19}},
        {"arm*", TurnX,         {0, -40, -92, -96, -30, -56, -54, -55}},
        {"arm*", TurnZ,         {0, 6, 4, 2, 74, 34, 34, 35}},
        {"forearm*", TurnX,     {0, -30, -78, -84, -10, 0, 0, 0}},
        {"thigh*", TurnX,       {0, 0, 0, 0, 0, -40, -38, -39}},
        {"shin*", TurnX,        {0, 0, 0, 0, 0, 30, 28, 29}},
    });
    // clang-format on
    return motion;
}

}  // namespace content::foes::infant
