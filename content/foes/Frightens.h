#pragma once
#include "engine/core/RoutineHandle.h"
#include "engine/scene/Component.h"

namespace content::foes {

/// People run from it, and have no eyes for the hero.
class Frightens : public engine::Component {
public:
    float Radius = 32;  ///< Metres.

private:
    void OnStarted() override;
    engine::Routine Frighten();
};

}  // namespace content::foes
