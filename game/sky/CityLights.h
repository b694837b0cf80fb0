#pragma once
#include "engine/scene/OnlyOne.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/assets/Holders.h"

namespace game {

class StaticGenericRenderer;

/// Switches the city between day and night: street lamps, windows, vehicles, and what else content lists.
class CityLights : public Component, public OnlyOne<CityLights> {
public:
    bool LightStatus = false;                      ///< The lights of the night are on.
    Ref<StaticGenericRenderer> LightPoleRenderer;  ///< Their second part is the light below them. None: the city's.
    std::shared_ptr<Material> LightConeMaterial;
    float MaxWindowEmission = 10;
    MaterialSelectorArray EmissionMaterial;  ///< What windows are made of.
    std::vector<Ref<SceneObject>> CustomLightObjects;

    static bool LIGHT_STATUS() { return Instance() && Instance()->LightStatus; }
    void SetLights(bool value);
    void ToggleLights() { SetLights(!LightStatus); }

    /// Gives all shaders the map of the light in the streets.
    static void ApplyLightmapSettings();

private:
    void OnCreated() override;
};

}  // namespace game
