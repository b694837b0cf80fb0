#pragma once
#include "engine/physics/Physics.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game {

/// Tells what lies in a box right now. The box is its object: place, turn, and its own scale as size.
class HitBox : public Component {
public:
    LayerMask m_LayerMask = 0;
};

}  // namespace game
