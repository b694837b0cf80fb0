#pragma once
#include "game/hero/VyrnState.h"
#include "game/people/GenericPedestrian.h"

namespace game {

/// Somebody in the street who thinks for himself.
class AIPedestrianController : public GenericPedestrian, public IInteractableTarget {
public:
    bool CanInteract() const override { return false; }
    Vec3 UI_Point() const override { return GenericPedestrian::UI_Point(); }

    void MakeAlerted() {}            ///< He looks farther from now on.
    void CountVyrnKill() {}          ///< The hero killed him.
    void BlowImpact(Vec3 source) {}  ///< The hero's breath reaches him from there.
    void LaserImpact(Vec3 impactPoint, VyrnState::LaserType type) {}
};

}  // namespace game
