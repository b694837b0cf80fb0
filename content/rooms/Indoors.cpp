#include "content/rooms/Indoors.h"

#include "engine/physics/Collider.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scene.h"
#include "game/session/GameManager.h"
#include "game/sky/TavroSkyStaticPreset.h"

namespace content::laboratory {

using namespace engine;

static Mood Between(const Mood& a, const Mood& b, float share) {
    return {Lerp(a.Above, b.Above, share), Lerp(a.Around, b.Around, share), Lerp(a.Strength, b.Strength, share)};
}

Indoors::Indoors() : Lighting(std::make_shared<game::TavroSkyStaticPreset>()) {
    Lighting->Hour = 12;
    Lighting->OverrideLighting = true;
}

void Indoors::OnDisabled() {
    if (!Scene::Leaving()) ShadeFrom(true);
}

void Indoors::ShadeFrom(bool building) {
    const Ref<SceneObject> place = Scene::Find("places/laboratory");
    if (!place) return;
    for (const Ref<MeshRenderer>& part : place->InChildren<MeshRenderer>(true))
        part->CastShadows = building ? Shadows::On : Shadows::Off;
    for (const Ref<MeshCollider>& solid : place->InChildren<MeshCollider>(true)) solid->SetEnabled(building);
    Light::RenewShadows();
}

void Indoors::Brighten(const Mood& mood, float share) {
    _brighter = mood;
    _share = share;
}

void Indoors::GoOut() {
    ShadeFrom(true);
    Lighting->OverrideLighting = false;
}

void Indoors::OnFrame() {
    constexpr float Fades = 6;  // metres about each door
    const float at = Object()->ToLocal(game::GameManager::Instance()->VyrnPosition()).z;
    Mood mood = Moods.front();
    for (size_t i = 0; i < Doors.size(); ++i)
        mood = Between(mood, Moods[i + 1], Clamp01((at - Doors[i]) / Fades + 0.5f));
    mood = Between(mood, _brighter, _share);
    Lighting->SunColor = mood.Above;
    Lighting->AmbientColor = mood.Around;
    Lighting->SunIntensity = mood.Strength;
}

}  // namespace content::laboratory
