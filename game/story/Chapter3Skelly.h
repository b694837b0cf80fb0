#pragma once
#include "game/foundation/assets/Holders.h"
#include "game/story/MainQuestProgress.h"

namespace engine {
class Director;
}

namespace game {

class InfantBoss;
class SwimNPCQuest;

enum class SkellyStep { Crimes, SkellyStart, SkellyDefeated, SkellyTalkEnd, Done };

/// An infant of porcelain kneels in the sea and wants to be lifted. The statue won't stand that for long.
class Chapter3Skelly : public MainQuestProgress {
public:
    Chapter3Skelly();

    SkellyStep ActiveStep = SkellyStep::Crimes;

    std::string SkellyStartKey, SkellyDefeatedKey, SkellyTalkEndKey;  ///< Films.
    Ref<VyrnInsideCheck> SkellyRegion;
    Ref<SceneObject> SkellyParent;  ///< The fight, switched off; a `Director` below it is its clock.
    Ref<InfantBoss> SkellyBoss;
    PrefabSelector TimeBar;  ///< How long the statue still holds out.
    Ref<SwimNPCQuest> DoctorRescue;

    std::shared_ptr<QuestInstructionData> crimes, toStatue, defeatInfant, retriveDr;
    std::shared_ptr<SubtitleData> beforeSkel, startSkel, endSkel, afterSkelTalkEnd;

    bool StartUpIntroAnimation() override { return ResumeStep() < int(SkellyStep::SkellyDefeated) && !TriesAgain(); }

private:
    Routine EnterStep(int step, bool first) override;
    Routine SkellyStart();
    Task<bool> FightInfant();  ///< Whether he has won.
    Routine SkellyDefeated();
    Routine SkellyTalkEnd();
    Routine Done();

    void ClearFight();
};

}  // namespace game
