#pragma once
#include "engine/core/Routine.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

class SequenceInstance;

/// Leads the game into sequences and out of them, behind a black screen of its own.
class SequenceManager : public Component {
public:
    static Ref<SequenceManager> Instance() { return nullptr; }  ///< None outside the game scene.

    void InstantBlack(bool black) {}
    Routine FadeFromBlack(float speed) { co_return; }                ///< `speed` times a second.
    void FadeToSequenceInstanced(Ref<SequenceInstance> sequence) {}  ///< Wakes and plays it behind the black.
};

}  // namespace game
