#pragma once
#include "game/story/MainQuestProgress.h"

namespace game {

class ChaseQuest;

enum class MiraStep { Crimes, MiraStart, MiraChase, MiraEnd, Done };

/// She waited a whole year, and now she flees across the water.
class Chapter5Mira : public MainQuestProgress {
public:
    Chapter5Mira();

    MiraStep ActiveStep = MiraStep::Crimes;

    std::string MiraStartKey, MiraEndKey;  ///< The films before and after the chase.
    Ref<VyrnInsideCheck> MiraRegion;
    Ref<ChaseQuest> MiraChase;  ///< Switched off until then.

    std::shared_ptr<QuestInstructionData> crimes, toWater, chaseMira;
    std::shared_ptr<SubtitleData> beforeMira, miraStart, miraEnd;

    bool StartUpIntroAnimation() override { return ResumeStep() < int(MiraStep::MiraChase); }

private:
    Routine EnterStep(int step, bool first) override;
    Routine MeetHer();
    Routine ChaseHer(bool first);
    Routine CatchUp();
    Routine Done(bool first);
};

}  // namespace game
