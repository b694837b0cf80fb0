#include "content/interface/Screens.h"
#include "content/scenes/game/GameScene.h"

namespace content {

void AddHud() { PutFader(); }

}  // namespace content
