/*
 * Applies a fixed lighting asset to the environment, the sun and its flare, and pushes wetness,
 * snow and window glow into lists of materials. LoadLighting runs once at creation with the
 * default asset and can be called again with another. Puddles and snow share the same materials,
 * so each update reads the strength the other one stored. The material lists are used without a
 * check for empty entries, so they must hold none.
 */
#include "game/sky/CityLighting.h"

#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/platform/Clock.h"
#include "engine/render/Environment.h"
#include "game/foundation/tables/ShaderIds.h"

namespace game {

namespace {

const KeywordId Wet("WET"), Snowy("SNOW");
const PropertyId MiscMap("MiscMap"), PuddleReflection("PuddleReflection"), Puddles("Puddles"),
    SnowIntensity("SnowIntensity"), NightEmission("NightEmission");
constexpr float Noticeable = 0.01f;

}  // namespace

void CityLighting::OnCreated() { LoadLighting(DefaultLighting); }

void CityLighting::LoadLighting(const std::shared_ptr<CustomLighting>& lighting) {
    // No asset: the scene keeps the light it has.
    if (!lighting) return;
    CurrentLighting = lighting;
    Environment& air = Environment::Current;
    air.Ambient = Environment::AmbientKind::Flat;
    air.AmbientSky = lighting->AmbientColor;
    air.Sky = lighting->Skybox;
    if (DirectionalLight) {
        DirectionalLight->Color = lighting->SunColor;
        DirectionalLight->Intensity = lighting->SunIntensity;
        DirectionalLight->Object()->SetEulerAngles(lighting->SunRotation);
    }
    if (LensFlare) {
        LensFlare->SetEnabled(bool(lighting->Flare));
        LensFlare->Flare = lighting->Flare;
        LensFlare->Object()->SetLocalEulerAngles(lighting->FlareOffset);
        LensFlare->Color = lighting->FlareColor;
        LensFlare->Brightness = lighting->FlareBrightness;
    }
    // Only stored here. Materials and halos change when UpdateNightEmission is called.
    CurrentNightEmission = lighting->NightWindowEmission;
    CurrentLightsOn = !lighting->Lights;
}

void CityLighting::UpdateSceneOptions(bool high) {
    // A negative index becomes huge as size_t and fails the same comparison as one past the end,
    // so such slots are skipped.
    for (const SpecificMeshMat& water : WaterMesh)
        if (water.renderer && size_t(water.materialIndex) < water.renderer->Materials.size())
            water.renderer->Materials[size_t(water.materialIndex)] = high ? Water_High : Water_Low;
}

void CityLighting::UpdatePuddle(float intensity, float size) {
    // The middle component is left alone, so what content put there is sent along with the new
    // strength and size.
    PuddleProperties.x = intensity;
    PuddleProperties.z = size;
    for (const std::shared_ptr<Material>& material : MiscsMaterials) {
        // Set from the stored snow, so that a change of puddles leaves both keywords in agreement
        // with both strengths.
        material->SetKeyword(Snowy, CurrentSnowIntensity > Noticeable);
        material->SetKeyword(Wet, intensity > Noticeable);
        material->Set(MiscMap, MiscsMap);
        material->Set(PuddleReflection, PuddleRef);
        material->Set(Puddles, PuddleProperties);
    }
}

void CityLighting::UpdateSnow(float intensity) {
    CurrentSnowIntensity = intensity;
    for (const std::shared_ptr<Material>& material : MiscsMaterials) {
        material->SetKeyword(Wet, PuddleProperties.x > Noticeable);
        material->SetKeyword(Snowy, intensity > Noticeable);
        material->Set(MiscMap, MiscsMap);
        material->Set(SnowIntensity, intensity);
    }
}

void CityLighting::UpdateNightEmission() {
    constexpr float Glowing = 0.1f;
    for (const std::shared_ptr<Material>& material : NightEmissionMaterials)
        material->Set(NightEmission, CurrentNightEmission);
    for (const Ref<SceneObject>& halo : Halo)
        if (halo) halo->SetActive(CurrentNightEmission > Glowing);
}

bool CityLighting::ToggleLights(bool current) {
    if (!current) CurrentLightsOn = !CurrentLightsOn;
    return CurrentLightsOn;
}

void CityLighting::FadeMiscs(bool show) {
    // Fade reads the first material, so an empty list must not start it.
    if (!Miscs.empty()) StartRoutine(_fade, Fade(show));
}

Routine CityLighting::Fade(bool show) {
    constexpr float Seconds = 0.35f;
    // The first material's opacity is the start for the whole list; others that differ jump to it
    // on the first pass.
    const float start = Miscs.front()->GetColor(ShaderIds::_Color).a;
    for (float t = 0;; t += Time::Delta() / Seconds) {
        for (const std::shared_ptr<Material>& material : Miscs)
            material->Set(ShaderIds::_Color,
                          material->GetColor(ShaderIds::_Color).WithAlpha(Lerp(start, show ? 1 : 0, t)));
        // Checked after the write, so the pass on which t reaches 1 still sets the colours. At
        // 0.035 seconds a frame t grows by 0.1.
        if (t >= 1) co_return;
        co_await NextFrame();
    }
}

int CityLighting::DayBand() {
    const int hour = Clock::Now().In(Zone::Local).Hour;
    // Whole hours count: 15:59 is still 0, 16:00 gives 1, and 19:00 to 2:59 gives 2.
    if (hour >= 6 && hour <= 15) return 0;
    return (hour >= 3 && hour <= 5) || (hour >= 16 && hour <= 18) ? 1 : 2;
}

}  // namespace game
