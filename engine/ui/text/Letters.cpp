/*
 * Draws letters with FreeType and packs them, one byte a pixel, into a shared page. `Get` looks a
 * letter up by glyph, font, size and quarter; when it is new, `Draw` renders it and `Write`
 * appends its rows. A full page is replaced and all known bitmaps are forgotten, so ask for `Page`
 * after `Get`: a new `At` counts only in the page that is current then.
 */
#include "engine/ui/text/Letters.h"

#include "engine/core/Maths.h"
#include "engine/render/Texture.h"
#include "engine/ui/text/Fonts.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <unordered_map>

namespace engine {
namespace {

constexpr float SizeSteps = 8;            // a pixel is as many sizes
constexpr float MiddleOfLetters = 0.28f;  // ems above the baseline: there slanted letters stay in place
constexpr size_t PageSize = 1 << 22;      // a buffer of 16 MB would take 40 ms to make

std::unordered_map<uint64_t, Letters::Bitmap> Bitmaps;
std::shared_ptr<BufferTexture> Writing;
std::shared_ptr<const Texture> Reading;  // the same
size_t Used = 0;

/// What was drawn from the full page keeps it.
void BeginPage() {
    Reading = Writing = std::make_shared<BufferTexture>(PageSize);
    Used = 0;
    Bitmaps.clear();
}

uint32_t Write(const FT_Bitmap& bitmap) {
    static std::vector<std::byte> rows;
    rows.clear();
    for (unsigned y = 0; y < bitmap.rows; ++y) {
        // FreeType may pad its rows, so they are copied one by one at `pitch` and lie here without
        // gaps.
        const auto* row = reinterpret_cast<const std::byte*>(bitmap.buffer) + ptrdiff_t(y) * bitmap.pitch;
        rows.insert(rows.end(), row, row + bitmap.width);
    }
    if (!Writing || Used + rows.size() > PageSize) BeginPage();
    Writing->Write(Used, rows);
    return uint32_t(std::exchange(Used, Used + rows.size()));
}

}  // namespace

const std::shared_ptr<const Texture>& Letters::Page() {
    if (!Writing) BeginPage();
    return Reading;
}

Letters::Bitmap Letters::Get(const ShapedLetter& letter, float pixels, int quarter) {
    const auto size = uint64_t(RoundToInt(pixels * SizeSteps));
    // Glyph takes 24 bits, font 8, size 30 and quarter 2; 14.3 pixels become size 114 and are
    // drawn at 14.25.
    const uint64_t key = letter.Glyph | uint64_t(letter.Font) << 24 | size << 32 | uint64_t(quarter) << 62;
    if (const auto known = Bitmaps.find(key); known != Bitmaps.end()) return known->second;
    const Bitmap drawn = Draw(letter, float(size) / SizeSteps, quarter);
    // Stored only after drawing: `Draw` may begin a new page, which empties the map. Empty bitmaps
    // are kept too, so spaces are not rendered again.
    Bitmaps[key] = drawn;
    return drawn;
}

Letters::Bitmap Letters::Draw(const ShapedLetter& letter, float pixels, int quarter) {
    const FT_Face face = fonts::Outlines(letter.Font);
    if (!face || FT_Set_Char_Size(face, 0, FT_F26Dot6(pixels * 64), 72, 72)) return {};
    if (FT_Load_Glyph(face, letter.Glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return {};
    FT_Outline* const outline = &face->glyph->outline;
    if (const float bolder = fonts::Bolder(letter.Font)) FT_Outline_Embolden(outline, FT_Pos(bolder * pixels * 64));
    if (const float slant = fonts::Slant(letter.Font)) {
        const FT_Matrix leaning{0x10000, FT_Fixed(slant * 0x10000), 0, 0x10000};
        FT_Outline_Transform(outline, &leaning);
        // At 100 pixels and a slant of 0.165 this moves the letter back by 4.62 pixels, just what
        // the slant added 28 pixels up.
        FT_Outline_Translate(outline, FT_Pos(-slant * MiddleOfLetters * pixels * 64), 0);
    }
    FT_Outline_Translate(outline, quarter * 16, 0);
    if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL)) return {};
    const FT_Bitmap& bitmap = face->glyph->bitmap;
    if (!bitmap.width || !bitmap.rows) return {};
    return {Write(bitmap), uint16_t(bitmap.width), uint16_t(bitmap.rows), int16_t(face->glyph->bitmap_left),
            int16_t(face->glyph->bitmap_top)};
}

}  // namespace engine
