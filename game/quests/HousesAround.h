#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

class SingleBuilding;

/// Which houses stand where, whether they are awake or not: far from the hero they have no colliders. It asks them one
/// by one, so not in every frame.
namespace HousesAround {

/// The one whose box is nearer to a place than so many metres.
Ref<SingleBuilding> At(Vec3 place, float radius, const SceneObject* except = nullptr);
/// The first one on a way, which gets no longer than that.
Ref<SingleBuilding> OnWay(Vec3 from, Vec3 direction, float& length);

}  // namespace HousesAround

}  // namespace game
