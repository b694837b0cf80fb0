#pragma once
#include "content/figures/Figure.h"

namespace content {

/// Colours and cut of one of the hero's suits. A new suit is a new row of `Suits`.
struct Suit {
    const char* Name;
    Color Body, Gloves, Boots, Trim, Sign;
    Finish Cloth = Finish::Suit;
    bool HasCape = true;
    Color CapeOutside, CapeInside;
};
std::span<const Suit> Suits();

/// The hero in the first suit, or in any other.
Look HeroLook(const Suit& suit = Suits().front());

}  // namespace content
