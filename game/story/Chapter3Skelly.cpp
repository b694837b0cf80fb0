/*
 * Plays the third chapter, one coroutine for each step: the calls, the fight at the statue, the
 * doctor's rescue from the water, the talk, and the end. The fight is a race between the boss's
 * death and a timeline that serves as its clock. If the clock runs out first, or the doctor isn't
 * picked up, the step ends in FailMission. ActiveStep follows the number given to EnterStep, and
 * the time of day is held from the fight until Done.
 */
#include "game/story/Chapter3Skelly.h"

#include "engine/core/Guard.h"
#include "engine/core/Raised.h"
#include "engine/timeline/Director.h"
#include "game/city/WorldManager.h"
#include "game/enemies/InfantBoss.h"
#include "game/hero/VyrnState.h"
#include "game/quests/QuestBar.h"
#include "game/session/GameManager.h"
#include "game/story/SwimNPCQuest.h"
#include "game/tutorial/Cards.h"

#include <cmath>

namespace game {

namespace {

constexpr double FightBegins = 55, TimelineEndTolerance = 0.05;  // seconds on the clock of the fight

/// The clock is at its end, or has jumped back to its beginning.
bool IsOver(const Director& clock, double before) {
    const double now = clock.Time(), length = clock.Duration();
    if (now < before - TimelineEndTolerance) return true;
    return std::isfinite(length) && length > 0 && now >= length - TimelineEndTolerance;
}

}  // namespace

Chapter3Skelly::Chapter3Skelly() {
    ChapterName = "Up";
    ChapterIndex = 3;
    UseProgression = true;
    ProgressionOnChapterStart = false;
}

Routine Chapter3Skelly::EnterStep(int step, bool) {
    ActiveStep = SkellyStep(step);
    switch (ActiveStep) {
        case SkellyStep::Crimes: return AnswerCalls(crimes);
        case SkellyStep::SkellyStart: return SkellyStart();
        case SkellyStep::SkellyDefeated: return SkellyDefeated();
        case SkellyStep::SkellyTalkEnd: return SkellyTalkEnd();
        case SkellyStep::Done: break;
    }
    return Done();
}

Routine Chapter3Skelly::SkellyStart() {
    if (!TriesAgain()) {
        Says(beforeSkel, 1);
        ShowObjective(toStatue);
        co_await HeEnters(SkellyRegion);
    }
    co_await Film(SkellyStartKey);
    BeginsAgainHere();

    GameManager::SetTimeOfDayAuto(false);
    Says(startSkel, 2);
    WorldManager::SetFlyHeightLimit(true);
    SetForcedActionMusic(true);
    SkellyParent->SetActive(true);
    ShowObjective(defeatInfant);
    const bool hasWon = co_await FightInfant();
    WorldManager::SetFlyHeightLimit(false);
    SetForcedActionMusic(false);
    if (hasWon)
        NextStep();
    else
        FailMission();
}

Task<bool> Chapter3Skelly::FightInfant() {
    const Ref<Director> clock = SkellyParent->FirstInChildren<Director>(true);
    // Evaluated at once, so that the scene stands at this time before the first frame of the
    // fight.
    clock->SetTime(FightBegins);
    clock->Evaluate();
    QuestBar bar;
    bar.Create(TimeBar);
    // Takes the bar away however the coroutine ends, even if it is destroyed while it waits.
    const Finally gone([&bar] { bar.Destroy(); });

    Raised defeated(SkellyBoss->OnDead);
    double before = clock->Time();
    // The clock is tested in each round, because it may vanish with the fight while this waits.
    while (!defeated.HasCome() && clock && !IsOver(*clock, before)) {
        before = clock->Time();
        // With a length of 120 s the bar begins at 65 of 65 and shows 20 of 65 when the clock is
        // at 100.
        bar.ShowTime(float(clock->Duration() - before), float(clock->Duration() - FightBegins));
        co_await NextFrame();
    }
    // The event decides, not the clock: a death in the frame in which time runs out is still a
    // win.
    co_return defeated.HasCome();
}

Routine Chapter3Skelly::SkellyDefeated() {
    co_await Film(SkellyDefeatedKey, {this, &Chapter3Skelly::ClearFight});
    Says(endSkel, 2);
    GameManager::SetTimeOfDayAuto(false);
    PayReward();
    // Listens before the rescue is switched on, so that no result is missed.
    Raised resolved(DoctorRescue->OnSwimResolved);
    DoctorRescue->Object()->SetActive(true);
    ShowObjective(retriveDr);
    auto [result] = co_await resolved;
    if (result == SwimNPCResult::Picked)
        NextStep();
    else
        FailMission();
}

void Chapter3Skelly::ClearFight() {
    if (SkellyParent) Destroy(SkellyParent);
}

Routine Chapter3Skelly::SkellyTalkEnd() {
    co_await Film(SkellyTalkEndKey, {this, [this] { PutAway(DoctorRescue); }});
    const Ref<VyrnState> hero = VyrnState::Instance();
    hero->IsSpared.Set(true, this);  // it was meant kindly, and the infant may have left him little
    // Releases him with the same owner when this coroutine ends, finished or not; the hero may be
    // gone by then.
    const Finally free([this, hero] {
        if (hero) hero->IsSpared.Set(false, this);
    });
    cards::Show({cards::Violet});  // before the view turns to what holds him, or it would do so twice
    co_await Until([hero] { return !hero->isNulliteState; });
    co_await Seconds(0.5);
    NextStep();
}

// The reward was already paid in SkellyDefeated, so this step only completes the chapter.
Routine Chapter3Skelly::Done() {
    GameManager::SetTimeOfDayAuto(true);
    Says(afterSkelTalkEnd, 1);
    CompleteChapter();
    co_return;
}

}  // namespace game
