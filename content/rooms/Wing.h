#pragma once
#include "engine/scene/SceneObject.h"

#include <memory>
#include <vector>

namespace game {
class LabChapter;
class SpawnRoomQuest;
class TavroSkyStaticPreset;
}  // namespace game

namespace content::laboratory {

class Chain;
struct Wave;

/// The fights on foot: rooms, doors, machines, and the way out through the pupil. Switched off until a chapter wants
/// it. Then `2 call clear laboratory` in a script lets him fight his way out by himself, and `2 call clear laboratory
/// 3` begins in the third room, `4` after the first rest in there.
struct Wing {
    engine::Ref<engine::SceneObject> Object;
    engine::Ref<engine::SceneObject> Beyond;  ///< Black all round it. Who stands before its gate would miss the sky.
    float Turn = 0;                           ///< Degrees: how he looks when he comes in.
    std::vector<engine::Vec3> Begins;         ///< Where he stands, in each room and after each rest,
    std::vector<engine::Ref<game::SpawnRoomQuest>> First;  ///< and the wave that comes then.
    float Until = 0;                                       ///< Where he is out, along his way.
    engine::Ref<game::SpawnRoomQuest> LastRoom;
    engine::Ref<engine::SceneObject> Lift;  ///< Up, out of the pupil. None: one walks out.
    std::shared_ptr<game::TavroSkyStaticPreset> Lighting;

    /// `begins`: where he stands in each room, along his way.
    void Add(Chain& chain, const std::vector<Wave>& waves, const std::vector<float>& begins);
    /// As if he had already fought his way there.
    void BeginIn(size_t room) const;
    void GiveTo(game::LabChapter& chapter) const;  ///< It remembers in which room he fights.

    static Wing Latest;  ///< For scripts and films.
};
Wing AddWing();      ///< Through three rooms and up, out of the pupil.
Wing AddWestWing();  ///< Through the pupil's hall, to where a child hides.

}  // namespace content::laboratory
