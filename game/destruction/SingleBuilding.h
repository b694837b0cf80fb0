#pragma once
#include "game/Game.h"
#include "engine/scene/Component.h"

namespace game {

/// A building of the city, on the object of its collider.
class SingleBuilding : public Component {
public:
    /// Once. `pushOut`: the hero is first moved out if he is inside.
    void DestroyBuilding(bool pushOut, bool byVyrn) {}
};

}  // namespace game
