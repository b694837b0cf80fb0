// What the hero can wear. Each suit comes from a place of his city and has a cut of its own, so that one knows it by
// its outline; magenta is on all of them.
#include "content/hero/Hero.h"

namespace content {
namespace {

using Rows = std::vector<std::vector<Vec2>>;

constexpr Color Magenta = Color::Hex(0xfa1a70), DeepMagenta = Color::Hex(0xb0124e);
constexpr Color Night = Color::Hex(0x262b3d), Chalk = Color::Hex(0xedf0f5);
constexpr CapeColours HeroCape{Magenta, DeepMagenta};

// ---- signs and seams: rows of points on chest or back, millimetres ----

/// The right wing of the V on his chest.
Rows Wing() {
    Rows rows(2);
    for (int i = 0; i <= 7; i++) {
        const float out = i / 7.f, x = 148 * out, y = 1268 + 142 * std::pow(out, 1.25f),
                    height = 56 * (1 - 0.66f * out);
        rows[0].push_back({x, y - height * 0.45f});
        rows[1].push_back({x, y + height * 0.55f});
    }
    return rows;
}

/// A ring, or part of it, in degrees from the right over the top.
Rows Arc(Vec2 middle, float inner, float outer, float from, float to, int steps = 12) {
    Rows rows(2);
    for (int i = 0; i <= steps; i++) {
        const float angle = engine::Radians(std::lerp(from, to, float(i) / float(steps)));
        const Vec2 out(std::cos(angle), std::sin(angle));
        rows[0].push_back(middle + out * inner);
        rows[1].push_back(middle + out * outer);
    }
    return rows;
}
Rows Disc(Vec2 middle, float radius) { return Arc(middle, 0.1f, radius, 0, 360); }

/// A strap from one point to another.
Rows Band(Vec2 from, Vec2 to, float halfWidth, int steps = 8) {
    const Vec2 along = engine::Normalised(to - from), aside = Vec2(-along.y, along.x) * halfWidth;
    Rows rows;
    for (int i = 0; i <= steps; i++) {
        const Vec2 at = glm::mix(from, to, float(i) / float(steps));
        rows.push_back({at - aside, at, at + aside});
    }
    return rows;
}

/// A wave across the chest.
Rows Wave(float y, float halfWidth, float height) {
    Rows rows(2);
    for (int i = 0; i <= 16; i++) {
        const float x = halfWidth * (i / 8.f - 1), up = 13 * std::sin(x * 0.045f);
        rows[0].push_back({x, y + up - height / 2});
        rows[1].push_back({x, y + up + height / 2});
    }
    return rows;
}

// ---- pieces ----

Garment Skin(Surface cloth, float thickness = 2) {
    return {.Cloth = cloth, .Thickness = thickness, .Trunk = {0, 1530}, .Arms = {-1, 2}, .Legs = {-1, 2}};
}
Garment Gloves(Surface cloth, float from = 0.755f, float thickness = 5) {
    return {.Cloth = cloth, .Thickness = thickness, .Arms = {from, 2}, .Hands = true};
}
Garment Boots(Surface cloth, float from = 0.69f, float thickness = 7) {
    return {.Cloth = cloth,
            .Thickness = thickness,
            .Legs = {from, 2},
            .Feet = true,
            .Soles = (cloth.Colour * 0.6f).WithAlpha(1)};
}
Garment Belt(Surface cloth, Surface buckle, float thickness = 6) {
    return {.Cloth = cloth,
            .Thickness = thickness,
            .Trunk = {1045, 1080},
            .Patches = {{.Cloth = buckle, .Rows = Disc({0, 1062}, 24), .Lift = 4}}};
}
Garment Clasps(Surface cloth) {  // hold the cape; they lean like the wings of his sign
    return {.Patches = {{.Cloth = cloth, .Rows = Band({52, 1456}, {92, 1492}, 8, 4), .Lift = 22, .Mirrored = true}}};
}

// ---- the suits ----

Suit FirstFlight() {
    const Surface body{Night, Finish::Suit}, chalk{Chalk, Finish::Suit}, trim{Magenta, Finish::Suit};
    Garment skin = Skin(body);
    skin.Patches = {{.Cloth = chalk, .Rows = Wing(), .Lift = 4.5f, .Mirrored = true}};
    const Garment cuffs{.Cloth = trim, .Thickness = 10, .Arms = {0.72f, 0.755f}, .Legs = {0.66f, 0.69f}};
    return {"First flight", Outfit(skin) + Belt(chalk, trim) + Gloves(chalk) + Boots(chalk) + cuffs + Clasps(chalk),
            HeroCape};
}

/// The sun comes up over the sea: bands of light around him, a half sun on his chest.
Suit Daybreak() {
    const Surface sky{Color::Hex(0xf7e7d2), Finish::Suit}, sun{Color::Hex(0xffb53c), Finish::Suit},
        glow{Color::Hex(0xff8a5c), Finish::Suit}, sea{Color::Hex(0x3d4f7c), Finish::Suit};
    Garment skin = Skin(sky);
    skin.Patches = {{.Cloth = sun, .Rows = Arc({0, 1262}, 0.1f, 62, 0, 180), .Lift = 4}};
    for (int ray = 0; ray < 5; ray++)
        skin.Patches.push_back(
            {.Cloth = sun, .Rows = Arc({0, 1262}, 78, 112, 20 + 32.f * ray, 32 + 32.f * ray, 2), .Lift = 4});
    const Garment horizon{.Cloth = glow, .Thickness = 3, .Trunk = {1180, 1225}};
    const Garment water{.Cloth = sea, .Thickness = 3, .Trunk = {0, 1180}, .Legs = {-1, 0.62f}};
    const Garment bands{.Cloth = glow, .Thickness = 4, .Arms = {0.36f, 0.44f}, .Legs = {0.62f, 0.67f}};
    const Garment upperBands{.Cloth = sun, .Thickness = 4, .Arms = {0.3f, 0.36f}, .Legs = {0.67f, 0.72f}};
    return {"Daybreak",
            Outfit(skin) + horizon + water + bands + upperBands + Gloves(sea, 0.86f) + Boots(sky, 0.72f) + Clasps(sun),
            HeroCape};
}

/// A long coat for long nights, with strips that shine like windows. No cape: his coat flies.
Suit NightWatch() {
    const Color coat = Color::Hex(0x1d2130);
    const Surface cloth{coat}, lining{Magenta}, light{Color::Hex(0xffd98a), Finish::Glow};
    const Garment below = Skin({Color::Hex(0x3a4058), Finish::Suit});
    const Garment outer{
        .Cloth = cloth,
        .Thickness = 14,
        .Trunk = {1040, 1528},
        .Arms = {-1, 0.9f},
        .Loose = {0.2f, 0.6f, 0},
        .Drapes = {{.Top = 1110, .Bottom = 540, .Lift = 22, .Flare = 70, .Rows = 7}},
        .Patches = {{.Cloth = lining, .Rows = Band({8, 1150}, {54, 1478}, 20), .Lift = 4, .Mirrored = true},
                    {.Cloth = light, .Rows = Band({112, 1330}, {112, 1366}, 15, 2), .Lift = 3},
                    {.Cloth = light, .Rows = Band({-120, 1250}, {120, 1250}, 8, 12), .Lift = 4, .Behind = true}}};
    const Garment strips{.Cloth = light, .Thickness = 16, .Arms = {0.62f, 0.65f}};
    const Garment belt{.Cloth = lining, .Thickness = 20, .Trunk = {1075, 1108}};
    return {"Night watch",
            Outfit(below) + outer + strips + belt + Gloves({Color::Hex(0x12141d), Finish::Leather}, 0.88f) +
                Boots({Color::Hex(0x12141d), Finish::Leather}, 0.6f, 9),
            std::nullopt};
}

/// An oilskin smock, a rope slung round him and high rubber boots, from the people at the cranes.
Suit Harbour() {
    const Surface oilskin{Color::Hex(0x16828a), Finish::Leather}, rubber{Color::Hex(0x263a46), Finish::Leather},
        rope{Color::Hex(0xe0c48c)}, foam{Color::Hex(0xe9f4f2)}, wool{Color::Hex(0x4c5f69)};
    const Garment below = Skin(wool, 3);
    const Garment smock{.Cloth = oilskin,
                        .Thickness = 4,
                        .Trunk = {1050, 1470},
                        .Arms = {-1, 0.7f},
                        .Loose = {0.25f, 0, 0},
                        .Drapes = {{.Top = 1120, .Bottom = 900, .Lift = 12, .Flare = 8, .Rows = 4}},
                        .Patches = {{.Cloth = rope, .Rows = Band({-118, 1150}, {112, 1455}, 15, 16), .Lift = 15},
                                    {.Cloth = foam, .Rows = Wave(1190, 112, 13), .Lift = 9}}};
    const Garment hems{.Cloth = foam, .Thickness = 10, .Arms = {0.66f, 0.7f}};
    return {"Harbour",
            Outfit(below) + smock + hems + Gloves(rubber, 0.82f, 6) + Boots(rubber, 0.42f, 8) + Clasps(rope),
            HeroCape,
            {{Headgear::Beanie, wool.Colour}}};
}

/// Cut from the rock of the hill with the heads: plates, moss in the joints.
Suit StoneHead() {
    const Surface rock{Color::Hex(0x9b948a)}, dark{Color::Hex(0x6d675f)}, moss{Color::Hex(0x6f8c4a)};
    Garment skin = Skin(moss, 3);
    // clang-format off
    const Garment chest{.Cloth = rock, .Thickness = 5, .Trunk = {1215, 1500}, .Arms = {-1, 0.2f},
                        .Patches = {{.Cloth = dark, .Rows = Band({30, 1392}, {108, 1392}, 13, 5), .Lift = 3, .Mirrored = true},
                                    {.Cloth = dark, .Rows = Band({0, 1395}, {0, 1300}, 13, 5), .Lift = 5},
                                    {.Cloth = dark, .Rows = Band({-52, 1262}, {52, 1262}, 8, 6), .Lift = 3}}};
    // clang-format on
    const Garment waist{.Cloth = rock, .Thickness = 7, .Trunk = {1090, 1195}};
    const Garment hips{.Cloth = dark, .Thickness = 8, .Trunk = {0, 1070}, .Legs = {-1, 0.2f}};
    const Garment limbs{.Cloth = rock, .Thickness = 7, .Arms = {0.26f, 0.44f}, .Legs = {0.24f, 0.42f}};
    return {"Stone head", Outfit(skin) + chest + waist + hips + limbs + Gloves(rock, 0.58f, 8) + Boots(dark, 0.56f, 8),
            HeroCape};
}

/// For the quiet above the clouds: padded, with a ring round his chest and lights to be found by.
Suit Orbit() {
    const Surface shell{Color::Hex(0xdfe5ee)}, joint{Color::Hex(0x4a5468)}, ring{Magenta, Finish::Suit},
        lamp{Color::Hex(0x9fe8ff), Finish::Glow};
    Garment body = Skin(joint, 6);
    // clang-format off
    const Garment trunk{.Cloth = shell, .Thickness = 26, .Trunk = {1110, 1500}, .Arms = {-1, 0.4f}, .Loose = {0.6f, 0.7f, 0},
                        .Patches = {{.Cloth = joint, .Rows = Band({-58, 1222}, {58, 1222}, 34, 8), .Lift = 9},
                                    {.Cloth = lamp, .Rows = Disc({-34, 1222}, 11), .Lift = 13},
                                    {.Cloth = lamp, .Rows = Disc({0, 1222}, 11), .Lift = 13},
                                    {.Cloth = ring, .Rows = Disc({34, 1222}, 11), .Lift = 13}}};
    // clang-format on
    const Garment orbit{.Cloth = ring, .Thickness = 33, .Trunk = {1296, 1322}};
    const Garment legs{.Cloth = shell, .Thickness = 20, .Trunk = {0, 1060}, .Legs = {-1, 0.44f}, .Loose = {0, 0, 0.7f}};
    const Garment shins{.Cloth = shell, .Thickness = 18, .Arms = {0.56f, 0.86f}, .Legs = {0.56f, 0.8f}};
    const Garment bands{.Cloth = ring, .Thickness = 22, .Arms = {0.68f, 0.72f}, .Legs = {0.3f, 0.33f}};
    const Garment collar{.Cloth = joint, .Thickness = 24, .Trunk = {1500, 1545}};
    return {
        "Orbit",
        Outfit(body) + trunk + orbit + legs + shins + bands + collar + Gloves(joint, 0.86f, 9) + Boots(joint, 0.8f, 18),
        std::nullopt,
        {{Headgear::Helmet, shell.Colour}}};
}

}  // namespace

const std::vector<Suit>& Suits() {
    static const std::vector<Suit> suits{FirstFlight(), Daybreak(), NightWatch(), Harbour(), StoneHead(), Orbit()};
    return suits;
}

}  // namespace content
