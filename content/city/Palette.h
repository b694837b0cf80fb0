/*
 * Holds the fixed colours for walls, roofs, plants, ground and cars, and a way to pick one from a
 * list by chance. The lists are plain arrays whose length Choose takes from their type, so a list
 * can grow without other changes here. Adding or moving an entry does change which colour a given
 * chance yields.
 */
#pragma once
// The colours of the city. Magenta belongs to the hero and stands nowhere here.
#include "engine/core/Maths.h"

#include <algorithm>

namespace content::palette {

using engine::Color;

/// One of them, by a chance of 0..1.
template <size_t N>
Color Choose(const Color (&colors)[N], float chance) {
    // Every entry has an equal share: of eight colours, 0.3 gives 2.4 and so the third. A chance
    // of exactly 1 would point past the end and is held at the last one. The chance must not be
    // negative, as it becomes an unsigned index.
    return colors[std::min(size_t(chance * N), N - 1)];
}

inline constexpr Color DowntownWalls[] = {Color::Hex(0xE6E6E3), Color::Hex(0xF0E0C7), Color::Hex(0x85A8C7),
                                          Color::Hex(0xF7F5ED), Color::Hex(0xDBAD8A), Color::Hex(0x6B94AD),
                                          Color::Hex(0xEDCCA8), Color::Hex(0xCC856B)};
inline constexpr Color MidtownWalls[] = {Color::Hex(0xF2E0C2), Color::Hex(0xE69E75), Color::Hex(0xF5F0E0),
                                         Color::Hex(0xD67A61), Color::Hex(0xEDC785), Color::Hex(0xB2CCCC),
                                         Color::Hex(0xFAEBD6), Color::Hex(0xCCB2A8)};
inline constexpr Color GardenWalls[] = {Color::Hex(0xFAF2E0), Color::Hex(0xF5D6A8), Color::Hex(0xEBB28F),
                                        Color::Hex(0xC7DBDB), Color::Hex(0xF7E6C2), Color::Hex(0xE6CCCC),
                                        Color::Hex(0xDBE6D1), Color::Hex(0xFCF7F0)};
inline constexpr Color Tiles[] = {Color::Hex(0xD66B47), Color::Hex(0xC76142), Color::Hex(0xE08057),
                                  Color::Hex(0xBD5C47), Color::Hex(0xDB7542), Color::Hex(0xCC7057)};
inline constexpr Color Accents[] = {Color::Hex(0xE05C42), Color::Hex(0x21858F), Color::Hex(0xF2B238),
                                    Color::Hex(0x385C8F), Color::Hex(0xC7573D), Color::Hex(0x5C8F70)};

inline constexpr Color SheetMetal[] = {Color::Hex(0x8FA8B0), Color::Hex(0xB8BFC7), Color::Hex(0xC7573D),
                                       Color::Hex(0x4F8F96), Color::Hex(0xD9A441), Color::Hex(0x6B8CAD)};

inline constexpr Color Leaves[] = {Color::Hex(0x6BAD3D), Color::Hex(0x579E3D), Color::Hex(0x78B042),
                                   Color::Hex(0x61A34D), Color::Hex(0x4D9147), Color::Hex(0x85B842)};
// Two entries, so a chance below 0.5 takes the first.
inline constexpr Color Blossoms[] = {Color::Hex(0xF29EA8), Color::Hex(0xF5B3B0)};
// Land::Streets gives one of these to each chunk, together with the number that tells the shader
// its kind.
inline constexpr Color Lawn = Color::Hex(0x789954), Paving = Color::Hex(0xCCC4B8), Plaza = Color::Hex(0xE0D1BD),
                       Yard = Color::Hex(0xA39C92);

// Ten paints, a tenth of the chances each; a colour listed twice would be seen twice as often.
inline constexpr Color CarPaint[] = {
    Color::Hex(0xC24226), Color::Hex(0x306BA3), Color::Hex(0xF0EDE6), Color::Hex(0x248080), Color::Hex(0xEDB038),
    Color::Hex(0x3D424F), Color::Hex(0xB8BDC4), Color::Hex(0x809E66), Color::Hex(0xE6D6B8), Color::Hex(0xDB733D)};

// Single colours, used by name and not by chance. Metal has the same value as the second
// SheetMetal entry but is separate, so a change to one does not reach the other.
inline constexpr Color PaleRoof = Color::Hex(0xC7C2B8), DarkRoof = Color::Hex(0x808085), Metal = Color::Hex(0xB8BFC7),
                       White = Color::Hex(0xEDEBE3), RoofGarden = Color::Hex(0x5C943D), Bush = Color::Hex(0x528A33),
                       SolarPanel = Color::Hex(0x1A294D), Pool = Color::Hex(0x2EB8C7), Iron = Color::Hex(0x333842),
                       Terracotta = Color::Hex(0xCC6B47);

}  // namespace content::palette
