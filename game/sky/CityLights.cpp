/*
 * Switches everything that differs between day and night in one call, and gives the shaders the
 * street light map at creation. SetLights stores the state first, then goes through lamps, fog,
 * vehicles, windows, the shader keyword, ambience and listed objects. It visits all vehicle
 * visuals in the scene, so it is meant for changes and not for each frame.
 */
#include "game/sky/CityLights.h"

#include "engine/core/Log.h"
#include "engine/scene/Scene.h"
#include "game/city/drawing/CityRenderers.h"
#include "game/city/drawing/StaticGenericRenderer.h"
#include "game/foundation/tables/ShaderIds.h"
#include "game/people/CityAmbience.h"
#include "game/session/catalogue/VyrnResource.h"
#include "game/sky/fog/DepthFog.h"
#include "game/traffic/GenericVehicleVisual.h"

namespace game {

void CityLights::OnCreated() { ApplyLightmapSettings(); }

void CityLights::ApplyLightmapSettings() {
    const Ref<VyrnResource> data = VyrnResource::Data();
    if (!data || !data->Lightmap) return;
    static const PropertyId map("GroundMap"), area("GroundMapArea");
    Shader::Globals().Set(map, data->Lightmap);
    Shader::Globals().Set(area, Vec3(data->LightmapOffset, data->LightmapSize));
}

void CityLights::SetLights(bool value) {
    LightStatus = value;
    // Looked up at the first call that finds the city's renderers, then kept.
    if (!LightPoleRenderer && CityRenderers::Instance())
        LightPoleRenderer = CityRenderers::Instance()->GetStaticRenderer(StaticRendererType::Pole);
    if (LightPoleRenderer) {
        // Each form needs the cone material before the second part is added.
        for (StaticGenericRenderer::Form& form : LightPoleRenderer->Forms) form.material_sub = LightConeMaterial;
        LightPoleRenderer->AddRemoveSubmesh(value);
    }
    DepthFog::ApplySettings(value);
    for (const Ref<GenericVehicleVisual>& vehicle : Scene::All<GenericVehicleVisual>()) vehicle->SetLights(value);

    // Window materials are required: the keyword, the ambience and the listed objects are only
    // reached past this check.
    if (SelectorUtil::isNull(EmissionMaterial)) {
        Log::Error("no materials of lit windows on ", *this);
        return;
    }
    for (const std::shared_ptr<Material>& windows : EmissionMaterial.Assets())
        windows->Set(ShaderIds::_NightAlpha, value ? MaxWindowEmission : 0);

    static const KeywordId night("NIGHT");
    Shader::SetKeyword(night, value);
    if (CityAmbience::Instance()) CityAmbience::Instance()->SwitchNight(value);
    for (const Ref<SceneObject>& light : CustomLightObjects)
        if (light) light->SetActive(value);
}

}  // namespace game
