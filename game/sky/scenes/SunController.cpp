/*
 * Sets the light to 1 less the clouds' share at SunPoint, which something else, such as
 * CloudsController, has to write into the same material.
 */
#include "game/sky/scenes/SunController.h"

#include "engine/scene/SceneObject.h"

namespace game {

void SunController::OnFrame() {
    const Ref<Light> light = Object()->Get<Light>();
    if (!cloudsmat || !Clouds || !light) return;
    const Vec2 point(cloudsmat->GetVector(CloudDome::SunPoint));
    CloudDome dome;
    dome.Read(*cloudsmat);
    const float thick = Clamp01(dome.CloudThickness * (Clouds->At(point).r - (1 - dome.CoverAt(point))));
    light->Intensity = 1 - shadowFactor * thick;
}

}  // namespace game
