#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// Lets a sequence decide what the camera sees sharply.
class CamDOF : public Component {
public:
    static Ref<CamDOF> Instance() { return nullptr; }

    void SetAvailable(bool available) {}  ///< By the player's options.
    void EnableDOF() {}                   ///< A sequence begins,
    void DisableDOF() {}                  ///< and ends.
};

}  // namespace game
