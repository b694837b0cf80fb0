/*
 * Gives the globe's renderer the direction the light travels in, every late frame, through its
 * property block.
 */
#include "game/sky/scenes/EarthSunlightSetter.h"

#include "engine/render/MeshRenderer.h"

namespace game {

void EarthSunlightSetter::OnLateFrame() {
    if (!sunlight) return;
    static const PropertyId way("SunWay");
    const Ref<MeshRenderer> globe = Object()->Get<MeshRenderer>();
    PropertyBlock block = globe->Block();
    block.Set(way, sunlight->Object()->Forward());
    globe->SetBlock(block);
}

}  // namespace game
