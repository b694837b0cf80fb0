#pragma once
// The font files, for what shapes texts and draws letters.
#include "engine/ui/text/TextStyle.h"

struct hb_font_t;
struct FT_FaceRec_;

namespace engine::fonts {

using FontId = uint8_t;
constexpr int Em = 1 << 14;  ///< What `Shaper` counts in.

/// The font in which this letter looks best; `script` as the Unicode library counts them. `western`: the whole text
/// is Latin, Cyrillic or Greek. Black italics beside upright letters would look like a mistake.
FontId Find(char32_t letter, int script, Typeface typeface, bool western);
bool Has(FontId font, char32_t letter);

hb_font_t* Shaper(FontId font);
FT_FaceRec_* Outlines(FontId font);  ///< None when the file is missing.
float Bolder(FontId font);           ///< Ems to embolden by, where there is no bold file.
float Slant(FontId font);            ///< How far right letters go for each step up, where there is no slanted file.

}  // namespace engine::fonts
