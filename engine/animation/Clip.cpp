/*
 * Turns a time into a pose, and a span of the run into the events passed in it. A live function is
 * asked anew at each call; any other clip is sampled at the first call, and from then on two
 * stored poses are blended.
 */
#include "engine/animation/Clip.h"

#include "engine/core/Guard.h"

namespace engine {

BodyPose Clip::Sample(double since, const Animator& figure) const {
    const float seconds =
        float(Loops ? since - std::floor(since / Length) * Length : std::clamp(since, 0.0, double(Length)));
    if (_live) return _live(seconds, figure);
    if (_samples.empty()) {
        const int steps = std::max(1, int(std::ceil(Length * 30)));
        _samples.reserve(steps + 1);
        for (int i = 0; i <= steps; ++i) _samples.push_back(_pose(Length * float(i) / float(steps)));
    }
    const int last = int(_samples.size()) - 1;
    const float at = std::clamp(seconds / Length, 0.f, 1.f) * float(last);
    const int i = std::min(int(at), last - 1);
    BodyPose pose = _samples[i];
    Blend(pose, _samples[i + 1], at - float(i));
    return pose;
}

bool Clip::IsBetween(const Moment& moment, double from, double to) const {
    const double at = moment.Seconds / Length;
    if (!Loops && at >= 1) return from < 1 && to >= 1;           // nothing may follow it
    // For a looping event at 0.25 and a span from 1.5 to 2.5, ceil(1.25) is 2, so the pass at 2.25
    // counts.
    const double next = Loops ? at + std::ceil(from - at) : at;  // the first pass at or after `from`
    return next >= from && next < to;
}

void Clip::Moment::Raise(const SceneObject& body, float weight) const {
    Guarded(body, "in an event of a clip", [&] { Tell(body, {weight}); });
}

}  // namespace engine
