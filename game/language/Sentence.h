#pragma once
#include "engine/scene/Resources.h"
#include "game/language/Language.h"

#include <string>
#include <vector>

namespace game {

/// One translation of a text.
struct LocalizationData {
    game::Language Language{};
    std::string Text;
};

/// A text of the game in all languages. Content reads them from the files of texts; see content/texts/Texts.h.
class Sentence : public DataAsset {
public:
    std::string DefaultText;                     ///< English.
    std::vector<LocalizationData> Translations;  ///< Of two for the same language the first counts.

    Sentence() : Sentence(std::string()) {}
    explicit Sentence(std::string english, std::vector<LocalizationData> translations = {});

    /// Gives each language but English a place in `Translations`, and removes what is no language.
    void Sync();

    /// For those who keep the text or pass it on. An empty translation stays empty, and one without a place is marked.
    std::string GetSentence(Language language) const;
    /// For the screen: English where there is no translation.
    const std::string& ToShow(Language language) const;

private:
    const LocalizationData* Find(Language language) const;
};

}  // namespace game
