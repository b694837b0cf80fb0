// One Minute. Why does a living man have a grave? He was gone for a year, and thinks that it was a minute.
#include "content/city/Spots.h"
#include "content/foes/Fights.h"
#include "content/places/Places.h"
#include "content/rooms/Wing.h"
#include "content/story/Chapters.h"
#include "content/story/Films.h"
#include "content/story/chapter1/park/Leap.h"
#include "content/story/chapter1/park/Park.h"
#include "content/story/chapter1/park/Way.h"
#include "content/texts/Texts.h"
#include "game/enemies/SuperMutant.h"
#include "game/hero/movement/VyrnInsideCheck.h"
#include "game/hud/ScreenMarker.h"
#include "game/story/Chapter1Prologue.h"

namespace content {
namespace {

// Objectives and the hero's lines are looked up by chapter number and name, so a text renamed
// elsewhere has to be renamed here, too.
void Tell(game::Chapter1Prologue& chapter) {
    chapter.GraveKey = films::GraveKey;
    chapter.LabKey = films::LabKey;
    chapter.VyrnyDeathKey = films::VyrnyDeathKey;
    chapter.VyrnBlasted = films::VyrnBlasted;
    chapter.IntroductionKey = films::IntroductionKey;
    chapter.ParkKey = films::ParkKey;
    chapter.SuperPunchKey = films::SuperPunchKey;

    chapter.backFromDead = Objective(1, "backFromDead");
    chapter.returnToFight = Objective(1, "returnToFight");
    chapter.defeatMutant = Objective(1, "defeatMutant");
    chapter.LabEnterVoice = HeroLine(1, "LabEnterVoice");
    chapter.PissedNow = HeroLine(1, "PissedNow");
    chapter.WhatAMess = HeroLine(1, "WhatAMess");
    chapter.TurnBack = Say("toast/turn_back");
}

void OpenLaboratory(game::Chapter1Prologue& chapter) {
    constexpr float Middle = 0.92f, Roof = 31;  // metres
    constexpr Vec3 Pupil{30, 11, 30};           // who hovers out beside its middle is out, too
    const laboratory::Wing wing = laboratory::AddWing();
    chapter.LabFightParent = wing.Object;
    wing.GiveTo(chapter);
    chapter.LabPlayerPosition = engine::NewObject("where he wakes", chapter.Object());
    // `Begins[0]` is raised by 0.92, so that the point marks the middle of his body and not his
    // soles.
    chapter.LabPlayerPosition->SetPosition(wing.Begins[0] + engine::Up * Middle);
    chapter.LabPlayerPosition->SetRotation(engine::FromEuler(0, wing.Turn, 0));
    // Made with a size of 0 and then turned into a box, whose measures are those of `Pupil`.
    chapter.LabEndRegion = Region(FindPlace("laboratory")->At + engine::Up * Roof, 0);
    chapter.LabEndRegion->BoxShape = true;
    chapter.LabEndRegion->BoxSize = Pupil;
    // The marker points at the lift, not at the region high above: it shows him the way out, while
    // the region notices that he is out.
    chapter.LabEndRegion->Object()->Get<game::ScreenMarker>()->SetTarget(wing.Lift, engine::Up * 2.f);
}

void Furnish(game::Chapter1Prologue& chapter) {
    Tell(chapter);
    // A game resumed after the tutorial gets no laboratory, and then the chapter's
    // `LabFightParent`, `LabPlayerPosition` and `LabEndRegion` aren't set here. Code that reads
    // them has to belong to the steps up to `LabTutorial`.
    if (chapter.ResumeStep() <= int(game::PrologueStep::LabTutorial)) OpenLaboratory(chapter);
    chapter.FlightToPart = Region("above park", 110);
    park::PutWay(chapter.Object());
    chapter.SkinlessMutant = PutMutant({park::Mutant, engine::FromEuler(0, 180, 0)}).Foe;
    // Needs the mutant that was put down just before.
    park::LetHimMeetLeap(chapter.SkinlessMutant);
    chapter.SkinlessMutant->DiesFor = 0.8f;  // he only reels: how he falls is told by the film
}
const Chapter Added{&Furnish};

}  // namespace
}  // namespace content
