#pragma once
#include "engine/core/Maths.h"
#include "game/foundation/assets/Holders.h"

namespace game {

/// What markers of one kind have in common on the map. See `MapMarker`.
class MapMarkerSettings : public DataAsset {
public:
    float BaseScale = 0.05f;
    Vec2 ScaleClamp{0.1f, 1};
    bool UseMarker3D = false;
    PrefabSelector Marker3D;
    Color MarkerColor{1, 0, 0};
    bool YRotation = false;
    bool UseBlinker = false;
    PrefabSelector Blinker;
    float BlinkerExpansion = 10, BlinkerSpeed = 1;
    bool Selectable = false;
    Color SelectedColor = White;
};

}  // namespace game
