#include "content/foes/Frightens.h"

#include "engine/core/Routine.h"
#include "engine/scene/SceneObject.h"
#include "game/population/CityAliveManager.h"

namespace content::foes {

using namespace engine;

void Frightens::OnStarted() { StartRoutine(Frighten()); }

Routine Frightens::Frighten() {
    constexpr float Low = 60;  // metres: who flies there frightens those below
    for (;; co_await Seconds(1)) {
        Vec3 place = Object()->Position();
        const float ground = game::CityAliveManager::VyrnNavPoint().y;
        if (place.y > ground && place.y < ground + Low) place.y = ground;
        game::CityAliveManager::Frighten(place, Radius);
    }
}

}  // namespace content::foes
