#include "content/foes/Frightens.h"

#include "engine/core/Routine.h"
#include "engine/scene/SceneObject.h"
#include "game/people/GenericPedestrian.h"
#include "game/population/CityAliveManager.h"

namespace content::foes {

using namespace engine;

void Frightens::OnStarted() { StartRoutine(Frighten()); }

Routine Frightens::Frighten() {
    for (;; co_await Seconds(1)) {
        const Ref<game::CityAliveManager> city = game::CityAliveManager::Instance();
        if (!city) continue;
        const Vec3 here = Object()->Position();
        city->Shock(here);
        for (const auto& person : city->PedestrianSpawner.GetSpawnsInsideRadius<game::GenericPedestrian>(here, Radius))
            person->FleeScare();
    }
}

}  // namespace content::foes
