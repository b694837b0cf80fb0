/*
 * Builds the whole scene in one routine, in an order in which each step finds what it needs. The
 * hero comes before the sky and the camera that follow him, and the session is passed on to
 * incidents, story and races. The waits between steps let frames pass while the rest is still to
 * come.
 */
#include "content/scenes/game/GameScene.h"

#include "content/city/CityScene.h"
#include "content/effects/Nullite.h"
#include "content/scenes/Services.h"
#include "content/story/Chapters.h"
#include "game/hud/GameplayHUD.h"
#include "game/menus/StorageNotice.h"
#include "game/pause/PauseMenuManager.h"
#include "game/session/GameLoadManager.h"

namespace content {

engine::Routine BuildGame() {
    LoadSounds();
    const Ref<game::GameLoadManager> session = AddSession();
    const Ref<game::VyrnController> hero = AddHero();
    AddSky(hero);
    AddCamera(hero);
    co_await AddCity();
    co_await AddPopulation();
    AddNulliteSense();
    AddAmbience();
    AddPlayArea();
    AddRestorePoints();
    AddIncidents(*session);
    AddServices();
    co_await engine::NextFrame();
    AddStory(*session);
    co_await engine::NextFrame();
    const Interface interface = AddHud();
    co_await engine::NextFrame();
    // The arena hangs below the object of the races, so it too is there in free mode only.
    AddArena(AddRaces(*session, *interface.Pause), *interface.Hud);
    engine::NewObject("Storage notice")->Add<game::StorageNotice>();
    AddDebugMenu();
    co_await DrawInAdvance();
}

}  // namespace content
