#pragma once
#include "game/view/CamControl.h"

namespace content {

/// The game's camera on its rig, which follows the hero of the scene.
engine::Ref<game::CamControl> AddCamera();

}  // namespace content
