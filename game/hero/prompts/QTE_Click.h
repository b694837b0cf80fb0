#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// A prompt on the screen: press once, at the right moment.
class QTE_Click : public Component {
public:
    float Duration = 2;      ///< Seconds of real time.
    float TimeScale = 0.2f;  ///< How fast the world goes on meanwhile.
    bool ShowMissionFailedScreen = true;

    Event<> onSuccess, onFail;
};

}  // namespace game
