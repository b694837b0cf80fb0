#pragma once
#include "engine/scene/SceneObject.h"

#include <array>

namespace game {
class SpawnRoomQuest;
}

namespace content::laboratory {

/// The fights on foot: rooms, doors, machines, and the way out through the pupil. Switched off until a chapter wants
/// it; `2 call laboratory` in a script brings the hero there, `2 call clear laboratory` lets him fight his way out, and
/// `2 call clear laboratory 3` begins in the third room.
struct Wing {
    engine::Ref<engine::SceneObject> Object;
    float Turn = 0;                                          ///< Degrees: how he looks when he comes in.
    std::array<engine::Vec3, 3> Begins{};                    ///< Where he stands, in each room,
    std::array<engine::Ref<game::SpawnRoomQuest>, 3> First;  ///< and its first wave.
    engine::Ref<game::SpawnRoomQuest> LastRoom;
};
Wing AddWing();
void AddVisitor(const Wing& wing);  ///< Plays it by himself, and logs what that took.

}  // namespace content::laboratory
