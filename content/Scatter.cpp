/*
 * Blends the chances at the four corners of a grid cell, on a curve that is flat at both ends, so
 * that cells join smoothly.
 */
#include "content/Scatter.h"

namespace content {

using engine::Lerp, engine::Vec2;

float Noise(Vec2 at, int period) {
    const Vec2 cell = glm::floor(at);
    Vec2 t = at - cell;
    t = t * t * t * (t * (t * 6.f - 15.f) + 10.f);
    const auto corner = [&](int x, int y) {
        // Remainders keep their sign in C++: with a period of 4, cell -1 becomes (-1 + 4) % 4 = 3.
        const auto wrap = [&](int i) { return uint32_t(period ? ((i % period) + period) % period : i); };
        return ChanceOf(wrap(int(cell.x) + x), wrap(int(cell.y) + y));
    };
    return Lerp(Lerp(corner(0, 0), corner(1, 0), t.x), Lerp(corner(0, 1), corner(1, 1), t.x), t.y);
}

}  // namespace content
