#pragma once
#include "game/language/Language.h"

#include <span>
#include <string>
#include <vector>

namespace game {

/// What there is to know about each language.
class LanguageInfo {
public:
    static std::span<const Language> AllCodes();
    static const std::vector<std::string>& NativeNames();  ///< What they call themselves; in the same order.
    static const std::string& ToNativeName(Language language);
    /// As the engine and the files of texts call it: "pt_BR". English for what is no language.
    static std::string_view TextCode(Language language);
    /// The one that people read whose system says "de_AT.UTF-8". English when there is none.
    static Language ForLocale(std::string_view locale);

    // For those who translate, and for who looks over translations.
    static std::string_view ToLanguageName(Language language);     ///< In English.
    static std::string ToLanguageNameWithCode(Language language);  ///< "German (DE)"
    static std::string_view ToGoogleCode(Language language);       ///< As web services call it: "pt-BR".
    static std::string_view ToScriptName(Language language);       ///< Empty for Latin letters.
    static bool UsesLatinScript(Language language) { return ToScriptName(language).empty(); }
    static bool IsNativeScript(Language language, char16_t letter);  ///< For Latin ones, any letter.
};

/// A line of a list from which the player chooses.
struct LanguageUIItem {
    Language code{};
    std::string NativeName;
};

}  // namespace game
