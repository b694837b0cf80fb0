#pragma once
#include "engine/scene/Component.h"
#include "game/missions/SideQuestType.h"

#include <memory>

namespace game {

class SideQuestDifficultyData;

/// Lets things happen in the city that need a hero, one at a time.
class SideQuestManager : public DispatchedBehaviour {
public:
    static Ref<SideQuestManager> Instance() { return nullptr; }  ///< None outside the game scene.

    bool isActiveQuest() const { return false; }
    /// Refused while one is active. Without a difficulty it takes its own.
    void StartQuest(SideQuestType quest, std::shared_ptr<SideQuestDifficultyData> difficultyOverride = {}) {}
};

}  // namespace game
