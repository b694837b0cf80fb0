// What somebody who looks from outside can see of the game: a test, a script, the log of a run.
#include "engine/core/Enum.h"
#include "engine/platform/Watch.h"
#include "engine/scene/Scene.h"
#include "game/city/grid/TavroChunksGlobal.h"
#include "game/destruction/SingleBuilding.h"
#include "game/hero/VyrnState.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/people/GenericPedestrian.h"
#include "game/population/CityAliveManager.h"
#include "game/quests/QuestInstance.h"
#include "game/quests/SideQuestManager.h"
#include "game/session/GameManager.h"
#include "game/session/progress/ProgressStore.h"
#include "game/sky/TavroSkyControl.h"
#include "game/story/MainQuestProgress.h"
#include "game/traffic/GenericVehicleVisual.h"

#include <algorithm>

namespace game {

namespace {

/// Who can be struck and is no passer-by.
size_t CountFoes() {
    // Targets below a GenericPedestrian are passers-by. Those with a parent target are parts of
    // something larger, so a foe with several targets counts once.
    const auto targets = Scene::All<VyrnCombatTarget>();
    return size_t(std::ranges::count_if(targets, [](const Ref<VyrnCombatTarget>& target) {
        return !target->Object()->InParents<GenericPedestrian>() && !target->HasParentTarget();
    }));
}

size_t CountFallen() {
    size_t fallen = 0;
    if (const Ref<TavroChunksGlobal> city = TavroChunksGlobal::Instance())
        for (const Ref<SingleChunk>& chunk : city->AllChunks())
            fallen += size_t(std::ranges::count_if(chunk->BuildingsData, [](const Ref<SingleBuilding>& building) {
                // An entry whose building no longer exists counts as fallen too, since the list of
                // the chunk can still hold its empty reference.
                return !building || building->isDestroyed();
            }));
    return fallen;
}

}  // namespace

// Registers a name and a function for each value, under this manager as owner. The functions look
// up their source when they run and keep no reference, so they can be registered in OnCreated,
// before the hero or the city exists. Each has an answer for a missing source.
void GameManager::ShowWhatMatters() {
    Watch::Add("people", this, [] { return Scene::All<GenericPedestrian>().size(); });
    Watch::Add("vehicles", this, [] { return Scene::All<GenericVehicleVisual>().size(); });
    Watch::Add("foes", this, CountFoes);
    Watch::Add("fallen", this, CountFallen);
    Watch::Add("heat", this, [] {
        const Ref<CityAliveManager> city = CityAliveManager::Instance();
        return city ? city->Pursuit.HeatLevel : 0;
    });
    Watch::Add("health", this, [] {
        const Ref<VyrnState> hero = VyrnState::TryGetInstance();  // who only looks makes none
        // An empty value means that there is no hero, which a reader can tell from a health of 0.
        return hero ? Json(hero->Health) : Json();
    });
    Watch::Add("credits", this, ProgressStore::Credits);
    Watch::Add("hour", this, [] {
        const Ref<TavroSkyControl> sky = TavroSkyControl::Instance();
        if (!sky) return Json();
        // A fixed preset goes before the running timeline: while one is set, its hour is what is
        // shown.
        return Json(sky->staticPreset ? sky->staticPreset->Hour : sky->timeline);
    });
    Watch::Add("mission", this, [] {
        const Ref<SideQuestManager> quests = SideQuestManager::Instance();
        // Without an active quest the text is empty. CurrentActiveQuest is read only after
        // isActiveQuest has confirmed one.
        return quests && quests->isActiveQuest() ? std::string(EnumName(quests->CurrentActiveQuest->QuestType)) : "";
    });
    // The flag selects which side quests are counted: true for those won, false for those lost.
    Watch::Add("won", this, [] { return ProgressStore::GetTotalSideQuests(true); });
    Watch::Add("lost", this, [] { return ProgressStore::GetTotalSideQuests(false); });
    // The chapter that tells its steps, not the one whose turn it is in `GameLoadManager`.
    Watch::Add("chapter", this, [] {
        const Ref<MainQuestProgress> chapter = MainQuestProgress::ActiveChapter;
        return chapter ? chapter->ChapterIndex : 0;
    });
    Watch::Add("step", this, [] {
        const Ref<MainQuestProgress> chapter = MainQuestProgress::ActiveChapter;
        // -1 stands for no chapter, because 0 can be a real step.
        return chapter ? chapter->CurrentStep : -1;
    });
}

}  // namespace game
