#pragma once
#include "engine/audio/AudioListener.h"
#include "game/Game.h"

namespace game {

/// The page of options for sound.
class GO_AudioSettings {
public:
    static float SavedMasterVolume() { return 1; }  ///< 0..1; full until the player has changed it.
    static void RestoreMasterAudio() { engine::AudioListener::Volume.Master = SavedMasterVolume(); }
};

}  // namespace game
