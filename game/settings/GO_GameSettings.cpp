#include "game/settings/GO_GameSettings.h"

#include "engine/platform/Preferences.h"
#include "game/cinematics/SubtitlePlayer.h"
#include "game/language/LanguageManager.h"
#include "game/settings/GO_SettingsPage.h"

namespace game {

static void Store(std::string_view key, Language code) {
    Preferences::Set(GO_SettingsPage::SaveKeyOf(GO_GameSettings::PAGE_KEY, key), float(code));
    Preferences::Flush();
}

void GO_GameSettings::Set_TextLanguageValue(Language code) {
    Store("TEXT_LANGUAGE", code);
    if (code != LanguageManager::CurrentLanguage()) LanguageManager::SaveLanguage(code);
}

void GO_GameSettings::Set_SubtitleLanguageValue(Language code) {
    Store("SUBTITLE_LANGUAGE", code);
    SubtitlePlayer::SaveLanguage(code);
}

}  // namespace game
