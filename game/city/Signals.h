#pragma once
#include "engine/core/Maths.h"
#include "game/Game.h"

namespace game {

/// The traffic lights of the whole city as a function of place and time: cars, people and the lamps themselves ask
/// here. Neighbouring crossings show the opposite, so that whoever drives 150 m in half a round, at 11.5 m/s, never
/// stops: a green wave in all four directions.
struct Signals {
    static constexpr double Round = 26, Green = 9, Yellow = 2;  ///< Seconds. The rest of each half: all red.

    enum class Light : uint8_t { Red, Yellow, Green };

    /// All signals of the city show one of two lights: which one those do that people heed who drive along a street.
    /// `crossing` counts avenues, east and north of the middle of the city.
    static int SetOf(Int2 crossing, bool alongZ) { return ((crossing.x + crossing.y) & 1) == int(alongZ); }
    static Light OfSet(int set, double now);
    static Light At(Int2 crossing, bool alongZ, double now) { return OfSet(SetOf(crossing, alongZ), now); }

    /// How long the cars along that street still stand, in seconds: who needs less may walk across it.
    static double TimeToCross(Int2 crossing, bool alongZ, double now);
};

}  // namespace game
