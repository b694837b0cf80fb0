// The carrier: a shark of iron over the roofs. It comes from beyond the city, stops above it, and its jaws let out
// drones.
#include "content/foes/machines/Machines.h"
#include "content/modelling/Assembly.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Time.h"
#include "engine/input/Script.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Resources.h"
#include "game/enemies/PatrolShip.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/hero/VyrnController.h"

#include <cmath>

namespace content::foes {

using namespace engine;

namespace {

constexpr float Height = 300;  // metres above the streets; no tower reaches its fins

/// It flies in and then round a place, so slowly that it seems to hang there.
class Cruise : public Component {
public:
    Vec3 Middle{0};
    float Radius = 230;  ///< Metres.

private:
    void OnFrame() override {
        constexpr float Fast = 130, Slow = 9, Brakes = 0.35f, Turns = 9;  // m/s, a second, degrees a second
        const Vec3 here = Object()->Position(), out = game::VectorExtensions::X0Z(here - Middle);
        const float away = glm::length(out) - Radius;
        const float speed = std::clamp(away * Brakes, Slow, Fast);
        const Vec3 round = glm::cross(Up, Normalised(out)), inward = -Normalised(out);
        const Vec3 way = Normalised(Lerp(round, inward, away / 250));
        const Quat turned = RotateTowards(Object()->Rotation(), LookRotation(way), Turns * Time::Delta());
        const float sways = 3 * std::sin(float(Time::Now()) * 0.35f);
        Object()->SetPose({here + turned * Forward * (speed * Time::Delta()), turned});
        Hull->SetLocalPose({{0, sways, 0}, FromEuler(0.4f * sways, 0, 1.2f * std::cos(float(Time::Now()) * 0.27f))});
    }

public:
    Ref<SceneObject> Hull;
};

Ref<SceneObject> MakeCarrier() {
    static const modelling::Surfaces surfaces("machine");
    const Ref<SceneObject> object = NewTemplate("carrier"), hull = NewObject("hull", object);
    const Ref<SceneObject> body =
        modelling::Assemble(FoeDesign{"carrier", Carrier}.Make(modelling::DetailLevel::Near), surfaces, hull.Raw());
    for (const Ref<MeshRenderer>& part : hull->InChildren<MeshRenderer>(true)) part->IsEndless = true;
    const Ref<SceneObject> ground = NewObject("ground below", object);
    ground->SetLocalPosition({0, -Height + 60, 100});

    const auto engines = object->Add<AudioSource>();
    engines->Resource = Resources::Load<Sound>("sounds/foe/carrier-loop");
    engines->Loop = engines->PlayWhenEnabled = engines->Positional = true;
    engines->MinDistance = 150;
    engines->MaxDistance = 1500;

    const auto ship = object->Add<game::PatrolShip>();
    ship->HighEnemies = {"machines", "drone", 0};
    ship->SpawnPoint = ground;
    ship->FakeSpawnPoint = body->Find("hangar");
    ship->SpawnCooldown = {2, 4};
    ship->MaxSpawnCount = 6;
    object->Add<Cruise>()->Hull = hull;
    return object;
}

/// From far out, so that one sees it come; it will hang before the hero.
void CallCarrier() {
    constexpr float Ahead = 260, Comes = 1100;  // metres
    const SceneObject& hero = *game::VyrnController::Instance()->Object();
    const Vec3 ahead = game::X0Z_Normalize(hero.Forward());
    const Vec3 middle = game::VectorExtensions::X0Z(hero.Position()) + ahead * Ahead;
    const Vec3 from = middle + ahead * Comes + Up * Height;
    const auto carrier = game::SelectorSpawner::SpawnSelector({"machines", "carrier", 0}, {from, LookRotation(-ahead)});
    carrier->Get<Cruise>()->Middle = middle;
}

const struct Offer : Referable {
    Offer() { Script::Offer("Carrier", {this, CallCarrier}); }
} Offered;

}  // namespace

std::vector<game::PrefabHolder::Container> MakeCarriers() { return {{"carrier", {MakeCarrier()}}}; }

}  // namespace content::foes
