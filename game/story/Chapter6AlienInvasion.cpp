#include "game/story/Chapter6AlienInvasion.h"

#include "engine/core/Raised.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "game/cinematics/SequenceManager.h"
#include "game/enemies/LarvaBunch.h"
#include "game/foundation/Controls.h"
#include "game/foundation/control/InputManager.h"
#include "game/hero/VyrnController.h"
#include "game/hero/VyrnState.h"
#include "game/session/GameManager.h"
#include "game/view/CamControl.h"

#include <limits>

namespace game {

Chapter6AlienInvasion::Chapter6AlienInvasion() {
    ChapterName = "Seven O'Clock";
    ChapterIndex = 6;
    UseProgression = true;
    ProgressionOnChapterStart = false;
}

Routine Chapter6AlienInvasion::EnterStep(int step, bool first) {
    ActiveStep = AlienInvasionStep(step);
    switch (ActiveStep) {
        case AlienInvasionStep::Crimes: return Crimes();
        case AlienInvasionStep::AlienInvStart: return AlienInvStart();
        case AlienInvasionStep::AlienSpaceStart: return AlienSpaceStart();
        case AlienInvasionStep::SwarmBoss: return BeatSwarm(first);
        case AlienInvasionStep::Done: break;
    }
    return Done(first);
}

Routine Chapter6AlienInvasion::Crimes() {
    Says(starbridgeHide, 3);
    return AnswerCalls(crimes);
}

/// Who leaves the game on his way up has seen them come down.
Routine Chapter6AlienInvasion::AlienInvStart() {
    if (!TriesAgain()) {
        Says(beforeAlien, 1);
        ShowObjective(toPeace);
        co_await HeEnters(InvasionRegion);
        co_await Film(AlienInvStartKey);
        BeginsAgainHere();
    }
    if (Descent) Descent->SetActive(true);
    Says(afterAlien, 1);
    ShowObjective(toSpace);
    co_await HeEnters(SpaceRegion);
    NextStep();
}

Routine Chapter6AlienInvasion::AlienSpaceStart() {
    co_await Film(AlienSpaceStartKey, {this, &Chapter6AlienInvasion::ClearDescent});
    NextStep();
}

void Chapter6AlienInvasion::ClearDescent() {
    if (Descent) Destroy(Descent);
}

Routine Chapter6AlienInvasion::BeatSwarm(bool first) {
    GameManager::SetTimeOfDayAuto(false);  // else night falls on a long fight
    if (!HasWonHere()) co_await FightSwarm(first);
    WinsHere();
    co_await Film(AlienSpaceEndKey, {this, [this] { PutAway(SwarmBoss); }});
    NextStep();
}

Routine Chapter6AlienInvasion::FightSwarm(bool first) {
    if (first) SequenceManager::Instance()->FadeOut();
    SetForcedActionMusic(true);
    GoAmongThem(2);  // who holds the key on after that means it
    VyrnController::Instance()->Laser.TakeBeam();
    SwarmBoss->Object()->SetActive(true);
    StartRoutine(ComeBackFromFall());
    StartRoutine(ComeBackFromCity());
    ShowObjective(alienInvasion);
    co_await Raised(SwarmBoss->OnDead);
    VyrnController::Instance()->Laser.ForceLoadSavedProjectile();
    SetForcedActionMusic(false);
}

void Chapter6AlienInvasion::GoAmongThem(double holds) {
    VyrnController::Instance()->SetPositionForced(PlayerPosition->Position());
    VyrnState::Instance()->state = VyrnState::State::Hover;  // else he falls back to the city
    StartRoutine(StayThere(holds));
}

/// He still holds the key with which he flew. Before he saw them he would be through them, and they behind him.
Routine Chapter6AlienInvasion::StayThere(double seconds) {
    const Ref<InputManager> input = InputManager::Input();
    InputManager::ForceUnlockInputs();
    input->SetDisableBoost(true, this);
    const double until = Time::Now() + seconds;
    co_await Until([until] { return !Input::IsHeld(Controls::Boost) || Time::Now() > until; });
    input->SetDisableBoost(false, this);
}

/// They had followed him down, whether he flew or fell. Far below him nobody would find them.
void Chapter6AlienInvasion::MeetThemAgain() {
    constexpr float Ahead = 60;  // metres
    GoAmongThem(std::numeric_limits<double>::infinity());
    const Ref<CamControl> view = CamControl::Instance();
    const float yaw = view->Object()->EulerAngles().y;
    view->SetYawPitch(yaw, 0, true);
    SwarmBoss->Gather(PlayerPosition->Position() + FromEuler(0, yaw, 0) * Forward * Ahead);
}

/// Who gets up again does so where they are, and not two kilometres below.
Routine Chapter6AlienInvasion::ComeBackFromFall() {
    while (SwarmBoss) {
        auto [isDead] = co_await Raised(VyrnState::Instance()->OnDead);
        if (isDead) continue;
        co_await NextFrame();
        if (SwarmBoss) MeetThemAgain();
    }
}

/// They are too slow to follow who dives home, and nothing there would show him the way back.
Routine Chapter6AlienInvasion::ComeBackFromCity() {
    constexpr float Leaves = 900, Follow = 200;  // metres
    const auto hasLeft = [this] {
        const VyrnState& hero = *VyrnState::Instance();
        const Vec3 here = VyrnController::Instance()->Object()->Position();
        return !hero.IsDead() && !hero.cutsceneMode && Distance(here, PlayerPosition->Position()) > Leaves &&
               !SwarmBoss->IsNear(here, Follow);
    };
    while (SwarmBoss) {
        co_await Until([&] { return !SwarmBoss || hasLeft(); });
        if (!SwarmBoss) co_return;
        const Ref<SequenceManager> sequences = SequenceManager::Instance();
        co_await sequences->FadeToBlack(2);
        if (SwarmBoss && hasLeft()) {
            MeetThemAgain();
            ShowObjective(alienInvasion);
        }
        sequences->FadeOut();
        co_await Seconds(1);
    }
}

/// He tries out how one waits, and nothing pays him for it until he has said so.
Routine Chapter6AlienInvasion::Done(bool first) {
    constexpr double Waits = 9;  // seconds
    GameManager::SetTimeOfDayAuto(true);
    Says(afterAlienBoss, 5);
    if (!first) co_await Seconds(Waits);
    CompleteChapter();
    PayReward();
}

}  // namespace game
