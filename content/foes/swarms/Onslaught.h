#pragma once
#include "engine/core/Ref.h"

namespace game {
class LarvaBunch;
}

namespace content {

/// The fight in space has a beginning, a turn and an end: at first only larvae come, from one side. Then their mothers,
/// one, and two; and when they have burst, the one before whom the sun grows dark.
void LeadOnslaught(const engine::Ref<game::LarvaBunch>& brood);

}  // namespace content
