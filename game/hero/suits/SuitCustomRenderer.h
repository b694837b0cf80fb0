#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <memory>

namespace game {

class SuitData;

/// Shows the hero in the pause menu, in any suit. Each page has a view of its own.
class SuitCustomRenderer : public DispatchedBehaviour {
public:
    enum View { Suits, Skills };

    bool Enable() const { return _enable; }
    virtual void SetEnable(bool enable) { _enable = enable; }
    virtual void SwitchView(int index) = 0;
    virtual void LoadSuit(const std::shared_ptr<SuitData>& suit) = 0;
    virtual void PowerUpSeq() = 0;  ///< He clenches his fists. Only in the view of the skills.

private:
    bool _enable = false;
};

}  // namespace game
