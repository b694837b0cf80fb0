#pragma once
#include "game/language/Sentence.h"
#include "engine/scene/Component.h"

namespace game {

/// Shows a sentence in the language of the player.
class LocalizedText : public Component {
public:
    std::shared_ptr<game::Sentence> Sentence;

    void SetSentence(std::shared_ptr<game::Sentence> sentence) {
        Sentence = std::move(sentence);
        RefreshText(Language::EN);
    }
    /// English stands for the current language.
    virtual void RefreshText(Language language) {}
};

}  // namespace game
