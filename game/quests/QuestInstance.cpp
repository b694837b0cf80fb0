#include "game/quests/QuestInstance.h"

#include "engine/core/Time.h"
#include "game/hero/movement/VyrnInsideCheck.h"
#include "game/hud/CelebrationBox.h"
#include "game/hud/GameplayHUD.h"
#include "game/people/AIPedestrianController.h"
#include "game/session/GameManager.h"
#include "game/session/progress/ProgressStore.h"
#include "game/session/progress/VyrnAnalytics.h"

namespace game {

static constexpr QuestInstance::RolledRewards UsualRewards{250, 25, 25};

void QuestInstance::OnStarted() {
    if (AutoStart) StartQuest();
}

void QuestInstance::UpdateMe() {
    if (_isRunning) TickQuest();
}

void QuestInstance::StartQuest(const Ref<Transform>& reference) {
    if (_isRunning || _isFinished) return;
    Reference = reference;
    _isRunning = true;
    _startTime = Time::UnscaledNow();
    if (Difficulty) {
        if (!_rewards) RollRewards(*Difficulty);
        ApplyDifficulty(*Difficulty);
    }
    OnQuestStart();
    BeginQuest();
}

void QuestInstance::RollRewards(const SideQuestDifficultyData& difficulty) {
    RolledRewards rolled;
    if (difficulty.TryRollRewards(QuestType, rolled)) _rewards = rolled;
}

// ---- the end ----

void QuestInstance::EndQuest(QuestResult result) {
    if (_isFinished) return;
    _isRunning = false;
    _isFinished = true;
    DisarmStartRadius();
    if (result != QuestResult::Aborted) {
        Count(result);
        GrantRewards(result);
    }
    CleanupQuest(result);
    OnQuestEnd(result);
    OnAnyQuestEnd(this, result);
    Destroy(Object());
}

void QuestInstance::Count(QuestResult result) const {
    constexpr float BarSpeed = 2.5f;
    const bool isWon = result == QuestResult::Success;
    ProgressStore::RecordSideQuest(QuestType, isWon);
    VyrnAnalytics::SideQuestEnded(QuestType, isWon, float(Time::UnscaledNow() - _startTime));
    VyrnAnalytics::SideQuestRescues(QuestType, RescuedCount(), LostCount());
    if (isWon) GameplayHUD::HealthRestoreUpTo(SuccessHealTo, BarSpeed);
}

void QuestInstance::GrantRewards(QuestResult result) const {
    const RolledRewards rewards = _rewards.value_or(UsualRewards);
    if (result == QuestResult::Failed) {
        CelebrationBox::AddFailed();
        if (rewards.FailedReputation) GameManager::ReputationLookup(-rewards.FailedReputation, true);
        return;
    }
    CelebrationBox::AddCompleted();
    if (rewards.Credits) GameManager::CreditsLookup(rewards.Credits, true);
    if (rewards.Reputation) GameManager::ReputationLookup(rewards.Reputation, true);
}

// ---- waiting for the hero ----

void QuestInstance::ArmStartRadius(float radius, Delegate<void()> action, const Ref<Transform>& centre) {
    DisarmStartRadius();
    _startRadiusAction = std::move(action);
    _startRadius = GameManager::CreateVyrnCheckRadius(centre, radius, Vec3(0));
    if (_startRadius) _startRadius->OnInsideStateChanged.Add(this, &QuestInstance::OnHeroNear);
}

void QuestInstance::DisarmStartRadius() {
    _startRadiusAction = {};
    if (!_startRadius) return;
    _startRadius->OnInsideStateChanged.Remove(this, &QuestInstance::OnHeroNear);
    Destroy(Ref<SceneObject>(_startRadius->Object()));
    _startRadius = nullptr;
}

void QuestInstance::OnHeroNear(bool isInside) {
    if (!isInside || _isFinished) return;
    const Delegate<void()> action = _startRadiusAction;
    DisarmStartRadius();
    if (action) action();
}

void QuestInstance::MakeCheer(const Ref<GenericPedestrian>& pedestrian, float delay) {
    const auto person = pedestrian ? pedestrian->Object()->Get<AIPedestrianController>() : nullptr;
    if (person) person->ForceStartReaction(PedestrianReaction::Cheer, delay);
}

}  // namespace game
