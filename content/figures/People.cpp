/*
 * Makes people as Look values: some written out by hand, others rolled from a seed and a crowd.
 * One RandomSource runs through a stranger from start to end: sex, age and skin first, then build,
 * height and face, then hair and headgear, then clothes. Later steps read what earlier ones
 * settled: age steers greying, baldness, glasses and coats, and the skin's index steers hair, eyes
 * and lips. Since the draws share one stream, adding, removing or reordering one changes the
 * people that existing seeds give.
 */
#include "content/figures/People.h"

#include "content/figures/clothes/Wardrobe.h"
#include "engine/core/Random.h"

namespace content {
namespace {

constexpr Color Rgb(uint32_t rgb) { return Color::Hex(rgb); }
constexpr Proportions Common{.Neck = 0.84f, .Head = 1.05f};

// ---- strangers ----

using engine::RandomSource;

// The result indexes the array directly, so Range's upper bound has to be exclusive: six shoe
// colours give 0 to 5. The length is deduced, so a longer list needs no change here.
template <class T, size_t N>
const T& Pick(RandomSource& random, const T (&list)[N]) {
    return list[random.Range(0, int(N))];
}

// Ordered from light to dark, and the order counts: RandomPerson treats an index above 3 as dark
// for hair and eyes, and one above 4 gives fuller lips. A tone inserted in between shifts both
// limits.
constexpr Color Skins[] = {Rgb(0xf2cdb0), Rgb(0xe8bc98), Rgb(0xe0ac86), Rgb(0xd09a72),
                           Rgb(0xc18a62), Rgb(0xa06a48), Rgb(0x8a5638), Rgb(0x6b4029)};
constexpr Color LightHair[] = {Rgb(0xe2b65a), Rgb(0xc8924a), Rgb(0xa8562e),
                               Rgb(0x7a4a28), Rgb(0x4a3020), Rgb(0x2b1f1a)};
constexpr Color DarkHair[] = {Rgb(0x2b1b14), Rgb(0x15100e), Rgb(0x1c1512)};
constexpr Color Greys[] = {Rgb(0xb9b9bd), Rgb(0xd4d2ce), Rgb(0x8c8c92)};
constexpr Color LightEyes[] = {Rgb(0x3f7fa8), Rgb(0x3a86c8), Rgb(0x4f8a54), Rgb(0x6f8f9a), Rgb(0x7a5a34)};
constexpr Color DarkEyes[] = {Rgb(0x3b2416), Rgb(0x5a3b22), Rgb(0x2e1c12)};

// One strong colour each, the rest quiet; magenta belongs to the hero.
constexpr Color Strong[] = {Rgb(0xe4572e), Rgb(0xf2c14e), Rgb(0x2a9d8f), Rgb(0xd62839), Rgb(0x4cc9f0), Rgb(0x7b4fd0),
                            Rgb(0x2f6fd6), Rgb(0x6aa84f), Rgb(0xf08a24), Rgb(0xffffff), Rgb(0x8ecae6), Rgb(0x118ab2)};
constexpr Color Quiet[] = {Rgb(0x3d5a80), Rgb(0x264653), Rgb(0x2b2d42), Rgb(0x6b705c),
                           Rgb(0x3c3c4a), Rgb(0x8a7a62), Rgb(0x4a5568), Rgb(0x222831)};
constexpr Color Footwear[] = {Rgb(0xf4f4f0), Rgb(0x3a3a40), Rgb(0x4a2c2a), Rgb(0xef233c), Rgb(0xe9c46a), Rgb(0x2a1d16)};

/// Around 0, mostly within `spread`.
float Around(RandomSource& random, float spread) {
    // Three draws from 0 to 1 average 1.5 together, and middling sums are likelier than extreme
    // ones. The outermost result is 1.5 times the spread: 0.16 on a height gives at most 0.24
    // either way.
    return (random.Value() + random.Value() + random.Value() - 1.5f) * spread;
}

Outfit Dressed(RandomSource& random, bool woman, float age) {
    using namespace wear;
    // Drawn before an outfit is chosen, so they cost three draws even where the shoe colour goes
    // unused.
    const Color strong = Pick(random, Strong), quiet = Pick(random, Quiet), shoes = Pick(random, Footwear),
                white = Rgb(0xf5f5f2);
    // Ties a garment to a dye slot, First above and Second below; sneakers take Third, while
    // leather shoes get no slot here.
    const auto top = [&](Outfit outfit) { return outfit.Dyed(Dye::First); };
    const auto bottom = [&](Outfit outfit) { return outfit.Dyed(Dye::Second); };
    const Outfit sneakers = Sneakers(shoes).Dyed(Dye::Third), leather = Shoes(Rgb(0x2f2420));
    // Those above 0.75 who miss this chance fall through to the ordinary outfits.
    if (age > 0.75f && random.Chance(0.6f))
        return bottom(woman ? Leggings(quiet) : Trousers(quiet)) + top(Coat(strong)) + leather;
    // Seven equally likely numbers: 0 to 5 have a case, 6 goes to the default.
    if (woman) switch (random.Range(0, 7)) {
            case 0: return top(Dress(strong, white)) + sneakers;
            case 1: return bottom(Skirt(quiet)) + top(Blazer(strong, white)) + leather;
            case 2: return bottom(Skirt(quiet)) + top(Blouse(strong)) + sneakers;
            case 3: return bottom(Leggings(quiet)) + top(Hoodie(strong)) + sneakers;
            case 4: return bottom(Shorts(quiet)) + top(TankTop(strong)) + sneakers;
            case 5: return bottom(Jeans(quiet)) + top(TShirt(strong)) + sneakers;
            default: return bottom(Leggings(quiet)) + top(Blouse(strong)) + sneakers;
        }
    switch (random.Range(0, 7)) {
        case 0: return bottom(Trousers(quiet)) + top(Jacket(quiet, white)) + Tie(strong) + leather;
        case 1: return Socks(white) + bottom(Shorts(quiet)) + top(Hoodie(strong)) + sneakers;
        case 2: return bottom(Trousers(quiet)) + top(Shirt(strong)) + leather;
        case 3: return Socks(white) + bottom(Shorts(quiet)) + top(TankTop(strong)) + sneakers;
        case 4: return bottom(Jeans(quiet)) + ChestBand(top(TShirt(strong)), white) + sneakers;
        case 5: return bottom(Jeans(quiet)) + top(Hoodie(strong)) + sneakers;
        default: return bottom(Jeans(quiet)) + top(TShirt(strong)) + sneakers;
    }
}

/// What people do to their heads.
void Groom(RandomSource& random, Look& look, bool woman, bool dark, float age) {
    using Make = HairStyle (*)();
    // Pointers to factories, so that just the chosen style is built. Long stands twice and has two
    // chances in five, as Combed has for men.
    static constexpr Make Womens[] = {HairStyle::Long, HairStyle::Bob, HairStyle::PonyTail, HairStyle::Knot,
                                      HairStyle::Long};
    static constexpr Make Mens[] = {HairStyle::Tousled, HairStyle::Combed, HairStyle::Cropped, HairStyle::Hero,
                                    HairStyle::Combed};
    look.HairColour = age > 0.7f ? Pick(random, Greys) : dark ? Pick(random, DarkHair) : Pick(random, LightHair);
    look.EyeColour = dark ? Pick(random, DarkEyes) : Pick(random, LightEyes);
    look.Hair = (woman ? Pick(random, Womens) : Pick(random, Mens))();
    // Each hit from here on overwrites the style before it, so the order ranks them: baldness
    // beats curls, and a hat further down beats both. Baldness goes from 5 percent at age 0 to 35
    // at age 1.
    if (dark && random.Chance(0.4f)) look.Hair = HairStyle::Curly();
    if (!woman && random.Chance(0.05f + 0.3f * age)) look.Hair = HairStyle::None();
    if (!woman && random.Chance(0.3f)) look.Beard = Beard(random.Range(1, 4));
    // Mixed from the skin, 70 percent towards red, so SkinColour has to be set before Groom runs.
    if (woman && random.Chance(0.6f)) look.LipColour = engine::Lerp(look.SkinColour, Rgb(0xa8323c), 0.7f);
    // Glasses and hats exclude each other here: a hat is tried just for those under 0.4 in age who
    // got no glasses.
    if (random.Chance(0.15f + 0.35f * age))
        look.OnHead.push_back({Headgear::Glasses});
    else if (age < 0.4f && random.Chance(woman ? 0.06f : 0.16f)) {
        // Under a hat the style is replaced and its Locks are emptied, so even a man who came out
        // bald has cropped hair again.
        look.Hair = woman ? HairStyle::PonyTail() : HairStyle::Cropped();
        look.Hair.Locks.clear();
        look.OnHead.push_back({random.Chance(0.7f) ? Headgear::Cap : Headgear::Beanie, Pick(random, Strong)});
    }
}

// Overwrites what Groom chose, so it has to run afterwards. Researchers return early and keep
// hair, build and glasses. For the other two crowds OnHead is assigned, not appended to, so
// glasses or a cap from Groom give way, while a beard stays.
void DressFor(RandomSource& random, Look& look, Crowd crowd) {
    using namespace wear;
    const Color black = Rgb(0x23262e), white = Rgb(0xf4f4f0);
    if (crowd == Crowd::Researchers) {
        look.Wears = Trousers(Pick(random, Quiet)) + OpenCoat(white, Pick(random, Strong)) + Shoes(Rgb(0x2f2420));
        return;
    }
    look.Hair = HairStyle::Cropped();
    look.Build.Muscle = 0.7f;
    if (crowd == Crowd::Swat) {
        look.Wears = Overall(Rgb(0x39414f)) + Vest(black) + Boots(black) + Gloves(black);
        look.OnHead = {{Headgear::Helmet, black}, {Headgear::Bandana, black}};
    } else {
        const Outfit top = random.Chance(0.5f) ? Hoodie(black) : TankTop(Pick(random, Strong));
        look.Wears = Jeans(Pick(random, Quiet)) + top + Boots(black);
        look.OnHead = {{random.Chance(0.5f) ? Headgear::Beanie : Headgear::Cap, Pick(random, Quiet)},
                       {Headgear::Bandana, Pick(random, Strong)}};
    }
}

}  // namespace

Look RandomPerson(uint64_t seed, Crowd from) {
    RandomSource random(seed);
    // Chance is drawn for the two mixed crowds alone; the others have their sex fixed. One seed in
    // two crowds therefore need not give the same person in other clothes.
    const bool woman =
        from == Crowd::Women || ((from == Crowd::Anybody || from == Crowd::Researchers) && random.Chance(0.5f));
    // The product of two draws leans towards youth: it averages 0.25, and about 5 percent exceed
    // 0.7, where hair turns grey. Swat, Thugs and Researchers stay at 0.2 and so do not turn grey.
    const float age =
        from == Crowd::Anybody || from == Crowd::Women || from == Crowd::Men ? random.Value() * random.Value() : 0.2f;
    const int skin = random.Range(0, int(std::size(Skins)));

    Look look;
    // About half the draws for fat are negative and count as 0; the share from age comes on top.
    // Initialisers in braces run in written order, which fixes the sequence of draws here and in
    // Face.
    look.Build = {.Female = woman ? 1.f : 0.f,
                  .Fat = std::max(0.f, Around(random, 0.9f)) + 0.15f * age,
                  .Muscle = 0.1f + 0.4f * random.Value()};
    look.Height = (woman ? 1.67f : 1.80f) + Around(random, 0.16f) - 0.05f * age;
    // Neck and head repeat the values of Common; change them together to keep strangers and
    // townspeople alike.
    look.Proportions = {
        .Legs = 1 + Around(random, 0.06f), .Neck = 0.84f, .Shoulders = 1 + Around(random, 0.06f), .Head = 1.05f};
    look.Face = {.Age = age,
                 .Jaw = Around(random, 1) - (woman ? 0.4f : 0),
                 .Nose = Around(random, 1),
                 .Eyes = Around(random, 0.8f) + (woman ? 0.4f : 0),
                 .Lips = Around(random, 0.8f) + 0.3f * (skin > 4),
                 .Cheekbones = Around(random, 1),
                 .Brows = Around(random, 1),
                 .Length = Around(random, 1)};
    look.SkinColour = Skins[skin];
    Groom(random, look, woman, skin > 3, age);
    if (from == Crowd::Swat || from == Crowd::Thugs || from == Crowd::Researchers)
        DressFor(random, look, from);
    else
        look.Wears = Dressed(random, woman, age);
    return look;
}

std::vector<Look> Townspeople() {
    using namespace wear;
    // Build is given by position: Female, Fat, Muscle. Fields left out keep their defaults, and
    // the named ones have to follow the order of their declaration. Whoever does not use Common
    // spells out the neck again, since the two sets are not merged.
    return {
        {.Build = {0, 0, 0.35f},
         .Height = 1.80f,
         .Proportions = Common,
         .Face = {.Brows = -0.5f},
         .Hair = HairStyle::Tousled(),
         .SkinColour = Rgb(0xe0ac86),
         .HairColour = Rgb(0x7a4a28),
         .Wears = Jeans(Rgb(0x3d5a80)) + TShirt(Rgb(0xe4572e)) + Sneakers(Rgb(0xf4f4f0))},
        {.Build = {1, 0, 0.1f},
         .Height = 1.68f,
         .Proportions = {.Legs = 1.03f, .Neck = 0.84f},
         .Face = {.Jaw = -0.6f, .Eyes = 0.6f, .Lips = 0.5f},
         .Hair = HairStyle::Long(),
         .SkinColour = Rgb(0xc98d66),
         .HairColour = Rgb(0x2b1b14),
         .EyeColour = Rgb(0x5a3b22),
         .LipColour = Rgb(0xa8443f),
         .Wears = Dress(Rgb(0xf2c14e), Rgb(0xffffff)) + Sneakers(Rgb(0xffffff))},
        {.Build = {0, 0.12f, 0.25f},
         .Height = 1.83f,
         .Proportions = Common,
         .Face = {.Age = 0.5f, .Jaw = 0.3f},
         .Hair = HairStyle::Cropped(),
         .SkinColour = Rgb(0xe6b896),
         .HairColour = Rgb(0x3b3b40),
         .OnHead = {{Headgear::Glasses}},
         .Wears = Trousers(Rgb(0x3f4756)) + Jacket(Rgb(0x3f4756), Rgb(0xf5f5f2)) + Tie(Rgb(0xb5303a)) +
                  Shoes(Rgb(0x2a1d16))},
        {.Build = {1, 0.18f, 0.15f},
         .Height = 1.64f,
         .Proportions = Common,
         .Face = {.Jaw = -0.6f, .Eyes = 0.7f, .Lips = 0.3f, .Cheekbones = 0.7f},
         .Hair = HairStyle::PonyTail(),
         .SkinColour = Rgb(0xf0c6a6),
         .HairColour = Rgb(0xb5552b),
         .EyeColour = Rgb(0x4f8a54),
         .LipColour = Rgb(0xc4625c),
         .Wears = Leggings(Rgb(0x264653)) + Blouse(Rgb(0x2a9d8f)) + Sneakers(Rgb(0xe9c46a))},
        {.Build = {0, 0.85f, 0.3f},
         .Height = 1.76f,
         .Proportions = Common,
         .Face = {.Nose = 0.7f, .Lips = 0.6f, .Brows = -0.3f},
         .Hair = HairStyle::Cropped(),
         .Beard = Beard::Full,
         .SkinColour = Rgb(0x8d5a3c),
         .HairColour = Rgb(0x1c1512),
         .EyeColour = Rgb(0x3b2416),
         .Wears = Trousers(Rgb(0x6b705c)) + Shirt(Rgb(0x8ecae6)) + Shoes(Rgb(0x3a3a40))},
        {.Build = {1, 0.35f, 0.3f},
         .Height = 1.60f,
         .Proportions = Common,
         .Face = {.Fat = 0.2f, .Age = 1, .Jaw = -0.1f},
         .Hair = HairStyle::Knot(),
         .SkinColour = Rgb(0xe8bfa0),
         .HairColour = Rgb(0xb9b9bd),
         .EyeColour = Rgb(0x5d7f99),
         .OnHead = {{Headgear::Glasses}},
         .Wears = Leggings(Rgb(0x3c3c4a)) + Coat(Rgb(0x9d4edd)) + Shoes(Rgb(0x4a2c2a))},
        {.Build = {0, 0, 0.1f},
         .Height = 1.66f,
         .Proportions = {.Neck = 0.84f, .Shoulders = 0.93f, .Limbs = 0.92f, .Head = 1.12f},
         .Face = {.Jaw = -0.5f, .Nose = 0.5f, .Eyes = 0.5f, .Lips = 0.8f, .Brows = -0.8f},
         .Hair = HairStyle::Curly(),
         .SkinColour = Rgb(0x6f4630),
         .HairColour = Rgb(0x15100e),
         .EyeColour = Rgb(0x2e1c12),
         .Wears = Socks(Rgb(0xffffff)) + Shorts(Rgb(0x2b2d42)) + Hoodie(Rgb(0x4cc9f0)) + Sneakers(Rgb(0xef233c))},
        {.Build = {1, 0, 0.2f},
         .Height = 1.74f,
         .Proportions = {.Legs = 1.04f, .Neck = 0.84f, .Head = 1.05f},
         .Face = {.Jaw = -0.4f, .Eyes = 0.4f, .Lips = 0.3f},
         .Hair = HairStyle::Bob(),
         .SkinColour = Rgb(0xd7a27c),
         .HairColour = Rgb(0xe2b65a),
         .EyeColour = Rgb(0x3a86c8),
         .LipColour = Rgb(0xb5434a),
         .Wears = Skirt(Rgb(0x222831)) + Blazer(Rgb(0xd62839), Rgb(0xf7f7f2)) + Shoes(Rgb(0x222831))},
    };
}

}  // namespace content
