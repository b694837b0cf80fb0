#pragma once
#include "game/Game.h"

namespace game {

/// What the layers 0..31 of scene objects stand for. Masks of several are named in the table of content, see
/// `LayerDatabase`.
struct Layers {
    enum Layer : int {
        Default = 0,
        Unasked = 2,  ///< Questions to physics miss it unless they name it.
        Hero = 3,
        Prop,        ///< What stands about in the streets. It does not stop the flying hero.
        Ground = 8,  ///< Streets, terrain, beach.
        Building,
        Npc,              ///< People on foot.
        DestroyedProp,    ///< What was torn off something.
        MinimapWaypoint,  ///< Streets as the map knows them.
        OnMap = 20,       ///< Seen by the map's camera alone.
    };
};

}  // namespace game
