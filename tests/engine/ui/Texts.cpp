/*
 * Checks how strings become spans, glyphs, lines and caret places, with sentences in many
 * languages and scripts. ReadTags splits a text into spans of one look, ShapeText turns a text
 * into letters and lines within a width and a number of lines, and LetterStarts and CaretPlaces
 * serve editing. Expectations are mostly relations, such as a part of the width the same text has
 * on a single line, so they do not hang on the measures of a font. The tests share no state beyond
 * the constant samples and styles.
 */
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/ui/text/ShapedText.h"
#include "engine/ui/text/TextLanguage.h"
#include "engine/ui/text/TextTags.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

constexpr TextStyle Plain{Typeface::Plain}, Heading{Typeface::Display, 56, -0.02f, 1, true};

// Each span ends in a bar, with marks only for what differs from the normal look: a star for bold,
// # for a colour, x for a size. A tag that is not understood stays among the words and shows up
// there.
std::string Describe(std::string_view text) {
    std::vector<TextSpan> spans;
    ReadTags(text, spans);
    std::string described;
    for (const TextSpan& span : spans) {
        described += span.Words;
        if (span.Look.Bold) described += "*";
        // The lowest eight bits are dropped, which leaves red, green and blue: #FF0000 is written
        // as 16711680.
        if (span.Look.Color) described += Concat("#", int(span.Look.Color >> 8));
        if (span.Look.Size != 1) described += Concat("x", span.Look.Size);
        described += "|";
    }
    return described;
}

struct Sample {
    const char *Language, *Name, *Words;
};
// The names stand in their own script, as a list of languages would show them. Sentences are used
// by several tests, which break them at 70% of their width, so a new one has to be long enough to
// break into two lines.
constexpr Sample Samples[] = {
    {"en", "English", "Hold on to me. And don’t look down."},
    {"zh_CN", "简体中文", "抓紧我，别往下看。"},
    {"es", "Español", "Agárrate a mí. Y no mires abajo."},
    {"pt_BR", "Português (Brasil)", "Segure em mim. E não olhe para baixo."},
    {"ru", "Русский", "Держись за меня. И не смотри вниз."},
    {"ja", "日本語", "しっかりつかまって。下は見ないで。"},
    {"ko", "한국어", "나를 꽉 잡아요. 그리고 아래를 보지 마세요."},
    {"de", "Deutsch", "Halt dich an mir fest. Und schau nicht nach unten."},
    {"fr", "Français", "Accroche-toi à moi. Et ne regarde pas en bas."},
    {"id", "Bahasa Indonesia", "Berpeganganlah padaku. Dan jangan lihat ke bawah."},
    {"tr", "Türkçe", "Bana sıkı tutun. Ve aşağı bakma."},
    {"th", "ไทย", "เกาะฉันไว้ แล้วอย่ามองลงไป"},
    {"vi", "Tiếng Việt", "Hãy bám chặt vào tôi. Và đừng nhìn xuống."},
    {"ar", "العربية", "تمسّك بي، ولا تنظر إلى الأسفل."},
    {"hi", "हिन्दी", "मुझे कसकर पकड़ो। और नीचे मत देखना।"},
    {"ta", "தமிழ்", "என்னைப் பிடித்துக்கொள். கீழே பார்க்காதே."},
    {"he", "עברית", "תחזיק בי חזק. ואל תסתכל למטה."},
    {"it", "Italiano", "Tieniti forte a me. E non guardare giù."},
    {"pl", "Polski", "Trzymaj się mnie. I nie patrz w dół."},
    {"ms", "Bahasa Melayu", "Pegang saya kuat-kuat. Dan jangan pandang ke bawah."},
    {"bn", "বাংলা", "আমাকে শক্ত করে ধরো। আর নিচে তাকিও না।"},
    {"my", "မြန်မာ", "ငါ့ကို မြဲမြဲကိုင်ထား။ အောက်ကို မကြည့်နဲ့။"},
    {"hr", "Hrvatski", "Drži se za mene. I ne gledaj dolje."},
    {"el", "Ελληνικά", "Κρατήσου πάνω μου. Και μην κοιτάς κάτω."},
    {"ml", "മലയാളം", "എന്നെ മുറുകെ പിടിക്കൂ. താഴേക്ക് നോക്കരുത്."},
    {"ne", "नेपाली", "मलाई बलियोसँग समात। र तल नहेर।"},
    {"ro", "Română", "Ține-te de mine. Și nu te uita în jos."},
    {"tl", "Filipino", "Kumapit ka sa akin. At huwag kang tumingin sa ibaba."},
    {"uk", "Українська", "Тримайся за мене. І не дивись униз."},
};

}  // namespace

TEST(Texts, TagsColourSizeAndWeight) {
    // Tags need not be nested: closing the colour leaves bold switched on. A closing tag with
    // nothing to close disappears but still ends a span. An opening bracket that starts no tag
    // begins a new span and stays in it, and an unknown colour or a size of 9% is kept as plain
    // words.
    const struct {
        const char *Text, *Spans;
    } cases[] = {
        {"plain", "plain|"},
        {"a<b>b</b>c", "a|b*|c|"},
        {"<color=#FF0000>a<b>b</color>c</b>", "a#16711680|b*#16711680|c*|"},
        {"<size=150%>big", "bigx1.5|"},
        {"a</b>b", "a|b|"},
        {"1 < 2 > 0", "1 |< 2 > 0|"},
        {"<color=mud>x</color>", "<color=mud>x|"},
        {"<size=9%><size=x%><b", "<size=9%>|<size=x%>|<b|"},
        {"", ""},
    };
    for (const auto& c : cases) EXPECT_EQ(Describe(c.Text), c.Spans) << c.Text;
}

TEST(Texts, EveryLanguageHasAllItsLetters) {
    for (const Sample& sample : Samples)
        for (const TextStyle& style : {Plain, Heading})
            for (const char* words : {sample.Name, sample.Words}) {
                const auto shape = ShapeText(words, style, {.Language = sample.Language});
                EXPECT_GT(shape->Width, 1);
                // Glyph 0 is what a font gives for a letter it does not have.
                for (const ShapedLetter& letter : shape->Letters) ASSERT_NE(letter.Glyph, 0u) << words;
            }
}

TEST(Texts, LongOnesBreakThenShrink) {
    for (const Sample& sample : Samples) {
        // The width on a single line is the measure for the limits below, so they suit short and
        // long sentences alike.
        const float whole = ShapeText(sample.Words, Plain, {.Language = sample.Language})->Width;
        const auto two =
            ShapeText(sample.Words, Plain, {.Width = whole * 0.7f, .MostLines = 2, .Language = sample.Language});
        EXPECT_EQ(two->Lines.size(), 2u) << sample.Words;
        // Width is measured before shrinking, so the factor has to be applied before comparing it
        // with the limit.
        EXPECT_LE(two->Width * two->Shrunk, whole * 0.7f + 0.01f) << sample.Words;
        // Filling the first line to the brim would also give two lines, but might leave a single
        // short word on the second. Both must hold a fair part.
        EXPECT_GT(std::min(two->Lines[0].Width, two->Lines[1].Width), whole * 0.2f) << "a word alone: " << sample.Words;
        // A line break in the text always starts a new line, and each half then has to break once
        // more, which makes four.
        const std::string paragraphs = Concat(sample.Words, "\n", sample.Words);
        const auto four =
            ShapeText(paragraphs, Plain, {.Width = whole * 0.7f, .MostLines = 4, .Language = sample.Language});
        EXPECT_EQ(four->Lines.size(), 4u) << paragraphs;
    }
    const float width = ShapeText("Options", Heading)->Width;
    // A single word cannot be broken, so it shrinks by just as much as is lacking.
    EXPECT_NEAR(ShapeText("Options", Heading, {.Width = width * 0.8f})->Shrunk, 0.8f, 0.001f);
    // Shrinking has a limit somewhere between 0.8 and a half. Past it the text is still shaped,
    // but says that it does not fit.
    EXPECT_FALSE(ShapeText("Options", Heading, {.Width = width * 0.5f})->Fits);
    EXPECT_EQ(ShapeText("one\ntwo\nthree", Plain)->Lines.size(), 3u);
}

TEST(Texts, KoreanKeepsWordsWhole) {
    // Nine lines are allowed, yet the three words take one line each: breaks come at the two
    // spaces and not between syllables.
    const auto korean = ShapeText("아래를 보지 마세요", Plain, {.Width = 4, .MostLines = 9, .Language = "ko"});
    EXPECT_EQ(korean->Lines.size(), 3u);
}

TEST(Texts, SignsAboveAndBelowStayNearTheirLine) {
    for (const Sample& sample : Samples) {
        // Highest and Lowest span the whole line with the marks on its letters, which reach
        // furthest in scripts that stack them.
        const auto line = ShapeText(sample.Words, Heading, {.Language = sample.Language});
        EXPECT_LT(line->Highest - line->Lowest, 1.5f) << "it covers its neighbours: " << sample.Words;
    }
}

TEST(Texts, ArabicRunsLeftwardAndStaysJoinedUnderTags) {
    // Letters are stored as they are seen, from left to right, so the front one is the leftmost
    // whatever way the text runs. Comparing it with a letter shaped alone works for Latin and
    // Hebrew, whose letters do not change with their neighbours.
    const auto leftmost = [](std::string_view text, std::string_view language) {
        return ShapeText(text, Plain, {.Language = language})->Letters.front().Glyph;
    };
    // Latin words keep their own direction within an Arabic text.
    EXPECT_EQ(leftmost("ab", "ar"), leftmost("a", "en"));
    EXPECT_EQ(leftmost("אב", "he"), leftmost("ב", "he"));
    EXPECT_EQ(leftmost("אב.", "he"), leftmost(".", "he")) << "its full stop stands at its left end";

    // Arabic letters take their form from those beside them. The tag falls between two that join,
    // so shaping the coloured part by itself would give other glyphs.
    const auto plain = ShapeText("العربية", Plain, {.Language = "ar"}),
               coloured = ShapeText("الع<color=red>ربية</color>", Plain, {.Language = "ar"});
    // Must hold before the loop, which reads both lists with one index.
    ASSERT_EQ(plain->Letters.size(), coloured->Letters.size());
    for (size_t i = 0; i < plain->Letters.size(); ++i) EXPECT_EQ(plain->Letters[i].Glyph, coloured->Letters[i].Glyph);
}

TEST(Texts, LettersAreCutAsPeopleCountThem) {
    const struct {
        const char* Text;
        // These are places in bytes. The ñ takes two, so b starts at 3; the e and the accent that
        // follows it are one letter of three bytes.
        std::vector<int> Starts;
    } cases[] = {{"añb", {0, 1, 3}}, {"e\xCC\x81!", {0, 3}}, {"क्षि", {0}}, {"", {}}};
    for (const auto& c : cases) EXPECT_EQ(LetterStarts(c.Text), c.Starts) << c.Text;
}

TEST(Texts, TheCaretStandsBetweenLetters) {
    const auto latin = CaretPlaces("ab c", Plain);
    // One place before each of the four letters and one after the last.
    ASSERT_EQ(latin.size(), 5u);
    EXPECT_EQ(latin[0], 0);
    for (size_t i = 1; i < latin.size(); ++i) EXPECT_GT(latin[i], latin[i - 1]) << i;
    const auto hebrew = CaretPlaces("אבג", Plain, "he");
    ASSERT_EQ(hebrew.size(), 4u);
    // Hebrew runs leftward, so the places fall from the right end to 0 as the text goes on.
    for (size_t i = 1; i < hebrew.size(); ++i) EXPECT_LT(hebrew[i], hebrew[i - 1]) << i;
    EXPECT_NEAR(hebrew.back(), 0, 1e-4f);
    // An empty field still needs somewhere to show its caret.
    EXPECT_EQ(CaretPlaces("", Plain), std::vector<float>{0});
}

/// Player names, codes and notices come from outside: whatever they hold, nothing may break.
TEST(Texts, AnythingCanBeShaped) {
    // Whole tags and halves of tags, letters of several scripts, and bytes that are no proper
    // letter by themselves. Put together at random they also meet in orders that nobody would
    // type.
    const char* parts[] = {"<b>",
                           "</b>",
                           "<color=",
                           "red>",
                           "<size=300%>",
                           "</size>",
                           ">",
                           "<",
                           "\n",
                           " ",
                           "\t",
                           "1",
                           "a",
                           "ß",
                           "ع",
                           "ไ",
                           "क्",
                           "字",
                           "\xFF",
                           "\xE0\xA4",
                           "\xCC\x81",
                           "\xF0\x9F\x98\x80",
                           "\xE2\x80\x8D",
                           "\xE2\x80\xAE"};
    // A fixed seed, so a text that fails turns up again.
    RandomSource random(7);
    for (int i = 0; i < 1500; ++i) {
        std::string text;
        // Up to eleven pieces, or none, which tries the empty text too.
        for (int j = random.Range(0, 12); j > 0; --j) text += parts[random.Range(0, int(std::size(parts)))];
        // Widths go down to zero and lines to one, so there is often no room at all. The 29 is the
        // number of samples: the table must not get shorter than that.
        const auto shape = ShapeText(
            text, i % 2 ? Plain : Heading,
            {.Width = random.Range(0.f, 6.f), .MostLines = random.Range(1, 5), .Language = Samples[i % 29].Language});
        EXPECT_TRUE(std::isfinite(shape->Width));
        // The two are used together in editing, so they have to agree on the count of letters even
        // where the bytes make no sense.
        EXPECT_EQ(CaretPlaces(text, Plain).size(), LetterStarts(text).size() + 1);
    }
}
