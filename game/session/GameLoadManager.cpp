/*
 * Opens a game session and carries it to its end. Load settles the save slot or the replay and
 * then starts one of two routines, for the story or for free mode; both can play an intro first.
 * In the story, BeginChapter listens to a chapter's completion, and OnChapterCompleted moves on to
 * the next number, to the end of the story, or, in a replay, to the main menu. In free mode,
 * UpdateMe counts down questTimer and starts random side quests. State tells which phase holds,
 * and UpdateMe does nothing outside FreeRoam.
 */
#include "game/session/GameLoadManager.h"

#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/scene/Scene.h"
#include "game/arena/BatSwarmChallenge.h"
#include "game/cinematics/SequenceHolder.h"
#include "game/cinematics/SequenceInstance.h"
#include "game/cinematics/SequenceManager.h"
#include "game/foundation/helpers/RandomExtensions.h"
#include "game/pause/PauseMenuManager.h"
#include "game/quests/SideQuestManager.h"
#include "game/races/TraversalChallengeManager.h"
#include "game/session/GameManager.h"
#include "game/session/progress/ProgressStore.h"
#include "game/session/progress/VariablePass.h"
#include "game/session/progress/VyrnAnalytics.h"
#include "game/story/MainQuestProgress.h"
#include "game/tools/BuildSimulation.h"

#include <algorithm>

namespace game {

constexpr float ReplayFadeSpeed = 1.5f;

static Ref<Transform> PickPosition(std::vector<Ref<Transform>> positions) {
    // The list was passed by value, so the intro's own positions keep their empty entries.
    std::erase(positions, nullptr);
    return RandomExtensions::GetRandom(positions);
}

// ---- its life ----

void GameLoadManager::OnCreated() {
    GatherChapters();
    // Chapters start through BeginChapter, one at a time. This needs the gathered list, which may
    // have been empty until now.
    for (const Ref<MainQuestProgress>& chapter : Chapters) chapter->AutoStart = false;
}

void GameLoadManager::GatherChapters() {
    if (Chapters.empty()) Chapters = Scene::All<MainQuestProgress>(true);
    std::erase(Chapters, nullptr);
    // Chapters with the same index keep their order, and ResolveChapter takes the first of them
    // that is still idle.
    std::ranges::stable_sort(Chapters, {}, [](const Ref<MainQuestProgress>& chapter) { return chapter->ChapterIndex; });
}

void GameLoadManager::OnStarted() {
    GameManager::Instance();  // it opens the scene, and calls `Load` when the black goes
    if (LoadOnStart && !BuildSimulation::IsBuildBehaviour()) Load();
}

void GameLoadManager::OnDestroyed() { DetachActiveChapter(); }

// ---- what the player chose ----

int GameLoadManager::SlotChapterIndex() const {
    const int slot = ProgressStore::SelectedMainQuestSlot();
    // An empty slot starts at chapter 1, and so does one that holds 0.
    return ProgressStore::HasMainQuest(slot) ? std::max(1, ProgressStore::GetMainQuest(slot).CurrentChapter) : 1;
}

bool GameLoadManager::IsReplay() const { return !FreeMode && VariablePass::Current()->_replayChapter > 0; }

void GameLoadManager::Load() {
    const Ref<VariablePass> chosen = VariablePass::Current();
    if (IsReplay()) {
        // Who has lost in it goes on at his step; the menu has ended any other.
        if (!ProgressStore::IsReplaying()) ProgressStore::BeginReplay(chosen->_replayChapter);
    } else if (!FreeMode) {
        ProgressStore::EndReplay();
        // SaveSlot 0 is slot 0 for the plain story and slot 1 for story plus.
        const int slot = SaveSlot + (chosen->_storyModePlus ? 1 : 0);
        ProgressStore::SetSelectedMainQuestSlot(std::clamp(slot, 0, ProgressStore::MainQuestSlotCount - 1));
    }
    // The slot or replay above is settled even when a session is already under way; just the start
    // is skipped.
    if (State != SessionState::Idle) return;

    // SlotChapterIndex reads the selected slot, so this has to come after the choice above.
    VyrnAnalytics::SessionStarted(FreeMode, chosen->_storyModePlus, FreeMode ? 0 : SlotChapterIndex());
    PauseMenuManager::SetTimeOfDayAvailable(FreeMode);
    if (TraversalChallenge) TraversalChallenge->Object()->SetActive(FreeMode);
    StartRoutine(FreeMode ? FreeRoamStartRoutine() : StoryStartRoutine());
}

// ---- the story ----

Routine GameLoadManager::StoryStartRoutine() {
    const Ref<MainQuestProgress> chapter = ResolveChapter(SlotChapterIndex());
    if (chapter) {
        if (chapter->StartUpIntroAnimation()) co_await PlayIntroRoutine();
        BeginChapter(chapter);
    } else if (IsReplay()) {
        // A replay without its chapter goes back to the menu; falling through to the next branch
        // would report the whole story as complete.
        Log::Warning("there is no chapter ", VariablePass::Current()->_replayChapter, " to replay");
        co_await ReplayEndRoutine();
    } else {
        // Reached when the slot is past the last chapter, such as 6 where there are five. No intro
        // lifts the black here, so the reveal runs alongside.
        StartRoutine(RevealRoutine());
        CompleteStory();
    }
}

Ref<MainQuestProgress> GameLoadManager::ResolveChapter(int chapterIndex) const {
    for (const Ref<MainQuestProgress>& chapter : Chapters)
        if (chapter && chapter->ChapterIndex == chapterIndex && chapter->State == ChapterState::Idle) return chapter;
    return nullptr;
}

void GameLoadManager::BeginChapter(Ref<MainQuestProgress> chapter) {
    if (!chapter) return;
    DetachActiveChapter();
    StartRoutine(BeginChapterRoutine(chapter));
}

Routine GameLoadManager::BeginChapterRoutine(Ref<MainQuestProgress> chapter) {
    if (ActivateChapterObjects && !chapter->Object()->IsSwitchedOn()) {
        chapter->Object()->SetActive(true);
        // Gives the object that was just switched on a frame before its chapter starts. The
        // chapter may be gone after the wait, hence the second check.
        co_await NextFrame();
        if (!chapter) co_return;
    }
    ActiveChapter = chapter;
    State = SessionState::Story;
    // Added before StartChapter, so that a chapter which completes during that call is still
    // heard.
    chapter->OnChapterComplete.Add(this, &GameLoadManager::OnChapterCompleted);
    chapter->StartChapter();
    OnChapterBegin(chapter);
}

void GameLoadManager::DetachActiveChapter() {
    if (ActiveChapter) ActiveChapter->OnChapterComplete.Remove(this, &GameLoadManager::OnChapterCompleted);
    ActiveChapter = nullptr;
}

void GameLoadManager::OnChapterCompleted() {
    if (!ActiveChapter) return;
    // Read before the detach, which empties ActiveChapter.
    const int next = ActiveChapter->ChapterIndex + 1;
    DetachActiveChapter();
    StartRoutine(IsReplay() ? ReplayEndRoutine() : NextChapterRoutine(next));
}

Routine GameLoadManager::NextChapterRoutine(int chapterIndex) {
    co_await Seconds(ChapterHandoverDelay);
    // After chapter 2 it looks for exactly 3. With chapters 1, 2 and 4 the story therefore ends
    // after 2.
    if (const Ref<MainQuestProgress> chapter = ResolveChapter(chapterIndex))
        BeginChapter(chapter);
    else
        CompleteStory();
}

Routine GameLoadManager::ReplayEndRoutine() {
    co_await Seconds(ChapterHandoverDelay);
    GameManager::Instance()->FadeToMainMenu(ReplayFadeSpeed);
}

void GameLoadManager::CompleteStory() {
    State = SessionState::StoryComplete;
    Log::Info("the story in slot ", ProgressStore::SelectedMainQuestSlot(), " is told");
    VyrnAnalytics::StoryCompleted();
    OnStoryComplete();
}

// ---- free mode ----

Routine GameLoadManager::FreeRoamStartRoutine() {
    if (PlayIntroInFreeMode)
        co_await PlayIntroRoutine();
    else
        StartRoutine(RevealRoutine());
    // Set after the intro, so UpdateMe doesn't count down while it plays.
    State = SessionState::FreeRoam;
    questTimer = NextFreeRoamQuestDelay();
    OnFreeRoamStart();
}

void GameLoadManager::UpdateMe() {
    if (State != SessionState::FreeRoam || !VariablePass::FREEMODE_INCIDENTS()) return;
    const Ref<SideQuestManager> quests = SideQuestManager::Instance();
    if (!quests) return;
    if (quests->isActiveQuest() || BatSwarmChallenge::IsRunning() || TraversalChallengeManager::IsRunning()) {
        // Starting over as long as something runs means that a full pause follows once it has
        // ended.
        questTimer = NextFreeRoamQuestDelay();
        return;
    }
    questTimer -= Time::Delta();
    if (questTimer > 0) return;
    // Renewed before the quest is asked for: if none comes of it, the next try waits a full delay
    // instead of coming every frame.
    questTimer = NextFreeRoamQuestDelay();
    quests->StartQuest(RandomQuest(), FreeModeDifficulty);
}

float GameLoadManager::NextFreeRoamQuestDelay() const {
    // A delay of 25 and 60 gives a time between the two; with -5 and 30 the lower end is raised to
    // 0.
    const float shortest = std::max(0.f, std::min(FreeModeQuestDelay.x, FreeModeQuestDelay.y));
    return Random::Range(shortest, std::max(FreeModeQuestDelay.y, shortest));
}

SideQuestType GameLoadManager::RandomQuest() const {
    constexpr std::span<const SideQuestType> All = EnumValues<SideQuestType>();
    return RandomExtensions::GetRandom(FreeModeQuests.empty() ? std::vector(All.begin(), All.end()) : FreeModeQuests);
}

// ---- the sequence that opens a session ----

/// Ends when the intro and all that follows from it are over. Without one the black that the session begins with goes
/// by itself.
Routine GameLoadManager::PlayIntroRoutine() {
    State = SessionState::Intro;
    if (const Ref<SequenceInstance> intro = SpawnIntroSequence()) {
        OnIntroStart();
        // Not null here: SpawnIntroSequence gives no intro when the scene has no SequenceManager.
        const Ref<SequenceManager> sequences = SequenceManager::Instance();
        sequences->FadeToSequenceInstanced(intro);
        co_await sequences->EndOf(intro);
        if (WaitForConnectedSequences) co_await Until([=] { return !sequences->IsBusy(); });
        OnIntroEnd();
    } else {
        StartRoutine(RevealRoutine());
    }
    // Waited for even when there was no intro to play.
    co_await Seconds(IntroToChapterDelay);
}

Ref<SequenceInstance> GameLoadManager::SpawnIntroSequence() const {
    const StartUpIntro intro = RandomIntro();
    if (!intro.IsValid()) {
        Log::Warning("no intro has a sequence to play");
        return nullptr;
    }
    // Asked before spawning, so that no sequence is left standing in a scene that can't play it.
    if (!SequenceManager::Instance()) {
        Log::Error("the scene has no SequenceManager to play the intro ", intro.Key);
        return nullptr;
    }
    const Ref<SequenceInstance> sequence = SequenceHolder::Spawn(intro.Key, true);
    if (!sequence) {
        Log::Error("no sequence ", intro.Key, " for the intro");
        return nullptr;
    }
    if (const Ref<Transform> place = PickPosition(intro.Positions)) sequence->Object()->SetPose(place->Pose());
    return sequence;
}

GameLoadManager::StartUpIntro GameLoadManager::RandomIntro() const {
    return RandomExtensions::GetRandom(StartUpIntros);
}

Routine GameLoadManager::RevealRoutine() {
    if (const Ref<SequenceManager> sequences = SequenceManager::Instance()) co_await sequences->FadeFromBlack(1);
}

}  // namespace game
