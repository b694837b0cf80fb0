/*
 * Builds the page for subtitles, languages, gore, difficulty and field of view, and answers static
 * queries about them from stored values. Languages take a path of their own: their options carry a
 * picker that opens the language selector where the screen offers one, and reverting to defaults
 * passes them by. A language can also be set from outside the page; the change then goes through
 * the page's option if there is one, and otherwise straight to the preferences and the language's
 * own handler.
 */
#include "game/settings/GO_GameSettings.h"

#include "engine/core/Maths.h"
#include "engine/platform/Preferences.h"
#include "game/cinematics/subtitles/SubtitlePlayer.h"
#include "game/destruction/GoreManager.h"
#include "game/language/LanguageInfo.h"
#include "game/language/LanguageManager.h"
#include "game/settings/GameOptionsManager.h"
#include "game/view/CamControl.h"
#include "game/view/effects/MossaicBlur.h"

#include <algorithm>

namespace game {

// ---- what others read ----

int GO_GameSettings::Get_SubtitleValue() { return std::clamp(RoundToInt(Read(PAGE_KEY, SUBTITLES)), 0, int(Both)); }
int GO_GameSettings::Get_SubtitleSizeValue() {
    return std::clamp(RoundToInt(Read(PAGE_KEY, SUBTITLE_SIZE_KEY)), 0, int(Large));
}
int GO_GameSettings::Get_SubtitleLanguageValue() { return RoundToInt(Read(PAGE_KEY, SUBTITLE_LANGUAGE)); }
int GO_GameSettings::Get_TextLanguageValue() { return RoundToInt(Read(PAGE_KEY, TEXT_LANGUAGE)); }
bool GO_GameSettings::Get_GoreValue() { return RoundToInt(Read(PAGE_KEY, BLOOD_GORE)) == 1; }
int GO_GameSettings::Get_DifficultyValue() { return RoundToInt(Read(PAGE_KEY, DIFFICULTY)); }

// A hit of 20 becomes 10, 20 or 35 for difficulty 0, 1 or 2; a stored value outside that range
// takes the nearest end.
float GO_GameSettings::DamageFactor() {
    constexpr float ByDifficulty[] = {0.5f, 1, 1.75f};
    return ByDifficulty[std::clamp(Get_DifficultyValue(), 0, 2)];
}

const std::vector<std::string>& GO_GameSettings::LanguageNames() { return LanguageInfo::NativeNames(); }

// ---- the page ----

static void SetTextLanguage(int index) {
    // Saves only on a real change, since applying the page can also bring the language that is
    // already in use.
    if (Language(index) != LanguageManager::CurrentLanguage()) LanguageManager::SaveLanguage(Language(index));
}

static void SetGore(int index) {
    GoreManager::GORE = index == 1;
    // The blur is the counterpart of gore: it is on when gore is off, so both must be set
    // together.
    MossaicBlur::SetAllEnabled(!GoreManager::GORE);
}

void GO_GameSettings::BuildOptions() {
    AddChoice(SUBTITLES, Subtitles, OptionChoiceLists::Subtitles,
              [](int) { SubtitlePlayer::APPLY_SUBTITLE_PROFILE(); });
    AddChoice(SUBTITLE_SIZE_KEY, SubtitleSize, OptionChoiceLists::SubtitleSize,
              [](int) { SubtitlePlayer::APPLY_SUBTITLE_PROFILE(); });
    AddLanguage(SUBTITLE_LANGUAGE, SubtitleLanguage, [](int index) { SubtitlePlayer::SaveLanguage(Language(index)); });
    AddLanguage(TEXT_LANGUAGE, GameTextLanguage, &SetTextLanguage);
    AddSeparator();
    AddChoice(BLOOD_GORE, BloodGore, OptionChoiceLists::OffOn, &SetGore);
    AddSeparator();
    AddChoice(DIFFICULTY, Difficulty, OptionChoiceLists::LowMediumHigh);
    AddSlider(
        FOV, FieldOfView, [](float degrees) { CamControl::ExtraFOV = degrees; }, 1, GO_Option::NoSuffix,
        GO_Option::WholeNumber);
}

GO_Option& GO_GameSettings::AddLanguage(const OptionKey& option, std::shared_ptr<GO_OptionText> text,
                                        Delegate<void(int)> apply) {
    GO_Option& language =
        AddRawChoice(option.Key, std::move(text), LanguageNames(), int(option.Default), std::move(apply));
    // The picker also marks the option as a language, for RevertToDefault skips whatever has one.
    language.Picker = &PickLanguage;
    return language;
}

void GO_GameSettings::RevertToDefault() {
    Build(false);
    for (const std::shared_ptr<GO_Option>& option : Options())
        if (!option->Picker) option->RevertToDefault(false);
    ApplyChanges();
}

void GO_GameSettings::PickLanguage(GO_Option& option, Delegate<void()> done) {
    const Ref<GameOptionsManager> screen = GameOptionsManager::Instance();
    // Keeps the option through a Ref and the callback by copy, because the player may pick after
    // this function has returned.
    const auto take = [of = Ref<GO_Option>(&option), done](Language picked) {
        of->SetIndex(int(picked), true, true);
        if (done) done();
    };
    if (screen && screen->OpenLanguageSelector(Language(option.Index()), {screen.Raw(), take})) return;
    // Without a selector the option just steps on to the next language. Either path calls done,
    // here at once or in the handler above after the pick.
    option.Cycle(1, true);
    if (done) done();
}

// ---- chosen elsewhere ----

/// False if this scene has no such page.
static bool SetOnPage(const OptionKey& option, Language code) {
    const Ref<GameOptionsManager> screen = GameOptionsManager::Instance();
    const Ref<GO_SettingsPage> page = screen ? screen->PageOf(GO_GameSettings::PAGE_KEY) : nullptr;
    const Ref<GO_Option> shown = page ? page->Find(option) : nullptr;
    if (shown) {
        // Going through the option keeps the page and the language in step, and the page is then
        // saved at once.
        shown->SetIndex(int(code), true, true);
        page->Save(true);
        return true;
    }
    // Stored as a float under the page's own key, the form in which Read finds it later.
    Preferences::Set(GO_SettingsPage::SaveKeyOf(GO_GameSettings::PAGE_KEY, option), float(code));
    Preferences::Flush();
    return false;
}

void GO_GameSettings::Set_TextLanguageValue(Language code) {
    // If SetOnPage returns true the option has dealt with the change, so the handler is called
    // here only for a scene without the page.
    if (!SetOnPage(TEXT_LANGUAGE, code)) SetTextLanguage(int(code));
}

void GO_GameSettings::Set_SubtitleLanguageValue(Language code) {
    if (!SetOnPage(SUBTITLE_LANGUAGE, code)) SubtitlePlayer::SaveLanguage(code);
}

}  // namespace game
