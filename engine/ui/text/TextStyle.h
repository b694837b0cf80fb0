#pragma once
#include <cstdint>

namespace engine {

enum class Typeface : uint8_t {
    Display,  ///< Heavy and slanted, in Latin, Cyrillic and Greek; bold and upright elsewhere.
    Strong,
    Plain,
};

struct TextStyle {
    engine::Typeface Typeface = Typeface::Plain;
    float Size = 32;     ///< Canvas units.
    float Spacing = 0;   ///< Ems between letters, in Latin, Cyrillic and Greek only.
    float Line = 1.35f;  ///< Ems from line to line; other scripts take at least 1.3.
    bool Capitals = false;

    bool operator==(const TextStyle&) const = default;
};

}  // namespace engine
