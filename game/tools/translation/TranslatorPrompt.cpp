/*
 * Builds the instructions for a language model by putting a language and a rule for its script in
 * place of the tokens. Instruction and Retry choose between a custom text and the default, then go
 * through Resolve.
 */
#include "game/tools/translation/TranslatorPrompt.h"

#include "engine/core/Text.h"
#include "engine/core/TextSlices.h"
#include "game/language/LanguageInfo.h"

namespace game {

namespace {

bool IsBlank(std::string_view text) { return Trimmed(text).empty(); }

std::string Replaced(std::string text, std::string_view token, std::string_view by) {
    // Goes on behind what was just put in, so a replacement that contains the token is not
    // replaced again.
    for (size_t at = 0; (at = text.find(token, at)) != text.npos; at += by.size()) text.replace(at, token.size(), by);
    return text;
}

std::string Filled(std::string_view text, std::string_view language, std::string_view script) {
    using Prompt = TranslatorPrompt;
    return Replaced(Replaced(std::string(text), Prompt::LANGUAGE_TOKEN, language), Prompt::SCRIPT_TOKEN, script);
}

}  // namespace

std::string TranslatorPrompt::Resolve(std::string_view text, Language language) {
    return Filled(text, LanguageInfo::ToLanguageName(language), ScriptRule(language));
}

std::string TranslatorPrompt::Instruction(std::string_view custom, Language language) {
    return Resolve(IsBlank(custom) ? DEFAULT_INSTRUCTION : custom, language);
}

std::string TranslatorPrompt::Retry(std::string_view custom, Language language) {
    return Resolve(IsBlank(custom) ? DEFAULT_RETRY : custom, language);
}

std::string TranslatorPrompt::Extra(std::string_view custom) {
    // Blank stays empty here; no default steps in as it does for Instruction and Retry.
    if (IsBlank(custom)) return {};
    return Filled(custom, "the requested language", "Write each language in its own script.");
}

std::string TranslatorPrompt::ScriptRule(Language language) {
    const std::string_view script = LanguageInfo::ToScriptName(language);
    // Without a script name there are no letters to insist on, so the rule speaks of the speakers
    // instead.
    if (script.empty()) return Concat("Write it as people who speak ", LanguageInfo::ToLanguageName(language), " do.");
    return Concat("Write it in ", script, " script. An answer without ", script, " letters is wrong.");
}

}  // namespace game
