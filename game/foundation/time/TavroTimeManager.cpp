#include "game/foundation/time/TavroTimeManager.h"

#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Time.h"
#include "engine/scene/Application.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

namespace game {

static Ref<TavroTimeManager> Current;

Ref<TavroTimeManager> TavroTimeManager::Instance() {
    if (!Current) {
        const Ref<SceneObject> object = NewObject("Time");
        object->Add<TavroTimeManager>();
        object->SetSiblingIndex(0);
    }
    return Current;
}

bool TavroTimeManager::isPaused() { return Current && Current->_isPaused; }
bool TavroTimeManager::isInternalPaused() { return Current && Current->_isInternalPaused; }

void TavroTimeManager::OnCreated() {
    if (Current) return Destroy(Ref<SceneObject>(Object()));
    Current = this;
    Application::OnBackground.Add(this, &TavroTimeManager::OnBackground);
    ApplyPauseState();
}

void TavroTimeManager::OnFrame() {
    if (_isPaused || _isInternalPaused) {
        Time::Scale = 0;
        return;
    }
    TickTimeEffects();
    ApplyTimeScale();
}

void TavroTimeManager::OnLateFrame() {
    if (_isPaused || _isInternalPaused) StopPausableAudio();
}

void TavroTimeManager::OnBackground(bool inBackground) {
    if (inBackground) StopPausableAudio();
}

// ---- pauses ----

void TavroTimeManager::Pause(bool state) {
    _isPaused = state;
    ApplyPauseState();
}

void TavroTimeManager::InternalPause(bool state) {
    _isInternalPaused = state;
    ApplyPauseState();
}

void TavroTimeManager::Resume() {
    _isPaused = _isInternalPaused = false;
    _effects.clear();
    Time::Scale = 1;
    ApplyPauseState();
}

void TavroTimeManager::ApplyPauseState() {
    const bool isFrozen = _isPaused || _isInternalPaused;
    if (isFrozen) StopPausableAudio();
    AudioListener::Paused = isFrozen;
    OnPauseStateChanged(_isPaused, _isInternalPaused);
}

/// A single clip goes on after the pause; one of several that play in turn does not.
void TavroTimeManager::StopPausableAudio() {
    const std::span<AudioSource* const> sources = AudioSource::All();
    for (size_t i = sources.size(); i-- > 0;) {  // who stops leaves the list
        AudioSource& source = *sources[i];
        if (!source.IgnoreListenerPause && source.Resource && !dynamic_cast<SoundClip*>(source.Resource.get()))
            source.Stop();
    }
}

// ---- slow motion ----

void TavroTimeManager::AddSlomotion(std::string id, float scale, float duration, int priority, bool manual) {
    TimeEffect effect{std::move(id), scale, duration, priority, manual};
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
        if (effect.IsManual || effect.Duration <= 0) return false;
        effect.Duration -= Time::UnscaledDelta();
        return effect.Duration <= 0;
    });
}

void TavroTimeManager::ApplyTimeScale() {
    int best = -1;
    Time::Scale = 1;
    for (const TimeEffect& effect : _effects)
        if (effect.Priority > best) {
            best = effect.Priority;
            Time::Scale = effect.Scale;
        }
}

}  // namespace game
