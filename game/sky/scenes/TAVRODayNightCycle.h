#pragma once
#include "engine/core/Curve.h"
#include "engine/core/Gradient.h"
#include "engine/render/Light.h"
#include "engine/render/Material.h"
#include "game/Game.h"

namespace game {

/// A small day and night for scenes with a plain sky of three colours. Gradients and the curve run over the day, 0..1.
class TAVRODayNightCycle : public Component {
public:
    float timeOfDay = 12;  ///< Hours.
    float timeScale = 1;   ///< Hours per second.
    Ref<Light> sunLight;
    std::shared_ptr<Material> skyboxMaterial;
    Gradient sunLightColor;
    Curve sunIntensity = Curve::Linear(0, 0, 1, 1);
    Gradient topColor, horizonColor, bottomColor, sunDiscColor;

private:
    void OnFrame() override;
};

}  // namespace game
