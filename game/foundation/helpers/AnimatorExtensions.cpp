/*
 * Moves animator parameters and layer weights a step towards a target on each call, and turns a
 * layer's cross-fade and state time into one progress value. The setters read the present value,
 * ease it and write it back, so callers repeat them and scale `step` or `factor` by time
 * themselves. The readers change nothing; they count a layer as fading while its next state has a
 * name.
 */
#include "game/foundation/helpers/AnimatorExtensions.h"

#include "engine/core/Maths.h"

#include <algorithm>
#include <cmath>

namespace game::AnimatorExtensions {

void SetFloatMoveTowards(Animator& animator, Name parameter, float target, float step) {
    animator.Set(parameter, MoveTowards(animator.Get(parameter), target, step));
}

void SetFloatLerp(Animator& animator, Name parameter, float target, float factor) {
    animator.Set(parameter, LerpUnclamped(animator.Get(parameter), target, Clamp01(factor)));
}

void SetLayerWeightMoveTowards(Animator& animator, int layer, float target, float step) {
    animator.SetLayerWeight(layer, MoveTowards(animator.LayerWeight(layer), target, step));
}

void SetLayerWeightLerp(Animator& animator, int layer, float target, float factor) {
    animator.SetLayerWeight(layer, LerpUnclamped(animator.LayerWeight(layer), target, Clamp01(factor)));
}

static bool IsFading(const Animator& animator, int layer) { return bool(animator.Next(layer).Name); }

float GetNormalizedTimeIncludingCrossfade(const Animator& animator, int layer) {
    if (!IsFading(animator, layer)) return std::fmod(animator.Current(layer).Time, 1.f);
    const FadeInfo fade = animator.Fade(layer);
    const StateInfo& next = animator.Next(layer);
    // Fade and next state are weighed by their lengths: a fade of length 0.2, half done, into a
    // state of length 0.8 still at 0 gives (0 + 0.1) / 1 = 0.1.
    return (next.Length * next.Time + fade.Length * Clamp01(fade.Share)) / (fade.Length + next.Length);
}

static float TimeBehindTransition(const StateInfo& state, float share) {
    // Squeezes the state's own time into what `share` leaves: with a share of 0.25, half of the
    // state gives 0.25 + 0.75 * 0.5 = 0.625. A looping state starts again at `share`, not at 0.
    return share + (1 - share) * (state.Loops ? std::fmod(state.Time, 1.f) : Clamp01(state.Time));
}

float GetNormalizedTimeIncludingTransition(const Animator& animator, int layer, float share) {
    if (IsFading(animator, layer)) return share * Clamp01(animator.Fade(layer).Share);
    return TimeBehindTransition(animator.Current(layer), share);
}

float GetNormalizedTimeIncludingTransition(const Animator& animator, Name state, int layer, float share) {
    // The next state is asked first. While the layer fades out of `state`, that is still the
    // current one, and its time goes on counting.
    const bool isEntering = IsFading(animator, layer) && animator.Next(layer).Name == state;
    if (isEntering) return GetNormalizedTimeIncludingTransition(animator, layer, share);
    const StateInfo& current = animator.Current(layer);
    return current.Name == state ? TimeBehindTransition(current, share) : 1;
}

}  // namespace game::AnimatorExtensions
