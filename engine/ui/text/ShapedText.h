#pragma once
// Texts on their way from words to places of letters. What comes out is measured in ems, so it is the same in every
// window: resizing, zooming and shrinking to fit never shape anything again.
#include "engine/ui/text/TextStyle.h"

#include <memory>
#include <string_view>
#include <vector>

namespace engine {

constexpr float LeastShrunk = 0.75f;  ///< The share of their size to which texts shrink at most.

struct ShapedLetter {
    uint32_t Glyph;
    uint8_t Font;
    uint16_t Word;   ///< Gaps between words to the left of it in its line.
    float X, Y;      ///< Ems from the beginning of its line, up from the baseline.
    float Size;      ///< Ems.
    uint32_t Color;  ///< 0xRRGGBBAA from a tag, or 0.
};

struct ShapedLine {
    uint32_t Begin, End;  ///< Letters.
    float Width;
    uint16_t Gaps;  ///< Between words.
    bool EndsParagraph;
};

struct ShapedText {
    std::vector<ShapedLetter> Letters;
    std::vector<ShapedLine> Lines;
    float Width = 0;                        ///< Ems of the longest line.
    float Step = 1;                         ///< Ems from line to line.
    float Baseline = 0;                     ///< Ems from the middle of a line down to its letters' feet.
    float Highest = 0.73f, Lowest = -0.2f;  ///< Ems from the baseline to the ends of its tallest letters.
    float Shrunk = 1;                       ///< How much smaller it must be drawn to fit.
    bool Fits = true;

    float Height() const { return Step * float(Lines.size()); }
};

struct TextRoom {
    float Width = 0;            ///< Ems; 0: endless.
    int MostLines = 1;          ///< Lines that the text itself begins always count.
    std::string_view Language;  ///< Empty: the current one.
    bool ReadsTags = true;      ///< False: what the player types shows as it stands.
};

/// Asking again for the same costs a look-up.
std::shared_ptr<const ShapedText> ShapeText(std::string_view text, const TextStyle& style, const TextRoom& room = {});

/// Where the caret stands before each letter of one line and behind the last one, in ems.
std::vector<float> CaretPlaces(std::string_view text, const TextStyle& style, std::string_view language = {});

/// Where the letters begin as people count them, in bytes: a Hindi syllable is one, and so is an é made of two codes.
/// Whoever deletes, types out or colours single letters cuts here.
std::vector<int> LetterStarts(std::string_view text);

void ForgetShapes();

}  // namespace engine
