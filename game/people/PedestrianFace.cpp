/*
 * Drives the blend shapes of a face: the mouth by the loudness of its sound, the lids by a timer
 * and three feelings by CurrentExpression. LateUpdateMe gathers time until a step is due; Advance
 * then changes the values in the state, and WriteAll passes them to Write, through which every
 * weight reaches the mesh. OnCreated must come first, as it looks the shapes up. A shape that the
 * mesh lacks has index -1 and is skipped.
 */
#include "game/people/PedestrianFace.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <cmath>

namespace game {

constexpr float Full = 100;                                            // weight of a shape
constexpr float Closes = 0.055f, StaysClosed = 0.025f, Opens = 0.11f;  // seconds of a blink
constexpr Vec2 BetweenBlinks{2, 3.5f};                                 // seconds

void PedestrianFace::OnCreated() {
    _head = Object()->Get<SkinnedMeshRenderer>();
    _animator = Object()->InParents<Animator>();
    if (!source) source = Object()->Get<AudioSource>();
    State& state = *_state;
    state.Mouth = ShapeOf(mouthIndex);
    state.Blink = ShapeOf(blinkIndex);
    // The order must follow FaceExpression, whose values 1, 2 and 3 belong to the places 0, 1 and
    // 2. The feeling chosen at the start is at full weight at once, without easing.
    const int feelings[] = {fearIndex, smileIndex, angryIndex};
    for (int i = 0; i < Feelings; ++i) {
        state.Feeling[i] = ShapeOf(feelings[i]);
        state.Weight[i] = UseExpression && int(CurrentExpression) == i + 1 ? Full : 0;
        Write(state.Feeling[i], state.Weight[i], true);
    }
    state.Blinked = UseBlink;
    ResetBlink();
}

void PedestrianFace::OnEnabled() {
    State& state = *_state;
    // The floor of 5 keeps a rate of zero from dividing by zero; a rate of 20 starts the timer
    // somewhere between 0 and 0.05 seconds.
    state.Timer = Random::Range(0.f, 1 / std::max(updatesPerSecond, 5.f));  // not all faces in the same frame
    state.BlinkPause = Random::Range(BetweenBlinks);
    state.Blinked = UseBlink;
    state.Open = 0;
    Write(state.Mouth, 0, true);
    ResetBlink();
}

// Only the wish changes here; EaseExpression carries it out over the next second.
void PedestrianFace::SwitchExpression(FaceExpression expression) { CurrentExpression = expression; }

/// What the mesh doesn't have stays alone.
PedestrianFace::Shape PedestrianFace::ShapeOf(int index) const {
    const bool isThere = _head && _head->Mesh && index >= 0 && index < int(_head->Mesh->Data().BlendShapes.size());
    return {isThere ? index : -1};
}

void PedestrianFace::LateUpdateMe() {
    constexpr float LongestStep = 0.25f;
    if (!_head || !_head->Mesh) return;
    State& state = *_state;
    state.Timer += Time::Delta();
    const bool isAnimated = reapplyWhenAnimated && _animator && _animator->IsEnabled();
    const bool isDue = state.Timer >= 1 / std::max(updatesPerSecond, 5.f);
    if (!isDue && !isAnimated) return;
    if (skipWhenNotVisible && !_head->WasSeen()) {
        // Time out of sight is dropped, so the face goes on where it stopped instead of catching
        // up.
        if (isDue) state.Timer = 0;
        return;
    }
    // The timer is emptied as it is read. After a long frame the step is cut to 0.25 seconds, so
    // nothing jumps too far.
    if (isDue) Advance(std::min(std::exchange(state.Timer, 0.f), LongestStep));
    // With a running animator all weights are written each frame, due or not. Write compares only
    // with what it wrote itself and wouldn't notice that somebody else had changed them.
    WriteAll(isAnimated);
}

void PedestrianFace::Advance(float seconds) {
    State& state = *_state;
    EaseExpression(seconds);
    if (UseBlink && state.Blink.Index >= 0)
        AdvanceBlink(seconds);
    else if (state.Blinked && state.Closed > 0)
        ResetBlink();
    if (state.Mouth.Index >= 0) AdvanceMouth(seconds);
    state.Blinked = UseBlink;
}

void PedestrianFace::EaseExpression(float seconds) {
    const FaceExpression shown = UseExpression ? CurrentExpression : FaceExpression::Neutral;
    for (int i = 0; i < Feelings; ++i) {
        float& weight = _state->Weight[i];
        // A whole change takes one second, and the old feeling fades while the new one grows:
        // after 0.25 seconds they stand at 75 and 25.
        weight = MoveTowards(weight, int(shown) == i + 1 ? Full : 0, Full * seconds);
    }
}

void PedestrianFace::AdvanceBlink(float seconds) {
    State& state = *_state;
    // A negative BlinkTime means between two blinks. When the pause runs out this step only sets
    // the blink to its start, and the lids move from the next one on.
    if (state.BlinkTime < 0) {
        state.BlinkPause -= seconds;
        if (state.BlinkPause > 0) return;
        state.BlinkTime = state.Closed = 0;
        return;
    }
    state.BlinkTime += seconds;
    constexpr float Opening = Closes + StaysClosed, Over = Opening + Opens;
    if (state.BlinkTime < Closes) {
        state.Closed = state.BlinkTime / Closes;
    } else if (state.BlinkTime < Over) {
        // Between 0.055 and 0.08 seconds the maximum is 0 and the eye stays shut. At 0.135 it is
        // 0.055 / 0.11, so the eye is half open, and at 0.19 the blink is over.
        state.Closed = 1 - std::max(0.f, state.BlinkTime - Opening) / Opens;
    } else {
        state.Closed = 0;
        state.BlinkTime = -1;
        state.BlinkPause = Random::Range(BetweenBlinks);
    }
}

void PedestrianFace::ResetBlink() {
    _state->Closed = 0;
    _state->BlinkTime = -1;
    Write(_state->Blink, 0, true);
}

void PedestrianFace::AdvanceMouth(float seconds) {
    constexpr float Shut = 0.001f;
    float& open = _state->Open;
    const float loudness = Loudness();
    // The exponential makes the speed independent of the step: two steps of 0.05 seconds bring the
    // mouth as far as one of 0.1. With a smoothing of zero or less it doesn't move.
    open = Lerp(open, loudness, 1 - std::exp(-std::max(smoothing, 0.f) * seconds));
    // Easing alone would only come ever nearer to zero, so the last bit is cut off.
    if (loudness == 0 && open < Shut) open = 0;
}

/// Of what he says at this moment, 0..1.
float PedestrianFace::Loudness() const {
    constexpr int Window = 16;  // samples
    if (!source || !source->IsPlaying()) return 0;
    const std::shared_ptr<SoundClip> clip = source->Clip();
    if (!clip || !clip->IsLoaded()) return 0;
    const int channels = clip->Channels();
    std::array<float, Window * 2> values{};
    clip->Read(std::span(values).first(size_t(Window * std::min(channels, 2))),
               size_t(source->ClipTime() * float(clip->Frequency())));
    float energy = 0;
    for (int i = 0; i < Window; ++i) energy += values[size_t(i * channels)] * values[size_t(i * channels)];
    // The root of the mean square, scaled and capped: samples of 0.25 throughout with a
    // sensitivity of 2 give 0.5.
    return std::min(1.f, std::sqrt(energy / Window) * sensitivity);
}

void PedestrianFace::WriteAll(bool force) {
    State& state = *_state;
    Write(state.Mouth, state.Open * Full, force);
    for (int i = 0; i < Feelings; ++i) Write(state.Feeling[i], state.Weight[i], force);
    Write(state.Blink, state.Closed * Full, force);
}

void PedestrianFace::Write(Shape& shape, float value, bool force) {
    if (shape.Index < 0) return;
    value = std::clamp(value, 0.f, Full);
    const bool isEnd = value == 0 || value == Full;
    const float change = std::fabs(value - shape.Written);
    // Small changes are saved up, as the comparison is with the last value written and not the
    // last one asked for. The ends 0 and 100 ignore the threshold, or a shape could stop just
    // short of closed or full.
    if (!force && (change < 1e-4f || (!isEnd && change < blendShapeUpdateThreshold))) return;
    _head->SetBlendWeight(shape.Index, value);
    shape.Written = value;
}

}  // namespace game
