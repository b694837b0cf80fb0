#pragma once
#include "engine/physics/Collider.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "game/Game.h"

namespace game {

class TavroSkyControl;

/// A layer of clouds painted on a mesh around the camera.
struct CloudInstance {
    Ref<MeshRenderer> CloudMesh;  ///< None: there is no such layer.
    bool UpdateSunDir = true;     ///< Its clouds are bright around the sun.
    bool UpdateOffset = true;     ///< They stay where they are when the camera moves.
    bool LightningSupport = true;
    float OffsetScale = 0.001f;                            ///< Pictures of clouds per metre.
    float TopCloudCoverage = 0, HorizonCloudCoverage = 0;  ///< How much of the sky they cover; 2: all of it.
    float CoverageWeight = 1;                              ///< How much they close when it rains.

    void SetOverallCoverage(float coverage);
    Transform* CloudTransform() const { return CloudMesh ? CloudMesh->Object() : nullptr; }

private:
    friend class TavroCloudControl;
    struct Look {
        Color LightColor, DarkColor;
        float LightIntensity, Rain, Multiplier;
        Vec3 Eye, ToLight;
    };
    void Initialize();
    void SetLightning(bool on);
    void UpdateProperties(const Look& look);

    Ref<MeshCollider> _collider;
};

/// Keeps the two layers of clouds around the camera, and colours them as the sky is.
class TavroCloudControl : public Component {
public:
    Ref<TavroSkyControl> Sky;
    Ref<Light> DirectionalLight;
    CloudInstance SkyClouds;         ///< Always above the camera,
    CloudInstance AtmosphereClouds;  ///< and those that it rises through.
    float CloudMaxHeight = 200;      ///< Metres; the clouds don't follow the camera beyond,
    float CloudBlendMargin = 100;    ///< and slow down so many before.

private:
    void OnStarted() override;
    void OnLateFrame() override;
    void SetLightning(bool on);
    float HeightFor(float cameraHeight) const;
};

}  // namespace game
