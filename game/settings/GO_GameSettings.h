/*
 * Declares the options for languages, subtitles and play, with their keys and defaults and two
 * ways to read them. Static getters read what is stored and work without a page; the others read
 * this page's options as they stand. The static setters change a language from anywhere, through
 * the page if the scene has one.
 */
#pragma once
#include "game/language/Language.h"
#include "game/settings/GO_SettingsPage.h"

namespace game {

/// The page of options for languages, subtitles and how the game plays.
class GO_GameSettings : public GO_SettingsPage {
public:
    // The values are bits: Cutscene is 1, Gameplay 2 and Both 3, so a test with & finds either
    // one. Another order would break those tests and change the meaning of what is already stored.
    enum SubtitleMode { Off, Cutscene, Gameplay, Both };
    enum SUBTITLE_SIZE { VerySmall, Small, Medium, Large };

    static constexpr const char* PAGE_KEY = "GAME";
    // Subtitles start as Both and small, gore starts on, and difficulty at 1, the middle of three.
    static constexpr OptionKey SUBTITLES{"SUBTITLES", Both}, SUBTITLE_SIZE_KEY{"SUBTITLE_SIZE", Small},
        SUBTITLE_LANGUAGE{"SUBTITLE_LANGUAGE"}, TEXT_LANGUAGE{"TEXT_LANGUAGE"}, BLOOD_GORE{"BLOOD_GORE", 1},
        DIFFICULTY{"DIFFICULTY", 1}, FOV{"FOV", 0, 0, 25, 1};

    std::shared_ptr<GO_OptionText> Subtitles, SubtitleSize, SubtitleLanguage, GameTextLanguage, BloodGore, Difficulty,
        FieldOfView;  ///< Set in content.

    static int Get_SubtitleValue();  ///< A `SubtitleMode`.
    static int Get_SubtitleSizeValue();
    static bool Get_CutsceneSubtitlesValue() { return Get_SubtitleValue() & Cutscene; }
    static bool Get_GameplaySubtitlesValue() { return Get_SubtitleValue() & Gameplay; }
    static int Get_SubtitleLanguageValue();
    static int Get_TextLanguageValue();
    static bool Get_GoreValue();
    static int Get_DifficultyValue();
    static float Get_FieldOfViewValue() { return Read(PAGE_KEY, FOV); }  ///< Degrees that the view is wider.
    static float DamageFactor();                                         ///< Of what hits the hero, by the difficulty.
    static const std::vector<std::string>& LanguageNames();

    static void Set_TextLanguageValue(Language code);
    static void Set_SubtitleLanguageValue(Language code);

    int SubtitleSizeLevel() { return GetIndex(SUBTITLE_SIZE_KEY); }
    bool SubtitlesEnabled() { return GetIndex(SUBTITLES) != Off; }
    int SubtitleLanguageCode() { return GetIndex(SUBTITLE_LANGUAGE); }
    int TextLanguageCode() { return GetIndex(TEXT_LANGUAGE); }
    bool BloodGoreEnabled() { return GetIndex(BLOOD_GORE) == 1; }
    int DifficultyLevel() { return GetIndex(DIFFICULTY); }
    float ExtraFOV() { return GetValue(FOV); }

    std::string PageKey() const override { return PAGE_KEY; }
    void RevertToDefault() override;  ///< But for the languages.

private:
    void BuildOptions() override;
    GO_Option& AddLanguage(const OptionKey& option, std::shared_ptr<GO_OptionText> text, Delegate<void(int)> apply);
    // Runs done, if there is one, after the new language is set, whichever way it was chosen.
    static void PickLanguage(GO_Option& option, Delegate<void()> done);
};

}  // namespace game
