#include "content/incidents/Incidents.h"
#include "content/scenes/game/GameScene.h"
#include "game/quests/SideQuestDifficultyData.h"
#include "game/quests/SideQuestManager.h"
#include "game/session/GameLoadManager.h"

namespace content {

void AddIncidents(game::GameLoadManager& session) {
    const auto manager = engine::NewObject("incidents")->Add<game::SideQuestManager>();
    manager->Difficulty = session.FreeModeDifficulty = std::make_shared<game::SideQuestDifficultyData>();
    session.FreeModeQuests = Incident::AddAll(*manager);
}

}  // namespace content
