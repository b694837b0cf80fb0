/*
 * Makes a new object with an audio source for each sound, starts it and arranges for its removal.
 * The many forms of PlayAudio unpack their arguments and end in a few that do the work: NewSource
 * sets up the source, the selector or clip is played, and DestroyAfterSound schedules the end.
 * Looping sounds get no such end, and unpausable ones are watched by an AudioInstanceLifetime
 * instead. The fades work on any source that is playing, whether it was made here or not.
 */
#include "game/foundation/sound/AudioPlayer.h"

#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/assets/AudioSelectorPlayer.h"
#include "game/foundation/sound/AudioInstanceLifetime.h"

#include <cmath>

namespace game {

namespace {

constexpr float UnknownLength = 5;  // seconds that a sound without an end of its own gets

struct Place {
    Vec3 Position;
    float MinDistance, MaxDistance;
};

Ref<AudioSource> NewSource(std::string name, float volume, float pitch) {
    static Ref<SceneObject> root;  // of this scene
    // The reference outlives the object it names: once the root is gone, the next sound makes a
    // new one.
    if (!root) root = NewObject("Sounds");
    const Ref<AudioSource> source = NewObject(std::move(name), root)->Add<AudioSource>();
    source->Volume = volume;
    source->Pitch = pitch;
    return source;
}

// Callers start the sound after this returns, so it begins at its place and not at that of the
// root.
Ref<AudioSource> NewSource(std::string name, float volume, float pitch, const Place& place) {
    const Ref<AudioSource> source = NewSource(std::move(name), volume, pitch);
    source->Object()->SetPosition(place.Position);
    source->Positional = true;
    source->Spread = 360;
    source->MinDistance = place.MinDistance;
    source->MaxDistance = place.MaxDistance;
    return source;
}

std::string NameOf(std::string_view kind, std::string_view category, std::string_view id, int index) {
    return Concat(kind, ' ', category, '/', id, ' ', index);
}

// Pitch is playing speed, so 3 seconds at pitch 1.5 last 2. A negative pitch takes as long as its
// positive twin, hence the absolute value, and at zero the plain length stands in for a division
// by zero. The pitch is read here, once: changing it later does not move the end.
void DestroyIn(const Ref<AudioSource>& source, float length) {
    const float speed = std::fabs(source->Pitch);
    Destroy(source->Object(), speed > 0 ? length / speed : length);
}

// Both parameters are taken by value, because the routine goes on after its caller has returned
// and references could dangle by then. The length is asked for only after loading, and the
// countdown begins there.
Routine DestroyOnceLoaded(Ref<AudioSource> source, std::shared_ptr<SoundClip> clip) {
    co_await Until([clip] { return clip->IsLoaded(); });
    DestroyIn(source, clip->Length());
}

/// Without waiting for a clip that is still being read: it begins only then.
void DestroyAfterSound(const Ref<AudioSource>& source) {
    // A resource that is no SoundClip gives null here, as does a missing one, and UnknownLength is
    // used instead.
    const auto clip = std::dynamic_pointer_cast<SoundClip>(source->Resource);
    if (clip && !clip->IsLoaded())
        source->Object()->StartRoutine(DestroyOnceLoaded(source, clip));
    else
        DestroyIn(source, clip ? clip->Length() : UnknownLength);
}

}  // namespace

// ---- at a place ----

Ref<AudioSource> AudioPlayer::PlayAudio(std::string_view category, std::string_view id, int index, Vec3 position,
                                        float volume, float pitch, float minDistance, float maxDistance, bool loop) {
    // The forms with a selector and the ones that follow something come through here too, so a
    // change to this one reaches them all.
    const Ref<AudioSource> source =
        NewSource(NameOf("Sound", category, id, index), volume, pitch, {position, minDistance, maxDistance});
    source->Loop = loop;
    AudioSelectorPlayer::PlaySelector(source, category, id, index);
    // Must follow the selector, since the end is worked out from the resource and pitch that the
    // source has by now. A loop has no end to work out, so whoever asked for it has to destroy it.
    if (!loop) DestroyAfterSound(source);
    return source;
}

Ref<AudioSource> AudioPlayer::PlayAudio(const AudioSelector& selector, Vec3 position, float volume, float pitch,
                                        float minDistance, float maxDistance, bool loop) {
    return PlayAudio(selector.category, selector.id, selector.index, position, volume, pitch, minDistance, maxDistance,
                     loop);
}

// The array supplies category and id; which of its sounds is played is up to the caller's index.
Ref<AudioSource> AudioPlayer::PlayAudio(const AudioSelectorArray& selector, int index, Vec3 position, float volume,
                                        float pitch, float minDistance, float maxDistance, bool loop) {
    return PlayAudio(selector.category, selector.id, index, position, volume, pitch, minDistance, maxDistance, loop);
}

Ref<AudioSource> AudioPlayer::PlayAudio(std::shared_ptr<SoundClip> clip, Vec3 position, float volume, float pitch,
                                        float minDistance, float maxDistance) {
    if (!clip) return {};
    // The name is built while the clip is still here, as the pointer is moved into the source
    // below.
    const Ref<AudioSource> source =
        NewSource("Clip " + clip->Name, volume, pitch, {position, minDistance, maxDistance});
    source->Resource = std::move(clip);
    source->Play();
    DestroyAfterSound(source);
    return source;
}

// ---- following something ----

Ref<AudioSource> AudioPlayer::PlayAudio(std::string_view category, std::string_view id, int index, Ref<Transform> from,
                                        float volume, float pitch, float minDistance, float maxDistance, bool loop) {
    // `from` has to exist, as its position is read at once.
    const Ref<AudioSource> source =
        PlayAudio(category, id, index, from->Position(), volume, pitch, minDistance, maxDistance, loop);
    // Takes the object from the common root to `from`. It moves along from now on, and also goes
    // when `from` is destroyed, even in the middle of the sound.
    source->Object()->SetParent(from);
    return source;
}

Ref<AudioSource> AudioPlayer::PlayAudio(const AudioSelector& selector, Ref<Transform> from, float volume, float pitch,
                                        float minDistance, float maxDistance, bool loop) {
    return PlayAudio(selector.category, selector.id, selector.index, from, volume, pitch, minDistance, maxDistance,
                     loop);
}

Ref<AudioSource> AudioPlayer::PlayAudio(const AudioSelectorArray& selector, int index, Ref<Transform> from,
                                        float volume, float pitch, float minDistance, float maxDistance, bool loop) {
    return PlayAudio(selector.category, selector.id, index, from, volume, pitch, minDistance, maxDistance, loop);
}

// ---- everywhere ----

Ref<AudioSource> AudioPlayer::PlayAudio(std::string_view category, std::string_view id, int index, float volume,
                                        float pitch) {
    // Made without a place, so the source is not set to be positional and distances play no part.
    const Ref<AudioSource> source = NewSource(NameOf("Flat sound", category, id, index), volume, pitch);
    AudioSelectorPlayer::PlaySelector(source, category, id, index);
    DestroyAfterSound(source);
    return source;
}

Ref<AudioSource> AudioPlayer::PlayAudio(const AudioSelector& selector, float volume, float pitch) {
    return PlayAudio(selector.category, selector.id, selector.index, volume, pitch);
}

Ref<AudioSource> AudioPlayer::PlayAudio(std::shared_ptr<SoundClip> clip, float volume, float pitch) {
    if (!clip) return {};
    const Ref<AudioSource> source = NewSource("Flat clip " + clip->Name, volume, pitch);
    source->Resource = std::move(clip);
    source->Play();
    DestroyAfterSound(source);
    return source;
}

Ref<AudioSource> AudioPlayer::PlayAudioLoop(std::string_view category, std::string_view id, int index, float volume,
                                            float pitch) {
    const Ref<AudioSource> source = NewSource(NameOf("Lasting sound", category, id, index), volume, pitch);
    // Set before playing, and no removal is scheduled: the returned source is the caller's handle
    // for ending the sound.
    source->Loop = true;
    AudioSelectorPlayer::PlaySelector(source, category, id, index);
    return source;
}

Ref<AudioSource> AudioPlayer::PlayAudioUnpausable(std::string_view category, std::string_view id, int index,
                                                  float volume, float pitch) {
    const Ref<AudioSource> source = NewSource(NameOf("Unpausable sound", category, id, index), volume, pitch);
    source->IgnoreListenerPause = true;
    AudioSelectorPlayer::PlaySelector(source, category, id, index);
    // A delayed Destroy counts game time, which stands still in a pause while this sound plays on.
    // The lifetime component watches the source itself instead, so neither length nor pitch
    // matters here.
    source->Object()->Add<AudioInstanceLifetime>()->source = source;
    return source;
}

Ref<AudioSource> AudioPlayer::PlayAudioUnpausable(const AudioSelector& selector, float volume, float pitch) {
    if (selector.category.empty() || selector.id.empty()) return {};
    return PlayAudioUnpausable(selector.category, selector.id, selector.index, volume, pitch);
}

// ---- fading ----

static bool IsHeard(const Ref<AudioSource>& source) {
    return source && source->IsActiveAndEnabled() && source->IsPlaying();
}

// The runner decides how long the fade may live. If it goes halfway, the source is left playing at
// the volume reached by then.
RoutineHandle AudioPlayer::FadeOut(Ref<AudioSource> source, Ref<Component> runner, float duration, bool destroy) {
    if (!runner || !IsHeard(source)) return {};
    return runner->StartRoutine(FadeOutRoutine(source, duration, destroy));
}

RoutineHandle AudioPlayer::FadeOut(Ref<AudioSource> source, float duration, bool destroy) {
    if (!IsHeard(source)) return {};
    return source->Object()->StartRoutine(FadeOutRoutine(source, duration, destroy));
}

// With a duration of zero or less the loop is skipped and the source stops at once.
Routine AudioPlayer::FadeOutRoutine(Ref<AudioSource> source, float duration, bool destroy) {
    const float volume = source->Volume;
    for (float elapsed = 0; elapsed < duration;) {
        elapsed += Time::Delta();
        // Scaled from the volume at the start, not from the last step, so errors don't add up:
        // after 0.5 of 2 seconds it is at 0.75 of that volume. The clamp keeps a long last frame
        // from going below zero.
        source->Volume = volume * (1 - Clamp01(elapsed / duration));
        co_await NextFrame();
        // The source may have been destroyed during the wait, for instance because its sound was
        // over, and must not be touched then.
        if (!source) co_return;
    }
    source->Stop();
    // Only after stopping, so that the return to full volume is not heard. A source that is kept
    // can then be played again as loud as before.
    source->Volume = volume;
    if (destroy) Destroy(source->Object());
}

}  // namespace game
