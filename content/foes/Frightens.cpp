/*
 * Frightens people around its object once a second from the moment it is enabled, and ends when no
 * combat target below it has health left.
 */
#include "content/foes/Frightens.h"

#include "engine/core/Routine.h"
#include "engine/scene/SceneObject.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/population/CityAliveManager.h"

#include <algorithm>

namespace content::foes {

using namespace engine;

void Frightens::OnEnabled() { StartRoutine(Frighten()); }

Routine Frightens::Frighten() {
    constexpr float Low = 60;  // metres: who flies there frightens those below
    for (; Lives(); co_await Seconds(1)) {
        Vec3 place = Object()->Position();
        const float ground = game::CityAliveManager::VyrnNavPoint().y;
        // At 40 m above the ground the place is pulled down to it; at 70 m it stays up there.
        if (place.y > ground && place.y < ground + Low) place.y = ground;
        game::Terror::Frighten(place, Radius);
    }
}

bool Frightens::Lives() const {
    const auto all = Object()->InChildren<game::VyrnCombatTarget>();
    // Without targets it counts as living.
    return all.empty() || std::ranges::any_of(all, [](const auto& target) { return target->Health > 0; });
}

}  // namespace content::foes
