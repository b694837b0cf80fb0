/*
 * Puts up the screens over the game and returns the two that later steps need. The HUD comes first
 * because the pause menu takes it, and the offers take both.
 */
#include "content/interface/hud/Hud.h"
#include "content/interface/Screens.h"
#include "content/interface/hud/OnMap.h"
#include "content/interface/pause/PauseMenu.h"
#include "content/scenes/game/GameScene.h"
#include "game/pause/PauseMenuManager.h"

namespace content {

Interface AddHud() {
    PutFader();
    PutSequenceBlack();
    const Ref<game::GameplayHUD> hud = PutHud();
    const Ref<game::PauseMenuManager> pause = PutPauseMenu(*hud);
    PutOffers(*hud, *pause);
    PutMapOfCity();
    PutLessons();
    return {hud, pause};
}

}  // namespace content
