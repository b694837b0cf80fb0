#pragma once
#include "engine/render/LensFlare.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/OnlyOne.h"
#include "game/sky/CustomLighting.h"

namespace game {

class DepthFog;

/// Gives the scene a fixed light when it begins, and can wet it, cover it with snow, or light its windows.
/// One scene has this or a sky that moves, or the two would fight over the sun.
class CityLighting : public Component, public OnlyOne<CityLighting> {
public:
    std::shared_ptr<CustomLighting> DefaultLighting, CurrentLighting;
    Ref<Light> DirectionalLight;
    Ref<engine::LensFlare> LensFlare;

    std::vector<std::shared_ptr<Material>> NightEmissionMaterials;
    std::vector<Ref<SceneObject>> Halo;  ///< Only shown while these glow.
    float CurrentNightEmission = 0;
    float CurrentSnowIntensity = 0;
    bool CurrentLightsOn = false;

    std::vector<std::shared_ptr<Material>> Trees, Miscs;
    std::shared_ptr<const Texture> MiscsMap, PuddleRef;  ///< Where puddles lie, and what they mirror.
    std::vector<std::shared_ptr<Material>> MiscsMaterials;
    Vec3 PuddleProperties{0};  ///< Strength, what is mirrored from above, size.
    Ref<game::DepthFog> DepthFog;

    /// Slots of renderers that show water.
    struct SpecificMeshMat {
        Ref<MeshRenderer> renderer;
        int materialIndex = 0;
    };
    std::vector<SpecificMeshMat> WaterMesh;
    std::shared_ptr<Material> Water_High, Water_Low;

    void LoadLighting(const std::shared_ptr<CustomLighting>& lighting);
    void UpdateSceneOptions(bool high);
    void UpdatePuddle(float intensity, float size);
    void UpdateSnow(float intensity);
    void UpdateNightEmission();
    bool ToggleLights(bool current);  ///< Asked for the current state it changes nothing.
    void FadeMiscs(bool show);        ///< Within a third of a second.
    static int DayBand();             ///< By the clock on the wall: 0 day, 1 dawn and dusk, 2 night.

private:
    void OnCreated() override;
    Routine Fade(bool show);

    RoutineHandle _fade;
};

}  // namespace game
