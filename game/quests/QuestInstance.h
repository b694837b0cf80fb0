#pragma once
#include "engine/core/Event.h"
#include "engine/core/Fresh.h"
#include "engine/core/Maths.h"
#include "engine/scene/SceneObject.h"
#include "game/quests/SideQuestDifficultyData.h"

#include <optional>

namespace game {

class GenericPedestrian;
class MapMarker;
class Sentence;
class SequenceInstance;
class VyrnInsideCheck;

enum class QuestResult { Success, Failed, Aborted };

/// Something in the city that needs the hero. It begins once, may wait for him to come near, and ends once: won, lost,
/// or called off without a verdict. Then it counts, pays, tells of it and destroys its object.
///
/// A mistake ends it, too: what its steps and routines throw is reported, and it is called off. Else it would go on for
/// ever, and nothing else could happen in the city.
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
    std::shared_ptr<Sentence> Regret;                     ///< Said when he was no help. None: only that it is lost.
    std::shared_ptr<Sentence> Fault;                      ///< Takes its place when he could have helped.
    Ref<game::MapMarker> QuestMarker;
    Ref<Transform> Reference;          ///< Where it was asked for, if anybody said so.
    Ref<VyrnInsideCheck> StartRadius;  ///< While it waits for him to come near.

    void StartQuest(const Ref<Transform>& reference = nullptr);
    void SucceedQuest() { EndQuest(QuestResult::Success); }
    void FailQuest() { EndQuest(QuestResult::Failed); }
    void AbortQuest() { EndQuest(QuestResult::Aborted); }
    void EndWithSuccess(bool success) { EndQuest(success ? QuestResult::Success : QuestResult::Failed); }
    void EndQuest(QuestResult result);
    bool IsRunning() const { return _isRunning; }
    bool IsFinished() const { return _isFinished; }

    virtual void RollRewards(const SideQuestDifficultyData& difficulty);
    void SetRolledRewards(const RolledRewards& rewards) { _rewards = rewards; }
    bool HasRolledRewards() const { return _rewards.has_value(); }  ///< Else it earns and costs what is usual.
    RolledRewards Rewards() const { return _rewards.value_or(RolledRewards{}); }

    virtual int RescuedCount() const { return -1; }  ///< −1: doesn't apply.
    virtual int LostCount() const { return -1; }
    virtual bool HasHelped() const { return true; }               ///< Else nobody thanks him, even if all ended well.
    virtual bool AwaitsHim() const { return bool(StartRadius); }  ///< He hasn't come yet.

    static void MakeCheer(const Ref<GenericPedestrian>& pedestrian, float delay);

protected:
    // What each kind of quest fills in.
    virtual void OnFirstFrame();
    virtual void OnQuestResult(QuestResult result) = 0;  ///< Also when it is called off.
    virtual void ApplyDifficulty(const SideQuestDifficultyData&) {}
    virtual void BeginQuest() = 0;
    virtual void CleanupQuest(QuestResult) {}
    virtual void TickQuest() {}                       ///< Every frame,
    virtual void FixedTickQuest() {}                  ///< and every physics step, from its start to its end.
    virtual bool CanMeetHim() const { return true; }  ///< Else it waits, though he is near, until it can.

    void GrantRewards(QuestResult result) const;  ///< Nothing when it was called off.

    /// `action` runs once, when he is within so many metres of `centre`, which may move; of the quest itself without
    /// one. `position`: another place in the world that moves with it.
    void ArmStartRadius(float radius, Delegate<void()> action, const Ref<Transform>& centre = nullptr,
                        Vec3 position = Vec3(0));
    void DisarmStartRadius();

    void LeadTo(const Ref<Transform>& place, Vec3 offset = Vec3(0));  ///< `QuestMarker` shows him the way.
    /// Through black, once no other one plays; goes on when it has ended, or can't be played.
    Routine PlaySequence(Ref<SequenceInstance> sequence);

    /// As for any component; but what the routine throws ends the quest.
    RoutineHandle StartRoutine(Routine routine);
    void StartRoutine(RoutineHandle& handle, Routine routine);

    void OnDestroyed() override { DisarmStartRadius(); }

private:
    void OnStarted() final { OnFirstFrame(); }
    void UpdateMe() final;
    void FixedUpdateMe() final;
    template <class F>
    void Try(F step);
    Routine Try(Routine routine);
    void ShowSigns(bool shown) const;
    void Count(QuestResult result) const;
    void OnHeroNear(bool isInside);
    Routine MeetHimLater();

    Fresh<bool> _isRunning{false}, _isFinished{false}, _isPutOff{false};
    Fresh<double> _startTime{0.0};  // real time
    std::optional<RolledRewards> _rewards;
    Delegate<void()> startRadiusAction;
    RoutineHandle _untilHeIsFree;  // he is near, but busy
};

}  // namespace game
