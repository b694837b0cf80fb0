#pragma once
#include "engine/scene/OnlyOne.h"
#include "game/quests/QuestBar.h"
#include "game/races/TraversalChallenge.h"

namespace engine {
class Button;
class Image;
class RectTransform;
class Text;
}  // namespace engine

namespace game {

class Sentence;
class TraversalBadge;

/// Races through checkpoints above the city, in free mode. Who flies into an enter point chooses a level while the game
/// waits; then one checkpoint at a time stands in the city, until the last one or the end of his time.
class TraversalChallengeManager : public DispatchedBehaviour, public OnlyOne<TraversalChallengeManager> {
public:
    // ---- set in content ----

    std::vector<Ref<TraversalChallenge>> Challenges;  ///< Empty: all that there are.
    PrefabSelector Checkpoint;                        ///< Needs a `PhysicsTriggerEvent`.
    PrefabSelector CheckpointReached;                 ///< What is left of one, for five seconds.
    PrefabSelector TraveralBar;                       ///< See `QuestBar`: time, and checkpoints left.
    AudioSelector Countdown, CountdownEnd;
    float FadeSpeed = 2;
    int CountdownSteps = 3;  ///< Of a second each.
    std::vector<int> FirstClearCredits{300, 325, 350, 375, 400, 425, 450, 475, 500, 525,
                                       550, 575, 600, 625, 650, 675, 700, 725, 750, 1000};  ///< By level.
    float RepeatClearShare = 0.25f;
    int ClearReputation = 30;
    std::shared_ptr<Sentence> StartWords;  ///< When it begins.

    Ref<SceneObject> TraversalMenu;
    Ref<RectTransform> ScrollContainer;               ///< The buttons of levels stand in it.
    PrefabSelector LevelTemplate;                     ///< Its children: the lock, the name, and a `TraversalBadge`.
    std::vector<Ref<Image>> InstancedLevelInterface;  ///< Of each button.
    int CurrentlySelectedLevelInstance = 0;
    Ref<Button> StartButton, BackButton;
    Ref<Text> SelectedLevelTime;

    // ---- choosing ----

    static bool isMenuActive();
    static void HideTraversalMenu();  ///< Only the menu; the game goes on waiting.
    void OnEnterPointReached(Ref<TraversalChallenge> challenge);
    void OpenChallenge(Ref<TraversalChallenge> challenge);
    void OpenTraversalMenu(bool open);
    void OpenTraversalMenu() { OpenTraversalMenu(!isMenuActive()); }
    void CloseTraversalMenu() { OpenTraversalMenu(false); }
    void SelectLevel(int index);
    void ResetInterface();

    // ---- racing ----

    static bool IsRunning();  ///< From the countdown to the last gate.
    void StartChallenge();
    void StartChallenge(Ref<TraversalChallenge> challenge, int index);
    void AbortCurrentChallenge();
    void PlaceCheckPoint(const Ref<Transform>& point);
    void OnCheckpointReached(const Ref<Collider>& other);

    bool isInChallenge = false, isStarting = false;
    Ref<TraversalChallenge> ActiveChallenge;  ///< The one whose menu opened last.
    Ref<SceneObject> currentCheckpoint;
    int checkpointsReached = 0;
    float timeLimit = 0, timeLeft = 0, elapsed = 0;  ///< Seconds of game time.

    const std::vector<Ref<TraversalChallenge>>& AllChallenges() const;
    /// A checkpoint of the race that he flies, −1 being the place of its start. None beyond the last.
    Ref<Transform> CheckpointAt(int index) const;

    static std::string FormatTime(float seconds);
    int ComputeClearCredits(int levelIndex, bool firstClear) const;

    void UpdateMe() override;

private:
    static constexpr const char* NoRecordText = "--";

    void OnStarted() override;

    static bool CanStartRace();
    void RefreshEnterPoints();
    void BuildLevelList(bool force);
    void AddLevelButton(int index);
    void ShowBestTime(TraversalBadge& badge, int index) const;

    Routine RaceStartRoutine(Ref<TraversalChallenge> challenge, int index, Ref<TraversalChallengeInstance> level);
    Routine CountDown(Ref<Transform> start);
    void BringHeroTo(const Transform& start);
    void BeginRun();
    void RefreshRaceBar();
    void RemoveCheckpoint();
    void FinishRun(bool success);
    void Reward();

    Ref<TraversalChallenge> _listedChallenge, _runChallenge;
    Ref<TraversalChallengeInstance> _runLevel;
    int _runLevelIndex = 0;
    std::vector<Ref<SceneObject>> _levelButtons;
    QuestBar _raceBar;
};

}  // namespace game
