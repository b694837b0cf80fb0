#pragma once
#include "game/Game.h"
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

namespace game {

/// Shows on the map where something is.
class MapMarker : public Component {
public:
    Ref<Transform> Target;
    Vec3 Offset{0};                     ///< In the target's own space.
    bool Visible = true;

    void SetTarget(Ref<Transform> target, Vec3 offset) {
        Target = target;
        Offset = Approximately(offset, Vec3(0)) ? Vec3(0) : offset;
    }
    void Highlight(bool highlight) {}
};

}  // namespace game
