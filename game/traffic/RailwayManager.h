#pragma once
#include "game/Game.h"
#include "engine/scene/Component.h"

namespace game {

/// A line of rails and the train on it.
class RailwayManager : public Component {
public:
    static void ResetAll() {}       ///< All rails are whole again.
};

}  // namespace game
