#pragma once
// How content offers a sequence. What starts it asks for its key; a script says `2 call sequence the storm`.
//
//     Ref<SequenceInstance> MakeStorm() {
//         const Ref<SequenceInstance> storm = NewSequence("storm", {75, 0, -60});
//         const Ref<SceneObject> hero = StandIn(storm, "hero"), camera = StandIn(storm, "camera");
//         storm->Object()->Get<Director>()->Timeline = Timeline(BodyTrack("hero", hero, …), …);
//         return storm;
//     }
//     const Sequence Added{"the storm", MakeStorm, "story"};
#include "game/cinematics/SequenceHolder.h"
#include "game/cinematics/SequenceInstance.h"

namespace content {

using engine::Ref, engine::SceneObject, engine::Vec3;

/// Whatever plays is over, as if one had seen it.
void SkipFilms();

/// With all that its entry says; scripts can call it.
void AddSequence(game::SequenceHolder::Entry entry);

struct Sequence {
    Sequence(std::string key, Ref<game::SequenceInstance> (*make)(), std::string group = "");
};

/// A template with all that plays a sequence. What belongs to it stands below its parent, the stage, and its places are
/// those on the stage.
Ref<game::SequenceInstance> NewSequence(const std::string& name, Vec3 place = Vec3(0), float turn = 0);

/// For a track of somebody who comes with the game. Where none of its clips says where he is, he stands here.
Ref<SceneObject> StandIn(const Ref<game::SequenceInstance>& sequence, std::string name, const engine::Pose& place = {});

}  // namespace content
