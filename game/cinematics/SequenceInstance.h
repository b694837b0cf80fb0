#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <string>

namespace game {

/// A film scene of the game, played with the real hero, camera and people.
class SequenceInstance : public DispatchedBehaviour {
public:
    static inline Event<Ref<SequenceInstance>> OnAnySequenceEnd;

    std::string SourceKey;               ///< Under which `SequenceHolder` has it.
    bool PlayConnectedSequence = false;  ///< Another one follows.
    std::string ConnectedSequenceKey;
};

}  // namespace game
