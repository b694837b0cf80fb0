#include "content/sky/Sky.h"

#include "content/scenes/game/GameScene.h"
#include "game/hero/VyrnController.h"
#include "game/sky/weather/GPURainEmitter.h"

namespace content {

void AddSky(const Ref<game::VyrnController>& hero) {
    const Ref<game::TavroSkyControl> sky = AddSky(10);
    sky->automatic = true;
    if (!hero) return;
    sky->RainEmitter->characterController = hero->Object()->Get<engine::CharacterCapsule>();
    sky->RainEmitter->downwardVelocity = sky->RainEmitter->windVelocity.y;
}

}  // namespace content
