/*
 * Each overload gets a sound, has Exists check it and log the keys if there is none, then hands it
 * to Play or PlayOnce; a missing sound leaves the source as it was. The selector overloads take
 * the asset that the selector keeps, the others ask AssetRegistry at each call.
 */
#include "game/foundation/assets/AudioSelectorPlayer.h"

namespace game {

namespace {

bool Exists(const std::shared_ptr<Sound>& sound, std::string_view category, std::string_view id) {
    if (!sound) Log::Warning("no sound to play for ", category, " / ", id);
    return sound != nullptr;
}

void Play(AudioSource& source, const std::shared_ptr<Sound>& sound) {
    source.Resource = sound;
    source.Play();
}

void PlayOnce(AudioSource& source, const std::shared_ptr<Sound>& sound) {
    // Exists has passed by now, so a sound that is no SoundClip is dropped here without a word in
    // the log.
    if (const auto clip = std::dynamic_pointer_cast<SoundClip>(sound)) source.PlayOneShot(clip);
}

}  // namespace

void AudioSelectorPlayer::PlaySelector(const Ref<AudioSource>& source, const AudioSelector& selector) {
    // Asking for the Asset twice gives the same sound, since the selector keeps it until Reset.
    if (Exists(selector.Asset(), selector.category, selector.id)) Play(*source, selector.Asset());
}

void AudioSelectorPlayer::PlaySelector(const Ref<AudioSource>& source, std::string_view category, std::string_view id,
                                       int index) {
    const std::shared_ptr<Sound> sound = AssetRegistry::GetAssetFrom<AudioHolder>(category, id, index);
    if (Exists(sound, category, id)) Play(*source, sound);
}

void AudioSelectorPlayer::PlaySelectorOnce(const Ref<AudioSource>& source, const AudioSelector& selector) {
    if (Exists(selector.Asset(), selector.category, selector.id)) PlayOnce(*source, selector.Asset());
}

void AudioSelectorPlayer::PlaySelectorOnce(const Ref<AudioSource>& source, std::string_view category,
                                           std::string_view id, int index) {
    const std::shared_ptr<Sound> sound = AssetRegistry::GetAssetFrom<AudioHolder>(category, id, index);
    if (Exists(sound, category, id)) PlayOnce(*source, sound);
}

}  // namespace game
