#include "content/rooms/Confines.h"

#include "engine/core/Log.h"
#include "game/hero/VyrnController.h"
#include "game/hero/VyrnState.h"
#include "game/rooms/SpawnRoomQuest.h"

#include <algorithm>
#include <cmath>

namespace content::laboratory {

using namespace engine;

void Confines::OnFrame() {
    constexpr float Before = -0.9f, Behind = 1.9f;  // metres from a wall; in some there are niches
    constexpr float Thrown = 14, Rises = 9;         // metres: farther off, or higher, he is because he shall be
    game::VyrnController& hero = *game::VyrnController::Instance();
    const Vec3 place = hero.Object()->Position(), here = Object()->ToLocal(place);
    KeepBelowBeams(here);
    if (Holds(here, Before)) _last = place;
    if (!_last || Holds(here, Behind) || here.y > Rises || game::VyrnState::Instance()->cutsceneMode) return;
    if (Distance(place, *_last) > Thrown) return _last.reset();
    Log::Info("laboratory: he was thrown through a wall");
    hero.ResetForce();
    hero.SetPositionForced(*_last);
}

/// Up there the view would have no room behind him.
void Confines::KeepBelowBeams(Vec3 place) const {
    constexpr float Below = 2;                  // metres from the ceiling to his middle
    constexpr float UnderDome = 12, Dome = 22;  // metres
    constexpr float Leans = 7;                  // metres that its wall leans out
    for (const Room& room : Rooms)
        if (place.z > room.From && place.z < room.To && place.y > room.High - Below && place.y < room.High)
            game::VyrnController::Instance()->Move(Up * (room.High - Below - place.y));
    const bool isInDome = place.y < Dome && glm::length(Vec2(place.x, place.z)) < Hall + Leans;
    if (isInDome && place.y > UnderDome && LastRoom && !LastRoom->IsCleared())
        game::VyrnController::Instance()->Move(Up * (UnderDome - place.y));
}

bool Confines::Holds(Vec3 place, float beyond) const {
    if (glm::length(Vec2(place.x, place.z)) < Hall + beyond) return true;
    const auto isIn = [&](const Room& room) {
        return std::abs(place.x) < room.HalfWidth + beyond && place.z > room.From - 1 && place.z < room.To + 1;
    };
    const bool isInDoor = std::abs(place.x) < DoorWide / 2;
    return isInDoor || std::ranges::any_of(Rooms, isIn);
}

}  // namespace content::laboratory
