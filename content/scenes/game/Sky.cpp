#include "content/sky/Sky.h"

#include "content/scenes/game/GameScene.h"

namespace content {

void AddSky() { AddSky(10)->automatic = true; }

}  // namespace content
