/*
 * Plays one film scene on its `Director` and gives back what it borrowed when it ends. `Play`
 * binds the real actors, enters sequence mode and starts the timeline with its side routines. The
 * timeline's own end, or `StopHold` for a held one, leads to `OnDirectorStopped`, which hands
 * back, tells the listeners and starts the connected sequence. Being destroyed or disabled in the
 * middle leads to `Interrupt`, which hands back but tells no listener of an end. On both ways
 * `_fadedToBlack` says whether the black on the screen has to be dealt with.
 */
#include "game/cinematics/SequenceInstance.h"

#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/platform/Clock.h"
#include "engine/platform/Preferences.h"
#include "engine/render/Camera.h"
#include "engine/scene/BeforeDestruction.h"
#include "engine/scene/Scene.h"
#include "game/cinematics/CamDOF.h"
#include "game/cinematics/SequenceHolder.h"
#include "game/cinematics/SequenceManager.h"
#include "game/cinematics/flow/SequenceFlowController.h"
#include "game/cinematics/tracks/CapeControlTrack.h"
#include "game/city/drawing/GPURendererManager.h"
#include "game/hero/VyrnController.h"
#include "game/people/CityAmbience.h"
#include "game/session/GameManager.h"
#include "game/sky/TavroSkyControl.h"
#include "game/view/effects/CameraEffectsManager.h"

#include <algorithm>

namespace game {

static void FadeCity(float volume, float seconds) {
    if (const Ref<CityAmbience> city = CityAmbience::Instance()) city->FadeAllAmbience(volume, seconds);
}

// ---- its life ----

void SequenceInstance::OnCreated() {
    EnsureDirector();
    if (const Ref<Camera> standIn = Object()->FirstInChildren<Camera>()) standIn->SetEnabled(false);
}

void SequenceInstance::OnStarted() {
    if (AutoPlay) Play();
}

void SequenceInstance::EnsureDirector() {
    // Makes repeated calls harmless, and keeps `_savedWrapMode` from picking up the Hold that
    // `Play` sets.
    if (_director) return;
    _director = Object()->Get<Director>();
    if (!_director) return Log::Error("the sequence ", Object()->Name, " has no Director");
    _director->PlayOnAwake = false;
    _savedWrapMode = _director->AtEnd;
    _flow = Object()->Get<SequenceFlowController>();
}

// Without a fade `Play` runs inside this call, so a listener added to the result comes too late
// for `_onStart`.
Ref<SequenceInstance> SequenceInstance::PlayFromKey(std::string_view key, bool fade) {
    const Ref<SequenceInstance> sequence = SequenceHolder::Spawn(key, true);
    if (!sequence) return nullptr;
    if (fade) {
        SequenceManager::Instance()->FadeToSequenceInstanced(sequence);
    } else {
        sequence->WakeUp();
        sequence->Play();
    }
    return sequence;
}

void SequenceInstance::WakeUp() {
    for (SceneObject* object = Object(); object; object = object->Parent()) object->SetActive(true);
}

// ---- playing ----

void SequenceInstance::Play() {
    if (_isRunning) return;
    EnsureDirector();
    if (!_director) return;
    _isRunning = true;
    _isHolding = HoldWithoutExit;
    // A holding director doesn't stop by itself; `EndHold` has to stop it, and puts the saved mode
    // back.
    if (_isHolding) _director->AtEnd = Director::Wrap::Hold;
    _fadedToBlack = false;
    CapeControlMixerBehaviour::SuppressCapeVelocity = false;
    if (_flow) _flow->ResetFlow();
    PrepareCullSync();
    AutoBindNow();
    SequenceManager::Instance()->EnterSequenceMode(this);
    BeforeDestruction.Add(this, &SequenceInstance::OnTreeGoes);
    _director->Stopped.Add(this, &SequenceInstance::OnDirectorStopped);
    const Ref<CamDOF> lens = CamDOF::Instance();
    if (lens) lens->SetValues(10, 16, 1);  // all is sharp until the timeline says otherwise
    _director->Play();
    GoOnWhereHeLost();
    _onStart();
    if (!_isRunning) return;  // a listener has ended it

    // What follows is undone by `HandBack`. If a listener has ended the film, `HandBack` is
    // already over, and the city would stay silent.
    FadeCity(0, 0);
    if (lens) lens->EnableDOF();
    if (DisableAdaptiveExposure) {
        _exposureDisabled = true;
        CameraEffectsManager::SetAdaptiveExposure(false, 0);
    }
    // A held film has no end to count back from; `HoldReleaseRoutine` does its fades.
    if (_isHolding) return;
    if (UseEndFade && EndFadeTime > 0) StartRoutine(_endFade, EndFadeRoutine());
    if (usePlayerEndAnimationTransition && CapeVelocityFadeTime > 0) StartRoutine(_capeFade, CapeFadeRoutine());
}

// ---- who sees it again ----

namespace {

/// The film that was shown last, and on which day.
struct Shown {
    static constexpr const char *Key = "sequence/last", *Day = "sequence/day";

    static int Today() {
        const Date now = Clock::Now().In(Zone::Local);
        // Year 2000, month 3, day 9 gives 200003, then 20000309.
        return (now.Year * 100 + now.Month) * 100 + now.Day;
    }
    static bool IsLastOfToday(std::string_view key) {
        // There is one memory for all films, so another one with a key that has ended in between
        // makes this false.
        return !key.empty() && Preferences::Text(Key) == key && Preferences::Int(Day) == Today();
    }
    static void Remember(std::string_view key) {
        if (key.empty()) return;
        Preferences::Set(Key, key);
        Preferences::Set(Day, Today());
        Preferences::Flush();
    }
};

}  // namespace

// The memory is written at an ordinary end, in `OnDirectorStopped`; an interrupted showing leaves
// no trace there.
void SequenceInstance::GoOnWhereHeLost() {
    if (_flow && _flow->HasMarker(AgainMarker) && Shown::IsLastOfToday(SourceKey)) _flow->JumpTo(AgainMarker);
}

// ---- while it plays ----

/// Follows the time of the timeline: while it is held, looped or paused, the picture grows no darker.
Routine SequenceInstance::EndFadeRoutine() {
    // A film of 20 seconds with `EndFadeTime` 2 begins to darken at 18 and is half black at 19. A
    // fade longer than the film is spread over all of it.
    const double end = _director->Duration(), begin = std::max(0.0, end - EndFadeTime);
    if (end <= 0) co_return;
    co_await Until([this, begin] { return _director->Time() >= begin; });
    _fadedToBlack = true;
    // Has no end of its own: `HandBack` stops it.
    while (true) {
        SequenceManager::Instance()->ShowBlack(float((_director->Time() - begin) / (end - begin)));
        co_await NextFrame();
    }
}

Routine SequenceInstance::CapeFadeRoutine() {
    const double end = _director->Duration(), begin = std::max(0.0, end - CapeVelocityFadeTime);
    if (end <= 0) co_return;
    co_await Until([this, begin] { return _director->Time() >= begin; });
    CalmCape(float(end - _director->Time()));
}

void SequenceInstance::CalmCape(float seconds) {
    CapeControlMixerBehaviour::SuppressCapeVelocity = true;
    if (GameManager::IsInitiated() && GameManager::Instance()->VyrnController)
        GameManager::Instance()->VyrnController->SetCapeVelocity(0, std::max(0.0001f, seconds));
}

// ---- shots and the city ----

void SequenceInstance::PrepareCullSync() {
    _shots->clear();
    _shot = -1;
    if (!SyncGPUCull) return;
    const auto& tracks = _director->Timeline.Tracks;
    if (SyncGPUCullTrack < 0 || SyncGPUCullTrack >= int(tracks.size()))
        return Log::Warning(Object()->Name, " has no track ", SyncGPUCullTrack, " to choose the city by");
    const std::span<const ClipSpan> clips = tracks[size_t(SyncGPUCullTrack)]->Spans();
    _shots->assign(clips.begin(), clips.end());
    std::ranges::stable_sort(*_shots, {}, &ClipSpan::From);
}

void SequenceInstance::LateUpdateMe() {
    if (!SyncGPUCull || _shots->empty() || !_director || !_director->IsPlaying()) return;
    const double now = _director->Time();
    // The end is exclusive: with clips from 0 to 4 and 4 to 9, second 4 belongs to the latter.
    // Where clips overlap, the one that starts first wins.
    const auto on =
        std::ranges::find_if(*_shots, [=](const ClipSpan& clip) { return clip.From <= now && now < clip.To; });
    const int shot = on == _shots->end() ? -1 : int(on - _shots->begin());
    if (shot == _shot) return;
    // In a gap it becomes -1, so the next clip chooses the city anew, even if it is the same one
    // after a jump.
    _shot = shot;
    if (shot >= 0) GPURendererManager::ForceRender();
}

// ---- the end ----

void SequenceInstance::OnDirectorStopped(Director&) {
    // A successor that is missing must not keep the screen black.
    if (PlayConnectedSequence && !FindConnected()) PlayConnectedSequence = false;
    if (PlayConnectedSequence && ConnectedSequenceFade) _fadedToBlack = true;  // nobody sees them take their own places
    // Before the listeners, so that they find people and props given back and the sequence no
    // longer running.
    HandBack();
    Shown::Remember(SourceKey);
    _onEnd();
    OnAnySequenceEnd(this);
    const bool isFollowed = SequenceManager::Instance()->IsOneComing();  // whoever heard of the end has asked for it
    if (isFollowed) _fadedToBlack = true, SequenceManager::Instance()->InstantBlack(true);
    SequenceManager::Instance()->ExitSequenceMode(this);
    // `TryPlayConnected` has to stand first: behind a true `isFollowed` it would not be called,
    // and the connected sequence would not start.
    const bool staysBlack = TryPlayConnected() || isFollowed;
    if (_fadedToBlack) {
        if (staysBlack)
            SequenceManager::Instance()->InstantBlack(true);
        else
            SequenceManager::Instance()->FadeOut();
    }
    if (AutoDestroy) DestroySequence();
}

/// What it took beside the hero and the camera.
void SequenceInstance::HandBack() {
    _isRunning = _isHolding = false;
    _director->AtEnd = _savedWrapMode;
    // Unhooked before `Interrupt` stops the director, or that stop would run the whole ordinary
    // end.
    _director->Stopped.Remove(this, &SequenceInstance::OnDirectorStopped);
    BeforeDestruction.Remove(this, &SequenceInstance::OnTreeGoes);
    _holdRelease.Stop();
    _endFade.Stop();
    _capeFade.Stop();
    _shots->clear();
    if (const Ref<CamDOF> lens = CamDOF::Instance()) lens->DisableDOF();
    if (std::exchange(*_exposureDisabled, false))
        CameraEffectsManager::SetAdaptiveExposure(true, AdaptiveExposureFadeTime);
    // Full black before people change places, even if the fade had not got that far.
    if (_fadedToBlack) SequenceManager::Instance()->InstantBlack(true);
    ReleaseProps();
    RestorePedestrians();
    FadeCity(1, 4);
}

Ref<SequenceInstance> SequenceInstance::FindConnected() const {
    Ref<SceneObject> prefab;
    SequenceHolder::TryGet(ConnectedSequenceKey, prefab);
    const Ref<SequenceInstance> next = SequenceHolder::FindSequence(prefab);
    if (!next)
        Log::Warning("after ", Object()->Name, " should come the sequence ", ConnectedSequenceKey,
                     ", which is missing");
    return next;
}

bool SequenceInstance::TryPlayConnected() {
    // After a cut this is false though the next one has been started: only a fade still needs the
    // black.
    return PlayConnectedSequence && PlayFromKey(ConnectedSequenceKey, ConnectedSequenceFade) && ConnectedSequenceFade;
}

void SequenceInstance::StopHold() {
    if (_isHolding && _isRunning && _director && !_holdRelease) StartRoutine(_holdRelease, HoldReleaseRoutine());
}

Routine SequenceInstance::HoldReleaseRoutine() {
    if (usePlayerEndAnimationTransition && CapeVelocityFadeTime > 0) CalmCape(CapeVelocityFadeTime);
    if (UseEndFade && EndFadeTime > 0) {
        _fadedToBlack = true;
        // Given as a speed: an `EndFadeTime` of 2 seconds makes 0.5 of the way per second.
        co_await SequenceManager::Instance()->FadeToBlack(1 / EndFadeTime);
    }
    // Last, because the stop leads through `OnDirectorStopped` to `HandBack`, which stops this
    // very routine.
    EndHold();
}

void SequenceInstance::StopHoldImmediate() {
    if (!_isHolding || !_director) return;
    // If the release had begun to darken, `_fadedToBlack` stays set, and the end still deals with
    // the black.
    _holdRelease.Stop();
    EndHold();
}

void SequenceInstance::EndHold() {
    _isHolding = false;
    _director->AtEnd = _savedWrapMode;
    _director->Stop();
}

// ---- an end that nobody waits for ----

void SequenceInstance::OnTreeGoes(const SceneObject& tree) {
    // Comes before the destruction, while people and props can still be given back. Other trees
    // don't concern it.
    if (Object()->IsBelow(tree)) Interrupt();
}

void SequenceInstance::OnDisabled() { Interrupt(); }

void SequenceInstance::Interrupt() {
    if (!_isRunning || Scene::Leaving()) return;
    HandBack();
    _director->Stop();  // before the sky of its end: clips switch theirs off
    // Hidden from `ExitSequenceMode`, since no successor comes after an interruption; content's
    // setting is put back right after.
    const bool goesOn = std::exchange(PlayConnectedSequence, false);
    SequenceManager::Instance()->ExitSequenceMode(this);
    PlayConnectedSequence = goesOn;
    if (_fadedToBlack) SequenceManager::Instance()->FadeOut();
}

void SequenceInstance::GiveWay() {
    Log::Warning(Object()->Name, " isn't shown: another sequence begins at the same time");
    // It hasn't begun, so there is nothing to hand back, but whoever waits for its end would
    // otherwise wait for ever.
    _onEnd();
    OnAnySequenceEnd(this);
    DestroySequence();
}

void SequenceInstance::DestroySequence() {
    // First, while the borrowed ones can still be returned; after an ordinary end it finds nothing
    // running and does nothing.
    Interrupt();
    Destroy(isInsideParent && Object()->Parent() ? Object()->Parent() : Object());
}

// ---- for signals on its timeline ----

void SequenceInstance::ReleaseFlow() { ReleaseFlow({}); }

void SequenceInstance::ReleaseFlow(std::string_view key) {
    if (!_flow) return Log::Warning(Object()->Name, " has no SequenceFlowController to release");
    _flow->Release(key);
}

void SequenceInstance::JumpToMarker(std::string_view label) {
    if (!_flow) return Log::Warning(Object()->Name, " has no SequenceFlowController to jump to ", label);
    _flow->JumpTo(label);
}

void SequenceInstance::TriggerLightning() {
    if (const Ref<TavroSkyControl> sky = TavroSkyControl::Instance()) sky->TriggerLightining();
}

void SequenceInstance::SwitchLighting(std::shared_ptr<TavroSkyStaticPreset> preset) {
    TavroSkyControl::SetStaticPreset(std::move(preset));
}

}  // namespace game
