#pragma once
#include "engine/scene/Component.h"

namespace game {
class SingleBuilding;
}

namespace content {

/// Buildings warn before they fall. They groan at every wound; one that the next wound brings down goes on groaning,
/// while plaster trickles out of its cracks. One for the city.
class Strain : public engine::Component {
    void OnStarted() override;
    void Answer(engine::Ref<game::SingleBuilding> building);
    engine::Routine Complain(engine::Ref<game::SingleBuilding> building);
};

}  // namespace content
