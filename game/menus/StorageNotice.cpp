#include "game/menus/StorageNotice.h"

#include "engine/platform/Preferences.h"
#include "game/session/message/MessageBoxInstance.h"

namespace game {

void StorageNotice::OnStarted() {
    static bool wasTold = false;
    const std::string problem = Preferences::Problem(), damaged = Preferences::KeptDamaged().string();
    if (wasTold || (problem.empty() && damaged.empty())) return;
    wasTold = true;
    if (!problem.empty())
        MessageBoxInstance::CreateMessageBox("storage", "not stored", 0, problem);
    else
        MessageBoxInstance::CreateMessageBox("storage", Preferences::IsRestored() ? "restored" : "damaged", 0, damaged);
}

}  // namespace game
