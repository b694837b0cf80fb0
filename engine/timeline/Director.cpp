/*
 * Plays a timeline: it moves a time forward, lets the tracks show it and tells the markers that
 * were passed. Play, Advance and SetTime set the time, Show brings clips and tracks in line with
 * it, and TellMarkers works through a list sorted by time. Tracks and receivers may call back into
 * the director, so a stop asked for during Show or Play is just noted, and End carries it out
 * later. StopEnded has to come before AdvanceAll in a frame.
 */
#include "engine/timeline/Director.h"

#include "engine/core/Time.h"

namespace engine {

void Director::OnEnabled() {
    _run->On = true;
    All.Add(*this);
}

void Director::OnStarted() {
    if (PlayOnAwake) Play();
}

void Director::OnDisabled() {
    // From here on Play refuses, and End(true) stops without calling Stopped.
    _run->On = false;
    End(true);
    All.Remove(*this);
}

void Director::Play() {
    Run& run = *_run;
    if (run.State == State::Paused) return Resume();
    if (run.State == State::Playing || run.Busy || !run.On) return;

    run.State = State::Playing;
    ++run.Number;
    // SetTime on a stopped director holds for one Play: after SetTime(3) the first begins at 3,
    // the one after it at 0.
    if (!std::exchange(run.TimeSet, false)) run.Time = 0;
    run.Duration = Timeline.Duration();
    run.Ended = run.Time >= run.Duration;
    // Keeps Advance from moving on in the frame in which it began.
    run.Shown = engine::Time::Frame();
    run.Markers.clear();
    run.NextMarker = 0;
    run.Beginning = true;
    for (const auto& track : Timeline.Tracks) {
        track->Open(*this);
        for (const Marker& marker : track->Markers) run.Markers.emplace_back(track.get(), &marker);
    }
    // Stable, so that markers at the same time are told in the order of their tracks.
    std::ranges::stable_sort(run.Markers, {}, [](const auto& entry) { return entry.second->Time; });
    Show(0);
    TellMarkers();
    run.Beginning = false;
    // Another stop asked for meanwhile stays noted until StopEnded.
    if (run.Silently) End(true);  // it switched itself off
}

void Director::Pause() {
    if (!IsPlaying()) return;
    _run->State = State::Paused;
    for (const auto& track : Timeline.Tracks) track->Pause();
}

void Director::Resume() {
    if (_run->State == State::Paused) _run->State = State::Playing;
}

void Director::Stop() { End(false); }

void Director::Evaluate() {
    if (_run->State != State::Stopped && !_run->Busy) Show(0);
}

void Director::SetTime(double seconds) {
    Run& run = *_run;
    if (seconds != run.Time) {
        run.NextMarker = 0;
        // Passes over the markers before the new time, but not one exactly there: with markers at
        // 1, 2 and 3, SetTime(2) makes the one at 2 next.
        while (run.NextMarker < run.Markers.size() && run.Markers[run.NextMarker].second->Time < seconds)
            ++run.NextMarker;
    }
    run.Time = seconds;
    run.Ended = false;
    run.TimeSet = run.State == State::Stopped;
}

void Director::End(bool silently) {
    Run& run = *_run;
    if (run.State == State::Stopped) return;
    if (run.Busy || run.Beginning) {
        run.StopAsked = true;
        run.Silently |= silently;
        return;
    }
    run.State = State::Stopped;
    // A track that calls Play while it closes is refused by this.
    run.Busy = true;
    for (const auto& track : Timeline.Tracks) track->Close();
    run.Busy = run.StopAsked = run.Silently = false;
    run.Markers.clear();
    // Last, with all state reset, so that a listener may call Play again.
    if (!silently) Stopped(*this);
}

void Director::Show(float delta) {
    Run& run = *_run;
    run.Busy = true;
    // What ends is told before what begins, on all tracks: both may switch the same thing.
    for (const auto& track : Timeline.Tracks) track->LeaveClips(run.Time, run.Duration);
    for (const auto& track : Timeline.Tracks) track->EnterClips(run.Time, run.Duration);
    for (const auto& track : Timeline.Tracks)
        track->Show({*this, track->Id(), track->Bound, run.Time, delta, IsPlaying()}, Speed);
    run.Busy = false;
    if (run.StopAsked && !run.Beginning) End(run.Silently);
}

void Director::TellMarkers() {
    Run& run = *_run;
    const auto number = run.Number;
    const double until = run.Time;
    // A receiver may stop, restart or move this director: then the rest is not due any more.
    const auto goesOn = [&] { return IsPlaying() && !run.StopAsked && run.Number == number && run.Time == until; };
    while (goesOn() && run.NextMarker < run.Markers.size()) {
        const auto [track, marker] = run.Markers[run.NextMarker];
        if (marker->Time > until) return;
        // Counted before the call: a receiver that throws is not told again, and one that moves
        // the time has its own choice of next marker stand.
        ++run.NextMarker;
        Guarded(*this, "at a marker of its timeline", [&] { Tell(*track, *marker); });
    }
}

void Director::Tell(const Track& track, const Marker& marker) {
    if (const auto* signal = marker.As<Signal>()) {
        if (*signal) (*signal)();
        return;
    }
    const Ref<SceneObject> bound = track.BoundObject(), at = bound ? bound : Ref<SceneObject>(Object());
    // Collected before any is called, since a receiver may add or remove components. One that has
    // gone by its turn is skipped.
    std::vector<Ref<MarkerReceiver>> receivers;
    for (Component* const component : at->Components())
        if (auto* const receiver = dynamic_cast<MarkerReceiver*>(component))
            receivers.push_back({*component, receiver});
    for (const Ref<MarkerReceiver>& receiver : receivers)
        if (receiver) receiver->OnMarker(marker, *this);
}

void Director::Advance(float delta) {
    Run& run = *_run;
    if (run.State == State::Stopped) return;
    const bool stands = run.State == State::Paused || run.Shown == engine::Time::Frame();
    // Shows the same time again with no step.
    if (stands) return Show(0);  // the animators have just written every bone anew

    const double to = std::max(0.0, run.Time + delta * Speed);
    if (to < run.Duration) {
        run.Time = to;
    } else if (AtEnd == Wrap::Loop && run.Duration > 0) {
        // Plays up to the end first, so that the last markers are told before the time wraps. With
        // a duration of 10, a step from 9.9 to 10.2 tells those up to 10, goes on at 0.2 and then
        // tells those from the start.
        run.Time = run.Duration;
        TellMarkers();
        if (run.State == State::Stopped) return;
        if (!IsPlaying() || run.Time != run.Duration) return Show(0);  // a marker held it there, or moved it
        run.Time = std::fmod(to, run.Duration);
        run.NextMarker = 0;
    } else {
        run.Time = run.Duration;
        run.Ended = true;
        run.Shown = engine::Time::Frame();
    }
    Show(delta);
    TellMarkers();
}

void Director::StopEnded() {
    All.ForEach("stopping", [](Director& director) {
        const Run& run = *director._run;
        // The end has to have been visible for a frame in which time passed. Advance renews
        // `Shown` while it stands at the end, so if it ran first, this would not become true.
        const bool shown = run.Ended && run.Shown != engine::Time::Frame() && engine::Time::Delta() > 0;
        if (run.StopAsked || (shown && director.IsPlaying() && director.AtEnd == Wrap::None)) director.Stop();
    });
}

void Director::AdvanceAll(float delta) {
    All.ForEach("playing its timeline", [=](Director& director) { director.Advance(delta); });
}

}  // namespace engine
