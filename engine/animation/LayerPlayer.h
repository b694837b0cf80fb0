#pragma once
#include "engine/animation/StateGraph.h"

namespace engine {

/// What one layer is in. Outside a cross-fade the next one is empty and its names equal nothing.
struct StateInfo {
    engine::Name Name, Tag;
    engine::Name Row;  ///< Of this state alone, where several share a name. `Play` takes it too.
    float Time = 0;    ///< In lengths; runs past 1.
    float Length = 0;  ///< Seconds, its speed included.
    float Speed = 1;
    bool Loops = false;
};

/// Where a state begins that code plays; both add up.
struct StartAt {
    float Lengths = 0;  ///< 0..1 of the state.
    float Seconds = 0;
};

/// A running cross-fade.
struct FadeInfo {
    float Length = 0;  ///< Seconds; 0: none.
    float Share = 0;   ///< 0..1: how far it is.
};

/// Runs the states of one layer of an Animator: where each is, which follows, what they raise and show.
class LayerPlayer {
public:
    /// An event of a clip that was passed.
    struct Due {
        const Clip::Moment* Moment;
        float Weight;
    };
    /// A pose that covers only a share of what lies below: an empty state covers nothing.
    struct Cover {
        BodyPose Pose;
        float Share = 0;
    };

    LayerPlayer(const Layer& table, const Animator& figure);

    float Weight;
    const StateInfo& Current() const { return _shownNow; }
    const StateInfo& Next() const { return _shownNext; }
    FadeInfo Fade() const { return _shownNext.Name ? FadeInfo{_fadeLength, Faded()} : FadeInfo{}; }

    /// By its name, or by its row's.
    const State* Find(Name name) const;
    void Begin(const State& state, float fade, StartAt start, const Animator& figure);

    /// Runs on, then takes the first row of the table that holds. Uses up triggers of `figure`.
    void Advance(float seconds, Animator& figure, std::vector<Due>& due);
    Cover Show(const Animator& figure) const;

private:
    /// A state that runs: the row, and where it is.
    struct Running {
        const State* Row = nullptr;
        float Length = 0;   // seconds at speed 1
        float Time = 0;     // in lengths
        float Seconds = 0;  // of clips that are out of step
        float TimeOf(const Clip& clip) const { return clip.InStep ? Time : Seconds / clip.Length; }
    };
    /// Where a state stands between its clips: the two beside the parameter, and the share of the second.
    struct Neighbours {
        const Clip* First;
        const Clip* Second;
        float Share;
    };

    static Neighbours NeighboursOf(const Running& state, const Animator& figure);
    static bool Holds(const Condition& condition, const Running& state, const Animator& figure);
    static StateInfo InfoOf(const Running& state);
    static float LengthOf(const Neighbours& clips);
    static Running Start(const State& state, StartAt at, const Animator& figure);
    static void Collect(const Clip& clip, const Running& before, const Running& now, float weight,
                        std::vector<Due>& due);
    static void Move(Running& state, float seconds, float weight, const Animator& figure, std::vector<Due>* due);
    static Cover Show(const Running& state, const Animator& figure);

    float Faded() const { return _coming.Row ? std::min(_fadeTime / _fadeLength, 1.f) : 0; }
    void FadeTo(const Running& state, float seconds, const Animator& figure);
    void Leave(Animator& figure);

    const Layer* _table;
    Running _now, _coming;                 // `_coming` has no row outside a fade
    float _fadeTime = 0, _fadeLength = 0;  // seconds
    bool _begun = false;                   // since the last step: code has yet to set what the table tests
    bool _fromStill = false;               // the fade began within another one: from the pose of that moment
    Cover _still;
    StateInfo _shownNow, _shownNext;
};

}  // namespace engine
