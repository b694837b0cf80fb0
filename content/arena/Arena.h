#pragma once
// The arena of the bats: a box of sky north of the first square, above the highest roofs and the lanes of planes.
#include "engine/core/Maths.h"
#include "engine/scene/SceneObject.h"

#include <span>

namespace game {
class BatSwarmChallenge;
}

namespace content {

inline constexpr engine::Vec3 ArenaMiddle{75, 350, 470}, ArenaSize{320, 150, 320};
inline constexpr engine::Color Ember =
    engine::Color::Hex(0xFF7A3C);  ///< The light of bats, and of what belongs to them.

/// Its edges and walls, as one sees them from inside. They show while he fights.
void PutArenaWalls(game::BatSwarmChallenge& arena);

/// What he flies into, with a few bats that circle about it: a dark cloud in the sky, seen from the streets.
engine::Ref<engine::SceneObject> PutArenaEntrance(const engine::Ref<engine::SceneObject>& parent);

/// Shows bats for one frame, as far away as they are; they beat their wings, each at its own moment.
void DrawBats(std::span<const engine::Mat4> places, float time);

}  // namespace content
