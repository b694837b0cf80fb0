/*
 * Starts one incident at a time and clears up after it. A request is turned into a place and a
 * prefab, the prefab becomes a quest below this object, and the quest gets its difficulty, rewards
 * and end handler before it is started. When it reports its end, the slot is free for the next
 * request, and a short-lived object marks the spot for Terror.
 */
#include "game/quests/SideQuestManager.h"

#include "engine/core/Enum.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/scene/Scene.h"
#include "game/foundation/areas/ShapeArea.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/hero/body/Vyrn_SFX.h"
#include "game/population/Terror.h"
#include "game/quests/QuestInstance.h"
#include "game/session/GameManager.h"

namespace game {

void SideQuestManager::OnCreated() { areaPoint = NewObject("place of the next incident", Object()); }

void SideQuestManager::StartQuest(SideQuestType quest, std::shared_ptr<SideQuestDifficultyData> difficultyOverride) {
    StartQuest(quest, ReferenceFor(quest), std::move(difficultyOverride));
}

void SideQuestManager::StartQuest(SideQuestType quest, const Ref<Transform>& reference,
                                  std::shared_ptr<SideQuestDifficultyData> difficultyOverride) {
    constexpr float Remarks = 0.5f;  // how often he says something
    if (isActiveQuest())
        return Log::Warning("no ", EnumName(quest), " while there is ", CurrentActiveQuest->Object()->Name);
    const Ref<SceneObject> prefab = PrefabFor(quest);
    if (!prefab) return Log::Error("there is no incident of the kind ", EnumName(quest));

    // Without a reference the quest is made at the manager's own place, but is still told below
    // that it got none.
    const Ref<Transform> place = reference ? reference : Ref<Transform>(Object());
    const Ref<SceneObject> object = Instantiate(prefab, place->Pose(), Object());
    const Ref<QuestInstance> made = object->Get<QuestInstance>();
    if (!made) {
        Destroy(object);
        return Log::Error(prefab->Name, " is no incident");
    }
    // The slot is filled and the handler added before the start, because a quest can give up while
    // it begins, as one without any places does; its end then empties the slot again.
    CurrentActiveQuest = made;
    made->QuestType = quest;
    made->Difficulty = difficultyOverride ? std::move(difficultyOverride) : Difficulty;
    if (made->Difficulty) made->RollRewards(*made->Difficulty);
    made->OnQuestEnd.Add(this, [this, made](QuestResult result) { OnQuestEnded(made, result); });
    made->StartQuest(reference);
    Terror::AskForHelp(object);
    // Asked again, since the quest may already be over by now.
    if (isActiveQuest() && Random::Value() < Remarks && Vyrn_SFX::Instance())
        Vyrn_SFX::Instance()->Play_SideQuestDialogue();
}

void SideQuestManager::AbortQuest() {
    if (isActiveQuest()) CurrentActiveQuest->AbortQuest();
}

void SideQuestManager::OnQuestEnded(const Ref<QuestInstance>& quest, QuestResult) {
    constexpr float StillBurns = 20;  // seconds: nobody calls the police because of cars that burst now
    // The end of another quest must not empty the slot of the current one.
    if (CurrentActiveQuest == quest) CurrentActiveQuest = nullptr;
    if (Scene::Leaving()) return;
    const Ref<SceneObject> place = NewObject("helped here", Object());
    place->SetPosition(quest->Object()->Position());
    Terror::AskForHelp(place);
    Destroy(place, StillBurns);
}

// ---- where, and what ----

/// Any of them that is there.
template <class List>
static auto PickRandom(const List& list) {
    // Starts at a random entry and goes round once: with 4 entries and start 3 it looks at 3, 0,
    // 1, 2 and takes the first that is there. An empty list skips the draw and gives an empty
    // value.
    const size_t count = list.size(), start = count ? size_t(Random::Range(0, int(count))) : 0;
    for (size_t i = 0; i < count; ++i)
        if (const auto& one = list[(start + i) % count]) return one;
    return typename List::value_type{};
}

Ref<Transform> SideQuestManager::ReferenceFor(SideQuestType quest) {
    switch (quest) {
        case SideQuestType::Crime: return PickRandom(CrimePoints);
        case SideQuestType::StuckBetween: return PickRandom(StuckGroups);
        case SideQuestType::WaterRescue: return PickRandom(WaterRescuePoint);
        // No place is chosen here; the quest is started with an empty reference.
        case SideQuestType::BuildingFire: return nullptr;
        case SideQuestType::PlaneFall: return PlaceInArea(PlaneSpawnArea);
        case SideQuestType::Meteor: return PlaceInArea(MeteorSpawnArea);
    }
    return nullptr;
}

Ref<SceneObject> SideQuestManager::PrefabFor(SideQuestType quest) const {
    const auto single = [](const PrefabSelector& preset) -> Ref<SceneObject> {
        return SelectorUtil::isNull(preset) ? nullptr : preset.Asset();
    };
    switch (quest) {
        case SideQuestType::Crime: return PickRandom(CrimePreset.Assets());
        case SideQuestType::StuckBetween: return single(StuckPreset);
        case SideQuestType::WaterRescue: return single(WaterRescuePreset);
        case SideQuestType::BuildingFire: return single(BuildingFirePreset);
        case SideQuestType::PlaneFall: return single(PlaneFallPreset);
        case SideQuestType::Meteor: return single(MeteorPreset);
    }
    return nullptr;
}

Ref<Transform> SideQuestManager::PlaceInArea(const Ref<ShapeArea>& area) {
    if (!area) return nullptr;
    // One object is moved for these requests, so a reference kept from an earlier one moves too.
    areaPoint->SetPosition(area->GetFarestRandomPositions(GameManager::Instance()->VyrnPosition()));
    return areaPoint;
}

}  // namespace game
