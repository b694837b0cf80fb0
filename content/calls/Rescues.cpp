// For scripts: people who need the hero's arms. `2 call somebody falls` lets one fall on him, `2 call somebody swims`
// puts one into the sea before him. With `somebody close by` and `somebody far ahead` one hangs in his way. What
// becomes of the last one stands in the log as "saved".
#include "engine/animation/Animator.h"
#include "engine/input/Script.h"
#include "engine/navigation/NavAgent.h"
#include "engine/platform/Watch.h"
#include "game/city/WaterManager.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/tables/AnimHashes.h"
#include "game/foundation/tables/PedestrianAnimHashes.h"
#include "game/hero/VyrnController.h"
#include "game/people/AIPedestrianController.h"
#include "game/population/CityAliveManager.h"

namespace content {
namespace {

using namespace engine;
using Person = game::AIPedestrianController;

const struct Guide : Referable {
    Guide() {
        Script::Offer("somebody falls", {this, [this] { Fall(); }});
        Script::Offer("somebody swims", {this, [this] { Swim(); }});
        Script::Offer("somebody close by", {this, [this] { Hang(3); }});
        Script::Offer("somebody far ahead", {this, [this] { Hang(90); }});
    }

private:
    Ref<Person> Spawn(Vec3 offset) {
        const SceneObject& hero = *game::VyrnController::Instance()->Object();
        const Vec3 place = hero.ToWorld(offset), toHero = game::X0Z(hero.Position() - place);
        const auto one = game::CityAliveManager::Instance()->ManualSpawnPedestrian(
            place, LookRotation(toHero == Vec3(0) ? Forward : toHero), false, -1, false, false);
        _whom = one->Object()->Get<Person>();
        Watch::Add("saved", this, [this] { return Json(Fate()); });
        Watch::Add("saved at", this, [this] { return Json(_whom ? _whom->Object()->Position() : Vec3(0)); });
        return _whom;
    }
    void Fall() {
        constexpr float Above = 25, Aside = 0.8f;  // metres
        Spawn({Aside, Above, 0})->FallState(true);
    }
    void Swim() {
        constexpr float Ahead = 4;  // metres
        const Ref<Person> one = Spawn({0, 0, Ahead});
        one->Object()->SetPosition(game::SetY(one->Object()->Position(), game::WaterManager::WATER_LEVEL));
        one->SetCustomState(true);
        one->PlayInOverrideLayer(game::PedestrianAnimHashes::StruggleSwim, 0.1f, 0);
    }
    /// At his own height, wherever that is.
    void Hang(float ahead) {
        const SceneObject& hero = *game::VyrnController::Instance()->Object();
        const Vec3 place = hero.ToWorld({0, -0.9f, ahead});
        const Ref<Person> one = Spawn({0, 0, ahead});
        one->SetCustomState(true);
        one->Object()->SetPosition(place);
    }
    const char* Fate() const {
        if (!_whom) return "lost";
        if (_whom->isCurrentlyLifting()) return "held";
        if (_whom->state == game::PedestrianState::Fall) return "falls";
        return _whom->Agent && _whom->Agent->IsOnMesh() ? "walks" : "stands";
    }

    Ref<Person> _whom;
} Offered;

}  // namespace
}  // namespace content
