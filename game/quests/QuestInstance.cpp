/*
 * Carries a quest from StartQuest through its frames to EndQuest, each of which takes effect once.
 * What a kind of quest fills in as its beginning, ticks and routines runs inside Try, so an
 * exception there calls the quest off. A start radius can hold back an action until the hero is
 * near and free; OnHeroNear then runs it, or MeetHimLater waits for him.
 */
#include "game/quests/QuestInstance.h"

#include "engine/core/Enum.h"
#include "engine/core/Guard.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "game/arena/BatSwarmChallenge.h"
#include "game/cinematics/SequenceManager.h"
#include "game/hero/movement/VyrnInsideCheck.h"
#include "game/hud/CelebrationBox.h"
#include "game/hud/GameplayHUD.h"
#include "game/hud/MapMarker.h"
#include "game/hud/ScreenMarker.h"
#include "game/people/AIPedestrianController.h"
#include "game/races/TraversalChallengeManager.h"
#include "game/session/GameManager.h"
#include "game/session/progress/ProgressStore.h"
#include "game/session/progress/VyrnAnalytics.h"

namespace game {

static constexpr QuestInstance::RolledRewards UsualRewards{250, 25, 25};

void QuestInstance::OnFirstFrame() {
    if (AutoStart) StartQuest();
}

void QuestInstance::StartQuest(const Ref<Transform>& reference) {
    if (_isRunning || _isFinished) return;
    Reference = reference;
    _isRunning = true;
    _startTime = Time::UnscaledNow();
    if (Difficulty) {
        // Rewards that were set before the start stay. The difficulty is applied before
        // BeginQuest, which can then read the rolled values.
        if (!HasRolledRewards()) RollRewards(*Difficulty);
        ApplyDifficulty(*Difficulty);
    }
    OnQuestStart();
    Try([this] { BeginQuest(); });
}

void QuestInstance::RollRewards(const SideQuestDifficultyData& difficulty) {
    RolledRewards rolled;
    if (difficulty.TryRollRewards(QuestType, rolled)) SetRolledRewards(rolled);
}

/// He can't come meanwhile, so its time stands still; and what begins with a film would tear him out of his own.
static bool IsHeroTaken() { return BatSwarmChallenge::IsRunning() || TraversalChallengeManager::IsRunning(); }

void QuestInstance::UpdateMe() {
    const bool isTaken = IsHeroTaken();
    if (std::exchange(*_isPutOff, isTaken) != isTaken) ShowSigns(!isTaken);
    if (_isRunning && !isTaken) Try([this] { TickQuest(); });
}

void QuestInstance::FixedUpdateMe() {
    if (_isRunning && !IsHeroTaken()) Try([this] { FixedTickQuest(); });
}

/// In a race they would lead him off its way.
void QuestInstance::ShowSigns(bool shown) const {
    // Switches the component and not its object, so a sign that the quest itself has hidden
    // through its object doesn't appear when this enables it again.
    for (const Ref<ScreenMarker>& sign : Object()->InChildren<ScreenMarker>(true)) sign->SetEnabled(shown);
}

// ---- a mistake ends the quest ----

template <class F>
void QuestInstance::Try(F step) {
    // Stays false if the step throws, which is how the failure is noticed after Guarded. If the
    // step had already ended the quest, AbortQuest does nothing.
    bool isDone = false;
    Guarded(*this, "in its quest", [&] {
        step();
        isDone = true;
    });
    if (!isDone) AbortQuest();
}

// The guard above would be left at the first wait, so a routine needs its own. It is taken by
// value, and lives as long as this wrapper does.
Routine QuestInstance::Try(Routine routine) {
    try {
        co_await std::move(routine);
    } catch (...) {
        AbortQuest();
        throw;  // whoever runs routines reports it
    }
}

RoutineHandle QuestInstance::StartRoutine(Routine routine) { return Component::StartRoutine(Try(std::move(routine))); }
void QuestInstance::StartRoutine(RoutineHandle& handle, Routine routine) {
    Component::StartRoutine(handle, Try(std::move(routine)));
}

// ---- the end ----

void QuestInstance::EndQuest(QuestResult result) {
    if (_isFinished) return;
    // Both flags change before anything is called, so a handler or cleanup that ends the quest
    // again returns at the check above, and the first result stands.
    _isRunning = false;
    _isFinished = true;
    DisarmStartRadius();
    if (result != QuestResult::Aborted) Count(result);
    // Guarded apart from each other: if the rewards throw, the cleanup still runs.
    Guarded(*this, "as its quest ends", [&] { OnQuestResult(result); });
    Guarded(*this, "as its quest ends", [&] { CleanupQuest(result); });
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
    if (result == QuestResult::Aborted) return;
    const RolledRewards rewards = _rewards.value_or(UsualRewards);
    // If he has won without helping, the box shows a failure with Regret, yet credits and
    // reputation are still given, with isThanked false.
    const bool isWon = result == QuestResult::Success, isThanked = isWon && HasHelped();
    if (isThanked)
        CelebrationBox::AddCompleted();
    else
        CelebrationBox::AddFailed(Regret);
    if (isWon && GameManager::CreditsLookup(rewards.Credits, isThanked))
        VyrnAnalytics::CreditsEarned(rewards.Credits, VyrnAnalytics::ItemSideQuest, EnumName(QuestType));
    // A lost quest with a FailedReputation of 25 passes -25; zero skips the call.
    if (const int reputation = isWon ? rewards.Reputation : -rewards.FailedReputation)
        GameManager::ReputationLookup(reputation, isThanked || !isWon);
}

// ---- waiting for the hero ----

void QuestInstance::ArmStartRadius(float radius, Delegate<void()> action, const Ref<Transform>& centre, Vec3 position) {
    DisarmStartRadius();
    startRadiusAction = std::move(action);
    StartRadius = GameManager::CreateVyrnCheckRadius(centre ? centre : Ref<Transform>(Object()), radius, position);
    if (StartRadius) StartRadius->OnInsideStateChanged.Add(this, &QuestInstance::OnHeroNear);
}

void QuestInstance::DisarmStartRadius() {
    _untilHeIsFree.Stop();
    startRadiusAction = {};
    if (!StartRadius) return;
    StartRadius->OnInsideStateChanged.Remove(this, &QuestInstance::OnHeroNear);
    Destroy(StartRadius->Object());
    StartRadius = nullptr;
}

Routine QuestInstance::MeetHimLater() {
    co_await Until([this] { return !IsHeroTaken() && CanMeetHim(); });
    OnHeroNear(true);
}

void QuestInstance::OnHeroNear(bool isInside) {
    // Whether he leaves or comes near again, an earlier wait is over; so at most one MeetHimLater
    // is pending.
    _untilHeIsFree.Stop();
    if (!isInside || _isFinished) return;
    if (IsHeroTaken() || !CanMeetHim()) return StartRoutine(_untilHeIsFree, MeetHimLater());
    // Copied first, because DisarmStartRadius clears it. Disarming before the call makes it run
    // once, and lets the action arm a new radius that stays.
    const Delegate<void()> action = startRadiusAction;
    DisarmStartRadius();
    if (action) Try(action);
}

void QuestInstance::LeadTo(const Ref<Transform>& place, Vec3 offset) {
    if (!QuestMarker) return;
    GameManager::SetMarkerTarget(QuestMarker->Object(), place, offset);
    QuestMarker->Visible = true;
    QuestMarker->Highlight(true);
    if (const auto onScreen = QuestMarker->Object()->Get<ScreenMarker>()) onScreen->Blink();
}

// Waits until no sequence plays, then starts this one and waits for its end. Without a sequence
// the caller simply goes on. If the quest has finished meanwhile, the last loop holds the caller
// back, so PlayCutscene doesn't start a fall after the end.
Routine QuestInstance::PlaySequence(Ref<SequenceInstance> sequence) {
    const Ref<SequenceManager> manager = SequenceManager::Instance();
    co_await Until([manager] { return !manager->IsBusy(); });
    if (!sequence) co_return;
    manager->FadeToSequenceInstanced(sequence);
    co_await manager->EndOf(sequence);
    while (_isFinished) co_await NextFrame();  // nothing follows any more; it goes with its object
}

void QuestInstance::MakeCheer(const Ref<GenericPedestrian>& pedestrian, float delay) {
    const auto person = pedestrian ? pedestrian->Object()->Get<AIPedestrianController>() : nullptr;
    if (!person) return;
    // The voice comes at once; the delay applies to the cheer.
    person->PlayVoice(VoiceKind::Relief, true);
    person->ForceStartReaction(PedestrianReaction::Cheer, delay);
}

}  // namespace game
