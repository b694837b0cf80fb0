#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/foundation/assets/Holders.h"
#include "game/quests/SideQuestType.h"

#include <memory>
#include <vector>

namespace game {

class QuestInstance;
class ShapeArea;
class SideQuestDifficultyData;
enum class QuestResult;

/// Lets things happen in the city that need a hero, one at a time. Content says for each kind what it is made of, and
/// where it can happen.
class SideQuestManager : public Component, public OnlyOne<SideQuestManager> {
public:
    Ref<QuestInstance> CurrentActiveQuest;
    std::shared_ptr<SideQuestDifficultyData> Difficulty;  ///< Where a request brings none.

    PrefabSelectorArray CrimePreset;  ///< One of them each time.
    std::vector<Ref<Transform>> CrimePoints;
    PrefabSelector StuckPreset;
    std::vector<Ref<Transform>> StuckGroups;
    PrefabSelector WaterRescuePreset;
    std::vector<Ref<Transform>> WaterRescuePoint;
    PrefabSelector BuildingFirePreset;  ///< Looks for a house itself.
    PrefabSelector PlaneFallPreset;
    Ref<ShapeArea> PlaneSpawnArea;
    PrefabSelector MeteorPreset;
    Ref<ShapeArea> MeteorSpawnArea;

    bool isActiveQuest() const { return bool(CurrentActiveQuest); }
    /// Refused while one is active. Without a difficulty it takes its own.
    void StartQuest(SideQuestType quest, std::shared_ptr<SideQuestDifficultyData> difficultyOverride = {});
    void StartQuest(SideQuestType quest, const Ref<Transform>& reference,
                    std::shared_ptr<SideQuestDifficultyData> difficultyOverride);
    void AbortQuest();

private:
    void OnCreated() override;
    Ref<Transform> ReferenceFor(SideQuestType quest);
    Ref<SceneObject> PrefabFor(SideQuestType quest) const;
    Ref<Transform> PlaceInArea(const Ref<ShapeArea>& area);
    void OnQuestEnded(const Ref<QuestInstance>& quest, QuestResult result);

    Ref<Transform> areaPoint;
};

}  // namespace game
