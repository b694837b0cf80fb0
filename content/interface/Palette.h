#pragma once
// What the interface is made of. Magenta is the player: the cape lies where he is, and only there. White is what is
// set, gold what the city wants and gives. Letters on any of the three are ink.
#include "engine/core/Maths.h"
#include "engine/ui/text/TextStyle.h"

namespace content {

using engine::Color;

inline constexpr Color Magenta = Color::Hex(0xFA1A70), Glove = Color::Hex(0xEDF0F5), Gold = Color::Hex(0xFFC23D),
                       Slate = Color::Hex(0x262B3D), Ink = Color::Hex(0x0D101B);

/// How strongly things show; a colour with another alpha.
inline constexpr float Soft = 0.68f;                  ///< Words of second rank.
inline constexpr Color Glass = Ink.WithAlpha(0.84f);  ///< Under all words on the moving city.

/// All cuts have the slope of the letters: so far right for each step up.
inline constexpr float Slope = 1 / 6.f;

namespace type {
using engine::TextStyle, engine::Typeface;

inline constexpr TextStyle Title{Typeface::Display, 112, -0.03f, 0.94f, true};
inline constexpr TextStyle Heading{Typeface::Display, 56, -0.02f, 1, true};  ///< Lines of menus and numbers, too.
inline constexpr TextStyle Label{Typeface::Display, 32, -0.01f, 1.15f};      ///< Buttons and names.
inline constexpr TextStyle Body{Typeface::Plain, 32, -0.01f, 1.35f};
inline constexpr TextStyle Small{Typeface::Strong, 24, 0, 1.35f};  ///< Nothing is smaller.
}  // namespace type

}  // namespace content
