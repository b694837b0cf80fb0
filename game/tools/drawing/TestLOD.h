#pragma once
#include "engine/core/Delegate.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

class LODComponent;

/// Paints its object by its level of detail: green, yellow, orange, red from near to far.
class TestLOD : public Component {
public:
    Ref<LODComponent> lODComponent;
    int current = 0;

private:
    void OnStarted() override;
    void Show(int level);

    Delegate<void(int)> _former;  // who listened before, and goes on doing so
};

}  // namespace game
