#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// A prompt on the screen: tap so many times before the time is over.
class QTE_TapTap : public Component {
public:
    float Duration = 2;      ///< Seconds of real time.
    float TimeScale = 0.2f;  ///< How fast the world goes on meanwhile.
    int RequiredTaps = 3;
    bool NoDurationMode = false;  ///< There is no end; taps wear off instead.

    Event<> onSuccess, onFail;
};

}  // namespace game
