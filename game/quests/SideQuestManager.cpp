#include "game/quests/SideQuestManager.h"

#include "engine/core/Enum.h"
#include "engine/core/Log.h"
#include "game/foundation/areas/ShapeArea.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/hero/body/Vyrn_SFX.h"
#include "game/quests/QuestInstance.h"
#include "game/session/GameManager.h"

namespace game {

void SideQuestManager::OnCreated() {
    areaPoint = NewObject("place of the next incident", Object());
    QuestInstance::OnAnyQuestEnd.Add(this, &SideQuestManager::OnQuestEnded);
}

void SideQuestManager::StartQuest(SideQuestType quest, std::shared_ptr<SideQuestDifficultyData> difficultyOverride) {
    StartQuest(quest, ReferenceFor(quest), std::move(difficultyOverride));
}

void SideQuestManager::StartQuest(SideQuestType quest, const Ref<Transform>& reference,
                                  std::shared_ptr<SideQuestDifficultyData> difficultyOverride) {
    if (isActiveQuest())
        return Log::Warning("no ", EnumName(quest), " while there is ", CurrentActiveQuest->Object()->Name);
    const PrefabSelector preset = PrefabFor(quest);
    const Ref<SceneObject> prefab =
        SelectorUtil::isNull(preset) ? nullptr : SelectorSpawner::GetPrefab(preset.category, preset.id, preset.index);
    if (!prefab || !prefab->Get<QuestInstance>())
        return Log::Error("there is no incident of the kind ", EnumName(quest));

    const Ref<Transform> place = reference ? reference : Ref<Transform>(Object());
    const Ref<QuestInstance> made = Instantiate(prefab, place->Pose(), Object())->Get<QuestInstance>();
    CurrentActiveQuest = made;
    made->QuestType = quest;
    made->Difficulty = difficultyOverride ? std::move(difficultyOverride) : Difficulty;
    made->StartQuest(reference);
    if (isActiveQuest() && Vyrn_SFX::Instance()) Vyrn_SFX::Instance()->Play_SideQuestDialogue();
}

void SideQuestManager::AbortQuest() {
    if (isActiveQuest()) CurrentActiveQuest->AbortQuest();
}

void SideQuestManager::OnQuestEnded(Ref<QuestInstance> quest, QuestResult) {
    if (CurrentActiveQuest == quest) CurrentActiveQuest = nullptr;
}

// ---- where, and what ----

Ref<Transform> SideQuestManager::ReferenceFor(SideQuestType quest) {
    return quest == SideQuestType::PlaneFall ? PlaceInArea(PlaneSpawnArea) : nullptr;
}

PrefabSelector SideQuestManager::PrefabFor(SideQuestType quest) const {
    if (quest == SideQuestType::BuildingFire) return BuildingFirePreset;
    if (quest == SideQuestType::PlaneFall) return PlaneFallPreset;
    return {};
}

Ref<Transform> SideQuestManager::PlaceInArea(const Ref<ShapeArea>& area) {
    constexpr int Samples = 12;
    constexpr float Away = 620;  // metres: some seconds of flight, and still in sight
    if (!area) return nullptr;
    const Vec3 hero = GameManager::Instance()->VyrnPosition();
    const auto miss = [&](Vec3 place) { return std::abs(Distance(place, hero) - Away); };
    Vec3 best = area->GetRandomPosition();
    for (int i = 1; i < Samples; ++i)
        if (const Vec3 other = area->GetRandomPosition(); miss(other) < miss(best)) best = other;
    areaPoint->SetPosition(best);
    return areaPoint;
}

}  // namespace game
