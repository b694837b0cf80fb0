/*
 * Holds an English text with its translations and picks one by language. Sync gives each other
 * language a place, GetSentence lets gaps be seen, and ToShow covers them with English.
 */
#include "game/language/Sentence.h"

#include "engine/core/Enum.h"
#include "engine/core/Text.h"
#include "game/language/LanguageInfo.h"

#include <algorithm>

namespace game {

Sentence::Sentence(std::string english, std::vector<LocalizationData> translations)
    : DefaultText(std::move(english)), Translations(std::move(translations)) {
    Sync();
}

void Sentence::Sync() {
    Translations.reserve(LanguageInfo::AllCodes().size());
    // Missing languages are added at the end, so the list need not follow the order of the enum.
    for (const Language language : LanguageInfo::AllCodes())
        if (language != Language::EN && !Find(language)) Translations.push_back({language, {}});
    std::erase_if(Translations, [](const LocalizationData& translation) {
        // Both readers take English from DefaultText before they search, so an entry for it would
        // never be read.
        return translation.Language == Language::EN || EnumName(translation.Language).empty();
    });
}

std::string Sentence::GetSentence(Language language) const {
    if (language == Language::EN) return DefaultText;
    if (const LocalizationData* const translation = Find(language)) return translation->Text;
    const std::string_view code = EnumName(language);
    // Without a place for German, "Hello" gives "[DE] Hello". A value that is no language shows
    // its number instead.
    return Concat("[", code.empty() ? ToText(double(language), 0) : std::string(code), "] ", DefaultText);
}

// The reference points into this sentence and holds only until its texts change.
const std::string& Sentence::ToShow(Language language) const {
    const LocalizationData* const translation = language == Language::EN ? nullptr : Find(language);
    return translation && !translation->Text.empty() ? translation->Text : DefaultText;
}

const LocalizationData* Sentence::Find(Language language) const {
    const auto found = std::ranges::find(Translations, language, &LocalizationData::Language);
    return found == Translations.end() ? nullptr : &*found;
}

}  // namespace game
