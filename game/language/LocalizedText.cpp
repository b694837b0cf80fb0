/*
 * Ties a text to the event for changes of language: it listens only while enabled, and refreshes
 * at each enabling to catch up on changes that it missed.
 */
#include "game/language/LocalizedText.h"

#include "game/language/LanguageManager.h"

namespace game {

void LocalizedText::SetSentence(std::shared_ptr<game::Sentence> sentence) {
    Sentence = std::move(sentence);
    RefreshText(Language::EN);
}

void LocalizedText::OnEnabled() {
    LanguageManager::OnLanguageChanged.Add(this, &LocalizedText::RefreshText);
    RefreshText(Language::EN);
}

void LocalizedText::OnDisabled() { LanguageManager::OnLanguageChanged.Remove(this, &LocalizedText::RefreshText); }

}  // namespace game
