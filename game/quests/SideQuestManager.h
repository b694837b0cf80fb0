#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/foundation/assets/Holders.h"
#include "game/quests/SideQuestType.h"

#include <memory>

namespace game {

class QuestInstance;
class ShapeArea;
class SideQuestDifficultyData;
enum class QuestResult;

/// Lets things happen in the city that need a hero, one at a time.
class SideQuestManager : public Component, public OnlyOne<SideQuestManager> {
public:
    Ref<QuestInstance> CurrentActiveQuest;
    std::shared_ptr<SideQuestDifficultyData> Difficulty;  ///< Where a request brings none.

    PrefabSelector BuildingFirePreset, PlaneFallPreset;
    Ref<ShapeArea> PlaneSpawnArea;

    bool isActiveQuest() const { return bool(CurrentActiveQuest); }
    /// Refused while one is active. Without a difficulty it takes its own.
    void StartQuest(SideQuestType quest, std::shared_ptr<SideQuestDifficultyData> difficultyOverride = {});
    void StartQuest(SideQuestType quest, const Ref<Transform>& reference,
                    std::shared_ptr<SideQuestDifficultyData> difficultyOverride);
    void AbortQuest();

private:
    void OnCreated() override;
    Ref<Transform> ReferenceFor(SideQuestType quest);
    PrefabSelector PrefabFor(SideQuestType quest) const;
    Ref<Transform> PlaceInArea(const Ref<ShapeArea>& area);
    void OnQuestEnded(Ref<QuestInstance> quest, QuestResult);

    Ref<Transform> areaPoint;
};

}  // namespace game
