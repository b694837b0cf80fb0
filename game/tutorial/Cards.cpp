#include "game/tutorial/Cards.h"

#include "engine/core/Text.h"
#include "engine/platform/Preferences.h"
#include "game/session/progress/ProgressStore.h"
#include "game/tutorial/InstructionPanelManager.h"

namespace game::cards {

/// Each story has its own, and so has a chapter that is replayed.
static std::string KeyOfShown() { return engine::Concat("CardsShown_", ProgressStore::SelectedMainQuestSlot()); }

void Show(std::initializer_list<std::string_view> ids) {
    const std::string key = KeyOfShown();
    std::string shown = Preferences::Text(key);
    for (const std::string_view id : ids) {
        const std::string entry = engine::Concat("|", id, "|");
        if (shown.find(entry) != std::string::npos) continue;
        shown += entry;
        InstructionPanelManager::Show(id);
    }
    Preferences::Set(key, shown);
    Preferences::Flush();
}

void Forget() { Preferences::Delete(KeyOfShown()); }

}  // namespace game::cards
