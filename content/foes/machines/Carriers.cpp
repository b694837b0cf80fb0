// The carrier: a shark of iron over the roofs. It comes from beyond the city, stops above it, and its jaws let out
// drones. They don't follow far, and where it goes they go, too.
#include "content/foes/Figure.h"
#include "content/foes/machines/Machines.h"
#include "content/modelling/Assembly.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Time.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scene.h"
#include "game/enemies/PatrolShip.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/session/GameManager.h"

#include <cmath>

namespace content::foes {

using namespace engine;

namespace {

constexpr float Height = 235;  // metres above the streets; no tower reaches its fins

/// It will hang above the place where it was put. Facing the hero it comes from behind him, over his head. Only when it
/// has come it opens.
class Cruise : public Component {
public:
    Ref<SceneObject> Hull;
    Ref<game::PatrolShip> Ship;

private:
    void OnStarted() override {
        constexpr float Comes = 1400;  // metres
        const Vec3 back = Object()->Forward();
        _middle = game::VectorExtensions::X0Z(Object()->Position());
        Object()->SetPose({_middle + back * Comes + Up * Height, LookRotation(-back)});
        Ship->OnReleased.Add(this, [this](const Ref<SceneObject>& drone) { _drones.push_back(drone); });
    }
    void OnDestroyed() override {
        if (Scene::Leaving()) return;
        for (const Ref<SceneObject>& drone : _drones)
            if (drone) Destroy(drone);
    }
    void OnFrame() override {
        Fly();
        CallBackWhoIsLeftBehind();
        Hull->SetLocalPose({Up * (3 * Wave(18)), FromEuler(1.2f * Wave(18), 0, 1.2f * Wave(23))});
        // Drones dive from the hangar to the ground before the hero.
        constexpr float Way = 0.75f, AboveStreets = 30;
        const Vec3 drop = Lerp(Object()->Position(), game::GameManager::Instance()->VyrnPosition(), Way);
        Ship->SpawnPoint->SetPosition(game::VectorExtensions::SetY(drop, AboveStreets));
    }
    void Fly() {
        constexpr float Fast = 130, Slow = 9, Brakes = 0.35f, Turns = 9;  // m/s, a second, degrees a second
        constexpr float Bends = 250, Circle = 50, Hunts = 800;            // metres; before it flies round
        const Vec3 out = game::VectorExtensions::X0Z(Object()->Position() - _middle);
        const float away = glm::length(out) - Circle;
        if (away < Bends) _hasCome = true;
        // Who leaves it behind has no drones from it.
        const Vec3 toHero = game::GameManager::Instance()->VyrnPosition() - Object()->Position();
        Ship->SetEnabled(_hasCome && glm::length(toHero) < Hunts);
        const Vec3 way = Lerp(glm::cross(Up, Normalised(out)), -Normalised(out), away / Bends);
        Object()->SetRotation(RotateTowards(Object()->Rotation(), LookRotation(way), Turns * Time::Delta()));
        Object()->Translate(Object()->Forward() * (std::clamp(away * Brakes, Slow, Fast) * Time::Delta()));
    }
    void CallBackWhoIsLeftBehind() {
        constexpr float Far = 350;  // metres
        const Vec3 hero = game::GameManager::Instance()->VyrnPosition();
        std::erase_if(_drones, [hero](const Ref<SceneObject>& drone) {
            if (drone && Distance(drone->Position(), hero) < Far) return false;
            if (drone) Destroy(drone);
            return true;
        });
    }
    static float Wave(float seconds) { return std::sin(float(Time::Now()) * 2 * Pi / seconds); }

    Vec3 _middle{0};
    bool _hasCome = false;
    std::vector<Ref<SceneObject>> _drones;
};

Ref<SceneObject> MakeCarrier() {
    const Ref<SceneObject> object = NewTemplate("carrier"), hull = NewObject("hull", object);
    const Ref<SceneObject> body =
        modelling::Assemble(FoeDesign{"carrier", Carrier}.Make(modelling::DetailLevel::Near), Coat(), hull.Raw());
    for (const Ref<MeshRenderer>& part : hull->InChildren<MeshRenderer>(true)) part->IsEndless = true;

    const auto engines = object->Add<AudioSource>();
    engines->Resource = Resources::Load<Sound>("sounds/foe/carrier-loop");
    engines->Loop = engines->PlayWhenEnabled = engines->Positional = true;
    engines->MinDistance = 150;
    engines->MaxDistance = 1500;

    const auto ship = object->Add<game::PatrolShip>();
    ship->HighEnemies = {"machines", "drone", 0};
    ship->SpawnPoint = NewObject("where drones go", object);
    ship->FakeSpawnPoint = body->Find("hangar");
    ship->SpawnCooldown = {2, 4};
    ship->MaxSpawnCount = 6;
    ship->SetEnabled(false);
    const auto cruise = object->Add<Cruise>();
    cruise->Hull = hull;
    cruise->Ship = ship;
    return object;
}

const Callable Called{"Carrier", {"machines", "carrier", 0}, 480, 0};

}  // namespace

std::vector<game::PrefabHolder::Container> MakeCarriers() { return {{"carrier", {MakeCarrier()}}}; }

}  // namespace content::foes
