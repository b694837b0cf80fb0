#pragma once
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game {

/// A box in the air, turned and scaled with its object: where a fight stays.
class BoxRegion : public Component {
public:
    Vec3 Size{200, 100, 200};  ///< Metres along its own axes.
    Color GizmoColor{1, 0.5f, 0};

    bool Contains(Vec3 worldPoint) const;  ///< Its faces belong to it.
    /// In the box when each of its faces lies `inset` metres farther in.
    Vec3 ClosestPoint(Vec3 worldPoint, float inset) const;
};

}  // namespace game
