#include "game/foundation/sound/AudioInstanceLifetime.h"

#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"

namespace game {

constexpr float Patience = 5;  // seconds; without a sound there is nothing to wait for

void AudioInstanceLifetime::OnFrame() {
    const bool isPlaying = source && source->IsPlaying();
    hasStarted |= isPlaying;
    _silence = isPlaying ? 0 : _silence + Time::UnscaledDelta();
    if (!isPlaying && (hasStarted || _silence > Patience)) Destroy(Object());
}

}  // namespace game
