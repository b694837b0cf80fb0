#include "content/foes/Frightens.h"

#include "engine/core/Routine.h"
#include "engine/scene/SceneObject.h"
#include "game/population/CityAliveManager.h"

namespace content::foes {

using namespace engine;

void Frightens::OnStarted() { StartRoutine(Frighten()); }

Routine Frightens::Frighten() {
    for (;; co_await Seconds(1)) game::CityAliveManager::Frighten(Object()->Position(), Radius);
}

}  // namespace content::foes
