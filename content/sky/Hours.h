#pragma once
#include "game/sky/TavroSkyPreset.h"

namespace content {

/// What the sky looks like from hour to hour.
std::shared_ptr<game::TavroSkyPreset> Hours();

}  // namespace content
