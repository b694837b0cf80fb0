/*
 * Works out the lights from the time alone, with no stored state. The two sets run through the
 * same round, half a round apart.
 */
#include "game/city/Signals.h"

#include <cmath>

namespace game {

/// Seconds since that set turned green.
static double PhaseOf(int set, double now) { return std::fmod(now + (set ? Signals::Round / 2 : 0), Signals::Round); }

Signals::Light Signals::OfSet(int set, double now) {
    const double phase = PhaseOf(set, now);
    return phase < Green ? Light::Green : phase < Green + Yellow ? Light::Yellow : Light::Red;
}

double Signals::TimeToCross(Int2 crossing, bool alongZ, double now) {
    const double phase = PhaseOf(SetOf(crossing, alongZ), now);
    // Yellow still lets one cross; on red the wait lasts until the round starts again with green.
    return phase < Green + Yellow ? 0 : Round - phase;
}

}  // namespace game
