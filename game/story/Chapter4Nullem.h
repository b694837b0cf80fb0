#pragma once
#include "game/story/MainQuestProgress.h"

namespace game {

class Nullem;

enum class NullemStep { Crimes, NullemStart, Done };

/// Somebody draws on stones, and one of the eight stone heads has got up.
class Chapter4Nullem : public MainQuestProgress {
public:
    Chapter4Nullem();

    NullemStep ActiveStep = NullemStep::Crimes;

    std::string NullemStartKey;  ///< The film at the heads.
    Ref<VyrnInsideCheck> NullemRegion;
    Ref<SceneObject> NullemParent;  ///< The fight; switched off until then.
    Ref<Nullem> NullemBoss;

    std::shared_ptr<QuestInstructionData> crimes, toMoai, defeatNullem;
    std::shared_ptr<SubtitleData> beforeNullem, nullemIntro, nullemStone, aboutMira;

    bool StartUpIntroAnimation() override { return ResumeStep() < int(NullemStep::Done) && !TriesAgain(); }

private:
    Routine EnterStep(int step, bool first) override;
    Routine NullemStart();
    Routine Done(bool first);
    Routine NoticeStones();
};

}  // namespace game
