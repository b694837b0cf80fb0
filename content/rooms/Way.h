#pragma once
#include "engine/scene/SceneObject.h"

#include <memory>

namespace game {
class SpawnRoomQuest;
class TavroSkyStaticPreset;
}  // namespace game

namespace content::laboratory {

/// The way through the rooms and out: when the last of them is cleared the pupil opens, and a lift carries the hero up
/// into the morning. Gives their sky, which changes as he goes on.
std::shared_ptr<game::TavroSkyStaticPreset> AddWay(const engine::Ref<engine::SceneObject>& wing,
                                                   const engine::Ref<engine::SceneObject>& blades,
                                                   const engine::Ref<engine::SceneObject>& lift,
                                                   const engine::Ref<game::SpawnRoomQuest>& lastRoom);

}  // namespace content::laboratory
