#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <memory>

namespace game {

class SuitData;

/// Shows the hero in the pause menu, in any suit.
class SuitCustomRenderer : public DispatchedBehaviour {
public:
    bool Enable() const { return false; }
    void SetEnable(bool enable) {}
    void SwitchView(int index, bool forceNoSpin = false) {}
    void LoadSuit(const std::shared_ptr<SuitData>& suit) {}
    void LoadSuitByIndex(int index) {}
    void DissolveIn() {}
    void DissolveOut() {}
    void PowerUpSeq() {}  ///< He clenches his fists.
};

}  // namespace game
