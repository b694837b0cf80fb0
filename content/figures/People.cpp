#include "content/figures/People.h"

#include "content/figures/Wardrobe.h"

namespace content {
namespace {

constexpr Color Rgb(uint32_t rgb) { return Color::Hex(rgb); }
constexpr Proportions Common{.Neck = 0.84f, .Head = 1.05f};

}  // namespace

std::vector<Look> Townspeople() {
    using namespace wear;
    return {
        {.Build = {0, 0, 0.35f}, .Height = 1.80f, .Proportions = Common, .Face = {.Brows = -0.5f}, .Hair = HairStyle::Tousled(),
         .SkinColour = Rgb(0xe0ac86), .HairColour = Rgb(0x7a4a28),
         .Wears = Jeans(Rgb(0x3d5a80)) + TShirt(Rgb(0xe4572e)) + Sneakers(Rgb(0xf4f4f0))},
        {.Build = {1, 0, 0.1f}, .Height = 1.68f, .Proportions = {.Legs = 1.03f, .Neck = 0.84f},
         .Face = {.Jaw = -0.6f, .Eyes = 0.6f, .Lips = 0.5f}, .Hair = HairStyle::Long(),
         .SkinColour = Rgb(0xc98d66), .HairColour = Rgb(0x2b1b14), .EyeColour = Rgb(0x5a3b22), .LipColour = Rgb(0xa8443f),
         .Wears = Dress(Rgb(0xf2c14e), Rgb(0xffffff)) + Sneakers(Rgb(0xffffff))},
        {.Build = {0, 0.12f, 0.25f}, .Height = 1.83f, .Proportions = Common, .Face = {.Age = 0.5f, .Jaw = 0.3f}, .Hair = HairStyle::Cropped(),
         .SkinColour = Rgb(0xe6b896), .HairColour = Rgb(0x3b3b40),
         .Wears = Trousers(Rgb(0x3f4756)) + Jacket(Rgb(0x3f4756), Rgb(0xf5f5f2)) + Tie(Rgb(0xb5303a)) + Shoes(Rgb(0x2a1d16))},
        {.Build = {1, 0.18f, 0.15f}, .Height = 1.64f, .Proportions = Common, .Face = {.Jaw = -0.6f, .Eyes = 0.7f, .Lips = 0.3f, .Cheekbones = 0.7f},
         .Hair = HairStyle::PonyTail(), .SkinColour = Rgb(0xf0c6a6), .HairColour = Rgb(0xb5552b), .EyeColour = Rgb(0x4f8a54), .LipColour = Rgb(0xc4625c),
         .Wears = Leggings(Rgb(0x264653)) + Blouse(Rgb(0x2a9d8f)) + Sneakers(Rgb(0xe9c46a))},
        {.Build = {0, 0.85f, 0.3f}, .Height = 1.76f, .Proportions = Common, .Face = {.Nose = 0.7f, .Lips = 0.6f, .Brows = -0.3f},
         .Hair = HairStyle::Cropped(), .Beard = Beard::Full, .SkinColour = Rgb(0x8d5a3c), .HairColour = Rgb(0x1c1512), .EyeColour = Rgb(0x3b2416),
         .Wears = Trousers(Rgb(0x6b705c)) + Shirt(Rgb(0x8ecae6)) + Shoes(Rgb(0x3a3a40))},
        {.Build = {1, 0.35f, 0.3f}, .Height = 1.60f, .Proportions = Common, .Face = {.Fat = 0.2f, .Age = 1, .Jaw = -0.1f}, .Hair = HairStyle::Knot(),
         .SkinColour = Rgb(0xe8bfa0), .HairColour = Rgb(0xb9b9bd), .EyeColour = Rgb(0x5d7f99),
         .Wears = Leggings(Rgb(0x3c3c4a)) + Coat(Rgb(0x9d4edd)) + Shoes(Rgb(0x4a2c2a))},
        {.Build = {0, 0, 0.1f}, .Height = 1.66f, .Proportions = {.Neck = 0.84f, .Shoulders = 0.93f, .Limbs = 0.92f, .Head = 1.12f},
         .Face = {.Jaw = -0.5f, .Nose = 0.5f, .Eyes = 0.5f, .Lips = 0.8f, .Brows = -0.8f}, .Hair = HairStyle::Curly(),
         .SkinColour = Rgb(0x6f4630), .HairColour = Rgb(0x15100e), .EyeColour = Rgb(0x2e1c12),
         .Wears = Socks(Rgb(0xffffff)) + Shorts(Rgb(0x2b2d42)) + Hoodie(Rgb(0x4cc9f0)) + Sneakers(Rgb(0xef233c))},
        {.Build = {1, 0, 0.2f}, .Height = 1.74f, .Proportions = {.Legs = 1.04f, .Neck = 0.84f, .Head = 1.05f},
         .Face = {.Jaw = -0.4f, .Eyes = 0.4f, .Lips = 0.3f}, .Hair = HairStyle::Bob(), .SkinColour = Rgb(0xd7a27c), .HairColour = Rgb(0xe2b65a),
         .EyeColour = Rgb(0x3a86c8), .LipColour = Rgb(0xb5434a),
         .Wears = Skirt(Rgb(0x222831)) + Blazer(Rgb(0xd62839), Rgb(0xf7f7f2)) + Shoes(Rgb(0x222831))},
    };
}

}  // namespace content
