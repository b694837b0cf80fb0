// The game itself, with somebody beside the hero who shoots at people until the police come, and come with more. Then
// he has to hide: `./play --headless --scene Pursuit --script docs/flight.txt --seconds 120 --out DIR`.
#include "content/gallery/Gallery.h"
#include "content/scenes/game/GameScene.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/platform/Watch.h"
#include "game/people/AIPedestrianController.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GameManager.h"

namespace content {
namespace {

using game::AIPedestrianController, game::CityAliveManager;

class Misdeeds : public engine::Component {
    void OnStarted() override { StartRoutine(Commit()); }

    engine::Routine Commit() {
        constexpr float Peace = 14, Pause = 0.8f;  // seconds
        const Ref<CityAliveManager> city = CityAliveManager::Instance();
        engine::Watch::Add("heat", this, [city] { return city->HeatLevel; });
        co_await engine::Seconds(Peace);
        for (int crimes = 1; city->HeatLevel < 3; ++crimes) {
            const Ref<SceneObject> victim = city->PedestrianSpawner.GetNearestSpawn();
            if (const auto person = victim ? victim->Get<AIPedestrianController>() : nullptr)
                person->LaserImpact(victim->Position() + Vec3(0, 1.2f, 0), AIPedestrianController::LaserType::Normal);
            engine::Log::Info("crime ", crimes, ", heat ", city->HeatLevel);
            co_await engine::Seconds(Pause);
        }
    }
};

engine::Routine Build() {
    co_await BuildGame();
    engine::NewObject("misdeeds")->Add<Misdeeds>();
}

const GalleryScene Added{"Pursuit", Build};

}  // namespace
}  // namespace content
