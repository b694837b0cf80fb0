#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

class CloudsController;

/// Lets the clouds of a dome drift between two states, now slowly, now faster.
class CloudsAnimator : public Component {
public:
    struct CloudState {
        float CloudsTop = 0, CloudsHorizon = 0, Thickness = 0;
        Color Light = White, Dark{0.5f, 0.5f, 0.5f}, FogColor = White;
        float FogIntensity = 0.01f;
        Color SceneFogColor = White;
        float FadeOut = 0.25f;
    };
    CloudState State1, State2;
    float minChangeDuration = 10, maxChangeDuration = 100;  ///< Seconds.
    Ref<CloudsController> cloudsController;

private:
    void OnStarted() override;
    void OnFrame() override;
    void BeginLeg();
    void Apply(float weight);

    float _duration = 1, _progress = 0, _start = 0, _target = 0;
};

}  // namespace game
