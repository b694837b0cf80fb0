#pragma once
#include "game/Game.h"

namespace game::TAVROTools {

/// The speed of the game for scenes without a `TavroTimeManager`.
class GameTimeScale {
public:
    static bool Paused() { return _paused; }
    static void SetPaused(bool paused);
    static float Scale() { return _scale; }
    static void SetScale(float scale);
    static void ResetScale() { SetScale(1); }

private:
    static void Apply();

    static inline float _scale = 1;
    static inline bool _paused = false;
};

}  // namespace game::TAVROTools
