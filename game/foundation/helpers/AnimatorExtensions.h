#pragma once
#include "engine/animation/Animator.h"
#include "game/Game.h"

namespace game {

/// Eases what an animator is told, and reads how far its layers are through a change of states.
namespace AnimatorExtensions {

void SetFloatMoveTowards(Animator& animator, Name parameter, float target, float step);
void SetFloatLerp(Animator& animator, Name parameter, float target, float factor);
void SetLayerWeightMoveTowards(Animator& animator, int layer, float target, float step);
void SetLayerWeightLerp(Animator& animator, int layer, float target, float factor);

/// 0..1 over a cross-fade and the state that it leads to.
float GetNormalizedTimeIncludingCrossfade(const Animator& animator, int layer);
/// The same where the cross-fade takes up the first `share`, whatever its length.
float GetNormalizedTimeIncludingTransition(const Animator& animator, int layer, float share);
/// Of one state only: 1 once the layer is in another one.
float GetNormalizedTimeIncludingTransition(const Animator& animator, Name state, int layer, float share);

}  // namespace AnimatorExtensions

using namespace AnimatorExtensions;

}  // namespace game
