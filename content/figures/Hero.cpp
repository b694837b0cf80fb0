/*
 * Describes the hero as data: a table of suits, and functions that turn a row of it into a `Look`.
 * `HeroLook` sets his build and face and takes his clothes from `Wearing`, which stacks garments
 * in the suit's colours. `HasCape` counts in both: `Wearing` adds a pair of discs, `HeroLook` the
 * cape's colours.
 */
#include "content/figures/Hero.h"

namespace content {
namespace {

constexpr Color Magenta = Color::Hex(0xfa1a70), Night = Color::Hex(0x262b3d), Chalk = Color::Hex(0xedf0f5);

// The first row is what `HeroLook` uses by default, so the table must not be empty.
constexpr Suit All[] = {
    {.Name = "Classic",
     .Body = Night,
     .Gloves = Chalk,
     .Boots = Chalk,
     .Trim = Magenta,
     .Sign = Chalk,
     .CapeOutside = Magenta,
     .CapeInside = Color::Hex(0xb0124e)},
};

using Rows = std::vector<std::vector<Vec2>>;

/// The right wing of the V on his chest.
Rows Wing() {
    Rows rows(2);
    for (int i = 0; i <= 7; i++) {
        // On the way out the middle rises from 1268 to 1410 while the height shrinks from 56 to
        // 19. It starts at x = 0, where the mirrored half meets it.
        const float out = i / 7.f, x = 148 * out, y = 1268 + 142 * std::pow(out, 1.25f),
                    height = 56 * (1 - 0.66f * out);
        rows[0].push_back({x, y - height * 0.45f});
        rows[1].push_back({x, y + height * 0.55f});
    }
    return rows;
}

Rows Disc(Vec2 middle, float radius) {
    Rows rows;
    // Rings from the middle outwards; the first stays just above 0 so that its points do not
    // coincide. Each has nine points, the last at 360 degrees to close the round.
    for (const float share : {0.01f, 0.7f, 1.f}) {
        std::vector<Vec2>& row = rows.emplace_back();
        for (int i = 0; i <= 8; i++) {
            const float angle = engine::Radians(45.f * i);
            row.push_back(middle + Vec2(std::cos(angle), std::sin(angle)) * (radius * share));
        }
    }
    return rows;
}

Outfit Wearing(const Suit& suit) {
    const Garment body{.Cloth = {suit.Body, suit.Cloth},
                       .Thickness = 2,
                       .Trunk = {0, 1530},
                       .Arms = {-1, 2},
                       .Legs = {-1, 2},
                       .Patches = {{.Cloth = {suit.Sign, suit.Cloth}, .Rows = Wing(), .Lift = 4.5f, .Mirrored = true}}};
    const Garment belt{.Cloth = {suit.Gloves, suit.Cloth}, .Thickness = 6, .Trunk = {1045, 1080},
                       .Patches = {{.Cloth = {suit.Trim, suit.Cloth}, .Rows = Disc({0, 1062}, 24), .Lift = 4}}};
    const Garment gloves{.Cloth = {suit.Gloves, suit.Cloth}, .Thickness = 5, .Arms = {0.755f, 2}, .Hands = true};
    const Garment boots{.Cloth = {suit.Boots, suit.Cloth},
                        .Thickness = 7,
                        .Legs = {0.69f, 2},
                        .Feet = true,
                        .Soles = (suit.Boots * 0.6f).WithAlpha(1)};
    // The cuffs end exactly where gloves and boots begin, at 0.755 and 0.69, so these numbers
    // change together.
    const Garment cuffs{
        .Cloth = {suit.Trim, suit.Cloth}, .Thickness = 10, .Arms = {0.72f, 0.755f}, .Legs = {0.66f, 0.69f}};
    Outfit outfit = Outfit(body) + belt + gloves + boots + cuffs;
    if (suit.HasCape)
        outfit =
            outfit +
            Garment{
                .Patches = {
                    {.Cloth = {suit.Gloves, suit.Cloth}, .Rows = Disc({72, 1480}, 17), .Lift = 22, .Mirrored = true}}};
    return outfit;
}

}  // namespace

std::span<const Suit> Suits() { return All; }

Look HeroLook(const Suit& suit) {
    Look look{
        .Build = {.Muscle = 1},
        .Height = 1.92f,
        .Proportions = {.Legs = 1.07f, .Head = 1.04f, .Hands = 1.05f, .Feet = 1.08f},
        .Face = {.Jaw = 0.8f, .Cheekbones = 0.4f, .Brows = 0.6f},
        .Hair = HairStyle::Hero(),
        .SkinColour = Color::Hex(0xd29a74), .HairColour = Color::Hex(0x2a1d18), .EyeColour = Color::Hex(0x3c8fb0),
        .Wears = Wearing(suit),
    };
    // Left empty, `MakeFigure` makes no collar.
    if (suit.HasCape) look.Cape = CapeColours{suit.CapeOutside, suit.CapeInside};
    return look;
}

}  // namespace content
