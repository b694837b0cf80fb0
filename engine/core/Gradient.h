#pragma once
#include "engine/core/Maths.h"

#include <vector>

namespace engine {

/// A colour that changes along 0..1; outside it keeps the colour of the nearest key.
///
///     Gradient dusk{{{0, Color::Hex(0xFFB070)}, {1, Color::Hex(0x203060)}}};
class Gradient {
public:
    struct ColorKey {
        float Time;
        Color Value;
    };
    struct AlphaKey {
        float Time;
        float Value;
    };

    Gradient() = default;  ///< White.
    /// With keys of its own the opacity follows them, else that of the colours.
    Gradient(std::vector<ColorKey> colors, std::vector<AlphaKey> alphas = {});

    Color At(float t) const;

private:
    std::vector<ColorKey> _colors;
    std::vector<AlphaKey> _alphas;
};

}  // namespace engine
