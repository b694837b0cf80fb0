#pragma once
#include "engine/core/Maths.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// How letters differ from the rest of their text.
struct TextLook {
    uint32_t Color = 0;  ///< 0xRRGGBBAA; 0: the text's own.
    float Size = 1;      ///< Of the text's own.
    bool Bold = false;
};

struct TextSpan {
    std::string_view Words;
    TextLook Look;
};

/// The words between the tags. What isn't exactly a known tag is words, too, and what isn't closed ends with the text.
void ReadTags(std::string_view text, std::vector<TextSpan>& spans);

/// Content says what "yellow" looks like in this game.
void NameTextColor(std::string name, Color color);

}  // namespace engine
