#pragma once
#include <string_view>

namespace engine {

/// The language decides base direction, line breaks and capitals. Codes are those of the Unicode library: "de", "pt_BR".
class TextLanguage {
public:
    static std::string_view Current();
    static void SetCurrent(std::string_view code);      ///< All texts are shaped anew; a text may have a language of its own.
    static bool IsRightToLeft(std::string_view code);
};

}  // namespace engine
