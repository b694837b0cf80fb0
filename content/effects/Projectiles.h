#pragma once
#include "engine/scene/SceneObject.h"

#include <vector>

namespace game {
class MissileTrail;
}

namespace content {

/// What enemies fire at the hero, in the order in which the game asks for it: a ball of fire that knocks him back, a
/// missile, a small ball that stings, the light of a bullet.
std::vector<engine::Ref<engine::SceneObject>> MakeProjectileTemplates();
engine::Ref<game::MissileTrail> MakeMissile();  ///< To be tuned by whoever fires it.

}  // namespace content
