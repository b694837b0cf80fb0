#pragma once
#include "game/quests/QuestBar.h"
#include "game/quests/QuestInstance.h"

#include <vector>

namespace game {

class Onlookers;
class ScreenMarker;
class VyrnController;

/// People are drowning. The hero takes one after the other out of the water and lets go of them at the hospital; whom
/// he lets go elsewhere waits there for him. He has won if he saved anybody.
class SwimRescueQuest : public QuestInstance {
public:
    static constexpr int MaxTargetToSave = 3;
    static constexpr float SecondsPerTarget = 90;  ///< At least.
    enum class State { Struggling, PickedUp, ToHospital };

    State currentState = State::Struggling;
    float questTimer = 180;      ///< Seconds from when he comes.
    float spawnRadius = 20;      ///< Metres around here in which they swim.
    int targetToSave = 3;        ///< Swimmers.
    float vyrnCheckRadius = 40;  ///< Metres in which he has come.
    PrefabSelector TimerBar, SwimRescueBar;
    Ref<ScreenMarker> rescueScreenMarker;  ///< Copied for the place and for each of them.
    Ref<ScreenMarker> medicScreenMarker;   ///< Of the hospital.
    Ref<Onlookers> Medics;                 ///< Wait for him there; may be none.

    int RescuedCount() const override { return _rescuedCount; }
    int LostCount() const override { return _lostCount; }
    bool AwaitsHim() const override { return !_heroArrived; }
    const std::vector<Ref<GenericPedestrian>>& Swimmers() const { return _swimmers; }  ///< Still in danger.

protected:
    void ApplyDifficulty(const SideQuestDifficultyData& difficulty) override;
    void BeginQuest() override;
    void TickQuest() override;
    void OnQuestResult(QuestResult result) override { GrantRewards(result); }
    void CleanupQuest(QuestResult result) override;

private:
    void SpawnSwimmers();
    bool HeroInArea() const;
    void OnHeroArrived();
    void WatchSwimmers();
    void WatchDelivery();
    void Deliver();
    void ShowWayToHospital(bool shown);
    void Forget(size_t index);
    void ReleaseSwimmer(const Ref<GenericPedestrian>& swimmer);
    void CreateBars();
    void UpdateBar();

    Ref<VyrnController> _hero;
    std::vector<Ref<GenericPedestrian>> _swimmers;  // whose fate is open,
    std::vector<Ref<ScreenMarker>> _markers;        // and the marker of each
    std::vector<Ref<GenericPedestrian>> _held;      // whom this leads
    Ref<GenericPedestrian> _carried;
    Ref<ScreenMarker> _areaMarker;
    QuestBar _timerBar, _rescueBar;
    bool _heroArrived = false, _isExpected = false;  // the last by the medics
    int _madeCount = 0, _rescuedCount = 0, _lostCount = 0;
    float _remainingTime = 0;
};

}  // namespace game
