#pragma once
#include "engine/render/ShaderValues.h"
#include "game/Game.h"

namespace game {

/// What facades and open rooms look like by day and by night; shared by all buildings.
struct InteriorLightBlocks {
    static inline const PropertyId _ColorMultiplyUVXBelow1 = "ColorMultiplyUVXBelow1";
    static inline const PropertyId _ColorMultiplyUVXAbove1 = "ColorMultiplyUVXAbove1";
    static inline const PropertyId _LightingInfluenceUVXBelow1 = "LightingInfluenceUVXBelow1";
    static inline const PropertyId _LightingInfluenceUVXAbove1 = "LightingInfluenceUVXAbove1";
    static inline const PropertyId _BakedDiffuseChannel = "BakedDiffuseChannel";
    static inline const PropertyId _DirectionalColorInfluence = "DirectionalColorInfluence";

    static inline PropertyBlock OutsideLightsOff, OutsideLightsOn, InsideLightsOff, InsideLightsOn;

    /// Fills the four blocks. Needed before any of them is drawn.
    static void InitializeMPB();
    // The ones for the city's lights as they are now.
    static const PropertyBlock& _OUTSIDE();
    static const PropertyBlock& _INSIDE();
};

}  // namespace game
