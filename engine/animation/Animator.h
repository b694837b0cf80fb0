#pragma once
#include "engine/animation/BodyGoals.h"
#include "engine/animation/Rig.h"
#include "engine/animation/StateGraph.h"
#include "engine/core/Event.h"
#include "engine/core/Fresh.h"

namespace engine {

/// What one layer is in. Outside a cross-fade the next one is empty and its names equal nothing.
struct StateInfo {
    engine::Name Name, Tag;
    engine::Name Row;                   ///< Of this state alone, where several share a name. `Play` takes it too.
    float Time = 0;                     ///< In lengths; runs past 1.
    float Length = 0;                   ///< Seconds, its speed included.
    float Speed = 1;
    bool Loops = false;
};

/// Where a state begins that code plays; both add up.
struct StartAt {
    float Lengths = 0;                  ///< 0..1 of the state.
    float Seconds = 0;
};

/// A running cross-fade.
struct FadeInfo {
    float Length = 0;                   ///< Seconds; 0: none.
    float Share = 0;                    ///< 0..1: how far it is.
};

/// Plays a table of states on the Rig of its object. Code sets parameters and fires triggers, or names a state; it reads
/// what the layers are in. What it plays is shown, and told by `Current` and `Next`, from the next step of animation on.
class Animator : public Component {
public:
    static constexpr int AnyLayer = -1;         ///< The first layer that has the state.

    std::shared_ptr<const StateGraph> Graph;    ///< A new one begins in its first states.
    float Speed = 1;
    bool UnscaledTime = false;
    bool RestUnseen = false;                    ///< While no camera draws the figure nothing moves on, no event is raised.
    bool ApplyRootMotion = true;                ///< A timeline may also move the animated object, not only its bones.

    /// Once a frame, between the layers and the bones: where body, hands and feet should be instead.
    Event<BodyGoals&> OnGoals;

    void Set(Name parameter, float value);
    float Get(Name parameter) const;
    void Fire(Name trigger) { Set(trigger, 1); }

    void Play(Name state, int layer = AnyLayer, StartAt start = {}) { CrossFade(state, 0, layer, start); }
    void CrossFade(Name state, float seconds, int layer = AnyLayer, StartAt start = {});

    const StateInfo& Current(int layer) const;
    const StateInfo& Next(int layer) const;
    FadeInfo Fade(int layer) const;
    float LayerWeight(int layer) const;
    void SetLayerWeight(int layer, float weight);

    void Advance(float seconds);                        ///< At once; 0 shows what was played.
    const BodyPose& Pose() const { return _pose; }      ///< Shown last.
    void Impose(const BodyPose& pose, float weight);    ///< Over what the layers gave, for this frame.

    /// A bone of the figure; none if it has none of that kind.
    Ref<SceneObject> Bone(HumanBone bone) const;

    static void AdvanceAll(float delta, float unscaledDelta);

private:
    /// A state that runs: the row, and where it is.
    struct Running {
        const State* Row = nullptr;
        float Time = 0, Length = 0;         // in lengths; seconds
        float Seconds = 0;                  // of clips that are out of step
        float TimeOf(const Clip& clip) const { return clip.InStep ? Time : Seconds / clip.Length; }
    };
    /// A pose that covers only a part of what lies below: an empty state covers nothing.
    struct Cover { BodyPose Pose; float Share = 0; };
    struct LayerState {
        Running Now, Coming;                // `Coming` has no row outside a fade
        float FadeTime = 0, FadeLength = 0;
        float Weight = 1;
        bool Begun = false;                 // since the last step: code has yet to set what the table tests
        bool FromStill = false;             // the fade began within another one: from the pose of that moment
        Cover Still;
        StateInfo ShownNow, ShownNext;

        float Faded() const { return Coming.Row ? std::min(FadeTime / FadeLength, 1.f) : 0; }
    };
    /// Where a state stands between its clips: the two beside the parameter, and the share of the second.
    struct Neighbours { const Clip* First; const Clip* Second; float Share; };
    struct Due { const Clip::Moment* Moment; float Weight; };
    /// What runs; a copied figure begins anew.
    struct Playing {
        std::shared_ptr<const StateGraph> Graph;
        std::vector<LayerState> Layers;
        std::vector<float> Values;          // in the order of the table
    };

    void OnEnabled() override;
    void OnDisabled() override;

    Playing& Prepared() const;
    LayerState& At(int layer) const { return Prepared().Layers.at(size_t(layer)); }
    float& ValueOf(Name parameter) const;

    void Begin(LayerState& layer, Running state, float seconds);
    void Step(int index, float seconds);
    void Leave(int index);
    static StateInfo InfoOf(const Running& state);
    Neighbours NeighboursOf(const Running& state) const;
    bool Holds(const Condition& condition, const Running& state) const;
    void Move(Running& state, float seconds, float weight);
    void Collect(const Clip& clip, const Running& from, const Running& to, float weight);
    Cover Show(const Running& state) const;
    Cover Shown(const LayerState& layer) const;
    void Write();

    mutable Fresh<Playing> _play;
    std::vector<Due> _due;
    BodyPose _pose;
    mutable Ref<Rig> _rig;
    static inline std::vector<Ref<Animator>> All;
};

}  // namespace engine
