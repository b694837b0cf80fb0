#pragma once
#include "engine/animation/BodyGoals.h"
#include "engine/animation/LayerPlayer.h"
#include "engine/animation/Rig.h"
#include "engine/core/Event.h"
#include "engine/core/Fresh.h"
#include "engine/scene/Roster.h"

namespace engine {

/// Plays a table of states on the Rig of its object. Code sets parameters and fires triggers, or names a state; it
/// reads what the layers are in. What it plays is shown, and told by `Current` and `Next`, from the next step of
/// animation on.
class Animator : public Component {
public:
    static constexpr int AnyLayer = -1;  ///< The first layer that has the state.

    std::shared_ptr<const StateGraph> Graph;  ///< A new one begins in its first states.
    float Speed = 1;
    bool UnscaledTime = false;
    bool RestUnseen = false;      ///< While no camera draws it nothing moves on, no event is raised.
    bool ApplyRootMotion = true;  ///< A timeline may also move the animated object, not only its bones.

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

    void Advance(float seconds);                      ///< At once; 0 shows what was played.
    const BodyPose& Pose() const { return _pose; }    ///< Shown last.
    void Impose(const BodyPose& pose, float weight);  ///< Over what the layers gave, for this frame.

    /// A bone of the figure; none if it has none of that kind.
    Ref<SceneObject> Bone(HumanBone bone) const;

    static void AdvanceAll(float delta, float unscaledDelta);

private:
    /// What runs; a copied figure begins anew.
    struct Playing {
        std::shared_ptr<const StateGraph> Graph;
        std::vector<float> Values;  // of the parameters, in the order of the table
        std::vector<LayerPlayer> Layers;
        std::vector<LayerPlayer::Due> Events;
    };

    void OnEnabled() override;
    void OnDisabled() override;

    Playing& Prepared() const;
    LayerPlayer& At(int layer) const;
    float* Find(Name parameter) const;
    Rig* Body() const;
    void RaiseEvents();

    mutable Fresh<Playing> _playing;
    BodyPose _pose;
    mutable Ref<Rig> _rig;
    static inline Roster<Animator> All;
};

}  // namespace engine
