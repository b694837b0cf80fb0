/*
 * Runs one state, or two while one fades into the other, and makes events and a covering pose of
 * them. Each step moves the clocks, collects the events passed, ends a fade that is over and only
 * then may ask the table what follows; Show reads the result and changes nothing. After the first
 * state, each new one comes through Start and FadeTo, whether code or the table chose it. Rows are
 * held by pointer, so the table must outlive the player and keep its states in place.
 */
#include "engine/animation/LayerPlayer.h"

#include "engine/animation/Animator.h"

namespace engine {

static const State Empty{"Null"};  // for a table that forgot its states

LayerPlayer::LayerPlayer(const Layer& table, const Animator& figure)
    : Weight(table.Weight),
      _table(&table),
      _now(Start(table.States.empty() ? Empty : table.States.front(), {}, figure)) {
    _shownNow = InfoOf(_now);  // who compares before the first frame is right too
}

const State* LayerPlayer::Find(Name name) const {
    for (const State& state : _table->States)
        if (Name(state.Row) == name || Name::Whole(state.Row) == name) return &state;
    return nullptr;
}

void LayerPlayer::Begin(const State& state, float fade, StartAt start, const Animator& figure) {
    FadeTo(Start(state, start, figure), fade, figure);
    _begun = true;
}

LayerPlayer::Running LayerPlayer::Start(const State& state, StartAt at, const Animator& figure) {
    Running begun{&state};
    begun.Length = LengthOf(NeighboursOf(begun, figure));
    // Half a length plus 0.2 s, at speed 1 in a state of 2 s, begins at 0.6.
    begun.Time = at.Lengths + at.Seconds * state.Speed / begun.Length;
    begun.Seconds = begun.Time * begun.Length;
    return begun;
}

void LayerPlayer::FadeTo(const Running& state, float seconds, const Animator& figure) {
    if (seconds <= 0) {
        _now = state;
        _coming = {};
        _fromStill = false;
        return;
    }
    if (_coming.Row) {
        // Only two states are kept, so an interrupted fade is frozen as a pose. This comes before
        // the flag and the states change, because Show reads them.
        _still = Show(figure);
        _fromStill = true;
        if (Faded() >= 0.5f) _now = _coming;  // the one that is seen most counts as the old one
    }
    _coming = state;
    _fadeTime = 0;
    _fadeLength = seconds;
}

void LayerPlayer::Advance(float seconds, Animator& figure, std::vector<Due>& due) {
    if (_coming.Row) {
        _fadeTime += seconds;
        Move(_now, seconds, 0, figure, nullptr);  // what fades out raises nothing any more
        Move(_coming, seconds, Faded() * Weight, figure, &due);
        if (_fadeTime >= _fadeLength) {
            _now = std::exchange(_coming, {});
            _fromStill = false;
        }
    } else {
        Move(_now, seconds, Weight, figure, &due);
    }

    // The flag is tested first so that it is cleared in each step, during a fade too.
    if (!std::exchange(_begun, false) && !_coming.Row) Leave(figure);

    _shownNow = InfoOf(_now);
    _shownNext = _coming.Row ? InfoOf(_coming) : StateInfo();
}

void LayerPlayer::Leave(Animator& figure) {
    const State& now = *_now.Row;
    const auto go = [&](std::string_view to, float fade) {
        const auto found = std::ranges::find(_table->States, to, &State::Row);
        if (found != _table->States.end()) FadeTo(Start(*found, {}, figure), fade, figure);
    };
    for (const Transition& row : _table->Transitions) {
        // A row from Any skips the state it leads to, or it would restart that state for as long
        // as it holds.
        const bool from = row.From == Any ? row.To != now.Row : row.From == now.Row;
        if (!from || !Holds(row.When, _now, figure)) continue;
        // Only the row that is taken uses up its triggers; one that fails leaves them for the rows
        // below.
        for (const Condition::Test& test : row.When.Tests)
            if (test.What == Condition::Fired) figure.Set(test.Parameter, 0);
        return go(row.To, row.Fade);
    }
    // Reached only if no row was taken. A looping state also leaves here, after its first round.
    if (!now.Then.To.empty() && _now.Time >= 1) go(now.Then.To, now.Then.Fade);
}

bool LayerPlayer::Holds(const Condition& condition, const Running& state, const Animator& figure) {
    return std::ranges::all_of(condition.Tests, [&](const Condition::Test& test) {
        const float value = test.What == Condition::Past ? state.Time : figure.Get(test.Parameter);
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

StateInfo LayerPlayer::InfoOf(const Running& state) {
    const State& row = *state.Row;
    const bool loops = !row.Motion.Points.empty() && row.Motion.Points[0].Clip->Loops;
    return {row.Row, row.Tag, Name::Whole(row.Row), state.Time, state.Length / row.Speed, row.Speed, loops};
}

// Points must rise along the parameter: with points at 0, 2 and 6, a value of 3 gives the second
// and third clip and a share of 0.25. Below the first point the share is held at 0; from the last
// one on, that clip stands alone.
LayerPlayer::Neighbours LayerPlayer::NeighboursOf(const Running& state, const Animator& figure) {
    const auto& points = state.Row->Motion.Points;
    const float value = points.size() > 1 ? figure.Get(state.Row->Motion.Along) : 0;
    for (size_t i = 1; i < points.size(); ++i)
        if (value < points[i].Value) {
            const float from = points[i - 1].Value;
            const float share = std::max(0.f, (value - from) / (points[i].Value - from));
            return {points[i - 1].Clip.get(), points[i].Clip.get(), share};
        }
    return {points.empty() ? nullptr : points.back().Clip.get(), nullptr, 0};
}

/// Two clips in step have a common length; one that is out of step has no say in it.
float LayerPlayer::LengthOf(const Neighbours& clips) {
    const auto [first, second, share] = clips;
    if (!first) return 1;
    if (!second) return first->Length;
    if (first->InStep != second->InStep) return (first->InStep ? first : second)->Length;
    return Lerp(first->Length, second->Length, share);
}

void LayerPlayer::Move(Running& state, float seconds, float weight, const Animator& figure, std::vector<Due>* due) {
    // The copy marks where this step's span begins. The next span begins where this one ends, so
    // they meet without gap or overlap.
    const Running before = state;
    const Neighbours clips = NeighboursOf(state, figure);
    state.Length = LengthOf(clips);
    state.Seconds += seconds * state.Row->Speed;
    state.Time += seconds * state.Row->Speed / state.Length;
    if (!due) return;
    if (clips.First) Collect(*clips.First, before, state, weight * (1 - clips.Share), *due);
    if (clips.Second && clips.Share > 0) Collect(*clips.Second, before, state, weight * clips.Share, *due);
}

void LayerPlayer::Collect(const Clip& clip, const Running& before, const Running& now, float weight,
                          std::vector<Due>& due) {
    clip.ForEventsBetween(before.TimeOf(clip), now.TimeOf(clip), [&](const Clip::Moment& moment) {
        // This points into the clip's own events, so it holds only while the clip lives and gets
        // no further ones.
        due.push_back({&moment, weight});
    });
}

LayerPlayer::Cover LayerPlayer::Show(const Running& state, const Animator& figure) {
    const auto [first, second, share] = NeighboursOf(state, figure);
    if (!first) return {};
    const auto pose = [&](const Clip& clip) { return clip.Sample(state.TimeOf(clip) * clip.Length, figure); };
    Cover cover{pose(*first), 1};
    if (second && share > 0) Blend(cover.Pose, pose(*second), share);
    return cover;
}

LayerPlayer::Cover LayerPlayer::Show(const Animator& figure) const {
    Cover seen = _fromStill ? _still : Show(_now, figure);
    if (!_coming.Row) return seen;
    const Cover coming = Show(_coming, figure);
    // Each side counts by what it covers. A quarter of the way from an empty state to a full one,
    // share is 0.25 and the blend is 1: the new pose shows unmixed, over a quarter of what lies
    // below.
    const float faded = Faded(), share = seen.Share * (1 - faded) + coming.Share * faded;
    if (share > 0) Blend(seen.Pose, coming.Pose, coming.Share * faded / share);
    seen.Share = share;
    return seen;
}

}  // namespace engine
