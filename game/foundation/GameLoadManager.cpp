/*
 * Keeps the current load manager in one file-wide reference, which OnCreated() sets and Instance()
 * reads. The other methods do nothing or return fixed or empty values.
 */
#include "game/foundation/GameLoadManager.h"

namespace game {

static Ref<GameLoadManager> CurrentLoadManager;

Ref<GameLoadManager> GameLoadManager::Instance() { return CurrentLoadManager; }

int GameLoadManager::SlotChapterIndex() const { return 1; }
bool GameLoadManager::IsReplay() const { return false; }
void GameLoadManager::Load() {}
void GameLoadManager::BeginChapter(Ref<MainQuestProgress>) {}
Ref<MainQuestProgress> GameLoadManager::ResolveChapter(int) const { return {}; }
SideQuestType GameLoadManager::RandomQuest() const { return {}; }
GameLoadManager::StartUpIntro GameLoadManager::RandomIntro() const { return {}; }
void GameLoadManager::UpdateMe() {}

// Until this has run Instance() is empty, and a manager created later takes the place of an
// earlier one.
void GameLoadManager::OnCreated() { CurrentLoadManager = this; }
void GameLoadManager::OnStarted() {}
void GameLoadManager::OnDestroyed() {}

}  // namespace game
