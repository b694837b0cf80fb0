/*
 * Takes the hero's flying aids, map and pursuers from him at the laboratory door, and remembers
 * how far he has fought. Chapters call EnterLaboratory, BeginFighting, HeFightsHisWayOut and
 * LeaveLaboratory in this order, then LetPursue(true) when the hunt may go on. The room is kept in
 * Preferences, and counts only while TriesAgain holds.
 */
#include "game/story/LabChapter.h"

#include "engine/core/Raised.h"
#include "engine/platform/Preferences.h"
#include "game/cinematics/SequenceManager.h"
#include "game/foundation/control/InputManager.h"
#include "game/hero/VyrnController.h"
#include "game/hero/VyrnState.h"
#include "game/hud/GameplayHUD.h"
#include "game/rooms/SpawnRoomQuest.h"
#include "game/sky/TavroSkyControl.h"

namespace game {

static constexpr std::string_view RoomKey = "story room";

void LabChapter::EnterLaboratory() {
    LetPursue(false);
    SetForcedActionMusic(true);
    TavroSkyControl::SetStaticPreset(LabLighting);
    Withhold(true);
    VyrnController::Instance()->Laser.TakeBeam();  // no fist reaches a drone, and a breath takes long
}

void LabChapter::BeginFighting() {
    // Read before BeginsAgainHere, which makes TriesAgain true: afterwards a first attempt would
    // get the room of an older fight. So it gets 0, and that overwrites the old number.
    const int room = RoomReached();
    BeginsAgainHere();
    Preferences::Set(InThisStory(RoomKey), room);
    if (room > 0) OnBeginsInRoom(room);
}

int LabChapter::RoomReached() const { return TriesAgain() ? Preferences::Int(InThisStory(RoomKey)) : 0; }

void LabChapter::ReachRoom(int room) {
    // The number only rises: whoever walks back from room 3 to room 2 keeps 3.
    if (room <= RoomReached()) return;
    Preferences::Set(InThisStory(RoomKey), room);
    Preferences::Flush();
}

void LabChapter::LeaveLaboratory() {
    const Ref<TavroSkyControl> sky = TavroSkyControl::Instance();
    const bool isStillThere = sky && sky->staticPreset == LabLighting;  // else a film has brought its own hour
    if (isStillThere) TavroSkyControl::SetStaticPreset(nullptr);
    Withhold(false);
    VyrnController::Instance()->Laser.ForceLoadSavedProjectile();
}

void LabChapter::Withhold(bool withheld) {
    const Ref<InputManager> input = InputManager::Input();
    input->SetDisableBoost(withheld, this);
    input->SetDisableTurbo(withheld, this);
    input->SetDisableLift(withheld, this);
    GameplayHUD::SetMinimapVisible(!withheld);
}

void LabChapter::LetPursue(bool allowed) { VyrnState::Instance()->CanBePursuit = allowed; }

Routine LabChapter::HeFightsHisWayOut() {
    co_await Raised(LastRoom->OnComplete);
    WinsHere();  // who leaves the game on his way to the door needn't fight again
    SetForcedActionMusic(false);
    co_await HeEnters(LabEndRegion);
    SequenceManager::Instance()->InstantBlack(true);
}

}  // namespace game
