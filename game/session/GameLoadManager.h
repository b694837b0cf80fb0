#pragma once
#include "engine/core/Event.h"
#include "engine/core/Fresh.h"
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/quests/SideQuestType.h"

#include <memory>
#include <string>
#include <vector>

namespace game {

class MainQuestProgress;
class SequenceInstance;
class SideQuestDifficultyData;
class TraversalChallengeManager;

enum class SessionState { Idle, Intro, Story, FreeRoam, StoryComplete };

/// Runs the session of the game scene: the story chapter by chapter, the replay of one, or free mode with an incident
/// every now and then. `GameManager` starts it.
class GameLoadManager : public DispatchedBehaviour, public OnlyOne<GameLoadManager> {
public:
    /// A sequence with which a session may open.
    struct StartUpIntro {
        std::string Label;                      ///< For the reader of the list.
        std::string Key;                        ///< In the sequence holder.
        std::vector<Ref<Transform>> Positions;  ///< One of them is where it plays. None: where it was made.
        bool IsValid() const { return !Key.empty(); }
    };

    bool FreeMode = false;
    int SaveSlot = 0;         ///< Of the story; story plus takes the next one.
    bool LoadOnStart = true;  ///< Without the game's own start, as while building a scene.

    std::vector<StartUpIntro> StartUpIntros;
    float IntroToChapterDelay = 2;          ///< Seconds of game time.
    bool WaitForConnectedSequences = true;  ///< The intro ends with the last sequence that follows from it.
    bool PlayIntroInFreeMode = true;

    std::vector<Ref<MainQuestProgress>> Chapters;  ///< Empty: all that the scene has.
    float ChapterHandoverDelay = 3;                ///< Seconds between two of them.
    bool ActivateChapterObjects = true;            ///< Switches a chapter's object on when its turn comes.

    std::vector<SideQuestType> FreeModeQuests;  ///< What can happen in free mode. Empty: everything.
    std::shared_ptr<SideQuestDifficultyData> FreeModeDifficulty;
    Vec2 FreeModeQuestDelay{25, 60};                    ///< Shortest and longest time until the next one, in seconds.
    Ref<TraversalChallengeManager> TraversalChallenge;  ///< Races, in free mode only.

    Event<> OnIntroStart, OnIntroEnd, OnStoryComplete, OnFreeRoamStart;
    Event<Ref<MainQuestProgress>> OnChapterBegin;

    SessionState State = SessionState::Idle;
    Ref<MainQuestProgress> ActiveChapter;
    float questTimer = 0;  ///< Seconds until the next incident.

    int SlotChapterIndex() const;  ///< The chapter to play, from 1.
    bool IsReplay() const;

    void Load();  ///< Starts the session that the player chose.
    void BeginChapter(Ref<MainQuestProgress> chapter);
    Ref<MainQuestProgress> ResolveChapter(int chapterIndex) const;  ///< Only one that has not begun.
    SideQuestType RandomQuest() const;
    StartUpIntro RandomIntro() const;
    float NextFreeRoamQuestDelay() const;  ///< Seconds.
    void UpdateMe() override;

private:
    void OnCreated() override;
    void OnStarted() override;
    void OnDestroyed() override;
    void GatherChapters();

    Routine StoryStartRoutine();
    Routine BeginChapterRoutine(Ref<MainQuestProgress> chapter);
    void DetachActiveChapter();
    void OnChapterCompleted();
    Routine NextChapterRoutine(int chapterIndex);
    Routine ReplayEndRoutine();
    void CompleteStory();

    Routine FreeRoamStartRoutine();

    Routine PlayIntroRoutine();
    Ref<SequenceInstance> SpawnIntroSequence() const;
    Routine RevealRoutine();
};

}  // namespace game
