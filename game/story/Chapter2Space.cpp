/*
 * Plays the second chapter, one coroutine for each step: up to space, the calls of the city, the
 * chase from the airport, the second helicopter with the doctor's fall, and the end. The steps
 * wait for regions, chases and events and go on with NextStep, while a lost chase or a missed
 * catch ends in FailMission. Chases and the falling doctor are switched on when their turn comes
 * and put away afterwards. The time of day is held from the airport on until Done lets it run
 * again.
 */
#include "game/story/Chapter2Space.h"

#include "engine/core/Raised.h"
#include "engine/core/Time.h"
#include "game/cinematics/SequenceManager.h"
#include "game/destruction/PropDestruction.h"
#include "game/hero/VyrnController.h"
#include "game/hero/movement/VyrnInsideCheck.h"
#include "game/hud/CelebrationBox.h"
#include "game/hud/GameplayHUD.h"
#include "game/quests/ChaseQuest.h"
#include "game/session/GameManager.h"
#include "game/session/progress/VariablePass.h"
#include "game/sky/TavroSkyControl.h"
#include "game/story/FallingNPCQuest.h"
#include "game/tutorial/Cards.h"
#include "game/view/CamControl.h"

namespace game {

// Crimes is 1 in the enum, so a step put in before it would stop the build here until the constant
// follows.
static_assert(int(SpaceStep::Crimes) == VariablePass::FREEMODE_STEP, "the calls of the city open free flight");

Chapter2Space::Chapter2Space() {
    ChapterName = "Vanilla";
    ChapterIndex = 2;
    UseProgression = true;
    ProgressionOnChapterStart = false;
}

Routine Chapter2Space::EnterStep(int step, bool) {
    ActiveStep = SpaceStep(step);
    switch (ActiveStep) {
        case SpaceStep::ToSpace: return ToSpace();
        case SpaceStep::Crimes: return Crimes();
        case SpaceStep::Beach: return Beach();
        case SpaceStep::HeliMid: return HeliMid();
        case SpaceStep::HeliEnd: return HeliEnd();
        case SpaceStep::Done: break;
    }
    return Done();
}

Routine Chapter2Space::ToSpace() {
    GameplayHUD::Instance()->SetMinimapNoise(true);  // something up there jams it
    ShowObjective(toSpace);
    co_await HeEnters(SpaceRegion);
    co_await Film(ToSpaceKey);
    StartRoutine(UnlockMap());  // goes on in the next step
    NextStep();
}

Routine Chapter2Space::UnlockMap() {
    co_await Seconds(2);
    CelebrationBox::MapUnlocked();
    CelebrationBox::TraversalUnlocked();
}

// Not a coroutine: the line is given to Says at once, and the routine of the calls is handed on as
// this step's own.
Routine Chapter2Space::Crimes() {
    Says(AfterSpace, 4);
    return AnswerCalls(crimes);
}

// ---- the doctor ----

Routine Chapter2Space::Beach() {
    if (TriesAgain())
        ReturnToAirport();
    else
        co_await PayBruna();
    // Set only once she is paid, so that a retry takes the other branch above and begins at the
    // airport.
    BeginsAgainHere();
    GameManager::SetTimeOfDayAuto(false);
    ShowObjective(toAirport);
    co_await HeArrives();
    SetForcedActionMusic(true);
    const QuestResult result = co_await Chase(HeliChase1, chaseHelicopter);
    SetForcedActionMusic(false);
    if (result == QuestResult::Success)
        NextStep();
    else
        FailMission();
}

Routine Chapter2Space::PayBruna() {
    Says(Chill, 1);
    ShowObjective(toBeach);
    co_await HeEnters(BeachRegion);
    co_await Film(BeachKey);
    LooksThere(AirportRegion, 17);
    Says(AfterBeach, 2);
}

/// Who tries again, or has left the game, needn't cross the whole city for it, nor pay her twice.
void Chapter2Space::ReturnToAirport() {
    constexpr float Sunset = 17.2f;  // o'clock
    SequenceManager::Instance()->FadeOut();
    const Ref<VyrnController> hero = VyrnController::Instance();
    hero->SetPositionForced(AirportRegion->Object()->Position() + Up);
    hero->SetRotationForced(AirportRegion->Object()->Rotation());
    CamControl::Instance()->SuddenCenter();
    if (const Ref<TavroSkyControl> sky = TavroSkyControl::Instance()) sky->timeline = Sunset;
}

/// Who only rushes past would lose the doctor before he has seen him.
Routine Chapter2Space::HeArrives() {
    constexpr float Rushes = 4;  // times 20 m/s
    AirportRegion->Object()->SetActive(true);
    // Both must hold in the same frame, with the limit at 4 * 20 = 80 m/s. Who comes in at 100 m/s
    // and slows to 60 inside has arrived; who is out again before he slows has not.
    co_await Until([this] { return AirportRegion->IsInside && VyrnController::Instance()->Velocity() < Rushes; });
    PutAway(AirportRegion);
}

/// The second one flies by itself until somebody breaks it. When its chase ends by itself he has lost it.
Routine Chapter2Space::HeliMid() {
    co_await Film(HeliMidKey, {this, [this] { PutAway(HeliChase1); }});
    GameManager::SetTimeOfDayAuto(false);
    VyrnController::Instance()->Laser.TakeBeam();
    StartRoutine(PayInFlight());
    Says(HeliChase, 3);
    SetForcedActionMusic(true);
    // Both listen before the chase is switched on, so that an end in its very first frame is not
    // missed.
    Raised escaped(HeliChase2->OnQuestEnd);
    Raised broken(Helicopter2->onDestroy);
    HeliChase2->Object()->SetActive(true);
    ShowObjective(chaseHelicopter2);
    co_await Until([&] { return escaped.HasCome() || broken.HasCome(); });
    // Asked first, so if both events have come by the same check, the broken helicopter counts and
    // he has won.
    if (broken.HasCome()) {
        // The event has already come; this only fetches the place where it broke, which is where
        // the doctor begins to fall.
        auto [where, turn] = co_await broken;
        PutAway(HeliChase2);
        VyrnController::Instance()->Laser.ForceLoadSavedProjectile();
        co_await CatchDoctor(where);
    } else {
        SetForcedActionMusic(false);
        FailMission();
    }
}

// Started beside the chase, so that its pauses don't keep the step from noticing how the chase
// ends.
Routine Chapter2Space::PayInFlight() {
    co_await Seconds(2);
    cards::Show({cards::Beam, cards::Catch});
    co_await Seconds(1);
    PayReward();
}

Routine Chapter2Space::CatchDoctor(Vec3 where) {
    // Placed and listened to before it is switched on: the fall has to begin at the wreck, and its
    // result must find a listener.
    DoctorFall->Object()->SetPosition(where);
    Raised resolved(DoctorFall->OnFallResolved);
    DoctorFall->Object()->SetActive(true);
    ShowObjective(catchDr);
    auto [result] = co_await resolved;
    // The music was switched on in HeliMid and goes on through the fall, so it ends here for
    // either result.
    SetForcedActionMusic(false);
    if (result == FallingNPCResult::Caught) {
        constexpr double Holds = 1.2;  // seconds in which one sees that he has him
        co_await Seconds(Holds);
        NextStep();
    } else {
        FailMission();
    }
}

Routine Chapter2Space::HeliEnd() {
    co_await Film(HeliEndKey, {this, [this] { PutAway(DoctorFall); }});
    NextStep();
}

// Pays nothing itself, as PayInFlight has done so during the second chase. A PayReward here would
// be a second one.
Routine Chapter2Space::Done() {
    GameManager::SetTimeOfDayAuto(true);
    Says(AfterHeliChase, 3);
    CompleteChapter();
    co_return;
}

}  // namespace game
