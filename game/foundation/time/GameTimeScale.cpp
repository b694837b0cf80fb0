/*
 * Keeps pause and scale apart and writes both to `Time::Scale`, so a scale set during a pause
 * takes hold when it ends.
 */
#include "game/foundation/time/GameTimeScale.h"

#include "engine/core/Time.h"

#include <algorithm>

namespace game::TAVROTools {

void GameTimeScale::SetPaused(bool paused) {
    if (_paused == paused) return;
    _paused = paused;
    Apply();
}

void GameTimeScale::SetScale(float scale) {
    _scale = scale;
    if (!_paused) Apply();
}

void GameTimeScale::Apply() { Time::Scale = _paused ? 0 : std::max(_scale, 0.f); }

}  // namespace game::TAVROTools
