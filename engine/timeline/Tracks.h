#pragma once
// The tracks that every sequence needs.
#include "engine/animation/Animator.h"
#include "engine/timeline/Timeline.h"

namespace engine {

/// Clips of a body, over what the bound animator shows by itself. Between two clips the last pose stays. They also say
/// where the animated object is below its parent: on the spot, or along a way.
struct BodyClip {
    using Way = std::function<Pose(float seconds)>;
    BodyClip(const Clip& clip, Way way = nullptr) : Clip(std::make_shared<engine::Clip>(clip)), Place(std::move(way)) {}

    std::shared_ptr<const engine::Clip> Clip;
    Way Place;
};
class BodyMixer {
public:
    void Frame(const TrackFrame& frame, std::span<ClipInput<BodyClip>> clips);

private:
    BodyPose _pose;
    Pose _place;
    float _weight = 0;
};
using BodyTrack = TrackOf<BodyClip, BodyMixer>;

/// Clips that are functions of the bound thing and of their time: places, fields of view, any field.
///
///     ActTrack<Camera>("lens", camera, {{0, 2, [](Camera& c, float t) { c.FieldOfView = 60 - 5 * t; }}})
template <class T>
struct Act {
    template <class F>
        requires std::is_invocable_v<F, T&, float>
    Act(F act) : Do(std::move(act)) {}
    std::function<void(T&, float seconds)> Do;

    void Frame(const TrackFrame& frame, const ClipInput<Act>& clip) {
        if (const Ref<T> bound = frame.As<T>()) Do(*bound, float(clip.Time));
    }
};
template <class T>
using ActTrack = TrackOf<Act<T>>;

extern template class TrackOf<BodyClip, BodyMixer>;  // a fifth of the time that a file with a sequence compiles
extern template class TrackOf<Act<SceneObject>>;
extern template class TrackOf<NoClip>;

}  // namespace engine
