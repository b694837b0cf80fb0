/*
 * Filters new contacts by tag and speed and passes the rest to the one delegate that the mode
 * selects.
 */
#include "game/foundation/scenery/PhysicsImpactSender.h"

#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"

namespace game {

void PhysicsImpactSender::OnContactBegan(const Contact& contact) {
    if (contact.Other && contact.Other->Object()->Tag() == IgnoreTag) return;
    const float speed = glm::length(contact.Velocity);
    if (speed < Threshold) return;
    if (Mode == ImpactMode::MagnitudeOnly) {
        if (OnImpactMagnitude) OnImpactMagnitude(speed);
    } else if (OnImpactFull && !contact.Points.empty()) {
        // A contact with several points is reported once, by its first; one without points is not
        // reported in this mode.
        OnImpactFull(contact.Points[0].Position, contact.Points[0].Normal, speed);
    }
}

}  // namespace game
