/*
 * Takes the clips of one track through a play. `Open` makes the playing clips, all of them off;
 * `LeaveClips` and `EnterClips` compare `_active` with the time and tell just those that change;
 * `Show` gives every clip its timing before the mixer, or the active clips themselves, act on it.
 * `Close` ends what is still on and empties `_active`.
 */
#include "engine/timeline/Track.h"

#include "engine/core/Guard.h"
#include "engine/timeline/Director.h"

namespace engine {
namespace {

Ref<SceneObject> ObjectOf(const Ref<Referable>& bound) {
    if (const auto* component = dynamic_cast<Component*>(bound.Raw())) return component->Object();
    return dynamic_cast<SceneObject*>(bound.Raw());
}

/// The end belongs to what follows, except at the end of the timeline.
bool Covers(const ClipSpan& span, double time, double duration) {
    // With clips from 0 to 2 and 2 to 4 and a duration of 4, time 2 belongs to the second alone,
    // and time 4 still to it.
    return time >= span.From && (time < span.To || (time == span.To && span.To == duration));
}

}  // namespace

Ref<SceneObject> TrackFrame::Object() const { return ObjectOf(Bound); }
Ref<SceneObject> Track::BoundObject() const { return ObjectOf(Bound); }

/// What escapes from one clip must not keep the others from their calls.
template <class F>
void Track::Guard(F&& call) {
    Guarded(*_player, "in a clip of its timeline", call);
}

void Track::Open(const Director& player) {
    // Has to come first, since `Guard` dereferences it.
    _player = &player;
    MakeClips();
    _active.assign(_spans.size(), false);
    for (size_t i = 0; i < _spans.size(); ++i) {
        // `Created` may read this length, in the clip's own seconds: 2 seconds at speed 1.5 make
        // 3.
        SetTiming(i, {.Length = (_spans[i].To - _spans[i].From) * _spans[i].Shape.Speed});
        Guard([&] { Tell(i, ClipCall::Created); });
    }
}

void Track::LeaveClips(double time, double duration) {
    for (size_t i = 0; i < _active.size(); ++i) {
        if (!_active[i] || Covers(_spans[i], time, duration)) continue;
        // Cleared before the call, so that a clip that throws isn't told twice.
        _active[i] = false;
        Guard([&] { Tell(i, ClipCall::Stopped); });
    }
}

void Track::EnterClips(double time, double duration) {
    for (size_t i = 0; i < _active.size(); ++i) {
        if (_active[i] || !Covers(_spans[i], time, duration)) continue;
        _active[i] = true;
        Guard([&] { Tell(i, ClipCall::Started); });
    }
}

void Track::Show(const TrackFrame& frame, double speed) {
    for (size_t i = 0; i < _active.size(); ++i) {
        const ClipSpan& span = _spans[i];
        const double ran = std::clamp(frame.Time, span.From, span.To) - span.From;
        // The delta is cut to what ran within the clip: begun 0.1 seconds ago in a frame of 0.3,
        // it gets 0.1 times its speed. Running backwards gives 0.
        SetTiming(i, {.Weight = _active[i] ? WeightOf(i, frame.Time) : 0,
                      .Time = span.Shape.ClipIn + ran * span.Shape.Speed,
                      .Length = (span.To - span.From) * span.Shape.Speed,
                      .Delta = std::clamp(frame.Delta * speed, 0.0, ran) * span.Shape.Speed});
    }
    // Stays true if the mixer throws, so that its clips don't show themselves instead.
    bool mixed = true;
    Guard([&] { mixed = Mix(frame); });
    if (mixed) return;
    for (size_t i = 0; i < _active.size(); ++i)
        if (_active[i]) Guard([&] { ShowClip(i, frame); });
}

float Track::WeightOf(size_t clip, double time) const {
    const ClipSpan& span = _spans[clip];
    double in = span.Shape.EaseIn, out = span.Shape.EaseOut;
    for (const ClipSpan& other : _spans) {
        if (&other == &span) continue;
        // An overlap replaces the ease: clips from 0 to 0.7 and 0.5 to 4 cross over 0.2 seconds,
        // and at 0.6 both weigh 0.5. A clip strictly inside another changes neither.
        if (other.From <= span.From && other.To > span.From && other.To < span.To) in = other.To - span.From;
        if (other.From > span.From && other.From < span.To && other.To >= span.To) out = span.To - other.From;
    }
    const double rise = in > 0 ? (time - span.From) / in : 1, fall = out > 0 ? (span.To - time) / out : 1;
    return float(std::clamp(std::min(rise, fall), 0.0, 1.0));
}

void Track::Pause() {
    Guard([&] { TellMixer(MixerCall::Paused); });
}

void Track::Close() {
    for (size_t i = 0; i < _active.size(); ++i)
        if (std::exchange(_active[i], false)) Guard([&] { Tell(i, ClipCall::Stopped); });
    Guard([&] { TellMixer(MixerCall::Stopped); });
    for (size_t i = 0; i < _active.size(); ++i) Guard([&] { Tell(i, ClipCall::Destroyed); });
    Guard([&] { TellMixer(MixerCall::Destroyed); });
    _active.clear();
    // Last, because the calls above still use the playing clips and mixer.
    DropClips();
}

}  // namespace engine
