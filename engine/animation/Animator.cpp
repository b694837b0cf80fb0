#include "engine/animation/Animator.h"

namespace engine {

void Animator::OnEnabled() {
    All.push_back(this);
    Advance(0);         // what appears after the step of animation would stand with hanging arms for a frame
}

void Animator::OnDisabled() { std::ranges::replace(All, Ref<Animator>(this), Ref<Animator>()); }

Animator::Playing& Animator::Prepared() const {
    Playing& play = *_play;
    if (play.Graph == Graph) return play;
    play = {};
    play.Graph = Graph;
    for (const Parameter& parameter : Graph->Parameters) play.Values.push_back(parameter.Start);
    for (const Layer& layer : Graph->Layers) {
        LayerState& state = play.Layers.emplace_back();
        state.Weight = layer.Weight;
        state.Now.Row = &layer.States.front();
        state.ShownNow = InfoOf(state.Now);     // who compares before the first frame is right too
    }
    return play;
}

float& Animator::ValueOf(Name parameter) const {
    Playing& play = Prepared();
    for (size_t i = 0; i < play.Values.size(); ++i)
        if (Graph->Parameters[i].Name == parameter) return play.Values[i];
    static float none;
    return none = 0;
}

void Animator::Set(Name parameter, float value) { ValueOf(parameter) = value; }
float Animator::Get(Name parameter) const { return ValueOf(parameter); }
const StateInfo& Animator::Current(int layer) const { return At(layer).ShownNow; }
const StateInfo& Animator::Next(int layer) const { return At(layer).ShownNext; }
float Animator::LayerWeight(int layer) const { return At(layer).Weight; }
void Animator::SetLayerWeight(int layer, float weight) { At(layer).Weight = weight; }

FadeInfo Animator::Fade(int layer) const {
    const LayerState& state = At(layer);
    return state.ShownNext.Name ? FadeInfo{state.FadeLength, state.Faded()} : FadeInfo{};
}

void Animator::CrossFade(Name name, float seconds, int layer, StartAt start) {
    Playing& play = Prepared();
    for (int i = layer == AnyLayer ? 0 : layer; i < int(play.Layers.size()); ++i) {
        for (const State& row : Graph->Layers[i].States)
            if (Name(row.Row) == name || Name::Whole(row.Row) == name) {
                Running state{&row};
                Move(state, 0, -1);                     // its length depends on the parameters
                state.Seconds = start.Seconds + start.Lengths * state.Length;
                state.Time = state.Seconds / state.Length;
                Begin(play.Layers[i], state, seconds);
                return;
            }
        if (layer != AnyLayer) return;
    }
}

void Animator::Begin(LayerState& layer, Running state, float seconds) {
    layer.Begun = true;
    if (seconds <= 0) {
        layer.Now = state;
        layer.Coming = {};
        layer.FromStill = false;
        return;
    }
    if (layer.Coming.Row) {
        layer.Still = Shown(layer);
        layer.FromStill = true;
        if (layer.Faded() >= 0.5f) layer.Now = layer.Coming;    // the one that is seen most counts as the old one
    }
    layer.Coming = state;
    layer.FadeTime = 0;
    layer.FadeLength = seconds;
}

void Animator::Advance(float seconds) {
    if (!Graph) return;
    Playing& play = Prepared();
    const std::shared_ptr<const StateGraph> graph = Graph;      // a handler may replace it
    _due.clear();
    _pose = BodyPose();
    for (int i = 0; i < int(play.Layers.size()); ++i) {
        Step(i, seconds);
        const LayerState& layer = play.Layers[i];
        if (layer.Weight <= 0) continue;
        const Cover cover = Shown(layer);
        const auto apply = graph->Layers[i].Kind == LayerKind::Additive ? Add : Blend;
        apply(_pose, cover.Pose, layer.Weight * cover.Share, graph->Layers[i].Mask);
    }
    Write();
    if (_rig) {
        BodyGoals goals;
        OnGoals(goals);
        goals.ApplyTo(*_rig);
    }
    const std::vector<Due> due = std::exchange(_due, {});       // a handler may advance this animator
    for (const Due& event : due) {
        try {
            event.Moment->Raise(*Object(), {event.Weight});
        } catch (...) {
            detail::Report("an event of a clip");
        }
    }
}

void Animator::Step(int index, float seconds) {
    LayerState& layer = _play->Layers[index];
    if (layer.Coming.Row) {
        layer.FadeTime += seconds;
        Move(layer.Now, seconds, -1);                           // what fades out raises nothing any more
        Move(layer.Coming, seconds, layer.Faded() * layer.Weight);
        if (layer.FadeTime >= layer.FadeLength) {
            layer.Now = std::exchange(layer.Coming, {});
            layer.FromStill = false;
        }
    } else {
        Move(layer.Now, seconds, layer.Weight);
    }

    if (!std::exchange(layer.Begun, false) && !layer.Coming.Row) Leave(index);

    layer.ShownNow = InfoOf(layer.Now);
    layer.ShownNext = layer.Coming.Row ? InfoOf(layer.Coming) : StateInfo();
}

StateInfo Animator::InfoOf(const Running& state) {
    const State& row = *state.Row;
    const bool loops = !row.Motion.Points.empty() && row.Motion.Points[0].Clip->Loops;
    return {row.Row, row.Tag, Name::Whole(row.Row), state.Time, state.Length, row.Speed, loops};
}

/// Takes the first row of the table that holds.
void Animator::Leave(int index) {
    LayerState& layer = _play->Layers[index];
    const Layer& table = Graph->Layers[index];
    const State& now = *layer.Now.Row;
    const auto go = [&](std::string_view to, float fade) {
        const auto found = std::ranges::find(table.States, to, &State::Row);
        if (found == table.States.end()) return;
        Begin(layer, {&*found}, fade);
        layer.Begun = false;
    };
    for (const Transition& row : table.Transitions) {
        const bool from = row.From == Any ? row.To != now.Row : row.From == now.Row;
        if (!from || !Holds(row.When, layer.Now)) continue;
        for (const Condition::Test& test : row.When.Tests)
            if (test.What == Condition::Fired) Set(test.Parameter, 0);
        return go(row.To, row.Fade);
    }
    if (!now.Then.To.empty() && layer.Now.Time >= 1) go(now.Then.To, now.Then.Fade);
}

Animator::Neighbours Animator::NeighboursOf(const Running& state) const {
    const auto& points = state.Row->Motion.Points;
    const float value = points.size() > 1 ? Get(state.Row->Motion.Along) : 0;
    for (size_t i = 1; i < points.size(); ++i)
        if (value < points[i].Value) {
            const float from = points[i - 1].Value;
            const float share = std::max(0.f, (value - from) / (points[i].Value - from));
            return {points[i - 1].Clip.get(), points[i].Clip.get(), share};
        }
    return {points.empty() ? nullptr : points.back().Clip.get(), nullptr, 0};
}

bool Animator::Holds(const Condition& condition, const Running& state) const {
    return std::ranges::all_of(condition.Tests, [&](const Condition::Test& test) {
        const float value = test.What == Condition::Past ? state.Time : Get(test.Parameter);
        switch (test.What) {
            case Condition::Above: return value > test.Value;
            case Condition::Below: return value < test.Value;
            case Condition::Equals: return value == test.Value;
            case Condition::Differs: return value != test.Value;
            case Condition::Fired: return value != 0;
            case Condition::Past: return value >= test.Value;
        }
        return false;
    });
}

/// Runs the state on and notes the events on the way; a negative weight notes none.
void Animator::Move(Running& state, float seconds, float weight) {
    const Running before = state;
    const auto [first, second, share] = NeighboursOf(state);
    const float one = first ? first->Length : 1, other = second ? second->Length : one;
    const bool both = second && first->InStep == second->InStep;
    state.Length = (both ? one + (other - one) * share : second && second->InStep ? other : one) / state.Row->Speed;
    state.Time += seconds / state.Length;
    state.Seconds += seconds * state.Row->Speed;
    if (weight < 0) return;
    if (first) Collect(*first, before, state, weight * (1 - share));
    if (second && share > 0) Collect(*second, before, state, weight * share);
}

void Animator::Collect(const Clip& clip, const Running& before, const Running& now, float weight) {
    const float from = before.TimeOf(clip), to = now.TimeOf(clip);
    for (const Clip::Moment& moment : clip.Events()) {
        const float at = moment.Seconds / clip.Length;
        const float next = clip.Loops ? at + std::ceil(from - at) : at;     // the first pass at or after `from`
        if (next >= from && next < to) _due.push_back({&moment, weight});
    }
}

Animator::Cover Animator::Show(const Running& state) const {
    const auto [first, second, share] = NeighboursOf(state);
    if (!first) return {};
    const auto pose = [&](const Clip& clip) {
        const float lengths = state.TimeOf(clip);
        return clip.Sample((clip.Loops ? lengths - std::floor(lengths) : std::min(lengths, 1.f)) * clip.Length, *this);
    };
    Cover cover{pose(*first), 1};
    if (second && share > 0) Blend(cover.Pose, pose(*second), share);
    return cover;
}

Animator::Cover Animator::Shown(const LayerState& layer) const {
    Cover seen = layer.FromStill ? layer.Still : Show(layer.Now);
    if (!layer.Coming.Row) return seen;
    const Cover coming = Show(layer.Coming);
    const float faded = layer.Faded();
    const float share = seen.Share * (1 - faded) + coming.Share * faded;
    if (share > 0) Blend(seen.Pose, coming.Pose, coming.Share * faded / share);
    seen.Share = share;
    return seen;
}

void Animator::Impose(const BodyPose& pose, float weight) {
    Blend(_pose, pose, weight);
    Write();
}

void Animator::Write() {
    if (!_rig) _rig = Object()->Get<Rig>();
    if (_rig) _rig->Write(_pose);
}

Ref<SceneObject> Animator::Bone(HumanBone bone) const {
    if (bone == HumanBone::LastBone) return Object();
    if (!_rig) _rig = Object()->Get<Rig>();
    return _rig ? _rig->Bone(bone) : nullptr;
}

void Animator::AdvanceAll(float delta, float unscaledDelta) {
    std::erase(All, nullptr);
    for (size_t i = 0; i < All.size(); ++i) {
        Animator* const animator = All[i].Raw();
        if (animator) animator->Advance((animator->UnscaledTime ? unscaledDelta : delta) * animator->Speed);
    }
}

}  // namespace engine
