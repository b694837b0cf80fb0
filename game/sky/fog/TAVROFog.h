#pragma once
#include "engine/core/RefSet.h"
#include "engine/render/Light.h"
#include "game/sky/fog/TavroFogPreset.h"

namespace engine {
class Camera;
}

namespace game {

class TAVROFogZone;

/// The air of the scene: mixes the fog of the hour, of rain, of the zones around the camera and of space, and gives it
/// to everything that is drawn. Each surface lays the fog on by itself, which costs less than a veil over the picture.
class TAVROFog : public Component {
public:
    Ref<Camera> mainCamera;      ///< None: the main one.
    Ref<Light> mainDirectional;  ///< Where the fog shines; may stand below the horizon. None: straight above.
    std::shared_ptr<TavroFogPreset> preset;
    std::shared_ptr<TavroFogPreset> overridePreset;  ///< In place of the first one.
    std::shared_ptr<TavroFogPreset> spacePreset;
    float spaceWeight = 0;         ///< How much of that one there is, 0..1.
    float globalFogIntensity = 1;  ///< Factor for how thick it is.

    /// Moves begin and end of the fog, in metres, by `blend` 0..1. An override preset ignores it.
    void SetOverrideFogDistance(float fogStart, float fogEnd, float blend) {
        _overrideFogDistance = {fogStart, fogEnd, blend};
    }

    static inline std::vector<Ref<TAVROFogZone>> activeZones;
    static void RegisterZone(const Ref<TAVROFogZone>& zone);
    static void UnregisterZone(const Ref<TAVROFogZone>& zone);

    FOGPreset ComputeEffectivePreset(Vec3 cameraPosition) const;  ///< Needs a preset.

private:
    void OnLateFrame() override;
    void Apply(const FOGPreset& fog) const;

    Vec3 _overrideFogDistance{0};
};

}  // namespace game
