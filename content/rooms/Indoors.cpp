/*
 * Mixes the light of a row of rooms and clears the view into the one where he is. OnFrame blends
 * the moods by how far he has come along the wing, lays the one from Brighten over them and writes
 * the result to Lighting. OnLateFrame takes the nearest door and, if it is shut while a wall is
 * open for the view, has Hide switch off the renderers beyond it. ShadeFrom takes shadows and mesh
 * colliders from the building outside, or gives them back.
 */
#include "content/rooms/Indoors.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Watched.h"
#include "engine/scene/Scene.h"
#include "game/foundation/tables/GroundMasks.h"
#include "game/session/GameManager.h"
#include "game/sky/TavroSkyStaticPreset.h"
#include "game/view/CamControl.h"

#include <algorithm>
#include <cmath>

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
    if (Scene::Leaving()) return;
    ShadeFrom(true);
    Hide(0, 0);
}

void Indoors::ShadeFrom(bool building) {
    const Ref<SceneObject> place = Scene::Find("places/laboratory");
    if (!place) return;
    for (const Ref<MeshRenderer>& part : place->InChildren<MeshRenderer>(true))
        part->CastShadows = building ? Shadows::On : Shadows::Off;
    for (const Ref<MeshCollider>& solid : place->InChildren<MeshCollider>(true)) solid->SetEnabled(building);
    Light::RenewShadows();
    if (const auto camera = game::CamControl::Instance()) camera->awning = building ? game::CamControl::OfHouses : 0;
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
    // Moods needs one more entry than Doors, and Doors must rise: a door well behind him gives
    // share 1, so the mood after the last one passed wins. With a door at 10 the share is 0 at 7,
    // 0.5 at 10 and 1 at 13.
    for (size_t i = 0; i < Doors.size(); ++i)
        mood = Between(mood, Moods[i + 1], Clamp01((at - Doors[i]) / Fades + 0.5f));
    mood = Between(mood, _brighter, _share);
    Lighting->SunColor = mood.Above;
    Lighting->AmbientColor = mood.Around;
    Lighting->SunIntensity = mood.Strength;
}

void Indoors::OnLateFrame() {
    constexpr float ToFrame = 0.65f;  // metres from the middle of a door to the face of its frame
    constexpr float ToWalls = 0.35f;  // and past the middles of the walls, one or two, in which it is
    const float hero = Object()->ToLocal(game::GameManager::Instance()->VyrnPosition()).z;
    // There must be at least one door, since the result is read at once.
    const float door = *std::ranges::min_element(Doors, {}, [hero](float at) { return std::abs(at - hero); });
    if (Watched::Open <= 0 || !IsShut(door)) return Hide(0, 0);
    const float side = std::copysign(1.f, door - hero);
    const float eye = Object()->ToLocal(Camera::Main()->Object()->Position()).z;
    // With the door at 10 and him at 8, an eye at 9 hides from 10.35 on and leaves the door; an
    // eye at 9.5 hides from 9.65 on and takes the door as well.
    const bool isBehind = side * (eye - door) > -ToFrame;  // then the door and its wall would stand before him, too
    Hide(door + side * (isBehind ? -ToWalls : ToWalls), side);
}

/// Everything on that side of a place along the way; 0: nothing.
void Indoors::Hide(float from, float side) {
    if (from == _hiddenFrom && side == _hiddenSide) return;
    _hiddenFrom = from;
    _hiddenSide = side;
    for (const Ref<MeshRenderer>& part : _hidden)
        if (part) part->SetEnabled(true);
    _hidden.clear();
    if (side == 0) return;
    for (const Ref<MeshRenderer>& part : Object()->InChildren<MeshRenderer>(true)) {
        constexpr float Wider = 8;  // metres that the dome comes over a door; what goes round all rooms comes farther
        const Bounds bounds = part->WorldBounds();
        const float reach = std::abs(Object()->DirectionToLocal(bounds.Extents).z) - Wider;
        const float beyond = side * (Object()->ToLocal(bounds.Center).z - from);
        // A part that is off already isn't put into _hidden, so it won't be switched on by mistake
        // later. One that reaches 10 metres to each side goes if its middle is more than 2 beyond.
        if (!part->IsEnabled() || beyond <= std::max(reach, 0.f)) continue;
        part->SetEnabled(false);
        _hidden.push_back(part);
    }
}

// The ray runs from 1 metre before the door to 1 behind it: a leaf that has risen lets it through.
bool Indoors::IsShut(float door) const {
    const Vec3 before = Object()->ToWorld({0, 1, door - 1});
    return bool(Physics::CastRay(before, Object()->Forward(), 2, game::GroundMasks::GroundMask));
}

}  // namespace content::laboratory
