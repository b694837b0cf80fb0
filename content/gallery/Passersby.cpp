// The game on a busy pavement: by day, in the rain, at night; and its people from three metres, one after another.
#include "content/city/CityScene.h"
#include "content/gallery/Gallery.h"
#include "content/scenes/game/GameScene.h"
#include "content/sky/Sky.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "game/hero/VyrnController.h"
#include "game/population/CityAliveManager.h"
#include "game/view/CamControl.h"

namespace content {
namespace {

using engine::Ref, engine::Routine;

constexpr Vec3 Pavement{439.6f, 0, 416};  ///< Beside a crossing of two avenues.

Routine BuildStreet(float hour, bool rains) {
    AddSession();
    const auto sky = AddSky(hour);
    sky->Rain = rains;
    sky->RainWeight = rains;
    AddCamera(AddHero(Pavement));
    co_await AddCity();
    AddPopulation();
    AddAmbience();
    AddPlayArea();
    AddHud();
}
Routine BuildNoon() { return BuildStreet(12, false); }
Routine BuildRain() { return BuildStreet(11, true); }
Routine BuildNight() { return BuildStreet(21.5f, false); }

/// Stands before somebody for two seconds, then before the next one.
class Visitor : public engine::Component {
    void OnLateFrame() override {
        constexpr float Stays = 2;
        const auto city = game::CityAliveManager::Instance();
        if (!city || city->PedestrianSpawner.SpawnedNPCs().empty()) return;
        if (!_whom || engine::Time::Now() > _until) {
            const auto people = city->PedestrianSpawner.SpawnedNPCs();
            _whom = people[size_t(_next++) % people.size()];
            _until = engine::Time::Now() + double(Stays);
            _side = -_side;
        }
        if (!_whom) return;
        const Vec3 eye = _whom->Position() + _whom->Rotation() * Vec3(1.2f * _side, 1.5f, 3.2f);
        const Ref<engine::Camera> camera = engine::Camera::Main();
        camera->Object()->SetPosition(eye);
        camera->Object()->LookAt(_whom->Position() + Vec3(0, 0.95f, 0));
        camera->FieldOfView = 46;
    }

    Ref<SceneObject> _whom;
    double _until = 0;
    int _next = 0;
    float _side = 1;
};

Routine BuildVisit() {
    co_await BuildNoon();
    engine::NewObject("visitor")->Add<Visitor>();
}

const GalleryScene Noon{"Street", BuildNoon}, Rain{"StreetRain", BuildRain}, Night{"StreetNight", BuildNight},
    Visit{"Passersby", BuildVisit};

}  // namespace
}  // namespace content
