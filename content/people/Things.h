#pragma once
#include "game/cinematics/attachments/PropAttatchment.h"

namespace content {

/// What people hold, by name: phones, bags, umbrellas, guns, things to throw.
std::shared_ptr<game::PropRegistry> MakeThings();

}  // namespace content
