#include "game/language/LanguageInfo.h"

#include "engine/core/Enum.h"

namespace game {

namespace {

struct About {
    std::string_view Code, NativeName;
};

/// In the order of `Language`.
constexpr About Languages[] = {
    {"en", "English"},    {"zh_CN", "简体中文"},
    {"es", "Español"},    {"pt_BR", "Português (Brasil)"},
    {"ru", "Русский"},    {"ja", "日本語"},
    {"ko", "한국어"},     {"de", "Deutsch"},
    {"fr", "Français"},   {"id", "Bahasa Indonesia"},
    {"tr", "Türkçe"},     {"th", "ไทย"},
    {"vi", "Tiếng Việt"}, {"ar", "العربية"},
    {"hi", "हिन्दी"},      {"ta", "தமிழ்"},
    {"he", "עברית"},      {"it", "Italiano"},
    {"pl", "Polski"},     {"ms", "Bahasa Melayu"},
    {"bn", "বাংলা"},      {"my", "မြန်မာ"},
    {"hr", "Hrvatski"},   {"el", "Ελληνικά"},
    {"ml", "മലയാളം"},     {"ne", "नेपाली"},
    {"ro", "Română"},     {"tl", "Filipino"},
    {"uk", "Українська"},
};
static_assert(std::size(Languages) == EnumValues<Language>().size());

size_t RowOf(Language language) { return size_t(language) < std::size(Languages) ? size_t(language) : 0; }

}  // namespace

std::span<const Language> LanguageInfo::AllCodes() { return EnumValues<Language>(); }

const std::vector<std::string>& LanguageInfo::NativeNames() {
    static const std::vector<std::string> names = [] {
        std::vector<std::string> all;
        for (const About& language : Languages) all.emplace_back(language.NativeName);
        return all;
    }();
    return names;
}

const std::string& LanguageInfo::ToNativeName(Language language) { return NativeNames()[RowOf(language)]; }

std::string_view LanguageInfo::TextCode(Language language) { return Languages[RowOf(language)].Code; }

}  // namespace game
