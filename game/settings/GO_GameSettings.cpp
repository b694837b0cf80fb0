#include "game/settings/GO_GameSettings.h"

#include "engine/platform/Preferences.h"
#include "game/cinematics/subtitles/SubtitlePlayer.h"
#include "game/language/LanguageManager.h"
#include "game/settings/GO_SettingsPage.h"

#include <algorithm>
#include <cmath>

namespace game {

static void Store(std::string_view key, Language code) {
    Preferences::Set(GO_SettingsPage::SaveKeyOf(GO_GameSettings::PAGE_KEY, key), float(code));
    Preferences::Flush();
}

/// The place of what was chosen from a list of four.
static int StoredChoice(std::string_view key, float missing) {
    const float stored = Preferences::Float(GO_SettingsPage::SaveKeyOf(GO_GameSettings::PAGE_KEY, key), missing);
    return std::clamp(int(std::nearbyint(stored)), 0, 3);
}
int GO_GameSettings::Get_SubtitleValue() { return StoredChoice("SUBTITLES", 3); }
int GO_GameSettings::Get_SubtitleSizeValue() { return StoredChoice("SUBTITLE_SIZE", 1); }

void GO_GameSettings::Set_TextLanguageValue(Language code) {
    Store("TEXT_LANGUAGE", code);
    if (code != LanguageManager::CurrentLanguage()) LanguageManager::SaveLanguage(code);
}

void GO_GameSettings::Set_SubtitleLanguageValue(Language code) {
    Store("SUBTITLE_LANGUAGE", code);
    SubtitlePlayer::SaveLanguage(code);
}

}  // namespace game
