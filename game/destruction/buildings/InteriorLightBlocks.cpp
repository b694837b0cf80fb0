/*
 * Fills four shared property blocks, for outside and inside with the city's lights off and on, and
 * hands out the one that fits the lights at the moment of the call.
 */
#include "game/destruction/buildings/InteriorLightBlocks.h"

#include "game/sky/CityLights.h"

namespace game {

void InteriorLightBlocks::InitializeMPB() {
    struct Look {
        PropertyBlock& Block;
        float MultiplyBelow, MultiplyAbove, InfluenceBelow, InfluenceAbove;
    };
    // Each `Look` holds a reference, so the loop writes into the static blocks themselves and not
    // into copies.
    for (const Look& look : {
             Look{OutsideLightsOff, 0.8f, 0.5f, 1.0f, 1.0f},
             Look{OutsideLightsOn, 0.8f, 0.5f, 1.0f, 0.2f},
             Look{InsideLightsOff, 0.5f, 0.5f, 1.0f, 1.0f},
             Look{InsideLightsOn, 0.5f, 0.5f, 0.2f, 0.2f},
         }) {
        look.Block.Set(_ColorMultiplyUVXBelow1, look.MultiplyBelow);
        look.Block.Set(_ColorMultiplyUVXAbove1, look.MultiplyAbove);
        look.Block.Set(_LightingInfluenceUVXBelow1, look.InfluenceBelow);
        look.Block.Set(_LightingInfluenceUVXAbove1, look.InfluenceAbove);
    }
}

// The lights are asked about at each call, so a caller that keeps the reference stays with the old
// look when they change.
const PropertyBlock& InteriorLightBlocks::_OUTSIDE() {
    return CityLights::LIGHT_STATUS() ? OutsideLightsOn : OutsideLightsOff;
}

const PropertyBlock& InteriorLightBlocks::_INSIDE() {
    return CityLights::LIGHT_STATUS() ? InsideLightsOn : InsideLightsOff;
}

}  // namespace game
