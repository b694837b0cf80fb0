#pragma once
#include "engine/scene/SceneObject.h"

namespace game {
class SpawnRoomQuest;
}

namespace content::laboratory {

class Indoors;

/// The way out: when the last room is cleared the pupil opens, and a lift carries the hero up into the morning.
/// `beyond`: what hides the sky until then.
void AddWay(const engine::Ref<Indoors>& rooms, const engine::Ref<engine::SceneObject>& blades,
            const engine::Ref<engine::SceneObject>& lift, const engine::Ref<engine::SceneObject>& beyond,
            const engine::Ref<game::SpawnRoomQuest>& lastRoom);

}  // namespace content::laboratory
