#pragma once
#include "engine/audio/AudioSource.h"
#include "engine/core/Maths.h"
#include "game/foundation/assets/Holders.h"

namespace game {

/// Plays sounds for those who have no source of their own, and cleans up after them:
///
///     AudioPlayer::PlayAudio(ImpactSFX, hit.Point);
///     AudioPlayer::PlayAudio("Interface", "Slide", 0);
///
/// Each call returns the source, for whoever wants to change or stop the sound. Distances are metres: full volume up to
/// the first, silence from the second on.
class AudioPlayer {
public:
    // ---- at a place ----

    static Ref<AudioSource> PlayAudio(const AudioSelector& selector, Vec3 position, float volume = 1, float pitch = 1,
                                      float minDistance = 1, float maxDistance = 500, bool loop = false);
    static Ref<AudioSource> PlayAudio(const AudioSelectorArray& selector, int index, Vec3 position, float volume = 1,
                                      float pitch = 1, float minDistance = 1, float maxDistance = 500,
                                      bool loop = false);
    static Ref<AudioSource> PlayAudio(std::string_view category, std::string_view id, int index, Vec3 position,
                                      float volume = 1, float pitch = 1, float minDistance = 1, float maxDistance = 500,
                                      bool loop = false);
    /// None without a clip.
    static Ref<AudioSource> PlayAudio(std::shared_ptr<SoundClip> clip, Vec3 position, float volume = 1, float pitch = 1,
                                      float minDistance = 1, float maxDistance = 500);

    // ---- following something ----

    static Ref<AudioSource> PlayAudio(const AudioSelector& selector, Ref<Transform> from, float volume = 1,
                                      float pitch = 1, float minDistance = 1, float maxDistance = 500,
                                      bool loop = false);
    static Ref<AudioSource> PlayAudio(const AudioSelectorArray& selector, int index, Ref<Transform> from,
                                      float volume = 1, float pitch = 1, float minDistance = 1, float maxDistance = 500,
                                      bool loop = false);
    static Ref<AudioSource> PlayAudio(std::string_view category, std::string_view id, int index, Ref<Transform> from,
                                      float volume = 1, float pitch = 1, float minDistance = 1, float maxDistance = 500,
                                      bool loop = false);

    // ---- everywhere ----

    static Ref<AudioSource> PlayAudio(const AudioSelector& selector, float volume = 1, float pitch = 1);
    static Ref<AudioSource> PlayAudio(std::string_view category, std::string_view id, int index, float volume = 1,
                                      float pitch = 1);
    static Ref<AudioSource> PlayAudio(std::shared_ptr<SoundClip> clip, float volume = 1, float pitch = 1);
    /// Until the caller stops and destroys it.
    static Ref<AudioSource> PlayAudioLoop(std::string_view category, std::string_view id, int index, float volume = 1,
                                          float pitch = 1);
    /// Also heard while the game is paused. None for an empty selector.
    static Ref<AudioSource> PlayAudioUnpausable(const AudioSelector& selector, float volume = 1, float pitch = 1);
    static Ref<AudioSource> PlayAudioUnpausable(std::string_view category, std::string_view id, int index,
                                                float volume = 1, float pitch = 1);

    // ---- fading, in game time ----

    /// Ends with `runner`, or with the source's own object. Nothing happens when the source does not play.
    static RoutineHandle FadeOut(Ref<AudioSource> source, Ref<Component> runner, float duration, bool destroy = false);
    static RoutineHandle FadeOut(Ref<AudioSource> source, float duration, bool destroy = false);
    /// Afterwards the source has its volume back, but is silent; or its object is gone.
    static Routine FadeOutRoutine(Ref<AudioSource> source, float duration, bool destroy);
};

}  // namespace game
