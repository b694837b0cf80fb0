/*
 * Turns a suit into a full look: build, face and colours are the same for each suit, clothes, cape
 * and headgear come from it, and any headgear switches the hair to the cropped style.
 */
#include "content/hero/Hero.h"

namespace content {

Look HeroLook(const Suit& suit) {
    return {
        // clang-format off
        .Build = {.Muscle = 1},
        .Height = 1.92f,
        .Proportions = {.Legs = 1.07f, .Head = 1.04f, .Hands = 1.2f, .Feet = 1.08f},
        .Face = {.Jaw = 0.8f, .Cheekbones = 0.4f, .Brows = 0.6f},
        .Hair = suit.OnHead.empty() ? HairStyle::Hero() : HairStyle::Cropped(),
        .SkinColour = Color::Hex(0xd29a74), .HairColour = Color::Hex(0x2a1d18), .EyeColour = Color::Hex(0x3c8fb0),
        // clang-format on
        .OnHead = suit.OnHead,
        .Wears = suit.Wears,
        .Cape = suit.Cape,
    };
}

}  // namespace content
