#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

class SingleBuilding;

/// Which houses stand where, whether they are awake or not: far from the hero they have no colliders. It asks them one
/// by one, so not in every frame. See also `TavroChunksGlobal::BuildingOnWay`.
namespace HousesAround {

/// The one whose box is nearer to a place than so many metres.
Ref<SingleBuilding> At(Vec3 place, float radius, const SceneObject* except = nullptr);

}  // namespace HousesAround

}  // namespace game
