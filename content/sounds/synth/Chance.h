#pragma once
// Dice for recipes. Each thread has its own, and every clip begins with a throw of its own: it sounds the same whenever
// and wherever it is made.
#include <cmath>
#include <cstdint>
#include <string_view>

namespace content::synth {

inline thread_local uint32_t Dice = 1;

/// 0..1
inline double Chance() {
    Dice ^= Dice << 13;
    Dice ^= Dice >> 17;
    Dice ^= Dice << 5;
    return (Dice >> 8) * 0x1p-24;
}

inline double Between(double a, double b) { return a + (b - a) * Chance(); }

/// Every octave is as likely as the next: for frequencies and sizes.
inline double Spread(double a, double b) { return a * std::pow(b / a, Chance()); }

inline void SeedDice(std::string_view name) {
    Dice = 2166136261u;
    for (const char letter : name) Dice = (Dice ^ uint8_t(letter)) * 16777619u;
    Dice |= 1;  // they stand still on 0
    for (int i = 0; i < 8; ++i) Chance();
}

}  // namespace content::synth
