/*
 * Runs a timed fight against a swarm of bats within a region. Coming through the enter point
 * starts a routine that plays the intro and then calls `BeginArena`; from there `UpdateMe` drives
 * the clock, the bar and the check of the region. The hero's death, too long a stay outside and
 * `AbortChallenge` all lead to `End`, whose routine cleans up and shows the result. The flags for
 * intro, fight and ending tell the stage, and while one of them is set nobody can enter.
 * `CleanupArena` takes back what `BeginArena` has set up.
 */
#include "game/arena/BatSwarmChallenge.h"

#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/ui/Selectable.h"
#include "game/cinematics/SequenceHolder.h"
#include "game/cinematics/SequenceInstance.h"
#include "game/cinematics/SequenceManager.h"
#include "game/enemies/BatBunch.h"
#include "game/foundation/areas/BoxRegion.h"
#include "game/foundation/control/InputManager.h"
#include "game/hero/VyrnController.h"
#include "game/hud/CelebrationBox.h"
#include "game/hud/GameplayHUD.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/population/CityAliveManager.h"
#include "game/races/TraversalChallengeManager.h"
#include "game/session/GameManager.h"
#include "game/session/PhysicsTriggerEvent.h"
#include "game/session/progress/ProgressStore.h"
#include "game/session/progress/VyrnAnalytics.h"

#include <algorithm>

namespace game {

namespace {

constexpr int Level = 0;  // under which its best time is kept
constexpr int WarningSound = 2;
constexpr float ShortestWarning = 0.5f;  // seconds

// Null while there is no game manager, so callers check it.
Ref<VyrnController> Hero() {
    const Ref<GameManager> game = GameManager::Instance();
    return game ? game->VyrnController : nullptr;
}

void ShowTime(const Ref<LocalizedGlyvex>& label, float seconds) {
    if (!label) return;
    // Fractions are cut off, not rounded: 75.9 seconds show as 75.
    label->tail = Concat(" ", QuestBar::MinutesAndSeconds(int(seconds)));
    label->RefreshText(Language::EN);
}

}  // namespace

bool BatSwarmChallenge::IsRunning() {
    const Ref<BatSwarmChallenge> arena = Instance();
    return arena && (arena->isIntroPlaying || arena->isActive || arena->isEnding);
}

void BatSwarmChallenge::OnStarted() {
    ProgressStore::LoadData();
    // The bats sleep until `BeginArena` wakes them. Switching off an object shared with the arena
    // would put the arena to sleep as well, so here it only warns.
    if (Swarm && Swarm->Object() == Object())
        Log::Warning("the bats of the arena ", ID, " can't sleep: they share its object");
    else if (Swarm)
        Swarm->Object()->SetActive(false);
    if (EnterPoint) {
        EnterPoint->OnlyPlayer = true;
        EnterPoint->EnterEvent.Add(this, &BatSwarmChallenge::OnEnterPointEntered);
    } else {
        Log::Warning("nobody can enter the arena ", ID);
    }
    if (CompletedBackButton) CompletedBackButton->OnClick.Add(this, &BatSwarmChallenge::CloseCompletedScreen);
}

void BatSwarmChallenge::UpdateMe() {
    // Also runs while there is no fight, as this is what opens the way in again.
    RefreshEnterPoint();
    if (!isActive) return;
    // Intro and ending don't count towards the time.
    elapsed += Time::Delta();
    RefreshKillBar();
    CheckRegion(Time::Delta());
}

// ---- the way in ----

bool BatSwarmChallenge::HasEnterPointOfItsOwn() const { return EnterPoint && EnterPoint->Object() != Object(); }

bool BatSwarmChallenge::CanEnter() {
    if (IsRunning() || GameplayHUD::IsChallengeCompletedScreenUp()) return false;
    if (const auto city = CityAliveManager::Instance(); city && city->inHeat()) return false;
    if (TraversalChallengeManager::IsRunning()) return false;
    // Asked last, since `CheckRearm` has an effect: it clears the flag once the hero is far enough
    // away.
    return !_needsRearm || CheckRearm();
}

/// It would begin again at once round a hero who still hovers there.
bool BatSwarmChallenge::CheckRearm() {
    const Ref<VyrnController> hero = Hero();
    // Without a point or a hero there is no distance to measure, so entry isn't held up; the flag
    // stays set for later.
    if (!EnterPoint || !hero) return true;
    if (Distance(hero->Object()->Position(), EnterPoint->Object()->Position()) < EntryRearmDistance) return false;
    _needsRearm = false;
    return true;
}

void BatSwarmChallenge::RefreshEnterPoint() {
    // A point on the arena's own object is left on, because switching it off would switch off the
    // arena, too.
    if (!HasEnterPointOfItsOwn()) return;
    const bool isOpen = CanEnter();
    if (EnterPoint->Object()->IsSwitchedOn() != isOpen) EnterPoint->Object()->SetActive(isOpen);
}

void BatSwarmChallenge::OnEnterPointEntered(const Ref<Collider>&) {
    const Ref<VyrnController> hero = Hero();
    // `CanEnter` is asked here again, as a point that shares the arena's object stays on even when
    // entry is closed.
    if (!CanEnter() || (hero && hero->Lifting.CurrentLiftingPed)) return;  // whom he carries wouldn't be there after it
    if (!Swarm) return Log::Error("the arena ", ID, " has no bats");
    StartRoutine(ArenaStartRoutine());
}

// ---- the start ----

Routine BatSwarmChallenge::ArenaStartRoutine() {
    isIntroPlaying = true;
    const Finally begun([this] { isIntroPlaying = false; });
    // With the flag set `CanEnter` is false, so this closes the way in at once and not only at the
    // next update.
    RefreshEnterPoint();
    co_await IntroRoutine();
    // Sets `isActive` before `isIntroPlaying` falls at the end of the routine, so `IsRunning` has
    // no gap between intro and fight.
    BeginArena();
}

Routine BatSwarmChallenge::IntroRoutine() {
    const Ref<SequenceManager> sequences = SequenceManager::Instance();
    // No intro, or nobody to play it, is no error: the fight simply begins at once.
    if (IntroSequenceKey.empty() || !sequences) co_return;
    const Ref<SequenceInstance> intro = SequenceHolder::Spawn(IntroSequenceKey, true);
    if (!intro) {
        Log::Error("the arena ", ID, " begins without its sequence ", IntroSequenceKey);
        co_return;
    }
    sequences->FadeToSequenceInstanced(intro);
    co_await sequences->EndOf(intro);
}

void BatSwarmChallenge::BeginArena() {
    if (KillBar.Asset())
        _killBar.Create(KillBar);
    else
        Log::Error("the arena has no bar ", KillBar.category, " / ", KillBar.id);
    // What the last fight left behind must go, or the new one would begin with its time.
    elapsed = outsideTime = 0;
    _warningShown = false;
    // A region that the bats have already is kept.
    if (!Swarm->Region) Swarm->Region = Region;
    Swarm->TargetCount = BatCount;
    Swarm->OnDead.Add(this, &BatSwarmChallenge::OnSwarmDead);
    Swarm->Object()->SetActive(true);
    Swarm->ResetSwarm();
    WatchHeroDeath(true);
    isActive = true;
    RefreshKillBar();
}

void BatSwarmChallenge::RefreshKillBar() {
    _killBar.ShowTime(elapsed, 0, QuestBar::Seconds::Full);
    // The bar gets the bats that are left, not those killed: 5 killed of 20 give 15. More kills
    // than `BatCount` show as 0.
    _killBar.ShowDone(std::max(0, BatCount - Swarm->KilledCount()));
}

// ---- the fight ----

void BatSwarmChallenge::CheckRegion(float deltaTime) {
    const Ref<VyrnController> hero = Hero();
    if (!Region || !hero) return;
    if (Region->Contains(hero->Object()->Position())) {
        // `exchange` resets the flag and tells whether it was set, so messages are cleared once on
        // the way back and not in each frame inside.
        if (std::exchange(_warningShown, false)) CelebrationBox::ClearAll();
        // Stays outside don't add up. With a grace of 5 seconds, a hero who returns after 4 has
        // the full 5 the next time.
        outsideTime = 0;
        return;
    }
    outsideTime += deltaTime;
    // Warns once for each time he leaves.
    if (!std::exchange(_warningShown, true)) Warn();
    if (outsideTime >= OutsideGraceTime) End(ArenaOutcome::LeftArena);
}

/// It stays as long as he may.
void BatSwarmChallenge::Warn() const {
    const Ref<CelebrationBox> messages = CelebrationBox::Instance();
    if (!messages || !ReturnWarning) return;
    // The fades are part of the grace time: 5 seconds with fades of 0.5 each leave 4. If they use
    // it all up, `ShortestWarning` still applies.
    const float stays = OutsideGraceTime - messages->fadeInDuration - messages->fadeOutDuration;
    messages->ClearAllBoxes();
    messages->CreateBox(ReturnWarning, {}, {}, std::max(ShortestWarning, stays), WarningSound);
}

void BatSwarmChallenge::WatchHeroDeath(bool watch) {
    // Unhooks from the state that was hooked, not from the present hero's, which may be another by
    // now. As this comes first, watching twice doesn't hook twice.
    if (_watchedState) _watchedState->OnDead.Remove(this, &BatSwarmChallenge::OnHeroDead);
    const Ref<VyrnController> hero = Hero();
    _watchedState = watch && hero ? hero->state : nullptr;
    if (_watchedState) _watchedState->OnDead.Add(this, &BatSwarmChallenge::OnHeroDead);
}

void BatSwarmChallenge::OnHeroDead(bool dead) {
    if (dead) End(ArenaOutcome::Died);
}

void BatSwarmChallenge::AbortChallenge() { End(ArenaOutcome::LeftArena); }

// ---- the end ----

/// Of several ends in one frame the first one counts.
void BatSwarmChallenge::End(ArenaOutcome outcome) {
    // Outside a fight this does nothing, so `AbortChallenge` during the intro doesn't stop the
    // arena from beginning.
    if (isActive && !isEnding) StartRoutine(EndRoutine(outcome));
}

Routine BatSwarmChallenge::EndRoutine(ArenaOutcome outcome) {
    isActive = false;
    isEnding = true;
    const Finally ended([this] { isEnding = false; });
    CelebrationBox::ClearAll();
    const float time = elapsed;
    // `&&` keeps fights that were lost out of the best times. The new time is stored before
    // `ShowCompletedScreen` reads the best one, so that shows it already.
    const bool newBest = outcome == ArenaOutcome::Cleared && ProgressStore::SetTraversalBestTime(ID, Level, time);
    // Without a sequence manager there is nobody to fade the screen, so the cleanup happens in
    // plain sight then, too.
    if (outcome == ArenaOutcome::Died || !SequenceManager::Instance())
        CleanupArena();  // he sees himself fall
    else
        co_await CleanupInTheDark();
    if (outcome == ArenaOutcome::Cleared) {
        GrantClearCredits(newBest);
        ShowCompletedScreen(time, newBest);
    } else if (outcome == ArenaOutcome::LeftArena) {
        CelebrationBox::AddFailed();
    }
}

Routine BatSwarmChallenge::CleanupInTheDark() {
    const Ref<InputManager> input = InputManager::Input();
    input->SetDisableInputs(true, this);
    // Gives the inputs back when the routine ends, under the same owner that locked them.
    const Finally free([=, this] { input->SetDisableInputs(false, this); });
    const Ref<SequenceManager> black = SequenceManager::Instance();
    co_await black->FadeToBlack(FadeSpeed);
    // Between the two fades, so the bats and the bar vanish while the screen is black.
    CleanupArena();
    co_await black->FadeFromBlack(FadeSpeed);
}

void BatSwarmChallenge::CleanupArena() {
    WatchHeroDeath(false);
    Swarm->OnDead.Remove(this, &BatSwarmChallenge::OnSwarmDead);
    Swarm->Object()->SetActive(false);
    _killBar.Destroy();
    outsideTime = 0;
    _warningShown = false;
    // The hero may be standing at the enter point now; he has to go `EntryRearmDistance` away
    // before it opens again.
    _needsRearm = true;
}

void BatSwarmChallenge::GrantClearCredits(bool newBest) const {
    // A new best earns its amount instead of the usual one, not on top of it.
    const int amount = newBest ? BestClearCredits : ClearCredits;
    // Only credits that were really granted are reported, with "Best" added to the arena's ID for
    // a new best.
    if (GameManager::CreditsLookup(amount, true))
        VyrnAnalytics::CreditsEarned(amount, VyrnAnalytics::ItemEvent, Concat(ID, newBest ? "Best" : ""));
}

void BatSwarmChallenge::ShowCompletedScreen(float time, bool newBest) {
    ShowTime(CompletedTime, time);
    // Shows 0 if no best time is kept.
    ShowTime(CompletedBest, ProgressStore::TryGetTraversalBestTime(ID, Level).value_or(0));
    if (CompletedNewBest) CompletedNewBest->SetActive(newBest);
    GameplayHUD::SetChallengeCompletedScreen(true);
}

// While the screen is up `CanEnter` refuses, so closing it is also what lets the arena open again.
void BatSwarmChallenge::CloseCompletedScreen() { GameplayHUD::SetChallengeCompletedScreen(false); }

}  // namespace game
