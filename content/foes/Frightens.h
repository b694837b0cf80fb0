#pragma once
#include "engine/core/RoutineHandle.h"
#include "engine/scene/Component.h"

namespace content::foes {

/// People run from it as long as it lives, and have no eyes for the hero.
class Frightens : public engine::Component {
public:
    float Radius = 32;  ///< Metres.

private:
    void OnEnabled() override;
    engine::Routine Frighten();
    bool Lives() const;
};

}  // namespace content::foes
