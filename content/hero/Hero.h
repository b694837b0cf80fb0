#pragma once
#include "content/figures/Figure.h"

namespace content {

/// One of the hero's suits. A new one is a function in SuitCuts.cpp, and an offer in HeroSuits.cpp.
struct Suit {
    const char* Name;
    Outfit Wears;
    std::optional<CapeColours> Cape;
    std::vector<Headgear> OnHead;
};
/// In the order in which the player sees them. The first is the one that he begins with.
const std::vector<Suit>& Suits();

/// The hero in the first suit, or in any other.
Look HeroLook(const Suit& suit = Suits().front());

}  // namespace content
