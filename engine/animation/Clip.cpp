#include "engine/animation/Clip.h"

namespace engine {

BodyPose Clip::Sample(float seconds, const Animator& figure) const {
    if (_live) return _live(seconds, figure);
    if (_samples.empty()) {
        const int steps = std::max(1, int(std::ceil(Length * 30)));
        _samples.reserve(steps + 1);
        for (int i = 0; i <= steps; ++i) _samples.push_back(_pose(Length * float(i) / float(steps)));
    }
    const int last = int(_samples.size()) - 1;
    const float at = Length > 0 ? std::clamp(seconds / Length, 0.f, 1.f) * float(last) : 0;
    const int i = std::min(int(at), last - 1);
    BodyPose pose = _samples[i];
    Blend(pose, _samples[i + 1], at - float(i));
    return pose;
}

}  // namespace engine
