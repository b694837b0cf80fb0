#include "content/incidents/Incidents.h"
#include "content/incidents/Difficulties.h"
#include "content/scenes/game/GameScene.h"
#include "game/quests/SideQuestManager.h"
#include "game/session/GameLoadManager.h"

namespace content {

void AddIncidents(game::GameLoadManager& session) {
    const auto manager = engine::NewObject("incidents")->Add<game::SideQuestManager>();
    manager->Difficulty = session.FreeModeDifficulty = CallsThatAre(Calling::Usual);
    session.FreeModeQuests = Incident::AddAll(*manager);
}

}  // namespace content
