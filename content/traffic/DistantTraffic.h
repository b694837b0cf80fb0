#pragma once
#include "content/traffic/Passing.h"
#include "engine/scene/Component.h"

#include <optional>

namespace content {

/// The traffic that one sees from afar and from above: cars on all avenues. They ride the green wave, at 150 m in half
/// a round of the signals, so none ever has to stop. Where the population manager has real vehicles they stay away. A
/// few hundredths of a millisecond a frame.
class DistantTraffic : public engine::Component {
private:
    void OnCreated() override;
    void OnFrame() override;

    std::optional<Passing> _cars;
};

}  // namespace content
