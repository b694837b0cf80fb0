/*
 * Plays the fourth chapter in three steps: the calls of the city, the fight with the boss, and the
 * end. The fight waits for the boss's death alone and has no failure branch of its own. The time
 * of day is held when it begins and runs again in Done, which spares the hero until completion and
 * reward are through.
 */
#include "game/story/Chapter4Nullem.h"

#include "engine/core/Guard.h"
#include "engine/core/Raised.h"
#include "engine/core/Routine.h"
#include "game/enemies/Nullem.h"
#include "game/hero/VyrnState.h"
#include "game/session/GameManager.h"

namespace game {

Chapter4Nullem::Chapter4Nullem() {
    ChapterName = "Too Many Teeth";
    ChapterIndex = 4;
    UseProgression = true;
    ProgressionOnChapterStart = false;
}

Routine Chapter4Nullem::EnterStep(int step, bool first) {
    ActiveStep = NullemStep(step);
    switch (ActiveStep) {
        case NullemStep::Crimes: return AnswerCalls(crimes);
        case NullemStep::NullemStart: return NullemStart();
        case NullemStep::Done: break;
    }
    return Done(first);
}

Routine Chapter4Nullem::NullemStart() {
    if (!TriesAgain()) {
        Says(beforeNullem, 1);
        ShowObjective(toMoai);
        co_await HeEnters(NullemRegion);
    }
    co_await Film(NullemStartKey);
    BeginsAgainHere();

    GameManager::SetTimeOfDayAuto(false);  // else night falls on a long fight
    Says(nullemIntro, 0.5f);
    SetForcedActionMusic(true);
    NullemParent->SetActive(true);
    ShowObjective(defeatNullem);
    // Not awaited, since the stones may never come and the fight must not wait for them.
    StartRoutine(NoticeStones());
    co_await Raised(NullemBoss->OnDead);
    SetForcedActionMusic(false);
    NextStep();
}

/// Only the first time.
Routine Chapter4Nullem::NoticeStones() {
    // Waits for a single event and then ends, so later stones find no listener here.
    co_await Raised(NullemBoss->OnNullemStoneErruct);
    Says(nullemStone, 1);
}

/// Nobody says anything before he lies there in pieces.
Routine Chapter4Nullem::Done(bool first) {
    constexpr double Falls = 4;  // seconds
    GameManager::SetTimeOfDayAuto(true);
    Says(aboutMira, 15);
    const Ref<VyrnState> hero = VyrnState::Instance();
    hero->GetUp();  // both may fall by the last blow, and then he has won
    hero->IsSpared.Set(true, this);
    const Finally free([this, hero] {
        if (hero) hero->IsSpared.Set(false, this);
    });
    // Who enters the chapter at this step has seen no fall, so he needn't wait for it.
    if (!first) co_await Seconds(Falls);
    CompleteChapter();
    PayReward();
}

}  // namespace game
