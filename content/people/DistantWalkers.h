#pragma once
#include "content/traffic/Passing.h"
#include "engine/scene/Component.h"

#include <optional>

namespace content {

/// The people whom one sees from afar and from above: they stroll along all pavements. Where the population manager has
/// real people they stay away.
class DistantWalkers : public engine::Component {
private:
    void OnCreated() override;
    void OnFrame() override;

    std::optional<Passing> _people;
};

}  // namespace content
