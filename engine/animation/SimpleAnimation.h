#pragma once
#include "engine/core/Curve.h"
#include "engine/scene/Roster.h"
#include "engine/scene/SceneObject.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Something that a simple clip changes, and how: any field or property, as a `Curve` or a function of seconds. In an
/// instantiated copy it changes the copy's things.
///
///     Change(warning, &CanvasGroup::Alpha, Curve{{0, 0}, {0.2f, 1}, {1.2f, 0}})
///     Change(lid, &SceneObject::LocalRotation, &SceneObject::SetLocalRotation, [](float t) { return Opened(t); })
class Change {
public:
    template <class T, class Owner, class V, class F>
        requires std::is_member_object_pointer_v<V Owner::*>
    Change(Ref<T> target, V Owner::*field, F value)
        : Change(
              target, [=](T& of) -> V { return of.*field; }, [=](T& of, const V& is) { of.*field = is; }, value) {}

    template <class T, class Get, class Set, class F>
    Change(Ref<T> target, Get get, Set set, F value) {
        using V = std::decay_t<std::invoke_result_t<Get, T&>>;
        _do = [=, before = V()](Step step, float seconds, float share) mutable {
            T* const of = target.Raw();
            if (!of) return;
            if (step == Step::Remember)
                before = std::invoke(get, *of);
            else if (step == Step::Restore)
                std::invoke(set, *of, before);
            else if (share >= 1)
                std::invoke(set, *of, V(At(value, seconds)));
            else
                std::invoke(set, *of, Lerp(V(std::invoke(get, *of)), V(At(value, seconds)), share));
        };
    }

private:
    friend class SimpleAnimation;
    enum class Step { Remember, Restore, Show };

    static float At(const Curve& curve, float seconds) { return curve.At(seconds); }
    template <class F>
    static auto At(const F& function, float seconds) {
        return function(seconds);
    }

    std::function<void(Step, float seconds, float share)> _do;
};

/// Moves and turns an object in its parent.
template <class F>
Change Moves(Ref<SceneObject> object, F pose) {
    return {object, &SceneObject::LocalPose, &SceneObject::SetLocalPose, pose};
}

/// Plays named clips on props, cameras and panels: one at a time, with a cross-fade if asked.
class SimpleAnimation : public Component {
public:
    struct Clip {
        std::string Name;
        float Length;  ///< Seconds.
        std::vector<Change> Changes;
        bool Loops = false;  ///< Else it stays at its end.
    };
    std::vector<Clip> Clips;
    float Speed = 1;
    bool UnscaledTime = false;
    bool PlayOnAwake = false;  ///< The first clip, in its first frame.

    const Clip* Find(std::string_view name) const;

    /// From the start of the clip, which shows at once. Without a name: the first clip.
    void Play(std::string_view name = {}) { CrossFade(name, 0); }
    void CrossFade(std::string_view name, float seconds);
    void Sample(std::string_view name, float seconds);  ///< Shows one moment and plays nothing; works switched off.
    void Rewind();                                      ///< What plays begins again.
    void Stop();                                        ///< All stays as it is.
    bool IsPlaying() const { return _now >= 0; }

    static void AdvanceAll(float delta, float unscaledDelta);

private:
    void OnEnabled() override;
    void OnStarted() override;
    void OnDisabled() override;

    int IndexOf(std::string_view name) const;
    void Tell(int clip, Change::Step step, float seconds = 0, float share = 1);
    void Advance(float seconds);
    void Show();

    int _now = -1, _before = -1;       // clips; what fades out runs on
    float _time = 0, _timeBefore = 0;  // seconds
    float _fadeTime = 0, _fadeLength = 0;
    static inline Roster<SimpleAnimation> All;
};

}  // namespace engine
