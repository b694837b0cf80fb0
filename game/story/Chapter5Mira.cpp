/*
 * Plays the fifth chapter, one coroutine for each step: the calls, the meeting at the water, the
 * chase, the film after it, and the end. Only the chase can fail. Its result decides between
 * NextStep and FailMission once the music is off. The time of day is held from the chase until
 * Done.
 */
#include "game/story/Chapter5Mira.h"

#include "engine/core/Raised.h"
#include "engine/core/Routine.h"
#include "game/quests/ChaseQuest.h"
#include "game/session/GameManager.h"

namespace game {

Chapter5Mira::Chapter5Mira() {
    ChapterName = "Wait";
    ChapterIndex = 5;
    UseProgression = true;
    ProgressionOnChapterStart = false;
}

Routine Chapter5Mira::EnterStep(int step, bool first) {
    ActiveStep = MiraStep(step);
    switch (ActiveStep) {
        case MiraStep::Crimes: return AnswerCalls(crimes);
        case MiraStep::MiraStart: return MeetHer();
        case MiraStep::MiraChase: return ChaseHer(first);
        case MiraStep::MiraEnd: return CatchUp();
        case MiraStep::Done: break;
    }
    return Done(first);
}

Routine Chapter5Mira::MeetHer() {
    Says(beforeMira, 2);
    ShowObjective(toWater);
    co_await HeEnters(MiraRegion);
    co_await Film(MiraStartKey);
    NextStep();
}

Routine Chapter5Mira::ChaseHer(bool first) {
    // MeetHer has just shown this film to who comes from there; only who enters the chapter here
    // needs it.
    if (first) co_await Film(MiraStartKey);
    Says(miraStart, 1);
    GameManager::SetTimeOfDayAuto(false);
    SetForcedActionMusic(true);
    const QuestResult result = co_await Chase(MiraChase, chaseMira);
    SetForcedActionMusic(false);
    if (result == QuestResult::Success)
        NextStep();
    else
        FailMission();
}

Routine Chapter5Mira::CatchUp() {
    // The chase is put away through the film's callback, not before the film is asked for.
    co_await Film(MiraEndKey, {this, [this] { PutAway(MiraChase); }});
    NextStep();
}

/// What she has told him needs a moment before anybody counts or pays.
Routine Chapter5Mira::Done(bool first) {
    constexpr double Waits = 5;  // seconds
    GameManager::SetTimeOfDayAuto(true);
    Says(miraEnd, 1);
    if (!first) co_await Seconds(Waits);
    CompleteChapter();
    PayReward();
}

}  // namespace game
