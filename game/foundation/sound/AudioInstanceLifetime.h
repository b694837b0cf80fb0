#pragma once
#include "engine/audio/AudioSource.h"
#include "game/Game.h"

namespace game {

/// Removes its object once the sound on it is over, also while the game is paused.
class AudioInstanceLifetime : public Component {
public:
    Ref<AudioSource> source;
    bool hasStarted = false;

private:
    void OnFrame() override;

    float _silence = 0;  // real seconds without a beginning
};

}  // namespace game
