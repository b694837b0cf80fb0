#pragma once
#include "engine/ui/Selectable.h"
#include "game/Game.h"

namespace game {

/// A button with a sign for less at its left and one for more at its right: keys and pad go both ways, and so do
/// pointers. Enter only goes on.
class ChoiceButton : public Button {
public:
    Event<int> OnStep;  ///< −1 or 1.

    bool OnNavigate(Vec2 direction) override;

private:
    void OnPointerClick(const PointerEvent& event) override;
};

}  // namespace game
