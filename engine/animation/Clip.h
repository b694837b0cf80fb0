#pragma once
#include "engine/animation/Controls.h"
#include "engine/scene/SceneObject.h"

#include <functional>
#include <type_traits>
#include <vector>

namespace engine {

class Animator;

/// What an event of a clip tells its receiver, if the operation takes it as its first parameter.
struct ClipEvent {
    float Weight;  ///< 0..1: how much of its layer's pose comes from this clip.
};

/// A movement of a body: a function from seconds to a pose, with events. Nothing in it changes while figures share it.
///
///     Clip(1.05f, [](float t) { return Walking(t / 1.05f); }).On(0.02f, &Footsteps::Step).On(0.54f, &Footsteps::Step)
class Clip {
public:
    /// `pose` takes seconds and returns `Controls` or a `BodyPose`. It is called 30 times a second of the clip, at
    /// first use. If it takes a `const Animator&` as well, it is called in every frame, with the figure's parameters
    /// at hand: that does for one figure what a tree of blended clips would do.
    template <class F>
    Clip(float length, F pose) : Length(std::max(length, 0.001f)) {
        if constexpr (std::is_invocable_v<F, float, const Animator&>)
            _live = [pose](float t, const Animator& figure) { return PoseOf(pose(t, figure)); };
        else
            _pose = [pose](float t) { return PoseOf(pose(t)); };
    }

    /// At `seconds` the nearest T at or above the animated object gets this call.
    template <class T, class... P, class... A>
    Clip& On(float seconds, void (T::*operation)(P...), A... arguments) {
        _events.push_back({seconds, [=](const SceneObject& body, ClipEvent event) {
                               const Ref<T> receiver = body.InParents<T>();
                               if (!receiver) return;
                               if constexpr (std::is_invocable_v<decltype(operation), T*, ClipEvent, A...>)
                                   ((*receiver).*operation)(event, arguments...);
                               else
                                   ((*receiver).*operation)(arguments...);
                           }});
        return *this;
    }
    /// It stops at its last pose.
    Clip& Once() {
        Loops = false;
        return *this;
    }
    /// Beside others along a parameter it keeps its own time. What walks shares one, so that feet come down together.
    Clip& OutOfStep() {
        InStep = false;
        return *this;
    }

    float Length;  ///< Seconds.
    bool Loops = true;
    bool InStep = true;

    /// At any time since it began: it loops, or stays at its end.
    BodyPose Sample(double seconds, const Animator& figure) const;

    struct Moment {
        float Seconds;
        std::function<void(const SceneObject& body, ClipEvent)> Tell;

        void Raise(const SceneObject& body, float weight) const;  ///< What the receiver throws is logged.
    };
    /// Calls `found` for each event on a piece of its run, given in lengths since it began.
    template <class F>
    void ForEventsBetween(double from, double to, F&& found) const {
        for (const Moment& moment : _events)
            if (IsBetween(moment, from, to)) found(moment);
    }

private:
    bool IsBetween(const Moment& moment, double from, double to) const;
    static const BodyPose& PoseOf(const BodyPose& pose) { return pose; }
    static BodyPose PoseOf(const Controls& controls) { return Solve(controls); }

    std::function<BodyPose(float)> _pose;
    std::function<BodyPose(float, const Animator&)> _live;
    std::vector<Moment> _events;
    mutable std::vector<BodyPose> _samples;
};

}  // namespace engine
