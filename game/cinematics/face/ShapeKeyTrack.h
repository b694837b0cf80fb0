#pragma once
#include "engine/timeline/Track.h"
#include "game/cinematics/face/ShapeKeyAnimatorMediator.h"

namespace game {

/// An expression in a sequence: weights of the bound `ShapeKeyAnimatorMediator`.
struct ShapeKeyClip {
    bool ResetAllKeysOnStart = false;  ///< What the animation wanted until then is forgotten.
    ShapeKeyAnimatorMediator::WeightArray Weights{};

    bool ResetRequested = false;
    void Started() { ResetRequested = ResetAllKeysOnStart; }
};

/// Shows the mean of all expressions that are on; one that fades in replaces that much of the animation.
class ShapeKeyMixerBehaviour {
public:
    void Frame(const TrackFrame& frame, std::span<ClipInput<ShapeKeyClip>> clips);
    void Paused() { Release(); }
    void Stopped() { Release(); }
    void Destroyed() { Release(); }

private:
    void Release();
    Ref<ShapeKeyAnimatorMediator> _mediator;
};

/// Rows of expressions:  ShapeKeyTrack("face", hero, {{1, 2.5, {.Weights = {0, 0.8f}}, {.EaseIn = 0.2}}})
using ShapeKeyTrack = TrackOf<ShapeKeyClip, ShapeKeyMixerBehaviour>;

}  // namespace game
