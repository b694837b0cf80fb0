/*
 * Runs one clip at a time by handing its moments to the `Change` objects, which write the values.
 * `CrossFade` picks the clip and has its changes remember what they find; `Advance` then moves the
 * clocks and calls `Show`. An index of -1 means no clip, and `Tell` passes over it.
 */
#include "engine/animation/SimpleAnimation.h"

#include "engine/core/Log.h"

namespace engine {

void SimpleAnimation::OnEnabled() { All.Add(*this); }
void SimpleAnimation::OnDisabled() { All.Remove(*this); }
void SimpleAnimation::OnStarted() {
    // A clip that was started before this goes on.
    if (PlayOnAwake && !IsPlaying()) Play();
}

int SimpleAnimation::IndexOf(std::string_view name) const {
    if (name.empty() && !Clips.empty()) return 0;
    for (size_t i = 0; i < Clips.size(); ++i)
        if (Clips[i].Name == name) return int(i);
    return -1;
}

const SimpleAnimation::Clip* SimpleAnimation::Find(std::string_view name) const {
    const int index = IndexOf(name);
    return index < 0 ? nullptr : &Clips[size_t(index)];
}

void SimpleAnimation::CrossFade(std::string_view name, float seconds) {
    const int next = IndexOf(name);
    if (next < 0) return Log::Warning("no clip '", name, "' on ", Object()->Name);
    _before = _fadeTime < _fadeLength ? -1 : _now;  // a fade within a fade starts from what shows
    _timeBefore = _time;
    _now = next;
    _time = _fadeTime = 0;
    _fadeLength = seconds;
    Tell(_now, Change::Step::Remember);
    Show();
}

void SimpleAnimation::Sample(std::string_view name, float seconds) {
    const int clip = IndexOf(name);
    // An unknown name stops what plays, too, and then shows nothing.
    Stop();
    Tell(clip, Change::Step::Show, seconds);
}

void SimpleAnimation::Rewind() {
    _time = 0;
    Show();
}

void SimpleAnimation::Stop() { _now = _before = -1; }

void SimpleAnimation::Tell(int clip, Change::Step step, float seconds, float share) {
    if (clip < 0) return;
    const Clip& of = Clips[size_t(clip)];
    // With a length of 2 s, second 5 is shown as second 1 in a loop, and as second 2, the end,
    // otherwise.
    if (of.Loops && of.Length > 0) seconds = std::fmod(seconds, of.Length);
    for (const Change& change : of.Changes) change._do(step, std::min(seconds, of.Length), share);
}

void SimpleAnimation::Advance(float seconds) {
    if (!IsPlaying()) return;
    _time += seconds;
    _timeBefore += seconds;
    _fadeTime += seconds;
    Show();
    // Comes after `Show`, so that the last step is still drawn with the full share. A clip shorter
    // than its fade holds its end until the fade is over.
    if (_fadeTime >= _fadeLength) _before = -1;
    if (_fadeTime >= _fadeLength && _time >= Clips[size_t(_now)].Length && !Clips[size_t(_now)].Loops) Stop();
}

/// What fades out moves on below what fades in. Things that only the new clip changes fade from where they were.
void SimpleAnimation::Show() {
    const float share = _fadeLength > 0 ? std::min(_fadeTime / _fadeLength, 1.f) : 1;
    // `Show` blends from the present value, so each frame must first go back to the remembered
    // one. From 0 to 1, shares of 0.5 and 0.6 would otherwise give 0.5 and then 0.8.
    if (share < 1) {
        Tell(_now, Change::Step::Restore);
        Tell(_before, Change::Step::Show, _timeBefore);
    }
    Tell(_now, Change::Step::Show, _time, share);
}

void SimpleAnimation::AdvanceAll(float delta, float unscaledDelta) {
    All.ForEach("playing a clip", [=](SimpleAnimation& animation) {
        animation.Advance((animation.UnscaledTime ? unscaledDelta : delta) * animation.Speed);
    });
}

}  // namespace engine
