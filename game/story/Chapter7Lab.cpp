#include "game/story/Chapter7Lab.h"

#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "game/cinematics/SequenceManager.h"
#include "game/hero/VyrnController.h"
#include "game/hero/movement/VyrnInsideCheck.h"
#include "game/hud/GameplayHUD.h"
#include "game/session/GameManager.h"
#include "game/session/progress/VariablePass.h"

namespace game {

static_assert(int(LabStep::VyrnyIntro) == VariablePass::STORY_COMPLETE_STEP, "whoever has got so far has seen it all");

Chapter7Lab::Chapter7Lab() {
    ChapterName = "Small";
    ChapterIndex = 7;
    UseProgression = true;
    ProgressionOnChapterStart = false;
}

Routine Chapter7Lab::EnterStep(int step, bool first) {
    ActiveStep = LabStep(step);
    switch (ActiveStep) {
        case LabStep::Crimes: return AnswerCalls(crimes);
        case LabStep::ToTheLab: return ToTheLab();
        case LabStep::VyrnyIntro: return VyrnyIntro(first);
        case LabStep::Done: break;
    }
    return Done(first);
}

Routine Chapter7Lab::ToTheLab() {
    if (!HasWonHere()) co_await ThroughTheLaboratory();
    NextStep();
}

Routine Chapter7Lab::FlyThere() {
    Says(labClues, 2);
    ShowObjective(toBunker);
    co_await HeEnters(LabRegion);
}

Routine Chapter7Lab::ThroughTheLaboratory() {
    if (!TriesAgain()) co_await FlyThere();
    co_await Film(LabLandKey, {this, &Chapter7Lab::OpenRooms});
    co_await NextFrame();
    EnterLaboratory();
    BeginFighting();
    ShowObjective(killFacility);
    Says(labStart, 2);
    co_await HeFightsHisWayOut();
    LeaveLaboratory();
}

void Chapter7Lab::OpenRooms() { LabFightParent->SetActive(true); }

void Chapter7Lab::CloseRooms() {
    if (LabFightParent) LabFightParent->SetActive(false);
}

/// Whoever goes on here on another day fights his way there first, unless he left during the film. In a replay the menu
/// follows soon after the last step, so it waits until he has brought her the ice cream.
Routine Chapter7Lab::VyrnyIntro(bool first) {
    if (first && !HasWonHere()) co_await ThroughTheLaboratory();
    WinsHere();
    co_await Film(VyrnyScaredKey, {this, &Chapter7Lab::CloseRooms});
    GameplayHUD::HealthRestoreUpTo(ChapterHealTo, HealSpeed);  // the last minute isn't lost to an old wound
    LetPursue(true);
    if (ProgressStore::IsReplaying()) co_await HeEnters(WhereTheyWait);
    NextStep();
}

/// Nobody counts or pays anything before he has brought it, or has taken his time.
Routine Chapter7Lab::HisMinute() {
    constexpr double Most = 150, Listens = 6, Stays = 12;  // seconds
    constexpr float Near = 12, Stops = 0.5f;               // metres; of 20 m/s: who is faster only flies past
    const Vec3 roof = WhereTheyWait->Object()->Position();
    const double until = Time::Now() + Most;
    co_await Until([=] {
        const VyrnController& hero = *VyrnController::Instance();
        return Time::Now() > until || (Distance(hero.Object()->Position(), roof) < Near && hero.Velocity() < Stops);
    });
    co_await Seconds(Listens);
    co_await Until([] { return !SequenceManager::Instance() || !SequenceManager::Instance()->IsBusy(); });
    co_await Seconds(Stays);
}

Routine Chapter7Lab::Done(bool first) {
    if (first) SequenceManager::Instance()->FadeOut();  // he left on his way to them, and is on it again
    co_await HisMinute();
    CompleteChapter();
    PayReward();
    co_return;
}

}  // namespace game
