#pragma once
#include "game/language/Language.h"

#include <string>
#include <string_view>

namespace game {

/// What a language model is told before it gets the texts.
class TranslatorPrompt {
public:
    static constexpr std::string_view LANGUAGE_TOKEN = "[language]", SCRIPT_TOKEN = "[script]";
    static constexpr std::string_view DEFAULT_INSTRUCTION =
        "You are a game localization engine. Translate the text into [language].\n"
        "Reply with the translation only — no commentary, no notes, no alternatives, and no quotation marks that were "
        "not in the source.\n"
        "Keep rich text markup (<b>, <color=#ffffff>, ...) and placeholders ({0}, {name}, %s) byte identical, and "
        "never add markup of your own.\n"
        "Use short, natural in-game wording.\n"
        "[script]";
    static constexpr std::string_view DEFAULT_RETRY =
        "Your previous answer came back in English. Translate it into [language] properly this time. [script] "
        "Returning the original text is not an acceptable answer.";

    /// With the language and the rule for its script in place of the tokens.
    static std::string Resolve(std::string_view text, Language language);
    // A blank custom text stands for the default one.
    static std::string Instruction(std::string_view custom, Language language);
    static std::string Retry(std::string_view custom, Language language);
    /// For a question about several languages at once.
    static std::string Extra(std::string_view custom);
    static std::string ScriptRule(Language language);
};

}  // namespace game
