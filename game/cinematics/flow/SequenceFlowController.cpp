/*
 * Watches the director's time once each late frame and passes the flow markers that lie between
 * the last time seen and now. Passing one tells the listeners, switches its objects and then
 * jumps, loops or holds. Loops and holds share one wait state, which `BeginWait` opens, `Release`
 * marks as released and `ExitWait` closes with the marker's exit action. Listeners may jump,
 * release or rebuild the list in the middle of this, so the state is looked at again after they
 * were told.
 */
#include "game/cinematics/flow/SequenceFlowController.h"

#include "engine/core/Enum.h"
#include "engine/core/Log.h"
#include "engine/core/TextSlices.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <cmath>

namespace game {

/// As labels and keys are compared.
static std::string Plain(std::string_view text) {
    std::string plain(Trimmed(text));
    for (char& letter : plain)
        if (letter >= 'A' && letter <= 'Z') letter += 'a' - 'A';
    return plain;
}

// Names a marker for listeners and the log even if it has no label, by its action and its time:
// 2.5 s becomes 2500 ms. Such a made-up name is not entered in `_byLabel`, so nothing can jump to
// it.
static std::string LabelOf(const SequenceFlowMarker& marker, double time) {
    const std::string_view label = Trimmed(marker.label);
    if (!label.empty()) return std::string(label);
    return std::string(EnumName(marker.action)) + " at " + std::to_string(std::lround(time * 1000)) + " ms";
}

template <class... Parts>
void SequenceFlowController::Tell(const Parts&... parts) const {
    if (LogFlow) Log::Info(Object()->Name, " at ", _director->Time(), " s: ", parts...);
}

// ---- the markers ----

int SequenceFlowController::TimelineId() const {
    const auto& tracks = _director->Timeline.Tracks;
    return tracks.empty() ? 0 : tracks.front()->Id();
}

void SequenceFlowController::CacheMarkers() {
    _markers.clear();
    _byLabel.clear();
    // `_active` is an index into the list that was just emptied, so a wait can't outlive it.
    ClearWait();
    if (!_director) return;
    _timeline = TimelineId();
    for (const auto& track : _director->Timeline.Tracks)
        for (const Marker& marker : track->Markers)
            if (const auto* flow = marker.As<SequenceFlowMarker>())
                _markers.push_back({*flow, marker.Time, LabelOf(*flow, marker.Time)});
    // Stable, so that markers at the same time keep the order of their tracks; with equal labels
    // the first of them is then the one that counts.
    std::ranges::stable_sort(_markers, {}, &FlowMarkerEntry::Time);
    for (size_t i = 0; i < _markers.size(); ++i) {
        const std::string label = Plain(_markers[i].Marker.label);
        if (!label.empty() && !_byLabel.emplace(label, int(i)).second)
            Log::Warning(Object()->Name, " has two markers called ", label, "; the earlier one counts");
    }
}

double SequenceFlowController::GetMarkerTime(std::string_view label) const {
    const auto found = _byLabel.find(Plain(label));
    return found == _byLabel.end() ? -1 : _markers[size_t(found->second)].Time;
}

void SequenceFlowController::ResetFlow() {
    _preReleasedKeys.clear();
    _releaseAnyPending = false;
    // Below 0, so that a marker at exactly 0 is still due.
    _lastTime = -1;
    CacheMarkers();
}

// ---- passing them ----

void SequenceFlowController::OnLateFrame() {
    if (!_director) return;
    if (_timeline != TimelineId()) CacheMarkers();
    if (_markers.empty() || _pausedForHold) return;
    const double now = _director->Time();
    // A listener or an action may have moved, paused or stopped the director; any of these makes
    // this false.
    const auto goesOn = [&] { return _director->IsPlaying() && _director->Time() == now; };
    // When time has run backwards or the director isn't playing, nothing is passed and `_lastTime`
    // just follows.
    if (goesOn() && now >= _lastTime) {
        for (int i = 0; i < int(_markers.size()) && _markers[size_t(i)].Time <= now; ++i) {
            // With `_lastTime` 2 and now 5, markers at 3 and 5 are passed, but the one at 2 is not
            // passed again.
            if (_markers[size_t(i)].Time <= _lastTime) continue;
            Pass(i);
            // Leaves `_lastTime` as `Pass` or `SetTime` set it. Writing `now` after a jump back
            // would lose the markers between the target and the next frame.
            if (!goesOn()) return;  // it jumps, waits or has ended: the others are not due any more
        }
    }
    _lastTime = now;
}

void SequenceFlowController::Pass(int index) {
    const FlowMarkerEntry entry = _markers[size_t(index)];  // whoever is told may change the list
    // Set before anybody is told, so that a jump made by a listener can overwrite it and a held
    // marker isn't passed again after the release.
    _lastTime = entry.Time;
    Tell("passes ", entry.Label);
    MarkerReached(entry.Label);
    for (const SequenceFlowObjectState& state : entry.Marker.objectStates) {
        if (state.target)
            state.target->SetActive(state.activeState);
        else
            Log::Warning("the marker ", entry.Label, " of ", Object()->Name, " switches something that is gone");
    }
    switch (entry.Marker.action) {
        case FlowAction::Cue: break;
        case FlowAction::Jump: JumpToLabel(entry.Label, entry.Marker.jumpTarget); break;
        case FlowAction::Loop:
            if (BeginWait(index)) Loop();
            break;
        case FlowAction::Hold:
            if (BeginWait(index)) Hold();
            break;
    }
}

void SequenceFlowController::Loop() {
    const SequenceFlowMarker& loop = Active().Marker;
    // With `maxLoops` 2 it jumps back at the first and second arrival and goes on at the third, so
    // the part is played three times.
    if (_released || (loop.maxLoops >= 1 && _lap >= loop.maxLoops)) return ExitWait();
    ++_lap;
    Tell("repeats, time ", _lap);
    if (Trimmed(loop.loopStart).empty())
        SetTime(0);
    else
        JumpToLabel(Active().Label, loop.loopStart);
}

void SequenceFlowController::Hold() {
    if (_released) return ExitWait();
    _pausedForHold = true;
    _director->Pause();
    Tell("waits for ", Active().Marker.holdKey);
}

// ---- waiting ----

bool SequenceFlowController::BeginWait(int index) {
    // A loop that arrives at its own marker again keeps its laps and its release.
    if (index == _active) return true;
    ClearWait();
    _active = index;
    _released = ConsumePreRelease();
    if (!_released) WaitStarted(Active().Marker.holdKey);
    // A listener may have jumped, or released a wait that ends immediately; then there is nothing
    // left to loop or hold.
    return _active == index;
}

bool SequenceFlowController::ConsumePreRelease() {
    // A release without a key is used up first; keys that were released early stay for later
    // waits.
    if (std::exchange(_releaseAnyPending, false)) return true;
    const std::string key = Plain(Active().Marker.holdKey);
    if (!key.empty()) return _preReleasedKeys.erase(key) > 0;
    // A wait without a key accepts any early key, and uses up all of them.
    return !std::exchange(_preReleasedKeys, {}).empty();
}

void SequenceFlowController::Release(std::string_view key) {
    const std::string wanted = Plain(key), own = _active >= 0 ? Plain(Active().Marker.holdKey) : "";
    // An empty key on either side fits everything. If "door" is waited for and "bell" is released,
    // "bell" is kept for a later wait.
    if (_active < 0 || !(wanted.empty() || own.empty() || own == wanted)) {
        Tell("is released too early: ", wanted);
        if (wanted.empty())
            _releaseAnyPending = true;
        else
            _preReleasedKeys.insert(wanted);
        return;
    }
    if (std::exchange(_released, true)) return;
    Tell("is released: ", wanted);
    WaitReleased(Active().Marker.holdKey);
    if (_active < 0) return;  // who was told has jumped
    // A held director runs again before the exit action, which may jump or stop it. A loop without
    // `releaseImmediately` takes neither branch: it plays on to its marker, where `Loop` finds it
    // released.
    if (std::exchange(_pausedForHold, false)) {
        _director->Resume();
        ExitWait();
    } else if (Active().Marker.releaseImmediately) {
        ExitWait();
    }
}

void SequenceFlowController::ExitWait() {
    // A copy, because after `ClearWait` there is no active marker to ask.
    const FlowMarkerEntry entry = Active();
    ClearWait();
    switch (entry.Marker.exitAction) {
        case FlowExitAction::Continue: break;
        case FlowExitAction::JumpTo: JumpToLabel(entry.Label, entry.Marker.exitTarget); break;
        case FlowExitAction::Stop:
            Tell("ends at ", entry.Label);
            _director->Stop();
            break;
    }
}

void SequenceFlowController::ClearWait() {
    _active = -1;
    _released = _pausedForHold = false;
    _lap = 0;
}

// ---- jumping ----

void SequenceFlowController::JumpTo(std::string_view label) {
    if (!_director) return;
    if (_timeline != TimelineId()) CacheMarkers();
    // Remembered first, since `ClearWait` wipes the flag and the director would stay paused.
    const bool wasHeld = _pausedForHold;
    ClearWait();
    if (wasHeld) _director->Resume();
    JumpToLabel("outside", label);
}

void SequenceFlowController::JumpToLabel(std::string_view from, std::string_view target) {
    const auto found = _byLabel.find(Plain(target));
    if (found == _byLabel.end())
        return Log::Warning(Object()->Name, " has no marker \"", target, "\" to go to from ", from);
    const FlowMarkerEntry& entry = _markers[size_t(found->second)];
    const std::string label = entry.Label;
    Tell("goes to ", label);
    SetTime(entry.Time);
    Jumped(std::string(from), label);
}

void SequenceFlowController::SetTime(double seconds) {
    _director->SetTime(seconds);
    // The place jumped to counts as passed: after a jump to a marker at 4 s, that marker isn't
    // told again, but one at 4.5 s will be.
    _lastTime = seconds;
    if (EvaluateOnJump) _director->Evaluate();
}

}  // namespace game
