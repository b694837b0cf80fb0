/*
 * Builds the audio page of the options and applies each choice to the listener, the output or a
 * mixer. Master and effects volume are set as plain shares, whereas music goes to a mixer
 * parameter in decibels.
 */
#include "game/settings/GO_AudioSettings.h"

#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioOutput.h"
#include "engine/core/Maths.h"
#include "game/session/catalogue/VyrnResource.h"

#include <cmath>

namespace game {

void GO_AudioSettings::BuildOptions() {
    const auto addVolume = [this](const OptionKey& option, auto text, Delegate<void(float)> apply) {
        AddSlider(option, std::move(text), std::move(apply), 100, GO_Option::Percent, GO_Option::WholeNumber);
    };
    addVolume(MASTER_VOLUME, MasterVolume, &SetMasterVolume);
    // The first entry of the list, index 0, has to be mono.
    AddChoice(SPEAKER_MODE, SpeakerMode, OptionChoiceLists::MonoStereo,
              [](int index) { engine::AudioOutput::Mono = index == 0; });
    AddSeparator();
    addVolume(SFX_VOLUME, SFXVolume, [](float volume) { engine::AudioMixer::Main()->Effects = volume; });
    addVolume(MUSIC_VOLUME, MusicVolume, &SetMusicVolume);
}

void GO_AudioSettings::SetMasterVolume(float volume) { engine::AudioListener::Volume.Master = Clamp01(volume); }

void GO_AudioSettings::SetMusicVolume(float volume) {
    constexpr float Silence = -80, Inaudible = 0.0001f;  // dB; share
    const Ref<VyrnResource> resource = VyrnResource::Data();
    if (!resource || !resource->MusicMixer || resource->MusicVolumeParameter.empty()) return;
    volume = Clamp01(volume);
    // Half volume gives 20 * log10(0.5), about −6 dB. At 0.0001 the formula would reach −80
    // itself, so the switch to silence makes no jump and keeps 0 away from the logarithm.
    resource->MusicMixer->SetVolume(resource->MusicVolumeParameter,
                                    volume <= Inaudible ? Silence : 20 * std::log10(volume));
}

}  // namespace game
