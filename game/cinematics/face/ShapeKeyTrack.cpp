/*
 * Averages the clips that are on and hands the result to the bound mediator as an override,
 * blended by their total weight.
 */
#include "game/cinematics/face/ShapeKeyTrack.h"

namespace game {

void ShapeKeyMixerBehaviour::Release() {
    if (_mediator) _mediator->ClearTimelineOverride();
}

void ShapeKeyMixerBehaviour::Frame(const TrackFrame& frame, std::span<ClipInput<ShapeKeyClip>> clips) {
    const Ref<ShapeKeyAnimatorMediator> bound = frame.As<ShapeKeyAnimatorMediator>();
    if (bound != _mediator) {
        // The old face must be let go before the binding changes, or it would keep its last
        // override.
        Release();
        _mediator = bound;
    }
    if (!_mediator || _mediator->shapeKeys.empty()) return;

    ShapeKeyAnimatorMediator::WeightArray mean{};
    float total = 0;
    for (ClipInput<ShapeKeyClip>& input : clips) {
        if (input.Weight <= 0) continue;
        // The exchange takes the request back, so one start resets once.
        if (std::exchange(input.Clip.ResetRequested, false)) _mediator->ResetWeights();
        total += input.Weight;
        for (size_t i = 0; i < mean.size(); ++i) mean[i] += input.Weight * input.Clip.Weights[i];
    }
    if (total <= 1e-4f) {
        Release();
        return;
    }
    // Two clips at weight 0.3 with values 1 and 0 give a mean of 0.5, shown with a blend of 0.6.
    for (float& weight : mean) weight /= total;
    _mediator->SetTimelineOverride(std::span(mean).first(size_t(_mediator->Count())), total);
}

}  // namespace game
