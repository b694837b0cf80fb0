#pragma once
#include "engine/core/Delegate.h"
#include "engine/core/Event.h"
#include "engine/core/RoutineHandle.h"
#include "engine/scene/SceneObject.h"
#include "game/quests/SideQuestType.h"
#include "game/session/progress/ProgressStore.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {
struct Sprite;
}

namespace game {

class ChaseQuest;
class QuestInstance;
class QuestInstructionData;
class SequenceInstance;
class SideQuestDifficultyData;
class SubtitleData;
class VyrnInsideCheck;
enum class QuestResult;

enum class ChapterState { Idle, Running, Completed };

/// A chapter of the story, on an object of its own in the game scene. `GameLoadManager` tells when its turn comes.
///
/// Each step of it is a routine that reads from top to bottom; it ends with its step, whatever it still waits for.
/// Where the player is stands in his story slot after every step, so he goes on there after a defeat, a day, or a
/// crash.
class MainQuestProgress : public DispatchedBehaviour {
public:
    static constexpr float ProgressionHealTo = 50, ChapterHealTo = 100;  ///< Health that he has at least then.
    static constexpr float HealSpeed = 2.5f;                             ///< How quickly the bar fills.

    /// Calls of the city to answer before the story goes on.
    struct ProgressionGoal {
        SideQuestType QuestType = SideQuestType::Crime;
        int RequiredCount = 1;
        bool CountFailed = false;  ///< Lost ones count, too.
        int Count = 0;

        int Required() const { return std::max(1, RequiredCount); }
        bool IsMet() const { return Count >= Required(); }
        float Normalized() const { return std::min(1.f, float(Count) / float(Required())); }
    };

    static inline Ref<MainQuestProgress> ActiveChapter;  ///< The one that runs.
    /// Chapter, step and goals reached: whenever one of them keeps where the player is.
    static inline Event<int, int, int> OnSlotWritten;

    std::string ChapterName;  ///< For the reader of logs and figures.
    int ChapterIndex = 1;     ///< 1..7
    bool AutoStart = true;    ///< In its first frame, if the player's story is there.
    bool UseSave = true;

    bool UseProgression = false;
    std::vector<ProgressionGoal> Progression;                        ///< They are asked for in this order.
    bool ProgressionOnChapterStart = true;                           ///< Else a step begins to count.
    bool AutoRequestQuests = true;                                   ///< The city calls by itself.
    std::shared_ptr<SideQuestDifficultyData> ProgressionDifficulty;  ///< None: the city's own.
    float RequestDelay = 12;                                         ///< Seconds between two calls.
    bool ShowProgressionOnHUD = true;
    std::shared_ptr<const Sprite> ProgressionIconUnrevealed, ProgressionIconRevealed;

    Event<float> OnProgressionUpdate;  ///< 0..1.
    Event<> OnProgressionComplete;
    Event<int> OnStepChanged;
    Event<> OnChapterStart, OnChapterComplete;

    ChapterState State = ChapterState::Idle;
    int CurrentStep = -1;  ///< −1: before the first one.
    bool IsProgressionRunning = false;
    float Progress01 = 0;

    void StartChapter();
    void CompleteChapter();
    void GoToStep(int step);
    void NextStep() { GoToStep(CurrentStep + 1); }
    bool IsRunning() const { return State == ChapterState::Running; }

    void StartProgression();
    void StopProgression();
    void AddProgress(SideQuestType type, int amount);
    int ProgressionCount() const;         ///< Of all goals together.
    std::string ProgressionText() const;  ///< The first goal that isn't met.

    static MainQuestSlot Slot() { return ProgressStore::GetMainQuest(); }
    bool IsSlotOnThisChapter() const;
    int ResumeStep() const;  ///< The step at which it would begin.
    std::string AnalyticsId() const;
    /// Whether a sequence opens the session before it.
    virtual bool StartUpIntroAnimation() { return false; }

protected:
    /// What happens in a step. `first`: play begins or goes on there, so the step before has not just ended.
    virtual Routine EnterStep(int step, bool first) = 0;
    virtual void ExitStep(int step) {}
    virtual void OnChapterStarted() {}
    virtual void OnChapterCompleted() {}

    // ---- the words in which steps are written ----

    /// Plays it behind a fade and waits for its end. The story goes on without a film that is missing.
    Routine Film(std::string key, Delegate<void()> whenItBegins = {});
    /// Plays the first of several films that lead into each other and waits for the end of the last one.
    Routine Films(std::string first, std::string last, Delegate<void()> whenItBegins = {});
    /// Switches the region on until he is there.
    Routine HeEnters(Ref<VyrnInsideCheck> region);
    Routine AnswerCalls(std::shared_ptr<QuestInstructionData> objective);  ///< Until all goals are met; the next step.
    /// A film has left him with a long way before him. Whoever takes off at once flies there, rising by so many
    /// degrees: over the roofs, not through the houses.
    static void LooksThere(const Ref<VyrnInsideCheck>& region, float up);
    /// Switches the chase on and tells how it ended.
    Task<QuestResult> Chase(Ref<ChaseQuest> chase, std::shared_ptr<QuestInstructionData> objective);

    /// A fight begins: who loses it, or leaves the game, needn't cross the whole city for it again.
    void BeginsAgainHere() const;
    bool TriesAgain() const;
    /// A fight is won: who leaves the game during the film that follows sees that again, and needn't fight again.
    void WinsHere() const;
    bool HasWonHere() const;
    /// The key under which this story keeps its own: another one, or a chapter that is heard again, has others.
    static std::string InThisStory(std::string_view key);

    static void PutAway(const Ref<Component>& encounter);  ///< What a film or he himself has ended, object and all.

    void ShowObjective(const std::shared_ptr<QuestInstructionData>& data);
    void HideObjective();
    static void Says(const std::shared_ptr<SubtitleData>& voice, float delay);  ///< The hero, after so many seconds.
    static void SetForcedActionMusic(bool on);
    void PayReward() const;
    void FailMission(bool showScreen = true);

    void OnStarted() override;
    void OnDestroyed() override;
    void UpdateMe() override;

private:
    Routine RunStep(int step, bool first);
    Ref<SequenceInstance> PlaySequence(const std::string& key, Delegate<void()> whenItBegins);
    void RestoreFromSlot();
    void WriteSlot(int chapter, int step, int count) const;

    void ApplySavedProgression();
    void OnAnyQuestEnded(Ref<QuestInstance> quest, QuestResult result);
    void Reach(ProgressionGoal& goal, int count);
    bool AreGoalsMet() const;
    void ShowProgress();
    void FinishProgression();
    void RefreshObjectiveFill() const;
    void RequestQuests();
    Routine RemindUntilCalled();
    Routine KeepObjective(std::shared_ptr<QuestInstructionData> objective);
    void PutUpObjective(const std::shared_ptr<QuestInstructionData>& data) const;  ///< Not slid in.

    std::string Here() const;  // chapter, step

    RoutineHandle _step;
    bool _hasEnteredStep = false, _pendingCompletion = false;
    int _savedProgression = 0;  // goals that the slot remembers, until they are dealt out
    float _requestTimer = 0;    // seconds
    double _chapterStartTime = 0;
};

}  // namespace game
