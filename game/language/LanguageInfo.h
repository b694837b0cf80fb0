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
};

/// A line of a list from which the player chooses.
struct LanguageUIItem {
    Language code{};
    std::string NativeName;
};

}  // namespace game
