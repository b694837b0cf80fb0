#pragma once
#include <cstdint>
#include <string_view>

namespace engine {

/// The language decides base direction, line breaks and capitals. Codes are those of the Unicode library: "de",
/// "pt_BR".
class TextLanguage {
public:
    static std::string_view Current();
    /// All texts are shaped anew, but for those that have a language of their own.
    static void SetCurrent(std::string_view code);
    static bool IsRightToLeft(std::string_view code);
    static uint32_t Version();  ///< Another number after each change.
};

}  // namespace engine
