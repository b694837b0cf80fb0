#pragma once
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game {

/// Keeps up the number of people, cars or birds around the hero.
class AISpawner : public Part {
public:
    int MaxSpawn = 0;
    float NearestCenterDistance = 25;  ///< Metres around the hero that `GetNearestCenterSpawn` searches.

    int CurrentFilterNearestListCount = 0;               ///< So many of the next list count.
    std::vector<Ref<SceneObject>> NearestTransformList;  ///< Those closest to the hero, sorted.

    Ref<SceneObject> GetNearestSpawn() const { return nullptr; }
    Ref<SceneObject> GetNearestCenterSpawn() const { return nullptr; }  ///< The one that the camera looks at most.
};

}  // namespace game
