#include "game/menus/StorageNotice.h"

#include "engine/platform/Preferences.h"
#include "game/pause/PauseMenuManager.h"
#include "game/session/message/MessageBoxInstance.h"

namespace game {

/// A store that can be read fails when something is first written, and a disk is full at any time.
void StorageNotice::OnFrame() {
    static bool toldOfProblem = false, toldOfDamage = false;
    const Ref<PauseMenuManager> menu = PauseMenuManager::Instance();
    if (menu && !menu->Pause) return;
    if (const std::string damaged = Preferences::KeptDamaged().string(); !damaged.empty() && !toldOfDamage) {
        toldOfDamage = true;
        MessageBoxInstance::CreateMessageBox("storage", Preferences::IsRestored() ? "restored" : "damaged", 0, damaged);
    }
    if (const std::string problem = Preferences::Problem(); !problem.empty() && !toldOfProblem) {
        toldOfProblem = true;
        MessageBoxInstance::CreateMessageBox("storage", "not stored", 0, problem);
    }
}

}  // namespace game
