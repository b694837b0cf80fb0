#pragma once
#include "engine/timeline/Track.h"
#include "game/sky/TavroSkyStaticPreset.h"

#include <memory>

namespace game {

/// Lamps, or any other object, that are on for as long as the clip; then they are off.
struct LightGroupClip {
    Ref<SceneObject> targetObject;

    void Started() const { Switch(true); }
    void Stopped() const { Switch(false); }

    void Switch(bool on) const {
        if (targetObject) targetObject->SetActive(on);
    }
};

/// A sky that stands still for as long as the clip. Without one it stays as it is until the end, then the hour counts
/// again.
struct LightingPresetClip {
    std::shared_ptr<TavroSkyStaticPreset> preset;

    void Started() const;
    void Stopped() const;
    void Destroyed() const { Stopped(); }
};

using LightGroupTrack = TrackOf<LightGroupClip>;
using LightingPresetTrack = TrackOf<LightingPresetClip>;

}  // namespace game
