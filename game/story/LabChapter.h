#pragma once
#include "game/story/MainQuestProgress.h"

namespace game {

class SpawnRoomQuest;
class TavroSkyStaticPreset;

/// A chapter that leads through the laboratory. In there he can neither fly nor lift, nobody pursues him, and no map
/// reaches that deep.
class LabChapter : public MainQuestProgress {
public:
    std::shared_ptr<TavroSkyStaticPreset> LabLighting;
    Ref<SceneObject> LabFightParent;    ///< The rooms and all who wait in them; switched off until he comes.
    Ref<SpawnRoomQuest> LastRoom;       ///< The way out opens behind it.
    Ref<VyrnInsideCheck> LabEndRegion;  ///< There he is out.

    Event<int> OnBeginsInRoom;  ///< He has fallen in one of the last rooms, or left the game there, and tries again.
    void ReachRoom(int room);   ///< From 0. He needn't fight his way there again.

protected:
    void EnterLaboratory();
    void BeginFighting();  ///< Once the rooms are open: in the one that he had reached.
    int RoomReached() const;
    void LeaveLaboratory();       ///< He gets back what it took from him, but not yet his pursuers.
    Routine HeFightsHisWayOut();  ///< Ends in black.
    static void LetPursue(bool allowed);

private:
    void Withhold(bool withheld);
};

}  // namespace game
