#pragma once
#include "engine/core/Ref.h"

namespace game {
class AIPedestrianController;
}

namespace content {

/// The one template of everybody in the streets; what he looks like comes from the `Townsfolk`.
engine::Ref<game::AIPedestrianController> PedestrianTemplate();

}  // namespace content
