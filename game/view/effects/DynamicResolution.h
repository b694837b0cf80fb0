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
    /// It aims at what the player's limit or his display asks for, up to so many a second. Beyond that a weak card
    /// would give away half of its pixels for frames that few can see.
    static inline int MostFrames = 60;

    static void Enable() { _enabled = true; }
    static void Disable();
    static bool IsSupportedOnPlatform();  ///< Someone can tell.
    static bool IsEnabled() { return _enabled && IsSupportedOnPlatform(); }

    static float GetTargetFramerate() { return _targetFramerate; }
    static void SetTargetFramerate(float framesPerSecond);

    static float ScaleFactor() { return _scaleFactor; }  ///< 1: the whole picture, 0: the smallest.
    void Follow(float gpuTime);                          ///< What a frame of so many milliseconds makes of it.

private:
    void OnStarted() override;
    void OnFrame() override;
    void OnDestroyed() override;
    static void SetFactor(float factor);

    static inline bool _enabled = true;
    static inline int _asked = 60;  // frames a second, by the limit or the display
    static inline float _targetFramerate = 60, _scaleFactor = 1;

    Fresh<float> _lastTime{0.f};
    Fresh<int> _headroomCounter{0};
    Fresh<int> _framesUntilSeen{0};
};

}  // namespace game
