/*
 * Plays the layers of a state table on a figure and writes the result to its bones. In a frame,
 * `AdvanceAll` takes every enabled figure through `Advance`: the layers move on, their poses are
 * laid over each other, the Rig gets the sum, listeners of `OnGoals` may correct it, and the
 * events of the clips come last. What runs is kept in `_playing`. It is reached through
 * `Prepared`, which builds it anew when `Graph` has been replaced.
 */
#include "engine/animation/Animator.h"

#include "engine/core/Log.h"
#include "engine/render/Renderer.h"

namespace engine {

void Animator::OnEnabled() {
    All.Add(*this);
    Advance(0);  // what appears after the step of animation would stand with hanging arms for a frame
}

void Animator::OnDisabled() { All.Remove(*this); }

// Compares the table that runs with the one that is set. Another one drops values, layers and
// waiting events together, so their indices always fit the table. Even the const getters may cause
// this, so `_playing` is mutable.
Animator::Playing& Animator::Prepared() const {
    Playing& playing = *_playing;
    if (playing.Graph == Graph) return playing;
    playing = {Graph};
    if (!Graph) return playing;
    for (const Parameter& parameter : Graph->Parameters) playing.Values.push_back(parameter.Start);
    for (const Layer& layer : Graph->Layers) playing.Layers.emplace_back(layer, *this);
    return playing;
}

LayerPlayer& Animator::At(int layer) const {
    Playing& playing = Prepared();
    // The cast turns a negative number into a huge one, so `AnyLayer` (-1) throws here too.
    if (size_t(layer) >= playing.Layers.size()) detail::ThrowMissing("the layer of an animator");
    return playing.Layers[layer];
}

// The pointer leads into `Values` and holds only until another table is prepared: use it at once.
float* Animator::Find(Name parameter) const {
    Playing& playing = Prepared();
    for (size_t i = 0; i < playing.Values.size(); ++i)
        if (Graph->Parameters[i].Name == parameter) return &playing.Values[i];
    if (Graph) Log::Warning("no parameter ", parameter.Hash(), " for the states of ", Object()->Name);
    return nullptr;
}

void Animator::Set(Name parameter, float value) {
    if (float* const found = Find(parameter)) *found = value;
}
float Animator::Get(Name parameter) const {
    const float* const found = Find(parameter);
    return found ? *found : 0;
}

void Animator::CrossFade(Name name, float seconds, int layer, StartAt start) {
    Playing& playing = Prepared();
    // With `AnyLayer` the lowest layer that knows the state takes it, and the others go on
    // undisturbed. A layer number out of range matches nothing and ends in the warning, where `At`
    // would throw.
    for (int i = 0; i < int(playing.Layers.size()); ++i) {
        if (layer != AnyLayer && layer != i) continue;
        if (const State* const state = playing.Layers[i].Find(name))
            return playing.Layers[i].Begin(*state, seconds, start, *this);
    }
    if (Graph) Log::Warning("no state ", name.Hash(), " on layer ", layer, " of ", Object()->Name);
}

const StateInfo& Animator::Current(int layer) const { return At(layer).Current(); }
const StateInfo& Animator::Next(int layer) const { return At(layer).Next(); }
FadeInfo Animator::Fade(int layer) const { return At(layer).Fade(); }
float Animator::LayerWeight(int layer) const { return At(layer).Weight; }
void Animator::SetLayerWeight(int layer, float weight) { At(layer).Weight = weight; }

void Animator::Advance(float seconds) {
    Playing& playing = Prepared();
    if (!Graph) return;
    // Starts from the zero pose each time, or additive layers would pile up from frame to frame.
    _pose = BodyPose();
    for (size_t i = 0; i < playing.Layers.size(); ++i) {
        LayerPlayer& layer = playing.Layers[i];
        layer.Advance(seconds, *this, playing.Events);
        // A layer without weight has still moved on above, so it is at the right moment when its
        // weight returns.
        if (layer.Weight <= 0) continue;
        const LayerPlayer::Cover cover = layer.Show(*this);
        const auto apply = Graph->Layers[i].Kind == LayerKind::Additive ? Add : Blend;
        // Both weights count: a layer at 0.5 whose states cover 0.8 is applied by 0.4.
        apply(_pose, cover.Pose, layer.Weight * cover.Share, Graph->Layers[i].Mask);
    }
    if (Rig* const body = Body()) {
        body->Write(_pose);
        if (OnGoals.HasListeners()) {
            BodyGoals goals;
            OnGoals(goals);
            goals.ApplyTo(*body);
        }
    }
    // Last, because handlers should find the finished bones, and because one of them may replace
    // what `playing` refers to.
    RaiseEvents();
}

/// A handler may advance this animator, or give it other states.
void Animator::RaiseEvents() {
    if (_playing->Events.empty()) return;
    // Keeps the table alive until the loop is over, even if a handler sets another `Graph`.
    const std::shared_ptr<const StateGraph> clips = _playing->Graph;
    // Taken out first: a handler that calls `Advance` fills and raises a list of its own, without
    // disturbing this loop or repeating its events.
    std::vector<LayerPlayer::Due> due = std::move(_playing->Events);
    _playing->Events.clear();
    for (const LayerPlayer::Due& event : due) event.Moment->Raise(*Object(), event.Weight);
    due.clear();
    if (_playing->Events.empty()) _playing->Events = std::move(due);  // its memory serves again
}

// Changes the stored pose as well, so a second call builds on the first. The next `Advance` starts
// over without it.
void Animator::Impose(const BodyPose& pose, float weight) {
    Blend(_pose, pose, weight);
    if (Rig* const body = Body()) body->Write(_pose);
}

Rig* Animator::Body() const {
    // Looked up on first use, and again at each call for as long as there is none.
    if (!_rig) _rig = Object()->Get<Rig>();
    return _rig.Raw();
}

Ref<SceneObject> Animator::Bone(HumanBone bone) const {
    if (bone == HumanBone::LastBone) return Object();
    const Rig* const body = Body();
    return body ? body->Bone(bone) : nullptr;
}

/// Whether a camera drew anything of the figure in the last frame.
static bool IsSeen(const SceneObject& object) {
    if (const Ref<Renderer> renderer = object.Get<Renderer>(); renderer && renderer->WasSeen()) return true;
    return std::ranges::any_of(object.Children(), [](const SceneObject* child) { return IsSeen(*child); });
}

void Animator::AdvanceAll(float delta, float unscaledDelta) {
    All.ForEach("moving", [=](Animator& figure) {
        if (figure.RestUnseen && !IsSeen(*figure.Object())) return;
        // At a speed of 0.5, a frame of 0.02 seconds moves the states on by 0.01.
        figure.Advance((figure.UnscaledTime ? unscaledDelta : delta) * figure.Speed);
    });
}

}  // namespace engine
