#pragma once
#include "engine/scene/SceneObject.h"

namespace game {
class SpawnRoomQuest;
}

namespace content::laboratory {

/// Air and light of the rooms, and the way out: when the last of them is cleared the pupil opens, and a lift carries
/// the hero up into the morning.
void AddWay(const engine::Ref<engine::SceneObject>& wing, const engine::Ref<engine::SceneObject>& blades,
            const engine::Ref<engine::SceneObject>& lift, const engine::Ref<game::SpawnRoomQuest>& lastRoom);

}  // namespace content::laboratory
