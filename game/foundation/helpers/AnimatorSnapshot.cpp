/*
 * Copies an animator's speed, root motion, layers and parameters into plain values and writes them
 * back to an animator. Layers and parameters are matched by index alone, so both graphs need the
 * same order.
 */
#include "game/foundation/helpers/AnimatorSnapshot.h"

#include <cmath>

namespace game {

AnimatorSnapshot AnimatorSnapshot::Capture(const Animator& animator) {
    AnimatorSnapshot taken{.speed = animator.Speed, .applyRootMotion = animator.ApplyRootMotion};
    if (!animator.Graph) return taken;
    for (int layer = 0; layer < int(animator.Graph->Layers.size()); ++layer) {
        const StateInfo& next = animator.Next(layer);
        // A layer in the middle of a fade is stored as if it had arrived in the next state; the
        // fade itself is lost.
        const StateInfo& state = next.Name ? next : animator.Current(layer);
        // A loop at 2.3 is stored as 0.3, while a state that doesn't loop stays at its end: 1.4
        // becomes 1.
        const float time = state.Loops ? state.Time - std::trunc(state.Time) : state.Time;
        taken.layers.push_back({state.Row, Clamp01(time), animator.LayerWeight(layer)});
    }
    for (const Parameter& parameter : animator.Graph->Parameters)
        taken.parameters.push_back(animator.Get(parameter.Name));
    return taken;
}

void AnimatorSnapshot::Apply(Animator& animator) const {
    animator.Speed = speed;
    animator.ApplyRootMotion = applyRootMotion;
    if (!animator.Graph) return;
    const std::vector<Parameter>& table = animator.Graph->Parameters;
    for (size_t i = 0; i < std::min(table.size(), parameters.size()); ++i) animator.Set(table[i].Name, parameters[i]);
    for (size_t i = 0; i < std::min(animator.Graph->Layers.size(), layers.size()); ++i) {
        animator.SetLayerWeight(int(i), layers[i].weight);
        // Without a stored state the layer gets its weight only.
        if (layers[i].hash) animator.Play(layers[i].hash, int(i), {.Lengths = layers[i].normTime});
    }
    animator.Advance(0);
}

}  // namespace game
