#include "content/interface/hud/Hud.h"
#include "content/interface/Screens.h"
#include "content/interface/hud/OnMap.h"
#include "content/interface/pause/PauseMenu.h"
#include "content/scenes/game/GameScene.h"
#include "game/pause/PauseMenuManager.h"

namespace content {

engine::Ref<game::PauseMenuManager> AddHud() {
    PutFader();
    PutSequenceBlack();
    const engine::Ref<game::PauseMenuManager> pause = PutPauseMenu(*PutHud());
    PutMapOfCity();
    PutLessons();
    return pause;
}

}  // namespace content
