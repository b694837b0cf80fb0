#pragma once
#include "engine/physics/Collider.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "game/sky/scenes/CloudDome.h"

namespace game {

/// Drives clouds over a dome around the camera, and dims the sun where they cover it. Its object has the dome's
/// renderer and mesh collider.
class CloudsController : public Component {
public:
    Ref<Light> sun;
    std::shared_ptr<const CloudPicture> Clouds;  ///< What the material shows.
    bool CloudsDimSunlight = true;
    float shadowFactor = 0.5f;      ///< How much they take from the sun.
    Vec2 WindSpeed{0.001f, 0};      ///< Pictures per second.
    bool UpdateFromShader = false;  ///< Something else changes the material.

    void SetClouds(float value);         ///< How much they cover straight above,
    void SetCloudsHorizon(float value);  ///< and at the horizon.
    void SetThickness(float value);
    void SetLightColor(Color color);
    void SetDarkColor(Color color);
    void SetFogColor(Color color);
    void SetFogIntensity(float value);
    void SetFadeOut(float value);

private:
    void OnCreated() override;
    void OnLateFrame() override;
    void ReadMaterial();
    float ShadowAt(Vec2 uv) const;

    std::shared_ptr<Material> _material;
    Ref<MeshCollider> _collider;
    CloudDome _dome;
    Vec4 _offset{0};
    Vec2 _tiling{1};
    float _speed = 0, _fullIntensity = 1;
    double _begin = 0;
};

}  // namespace game
