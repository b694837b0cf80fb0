#pragma once
#include "engine/ui/text/TextLanguage.h"

#include <array>
#include <span>
#include <string>
#include <string_view>

namespace content {

/// Words for the gallery's screens, in six languages that are hard in different ways.
class SampleWords {
public:
    static constexpr std::string_view Languages[] = {"en", "de", "th", "ar", "hi", "ja"};

    /// In the current language, in English if it isn't one of these.
    static std::string Get(std::string_view key);
};

/// Each language by its own name, with a sentence that breaks into two lines.
struct LanguageSample {
    std::string_view Code, Name, Sentence;
};
std::span<const LanguageSample> LanguageSamples();

}  // namespace content
