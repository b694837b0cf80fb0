#pragma once
#include "game/story/LabChapter.h"

namespace game {

enum class LabStep { Crimes, ToTheLab, VyrnyIntro, Done };

/// Back into the laboratory, where machines hunt a child; and how one gets near somebody who is afraid of one.
class Chapter7Lab : public LabChapter {
public:
    Chapter7Lab();

    LabStep ActiveStep = LabStep::Crimes;

    std::string LabLandKey, VyrnyScaredKey;  ///< Films: he lands there, and the last one.
    Ref<VyrnInsideCheck> LabRegion;
    Ref<VyrnInsideCheck> WhereTheyWait;  ///< The one minute after the last film leads there.

    std::shared_ptr<QuestInstructionData> crimes, toBunker, killFacility;
    std::shared_ptr<SubtitleData> labClues, labStart;

    bool StartUpIntroAnimation() override {
        return ResumeStep() < int(LabStep::Done) && !TriesAgain() && !HasWonHere();
    }

private:
    Routine EnterStep(int step, bool first) override;
    Routine ToTheLab();
    Routine VyrnyIntro(bool first);
    Routine Done(bool first);
    Routine HisMinute();

    Routine FlyThere();
    Routine ThroughTheLaboratory();
    void OpenRooms();
    void CloseRooms();
};

}  // namespace game
