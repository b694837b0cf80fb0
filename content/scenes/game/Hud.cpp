#include "content/interface/hud/Hud.h"
#include "content/interface/Screens.h"
#include "content/interface/hud/OnMap.h"
#include "content/interface/pause/PauseMenu.h"
#include "content/scenes/game/GameScene.h"
#include "game/language/LanguageManager.h"

namespace content {

void AddHud() {
    engine::NewObject("Language")->Add<game::LanguageManager>();
    PutFader();
    PutPauseMenu(*PutHud());
    PutMapOfCity();
}

}  // namespace content
