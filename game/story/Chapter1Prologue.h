#pragma once
#include "game/story/LabChapter.h"

namespace game {

class Sentence;
class SuperMutant;

enum class PrologueStep { Grave, LabTutorial, VyrnyDeath, FlightTutorial, SkinlessBoss, Outro, Done };

/// He was gone for a minute, as he thinks, and has a grave. Out of the laboratory, up into the air, and into the park,
/// where something burns.
class Chapter1Prologue : public LabChapter {
public:
    Chapter1Prologue();

    PrologueStep ActiveStep = PrologueStep::Grave;

    // Films. The grave leads into the laboratory, death and introduction into the blow that sends him over the bay.
    std::string GraveKey, LabKey, VyrnyDeathKey, IntroductionKey, VyrnBlasted, ParkKey, SuperPunchKey;

    Ref<Transform> LabPlayerPosition;
    Ref<VyrnInsideCheck> FlightToPart;  ///< Where the flight lesson leads.
    Ref<SuperMutant> SkinlessMutant;
    float SkinlessArenaRadius = 300;  ///< Metres from the mutant that he may go.

    std::shared_ptr<QuestInstructionData> backFromDead, returnToFight, defeatMutant;
    std::shared_ptr<SubtitleData> LabEnterVoice, PissedNow, WhatAMess;
    std::shared_ptr<Sentence> TurnBack;  ///< For whoever flies away from the mutant.

private:
    Routine EnterStep(int step, bool first) override;

    Routine Grave();
    Routine LabTutorial(bool first);
    Routine VyrnyDeath();
    Routine FlightTutorial(bool first);
    Routine SkinlessBoss();
    Task<bool> HeStaysNearTheMutant();
    void CallBack() const;
    Routine Outro();
    Routine Done();

    Routine ExplainTheLaboratory();
    Routine ExplainTheCity();
    Vec3 WhereTheMutantIs() const;
    void ClearLaboratory();
};

}  // namespace game
