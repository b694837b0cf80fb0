#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// A line of rails and the train on it.
class RailwayManager : public Component {
public:
    static void ResetAll() {}  ///< All rails are whole again.
};

}  // namespace game
