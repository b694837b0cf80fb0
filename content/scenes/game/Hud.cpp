#include "content/interface/hud/Hud.h"
#include "content/interface/Screens.h"
#include "content/interface/hud/OnMap.h"
#include "content/interface/pause/PauseMenu.h"
#include "content/scenes/game/GameScene.h"

namespace content {

void AddHud() {
    PutFader();
    PutSequenceBlack();
    PutPauseMenu(*PutHud());
    PutMapOfCity();
}

}  // namespace content
