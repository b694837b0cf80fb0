#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/language/Language.h"

namespace game {

/// Knows the language of the player and tells everybody when it changes. One in each scene brings back the language
/// that was chosen before.
class LanguageManager : public Component, public OnlyOne<LanguageManager> {
public:
    static constexpr const char* LANG_KEY = "SelectedLanguage";

    bool autoLoadLanguage = true;  ///< When the scene starts.

    static Language CurrentLanguage();                ///< Of all displays.
    static inline Event<Language> OnLanguageChanged;  ///< Also when the same one is chosen again.

    static Language LoadLanguage();           ///< The stored one. Nothing else changes.
    static void SaveLanguage(Language code);  ///< Stores it and shows everything in it.

    void SetLanguage(Language code);
    void Apply();  ///< Shows everything in the stored language.

private:
    void OnCreated() override;
    void OnStarted() override;
};

}  // namespace game
