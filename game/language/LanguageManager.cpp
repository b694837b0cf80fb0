/*
 * Keeps the language of the texts in one static value, which can be read without a manager, and
 * passes changes on to the text engine and to listeners. A choice is stored by SaveLanguage; Apply
 * reads the stored one back, shows it and raises OnLanguageChanged.
 */
#include "game/language/LanguageManager.h"

#include "engine/core/Log.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/text/TextLanguage.h"
#include "game/language/LanguageInfo.h"

namespace game {

static Language Shown = Language::EN;

/// The engine breaks lines and joins letters by it.
static void Show(Language language) {
    Shown = language;
    TextLanguage::SetCurrent(LanguageInfo::TextCode(language));
}

Language LanguageManager::CurrentLanguage() { return Shown; }

Language LanguageManager::LoadLanguage() { return Language(Preferences::Int(LANG_KEY)); }

void LanguageManager::SaveLanguage(Language code) {
    Preferences::Set(LANG_KEY, int(code));
    Preferences::Flush();
    Show(code);
    // Apply raises the event itself, so it is raised once on either path. Without a manager,
    // listeners still hear of the change.
    if (const Ref<LanguageManager> manager = Instance())
        manager->Apply();
    else
        OnLanguageChanged(code);
}

void LanguageManager::SetLanguage(Language code) {
    SaveLanguage(code);
    Log::Info("texts are now in ", LanguageInfo::ToNativeName(code));
}

void LanguageManager::Apply() {
    Show(LoadLanguage());
    OnLanguageChanged(Shown);
}

void LanguageManager::OnCreated() {
    if (IsSurplus()) Destroy(Object());
}

void LanguageManager::OnStarted() {
    if (autoLoadLanguage) Apply();
}

}  // namespace game
