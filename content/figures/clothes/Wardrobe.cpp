/*
 * Describes clothes as data: each function returns an outfit whose garments say what they cover,
 * how thick and loose they are, and what hangs from them or is laid on them. Nothing is built
 * here, and no state is kept. The helpers at the top make the rows of points for patches. Outfits
 * are joined with +, and since later garments lie outside, trousers come before shoes and a shirt
 * before a jacket. Spans exclude their upper end, so two that share a number meet without
 * overlapping.
 */
#include "content/figures/clothes/Wardrobe.h"

#include "content/figures/Shaping.h"

namespace content::wear {
namespace {

// Heights on the trunk and shares of the limbs where clothes usually end.
constexpr float Waist = 1050, Neck = 1505;
// Limb spans start at -1 to be sure of the root and may run past 1 to be sure of the end. WholeArm
// stops at the wrist and leaves the hand bare.
constexpr float WholeArm = 0.95f, WholeLeg = 1.1f;

/// The same cloth where it lies double.
Surface Seam(Color colour, float shade = 0.84f) { return {.Colour = colour, .Shade = shade}; }

using Rows = std::vector<std::vector<Vec2>>;

/// A V from the neck down to `bottom`, wider upward: what an open jacket shows.
Rows OpenFront(float bottom, float halfWidth) {
    // With halfWidth 52 the half width is 4 at the bottom, about 33 halfway and 56 at the top.
    // Five points to a row let the piece bend with the chest instead of cutting through it.
    Rows rows;
    for (int i = 0; i <= 6; i++) {
        const float up = i / 6.f, x = 4 + halfWidth * std::pow(up, 0.85f), y = std::lerp(bottom, 1478.f, up);
        rows.push_back({{-x, y}, {-x / 2, y}, {0, y}, {x / 2, y}, {x, y}});
    }
    return rows;
}

// The right lapel only; its users set Mirrored for the left one. It follows the curve of OpenFront
// with its inner edge slightly further in, and starts lower and ends higher, so that it covers the
// border of that piece.
Rows Lapel(float bottom, float halfWidth) {
    Rows rows;
    for (int i = 0; i <= 6; i++) {
        const float up = i / 6.f, x = 2 + halfWidth * std::pow(up, 0.85f), y = std::lerp(bottom - 4, 1484.f, up);
        // The lapel is about 6 wide at the bottom, 34 a little above the middle and 14 at the top.
        // Raising the outer point of the last row but one by 8 makes the notch.
        const float width = 34 * std::sin(engine::Pi * std::min(1.f, up * 0.8f + 0.06f));
        rows.push_back({{x - 2, y}, {x + width, y + (i == 5 ? 8 : 0)}});
    }
    return rows;
}

// A straight strip cut into five rows, so that it can follow the belly and chest between its ends.
Rows Upright(float x, float halfWidth, float from, float to) {
    Rows rows;
    for (int i = 0; i <= 4; i++)
        rows.push_back({{x - halfWidth, std::lerp(from, to, i / 4.f)}, {x + halfWidth, std::lerp(from, to, i / 4.f)}});
    return rows;
}

// `top` is a share of the leg, so a smaller number means a higher shoe. The span runs to 2, past
// the end of the leg, and Feet hands the foot itself to the same surface.
Garment Footwear(Color colour, Color soles, float top, float thickness, Finish finish) {
    return {.Cloth = {colour, finish}, .Thickness = thickness, .Legs = {top, 2}, .Feet = true, .Soles = soles};
}

}  // namespace

// The legs end at 0.955, exactly where Sneakers begin.
Outfit Jeans(Color colour) {
    return Garment{
        .Cloth = {colour}, .Thickness = 6, .Trunk = {0, Waist}, .Legs = {-1, 0.955f}, .Loose = {.Legs = 0.8f}};
}
// These run past the end of the leg; shoes put on later still win from their own top down.
Outfit Trousers(Color colour) {
    return Garment{
        .Cloth = {colour}, .Thickness = 7, .Trunk = {0, Waist + 10}, .Legs = {-1, WholeLeg}, .Loose = {.Legs = 0.7f}};
}
// Hardly loosened, so the shape of the leg stays visible.
Outfit Leggings(Color colour) {
    return Garment{
        .Cloth = {colour}, .Thickness = 4, .Trunk = {0, Waist + 10}, .Legs = {-1, 0.93f}, .Loose = {.Legs = 0.15f}};
}
// Full looseness makes the legs fall straight, and the thickness of 14 lets them stand off the
// thigh.
Outfit Shorts(Color colour) {
    return Garment{.Cloth = {colour}, .Thickness = 14, .Trunk = {0, Waist}, .Legs = {-1, 0.46f}, .Loose = {.Legs = 1}};
}
// The cloth on the body goes on below the waist and down to 0.2 of the legs, so the same colour
// lies beneath the drape when it moves. The drape itself reaches from 1050 to 530.
Outfit Skirt(Color colour) {
    return Garment{.Cloth = {colour},
                   .Thickness = 4,
                   .Trunk = {0, Waist + 10},
                   .Legs = {-1, 0.2f},
                   .Drapes = {{.Top = 1050, .Bottom = 530, .Lift = 11, .Flare = 18, .Rows = 6}}};
}

// The trunk span begins at 1050, where that of Jeans ends. The drape carries the cloth on to 945,
// outside the trousers, so the shirt is worn over them. Loose lists waist, arms and legs in that
// order.
Outfit TShirt(Color colour) {
    return Garment{.Cloth = {colour},
                   .Thickness = 10,
                   .Trunk = {Waist, Neck},
                   .Arms = {-1, 0.34f},
                   .Loose = {0.55f, 1, 0},
                   .Drapes = {{.Top = 1100, .Bottom = 945, .Lift = 16, .Flare = 4}}};
}
// The strip down the front is 22 wide and begins at 1130, just below the top of the drape at 1140.
Outfit Shirt(Color colour) {
    return Garment{.Cloth = {colour},
                   .Thickness = 10,
                   .Trunk = {Waist, 1520},
                   .Arms = {-1, 0.42f},
                   .Loose = {0.3f, 0.8f, 0},
                   .Drapes = {{.Top = 1140, .Bottom = 930, .Lift = 16, .Flare = 4, .Rows = 4}},
                   .Patches = {{.Cloth = Seam(colour), .Rows = Upright(0, 11, 1130, 1478), .Lift = 2}}};
}
// The sleeves end at 0.8 of the arm, and the flare of 12 widens the drape towards its hem.
Outfit Blouse(Color colour) {
    return Garment{.Cloth = {colour},
                   .Thickness = 8,
                   .Trunk = {Waist + 10, 1490},
                   .Arms = {-1, 0.8f},
                   .Loose = {0.4f, 0.35f, 0},
                   .Drapes = {{.Top = 1110, .Bottom = 930, .Lift = 14, .Flare = 12}}};
}
// The patch is a pocket that narrows upward, from 190 wide at 1035 to 124 at 1150. It has a middle
// column so that it bends round the belly.
Outfit Hoodie(Color colour) {
    return Garment{.Cloth = {colour},
                   .Thickness = 14,
                   .Trunk = {Waist, 1530},
                   .Arms = {-1, WholeArm},
                   .Loose = {0.9f, 1, 0},
                   .Drapes = {{.Top = 1110, .Bottom = 950, .Lift = 24}},
                   .Patches = {{.Cloth = Seam(colour),
                                .Rows = {{{-95, 1035}, {0, 1035}, {95, 1035}}, {{-62, 1150}, {0, 1150}, {62, 1150}}},
                                .Lift = 14}}};
}
// The belt is a garment of its own and comes last, so it wins between 1080 and 1105. The drape
// starts at 1085, 6.5 off the body and thus beneath the belt's 9, which hides its upper edge. Dyed
// looks at the last garment and so goes by the belt's colour here.
Outfit Dress(Color colour, Color belt) {
    return Outfit(Garment{.Cloth = {colour},
                          .Thickness = 5,
                          .Trunk = {0, 1485},
                          .Arms = {-1, 0.13f},
                          .Legs = {-1, 0.2f},
                          .Drapes = {{.Top = 1085, .Bottom = 560, .Lift = 10, .Flare = 85, .Rows = 6}}}) +
           Garment{.Cloth = {belt}, .Thickness = 9, .Trunk = {1080, 1105}};
}

Outfit Jacket(Color colour, Color shirt) {
    return Outfit(Garment{.Cloth = {shirt}, .Thickness = 7, .Trunk = {1500, 1546}, .Arms = {0.9f, 0.985f}}) +
           Garment{.Cloth = {colour},
                   .Thickness = 14,
                   .Trunk = {1060, 1512},
                   .Arms = {-1, WholeArm},
                   .Loose = {0.35f, 1, 0},
                   .Drapes = {{.Top = 1120, .Bottom = 860, .Lift = 22, .Flare = 12, .Rows = 4}},
                   .Patches = {{.Cloth = {shirt}, .Rows = OpenFront(1235, 52), .Lift = 2.5f},
                               {.Cloth = Seam(colour), .Rows = Lapel(1235, 52), .Lift = 6, .Mirrored = true}}};
}
// What is worn below shows only as a patch in the opening, so this is a single garment without
// collar or cuffs.
Outfit Blazer(Color colour, Color top) {
    return Garment{.Cloth = {colour},
                   .Thickness = 12,
                   .Trunk = {1060, 1495},
                   .Arms = {-1, 0.93f},
                   .Loose = {0.1f, 0.7f, 0},
                   .Drapes = {{.Top = 1130, .Bottom = 950, .Lift = 20, .Flare = 12}},
                   .Patches = {{.Cloth = {top}, .Rows = OpenFront(1260, 50), .Lift = 2.5f},
                               {.Cloth = Seam(colour), .Rows = Lapel(1260, 50), .Lift = 6, .Mirrored = true}}};
}
// Closed in front, hence a strip instead of an opening with lapels. Six rows over 610 millimetres
// give the long drape a ring about every 102.
Outfit Coat(Color colour) {
    return Garment{.Cloth = {colour},
                   .Thickness = 15,
                   .Trunk = {0, 1515},
                   .Arms = {-1, 0.94f},
                   .Legs = {-1, 0.44f},  // down to its hem: who sits has no trousers poking through
                   .Loose = {0.6f, 1, 0},
                   .Drapes = {{.Top = 1110, .Bottom = 500, .Lift = 20, .Flare = 45, .Rows = 6}},
                   .Patches = {{.Cloth = Seam(colour), .Rows = Upright(0, 9, 1130, 1476), .Lift = 2}}};
}
Outfit OpenCoat(Color colour, Color below) {
    return Garment{.Cloth = {colour},
                   .Thickness = 14,
                   .Trunk = {1060, 1512},
                   .Arms = {-1, 0.94f},
                   .Legs = {-1, 0.36f},
                   .Loose = {0.4f, 1, 0},
                   .Drapes = {{.Top = 1120, .Bottom = 560, .Lift = 22, .Flare = 30, .Rows = 6}},
                   .Patches = {{.Cloth = {below}, .Rows = OpenFront(1170, 56), .Lift = 2.5f},
                               {.Cloth = Seam(colour, 0.92f), .Rows = Lapel(1170, 56), .Lift = 6, .Mirrored = true}}};
}
// Covers nothing by itself, so its empty spans add no layers. The lift of 9 counts from the
// outermost garment and exceeds the 2.5 of an open front and the 6 of lapels, so the tie lies over
// both, even if the jacket is put on later.
Outfit Tie(Color colour) {
    return Garment{.Patches = {{.Cloth = {colour},
                                .Rows = {{{-13, 1474}, {13, 1474}},
                                         {{-10, 1455}, {10, 1455}},
                                         {{-13, 1410}, {13, 1410}},
                                         {{-16, 1350}, {16, 1350}},
                                         {{-19, 1290}, {19, 1290}},
                                         {{-2, 1247}, {2, 1247}}},
                                .Lift = 9}}};
}
// The arm span of 0.01 takes in just the root of the arm, which closes the cloth at the shoulder
// without making a sleeve. The pocket is 80 by 85 and mirrored to the other side.
Outfit Vest(Color colour) {
    return Garment{.Cloth = {colour},
                   .Thickness = 24,
                   .Trunk = {1090, 1480},
                   .Arms = {-1, 0.01f},
                   .Loose = {0.8f, 0, 0},
                   .Patches = {{.Cloth = Seam(colour),
                                .Rows = {{{20, 1150}, {100, 1150}}, {{20, 1235}, {100, 1235}}},
                                .Lift = 12,
                                .Mirrored = true}}};
}
// Sleeveless in the same way as Vest, with a neckline at 1470 that lies lower than the one of
// TShirt.
Outfit TankTop(Color colour) {
    return Garment{.Cloth = {colour},
                   .Thickness = 6,
                   .Trunk = {Waist, 1470},
                   .Arms = {-1, 0.01f},
                   .Loose = {0.4f, 0, 0},
                   .Drapes = {{.Top = 1100, .Bottom = 950, .Lift = 18, .Flare = 4}}};
}
// One garment from the legs to the neck, so there is no hem at the waist and no need for a drape.
// The narrow strip marks where it closes.
Outfit Overall(Color colour) {
    return Garment{.Cloth = {colour},
                   .Thickness = 9,
                   .Trunk = {0, 1512},
                   .Arms = {-1, WholeArm},
                   .Legs = {-1, WholeLeg},
                   .Loose = {0.6f, 1, 0.9f},
                   .Patches = {{.Cloth = Seam(colour), .Rows = Upright(0, 7, 1000, 1478), .Lift = 2}}};
}
Outfit ChestBand(Outfit top, Color band) {
    // The band borrows finish and thickness from the last garment, so `top` must have one. Being
    // added later it wins between 1190 and 1245, and with equal thickness it lies flush and leaves
    // the lift of patches there unchanged.
    const Garment below = top.Garments.back();
    return top + Garment{.Cloth = {band, below.Cloth.Finish}, .Thickness = below.Thickness, .Trunk = {1190, 1245}};
}

// Starts at 0.9, above the end of long sleeves, so no skin shows between them; in the overlap
// whichever is put on later is seen.
Outfit Gloves(Color colour) {
    return Garment{.Cloth = {colour, Finish::Leather}, .Thickness = 4, .Arms = {0.9f, 2}, .Hands = true};
}

Outfit Sneakers(Color colour) { return Footwear(colour, Color::Hex(0xe8e6e0), 0.955f, 2, Finish::Cloth); }
// Halving the colour for the sole would affect its alpha as well, so that is set back to 1.
Outfit Shoes(Color colour) { return Footwear(colour, (colour * 0.5f).WithAlpha(1), 0.97f, 3, Finish::Leather); }
// Begins at 0.74 of the leg and is 8 thick, so boots put on after trousers hide their lower ends.
Outfit Boots(Color colour) { return Footwear(colour, (colour * 0.5f).WithAlpha(1), 0.74f, 8, Finish::Leather); }
// Without Feet these cover the leg's span only and leave the choice of the foot's surface to other
// garments.
Outfit Socks(Color colour) { return Garment{.Cloth = {colour}, .Thickness = 4, .Legs = {0.88f, 2}}; }

}  // namespace content::wear
