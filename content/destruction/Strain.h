#pragma once
#include "engine/scene/Component.h"

namespace game {
class SingleBuilding;
}

namespace content {

/// Buildings warn before they fall, louder at every wound: they groan and shake, windows burst on all storeys, and the
/// fronts crumble. One that the next wound brings down doesn't come to rest before another one is hurt. One for the
/// city.
class Strain : public engine::Component {
    void OnStarted() override;
    void Answer(engine::Ref<game::SingleBuilding> building);
    engine::Routine BurstWindows(engine::Ref<game::SingleBuilding> building);
    engine::Routine Crumble(engine::Ref<game::SingleBuilding> building);

    engine::Ref<game::SingleBuilding> _hurtLast;
};

}  // namespace content
