#pragma once
#include "engine/scene/SceneObject.h"

namespace content {

/// The middle of the van on the pavement: metres from the foot of a house, along its wall and out to the street.
inline constexpr engine::Vec3 VanAt{1.4f, 0, 2.5f};

/// A van that was forced off the road. Its doors are open, and notes blow over the street. `alarm` goes with it.
void PutMoneyTransport(const engine::Ref<engine::SceneObject>& quest, const engine::Ref<engine::SceneObject>& alarm);

}  // namespace content
