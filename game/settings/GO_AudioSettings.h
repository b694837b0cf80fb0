/*
 * Ties four sound options, three volumes from 0 to 1 and a speaker mode, to one settings page. The
 * static readers take the stored value and need no page object, so RestoreMasterAudio can set the
 * master volume without one, while the instance getters ask the page's own options.
 */
#pragma once
#include "game/settings/GO_SettingsPage.h"

namespace game {

/// The page of options for sound.
class GO_AudioSettings : public GO_SettingsPage {
public:
    static constexpr const char* PAGE_KEY = "AUDIO";
    static constexpr OptionKey MASTER_VOLUME{"MASTER_VOLUME", 1, 0, 1, 0.05f}, SPEAKER_MODE{"SPEAKER_MODE", 1},
        SFX_VOLUME{"SFX_VOLUME", 1, 0, 1, 0.05f}, MUSIC_VOLUME{"MUSIC_VOLUME", 1, 0, 1, 0.05f};

    std::shared_ptr<GO_OptionText> MasterVolume, SpeakerMode, SFXVolume, MusicVolume;  ///< Set in content.

    static float SavedMasterVolume() { return Read(PAGE_KEY, MASTER_VOLUME); }  ///< 0..1
    static void RestoreMasterAudio() { SetMasterVolume(SavedMasterVolume()); }

    float MasterVolumeValue() { return GetValue(MASTER_VOLUME); }
    float SFXVolumeValue() { return GetValue(SFX_VOLUME); }
    float MusicVolumeValue() { return GetValue(MUSIC_VOLUME); }
    // Choice 0 is mono; the default choice is 1.
    bool isMono() { return GetIndex(SPEAKER_MODE) == 0; }

    std::string PageKey() const override { return PAGE_KEY; }

private:
    void BuildOptions() override;
    static void SetMasterVolume(float volume);
    static void SetMusicVolume(float volume);
};

}  // namespace game
