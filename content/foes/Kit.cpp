/*
 * Draws a crooked line as a chain of four-cornered decals, one for each pair of neighbouring
 * points.
 */
#include "content/foes/Kit.h"

namespace content::foes {

void AddCrack(Solid& body, Side side, const std::vector<Vec2>& line, float width, Ink ink, float lift) {
    // With a width of 2 this is 0.15 at both ends and 1 between.
    const auto half = [&](size_t i) { return width / 2 * (i == 0 || i + 1 == line.size() ? 0.15f : 1.f); };
    for (size_t i = 0; i + 1 < line.size(); ++i) {
        // Neighbouring points must differ, or there is no direction.
        const Vec2 along = glm::normalize(line[i + 1] - line[i]), out(-along.y, along.x);
        body.Decal(side,
                   {line[i] + out * half(i), line[i + 1] + out * half(i + 1), line[i + 1] - out * half(i + 1),
                    line[i] - out * half(i)},
                   ink, lift);
    }
}

}  // namespace content::foes
