#pragma once
#include "engine/core/Maths.h"
#include "game/Game.h"

namespace game {

/// What markers and the hero's attention follow.
class IScreenTrackable {
public:
    virtual ~IScreenTrackable() = default;
    virtual Vec3 UI_Point() const = 0;         ///< Where the marker stands.
    virtual float CameraDistance() const = 0;  ///< How much farther the camera goes while he holds it, in metres.
};

/// What the hero can do something with.
class IInteractableTarget {
public:
    virtual ~IInteractableTarget() = default;
    virtual bool CanInteract() const = 0;
    virtual Vec3 UI_Point() const = 0;
};

}  // namespace game
