/*
 * Decides in every frame how fast time runs, from pauses that holders keep and from a list of slow
 * motions. Pausing also silences audio and tells listeners at once, while `Time::Scale` follows in
 * `OnFrame`. While frozen, slow motions do not tick and so keep the time they have left.
 */
#include "game/foundation/time/TavroTimeManager.h"

#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Time.h"
#include "engine/scene/Application.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

namespace game {

Ref<TavroTimeManager> TavroTimeManager::Instance() {
    if (!OnlyOne::Instance()) {
        const Ref<SceneObject> object = NewObject("Time");
        object->Add<TavroTimeManager>();
        object->SetSiblingIndex(0);
    }
    return OnlyOne::Instance();
}

// Asks `OnlyOne::Instance` directly, so that a mere question does not create the manager; without
// one, nothing is paused.
bool TavroTimeManager::isPaused() {
    const Ref<TavroTimeManager> time = OnlyOne::Instance();
    return time && time->IsPaused();
}
bool TavroTimeManager::isInternalPaused() {
    const Ref<TavroTimeManager> time = OnlyOne::Instance();
    return time && time->IsInternalPaused();
}

void TavroTimeManager::OnCreated() {
    // Leaves before subscribing, so a surplus manager neither hears of the background nor
    // announces a pause state.
    if (IsSurplus()) return Destroy(Object());
    Application::OnBackground.Add(this, &TavroTimeManager::OnBackground);
    ApplyPauseState();
}

void TavroTimeManager::OnFrame() {
    if (_wasPaused != IsPaused() || _wasInternalPaused != IsInternalPaused()) ApplyPauseState();  // who held it is gone
    if (IsFrozen()) {
        Time::Scale = 0;
        return;
    }
    TickTimeEffects();
    ApplyTimeScale();
}

void TavroTimeManager::OnLateFrame() {
    // Repeated in each frozen frame, to catch sources that began to play after the pause did.
    if (IsFrozen()) StopPausableAudio();
}

void TavroTimeManager::OnBackground(bool inBackground) {
    if (inBackground) StopPausableAudio();
}

// ---- pauses ----

void TavroTimeManager::Pause(bool state, const Held::Holder& holder) {
    _pause.Set(state, holder);
    ApplyPauseState();
}

void TavroTimeManager::InternalPause(bool state, const Held::Holder& holder) {
    _internalPause.Set(state, holder);
    ApplyPauseState();
}

// Drops the pauses of all holders, not just the caller's, and every slow motion, manual ones too.
void TavroTimeManager::Resume() {
    _pause.Clear();
    _internalPause.Clear();
    _effects.clear();
    Time::Scale = 1;
    ApplyPauseState();
}

void TavroTimeManager::ApplyPauseState() {
    // Remembered before listeners are told, so that `OnFrame` does not announce the same change
    // again. Listeners are also called when `Pause` changed nothing.
    _wasPaused = IsPaused();
    _wasInternalPaused = IsInternalPaused();
    if (IsFrozen()) StopPausableAudio();
    AudioListener::Paused = IsFrozen();
    OnPauseStateChanged(_wasPaused, _wasInternalPaused);
}

/// A single clip goes on after the pause; one of several that play in turn does not.
void TavroTimeManager::StopPausableAudio() {
    const std::span<AudioSource* const> sources = AudioSource::All();
    // Going backwards, a removal shifts only sources that were already visited.
    for (size_t i = sources.size(); i-- > 0;) {  // who stops leaves the list
        AudioSource& source = *sources[i];
        if (!source.IgnoreListenerPause && source.Resource && !dynamic_cast<SoundClip*>(source.Resource.get()))
            source.Stop();
    }
}

// ---- slow motion ----

void TavroTimeManager::AddSlomotion(std::string id, float scale, float duration, int priority, bool manual) {
    TimeEffect effect{std::move(id), scale, duration, priority, manual};
    // An ID stands in the list once: adding it again replaces scale, duration and priority but
    // keeps its place, which matters when priorities tie.
    const auto same = std::ranges::find(_effects, effect.ID, &TimeEffect::ID);
    if (same != _effects.end())
        *same = std::move(effect);
    else
        _effects.push_back(std::move(effect));
}

void TavroTimeManager::RemoveSlomo(std::string_view id) {
    std::erase_if(_effects, [&](const TimeEffect& effect) { return effect.ID == id; });
}

void TavroTimeManager::TickTimeEffects() {
    std::erase_if(_effects, [](TimeEffect& effect) {
        // Manual effects and those added with a duration of 0 or less do not run out; they stay
        // until removed, replaced or cleared by `Resume`. The others count real seconds, so slow
        // motion does not stretch itself.
        if (effect.IsManual || effect.Duration <= 0) return false;
        effect.Duration -= Time::UnscaledDelta();
        return effect.Duration <= 0;
    });
}

void TavroTimeManager::ApplyTimeScale() {
    // The highest priority wins, not the slowest scale, and the earlier entry wins a tie:
    // priorities 1, 3, 3 with scales 0.5, 0.2, 0.1 give 0.2. Negative priorities have no effect,
    // and without any effect the scale is 1.
    int best = -1;
    Time::Scale = 1;
    for (const TimeEffect& effect : _effects)
        if (effect.Priority > best) {
            best = effect.Priority;
            Time::Scale = effect.Scale;
        }
}

}  // namespace game
