#pragma once
#include "game/story/MainQuestProgress.h"

namespace game {

class ChaseQuest;
class FallingNPCQuest;
class PropDestruction;

enum class SpaceStep { ToSpace, Crimes, Beach, HeliMid, HeliEnd, Done };

/// Where was he? He flies up to see, pays for an ice cream, and follows a doctor who would rather not be asked.
class Chapter2Space : public MainQuestProgress {
public:
    Chapter2Space();

    SpaceStep ActiveStep = SpaceStep::ToSpace;

    std::string ToSpaceKey, BeachKey, HeliMidKey, HeliEndKey;  ///< Films.
    Ref<VyrnInsideCheck> SpaceRegion, BeachRegion, AirportRegion;
    Ref<ChaseQuest> HeliChase1, HeliChase2;  ///< Switched off until their turn comes.
    Ref<PropDestruction> Helicopter2;        ///< Whoever brings it down has won the second chase.
    Ref<FallingNPCQuest> DoctorFall;         ///< He falls where it broke.

    std::shared_ptr<QuestInstructionData> toSpace, crimes, toBeach, toAirport, chaseHelicopter, chaseHelicopter2,
        catchDr;
    std::shared_ptr<SubtitleData> AfterSpace, Chill, AfterBeach, HeliChase, AfterHeliChase;

    bool StartUpIntroAnimation() override { return ResumeStep() < int(SpaceStep::HeliMid) && !TriesAgain(); }

private:
    Routine EnterStep(int step, bool first) override;
    Routine ToSpace();
    Routine Crimes();
    Routine Beach();
    Routine PayBruna();
    void ReturnToAirport();
    Routine HeliMid();
    Routine HeliEnd();
    Routine Done();

    Routine UnlockMap();
    Routine HeArrives();
    Routine PayInFlight();
    Routine CatchDoctor(Vec3 where);
};

}  // namespace game
