#pragma once
#include "engine/physics/Physics.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game {

/// Keeps its object on the surface that lies below it, or wherever it looks: shadows, marks, markers on the ground.
class RaySticker : public DispatchedBehaviour {
public:
    Ref<Transform> rayOrigin;  ///< None: the object itself.
    Vec3 castDirection{0, -1, 0};
    bool localSpace = false;  ///< The direction turns with the origin.
    float rayLength = 10;     ///< Metres.
    LayerMask hitLayers = EveryLayer;

    bool updatePosition = true;
    float positionOffset = 0.02f;  ///< Metres off the surface.
    bool updateRotation = true;    ///< Its y leads out of the surface.
    Vec3 rotationOffset{0};        ///< Degrees.
    float UpdateInterval = 0.2f;   ///< Seconds.

private:
    void FixedUpdateMe() override;
    void Stick(const Transform& origin, const Hit& surface);

    float _timer = 0;
};

}  // namespace game
