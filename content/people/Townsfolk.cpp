/*
 * Makes the figures of the street's crowd and notes which group each belongs to. The casting first
 * lists maker functions, from a table of roles and from seeded random looks, and hands out their
 * numbers to the groups at once. MakeNext then runs one maker per call and appends its figure, so
 * a figure's number is the number of its maker. MakeFigure gives each body its face, its animation
 * graph, the components that move it and the palette for its clothes. The casting is a single
 * static object, so whoever asks gets the same figures.
 */
#include "content/people/Townsfolk.h"

#include "content/figures/People.h"
#include "content/figures/Person.h"
#include "content/figures/clothes/Wardrobe.h"
#include "content/people/Faces.h"
#include "content/people/TownStates.h"
#include "content/people/Townsman.h"
#include "content/story/cast/Cast.h"
#include "engine/core/Log.h"
#include "game/foundation/assets/ColorHolder.h"
#include "game/foundation/scenery/ApplyColorPalette.h"
#include "game/session/GenericEventReceiver.h"

#include <functional>

namespace content {
namespace {

using engine::Color, engine::Ref, engine::SceneObject;
using namespace wear;

constexpr Color Rgb(uint32_t rgb) { return Color::Hex(rgb); }

// A street is mostly quiet: two of five wear a strong colour, the others what hangs in every wardrobe.
constexpr Color Strong[] = {Rgb(0xe4572e), Rgb(0xf2c14e), Rgb(0x2a9d8f), Rgb(0xc8323c), Rgb(0x3f9fd0),
                            Rgb(0x7654b8), Rgb(0x2f6fd6), Rgb(0x6aa84f), Rgb(0xf08a24)};
constexpr Color Quiet[] = {Rgb(0xf1ede4), Rgb(0xd9d2c4), Rgb(0x9fb3c4), Rgb(0x5d6f86), Rgb(0x2f3a4f), Rgb(0x8b8f94),
                           Rgb(0xb9a58a), Rgb(0x6e7d62), Rgb(0xc9a9a0), Rgb(0x3a3b40), Rgb(0xe7dfc8), Rgb(0xa8646a)};
constexpr Color Bottoms[] = {Rgb(0x3d5a80), Rgb(0x2b3f5c), Rgb(0x5f7fa6), Rgb(0x2b2d35), Rgb(0x6b705c),
                             Rgb(0xb7a27f), Rgb(0x4a5568), Rgb(0x23272e), Rgb(0x7a6a5a), Rgb(0xd8d0c0)};
constexpr Color Suits[] = {Rgb(0x2f3a4f), Rgb(0x3a3b40), Rgb(0x5d6f86), Rgb(0x8a7f70)};
constexpr Color Coats[] = {Rgb(0xb08a5c), Rgb(0x33415a), Rgb(0x70747c), Rgb(0x7c3844),
                           Rgb(0x44604e), Rgb(0xd8a83e), Rgb(0x3a3b40)};
constexpr Color ShoeColours[] = {Rgb(0xf0f0ec), Rgb(0x2c2c30), Rgb(0x4a2c2a),
                                 Rgb(0xd9d4c8), Rgb(0x6a5038), Rgb(0xd24040)};

/// One row of the cast. Chance alone gives clumps: most of them in vests and shorts.
struct Role {
    const char* Name;  ///< Says which dyes fit, see `DyesFor`.
    bool Woman;
    float Age, Fat, Muscle, Height;
    // Used unchecked as an index into SkinTones.
    int Skin;  // 0 fair .. 7 dark
    // Hair and clothes are functions, so they are built only when the figure is made and not when
    // the table is.
    HairStyle (*Hair)();
    uint32_t HairColour;
    Outfit (*Wears)();
    // A negative kind means a bare head; LookOf tests for it before it adds anything.
    Headgear::Kind Gear = Headgear::Kind(-1);
    Beard Beard{};
};
// Ordered from fair to dark, one entry for each value that Role::Skin may have.
constexpr uint32_t SkinTones[] = {0xf2cdb0, 0xe8bc98, 0xe0ac86, 0xd09a72, 0xc18a62, 0xa06a48, 0x8a5638, 0x6b4029};
constexpr Color White = Rgb(0xf4f2ec), Leather = Rgb(0x3a2a22);

// These three mark a garment with the palette that recolours it. A suit wraps its trousers in Top
// as well, so both halves get the same colour. What stays outside, such as leather shoes, a tie or
// the band across the shirt, keeps the colour given in the table.
Outfit Top(Outfit outfit) { return outfit.Dyed(Dye::First); }
Outfit Bottom(Outfit outfit) { return outfit.Dyed(Dye::Second); }
Outfit OnFeet(Outfit outfit) { return outfit.Dyed(Dye::Third); }
constexpr Color Any = Rgb(0x7f7f81);  // dyed anew for each person

// clang-format off
const Role Roles[] = {
    {"blazer", true, 0.15f, 0, 0.15f, 1.72f, 1, HairStyle::Bob, 0xc8924a, [] { return Bottom(Trousers(Any)) + Top(Blazer(Any, White)) + Shoes(Leather); }},
    {"suit", false, 0.35f, 0.15f, 0.25f, 1.83f, 2, HairStyle::Combed, 0x3a2a20, [] { return Top(Trousers(Any)) + Top(Jacket(Any, White)) + Tie(Rgb(0xa83238)) + Shoes(Leather); }, Headgear::Glasses},
    {"dress", true, 0.05f, 0.05f, 0.1f, 1.68f, 4, HairStyle::Long, 0x2b1b14, [] { return Top(Dress(Any, White)) + OnFeet(Sneakers(Any)); }},
    {"hoodie", false, 0.1f, 0, 0.3f, 1.79f, 6, HairStyle::Curly, 0x15100e, [] { return Bottom(Jeans(Any)) + Top(Hoodie(Any)) + OnFeet(Sneakers(Any)); }},
    {"coat", true, 0.95f, 0.35f, 0.2f, 1.60f, 1, HairStyle::Knot, 0xc4c4c6, [] { return Bottom(Leggings(Any)) + Top(Coat(Any)) + Shoes(Leather); }, Headgear::Glasses},
    {"shirt", false, 0.4f, 0.85f, 0.3f, 1.76f, 5, HairStyle::Cropped, 0x1c1512, [] { return Bottom(Trousers(Any)) + Top(Shirt(Any)) + Shoes(Leather); }, Headgear::Kind(-1), Beard::Full},
    {"open coat", true, 0.2f, 0.1f, 0.15f, 1.66f, 7, HairStyle::Curly, 0x15100e, [] { return Bottom(Jeans(Any)) + Top(OpenCoat(Any, Rgb(0xe8d8b8))) + Boots(Leather); }},
    {"band shirt", false, 0.05f, 0, 0.15f, 1.74f, 0, HairStyle::Tousled, 0xa8562e, [] { return Bottom(Jeans(Any)) + ChestBand(Top(TShirt(Any)), White) + OnFeet(Sneakers(Any)); }},
    {"blouse", true, 0.3f, 0.65f, 0.2f, 1.63f, 3, HairStyle::PonyTail, 0x4a3020, [] { return Bottom(Jeans(Any)) + Top(Blouse(Any)) + OnFeet(Sneakers(Any)); }},
    {"suit with a coat", false, 1, 0.25f, 0.15f, 1.71f, 2, HairStyle::None, 0xb9b9bd, [] { return Top(Trousers(Any)) + Top(Coat(Any)) + Shoes(Leather); }, Headgear::Glasses, Beard::Full},
    {"sporty", true, 0.1f, 0, 0.35f, 1.70f, 2, HairStyle::PonyTail, 0xe2b65a, [] { return Leggings(Rgb(0x23262e)) + Top(TankTop(Any)) + OnFeet(Sneakers(Any)); }},
    {"sporty", false, 0.2f, 0.05f, 0.55f, 1.86f, 7, HairStyle::Cropped, 0x15100e, [] { return Socks(White) + Bottom(Shorts(Any)) + Top(TShirt(Any)) + OnFeet(Sneakers(Any)); }},
    {"elegant skirt", true, 0.45f, 0.2f, 0.1f, 1.65f, 0, HairStyle::Bob, 0x7a3a24, [] { return Bottom(Skirt(Any)) + Top(Blouse(Any)) + Shoes(Leather); }},
    {"suit without a tie", false, 0.3f, 0.1f, 0.3f, 1.80f, 3, HairStyle::Hero, 0x2b1f1a, [] { return Bottom(Jeans(Any)) + Top(OpenCoat(Any, White)) + Boots(Leather); }, Headgear::Kind(-1), Beard(2)},
    {"sweater", true, 0.05f, 0.05f, 0.15f, 1.62f, 5, HairStyle::Long, 0x1c1512, [] { return Bottom(Leggings(Any)) + Top(Hoodie(Any)) + OnFeet(Sneakers(Any)); }, Headgear::Beanie},
    {"worker", false, 0.35f, 0.3f, 0.6f, 1.78f, 4, HairStyle::Cropped, 0x2b1b14, [] { return Bottom(Overall(Any)) + Vest(Rgb(0xf08a24)) + Boots(Leather); }, Headgear::Cap, Beard(1)},
    {"elegant blazer", true, 0.25f, 0, 0.1f, 1.75f, 6, HairStyle::Knot, 0x15100e, [] { return Bottom(Skirt(Any)) + Top(Blazer(Any, Rgb(0xe8d0c0))) + Shoes(Leather); }},
    {"cap", false, 0.6f, 0.5f, 0.2f, 1.74f, 1, HairStyle::Combed, 0x8c8c92, [] { return Bottom(Trousers(Any)) + Top(Shirt(Any)) + OnFeet(Sneakers(Any)); }, Headgear::Cap},
};
// clang-format on

/// Colours of top, trousers and shoes.
std::shared_ptr<game::ColorHolder> Dyes(std::vector<Color> tops,
                                        std::vector<Color> bottoms = {std::begin(Bottoms), std::end(Bottoms)},
                                        std::vector<Color> shoes = {std::begin(ShoeColours), std::end(ShoeColours)}) {
    const auto dyes = std::make_shared<game::ColorHolder>();
    // The order is the contract with Dye: First picks from the tops, Second from the bottoms,
    // Third from the shoes. The lists were taken by value, so they can be moved out.
    for (std::vector<Color>* const colours : {&tops, &bottoms, &shoes})
        dyes->palettes.emplace_back().Colors = std::move(*colours);
    return dyes;
}

// Looks for a word anywhere in the name, and the first hit in the list wins. "man suit with a
// coat" holds two of the words and gets the suits, because "suit" stands before "coat". Names
// without any of them get the mixed colours. The holders are static and shared, so a change to one
// would show on everybody who uses it.
std::shared_ptr<game::ColorHolder> DyesFor(const std::string& name) {
    // Nine strong colours and twelve quiet ones make 21, so an even draw gives a strong one in 9
    // of 21 cases, about 43 percent. A colour added to either list shifts that share.
    static const auto mixed = [] {  // two of five wear a strong colour
        std::vector<Color> tops(std::begin(Strong), std::end(Strong));
        tops.insert(tops.end(), std::begin(Quiet), std::end(Quiet));
        return Dyes(std::move(tops));
    }();
    static const auto suits = Dyes({std::begin(Suits), std::end(Suits)});
    static const auto coats = Dyes({std::begin(Coats), std::end(Coats)});
    // Those in working clothes are not dyed, but what is torn off them is.
    constexpr Color black = Rgb(0x23262e), grey = Rgb(0x39414f);
    // Lists with a single colour leave nothing to chance. Hoods and gowns fix only the top and
    // keep the usual bottoms and shoes.
    static const auto uniforms = Dyes({grey}, {grey}, {black}), hoods = Dyes({black}), gowns = Dyes({White});
    const std::pair<const char*, const std::shared_ptr<game::ColorHolder>&> special[] = {
        {"suit", suits}, {"coat", coats},       {"swat", uniforms},
        {"thug", hoods}, {"researcher", gowns}, {"doctor", gowns}};
    for (const auto& [word, dyes] : special)
        if (name.find(word) != std::string::npos) return dyes;
    return mixed;
}

// The random person supplies what the role does not say, above all the face. It has to come first,
// since the role's values are written over it. The seed depends only on the row, so a role keeps
// its face from run to run.
Look LookOf(const Role& role, size_t which) {
    Look look = RandomPerson(uint64_t(which) * 77 + 5, role.Woman ? Crowd::Women : Crowd::Men);  // the face
    look.Build = {role.Woman ? 1.f : 0.f, role.Fat, role.Muscle};
    look.Face.Age = role.Age;
    look.Height = role.Height;
    look.SkinColour = Rgb(SkinTones[role.Skin]);
    // Skins above 2 get brown eyes. Among the fair ones every third row has green eyes and the
    // others blue: row 0 gets green, row 1 blue.
    look.EyeColour = role.Skin > 2 ? Rgb(0x3b2416) : which % 3 ? Rgb(0x3f7fa8) : Rgb(0x4f8a54);
    look.LipColour = engine::Lerp(look.SkinColour, Rgb(0xa8323c), role.Woman ? 0.6f : 0.2f);
    look.Hair = role.Hair();
    look.HairColour = Rgb(role.HairColour);
    look.Beard = role.Beard;
    look.Wears = role.Wears();
    // The random look may have brought something for the head, but here the role alone decides.
    look.OnHead.clear();
    // Locks would stick out through a cap or a beanie. Glasses leave the hair alone. This must
    // follow the line that sets the hair.
    if (role.Gear == Headgear::Cap || role.Gear == Headgear::Beanie) look.Hair.Locks.clear();
    if (int(role.Gear) >= 0) look.OnHead.push_back({role.Gear, Rgb(which % 2 ? 0x2f4a6a : 0xb0483c)});
    return look;
}

// Compared with the figure's name in MakeFigure, where it selects the wordless face. It holds none
// of the words in DyesFor, so he gets the mixed colours.
constexpr const char* OfStory = "man of the story";

// The name does more than label: "swat" and "thug" must match exactly to get their voices, while
// DyesFor searches for words within it. Embody comes first because the face, the acting and the
// animator settings need the person that it returns.
Ref<SceneObject> MakeFigure(const std::string& name, const Look& look) {
    const Ref<SceneObject> figure = engine::NewTemplate(name);
    const Person person = Embody(figure, look, {1500, 380});
    const bool isOfficer = name == "swat", isThug = name == "thug";
    AddFace(person.Face, isOfficer ? "officer" : isThug ? "thug" : name == OfStory ? "wordless" : VoiceFor(look));
    AddActing(person);
    person.Animator->Graph = TownStates();
    person.Animator->RestUnseen = true;
    // Starts at 1, so the finest level keeps the shadows it was made with. Level 1 casts them too,
    // and those beyond do not.
    for (size_t level = 1; level < person.Levels.size(); ++level)  // their own shadows only from close by
        for (const auto& part : person.Levels[level]->InChildren<engine::SkinnedMeshRenderer>(true))
            part->CastShadows = level == 1 ? engine::Shadows::On : engine::Shadows::Off;
    // The graph set above reads this component in its live states, and Townsman drives it.
    const auto legs = figure->Add<Stride>();
    figure->Add<Outing>();
    const auto mind = figure->Add<Townsman>();
    // Townsman derives gait, nerve and running speed from these when it starts, so they must be
    // set before that.
    mind->Female = look.Build.Female;
    mind->Fat = look.Build.Fat;
    mind->Age = look.Face.Age;
    // Receives both the timed events of the clips and the footsteps that Townsman reports.
    figure->Add<game::GenericEventReceiver>();
    const auto dyes = figure->Add<game::ApplyColorPalette>();
    dyes->Type = game::PaletteType::Pedestrian;
    dyes->ColorPalette = DyesFor(name);
    return figure;
}

/// Who belongs to which group. The figures are made later, one by one.
struct Casting {
    Townsfolk Cast;
    // A maker's place here is the number of its figure, so makers may only be appended.
    std::vector<std::function<Ref<SceneObject>()>> Makers;  ///< One for each figure.

    Casting();
    void Add(std::vector<int>& group, std::function<Ref<SceneObject>()> make) {
        // The number is taken before the maker is added: with 18 makers present the next one is
        // number 18. Swapping the two lines would put each number one too high.
        group.push_back(int(Makers.size()));
        Makers.push_back(std::move(make));
    }
    void Add(std::vector<int>& group, const char* name, uint64_t seed, Crowd crowd) {
        // Only the pointer to the name is copied, so it has to be a literal or something else that
        // lives as long as the casting.
        Add(group, [=] { return MakeFigure(name, RandomPerson(seed, crowd)); });
    }
};

Casting::Casting() {
    // The roles must be added before anybody else: Citizens takes the row as the figure's number,
    // which holds only while the list starts empty. The 18 rows get 0 to 17, then come swat with
    // 18 and 19, thugs with 20 to 22, researchers with 23 and 24 and the doctor with 25.
    for (size_t i = 0; i < std::size(Roles); ++i) {
        const Role& role = Roles[i];
        Add(role.Woman ? Cast.Women : Cast.Men, [&role, i] {
            return MakeFigure(engine::Concat(role.Woman ? "woman " : "man ", role.Name), LookOf(role, i));
        });
        Cast.Citizens.push_back(int(i));
    }
    for (uint64_t i = 0; i < 2; ++i) Add(Cast.Swat, "swat", 31 + i, Crowd::Swat);
    for (uint64_t i = 0; i < 3; ++i) Add(Cast.Thugs, "thug", 51 + i, Crowd::Thugs);
    for (uint64_t i = 0; i < 2; ++i)
        Add(Cast.Researchers, [i] {
            // The look is drawn before the name, because the name depends on whether it is a
            // woman. Either name contains "researcher", which selects the gowns.
            const Look look = RandomPerson(71 + i, Crowd::Researchers);
            return MakeFigure(look.Build.Female > 0.5f ? "woman researcher" : "man researcher", look);
        });
    Add(Cast.Doctors, "man doctor", 91, Crowd::Researchers);
    // He gets number 26 and is put in no group, so a pick from the groups cannot return him.
    Cast.Olm = int(Makers.size());
    Makers.push_back([] { return MakeFigure(OfStory, cast::OlmLook()); });
}

Casting& TheCasting() {
    // Built at the first call, which only lists the makers; the costly figures come later.
    static Casting casting;
    return casting;
}

}  // namespace

// The count of finished figures is also the number of the next maker. The call that makes the last
// figure still returns true; the one after it returns false.
bool Townsfolk::MakeNext() {
    auto& [cast, makers] = TheCasting();
    if (cast.Figures.size() == makers.size()) return false;
    cast.Figures.push_back(makers[cast.Figures.size()]());
    return true;
}

// Makes whatever MakeNext has not made yet before it returns. Once all are there it costs a single
// comparison.
const Townsfolk& Townsfolk::Everybody() {
    while (MakeNext()) {}
    return TheCasting().Cast;
}

}  // namespace content
