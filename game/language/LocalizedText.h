#pragma once
#include "engine/scene/Component.h"
#include "game/language/Sentence.h"

namespace game {

/// Shows a sentence in the language of the player, and again in the next one when he changes it.
class LocalizedText : public Component {
public:
    std::shared_ptr<game::Sentence> Sentence;  ///< Who sets or clears it directly calls `RefreshText` afterwards.

    void SetSentence(std::shared_ptr<game::Sentence> sentence);
    /// English stands for the current language.
    virtual void RefreshText(Language languageCode) {}

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};

}  // namespace game
