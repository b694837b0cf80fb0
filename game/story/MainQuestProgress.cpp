/*
 * Leads a chapter of the main story from start to end as a row of numbered steps, whose routines
 * the derived chapter supplies through EnterStep. StartChapter resumes from the slot, GoToStep
 * replaces the running routine, and CompleteChapter writes the next chapter into the slot. Beside
 * the steps runs a count of goals, filled by quests that end; its completion releases a step that
 * waits in AnswerCalls. The slot holds chapter, step and the sum of the goals, while Preferences
 * hold where a fight was last begun or won. The remaining routines are waits and displays for the
 * steps.
 */
#include "game/story/MainQuestProgress.h"

#include "engine/core/Enum.h"
#include "engine/core/Log.h"
#include "engine/core/Raised.h"
#include "engine/core/Time.h"
#include "engine/platform/Preferences.h"
#include "game/cinematics/SequenceHolder.h"
#include "game/cinematics/SequenceInstance.h"
#include "game/cinematics/SequenceManager.h"
#include "game/hero/VyrnController.h"
#include "game/hero/VyrnState.h"
#include "game/hero/movement/VyrnInsideCheck.h"
#include "game/hud/CelebrationBox.h"
#include "game/hud/GameplayHUD.h"
#include "game/hud/QuestInstructionHUD.h"
#include "game/people/CityAmbience.h"
#include "game/quests/ChaseQuest.h"
#include "game/quests/SideQuestManager.h"
#include "game/session/GameManager.h"
#include "game/session/progress/VyrnAnalytics.h"
#include "game/view/CamControl.h"

#include <algorithm>
#include <cmath>

namespace game {

static constexpr float Percent = 100;
static constexpr std::string_view FightKey = "story fight";      // where the one is that began last
static constexpr std::string_view VictoryKey = "story victory";  // and the one that was won last

// ---- from its start to its end ----

void MainQuestProgress::OnStarted() {
    if (AutoStart && IsSlotOnThisChapter()) StartChapter();
}

void MainQuestProgress::OnDestroyed() {
    if (ActiveChapter == this) ActiveChapter = nullptr;
}

void MainQuestProgress::StartChapter() {
    // A chapter object runs once: nothing here leads back to Idle.
    if (State != ChapterState::Idle) return;
    State = ChapterState::Running;
    ActiveChapter = this;
    _chapterStartTime = Time::UnscaledNow();
    VyrnAnalytics::ChapterStarted(AnalyticsId());
    OnChapterStarted();
    OnChapterStart();
    if (UseProgression && ProgressionOnChapterStart) StartProgression();
    // After StartProgression, so that a saved count finds goals to fill. If they don't run yet,
    // the count waits until a step starts them.
    RestoreFromSlot();
    // Reached without a step when the slot belongs to another chapter, isn't used, or stands at
    // step 0.
    if (CurrentStep < 0) GoToStep(0);
    const Ref<SequenceManager> sequences = SequenceManager::Instance();
    if (!IsRunning() && sequences) sequences->FadeOut();  // it was only left to end: no film lifts the black
}

void MainQuestProgress::CompleteChapter() {
    if (!IsRunning()) return;
    // Set first: whatever ExitStep or a listener does from here on, GoToStep refuses to move a
    // chapter that isn't running.
    State = ChapterState::Completed;
    StopProgression();
    VyrnAnalytics::ChapterCompleted(AnalyticsId(), float(Time::UnscaledNow() - _chapterStartTime));
    VyrnAnalytics::FlushKills();
    CelebrationBox::ChapterCompleted();
    if (CurrentStep >= 0) ExitStep(CurrentStep);
    _step.Stop();
    HideObjective();
    // The end of chapter 6 is stored as chapter 7, step 0, no goals.
    WriteSlot(ChapterIndex + 1, 0, 0);
    if (const Ref<VyrnState> hero = VyrnState::TryGetInstance()) hero->GetUp();  // both may fall by the last blow
    GameplayHUD::HealthRestoreUpTo(ChapterHealTo, HealSpeed);
    OnChapterCompleted();
    OnChapterComplete();
    // A listener may have started the next chapter by now, and that one must stay the active one.
    if (ActiveChapter == this) ActiveChapter = nullptr;
}

// Records the loss and may show it, but leaves State and CurrentStep as they are.
void MainQuestProgress::FailMission(bool showScreen) {
    Log::Info(AnalyticsId(), " is lost at step ", CurrentStep);
    ProgressStore::RecordMissionFailed();
    VyrnAnalytics::ChapterFailed(AnalyticsId(), CurrentStep);
    VyrnAnalytics::FlushKills();
    if (showScreen) GameplayHUD::SetMissionFailedScreen(true);
}

// ---- steps ----

void MainQuestProgress::GoToStep(int step) {
    // Going to the current step doesn't begin it anew.
    if (!IsRunning() || step == CurrentStep) return;
    // Changed before the marks are looked at, for TriesAgain and HasWonHere compare them with the
    // current step. A mark "7 1" thus outlives a resume at step 1 of chapter 7, and is deleted on
    // the way to step 2.
    const int before = std::exchange(CurrentStep, step);
    if (!TriesAgain()) Preferences::Delete(InThisStory(FightKey));
    if (!HasWonHere()) Preferences::Delete(InThisStory(VictoryKey));
    if (before >= 0) ExitStep(before);
    _step.Stop();
    // The flag is true just for the first step that this object enters, whether that is step 0 or
    // one from the slot. EnterStep can tell by it a player who resumes from one who has come from
    // the step before.
    StartRoutine(_step, RunStep(step, !std::exchange(_hasEnteredStep, true)));
    OnStepChanged(step);
    VyrnAnalytics::ChapterStep(AnalyticsId(), step, float(Time::UnscaledNow() - _chapterStartTime));
    // The new step or a listener may already have moved on or ended the chapter. Then the slot
    // holds the newer place, and writing this one would set the story back.
    if (IsRunning() && CurrentStep == step) WriteSlot(ChapterIndex, step, ProgressionCount());
}

/// A mistake in a step must not leave the player in a story that waits for nothing.
Routine MainQuestProgress::RunStep(int step, bool first) {
    bool isBroken = false;
    try {
        co_await EnterStep(step, first);
    } catch (...) {
        detail::Report(*this, Concat("in step ", step, " of ", AnalyticsId()));
        isBroken = true;
    }
    if (isBroken) FailMission();
}

// ---- where the player is ----

bool MainQuestProgress::IsSlotOnThisChapter() const {
    if (!UseSave) return true;
    // A slot without a story belongs to the first chapter.
    if (!ProgressStore::HasMainQuest(ProgressStore::SelectedMainQuestSlot())) return ChapterIndex < 2;
    return Slot().CurrentChapter == ChapterIndex;
}

// Answers before the chapter has started too, from the slot; StartUpIntroAnimation and the marks
// of fights rely on that. Another chapter's slot gives 0.
int MainQuestProgress::ResumeStep() const {
    if (CurrentStep >= 0) return CurrentStep;
    return UseSave && Slot().CurrentChapter == ChapterIndex ? std::max(0, Slot().SubSteps) : 0;
}

void MainQuestProgress::RestoreFromSlot() {
    const MainQuestSlot slot = Slot();
    if (!UseSave || slot.CurrentChapter != ChapterIndex) return;
    // Kept before GoToStep, whose routine may call StartProgression and look for it.
    _savedProgression = slot.ProgressionSteps;
    ApplySavedProgression();
    if (slot.SubSteps > 0) GoToStep(slot.SubSteps);
}

void MainQuestProgress::WriteSlot(int chapter, int step, int count) const {
    step = std::max(0, step);
    count = std::max(0, count);
    if (UseSave) ProgressStore::SetMainQuest(chapter, step, count);
    // Raised without UseSave as well, so that those who watch the story follow a chapter that
    // isn't saved.
    OnSlotWritten(chapter, step, count);
}

std::string MainQuestProgress::AnalyticsId() const {
    return ChapterName.empty() ? Concat("chapter ", ChapterIndex) : Concat("chapter ", ChapterIndex, ": ", ChapterName);
}

// ---- goals ----

void MainQuestProgress::StartProgression() {
    if (!UseProgression || IsProgressionRunning) return;
    // Without goals the end is told from within this call, so whoever waits for it must listen
    // beforehand, as AnswerCalls does.
    if (Progression.empty()) {
        Log::Warning(AnalyticsId(), " counts goals, but has none");
        Progress01 = 1;
        OnProgressionComplete();
        return;
    }
    // Counts begin at 0 and are then filled from the slot, if a saved number still waits.
    for (ProgressionGoal& goal : Progression) goal.Count = 0;
    IsProgressionRunning = true;
    _requestTimer = RequestDelay;
    QuestInstance::OnAnyQuestEnd.Add(this, &MainQuestProgress::OnAnyQuestEnded);
    if (ShowProgressionOnHUD) GameplayHUD::ResetProgression();
    Progress01 = 0;
    ApplySavedProgression();
}

void MainQuestProgress::StopProgression() {
    if (!IsProgressionRunning) return;
    IsProgressionRunning = false;
    QuestInstance::OnAnyQuestEnd.Remove(this, &MainQuestProgress::OnAnyQuestEnded);
    // The flag is down already, so this takes the bar off the objective.
    RefreshObjectiveFill();
}

void MainQuestProgress::ApplySavedProgression() {
    if (!IsProgressionRunning || _savedProgression <= 0) return;
    // Taken out, so that it fills the goals once. The slot knows only the sum, which is dealt out
    // from the first goal on: 5 saved for goals of 3 and 4 become 3 and 2, even if they were
    // earned as 1 and 4.
    int left = std::exchange(_savedProgression, 0);
    for (ProgressionGoal& goal : Progression) {
        goal.Count = std::min(left, goal.Required());
        left -= goal.Count;
    }
    ShowProgress();
    if (ShowProgressionOnHUD) GameplayHUD::SetProgression(Progress01 * Percent);
    if (!AreGoalsMet()) return;
    StopProgression();
    // UpdateMe tells of it later, not this call, which may come from the midst of
    // StartProgression. Before the first step nothing is left pending.
    _pendingCompletion = CurrentStep >= 0;
}

void MainQuestProgress::OnAnyQuestEnded(Ref<QuestInstance> quest, QuestResult result) {
    if (!quest || result == QuestResult::Aborted) return;
    _requestTimer = RequestDelay;
    // The first unmet goal of this type gets the point, so a second goal of the same type fills
    // after the first. A failed quest counts where CountFailed allows it.
    const auto goal = std::ranges::find_if(Progression, [&](const ProgressionGoal& one) {
        return one.QuestType == quest->QuestType && !one.IsMet() && (result == QuestResult::Success || one.CountFailed);
    });
    if (goal != Progression.end()) Reach(*goal, goal->Count + 1);
}

void MainQuestProgress::AddProgress(SideQuestType type, int amount) {
    if (amount <= 0 || !IsProgressionRunning) return;
    const auto goal = std::ranges::find_if(
        Progression, [type](const ProgressionGoal& one) { return one.QuestType == type && !one.IsMet(); });
    // Capped at what the goal asks: 2 of 3 plus 5 gives 3, and the rest isn't passed to another
    // goal.
    if (goal != Progression.end()) Reach(*goal, std::min(goal->Count + amount, goal->Required()));
}

void MainQuestProgress::Reach(ProgressionGoal& goal, int count) {
    goal.Count = count;
    ShowProgress();
    if (ShowProgressionOnHUD)
        GameplayHUD::ShowProgression(Progress01 * Percent, ProgressionIconUnrevealed, ProgressionIconRevealed);
    // Stored before the end is told, so that a player who leaves while the display still runs
    // keeps his last point.
    if (IsRunning()) WriteSlot(ChapterIndex, CurrentStep, ProgressionCount());
    if (!AreGoalsMet()) return;
    // Stopped first, so that no further quest is counted or requested while the display is still
    // up.
    StopProgression();
    if (ShowProgressionOnHUD)
        GameplayHUD::WhenProgressionHidden({this, &MainQuestProgress::FinishProgression});
    else
        FinishProgression();
}

bool MainQuestProgress::AreGoalsMet() const { return std::ranges::all_of(Progression, &ProgressionGoal::IsMet); }

void MainQuestProgress::ShowProgress() {
    float sum = 0;
    for (const ProgressionGoal& goal : Progression) sum += goal.Normalized();
    // The mean over the goals, each weighing the same however much it asks: shares of 1 and 0.25
    // give 0.625, shown as 62.5 on the HUD.
    Progress01 = Progression.empty() ? 1 : sum / float(Progression.size());
    RefreshObjectiveFill();
    OnProgressionUpdate(Progress01);
}

void MainQuestProgress::FinishProgression() {
    GameplayHUD::HealthRestoreUpTo(ProgressionHealTo, HealSpeed);
    OnProgressionComplete();
}

// The sum that the slot keeps, and that ApplySavedProgression deals out again.
int MainQuestProgress::ProgressionCount() const {
    int count = 0;
    if (UseProgression)
        for (const ProgressionGoal& goal : Progression) count += goal.Count;
    return count;
}

std::string MainQuestProgress::ProgressionText() const {
    if (!UseProgression || Progression.empty()) return {};
    const auto goal = std::ranges::find_if_not(Progression, &ProgressionGoal::IsMet);
    if (goal == Progression.end()) return "all answered";
    return Concat(EnumName(goal->QuestType), " ", goal->Count, " of ", goal->Required());
}

void MainQuestProgress::UpdateMe() {
    // Cleared as it is read, so the end is told once; a chapter that has ended meanwhile drops it.
    if (std::exchange(_pendingCompletion, false)) {
        if (IsRunning()) FinishProgression();
    } else if (IsProgressionRunning && AutoRequestQuests) {
        RequestQuests();
    }
}

void MainQuestProgress::RequestQuests() {
    const Ref<SideQuestManager> quests = SideQuestManager::Instance();
    if (!quests || quests->isActiveQuest()) return;
    // Runs only while no quest is active. As the end of a quest that isn't aborted sets it back,
    // the player then gets the whole RequestDelay as a pause.
    _requestTimer -= Time::Delta();
    if (_requestTimer > 0) return;
    _requestTimer = RequestDelay;
    const auto goal = std::ranges::find_if_not(Progression, &ProgressionGoal::IsMet);
    if (goal == Progression.end()) return;
    quests->StartQuest(goal->QuestType, ProgressionDifficulty);
    constexpr float Soon = 1;  // seconds: it found no place near him, and he waits for it
    // Nothing has started, so it tries again within a second: a delay of 20 becomes 1, one of 0.5
    // stays.
    if (!quests->isActiveQuest()) _requestTimer = std::min(Soon, RequestDelay);
}

// ---- words of steps ----

Ref<SequenceInstance> MainQuestProgress::PlaySequence(const std::string& key, Delegate<void()> whenItBegins) {
    const Ref<SequenceManager> sequences = SequenceManager::Instance();
    const Ref<SequenceInstance> film = sequences ? SequenceHolder::Spawn(key, true) : nullptr;
    if (!film) {
        Log::Error(AnalyticsId(), " has no film ", key);
        if (sequences) sequences->FadeOut();  // it may have been black already
        return nullptr;
    }
    // Added before the fade begins, so that the start can't pass unheard.
    if (whenItBegins) film->_onStart.Add(std::move(whenItBegins));
    sequences->FadeToSequenceInstanced(film);
    return film;
}

// A missing film doesn't hold up the story: the routine ends at once and the step goes on.
// whenItBegins isn't called then, so a step mustn't count on what it does.
Routine MainQuestProgress::Film(std::string key, Delegate<void()> whenItBegins) {
    if (const Ref<SequenceInstance> film = PlaySequence(key, std::move(whenItBegins)))
        co_await SequenceManager::Instance()->EndOf(film);
}

Routine MainQuestProgress::Films(std::string first, std::string last, Delegate<void()> whenItBegins) {
    // Listens before the first film starts and waits for the end of the one whose key is last; the
    // films between may end unnoticed.
    Raised ended(SequenceInstance::OnAnySequenceEnd,
                 [last](const Ref<SequenceInstance>& film) { return film->SourceKey == last; });
    if (!PlaySequence(first, std::move(whenItBegins))) co_return;
    co_await Until([&ended] { return ended.HasCome() || !SequenceManager::Instance()->IsBusy(); });  // one is missing
}

Routine MainQuestProgress::HeEnters(Ref<VyrnInsideCheck> region) {
    if (!region) {
        Log::Error(AnalyticsId(), " has no region for step ", CurrentStep);
        co_return;
    }
    region->Object()->SetActive(true);
    // The event also comes when he leaves; the loop goes on until it brings true.
    for (bool isInside = false; !isInside;) std::tie(isInside) = co_await Raised(region->OnInsideStateChanged);
    // Destroys the region's object, so a region serves for one such wait.
    PutAway(region);
}

void MainQuestProgress::LooksThere(const Ref<VyrnInsideCheck>& region, float up) {
    const Ref<CamControl> view = CamControl::Instance();
    if (region && view) view->LookTowards(region->Object()->Position(), -up, false);
}

Routine MainQuestProgress::AnswerCalls(std::shared_ptr<QuestInstructionData> objective) {
    // Made before StartProgression, which tells of the end at once if there are no goals.
    Raised complete(OnProgressionComplete);
    StartProgression();
    ShowObjective(objective);
    // Neither of these two is awaited. They look at IsProgressionRunning and end by themselves
    // once the goals are met.
    StartRoutine(RemindUntilCalled());
    StartRoutine(KeepObjective(objective));
    co_await complete;
    NextStep();
}

/// By itself the line goes long before there is anything to answer.
Routine MainQuestProgress::RemindUntilCalled() {
    constexpr float Again = 3;  // seconds; the line stays for four
    for (bool isCalled = false; !isCalled;) {
        co_await Seconds(Again);
        // Looked at after the pause, for the goals may have been met in it, and the line would
        // then speak for the next step.
        if (!IsProgressionRunning) co_return;
        const Ref<SideQuestManager> quests = SideQuestManager::Instance();
        isCalled = quests && quests->isActiveQuest();
        GameplayHUD::ShowQuestInstruction();
    }
}

/// A call may begin with a film, and that takes down whatever was wanted. The others still wait.
Routine MainQuestProgress::KeepObjective(std::shared_ptr<QuestInstructionData> objective) {
    while (IsProgressionRunning) {
        co_await Raised(SequenceInstance::OnAnySequenceEnd);
        // Asked again after the wait, which may outlast the goals: else a film of a later step
        // would bring back this old objective. PutUpObjective sets it without showing the line
        // anew.
        if (IsProgressionRunning) PutUpObjective(objective);
    }
}

Task<QuestResult> MainQuestProgress::Chase(Ref<ChaseQuest> chase, std::shared_ptr<QuestInstructionData> objective) {
    // Listens before the chase is switched on, so that even an immediate end is noticed.
    Raised ended(chase->OnQuestEnd);
    chase->Object()->SetActive(true);
    ShowObjective(objective);
    auto [result] = co_await ended;
    CelebrationBox::ClearAll();  // the film that follows, or the screen, says it better
    co_return result;
}

// Marks this chapter and step as the place of the last fight, and flushes so that the mark
// outlives the game being closed. There is one mark for each slot, so a new fight replaces the old
// one.
void MainQuestProgress::BeginsAgainHere() const {
    Preferences::Set(InThisStory(FightKey), Here());
    Preferences::Flush();
}

bool MainQuestProgress::TriesAgain() const { return Preferences::Text(InThisStory(FightKey)) == Here(); }

void MainQuestProgress::WinsHere() const {
    Preferences::Set(InThisStory(VictoryKey), Here());
    Preferences::Flush();
}

// Holds just in the step where WinsHere was called; GoToStep deletes the mark on entering another.
bool MainQuestProgress::HasWonHere() const { return Preferences::Text(InThisStory(VictoryKey)) == Here(); }

// Chapter and step as text, "7 1" for instance. ResumeStep lets the marks be asked for before any
// step is entered.
std::string MainQuestProgress::Here() const { return Concat(ChapterIndex, " ", ResumeStep()); }

// The number of the slot is part of the key, so that stories in different slots don't share their
// marks.
std::string MainQuestProgress::InThisStory(std::string_view key) {
    return Concat(key, " ", ProgressStore::SelectedMainQuestSlot());
}

void MainQuestProgress::PutAway(const Ref<Component>& encounter) {
    if (encounter) Destroy(encounter->Object());
}

// Unlike PutUpObjective alone, this also brings the line into view.
void MainQuestProgress::ShowObjective(const std::shared_ptr<QuestInstructionData>& data) {
    PutUpObjective(data);
    GameplayHUD::ShowQuestInstruction();
}

void MainQuestProgress::PutUpObjective(const std::shared_ptr<QuestInstructionData>& data) const {
    QuestInstructionHUD::SetVisibleX(true);
    QuestInstructionHUD::SetData(data);
    RefreshObjectiveFill();
}

void MainQuestProgress::RefreshObjectiveFill() const {
    // The bar belongs to the counted goals; an objective without them shows none.
    if (IsProgressionRunning)
        QuestInstructionHUD::SetFillBar(true, Progress01);
    else
        QuestInstructionHUD::SetFillBar(false);
}

void MainQuestProgress::HideObjective() {
    QuestInstructionHUD::Clear();
    GameplayHUD::HideQuestInstruction();
}

void MainQuestProgress::Says(const std::shared_ptr<SubtitleData>& voice, float delay) {
    GameManager::Vyrn_PlayVoice(voice, delay);
}

void MainQuestProgress::SetForcedActionMusic(bool on) {
    if (const Ref<CityAmbience> air = CityAmbience::Instance()) air->ForcePlayActionMusic = on;
}

void MainQuestProgress::PayReward() const {
    // Made from the index, not from ChapterName, so a chapter can be renamed without losing its
    // entry in either table.
    const std::string key = Concat("chapter ", ChapterIndex);
    GameManager::ReputationLookup(key, true);
    GameManager::CreditsLookup(key, true);
}

}  // namespace game
