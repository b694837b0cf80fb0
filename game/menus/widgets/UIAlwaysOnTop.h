#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// Lifts an element over all other canvases.
class UIAlwaysOnTop : public Component {
public:
    int SortingOrder = 32767;
    bool MoveToLastSibling = true;
    bool KeepRaycastable = true;  ///< Else pointers go through it.

    void Apply();

private:
    void OnEnabled() override { Apply(); }
};

}  // namespace game
