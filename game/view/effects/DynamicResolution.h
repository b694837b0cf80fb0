#pragma once
#include "engine/core/Fresh.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// Draws a smaller picture while the graphics card needs too long for a frame, and a larger one again once it has had
/// time to spare for a while. One in the scene works for all. Without a card the whole frame's time counts; where
/// nobody can tell that either, it rests.
class DynamicResolution : public Component {
public:
    static inline float SmallestScale = 0.5f;  ///< Of the picture that the options ask for.

    static void Enable() { _enabled = true; }
    static void Disable();
    static bool IsSupportedOnPlatform();  ///< Someone can tell.
    static bool IsEnabled() { return _enabled && IsSupportedOnPlatform(); }

    static float GetTargetFramerate() { return _targetFramerate; }
    static void SetTargetFramerate(float framesPerSecond);

    static float ScaleFactor() { return _scaleFactor; }  ///< 1: the whole picture, 0: the smallest.
    void Follow(float gpuTime);                          ///< What a frame of so many milliseconds makes of it.

private:
    void OnFrame() override;
    void OnDestroyed() override;
    static void SetFactor(float factor);

    static inline bool _enabled = true;
    static inline float _targetFramerate = 60, _scaleFactor = 1;

    Fresh<float> _lastTime{0.f};
    Fresh<int> _headroomCounter{0};
};

}  // namespace game
