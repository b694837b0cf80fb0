#include "content/city/Daylight.h"
#include "content/scenes/game/GameScene.h"

namespace content {

void AddSky() { Daylight::Afternoon.Apply(*engine::NewObject("Sun")->Add<engine::Light>()); }

}  // namespace content
