#pragma once
#include "engine/core/Ref.h"

namespace game {
class DebugUIManager;
}

namespace content {

/// The panel for those who build the game, still empty and closed. While it is open the mouse points; what one types in
/// its first line leaves only the buttons that say so.
engine::Ref<game::DebugUIManager> PutDebugPanel();

}  // namespace content
