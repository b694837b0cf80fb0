#pragma once
#include "engine/core/Event.h"
#include "engine/core/Fresh.h"
#include "engine/scene/SceneObject.h"
#include "game/quests/SideQuestDifficultyData.h"

#include <optional>

namespace game {

class GenericPedestrian;
class MapMarker;
class VyrnInsideCheck;

enum class QuestResult { Success, Failed, Aborted };

/// Something in the city that needs the hero. It begins once, may wait for him to come near, and ends once: won, lost,
/// or called off without a verdict. Then it counts, pays, tells of it and destroys its object.
class QuestInstance : public DispatchedBehaviour {
public:
    using RolledRewards = SideQuestDifficultyData::RolledRewards;
    static constexpr float SuccessHealTo = 50;  ///< Health that he has at least when he has won.

    Event<> OnQuestStart;
    Event<QuestResult> OnQuestEnd;
    static inline Event<Ref<QuestInstance>, QuestResult> OnAnyQuestEnd;

    SideQuestType QuestType = SideQuestType::Crime;
    bool AutoStart = false;                               ///< In its first frame.
    std::shared_ptr<SideQuestDifficultyData> Difficulty;  ///< None: as its template says, for the usual rewards.
    Ref<MapMarker> QuestMarker;
    Ref<Transform> Reference;  ///< Where it was asked for, if anybody said so.

    void StartQuest(const Ref<Transform>& reference = nullptr);
    void EndQuest(QuestResult result);
    void SucceedQuest() { EndQuest(QuestResult::Success); }
    void FailQuest() { EndQuest(QuestResult::Failed); }
    void AbortQuest() { EndQuest(QuestResult::Aborted); }
    bool IsRunning() const { return _isRunning; }
    bool IsFinished() const { return _isFinished; }

    virtual void RollRewards(const SideQuestDifficultyData& difficulty);
    void SetRolledRewards(const RolledRewards& rewards) { _rewards = rewards; }

    static void MakeCheer(const Ref<GenericPedestrian>& pedestrian, float delay);

protected:
    virtual int RescuedCount() const { return -1; }  ///< −1: doesn't apply.
    virtual int LostCount() const { return -1; }
    virtual void ApplyDifficulty(const SideQuestDifficultyData&) {}
    virtual void BeginQuest() = 0;
    virtual void TickQuest() {}
    virtual void CleanupQuest(QuestResult) {}

    /// `action` runs once, when he is within so many metres of `centre`, which may move.
    void ArmStartRadius(float radius, Delegate<void()> action, const Ref<Transform>& centre);
    void DisarmStartRadius();

    void OnStarted() override;
    void OnDestroyed() override { DisarmStartRadius(); }
    void UpdateMe() override;

private:
    void Count(QuestResult result) const;
    void GrantRewards(QuestResult result) const;
    void OnHeroNear(bool isInside);

    Fresh<bool> _isRunning{false}, _isFinished{false};
    Fresh<double> _startTime{0.0};
    std::optional<RolledRewards> _rewards;
    Ref<VyrnInsideCheck> _startRadius;
    Delegate<void()> _startRadiusAction;
};

}  // namespace game
