/*
 * Gives all shaders the numbers for the depth haze, with a base chosen by `night`. They are
 * global, so the last call counts; without resource data the former values stay.
 */
#include "game/sky/fog/DepthFog.h"

#include "engine/render/Shader.h"
#include "game/session/catalogue/VyrnResource.h"

namespace game {

void DepthFog::ApplySettings(bool night) {
    const Ref<VyrnResource> data = VyrnResource::Data();
    if (!data) return;
    static const PropertyId depthFog("DepthFog"), inverted("DepthFogInverted");
    Shader::Globals().Set(depthFog, Vec4(night ? data->DepthNightBase : data->DepthMorningBase, data->DepthFogHeight,
                                         data->DepthCameraHeightBlend));
    Shader::Globals().Set(inverted, data->DeptInvert);
}

}  // namespace game
