#pragma once
#include "content/city/CityMap.h"

namespace content {

/// Two phases on the clock of the game. Neighbouring crossings show the opposite, so that whoever drives 150 m in half
/// a round, at 11.5 m/s, never stops: a green wave in all four directions.
struct Signals {
    static constexpr double Round = 26, Green = 9, Yellow = 2;  ///< The rest of each half: all red.

    enum class Light : uint8_t { Green, Yellow, Red };
    /// `crossing` counts chunk borders; `alongZ` says which street asks.
    static Light At(Int2 crossing, bool alongZ, double now);
};

}  // namespace content
