#pragma once
#include "engine/core/Maths.h"
#include "game/foundation/assets/Holders.h"

namespace engine {
struct Sprite;
}

namespace game {

/// How markers of one kind look on the screen, and when they show.
class ScreenMarkerSettings : public DataAsset {
public:
    PrefabSelector Marker2D;  ///< Its children: the icon, the arrow, the ring that blinks.
    std::shared_ptr<const Sprite> Marker;
    Color MarkerColor = White, AeroColor = White;  ///< Of the icon and of the arrow.
    bool ClampOffScreen = false;                   ///< Out of sight it waits at the edge; else it hides.
    bool DisableOnScreen = false;                  ///< It hides while the place is in sight.
    bool OnlyAeroOffScreen = false;                ///< At the edge there is only the arrow.
    bool Blinkable = false, BlinkOnStart = false;
    float BlinkOnStartDelay = 0;  ///< Seconds.
};

}  // namespace game
