// A race from its start to its end. What its menu does stands in TraversalChallengeMenu.cpp.
#include "game/races/TraversalChallengeManager.h"

#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"
#include "game/arena/BatSwarmChallenge.h"
#include "game/cinematics/SequenceManager.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/control/InputManager.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/AnimHashes.h"
#include "game/hero/VyrnController.h"
#include "game/hud/CelebrationBox.h"
#include "game/hud/GameplayHUD.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GameManager.h"
#include "game/session/PhysicsTriggerEvent.h"
#include "game/session/progress/ProgressStore.h"
#include "game/session/progress/VyrnAnalytics.h"
#include "game/view/CamControl.h"
#include "game/view/CameraFeel.h"

#include <algorithm>
#include <cmath>

namespace game {

namespace {

constexpr float CountdownVolume = 0.5f, CountdownPitch = 0.9f;
constexpr float NumberTime = 0.01f;  // seconds that a number stays, beside its coming and going
constexpr float RemainsTime = 5;     // seconds
constexpr float LastWave = 5;        // speed of the ring that goes out from the last checkpoint

}  // namespace

const std::vector<Ref<TraversalChallenge>>& TraversalChallengeManager::AllChallenges() const {
    return Challenges.empty() ? TraversalChallenge::All() : Challenges;
}

// Start and run leave no gap between them: BeginRun sets isInChallenge before the start routine
// clears isStarting.
bool TraversalChallengeManager::IsRunning() {
    const Ref<TraversalChallengeManager> races = Instance();
    return races && (races->isStarting || races->isInChallenge);
}

bool TraversalChallengeManager::CanStartRace() {
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    return !(city && city->inHeat()) && !BatSwarmChallenge::IsRunning();
}

// Runs at each update and once more when a start begins, so the points vanish before the fade and
// come back by themselves after the race.
void TraversalChallengeManager::RefreshEnterPoints() {
    const bool open = CanStartRace() && !IsRunning();
    for (const Ref<TraversalChallenge>& race : AllChallenges())
        if (race) race->SetEnterPointActive(open && race->HasLevels());
}

void TraversalChallengeManager::UpdateMe() {
    RefreshEnterPoints();
    if (!isInChallenge) return;
    elapsed += Time::Delta();
    // Held at zero or above, while elapsed runs on to become the best time. FinishRun clears
    // isInChallenge, so a lost race is reported once.
    timeLeft = std::clamp(timeLeft - Time::Delta(), 0.f, timeLimit);
    RefreshRaceBar();
    if (timeLeft <= 0) FinishRun(false);
}

// ---- the start ----

void TraversalChallengeManager::StartChallenge(Ref<TraversalChallenge> challenge, int index) {
    if (!challenge) return;
    OpenTraversalMenu(false);
    ActiveChallenge = challenge;
    SelectLevel(index);
    StartChallenge();
}

void TraversalChallengeManager::StartChallenge() {
    const int index = CurrentlySelectedLevelInstance;
    if (isInChallenge || isStarting || !ActiveChallenge || !ActiveChallenge->HasLevels()) return;
    if (!ActiveChallenge->IsUnlocked(index)) return;
    const Ref<TraversalChallengeInstance> level = ActiveChallenge->GetLevel(index);
    if (!level || level->Checkpoints.empty())
        Log::Warning("the race ", ActiveChallenge->SaveID(), " leads nowhere on level ", index);
    else if (!TraveralBar.Asset())
        Log::Error("no race without its bar ", TraveralBar.category, " / ", TraveralBar.id);
    else
        StartRoutine(RaceStartRoutine(ActiveChallenge, index, level));
}

// Takes its arguments by value, as the routine outlives the call that started it. isStarting comes
// first: it refuses a second start during the waits and makes RefreshEnterPoints close the points.
Routine TraversalChallengeManager::RaceStartRoutine(Ref<TraversalChallenge> challenge, int index,
                                                    Ref<TraversalChallengeInstance> level) {
    isStarting = true;
    // Runs however the routine ends. After BeginRun it just clears isStarting; if the routine
    // ended sooner, the checkpoint placed for the countdown goes as well.
    const Finally started([this] {
        isStarting = false;
        if (isInChallenge) return;
        RemoveCheckpoint();
        _runLevel = nullptr;
    });
    OpenTraversalMenu(false);
    RefreshEnterPoints();
    if (const Ref<SequenceManager> black = SequenceManager::Instance()) co_await black->FadeToBlack(FadeSpeed);
    // The run keeps its own race, level and index, so a later choice in the menu can't change what
    // is flown or rewarded. They must be set before CheckpointAt, which reads _runLevel.
    _runChallenge = challenge;
    _runLevel = level;
    _runLevelIndex = index;
    checkpointsReached = 0;
    co_await CountDown(CheckpointAt(-1));
    VyrnController::Instance()->SetCapeVelocity(1, 1);
    BeginRun();
}

/// Out of the black to the start. He can't steer until it is over.
Routine TraversalChallengeManager::CountDown(Ref<Transform> start) {
    const Ref<InputManager> input = InputManager::Input();
    input->SetDisableInputs(true, this);
    // Gives the controls back even if the countdown is cut short.
    const Finally free([=, this] { input->SetDisableInputs(false, this); });
    const Ref<SequenceManager> black = SequenceManager::Instance();
    BringHeroTo(*start);
    PlaceCheckPoint(CheckpointAt(0));  // he sees where it goes before he may
    co_await NextFrame();
    if (black) co_await black->FadeFromBlack(FadeSpeed);

    for (int left = CountdownSteps; left > 0; --left) {
        CelebrationBox::ClearAll();  // or the next number would wait until this one has gone
        AudioPlayer::PlayAudio(Countdown, CountdownVolume, CountdownPitch);
        CelebrationBox::AddDirectString(Concat(left), NumberTime);
        co_await RealSeconds(1);
    }
    CelebrationBox::ClearAll();
    if (StartWords && CelebrationBox::Instance()) CelebrationBox::Instance()->CreateBox(StartWords, {}, {}, 0, -1);
    AudioPlayer::PlayAudio(CountdownEnd, CountdownVolume, CountdownPitch);
}

// Sets him hovering with a still cape at the start; RaceStartRoutine gives the cape its velocity
// back after the countdown. The camera comes last because it has to centre on him at the new
// place.
void TraversalChallengeManager::BringHeroTo(const Transform& start) {
    VyrnController& hero = *VyrnController::Instance();
    hero.state->state = VyrnState::State::Hover;
    hero.AnimatedBody->Play(AnimHashes::Hover, AnimatorLayers::Air);
    hero.SetCapeVelocity(0, 0);
    hero.SetPositionForced(start.Position());
    hero.SetRotationForced(start.Rotation());
    CamControl::Instance()->SuddenCenter();
}

void TraversalChallengeManager::BeginRun() {
    _raceBar.Create(TraveralBar);
    elapsed = 0;
    // Set before the checkpoint is placed, since OnCheckpointReached ignores a touch without it,
    // and before ResetInterface, which turns the start button off by it.
    isInChallenge = true;
    // At least one second: a level with a Time of 0 would otherwise be lost at the next update.
    timeLimit = timeLeft = float(std::max(1, _runLevel->Time));
    PlaceCheckPoint(CheckpointAt(0));  // anew: he may stand in it
    RefreshRaceBar();
    ResetInterface();
}

// ---- checkpoints ----

Ref<Transform> TraversalChallengeManager::CheckpointAt(int index) const {
    // Null past the end is how OnCheckpointReached knows that the race is won. The front() below
    // relies on StartChallenge having refused a level without checkpoints.
    if (!_runLevel || index >= int(_runLevel->Checkpoints.size())) return nullptr;
    if (index >= 0) return _runLevel->Checkpoints[size_t(index)];
    return _runLevel->InitialPosition ? _runLevel->InitialPosition : _runLevel->Checkpoints.front();
}

// One checkpoint stands at a time, so the old one goes first. Without a trigger on the new one no
// pass is counted, and the race can end just by time or by being aborted.
void TraversalChallengeManager::PlaceCheckPoint(const Ref<Transform>& point) {
    RemoveCheckpoint();
    currentCheckpoint = SelectorSpawner::SpawnSelector(Checkpoint, point->Pose());
    if (!currentCheckpoint) return Log::Error("no checkpoint ", Checkpoint.category, " / ", Checkpoint.id);
    const Ref<PhysicsTriggerEvent> trigger = currentCheckpoint->Get<PhysicsTriggerEvent>();
    if (!trigger) return Log::Warning("nothing notices who passes the checkpoint ", Checkpoint.id);
    trigger->OnlyPlayer = true;
    trigger->EnterEvent.Add(this, &TraversalChallengeManager::OnCheckpointReached);
}

void TraversalChallengeManager::OnCheckpointReached(const Ref<Collider>&) {
    if (!isInChallenge || !currentCheckpoint) return;
    // Copied because RemoveCheckpoint destroys the object, and the wave at the end still needs the
    // place.
    const Pose passed = currentCheckpoint->Pose();
    SelectorSpawner::SpawnSelector(CheckpointReached, passed, RemainsTime);
    RemoveCheckpoint();
    // The count of those passed is also the index of the next: after the first of three it is 1,
    // after the last it is 3, where CheckpointAt gives null.
    ++checkpointsReached;
    if (const Ref<Transform> next = CheckpointAt(checkpointsReached)) {
        PlaceCheckPoint(next);
        RefreshRaceBar();
    } else {
        CameraFeel::ShockWave(passed.Position, LastWave, false);
        FinishRun(true);
    }
}

void TraversalChallengeManager::RemoveCheckpoint() {
    if (!currentCheckpoint) return;
    if (const Ref<PhysicsTriggerEvent> trigger = currentCheckpoint->Get<PhysicsTriggerEvent>())
        trigger->EnterEvent.Remove(this, &TraversalChallengeManager::OnCheckpointReached);
    Destroy(currentCheckpoint);
    currentCheckpoint = nullptr;
}

// ---- the bar ----

void TraversalChallengeManager::RefreshRaceBar() {
    _raceBar.ShowTime(timeLeft, timeLimit, QuestBar::Seconds::Full);
    // Counts down: with five checkpoints and two passed the bar gets 3.
    if (_runLevel) _raceBar.ShowDone(int(_runLevel->Checkpoints.size()) - checkpointsReached);
}

/// 65.4 is "1:05", and so is an hour more.
std::string TraversalChallengeManager::FormatTime(float seconds) {
    constexpr int Hour = 3600;
    return QuestBar::MinutesAndSeconds(int(std::max(0.f, seconds)) % Hour);
}

// ---- the end ----

void TraversalChallengeManager::AbortCurrentChallenge() {
    // During the countdown this does nothing; in the race it counts as a failure.
    if (isInChallenge) FinishRun(false);
}

// The one end for a win, for time run out and for an abort. Reward comes first, as it reads
// _runChallenge, and isInChallenge is cleared before ResetInterface so that the start button can
// work again.
void TraversalChallengeManager::FinishRun(bool success) {
    if (success)
        Reward();
    else
        CelebrationBox::AddFailed();
    RemoveCheckpoint();
    _raceBar.Destroy();
    _runLevel = nullptr;
    _runChallenge = nullptr;
    isInChallenge = false;
    ResetInterface();
}

void TraversalChallengeManager::Reward() {
    const std::string id = _runChallenge ? _runChallenge->SaveID() : "";
    // Asked before the new time is stored, or a first clear would look like a repeat.
    const bool isFirstClear = !ProgressStore::HasTraversalRecord(id, _runLevelIndex);
    ProgressStore::SetTraversalBestTime(id, _runLevelIndex, elapsed);
    CelebrationBox::AddCompleted();
    const int credits = ComputeClearCredits(_runLevelIndex, isFirstClear);
    GameManager::CreditsLookup(credits, true);
    GameManager::ReputationLookup(ClearReputation, true);
    VyrnAnalytics::CreditsEarned(credits, VyrnAnalytics::ItemTraversal, Concat("Level", _runLevelIndex + 1));
}

// Levels beyond the list pay its last amount, so index 25 gives 1000 with the default list. A
// repeat pays a quarter by default, rounded to the nearest whole number, with halves going to the
// even one in the usual rounding mode: 350 gives 87.5 and so 88, 450 gives 112.5 and so 112.
int TraversalChallengeManager::ComputeClearCredits(int levelIndex, bool firstClear) const {
    if (FirstClearCredits.empty()) return 0;
    const int amount = FirstClearCredits[size_t(std::clamp(levelIndex, 0, int(FirstClearCredits.size()) - 1))];
    return std::max(0, firstClear ? amount : int(std::nearbyint(RepeatClearShare * float(amount))));
}

}  // namespace game
