#pragma once
#include "game/quests/QuestBar.h"
#include "game/quests/QuestInstance.h"

#include <vector>

namespace game {

class Onlookers;
class ScreenMarker;
class StuckBetweenInstance;

/// People lie under fallen stones. The hero breaks these or takes them away before the time is up, and leaves nobody
/// there.
class StuckBetweenQuest : public QuestInstance {
public:
    float questTimer = 180;      ///< Seconds from when he comes.
    PrefabSelector StuckPrefab;  ///< Somebody under his stones: has a `StuckBetweenInstance`.
    Int2 spawnCount{2, 4};       ///< How many places have somebody.
    Ref<Transform> SpawnGroups;  ///< Its children are these places, unless the quest was asked for somewhere else.
    PrefabSelector QuestBar;
    float startAreaRadius = 40;           ///< Metres in which he has come.
    Ref<ScreenMarker> stuckScreenMarker;  ///< Copied for the place, then for everybody.
    Ref<game::Onlookers> Onlookers;       ///< May be none.

    int RescuedCount() const override { return _rescuedCount; }
    int LostCount() const override { return _lostCount; }
    std::vector<Ref<GenericPedestrian>> Trapped() const;  ///< Who still lies there.

protected:
    void ApplyDifficulty(const SideQuestDifficultyData& difficulty) override;
    void BeginQuest() override;
    void TickQuest() override;
    void OnQuestResult(QuestResult result) override { GrantRewards(result); }
    void CleanupQuest(QuestResult result) override;

private:
    void ChoosePoints();
    Vec3 PointsCentre() const;
    void OnAreaReached();
    void SpawnTrapped();
    void OnPersonFreed(const Ref<StuckBetweenInstance>& person);
    void Forget(size_t index);
    void UpdateBar();

    std::vector<Ref<Transform>> _chosenPoints;
    std::vector<Ref<StuckBetweenInstance>> _trapped;
    std::vector<Ref<ScreenMarker>> _markers;  // of each of them
    Ref<ScreenMarker> _startMarker;
    game::QuestBar _bar;
    bool _timerRunning = false;
    int _spawnedCount = 0, _rescuedCount = 0, _lostCount = 0;
    float _remainingTime = 0;
};

}  // namespace game
