#pragma once
// Letters as exact bitmaps, one for each size and quarter of a pixel: sharper than anything stretched, and a hundred
// times cheaper to make than distance fields. They lie one after another in a row of bytes that shaders read.
#include "engine/ui/text/ShapedText.h"

namespace engine {

class Texture;

class Letters {
public:
    struct Bitmap {
        uint32_t At = 0;  ///< In the page.
        uint16_t Width = 0, Height = 0;
        int16_t Left = 0, Top = 0;  ///< Pixels from the pen, right and up.
    };

    /// `pixels`: the letter's size; `quarter`: how many quarters of a pixel it stands right of a whole one.
    static Bitmap Get(const ShapedLetter& letter, float pixels, int quarter);
    /// Where the bitmaps lie that `Get` returns now. It holds about 20,000; a new one follows when it is full.
    static const std::shared_ptr<const Texture>& Page();

private:
    static Bitmap Draw(const ShapedLetter& letter, float pixels, int quarter);
};

}  // namespace engine
