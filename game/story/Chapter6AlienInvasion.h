#pragma once
#include "game/story/MainQuestProgress.h"

namespace game {

class LarvaBunch;

enum class AlienInvasionStep { Crimes, AlienInvStart, AlienSpaceStart, SwarmBoss, Done };

/// What hung in the sky comes down, and he has said a real time: seven o'clock.
class Chapter6AlienInvasion : public MainQuestProgress {
public:
    Chapter6AlienInvasion();

    AlienInvasionStep ActiveStep = AlienInvasionStep::Crimes;

    std::string AlienInvStartKey, AlienSpaceStartKey, AlienSpaceEndKey;  ///< Films.
    Ref<VyrnInsideCheck> InvasionRegion, SpaceRegion;
    Ref<LarvaBunch> SwarmBoss;      ///< Switched off until he is up there.
    Ref<Transform> PlayerPosition;  ///< In their midst.
    Ref<SceneObject> Descent;       ///< They, as one sees them from the city.

    std::shared_ptr<QuestInstructionData> crimes, toPeace, toSpace, alienInvasion;
    std::shared_ptr<SubtitleData> starbridgeHide, beforeAlien, afterAlien, afterAlienBoss;

    bool StartUpIntroAnimation() override { return ResumeStep() < int(AlienInvasionStep::AlienSpaceStart); }

private:
    Routine EnterStep(int step, bool first) override;
    Routine Crimes();
    Routine AlienInvStart();
    Routine AlienSpaceStart();
    Routine BeatSwarm(bool first);
    Routine FightSwarm(bool first);
    Routine Done(bool first);
    void ClearDescent();
    void GoAmongThem(double holds);  ///< Until he lets go of his key for flying, or so many seconds.
    Routine StayThere(double seconds);
    void MeetThemAgain();
    Routine ComeBackFromFall();
    Routine ComeBackFromCity();
};

}  // namespace game
