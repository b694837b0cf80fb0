/*
 * Turns text into glyphs with places, in ems, and remembers the results. `ShapeText` looks among
 * the known shapes first; otherwise a `Shaping` reads the words, cuts them into pieces of one
 * font, script and look, and lets HarfBuzz shape them as one line. If that line holds line feeds,
 * or is too wide and more lines are allowed, breaks are chosen by the measured advances and each
 * line is shaped anew. `CaretPlaces` shapes the same way but remembers nothing. `Shaping` counts
 * in UTF-16 units, `LetterStarts` in bytes of UTF-8.
 */
#include "engine/ui/text/ShapedText.h"

#include "engine/ui/text/Fonts.h"
#include "engine/ui/text/TextLanguage.h"
#include "engine/ui/text/TextTags.h"

#include <hb.h>
#include <unicode/brkiter.h>
#include <unicode/ubidi.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>
#include <unicode/uscript.h>

#include <algorithm>
#include <map>
#include <string>
#include <unordered_map>

namespace engine {
namespace {

constexpr float OtherScriptsLarger = 1.08f, OtherScriptsLine = 1.3f;
constexpr float BurmeseLarger = 0.9f;  // its signs pile up above and below the letters, far out of a line
// Centred by the capitals, not by the line: words would sit too high on every plate.
constexpr float WesternBaseline = 0.364f, OtherBaseline = 0.33f;

/// Latin, Cyrillic, Greek, and signs that go with them.
bool IsWestern(UChar32 c) { return c < 0x590 || (c >= 0x1E00 && c < 0x2C00); }
bool IsRightToLeft(UChar32 c) { return (c >= 0x590 && c < 0x900) || (c >= 0xFB1D && c < 0xFF00); }

icu::BreakIterator* LineBreaks(const std::string& language) {
    static std::map<std::string, std::unique_ptr<icu::BreakIterator>> known;  // up to 5 ms to make
    auto& breaks = known[language];
    if (!breaks) {
        UErrorCode error = U_ZERO_ERROR;
        const std::string name =
            language + "@lw=phrase";  // Japanese breaks between phrases, not in the middle of words
        breaks.reset(icu::BreakIterator::createLineInstance(icu::Locale::createFromName(name.c_str()), error));
    }
    return breaks.get();
}

/// One text while it is being shaped.
class Shaping {
public:
    // The order matters: the flags need the finished words, and `ChooseFonts` needs `_western`
    // settled for the whole text, as one Thai letter can change the font of the Latin ones.
    // `style` is kept by reference and must outlive this object.
    Shaping(std::string_view text, const TextStyle& style, std::string_view language, bool readsTags)
        : _style(style), _language(language) {
        ReadWords(text, readsTags);
        for (int i = 0; i < _text.length(); i = _text.moveIndex32(i, 1)) {
            const UChar32 c = _text.char32At(i);
            _western &= IsWestern(c);
            _rightToLeft |= IsRightToLeft(c);
        }
        ChooseFonts();
    }

    // A width of 0 means no limit. A single line is shrunk to its room: 12.5 ems in a width of 10
    // give 0.8. The bound of 0.001 keeps an empty text from dividing by zero.
    ShapedText Fit(float width, int mostLines) {
        ShapedText made = Unbroken();
        const bool hasLines = _text.indexOf(u'\n') >= 0;
        if (hasLines || (width > 0 && mostLines > 1 && made.Width > width))
            BreakLines(made, width, mostLines);
        else if (width > 0)
            made.Shrunk = std::min(1.f, width / std::max(made.Width, 1e-3f));
        // Judged before the next line raises `Shrunk` to its limit, or a text that needs smaller
        // letters would seem to fit.
        made.Fits = made.Shrunk >= LeastShrunk;
        made.Shrunk = std::max(made.Shrunk, LeastShrunk);
        return made;
    }

    /// The caret's place before each UTF-16 unit and behind the last one.
    std::vector<float> Carets() {
        // Must be set before shaping: it keeps the spaces at the end, where a caret may stand, and
        // makes `AddPiece` fill `_inOrder`.
        _keepsSpaces = true;
        Unbroken();
        std::vector<float> places(size_t(_text.length()) + 1, Unknown);
        float left = 0, end = 0;
        int last = -1;
        for (const Advance& advance : _inOrder) {
            const float right = left + advance.Width;
            places[size_t(advance.At)] = advance.Leftward ? right : left;
            // The text ends behind the letter with the highest index, not at the right edge: in a
            // Hebrew word that letter lies leftmost, and `end` is its left side.
            if (advance.At >= last) end = advance.Leftward ? left : right;
            last = std::max(last, advance.At);
            left = right;
        }
        places.back() = end;
        // HarfBuzz names only the first unit of a cluster; the second half of a surrogate pair, or
        // the i of an fi ligature, takes the place before it.
        for (size_t i = 1; i < places.size(); ++i)  // what is one sign with the letter before it
            if (places[i] == Unknown) places[i] = places[i - 1];
        return places;
    }

private:
    struct Span {
        int Begin;
        TextLook Look;
    };
    /// A stretch of one font, script and look.
    struct Piece {
        int Begin, End;
        fonts::FontId Font;
        UScriptCode Script;
        TextLook Look;
    };
    struct Advance {
        int At;
        float Width;
        bool Leftward;
    };
    /// A place where a line may end, or must.
    struct Chance {
        int At;
        int Visible;  // without the spaces at its end
        bool Must;
    };
    struct Cut {
        std::vector<int> Ends;
        float Longest = 0;
    };

    void ReadWords(std::string_view text, bool readsTags) {
        static std::vector<TextSpan> spans;
        if (readsTags)
            ReadTags(text, spans);
        else
            spans.assign(1, {text, {}});
        const icu::Locale locale(_language.c_str());
        for (const TextSpan& span : spans) {
            auto words = icu::UnicodeString::fromUTF8(icu::StringPiece(span.Words.data(), int(span.Words.size())));
            // Changing ß first keeps it one letter, where `toUpper` would make SS. Capitals can
            // still differ in length from what was given, so `Begin` counts in the changed words.
            if (_style.Capitals) words.findAndReplace(u"ß", u"ẞ").toUpper(locale);
            _spans.push_back({_text.length(), span.Look});
            _text += words;
        }
    }

    // Signs before the first real letter belong to its script: digits in front of Thai words count
    // as Thai. A text of nothing but signs counts as Latin.
    UScriptCode FirstScript() const {
        UErrorCode error = U_ZERO_ERROR;
        for (int i = 0; i < _text.length(); i = _text.moveIndex32(i, 1))
            if (const UScriptCode script = uscript_getScript(_text.char32At(i), &error); script > USCRIPT_INHERITED)
                return script;
        return USCRIPT_LATIN;
    }

    /// Cuts the text wherever font, script or look change. Marks stay with their letter; spaces, digits and punctuation
    /// with the words around them.
    void ChooseFonts() {
        UErrorCode error = U_ZERO_ERROR;
        UScriptCode script = FirstScript();
        size_t span = 0;
        int font = -1;
        for (int i = 0, next; i < _text.length(); i = next) {
            next = _text.moveIndex32(i, 1);
            const UChar32 c = _text.char32At(i);
            const size_t spanBefore = span;
            while (span + 1 < _spans.size() && _spans[span + 1].Begin <= i) ++span;
            if (span != spanBefore) font = -1;
            const TextLook& look = _spans[span].Look;
            const UScriptCode own = uscript_getScript(c, &error);
            const bool shared = own <= USCRIPT_INHERITED;
            const bool joins = U_GET_GC_MASK(c) & (U_GC_M_MASK | U_GC_CF_MASK | U_GC_CC_MASK);
            if (!shared) script = own;
            // Marks and control characters keep the current font in any case, shared signs only if
            // it has them; any other letter is looked up each time. So a comma after a Thai word
            // stays in the Thai font if that font holds one.
            if (font < 0 || !(joins || (shared && fonts::Has(fonts::FontId(font), char32_t(c))))) {
                const bool stronger = look.Bold && _style.Typeface == Typeface::Plain;
                const char32_t shown = joins ? U'0' : char32_t(c);  // a mark that nobody sees looks like what follows
                font = fonts::Find(shown, script, stronger ? Typeface::Strong : _style.Typeface, _western);
            }
            // The pieces lie in reading order and cover the text without a gap, which `AddRun`
            // relies on.
            const bool continues = !_pieces.empty() && _pieces.back().Font == font && _pieces.back().Script == script &&
                                   span == spanBefore;
            if (continues)
                _pieces.back().End = next;
            else
                _pieces.push_back({i, next, fonts::FontId(font), script, look});
        }
    }

    // Shapes everything as a single line, line feeds included. It also leaves the width of each
    // letter in `_advance`, from which `BreakLines` works.
    ShapedText Unbroken() {
        ShapedText made;
        made.Step = _western ? _style.Line : std::max(_style.Line, OtherScriptsLine);
        made.Baseline = _western ? WesternBaseline : OtherBaseline;
        _advance.assign(size_t(_text.length()) + 1, 0);
        AddLine(made, 0, _text.length());
        return made;
    }

    // ---- one line ----

    void AddLine(ShapedText& to, int begin, int end) {
        // Asked before the white space is cut off, for the line feed goes with it.
        const bool endsParagraph = end == _text.length() || _text[end - 1] == u'\n';
        while (!_keepsSpaces && end > begin && u_isUWhiteSpace(_text[end - 1])) --end;
        ShapedLine line{uint32_t(to.Letters.size()), 0, 0, 0, endsParagraph};
        if (_rightToLeft && end > begin)
            AddInBothDirections(to, line, begin, end);
        else
            AddRun(to, line, begin, end, false);
        line.End = uint32_t(to.Letters.size());
        to.Width = std::max(to.Width, line.Width);
        to.Lines.push_back(line);
    }

    void AddInBothDirections(ShapedText& to, ShapedLine& line, int begin, int end) {
        static UBiDi *const whole = ubidi_open(), *const part = ubidi_open();
        UErrorCode error = U_ZERO_ERROR;
        const UBiDiLevel base = TextLanguage::IsRightToLeft(_language) ? UBIDI_RTL : UBIDI_LTR;
        // The whole text is analysed even for a single line, because a letter's direction can
        // depend on what stands outside that line.
        ubidi_setPara(whole, _text.getBuffer(), _text.length(), base, nullptr, &error);
        for (int until = 0; begin < end && U_SUCCESS(error); begin = until) {  // it refuses lines of two paragraphs
            ubidi_getParagraph(whole, begin, nullptr, &until, nullptr, &error);
            until = std::min(until, end);
            ubidi_setLine(whole, begin, until, part, &error);
            const int runs = ubidi_countRuns(part, &error);
            for (int i = 0; i < runs; ++i) {
                int from = 0, length = 0;
                const UBiDiDirection direction = ubidi_getVisualRun(part, i, &from, &length);
                AddRun(to, line, begin + from, begin + from + length, direction == UBIDI_RTL);
            }
        }
    }

    // Adds the parts of the pieces that lie in the run, from left to right. In a leftward run the
    // last piece is leftmost: of pieces 0 to 3 and 3 to 6, the second goes first.
    void AddRun(ShapedText& to, ShapedLine& line, int begin, int end, bool leftward) {
        const auto add = [&](const Piece& piece) {
            const int from = std::max(begin, piece.Begin), until = std::min(end, piece.End);
            if (from < until) AddPiece(to, line, piece, from, until, leftward);
        };
        if (leftward)
            std::for_each(_pieces.rbegin(), _pieces.rend(), add);
        else
            std::for_each(_pieces.begin(), _pieces.end(), add);
    }

    // `line.Width` is the pen: each glyph is placed by it and then moves it on. HarfBuzz gives
    // glyphs from left to right in either direction, so one loop serves both.
    void AddPiece(ShapedText& to, ShapedLine& line, const Piece& piece, int begin, int end, bool leftward) {
        hb_buffer_t* const buffer = ShapeLetters(piece, begin, end, leftward);
        unsigned count = 0;
        const hb_glyph_info_t* info = hb_buffer_get_glyph_infos(buffer, &count);
        const hb_glyph_position_t* at = hb_buffer_get_glyph_positions(buffer, &count);
        // A text that is not western has its Latin words enlarged, too. At look size 1, an advance
        // of 8192 is half an em, and 0.54 after enlarging.
        const float larger = piece.Script == USCRIPT_MYANMAR ? BurmeseLarger : OtherScriptsLarger;
        const float size = piece.Look.Size * (_western ? 1 : larger), unit = size / fonts::Em;
        // Spacing would tear joined letters apart, so only western text gets it; below, glyphs
        // without an advance, such as marks, get none.
        const float spacing = _western ? _style.Spacing * size : 0;
        for (unsigned i = 0; i < count; ++i) {
            to.Letters.push_back({info[i].codepoint, piece.Font, line.Gaps, line.Width + float(at[i].x_offset) * unit,
                                  float(at[i].y_offset) * unit, size, piece.Look.Color});
            if (!_western) IncludeInk(to, piece.Font, info[i].codepoint, float(at[i].y_offset), unit);
            const float advance = float(at[i].x_advance) * unit + (at[i].x_advance ? spacing : 0);
            // The cluster is an index into the whole `_text`, not into the piece. A ligature's
            // width counts wholly for its first letter.
            const int letter = int(info[i].cluster);
            line.Width += advance;
            _advance[size_t(letter)] += advance;
            if (_keepsSpaces) _inOrder.push_back({letter, advance, leftward});
            // Counted after the letter is added, so each one knows how many spaces lie left of it
            // in its line.
            if (u_isUWhiteSpace(_text[letter])) ++line.Gaps;
        }
    }

    /// HarfBuzz sees the whole text around the piece: Arabic letters stay joined where a colour begins inside a word.
    hb_buffer_t* ShapeLetters(const Piece& piece, int begin, int end, bool leftward) const {
        // One buffer serves every call: what is returned holds only until the next one.
        static hb_buffer_t* const buffer = hb_buffer_create();
        static const hb_feature_t equalDigits{HB_TAG('t', 'n', 'u', 'm'), 1, 0,
                                              unsigned(-1)};  // timers must not tremble
        hb_buffer_clear_contents(buffer);
        hb_buffer_add_utf16(buffer, reinterpret_cast<const uint16_t*>(_text.getBuffer()), _text.length(),
                            unsigned(begin), end - begin);
        hb_buffer_set_direction(buffer, leftward ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
        hb_buffer_set_script(buffer, hb_script_from_string(uscript_getShortName(piece.Script), 4));
        hb_buffer_set_language(buffer, hb_language_from_string(_language.data(), int(_language.size())));
        hb_shape(fonts::Shaper(piece.Font), buffer, &equalDigits, 1);
        return buffer;
    }

    static void IncludeInk(ShapedText& to, fonts::FontId font, hb_codepoint_t glyph, float up, float unit) {
        hb_glyph_extents_t ink;
        if (!hb_font_get_glyph_extents(fonts::Shaper(font), glyph, &ink)) return;
        to.Highest = std::max(to.Highest, (up + float(ink.y_bearing)) * unit);
        to.Lowest = std::min(to.Lowest, (up + float(ink.y_bearing + ink.height)) * unit);
    }

    // ---- several lines ----

    /// The advances of the unbroken text tell where lines end; only the lines that come out are shaped again.
    void BreakLines(ShapedText& made, float width, int mostLines) {
        const std::vector<Chance> chances = FindChances();
        const int mustHave = int(std::ranges::count_if(chances, &Chance::Must));
        // Shrinking cannot remove line feeds, so a text with more paragraphs than allowed lines
        // keeps them all.
        mostLines = std::max(mostLines, mustHave);
        // `until[i]` is the width of all units before `i`, so any stretch is measured by one
        // subtraction. It must be ready before `AddLine` runs below, which adds to `_advance`
        // again.
        std::vector<float> until(_advance.size() + 1, 0);
        for (size_t i = 0; i < _advance.size(); ++i) until[i + 1] = until[i] + _advance[i];

        Cut cut;
        // Smaller letters are reckoned as a wider room: at 0.96 a width of 10 holds 10.42 ems.
        // Once `Shrunk` drops below the limit the loop gives up, and `Fit` reports that the text
        // does not fit.
        for (made.Shrunk = 1;; made.Shrunk *= 0.96f) {
            const float room = width > 0 ? width / made.Shrunk : 1e9f;
            cut = CutAt(room, chances, until);
            if ((cut.Longest <= room && int(cut.Ends.size()) <= mostLines) || made.Shrunk < LeastShrunk) break;
        }
        Even(cut, chances, until);

        made.Letters.clear();
        made.Lines.clear();
        made.Width = 0;
        for (int begin = 0; const int end : cut.Ends) {
            AddLine(made, begin, end);
            begin = end;
        }
        made.Step = std::max(made.Step, made.Highest - made.Lowest);  // Burmese reaches into its neighbours otherwise
    }

    /// No more lines than needed, but of similar length: no word is left alone in the last one.
    static void Even(Cut& cut, const std::vector<Chance>& chances, const std::vector<float>& until) {
        // Searches by halves, to a quarter of an em. Four words of 3 ems with spaces of 1, first
        // cut into 11 and 3, try a room of 8.25 and become 7 and 7; narrower rooms then need four
        // lines and are refused.
        for (float least = cut.Longest / 2; cut.Longest - least > 0.25f;) {
            const float room = (least + cut.Longest) / 2;
            Cut narrower = CutAt(room, chances, until);
            if (narrower.Longest <= room && narrower.Ends.size() <= cut.Ends.size())
                cut = std::move(narrower);
            else
                least = room;
        }
    }

    // Fills each line as far as it goes. With letters of 1 em, "aaa bbb ccc" in a room of 8
    // measures 3, 7 and then 11, so the first line ends at index 8 and the second at 11. A word
    // wider than the room makes `Longest` exceed it, which tells the callers.
    static Cut CutAt(float room, const std::vector<Chance>& chances, const std::vector<float>& until) {
        Cut cut;
        int begin = 0, last = 0;
        for (const Chance& chance : chances) {
            // It reads `begin` anew at each call, so after a cut it measures the new line. Where
            // only spaces follow `begin`, `Visible` may lie before it, and `max` makes the width
            // 0.
            const auto width = [&] { return until[size_t(std::max(chance.Visible, begin))] - until[size_t(begin)]; };
            // Without `last > begin` a first word that is too wide would leave an empty line
            // before it.
            if (width() > room && last > begin) cut.Ends.push_back(begin = last);
            cut.Longest = std::max(cut.Longest, width());
            if (chance.Must) cut.Ends.push_back(begin = chance.At);
            last = chance.At;
        }
        return cut;
    }

    std::vector<Chance> FindChances() const {
        icu::BreakIterator& breaks = *LineBreaks(_language);
        breaks.setText(_text);
        std::vector<Chance> found;
        // The end of the text is a chance that must be taken, so the last line gets its end; a
        // line feed at the very end opens no further line.
        for (int at = breaks.next(); at != icu::BreakIterator::DONE; at = breaks.next()) {
            // Not as the library tells it: that takes each Thai, Burmese or Japanese word before a new line for one.
            const bool must = _text[at - 1] == u'\n' || at == _text.length();
            const bool inWord =
                _language == "ko" && !u_isUWhiteSpace(_text[at - 1]);  // the library breaks Korean anywhere
            if (!must && inWord) continue;
            int visible = at;
            while (visible > 0 && u_isUWhiteSpace(_text[visible - 1])) --visible;
            found.push_back({at, visible, must});
        }
        return found;
    }

    static constexpr float Unknown = -1;

    const TextStyle& _style;
    const std::string _language;
    icu::UnicodeString _text;
    std::vector<Span> _spans;
    std::vector<Piece> _pieces;
    std::vector<float> _advance;    // ems, by the index of the letter that they belong to
    std::vector<Advance> _inOrder;  // from left to right, for carets
    bool _western = true, _rightToLeft = false, _keepsSpaces = false;
};

// ---- known shapes ----

struct Known {
    std::shared_ptr<const ShapedText> Shape;
    uint32_t Asked;
};
constexpr size_t MostKnown = 2000;
std::unordered_map<std::string, Known> KnownShapes;
uint32_t Questions = 0;

/// Everything that a shape depends on, in one text. Its memory stays, so asking allocates nothing.
const std::string& KeyOf(std::string_view text, const TextStyle& style, const TextRoom& room,
                         std::string_view language) {
    struct Numbers {
        float Width, Spacing, Line;
        int MostLines;
        Typeface Typeface;
        bool Capitals, ReadsTags;
        char Language[9];
    } numbers{};
    static_assert(sizeof(Numbers) == 28, "padding would be compared, too");
    numbers.Width = room.Width, numbers.Spacing = style.Spacing, numbers.Line = style.Line;
    numbers.MostLines = room.MostLines;
    numbers.Typeface = style.Typeface, numbers.Capitals = style.Capitals, numbers.ReadsTags = room.ReadsTags;
    language.copy(numbers.Language, sizeof numbers.Language);
    static std::string key;
    // The numbers have a fixed length and come first, so the text needs no separator. The next
    // call overwrites the returned key.
    key.assign(reinterpret_cast<const char*>(&numbers), sizeof numbers).append(text);
    return key;
}

// Each question has its own number, so at most 1001 shapes stay. Unsigned subtraction stays right
// when the counter wraps.
void ForgetOldShapes() {
    std::erase_if(KnownShapes, [](const auto& known) { return Questions - known.second.Asked > MostKnown / 2; });
}

}  // namespace

std::shared_ptr<const ShapedText> ShapeText(std::string_view text, const TextStyle& style, const TextRoom& room) {
    const std::string_view language = room.Language.empty() ? TextLanguage::Current() : room.Language;
    const std::string& key = KeyOf(text, style, room, language);
    if (const auto known = KnownShapes.find(key); known != KnownShapes.end()) {
        known->second.Asked = ++Questions;
        return known->second.Shape;
    }
    // Shapes are shared, so one that is forgotten here lives on with those who still hold it.
    if (KnownShapes.size() >= MostKnown) ForgetOldShapes();
    auto made = std::make_shared<const ShapedText>(
        Shaping(text, style, language, room.ReadsTags).Fit(room.Width, room.MostLines));
    KnownShapes.emplace(key, Known{made, ++Questions});
    return made;
}

// Gives one place in front of each letter and one behind the last; an empty text gives a single 0.
// Tags are taken as plain letters.
std::vector<float> CaretPlaces(std::string_view text, const TextStyle& style, std::string_view language) {
    if (language.empty()) language = TextLanguage::Current();
    const std::vector<float> places = Shaping(text, style, language, false).Carets();
    std::vector<float> found;
    size_t byte = 0, unit = 0;
    for (const int start : LetterStarts(text)) {
        for (; byte < size_t(start); ++byte) {
            const auto lead = uint8_t(text[byte]);
            // Bytes of the form 10xxxxxx continue a character and count nothing; from 0xF0 on,
            // UTF-16 needs a surrogate pair. For a, é, an emoji of four bytes and b, the starts 0,
            // 1, 3 and 7 become units 0, 1, 2 and 4.
            if ((lead & 0xC0) != 0x80) unit += lead >= 0xF0 ? 2 : 1;  // UTF-8 into UTF-16
        }
        found.push_back(places[std::min(unit, places.size() - 1)]);
    }
    found.push_back(places.back());
    return found;
}

// Letters are grapheme clusters, so an e with a combining accent is one. Opening the text as UTF-8
// makes the iterator answer in bytes.
std::vector<int> LetterStarts(std::string_view text) {
    static UErrorCode error = U_ZERO_ERROR;
    static const std::unique_ptr<icu::BreakIterator> letters(
        icu::BreakIterator::createCharacterInstance(icu::Locale::getRoot(), error));
    UText* bytes = utext_openUTF8(nullptr, text.data(), int64_t(text.size()), &error);
    letters->setText(bytes, error);
    std::vector<int> starts;
    for (int at = letters->first(); at != icu::BreakIterator::DONE; at = letters->next()) starts.push_back(at);
    // Even an empty text has the boundary 0, so after this it has no starts.
    if (!starts.empty()) starts.pop_back();  // the end of the text
    utext_close(bytes);
    return starts;
}

// Shapes already handed out stay alive with their holders; only later questions are shaped anew.
void ForgetShapes() { KnownShapes.clear(); }

}  // namespace engine
