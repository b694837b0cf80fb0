/*
 * Plays the first chapter as a chain of coroutines, one for each step. EnterStep picks the routine
 * from the step number; it plays its films, prepares the world, waits until the hero has got
 * somewhere or won, and then calls NextStep. Here only the boss fight can end in FailMission. The
 * chapter may also be entered in the middle, so some routines ask first, TriesAgain or HasWonHere
 * before they repeat a film, a fight or cards. The time of day is held for the flight and the
 * boss, and runs again from the outro on.
 */
#include "game/story/Chapter1Prologue.h"

#include "engine/core/Raised.h"
#include "engine/core/Time.h"
#include "engine/physics/CharacterCapsule.h"
#include "game/cinematics/SequenceManager.h"
#include "game/city/WorldManager.h"
#include "game/enemies/SuperMutant.h"
#include "game/hero/VyrnController.h"
#include "game/hud/CelebrationBox.h"
#include "game/hud/GameplayHUD.h"
#include "game/hud/ScreenMarker.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GameManager.h"
#include "game/tutorial/Cards.h"
#include "game/tutorial/InstructionPanelManager.h"
#include "game/view/CamControl.h"

namespace game {

Chapter1Prologue::Chapter1Prologue() {
    ChapterName = "One Minute";
    ChapterIndex = 1;
}

// Not a coroutine itself: the lines before the switch run before the chosen routine is even made.
// A number without a case ends in Done.
Routine Chapter1Prologue::EnterStep(int step, bool first) {
    ActiveStep = PrologueStep(step);
    LetPursue(ActiveStep == PrologueStep::Done);
    GameplayHUD::Instance()->SetMinimapNoise(true);
    switch (ActiveStep) {
        case PrologueStep::Grave: return Grave();
        case PrologueStep::LabTutorial: return LabTutorial(first);
        case PrologueStep::VyrnyDeath: return VyrnyDeath();
        case PrologueStep::FlightTutorial: return FlightTutorial(first);
        case PrologueStep::SkinlessBoss: return SkinlessBoss();
        case PrologueStep::Outro: return Outro();
        case PrologueStep::Done: break;
    }
    return Done();
}

Routine Chapter1Prologue::Grave() {
    co_await Films(GraveKey, LabKey);
    NextStep();
}

// ---- the laboratory ----

Routine Chapter1Prologue::LabTutorial(bool first) {
    // A fight already won isn't fought a second time when the step is entered again.
    if (HasWonHere()) {
        NextStep();
        co_return;
    }
    const bool isFarther = RoomReached() > 0;
    // Who comes from the grave has just seen this film, as the step before ends with it. It is
    // played only if the chapter is entered here and no room has been reached yet.
    if (first && !isFarther) co_await Film(LabKey);
    if (first && isFarther) SequenceManager::Instance()->FadeOut();  // he has woken up long ago
    co_await NextFrame();
    EnterLaboratory();
    const Ref<VyrnController> hero = VyrnController::Instance();
    hero->SetPositionForced(LabPlayerPosition->Position());
    hero->SetRotationForced(LabPlayerPosition->Rotation());
    // After both forced moves, so that the view centres on the new place and direction.
    CamControl::Instance()->SuddenCenter();
    LabFightParent->SetActive(true);
    BeginFighting();
    ShowObjective(backFromDead);
    // Runs beside the fight; awaited here, its pauses would delay the watch for his way out.
    if (!isFarther) StartRoutine(ExplainTheLaboratory());
    co_await HeFightsHisWayOut();
    NextStep();
}

Routine Chapter1Prologue::ExplainTheLaboratory() {
    constexpr float Frightened = 200;  // metres
    co_await Seconds(1);
    CityAliveManager::ScareFlee(GameManager::Instance()->VyrnPosition(), Frightened);
    co_await Seconds(1);
    co_await Until([] { return !CelebrationBox::IsHeldBack(); });  // by the chapter's title
    cards::Show({cards::NoFlying, cards::Punch, cards::ChargedPunch, cards::Beam});
    co_await Seconds(2);
    Says(LabEnterVoice, 0);
}

Routine Chapter1Prologue::VyrnyDeath() {
    SequenceManager::Instance()->InstantBlack(true);
    co_await Films(VyrnyDeathKey, VyrnBlasted, {this, &Chapter1Prologue::ClearLaboratory});
    NextStep();
}

void Chapter1Prologue::ClearLaboratory() {
    LeaveLaboratory();
    if (LabFightParent) Destroy(LabFightParent);
}

// ---- over the city, and into the park ----

Routine Chapter1Prologue::FlightTutorial(bool first) {
    if (first) co_await Films(IntroductionKey, VyrnBlasted);
    LooksThere(FlightToPart, 6);
    GameplayHUD::HealthRestoreUpTo(ChapterHealTo, HealSpeed);  // what the laboratory did to him lies in splinters
    GameManager::SetTimeOfDayAuto(false);
    ShowObjective(returnToFight);
    cards::Show({cards::Fly, cards::Turbo});
    Says(PissedNow, 1.5f);
    co_await HeEnters(FlightToPart);
    NextStep();
}

Routine Chapter1Prologue::SkinlessBoss() {
    co_await Film(ParkKey);
    GameManager::SetTimeOfDayAuto(false);
    WorldManager::SetFlyHeightLimit(true);
    SetForcedActionMusic(true);
    SkinlessMutant->Object()->SetActive(true);
    ShowObjective(defeatMutant);
    // The point to begin again is set only after the cards are read, so who leaves before that
    // gets them again, and who tries again later doesn't.
    if (!TriesAgain()) {
        cards::Show({cards::ChargedPunch, cards::StayClose, cards::Beam});
        co_await Until([] { return !InstructionPanelManager::IsBusy(); });
        BeginsAgainHere();  // he has read them
    }

    const bool isBeaten = co_await HeStaysNearTheMutant();
    // Both are undone before the outcome is looked at, so neither the limit nor the music outlasts
    // a lost fight.
    WorldManager::SetFlyHeightLimit(false);
    SetForcedActionMusic(false);
    if (isBeaten)
        NextStep();
    else
        FailMission();
}

/// Until it is beaten. Who flies away is called back while he can still turn round.
Task<bool> Chapter1Prologue::HeStaysNearTheMutant() {
    constexpr float TurnsWithin = 3.5f, Fights = 60;  // seconds; metres in which he may rush as he likes
    constexpr double SaidAgain = 2;                   // seconds
    // Both listen from before the first frame, so an event between two checks isn't lost.
    Raised beaten(SkinlessMutant->OnBeaten);          // from then on he can't lose it any more
    Raised defeated(SkinlessMutant->onDead);
    // The wait stands in the loop's head, so that each continue below still gives up the frame
    // instead of spinning.
    for (double nextCall = 0; !defeated.HasCome(); co_await NextFrame()) {
        const Vec3 way = GameManager::Instance()->VyrnPosition() - WhereTheMutantIs();
        const float away = glm::length(way);
        // Once it is beaten the distance no longer counts; the loop only waits for onDead and then
        // returns true.
        if (beaten.HasCome()) continue;
        if (away > SkinlessArenaRadius) co_return false;
        // Only the part of his speed that points away from the mutant: circling gives 0, coming
        // back a negative value.
        const float leaves = glm::dot(VyrnController::Instance()->CapsuleController->Velocity(), Normalised(way));
        // With a radius of 300 m, at 200 m and 40 m/s outwards he would get to 200 + 40 * 3.5 =
        // 340 m, so he is called. At 20 m/s it is 270 m and he isn't.
        const bool isLeaving = away > Fights && away + leaves * TurnsWithin > SkinlessArenaRadius;
        if (!isLeaving || Time::Now() < nextCall) continue;
        // Else the boxes would be cleared and made anew in each frame while he is leaving.
        nextCall = Time::Now() + SaidAgain;
        CallBack();
    }
    co_return true;
}

/// In the middle of the picture, where he looks while he flies.
void Chapter1Prologue::CallBack() const {
    constexpr float Stays = 1;  // seconds
    constexpr int Warns = 1;
    if (const Ref<CelebrationBox> messages = CelebrationBox::Instance()) {
        messages->ClearAllBoxes();
        messages->CreateBox(TurnBack, {}, {}, Stays, Warns, CelebrationBox::AudioCategory, "Generic");
    }
    if (const Ref<ScreenMarker> sign = SkinlessMutant->Object()->FirstInChildren<ScreenMarker>()) sign->Blink();
}

// Without a mutant this gives the hero's own position, so the distance is 0 and the fight can't be
// lost by it. Otherwise it is the place of the animated body, not of the mutant's own object.
Vec3 Chapter1Prologue::WhereTheMutantIs() const {
    return SkinlessMutant ? SkinlessMutant->Animator->Object()->Position() : GameManager::Instance()->VyrnPosition();
}

Routine Chapter1Prologue::Outro() {
    GameManager::SetTimeOfDayAuto(true);
    co_await Film(SuperPunchKey, {this, [this] { PutAway(SkinlessMutant); }});
    NextStep();
}

Routine Chapter1Prologue::Done() {
    GameManager::SetTimeOfDayAuto(true);
    Says(WhatAMess, 1.5f);
    // Not awaited, so the chapter completes and pays without waiting for the cards to be read.
    StartRoutine(ExplainTheCity());
    CompleteChapter();
    PayReward();
    co_return;
}

/// What he has earned is said once he has read them.
Routine Chapter1Prologue::ExplainTheCity() {
    const Ref<CelebrationBox> messages = CelebrationBox::Instance();
    // Taken and given back with the same owner; without the release at the end the hold would
    // stay.
    if (messages) messages->Waits.Set(true, this);
    co_await Seconds(1);
    cards::Show({cards::Calls, cards::People, cards::Powers});
    co_await Until([] { return !InstructionPanelManager::IsBusy(); });
    if (messages) messages->Waits.Set(false, this);
}

}  // namespace game
