// The game itself, with somebody beside the hero who shoots at people until the police come, and come with more. Then
// he has to hide: `./play --headless --scene Pursuit --script docs/flight.txt --seconds 120 --out DIR`.
#include "content/gallery/Gallery.h"
#include "content/scenes/game/GameScene.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/render/Camera.h"
#include "game/people/AIPedestrianController.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GameManager.h"

namespace content {
namespace {

using game::AIPedestrianController, game::CityAliveManager;

// Hits the pedestrian that GetNearestSpawn gives with a laser, again and again, until the city's
// heat level has reached Until.
class Misdeeds : public engine::Component {
public:
    int Until = 3;  ///< Stars.

private:
    void OnStarted() override { StartRoutine(Commit()); }

    engine::Routine Commit() {
        constexpr float Peace = 14, Pause = 0.8f;  // seconds
        const Ref<CityAliveManager> city = CityAliveManager::Instance();
        co_await engine::Seconds(Peace);
        // The heat is read anew before each crime, so a level that is already high enough means no
        // crime at all. The pause comes in each pass, also when nobody was found, so the loop
        // can't spin within one frame. The count in the log is of passes, with or without a
        // victim.
        for (int crimes = 1; city->Pursuit.HeatLevel < Until; ++crimes) {
            const Ref<SceneObject> victim = city->PedestrianSpawner.GetNearestSpawn();
            // There may be no spawn, or one without this controller; then the pass goes by without
            // a shot.
            if (const auto person = victim ? victim->Get<AIPedestrianController>() : nullptr)
                person->LaserImpact(victim->Position() + Vec3(0, 1.2f, 0), game::LaserType::Normal);
            engine::Log::Info("crime ", crimes, ", heat ", city->Pursuit.HeatLevel);
            co_await engine::Seconds(Pause);
        }
    }
};

/// Follows the first helicopter that comes.
class Reporter : public engine::Component {
    void OnStarted() override { StartRoutine(Alarm()); }
    engine::Routine Alarm() {
        co_await engine::Seconds(3);
        CityAliveManager::SetHeatZone(game::GameManager::Instance()->VyrnPosition(), 2);
    }
    void OnLateFrame() override {
        const Ref<CityAliveManager> city = CityAliveManager::Instance();
        // The list may be empty, and front() of an empty list is undefined, hence the check. Until
        // something comes the camera is left alone.
        const Ref<SceneObject> copter =
            city->Pursuit.HeatVehicles.empty() ? nullptr : city->Pursuit.HeatVehicles.front();
        if (!copter) return;
        engine::SceneObject& camera = *engine::Camera::Main()->Object();
        // The offset turns with the helicopter, so the camera keeps to the same side of it in
        // every curve.
        camera.SetPosition(copter->Position() + copter->Rotation() * Vec3(9, 3, 19));
        camera.LookAt(copter->Position() - engine::Up * 6.f);
    }
};

engine::Routine Build() {
    co_await BuildGame();
    engine::NewObject("misdeeds")->Add<Misdeeds>();
}
engine::Routine BuildOneStar() {
    co_await BuildGame();
    // Setting Until after Add is early enough, as Commit first reads it when its 14 seconds of
    // peace are over.
    engine::NewObject("misdeeds")->Add<Misdeeds>()->Until = 1;
}

engine::Routine BuildReport() {
    co_await BuildGame();
    engine::NewObject("reporter")->Add<Reporter>();
}

const GalleryScene Crimes{"Pursuit", Build}, OneStar{"PursuitOneStar", BuildOneStar},
    Air{"PursuitFromTheAir", BuildReport};

}  // namespace
}  // namespace content
