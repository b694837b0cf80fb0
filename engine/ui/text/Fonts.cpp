/*
 * Picks a font for each letter and hands out the opened font to whoever shapes or draws with it. A
 * `FontId` is an index into one table of files, and the same index finds the opened pair: a
 * HarfBuzz font for measuring and a FreeType face for outlines. `Find` asks `Has` about candidates
 * in order of preference, and `Has` opens files through `Get` on first use, so the search for a
 * rare letter may open many.
 */
#include "engine/ui/text/Fonts.h"

#include "engine/core/Log.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include <hb.h>
#include <unicode/uscript.h>

#include <algorithm>

namespace engine::fonts {
namespace {

constexpr std::string_view Folder = "/usr/share/fonts/";

struct File {
    int Script;
    const char* Path;
    float Bolder = 0, Slant = 0;
};
// These name the first rows of `Files`, so both must keep the same order; `WesternCount` is 4,
// where the other scripts begin.
enum Western : FontId { LeaningBlack, SemiBold, Medium, Bold, WesternCount };

/// After the western ones each script has its bold file and then its regular one.
constexpr File Files[] = {
    {USCRIPT_LATIN, "opentype/inter/InterDisplay-Black.otf", 0, 0.165f},  // its own italics misplace accents
    {USCRIPT_LATIN, "opentype/inter/Inter-SemiBold.otf"},
    {USCRIPT_LATIN, "opentype/inter/Inter-Medium.otf"},
    {USCRIPT_LATIN, "opentype/inter/Inter-Bold.otf"},
    {USCRIPT_ARABIC, "truetype/noto/NotoSansArabic-Bold.ttf"},
    {USCRIPT_ARABIC, "truetype/noto/NotoSansArabic-Regular.ttf"},
    {USCRIPT_HEBREW, "truetype/noto/NotoSansHebrew-Bold.ttf"},
    {USCRIPT_HEBREW, "truetype/noto/NotoSansHebrew-Regular.ttf"},
    {USCRIPT_DEVANAGARI, "truetype/noto/NotoSansDevanagari-Bold.ttf"},
    {USCRIPT_DEVANAGARI, "truetype/noto/NotoSansDevanagari-Regular.ttf"},
    {USCRIPT_BENGALI, "truetype/noto/NotoSansBengali-Bold.ttf"},
    {USCRIPT_BENGALI, "truetype/noto/NotoSansBengali-Regular.ttf"},
    {USCRIPT_TAMIL, "truetype/noto/NotoSansTamil-Bold.ttf"},
    {USCRIPT_TAMIL, "truetype/noto/NotoSansTamil-Regular.ttf"},
    {USCRIPT_MALAYALAM, "truetype/noto/NotoSansMalayalam-Bold.ttf"},
    {USCRIPT_MALAYALAM, "truetype/noto/NotoSansMalayalam-Regular.ttf"},
    {USCRIPT_MYANMAR, "truetype/noto/NotoSansMyanmar-Bold.ttf"},
    {USCRIPT_MYANMAR, "truetype/noto/NotoSansMyanmar-Regular.ttf"},
    {USCRIPT_THAI, "truetype/noto/NotoSansThai-Bold.ttf"},
    {USCRIPT_THAI, "truetype/noto/NotoSansThai-Regular.ttf"},
    {USCRIPT_HAN, "truetype/wqy/wqy-microhei.ttc", 0.035f},
    {USCRIPT_HAN, "truetype/wqy/wqy-microhei.ttc"},
};
constexpr FontId FileCount = FontId(std::size(Files));

struct Open {
    hb_font_t* Shaper = nullptr;
    FT_Face Outlines = nullptr;
};

FT_Library Library() {
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return library;
}

/// Opened when the first letter asks for it: nobody needs all of them. They stay open as long as the program runs.
const Open& Get(FontId font) {
    static Open open[FileCount];
    Open& o = open[font];
    // A missing file still leaves a HarfBuzz font here, an empty one without letters, so `Has`
    // says no and the file is not tried again.
    if (o.Shaper) return o;
    const std::string path = std::string(Folder) + Files[font].Path;
    hb_blob_t* bytes = hb_blob_create_from_file(path.c_str());
    hb_face_t* face = hb_face_create(bytes, 0);
    o.Shaper = hb_font_create(face);
    hb_font_set_scale(o.Shaper, Em, Em);
    hb_font_set_synthetic_slant(o.Shaper, Files[font].Slant);
    // The font keeps its own references to face and bytes; these two calls only give up ours.
    hb_face_destroy(face);
    hb_blob_destroy(bytes);
    if (FT_New_Face(Library(), path.c_str(), 0, &o.Outlines)) Log::Error("no font file ", path);
    return o;
}

// Only a text that is western throughout gets the leaning black or the semi-bold font; beside
// other scripts both become the upright bold one.
FontId WesternFont(Typeface typeface, bool western) {
    if (typeface == Typeface::Plain) return Medium;
    if (!western) return Bold;
    return typeface == Typeface::Display ? LeaningBlack : SemiBold;
}

/// Japanese and Korean share a file with Chinese.
int FileScript(int script) {
    constexpr int InOneFile[] = {USCRIPT_HIRAGANA, USCRIPT_KATAKANA, USCRIPT_HANGUL, USCRIPT_BOPOMOFO};
    return std::ranges::find(InOneFile, script) != std::end(InOneFile) ? int(USCRIPT_HAN) : script;
}

}  // namespace

FontId Find(char32_t letter, int script, Typeface typeface, bool western) {
    const FontId first = WesternFont(typeface, western);
    if (Has(first, letter)) return first;
    // Each script has its bold row at an even index and its regular one behind it: Plain walks 5,
    // 7, 9 and so on, the others 4, 6, 8.
    const int regular = typeface == Typeface::Plain ? 1 : 0;
    const int wanted = FileScript(script);
    for (int font = WesternCount + regular; font < FileCount; font += 2)
        if (Files[font].Script == wanted && Has(FontId(font), letter)) return FontId(font);
    for (int font = WesternCount + regular; font < FileCount; font += 2)
        if (Has(FontId(font), letter)) return FontId(font);
    // The result is a valid index even when no file has the letter.
    return Has(Bold, letter) ? FontId(Bold) : first;
}

bool Has(FontId font, char32_t letter) {
    hb_codepoint_t glyph;
    return hb_font_get_nominal_glyph(Get(font).Shaper, letter, &glyph);
}

hb_font_t* Shaper(FontId font) { return Get(font).Shaper; }
FT_Face Outlines(FontId font) { return Get(font).Outlines; }
float Bolder(FontId font) { return Files[font].Bolder; }
float Slant(FontId font) { return Files[font].Slant; }

}  // namespace engine::fonts
