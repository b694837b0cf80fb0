/*
 * Puts a clip's preset on the sky when it starts and takes it off when it stops; a scene without a
 * sky only gets a warning.
 */
#include "game/cinematics/tracks/LightingTracks.h"

#include "engine/core/Log.h"
#include "game/sky/TavroSkyControl.h"

namespace game {

static void SetSky(const std::shared_ptr<TavroSkyStaticPreset>& preset) {
    if (const Ref<TavroSkyControl> sky = TavroSkyControl::Instance())
        sky->staticPreset = preset;
    else
        Log::Warning("a sequence sets the light of a scene without a sky");
}

void LightingPresetClip::Started() const {
    if (preset) SetSky(preset);
}
void LightingPresetClip::Stopped() const { SetSky(nullptr); }

}  // namespace game
