/*
 * Answers questions about languages from one table whose rows stand in the order of the enum.
 * Queries by language go through RowOf, which falls back to the English row for a value outside
 * the table; ForLocale goes the other way, from a system's locale to a language. Scripts are
 * constants that rows refer to, so that several languages can share one, as Russian and Ukrainian
 * share Cyrillic.
 */
#include "game/language/LanguageInfo.h"

#include "engine/core/Enum.h"
#include "engine/core/Letters.h"
#include "engine/core/Text.h"

#include <algorithm>
#include <array>

namespace game {

namespace {

/// Letters from the first to the last one, in UTF-16.
struct Range {
    // Both ends belong to the range. One UTF-16 unit is compared at a time, so a character that
    // takes two units matches no range.
    char16_t First, Last;
};
struct Script {
    std::string_view Name;
    std::array<Range, 3> Letters;  // unused ones hold nothing but 0
};
// Latin has neither name nor ranges, and the empty name is how UsesLatinScript knows it. Chinese
// and Japanese both hold 0x4E00 to 0x9FFF, so those letters count as native in either.
constexpr Script Latin{}, Chinese{"Chinese", {{{0x3400, 0x4DBF}, {0x4E00, 0x9FFF}}}},
    Cyrillic{"Cyrillic", {{{0x0400, 0x052F}}}}, Japanese{"Japanese", {{{0x3040, 0x30FF}, {0x4E00, 0x9FFF}}}},
    Hangul{"Hangul", {{{0xAC00, 0xD7AF}, {0x1100, 0x11FF}, {0x3130, 0x318F}}}}, Thai{"Thai", {{{0x0E00, 0x0E7F}}}},
    Arabic{"Arabic", {{{0x0600, 0x06FF}, {0x0750, 0x077F}, {0xFB50, 0xFDFF}}}},
    Devanagari{"Devanagari", {{{0x0900, 0x097F}}}}, Tamil{"Tamil", {{{0x0B80, 0x0BFF}}}},
    Hebrew{"Hebrew", {{{0x0590, 0x05FF}, {0xFB1D, 0xFB4F}}}}, Bengali{"Bengali", {{{0x0980, 0x09FF}}}},
    Burmese{"Burmese", {{{0x1000, 0x109F}, {0xAA60, 0xAA7F}}}}, Greek{"Greek", {{{0x0370, 0x03FF}, {0x1F00, 0x1FFF}}}},
    Malayalam{"Malayalam", {{{0x0D00, 0x0D7F}}}};

struct About {
    std::string_view Code, NativeName, EnglishName, WebCode;
    // Refers to one of the constants above, which last as long as the program. Rows that name no
    // script get Latin.
    const Script& Letters = Latin;
};

/// In the order of `Language`.
constexpr About Languages[] = {
    {"en", "English", "English", "en"},
    {"zh_CN", "简体中文", "Simplified Chinese", "zh-CN", Chinese},
    {"es", "Español", "Spanish", "es"},
    {"pt_BR", "Português (Brasil)", "Brazilian Portuguese", "pt-BR"},
    {"ru", "Русский", "Russian", "ru", Cyrillic},
    {"ja", "日本語", "Japanese", "ja", Japanese},
    {"ko", "한국어", "Korean", "ko", Hangul},
    {"de", "Deutsch", "German", "de"},
    {"fr", "Français", "French", "fr"},
    {"id", "Bahasa Indonesia", "Indonesian", "id"},
    {"tr", "Türkçe", "Turkish", "tr"},
    {"th", "ไทย", "Thai", "th", Thai},
    {"vi", "Tiếng Việt", "Vietnamese", "vi"},
    {"ar", "العربية", "Arabic", "ar", Arabic},
    {"hi", "हिन्दी", "Hindi", "hi", Devanagari},
    {"ta", "தமிழ்", "Tamil", "ta", Tamil},
    {"he", "עברית", "Hebrew", "he", Hebrew},
    {"it", "Italiano", "Italian", "it"},
    {"pl", "Polski", "Polish", "pl"},
    {"ms", "Bahasa Melayu", "Malay", "ms"},
    {"bn", "বাংলা", "Bengali", "bn", Bengali},
    {"my", "မြန်မာ", "Burmese", "my", Burmese},
    {"hr", "Hrvatski", "Croatian", "hr"},
    {"el", "Ελληνικά", "Greek", "el", Greek},
    {"ml", "മലയാളം", "Malayalam", "ml", Malayalam},
    {"ne", "नेपाली", "Nepali", "ne", Devanagari},
    {"ro", "Română", "Romanian", "ro"},
    {"tl", "Filipino", "Filipino", "tl"},
    {"uk", "Українська", "Ukrainian", "uk", Cyrillic},
};
// A language added to the enum without a row here, or the reverse, stops the build. Only the
// number is compared, so the order must be kept by hand.
static_assert(std::size(Languages) == EnumValues<Language>().size());

// A negative value turns into a huge size_t and so ends at row 0 as well.
size_t RowOf(Language language) { return size_t(language) < std::size(Languages) ? size_t(language) : 0; }

}  // namespace

std::span<const Language> LanguageInfo::AllCodes() { return EnumValues<Language>(); }

const std::vector<std::string>& LanguageInfo::NativeNames() {
    // Built at the first call and kept until the program ends, so the references that ToNativeName
    // gives out stay valid.
    static const std::vector<std::string> names = [] {
        std::vector<std::string> all;
        for (const About& language : Languages) all.emplace_back(language.NativeName);
        return all;
    }();
    return names;
}

const std::string& LanguageInfo::ToNativeName(Language language) { return NativeNames()[RowOf(language)]; }

std::string_view LanguageInfo::TextCode(Language language) { return Languages[RowOf(language)].Code; }

Language LanguageInfo::ForLocale(std::string_view locale) {
    // Cuts off country, encoding and variant: "de_AT.UTF-8" becomes "de". When none of the signs
    // occurs, the whole text stays.
    const auto spoken = [](std::string_view code) { return code.substr(0, code.find_first_of("_.@")); };
    const std::string_view wanted = spoken(locale) == "fil" ? "tl" : spoken(locale);  // Filipino has two names
    // The codes of the table are cut too, so the country never decides: "zh_TW" finds the row of
    // "zh_CN", and "pt_PT" that of "pt_BR".
    const auto row = std::ranges::find(Languages, wanted, [&](const About& language) { return spoken(language.Code); });
    // The position of a row is the value of its language, which holds only while the table follows
    // the enum.
    return row == std::end(Languages) ? Language::EN : Language(row - std::begin(Languages));
}

std::string_view LanguageInfo::ToLanguageName(Language language) { return Languages[RowOf(language)].EnglishName; }

std::string LanguageInfo::ToLanguageNameWithCode(Language language) {
    // The code is taken through the row as well, so that for a value outside the table both parts
    // agree: "English (EN)".
    return Concat(ToLanguageName(language), " (", EnumName(AllCodes()[RowOf(language)]), ")");
}

std::string_view LanguageInfo::ToGoogleCode(Language language) { return Languages[RowOf(language)].WebCode; }

std::string_view LanguageInfo::ToScriptName(Language language) { return Languages[RowOf(language)].Letters.Name; }

bool LanguageInfo::IsNativeScript(Language language, char16_t letter) {
    if (UsesLatinScript(language)) return IsLetter(letter);
    // Unused ranges run from 0 to 0 and would take a letter 0 as native, so it is ruled out first.
    return letter && std::ranges::any_of(Languages[RowOf(language)].Letters.Letters, [letter](const Range& range) {
               return letter >= range.First && letter <= range.Last;
           });
}

}  // namespace game
