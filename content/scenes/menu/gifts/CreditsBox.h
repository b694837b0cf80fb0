#pragma once
#include "content/interface/Panel.h"

namespace content {

/// The hidden box that tells how many credits were in a parcel; see `game::RewardBox`. It stands at `beside`, in the
/// world, with its left side (0) or its right one (1), and goes by itself: nobody is held up.
engine::Ref<engine::SceneObject> PutCreditsBox(const Panel& page, engine::Vec3 beside, float side);

}  // namespace content
