#include "game/foundation/GameLoadManager.h"

namespace game {

static Ref<GameLoadManager> CurrentLoadManager;

Ref<GameLoadManager> GameLoadManager::Instance() { return CurrentLoadManager; }

void GameLoadManager::OnCreated() { CurrentLoadManager = this; }

}  // namespace game
