#pragma once
#include "engine/scene/OnlyOne.h"
#include "game/quests/QuestBar.h"

namespace engine {
class Button;
class Collider;
}  // namespace engine

namespace game {

class BatBunch;
class BoxRegion;
class LocalizedGlyvex;
class PhysicsTriggerEvent;
class Sentence;
class VyrnState;

/// How a fight in the arena ended.
enum class ArenaOutcome { Cleared, LeftArena, Died };

/// A fight against a swarm of bats, in a box that the hero must not leave for long. He flies into its enter point, sees
/// them come, and kills them all as fast as he can.
class BatSwarmChallenge : public DispatchedBehaviour, public OnlyOne<BatSwarmChallenge> {
public:
    // ---- set in content ----

    std::string ID = "BatArena";          ///< His best time is kept under it, beside those of races.
    Ref<PhysicsTriggerEvent> EnterPoint;  ///< On an object of its own, like the next.
    Ref<BatBunch> Swarm;                  ///< It sleeps until he comes.
    int BatCount = 100;                   ///< He has to kill so many.
    Ref<BoxRegion> Region;
    std::string IntroSequenceKey = "bats come";  ///< Empty: the fight begins at once.
    float EntryRearmDistance = 15;               ///< Metres that he has to go away before he can enter again.
    float OutsideGraceTime = 5;                  ///< Seconds that he may stay outside.
    std::shared_ptr<Sentence> ReturnWarning;     ///< What he is told there.
    float FadeSpeed = 2;                         ///< Shares of the way to black, a second.
    int BestClearCredits = 1500, ClearCredits = 500;
    PrefabSelector KillBar;  ///< See `QuestBar`: the time, and how many are left.

    Ref<LocalizedGlyvex> CompletedTime, CompletedBest;  ///< On the screen of victory, as the next two.
    Ref<SceneObject> CompletedNewBest;                  ///< Shown when he was never faster.
    Ref<Button> CompletedBackButton;

    // ---- in play ----

    static bool IsRunning();  ///< From its intro to its last words.
    void AbortChallenge();    ///< As if he had left it.
    void CloseCompletedScreen();

    bool isIntroPlaying = false, isActive = false, isEnding = false;
    float elapsed = 0;      ///< Seconds that he has fought.
    float outsideTime = 0;  ///< Seconds that he has been outside, this time.

    void UpdateMe() override;

private:
    void OnStarted() override;

    bool CanEnter();
    bool CheckRearm();
    void RefreshEnterPoint();
    bool HasEnterPointOfItsOwn() const;
    void OnEnterPointEntered(const Ref<Collider>&);

    Routine ArenaStartRoutine();
    Routine IntroRoutine();
    void BeginArena();
    void RefreshKillBar();
    void CheckRegion(float deltaTime);
    void Warn() const;

    void OnSwarmDead() { End(ArenaOutcome::Cleared); }
    void OnHeroDead(bool dead);
    void WatchHeroDeath(bool watch);

    void End(ArenaOutcome outcome);
    Routine EndRoutine(ArenaOutcome outcome);
    Routine CleanupInTheDark();
    void CleanupArena();
    void GrantClearCredits(bool newBest) const;
    void ShowCompletedScreen(float time, bool newBest);

    bool _warningShown = false, _needsRearm = false;
    QuestBar _killBar;
    Ref<VyrnState> _watchedState;
};

}  // namespace game
