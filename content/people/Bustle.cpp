/*
 * Turns an hour and a strength of rain into how many people are about and what they do, by
 * blending two neighbouring rows of a table of the day. The first and last rows hold the same
 * numbers, so midnight brings no jump.
 */
#include "content/people/Bustle.h"

#include "engine/core/Maths.h"

#include <iterator>

namespace content {

// clang-format off
static constexpr Bustle Day[] = {
    // hour people  groups sit window stand jog dogs  hurry
    {0,     6,      1,     1,  0,     1,    0,  0,    1},
    {4,     2,      0,     0,  0,     0,    0,  0,    1},
    {6.5f,  9,      0,     0,  0,     1,    3,  2,    1.05f},
    {8.2f,  30,     1,     3,  0,     3,    2,  1,    1.14f},
    {10,    24,     2,     5,  2,     2,    1,  1,    1},
    {12.5f, 35,     3,     8,  2,     2,    1,  1,    1},
    {15,    30,     3,     7,  3,     2,    1,  2,    0.96f},
    {17.5f, 35,     3,     5,  2,     3,    2,  2,    1.08f},
    {20,    30,     4,     9,  1,     2,    1,  2,    0.92f},
    {22.5f, 14,     2,     4,  0,     1,    0,  1,    0.95f},
    {24,    6,      1,     1,  0,     1,    0,  0,    1},
};
// clang-format on

Bustle Bustle::At(float hour, float rain) {
    // Starting at 1 leaves a row before i, and the stop at the last row keeps i inside the table.
    // The rows must stay in order of hour.
    size_t i = 1;
    while (i + 1 < std::size(Day) && Day[i].Hour < hour) i++;
    const Bustle &a = Day[i - 1], &b = Day[i];
    // At 9.1 the rows are 8.2 and 10, t is 0.5 and People comes to 27; a rain of 1 makes that
    // 18.9.
    const float t = engine::InverseLerp(a.Hour, b.Hour, hour);
    const auto mix = [&](float Bustle::*field, float inRain) {
        return engine::Lerp(a.*field, b.*field, t) * engine::Lerp(1, inRain, rain);
    };
    return {hour,
            mix(&Bustle::People, 0.7f),
            mix(&Bustle::Groups, 0.4f),
            mix(&Bustle::Sit, 0),
            mix(&Bustle::Window, 0.6f),
            mix(&Bustle::Stand, 0.5f),
            mix(&Bustle::Jog, 0.5f),
            mix(&Bustle::Dogs, 0.6f),
            mix(&Bustle::Hurry, 1.12f)};
}

}  // namespace content
