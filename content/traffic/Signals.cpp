/*
 * Derives each light from clock and crossing alone, so nothing has to be stored.
 */
#include "content/traffic/Signals.h"

#include <cmath>

namespace content {

Signals::Light Signals::At(Int2 crossing, bool alongZ, double now) {
    const bool isOther = ((crossing.x + crossing.y) & 1) != 0;
    // Crossing (0, 0) at 0 s: green along z, while the other street is at 13 and red.
    const double phase = std::fmod(now + (isOther == alongZ ? Round / 2 : 0), Round);
    return phase < Green ? Light::Green : phase < Green + Yellow ? Light::Yellow : Light::Red;
}

}  // namespace content
